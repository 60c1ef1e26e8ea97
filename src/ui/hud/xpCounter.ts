// The experience counter: the player's total, and each gain as a drop that moves along beside it. It has
// two styles, of which one is shown.

import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSprite, drawSpriteWithOpacity, type Sprite } from "../../rendering/sprites/sprite";
import type { Fonts } from "../../rendering/text/fonts";
import { groupThousands, groupThousandsSpaced } from "../components/numberFormat";

/** What the server sends as skill and gain while the player can't gain anything. */
const LOCKED = -244;
const LOCKED_TEXT = "XP LOCKED!";
/** A queue that holds so many is emptied before the next. */
const XP_GAIN_LIMIT = 4;

/** Totals from here on are no longer written out. */
const XP_GIVE_UP = 1_000_000_000;
const XP_GIVE_UP_TEXT = " XP: A lot!";

const WHITE = 0xffffff;
const BLACK = 0;
const DROP_COLOUR = 0xcc6600;
const XP_COLOURS = [
  ...[WHITE, 0xb666d2, 0x00ffff, 0x00a86b],
  ...[0x00ff00, 0xffff00, 0xffa500, 0xffb6c1],
];

const LEGACY_PLATE = 40;
const LEGACY_STOP = 70;
const LEGACY_FADE_IN_UNTIL = 10;
const LEGACY_FADE_OUT_FROM = 60;
const FADE_STEP = 30;
const OPAQUE = 256;

const VARN_PLATE = 1208;
const VARN_PLATE_OPACITY = 200;
const VARN_ICON = 973;
const VARN_START = 100;
const VARN_STEPS: readonly number[] = [2, 1, 3];

const SKILL_SPRITES = 41;
const LATE_SKILL_SPRITES: Readonly<Record<number, number>> = { 23: 95, 24: 760, 25: 1657 };

const COUNTER_X = 419;
const COUNTER_FROM_RIGHT = 310;
/** Several drops hang below each other. */
const DROP_PITCH = 28;

/** A drop on its way. */
interface XpGain {
  /** Both are `LOCKED` for the drop that says so. */
  readonly skill: number;
  readonly xp: number;
  y: number;
  alpha: number;
}

/** The same gains for each style. */
export interface XpGains {
  readonly varnGains: XpGain[];
  readonly legacyGains: XpGain[];
}

/** Shows a gain, and answers what it adds to the total. */
export function addXpGain(
  { varnGains, legacyGains }: XpGains,
  skill: number,
  xp: number,
  canGainXp: boolean,
): number {
  const isLocked = skill === LOCKED && xp === LOCKED;
  if (!canGainXp || (xp <= 0 && !isLocked)) return 0;
  if (varnGains.length >= XP_GAIN_LIMIT) varnGains.length = 0;
  if (legacyGains.length >= XP_GAIN_LIMIT) legacyGains.length = 0;
  varnGains.push({ skill, xp, y: VARN_START, alpha: OPAQUE });
  legacyGains.push({ skill, xp, y: 0, alpha: 0 });
  return isLocked ? 0 : xp;
}

export interface XpCounterState extends XpGains {
  readonly resized: boolean;
  readonly canvasWidth: number;
  readonly xShift: number;
  /** Of the second style. */
  readonly yShift: number;
  readonly varnCounter: boolean;
  /** The player's choices for the first style. */
  readonly xpPosition: number;
  readonly xpColour: number;
  readonly xpSize: number;
  readonly xpSpeed: number;
  /** Something else stands in the left corner. */
  readonly pusherShown: boolean;
  readonly gameFrameRevision: number;
  readonly totalXP: number;
}

export interface XpCounterAssets {
  readonly raster: Raster2D;
  readonly fonts: Fonts;
  /** From the first sprite store. */
  storeSprite(id: number): Sprite | null;
}

export function displayXpCounter(state: XpCounterState, assets: XpCounterAssets): void {
  if (state.varnCounter) drawVarn(state, assets);
  else drawLegacy(state, assets);
}

// ── Drops that rise from the counter ──

/** Where the counter stands, and where its drops end. */
function varnCounterLayout(state: XpCounterState): { x: number; y: number; stop: number } {
  const { resized, canvasWidth, xpPosition, pusherShown, xShift } = state;
  if (xpPosition === 2) {
    return pusherShown ? { x: 2 + xShift, y: 70, stop: 30 } : { x: 2 + xShift, y: 20, stop: 0 };
  }
  let x = resized ? canvasWidth - COUNTER_FROM_RIGHT : COUNTER_X;
  if (xpPosition === 0) x = resized ? canvasWidth - 380 : 372;
  else if (xpPosition === 1) x = resized ? Math.trunc(canvasWidth / 2) - 150 : 180;
  return { x: x + xShift, y: 2, stop: -20 };
}

const positionXOffset = (position: number): number =>
  position === 0 ? 60 : position === 1 ? 30 : 0;

function drawVarn(state: XpCounterState, assets: XpCounterAssets): void {
  const { totalXP, varnGains, xpColour, xpPosition, xpSize, xpSpeed } = state;
  const { raster, storeSprite } = assets;
  const { x, y, stop } = varnCounterLayout(state);
  const plate = storeSprite(VARN_PLATE);
  if (plate) drawSpriteWithOpacity(raster, plate, x, y, VARN_PLATE_OPACITY);
  const icon = storeSprite(VARN_ICON);
  if (icon) drawSprite(raster, icon, x + 3, y + 3);
  const font = [assets.fonts.bold, assets.fonts.regular, assets.fonts.small][xpSize];
  const colour = XP_COLOURS[xpColour];
  const total = totalXP >= XP_GIVE_UP ? XP_GIVE_UP_TEXT : groupThousandsSpaced(totalXP);
  font?.drawEffectRight(raster, total, x + 130, y + 20, colour, BLACK);

  const move = (gain: XpGain) => {
    gain.y -= VARN_STEPS[xpSpeed] ?? 0;
  };
  const lead = positionXOffset(xpPosition);
  walkDrops(
    state,
    varnGains,
    ({ y: at }) => at <= stop,
    move,
    (gain, top) => {
      const left = x + lead + dropXOffset(gain.xp);
      if (!drawSkill(gain, x, left, top, assets)) return;
      font?.drawEffect(raster, groupThousands(gain.xp), left + 1, top + 71, colour, BLACK);
    },
  );
}

// ── Drops that sink below the counter, and fade in and out ──

function drawLegacy(state: XpCounterState, assets: XpCounterAssets): void {
  const { resized, canvasWidth, gameFrameRevision, legacyGains, totalXP, xShift, yShift } = state;
  const { raster, fonts, storeSprite } = assets;
  const x = (resized ? canvasWidth - COUNTER_FROM_RIGHT : COUNTER_X) + xShift;
  const [plateY, textY] = legacyRows(resized, gameFrameRevision);
  const plate = storeSprite(LEGACY_PLATE);
  if (plate) drawSprite(raster, plate, x, plateY + yShift);
  const total = totalXP >= XP_GIVE_UP ? XP_GIVE_UP_TEXT : `XP:${groupThousandsSpaced(totalXP)}`;
  fonts.small.draw(raster, total, x + 3, textY + yShift, WHITE, BLACK);

  walkDrops(
    state,
    legacyGains,
    ({ y }) => y >= LEGACY_STOP,
    sink,
    (gain, dropTop) => {
      const top = dropTop + yShift;
      const left = x + dropXOffset(gain.xp);
      if (!drawSkill(gain, x, left, top, assets)) return;
      const text = `<trans=${gain.alpha}>+${groupThousands(gain.xp)}xp`;
      fonts.small.drawEffect(raster, text, left, top + 70, DROP_COLOUR, BLACK);
    },
  );
}

function legacyRows(resized: boolean, revision: number): readonly [plate: number, text: number] {
  if (revision === 2) return resized ? [26, 39] : [27, 44];
  return resized ? [12, 25] : [50, 67];
}

function sink(gain: XpGain): void {
  if (gain.y <= LEGACY_FADE_IN_UNTIL) gain.alpha = Math.min(gain.alpha + FADE_STEP, OPAQUE);
  else if (gain.y >= LEGACY_FADE_OUT_FROM) gain.alpha = Math.max(gain.alpha - FADE_STEP, 0);
  gain.y++;
}

// ── What both have in common ──

/** Moves the drops on by a frame, and draws those that have not arrived. */
function walkDrops(
  { resized }: XpCounterState,
  gains: XpGain[],
  hasArrived: (gain: XpGain) => boolean,
  move: (gain: XpGain) => void,
  draw: (gain: XpGain, top: number) => void,
): void {
  let offsetY = 0;
  for (let at = 0, visited = 0; at < gains.length; visited++) {
    const gain = gains[at];
    if (hasArrived(gain)) {
      gains.splice(at, 1);
      continue;
    }
    move(gain);
    at++;
    if (hasArrived(gain)) continue;
    if (gains.length > 1) offsetY = DROP_PITCH * visited - (resized ? 20 : 5);
    draw(gain, gain.y + offsetY);
  }
}

/**
 * Draws the skill's picture before `left`, or that there is nothing to gain; answers whether an amount
 * belongs to it.
 */
function drawSkill(
  { skill, alpha }: XpGain,
  x: number,
  left: number,
  top: number,
  { raster, fonts, storeSprite }: XpCounterAssets,
): boolean {
  if (skill < 0) {
    fonts.small.drawEffect(raster, LOCKED_TEXT, x + 30, top + 50, DROP_COLOUR, BLACK);
    return false;
  }
  const sprite = storeSprite(dropSprite(skill));
  if (sprite) {
    const spriteLeft = left - 12 - Math.trunc(sprite.width / 2);
    const spriteTop = top + 66 - Math.trunc(sprite.height / 2);
    drawSpriteWithOpacity(raster, sprite, spriteLeft, spriteTop, alpha);
  }
  return true;
}

const dropSprite = (skill: number): number => LATE_SKILL_SPRITES[skill] ?? skill + SKILL_SPRITES;

/** Longer amounts begin further to the left. */
function dropXOffset(xp: number): number {
  if (xp > 100_000 && xp < 1_000_000) return 15;
  return xp > 1_000_000 ? 5 : 31;
}
