// The text field of an interface that the player types into.
import type { Widget } from "./widget";

export interface FieldSelection {
  /** The field that was clicked last. */
  selected: Widget | null;
  /** The main interface at that time, -1 for none: with another one, the field isn't seen any more. */
  selectedIn: number;
}

/** The field takes the keys from now on. Its caption gives way to what is typed. */
export function selectField(state: FieldSelection, field: Widget, openInterfaceId: number): void {
  if (state.selected) state.selected.toggled = false;
  state.selected = field;
  state.selectedIn = openInterfaceId;
  field.toggled = true;
  if (field.secondaryText === field.text) field.secondaryText = "";
}

/** What has been typed into a field; null while it shows its caption. */
export function typedText({ secondaryText, text, textInputId, toggled }: Widget): string | null {
  if (textInputId === -1) return null;
  if (toggled) return secondaryText ?? "";
  return secondaryText === "" || secondaryText === text ? null : secondaryText;
}
