// Where the HUD pass draws, by the size of the canvas, and the colours and words of its numbers.
import type { Point } from "../../core/geometry";
import type { FrameLayout } from "../state/frameLayout";

const WHITE = 0xffffff;
const YELLOW = 0xffff00;
const GREEN = 0x00ff00;
const RED = 0xff0000;
const TICKS_PER_SECOND = 50;

/** The look of the chrome that has the money pouch at another place. */
export const NEWER_CHROME = 2;

/** Where a phone has what the other layouts count from the edges of the canvas. */
export interface PhoneHudPlaces {
  /** From the corner of the canvas to the one from which a dungeon's overlay counts. */
  readonly dungeon: Point;
  /** The lowest of the timers. */
  readonly timers: Point;
  /** The money pouch beside the minimap; null while that is hidden. */
  readonly pouch: Point | null;
  /** The icon for combat of many. */
  readonly multiway: Point;
  /** How much lower the experience counter stands than elsewhere. */
  readonly xpCounterDrop: number;
}

/** The special attack's orb, and the middle of its number's baseline. */
export function specialOrbLayout({ canvasWidth, canvasHeight, resized }: FrameLayout): {
  spriteX: number;
  spriteY: number;
  textX: number;
  textY: number;
} {
  if (!resized) return { spriteX: 469, spriteY: 166, textX: 488, textY: 216 };
  const [left, up] = canvasHeight > 565 ? [50, 359] : [250, 310];
  const spriteX = canvasWidth - left;
  const spriteY = canvasHeight - up;
  return { spriteX, spriteY, textX: spriteX + 19, textY: spriteY - 5 };
}

/** Where an interface stands through which the player goes on walking. */
export function walkableInterfacePosition(
  id: number,
  canvasWidth: number,
  canvasHeight: number,
  resized: boolean,
): Point {
  if (!resized) return { x: 0, y: 0 };
  switch (id) {
    case 16210:
    case 21005:
      return {
        x: Math.trunc(canvasWidth / 1.6) - bandWidth(canvasWidth),
        y: Math.trunc(canvasHeight / 25),
      };
    case 37200:
    case 134000:
    case 136000:
      return {
        x: Math.trunc(canvasWidth / 1.3 - wideBandWidth(canvasWidth)),
        y: Math.trunc(canvasHeight / 4) - 120,
      };
    case 150000:
      return { x: 0, y: 0 };
    case 21100:
    case 25347:
    case 58400:
      return { x: -331, y: 30 };
    default:
      return { x: (canvasWidth >> 1) - 360, y: (canvasHeight >> 1) - 235 };
  }
}

function bandWidth(canvasWidth: number): number {
  if (canvasWidth <= 396) return 600;
  if (canvasWidth <= 735) return 500;
  if (canvasWidth < 944) return 400;
  return canvasWidth <= 998 ? 350 : 200;
}

function wideBandWidth(canvasWidth: number): number {
  if (canvasWidth <= 919) return 400;
  return canvasWidth < 1357 ? 300 : 200;
}

/**
 * The corner at which the money pouch's plate ends: that of its orb, except in the newer chrome, where the
 * plate lies under the orb. In the fixed layout, only the height counts.
 */
export function pouchPlace(
  { canvasWidth, resized }: FrameLayout,
  { frameRevision }: { readonly frameRevision: number },
): Point {
  if (!resized) return { x: -2, y: 84 };
  return frameRevision === NEWER_CHROME
    ? { x: canvasWidth - 64, y: 194 }
    : { x: canvasWidth - 67, y: 165 };
}

export function amountColour(amount: number): number {
  if (amount >= 10_000_000_000) return 0x00ffff;
  if (amount >= 10_000_000) return 0x00ff80;
  if (amount >= 100_000) return WHITE;
  return amount >= 1 ? YELLOW : WHITE;
}

export function specialOrbColour(required: number, current: number): number {
  if (current >= required) return GREEN;
  return current >= required - Math.trunc(required / 4) ? YELLOW : RED;
}

export function updateCountdownText(ticks: number): string {
  const seconds = Math.trunc(ticks / TICKS_PER_SECOND);
  const rest = String(seconds % 60).padStart(2, "0");
  return `System update in: ${Math.trunc(seconds / 60)}:${rest}`;
}
