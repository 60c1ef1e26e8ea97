// What the client paints the panels of the fair with: cards for tasks, frames and stones for prizes, and the
// stone and the buttons of the store and the calendar.
import { downwards, mix, type Painting, rgb } from "../../paint/Painting";
import { box, circle, line, polygon, union, without } from "../../paint/shapes";
import {
  areaOf,
  BRONZE,
  crisp,
  emboss,
  fillArea,
  GOLD,
  INK,
  inset,
  leather,
  OLD_BRONZE,
  picture,
  raised,
  rim,
  shade,
  sunk,
  walnut,
} from "./materials";
import { buttonPair, closeButton } from "./windows";

// ── The board of tasks. ──

const CARD = 100;

/** Leather in a frame of its own colour, with a rivet for each step of difficulty. */
const card = (colour: number, difficulty: number): Painting =>
  picture(CARD, CARD, (on) => {
    const all = areaOf(CARD, CARD);
    fillArea(on, all, (x, y) => mix(leather(x, y), rgb(colour), 0.08));
    // Each line of the frame lies one further in than the last, from 0 to 3. The rivets start at x
    // 8 and stay clear of it.
    rim(on, all, INK);
    rim(on, inset(all, 1), shade(rgb(colour), 0.3), shade(rgb(colour), -0.3));
    rim(on, inset(all, 2), rgb(colour));
    rim(on, inset(all, 3), INK);
    // Rivets stand 10 apart with their middles at 11, 21, 31 and so on. Nine would still fit on a
    // card of 100; a tenth would have its middle at 101. A difficulty of 0 gives none.
    for (let at = 0; at < difficulty; at++) {
      emboss(on, circle(11 + at * 10, 11.5, 3), shade(rgb(colour), 0.25), 2);
    }
  });

const bareCard = picture(CARD, CARD, (on) => {
  const all = areaOf(CARD, CARD);
  fillArea(on, all, (x, y) => mix(leather(x, y), INK, 0.5));
  rim(on, all, INK);
  rim(on, inset(all, 1), rgb(0x5a5048), rgb(0x3a332e));
  emboss(on, without(circle(50, 20, 7), circle(50, 20, 4)), rgb(0x8a8278), 2);
  // Starts at y 20, the middle of the ring, and so hides its lower half; what is left above looks
  // like the shackle of a padlock.
  emboss(on, box(41, 20, 18, 13, 2), rgb(0x8a8278), 3);
});

/** Closed for what the player keeps. */
const padlock = (closed: boolean): Painting =>
  crisp(
    picture(16, 12, (on) => {
      const colour = closed ? GOLD : rgb(0xa8a096);
      // Opening moves the ring 3 to the right. Its outer edge then lies at 14.6, past the body's
      // end at 12.5, so one foot hangs free, and still within the width of 16.
      const ring = without(circle(closed ? 8 : 11, 4.5, 3.6), circle(closed ? 8 : 11, 4.5, 2));
      emboss(on, ring, colour, 2);
      emboss(on, box(3.5, 5.5, 9, 5.5, 1), colour, 2);
    }),
  );

// ── Wheels and strips of prizes. ──

const pointer = crisp(
  picture(24, 30, (on) => {
    emboss(on, polygon([4, 3], [20, 3], [12, 27]), rgb(0xc9402c), 4);
    emboss(on, circle(12, 8, 3), GOLD, 2);
  }),
);

const TILE = { width: 58, height: 85 } as const;

const tile = picture(TILE.width, TILE.height, (on) => {
  const all = areaOf(TILE.width, TILE.height);
  fillArea(on, all, downwards(0, rgb(0x4a3c40), TILE.height, rgb(0x241b20)));
  rim(on, all, INK);
  rim(on, inset(all, 1), BRONZE, OLD_BRONZE);
  rim(on, inset(all, 2), INK);
});

/** How rare a prize is, from the commonest on. */
export const RARITIES = [0x9aa0a6, 0x5fa84f, 0x3f86d0, 0xa05ad0, 0xe08a2c, 0xe8484c] as const;

const stone = (colour: number): Painting => {
  // At 52 by 79 a stone leaves 3 on each side when it lies in the middle of a tile, which is the
  // room that the tile's three nested rims take up.
  const [width, height] = [TILE.width - 6, TILE.height - 6];
  return picture(width, height, (on) => {
    const all = areaOf(width, height);
    const [light, dark] = [shade(rgb(colour), 0.25), shade(rgb(colour), -0.35)];
    fillArea(on, all, downwards(0, light, height, dark));
    // Covers all but a border of 5, so the shading from light to dark shows only around the edge.
    fillArea(on, inset(all, 5), rgb(colour));
    raised(on, all);
  });
};

// ── The panels that the client draws whole. ──

const PANEL = { width: 500, height: 323 } as const;
const TITLE = 21;

const panel = picture(PANEL.width, PANEL.height, (on) => {
  const all = areaOf(PANEL.width, PANEL.height);
  fillArea(on, all, (x, y) => mix(leather(x, y), rgb(0x5a4c3c), 0.45));
  const title = { ...all, height: TITLE };
  fillArea(on, title, walnut("across"));
  raised(on, inset(title, 1));
  // The rows fall at y 19, 20 and 21. The title strip ends with row 20, so the last line lies just
  // below it and parts it from the leather.
  [INK, OLD_BRONZE, INK].forEach((colour, row) => {
    on.fill(box(0, TITLE - 2 + row, PANEL.width, 1), colour);
  });
  // The outer rims come after the title, which would otherwise cover them along the top.
  rim(on, all, INK);
  rim(on, inset(all, 1), BRONZE, OLD_BRONZE);
});

const brightClose = picture(16, 16, (on) => {
  // Painted onto a new picture, because closeButton itself is handed out too, under 1015, and must
  // keep its look.
  on.draw(closeButton, 0, 0);
  rim(on, inset(areaOf(16, 16), 1), GOLD, BRONZE);
});

const sparkle = picture(16, 16, (on) => {
  const points = Array.from({ length: 8 }, (_, at): [number, number] => {
    // Long and short reaches by turns give four rays. With sine for x and cosine for y the first
    // one points straight down, to 8, 15.5.
    const [angle, reach] = [(at * Math.PI) / 4, at % 2 === 0 ? 7.5 : 2.2];
    return [8 + reach * Math.sin(angle), 8 + reach * Math.cos(angle)];
  });
  on.fill(polygon(...points), rgb(0xfff0b0));
});

const tick = crisp(
  picture(14, 14, (on) => {
    emboss(
      on,
      union(line(2.6, [3, 7.5], [6, 10.5]), line(2.6, [6, 10.5], [11, 3.5])),
      rgb(0x58c84a),
      2,
    );
  }),
);

/**
 * Either pair fills two neighbouring numbers in the list below, first picture first: 1144 and 1145
 * here, 1307 and 1308 for the other.
 */
const claim = buttonPair(149, 25);
const buy = buttonPair(76, 22);

/** By their numbers in the sprite store. */
export const fairArt = (): [number, Painting][] => [
  ...[0x5f9a4a, 0xc79a34, 0xb8402f, 0x9a4aa8].map((colour, at): [number, Painting] => [
    1884 + at,
    card(colour, at + 1),
  ]),
  [1889, padlock(true)],
  [1890, padlock(false)],
  [1891, bareCard],
  [1679, pointer],
  [1432, tile],
  ...RARITIES.map((colour, at): [number, Painting] => [1435 + at, stone(colour)]),
  [1028, panel],
  [1015, closeButton],
  [1016, brightClose],
  [1120, tick],
  [1144, claim[0]],
  [1145, claim[1]],
  [1307, buy[0]],
  [1308, buy[1]],
  [1690, sparkle],
];

// ── What the machines are built of. ──

/** A plate for each symbol, as long as the reel. */
export const reel = (width: number, plates: number, step: number): Painting =>
  picture(width, plates * step, (on) => {
    for (let at = 0; at < plates; at++) {
      // One row less than the step leaves a line between plates that is not painted. With a step
      // of 50 the second plate takes rows 50 to 98, and row 99 stays free.
      const plate = { x: 0, y: at * step, width, height: step - 1 };
      // Light and darker plates alternate from the top. An odd number of them would bring two
      // light ones together wherever the reel is repeated end to end.
      const light = rgb(at % 2 === 0 ? 0xe9d9b0 : 0xdcc897);
      fillArea(on, plate, downwards(plate.y, light, plate.y + step, shade(light, -0.2)));
    }
  });

export const prizePlates = [0x6a4038, 0x3f5a6a].map((colour) =>
  picture(50, 50, (on) => {
    const all = areaOf(50, 50);
    fillArea(on, all, downwards(0, shade(rgb(colour), 0.2), 50, shade(rgb(colour), -0.3)));
    sunk(on, all);
  }),
);
export const prizeFrame = picture(56, 56, (on) => {
  const all = areaOf(56, 56);
  // The middle is filled as well, so the frame has to lie behind a prize plate, not over it. Being
  // 56 wide against the plate's 50, it shows 3 on each side when centred.
  fillArea(on, all, INK);
  rim(on, inset(all, 1), BRONZE, OLD_BRONZE);
});

/** Point at what has been won, from the left, the right and above. */
export const hands = {
  right: crisp(
    picture(12, 14, (on) => void emboss(on, polygon([2, 2], [10, 7], [2, 12]), GOLD, 3)),
  ),
  left: crisp(
    picture(12, 14, (on) => void emboss(on, polygon([10, 2], [2, 7], [10, 12]), GOLD, 3)),
  ),
  down: crisp(picture(14, 12, (on) => void emboss(on, polygon([2, 2], [12, 2], [7, 10]), GOLD, 3))),
} as const;
