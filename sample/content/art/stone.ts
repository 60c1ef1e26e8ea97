// Buttons, scrollbars and marks of stone, for the interfaces that scripts put together.
import { downwards, mix, type Painting, rgb } from "../../paint/Painting";
import { circle, line, polygon, union } from "../../paint/shapes";
import { noise } from "../land/noise";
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
  OLD_BRONZE,
  picture,
  raised,
  rim,
  sunk,
} from "./materials";
import { scrollArrow, scrollPiece } from "./scrollbars";

const STONE = [rgb(0x4a443f), rgb(0x6b635a)] as const;
const PRESSED = [rgb(0x39332f), rgb(0x564e46)] as const;

const stone =
  ([dark, light]: typeof STONE | typeof PRESSED = STONE) =>
  (x: number, y: number) =>
    mix(dark, light, noise(x, y, 17) * 0.6 + noise(x, y, 2.4) * 0.4);

/** The face of a button, which its frame goes around. */
export const stoneFace = (width: number, height: number): Painting =>
  picture(width, height, (on) => fillArea(on, areaOf(width, height), stone()));

const BORDER = 9;

/** A frame around the face, in the client's pieces: its corners from the upper left, then its left, top, right and lower edge. */
function frame(isPressed: boolean): Painting[] {
  const edge = 6;
  const size = 2 * BORDER + edge;
  const whole = picture(size, size, (on) => {
    const all = areaOf(size, size);
    rim(on, all, INK);
    rim(on, inset(all, 1), isPressed ? GOLD : BRONZE, isPressed ? BRONZE : OLD_BRONZE);
    rim(on, inset(all, 2), INK);
    const [light, dark] = [rgb(0x8d8478), rgb(0x37312c)];
    rim(on, inset(all, 3), isPressed ? dark : light, isPressed ? light : dark);
  });
  const far = size - BORDER;
  const piece = (x: number, y: number, width: number, height: number) =>
    whole.cut({ x, y, width, height });
  return [
    piece(0, 0, BORDER, BORDER),
    piece(far, 0, BORDER, BORDER),
    piece(0, far, BORDER, BORDER),
    piece(far, far, BORDER, BORDER),
    piece(0, BORDER, BORDER, edge),
    piece(BORDER, 0, edge, BORDER),
    piece(far, BORDER, BORDER, edge),
    piece(BORDER, far, edge, BORDER),
  ];
}

/** In the middle of the box that answers clicks. */
const closing = (isHovered: boolean): Painting =>
  picture(30, 24, (on) => {
    const all = { x: 7, y: 4, width: 16, height: 16 };
    fillArea(on, all, INK);
    fillArea(on, inset(all, 1), stone(isHovered ? STONE : PRESSED));
    rim(on, inset(all, 1), isHovered ? GOLD : BRONZE, isHovered ? BRONZE : OLD_BRONZE);
    const cross = union(line(2, [12, 9], [18, 15]), line(2, [18, 9], [12, 15]));
    emboss(on, cross, isHovered ? GOLD : CREAM, 2);
  });

/** The cross of windows made of stone: as it is, and under the pointer. */
export const stoneCross = [closing(false), closing(true)] as const;

/** Pieces of a scrollbar's grip, as the other scrollbars have them. */
const GRIP = { foot: 8, trough: 9, head: 10, middle: 11 } as const;
const ARROW = { up: 4, down: 5 } as const;

/** Slots for a reward in the shop: the plate, and what lights up around it. */
const plate = picture(48, 52, (on) => {
  const all = areaOf(48, 52);
  fillArea(on, all, INK);
  rim(on, inset(all, 1), OLD_BRONZE, rgb(0x4a3826));
  fillArea(on, inset(all, 2), downwards(2, rgb(0x3c3138), 50, rgb(0x241c22)));
  sunk(on, inset(all, 2));
  fillArea(on, { x: 3, y: 38, width: 42, height: 11 }, rgb(0x17100d, 0.55));
});
const glow = picture(52, 55, (on) => {
  fillArea(on, areaOf(52, 55), rgb(0xffe9b8));
  rim(on, areaOf(52, 55), rgb(0xc9a468));
});

/** Cheese, which is what tokens look like down there. White, for the client colours it. */
const token = crisp(
  picture(12, 12, (on) => {
    emboss(on, circle(6, 6, 4.6), rgb(0xf6f6f6), 2);
    on.fill(circle(4.6, 5, 1), rgb(0x9a9a9a)).fill(circle(7.4, 7.4, 1.2), rgb(0x9a9a9a));
  }),
);

export const skipSize = { width: 104, height: 26 } as const;
const skipping = (isHovered: boolean): Painting =>
  picture(skipSize.width, skipSize.height, (on) => {
    const all = areaOf(skipSize.width, skipSize.height);
    fillArea(on, all, INK);
    fillArea(on, inset(all, 1), stone(isHovered ? STONE : PRESSED));
    rim(on, inset(all, 1), isHovered ? GOLD : BRONZE, isHovered ? BRONZE : OLD_BRONZE);
    raised(on, inset(all, 2));
  });
/** As it is, and under the pointer. */
export const skipButton = [skipping(false), skipping(true)] as const;

/** What a floor takes away: the newest mark is bright. */
const drop = (isNew: boolean): Painting =>
  crisp(
    picture(11, 13, (on) => {
      const shape = union(circle(5.5, 8, 3.6), polygon([5.5, 1], [8.4, 6.4], [2.6, 6.4]));
      emboss(on, shape, isNew ? rgb(0xc9402c) : rgb(0x7d5a4a), 3);
    }),
  );

/** Beside a member's name: whether a click opens more, or closes it. */
const arrow = (isOpen: boolean): Painting =>
  crisp(
    picture(11, 11, (on) => {
      const tip = isOpen ? 3 : 8.4;
      const foot = isOpen ? 8 : 3.4;
      emboss(on, polygon([5.5, tip], [9.6, foot], [1.4, foot]), rgb(0x9c5a30), 3);
    }),
  );

export const LAMP = 13;
/** Around a member's lamp while the pointer is upon it. */
const lampFrame = (isHovered: boolean): Painting =>
  picture(LAMP, LAMP, (on) => {
    if (!isHovered) return;
    rim(on, areaOf(LAMP, LAMP), INK);
    rim(on, inset(areaOf(LAMP, LAMP), 1), GOLD);
  });

/** By their numbers in the middle edition's archive of pictures. */
export const stonePieces: ReadonlyMap<number, Painting> = new Map([
  [773, scrollArrow(ARROW.up)],
  [788, scrollArrow(ARROW.down)],
  [789, scrollPiece(GRIP.head)],
  [790, scrollPiece(GRIP.middle)],
  [791, scrollPiece(GRIP.foot)],
  [792, scrollPiece(GRIP.trough)],
  [777, skipButton[0]],
  [1732, skipButton[1]],
  [2184, token],
  [2205, plate],
  [2206, glow],
  [2849, drop(true)],
  [2850, drop(false)],
  [2851, arrow(false)],
  [2852, arrow(true)],
  ...[3893, 3895, 3897, 3899, 3901].flatMap((id): [number, Painting][] => [
    [id, lampFrame(false)],
    [id + 1, lampFrame(true)],
  ]),
]);

/** By their names there. */
export const namedStonePieces: ReadonlyMap<string, Painting> = new Map([
  ...stoneCross.map((one, at) => [`v2_stone_close_button,${at}`, one] as const),
  ...frame(false).map((one, at) => [`v2_stone_button,${at}`, one] as const),
  ...frame(true).map((one, at) => [`v2_stone_button_in,${at}`, one] as const),
  ["scrollbar_dragger_v2,0", scrollPiece(GRIP.head)],
  ["scrollbar_dragger_v2,1", scrollPiece(GRIP.middle)],
  ["scrollbar_dragger_v2,2", scrollPiece(GRIP.foot)],
  ["scrollbar_dragger_v2,3", scrollPiece(GRIP.trough)],
  ["scrollbar_v2,0", scrollArrow(ARROW.up)],
  ["scrollbar_v2,1", scrollArrow(ARROW.down)],
]);
