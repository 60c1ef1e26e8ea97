// The menu rows of a component under the pointer, and which spells can be cast by themselves.
import { skillOfContent } from "../components/skillSlots";
import { ActionType, type Widget } from "../components/widget";
import { GoalRow } from "../player/skillGoals";
import type { Selection } from "../state/selection";
import type { UiState } from "../state/uiState";
import { type Menu, MenuAction } from "./menu";

const SPELL_CONTENT = 1016;
/** Interfaces that offer only one of their switches. */
const SINGLE_SWITCH_INTERFACES: readonly number[] = [90200, 90100];
const SINGLE_SWITCH_ID = 90112;
const STAFF_RIGHTS = 4;
/** Marks a tooltip that is no text for the player. */
const NO_ROW = "[CM";

export interface ComponentRowContext {
  readonly menu: Menu;
  readonly selection: Selection;
  readonly ui: UiState;
  /** Adds the rows of a name in the friends or ignore list; false when the component holds none. */
  friendsListMenu?(widget: Widget): boolean;
  /** A host's own text for a click on a button, null for the button's. */
  dynamicActionText?(widget: Widget): string | null;
}

/** False when the component is none of the player's business. */
export function addComponentRows(child: Widget, context: ComponentRowContext): boolean {
  const { menu, ui } = context;
  const skill = skillOfContent(child.contentType);
  if (skill !== -1) {
    menu.addAside({
      action: "Set experience goal",
      opcode: GoalRow.EXPERIENCE,
      identifier: skill,
    });
    menu.addAside({ action: "Set level goal", opcode: GoalRow.LEVEL, identifier: skill });
  }
  switch (child.atActionType) {
    case ActionType.Button:
      return addButtonRows(child, context);
    case ActionType.Spell:
      if (context.selection.spellSelected === 0) addSpellRows(child, menu);
      break;
    case ActionType.SpellBookEntry:
      if (context.selection.spellSelected === 0) addSpellBookRows(child, context);
      break;
    case ActionType.Close:
      menu.addForComponent("Close", MenuAction.CloseInterface, child.id);
      break;
    case ActionType.Toggle:
      if (isOffered(child, ui)) addTooltipRow(child.tooltip, child, menu, MenuAction.ToggleConfig);
      break;
    case ActionType.Select:
      addTooltipRow(labelled(child, context), child, menu, MenuAction.SetConfig);
      break;
    case ActionType.Continue:
      if (!ui.stack.awaitingServer) {
        addTooltipRow(child.tooltip, child, menu, MenuAction.DialogueContinue);
      }
      break;
  }
  return true;
}

function isOffered({ id }: Widget, { stack }: UiState): boolean {
  return !SINGLE_SWITCH_INTERFACES.includes(stack.openInterfaceId) || id === SINGLE_SWITCH_ID;
}

function addTooltipRow(text: string | null, { id }: Widget, menu: Menu, action: MenuAction): void {
  if (text !== null) menu.addForComponent(text, action, id);
}

/** The tooltip; staff see the component's id with it, whole and as it goes through some packets. */
function labelled(
  { id, tooltip }: Widget,
  { ui }: ComponentRowContext,
  text = tooltip,
): string | null {
  if (text === null || ui.session.rights !== STAFF_RIGHTS) return text;
  return `${text} - Id: ${id}(${(id << 16) >> 16})`;
}

function addButtonRows(child: Widget, context: ComponentRowContext): boolean {
  if (child.contentType !== 0 && context.friendsListMenu?.(child)) return true;
  addActions(context.menu, child);
  const text = labelled(child, context, context.dynamicActionText?.(child) ?? child.tooltip);
  if (text?.includes(NO_ROW)) return false;
  const coloured =
    text?.replaceAll("@or2@", "<col=ff7000>").replaceAll("@lre@", "<col=ff9040>") ?? null;
  addTooltipRow(coloured, child, context.menu, MenuAction.ComponentClick);
  return true;
}

/** The last row added is the first option, which a left click runs. */
export function addActions(menu: Menu, { id, actions }: Widget): void {
  if (!actions) return;
  for (let i = actions.length - 1; i >= 0; i--) {
    const action = actions[i];
    if (!action) continue;
    menu.addForComponent(action, MenuAction.ComponentOption, id);
    menu.highlightedRow = menu.leftClickRow();
  }
}

function addSpellRows({ id, selectedActionName, spellName }: Widget, menu: Menu): void {
  const [verb] = (selectedActionName ?? "").split(" ", 1);
  const name = spellName ?? "";
  if (isAutocastable(name)) addAutocastRow(id, name, menu);
  menu.addForComponent(`${verb} <col=65280>${name}`, MenuAction.CastSpell, id);
}

function addAutocastRow(id: number, spellName: string, menu: Menu): void {
  menu.addForComponent(`Autocast <col=65280>${spellName}`, MenuAction.Autocast, id);
}

function addSpellBookRows(child: Widget, context: ComponentRowContext): void {
  const { actions, contentType, id, spellName } = child;
  const { menu } = context;
  if (contentType !== 0 && context.friendsListMenu?.(child)) return;
  if (contentType !== SPELL_CONTENT) {
    addActions(menu, child);
    const text = labelled(child, context);
    if (!text?.includes(NO_ROW)) addTooltipRow(text, child, menu, MenuAction.ComponentClick);
    return;
  }
  if (spellName && isAutocastableSpell(spellName)) addAutocastRow(id, spellName, menu);
  if (!actions) return;
  for (let i = actions.length - 1; i >= 0; i--) {
    const action = actions[i];
    if (action) menu.addForComponent(action, MenuAction.ComponentClick, id);
  }
}

const CLASSIC_AUTOCAST = /(Rush|Burst|Blitz|Barrage|strike|bolt|blast|wave)$/;
const CLASSIC_AUTOCAST_NAMES: readonly string[] = [
  "Crumble undead",
  "Claws of Gelthar",
  "Flames of Zerakh",
  "Magic Dart",
];
const AUTOCAST = /(strike|bolt|blast|wave|surge|rush|burst|blitz|barrage)$/;
const AUTOCAST_NAMES: readonly string[] = [
  "crumble undead",
  "solamir strike",
  "claws of gelthar",
  "flames of zerakh",
  "magic dart",
];

/** Of a classic spell icon. */
export const isAutocastable = (spell: string): boolean =>
  CLASSIC_AUTOCAST.test(spell) || CLASSIC_AUTOCAST_NAMES.includes(spell);

/** Of an entry in the spell book. */
export function isAutocastableSpell(spellName: string): boolean {
  const name = spellName.toLowerCase();
  return AUTOCAST.test(name) || AUTOCAST_NAMES.includes(name);
}
