// What the minimap shows on top of the ground: people, places, and where the player is to go. Offsets
// count the map's pixels, 4 to a tile, from the player to the east and the north.
import { ANGLE_MASK, COSINE, SINE } from "../../core/trig";
import { idiv } from "../../core/vmMath";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSprite, type Sprite } from "../../rendering/sprites/sprite";
import { rotateArrow } from "../../rendering/sprites/spriteRotate";
import type { MapFunctionEntry } from "../../scene/minimap/minimapBuild";
import {
  HINT_NONE,
  HINT_NPC,
  HINT_PLAYER,
  HINT_TILE,
  type HintTarget,
} from "../../world/hintTarget";
import type { World } from "../../world/World";
import { type MinimapView, minimapPanel } from "./minimapPanel";

export interface MinimapDot {
  readonly x: number;
  readonly y: number;
  readonly sprite: Sprite | null;
}

const UNITS_PER_PIXEL = 32;
const TILE_PIXELS = 4;
const TILE_MIDDLE = 2;
const NORMAL_SCALE = 256;

/** The greatest distance at which a mark is shown, squared: the disc's radius at the normal zoom. */
const MARK_RANGE = 6400;
const RANGE_PER_ZOOM_OUT = 55;
const RANGE_PER_ZOOM_IN = 35;

/**
 * Between these distances an arrow on the rim stands for what the server points at. The lower one is that
 * of the normal zoom, where it lies just inside the disc.
 */
const NEAREST_RIM_TARGET = 65;
const FARTHEST_RIM_TARGET = 300;
const RIM_WIDTH = 63;
const RIM_HEIGHT = 57;
const ARROW_MIDDLE = 10;

/** The hint's marker flashes. */
const FLASH_CYCLES = 20;
const SHOWN_CYCLES = 10;

export const minimapAngle = ({ camera, minimapRotation }: MinimapView): number =>
  (camera.angles.yaw + minimapRotation) & ANGLE_MASK;

const markRange = (zoom: number): number =>
  MARK_RANGE + zoom * (zoom < 0 ? RANGE_PER_ZOOM_IN : RANGE_PER_ZOOM_OUT);

const scaled = (wave: number, zoom: number): number =>
  idiv(wave * NORMAL_SCALE, zoom + NORMAL_SCALE);

/** Offsets as they lie on the turned map. */
const turnedEast = (x: number, y: number, sine: number, cosine: number): number =>
  (y * sine + x * cosine) >> 16;
const turnedNorth = (x: number, y: number, sine: number, cosine: number): number =>
  (y * cosine - x * sine) >> 16;

export function markMinimap(
  raster: Raster2D,
  view: MinimapView,
  sprite: Sprite | null,
  x: number,
  y: number,
): void {
  const { minimapZoom, origin } = view;
  if (!sprite || x * x + y * y > markRange(minimapZoom)) return;
  const angle = minimapAngle(view);
  const sine = scaled(SINE[angle], minimapZoom);
  const cosine = scaled(COSINE[angle], minimapZoom);
  const { dots } = minimapPanel(view.chrome);
  drawSprite(
    raster,
    sprite,
    origin.x + dots.x + turnedEast(x, y, sine, cosine) - (sprite.canvasWidth >> 1),
    origin.y + dots.y - turnedNorth(x, y, sine, cosine) - (sprite.canvasHeight >> 1),
  );
}

/** What the server points at, or an arrow to it on the rim. */
export function drawTargetArrow(
  raster: Raster2D,
  view: MinimapView,
  { sprite, x, y }: MinimapDot,
  mapEdge: Sprite | null,
): void {
  const distance = Math.hypot(x, y);
  const nearest = (NEAREST_RIM_TARGET * (view.minimapZoom + NORMAL_SCALE)) / NORMAL_SCALE;
  if (distance <= nearest || distance >= FARTHEST_RIM_TARGET) {
    markMinimap(raster, view, sprite, x, y);
    return;
  }
  if (!mapEdge) return;
  const angle = minimapAngle(view);
  const east = turnedEast(x, y, SINE[angle], COSINE[angle]);
  const north = turnedNorth(x, y, SINE[angle], COSINE[angle]);
  const bearing = Math.atan2(east, north);
  const { origin } = view;
  const { dots } = minimapPanel(view.chrome);
  const left = origin.x + dots.x - ARROW_MIDDLE + Math.trunc(RIM_WIDTH * Math.sin(bearing));
  const top = origin.y + dots.y - ARROW_MIDDLE - Math.trunc(RIM_HEIGHT * Math.cos(bearing));
  rotateArrow(raster, mapEdge, top, bearing, left);
}

// ── What there is to mark. ──

type Placed = { readonly x: number; readonly y: number };
type PlayersWorld = Pick<World, "localPlayer">;

const offset = (to: number, from: number): number =>
  idiv(to, UNITS_PER_PIXEL) - idiv(from, UNITS_PER_PIXEL);

/** To the middle of a tile of the scene. */
const tileOffset = (tile: number, from: number): number =>
  tile * TILE_PIXELS + TILE_MIDDLE - idiv(from, UNITS_PER_PIXEL);

const entityDot = ({ localPlayer }: PlayersWorld, { x, y }: Placed, sprite: Sprite | null) => ({
  x: offset(x, localPlayer.x),
  y: offset(y, localPlayer.y),
  sprite,
});

const tileDot = ({ localPlayer }: PlayersWorld, { x, y }: Placed, sprite: Sprite | null) => ({
  x: tileOffset(x, localPlayer.x),
  y: tileOffset(y, localPlayer.y),
  sprite,
});

interface DotSprites {
  readonly npc: Sprite | null;
  readonly player: Sprite | null;
}

/** Marks who is around the player, and places over them. */
export function drawMinimapDots(
  raster: Raster2D,
  view: MinimapView,
  world: World,
  places: readonly MapFunctionEntry[],
  sprites: DotSprites,
): void {
  const { localPlayer, npcIndices, npcs, playerIndices, players } = world;
  const { x: fromX, y: fromY } = localPlayer;
  for (const index of npcIndices) {
    const npc = npcs[index];
    if (npc) markMinimap(raster, view, sprites.npc, offset(npc.x, fromX), offset(npc.y, fromY));
  }
  for (const index of playerIndices) {
    const player = players[index];
    if (!player || player === localPlayer) continue;
    markMinimap(raster, view, sprites.player, offset(player.x, fromX), offset(player.y, fromY));
  }
  for (const { sprite, x, y } of places) {
    markMinimap(raster, view, sprite, tileOffset(x, fromX), tileOffset(y, fromY));
  }
}

/** What the server points at, while its marker is lit. */
export function minimapHint(
  world: World,
  hint: HintTarget,
  cycle: number,
  sprite: Sprite | null,
): MinimapDot | null {
  if (hint.type === HINT_NONE || cycle % FLASH_CYCLES >= SHOWN_CYCLES) return null;
  if (hint.type === HINT_TILE) {
    return tileDot(world, { x: hint.x - world.baseX, y: hint.y - world.baseY }, sprite);
  }
  const entity = hintedEntity(world, hint);
  return entity ? entityDot(world, entity, sprite) : null;
}

function hintedEntity({ npcs, players }: World, { npc, player, type }: HintTarget): Placed | null {
  if (type === HINT_NPC) return npcs[npc] ?? null;
  return type === HINT_PLAYER ? (players[player] ?? null) : null;
}

/** The tile that the player is walking to. */
export function minimapDestination(world: World, sprite: Sprite | null): MinimapDot | null {
  const { destination } = world;
  return destination && tileDot(world, destination, sprite);
}
