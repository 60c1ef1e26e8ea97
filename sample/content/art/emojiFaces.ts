// The faces among the emoji.
import { type Colour, type Painting, rgb } from "../../paint/Painting";
import { box, circle, ellipse, line, type Point, type Shape, without } from "../../paint/shapes";
import { emboss, INK } from "./materials";
import { BLUE, GREEN, RED, SKIN } from "./signColours";

/**
 * Each emoji is kept as drawing steps, not as a finished painting: an entry holds one Draw, or two
 * that take turns. A Draw paints on whatever Painting it is handed, and face wraps one so that the
 * embossed disc goes down before the features. The helpers eyes and mouth both end in ink and so
 * share one colour. Positions are laid out around the disc's centre at 8, 8.
 */
export type Draw = (on: Painting) => void;
/** What is drawn, and what takes turns with it if it moves. */
export type Emoji = readonly [Draw, Draw?];

const YELLOW = rgb(0xf4c542);

const ink = (on: Painting, ...shapes: readonly Shape[]) => {
  for (const shape of shapes) on.fill(shape, INK);
};
const eyes = (on: Painting, height = 2.4) =>
  ink(on, box(5, 5.2, 1.6, height), box(9.4, 5.2, 1.6, height));
const mouth = (on: Painting, ...points: readonly Point[]) => ink(on, line(1.3, ...points));
/**
 * Y grows downwards, so the middle points at 11 lie below the corners at 9.4 and the ends turn up.
 */
const SMILE: readonly Point[] = [
  [4.8, 9.4],
  [6.4, 11],
  [9.6, 11],
  [11.2, 9.4],
];
const FROWN: readonly Point[] = [
  [5, 11.2],
  [6.6, 9.8],
  [9.4, 9.8],
  [11, 11.2],
];

/**
 * Paints nothing itself but returns a Draw that does. The disc has to come first, or it would
 * cover the features.
 */
const face =
  (draw: Draw, colour: Colour = YELLOW): Draw =>
  (on) => {
    emboss(on, circle(8, 8, 6.6), colour, 4);
    draw(on);
  };

export const faces: Readonly<Record<string, Emoji>> = {
  sad: [
    face((on) => {
      eyes(on);
      mouth(on, ...FROWN);
    }),
  ],
  noob: [
    face((on) => {
      eyes(on, 1.6);
      mouth(on, [5, 10], [11, 10]);
    }, GREEN),
  ],
  smile: [
    face((on) => {
      eyes(on);
      mouth(on, ...SMILE);
    }),
  ],
  laugh: [
    face((on) => {
      mouth(on, [4.6, 6.8], [5.8, 5.4], [7, 6.8]);
      mouth(on, [9, 6.8], [10.2, 5.4], [11.4, 6.8]);
      // Cutting away what lies above y 9 leaves the lower half of the ellipse, an open mouth with
      // a flat upper edge.
      on.fill(without(ellipse(8, 9, 3.4, 3.6), box(0, 0, 16, 9)), INK);
    }),
  ],
  face_cry: [
    face((on) => {
      eyes(on);
      mouth(on, ...FROWN);
      on.fill(ellipse(5.4, 10, 1, 1.8), BLUE);
    }),
    face((on) => {
      eyes(on);
      mouth(on, ...FROWN);
      on.fill(ellipse(5.4, 12, 1, 1.8), BLUE);
    }),
  ],
  face_angry: [
    face((on) => {
      eyes(on);
      mouth(on, [4, 4], [7, 5.2]);
      mouth(on, [12, 4], [9, 5.2]);
      mouth(on, ...FROWN);
    }, RED),
  ],
  face_wink: [
    face((on) => {
      eyes(on);
      mouth(on, ...SMILE);
    }),
    face((on) => {
      // The left eye repeats the numbers that eyes uses, so it holds still while the right one
      // narrows to a bar.
      ink(on, box(5, 5.2, 1.6, 2.4), box(9, 6.4, 2.6, 1));
      mouth(on, ...SMILE);
    }),
  ],
  face_cool: [
    face((on) => {
      ink(on, box(3.4, 5, 4, 2.8, 1), box(8.6, 5, 4, 2.8, 1), box(3, 5, 10, 1));
      mouth(on, ...SMILE);
    }),
  ],
  face_think: [
    face((on) => {
      eyes(on);
      mouth(on, [6, 10.4], [10, 9.6]);
      emboss(on, line(1.8, [5, 14], [8, 12.6]), SKIN, 2);
    }),
  ],
  face_sleep: [
    face((on) => {
      mouth(on, [4.6, 7], [7, 7]);
      mouth(on, [9, 7], [11.4, 7]);
      on.fill(circle(8, 10.6, 1.3), INK);
    }),
    face((on) => {
      mouth(on, [4.6, 7], [7, 7]);
      mouth(on, [9, 7], [11.4, 7]);
      on.fill(circle(8, 10.6, 2), INK);
    }),
  ],
};
