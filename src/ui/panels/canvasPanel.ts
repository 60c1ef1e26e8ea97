// What the client's own panels are made of: each is drawn into one component of an interface of the
// server, which only tells what it has to show. All places here count from the panel's corner.
import type { Point } from "../../core/geometry";
import { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSprite, drawSpriteWithOpacity, type Sprite } from "../../rendering/sprites/sprite";
import type { Fonts } from "../../rendering/text/fonts";
import type { Widget } from "../components/widget";
import type { PanelText } from "./panelText";

/** What panels need from outside. */
export interface PanelStages {
  readonly fonts: Pick<Fonts, "bold" | "small">;
  widget(id: number): Widget | null;
  storeSprite(id: number): Sprite | null;
  itemIcon(itemId: number, amount: number): Sprite | null;
  itemName(itemId: number): string | null;
}

export const PANEL_WIDTH = 500;
export const PANEL_HEIGHT = 323;
/** The middle of its title. */
export const TITLE_X = PANEL_WIDTH / 2;
export const TITLE_BASELINE = 15;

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
const BREATH_MS = 280;
const BRACKET = 6;

/** A small picture of one colour, as runs of pixels: column, row and length of each. */
export type PixelIcon = readonly (readonly [column: number, row: number, length: number])[];

/** Reads a picture in which "#" is a pixel. */
export const pixelIcon = (...rows: readonly string[]): PixelIcon =>
  rows.flatMap((text, row) =>
    Array.from(text.matchAll(/#+/g), ({ index, 0: run }) => [index, row, run.length] as const),
  );

export class PanelCanvas {
  /** Goes from 0 to 1 and back, slowly: all that glows does so with it. */
  pulse = 0;
  // Of the draw that is under way.
  private raster = new Raster2D(0, 0);
  private x = 0;
  private y = 0;
  private mouseX = -1;
  private mouseY = -1;
  /** The clip rectangle to put back. */
  private readonly outerClip = { left: 0, top: 0, right: 0, bottom: 0 };

  /** Starts a draw with the panel's corner at (x, y); nothing is drawn outside of the panel. */
  begin(raster: Raster2D, x: number, y: number, now: number, mouse: Point | null): void {
    const { outerClip } = this;
    outerClip.left = raster.clipLeft;
    outerClip.top = raster.clipTop;
    outerClip.right = raster.clipRight;
    outerClip.bottom = raster.clipBottom;
    raster.intersectClip(x, y, x + PANEL_WIDTH, y + PANEL_HEIGHT);
    this.raster = raster;
    this.x = x;
    this.y = y;
    this.mouseX = mouse ? mouse.x - x : -1;
    this.mouseY = mouse ? mouse.y - y : -1;
    this.pulse = (Math.sin(now / BREATH_MS) + 1) / 2;
  }

  end(): void {
    const { left, top, right, bottom } = this.outerClip;
    this.raster.setClip(left, top, right, bottom);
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

  write(line: PanelText, colour = line.colour): void {
    const { baseline, font, text, x } = line;
    const { raster } = this;
    font.drawEffect(raster, text, this.x + x, this.y + baseline, colour, PanelColour.Black);
  }

  /** The stone that all of the panel lies on. It has no title yet, and only the look of a close button. */
  drawWindow({ storeSprite }: PanelStages): void {
    const art = storeSprite(WINDOW_SPRITE);
    if (art) {
      this.sprite(art, 0, 0);
    } else {
      this.fill(0, 0, PANEL_WIDTH, PANEL_HEIGHT, PanelColour.Stone);
      this.bevel(0, 0, PANEL_WIDTH, PANEL_HEIGHT);
      this.fill(1, TITLE_EDGE_Y, PANEL_WIDTH - 2, 2, PanelColour.EdgeLight);
    }
    const isHovered = this.hovering(CLOSE_X, CLOSE_Y, CLOSE_SIZE, CLOSE_SIZE);
    this.sprite(storeSprite(isHovered ? CLOSE_HOVER_SPRITE : CLOSE_SPRITE), CLOSE_X, CLOSE_Y);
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

/** The colour that lies between two: 0 gives the first, 1 the second. */
export function lerp(from: number, to: number, share: number): number {
  let colour = 0;
  for (let shift = 0; shift <= 16; shift += 8) {
    const channel = (from >> shift) & 0xff;
    colour |= Math.trunc(channel + (((to >> shift) & 0xff) - channel) * share) << shift;
  }
  return colour;
}
