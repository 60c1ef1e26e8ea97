// Pictures of items small enough for a line of chat. Each is made once.

import { imageSprite, type Sprite } from "../../rendering/sprites/sprite";
import { CHAT_ITEM_TAG } from "../../rendering/text/fontMarkup";

const MAX_SIZE = 18;
const MAX_ITEM = 0x7fffffff;
const NO_ITEM = -1;
/** A black pixel must differ from a transparent one. */
const BLACK = 1;

export class ChatItemIcons {
  private readonly source: (itemId: number) => Sprite | null;
  /** Null for an item that has no picture. */
  private readonly cache = new Map<number, Sprite | null>();

  /** `source` gives the full icon, null while it isn't there. */
  constructor(source: (itemId: number) => Sprite | null) {
    this.source = source;
  }

  get(itemId: number): Sprite | null {
    if (itemId < 0) return null;
    const cached = this.cache.get(itemId);
    if (cached !== undefined) return cached;
    let small: Sprite | null = null;
    try {
      const icon = this.source(itemId);
      if (!icon) return null;
      small = shrinkItemIcon(icon.pixels, icon.width, icon.height);
    } catch {
      // It would fail in every frame.
    }
    this.cache.set(itemId, small);
    return small;
  }
}

/** The item of a tag, -1 for none. */
export function parseChatItemTag(tag: string): number {
  const digits = tag.slice(CHAT_ITEM_TAG.length).trim();
  const id = /^[+-]?\d+$/.test(digits) ? Number(digits) : NO_ITEM;
  return id >= 0 && id <= MAX_ITEM ? id : NO_ITEM;
}

/** Fits what is visible of an icon into a line; null when nothing is. */
export function shrinkItemIcon(pixels: Int32Array, width: number, height: number): Sprite | null {
  let left = width;
  let top = height;
  let right = 0;
  let bottom = 0;
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      if (pixels[y * width + x] === 0) continue;
      left = Math.min(left, x);
      right = Math.max(right, x + 1);
      top = Math.min(top, y);
      bottom = Math.max(bottom, y + 1);
    }
  }
  if (right === 0) return null;

  const fromWidth = right - left;
  const fromHeight = bottom - top;
  const scale = Math.min(1, MAX_SIZE / Math.max(fromWidth, fromHeight));
  const toWidth = Math.max(1, Math.round(fromWidth * scale));
  const toHeight = Math.max(1, Math.round(fromHeight * scale));
  const small = new Int32Array(toWidth * toHeight);
  for (let y = 0; y < toHeight; y++) {
    const y0 = top + Math.trunc((y * fromHeight) / toHeight);
    const y1 = top + Math.trunc(((y + 1) * fromHeight) / toHeight);
    for (let x = 0; x < toWidth; x++) {
      const x0 = left + Math.trunc((x * fromWidth) / toWidth);
      const x1 = left + Math.trunc(((x + 1) * fromWidth) / toWidth);
      small[y * toWidth + x] = averageColour(pixels, width, x0, y0, x1, y1);
    }
  }
  return imageSprite({ width: toWidth, height: toHeight, pixels: small });
}

/** Of the visible pixels; 0 where there are too few of them. */
function averageColour(
  pixels: Int32Array,
  stride: number,
  x0: number,
  y0: number,
  x1: number,
  y1: number,
): number {
  let red = 0;
  let green = 0;
  let blue = 0;
  let visible = 0;
  for (let y = y0; y < y1; y++) {
    for (let x = x0; x < x1; x++) {
      const colour = pixels[y * stride + x];
      if (colour === 0) continue;
      red += (colour >> 16) & 0xff;
      green += (colour >> 8) & 0xff;
      blue += colour & 0xff;
      visible++;
    }
  }
  if (visible * 5 < (x1 - x0) * (y1 - y0) * 2) return 0;
  const average = (sum: number) => Math.trunc(sum / visible);
  return (average(red) << 16) | (average(green) << 8) | average(blue) || BLACK;
}
