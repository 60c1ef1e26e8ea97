/*
 * Tries the rules of walking on a small open map of 12 by 12 tiles. Walls, blocked tiles and joins
 * are set on it first, then single steps, whole routes and a Walker show what they do; a route is
 * a list of directions, which the tests follow step by step to see where it ends.
 */
import { expect, test } from "vitest";
import { Walker } from "../../sample/server/world/Walker";
import { WalkMap } from "../../sample/server/world/WalkMap";

const [WEST, EAST, NORTH_EAST] = [3, 4, 2];
const [EASTERN_SIDE, NORTHERN_SIDE] = [2, 1];
const at = (x: number, y: number, plane = 0) => ({ x: 100 + x, y: 200 + y, plane });
const newMap = () => new WalkMap({ x: 100, y: 200 }, 12, 12);

test("walls close a side from both directions, and corners to those who slant", () => {
  const map = newMap();
  expect(map.step(at(5, 5), EAST)).toEqual(at(6, 5));
  expect(map.step(at(5, 5), NORTH_EAST)).toEqual(at(6, 6));
  map.wall(at(5, 5), EASTERN_SIDE);
  expect(map.step(at(5, 5), EAST)).toBeUndefined();
  expect(map.step(at(6, 5), WEST)).toBeUndefined();
  expect(map.step(at(5, 5), NORTH_EAST)).toBeUndefined();
  map.wall(at(5, 5), EASTERN_SIDE, false);
  expect(map.step(at(6, 5), WEST)).toEqual(at(5, 5));
  map.block(at(6, 5));
  expect(map.step(at(5, 5), NORTH_EAST)).toBeUndefined();
  // Column 11 is the last one, and the map's rim can't be entered.
  expect(map.step(at(10, 5), EAST)).toBeUndefined();
});

test("a way leads around obstacles, or as near to its goal as it gets", () => {
  const map = newMap();
  for (let y = 1; y < 10; y++) map.block(at(6, y));
  const end = (route: readonly number[], from = at(4, 4)) =>
    route.reduce((spot, direction) => map.step(spot, direction) ?? at(-1, -1), from);
  const around = map.route(at(4, 4), at(8, 4));
  expect(end(around)).toEqual(at(8, 4));
  // The way leads past the upper end of the obstacle at y = 10, where no corner may be cut: 6
  // steps to (5,10), 2 across to (7,10) and 6 down to (8,4).
  expect(around).toHaveLength(14);
  for (const side of [0, 1, 2, 3]) map.wall(at(8, 4), side);
  expect(end(map.route(at(4, 4), at(8, 4)))).toEqual(at(8, 5));
  const walker = new Walker(at(4, 4), map);
  walker.goTo(at(8, 4));
  expect(walker.destination).toMatchObject({ x: 108, y: 205 });
});

test("whoever steps aside finds a free tile", () => {
  const map = newMap();
  for (const spot of [at(5, 4), at(3, 4)]) map.block(spot);
  const walker = new Walker(at(4, 4), map);
  walker.stepAside();
  walker.walk();
  expect(walker.spot).toEqual(at(4, 5));
});

test("a bridge is walked over from where it meets the ground, and under", () => {
  const map = newMap();
  for (const x of [3, 7]) map.join(at(x, 5));
  for (const x of [4, 5, 6]) map.block(at(x, 5, 1), false);
  // The slopes on either side.
  for (const x of [4, 6]) for (let y = 1; y < 11; y++) map.block(at(x, y));
  // This wall stands on plane 1 only and must not stop those who pass below.
  map.wall(at(5, 5, 1), NORTHERN_SIDE);
  const planes = (from: ReturnType<typeof at>, to: ReturnType<typeof at>) => {
    let spot = from;
    return map.route(from, to).map((direction) => {
      spot = map.step(spot, direction) ?? at(-1, -1);
      return spot.plane;
    });
  };
  // The plane changes one step after a join: x = 3 is still on 0, 4 to 7 are on 1, and 8 is on the
  // ground again.
  expect(planes(at(2, 5), at(9, 5))).toEqual([0, 1, 1, 1, 1, 0, 0]);
  expect(planes(at(5, 2), at(5, 8))).toEqual([0, 0, 0, 0, 0, 0]);
});
