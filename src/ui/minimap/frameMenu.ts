// The menu rows of the buttons around the minimap.
import { QUICK_PRAYER_INTERFACES } from "../menu/buttonActions";
import type { Menu } from "../menu/menu";
import {
  inBox,
  isOnOrb,
  isOnXpButton,
  ORB_PRAYER,
  ORB_RUN,
  ORB_SUMMONING,
  type OrbFrame,
  VARN_FRAME,
} from "./orbLayout";

/** A row's text and its opcode. */
export type MenuEntry = readonly [text: string, opcode: number];

/** What the rows of the minimap's buttons depend on. Ids are -1 for none. */
export interface MapAreaContext extends OrbFrame {
  readonly menu: Menu;
  readonly mouseX: number;
  readonly mouseY: number;
  readonly fullscreenInterfaceID: number;
  readonly inDelving: boolean;
  /** The interface of the player's prayer book. */
  readonly prayerInterfaceType: number;
  /** The interface that the prayer tab shows. */
  readonly prayerTabInterface: number;
  readonly quickPrayersActive: boolean;
  readonly hasFamiliar: boolean;
  readonly running: boolean;
  /** Whether the experience counter is shown, and whether it is the one that can be set up. */
  readonly showXp: boolean;
  readonly xpCounterVarn: boolean;
  readonly familiarOptions: readonly string[];
  readonly familiarOpcodes: readonly number[];
  readonly activeFamiliarScrollName: string;
}

const NONE = -1;
const PRAYER_BOOK = 5608;

const FACE_NORTH: MenuEntry = ["Face North", 696];
const WORLD_MAP_OPCODE = 10003;
const FAMILIAR_OPTIONS = 7;
const SELECT_FAMILIAR_OPTION: MenuEntry = ["Select left-click option", 1023];

/** Puts the rows in the place of all above "Cancel". */
export function replaceOptions(menu: Menu, entries: readonly MenuEntry[]): void {
  menu.count = 1;
  for (const [text, opcode] of entries) menu.add(text, opcode);
}

export function rightClickMapArea(context: MapAreaContext): void {
  if (context.fullscreenInterfaceID !== NONE) return;
  if (context.frameRevision === VARN_FRAME) addVarnFrameRows(context);
  else addClassicFrameRows(context);
  if (context.hasFamiliar && isOverOrb(context, ORB_SUMMONING)) writeFamiliarOptions(context);
}

function addClassicFrameRows(context: MapAreaContext): void {
  const { canvasWidth, menu, resized } = context;
  if (isOverOrb(context, ORB_PRAYER)) appendOptions(menu, prayerOptions(context));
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

function addVarnFrameRows(context: MapAreaContext): void {
  const { canvasWidth, menu, resized } = context;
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
  if (isOverXpButton(context)) replaceOptions(menu, xpOptions(context));
}

// ── What is under the pointer. ──

const isOver = (
  { mouseX, mouseY }: MapAreaContext,
  left: number,
  top: number,
  width: number,
  height: number,
): boolean => inBox(mouseX, mouseY, left, top, width, height);

const isOverOrb = (context: MapAreaContext, orb: number): boolean =>
  isOnOrb(context, orb, context.mouseX, context.mouseY);

const isOverXpButton = (context: MapAreaContext): boolean =>
  isOnXpButton(context, context.mouseX, context.mouseY);

// ── The rows. ──

function appendOptions(menu: Menu, entries: readonly MenuEntry[]): void {
  for (const [text, opcode] of entries) menu.add(text, opcode);
}

function addWorldMapRow({ inDelving, menu }: MapAreaContext): void {
  menu.add(inDelving ? "Dungeon Map" : "World Map", WORLD_MAP_OPCODE);
}

function prayerOptions(context: MapAreaContext): MenuEntry[] {
  const { prayerInterfaceType, prayerTabInterface, quickPrayersActive } = context;
  const prayers = prayerInterfaceType === PRAYER_BOOK ? "prayers" : "curses";
  const selecting = QUICK_PRAYER_INTERFACES.includes(prayerTabInterface);
  return [
    [selecting ? `Finish quick ${prayers} selection` : `Select quick ${prayers}`, 1046],
    [`Turn quick ${prayers} ${quickPrayersActive ? "off" : "on"}`, 1045],
  ];
}

const runOptions = ({ running }: MapAreaContext): MenuEntry[] => [
  ["Rest", 1048],
  [`Turn run mode ${running ? "off" : "on"}`, 1047],
];

const xpOptions = ({ showXp, xpCounterVarn }: MapAreaContext): MenuEntry[] => [
  xpCounterVarn ? ["Setup <col=ff9040>XP Drops", 9013] : ["Examine <col=ff9040>XP Drops", 1007],
  ["Reset <col=ff9040>XP Drops", 1013],
  [`${showXp ? "Hide" : "Show"} <col=ff9040>XP Drops`, 1006],
];

/** The first option comes out on top. */
function writeFamiliarOptions(context: MapAreaContext): void {
  const { activeFamiliarScrollName, familiarOpcodes, familiarOptions, menu } = context;
  const entries = [SELECT_FAMILIAR_OPTION];
  for (let at = FAMILIAR_OPTIONS - 1; at >= 0; at--) {
    const option = familiarOptions[at] ?? "";
    const isScroll = option.includes("move");
    const text = isScroll ? `Cast <col=65280>${activeFamiliarScrollName}` : option;
    entries.push([text, familiarOpcodes[at] ?? 0]);
  }
  replaceOptions(menu, entries);
}
