// Runs the searches of text fields, and runs them again when the server has changed the list under one.

import {
  FIELD_SEARCHES,
  type FieldSearchContext,
  RESELL_SEARCH_FIELD,
  type ResellSnapshot,
} from "../ui/components/fieldSearches";
import type { FieldSelection } from "../ui/components/fieldSelection";

export interface FieldSearchState extends FieldSelection {
  /** Null until the first search. */
  resellSnapshot: ResellSnapshot | null;
}

export const newFieldSearchState = (): FieldSearchState => ({
  resellSnapshot: null,
  selected: null,
  selectedIn: -1,
});

export interface FieldSearchRootContext extends Omit<FieldSearchContext, "resellSnapshot"> {
  readonly state: FieldSearchState;
  onFailure(fieldId: number, error: unknown): void;
}

/** What a search changes before it fails stays. */
export function runFieldSearch(context: FieldSearchRootContext, fieldId: number): void {
  const { state, widget, itemName, dynamicButton } = context;
  const search = FIELD_SEARCHES.get(fieldId);
  if (!search) {
    context.onFailure(fieldId, new Error(`no handleInput body for field ${fieldId}`));
    return;
  }
  const input = { widget, itemName, dynamicButton, resellSnapshot: state.resellSnapshot };
  try {
    search(input);
  } catch (error) {
    context.onFailure(fieldId, error);
  } finally {
    state.resellSnapshot = input.resellSnapshot;
  }
}

/** The server has sent other items to sell again: those of before have had their day. */
export function refreshSearchBox(context: FieldSearchRootContext): void {
  context.state.resellSnapshot = null;
  searchForAll(context, RESELL_SEARCH_FIELD);
}

/** The server has shown or hidden rows of a list: all of them from the first to the last may match again. */
export function refreshListSearch(
  context: FieldSearchRootContext,
  fieldId: number,
  firstRow: number,
  lastRow: number,
): void {
  if (!context.widget(fieldId)) return;
  for (let id = firstRow; id <= lastRow; id++) {
    const row = context.widget(id);
    if (row) row.tempHide = false;
  }
  searchForAll(context, fieldId);
}

/** Searches for nothing, which finds everything, and leaves the caption in place of what was typed. */
function searchForAll(context: FieldSearchRootContext, fieldId: number): void {
  const field = context.widget(fieldId);
  if (!field) return;
  field.toggled = false;
  field.secondaryText = "";
  runFieldSearch(context, field.textInputId);
  field.secondaryText = field.text;
}
