// The windmill on its hill, and the fields below.
import { box, circle } from "../../paint/shapes";
import { FLOOR } from "./floors";
import { enclose, put, SIDE } from "./layout";
import type { Area, Place } from "./Place";

/**
 * Levels a hilltop for the windmill and a lower terrace for the field, then fences the field. The
 * railing stands on the field's outermost tiles, so the earth is drawn in by one: 10 by 7 tiles
 * within a fence of 12 by 9.
 */
const field: Area = { x: 64, y: 99, width: 12, depth: 9 };

export const mill: Place = {
  levels: [
    { shape: circle(73, 86, 3), height: 30, slope: 9 },
    { shape: box(63, 98, 14, 11), height: 15, slope: 5 },
  ],
  paved: [
    {
      area: { x: field.x + 1, y: field.y + 1, width: field.width - 2, depth: field.depth - 2 },
      floor: FLOOR.field,
    },
  ],
  tended: [box(62, 97, 16, 13), circle(73, 86, 7)],
  things: [
    put("windmill", 72, 85),
    ...enclose(field, "railing", (side, at) =>
      side === SIDE.south && (at === 5 || at === 6) ? "gap" : undefined,
    ),
    put("crate", 75, 87),
    put("barrel", 70, 85),
  ],
};
