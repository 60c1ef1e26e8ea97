// What the game's frame and windows are made of: walnut, bronze, leather and parchment, with light from
// the upper left. All pictures of the interface take their colours from here.
import { type Colour, mix, type Paint, Painting, rgb } from "../../paint/Painting";
import { box, grown, type Shape } from "../../paint/shapes";
import { noise } from "../land/noise";

export const INK = rgb(0x17100d);
export const BRONZE = rgb(0xc79a5c);
export const OLD_BRONZE = rgb(0x7d5a33);
export const GOLD = rgb(0xffd98c);
export const CREAM = rgb(0xf3e5c6);

const WALNUT = [rgb(0x3a2519), rgb(0x6e4a30)] as const;
const NIGHT = [rgb(0x2a2230), rgb(0x372c3a)] as const;
const PARCHMENT = [rgb(0xcdb685), rgb(0xe9d9b0)] as const;

/** A colour for every place. */
type Texture = (x: number, y: number) => Colour;

/** Boards whose grain runs across the picture or down it. */
export const walnut =
  (grain: "across" | "down" = "across"): Texture =>
  (x, y) => {
    const [along, over] = grain === "across" ? [x, y] : [y, x];
    const rings = noise(along, over * 9, 46);
    const fibres = noise(along * 2, over * 23, 23);
    return mix(...WALNUT, rings * 0.6 + fibres * 0.4);
  };

/** The dark leather that panels are lined with. */
export const leather: Texture = (x, y) =>
  mix(...NIGHT, noise(x, y, 24) * 0.5 + noise(x, y, 2.2) * 0.4);

export const parchment: Texture = (x, y) =>
  mix(...PARCHMENT, 0.45 + noise(x, y, 60) * 0.35 + noise(x, y, 3) * 0.2);

export interface Area {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/** All of a picture of this size. */
export const areaOf = (width: number, height: number): Area => ({ x: 0, y: 0, width, height });

export const inset = ({ x, y, width, height }: Area, by: number): Area => ({
  x: x + by,
  y: y + by,
  width: width - 2 * by,
  height: height - 2 * by,
});

export const fillArea = (on: Painting, { x, y, width, height }: Area, paint: Paint): Painting =>
  on.fill(box(x, y, width, height), paint);

/** The outermost pixels of an area: one colour for the upper and the left side, one for the others. */
export function rim(on: Painting, area: Area, light: Paint, dark: Paint = light): Painting {
  const { x, y, width, height } = area;
  on.fill(box(x, y + height - 1, width, 1), dark).fill(box(x + width - 1, y, 1, height), dark);
  return on.fill(box(x, y, width - 1, 1), light).fill(box(x, y, 1, height - 1), light);
}

const SHINE = rgb(0xffe2b0, 0.32);
const SHADE = rgb(0x0c0706, 0.45);

/** Lets an area stand out, or lie deeper than what is around it. */
export const raised = (on: Painting, area: Area): Painting => rim(on, area, SHINE, SHADE);
export const sunk = (on: Painting, area: Area): Painting => rim(on, area, SHADE, SHINE);

/** A frame of wood with a bronze line along its inner edge; what is inside stays as it is. */
export function woodenFrame(on: Painting, area: Area, width: number): void {
  const { x, y } = area;
  const sides: readonly (readonly [Area, "across" | "down"])[] = [
    [{ x, y, width: area.width, height: width }, "across"],
    [{ x, y: y + area.height - width, width: area.width, height: width }, "across"],
    [{ x, y: y + width, width, height: area.height - 2 * width }, "down"],
    [{ x: x + area.width - width, y: y + width, width, height: area.height - 2 * width }, "down"],
  ];
  for (const [side, grain] of sides) fillArea(on, side, walnut(grain));
  rim(on, area, INK);
  raised(on, inset(area, 1));
  rim(on, inset(area, width - 2), BRONZE, OLD_BRONZE);
  rim(on, inset(area, width - 1), INK);
}

/** The picture without soft edges: the client draws most of them pixel by pixel, or not at all. */
export function crisp(painting: Painting): Painting {
  const { width, height, pixels } = painting;
  const result = new Painting(width, height);
  for (let at = 0; at < pixels.length; at += 4) {
    if (pixels[at + 3] < 128) continue;
    result.pixels.set([pixels[at], pixels[at + 1], pixels[at + 2], 255], at);
  }
  return result;
}

/** A shade of a colour: lighter above 0, darker below. */
export const shade = (colour: Colour, by: number): Colour =>
  by > 0 ? mix(colour, rgb(0xfff4d8), by) : mix(colour, INK, -by);

/** A shape that stands out: dark around it, bright where it faces the light, dim where it doesn't. */
export function emboss(on: Painting, shape: Shape, colour: Colour, depth = 2.5): Painting {
  on.fill(grown(shape, 1), INK);
  return on.fill(shape, litFrom(shape, colour, depth));
}

/** The colour as it looks on the rounded edges of a shape. */
export const litFrom =
  (shape: Shape, colour: Colour, depth = 2.5): Texture =>
  (x, y) => {
    const [px, py] = [x + 0.5, y + 0.5];
    const here = shape.distance(px, py);
    const right = shape.distance(px + 0.5, py) - shape.distance(px - 0.5, py);
    const down = shape.distance(px, py + 0.5) - shape.distance(px, py - 0.5);
    const slope = Math.min(Math.max(1 + here / depth, 0), 1);
    return shade(colour, -(right + down) * 0.42 * slope);
  };

/** A new painting, drawn upon at once. */
export function picture(width: number, height: number, draw: (on: Painting) => void): Painting {
  const on = new Painting(width, height);
  draw(on);
  return on;
}
