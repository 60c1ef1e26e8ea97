// The signs on the buttons of the side tabs.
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
import { crisp, emboss, GOLD, INK, picture } from "./materials";
import { SKIN, STEEL } from "./signColours";

/**
 * Draws the signs of the side tabs. The helpers each paint one motif, some at fixed coordinates
 * and some around a given point, and tabIcons gives each motif a picture of its size by way of
 * icon. Nothing is painted until tabIcons is called. A motif can serve twice, as the paw and the
 * person do, so a change to one of these shows on several buttons.
 */
const HIDE = rgb(0xa5683c);
const PAPER = rgb(0xe8d7ad);
const GREEN = rgb(0x6f9c4a);
const RED = rgb(0xb8473a);
const BLUE = rgb(0x5b85b5);

const icon = (width: number, height: number, draw: (on: Painting) => void): Painting =>
  crisp(picture(width, height, draw));

/**
 * Parts are placed along the line from hilt to tip, so one drawing serves swords in any direction.
 * Lengths and sideways offsets are fractions of the sword's length, but line widths are not and
 * stay the same.
 */
function sword(on: Painting, hilt: Point, tip: Point): void {
  const [dx, dy] = [tip[0] - hilt[0], tip[1] - hilt[1]];
  // The sideways step uses the direction turned by a right angle, (-dy, dx). For the hilt (17.5,
  // 17) and the tip (2, 2) the guard runs from about (11.1, 16.2) to (16.5, 10.6).
  const at = (along: number, aside = 0): Point => [
    hilt[0] + dx * along - dy * aside,
    hilt[1] + dy * along + dx * aside,
  ];
  emboss(on, line(2, at(0.2), at(0.96)), STEEL, 2);
  emboss(on, line(1.6, at(0.24, -0.18), at(0.24, 0.18)), GOLD, 2);
  emboss(on, line(2, at(0.02), at(0.16)), HIDE, 2);
}

const bars = (on: Painting) => {
  const heights = [7, 11, 15];
  const colours = [RED, GREEN, BLUE];
  heights.forEach((height, at) => {
    // The bars differ at the top but share a foot: (18 - height) + (height - 1) is 17 for each.
    emboss(on, box(2 + at * 6.5, 18 - height, 4.6, height - 1), colours[at]);
  });
};

const scroll = (on: Painting) => {
  emboss(on, box(4, 3, 14, 15), PAPER);
  emboss(on, line(3, [3, 3.5], [19, 3.5]), PAPER, 2);
  emboss(on, line(3, [3, 17.5], [19, 17.5]), PAPER, 2);
  for (const y of [8, 11, 14]) on.fill(box(6, y - 0.5, y === 14 ? 6 : 10, 1), rgb(0x6b4f35));
};

const star = (on: Painting) => {
  const points = Array.from({ length: 10 }, (_, at): Point => {
    // Ten corners, 36 degrees apart, begin straight up at (11, 2) and alternate between tips at 9
    // and notches at 4.
    const angle = (at / 10) * 2 * Math.PI - Math.PI / 2;
    const reach = at % 2 === 0 ? 9 : 4;
    return [11 + reach * Math.cos(angle), 11 + reach * Math.sin(angle)];
  });
  emboss(on, polygon(...points), GOLD, 4);
};

const backpack = (on: Painting) => {
  emboss(on, without(ellipse(11, 4.5, 4, 3), ellipse(11, 4.5, 2, 1.4)), HIDE, 1.5);
  emboss(on, box(1.5, 9, 4, 8, 1.5), HIDE);
  emboss(on, box(16.5, 9, 4, 8, 1.5), HIDE);
  // Strap and pockets come first because the body overlaps them: the left pocket reaches 5.5, the
  // body starts at 4.
  emboss(on, box(4, 5, 14, 14.5, 4), HIDE, 3);
  emboss(on, box(4, 5, 14, 6.5, 3), mix(HIDE, INK, 0.22), 2);
  emboss(on, box(9.5, 9, 3, 4, 1), GOLD, 1.5);
};

const helmet = (on: Painting) => {
  const dome = union(circle(9, 9, 7.5), box(1.5, 9, 15, 9, 1));
  emboss(on, dome, STEEL, 3);
  on.fill(box(3.5, 9, 11, 2.2), INK).fill(box(8, 9, 2, 9), INK);
  emboss(on, line(2, [9, 1.5], [9, 7]), RED, 2);
};

const prayer = (on: Painting) => {
  emboss(on, line(3.4, [11, 2.5], [11, 18.5]), GOLD, 2.5);
  emboss(on, line(3.4, [5, 7.5], [17, 7.5]), GOLD, 2.5);
  // A narrower line of plain gold hides the edge that the crossbar leaves across the upright.
  on.fill(line(2.6, [11, 3.5], [11, 18]), GOLD);
};

const spellbook = (on: Painting) => {
  emboss(on, box(3.5, 2, 15, 17, 1), BLUE, 2.5);
  on.fill(box(5, 16, 13, 2), PAPER);
  // Follows the pages, which start at 5, to cover them up to the spine's edge at 6.
  on.fill(box(3.5, 2, 2.5, 17), mix(BLUE, INK, 0.4));
  emboss(on, circle(12, 9, 3), GOLD, 3);
};

const person = (on: Painting, x: number, tunic: typeof RED) => {
  // The box cuts away the lower half of the ellipse and leaves shoulders from 11.5 to 19.5. It
  // spans x from 0 to 30, enough for each person drawn here.
  emboss(on, without(ellipse(x, 19.5, 6, 8), box(0, 19.5, 30, 20)), tunic, 3);
  emboss(on, circle(x, 6.5, 4), SKIN, 3);
};

const clan = (on: Painting) => {
  person(on, 6, BLUE);
  person(on, 16, GREEN);
  person(on, 11, RED);
};

const wrench = (on: Painting) => {
  // Each tooth is a line from the centre; only what reaches beyond the disc of 6.4 shows.
  const teeth = Array.from({ length: 8 }, (_, at) => {
    const angle = (at / 8) * 2 * Math.PI + 0.2;
    return line(3.2, [11, 10.5], [11 + 8 * Math.cos(angle), 10.5 + 8 * Math.sin(angle)]);
  });
  emboss(on, union(circle(11, 10.5, 6.4), ...teeth), STEEL, 2.5);
  emboss(on, circle(11, 10.5, 1.8), mix(INK, STEEL, 0.15), 1);
};

const smile = (on: Painting) => {
  emboss(on, circle(11, 10.5, 8.6), rgb(0xf0c14b), 5);
  on.fill(box(7, 6.5, 2, 3.5), INK).fill(box(13, 6.5, 2, 3.5), INK);
  on.fill(line(1.5, [6.5, 12.5], [8.5, 14.7], [11, 15.3], [13.5, 14.7], [15.5, 12.5]), INK);
};

const paw = (on: Painting, x: number, y: number) => {
  for (const [dx, dy] of [
    [-5.5, -2],
    [-2, -6],
    [2.5, -6],
    [6, -2],
  ]) {
    emboss(on, circle(x + dx, y + dy, 1.9), GREEN, 2);
  }
  emboss(on, ellipse(x + 0.2, y + 3, 4.6, 3.8), GREEN, 3);
};

/** In the order of the buttons, upper row first. */
export const tabIcons = (): Painting[] => [
  icon(20, 19, (on) => {
    sword(on, [17.5, 17], [2, 2]);
    sword(on, [2.5, 17], [18, 2]);
  }),
  icon(22, 19, bars),
  icon(22, 21, scroll),
  icon(22, 21, star),
  icon(22, 21, backpack),
  icon(18, 21, helmet),
  icon(22, 21, prayer),
  icon(22, 21, spellbook),
  icon(22, 19, (on) => paw(on, 11, 10)),
  icon(20, 21, (on) => person(on, 10, GREEN)),
  icon(18, 21, (on) => {
    person(on, 9, RED);
    // The wide ink line goes first, so the red one leaves a dark border of 0.9 on both sides.
    on.fill(line(4, [3, 18], [15, 5]), INK).fill(line(2.2, [3, 18], [15, 5]), RED);
  }),
  icon(22, 19, clan),
  icon(22, 21, wrench),
  icon(22, 21, smile),
  icon(18, 25, (on) => paw(on, 9, 13)),
];
