// Small things that lie over the whole picture: a pane that closes over it, a fade to black and back, and
// the arrow above a tile.

import { TILE_UNITS } from "../../map/sceneSize";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSprite, type Sprite } from "../../rendering/sprites/sprite";
import {
  entityScreenPos,
  newScreenPoint,
  type OverheadProjection,
} from "../../scene/frame/scenePoint";
import { HINT_TILE, type HintTarget } from "../../world/hintTarget";
import type { World } from "../../world/World";

const BLACK = 0;
const OPAQUE = 256;

const PANE_STEP = 2;
const PANE_MAX = 255;

/** The black pane, which comes up for a single frame at a time. */
export interface BlackPane {
  drawPane: boolean;
  paneOpacity: number;
  /** It grows lighter. */
  minus: boolean;
  /** It has been at its lightest. */
  timesLooped: boolean;
}

export const newBlackPane = (): BlackPane => ({
  drawPane: false,
  paneOpacity: 0,
  minus: false,
  timesLooped: false,
});

export function drawBlackPane(pane: BlackPane, raster: Raster2D): void {
  if (pane.paneOpacity >= PANE_MAX) pane.minus = true;
  if (pane.paneOpacity <= 0) {
    pane.minus = false;
    pane.timesLooped = true;
  }
  pane.paneOpacity += pane.minus ? -PANE_STEP : PANE_STEP;
  raster.alphaFillRect(0, 0, raster.width, raster.height, BLACK, pane.paneOpacity);
  if (pane.timesLooped) pane.drawPane = false;
}

/** When the picture begins to grow dark, is black, grows light again and has done so, in ticks. */
export interface FadeTransition {
  readonly fadeInStartCycle: number;
  readonly fadeInEndCycle: number;
  readonly hiddenEndCycle: number;
  readonly fadeOutEndCycle: number;
}

export function drawFadeTransition(
  fade: Readonly<FadeTransition>,
  loopCycle: number,
  raster: Raster2D,
): void {
  if (fade.fadeOutEndCycle < loopCycle) return;
  const opacity = Math.min(Math.max(fadeOpacity(fade, loopCycle), 0), OPAQUE);
  raster.opacityFillRect(0, 0, raster.width, raster.height, BLACK, opacity);
}

function fadeOpacity(fade: Readonly<FadeTransition>, loopCycle: number): number {
  const { fadeInStartCycle, fadeInEndCycle, hiddenEndCycle, fadeOutEndCycle } = fade;
  if (loopCycle < fadeInEndCycle) {
    return Math.trunc(
      ((loopCycle - fadeInStartCycle) * OPAQUE) / (fadeInEndCycle - fadeInStartCycle),
    );
  }
  if (loopCycle === fadeInEndCycle) return OPAQUE;
  if (loopCycle <= hiddenEndCycle) return PANE_MAX;
  const share = (loopCycle - hiddenEndCycle) / (fadeOutEndCycle - hiddenEndCycle);
  return PANE_MAX - Math.trunc(share * OPAQUE);
}

const HINT_BLINK_PERIOD = 20;
const HINT_BLINK_ON = 10;
/** The icon's tip is at the point. */
const HINT_ICON = { x: -12, y: -28 } as const;

export interface HeadIconContext {
  readonly raster: Raster2D;
  readonly ui: { readonly hintTarget: HintTarget };
  readonly world: Pick<World, "baseX" | "baseY" | "tick">;
  readonly projection: OverheadProjection;
  headIcon(group: "headicons_hint", index: number): Sprite | null;
}

const point = newScreenPoint();

/** Draws the arrow above the tile that the server points at; it comes and goes. */
export function drawHeadIcon(context: HeadIconContext): void {
  const { raster, projection, ui, world } = context;
  const { type, x, y, height, offsetX, offsetY } = ui.hintTarget;
  if (type !== HINT_TILE || world.tick % HINT_BLINK_PERIOD >= HINT_BLINK_ON) return;
  const sceneX = (x - world.baseX) * TILE_UNITS + offsetX;
  const sceneY = (y - world.baseY) * TILE_UNITS + offsetY;
  const isFound = entityScreenPos(sceneX, 2 * height, sceneY, projection, point);
  const hintIcon = context.headIcon("headicons_hint", 0);
  if (hintIcon && isFound && point.x > -1) {
    drawSprite(raster, hintIcon, point.x + HINT_ICON.x, point.y + HINT_ICON.y);
  }
}
