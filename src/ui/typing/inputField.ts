// The text field of an interface that has the keyboard. How much it takes depends on how wide its text is.
import type { FieldSelection } from "../components/fieldSelection";
import type { Widget } from "../components/widget";
import { BACKSPACE_KEY, isEnter, isPrintable } from "./lineEditing";

export class MissingTabInterfaceError extends Error {
  override readonly name = "MissingTabInterfaceError";
  readonly id: number;

  constructor(id: number) {
    super(`the open side tab shows interface ${id}, which doesn't exist`);
    this.id = id;
  }
}

export interface InputFieldContext {
  readonly selection: Readonly<FieldSelection>;
  /** -1 for none. */
  readonly openInterfaceId: number;
  readonly tabInterfaceId: number;
  widget(id: number): Widget | null;
  /** In the field's font. */
  measure(field: Widget, text: string): number;
  /** Acts on what the field holds. */
  handleInput(field: Widget): void;
  /** Whether the field's text counts once more before a character is deleted. */
  onDelete?(field: Widget): boolean;
}

const NONE = -1;
const WIDTH_MARGIN = 20;

/** Answers whether the field has taken the key. */
export function inputFieldKey(context: InputFieldContext, key: number): boolean {
  const { selected: field, selectedIn } = context.selection;
  if (!field?.toggled || selectedIn !== context.openInterfaceId) return false;
  if (!isFieldOpen(context)) return false;
  const text = field.secondaryText ?? "";
  if (isEnter(key)) {
    field.toggled = false;
    context.handleInput(field);
    if (!field.secondaryText) field.secondaryText = field.text;
  } else if (key === BACKSPACE_KEY) {
    if (context.onDelete?.(field)) context.handleInput(field);
    if (text !== "") change(context, field, text.slice(0, -1));
  } else if (isPrintable(key) && context.measure(field, text) < field.width - WIDTH_MARGIN) {
    change(context, field, text + String.fromCharCode(key));
  }
  return true;
}

function isFieldOpen({ openInterfaceId, tabInterfaceId, widget }: InputFieldContext): boolean {
  const tab = tabInterfaceId === NONE ? null : widget(tabInterfaceId);
  if (tabInterfaceId !== NONE && !tab) throw new MissingTabInterfaceError(tabInterfaceId);
  const open = openInterfaceId === NONE ? null : widget(openInterfaceId);
  return Boolean(tab?.hasInputField || open?.hasInputField);
}

function change({ handleInput }: InputFieldContext, field: Widget, text: string): void {
  field.secondaryText = text;
  handleInput(field);
}
