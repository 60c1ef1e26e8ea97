// Little figures that show what an emote does.
import { type Painting, rgb } from "../../paint/Painting";
import { box, circle, line, type Point } from "../../paint/shapes";
import { crisp, emboss, GOLD, picture } from "./materials";
import { SKIN, STEEL, WOOD } from "./signColours";

/**
 * Each sign is one call of figure with a Pose that places the arms and may add something to hold.
 * Legs, trunk and head are the same in all of them, so a new sign needs no more than a new Pose.
 */
const SHIRT = rgb(0x5b85b5);
const LEGS = rgb(0x8a5a34);

interface Pose {
  /** Elbow and hand of either arm. */
  readonly left: readonly [Point, Point];
  readonly right: readonly [Point, Point];
  /**
   * Called last, over the whole body, in the figure's own 24 by 30. Nothing ties it to the hand,
   * so moving a hand means moving this too.
   */
  readonly holds?: (on: Painting) => void;
}

function figure({ left, right, holds }: Pose): Painting {
  return crisp(
    picture(24, 30, (on) => {
      emboss(on, line(3, [10.5, 19], [9.5, 27.5]), LEGS, 2);
      emboss(on, line(3, [13.5, 19], [14.5, 27.5]), LEGS, 2);
      for (const [elbow, hand] of [left, right]) {
        // The elbow's side decides, not the names left and right: an elbow at x 6.5 hangs from 9,
        // one at 17.5 from 15.
        const shoulder: Point = [elbow[0] < 12 ? 9 : 15, 11.5];
        emboss(on, line(2.6, shoulder, elbow, hand), SKIN, 2);
      }
      // Follows legs and arms to cover their upper ends, which lie inside it at y 19 and 11.5.
      emboss(on, box(8.5, 10, 7, 10, 2), SHIRT, 3);
      emboss(on, circle(12, 5.6, 3.6), SKIN, 3);
      holds?.(on);
    }),
  );
}

/**
 * Without as const this would widen to number[][], which does not fit the pair of points that a
 * Pose asks for.
 */
const DOWN_LEFT = [
  [6.5, 15],
  [6.5, 19],
] as const;
const DOWN_RIGHT = [
  [17.5, 15],
  [17.5, 19],
] as const;

/** In the order of the tab. */
export const emoteSigns: readonly Painting[] = [
  figure({
    left: DOWN_LEFT,
    right: [
      [18.5, 9.5],
      [19, 4],
    ],
  }),
  figure({
    left: [
      [7, 15],
      [8, 12],
    ],
    right: [
      [18, 14],
      [19.5, 11],
    ],
    holds: (on) => emboss(on, line(2, [19.5, 12], [21.5, 3]), STEEL, 2),
  }),
  figure({
    left: [
      [7, 14.5],
      [6.5, 11],
    ],
    right: [
      [18, 11.5],
      [21.5, 11],
    ],
  }),
  figure({
    left: [
      [5.5, 10],
      [4.5, 5.5],
    ],
    right: [
      [18.5, 10],
      [19.5, 5.5],
    ],
    holds: (on) => {
      emboss(on, circle(4.5, 3, 1.8), GOLD, 2);
      emboss(on, circle(19.5, 3, 1.8), GOLD, 2);
    },
  }),
  figure({
    left: DOWN_LEFT,
    right: [
      [18.5, 10],
      [18, 5.5],
    ],
    holds: (on) => {
      emboss(on, line(1.8, [18, 6], [18, 2.5]), WOOD, 2);
      emboss(on, box(14.8, 1.4, 6.6, 3), STEEL, 2);
    },
  }),
  figure({
    left: [
      [7, 15],
      [4.5, 15.5],
    ],
    right: DOWN_RIGHT,
    holds: (on) => {
      emboss(on, line(1.8, [4.5, 5], [4.5, 25]), WOOD, 2);
      emboss(on, line(2.4, [1.8, 26.5], [8, 26.5]), STEEL, 2);
    },
  }),
];
