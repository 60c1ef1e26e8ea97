// The pictures that panels keep or make: icons, buttons of any size, and large numbers.
import { Raster2D } from "../../rendering/pixels/Raster2D";
import { imageSprite, type Sprite } from "../../rendering/sprites/sprite";
import type { Font } from "../../rendering/text/font";
import { lerp, PanelColour } from "./canvasPanel";
import type { PanelStages } from "./panelStages";

const NONE = -1;
const OPAQUE = 0xff000000;

const SCRATCH_HEIGHT = 20;
const SCRATCH_MARGIN = 2;
const SCRATCH_BASELINE = 15;

/** The most of a button's border that stays as it is. */
const BORDER = 10;

/** How long an icon stands before it is asked for anew: its model or a texture may have come. */
const ASK_AGAIN_MS = 100;

/** What a panel shows of some items. */
export class ItemPicture {
  itemId = NONE;
  amount = 0;
  icon: Sprite | null = null;
  private askedAt = Number.NEGATIVE_INFINITY;

  /** Answers whether that is something new. */
  show(itemId: number, amount: number): boolean {
    if (itemId === this.itemId && amount === this.amount) return false;
    this.itemId = itemId;
    this.amount = amount;
    this.icon = null;
    this.askedAt = Number.NEGATIVE_INFINITY;
    return true;
  }

  /** Answers whether there is a new icon. */
  load({ itemIcon }: PanelStages, now: number): boolean {
    if (this.itemId === NONE || Math.abs(now - this.askedAt) < ASK_AGAIN_MS) return false;
    const { icon } = this;
    this.askedAt = now;
    this.icon = itemIcon(this.itemId, this.amount);
    return this.icon !== icon;
  }
}

function spriteOf(
  width: number,
  height: number,
  pixelAt: (x: number, y: number) => number,
): Sprite {
  const pixels = new Int32Array(width * height);
  for (let y = 0, at = 0; y < height; y++) {
    for (let x = 0; x < width; x++) pixels[at++] = pixelAt(x, y);
  }
  return imageSprite({ width, height, pixels });
}

/** Keeps the border of a button, and repeats or cuts what lies between. */
export function resizeButton(art: Sprite, width: number, height: number): Sprite {
  return spriteOf(width, height, (x, y) => {
    const row = sourcePlace(y, height, art.height);
    return art.pixels[row * art.width + sourcePlace(x, width, art.width)];
  });
}

function sourcePlace(place: number, size: number, sourceSize: number): number {
  const border = Math.min(BORDER, Math.trunc(sourceSize / 3));
  if (place < border) return place;
  if (place >= size - border) return sourceSize - (size - place);
  return border + ((place - border) % (sourceSize - 2 * border));
}

/**
 * A text in large letters that fade from yellow to orange, with a shadow; null when there is nothing to
 * see of it.
 */
export function bigNumber(font: Font, text: string, scale: number): Sprite | null {
  const scratch = new Raster2D(font.measure(text) + 2 * SCRATCH_MARGIN, SCRATCH_HEIGHT);
  font.drawEffect(scratch, text, SCRATCH_MARGIN, SCRATCH_BASELINE, PanelColour.White);
  const { pixels, width: stride } = scratch;
  const ink = [...pixels.keys()].filter((at) => pixels[at] !== 0);
  if (ink.length === 0) return null;
  const columns = ink.map((at) => at % stride);
  const left = Math.min(...columns);
  const top = Math.trunc(ink[0] / stride);
  const faceWidth = (Math.max(...columns) + 1 - left) * scale;
  const faceHeight = (Math.trunc(ink[ink.length - 1] / stride) + 1 - top) * scale;

  const isInk = (x: number, y: number) =>
    x >= 0 &&
    y >= 0 &&
    x < faceWidth &&
    y < faceHeight &&
    pixels[(top + Math.trunc(y / scale)) * stride + left + Math.trunc(x / scale)] !== 0;
  return spriteOf(faceWidth + scale, faceHeight + scale, (x, y) => {
    if (isInk(x, y)) {
      return OPAQUE | lerp(PanelColour.Yellow, PanelColour.Orange, y / (faceHeight - 1));
    }
    return isInk(x - scale, y - scale) ? OPAQUE : 0;
  });
}
