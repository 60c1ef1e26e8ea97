// What the changes of a zone packet work on.

import { groundPlane, tileFlagsFor } from "../../map/groundHeight";
import { isInScene, TILE_SHIFT, TILE_UNITS } from "../../map/sceneSize";
import type { WorldEffects } from "../effects";
import type { GroundItemMap } from "../GroundItemMap";
import type { LocWorld } from "../locSpawnRequests";
import type { InboundContext } from "./inboundContext";

/** A player who looks like a loc for a while. */
export interface PlayerLocTransform {
  readonly playerIndex: number;
  readonly x: number;
  readonly y: number;
  readonly plane: number;
  readonly locId: number;
  readonly dataType: number;
  readonly type: number;
  readonly face: number;
  readonly startTick: number;
  readonly endTick: number;
  readonly minX: number;
  readonly maxX: number;
  readonly minY: number;
  readonly maxY: number;
}

/** What the changes of one packet write. */
export interface ZoneContext extends LocWorld {
  readonly tick: number;
  readonly plane: number;
  /** The cursor. */
  zoneX: number;
  zoneY: number;
  readonly localPlayerIndex: number;
  readonly groundItems: GroundItemMap;
  readonly effects: WorldEffects;
  readonly tileHeight: (plane: number, fineX: number, fineY: number) => number;
  readonly onPlayerLocTransform: ((transform: PlayerLocTransform) => void) | undefined;
  readonly onGroundItemChange: ((x: number, y: number) => void) | undefined;
}

/**
 * Runs the changes of a packet on the world. If one of them fails, those before it stay, but the cursor
 * goes back to where it was.
 */
export function withZoneContext(context: InboundContext, run: (zone: ZoneContext) => void): void {
  const { world, spawnGroundItem } = context;
  const zone: ZoneContext = {
    tick: world.tick,
    plane: world.plane,
    zoneX: world.zoneX,
    zoneY: world.zoneY,
    localPlayerIndex: world.localPlayerIndex,
    groundItems: world.groundItems,
    effects: world.effects,
    tileHeight: (plane, fineX, fineY) => tileHeight(context, plane, fineX, fineY),
    locs: world.locs,
    collision: world.collision,
    resolve: context.objectDefinition,
    requests: world.requests,
    onPlayerLocTransform: context.onPlayerLocTransform,
    onGroundItemChange: spawnGroundItem && ((x, y) => spawnGroundItem(world.plane, x, y)),
  };
  try {
    run(zone);
    world.zoneX = zone.zoneX;
    world.zoneY = zone.zoneY;
  } finally {
    world.requests = zone.requests;
  }
}

/** The ground's height under a fine position, or 0 where the scene has no ground. */
function tileHeight(
  context: Pick<InboundContext, "world">,
  plane: number,
  fineX: number,
  fineY: number,
): number {
  const { scene } = context.world;
  const x = fineX >> TILE_SHIFT;
  const y = fineY >> TILE_SHIFT;
  // A tile's height lies between those of its four corners, so the last row and column have none.
  if (scene === null || !isInScene(x, y) || !isInScene(x + 1, y + 1)) return 0;
  const east = fineX & (TILE_UNITS - 1);
  const north = fineY & (TILE_UNITS - 1);
  const ground = groundPlane(plane, x, y, tileFlagsFor(scene));
  const near = between(scene.height(ground, x, y), scene.height(ground, x + 1, y), east);
  const far = between(scene.height(ground, x, y + 1), scene.height(ground, x + 1, y + 1), east);
  return between(near, far, north);
}

const between = (from: number, to: number, share: number): number =>
  (from * (TILE_UNITS - share) + to * share) >> TILE_SHIFT;

// A tile is packed into a byte: three bits for each distance from the cursor.
export const tileX = (zone: ZoneContext, tile: number): number => zone.zoneX + ((tile >> 4) & 7);
export const tileY = (zone: ZoneContext, tile: number): number => zone.zoneY + (tile & 7);
