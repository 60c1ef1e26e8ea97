// What the client shows over the view while the player explores a dungeon.
import { type Painting, rgb } from "../../paint/Painting";
import { box, circle, type Shape, union } from "../../paint/shapes";
import { dungeonMapPieces } from "./dungeonMap";
import { BRONZE, CREAM, crisp, INK, OLD_BRONZE, picture } from "./materials";

const ICON = 12;
const EDGE = 10;
const BACKING = rgb(0x2a2230);

const skull = picture(ICON, ICON, (on) => {
  const head = union(circle(6, 5, 4.5), box(3.5, 7, 5, 4, 1));
  on.fill(head, CREAM)
    .fill(circle(4.2, 5.5, 1.3), INK)
    .fill(circle(7.8, 5.5, 1.3), INK);
  on.fill(box(5.5, 9, 1, 2), INK);
});

/** A dark line, a bright one and a dark one, of which each is told where it lies. */
const piece = (line: (depth: number) => Shape): Painting =>
  picture(EDGE, EDGE, (on) => {
    on.fill(line(0), INK).fill(line(1), BRONZE).fill(line(2), OLD_BRONZE);
  });
const top = (depth: number): Shape => box(0, depth, EDGE, 1);
const right = (depth: number): Shape => box(EDGE - 1 - depth, 0, 1, EDGE);
const topRight = (depth: number): Shape =>
  union(box(0, depth, EDGE - depth, 1), box(EDGE - 1 - depth, depth, 1, EDGE - depth));

/** The client turns the pieces of the keys' box for its other sides. */
export const dungeonPieces: ReadonlyMap<number, Painting> = new Map([
  ...dungeonMapPieces,
  [2866, crisp(skull)],
  [5471, picture(EDGE, EDGE, (on) => void on.fill(box(0, 0, EDGE, EDGE), BACKING))],
  [5474, piece(top)],
  [5475, piece(topRight)],
  [5476, piece(right)],
]);
