// The pictures of the newer hit marks: strokes of colour that stretch with the number upon them, the
// digits in strips of ten, signs for the kinds of fighting, and large splashes for the best hits.
import { png } from "../../paint/files";
import { type Colour, mix, Painting, rgb } from "../../paint/Painting";
import { box, circle, grown, line, type Point, type Shape, union } from "../../paint/shapes";
import { bold } from "../fonts/bold";
import type { Face } from "../fonts/face";
import { fancy } from "../fonts/fancy";

/**
 * Pictures of several kinds are painted in memory and handed back as PNG bytes under their file
 * names. hitSplats walks through the tables of signs, brushes, strips and splashes, and the keys
 * of those tables become part of the names, so renaming a key renames its files. Outlines come
 * from painting a shape in DARK and a smaller one over it.
 */
const DARK = rgb(0x2a1a1a);
const PALE = rgb(0xfef0d8);

/** The client lays each stroke so far below the top of its number; what is in excess stays clear. */
const BRUSHES = {
  red: { colour: 0xb8352b, drop: 3 },
  cyan: { colour: 0x3a9fb8, drop: 0 },
  purple: { colour: 0x8a4fb0, drop: 3 },
  yellowdim: { colour: 0xb89a4a, drop: -2 },
  yellow: { colour: 0xe8c23a, drop: -2 },
};
const STROKE = { height: 18, cap: 8, tile: 8 };

const sword = union(line(2.4, [4, 16], [15, 4]), line(2, [4, 10], [10, 16]));
/**
 * Laid out for a square of 20. fighting.ts draws most of these shapes as well, so a change here
 * shows there too.
 */
export const SIGNS = {
  melee: sword,
  ranged: union(line(2, [4, 16], [16, 4]), line(2, [10, 4], [16, 4], [16, 10])),
  magic: union(circle(10, 10, 4), line(2, [10, 2], [10, 18]), line(2, [2, 10], [18, 10])),
  soak: box(5, 4, 10, 13, 4),
  reflect: union(line(2, [4, 7], [16, 7], [12, 3]), line(2, [16, 13], [4, 13], [8, 17])),
  cannon: circle(10, 10, 6),
  heal: union(box(8, 3, 4, 14), box(3, 8, 14, 4)),
} as const satisfies Readonly<Record<string, Shape>>;

const STRIPS = {
  font_23400: PALE,
  font_23403: rgb(0xffc0a0),
  font_23404: rgb(0xc8f0a0),
  font_23405: rgb(0xb0d8ff),
};
/** The number stands at another place of each. */
const SPLASHES = {
  melee: { colour: 0xc03a2a, middle: [49, 42] },
  ranged: { colour: 0x4f9a3a, middle: [60, 53] },
  magic: { colour: 0x3f6fc0, middle: [71, 62] },
} as const;

export function hitSplats(): Map<string, Uint8Array> {
  const files = new Map<string, Uint8Array>();
  const add = (name: string, painting: Painting) => files.set(`${name}.png`, png(painting));
  for (const [name, sign] of Object.entries(SIGNS)) {
    add(`icon_${name}`, new Painting(20, 20).fill(grown(sign, 1.2), DARK).fill(sign, PALE));
  }
  for (const [name, { colour, drop }] of Object.entries(BRUSHES)) {
    const { height, cap, tile } = STROKE;
    // Makes up for the drop, so that drop and top add up to 4 for each brush. Red gives 26 - 6 =
    // 20 and a top of 1; yellow gives 30 and a top of 6.
    const canvas = CELL.height - 2 * drop;
    const top = (canvas - height) / 2;
    const stroke = (width: number, shape: Shape) =>
      new Painting(width, canvas)
        .fill(shape, DARK)
        .fill(grown(shape, -1.5), (_, y) => mix(rgb(colour), PALE, 0.35 - (y - top) / 40));
    // The box is four caps wide but the picture only one, so its far end is cut off and the stroke
    // stays open towards the middle piece.
    add(`${name}_left`, stroke(cap, box(0, top, cap * 4, height, 8)));
    // Runs a whole tile past both sides, which keeps the dark ends out of the picture and lets
    // copies join without a seam.
    add(`${name}_mid`, stroke(tile, box(-tile, top, tile * 3, height)));
    add(`${name}_right`, stroke(cap, box(-cap * 3, top, cap * 4, height, 8)));
  }
  for (const [name, colour] of Object.entries(STRIPS)) {
    add(name, digits(name === "font_23400" ? bold : fancy, colour));
  }
  for (const [name, { colour, middle }] of Object.entries(SPLASHES)) {
    add(`crit_${name}`, splash(rgb(colour), middle));
  }
  return files;
}

const CELL = { width: 11, height: 26 };
const BASELINE = 18;

function digits(face: Face, colour: Colour): Painting {
  const strip = new Painting(CELL.width * 10, CELL.height);
  for (let digit = 0; digit < 10; digit++) {
    const x = digit * CELL.width;
    // The shadow goes first, one to the right and one down, so that the digit covers it. Digit 7
    // has its cell at 77 and is written at 78.
    strip.text(face, String(digit), x + 2, BASELINE + 1, DARK);
    strip.text(face, String(digit), x + 1, BASELINE, colour);
  }
  return strip;
}

function splash(colour: Colour, [x, y]: Point): Painting {
  const rays = Array.from({ length: 11 }, (_, ray) => {
    const angle = (ray / 11) * 2 * Math.PI;
    // Eleven is odd, so rays 10 and 0 are both long and stand side by side.
    const reach = ray % 2 === 0 ? 30 : 23;
    return line(7, [x, y], [x + reach * Math.cos(angle), y + reach * Math.sin(angle)]);
  });
  const star = union(circle(x, y, 18), ...rays);
  return new Painting(120, 100).fill(star, DARK).fill(grown(star, -2), colour);
}
