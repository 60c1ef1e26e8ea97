// What belongs to the choirs: what spans the chairs until somebody sits down, and what lives in their
// register.
import { type Painting, rgb } from "../../paint/Painting";
import { circle, ellipse, line, union } from "../../paint/shapes";
import { crisp, emboss, INK, picture } from "./materials";

const THREAD = rgb(0x9a93a4);
const SHELL = rgb(0x9c3b30);

/** Hangs in a corner: threads from there, and others across them. */
export const cobweb: Painting = crisp(
  picture(48, 48, (on) => {
    const ends = [
      [46, 1],
      [44, 20],
      [36, 36],
      [20, 44],
      [1, 46],
    ] as const;
    for (const end of ends) on.fill(line(1, [0.5, 0.5], end), THREAD);
    for (const reach of [0.25, 0.45, 0.66, 0.88]) {
      ends.slice(1).forEach(([x, y], at) => {
        const [fromX, fromY] = ends[at];
        on.fill(line(1, [fromX * reach, fromY * reach], [x * reach, y * reach]), THREAD);
      });
    }
  }),
);

/** A beetle, seen from above. */
export const beetle: Painting = crisp(
  picture(26, 30, (on) => {
    const legs = [11, 16, 21].flatMap((y) => [
      line(1.6, [13, y], [2.5, y + (y - 15) * 0.5]),
      line(1.6, [13, y], [23.5, y + (y - 15) * 0.5]),
    ]);
    on.fill(union(...legs, line(1.4, [11, 6], [7, 1]), line(1.4, [15, 6], [19, 1])), INK);
    emboss(on, circle(13, 7.5, 3.6), INK, 3);
    emboss(on, ellipse(13, 17, 7.2, 9), SHELL, 6);
    on.fill(line(1.2, [13, 9], [13, 26]), INK);
    for (const [x, y] of [
      [9.5, 14],
      [16.5, 14],
      [10, 20],
      [16, 20],
    ]) {
      on.fill(circle(x, y, 1.3), INK);
    }
  }),
);
