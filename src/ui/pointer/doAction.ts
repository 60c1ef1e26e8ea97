// Runs a menu row: each family of actions is offered it in turn, and the first that knows its opcode
// takes it.
import { type ChatModeActionContext, doChatModeAction } from "../chat/chatModeActions";
import {
  doSocialAction,
  type SocialActionContext,
  sendTradingPostItem,
} from "../chat/socialActions";
import { type AlertManager, DISMISS_OPCODE } from "../hud/alertBox";
import { pressToggleButton } from "../menu/buttonActions";
import { type ContentActionContext, doContentAction } from "../menu/contentActions";
import { doEntityAction } from "../menu/entityActions";
import { doActionEpilogue, doInterfaceAction } from "../menu/interfaceActions";
import { doInventoryAction } from "../menu/inventoryActions";
import { type Menu, MenuAction } from "../menu/menu";
import { doSceneAction, type SceneActionContext } from "../menu/sceneAction";
import { doFrameAction, type FrameActionContext } from "../minimap/frameActions";
import { doPouchAction, type PouchContext } from "../minimap/pouchActions";
import { askForGoal, type SkillGoals } from "../player/skillGoals";
import type { ScreenHint } from "../state/screenHint";
import { AIM_FAMILIAR_OPCODE, aimFamiliar } from "../state/selection";
import { PREVIOUS_TELEPORT_OPCODE, TELEPORTS_OPCODE } from "../tabs/tabHover";

/** What a click may change before any row runs. */
export interface RouterState {
  /** The kind of the screen hint, -1 while none is shown. */
  type2: number;
  /** The last click was on that hint. */
  hintClicked: boolean;
  rollingCharacter: boolean;
}

export const newRouterState = (): RouterState => ({
  type2: -1,
  hintClicked: false,
  rollingCharacter: false,
});

export interface DoActionContext
  extends SceneActionContext,
    SocialActionContext,
    FrameActionContext,
    ChatModeActionContext,
    ContentActionContext,
    PouchContext {
  readonly menu: Menu;
  readonly ui: SocialActionContext["ui"] &
    FrameActionContext["ui"] & {
      readonly alerts: AlertManager;
      readonly goals: SkillGoals;
      readonly screenHint: ScreenHint;
    };
  readonly router: RouterState;
  /** The player has fingers and no pointer that could be over something. */
  readonly touched?: boolean;
  pushMessage: SocialActionContext["pushMessage"];
  readonly dropdowns: DropdownActions;
  readonly capes: CapeActions;
}

interface DropdownActions {
  toggle(parentId: number, childId: number): void;
  /** False when there is no such option. */
  select(parentId: number, childId: number, option: number): boolean;
}

/** The interfaces in which a player dyes his cape. */
interface CapeActions {
  clickToggle(componentId: number): void;
  clickColourBox(button: number, action: number, isMaxCape: boolean): void;
}

type ActionSource =
  | "none"
  | "scene"
  | "entity"
  | "container"
  | "interface"
  | "frame"
  | "chatmode"
  | "social"
  | "content";

export interface ActionOutcome {
  /** Which family took the row. */
  readonly source: ActionSource;
  readonly epilogueRan: boolean;
}

/** A row of the trading post, whose opcode doesn't survive the fold. */
const OFFER_OPCODE = 24700;
const TELEPORTS_BUTTON = 30064;
const PREVIOUS_TELEPORT_BUTTON = 30065;

/** Rows that no plain click runs carry it on top of their opcode. */
const RIGHT_CLICK_MARKER = 2000;

const ITEM_SEARCH = 3;
const ROLLING_CHARACTER_INTERFACE = 21172;

const COLOUR_BOX_RANGES: readonly (readonly [first: number, last: number])[] = [
  [19141, 19144],
  [19156, 19158],
];
/** From the boxes of the one cape to those of the other. */
const CAPE_OFFSET = 80_000;

/** Runs a row of the menu; a negative one is none. */
export function processMenuActions(context: DoActionContext, menuRow: number): ActionOutcome {
  if (menuRow < 0) return ended("none");
  const { arguments1, arguments2, opcodes, identifiers } = context.menu;
  return doAction(
    context,
    menuRow,
    arguments1[menuRow],
    arguments2[menuRow],
    opcodes[menuRow],
    identifiers[menuRow],
  );
}

/** What the params and the id mean depends on the family. */
export function doAction(
  context: DoActionContext,
  menuRow: number,
  param0: number,
  param1: number,
  opcode: number,
  id: number,
): ActionOutcome {
  closeInputDialog(context);
  if (dismissScreenHint(context)) return ended("none");
  context.ui.bankItemDragSprite = null;
  if (rollCharacter(context)) return ended("none");
  context.capes.clickToggle(param1);

  if (opcode === MenuAction.DropdownToggle) context.dropdowns.toggle(id, param1);
  const isChoice = opcode === MenuAction.DropdownSelect;
  if (isChoice && context.dropdowns.select(id, param1, param0) === false) {
    return ended("interface");
  }
  if (doUnfoldedAction(context, opcode, id)) return ended("interface");
  if (doPouchAction(context, opcode)) return ended("frame");

  const folded = opcode >= RIGHT_CLICK_MARKER ? opcode - RIGHT_CLICK_MARKER : opcode;
  if (folded === DISMISS_OPCODE) context.ui.alerts.close();
  clickColourBox(context, param0, param1);
  const family = offer(context, folded, param0, param1, id, menuRow);
  const isKept = doContentAction(context, folded, param0, param1, id);
  const source = family.source === "none" && isKept ? "content" : family.source;
  if (isKept || family.skipEpilogue) return ended(source);
  // The params of a walk are a place on the screen, and no component.
  doActionEpilogue(context, context.selection, source === "scene" ? -1 : param1);
  return { source, epilogueRan: true };
}

const ended = (source: ActionSource): ActionOutcome => ({ source, epilogueRan: false });

/** The item search stays: its results are rows themselves. */
function closeInputDialog({ ui }: DoActionContext): void {
  const { stack } = ui;
  if (stack.inputDialogState === 0 || stack.inputDialogState === ITEM_SEARCH) return;
  stack.inputDialogState = 0;
  stack.inputTaken = true;
}

/** A click on the screen hint only takes it away. The first tap on it opens its box, as a pointer does. */
function dismissScreenHint({ mouse, router, touched, ui }: DoActionContext): boolean {
  const { clickX, clickY } = mouse;
  const { drawX, drawY } = ui.screenHint;
  const isHit =
    router.type2 > -1 &&
    clickX >= drawX + 40 &&
    clickX <= drawX + 80 &&
    clickY >= drawY &&
    clickY <= drawY + 106;
  if (isHit && (!touched || router.hintClicked)) router.type2 = -1;
  router.hintClicked = isHit;
  return isHit;
}

function rollCharacter({ mouse, router, ui }: DoActionContext): boolean {
  const { clickX, clickY } = mouse;
  const isHit =
    ui.stack.openInterfaceId === ROLLING_CHARACTER_INTERFACE &&
    clickX > 182 &&
    clickX < 342 &&
    clickY > 30 &&
    clickY < 321;
  if (isHit) router.rollingCharacter = !router.rollingCharacter;
  return isHit;
}

function doUnfoldedAction(context: DoActionContext, opcode: number, id: number): boolean {
  if (opcode === TELEPORTS_OPCODE) {
    pressToggleButton(context, TELEPORTS_BUTTON);
  } else if (opcode === PREVIOUS_TELEPORT_OPCODE) {
    pressToggleButton(context, PREVIOUS_TELEPORT_BUTTON);
  } else if (opcode === OFFER_OPCODE) {
    context.ui.currentCindermartItem = id;
    sendTradingPostItem(context.out, id);
  } else if (opcode === AIM_FAMILIAR_OPCODE) {
    aimFamiliar(context.selection);
  } else {
    return askForGoal(context.ui, opcode, id);
  }
  return true;
}

function clickColourBox({ capes }: DoActionContext, button: number, action: number): void {
  const isBox = (id: number) =>
    COLOUR_BOX_RANGES.some(([first, last]) => id >= first && id <= last);
  if (isBox(button)) capes.clickColourBox(button, action, false);
  else if (isBox(button - CAPE_OFFSET)) capes.clickColourBox(button, action, true);
}

/** Goes through the families. One that knows the opcode takes the row, whether it can do anything or not. */
function offer(
  context: DoActionContext,
  opcode: number,
  param0: number,
  param1: number,
  id: number,
  menuRow: number,
): { readonly source: ActionSource; readonly skipEpilogue: boolean } {
  const taken = (source: ActionSource, skipEpilogue = false) => ({ source, skipEpilogue });
  if (doSceneAction(context, opcode, param0, param1)) return taken("scene");
  if (doEntityAction(context, opcode, param0, param1, id)) return taken("entity");
  if (doInventoryAction(context, opcode, param0, param1, id)) return taken("container");
  const component = doInterfaceAction(context, opcode, param1);
  if (component.claimed) return taken("interface", component.skipEpilogue);
  if (doFrameAction(context, opcode)) return taken("frame");
  if (doChatModeAction(context, opcode)) return taken("chatmode");
  const social = doSocialAction(context, opcode, param0, param1, id, menuRow);
  return social.claimed ? taken("social", social.skipEpilogue) : taken("none");
}
