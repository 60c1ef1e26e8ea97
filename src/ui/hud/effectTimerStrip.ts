// A column of boxes for what wears off: each has its icon and the time that is left, and stands on the one
// before it.

import type { Point } from "../../core/geometry";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSprite, drawSpriteHalf, type Sprite } from "../../rendering/sprites/sprite";
import type { Fonts } from "../../rendering/text/fonts";
import type { FrameLayout } from "../state/frameLayout";
import type { UiState } from "../state/uiState";
import { type EffectTimerState, effectTimerSecondsLeft, formatEffectTimer } from "./effectTimers";
import type { PhoneHudPlaces } from "./hudLayout";

export interface EffectTimerContext {
  readonly raster: Raster2D;
  readonly fonts: Fonts;
  readonly layout: FrameLayout;
  /** Null in the other layouts. */
  readonly phoneHud: PhoneHudPlaces | null;
  readonly ui: UiState;
  readonly statusBars: boolean;
  readonly pinningWidgetOpen: boolean;
  /** In milliseconds. */
  readonly now: number;
  /** From the first sprite store. */
  lookupSprite(id: number): Sprite | null;
  timerIcon(itemId: number): Sprite | null;
}

const ROW_PITCH = 30;
const BOX_WIDTH = 63;
const BOX_HEIGHT = 28;
const BOX_COLOUR = 0x433a32;
const BOX_OPACITY = 150;
const LABEL_COLOUR = 0xffffff;
const LABEL_SHADOW = 1;
const MARKER_LABEL = "---";

/** Sprites that don't sit in the middle of their pictures, and how far off they are. */
const SPRITE_NUDGES: Readonly<Record<number, number>> = { 944: 7, 957: 6, 98: -3 };

/** Draws the timers that still run and drops the others. */
export function drawEffectTimers(state: EffectTimerState, context: EffectTimerContext): void {
  const { now } = context;
  const origin = effectTimerOrigin(context);
  let { y } = origin;
  let isAnyOver = false;
  for (const timer of state.timers) {
    const left = effectTimerSecondsLeft(timer, now);
    if (timer.isTimer && left <= 0) {
      isAnyOver = true;
      continue;
    }
    const { sprite: id } = timer;
    const icon = id < 0 ? context.lookupSprite(-id) : context.timerIcon(id);
    if (!icon) continue;
    const label = timer.isTimer ? formatEffectTimer(left) : MARKER_LABEL;
    drawTimer(context, icon, SPRITE_NUDGES[-id] ?? 0, label, origin.x, y);
    y -= ROW_PITCH;
  }
  if (isAnyOver) {
    state.timers = state.timers.filter(
      (timer) => !timer.isTimer || effectTimerSecondsLeft(timer, now) > 0,
    );
  }
}

function drawTimer(
  { fonts, layout, raster }: EffectTimerContext,
  icon: Sprite,
  nudge: number,
  label: string,
  x: number,
  y: number,
): void {
  raster.drawRect(x + 5, y - 21, BOX_WIDTH, BOX_HEIGHT, 0, BOX_OPACITY);
  raster.fillRect(x + 6, y - 20, BOX_WIDTH - 2, BOX_HEIGHT - 2, BOX_COLOUR, BOX_OPACITY);
  (layout.resized ? drawSprite : drawSpriteHalf)(raster, icon, x + 2 + nudge, y - 23 + nudge);
  fonts.small.drawEffect(raster, label, x + 32, y - 1, LABEL_COLOUR, LABEL_SHADOW);
}

/** Where the lowest box stands. */
function effectTimerOrigin(context: EffectTimerContext): Point {
  if (context.phoneHud) return context.phoneHud.timers;
  const { canvasWidth, canvasHeight, resized } = context.layout;
  if (resized) {
    return {
      x: canvasWidth - (context.statusBars ? 326 : 276),
      y: canvasHeight - heightBelow(canvasWidth),
    };
  }
  if (context.pinningWidgetOpen) return { x: canvasWidth - 325, y: 250 };
  // The icon for combat of many may stand in the column's way.
  return {
    x: canvasWidth - 325,
    y: canvasHeight - (context.ui.session.drawMultiwayIcon === 1 ? 205 : 180),
  };
}

/** What the chat box and the rows of the side tabs take, which share the canvas's width. */
function heightBelow(canvasWidth: number): number {
  // From here on, the boxes find room beside the chat box.
  if (canvasWidth < 840) return 170;
  return canvasWidth < 1000 ? 86 : 48;
}
