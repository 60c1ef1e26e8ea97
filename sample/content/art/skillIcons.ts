// A sign for each skill, in the order of the client's numbers.
import { mix, type Painting, rgb } from "../../paint/Painting";
import {
  box,
  circle,
  ellipse,
  line,
  type Point,
  polygon,
  union,
  without,
} from "../../paint/shapes";
import { CREAM, crisp, emboss, GOLD, INK, picture } from "./materials";
import { STEEL, STONE, VIOLET, WOOD } from "./signColours";

/**
 * Builds the list of skill signs once, when the module loads. Each sign is a function that paints
 * on an empty square picture of this size, and the list at the end runs them all in the same way.
 * Within a sign the order of calls matters, as later shapes cover earlier ones. Coordinates are
 * absolute, so changing the size would not scale the drawings.
 */
const SIZE = 18;

/**
 * These three are this module's own and differ from those of the same names in signColours, from
 * which only the other colours are imported.
 */
const RED = rgb(0xc9503c);
const GREEN = rgb(0x6fa544);
const BLUE = rgb(0x5b8fc8);

type Draw = (on: Painting) => void;

/** A tool's shaft, from the lower left up. */
const shaft = (on: Painting, to: Point = [13, 5]) =>
  emboss(on, line(2.2, [3.5, 14.5], to), WOOD, 2);

const attack: Draw = (on) => {
  emboss(on, line(2.6, [6, 12], [15, 3]), STEEL, 2);
  emboss(on, line(2, [4, 9], [9, 14]), GOLD, 2);
  emboss(on, line(2, [3, 15], [5, 13]), WOOD, 2);
};
/**
 * The cross comes after the shield so that it lies on top.
 */
const defence: Draw = (on) => {
  emboss(on, polygon([3, 3], [15, 3], [15, 9], [9, 16], [3, 9]), BLUE, 3);
  on.fill(box(8, 4, 2, 10), CREAM).fill(box(4, 7, 10, 2), CREAM);
};
const strength: Draw = (on) => {
  emboss(on, line(2, [5, 13], [13, 5]), STEEL, 2);
  // Each round draws a pair of plates, mirrored about the centre and at right angles to the bar.
  // For 3.6, the lower left plate runs from (1.8, 12.6) to (5.4, 16.2) and its partner from (12.6,
  // 1.8) to (16.2, 5.4).
  for (const at of [3.6, 6.2]) {
    emboss(on, line(2.6, [at - 1.8, 18 - at - 1.8], [at + 1.8, 18 - at + 1.8]), RED, 2);
    emboss(on, line(2.6, [18 - at - 1.8, at - 1.8], [18 - at + 1.8, at + 1.8]), RED, 2);
  }
};
const hitpoints: Draw = (on) => {
  // Joined first, so that the relief runs around the whole heart and not around each of its parts.
  const heart = union(
    circle(6, 6.5, 3.6),
    circle(12, 6.5, 3.6),
    polygon([2.8, 8.2], [15.2, 8.2], [9, 15.8]),
  );
  emboss(on, heart, RED, 4);
};
const ranged: Draw = (on) => {
  // A crescent: the second circle cuts away all but a sliver on the right, 1.7 thick at its
  // middle, where the first reaches 13.2 and the second 11.5.
  emboss(on, without(circle(5, 9, 8.2), circle(3.5, 9, 8)), WOOD, 2);
  on.fill(line(1, [5.5, 1.8], [5.5, 16.2]), CREAM);
  emboss(on, line(1.5, [4, 9], [15, 9]), STEEL, 2);
  emboss(on, polygon([13, 6.4], [16.6, 9], [13, 11.6]), STEEL, 2);
};
const prayer: Draw = (on) => {
  // Eight rays, 45 degrees apart, from 5 to 7 away from the centre. The first goes from (14, 9) to
  // (16, 9), outside the disc of radius 3.8.
  for (let ray = 0; ray < 8; ray++) {
    const angle = (ray * Math.PI) / 4;
    const [dx, dy] = [Math.cos(angle), Math.sin(angle)];
    emboss(on, line(1.6, [9 + dx * 5, 9 + dy * 5], [9 + dx * 7, 9 + dy * 7]), GOLD, 2);
  }
  emboss(on, circle(9, 9, 3.8), rgb(0xfff0b8), 4);
};
const magic: Draw = (on) => {
  emboss(on, polygon([9, 1.5], [14, 12.5], [4, 12.5]), VIOLET, 4);
  // The brim follows the cone and covers its lower edge.
  emboss(on, ellipse(9, 13.5, 7.2, 2.2), VIOLET, 2);
  on.fill(circle(8, 9, 1.2), GOLD).fill(circle(10.5, 6.5, 0.9), GOLD);
};
const cooking: Draw = (on) => {
  emboss(on, union(circle(5.5, 6.5, 3.2), circle(9, 5, 3.4), circle(12.5, 6.5, 3.2)), CREAM, 3);
  emboss(on, box(5, 9, 8, 6, 1), CREAM, 2);
};
const woodcutting: Draw = (on) => {
  shaft(on, [12, 6]);
  emboss(on, polygon([8, 3], [11, 1.5], [16, 6.5], [15, 11.5], [11.5, 8.5]), STEEL, 3);
};
const fletching: Draw = (on) => {
  emboss(on, line(1.8, [5, 13], [14, 4]), WOOD, 2);
  emboss(on, polygon([12, 2.5], [16, 2], [15.5, 6]), STEEL, 2);
  emboss(on, polygon([2, 12.5], [5.5, 9.5], [8.5, 12.5], [5.5, 16]), RED, 3);
};
const fishing: Draw = (on) => {
  // The tail goes first: its tip at 12 disappears under the body, which reaches to 14.
  emboss(on, polygon([12, 9], [16.5, 5], [16.5, 13]), BLUE, 2);
  emboss(on, ellipse(7.8, 9, 6.2, 4.2), BLUE, 4);
  on.fill(circle(4.6, 8, 1), INK);
};
const firemaking: Draw = (on) => {
  emboss(
    on,
    union(ellipse(9, 11, 5.2, 5), polygon([4.4, 9.5], [8, 1.8], [13.6, 9.5])),
    rgb(0xe0702c),
    4,
  );
  // A smaller flame of the same build, kept within the outer one so that a darker border remains.
  on.fill(union(ellipse(9, 12.5, 2.8, 2.8), polygon([6.6, 12], [9, 7], [11.4, 12])), rgb(0xffd860));
};
const crafting: Draw = (on) => {
  emboss(
    on,
    union(box(5, 3, 8, 12, 1), box(3.5, 2.5, 11, 3, 1), box(3.5, 12.5, 11, 3, 1)),
    WOOD,
    2,
  );
  on.fill(box(5.5, 6, 7, 6), rgb(0xd86a4a));
  // Lighter stripes with a gap of one between them, so that the filling looks like wound thread.
  for (const y of [7, 9, 11]) on.fill(box(5.5, y, 7, 1), rgb(0xf0a078));
};
const smithing: Draw = (on) => {
  emboss(
    on,
    polygon(
      [2, 4],
      [16, 4],
      [16, 6.5],
      [11, 9],
      [11, 12],
      [14, 15],
      [4, 15],
      [7, 12],
      [7, 9],
      [2, 6],
    ),
    STONE,
    3,
  );
};
const mining: Draw = (on) => {
  shaft(on, [12, 6]);
  emboss(on, line(2.6, [5, 3.2], [10, 3.8], [14, 7.8], [15, 13]), STEEL, 2);
};
const herbcraft: Draw = (on) => {
  emboss(on, polygon([9, 15.5], [3, 9], [5, 3.5], [9, 8]), GREEN, 3);
  // Shares the edge at x = 9 with the first leaf; the lighter green keeps the two halves apart.
  emboss(on, polygon([9, 15.5], [9, 8], [13, 3.5], [15, 9]), mix(GREEN, CREAM, 0.2), 3);
};
const agility: Draw = (on) => {
  emboss(on, union(box(5, 2, 5, 9, 1), box(5, 8.5, 10.5, 5, 2)), WOOD, 3);
  emboss(on, box(4.5, 13.5, 11.5, 1.5), INK, 1);
  for (const y of [4, 6, 8]) on.fill(box(8, y, 2, 1), CREAM);
};
const thieving: Draw = (on) => {
  const mask = union(ellipse(5.5, 8.5, 4, 3.6), ellipse(12.5, 8.5, 4, 3.6), box(5, 6, 8, 3.5));
  emboss(on, mask, rgb(0x5a4a6a), 3);
  on.fill(ellipse(6, 8.7, 1.7, 1.2), CREAM).fill(ellipse(12, 8.7, 1.7, 1.2), CREAM);
};
/**
 * Also the base of heroicSlayer, so a change here shows in both signs.
 */
const slayer: Draw = (on) => {
  emboss(on, union(ellipse(9, 7.5, 5.8, 5.4), box(6, 10, 6, 5, 1)), CREAM, 3);
  on.fill(circle(6.8, 8, 1.6), INK)
    .fill(circle(11.2, 8, 1.6), INK)
    .fill(box(8.5, 10.5, 1, 1.5), INK);
};
const farming: Draw = (on) => {
  emboss(on, polygon([6.5, 7], [11.5, 7], [9, 16.5]), rgb(0xe88a3a), 3);
  // The three stalks start from one point on the root's upper edge and fan out to the left, the
  // middle and the right.
  for (const x of [5.5, 9, 12.5]) emboss(on, line(2, [9, 7], [x, 2.5]), GREEN, 2);
};
const runeforging: Draw = (on) => {
  emboss(on, polygon([4.5, 3], [13, 2.5], [15.5, 8], [13, 15], [5, 15.5], [2.5, 9]), STONE, 3);
  on.fill(line(1.5, [9, 5], [9, 13]), BLUE).fill(line(1.5, [9, 7], [12, 9], [9, 11]), BLUE);
};
const construction: Draw = (on) => {
  emboss(on, box(4, 8, 10, 7.5), rgb(0xe2cfa2), 2);
  emboss(on, polygon([1.8, 9], [9, 2], [16.2, 9]), RED, 3);
  on.fill(box(7.5, 11, 3, 4.5), WOOD);
};
const hunter: Draw = (on) => {
  for (const [x, y] of [
    [4, 8],
    [7.2, 4.6],
    [10.8, 4.6],
    [14, 8],
  ]) {
    emboss(on, circle(x, y, 1.5), WOOD, 2);
  }
  emboss(on, ellipse(9, 12, 3.8, 3), WOOD, 3);
};
const summoning: Draw = (on) => {
  emboss(
    on,
    union(
      ellipse(9, 10.5, 5.5, 5),
      polygon([3.6, 9], [4, 2.5], [8, 6]),
      polygon([14.4, 9], [14, 2.5], [10, 6]),
    ),
    BLUE,
    3,
  );
  on.fill(circle(6.8, 10, 1.1), GOLD).fill(circle(11.2, 10, 1.1), GOLD);
};
const delving: Draw = (on) => {
  emboss(on, union(circle(9, 8, 6), box(3, 8, 12, 7.5)), STONE, 2);
  on.fill(union(circle(9, 8.5, 3.6), box(5.4, 8.5, 7.2, 7)), INK);
  // Bars centred on 6, 9 and 12, painted last so that they stand in front of the dark opening.
  for (const x of [6, 9, 12]) on.fill(box(x - 0.5, 5, 1, 10), STEEL);
};
const heroicSlayer: Draw = (on) => {
  // The skull must come first, as the crown covers its top down to 5.5.
  slayer(on);
  emboss(
    on,
    polygon([3.5, 5.5], [3.5, 1.5], [6.5, 3.6], [9, 1.2], [11.5, 3.6], [14.5, 1.5], [14.5, 5.5]),
    GOLD,
    2,
  );
};

/**
 * The position is the skill's number, from 0 for attack to 25 for heroicSlayer. Moving or
 * inserting an entry shifts the signs of all that follow.
 */
export const skillIcons: readonly Painting[] = [
  attack,
  defence,
  strength,
  hitpoints,
  ranged,
  prayer,
  magic,
  cooking,
  woodcutting,
  fletching,
  fishing,
  firemaking,
  crafting,
  smithing,
  mining,
  herbcraft,
  agility,
  thieving,
  slayer,
  farming,
  runeforging,
  construction,
  hunter,
  summoning,
  delving,
  heroicSlayer,
].map((draw) => crisp(picture(SIZE, SIZE, draw)));
