// What else there is among the emoji: things, signs and hands.
import { type Painting, rgb } from "../../paint/Painting";
import {
  box,
  circle,
  ellipse,
  line,
  type Point,
  polygon,
  type Shape,
  union,
  without,
} from "../../paint/shapes";
import type { Draw, Emoji } from "./emojiFaces";
import { CREAM, emboss, GOLD, INK } from "./materials";
import { BLUE, GREEN, RED, SKIN, STEEL, STONE, VIOLET, WOOD } from "./signColours";

/**
 * Every entry is one Draw, or two where the picture moves, and what a Draw paints later covers
 * what it painted before. The shared builders come in two kinds: hand and flame return a Draw to
 * be put into the table, while fingers and coin paint at once and have to be called from inside
 * one. Pictures that move repeat most of their numbers from one Draw to the next, so that only the
 * changed parts seem to stir.
 */
const ink = (on: Painting, ...shapes: readonly Shape[]) => {
  for (const shape of shapes) on.fill(shape, INK);
};
const hand =
  (draw: Draw): Draw =>
  (on) => {
    emboss(on, box(4.5, 7, 7, 6.5, 2), SKIN, 2);
    draw(on);
  };
/**
 * Only the upper ends lean; the lower ones stay at 5.5, 8 and 10.5 and reach y 8, inside the palm
 * that begins at 7. With a lean of -1.4 the first finger runs from 4.1, 3 to 5.5, 8.
 */
const fingers = (on: Painting, lean: number) => {
  for (const x of [5.5, 8, 10.5]) emboss(on, line(1.8, [x + lean, 3], [x, 8]), SKIN, 2);
};
/**
 * Ten corners, by turns at the full reach and at 0.45 of it, make five tips. The number of corners
 * has to be even, or two of a kind would meet where the outline closes.
 */
const star = (x: number, y: number, outer: number): Shape =>
  polygon(
    ...Array.from({ length: 10 }, (_, at): Point => {
      // Taking off a quarter turn puts the first tip straight up, since y grows downwards: star(8,
      // 8.4, 7) starts at 8, 1.4.
      const angle = (at / 10) * 2 * Math.PI - Math.PI / 2;
      const reach = at % 2 === 0 ? outer : outer * 0.45;
      return [x + reach * Math.cos(angle), y + reach * Math.sin(angle)];
    }),
  );
/**
 * The number is the y of the tip, so the flame of 3.4 is shorter than that of 2. Its body and
 * bright core stay where they are.
 */
const flame =
  (top: number): Draw =>
  (on) => {
    emboss(
      on,
      union(ellipse(8, 10.5, 4.6, 4.2), polygon([4, 9], [8, top], [12, 9])),
      rgb(0xe0702c),
      3,
    );
    on.fill(ellipse(8, 11.6, 2.2, 2.4), rgb(0xffd860));
  };
const coin = (on: Painting, x: number, y: number) => emboss(on, ellipse(x, y, 3.6, 3), GOLD, 3);
const bones: Draw = (on) =>
  emboss(
    on,
    union(
      line(2.4, [4.5, 11.5], [11.5, 4.5]),
      circle(3.6, 10.6, 1.7),
      circle(5.4, 12.4, 1.7),
      circle(10.6, 3.6, 1.7),
      circle(12.4, 5.4, 1.7),
    ),
    CREAM,
    2,
  );

export const things: Readonly<Record<string, Emoji>> = {
  fire: [flame(2), flame(3.4)],
  money: [
    (on) => {
      coin(on, 5.5, 11);
      coin(on, 10.5, 10.5);
      // This one overlaps both of the others and has to be last to lie on top of the heap.
      coin(on, 8, 6.5);
    },
  ],
  trash: [
    (on) => {
      emboss(on, polygon([4, 5], [12, 5], [11, 14], [5, 14]), STONE, 2);
      emboss(on, box(3, 2.6, 10, 2), STONE, 2);
      ink(on, box(6, 7, 1, 5), box(9, 7, 1, 5));
    },
  ],
  ban: [
    (on) =>
      emboss(
        on,
        union(without(circle(8, 8, 6.4), circle(8, 8, 4.2)), line(2, [4, 12], [12, 4])),
        RED,
        2,
      ),
  ],
  mods: [
    (on) => {
      emboss(on, polygon([2.5, 2.5], [13.5, 2.5], [13.5, 8], [8, 14], [2.5, 8]), STEEL, 3);
      on.fill(star(8, 7, 3.6), BLUE);
    },
  ],
  dance: [
    (on) => {
      emboss(on, line(2, [8, 8], [5, 14]), BLUE, 2);
      emboss(on, line(2, [8, 8], [12, 13]), BLUE, 2);
      emboss(on, line(2, [3, 5], [8, 8], [13, 5]), RED, 2);
      // The head and the joint at 8, 8 are the same in both pictures; only the far ends of arms
      // and legs move.
      emboss(on, circle(8, 4, 2.2), SKIN, 2);
    },
    (on) => {
      emboss(on, line(2, [8, 8], [4, 12]), BLUE, 2);
      emboss(on, line(2, [8, 8], [10, 14]), BLUE, 2);
      emboss(on, line(2, [3, 10], [8, 8], [13, 3]), RED, 2);
      emboss(on, circle(8, 4, 2.2), SKIN, 2);
    },
  ],
  face_eyes: [
    (on) => {
      for (const x of [4.6, 11.4]) {
        emboss(on, ellipse(x, 8, 2.8, 4.6), CREAM, 2);
        // The pupils sit 0.8 to the left of each eye's middle here and as far to the right in the
        // second picture, so the eyes glance from side to side.
        on.fill(circle(x - 0.8, 8.6, 1.6), INK);
      }
    },
    (on) => {
      for (const x of [4.6, 11.4]) {
        emboss(on, ellipse(x, 8, 2.8, 4.6), CREAM, 2);
        on.fill(circle(x + 0.8, 8.6, 1.6), INK);
      }
    },
  ],
  thing_heart: [
    (on) =>
      emboss(
        on,
        union(
          circle(5.4, 6, 3.2),
          circle(10.6, 6, 3.2),
          polygon([2.6, 7.4], [13.4, 7.4], [8, 13.8]),
        ),
        RED,
        3,
      ),
  ],
  thing_star: [(on) => emboss(on, star(8, 8.4, 7), GOLD, 3)],
  thing_skull: [
    (on) => {
      emboss(on, union(ellipse(8, 7, 5.4, 5), box(5.4, 9, 5.2, 4.6, 1)), CREAM, 3);
      ink(on, circle(6, 7.4, 1.5), circle(10, 7.4, 1.5), box(7.5, 9.6, 1, 1.4));
    },
  ],
  thing_sword: [
    (on) => {
      emboss(on, line(2.2, [5, 11], [13, 3]), STEEL, 2);
      // The guard crosses the blade at a right angle around 5.8, 10.2, and covers it because it is
      // painted later.
      emboss(on, line(1.8, [3.6, 8], [8, 12.4]), GOLD, 2);
      emboss(on, line(1.8, [2.8, 13.2], [4.4, 11.6]), WOOD, 2);
    },
  ],
  thing_shield: [
    (on) => {
      emboss(on, polygon([3, 2.6], [13, 2.6], [13, 8], [8, 14], [3, 8]), BLUE, 3);
      on.fill(box(7.2, 3.6, 1.6, 8.4), CREAM);
    },
  ],
  thing_crown: [
    (on) => {
      emboss(
        on,
        polygon([2.4, 12], [2.4, 4], [5.4, 7.4], [8, 3], [10.6, 7.4], [13.6, 4], [13.6, 12]),
        GOLD,
        3,
      );
      ink(on, box(4, 10, 1.4, 1), box(7.3, 10, 1.4, 1), box(10.6, 10, 1.4, 1));
    },
  ],
  thing_coin: [
    (on) => emboss(on, circle(8, 8, 5.6), GOLD, 4),
    (on) => emboss(on, ellipse(8, 8, 2.6, 5.6), GOLD, 3),
  ],
  thing_gem: [
    (on) => emboss(on, polygon([2.4, 6], [5, 2.8], [11, 2.8], [13.6, 6], [8, 13.6]), BLUE, 4),
  ],
  thing_potion: [
    (on) => {
      emboss(on, union(circle(8, 10, 4.4), box(6.4, 3, 3.2, 5)), RED, 3);
      // Reaches down to 3.6, over the neck that begins at 3, so that no gap shows between them.
      emboss(on, box(6, 1.8, 4, 1.8), WOOD, 1);
    },
  ],
  thing_fish: [
    (on) => {
      // The tail goes first: its tip at 10.5 is hidden beneath the body, which reaches to 11.8.
      emboss(on, polygon([10.5, 8], [14.4, 4.6], [14.4, 11.4]), BLUE, 2);
      emboss(on, ellipse(6.8, 8, 5, 3.4), BLUE, 3);
      on.fill(circle(4.4, 7.2, 0.9), INK);
    },
  ],
  thing_tree: [
    (on) => {
      emboss(on, box(7, 9.5, 2, 4.8), WOOD, 1);
      emboss(
        on,
        union(circle(8, 5.4, 3.8), circle(5.2, 7.6, 2.8), circle(10.8, 7.6, 2.8)),
        GREEN,
        3,
      );
    },
  ],
  thing_rock: [
    (on) => emboss(on, polygon([2.6, 12.6], [4, 6.4], [8, 3.4], [12.4, 6], [13.6, 12.6]), STONE, 4),
  ],
  thing_bone: [bones],
  thing_cake: [
    (on) => {
      emboss(on, box(3, 7.6, 10, 6), WOOD, 2);
      // Overlaps the cake below by 1, from 7.6 to 8.6, and must follow it to lie on top.
      emboss(on, box(3, 6, 10, 2.6, 1), CREAM, 2);
      on.fill(box(7.4, 2.6, 1.2, 3.2), RED).fill(circle(8, 2, 1), GOLD);
    },
  ],
  thing_gift: [
    (on) => {
      emboss(on, box(3, 6.4, 10, 7.4), RED, 2);
      on.fill(box(7, 6.4, 2, 7.4), GOLD);
      emboss(on, ellipse(5.8, 4.4, 2.2, 1.4), GOLD, 1);
      emboss(on, ellipse(10.2, 4.4, 2.2, 1.4), GOLD, 1);
    },
  ],
  thing_party: [
    (on) => {
      emboss(on, polygon([2.6, 13.6], [5.4, 6], [10.2, 10.6]), VIOLET, 3);
      on.fill(circle(9, 4, 1), RED)
        .fill(circle(12.4, 7, 1), BLUE)
        .fill(circle(12.6, 3, 1), GOLD);
    },
    (on) => {
      // The same cone as in the first picture, so that only the dots jump about.
      emboss(on, polygon([2.6, 13.6], [5.4, 6], [10.2, 10.6]), VIOLET, 3);
      on.fill(circle(10.4, 2.6, 1), GOLD)
        .fill(circle(13.6, 6, 1), GREEN)
        .fill(circle(11, 5.4, 1), RED);
    },
  ],
  hand_clap: [
    hand((on) => fingers(on, 0)),
    hand((on) => {
      fingers(on, 0);
      // The two strokes mirror each other about x 8: 2 against 14, and 3.4 against 12.6.
      ink(on, line(1, [2, 3], [3.4, 5]), line(1, [14, 3], [12.6, 5]));
    }),
  ],
  hand_wave: [hand((on) => fingers(on, -1.4)), hand((on) => fingers(on, 1.4))],
  hand_hello: [hand((on) => fingers(on, 0)), hand((on) => fingers(on, 1.2))],
  hand_yes: [hand((on) => emboss(on, line(2.2, [6, 2.8], [6.4, 7.6]), SKIN, 2))],
  hand_no: [
    (on) => {
      // Does not go through hand, whose palm begins at y 7. This palm spans 2.5 to 9, which leaves
      // room below it for the thumb.
      emboss(on, box(4.5, 2.5, 7, 6.5, 2), SKIN, 2);
      emboss(on, line(2.2, [6.4, 8.6], [6, 13.2]), SKIN, 2);
    },
  ],
};
