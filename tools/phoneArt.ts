// The pictures of the phone's chrome: stones to press, their signs, the minimap's ring and small orbs.
// They are part of the client, and look like the rest of the village.

import {
  areaOf,
  BRONZE,
  CREAM,
  crisp,
  emboss,
  fillArea,
  GOLD,
  INK,
  inset,
  leather,
  litFrom,
  OLD_BRONZE,
  picture,
  rim,
  shade,
  sunk,
  walnut,
} from "../sample/content/art/materials";
import { type Colour, mix, type Painting, rgb } from "../sample/paint/Painting";
import {
  box,
  circle,
  grown,
  line,
  type Point,
  polygon,
  type Shape,
  union,
  without,
} from "../sample/paint/shapes";

/**
 * Paints small interface pictures by number. A Brush is a function that draws on a Painting it is
 * given, and the functions that return one bake in colours, direction or position first.
 * phonePicture looks the number up in PIECES, lets picture run the brush on a canvas of the asked
 * size, and passes orbs through crisp. Many brushes use fixed coordinates, so the caller's width
 * and height have to suit the piece. Layers go from back to front, often ink first and then a
 * smaller shape that leaves an outline.
 */
type Brush = (on: Painting) => void;

const RED = rgb(0xc9402c);
const GREEN = rgb(0x86b85a);

// ── Stones ──

interface Stone {
  readonly top: number;
  readonly foot: number;
  /**
   * Changes the rim's two metals and nothing else; the brightness of the face comes from top and
   * foot.
   */
  readonly isLit?: boolean;
}

const PLAIN: Stone = { top: 0x51404a, foot: 0x2a2028 };
const LIT: Stone = { top: 0xb8743f, foot: 0x71402e, isLit: true };
const LOGOUT: Stone = { top: 0x70392c, foot: 0x42201c };

/** Neighbours share their outermost line. */
const stone =
  ({ foot, isLit, top }: Stone): Brush =>
  (on) => {
    const all = areaOf(on.width, on.height);
    fillArea(on, all, INK);
    const face = inset(all, 1);
    fillArea(on, face, (x, y) => {
      // The share of the foot colour grows from 0 at the top edge: halfway down it is 0.5.
      const shine = mix(rgb(top), rgb(foot), y / on.height);
      return mix(shine, walnut("down")(x, y), 0.12);
    });
    rim(on, face, isLit ? GOLD : BRONZE, isLit ? BRONZE : OLD_BRONZE);
    sunk(on, inset(face, 1));
  };

// ── Their signs ──

const speech: Brush = (on) => {
  // The tail starts at y 17 and 18, inside the box that ends at 19, so the union is embossed as
  // one shape without a seam.
  const bubble = union(box(2, 2, 28, 17, 6), polygon([7, 17], [16, 18], [6, 25]));
  emboss(on, bubble, CREAM, 3);
  for (const x of [10, 16, 22]) on.fill(circle(x, 10.5, 1.9), rgb(0x5a4034));
};

const keys: Brush = (on) => {
  const { height, width } = on;
  on.fill(box(0, 0, width, height, 2), INK).fill(box(1, 1, width - 2, height - 2, 1.5), CREAM);
  const key = rgb(0x5a4034);
  for (let row = 0; row < 2; row++) {
    // The second row starts one pixel further right, as on a keyboard. Stopping before width - 4
    // ends the last key at width - 3 or earlier, clear of the outline.
    for (let x = 3 + row; x < width - 4; x += 4) on.fill(box(x, 3 + row * 3, 2, 2), key);
  }
  on.fill(box(8, 9, 13, 2), key);
};

const door: Brush = (on) => {
  emboss(on, box(2, 2, 17, 27, 1), rgb(0xa5683c), 3);
  on.fill(box(5, 5, 11, 24), rgb(0x1d1618));
  // The leaf keeps its full height at x 5 but starts three pixels lower at x 11, which makes it
  // look swung open in the dark doorway.
  const leaf = polygon([5, 5], [11, 8], [11, 29], [5, 29]);
  on.fill(leaf, litFrom(leaf, rgb(0x8a5632), 3)).fill(circle(9.5, 18.5, 1), GOLD);
  const arrow = union(line(4, [15, 17], [24, 17]), polygon([23, 10.5], [31, 17], [23, 23.5]));
  emboss(on, arrow, CREAM, 2.5);
};

/** Points to where the second column goes. */
const chevrons =
  (way: 1 | -1): Brush =>
  (on) => {
    const [middle, reach] = [on.width / 2, 4];
    for (const x of [middle - 4, middle + 4]) {
      // The sign of way swaps tip and tail. With width 20 and way 1, the first chevron has x 6,
      // tail 4 and tip 8; with -1 the tip is at 4.
      const tip = x + (way * reach) / 2;
      const tail = x - (way * reach) / 2;
      emboss(on, line(3, [tail, 4.5], [tip, 11.5], [tail, 18.5]), GOLD, 2);
    }
  };

// ── What the phone says of itself ──

const battery =
  (charge: number, colour: Colour): Brush =>
  (on) => {
    on.fill(box(0, 2, 21, 14, 3), INK).fill(box(20, 6, 4, 6, 1), INK);
    on.fill(box(1, 3, 19, 12, 2), CREAM).fill(box(20, 7, 3, 4), CREAM);
    on.fill(box(3, 5, 15, 8), rgb(0x241c22));
    // charge is a width in pixels, not a percentage: 13 fills the dark field from 4 to 17, leaving
    // a pixel free at either end.
    on.fill(box(4, 6, charge, 6), colour);
  };

const bolt: Brush = (on) =>
  void emboss(on, polygon([5.5, 1], [1.2, 8], [4, 8], [3.4, 13], [7.8, 5.6], [5, 5.6]), GOLD, 2);

const waves: Brush = (on) => {
  const foot: Point = [8, 13];
  // The far corners lie well outside the arcs, so just the two slanting sides from the foot cut
  // them.
  const wedge = polygon(foot, [-3, 1], [-3, -6], [19, -6], [19, 1]);
  const arc = (radius: number): Shape => {
    const band = without(circle(...foot, radius + 1.1), circle(...foot, radius - 1.1));
    return {
      // Distances are negative inside a shape, so the larger of the two is negative just where
      // band and wedge overlap. The band's box still encloses what is left.
      distance: (x, y) => Math.max(band.distance(x, y), wedge.distance(x, y)),
      box: band.box,
    };
  };
  const shape = union(circle(...foot, 1.7), arc(5.2), arc(9.4));
  on.fill(grown(shape, 1), INK).fill(shape, CREAM);
};

const reception: Brush = (on) => {
  for (let bar = 0; bar < 4; bar++) {
    // Heights are 5, 9.5, 14 and 18.5. Subtracting them from 21 below puts the ink's foot at 22
    // for all four bars.
    const height = 5 + bar * 4.5;
    on.fill(box(bar * 5, 21 - height, 5, height + 1), INK);
    on.fill(box(bar * 5 + 1, 22 - height, 3, height - 1), CREAM);
  }
};

// ── Orbs ──

const GLASS = 26;

const glass =
  (colour: Colour): Brush =>
  (on) => {
    const middle = GLASS / 2;
    on.fill(circle(middle, middle, middle), (x, y) => {
      // Light falls from the upper left: away is 0 at (9, 8) and about 0.75 at the opposite rim,
      // so the factor 1.25 still keeps the mix below 1.
      const away = Math.hypot(x - 9, y - 8) / GLASS;
      // A weak reflection opposite the light, 0.3 at its centre and gone nine pixels away; without
      // the max it would turn negative beyond that.
      const glow = Math.max(0, 1 - Math.hypot(x - 17, y - 19) / 9) * 0.3;
      return shade(mix(shade(colour, 0.25), shade(colour, -0.55), away * 1.25), glow);
    });
    on.fill(circle(8.5, 7, 2.4), rgb(0xfef6e6, 0.75), 3);
  };

const emptyGlass: Brush = (on) => void on.fill(circle(13, 13, 13), rgb(0x1d1618));

/** A field for the number on the left, and a setting for the glass on the right. */
const orbPlate: Brush = (on) => {
  const shape = union(circle(40, 17, 16.5), box(0, 13, 34, 18, 5));
  on.fill(shape, INK);
  const metal = grown(shape, -1);
  on.fill(metal, litFrom(metal, BRONZE, 2.5));
  on.fill(circle(40, 17, 13.8), INK);
  // Cutting at radius 15, where the setting ends at 13.8, keeps a bronze line of 1.2 between the
  // field and the glass.
  on.fill(without(box(2, 15, 30, 14, 3.5), circle(40, 17, 15)), rgb(0x1d1618));
};

const sign =
  (shape: Shape, colour: Colour = CREAM): Brush =>
  (on) =>
    void on.fill(grown(shape, 1), INK).fill(shape, colour);

const heart = union(
  circle(4.9, 4.8, 3),
  circle(10.1, 4.8, 3),
  polygon([2.3, 6.2], [12.7, 6.2], [7.5, 12.4]),
);
const cross = union(line(3, [10, 3], [10, 17]), line(3, [5, 7.5], [15, 7.5]));
const boot = union(box(3, 3, 5.5, 11, 1), box(3, 10, 10.5, 5, 2));

// ── The side panel ──

/** The leather of the other panels, laid so that its edges meet. */
const leatherTile: Brush = (on) => {
  const { height, width } = on;
  fillArea(on, areaOf(width, height), (x, y) => {
    // At x 0 this is leather(width), and towards the right edge it approaches the same sample, so
    // copies laid side by side join. The next line does likewise for rows.
    const across = (row: number) => mix(leather(x + width, row), leather(x, row), x / width);
    return mix(across(y + height), across(y), y / height);
  });
};

/** A bronze angle whose arms fade into the leather. */
const corner =
  (right: boolean, bottom: boolean): Brush =>
  (on) => {
    const size = on.width;
    const arms = [INK, BRONZE, OLD_BRONZE, INK];
    for (let y = 0; y < size; y++) {
      for (let x = 0; x < size; x++) {
        const fromSide = right ? size - 1 - x : x;
        const fromEnd = bottom ? size - 1 - y : y;
        const depth = Math.min(fromSide, fromEnd);
        const along = Math.max(fromSide, fromEnd) / size;
        const [red, green, blue] = arms[depth] ?? INK;
        // Full strength up to 0.4 of the arm, then fading to nothing at its end: at 0.7 the
        // opacity is 0.5. Pixels deeper than the four stripes get 0, which hides their fallback
        // ink.
        const opacity = depth < arms.length ? Math.min(1, (1 - along) / 0.6) : 0;
        on.fill(box(x, y, 1, 1), [red, green, blue, opacity]);
      }
    }
    emboss(on, circle(right ? size - 5 : 5, bottom ? size - 5 : 5, 2.6), BRONZE, 3);
  };

/** One of nine pieces: darkness to see the stones against, with a thin edge. */
const slice =
  (column: number, row: number): Brush =>
  (on) => {
    // Each piece is a window on the same 9 by 9 square, shifted by three pixels per step. Number
    // 5819 is column 2, row 1: its x of -6 brings the right edge into view.
    const whole = { x: -3 * column, y: -3 * row, width: 9, height: 9 };
    fillArea(on, whole, rgb(0x0c0706, 0.6));
    if (column !== 1 || row !== 1) rim(on, whole, rgb(0x17100d, 0.9));
  };

// ── The minimap's ring ──

const MAP = circle(101, 85, 73);
/**
 * The two holes are about 12.7 apart, just more than the 7 and 5.2 of their bands together; moving
 * or widening one can make them overlap.
 */
const DIAL = circle(21.5, 21.5, 16);

const band = (on: Painting, hole: Shape, width: number): void => {
  const ring = without(grown(hole, width), hole);
  // This covers the hole too, as do the bronze and ink discs below, so ring has to clear the holes
  // afterwards.
  on.fill(grown(hole, width), INK);
  const wood = grown(ring, -1);
  const lit = litFrom(wood, rgb(0x6e4a30), width / 2);
  on.fill(wood, (x, y) => mix(lit(x, y), walnut("across")(x, y), 0.3));
  on.fill(grown(hole, 2.2), litFrom(grown(hole, 2.2), BRONZE, 2)).fill(grown(hole, 0.8), INK);
};

const ring: Brush = (on) => {
  band(on, MAP, 7);
  band(on, DIAL, 5.2);
  // Studs sit on the diagonals, 77 from the map's centre, which is on the wood between 73 and 80.
  for (const angle of [0.25, 0.75, 1.25, 1.75]) {
    const [x, y] = [Math.cos(angle * Math.PI), Math.sin(angle * Math.PI)];
    emboss(on, circle(101 + x * 77, 85 + y * 77, 2.2), BRONZE, 3);
  }
  // Runs last, since bands and studs must be finished before the holes are cut. Testing pixel
  // centres, hence the 0.5, keeps the cut even on all sides.
  for (let at = 0; at < on.width * on.height; at++) {
    const [x, y] = [(at % on.width) + 0.5, Math.floor(at / on.width) + 0.5];
    const isHole = MAP.distance(x, y) < 0 ? DIAL.distance(x, y) > 4 : DIAL.distance(x, y) < 0;
    if (isHole) on.pixels.fill(0, at * 4, at * 4 + 4);
  }
};

/** By their numbers; the chrome has others that the client never draws. */
const PIECES: Readonly<Record<number, Brush>> = {
  664: speech,
  824: corner(false, false),
  825: corner(true, false),
  826: corner(false, true),
  827: corner(true, true),
  897: leatherTile,
  1059: emptyGlass,
  1060: glass(rgb(0xb8392b)),
  1063: glass(rgb(0x4682b8)),
  1064: glass(rgb(0x8c7a5c)),
  1065: glass(rgb(0xe8b545)),
  1067: sign(heart),
  1068: sign(cross),
  1069: sign(boot),
  1070: sign(boot, rgb(0xfff3b0)),
  1071: orbPlate,
  1640: battery(13, GREEN),
  1641: battery(9, GREEN),
  1642: battery(6, GOLD),
  1643: battery(3, RED),
  1645: reception,
  1646: bolt,
  1647: waves,
  3560: door,
  4794: keys,
  4795: chevrons(1),
  4796: chevrons(-1),
  5767: stone(PLAIN),
  5769: stone(LIT),
  5773: stone(LIT),
  5774: stone(PLAIN),
  5775: stone(LOGOUT),
  ...Object.fromEntries(
    Array.from({ length: 9 }, (_, at) => [5814 + at, slice(at % 3, Math.floor(at / 3))]),
  ),
  5832: ring,
};

/** Orbs are drawn without soft edges. */
const isOrb = (id: number): boolean => id >= 1059 && id <= 1071;

/**
 * A number without a brush gives a picture of the asked size with nothing painted on it, not an
 * error.
 */
export function phonePicture(id: number, width: number, height: number): Painting {
  const painted = picture(width, height, PIECES[id] ?? (() => {}));
  return isOrb(id) ? crisp(painted) : painted;
}
