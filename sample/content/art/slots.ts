// Places for things that are worn: a plate, and what shows upon it while it is empty.
import { mix, type Painting, rgb } from "../../paint/Painting";
import {
  box,
  circle,
  ellipse,
  grown,
  line,
  polygon,
  type Shape,
  union,
  without,
} from "../../paint/shapes";
import type { WornSlot } from "../interfaces/goods/wornSlots";
import {
  areaOf,
  BRONZE,
  crisp,
  fillArea,
  INK,
  inset,
  leather,
  OLD_BRONZE,
  picture,
  rim,
  sunk,
} from "./materials";

/**
 * Draws the plate for a worn thing and eleven dark figures for the places that are empty. Each
 * figure is a shape laid out on a square of 32, which silhouette paints in a shadow colour with an
 * ink outline. Everything is painted once while the module loads, so the shapes, the colour and
 * silhouette have to stay above emptySlots.
 */
const SLOT = 32;

export const slotPlate: Painting = picture(SLOT + 4, SLOT + 4, (on) => {
  const all = areaOf(SLOT + 4, SLOT + 4);
  fillArea(on, all, INK);
  rim(on, inset(all, 1), BRONZE, OLD_BRONZE);
  // Taking 2 from each side of 36 leaves 32, so the leather is just as large as a silhouette.
  fillArea(on, inset(all, 2), (x, y) => mix(leather(x, y), INK, 0.4));
  sunk(on, inset(all, 2));
});

/**
 * The Record type makes the compiler ask for a shape for each WornSlot; a new slot needs an entry
 * here and in emptySlots.
 */
const SILHOUETTES: Readonly<Record<WornSlot, Shape>> = {
  head: union(circle(16, 15, 8), box(8, 15, 16, 8, 1)),
  cape: polygon([12, 6], [20, 6], [25, 25], [16, 22], [7, 25]),
  neck: union(without(ellipse(16, 11, 7, 8), ellipse(16, 10, 5, 6)), circle(16, 21, 4)),
  weapon: union(line(3, [10, 22], [24, 8]), line(2.4, [9, 17], [15, 23])),
  body: polygon(
    [10, 7],
    [14, 9],
    [18, 9],
    [22, 7],
    [27, 12],
    [23, 15],
    [23, 25],
    [9, 25],
    [9, 15],
    [5, 12],
  ),
  shield: polygon([8, 7], [24, 7], [24, 16], [16, 26], [8, 16]),
  legs: polygon([10, 6], [22, 6], [23, 26], [18, 26], [16, 13], [14, 26], [9, 26]),
  hands: union(
    box(10, 14, 12, 11, 3),
    line(3, [11.5, 15], [11.5, 8]),
    line(3, [16, 14], [16, 6.5]),
    line(3, [20.5, 15], [20.5, 8]),
  ),
  feet: union(box(10, 7, 7, 14, 1), box(10, 17, 14, 7, 3)),
  ring: union(without(circle(16, 18, 7), circle(16, 18, 4.6)), circle(16, 9.5, 3)),
  ammunition: union(
    line(2, [9, 23], [22, 10]),
    polygon([19, 7], [25, 7], [25, 13]),
    polygon([6, 20], [12, 26], [7, 26]),
  ),
};

const shadow = rgb(0x5c4c54);

/**
 * The ink goes on first, one unit larger all round, and the figure then covers its middle, so only
 * an outline remains. In the other order the ink would hide the figure.
 */
const silhouette = (shape: Shape): Painting =>
  crisp(picture(SLOT, SLOT, (on) => on.fill(grown(shape, 1), INK).fill(shape, shadow)));

export const emptySlots: Readonly<Record<WornSlot, Painting>> = {
  head: silhouette(SILHOUETTES.head),
  cape: silhouette(SILHOUETTES.cape),
  neck: silhouette(SILHOUETTES.neck),
  weapon: silhouette(SILHOUETTES.weapon),
  body: silhouette(SILHOUETTES.body),
  shield: silhouette(SILHOUETTES.shield),
  legs: silhouette(SILHOUETTES.legs),
  hands: silhouette(SILHOUETTES.hands),
  feet: silhouette(SILHOUETTES.feet),
  ring: silhouette(SILHOUETTES.ring),
  ammunition: silhouette(SILHOUETTES.ammunition),
};
