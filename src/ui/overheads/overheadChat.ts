// What players and NPCs say, above their heads. The balloons of a frame are collected first, as each has
// to keep clear of the others.
import type { Rectangle } from "../../core/geometry";
import type { Entity } from "../../entities/Entity";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { NO_SHADOW } from "../../rendering/text/BitmapFont";
import type { Fonts } from "../../rendering/text/fonts";
import type { ScreenPoint } from "../../scene/frame/scenePoint";
import type { World } from "../../world/World";
import { OptionVarp } from "../settings/settingsActions";
import type { UiState } from "../state/uiState";
import { overheadStats } from "./overheadStats";

const MAX_BALLOONS = 50;
/** For how long a player's line is shown, in ticks. */
const CHAT_TICKS = 150;

const BLACK = 0;
const YELLOW = 0xffff00;

/** The colours that a line may have throughout; those that follow flash, and the last three glow. */
const CHAT_TEXT_COLOURS = [YELLOW, 0xff0000, 0x00ff00, 0x00ffff, 0xff00ff, 0xffffff];
const FLASHING: readonly (readonly [early: number, late: number])[] = [
  [0xff0000, YELLOW],
  [0x0000ff, 0x00ffff],
  [0x00b000, 0x80ff80],
];
const FLASH_PERIOD = 20;
const FLASH_HALF = 10;
/** Where each third of a line's life begins, and what is added to that in every tick. */
const GLOWING: readonly (readonly (readonly [start: number, step: number])[])[] = [
  [
    [0xff0000, 0x000500],
    [0xffff00, -0x050000],
    [0x00ff00, 0x000005],
  ],
  [
    [0xff0000, 0x000005],
    [0xff00ff, -0x050000],
    [0x0000ff, 0x050000 - 0x000005],
  ],
  [
    [0xffffff, -0x050005],
    [0x00ff00, 0x050005],
    [0xffffff, -0x050000],
  ],
];
const GLOW_PHASE = 50;

const ChatEffect = { NONE: 0, WAVE: 1, WAVE_BOTH_WAYS: 2, SHAKE: 3, SCROLL: 4, SLIDE: 5 } as const;
const WAVE_HEIGHT = 10;
const WAVE_DROP = 5;
const SLIDE_HEIGHT = 5;
const SLIDE_TICKS = 25;
/** A scrolling text shows in a window of twice this width. */
const SCROLL_HALF_WIDTH = 50;
const SCROLL_ROOM = 60;
/** The least distance between two balloons. */
const GAP = 2;

/** Modes of the public chat. */
const PublicChat = { ON: 0, FRIENDS: 1, FILTER: 3 } as const;

interface Balloon {
  /** Half of the text's width, and the room that it needs above the baseline. */
  width: number;
  height: number;
  /** The middle of the baseline. */
  x: number;
  y: number;
  colour: number;
  effect: number;
  /** In ticks. */
  age: number;
  text: string;
}

/** The balloons of a frame; the records serve them all. */
export interface ChatTable {
  readonly rows: readonly Balloon[];
  count: number;
}

export const newChatTable = (): ChatTable => ({
  rows: Array.from({ length: MAX_BALLOONS }, () => ({
    width: 0,
    height: 0,
    x: 0,
    y: 0,
    colour: 0,
    effect: 0,
    age: 0,
    text: "",
  })),
  count: 0,
});

export interface ChatBalloonContext {
  readonly raster: Raster2D;
  readonly fonts: Fonts;
  readonly world: Pick<World, "tick">;
  readonly ui: UiState;
  /** The 3D view. */
  readonly viewport: Rectangle;
  isFriendOrSelf(name: string | null): boolean;
  /** A host's own colours for the first six codes. */
  readonly chatTextColours?: readonly number[];
  /** For a host that shows emoji in what is said above heads, too. */
  substituteEmoji?(text: string): string;
}

/** Everything is said in plain yellow. */
const isPlain = ({ settings }: UiState): boolean => settings[OptionVarp.ChatEffectsOff] !== 0;

/** Whether the player wants to see what a player says; what NPCs say is always shown. */
export function isChatShown(
  name: string | null,
  { isFriendOrSelf, ui }: ChatBalloonContext,
): boolean {
  switch (ui.chatModes.publicChatMode) {
    case PublicChat.ON:
    case PublicChat.FILTER:
      return true;
    case PublicChat.FRIENDS:
      return isFriendOrSelf(name);
    default:
      return false;
  }
}

/** Takes up what somebody says whose head is at that point of the screen. */
export function collectChatBalloon(
  entity: Entity,
  head: Readonly<ScreenPoint>,
  table: ChatTable,
  context: ChatBalloonContext,
): void {
  if (entity.chatText === null || table.count === MAX_BALLOONS) return;
  if (context.substituteEmoji && entity.chatText.includes(":")) {
    entity.chatText = context.substituteEmoji(entity.chatText);
  }
  const { fonts, ui } = context;
  const { chatText, chatColour: colour, chatEffect: effect, chatTicks } = entity;
  const row = table.rows[table.count++];
  row.width = Math.trunc(fonts.bold.measure(chatText) / 2);
  row.height = fonts.bold.ascent;
  row.x = head.x;
  row.y = head.y;
  row.colour = colour;
  row.effect = effect;
  row.age = CHAT_TICKS - chatTicks;
  row.text = chatText;
  if (!isPlain(ui)) makeRoom(row);
}

function makeRoom(row: Balloon): void {
  switch (row.effect) {
    case ChatEffect.WAVE:
    case ChatEffect.WAVE_BOTH_WAYS:
    case ChatEffect.SHAKE:
      row.height += WAVE_HEIGHT;
      row.y += WAVE_DROP;
      break;
    case ChatEffect.SCROLL:
      row.width = SCROLL_ROOM;
      break;
    case ChatEffect.SLIDE:
      row.height += SLIDE_HEIGHT;
      break;
  }
}

/** Stacks the balloons, so that none covers an earlier one, and draws them. */
export function layoutChatBalloons(table: ChatTable, context: ChatBalloonContext): void {
  const plain = isPlain(context.ui);
  for (let i = 0; i < table.count; i++) {
    const row = table.rows[i];
    raise(row, i, table.rows);
    if (plain) drawPlain(row, 0, YELLOW, context);
    else drawBalloon(row, context);
  }
}

/** Passes over the earlier balloons until the new one is clear of all of them. */
function raise(row: Balloon, earlier: number, rows: readonly Balloon[]): void {
  for (let moved = true; moved; ) {
    moved = false;
    for (let i = 0; i < earlier; i++) {
      if (!overlaps(row, rows[i])) continue;
      row.y = rows[i].y - rows[i].height;
      moved = true;
    }
  }
}

const overlaps = (row: Balloon, other: Balloon): boolean =>
  row.y + GAP > other.y - other.height &&
  row.y - row.height < other.y + GAP &&
  row.x - row.width < other.x + other.width &&
  row.x + row.width > other.x - other.width &&
  // A move always goes up, so the passes end.
  other.y - other.height < row.y;

function drawBalloon(row: Balloon, context: ChatBalloonContext): void {
  const { raster, fonts, world } = context;
  const loopCycle = world.tick;
  const { x, y, age, text } = row;
  const colour = chatColour(row.colour, age, loopCycle, context.chatTextColours);
  if (row.effect !== ChatEffect.NONE) overheadStats.chatEffects++;
  switch (row.effect) {
    case ChatEffect.NONE:
      drawPlain(row, 0, colour, context);
      break;
    case ChatEffect.WAVE:
      fonts.bold.wave1(raster, text, x, y + 1, BLACK, NO_SHADOW, loopCycle);
      fonts.bold.wave1(raster, text, x, y, colour, NO_SHADOW, loopCycle);
      break;
    case ChatEffect.WAVE_BOTH_WAYS:
      fonts.bold.wave2(raster, text, x, y + 1, BLACK, NO_SHADOW, loopCycle);
      fonts.bold.wave2(raster, text, x, y, colour, NO_SHADOW, loopCycle);
      break;
    case ChatEffect.SHAKE:
      fonts.bold.shake(raster, text, x, y + 1, BLACK, NO_SHADOW, loopCycle, age);
      fonts.bold.shake(raster, text, x, y, colour, NO_SHADOW, loopCycle, age);
      break;
    case ChatEffect.SCROLL:
      drawScrolling(row, colour, context);
      break;
    case ChatEffect.SLIDE:
      drawSliding(row, colour, context);
      break;
  }
}

function drawPlain(
  { x, y, text }: Balloon,
  drop: number,
  colour: number,
  { raster, fonts }: ChatBalloonContext,
): void {
  fonts.bold.drawEffectCentered(raster, text, x, y + drop + 1, BLACK, NO_SHADOW);
  fonts.bold.drawEffectCentered(raster, text, x, y + drop, colour, NO_SHADOW);
}

/** Passes through a window from its right edge to its left one. */
function drawScrolling(
  { x, y, age, text }: Balloon,
  colour: number,
  { raster, fonts, viewport }: ChatBalloonContext,
): void {
  const way = fonts.bold.measure(text) + 2 * SCROLL_HALF_WIDTH;
  const left = x + SCROLL_HALF_WIDTH - Math.trunc((age * way) / CHAT_TICKS);
  raster.setClip(x - SCROLL_HALF_WIDTH, 0, x + SCROLL_HALF_WIDTH, viewport.y + viewport.height);
  fonts.bold.drawEffect(raster, text, left, y + 1, BLACK, NO_SHADOW);
  fonts.bold.drawEffect(raster, text, left, y, colour, NO_SHADOW);
  raster.resetClip();
}

/** Drops in from above, and sinks away at the end. */
function drawSliding(row: Balloon, colour: number, context: ChatBalloonContext): void {
  const { raster, fonts, viewport } = context;
  const { y, age } = row;
  const drop = Math.min(age - SLIDE_TICKS, 0) + Math.max(age - (CHAT_TICKS - SLIDE_TICKS), 0);
  raster.setClip(0, y - fonts.bold.ascent - 1, viewport.x + viewport.width, y + 5);
  drawPlain(row, drop, colour, context);
  raster.resetClip();
}

/** The colour of a code at that age of the line; unknown codes are yellow. */
export function chatColour(
  code: number,
  age: number,
  loopCycle: number,
  colours: readonly number[] = CHAT_TEXT_COLOURS,
): number {
  if (code < CHAT_TEXT_COLOURS.length) return colours[code];
  const flash = code - CHAT_TEXT_COLOURS.length;
  if (flash < FLASHING.length) {
    return FLASHING[flash][loopCycle % FLASH_PERIOD < FLASH_HALF ? 0 : 1];
  }
  const phase = GLOWING[flash - FLASHING.length]?.[Math.trunc(age / GLOW_PHASE)];
  return phase === undefined ? YELLOW : phase[0] + phase[1] * (age % GLOW_PHASE);
}
