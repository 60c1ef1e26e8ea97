// What a party sees of its dungeon run in the corner of the 3D view: its deaths, and the keys that it holds.
import { inBox, type Point } from "../../core/geometry";
import type { MouseSample } from "../../input/MouseState";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import {
  drawSpriteBlendedPadded,
  drawSpriteScaled,
  drawSpriteTiled,
  type Sprite,
} from "../../rendering/sprites/sprite";
import type { Fonts } from "../../rendering/text/fonts";
import { darkThemePick } from "../settings/darkTheme";
import { type DelvingState, delvingHasStarted } from "./delving";

/** What is missing leaves its own part out. */
export interface DelvingDrawContext {
  readonly raster: Raster2D;
  readonly fonts: Fonts;
  readonly menu: { readonly open: boolean };
  readonly mouse: Pick<MouseSample, "x" | "y">;
  readonly viewportWidth: number;
  /**
   * Answers null when there is no such sprite; the callers here then skip that one picture and
   * draw the rest.
   */
  sprite(id: number, flipHorizontally: boolean, flipVertically: boolean): Sprite | null;
  keyIcon(itemId: number): Sprite | null;
  itemName(itemId: number): string | null;
}

const CANVAS_CORNER: Point = { x: 0, y: 0 };

const DEATHS_COLOUR = 0xe2e2a2;
const CAPTION_COLOUR = 0xeae0bc;
const WHITE = 0xffffff;
const BLACK = 0;

const DEATHS_ICON = 2866;
const BACKGROUND = 5471;
const HORIZONTAL_EDGE = 5474;
const CORNER = 5475;
const VERTICAL_EDGE = 5476;
/**
 * The thickness of an edge and also the distance from the box's far sides at which the far corners
 * start. Half of it is how far the edges are drawn in from the box's ends.
 */
const EDGE = 10;

const KEYS_PER_ROW = 5;
/**
 * Each pitch is the icon's size plus a gap of 4 pixels: 18 + 4 across, 16 + 4 down.
 */
const KEY_PITCH_X = 22;
const KEY_PITCH_Y = 20;
const KEY_WIDTH = 18;
const KEY_HEIGHT = 16;
/** Icons of items keep other things than its size in their canvas. */
const ICON_CANVAS = { canvasWidth: 32, canvasHeight: 32 };

/** Counts from `corner`, where phones have other things in the canvas's own. */
export function drawDelvingOverlay(
  state: DelvingState,
  context: DelvingDrawContext,
  corner: Point = CANVAS_CORNER,
): void {
  if (!delvingHasStarted(state)) return;
  const { raster, fonts, viewportWidth } = context;
  const { x, y } = corner;
  fonts.small.drawTop(raster, `Deaths: ${state.deaths}`, x + 16, y + 28, DEATHS_COLOUR, BLACK);
  const icon = context.sprite(DEATHS_ICON, false, false);
  if (icon) drawSpriteBlendedPadded(raster, icon, x + 2, y + 27);

  fonts.regular.drawTop(raster, "Current keys:", x + 6, y + 43, CAPTION_COLOUR, BLACK);
  // drawKeys needs at least one key: with none it would have 0 columns and a box 4 pixels wide,
  // too narrow for its own edges.
  if (state.keys.length === 0) fonts.regular.drawTop(raster, "None!", x + 30, y + 62, WHITE, BLACK);
  else drawKeys(state.keys, context, corner);

  // The server only says that there is a bar; nothing fills it.
  if (state.barPercentage !== -1) {
    // Placed by the view's width and not by `corner`: a view 512 wide puts it from x = 155 to 353.
    // A percentage of 0 still shows it, since only -1 hides it.
    raster.fillRect((viewportWidth >> 1) - 101, y + 10, 198, 22, 0xff000000);
  }
}

function drawKeys(keys: readonly number[], context: DelvingDrawContext, corner: Point): void {
  const { mouse, raster } = context;
  const columns = Math.min(keys.length, KEYS_PER_ROW);
  const rows = Math.trunc(keys.length / KEYS_PER_ROW) + 1;
  // The 4 extra pixels make room for the margin. Seven keys take 5 columns and 2 rows, so the box
  // is 114 by 44.
  drawBox(context, corner.x + 4, corner.y + 58, KEY_PITCH_X * columns + 4, KEY_PITCH_Y * rows + 4);
  // Item ids are positive here, so 0 can stand for no key under the pointer.
  let hovered = 0;
  for (const [i, key] of keys.entries()) {
    // The first icon lies 4 pixels inside the box. For i = 6 the column and the row are both 1,
    // which gives corner.x + 30 and, below, corner.y + 82.
    const x = corner.x + 8 + KEY_PITCH_X * (i % KEYS_PER_ROW);
    const y = corner.y + 62 + KEY_PITCH_Y * Math.trunc(i / KEYS_PER_ROW);
    const icon = context.keyIcon(key);
    // The spread makes a copy with the other canvas size, so the icon that the context handed out
    // keeps its own.
    if (icon) drawSpriteScaled(raster, { ...icon, ...ICON_CANVAS }, x, y, KEY_WIDTH, KEY_HEIGHT);
    // Tested even when the icon is missing, so the key can still be named. The gaps between icons
    // belong to no key.
    if (inBox(mouse.x, mouse.y, x, y, KEY_WIDTH, KEY_HEIGHT)) hovered = key;
  }
  // The name waits until the loop is over, or later icons would be drawn across it.
  const name = hovered > 0 ? context.itemName(hovered) : null;
  if (name) drawNameAtPointer(context, name);
}

/** The edges lie over the inner halves of the corners. */
function drawBox(
  { raster, sprite }: DelvingDrawContext,
  x: number,
  y: number,
  width: number,
  height: number,
): void {
  const tile = (id: number, flip: boolean, flipDown: boolean, ...area: Area) => {
    const found = sprite(id, flip, flipDown);
    if (found) drawSpriteTiled(raster, found, ...area);
  };
  const corner = (flip: boolean, flipDown: boolean, left: number, top: number) => {
    const found = sprite(CORNER, flip, flipDown);
    if (found) drawSpriteBlendedPadded(raster, found, left, top);
  };
  // The left and top of the corners on the far sides, not the box's outer limit.
  const right = x + width - EDGE;
  const bottom = y + height - EDGE;
  // The background goes first because the corners and edges must cover its rim.
  tile(BACKGROUND, false, false, x + 1, y + 1, width - 1, height - 1);
  corner(true, false, x, y);
  // The picture as stored serves the top right; flipping it across, down or both ways gives the
  // other three.
  corner(false, false, right, y);
  corner(true, true, x, bottom);
  corner(false, true, right, bottom);
  tile(VERTICAL_EDGE, true, false, x, y + EDGE / 2, EDGE, height - EDGE);
  tile(HORIZONTAL_EDGE, false, false, x + EDGE / 2, y, width - EDGE, EDGE);
  tile(VERTICAL_EDGE, false, false, right, y + EDGE / 2, EDGE, height - EDGE);
  tile(HORIZONTAL_EDGE, true, true, x + EDGE / 2, bottom, width - EDGE, EDGE);
}

type Area = readonly [x: number, y: number, width: number, height: number];

const NAME_OPACITY = 184;
const NAME_HEIGHT = 22;

/** In a box above the pointer, which keeps to the canvas at its left and top. */
export function drawNameAtPointer(context: DelvingDrawContext, name: string): void {
  const { fonts, menu, mouse, raster } = context;
  if (menu.open) return;
  const textWidth = fonts.regular.measure(name);
  const width = textWidth + 4;
  // Centred on the pointer until that would pass the left side. In the next line, a pointer at y =
  // 10 would give -14, so the box starts at 1 instead.
  const x = Math.max(mouse.x - (width >> 1), 1);
  const y = Math.max(mouse.y - 24, 1);
  const fill = darkThemePick(0x383023, 0x1e1e1e);
  const border = darkThemePick(0x5a5245, 0x4a4a4a);
  raster.fillRect(x, y, width, NAME_HEIGHT, fill, NAME_OPACITY);
  raster.drawRect(x, y, width, NAME_HEIGHT, border, NAME_OPACITY);
  // Both halves round down alike, so the text starts 2 pixels inside the box for odd and even
  // widths: 51 gives 27 - 25.
  const left = x + (width >> 1) - (textWidth >> 1);
  fonts.regular.draw(raster, name, left, y + 10 + (fonts.regular.ascent >> 1), WHITE, BLACK);
}
