// A circle of standing stones in the western woods.
import { circle } from "../../paint/shapes";
import { FLOOR } from "./floors";
import { put } from "./layout";
import type { Place } from "./Place";

const [X, Y] = [39, 113];
const STONES = 9;

export const stoneCircle: Place = {
  levels: [{ shape: circle(X + 0.5, Y + 0.5, 6), height: 22, slope: 6 }],
  floors: [{ shape: circle(X + 0.5, Y + 0.5, 1.9), floor: FLOOR.flagstones }],
  tended: [circle(X + 0.5, Y + 0.5, 7.5)],
  things: [
    put("altarMat", X, Y),
    ...Array.from({ length: STONES }, (_, at) => {
      // The road comes in between two of them.
      const angle = (at / STONES) * 2 * Math.PI - 0.44;
      const [x, y] = [X + Math.round(5 * Math.cos(angle)), Y + Math.round(5 * Math.sin(angle))];
      return put("standingStone", x, y, at % 4);
    }),
  ],
};
