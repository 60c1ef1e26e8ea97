// The game's name in drawn letters: strokes with small feet, in gold.
import { type Colour, downwards, type Painting, rgb } from "../../paint/Painting";
import { grown, line, type Point, type Shape, shifted, union } from "../../paint/shapes";

/**
 * A letter is several strokes, and each stroke is one run of joined points. Points are measured in
 * letter heights, with y growing downwards, so 0 is the top of a letter and 1 its foot.
 */
type Strokes = readonly (readonly Point[])[];

/** Points on an ellipse, between two angles in degrees; 0 is to the right and 90 is down. */
const arc = (x: number, y: number, rx: number, ry: number, from: number, to: number): Point[] =>
  Array.from({ length: 13 }, (_, step) => {
    // Thirteen points make twelve equal steps. When `to` is smaller than `from`, the curve runs
    // the other way round, as in the upper half of the S. For the R, -90 to 90 passes 0 degrees at
    // step 6, which is the bow's rightmost point.
    const angle = ((from + ((to - from) * step) / 12) * Math.PI) / 180;
    return [x + rx * Math.cos(angle), y + ry * Math.sin(angle)];
  });

/**
 * A short level stroke, 0.18 wide, with its middle at the given point.
 */
const foot = (x: number, y: number): Point[] => [
  [x - 0.09, y],
  [x + 0.09, y],
];

/** Letters in a box one unit high. */
const LETTERS: Readonly<Record<string, { readonly width: number; readonly strokes: Strokes }>> = {
  V: {
    width: 0.86,
    strokes: [
      [
        [0.04, 0],
        [0.43, 1],
        [0.82, 0],
      ],
      foot(0.04, 0),
      foot(0.82, 0),
    ],
  },
  E: {
    width: 0.6,
    strokes: [
      [
        [0.08, 0],
        [0.08, 1],
      ],
      [
        [-0.01, 0],
        [0.56, 0],
        [0.56, 0.1],
      ],
      [
        [0.08, 0.48],
        [0.44, 0.48],
      ],
      [
        [-0.01, 1],
        [0.6, 1],
        [0.6, 0.89],
      ],
    ],
  },
  S: {
    width: 0.6,
    strokes: [[...arc(0.3, 0.25, 0.26, 0.25, -25, -270), ...arc(0.3, 0.74, 0.3, 0.26, -90, 160)]],
  },
  T: {
    width: 0.8,
    strokes: [
      [
        [0, 0.1],
        [0, 0],
        [0.8, 0],
        [0.8, 0.1],
      ],
      [
        [0.4, 0],
        [0.4, 1],
      ],
      foot(0.4, 1),
    ],
  },
  R: {
    width: 0.7,
    strokes: [
      [
        [0.08, 0],
        [0.08, 1],
      ],
      [[-0.01, 0], [0.3, 0], ...arc(0.32, 0.26, 0.28, 0.26, -90, 90), [0.08, 0.52]],
      [
        [0.32, 0.52],
        [0.66, 1],
        [0.74, 1],
      ],
      foot(0.08, 1),
    ],
  },
  L: {
    width: 0.58,
    strokes: [
      [
        [0.08, 0],
        [0.08, 1],
      ],
      [
        [-0.01, 1],
        [0.56, 1],
        [0.56, 0.87],
      ],
      foot(0.08, 0),
    ],
  },
};

/**
 * Counted in letter heights, like the widths, so it grows with the text.
 */
const GAP = 0.3;

/**
 * The shape starts at the origin, and the caller moves it into place. The width counts the letter
 * boxes and the gaps between them, not the thickness of strokes that reach past a box.
 */
function lettering(text: string, height: number): { shape: Shape; width: number } {
  const shapes: Shape[] = [];
  let pen = 0;
  for (const character of text) {
    // Only letters that have an entry above can be written. For another character the lookup gives
    // undefined and taking it apart throws, so a new text may need new letters first.
    const { width, strokes } = LETTERS[character];
    // The pen stays in letter heights; scaling to pixels happens here alone.
    const scaled = strokes.map((points) =>
      line(height * 0.13, ...points.map(([x, y]): Point => [(pen + x) * height, y * height])),
    );
    shapes.push(union(...scaled));
    pen += width + GAP;
  }
  // Each letter added a gap, so the one after the last letter comes off again. VESTREL has 4.74 of
  // letters and six gaps of 0.3, which makes 6.54, or about 366 pixels at a height of 56.
  return { shape: union(...shapes), width: (pen - GAP) * height };
}

/** The name in the middle of a painting, with a shadow. */
export function drawName(on: Painting, top: number, height: number): void {
  const { shape, width } = lettering("VESTREL", height);
  // On the logo, 440 wide, about 37 pixels stay free on either side.
  const placed = shifted(shape, (on.width - width) / 2, top);
  const edge: Colour = rgb(0x2a1c1c);
  // Shadow, dark edge and gold go on in this order, because each must lie over the one before.
  on.fill(shifted(placed, 0, height * 0.06), rgb(0x1a1420, 0.55), height * 0.16);
  // The lower limit keeps the edge visible on small lettering: a height of 29 would give only
  // 1.015, so 1.2 is used, while 56 gives 1.96.
  on.fill(grown(placed, Math.max(height * 0.035, 1.2)), edge);
  on.fill(placed, downwards(top, rgb(0xfff0c2), top + height, rgb(0xe09a45)));
}
