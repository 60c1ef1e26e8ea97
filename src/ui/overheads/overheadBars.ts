// The health bar that a hit brings up, and above it the bars that the server gives to NPCs.
import type { Entity } from "../../entities/Entity";
import type { ProgressBar } from "../../entities/Npc";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSpriteScaled, type Sprite } from "../../rendering/sprites/sprite";
import type { ScreenPoint } from "../../scene/frame/scenePoint";
import type { World } from "../../world/World";

/** Pictures of the cache's sprite archive. */
const HEALTH_BAR_FULL = 33;
const HEALTH_BAR_EMPTY = 34;
/** The width of a full bar. */
const HEALTH_BAR_SCALE = 56;
const HEALTH_BAR_RISE = 5;
/** Where other bars start above a health bar. */
const HEALTH_BAR_STACK_OFFSET = 20;
/** Entities of so many tiles have a bar of twice the width. */
const LARGE_ENTITY_SIZE = 5;
const PROGRESS_BAR_GAP = 3;

export interface OverheadBarContext {
  readonly raster: Raster2D;
  readonly world: Pick<World, "tick">;
  archiveSprite(id: number): Sprite | null;
}

function healthBarWidth(currentHealth: number, maxHealth: number): number {
  if (currentHealth <= 0) return 0;
  return Math.min(Math.trunc((currentHealth * HEALTH_BAR_SCALE) / maxHealth), HEALTH_BAR_SCALE);
}

/** Answers how far above the point there is room for more. */
export function drawHealthBar(
  { currentHealth, maxHealth, healthBarUntil, size }: Entity,
  { x, y }: Readonly<ScreenPoint>,
  { archiveSprite, raster, world }: OverheadBarContext,
): number {
  if (healthBarUntil <= world.tick) return 0;
  // The server hasn't told how much there was.
  if (currentHealth > 0 && maxHealth === 0) return 0;
  const filled = healthBarWidth(currentHealth, maxHealth);
  const full = archiveSprite(HEALTH_BAR_FULL);
  const empty = archiveSprite(HEALTH_BAR_EMPTY);
  const left = x - HEALTH_BAR_SCALE / 2;
  const top = y - HEALTH_BAR_RISE;
  if (size < LARGE_ENTITY_SIZE) {
    drawBar(raster, empty, left, top, 1, HEALTH_BAR_SCALE);
    drawBar(raster, full, left, top, 1, filled);
  } else {
    const width = empty?.width ?? 0;
    const wideLeft = left - Math.trunc(width / 2);
    drawBar(raster, empty, wideLeft, top, 2, 2 * width - 2);
    drawBar(raster, full, wideLeft, top, 2, 2 * filled - 1);
  }
  return HEALTH_BAR_STACK_OFFSET;
}

/** Draws the left columns of the sprite, `stretch` times as wide. */
function drawBar(
  raster: Raster2D,
  sprite: Sprite | null,
  x: number,
  y: number,
  stretch: number,
  columns: number,
): void {
  if (sprite === null) return;
  const { clipLeft, clipTop, clipRight, clipBottom } = raster;
  raster.intersectClip(clipLeft, clipTop, x + columns, clipBottom);
  drawSpriteScaled(raster, sprite, x, y, stretch * sprite.width, sprite.height);
  raster.setClip(clipLeft, clipTop, clipRight, clipBottom);
}

/** Stacks the bars upwards from so far above the point. */
export function drawProgressBars(
  bars: readonly ProgressBar[] | null,
  { x, y }: Readonly<ScreenPoint>,
  startOffset: number,
  { raster }: OverheadBarContext,
): void {
  if (bars === null) return;
  let top = y - startOffset;
  for (const bar of bars) {
    if (!bar.render) continue;
    renderProgressBar(bar, x, top, raster);
    top -= bar.height + PROGRESS_BAR_GAP;
  }
}

function renderProgressBar(bar: ProgressBar, x: number, top: number, raster: Raster2D): void {
  const { width, height } = bar;
  const left = x - Math.trunc(width / 2);
  raster.rectOutline(left - 1, top - 1, width + 2, height + 2, bar.borderColour);
  raster.fillRect(left, top, width, height, bar.backColour);
  raster.fillRect(left, top, bar.currentWidth, height, bar.progressColour);
}
