// A letter for the player over the 3D view, and the frame in which it opens.
import { type Painting, rgb } from "../../paint/Painting";
import { box, circle, line, polygon } from "../../paint/shapes";
import {
  areaOf,
  BRONZE,
  CREAM,
  crisp,
  emboss,
  fillArea,
  GOLD,
  INK,
  leather,
  OLD_BRONZE,
  picture,
  rim,
} from "./materials";

/** A letter that waits for the player: the pointer opens it. */
const letter = () =>
  crisp(
    picture(120, 106, (on) => {
      emboss(on, box(42, 10, 36, 25, 1), CREAM, 4);
      on.fill(line(1.4, [43, 12], [60, 25], [77, 12]), rgb(0xa98d62));
      emboss(on, circle(60, 24, 4.5), rgb(0xb5382c), 3);
      emboss(on, polygon([54, 40], [66, 40], [60, 47]), GOLD, 3);
    }),
  );

const PIECE = 16;
/** The letter's frame, in pieces from the upper left clockwise; the upper corners are two pieces high. */
function letterFrame(): Painting[] {
  const [width, height] = [3 * PIECE, 4 * PIECE];
  const whole = picture(width, height, (on) => {
    const all = areaOf(width, height);
    fillArea(on, all, leather);
    [INK, BRONZE, OLD_BRONZE, INK].forEach((colour, edge) => {
      const inner = { x: edge, y: edge, width: width - 2 * edge, height: height - 2 * edge };
      rim(on, inner, colour);
    });
  });
  const [right, bottom] = [width - PIECE, height - PIECE];
  const piece = (x: number, y: number, rows = 1) =>
    whole.cut({ x, y, width: PIECE, height: rows * PIECE });
  return [
    piece(0, 0, 2),
    piece(PIECE, 0),
    piece(right, 0, 2),
    piece(right, 2 * PIECE),
    piece(right, bottom),
    piece(PIECE, bottom),
    piece(0, bottom),
    piece(0, 2 * PIECE),
  ];
}

const LETTER = 648;
const FIRST_FRAME_PIECE = 622;

/** By their numbers in the sprite store. */
export const letterArt = (): [number, Painting][] => [
  [LETTER, letter()],
  ...letterFrame().map((piece, at): [number, Painting] => [FIRST_FRAME_PIECE + at, piece]),
];
