// What the minimap shows: things seen from above, four pixels to a tile, and signs for places of use.
import { type Colour, type Painting, rgb } from "../../paint/Painting";
import { box, circle, grown, polygon, type Shape, union } from "../../paint/shapes";
import { CREAM, crisp, emboss, GOLD, INK, picture, shade } from "./materials";
import { skillIcons } from "./skillIcons";

/** By the numbers that things have for them. */
export const MAP_PICTURE = {
  tree: 1,
  fir: 2,
  bush: 3,
  stone: 4,
  well: 5,
  stall: 6,
  crate: 7,
} as const;
/**
 * These numbers are counted apart from MAP_PICTURE: 1 is a bank here and a tree there, so the two
 * maps must not be merged.
 */
export const MAP_SIGN = { bank: 1, shop: 2, altar: 3 } as const;

const seen = (size: number, shape: Shape, colour: Colour): Painting =>
  crisp(
    picture(size, size, (on) => {
      // The whole shape is filled in a shade 45 percent of the way to INK, then the colour goes on
      // 0.9 further in. What stays visible of the first fill is an outline about one pixel wide.
      on.fill(shape, shade(colour, -0.45)).fill(grown(shape, -0.9), colour);
    }),
  );

/** Trees, rocks and the like. */
export const mapPictures = (): ReadonlyMap<number, Painting> =>
  new Map([
    [MAP_PICTURE.tree, seen(7, circle(3.5, 3.5, 3.3), rgb(0x3f7a2c))],
    [MAP_PICTURE.fir, seen(6, circle(3, 3, 2.8), rgb(0x2f5f3c))],
    [MAP_PICTURE.bush, seen(4, circle(2, 2, 1.9), rgb(0x5a8a3c))],
    [MAP_PICTURE.stone, seen(5, circle(2.5, 2.5, 2.2), rgb(0xa8a298))],
    [MAP_PICTURE.well, seen(7, circle(3.5, 3.5, 3.3), rgb(0x4f8fd6))],
    [MAP_PICTURE.stall, seen(6, box(0, 0.5, 6, 5), rgb(0xc9503c))],
    [MAP_PICTURE.crate, seen(4, box(0.2, 0.2, 3.6, 3.6), rgb(0x9a7148))],
  ]);

/**
 * The sign is drawn before crisp runs, so its soft edges are made hard together with the plate's.
 */
const plate = (draw: (on: Painting) => void): Painting =>
  crisp(
    picture(15, 15, (on) => {
      // Leaves a dark rim one pixel wide.
      on.fill(circle(7.5, 7.5, 7.4), INK).fill(circle(7.5, 7.5, 6.4), CREAM);
      draw(on);
    }),
  );

export const mapSigns = (): ReadonlyMap<number, Painting> =>
  new Map([
    [MAP_SIGN.bank, plate((on) => emboss(on, circle(7.5, 7.5, 3.4), GOLD, 3))],
    [
      MAP_SIGN.shop,
      plate((on) => {
        // The neck reaches down to y 7 and the round body up to 5.8. Joined into one shape, they
        // get a single outline with no line between them.
        const bag = union(circle(7.5, 8.8, 3), polygon([5.5, 4], [9.5, 4], [8.5, 7], [6.5, 7]));
        emboss(on, bag, rgb(0xa5683c), 3);
      }),
    ],
    [
      MAP_SIGN.altar,
      plate((on) => on.draw(skillIcons[5].cut({ x: 3, y: 3, width: 12, height: 12 }), 2, 2)),
    ],
  ]);
