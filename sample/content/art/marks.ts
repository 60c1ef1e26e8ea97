// Small marks upon the view and the map: click crosses, dots, flags, arrows, and the signs over heads.
import { type Colour, type Painting, rgb } from "../../paint/Painting";
import {
  box,
  circle,
  ellipse,
  grown,
  line,
  type Point,
  polygon,
  type Shape,
  union,
} from "../../paint/shapes";
import { CREAM, crisp, emboss, GOLD, INK, picture } from "./materials";
import { BLUE, GREEN, STEEL } from "./signColours";

const RED = rgb(0xc9422f);
const VIOLET = rgb(0x9a6bc8);

/** A cross that shrinks: four frames in yellow for a walk, then four in red for an action. */
export const clickCross = (at: number): Painting =>
  crisp(
    picture(16, 16, (on) => {
      const reach = 6 - (at % 4) * 1.2;
      const arms = [-1, 1].map((side) =>
        line(2.2, [8 - reach, 8 - side * reach], [8 + reach, 8 + side * reach]),
      );
      const colour = at < 4 ? rgb(0xffe14d) : rgb(0xe8402c);
      on.fill(grown(union(...arms), 1), INK).fill(union(...arms), colour);
    }),
  );

/** Things, villagers, players, friends, companions in a team and in a clan. */
const DOTS = [rgb(0xe04432), rgb(0xf5e34a), rgb(0xf8f4ea), GREEN, BLUE, GOLD];
export const mapDot = (at: number): Painting =>
  crisp(picture(5, 5, (on) => on.fill(circle(2.5, 2.5, 2.4), INK).fill(box(1, 1, 3, 3), DOTS[at])));

/** The middle of the picture stands on the tile, and with it the pole's foot. */
export const flag = (): Painting =>
  crisp(
    picture(23, 30, (on) => {
      on.fill(box(10, 1, 3, 15), INK).fill(box(11, 2, 1, 13), CREAM);
      emboss(on, polygon([12.5, 2.5], [20.5, 5.2], [12.5, 8]), RED, 2);
    }),
  );

export const target = (): Painting =>
  crisp(
    picture(15, 15, (on) => {
      on.fill(circle(7.5, 7.5, 7), INK).fill(circle(7.5, 7.5, 6), RED);
      on.fill(circle(7.5, 7.5, 4), CREAM).fill(circle(7.5, 7.5, 2), RED);
    }),
  );

export const mapEdge = (): Painting =>
  crisp(
    picture(31, 31, (on) => {
      emboss(on, polygon([15.5, 7], [21.5, 19], [15.5, 16], [9.5, 19]), GOLD, 3);
    }),
  );

export const hintArrow = (): Painting =>
  crisp(
    picture(20, 26, (on) => {
      emboss(
        on,
        polygon([7, 2], [13, 2], [13, 12], [18, 12], [10, 23.5], [2, 12], [7, 12]),
        GOLD,
        4,
      );
    }),
  );

const sword = union(line(2.2, [8, 17], [17, 7]), line(2, [8, 12], [13, 17]));
const arrow = union(line(2, [8, 17], [16, 9]), line(2, [12, 8], [17, 8], [17, 13]));
const flame = union(ellipse(12.5, 14, 4, 4.2), polygon([9, 12.5], [12.5, 5.5], [16, 12.5]));
const drop = union(circle(12.5, 14.5, 3.8), polygon([9, 13.5], [12.5, 6.5], [16, 13.5]));
const sun = union(
  circle(12.5, 12.5, 3),
  ...Array.from({ length: 8 }, (_, ray) => {
    const angle = (ray * Math.PI) / 4;
    const [dx, dy] = [Math.cos(angle), Math.sin(angle)];
    return line(1.5, [12.5 + dx * 4.5, 12.5 + dy * 4.5], [12.5 + dx * 6.4, 12.5 + dy * 6.4]);
  }),
);
const paw = union(
  circle(12.5, 15, 3),
  circle(8.5, 11, 1.5),
  circle(12.5, 9, 1.6),
  circle(16.5, 11, 1.5),
);

const SIGNS: readonly (readonly [Shape, Colour])[] = [
  [sword, STEEL],
  [arrow, GREEN],
  [flame, BLUE],
  [drop, RED],
  [sun, GOLD],
  [paw, VIOLET],
];

/** A shield that bears what a prayer guards against; later ones have another ground. */
export const prayerSign = (at: number): Painting =>
  crisp(
    picture(25, 25, (on) => {
      const [sign, colour] = SIGNS[at % SIGNS.length];
      const ground = [rgb(0x4a3b6a), rgb(0x6a3b3b), rgb(0x2f5a5a)][Math.floor(at / SIGNS.length)];
      const outline = polygon([3, 3], [22, 3], [22, 13.5], [12.5, 23.5], [3, 13.5]);
      emboss(on, outline, GOLD, 2);
      on.fill(grown(outline, -2), ground);
      on.fill(grown(sign, 1), INK).fill(sign, colour);
    }),
  );

/** White, red and gold: how much somebody has on their conscience. */
export const skull = (at: number): Painting =>
  crisp(
    picture(25, 25, (on) => {
      const colour = [rgb(0xe8e4d8), rgb(0xd0553f), GOLD][at];
      const bone = union(ellipse(12.5, 10.5, 8, 7.5), box(8.5, 14, 8, 7, 1.5));
      emboss(on, bone, colour, 4);
      const eyes: readonly Point[] = [
        [9.3, 11.3],
        [15.7, 11.3],
      ];
      for (const [x, y] of eyes) on.fill(ellipse(x, y, 2.2, 2.4), INK);
      on.fill(polygon([12.5, 13.5], [14, 16.2], [11, 16.2]), INK);
      for (const x of [10.5, 12.2, 13.9]) on.fill(box(x, 18, 0.9, 3), INK);
    }),
  );
