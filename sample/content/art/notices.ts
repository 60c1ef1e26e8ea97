// Slips of paper on the notice board, and what they are pinned with.
import { type Colour, mix, type Painting, rgb } from "../../paint/Painting";
import { box, circle, grown, line, union } from "../../paint/shapes";
import { sheet } from "./chat";
import {
  type Area,
  areaOf,
  crisp,
  emboss,
  fillArea,
  GOLD,
  INK,
  inset,
  picture,
  rim,
  walnut,
} from "./materials";
import { GREEN } from "./signColours";

export const SLIP = { width: 200, height: 132 } as const;
const WHOLE: Area = { x: 0, y: 0, ...SLIP };

/** A slip as it is, and under the pointer. */
const slipPair = (tint: Colour): readonly [Painting, Painting] => {
  const one = (hovered: boolean) =>
    picture(SLIP.width, SLIP.height, (on) => {
      sheet(on, WHOLE);
      fillArea(on, WHOLE, tint);
      if (hovered) fillArea(on, WHOLE, rgb(0xfff6dc, 0.32));
      rim(on, WHOLE, hovered ? GOLD : INK);
    });
  return [one(false), one(true)];
};

/** Free to take, taken, and done. */
export const slips = {
  free: slipPair(rgb(0xffffff, 0)),
  taken: slipPair(rgb(0xe0a040, 0.22)),
  done: slipPair(rgb(0x6f7a58, 0.34)),
} as const;

export const PIN = 18;

const pin = (colour: Colour): Painting =>
  crisp(
    picture(PIN, PIN, (on) => {
      on.fill(circle(10.5, 11, 6.2), INK);
      emboss(on, circle(8.5, 8.5, 5.6), colour, 4);
    }),
  );

/** In place of the pin once all is done. */
const tick: Painting = crisp(
  picture(PIN, PIN, (on) => {
    const stroke = union(line(3, [3.5, 9], [7.5, 13.5]), line(3, [7.5, 13.5], [14.5, 4]));
    on.fill(grown(stroke, 1), INK).fill(stroke, GREEN);
  }),
);

export const pins = { free: pin(rgb(0xc9422f)), taken: pin(GOLD), done: tick } as const;

/** Hangs beside the slips, for those who have never taken one. */
export const RULES = { width: 74, height: 132 } as const;
export const rulesSheet = picture(RULES.width, RULES.height, (on) => {
  const all = areaOf(RULES.width, RULES.height);
  sheet(on, all);
  rim(on, all, INK);
  on.draw(pins.taken, (RULES.width - PIN) >> 1, 3);
});

/** What the slips hang on. */
export const boards = (width: number, height: number): Painting =>
  picture(width, height, (on) => {
    const all = areaOf(width, height);
    fillArea(on, all, (x, y) => mix(walnut("across")(x, y), INK, 0.3));
    for (let y = 46; y < height; y += 46) on.fill(box(0, y, width, 1), INK);
    rim(on, all, INK);
    rim(on, inset(all, 1), rgb(0x0c0706, 0.45), rgb(0xffe2b0, 0.2));
  });
