// Runs the bodies of text fields, and runs them again when the server has changed the list under one.
import {
  RESELL_SEARCH_FIELD,
  type ResellSnapshot,
  TEXT_INPUT_BODIES,
  type TextInputBodyContext,
} from "../ui/components/listSearches";

export interface InputFieldRootState {
  /** Null until the first search. */
  resellSnapshot: ResellSnapshot | null;
}

export const newInputFieldRootState = (): InputFieldRootState => ({ resellSnapshot: null });

export interface InputFieldRootContext extends Omit<TextInputBodyContext, "resellSnapshot"> {
  readonly state: InputFieldRootState;
  onFailure(fieldId: number, error: unknown): void;
}

/** What a body changes before it fails stays. */
export function runTextInput(context: InputFieldRootContext, fieldId: number): void {
  const { state, widget, itemName, dynamicButton } = context;
  const body = TEXT_INPUT_BODIES.get(fieldId);
  if (!body) {
    context.onFailure(fieldId, new Error(`no handleInput body for field ${fieldId}`));
    return;
  }
  const input = { widget, itemName, dynamicButton, resellSnapshot: state.resellSnapshot };
  try {
    body(input);
  } catch (error) {
    context.onFailure(fieldId, error);
  } finally {
    state.resellSnapshot = input.resellSnapshot;
  }
}

/** The server has sent other items to sell again: those of before have had their day. */
export function refreshSearchBox(context: InputFieldRootContext): void {
  context.state.resellSnapshot = null;
  searchForAll(context, RESELL_SEARCH_FIELD);
}

/** The server has shown or hidden rows of a list: all of them from the first to the last may match again. */
export function refreshListSearch(
  context: InputFieldRootContext,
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
function searchForAll(context: InputFieldRootContext, fieldId: number): void {
  const field = context.widget(fieldId);
  if (!field) return;
  field.toggled = false;
  field.secondaryText = "";
  runTextInput(context, field.textInputId);
  field.secondaryText = field.text;
}
