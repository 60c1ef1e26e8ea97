// Draws the keypad of a phone's screen, with what has been typed on it.
import type { Rectangle } from "../../core/geometry";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSpriteBlended } from "../../rendering/sprites/sprite";
import type { Font } from "../../rendering/text/font";
import { kipSprite } from "./kipSprite";
import type { PinKeypad } from "./pinKeypad";

/**
 * Paints the keypad anew from its arguments: the panel, the status row, then the keys. The keypad
 * brings the places of everything, and this record brings what was typed. Its pinLength decides
 * whether the row shows the text itself or one square for each digit.
 */
export interface KeypadStatus {
  readonly text: string;
  /** How many digits a PIN has, whose text isn't shown; null for an amount. */
  readonly pinLength: number | null;
}

const BACKING_COLOUR = 0;
const PANEL_OPACITY = 190;
const PANEL_EDGE = 0x4a4a44;

const STONE_FLAT = 5767;
const BACKING_OPACITY = 150;
const KEY_EDGE = 0x6a6a60;
const LABEL_COLOUR = 0xff981f;
const LABEL_HEIGHT = 10;

const TYPED_COLOUR = 0xffcc33;
const UNTYPED_COLOUR = 0x8a8a80;
const SHADOW = 0;
const STATUS_MARGIN = 6;
const SQUARE = 10;
const SQUARE_PITCH = 18;

export function drawPinKeypad(
  raster: Raster2D,
  { bounds, buttons, status }: PinKeypad,
  bold: Font,
  { pinLength, text }: KeypadStatus,
): void {
  const { height, width, x, y } = bounds;
  raster.fillRect(x, y, width, height, BACKING_COLOUR, PANEL_OPACITY);
  raster.drawRect(x, y, width, height, PANEL_EDGE);
  // The asterisk stands behind the amount like a cursor, so the row isn't blank before the first
  // digit.
  if (pinLength === null) drawAmount(raster, status, bold, `${text}*`);
  else drawSquares(raster, status, text.length, pinLength);
  for (const { label, rect } of buttons) {
    drawKey(raster, rect);
    const left = rect.x + Math.trunc((rect.width - bold.measure(label)) / 2);
    // Centres a label 10 pixels high: on a key of 40 the baseline is at (40 + 10) / 2 = 25.
    const baseline = rect.y + Math.trunc((rect.height + LABEL_HEIGHT) / 2);
    bold.drawEffect(raster, label, left, baseline, LABEL_COLOUR, SHADOW);
  }
}

function drawAmount(raster: Raster2D, status: Rectangle, bold: Font, text: string): void {
  const x = status.x + Math.trunc((status.width - bold.measure(text)) / 2);
  const baseline = status.y + status.height - STATUS_MARGIN;
  bold.drawEffect(raster, text, x, baseline, TYPED_COLOUR, SHADOW);
}

/**
 * Gets only the number of digits typed, so the PIN itself doesn't come this far.
 */
function drawSquares(raster: Raster2D, status: Rectangle, typed: number, count: number): void {
  // The last square has no gap behind it: 4 squares take 4 * 18 - 8 = 64 pixels, and in a row 100
  // wide they start at 18.
  const rowWidth = count * SQUARE_PITCH - (SQUARE_PITCH - SQUARE);
  const left = status.x + Math.trunc((status.width - rowWidth) / 2);
  const y = status.y + STATUS_MARGIN;
  for (let i = 0; i < count; i++) {
    const x = left + i * SQUARE_PITCH;
    if (i < typed) raster.fillRect(x, y, SQUARE, SQUARE, TYPED_COLOUR);
    else raster.drawRect(x, y, SQUARE, SQUARE, UNTYPED_COLOUR);
  }
}

/** Low keys show the upper part of the stone. */
function drawKey(raster: Raster2D, { height, width, x, y }: Rectangle): void {
  const stone = kipSprite(STONE_FLAT);
  // Without the stone's sprite a plain box takes its place, so the key can still be seen.
  if (!stone) {
    raster.fillRect(x, y, width, height, BACKING_COLOUR, BACKING_OPACITY);
    raster.drawRect(x, y, width, height, KEY_EDGE);
    return;
  }
  const { clipBottom, clipLeft, clipRight, clipTop } = raster;
  // The stone is drawn from the key's corner and cut to its size. Intersecting also keeps to the
  // clip that was set before, which is put back for the label and the next key.
  raster.intersectClip(x, y, x + width, y + height);
  drawSpriteBlended(raster, stone, x, y);
  raster.setClip(clipLeft, clipTop, clipRight, clipBottom);
}
