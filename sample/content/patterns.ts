// The textures of floors, walls and roofs. The client finds them by fixed numbers, some of which it
// moves all the time, so water has to be one of those.
import { encodePictures } from "../encode/pictures";

export const PATTERN = {
  cobbles: 1,
  planks: 2,
  flagstones: 3,
  timberWall: 4,
  timberWindow: 5,
  stoneWall: 6,
  tiles: 7,
  slates: 8,
  boards: 9,
  /** Flows to the north. */
  water: 24,
} as const;

const SIDE = 64;

interface Pattern {
  readonly colours: readonly number[];
  /** The number of the colour at a point, counted from the upper left. */
  readonly at: (x: number, y: number) => number;
}

/** A random number below `count`, the same every time. */
function grain(x: number, y: number, count: number): number {
  let mixed = Math.imul(x + 17, 0x27d4eb2d) ^ Math.imul(y + 71, 0x165667b1);
  mixed = Math.imul(mixed ^ (mixed >>> 15), 0x2c1b3c6d);
  return ((mixed ^ (mixed >>> 13)) >>> 0) % count;
}

/**
 * Courses of stones, boards or tiles with dark joints: how long and high each is, and by how much
 * every other course is shifted. Each piece has a shade of its own. No joint lies on the left or right
 * edge, where the client would lose parts of it.
 */
const courses =
  (length: number, height: number, shift: number, joint = 1) =>
  (x: number, y: number): number => {
    const row = Math.floor(y / height);
    const along = (x + length / 4 + (row % 2) * shift) % SIDE;
    if (y % height < joint || along % length < joint) return 0;
    return 1 + grain(Math.floor(along / length), row, 3);
  };

/** Plaster between beams, on a foot of stones. */
function timber(x: number, y: number): number {
  if (y >= 55) return x % 16 === 0 || y === 55 ? 5 : 6 + grain(x >> 4, 1, 2);
  const beam = y < 5 || y >= 51 || x < 3 || x >= 61;
  if (beam) return y === 4 || y === 51 || x === 2 || x === 61 ? 2 : 3 + grain(x >> 1, y >> 3, 2);
  return grain(x >> 1, y >> 1, 9) === 0 ? 1 : 0;
}

/** The same with a window of four lit panes. */
function timberWindow(x: number, y: number): number {
  if (x < 18 || x >= 46 || y < 13 || y >= 38) return timber(x, y);
  const frame = x < 20 || x >= 44 || y < 15 || y >= 36 || x === 31 || x === 32 || y === 25;
  return frame ? 3 : 8 + (x + y < 50 ? 1 : 0);
}

const TIMBERED = [
  0xfbeccb, 0xf0deba, 0x553b26, 0x85603f, 0x7a5738, 0x6f6a60, 0xb0a99c, 0xa39c90, 0xf2c866,
  0xffe6a0,
];

/** Flat stones of many forms: each point belongs to the nearest of the points strewn over the tile. */
function cobbles(x: number, y: number): number {
  const cell = 8;
  const distances: { distance: number; shade: number }[] = [];
  for (let dx = -1; dx <= 1; dx++) {
    for (let dy = -1; dy <= 1; dy++) {
      const [column, row] = [Math.floor(x / cell) + dx, Math.floor(y / cell) + dy];
      const [c, r] = [column & 7, row & 7];
      const [px, py] = [column * cell + 1 + grain(c, r, 6), row * cell + 1 + grain(r, c + 9, 6)];
      distances.push({ distance: Math.hypot(x - px, y - py), shade: grain(c + 5, r, 3) });
    }
  }
  const [first, second] = distances.sort((a, b) => a.distance - b.distance);
  return second.distance - first.distance < 1 ? 0 : 1 + first.shade;
}

/** Soft waves that go on over the edges. */
function water(x: number, y: number): number {
  const turn = (2 * Math.PI) / SIDE;
  const swell = Math.sin((y * 2 + 5 * Math.sin(x * turn)) * turn);
  const ripple = Math.sin((x * 2 + y * 3 + 7 * Math.sin(y * turn * 2)) * turn);
  return Math.min(4, Math.floor((swell + ripple + 2) * 1.25));
}

/**
 * Painted on its side: the client repeats the rows of a picture but not its columns, and loses parts of fine
 * lines at the left and right edges. So posts can stand where tiles meet.
 */
const lying =
  (at: Pattern["at"]): Pattern["at"] =>
  (x, y) =>
    at(y, x);

const PATTERNS: Readonly<Record<keyof typeof PATTERN, Pattern>> = {
  cobbles: { colours: [0x8c8679, 0xb5ae9f, 0xc1baae, 0xa9a294], at: cobbles },
  planks: { colours: [0x6b4c30, 0xb98d5c, 0xae8354, 0xc29665], at: courses(SIDE, 16, 0) },
  flagstones: { colours: [0x6e6b66, 0xa8a298, 0x9c978d, 0xb2aca2], at: courses(32, 32, 16) },
  timberWall: { colours: TIMBERED, at: lying(timber) },
  timberWindow: { colours: TIMBERED, at: lying(timberWindow) },
  stoneWall: { colours: [0x67635d, 0xa8a296, 0x9c968b, 0xb3ada1], at: courses(16, 8, 8) },
  tiles: { colours: [0x6a2f25, 0xa85340, 0x9c4a39, 0xb35d48], at: courses(8, 8, 4) },
  slates: { colours: [0x343d4c, 0x5c6a80, 0x536075, 0x66748a], at: courses(8, 8, 4) },
  boards: { colours: [0x5c412a, 0x9a7148, 0x8f6841, 0xa57c51], at: courses(16, SIDE, 0) },
  water: { colours: [0x3f7291, 0x447998, 0x4a80a0, 0x5188a7, 0x5a91af], at: water },
};

const pixels = Array.from({ length: SIDE * SIDE }, (_, at) => [at % SIDE, Math.floor(at / SIDE)]);

export const patternFiles = () =>
  encodePictures(
    Object.fromEntries(
      Object.entries(PATTERNS).map(([name, { colours, at }]) => {
        const frame = { left: 0, top: 0, width: SIDE, height: SIDE };
        // Number 0 is a hole, so the colours count from 1.
        const frames = [{ ...frame, pixels: pixels.map(([x, y]) => at(x, y) + 1) }];
        const picture = { width: SIDE, height: SIDE, colours, frames };
        return [PATTERN[name as keyof typeof PATTERN], picture];
      }),
    ),
  );
