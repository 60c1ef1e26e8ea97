// The arrow above a tile to which the server points.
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
