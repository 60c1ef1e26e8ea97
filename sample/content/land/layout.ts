// Puts things in their place: one by one, around an area, or turned together.
import { STANDING } from "../../encode/configs";
import type { Placement } from "../../encode/mapSquare";
import { type ThingName, thingId, things } from "../models/things";
import type { Area } from "./Place";

export function put(thing: ThingName, x: number, y: number, turned = 0, plane = 0): Placement {
  const loc = thingId(thing);
  return { loc, x, y, plane, turned, type: things.get(loc)?.shapes?.[0] ?? STANDING };
}

/** How many tiles a thing takes as it lies, to the east and to the north. */
export function footprint({ loc, turned = 0 }: Placement): readonly [number, number] {
  const [width, depth] = things.get(loc)?.size ?? [1, 1];
  return turned % 2 === 0 ? [width, depth] : [depth, width];
}

/** Sides of an area, as walls are turned towards them. */
export const SIDE = { west: 0, north: 1, east: 2, south: 3 } as const;

const CORNER = 2;

/**
 * Walls along the inner edge of an area. `other` names what stands elsewhere in place of the wall:
 * at a side's tile, counted from the west or the south.
 */
export function enclose(
  { x, y, width, depth }: Area,
  wall: ThingName,
  other: (side: number, along: number) => ThingName | "gap" | undefined = () => undefined,
  plane = 0,
): Placement[] {
  const [east, north] = [x + width - 1, y + depth - 1];
  const corners = [
    [x, north],
    [east, north],
    [east, y],
    [x, y],
  ].map(([cx, cy], turned) => ({ ...put(wall, cx, cy, turned, plane), type: CORNER }));
  const sides = [SIDE.west, SIDE.north, SIDE.east, SIDE.south].flatMap((side) => {
    const upright = side === SIDE.west || side === SIDE.east;
    return Array.from({ length: (upright ? depth : width) - 2 }, (_, at) => at + 1).flatMap(
      (at) => {
        const thing = other(side, at) ?? wall;
        if (thing === "gap") return [];
        if (upright) return put(thing, side === SIDE.west ? x : east, y + at, side, plane);
        return put(thing, x + at, side === SIDE.south ? y : north, side, plane);
      },
    );
  });
  return [...corners, ...sides];
}

/** What stands in an area of this size at the origin, turned clockwise together with its ground. */
export function turnedBy(
  quarters: number,
  width: number,
  depth: number,
  placements: readonly Placement[],
): readonly Placement[] {
  if (quarters === 0) return placements;
  const once = placements.map((one) => ({
    ...one,
    x: one.y,
    y: width - one.x - footprint(one)[0],
    turned: ((one.turned ?? 0) + 1) % 4,
  }));
  return turnedBy(quarters - 1, depth, width, once);
}

export const movedBy = (dx: number, dy: number, placements: readonly Placement[]): Placement[] =>
  placements.map((one) => ({ ...one, x: one.x + dx, y: one.y + dy }));
