// Menu rows of the chrome's buttons around the minimap.
import { inBox } from "../../core/geometry";
import type { MouseSample } from "../../input/MouseState";
import { type DelvingState, delvingHasStarted } from "../hud/delving";
import { choosesQuickPrayers } from "../menu/buttonActions";
import { type Menu, type MenuEntry, replaceOptions } from "../menu/menu";
import type { PanelState } from "../state/panels";
import { AIM_FAMILIAR_OPCODE } from "../state/selection";
import type { UiState } from "../state/uiState";
import type { XpDisplay } from "./frameActions";
import {
  type ChromeLook,
  isOnOrb,
  isOnXpButton,
  ORB_PRAYER,
  ORB_RUN,
  ORB_SUMMONING,
  VARN_CHROME,
} from "./orbLayout";

/** What a click on the summoning orb offers. */
interface Familiar {
  /**
   * options and opcodes belong together by index. An option without an opcode gets 0.
   */
  readonly options: readonly string[];
  readonly opcodes: readonly number[];
  /**
   * Shown in place of the option text that contains "move".
   */
  readonly scrollName: string;
}

/** What the rows of the minimap's buttons depend on. */
export interface MapAreaContext {
  /**
   * Its frameRevision chooses between the two sets of rows, and resized decides whether boxes are
   * measured from the right edge of the canvas.
   */
  readonly chrome: ChromeLook;
  readonly menu: Menu;
  readonly mouse: Pick<MouseSample, "x" | "y">;
  readonly ui: UiState & {
    readonly delving: DelvingState;
    readonly message: { readonly quickPrsActive: boolean };
  };
  readonly panels: PanelState;
  readonly xp: Pick<XpDisplay, "showXp">;
  /** The experience counter is the one that can be set up. */
  readonly xpCounterVarn: boolean;
  /**
   * Null leaves the summoning orb without any familiar rows.
   */
  readonly familiar: Familiar | null;
}

const NONE = -1;
/**
 * Any other interface type makes the rows say "curses".
 */
const PRAYER_BOOK = 5608;

const FACE_NORTH: MenuEntry = ["Face North", 696];
const WORLD_MAP_OPCODE = 10003;
const SELECT_FAMILIAR_OPTION: MenuEntry = ["Select left-click option", 1023];
const SEND_FAMILIAR = { action: "Attack with your familiar", opcode: AIM_FAMILIAR_OPCODE };

/**
 * Adds the rows for whatever part of the minimap's surroundings the pointer is on. A fullscreen
 * interface covers the chrome, so nothing is offered then. The familiar's rows are written last,
 * after those of either chrome.
 */
export function rightClickMapArea(context: MapAreaContext): void {
  const { familiar, chrome, menu, ui } = context;
  if (ui.stack.fullscreenInterfaceId !== NONE) return;
  if (chrome.frameRevision === VARN_CHROME) addVarnRows(context);
  else addClassicRows(context);
  if (familiar && isOverOrb(context, ORB_SUMMONING)) writeFamiliarOptions(menu, familiar);
}

/**
 * Each test stands alone, so a pointer that lies in two areas gets both. The order matters where
 * replaceOptions follows rows that were added before it.
 */
function addClassicRows(context: MapAreaContext): void {
  const { chrome, menu } = context;
  const { canvasWidth, resized } = chrome;
  if (isOverOrb(context, ORB_PRAYER)) appendOptions(menu, prayerOptions(context));
  // Resized boxes hang on the right edge: on a canvas 1000 wide this one begins at x 955. The
  // fixed ones have set places.
  const isOverMap = resized
    ? isOver(context, canvasWidth - 45, 135, 34, 34)
    : isOver(context, 522, 121, 37, 36);
  if (isOverMap) addWorldMapRow(context);
  if (isOverXpButton(context)) replaceOptions(menu, xpOptions(context));
  if (isOverOrb(context, ORB_RUN)) appendOptions(menu, runOptions(context));
  const isOverCompass = resized
    ? isOver(context, canvasWidth - 170, 3, 38, 37)
    : isOver(context, 531, 7, 26, 33);
  if (isOverCompass) replaceOptions(menu, [FACE_NORTH]);
}

/**
 * Uses its own boxes for the map and the compass, and unlike the classic rows it lets the prayer
 * orb win over the run orb.
 */
function addVarnRows(context: MapAreaContext): void {
  const { chrome, menu } = context;
  const { canvasWidth, resized } = chrome;
  const isOverMap = resized
    ? isOver(context, canvasWidth - 45, 135, 30, 30)
    : isOver(context, 725, 35, 30, 30);
  if (isOverMap) addWorldMapRow(context);
  // The two orbs overlap.
  if (isOverOrb(context, ORB_PRAYER)) appendOptions(menu, prayerOptions(context));
  else if (isOverOrb(context, ORB_RUN)) appendOptions(menu, runOptions(context));
  const isOverCompass = resized
    ? isOver(context, canvasWidth - 180, 3, 34, 36)
    : isOver(context, 548, 5, 32, 32);
  if (isOverCompass) replaceOptions(menu, [FACE_NORTH]);
  // Tested after the compass here, but before it in the classic chrome.
  if (isOverXpButton(context)) replaceOptions(menu, xpOptions(context));
}

// ── What is under the pointer. ──

const isOver = (
  { mouse }: MapAreaContext,
  left: number,
  top: number,
  width: number,
  height: number,
): boolean => inBox(mouse.x, mouse.y, left, top, width, height);

/**
 * The place and shape of an orb depend on the chrome, so orbLayout decides, not a box in this
 * file.
 */
const isOverOrb = ({ chrome, mouse }: MapAreaContext, orb: number): boolean =>
  isOnOrb(chrome, orb, mouse.x, mouse.y);

const isOverXpButton = ({ chrome, mouse }: MapAreaContext): boolean =>
  isOnXpButton(chrome, mouse.x, mouse.y);

// ── The rows. ──

function appendOptions(menu: Menu, entries: readonly MenuEntry[]): void {
  // Entries go in by list order, and the box draws later rows higher. The last entry is therefore
  // the one that a left click would take.
  for (const [text, opcode] of entries) menu.add(text, opcode);
}

function addWorldMapRow({ menu, ui }: MapAreaContext): void {
  // Only the text depends on delving: both rows carry the same opcode.
  menu.add(delvingHasStarted(ui.delving) ? "Dungeon Map" : "World Map", WORLD_MAP_OPCODE);
}

/**
 * Opcodes 1046 and 1045 are QUICK_SELECT and QUICK_PRAYERS in doFrameAction. With curses active
 * and being chosen, the rows read "Finish quick curses selection" and "Turn quick curses off".
 */
function prayerOptions({ panels, ui }: MapAreaContext): MenuEntry[] {
  const prayers = ui.prayerInterfaceType === PRAYER_BOOK ? "prayers" : "curses";
  const selecting = choosesQuickPrayers(panels);
  return [
    [selecting ? `Finish quick ${prayers} selection` : `Select quick ${prayers}`, 1046],
    [`Turn quick ${prayers} ${ui.message.quickPrsActive ? "off" : "on"}`, 1045],
  ];
}

/**
 * The text names what the click leads to, not the present state: a running player reads "off".
 * 1048 and 1047 are REST and RUN_MODE in doFrameAction.
 */
const runOptions = ({ ui }: MapAreaContext): MenuEntry[] => [
  ["Rest", 1048],
  [`Turn run mode ${ui.session.running ? "off" : "on"}`, 1047],
];

/**
 * The counter that can be set up offers Setup instead of Examine. Its opcode 9013 isn't one that
 * doFrameAction handles, while 1007, 1013 and 1006 are.
 */
const xpOptions = ({ xp, xpCounterVarn }: MapAreaContext): MenuEntry[] => [
  xpCounterVarn ? ["Setup <col=ff9040>XP Drops", 9013] : ["Examine <col=ff9040>XP Drops", 1007],
  ["Reset <col=ff9040>XP Drops", 1013],
  [`${xp.showXp ? "Hide" : "Show"} <col=ff9040>XP Drops`, 1006],
];

/** The first option comes out on top. Only the open menu sends the familiar to somebody. */
function writeFamiliarOptions(menu: Menu, { opcodes, options, scrollName }: Familiar): void {
  // There is nothing to select among fewer.
  const entries = options.length > 1 ? [SELECT_FAMILIAR_OPTION] : [];
  // Runs backwards because later rows stand higher. Two options A and B give the entries Select,
  // B, A, so A ends on top and Select at the bottom.
  for (let at = options.length - 1; at >= 0; at--) {
    // Looks for "move" in lower case anywhere in the text. Such a row shows the scroll's name but
    // keeps the opcode of its index.
    const isScroll = options[at].includes("move");
    const text = isScroll ? `Cast <col=65280>${scrollName}` : options[at];
    // The list of opcodes may be shorter than that of options: the row still shows, with opcode 0.
    entries.push([text, opcodes[at] ?? 0]);
  }
  replaceOptions(menu, entries);
  // Added even for a familiar with no options, since it doesn't depend on the loop above.
  menu.addAside(SEND_FAMILIAR);
}
