// Small fields for names: those that search for players and items, and the one of the abuse report.
// The page hands them no keys.
import type { OutboundWriter } from "../../protocol/OutboundWriter";
import { sendStringInput } from "../../protocol/stringInput";
import type { Widget } from "../components/widget";
import { editLine, isDigit, isLetter } from "./lineEditing";

const PLAYER_SEARCH_WIDGET = 32612;
const ITEM_SEARCH_WIDGET = 32611;
const SEARCH_MAX_LENGTH = 20;
const NAME_MAX_LENGTH = 12;
const SPACE = 32;

interface SearchFields {
  readonly searchingPlayers: boolean;
  readonly searchingItems: boolean;
  widget(id: number): Widget | null;
}

/** The server finds the items. Answers whether a search has taken the key. */
export function searchFieldKey(fields: SearchFields, key: number, out: OutboundWriter): boolean {
  const { searchingItems, searchingPlayers } = fields;
  if (!searchingPlayers && !searchingItems) return false;
  const field = fields.widget(searchingPlayers ? PLAYER_SEARCH_WIDGET : ITEM_SEARCH_WIDGET);
  if (!field) return true;
  field.text = editLine(field.text ?? "", key, SEARCH_MAX_LENGTH);
  if (!searchingPlayers) sendStringInput(out, ITEM_SEARCH_WIDGET, field.text);
  return true;
}

export function reportAbuseKey(state: { reportAbuseInput: string }, key: number): void {
  state.reportAbuseInput = editLine(state.reportAbuseInput, key, NAME_MAX_LENGTH, isNameCharacter);
}

export const isNameCharacter = (key: number): boolean =>
  isLetter(key) || isDigit(key) || key === SPACE;
