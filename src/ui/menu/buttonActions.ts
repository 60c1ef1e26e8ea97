// The packets of interface buttons, and the varps that some buttons change before the server answers.
import type { OutboundWriter } from "../../protocol/OutboundWriter";
import type { Widget } from "../components/widget";
import { type PanelState, PRAYER_TAB } from "../state/panels";
import type { UiState } from "../state/uiState";

export interface ButtonContext {
  readonly out: OutboundWriter;
  readonly ui: UiState;
  readonly panels: PanelState;
  widget(id: number): Widget | null;
  /** Applies a varp that has changed to the client. */
  handleConfigChange(varp: number): void;
  /** Some buttons ask for a text first: false when the button's packet has to wait for it. */
  promptForInput(widget: Widget): boolean;
}

const BUTTON_OPCODE = 185;
const COMPONENT_OPTION_OPCODE = 222;

/** The instruction of value scripts that reads a varp; its operand follows. */
const READ_VARP = 5;

const SPELL_CONTENT_TYPE = 1016;

/** What the prayer tab shows while the player chooses his quick prayers or curses. */
const QUICK_PRAYER_INTERFACES: readonly number[] = [17200, 17234, 69250];

export const choosesQuickPrayers = ({ tabInterfaceIds }: PanelState): boolean =>
  QUICK_PRAYER_INTERFACES.includes(tabInterfaceIds[PRAYER_TAB]);

/** How `pressButton` treats a button: as any other, or as one that flips a varp. */
export const ButtonStyle = { PLAIN: 135, TOGGLE: 169 } as const;
export type ButtonStyle = (typeof ButtonStyle)[keyof typeof ButtonStyle];

/** The component may be one that the client doesn't have. */
export function sendIfButtonOp(
  { out, widget }: Pick<ButtonContext, "out" | "widget">,
  componentId: number,
): void {
  sendButtonOpPair(out, widget(componentId)?.rootInterfaceId ?? -1, componentId);
}

/** For buttons that tell the server something else than their interface. */
export function sendButtonOpPair(out: OutboundWriter, first: number, second: number): void {
  out.sendFixed(BUTTON_OPCODE, (body) => body.writeInt(first).writeInt(second));
}

/** A component that a script has made is named by its parent and its place there. */
export function sendIfAction(
  { out, widget }: ButtonContext,
  componentId: number,
  actionIndex: number,
): void {
  const component = widget(componentId);
  const isScripted = component !== null && component.ccParentId !== -1;
  const id = isScripted ? component.ccParentId : componentId;
  const child = isScripted ? component.ccChildId : -1;
  out.sendFixed(COMPONENT_OPTION_OPCODE, (body) =>
    body.writeInt(id).writeShort(child).writeByte(actionIndex),
  );
}

/** A button whose varp shows the change at once. */
export function pressToggleButton(context: ButtonContext, componentId: number): void {
  sendIfButtonOp(context, componentId);
  const varp = configIndex(context.widget(componentId));
  if (varp !== null) flipVarp(context, varp);
}

/** `toggle` is the varp that a toggle button flips in place of its own; -1 for plain ones. */
export function pressButton(
  context: ButtonContext,
  button: number,
  toggle: number,
  type: ButtonStyle,
): void {
  const widget = context.widget(button);
  if (type === ButtonStyle.PLAIN) {
    if (!widget) throw new Error(`no widget ${button} for the 135 path`);
    if (needsNoInput(context, widget)) sendIfButtonOp(context, button);
    return;
  }
  if (choosesQuickPrayers(context.panels)) return;
  sendIfButtonOp(context, button);
  if (configIndex(widget) !== null) flipVarp(context, toggle);
}

/** Whether the button's packet can go out now. */
export const needsNoInput = (context: ButtonContext, widget: Widget): boolean =>
  widget.contentType <= 0 ||
  widget.contentType === SPELL_CONTENT_TYPE ||
  context.promptForInput(widget);

/** The varp that a component controls, null for none. */
export function configIndex(widget: Widget | null): number | null {
  const script = widget?.valueIndexArray?.[0];
  return script && script.length >= 2 && script[0] === READ_VARP ? script[1] : null;
}

export const flipVarp = (context: ButtonContext, varp: number): void =>
  setVarp(context, varp, 1 - readVarp(context, varp));

/** One that doesn't exist reads as 0 and takes no value. */
export const readVarp = ({ ui }: ButtonContext, varp: number): number => ui.settings[varp] ?? 0;

export function setVarp(context: ButtonContext, varp: number, value: number): void {
  context.ui.settings[varp] = value;
  context.handleConfigChange(varp);
  context.ui.stack.needDrawTabArea = true;
}
