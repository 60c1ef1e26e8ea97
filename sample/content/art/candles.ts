// What is left of the candles below the inn, and a letter that wants to be held against one.
import { downwards, type Painting, rgb } from "../../paint/Painting";
import { box } from "../../paint/shapes";
import { fillArea, INK, picture, shade } from "./materials";
import { page } from "./windows";

const BAR = { width: 169, height: 24 } as const;

/** A strip of wax, of which the client cuts off what has burnt. */
const wax = (colour: number): Painting =>
  picture(BAR.width, BAR.height, (on) => {
    const [lit, dim] = [shade(rgb(colour), 0.25), shade(rgb(colour), -0.35)];
    fillArea(on, { x: 0, y: 0, ...BAR }, INK);
    on.fill(box(0, 1, BAR.width, BAR.height - 2), downwards(1, lit, BAR.height - 2, dim));
  });

export const letterPage = page(400, 317);

/** By their numbers in the sprite store. */
export const candleArt = (): [number, Painting][] => [
  [1129, letterPage],
  [1691, wax(0xb89a5c)],
  [1692, wax(0x9a4030)],
];
