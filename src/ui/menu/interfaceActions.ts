// Menu rows of interface components: buttons, switches, spells to cast, and the "continue" of dialogues.
import { sendDialogueContinue } from "../../protocol/dialogue";
import { SPELL_BY_WIDGET } from "../components/generated/spellDefinitions";
import type { SpellType } from "../components/spellTable";
import type { Widget } from "../components/widget";
import { askForButtonText } from "../state/chatPrompt";
import { TRADING_POST } from "../state/prompts";
import { type InterfaceActionState, type Selection, SpellTarget } from "../state/selection";
import { CLAIMED, CLAIMED_AND_KEPT, DECLINED, type FamilyOutcome } from "./actionOutcome";
import {
  type ButtonContext,
  ButtonStyle,
  configIndex,
  flipVarp,
  needsNoInput,
  pressButton,
  pressToggleButton,
  readVarp,
  sendIfAction,
  sendIfButtonOp,
  setVarp,
} from "./buttonActions";
import { type Menu, MenuAction } from "./menu";

/**
 * Extends ButtonContext so that the handlers can hand it on unchanged to the helpers of
 * buttonActions.
 */
export interface InterfaceActionContext extends ButtonContext {
  /**
   * Holds the armed spell's component in `spellId`, and the autocast state beside it.
   */
  readonly spells: InterfaceActionState;
  /**
   * `spellSelected` is 1 while a spell waits for its target. Both 0, from the epilogue, and -1,
   * from `dropSpell`, mean that none does.
   */
  readonly selection: Selection;
  readonly menu: Menu;
  closeTopInterfaces(): void;
  runOnOpHook(widget: Widget): void;
  togglePrayerState(componentId: number): void;
  /** The player types into a text field. */
  selectField(field: Widget): void;
  pushMessage(text: string): void;
}

/** Switches that stay as they are. */
const NON_TOGGLE_SETTINGS: readonly number[] = [41879];
/**
 * Pressed in place of the clicked spell when autocast is switched off.
 */
const AUTOCAST_OFF_WIDGET = 6667;
/** Its rows flip two varps besides what else they do. */
const DOUBLE_VARP_WIDGET = 957;
/**
 * `button` is the varp that is read to find the new state; `setting` receives the same value.
 */
const SPLIT_CHAT_VARPS = { button: 502, setting: 287 } as const;
const INVENTORY_TAB = 3;
/**
 * Both ends belong to a range: 17227 is a prayer, 17228 is not.
 */
const PRAYER_RANGES: readonly (readonly [first: number, last: number])[] = [
  [17202, 17227],
  [17279, 17280],
  [69252, 69336],
];

/** Effects and teleports need no target. */
const SPELL_USABLE_ON: Readonly<Record<SpellType, number | null>> = {
  ON_FLOOR_ITEM: SpellTarget.GROUND_ITEM,
  ON_OBJECT: SpellTarget.LOC,
  ON_PLAYER: SpellTarget.PLAYER,
  ON_ATTACKABLE: SpellTarget.NPC | SpellTarget.PLAYER,
  ON_ITEM: SpellTarget.ITEM,
  EFFECT: null,
  TELEPORT: null,
};

/** `param1` is the component. */
export function doInterfaceAction(
  context: InterfaceActionContext,
  opcode: number,
  param1: number,
): FamilyOutcome {
  switch (opcode) {
    case MenuAction.CloseInterface:
      context.closeTopInterfaces();
      return CLAIMED;
    case MenuAction.ComponentOption: {
      const widget = context.widget(param1);
      // A missing widget only skips the hook; the option is still sent.
      if (widget) context.runOnOpHook(widget);
      // The server learns the option by the row.
      sendIfAction(context, param1, context.menu.highlightedRow);
      return CLAIMED;
    }
    case MenuAction.ComponentClick:
      return click(context, param1);
    case MenuAction.ToggleConfig:
      toggleConfig(context, param1);
      return CLAIMED;
    case MenuAction.SetConfig:
      setConfig(context, param1);
      return CLAIMED;
    case MenuAction.DialogueContinue:
      continueDialogue(context, param1);
      return CLAIMED;
    case MenuAction.Autocast:
      toggleAutocast(context, param1);
      return CLAIMED;
    default:
      return DECLINED;
  }
}

/**
 * A click tries its meanings in order: drop the armed spell, arm a new one, then act as a plain
 * button. The first two return CLAIMED_AND_KEPT because they have just set the selection
 * themselves: `doActionEpilogue` would put `spellSelected` back to 0 and lose a spell that was
 * armed a moment ago.
 */
function click(context: InterfaceActionContext, componentId: number): FamilyOutcome {
  const widget = requireWidget(context, componentId, "click");
  // With a spell armed, a click on any component only cancels the spell. Even another spell is not
  // armed until the next click.
  if (context.selection.spellSelected === 1) {
    dropSpell(context);
    return CLAIMED_AND_KEPT;
  }
  const spell = SPELL_BY_WIDGET[componentId];
  // Null for a component that is no spell and for EFFECT and TELEPORT alike, so spells without a
  // target go on below as buttons.
  const targets = spell ? SPELL_USABLE_ON[spell.type] : null;
  if (spell && targets !== null) {
    armSpell(context, componentId, targets, "Cast", spell.displayName);
    return CLAIMED_AND_KEPT;
  }
  if (widget.textInputId !== -1) context.selectField(widget);
  if (widget.parentID === TRADING_POST) context.ui.buttonClicked = true;
  // When input is needed the click ends here with nothing sent, but the text field and
  // `buttonClicked` have been dealt with already.
  if (!needsNoInput(context, widget)) return CLAIMED;
  if (isPrayerWidget(componentId)) context.togglePrayerState(componentId);
  else sendIfButtonOp(context, componentId);
  askForButtonText(context.ui, componentId);
  return CLAIMED;
}

/** The next click casts the spell on what it hits. `usableOn` holds the bits of `SpellTarget`. */
export function armSpell(
  { panels, selection, spells, ui }: InterfaceActionContext,
  componentId: number,
  usableOn: number,
  verb: string,
  spellName: string,
): void {
  // Item and spell exclude each other. `addTargetRows` asks for the item first, so a leftover
  // `itemSelected` would hide the spell.
  selection.spellSelected = 1;
  selection.itemSelected = 0;
  selection.spellUsableOn = usableOn;
  // Ends in an arrow and a space, as the target's name is appended when the menu row is built.
  selection.spellTooltip = `${verb} <col=65280>${spellName}<col=ffffff> -> `;
  spells.spellId = componentId;
  // An exact match, not a test of one bit: a spell that can also hit something besides items
  // leaves the open tab as it is.
  if (usableOn === SpellTarget.ITEM) {
    panels.tabId = INVENTORY_TAB;
    ui.stack.tabAreaAltered = true;
  }
}

function dropSpell({ selection, spells }: InterfaceActionContext): void {
  selection.spellTooltip = "";
  selection.spellSelected = -1;
  spells.spellId = -1;
}

/**
 * The button goes to the server first, so it hears of the click even when no varp is found or the
 * setting is fixed.
 */
function toggleConfig(context: InterfaceActionContext, componentId: number): void {
  sendIfButtonOp(context, componentId);
  const varp = configIndex(requireWidget(context, componentId, "toggle"));
  if (varp === null) return;
  if (NON_TOGGLE_SETTINGS.includes(componentId)) {
    context.pushMessage("You currently cannot toggle this setting.");
  } else {
    flipVarp(context, varp);
  }
}

function setConfig(context: InterfaceActionContext, componentId: number): void {
  sendIfButtonOp(context, componentId);
  const widget = requireWidget(context, componentId, "configure");
  const varp = configIndex(widget);
  // Only the first required value counts. If it is 2 and the varp holds 1, the varp becomes 2; a
  // second click sends the button again but finds 2 and sets nothing.
  const value = widget.requiredValues?.[0];
  if (varp === null || value === undefined) return;
  if (readVarp(context, varp) !== value) setVarp(context, varp, value);
}

/** Until the server answers, another click would continue the dialogue that follows. */
function continueDialogue({ out, ui }: InterfaceActionContext, componentId: number): void {
  // The flag is raised only after a send, so a double click on "continue" sends one packet as long
  // as nothing lowers it in between.
  const { stack } = ui;
  if (stack.awaitingServer) return;
  sendDialogueContinue(out, componentId);
  stack.awaitingServer = true;
}

function toggleAutocast(context: InterfaceActionContext, componentId: number): void {
  const { spells } = context;
  spells.spellId = componentId;
  // Clicking the spell that is already autocast turns autocast off. Clicking a different one
  // switches over directly, without pressing the off button in between.
  if (spells.autoCast && spells.autocastId === componentId) {
    setAutoCastOff(context);
    return;
  }
  spells.autoCast = true;
  spells.autocastId = componentId;
  pressButton(context, componentId, -1, ButtonStyle.PLAIN);
}

function setAutoCastOff(context: InterfaceActionContext): void {
  context.spells.autoCast = false;
  context.spells.autocastId = 0;
  pressToggleButton(context, AUTOCAST_OFF_WIDGET);
}

/** What ends most actions: nothing stays chosen. */
export function doActionEpilogue(
  context: ButtonContext,
  selection: Selection,
  param1: number,
): void {
  // With varp 502 at 1 both varps become 0; with any other value both become 1.
  if (param1 === DOUBLE_VARP_WIDGET) {
    const { button, setting } = SPLIT_CHAT_VARPS;
    const value = readVarp(context, button) === 1 ? 0 : 1;
    context.ui.settings[button] = value;
    setVarp(context, setting, value);
  }
  selection.itemSelected = 0;
  selection.spellSelected = 0;
  selection.familiarSelected = 0;
  context.ui.stack.needDrawTabArea = true;
}

const isPrayerWidget = (componentId: number): boolean =>
  PRAYER_RANGES.some(([first, last]) => componentId >= first && componentId <= last);

/**
 * Throws instead of returning null. `toggleConfig` and `setConfig` call it after sending, so their
 * packet is out even if the widget is missing.
 */
function requireWidget(context: ButtonContext, componentId: number, purpose: string): Widget {
  const widget = context.widget(componentId);
  if (!widget) throw new Error(`no widget ${componentId} to ${purpose}`);
  return widget;
}
