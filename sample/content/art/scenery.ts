// The evening behind the login screen: a village by a lake, under a low sun.
import { type Colour, downwards, mix, type Paint, Painting, rgb } from "../../paint/Painting";
import {
  box,
  circle,
  ellipse,
  line,
  polygon,
  type Shape,
  union,
  without,
} from "../../paint/shapes";

/**
 * Paints an evening landscape from back to front on a single picture, so that each layer covers
 * what lies behind it. The painters share one set of coordinates with y growing downwards, and
 * must be called in order from sky to trees. The same sky function colours the sky and, turned
 * upside down, the lake, while one glow around the sun warms sky, hills and meadow. Scattered
 * things take their places from a repeatable number instead of a random one, so each run gives the
 * same picture. The smaller village view reuses some of these painters and cuts out the part it
 * needs.
 */
const WIDTH = 765;
const HEIGHT = 503;

/**
 * Glow, glitter on the lake and the bright side of the trees follow this point. The lit sides of
 * windmill, houses and chapel are drawn in fixed places and would not turn with it.
 */
const SUN = { x: 652, y: 246 };
const SHORE = 322;

const DUSK = rgb(0x2c2a3f);
const WARM = rgb(0xffd9a0);
const LAMP = rgb(0xffcf73);

export function scenery(): Painting {
  const on = new Painting(WIDTH, HEIGHT);
  paintSky(on);
  paintHills(on);
  paintLake(on);
  paintWindmill(on, 712, 262);
  paintVillage(on);
  paintMeadow(on);
  paintTrees(on);
  return on;
}

/** The village alone, in a small picture. */
export function villageView(width: number, height: number): Painting {
  // The painters know only the full scene's coordinates, so the picture is made 378 high and the
  // rows above the view are cut off afterwards. A height of 100 keeps rows 278 to 377, just enough
  // at the bottom for the nearest house, which stands at 372.
  const bottom = 378;
  const top = bottom - height;
  const on = new Painting(width, bottom);
  on.fill(box(0, top, width, height), skyAt);
  paintHills(on);
  paintLake(on);
  paintVillage(on);
  return on.cut({ x: 0, y: top, width, height });
}

/** The colours of a gradient with more than two stops. */
const bands =
  (...stops: readonly (readonly [number, Colour])[]): ((at: number) => Colour) =>
  (at) => {
    // Stops must be in ascending order. Places before the first or past the last take the end
    // colours. With the sky's stops, 45 lies halfway between 0 and 90 and mixes evenly; exactly 90
    // picks 170 as the next stop and gives the second colour unmixed.
    const next = stops.findIndex(([place]) => place > at);
    if (next === 0) return stops[0][1];
    if (next < 0) return stops[stops.length - 1][1];
    const [[from, a], [to, b]] = [stops[next - 1], stops[next]];
    return mix(a, b, (at - from) / (to - from));
  };

const SKY = bands(
  [0, rgb(0x35405f)],
  [90, rgb(0x5d5f80)],
  [170, rgb(0x9d7f8c)],
  [235, rgb(0xdba384)],
  [300, rgb(0xf7d29b)],
);

/** How strongly the sun shines at a place of the sky. */
const glow = (x: number, y: number) => Math.exp(-Math.hypot(x - SUN.x, (y - SUN.y) * 1.5) / 120);

/**
 * At the sun itself the glow is 1, so three quarters of the colour is sunlight. It falls to about
 * 0.28 at 120 to the side, and already at 80 above or below, since heights count one and a half
 * times.
 */
const skyAt = (x: number, y: number) => mix(SKY(y), rgb(0xfff0c4), glow(x, y) * 0.75);

function paintSky(on: Painting): void {
  on.fill(box(0, 0, WIDTH, HEIGHT), skyAt);
  on.fill(circle(SUN.x, SUN.y, 21), rgb(0xfff7dc), 5);
  const clouds = [
    [90, 96, 130, 7],
    [190, 110, 150, 6],
    [420, 62, 170, 8],
    [520, 76, 120, 6],
    [690, 128, 150, 7],
    [600, 141, 110, 5],
    [270, 166, 140, 5],
    [60, 190, 110, 5],
    [480, 196, 120, 4],
  ] as const;
  // The width is the whole cloud's, but the height is used as a radius. The warm second ellipse
  // sits a little lower and to the right, as if lit from the low sun.
  for (const [x, y, width, height] of clouds) {
    on.fill(ellipse(x, y, width / 2, height), rgb(0x6d6480, 0.55), 9);
    on.fill(ellipse(x + 6, y + height * 0.55, width / 2.4, height / 2.2), rgb(0xf3b892, 0.6), 6);
  }
  const birds = [
    [548, 112],
    [562, 104],
    [578, 115],
  ] as const;
  for (const [x, y] of birds) {
    on.fill(
      line(1.3, [x - 6, y - 2], [x - 2, y - 3], [x, y], [x + 2, y - 3], [x + 6, y - 2]),
      DUSK,
    );
  }
}

/** Everything below a skyline. */
const below = (top: number, skyline: (x: number) => number): Shape => ({
  // Negative means inside, as y grows downwards. This is the height difference, not the shortest
  // way to a slope. The box has to start above the skyline's highest point.
  distance: (x, y) => skyline(x) - y,
  box: [0, top, WIDTH, HEIGHT],
});

function paintHills(on: Painting): void {
  // Farthest first: each nearer range is lower and darker and covers the foot of the one before.
  const ranges = [
    { base: 262, swing: 17, length: 95, phase: 0.4, colour: rgb(0x9d8290) },
    { base: 281, swing: 15, length: 70, phase: 2.1, colour: rgb(0x7c6c80) },
    { base: 300, swing: 11, length: 52, phase: 4.4, colour: rgb(0x5b5a6c) },
  ];
  for (const { base, swing, length, phase, colour } of ranges) {
    const skyline = (x: number) =>
      base -
      swing * Math.sin(x / length + phase) -
      (swing / 3) * Math.sin(x / (length / 3.1) + phase * 2);
    // Haze: the hills take the sky's light, more so towards the sun.
    const paint: Paint = (x, y) => mix(colour, WARM, 0.1 + glow(x, y) * 0.7);
    // The two waves together rise at most 4/3 of the swing above the base, so 1.5 leaves room for
    // every peak.
    on.fill(below(base - swing * 1.5, skyline), paint);
  }
}

function paintLake(on: Painting): void {
  on.fill(box(0, SHORE, WIDTH, 100), (x, y) => {
    // Mirrors the sky at the shore, shifted by 30: the row at 322 shows the sky of 292, and the
    // row at 368 that of the sun's own height, 246.
    const mirrored = skyAt(x, 2 * SHORE - y - 30);
    const ripple = Math.sin(y * 1.9 + Math.sin(x / 23) * 1.6) * 0.07;
    return mix(mirrored, rgb(0x3c4260), 0.34 + ripple);
  });
  on.fill(box(0, SHORE - 1, WIDTH, 2), rgb(0xffe6ba, 0.35));
  // Glitter under the sun: the rows widen and fade towards the viewer, from 0.75 to 0.19. The
  // remainder by 3 makes the lengths uneven, so that the outline looks broken.
  for (let row = 0; row < 17; row++) {
    const reach = 9 + row * 2.3 + (row % 3) * 7;
    const y = SHORE + 4 + row * 4.6;
    on.fill(line(1.6, [SUN.x - reach, y], [SUN.x + reach, y]), rgb(0xffefc6, 0.75 - row * 0.035));
  }
}

function paintWindmill(on: Painting, x: number, y: number): void {
  // The ellipse is cut off flat just below the shore, at 327. It overlaps the water there, so the
  // lake must be painted first.
  const headland = without(ellipse(x + 20, y + 68, 118, 32), box(0, SHORE + 5, WIDTH, 99));
  on.fill(headland, downwards(y + 36, rgb(0x6d6660), SHORE, rgb(0x403f50)));
  on.fill(polygon([x - 9, y], [x + 9, y], [x + 14, y + 42], [x - 14, y + 42]), rgb(0x4b4252));
  on.fill(polygon([x - 9, y], [x - 5, y], [x - 8, y + 42], [x - 14, y + 42]), rgb(0xc08e74));
  on.fill(polygon([x - 12, y + 1], [x, y - 12], [x + 12, y + 1]), rgb(0x3a3344));
  for (const turn of [0.5, 2.07, 3.64, 5.21]) {
    const [dx, dy] = [Math.cos(turn), Math.sin(turn)];
    const [ax, ay] = [x - 1, y - 2];
    on.fill(line(1.5, [ax, ay], [ax + dx * 31, ay + dy * 31]), DUSK);
    // The sail lies along one side of its arm: (-dy, dx) is the arm's direction turned by a right
    // angle, and six times that is the sail's width.
    on.fill(
      polygon(
        [ax + dx * 9, ay + dy * 9],
        [ax + dx * 30, ay + dy * 30],
        [ax + dx * 30 - dy * 6, ay + dy * 30 + dx * 6],
        [ax + dx * 9 - dy * 6, ay + dy * 9 + dx * 6],
      ),
      rgb(0xe2c5a6, 0.85),
    );
  }
  on.fill(box(x - 2, y + 18, 5, 7, 2), LAMP);
}

interface House {
  readonly x: number;
  /** Where its walls meet the ground. */
  readonly y: number;
  /**
   * Covers the long wall and the gable end together; the roof sticks out a little on both sides.
   */
  readonly width: number;
  /**
   * Of the walls only. The roof adds another 0.95 of it.
   */
  readonly height: number;
  readonly roof: Colour;
}

const TILES = rgb(0x8d4a3e);
const THATCH = rgb(0x8a6a46);
const SLATE = rgb(0x4d5468);

function paintVillage(on: Painting): void {
  on.fill(
    below(300, (x) => 331 + Math.max(0, x - 255) * 0.32 - 9 * Math.sin(x / 60)),
    rgb(0x4c5a48),
  );
  paintChapel(on, 128, 326);
  // Sorted by the ground line, farthest first, so that nearer houses cover those behind. A new one
  // belongs at the place its y gives it.
  const houses: readonly House[] = [
    { x: 196, y: 334, width: 40, height: 19, roof: SLATE },
    { x: 62, y: 336, width: 44, height: 20, roof: TILES },
    { x: 262, y: 350, width: 46, height: 21, roof: THATCH },
    { x: 8, y: 354, width: 54, height: 25, roof: THATCH },
    { x: 160, y: 360, width: 58, height: 27, roof: TILES },
    { x: 84, y: 372, width: 60, height: 28, roof: SLATE },
  ];
  for (const house of houses) paintHouse(on, house);
}

function paintHouse(on: Painting, { x, y, width, height, roof }: House): void {
  // For the house at 160, 360 with width 58 and height 27, the walls begin at 333, the ridge is at
  // about 307, and the gable takes the right 22, from about 196 on.
  const top = y - height;
  const ridge = top - height * 0.95;
  const gable = width * 0.38; // the end that the sun shines on
  const corner = x + width - gable;
  on.fill(ellipse(x + width * 0.4, y + 1, width * 0.7, 5), rgb(0x1f2a2a, 0.5), 4);
  smoke(on, x + width * 0.24, ridge - 8);
  // Painted before the roof, which then hides the chimney's foot.
  on.fill(box(x + width * 0.2, ridge - 6, 6, 16), rgb(0x54474a));
  on.fill(box(x, top, width - gable, height), rgb(0x8f7a74));
  on.fill(
    polygon(
      [corner, top],
      [corner + gable / 2, ridge],
      [x + width, top],
      [x + width, y],
      [corner, y],
    ),
    downwards(ridge, rgb(0xf3d3a4), y, rgb(0xcfa380)),
  );
  on.fill(
    polygon(
      [x - 3, top + 2],
      [x + gable * 0.45, ridge],
      [corner + gable / 2, ridge],
      [corner, top + 2],
    ),
    downwards(ridge, mix(roof, WARM, 0.28), top, mix(roof, DUSK, 0.25)),
  );
  on.fill(
    line(2, [corner - 1, top + 2], [corner + gable / 2, ridge], [x + width + 2, top + 2]),
    mix(roof, DUSK, 0.45),
  );
  const pane = Math.round(height * 0.28);
  for (const at of [0.14, 0.38]) lamp(on, x + width * at, top + height * 0.3, pane);
  on.fill(box(corner + gable / 2 - 3, y - height * 0.6, 6, height * 0.6, 1), rgb(0x4b352c));
}

function lamp(on: Painting, x: number, y: number, size: number): void {
  on.fill(circle(x + size / 2, y + size / 2, size * 1.1), rgb(0xffc766, 0.35), size * 1.6);
  on.fill(box(x - 1, y - 1, size + 2, size + 2), rgb(0x4b352c));
  on.fill(box(x, y, size, size), LAMP);
  on.fill(box(x + size / 2 - 0.5, y, 1, size), rgb(0x8a5f34));
}

function smoke(on: Painting, x: number, y: number): void {
  // Puffs grow from 3 to 9 while they fade from 0.2 to about 0.07. With more than ten, the opacity
  // would fall below zero.
  for (let puff = 0; puff < 7; puff++) {
    const drift = 5 * Math.sin(puff * 0.9) + puff * 2.2;
    on.fill(circle(x + drift, y - puff * 8, 3 + puff), rgb(0xe9dcd6, 0.2 - puff * 0.022), 5);
  }
}

function paintChapel(on: Painting, x: number, y: number): void {
  on.fill(box(x, y - 62, 22, 62), downwards(y - 62, rgb(0xa89088), y, rgb(0x7d6c70)));
  on.fill(box(x + 15, y - 62, 7, 62), rgb(0xe6bf95));
  on.fill(polygon([x - 3, y - 61], [x + 11, y - 104], [x + 25, y - 61]), SLATE);
  on.fill(polygon([x + 13, y - 100], [x + 25, y - 61], [x + 16, y - 61]), rgb(0x9a8c94));
  on.fill(line(1.4, [x + 11, y - 104], [x + 11, y - 114]), DUSK);
  on.fill(line(1.4, [x + 8, y - 110], [x + 14, y - 110]), DUSK);
  on.fill(union(circle(x + 8, y - 48, 3.5), box(x + 4.5, y - 48, 7, 8)), LAMP);
}

/** A number from 0 to 1 that is always the same for the same place. */
const grain = (x: number, y: number) => {
  // Taking away the floor keeps the result from 0 up to 1 for negative values too: -0.3 becomes
  // 0.7. Callers without a place pass an index and a fixed second number, a different one for each
  // property, so the properties do not move together.
  const mixed = Math.sin(x * 12.9898 + y * 78.233) * 43758.5453;
  return mixed - Math.floor(mixed);
};

function paintMeadow(on: Painting): void {
  // Never higher than 365, which keeps it inside the box starting at 360.
  const edge = (x: number) => 398 + 13 * Math.sin(x / 130 + 1.2) - 20 * Math.exp(-x / 120);
  on.fill(below(360, edge), (x, y) => {
    const depth = (y - 385) / 118;
    const lit = mix(rgb(0x7c8250), rgb(0x2b3a34), depth);
    // The glow is taken at a fixed height, so it depends on x alone and is strongest in the column
    // under the sun. The light runs out at a depth of 0.84, and the maximum stops it from turning
    // negative below that.
    const sunny = mix(lit, rgb(0xd9a662), Math.max(0, 0.42 - depth * 0.5) * glow(x, SUN.y + 40));
    return mix(sunny, DUSK, grain(x, y) * 0.16);
  });
  const path: Shape = {
    // It winds towards the village, narrower the farther away it is.
    distance(x, y) {
      // Runs from 0 at 386 to 1 at the lower edge, while half the path's width grows from 7 to 75.
      // Above 386 the depth is negative and its power 1.6 is NaN, which is why the box starts at
      // 387.
      const depth = (y - 386) / 117;
      const middle = 192 + 150 * depth + 24 * Math.sin(depth * 5.5);
      return Math.abs(x - middle) - 7 - 68 * depth ** 1.6;
    },
    box: [150, 387, 460, HEIGHT],
  };
  on.fill(
    path,
    (x, y) => mix(rgb(0xb89872), rgb(0x6d5a4c), (y - 386) / 117 + grain(x, y) * 0.14),
    3,
  );
  // Each post is painted over the ends of the rails that reach it from the left.
  for (let x = 452; x < 640; x += 31) {
    const y = 446 + (x - 452) * 0.06;
    on.fill(line(1.8, [x, y - 8], [x + 31, y - 6.5]), rgb(0x5f4a3c));
    on.fill(line(1.8, [x, y - 2], [x + 31, y - 0.5]), rgb(0x5f4a3c));
    on.fill(line(3.4, [x, y - 13], [x, y + 6]), rgb(0x4b3a32)).fill(
      line(1, [x + 1, y - 13], [x + 1, y + 5]),
      rgb(0xc59a72),
    );
  }
  for (let tuft = 0; tuft < 420; tuft++) {
    const x = grain(tuft, 1) * WIDTH;
    const y = edge(x) + 8 + grain(tuft, 2) * 100;
    // Keeps tufts off the path and 4 clear of its edge. Skipping one leaves the others where they
    // are, as their places come from the index.
    if (path.distance(x, y) < 4) continue;
    const tall = 2 + ((y - 390) / 110) * 5;
    const blade = mix(rgb(0x9a9a5a), rgb(0x4d5c3f), grain(tuft, 3));
    on.fill(line(1.1, [x, y], [x + grain(tuft, 4) * 3 - 1, y - tall]), blade);
    if (tuft % 14 === 0)
      on.fill(circle(x, y - tall - 1, 1.5), rgb(tuft % 28 === 0 ? 0xf0d9c0 : 0xd9836a));
  }
}

function paintTrees(on: Painting): void {
  paintTree(on, 716, 452, 1.5);
  paintTree(on, 640, 420, 0.8);
  paintTree(on, 34, 452, 1.25);
  paintTree(on, 330, 392, 0.55);
}

function paintTree(on: Painting, x: number, y: number, scale: number): void {
  // 1 with the sun to the right, -1 with it to the left; a tree right under it would give 0 and
  // counts as 1. The shadow falls to the other side.
  const side = Math.sign(SUN.x - x) || 1;
  on.fill(ellipse(x - side * 14 * scale, y + 1, 36 * scale, 6 * scale), rgb(0x14201f, 0.45), 6);
  on.fill(
    polygon(
      [x - 5 * scale, y],
      [x - 2.5 * scale, y - 50 * scale],
      [x + 2.5 * scale, y - 50 * scale],
      [x + 5 * scale, y],
    ),
    rgb(0x4a3830),
  );
  for (let leaf = 0; leaf < 90; leaf++) {
    const angle = grain(leaf, 5) * 2 * Math.PI;
    // The square root spreads the leaves evenly over the disc; without it they would crowd in the
    // middle. The index alone decides the places, so all trees share one crown, differing in scale
    // and lit side.
    const reach = Math.sqrt(grain(leaf, 6)) * 30;
    const [dx, dy] = [Math.cos(angle) * reach, Math.sin(angle) * reach * 0.8];
    // Brighter towards the sun and the top, and slightly brighter for later leaves, which lie over
    // the earlier ones.
    const light = 0.42 + (dx * side) / 70 - dy / 85 + (leaf / 90) * 0.12;
    const colour = mix(rgb(0x24362f), rgb(0xb99a55), Math.max(0, light) * 0.85);
    const size = (6 + grain(leaf, 7) * 4) * scale;
    on.fill(circle(x + dx * scale, y + (dy - 64) * scale, size), colour, 2);
  }
}
