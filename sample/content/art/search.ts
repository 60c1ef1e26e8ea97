// What the client shows beside a search for items: a glass until it has found something, and a cross.
import { Painting, rgb } from "../../paint/Painting";
import { circle, line, without } from "../../paint/shapes";

const BRASS = rgb(0x8a6a34);
const WOOD = rgb(0x5b3a20);

export const searchPieces = (): [number, Painting][] => [
  [678, glass()],
  [679, cross()],
];

const glass = (): Painting =>
  new Painting(40, 40)
    .fill(line(6, [25, 25], [35, 35]), WOOD)
    .fill(circle(16, 16, 12), rgb(0xdfe9ea, 0.6))
    .fill(without(circle(16, 16, 14), circle(16, 16, 11)), BRASS);

const cross = (): Painting =>
  new Painting(13, 13)
    .fill(line(2.4, [3, 3], [10, 10]), WOOD)
    .fill(line(2.4, [10, 3], [3, 10]), WOOD);
