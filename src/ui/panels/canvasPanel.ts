// What the client's own panels are made of: each is drawn into one component of an interface of the
// server, which only tells what it has to show. All places here count from the panel's corner.
import type { Point } from "../../core/geometry";
import { Raster2D } from "../../rendering/pixels/Raster2D";
import {
  drawSprite,
  drawSpriteScaled,
  drawSpriteWithOpacity,
  imageSprite,
  type Sprite,
} from "../../rendering/sprites/sprite";
import type { Font } from "../../rendering/text/font";
import type { PanelStages } from "./panelStages";

export const PANEL_WIDTH = 500;
export const PANEL_HEIGHT = 323;
const TITLE_BASELINE = 15;

export const PanelColour = {
  Black: 0,
  Orange: 0xff981f,
  Yellow: 0xffff00,
  White: 0xffffff,
  Green: 0x00ff00,
  Grey: 0x9f9f9f,
  Stone: 0x494034,
  EdgeDark: 0x2e2a24,
  EdgeLight: 0x5f5849,
  EdgeLighter: 0x7a7162,
} as const;

const WINDOW_SPRITE = 1028;
const CLOSE_SPRITE = 1015;
const CLOSE_HOVER_SPRITE = 1016;
const [CLOSE_X, CLOSE_Y, CLOSE_SIZE] = [478, 3, 16];
const TITLE_EDGE_Y = 19;

/** The raster knows 256 as well; a panel lets a trace of what lies beneath shine through. */
const MAX_ALPHA = 255;
/** A pixel of the picture that the window's art leaves free; mixed with a colour it counts as black. */
const HOLE = 0x1000000;
const BREATH_MS = 280;
const BRACKET = 6;

/** A small picture of one colour, as runs of pixels: column, row and length of each. */
type PixelIcon = readonly (readonly [column: number, row: number, length: number])[];

/** Reads a picture in which "#" is a pixel. */
export const pixelIcon = (...rows: readonly string[]): PixelIcon =>
  rows.flatMap((text, row) =>
    Array.from(text.matchAll(/#+/g), ({ index, 0: run }) => [index, row, run.length] as const),
  );

/**
 * What a panel is drawn with. Most of a panel is painted only when something has changed, as a picture
 * that is copied in each frame; over it comes what glows.
 */
export class PanelCanvas {
  /** Goes from 0 to 1 and back, slowly: all that glows does so with it. */
  pulse = 0;
  private mouseX = -1;
  private mouseY = -1;
  private readonly picture = new Raster2D(PANEL_WIDTH, PANEL_HEIGHT);
  // What is drawn into now, and where the panel's corner lies there.
  private raster = this.picture;
  private x = 0;
  private y = 0;

  /** Takes in the time and the pointer; (x, y) is where the panel will be shown. */
  look(x: number, y: number, now: number, mouse: Point | null): void {
    this.mouseX = mouse ? mouse.x - x : -1;
    this.mouseY = mouse ? mouse.y - y : -1;
    this.pulse = (Math.sin(now / BREATH_MS) + 1) / 2;
  }

  /** Of all that is painted from now on, only what lies in this box reaches the picture. */
  confine(x: number, y: number, width: number, height: number): void {
    this.picture.setClip(x, y, x + width, y + height);
  }

  /** Starts to paint the picture anew: a window of stone with a title. */
  paint(title: string, { fonts, storeSprite }: PanelStages): void {
    this.raster = this.picture;
    this.x = 0;
    this.y = 0;
    this.raster.rectFill(0, 0, PANEL_WIDTH, PANEL_HEIGHT, HOLE);
    const art = storeSprite(WINDOW_SPRITE);
    if (art) {
      this.sprite(art, 0, 0);
    } else {
      this.fill(0, 0, PANEL_WIDTH, PANEL_HEIGHT, PanelColour.Stone);
      this.bevel(0, 0, PANEL_WIDTH, PANEL_HEIGHT);
      this.fill(1, TITLE_EDGE_Y, PANEL_WIDTH - 2, 2, PanelColour.EdgeLight);
    }
    this.writeCentred(fonts.bold, title, PANEL_WIDTH / 2, TITLE_BASELINE, PanelColour.Orange);
  }

  /** Shows the picture; what is drawn from now on lies over it. The caller has clipped the raster. */
  show(raster: Raster2D, x: number, y: number, { storeSprite }: PanelStages): void {
    this.raster = raster;
    this.x = x;
    this.y = y;
    copyPicture(this.picture, raster, x, y);
    // Only the look of a button: what closes an interface is a component of the server.
    const isHovered = this.hovering(CLOSE_X, CLOSE_Y, CLOSE_SIZE, CLOSE_SIZE);
    this.sprite(storeSprite(isHovered ? CLOSE_HOVER_SPRITE : CLOSE_SPRITE), CLOSE_X, CLOSE_Y);
  }

  hovering(x: number, y: number, width: number, height: number): boolean {
    const { mouseX, mouseY } = this;
    return mouseX >= x && mouseY >= y && mouseX < x + width && mouseY < y + height;
  }

  fill(
    x: number,
    y: number,
    width: number,
    height: number,
    colour: number,
    alpha = MAX_ALPHA,
  ): void {
    if (alpha <= 0) return;
    const opacity = Math.min(alpha, MAX_ALPHA);
    this.raster.fillRect(this.x + x, this.y + y, width, height, colour, opacity);
  }

  outline(x: number, y: number, width: number, height: number, colour: number): void {
    this.fill(x, y, width, 1, colour);
    this.fill(x, y + height - 1, width, 1, colour);
    this.fill(x, y + 1, 1, height - 2, colour);
    this.fill(x + width - 1, y + 1, 1, height - 2, colour);
  }

  /** A box sunk into the stone. */
  inset(x: number, y: number, width: number, height: number, darkness: number): void {
    this.fill(x + 1, y + 1, width - 2, height - 2, PanelColour.Black, darkness);
    this.sunkenEdge(x, y, width, height, PanelColour.EdgeLighter);
  }

  /** Its edge, whose lower right side is lit. */
  sunkenEdge(x: number, y: number, width: number, height: number, lit: number): void {
    this.fill(x, y, width, 1, PanelColour.EdgeDark);
    this.fill(x, y + 1, 1, height - 1, PanelColour.EdgeDark);
    this.fill(x + 1, y + height - 1, width - 1, 1, lit);
    this.fill(x + width - 1, y + 1, 1, height - 2, lit);
  }

  /** The edge of a box that stands out of the stone. */
  bevel(x: number, y: number, width: number, height: number): void {
    this.outline(x, y, width, height, PanelColour.Black);
    this.fill(x + 1, y + 1, width - 2, 1, PanelColour.EdgeLighter);
    this.fill(x + 1, y + 1, 1, height - 2, PanelColour.EdgeLighter);
    this.fill(x + 1, y + height - 2, width - 2, 1, PanelColour.EdgeDark);
    this.fill(x + width - 2, y + 1, 1, height - 2, PanelColour.EdgeDark);
  }

  /** Brackets in the corners of a box. */
  corners(x: number, y: number, width: number, height: number, colour: number): void {
    const right = x + width;
    const bottom = y + height;
    this.fill(x, y, BRACKET, 1, colour);
    this.fill(x, y + 1, 1, BRACKET - 1, colour);
    this.fill(right - BRACKET, y, BRACKET, 1, colour);
    this.fill(right - 1, y + 1, 1, BRACKET - 1, colour);
    this.fill(x, bottom - 1, BRACKET, 1, colour);
    this.fill(x, bottom - BRACKET, 1, BRACKET - 1, colour);
    this.fill(right - BRACKET, bottom - 1, BRACKET, 1, colour);
    this.fill(right - 1, bottom - BRACKET, 1, BRACKET - 1, colour);
  }

  iconWithShadow(icon: PixelIcon, x: number, y: number, colour: number): void {
    this.icon(icon, x + 1, y + 1, PanelColour.Black);
    this.icon(icon, x, y, colour);
  }

  private icon(icon: PixelIcon, x: number, y: number, colour: number): void {
    for (const [column, row, length] of icon) this.fill(x + column, y + row, length, 1, colour);
  }

  /** Draws a picture, if there is one, with one of the sprites' blitters. */
  sprite(sprite: Sprite | null, x: number, y: number, blit = drawSprite): void {
    if (sprite) blit(this.raster, sprite, this.x + x, this.y + y);
  }

  spriteWithOpacity(sprite: Sprite | null, x: number, y: number, opacity: number): void {
    if (sprite) drawSpriteWithOpacity(this.raster, sprite, this.x + x, this.y + y, opacity);
  }

  /** Draws an icon at twice its size. */
  bigIcon(icon: Sprite | null, x: number, y: number): void {
    if (!icon) return;
    // What an icon tells as its canvas is something else.
    const image = imageSprite(icon);
    const { height, width } = image;
    drawSpriteScaled(this.raster, image, this.x + x, this.y + y, 2 * width, 2 * height);
  }

  write(font: Font, text: string, x: number, baseline: number, colour: number): void {
    font.drawEffect(this.raster, text, this.x + x, this.y + baseline, colour, PanelColour.Black);
  }

  writeCentred(font: Font, text: string, middle: number, baseline: number, colour: number): void {
    this.write(font, text, middle - Math.trunc(font.measure(text) / 2), baseline, colour);
  }

  /** A button of stone, with its art if there is some. */
  drawButton(art: Sprite | null, x: number, y: number, width: number, height: number): void {
    if (art) {
      this.sprite(art, x, y);
    } else {
      this.fill(x, y, width, height, PanelColour.Stone);
      this.bevel(x, y, width, height);
    }
  }
}

function copyPicture(picture: Raster2D, raster: Raster2D, x: number, y: number): void {
  const from = picture.pixels;
  const into = raster.pixels;
  const left = Math.max(x, raster.clipLeft);
  const right = Math.min(x + PANEL_WIDTH, raster.clipRight);
  const bottom = Math.min(y + PANEL_HEIGHT, raster.clipBottom);
  for (let row = Math.max(y, raster.clipTop); row < bottom; row++) {
    let source = (row - y) * PANEL_WIDTH + left - x;
    const end = row * raster.width + right;
    for (let at = row * raster.width + left; at < end; at++) {
      const pixel = from[source++];
      if (pixel !== HOLE) into[at] = pixel;
    }
  }
}

/** Cuts a text that is too wide; at least one letter is left. */
export function cutToFit(font: Font, text: string, maxWidth: number): string {
  if (font.measure(text) <= maxWidth) return text;
  let end = text.length - 1;
  while (end > 1 && font.measure(`${text.slice(0, end)}...`) > maxWidth) end--;
  return `${text.slice(0, end).trim()}...`;
}

/** The colour that lies between two: 0 gives the first, 1 the second. */
export function lerp(from: number, to: number, share: number): number {
  let colour = 0;
  for (let shift = 0; shift <= 16; shift += 8) {
    const channel = (from >> shift) & 0xff;
    colour |= Math.trunc(channel + (((to >> shift) & 0xff) - channel) * share) << shift;
  }
  return colour;
}
