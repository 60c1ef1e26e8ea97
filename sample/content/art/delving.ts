// What the windows about the floors below the inn are painted with.
import { type Colour, mix, type Painting, rgb } from "../../paint/Painting";
import { box, circle, ellipse, grown, line, polygon, union, without } from "../../paint/shapes";
import { fancy } from "../fonts/fancy";
import { small } from "../fonts/small";
import { noise } from "../land/noise";
import { sheet } from "./chat";
import {
  type Area,
  areaOf,
  BRONZE,
  CREAM,
  crisp,
  emboss,
  fillArea,
  GOLD,
  INK,
  inset,
  leather,
  OLD_BRONZE,
  picture,
  rim,
  sunk,
  walnut,
} from "./materials";
import { hollow, windowBack } from "./windows";

const TITLE_LINE = 19;

/** A window with its title, and sheets of parchment let into it. */
export const delvingBack = (
  width: number,
  height: number,
  title: string,
  sheets: readonly Area[],
): Painting =>
  picture(width, height, (on) => {
    on.draw(windowBack(width, height), 0, 0);
    on.centredText(fancy, title, width / 2 + 1, TITLE_LINE + 1, INK);
    on.centredText(fancy, title, width / 2, TITLE_LINE, GOLD);
    for (const area of sheets) {
      sheet(on, area);
      rim(on, inset(area, -1), INK);
      rim(on, inset(area, -2), OLD_BRONZE, BRONZE);
    }
  });

export const veil = (width: number, height: number): Painting =>
  picture(width, height, (on) => {
    fillArea(on, areaOf(width, height), (x, y) => mix(leather(x, y), INK, 0.5));
  });

const RED_INK = rgb(0x7a2f1c);

/** A line of ink that thins out at its ends. */
export const flourish = (width: number): Painting =>
  crisp(
    picture(width, 7, (on) => {
      const middle = width / 2;
      on.fill(box(4, 3, width - 8, 1), RED_INK);
      on.fill(polygon([middle - 5, 3.5], [middle, 0.5], [middle + 5, 3.5], [middle, 6.5]), RED_INK);
    }),
  );

/** Glows around a part of the page that is being worked out. */
export const halo = (width: number, height: number): Painting =>
  picture(width, height, (on) => {
    [GOLD, rgb(0xd89a3c), rgb(0xa8642c)].forEach((colour, at) => {
      rim(on, inset(areaOf(width, height), at), colour);
    });
  });

/** A board for the number that matters; a darker one has bright letters, too. */
export const scoreBoard = (width: number, height: number, isDark = false): Painting =>
  picture(width, height, (on) => {
    const all = areaOf(width, height);
    fillArea(on, all, (x, y) => mix(walnut("across")(x, y), rgb(0xe9d9b0), isDark ? 0.3 : 0.62));
    rim(on, all, rgb(0x5a3a22));
    sunk(on, inset(all, 1));
  });

export const trough = (width: number, height: number): Painting => hollow(width, height);

/** As many rooms as there are to a floor of this size. */
export const rooms = (columns: number): Painting =>
  crisp(
    picture(25, 25, (on) => {
      const size = 5;
      const from = (25 - columns * (size + 2) + 2) / 2;
      for (let at = 0; at < columns * columns; at++) {
        const [x, y] = [from + (at % columns) * 7, from + Math.floor(at / columns) * 7];
        emboss(on, box(x, y, size, size), rgb(0xa8642c), 2);
      }
    }),
  );

/** Not for so few. */
export const barred: Painting = crisp(
  picture(25, 25, (on) => {
    emboss(on, union(line(2.6, [5, 5], [20, 20]), line(2.6, [20, 5], [5, 20])), rgb(0xb0382c), 2);
  }),
);

export const member: Painting = crisp(
  picture(11, 13, (on) => {
    emboss(on, union(circle(5.5, 4, 2.6), ellipse(5.5, 10.5, 3.8, 3)), rgb(0x5a6a8a), 3);
  }),
);

export const flame: Painting = crisp(
  picture(11, 13, (on) => {
    emboss(on, union(circle(5.5, 8, 3.6), polygon([6.5, 1], [8.8, 6.4], [2.4, 7])), rgb(0xe89a34));
    on.fill(circle(5.5, 9, 1.6), rgb(0xffe9a0));
  }),
);

const cheese = (isBitten: boolean): Painting =>
  crisp(
    picture(16, 14, (on) => {
      const wedge = polygon([1.5, 9], [13.5, 2.5], [14.5, 8], [14.5, 12], [1.5, 12]);
      emboss(on, isBitten ? without(wedge, circle(13, 5, 4)) : wedge, rgb(0xe6b64a), 3);
      on.fill(circle(6, 9.6, 1), rgb(0x9a6a24)).fill(circle(10.4, 8, 1.2), rgb(0x9a6a24));
    }),
  );
/** What tokens look like, and what the hen makes of one. */
export const tokens = [cheese(false), cheese(true)] as const;

export const lock: Painting = crisp(
  picture(15, 17, (on) => {
    on.fill(grown(without(circle(7.5, 6, 4.6), circle(7.5, 6, 2.6)), 0.8), INK);
    on.fill(without(circle(7.5, 6, 4.6), circle(7.5, 6, 2.6)), rgb(0x9aa0a4));
    emboss(on, box(2, 7, 11, 8, 1), rgb(0xc9402c), 3);
    on.fill(box(7, 9, 1, 4), INK);
  }),
);

// ── All floors, one below the other ──

export const SHAFT = { width: 236, firstFloor: 61, floor: 10, floors: 60 } as const;
const BOTTOM = 6;
export const SHAFT_HEIGHT = SHAFT.firstFloor + SHAFT.floors * SHAFT.floor + BOTTOM;

/** From which floor on the rock looks so, as the client names it. */
const STRATA: readonly (readonly [from: number, rock: number, floor: number])[] = [
  [1, 0x5a7484, 0xa8c8d4],
  [12, 0x4e4a44, 0x8d8579],
  [18, 0x5c4030, 0xa8764c],
  [30, 0x46423c, 0x857c70],
  [36, 0x3c2a44, 0x8a5a96],
  [48, 0x4a2420, 0xb0503c],
];

const stratum = (floor: number) => STRATA.findLast(([from]) => floor >= from) ?? STRATA[0];

/** The inn stands on top, and the floors go down from its cellar. */
export const shaft: Painting = picture(SHAFT.width, SHAFT_HEIGHT, (on) => {
  const { width, firstFloor, floor: step } = SHAFT;
  const night: Colour = rgb(0x1c2438);
  fillArea(on, areaOf(width, firstFloor), (_, y) => mix(night, rgb(0x6a5a78), y / firstFloor));
  for (let star = 0; star < 18; star++) {
    on.fill(box((star * 53) % width, (star * 17) % 34, 1, 1), CREAM);
  }
  on.fill(box(0, 50, width, firstFloor - 50), rgb(0x4a5a30));
  on.fill(box(0, 53, width, firstFloor - 53), rgb(0x4a3524));
  // The inn, its windows lit.
  on.fill(box(88, 28, 60, 24), INK).fill(box(89, 29, 58, 22), rgb(0xc9a878));
  on.fill(polygon([82, 30], [96, 12], [140, 12], [154, 30]), INK);
  on.fill(polygon([85, 29], [97, 14], [139, 14], [151, 29]), rgb(0x9c4a33));
  for (const x of [94, 108, 134]) on.fill(box(x, 35, 7, 8), INK).fill(box(x + 1, 36, 5, 6), GOLD);
  on.fill(box(121, 36, 9, 15), INK).fill(box(122, 37, 7, 14), rgb(0x5a3a28));
  on.fill(box(128, 6, 6, 10), INK).fill(box(129, 7, 4, 9), rgb(0x8a7a6a));

  for (let floor = 1; floor <= SHAFT.floors; floor++) {
    const y = firstFloor + (floor - 1) * step;
    const [, rock, ground] = stratum(floor);
    fillArea(on, { x: 0, y, width, height: step }, (px, py) =>
      mix(rgb(rock), INK, 0.25 + 0.4 * noise(px, py, 9)),
    );
    // Rooms lie along each floor, never in the same places.
    fillArea(on, { x: 34, y: y + 1, width: width - 44, height: step - 2 }, INK);
    for (let x = 36; x < width - 14; ) {
      const length = 12 + ((floor * 37 + x * 13) % 26);
      const room = { x, y: y + 2, width: Math.min(length, width - 12 - x), height: step - 4 };
      fillArea(on, room, mix(rgb(ground), rgb(rock), ((floor + x) % 5) / 6));
      fillArea(on, { ...room, y: y + step - 3, height: 1 }, rgb(ground));
      x += length + 2;
    }
    const name = String(floor);
    on.text(small, name, 20 - 6 * (name.length - 1), y + step - 1, CREAM);
  }
  fillArea(on, { x: 0, y: SHAFT_HEIGHT - BOTTOM, width, height: BOTTOM }, INK);
});
