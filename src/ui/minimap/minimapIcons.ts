// The small buttons beside the minimap: the money pouch, the world map and the teleports.
import { inBox, type Point } from "../../core/geometry";
import type { MouseSample } from "../../input/MouseState";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSprite, type Sprite } from "../../rendering/sprites/sprite";
import { type ChromeLook, VARN_CHROME } from "./orbLayout";

export interface MinimapIconState {
  readonly chrome: ChromeLook;
  readonly mouse: Pick<MouseSample, "x" | "y">;
}

/** A picture of the first sprite store. */
interface IconAssets {
  sprite(id: number): Sprite | null;
}

interface IconSprites {
  readonly plain: number;
  readonly hovered: number;
}

const COIN_ORB: IconSprites = { plain: 592, hovered: 630 };
const COIN_ORB_VARN: IconSprites = { plain: 1183, hovered: 1184 };
const MAP_ORB_VARN: IconSprites = { plain: 1182, hovered: 1181 };
const WORLD_MAP: IconSprites = { plain: 1204, hovered: 1205 };
const TELE_ICON = 971;

const BUTTON_SIZE = 34;
const MAP_ORB_SIZE = 30;

const isVarn = ({ chrome }: MinimapIconState): boolean => chrome.frameRevision === VARN_CHROME;

/** `xOffset` is where the minimap's panel begins in the fixed layout. */
export function drawCoinOrb(
  raster: Raster2D,
  assets: IconAssets,
  state: MinimapIconState,
  xOffset: number,
): void {
  const { canvasWidth, resized } = state.chrome;
  const varn = isVarn(state);
  const sprites = varn ? COIN_ORB_VARN : COIN_ORB;
  if (resized) {
    const x = canvasWidth - (varn ? 115 : 67);
    const y = varn ? 160 : 165;
    drawIcon(raster, assets, sprites, isOverButton(state.mouse, x, y), x, y);
  } else if (varn) {
    drawIcon(raster, assets, sprites, isOver(state, 676, 136, 60, 34), 153 + xOffset, 132);
  } else {
    drawIcon(raster, assets, sprites, isOver(state, 515, 85, BUTTON_SIZE), xOffset - 2, 84);
  }
}

/** The button alone, in the older look. */
export function drawCoinButton(
  raster: Raster2D,
  assets: IconAssets,
  isHovered: boolean,
  x: number,
  y: number,
): void {
  drawIcon(raster, assets, COIN_ORB, isHovered, x, y);
}

/** The world map's button, in the look that has it on the panel. */
export function drawMapOrb(
  raster: Raster2D,
  assets: IconAssets,
  state: MinimapIconState,
  xOffset: number,
): void {
  if (!isVarn(state)) return;
  const x = state.chrome.resized ? state.chrome.canvasWidth - 45 : 205 + xOffset;
  const y = state.chrome.resized ? 135 : 35;
  drawIcon(raster, assets, MAP_ORB_VARN, isOver(state, x, y, MAP_ORB_SIZE), x, y);
}

/** The world map's button of the other looks' resizable layout. */
export function drawWorldMapOrb(
  raster: Raster2D,
  assets: IconAssets,
  state: MinimapIconState,
  xOffset: number,
): void {
  const x = state.chrome.canvasWidth - 45 + xOffset;
  drawIcon(raster, assets, WORLD_MAP, isOver(state, x, 135, BUTTON_SIZE), x, 135);
}

export function drawTeleIcon(
  raster: Raster2D,
  assets: IconAssets,
  state: MinimapIconState,
  xOffset: number,
): void {
  const varn = isVarn(state);
  if (state.chrome.resized)
    drawTeleButton(raster, assets, state.chrome.canvasWidth - 28 + xOffset, varn ? 157 : 110);
  else drawTeleButton(raster, assets, (varn ? 210 : 39) + xOffset, varn ? 60 : 136);
}

export function drawTeleButton(raster: Raster2D, assets: IconAssets, x: number, y: number): void {
  const sprite = assets.sprite(TELE_ICON);
  if (sprite) drawSprite(raster, sprite, x, y);
}

/** Whether the pointer is on a round button with its corner at (left, top). */
export const isOverButton = (mouse: Point, left: number, top: number): boolean =>
  inBox(mouse.x, mouse.y, left, top, BUTTON_SIZE, BUTTON_SIZE);

const isOver = (
  { mouse }: MinimapIconState,
  left: number,
  top: number,
  width: number,
  height = width,
): boolean => inBox(mouse.x, mouse.y, left, top, width, height);

function drawIcon(
  raster: Raster2D,
  assets: IconAssets,
  { hovered, plain }: IconSprites,
  isHovered: boolean,
  x: number,
  y: number,
): void {
  const sprite = assets.sprite(isHovered ? hovered : plain);
  if (sprite) drawSprite(raster, sprite, x, y);
}
