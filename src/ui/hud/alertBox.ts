// The green panel that announces something over the bottom of the view. It fades in, makes way a little
// while the pointer is on it, and goes when the player dismisses it.

import type { Raster2D } from "../../rendering/pixels/Raster2D";
import type { Font } from "../../rendering/text/font";
import type { Fonts } from "../../rendering/text/fonts";
import type { FrameLayout } from "../state/frameLayout";

/** All of it is read when the box is drawn or pointed at. */
export interface AlertContext {
  readonly raster: Raster2D;
  readonly fonts: Fonts;
  readonly layout: Pick<FrameLayout, "canvasHeight" | "mobile" | "resized">;
  /** A sprite of the first store, blended with its own alpha. */
  drawSprite(spriteId: number, x: number, y: number): void;
  /** Makes dismissing the box the one thing that a click does here. */
  offerDismiss(): void;
}

/** The menu row that closes the box. */
export const DISMISS_OPCODE = 476;

const WIDTH = 500;
const HEIGHT = 50;
const SMALL_HEIGHT = 10;
const LINE_HEIGHT = 16;
const CENTRE_X = 254;
const LEFT = CENTRE_X - WIDTH / 2;
const FIXED_BOTTOM = 332;
/** The chat box stands below it, but not on phones. */
const RESIZED_BOTTOM_GAP = 160;
const PHONE_BOTTOM_GAP = 8;

const START_OPACITY = 10;
const HOVER_OPACITY = 90;
const MAX_OPACITY = 150;
const OPACITY_STEP = 5;
const SIZE_STEP = 2;

const PANEL_COLOUR = 0x00ff00;
const TEXT_COLOUR = 0xffffff;
const SHADOW = 0;

export class AlertBox {
  private readonly headerText: string;
  private readonly spriteId: number;
  private readonly lines: readonly string[];
  private height = HEIGHT;
  private opacity = START_OPACITY;
  private opening = false;
  private closing = false;

  constructor(headerText: string, spriteId: number, lines: readonly string[]) {
    this.headerText = headerText;
    this.spriteId = spriteId;
    this.lines = lines;
  }

  /** It fades out from now on. */
  close(): void {
    this.closing = true;
  }

  get done(): boolean {
    return this.closing && this.opacity < START_OPACITY;
  }

  /** Draws one frame, which is also a step of growing or fading out. */
  draw(context: AlertContext): void {
    if (this.closing) {
      this.opacity -= SIZE_STEP;
      this.height -= SIZE_STEP;
    } else if (this.opacity === START_OPACITY) {
      this.height = SMALL_HEIGHT;
      this.opening = true;
    }
    const { raster, fonts } = context;
    const { opacity, totalHeight } = this;
    const top = this.top(context);
    raster.roundedRect(LEFT, top + 5, WIDTH, totalHeight - 5, PANEL_COLOUR, opacity, true, true);
    if (this.closing) return;
    const write = (font: Font, text: string, baseline: number) =>
      font.drawEffectCentered(raster, text, CENTRE_X, baseline, TEXT_COLOUR, SHADOW);
    write(fonts.regular, this.headerText, top + 25);
    this.lines.forEach((line, i) => {
      write(fonts.small, line, top + 31 + LINE_HEIGHT * i);
    });
    context.drawSprite(this.spriteId, LEFT + 10, top + 8);
    context.drawSprite(this.spriteId, LEFT + 440, top + 8);
  }

  /** One tick of fading in, or of making way for the pointer. */
  processMouse(context: AlertContext, x: number, y: number): void {
    if (this.closing) return;
    if (this.isHovered(context, x, y)) {
      if (this.opacity > HOVER_OPACITY) this.opacity -= OPACITY_STEP;
      context.offerDismiss();
      return;
    }
    if (this.opening && this.opacity <= MAX_OPACITY) this.height += SIZE_STEP;
    if (this.opacity === MAX_OPACITY || this.height === HEIGHT) this.opening = false;
    if (this.opacity < MAX_OPACITY) this.opacity += OPACITY_STEP;
  }

  private isHovered(context: AlertContext, x: number, y: number): boolean {
    if (this.opening || this.opacity < HOVER_OPACITY) return false;
    const top = this.top(context);
    return x >= LEFT && x <= LEFT + WIDTH && y >= top && y <= top + this.totalHeight;
  }

  private get totalHeight(): number {
    return this.height + LINE_HEIGHT * (this.lines.length - 1);
  }

  /** The bottom stays where it is, whatever the height. */
  private top({ layout: { canvasHeight, mobile, resized } }: AlertContext): number {
    const gap = mobile ? PHONE_BOTTOM_GAP : RESIZED_BOTTOM_GAP;
    const bottom = resized ? canvasHeight - gap : FIXED_BOTTOM;
    return bottom - this.totalHeight;
  }
}

/** Holds the one box on show. */
export class AlertManager {
  private box: AlertBox | null = null;

  /** In place of one on show; null for none. */
  setAlert(box: AlertBox | null): void {
    this.box = box;
  }

  close(): void {
    this.box?.close();
  }

  processAlerts(context: AlertContext): void {
    if (this.box?.done) this.box = null;
    this.box?.draw(context);
  }

  processMouse(context: AlertContext, x: number, y: number): void {
    this.box?.processMouse(context, x, y);
  }
}
