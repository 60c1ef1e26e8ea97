// The village where players arrive, and the hills around it: four map squares with their ground, their
// lanes and all that stands there. Tiles count from the south-western corner.
import {
  encodeGround,
  encodePlacements,
  type Ground,
  type Placement,
  SQUARE,
} from "../encode/mapSquare";
import type { Key } from "../encode/xtea";
import { circle, ellipse, grown, line, type Shape, union } from "../paint/shapes";
import type { Place } from "../server/GameSession";
import type { Tile } from "../server/packets/packet";
import { type ThingName, thingId, things } from "./models/things";
import { PATTERN } from "./patterns";

/** The map squares, column by column, by their places in the world. */
export const SQUARES: readonly { readonly x: number; readonly y: number; readonly key: Key }[] = [
  { x: 50, y: 50, key: [0, 0, 0, 0] },
  { x: 50, y: 51, key: [0x1f2e3d4c, -0x5b6a7988, 0x0badcafe, 42] },
  { x: 51, y: 50, key: [0, 0, 0, 0] },
  { x: 51, y: 51, key: [0, 0, 0, 0] },
];
const [FIRST] = SQUARES;

/** How many tiles the client shows at once, either way. */
const SCENE = 104;

const MEADOW = 0;
const WOODLAND = 1;
const SHORE = 2;
export const UNDERLAYS = new Map([
  [MEADOW, 0x5c8034],
  [WOODLAND, 0x3f6430],
  [SHORE, 0xa89a68],
]);

const COBBLES = 0;
const GRAVEL = 1;
const WATER = 2;
export const OVERLAYS = new Map([
  [COBBLES, { rgb: 0x8b8478 }],
  [GRAVEL, { rgb: 0xa08a62 }],
  [WATER, { rgb: 0x3f6f94, texture: PATTERN.water }],
]);

const plaza = circle(32.5, 32.5, 4.6);
const pond = ellipse(46, 24, 6.2, 4.4);
const lanes = union(
  line(2.2, [32.5, 32.5], [31, 44], [34, 60]),
  line(2.2, [32.5, 32.5], [20, 31], [4, 34]),
  line(2.2, [32.5, 32.5], [34, 20], [30, 3]),
  line(1.6, [32.5, 32.5], [42, 34], [48, 41]),
);

function ground(x: number, y: number): Ground {
  const water = pond.distance(x + 0.5, y + 0.5);
  const fromPlaza = Math.hypot(x - 32, y - 32);
  // Level in the middle, hilly towards the edges, with a flat hollow for the pond.
  const hills = Math.max(0, fromPlaza - 12) * (1.1 + 0.5 * Math.sin(x / 5) * Math.cos(y / 6));
  const height = Math.round(Math.max(5, 12 + hills - Math.max(0, 4 - water) * 2.2));
  const underlay = water < 1.6 ? SHORE : fromPlaza > 23 ? WOODLAND : MEADOW;
  for (const [shape, overlay] of FLOORS) {
    const cut = cutBy(shape, x, y);
    if (cut === "none") continue;
    const blocked = overlay === WATER;
    return { height, underlay, overlay, blocked, ...(cut !== "whole" && { cut }) };
  }
  return { height, underlay };
}

/** The first that covers a tile is what lies there. */
const FLOORS: readonly (readonly [Shape, number])[] = [
  [pond, WATER],
  [plaza, COBBLES],
  [lanes, GRAVEL],
];

/** A tile's corners, clockwise from the north-east. */
const CORNERS = [
  [1, 1],
  [1, 0],
  [0, 0],
  [0, 1],
];

/** How a shape covers a tile: wholly, not at all, or all but one corner. */
function cutBy(shape: Shape, x: number, y: number): "whole" | "none" | number {
  const out = CORNERS.map(([dx, dy]) => shape.distance(x + dx, y + dy) > 0);
  if (out.filter(Boolean).length === 1) return out.indexOf(true);
  return shape.distance(x + 0.5, y + 0.5) < 0 ? "whole" : "none";
}

const OBJECT = 10;
const GROUND_DECORATION = 22;

const at = (thing: ThingName, x: number, y: number, turned = 0): Placement => ({
  loc: thingId(thing),
  x,
  y,
  type: thing === "flowers" ? GROUND_DECORATION : OBJECT,
  turned,
});

const village: readonly Placement[] = [
  at("well", 32, 35),
  at("signpost", 35, 29),
  at("stall", 30, 35),
  at("windmill", 44, 45),
  at("tiledHouse", 22, 35),
  at("slateHouse", 37, 39),
  at("tiledHouse", 23, 24),
  at("slateHouse", 25, 43, 2),
  ...[
    [28, 28],
    [37, 28],
    [28, 37],
    [37, 37],
  ].map(([x, y]) => at("lantern", x, y)),
  ...[38, 39, 40, 41].map((x) => at("fence", x, 29)),
  ...[
    [27, 30],
    [27, 34],
    [36, 34],
    [29, 40],
    [38, 26],
    [22, 33],
    [40, 20],
  ].map(([x, y]) => at("flowers", x, y)),
  at("bush", 27, 36),
  at("bush", 41, 38),
  at("bush", 52, 27),
];

const tile = (x: number, y: number) => x * SCENE + y;

/** Woods around the village, thinner towards its middle; the same every time. */
function woods(): Placement[] {
  const taken = new Set(village.flatMap((placement) => [...tilesOf(placement)]));
  const trees: Placement[] = [];
  for (let x = 1; x < SCENE; x += 2) {
    for (let y = 1; y < SCENE; y += 2) {
      const chance = ((x * 73 + y * 179 + x * y * 31) % 97) / 97;
      const open = grown(lanes, 1.2).distance(x + 0.5, y + 0.5) > 0 && pond.distance(x, y) > 1.5;
      const density = Math.min((Math.hypot(x - 32, y - 32) - 13) / 26, 0.4);
      if (!open || chance > density || taken.has(tile(x, y))) continue;
      trees.push(at((x + y) % 3 === 0 ? "tree" : "fir", x, y));
    }
  }
  return trees;
}

const placements: readonly Placement[] = [...village, ...woods()];

/** The files of one square: its ground, and what is placed on it. */
export function squareFiles({ x, y }: { x: number; y: number }) {
  const [left, bottom] = [(x - FIRST.x) * SQUARE, (y - FIRST.y) * SQUARE];
  const inside = (place: number, edge: number) => place >= edge && place < edge + SQUARE;
  return {
    ground: encodeGround((tileX, tileY) => ground(left + tileX, bottom + tileY)),
    placements: encodePlacements(
      placements
        .filter((one) => inside(one.x, left) && inside(one.y, bottom))
        .map((one) => ({ ...one, x: one.x - left, y: one.y - bottom })),
    ),
  };
}

function* tilesOf({ loc, x, y, turned = 0 }: Placement): Iterable<number> {
  const { size = [1, 1] } = things.get(loc) ?? {};
  const [width, depth] = turned % 2 === 0 ? size : [size[1], size[0]];
  for (let dx = 0; dx < width; dx++) {
    for (let dy = 0; dy < depth; dy++) yield tile(x + dx, y + dy);
  }
}

const occupied = new Set(
  placements.filter(({ loc }) => !things.get(loc)?.passable).flatMap((one) => [...tilesOf(one)]),
);

/** Players stay clear of the scene's edge, so that it never has to move. */
const MARGIN = 12;

/** The scene's map, as players get to know it. */
export const villageMap: Pick<Place, "centre" | "squares" | "isFree"> = {
  centre: { x: FIRST.x * 8 + 6, y: FIRST.y * 8 + 6 },
  squares: SQUARES,
  isFree: ({ x, y }) =>
    Math.min(x, y) >= MARGIN &&
    Math.max(x, y) < SCENE - MARGIN &&
    !ground(x, y).blocked &&
    !occupied.has(tile(x, y)),
};

/** A tile's middle in half tiles of the whole world. */
export const pointOf = (x: number, y: number): Tile => ({
  x: (FIRST.x * SQUARE + x) * 2 + 1,
  y: (FIRST.y * SQUARE + y) * 2 + 1,
});
