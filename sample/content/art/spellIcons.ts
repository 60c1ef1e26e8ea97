// The signs of the spells. Those of one kind share a form and differ by colour and size, as their effects
// do.
import { type Colour, mix, type Painting, rgb } from "../../paint/Painting";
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
import { CREAM, crisp, emboss, GOLD, INK, picture, shade } from "./materials";
import { STEEL, WOOD } from "./signColours";

/**
 * Paints the spell signs on squares of 20 from simple shapes. Signs that take a colour, strength
 * or count are painted when asked for, while those without parameters are constants painted as the
 * module loads; the helpers these use, such as icon, star and portal, must therefore stand above
 * them. Each drawing goes through icon, which gives the finished picture to crisp. Later shapes
 * cover earlier ones, so the order of calls decides what lies in front.
 */
const SIZE = 20;
const MIDDLE = SIZE / 2;

export const AIR = rgb(0xdde8f0);
export const WATER = rgb(0x4f8fd6);
export const EARTH = rgb(0x7f9c48);
export const FIRE = rgb(0xe0642c);

const icon = (draw: (on: Painting) => void): Painting => crisp(picture(SIZE, SIZE, draw));

/**
 * Walks around the centre in points * 2 equal steps, alternating between the outer and the inner
 * radius. star(4, 4, 1.2) has eight corners 45 degrees apart, the first at (10, 6) and the next at
 * about (10.85, 9.15).
 */
const star = (points: number, outer: number, inner: number, x = MIDDLE, y = MIDDLE): Shape =>
  polygon(
    ...Array.from({ length: points * 2 }, (_, at): Point => {
      // Taking off a quarter turn puts the first tip straight up, because y grows downwards.
      const angle = (at * Math.PI) / points - Math.PI / 2;
      const reach = at % 2 === 0 ? outer : inner;
      return [x + reach * Math.cos(angle), y + reach * Math.sin(angle)];
    }),
  );

const glowing = (on: Painting, shape: Shape, colour: Colour, depth = 4) =>
  emboss(on, shape, colour, depth);

/** What flies at an enemy, from a spark to a storm. */
const MISSILES: readonly ((on: Painting, colour: Colour) => void)[] = [
  (on, colour) => {
    emboss(on, polygon([16.5, 3], [8.5, 8.5], [11.5, 11.5]), shade(colour, -0.3), 3);
    glowing(on, circle(7.5, 12.5, 4), colour);
  },
  (on, colour) => {
    emboss(on, polygon([3, 2], [11, 7], [9, 9], [17.5, 18], [7.5, 12], [10, 10]), colour, 3);
  },
  (on, colour) => {
    glowing(on, star(8, 8.6, 4.6), shade(colour, -0.15), 3);
    on.fill(circle(MIDDLE, MIDDLE, 3), shade(colour, 0.6));
  },
  (on, colour) => {
    // One zigzag is drawn three times, 5 units apart, with the tone falling from 0.2 at the top to
    // -0.25 at the bottom.
    for (const [y, tone] of [
      [5, 0.2],
      [10, 0],
      [15, -0.25],
    ] as const) {
      emboss(
        on,
        line(2.4, [2.5, y + 1], [6, y - 1.5], [10, y + 1], [14, y - 1.5], [17.5, y + 1]),
        shade(colour, tone),
        2,
      );
    }
  },
  (on, colour) => {
    glowing(on, circle(MIDDLE, MIDDLE, 8), shade(colour, -0.25), 5);
    const swirl = Array.from({ length: 16 }, (_, at): Point => {
      // Angle and radius both grow with the step, which makes a spiral: 15 steps of 0.62 radians
      // are about one and a half turns, and the radius ends at 6.3, inside the ball of 8.
      const angle = at * 0.62;
      return [MIDDLE + at * 0.42 * Math.cos(angle), MIDDLE + at * 0.42 * Math.sin(angle)];
    });
    on.fill(line(1.8, ...swirl), shade(colour, 0.6));
  },
];

/**
 * The strength is an index into MISSILES, from 0 to 4; another number finds no function there and
 * the drawing throws.
 */
export const missile = (strength: number, colour: Colour): Painting =>
  icon((on) => MISSILES[strength](on, colour));

/**
 * The dark filling is the very ellipse that was cut out of the ring, so the two meet without a
 * gap. Callers add their mark afterwards, since the filling would cover it.
 */
const portal = (on: Painting, colour: Colour) => {
  emboss(on, without(ellipse(MIDDLE, MIDDLE, 6.5, 8.6), ellipse(MIDDLE, MIDDLE, 4, 6)), colour, 2);
  on.fill(ellipse(MIDDLE, MIDDLE, 4, 6), mix(colour, INK, 0.65));
};

export const teleport = (colour: Colour): Painting =>
  icon((on) => {
    portal(on, colour);
    on.fill(star(4, 4, 1.2), CREAM);
  });

export const teleportOther = (colour: Colour): Painting =>
  icon((on) => {
    portal(on, colour);
    // Head and body stay within the opening, whose half axes are 4 and 6, so the ring is left
    // whole.
    on.fill(circle(MIDDLE, 8, 1.9), CREAM).fill(
      polygon([7.4, 14], [8.2, 10.6], [11.8, 10.6], [12.6, 14]),
      CREAM,
    );
  });

export const teleportBlock: Painting = icon((on) => {
  portal(on, rgb(0x8a78c8));
  emboss(on, line(2.2, [4, 16], [16, 4]), rgb(0xd0402c), 2);
});

/** A ring whose stone is the one that the spell works on. */
export const enchant = (stone: Colour): Painting =>
  icon((on) => {
    emboss(on, without(circle(MIDDLE, 12.5, 5.6), circle(MIDDLE, 12.5, 3.6)), GOLD, 2);
    emboss(on, polygon([6, 4.5], [8, 2], [12, 2], [14, 4.5], [10, 9]), stone, 3);
  });

/** An arrow that takes something away from an enemy; the heavier the spell, the more of them. */
export const weaken = (colour: Colour, count: number): Painting =>
  icon((on) => {
    const spread = 5.4;
    for (let at = 0; at < count; at++) {
      // Centres the row: one arrow stands at 10, two at 7.3 and 12.7, three at 4.6, 10 and 15.4.
      // Heads reach 3 to each side, so a row of four would run out of the picture.
      const x = MIDDLE + (at - (count - 1) / 2) * spread;
      // Odd arrows sit one unit lower, which sets neighbours apart although their heads are 6 wide
      // and only 5.4 from each other.
      const y = at % 2;
      emboss(
        on,
        polygon(
          [x - 1, 3 + y],
          [x + 1, 3 + y],
          [x + 1, 11 + y],
          [x + 3, 11 + y],
          [x, 16.5 + y],
          [x - 3, 11 + y],
          [x - 1, 11 + y],
        ),
        colour,
        2,
      );
    }
  });

/** Roots that hold somebody's feet. */
export const bind = (count: number): Painting =>
  icon((on) => {
    emboss(on, union(box(7, 2, 5, 12, 1), box(7, 11, 9, 5, 2)), WOOD, 2);
    for (let at = 0; at < count; at++) {
      // Three roots lie at 6, 10 and 14. A root dips to y + 2, so the third ends at 16 with the
      // sole, and a fourth would lie on the lower edge at 20.
      const y = 6 + at * 4;
      emboss(on, line(1.8, [3.5, y + 2], [8, y], [13, y + 1.5], [16.5, y - 0.5]), rgb(0x6fa544), 2);
    }
  });

const coin = (on: Painting, x: number, y: number) => emboss(on, ellipse(x, y, 4, 3.2), GOLD, 3);

export const alchemy = (high: boolean): Painting =>
  icon((on) => {
    coin(on, 7, 15);
    coin(on, 13, 14.5);
    if (high) coin(on, 10, 11);
    // The larger star reaches 5.5 up from a centre at 5.5, right to the upper edge, so it cannot
    // grow without moving down. It comes after the coins because its lower tip overlaps the third.
    emboss(
      on,
      star(4, high ? 5.5 : 4.2, 1.6, MIDDLE, 5.5),
      high ? rgb(0xffe27a) : rgb(0xb9d8f0),
      2,
    );
  });

export const superheat: Painting = icon((on) => {
  emboss(on, polygon([3, 12], [14, 12], [17, 17.5], [6, 17.5]), rgb(0xb0b6bb), 2);
  emboss(
    on,
    union(ellipse(MIDDLE, 8, 3.4, 3.2), polygon([6.8, 7], [MIDDLE, 1.6], [13.2, 7])),
    FIRE,
    3,
  );
});

/**
 * Shaft and knobs are one union, so that embossing follows the outline of the whole bone and not
 * of each part.
 */
const bone = union(
  line(3, [4.5, 14.5], [11, 8]),
  circle(3.8, 13, 1.9),
  circle(6, 15.4, 1.9),
  circle(10.2, 6.8, 1.9),
  circle(12.4, 9.2, 1.9),
);

export const bonesTo = (fruit: Colour): Painting =>
  icon((on) => {
    emboss(on, bone, CREAM, 2);
    emboss(on, circle(14, 14, 3.8), fruit, 4);
    on.fill(line(1.2, [14, 10], [15.5, 8.5]), rgb(0x6fa544));
  });

export const grab: Painting = icon((on) => {
  const skin = rgb(0xe0a878);
  for (const [x, top] of [
    [6.2, 5],
    [9, 3.5],
    [11.8, 3.8],
    [14.4, 5.6],
  ]) {
    // Fingers are embossed one by one to keep an edge between them. They run down to 11, so the
    // palm, which starts at 9.5 and is painted afterwards, hides their ends.
    emboss(on, line(2.3, [x, top], [x, 11]), skin, 2);
  }
  emboss(on, union(box(5, 9.5, 10.4, 7, 3), line(2.4, [3.4, 9], [6, 13])), skin, 3);
});

export const chargeOrb = (colour: Colour): Painting =>
  icon((on) => {
    emboss(on, polygon([5, 17.5], [7, 13.5], [13, 13.5], [15, 17.5]), rgb(0x9a9188), 2);
    glowing(on, circle(MIDDLE, 8.5, 6), colour, 6);
    on.fill(circle(7.8, 6.4, 1.4), CREAM);
  });

export const charge: Painting = icon((on) => {
  glowing(on, star(8, 8.8, 4), GOLD, 3);
  on.fill(circle(MIDDLE, MIDDLE, 2.6), CREAM);
});

export const crumble: Painting = icon((on) => {
  emboss(on, union(ellipse(MIDDLE, 8.5, 6.4, 6), box(6.6, 11, 6.8, 6, 1)), CREAM, 3);
  on.fill(circle(7.6, 9, 1.7), INK).fill(circle(12.4, 9, 1.7), INK);
  on.fill(line(1.2, [10.5, 2.5], [9, 5], [11.5, 7], [10, 10]), INK);
});

/** The staff of a power that lends its strength. */
export const staff = (colour: Colour): Painting =>
  icon((on) => {
    // The wood ends inside the star, which is painted second and hides the tip.
    emboss(on, line(2.2, [4.5, 17], [12.5, 6.5]), WOOD, 2);
    glowing(on, star(5, 5.4, 2.6, 13.5, 5.8), colour, 2);
  });

export const dart: Painting = icon((on) => {
  emboss(on, line(2, [5, 15], [14, 6]), STEEL, 2);
  emboss(on, polygon([12.5, 3.5], [17.5, 2.5], [16.5, 7.5]), STEEL, 2);
  emboss(on, polygon([2, 14], [6, 11.5], [8.5, 14], [6, 18]), rgb(0x9a6bc8), 2);
});

export const crossbowBolt: Painting = icon((on) => {
  emboss(on, line(2.2, [4, 16], [13, 7]), WOOD, 2);
  emboss(on, polygon([11, 4.5], [17, 3], [15.5, 9]), rgb(0x5fa8d0), 2);
});

export const home: Painting = icon((on) => {
  emboss(on, box(5, 9.5, 10, 7.5), rgb(0xe2cfa2), 2);
  // The eaves at 10.4 lie below the top of the wall at 9.5, so the roof has to come second to
  // cover the joint.
  emboss(on, polygon([2.4, 10.4], [MIDDLE, 3], [17.6, 10.4]), rgb(0xc9503c), 3);
  on.fill(box(8.5, 12.5, 3, 4.5), rgb(0x6b4a30));
});
