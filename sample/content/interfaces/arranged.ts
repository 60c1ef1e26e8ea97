// Components that work out their own place and size from the layer around them, so that they follow when the
// server makes it larger. The client has only flat colours and texts for them; it takes the colours from
// the server. Pictures therefore stand in texts.

import { lineWidth } from "../../encode/font";
import type { Component, Looks, Part } from "../../encode/interfaces";
import type { Painting } from "../../paint/Painting";
import { bold } from "../fonts/bold";
import { fancy } from "../fonts/fancy";
import { regular } from "../fonts/regular";
import { small } from "../fonts/small";
import { FONTS } from "./parts";

/** How to read a number, and the number. */
type Along = readonly [mode: number, amount: number];

/** The whole of a layer's width or height. */
const WHOLE = 16_384;
const parts = (share: number) => Math.round(share * WHOLE);

// Places: in pixels, or as a share of the layer.
export const fromStart = (pixels: number): Along => [0, pixels];
export const centred = (pixels = 0): Along => [1, pixels];
export const fromEnd = (pixels: number): Along => [2, pixels];
export const shareFromStart = (share: number): Along => [3, parts(share)];
/** With the component's middle there. */
export const around = (share: number): Along => [4, parts(share - 0.5)];

// Sizes.
export const pixels = (count: number): Along => [0, count];
export const allBut = (count: number): Along => [1, count];
export const shareOf = (share: number): Along => [2, parts(share)];
/** Until the server gives it another one. */
export const atFirst = (count: number): Along => [-1, count];

interface Place {
  readonly x?: Along;
  readonly y?: Along;
  readonly width?: Along;
  readonly height?: Along;
}

/** Takes up its whole layer as far as it isn't told otherwise. */
export function arranged(component: Component, place: Place = {}): Part {
  const { x = fromStart(0), y = fromStart(0) } = place;
  const { width = sizeOf(component.looks?.width), height = sizeOf(component.looks?.height) } =
    place;
  const looks: Looks = {
    xMode: x[0],
    layoutX: x[1],
    yMode: y[0],
    layoutY: y[1],
    ...{
      widthMode: width[0],
      layoutWidth: width[1],
      heightMode: height[0],
      layoutHeight: height[1],
    },
    ...(width[0] === -1 && { width: width[1] }),
    ...(height[0] === -1 && { height: height[1] }),
  };
  return [0, 0, { ...component, looks: { ...component.looks, ...looks } }];
}

const sizeOf = (own: number | undefined): Along => (own === undefined ? allBut(0) : pixels(own));

const [LAYER, RECTANGLE, TEXT] = [0, 3, 4];
const OPAQUE = 1;

export const fill = (colour: number, opacity = OPAQUE): Component => ({
  type: RECTANGLE,
  colour,
  looks: { fill: true, trans: Math.round((1 - opacity) * 255) },
});

export const outline = (colour: number): Component => ({ type: RECTANGLE, colour });

const FACES = { small, regular, bold, fancy };
const LINE = 16;

export const label = (
  words: string,
  font: keyof typeof FACES,
  colour: number,
  shadow = false,
): Component => ({
  type: TEXT,
  colour,
  looks: {
    text: words,
    font: FONTS[font],
    textShadow: shadow,
    width: lineWidth(FACES[font], words),
    height: LINE,
  },
});

/** Its upper left corner, in pixels. */
export const at = (x: number, y: number, component: Component, place: Place = {}): Part =>
  arranged(component, { x: fromStart(x), y: fromStart(y), ...place });

/** How far below its line a picture reaches. */
const BELOW_LINE = 3;

/** A picture at its place. The client sets it upon the line of a text that has nothing else. */
export function drawn(x: number, y: number, painting: Painting, id?: number): Part {
  const { width, height } = painting;
  const above = height - BELOW_LINE - small.above;
  const component: Component = {
    type: TEXT,
    ...(id !== undefined && { id }),
    inText: painting,
    looks: { font: FONTS.small },
  };
  // Where it would begin above its layer, the client would take it for hidden.
  return at(x, y + above, component, {
    width: pixels(width),
    height: pixels(height + small.above),
  });
}

/** Until a script or the server shows it. */
export const hidden = ([x, y, component]: Part): Part => [
  x,
  y,
  { ...component, looks: { ...component.looks, realHide: true } },
];

/** One that names an option answers clicks. */
export const group = (
  parts: readonly Part[],
  { id, option }: { readonly id?: number; readonly option?: string } = {},
): Component => ({
  type: LAYER,
  ...(id !== undefined && { id }),
  parts,
  ...(option !== undefined && { looks: { actions: [option] } }),
});
