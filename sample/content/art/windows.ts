// What windows and panels of the interface are built from: their backs, hollows, buttons and boxes to tick.
import { type Colour, downwards, mix, type Painting, rgb } from "../../paint/Painting";
import { box, circle, line, polygon, union } from "../../paint/shapes";
import { button, sheet } from "./chat";
import {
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
  raised,
  rim,
  sunk,
  walnut,
  woodenFrame,
} from "./materials";

const FRAME = 8;
const WINDOW_FRAME = 6;
const TITLE_HEIGHT = 18;

/** A window of wood and leather, with room for a title. */
export const windowBack = (width: number, height: number): Painting =>
  picture(width, height, (on) => {
    const all = areaOf(width, height);
    fillArea(on, all, leather);
    woodenFrame(on, all, WINDOW_FRAME);
    const title = { ...inset(all, WINDOW_FRAME), height: TITLE_HEIGHT };
    fillArea(on, title, (x, y) => mix(walnut("across")(x, y), INK, 0.25));
    raised(on, title);
    [INK, OLD_BRONZE, INK].forEach((colour, line) => {
      on.fill(box(title.x, title.y + TITLE_HEIGHT + line, title.width, 1), colour);
    });
  });

/** A letter or a page of a book. */
export const page = (width: number, height: number): Painting =>
  picture(width, height, (on) => {
    const all = areaOf(width, height);
    sheet(on, all);
    woodenFrame(on, all, FRAME);
  });

/** A place that lies deeper than the leather around it. */
export const hollow = (width: number, height: number): Painting =>
  picture(width, height, (on) => {
    const all = areaOf(width, height);
    fillArea(on, all, (x, y) => mix(leather(x, y), INK, 0.45));
    sunk(on, all);
  });

/** A small board that carries something. */
export const board = (width: number, height: number): Painting =>
  picture(width, height, (on) => {
    const all = areaOf(width, height);
    fillArea(on, all, (x, y) => mix(walnut("across")(x, y), INK, 0.12));
    rim(on, all, INK);
    raised(on, inset(all, 1));
  });

/** A button as it is, and under the pointer. */
export const buttonPair = (width: number, height: number): readonly [Painting, Painting] => {
  const one = (hovered: boolean) =>
    picture(width, height, (on) => button(on, areaOf(width, height), { hovered }));
  return [one(false), one(true)];
};

/** A button that stays pressed: as it is, and chosen. */
export const choicePair = (width: number, height: number): readonly [Painting, Painting] => {
  const one = (selected: boolean) =>
    picture(width, height, (on) => button(on, areaOf(width, height), { selected }));
  return [one(false), one(true)];
};

/** Buttons that step back and on: each as it is, and under the pointer. */
export const stepPairs = (size: number) =>
  [-1, 1].map((way) => {
    const [middle, reach] = [size / 2, size / 5];
    const tip = polygon(
      [middle + way * reach, middle],
      [middle - way * reach * 0.7, middle - reach],
      [middle - way * reach * 0.7, middle + reach],
    );
    const [plain, hovered] = buttonPair(size, size);
    for (const one of [plain, hovered]) emboss(one, tip, GOLD, 3);
    return [plain, hovered] as const;
  });

const BOX = 15;

const tickBox = (ticked: boolean): Painting =>
  picture(BOX, BOX, (on) => {
    const all = areaOf(BOX, BOX);
    fillArea(on, all, INK);
    rim(on, inset(all, 1), ticked ? GOLD : BRONZE, OLD_BRONZE);
    fillArea(on, inset(all, 2), downwards(2, rgb(0x1b1419), BOX, rgb(0x33272f)));
    if (ticked) {
      on.fill(line(3.6, [4.5, 7.8], [6.6, 10.2], [10.8, 4.8]), INK);
      on.fill(line(2, [4.5, 7.8], [6.6, 10.2], [10.8, 4.8]), GOLD);
    }
  });

/** Empty and ticked. */
export const tickBoxes = [tickBox(false), tickBox(true)] as const;

const closing = (from: number, to: number): Painting =>
  picture(16, 16, (on) => {
    const all = areaOf(16, 16);
    fillArea(on, all, INK);
    fillArea(on, inset(all, 1), downwards(1, rgb(from), 15, rgb(to)));
    rim(on, inset(all, 1), BRONZE, OLD_BRONZE);
    emboss(on, union(line(2, [5, 5], [11, 11]), line(2, [11, 5], [5, 11])), CREAM, 2);
  });
export const closeButton = closing(0x7a4030, 0x4c2620);
/** Of the ready-made lines in the chat box, by its numbers in the sprite store. */
export const quickChatClose = (): [number, Painting][] => [
  [65, closeButton],
  [66, closing(0xb05a40, 0x7a3a2c)],
];

/** At the end of a list that opens: closed, and open. */
const listArrow = (open: boolean): Painting =>
  crisp(
    picture(16, 16, (on) => {
      const [tip, foot] = open ? [5, 10] : [11, 6];
      emboss(on, polygon([8, tip], [12.5, foot], [3.5, foot]), GOLD, 3);
    }),
  );

/** By their numbers in the sprite store. */
export const listArrows = (): [number, Painting][] => [
  [1114, listArrow(false)],
  [1115, listArrow(true)],
];

/** A small sun on a button, brighter with its strength from 1 to 4: as it is, and chosen. */
export const lamp = (strength: number): readonly [Painting, Painting] => {
  const one = (selected: boolean) =>
    picture(36, 30, (on) => {
      button(on, areaOf(36, 30), { selected });
      const glow = mix(rgb(0x6a5038), rgb(0xffe9a0), strength / 4);
      for (let ray = 0; ray < 8; ray++) {
        const [dx, dy] = [Math.cos((ray * Math.PI) / 4), Math.sin((ray * Math.PI) / 4)];
        on.fill(line(1.4, [18 + dx * 6, 15 + dy * 6], [18 + dx * 8, 15 + dy * 8]), glow);
      }
      emboss(on, circle(18, 15, 3.6), glow, 3);
    });
  return [one(false), one(true)];
};

/** A picture that nothing can be done with for now. */
export function faded(painting: Painting, strength = 0.6): Painting {
  const { width, height } = painting;
  return crisp(
    picture(width, height, (on) => {
      on.draw(painting, 0, 0);
      for (let at = 0; at < on.pixels.length; at += 4) {
        const [red, green, blue] = on.pixels.subarray(at, at + 3);
        const grey = red * 0.3 + green * 0.5 + blue * 0.2;
        const dull: Colour = mix([red, green, blue, 1], [grey, grey, grey, 1], 0.8);
        const dark = mix(dull, INK, strength);
        on.pixels.set(dark.slice(0, 3), at);
      }
    }),
  );
}
