// Dropdowns: boxes that open into a list of options. What a choice does depends on the dropdown's kind; in
// the interface of key binds, a choice is a key.
import type { Dropdown, Widget } from "../components/widget";
import { DROPDOWN_EFFECTS } from "./generated/dropdownEffects";
import { KEY_BIND_INTERFACE, setKeyBind } from "./keyBinds";
import type { SettingsValues } from "./settingsFile";

export const DROPDOWN_BOX_HEIGHT = 20;
/** From the top of the box to the first row of the list. */
export const DROPDOWN_LIST_TOP = 22;
export const DROPDOWN_ROW_HEIGHT = 14;

export interface DropdownContext {
  readonly settings: SettingsValues;
  saveSettings(): void;
  widget(id: number): Widget | null;
  openInterfaceId(): number;
  sendButtonOp(componentId: number): void;
  sendButtonOpPair(first: number, second: number): void;
  resized(): boolean;
  /** Fogs the view as it was last drawn. */
  drawFog(colour: number, near: number, far: number): void;
}

/** Opens the child's list and closes any other one of its layer, or closes it. */
export function toggleDropdown(
  { widget }: Pick<DropdownContext, "widget">,
  parentId: number,
  childId: number,
): void {
  const parent = widget(parentId);
  const child = widget(childId);
  if (!parent || !child?.dropDown) return;
  const opens = !child.dropDown.open;
  const other = parent.dropDownOpen?.dropDown;
  if (opens && other) other.open = false;
  parent.dropDownOpen = opens ? child : null;
  child.dropDown.open = opens;
}

/** Answers false for an option past the last one, which changes nothing. */
export function selectDropdownOption(
  context: DropdownContext,
  parentId: number,
  childId: number,
  option: number,
): boolean {
  const parent = context.widget(parentId);
  const child = context.widget(childId);
  if (!parent || !child?.dropDown) return true;
  const { dropDown } = child;
  if (option >= dropDown.options.length) return false;
  if (option < 0) return true;
  dropDown.selected = dropDown.options[option];
  dropDown.open = false;
  parent.dropDownOpen = null;
  applyDropdownEffect(context, dropDown.kind, option, childId);
  if (context.openInterfaceId() === KEY_BIND_INTERFACE) {
    setKeyBind(context.settings, childId, option);
    context.saveSettings();
  }
  return true;
}

/** What the closed box says. A setting may be older than this visit, so it speaks for itself. */
export function captionOf(
  { kind, options, selected }: Dropdown,
  { numbers }: Pick<SettingsValues, "numbers">,
): string {
  const effect = kind === null ? undefined : DROPDOWN_EFFECTS.get(kind);
  if (!effect || !("field" in effect)) return selected;
  const value = numbers[effect.field];
  const option = effect.effect === "setMapped" ? effect.values.indexOf(value) : value;
  return options[option] ?? selected;
}

function applyDropdownEffect(
  context: DropdownContext,
  kind: string | null,
  option: number,
  componentId: number,
): void {
  const effect = kind === null ? undefined : DROPDOWN_EFFECTS.get(kind);
  if (!effect) return;
  const { numbers } = context.settings;
  switch (effect.effect) {
    case "buttonOpPair":
      context.sendButtonOpPair(option, componentId + option);
      return;
    case "buttonOpWidget":
      context.sendButtonOp(componentId + option);
      return;
    case "buttonOpBase":
      context.sendButtonOp(effect.base + option);
      return;
    case "setIndex":
      numbers[effect.field] = option;
      return;
    case "setClamped":
      if (option < effect.arms) numbers[effect.field] = option;
      break;
    case "setMapped":
      numbers[effect.field] = effect.values[option] ?? numbers[effect.field];
      break;
    case "fogDistance": {
      numbers[effect.field] = option;
      const range = (context.resized() ? effect.resized : effect.fixed)[option];
      if (range) context.drawFog(numbers.FOG_COLOR, ...range);
      break;
    }
  }
  context.saveSettings();
}
