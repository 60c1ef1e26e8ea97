// The chat box: its parchment, the buttons below it, and the small marks before names.
import { type Colour, downwards, mix, type Painting, rgb } from "../../paint/Painting";
import { box, circle, ellipse, line, polygon, union } from "../../paint/shapes";
import {
  type Area,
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
  parchment,
  picture,
  rim,
  shade,
  sunk,
  woodenFrame,
} from "./materials";

const BOX = areaOf(519, 142);
/**
 * Both the inset of the sheet and the width of the wooden frame, so the two meet without a gap.
 */
const FRAME = 6;

/** A sheet whose edges have darkened with age. */
export function sheet(on: Painting, area: Area): void {
  const { x, y, width, height } = area;
  const edge = box(x, y, width, height);
  fillArea(on, area, (px, py) => {
    // The distance is negative inside the box, hence the sign; the halves measure from the middle
    // of the pixel. The brown's share starts near 0.38 at the border (0.5 deep), is about 0.15 at
    // a depth of 5 and has all but gone at 20.
    const inside = -edge.distance(px + 0.5, py + 0.5);
    return mix(parchment(px, py), rgb(0x8a6a3c), 0.42 * Math.exp(-inside / 5));
  });
}

const chatBox = () =>
  picture(BOX.width, BOX.height, (on) => {
    sheet(on, inset(BOX, FRAME));
    woodenFrame(on, BOX, FRAME);
  });

/** The 3D view shows through this one. */
const clearChatBox = () =>
  picture(506, 129, (on) => {
    fillArea(on, areaOf(506, 129), (x, y) => {
      // Keeps the leather's colour and replaces only its opacity.
      const [red, green, blue] = leather(x, y);
      return [red, green, blue, 0.55];
    });
  });

type Size = Pick<Area, "width" | "height">;
const BUTTON: Size = { width: 57, height: 23 };
const WIDE_BUTTON: Size = { width: 111, height: 23 };

interface ButtonLook {
  readonly selected?: boolean;
  readonly hovered?: boolean;
}

/** A small dark plate for light letters. */
export function button(on: Painting, area: Area, { selected, hovered }: ButtonLook = {}): void {
  fillArea(on, area, INK);
  const plate = inset(area, 1);
  // Selected is asked first, so a button that is both keeps the red plate and shows the hovering
  // by its rim alone.
  const [top, foot] = selected
    ? [rgb(0x8a4f30), rgb(0x5c3024)]
    : hovered
      ? [rgb(0x5a4650), rgb(0x3a2d38)]
      : [rgb(0x453640), rgb(0x2b2129)];
  // The gradient runs in the picture's coordinates, not the plate's, so it has to start at plate.y
  // for buttons that are not at the top.
  fillArea(on, plate, downwards(plate.y, top, plate.y + plate.height, foot));
  if (hovered) rim(on, plate, GOLD, BRONZE);
  else rim(on, plate, BRONZE, OLD_BRONZE);
  sunk(on, inset(plate, 1));
}

/** One of the buttons at the screen's foot. Its two lines need all the room: it rises from below the edge. */
const footButton = (on: Painting, x: number, { width, height }: Size, look?: ButtonLook) =>
  button(on, { x, y: -1, width, height: height + 5 }, look);

/**
 * A size of 23 gives a button of 28 rows, from -1 to 26. The picture holds rows 0 to 22, so the
 * ink edge above and the last four rows fall outside it.
 */
const oneButton = (size: Size, look?: ButtonLook) =>
  picture(size.width, size.height, (on) => footButton(on, 0, size, look));

const strip = () =>
  picture(510, 23, (on) => {
    // Seven buttons of 57 reach 399, and the wide one of 111 ends at 510, exactly the width of the
    // strip. A change to either size needs a new width here.
    for (let at = 0; at < 7; at++) footButton(on, at * BUTTON.width, BUTTON);
    footButton(on, 7 * BUTTON.width, WIDE_BUTTON);
  });

const quill = () =>
  crisp(
    picture(11, 11, (on) => {
      // The ink goes down first; the smaller pale ellipse then leaves a dark ring of a little over
      // a pixel, and covers the part of the tail that reaches into it.
      on.fill(ellipse(5.5, 4.6, 5.2, 4.2), INK).fill(polygon([2, 6], [6, 8], [2, 11]), INK);
      on.fill(ellipse(5.5, 4.6, 4, 3), rgb(0xfef6e0));
      for (const x of [3, 5, 7]) on.fill(box(x, 4, 1, 1), INK);
    }),
  );

/** A shield whose colours tell the way that somebody plays. */
const shield = (colour: Colour) =>
  crisp(
    picture(13, 13, (on) => {
      const outline = polygon([2, 2], [11, 2], [11, 7], [6.5, 11.5], [2, 7]);
      emboss(on, outline, colour, 3);
      on.fill(line(1.2, [6.5, 3.5], [6.5, 9]), shade(colour, 0.6));
    }),
  );

const crown = (colour: Colour) =>
  crisp(
    picture(13, 11, (on) => {
      const points = polygon(
        [1.5, 9.5],
        [1.5, 3],
        [4.2, 5.8],
        [6.5, 1.8],
        [8.8, 5.8],
        [11.5, 3],
        [11.5, 9.5],
      );
      emboss(on, points, colour, 3);
      // Three dark pixels on the band, centred at 3.5, 6.5 and 9.5, so they sit evenly about the
      // middle peak.
      on.fill(box(3, 8, 1, 1), INK)
        .fill(box(6, 8, 1, 1), INK)
        .fill(box(9, 8, 1, 1), INK);
    }),
  );

const star = (colour: Colour) =>
  crisp(
    picture(13, 13, (on) => {
      // Each line passes through the middle, so four of them, 45 degrees apart, make eight rays.
      // The second runs from about 2.96, 2.96 to 10.04, 10.04.
      const rays = [0, 1, 2, 3].map((ray) => {
        const [dx, dy] = [Math.cos((ray * Math.PI) / 4) * 5, Math.sin((ray * Math.PI) / 4) * 5];
        return line(2, [6.5 - dx, 6.5 - dy], [6.5 + dx, 6.5 + dy]);
      });
      // Rays and disc are joined first, so that emboss gets a single outline instead of five that
      // overlap.
      emboss(on, union(circle(6.5, 6.5, 2.6), ...rays), colour, 3);
    }),
  );

/** By their numbers in the sprite store. */
export const chatArt = (): [number, Painting][] => [
  [0, chatBox()],
  [64, chatBox()],
  [88, clearChatBox()],
  [5, strip()],
  [1, oneButton(BUTTON, { hovered: true })],
  [2, oneButton(BUTTON, { selected: true })],
  [3, oneButton(BUTTON, { selected: true, hovered: true })],
  [4, oneButton(WIDE_BUTTON, { hovered: true })],
  [14, quill()],
  [680, crown(rgb(0xd8dce2))],
  [681, crown(GOLD)],
  [711, shield(rgb(0xb8473a))],
  [712, shield(rgb(0xb9bec4))],
  [1502, shield(rgb(0x5b85b5))],
  [1740, shield(rgb(0x7a5a9a))],
  [1892, star(GOLD)],
];
