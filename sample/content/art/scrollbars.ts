// Scrollbars: a trough, a grip put together from pieces, and arrows at both ends. The client has them in
// wood for windows, in pale wood for a newer one, and in stone for what lies over the view.
import { type Colour, downwards, type Painting, rgb } from "../../paint/Painting";
import { box, polygon } from "../../paint/shapes";
import { areaOf, CREAM, INK, inset, picture, raised, rim, shade } from "./materials";

const WIDTH = 16;
const PIECE = 5;
const MATERIALS = [rgb(0x84603f), rgb(0x9a7a4c), rgb(0x8d8579)];

/** What the client draws of a grip: its lower end, the trough behind it, its upper end, its middle. */
const PIECES = { foot: 0, trough: 1, head: 2 } as const;
export const PIECE_COUNT = 12;
export const ARROW_COUNT = 6;

export const scrollPiece = (at: number): Painting =>
  picture(WIDTH, PIECE, (on) => {
    const colour = MATERIALS[at >> 2];
    const piece = at % 4;
    on.fill(box(0, 0, WIDTH, PIECE), INK).fill(box(1, 0, WIDTH - 2, PIECE), rgb(0x2c211b));
    if (piece === PIECES.trough) return;
    on.fill(box(1, 0, 14, PIECE), INK).fill(box(2, 0, 12, PIECE), colour);
    on.fill(box(2, 0, 1, PIECE), shade(colour, 0.35)).fill(
      box(13, 0, 1, PIECE),
      shade(colour, -0.4),
    );
    if (piece === PIECES.foot) {
      on.fill(box(2, 3, 12, 1), shade(colour, -0.4)).fill(box(1, 4, 14, 1), INK);
    }
    if (piece === PIECES.head) {
      on.fill(box(1, 0, 14, 1), INK).fill(box(2, 1, 12, 1), shade(colour, 0.35));
    }
  });

/** Up and down, for each material. */
export const scrollArrow = (at: number): Painting =>
  picture(WIDTH, WIDTH, (on) => {
    const colour: Colour = MATERIALS[at >> 1];
    const all = areaOf(WIDTH, WIDTH);
    on.fill(
      box(0, 0, WIDTH, WIDTH),
      downwards(0, shade(colour, 0.08), WIDTH, shade(colour, -0.25)),
    );
    rim(on, all, INK);
    raised(on, inset(all, 1));
    const [tip, foot] = at % 2 === 0 ? [5, 10] : [11, 6];
    const arrow = (dy: number) => polygon([8, tip + dy], [12.5, foot + dy], [3.5, foot + dy]);
    on.fill(arrow(1), INK).fill(arrow(0), CREAM);
  });
