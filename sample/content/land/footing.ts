// Where one can walk in the land and below it, from what the ground is like and what stands there.
import { MARK, type Placement } from "../../encode/mapSquare";
import type { Tile } from "../../server/packets/packet";
import { WalkMap } from "../../server/world/WalkMap";
import { things } from "../models/things";
import { CELLAR, cellarRoom } from "./cellar";
import { groundAt } from "./ground";
import { heightAt } from "./heights";
import { footprint } from "./layout";
import { LAND, places } from "./places";
import { inWorld, landThings } from "./squares";
import { VAULTS, vaultThings } from "./vaults";

/** Nobody fits below a bridge that is lower, in steps of 1/16 tile. */
const HEADROOM = 26;

const WALL = 0;
const WALL_CORNER = 2;

function obstruct(map: WalkMap, corner: Tile, placements: readonly Placement[]): void {
  for (const placement of placements) {
    const { loc, type, turned = 0 } = placement;
    if (things.get(loc)?.passable) continue;
    const spot = {
      x: corner.x + placement.x,
      y: corner.y + placement.y,
      plane: placement.plane ?? 0,
    };
    if (type === WALL || type === WALL_CORNER) {
      map.wall(spot, turned);
      if (type === WALL_CORNER) map.wall(spot, (turned + 1) % 4);
      continue;
    }
    const [width, depth] = footprint(placement);
    for (let x = 0; x < width; x++) {
      for (let y = 0; y < depth; y++) map.block({ ...spot, x: spot.x + x, y: spot.y + y });
    }
  }
}

const isLowBridge = (x: number, y: number): boolean =>
  ((groundAt(1, x, y)?.marks ?? 0) & MARK.bridge) !== 0;

export function landMap(): WalkMap {
  const map = new WalkMap(inWorld({ x: 0, y: 0 }), LAND, LAND);
  for (let x = 0; x < LAND; x++) {
    for (let y = 0; y < LAND; y++) {
      const isBlocked = ((groundAt(0, x, y)?.marks ?? 0) & MARK.blocked) !== 0;
      if (isBlocked && !isLowBridge(x, y)) map.block({ ...inWorld({ x, y }), plane: 0 });
    }
  }
  for (const { area, high, height, byLadder } of places.decks) {
    if (!high) continue;
    for (let y = area.y; y < area.y + area.depth; y++) {
      for (let x = area.x; x < area.x + area.width; x++) {
        map.block({ ...inWorld({ x, y }), plane: 1 }, false);
        if (height(x, y) - heightAt(x, y) < HEADROOM) map.block({ ...inWorld({ x, y }), plane: 0 });
      }
      if (byLadder) continue;
      for (const x of [area.x - 1, area.x + area.width]) map.join(inWorld({ x, y }));
    }
  }
  // What stands on a low bridge stands in the way of those on the ground; what is below, of nobody.
  const inTheWay = landThings.flatMap((one) => {
    if (!isLowBridge(one.x, one.y)) return one;
    return one.plane === 1 ? { ...one, plane: 0 } : [];
  });
  obstruct(map, inWorld({ x: 0, y: 0 }), inTheWay);
  return map;
}

export function cellarMap(): WalkMap {
  const map = new WalkMap(CELLAR, CELLAR.width, CELLAR.depth);
  obstruct(map, CELLAR, cellarRoom);
  return map;
}

/** The rooms reach as far as their corner; nobody can walk on a map's edge. */
export function vaultMap(): WalkMap {
  const { x, y, width, depth } = VAULTS;
  const map = new WalkMap({ x: x - 1, y: y - 1 }, width + 2, depth + 2);
  obstruct(map, VAULTS, vaultThings);
  return map;
}
