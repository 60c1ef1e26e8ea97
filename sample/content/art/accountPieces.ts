// What the client finds in the cache for the saved accounts on its login screen.
import { Painting, rgb } from "../../paint/Painting";
import { box, grown, line } from "../../paint/shapes";

const NAME_PLATE = 601;
const FORGET = 609;
const FORGET_HOVERED = 610;

export const accountPieces = (): [number, Painting][] => [
  [NAME_PLATE, namePlate()],
  [FORGET, cross(false)],
  [FORGET_HOVERED, cross(true)],
];

function namePlate(): Painting {
  const shape = box(0, 0, 116, 22, 6);
  // The second fill is one pixel smaller all round, so the faint colour of the first stays visible
  // as a border.
  return new Painting(116, 22)
    .fill(shape, rgb(0x8f7f94, 0.3))
    .fill(grown(shape, -1), rgb(0x2f2738));
}

function cross(hovered: boolean): Painting {
  const shape = box(0, 0, 14, 14, 3);
  const on = new Painting(14, 14).fill(shape, rgb(0x8f7f94, 0.5));
  // Hovering changes the plate and the strokes, while the border keeps its colour.
  on.fill(grown(shape, -1), rgb(hovered ? 0xa8463a : 0x2f2738));
  const colour = rgb(hovered ? 0xffffff : 0xc39e5f);
  // Both strokes cross at 7, 7, the middle of the 14 by 14 plate.
  return on.fill(line(1.8, [4, 4], [10, 10]), colour).fill(line(1.8, [10, 4], [4, 10]), colour);
}
