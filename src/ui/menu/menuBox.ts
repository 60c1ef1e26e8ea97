// The box that a right click opens: its size and place, its look, and which row a point is on.

import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { NO_SHADOW } from "../../rendering/text/BitmapFont";
import type { Font } from "../../rendering/text/font";
import { darkThemePick } from "../settings/darkTheme";
import type { Menu } from "./menu";

export const MenuSkin = { Ornate: 0, Flat: 1 } as const;
export type MenuSkin = (typeof MenuSkin)[keyof typeof MenuSkin];

/** The frame begins this far left of the box that takes clicks. */
const FRAME_INSET = 4;
const CLASSIC_ROW_HEIGHT = 15;
const RIGHT_MARGIN = 4;
const BOTTOM_MARGIN = 6;

const BLACK = 0;

/** Opens the box below the click, as near to it as the canvas allows. */
export function determineMenuSize(
  menu: Menu,
  boldFont: Pick<Font, "measure">,
  clickX: number,
  clickY: number,
  canvasWidth: number,
  canvasHeight: number,
): void {
  if (clickX <= 0 || clickY <= 0 || clickX >= canvasWidth || clickY >= canvasHeight) return;
  let widest = boldFont.measure("Choose option");
  for (let row = 0; row < menu.count; row++) {
    widest = Math.max(widest, boldFont.measure(menu.actions[row]));
  }
  const width = widest + 8 + (menu.rowHeight - CLASSIC_ROW_HEIGHT);
  const extent = menu.rowHeight * menu.count + menu.rowBase - 10;
  const lastX = canvasWidth - RIGHT_MARGIN - width;
  const lastY = canvasHeight - BOTTOM_MARGIN - extent;
  menu.x = Math.max(Math.min(clickX - Math.trunc(width / 2), lastX), 0);
  menu.y = Math.max(Math.min(clickY, lastY), 0);
  menu.width = width;
  menu.height = extent + 1;
  menu.open = true;
}

/** Where a row's text stands. */
const rowLine = ({ y, count, rowBase, rowHeight }: Menu, row: number): number =>
  y + rowBase + (count - 1 - row) * rowHeight;

/** The row at a point, -1 for none. The frame and the box that takes clicks each have their own left edge. */
function rowAt(menu: Menu, left: number, x: number, y: number): number {
  if (x <= left || x >= left + menu.width) return -1;
  for (let row = 0; row < menu.count; row++) {
    const line = rowLine(menu, row);
    if (y > line - (menu.rowHeight - 2) && y < line + 3) return row;
  }
  return -1;
}

/** The row that a click runs, -1 for none. */
export const clickedRow = (menu: Menu, x: number, y: number): number => rowAt(menu, menu.x, x, y);

/** Draws the open box and notes the row under the pointer. */
export function drawMenu(
  raster: Raster2D,
  boldFont: Font,
  menu: Menu,
  mouseX: number,
  mouseY: number,
  skin: MenuSkin = MenuSkin.Ornate,
): void {
  const left = menu.x - FRAME_INSET;
  const hovered = rowAt(menu, left, mouseX, mouseY);
  if (hovered !== -1) menu.highlightedRow = hovered;
  const draw = skin === MenuSkin.Flat ? drawFlat : drawOrnate;
  draw(raster, boldFont, menu, left, hovered);
}

/** The title bar's lines, from the third on. */
const TITLE_GRADIENT: readonly number[] = [
  ...[0x2a291b, 0x2a261b, 0x252116, 0x211e15, 0x1e1b12, 0x1a170e, 0x15120b, 0x15120b, 0x100d08],
  ...[0x090a04, 0x080703, 0x090a04, 0x070802, 0x090a04, 0x070802, 0x090a04, 0x2a291b, 0x564943],
];
const HOVER_BAR = 0x6f695d;
const ROW_TEXT = 0xc6b895;
const HOVERED_ROW_TEXT = 0xeee5c6;

function drawOrnate(raster: Raster2D, font: Font, menu: Menu, left: number, hovered: number): void {
  const { width, y: top, rowHeight } = menu;
  const height = menu.height + 1;
  const bevelLight = darkThemePick(0x706a5e, 0x4a4a4a);
  raster.fillRect(left, top + 2, width, height - 4, bevelLight);
  raster.fillRect(left + 1, top + 1, width - 2, height - 2, bevelLight);
  raster.fillRect(left + 2, top, width - 4, height, bevelLight);
  const bevelDark = darkThemePick(0x2d2822, 0x1e1e1e);
  raster.fillRect(left + 3, top + 1, width - 6, height - 2, bevelDark);
  raster.fillRect(left + 2, top + 2, width - 4, height - 4, bevelDark);
  raster.fillRect(left + 1, top + 3, width - 2, height - 6, bevelDark);
  const barLight = darkThemePick(0x524a3d, 0x3a3a3a);
  raster.fillRect(left + 2, top + 19, width - 4, height - 22, barLight);
  raster.fillRect(left + 3, top + 20, width - 6, height - 22, barLight);
  raster.fillRect(left + 3, top + 20, width - 6, height - 23, darkThemePick(0x2b271c, 0x1b1b1b));
  for (let i = 0; i < TITLE_GRADIENT.length; i++) {
    // The corners are rounded.
    const inset = i === 0 || i === TITLE_GRADIENT.length - 1 ? 3 : 2;
    raster.horizontalLine(left + inset, top + 2 + i, width - 2 * inset, TITLE_GRADIENT[i]);
  }

  const title = darkThemePick(0xc6b895, 0xc8c8c8);
  font.drawEffect(raster, "Choose Option", left + 3, top + 14, title, NO_SHADOW);
  for (let row = 0; row < menu.count; row++) {
    const line = rowLine(menu, row);
    if (row === hovered) {
      raster.fillRect(left + 3, line - (rowHeight - 4), width - 6, rowHeight, HOVER_BAR);
    }
    const colour = row === hovered ? HOVERED_ROW_TEXT : ROW_TEXT;
    font.drawEffect(raster, menu.actions[row], left + 4, line + 1, colour, BLACK);
  }
}

function drawFlat(raster: Raster2D, font: Font, menu: Menu, left: number, hovered: number): void {
  const { width, y: top } = menu;
  const height = menu.height + 1;
  raster.fillRect(left, top, width, height, darkThemePick(0x5d5447, 0x2b2b2b));
  raster.fillRect(left + 1, top + 1, width - 2, 16, BLACK);
  raster.outlineRect(left + 1, top + 18, width - 2, height - 19, BLACK);
  const title = darkThemePick(0x5d5447, 0x8c8c8c);
  font.drawEffect(raster, "Choose Option", left + 3, top + 14, title, NO_SHADOW);
  for (let row = 0; row < menu.count; row++) {
    const colour = row === hovered ? 0xffff00 : 0xffffff;
    font.drawEffect(raster, menu.actions[row], left + 4, rowLine(menu, row) + 1, colour, BLACK);
  }
}
