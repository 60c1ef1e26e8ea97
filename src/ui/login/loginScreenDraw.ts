// The login screen without its form: background and links, the loading bar, the fade-in.
import type { Point } from "../../core/geometry";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import {
  drawSprite,
  drawSpriteBlended,
  drawSpritePaddedGlow,
  drawSpriteTiled,
} from "../../rendering/sprites/sprite";
import type { Font } from "../../rendering/text/font";
import type {
  ChromeAssets,
  FadeAssets,
  HoverPair,
  LoadingAssets,
  LoginLink,
  LoginStyle,
} from "./loginArt";
import type { FadeResult } from "./loginScreenRouter";

interface ChromeStages {
  pointer(): Point;
  /** Whether the frame's click was pressed in a rectangle. */
  clicked(x: number, y: number, width: number, height: number): boolean;
  openLink?(link: LoginLink): void;
}

export interface LoadingStages extends ChromeStages {
  readonly boldFont: Font;
}

export interface FadeStages extends ChromeStages {
  toggleLoginMusic(): void;
}

export interface LoadProgress {
  readonly text: string;
  readonly percentage: number;
}

interface FadeState {
  readonly fadeValue: number;
  readonly loginMusic: boolean;
  readonly style: LoginStyle;
}

export const LOGIN_LINKS: readonly (Point & { readonly name: LoginLink })[] = [
  { name: "website", x: 21, y: 15 },
  { name: "forums", x: 169, y: 15 },
  { name: "vote", x: 317, y: 15 },
  { name: "store", x: 465, y: 15 },
  { name: "community", x: 613, y: 15 },
];

/** What a canvas that cuts the background off leaves free beside the buttons. */
const LEAST_MARGIN = 4;

const BAR_FILL_WIDTH = 702;
const BAR_FILL_HEIGHT = 32;
const BAR_TEXT_COLOUR = 0xffffff;
const BAR_TEXT_SHADOW = 1;

const FADE_STEP = 4;
const FADE_LIMIT = 255;

/** Where each style has its box around the form; a style without an entry has none. */
const BOX_POSITIONS: Partial<Record<LoginStyle, Point>> = {
  CHRISTMAS: { x: 164, y: 155 },
  EASTER: { x: 164, y: 135 },
  HALLOWEEN: { x: 164, y: 155 },
};

/** Draws the background with its links in the middle of the raster, and answers where it starts. */
function drawLoginScreenChrome(
  raster: Raster2D,
  { background, surroundings, links }: ChromeAssets,
  stages: ChromeStages,
): Point {
  raster.resetClip();
  const x = Math.trunc(raster.width / 2) - Math.trunc(background.width / 2);
  const y = Math.trunc(raster.height / 2) - Math.trunc(background.height / 2);
  if (surroundings) drawSprite(raster, surroundings, 0, 0);
  drawSpriteBlended(raster, background, x, y);
  for (const link of LOGIN_LINKS) {
    const button = links[link.name];
    if (drawButton(raster, button, linkX(raster, button, link, x), y + link.y, stages)) {
      stages.openLink?.(link.name);
    }
  }
  return { x, y };
}

/** Where a link's button starts; they move together where the canvas cuts the background off. */
export function linkX(
  raster: Raster2D,
  { normal }: HoverPair,
  link: (typeof LOGIN_LINKS)[number],
  originX: number,
): number {
  if (originX >= 0) return originX + link.x;
  const room = raster.width - LEAST_MARGIN - normal.width;
  return Math.trunc((LOGIN_LINKS.indexOf(link) * room) / (LOGIN_LINKS.length - 1));
}

export function drawLoginLoadingScreen(
  raster: Raster2D,
  art: LoadingAssets,
  stages: LoadingStages,
  { text, percentage }: LoadProgress,
): void {
  const { x, y } = drawLoginScreenChrome(raster, art, stages);
  const percent = Math.max(1, Math.min(100, percentage));
  drawSpriteBlended(raster, art.bar, x + 6, y + 433);
  const logoX = Math.trunc(raster.width / 2) - Math.trunc(art.logo.width / 2);
  drawSpriteBlended(raster, art.logo, logoX, y + 156);
  const filled = pixelAmount(percent, BAR_FILL_WIDTH);
  drawSpriteTiled(raster, art.barEmpty, x + 35, y + 452, filled, BAR_FILL_HEIGHT);
  raster.resetClip();
  const line = `${text} - ${percent}`;
  stages.boldFont.drawEffectCentered(
    raster,
    line,
    x + 391,
    y + 472,
    BAR_TEXT_COLOUR,
    BAR_TEXT_SHADOW,
  );
}

/** Draws the next step of the fade-in; at its end the screen stands there in full. */
export function drawLoginFadeIn(
  raster: Raster2D,
  art: FadeAssets,
  stages: FadeStages,
  state: FadeState,
): FadeResult {
  const { x, y } = drawLoginScreenChrome(raster, art, stages);
  const music = state.loginMusic ? art.musicOn : art.musicOff;
  const musicX = Math.min(x + 720, raster.width - LEAST_MARGIN - music.normal.width);
  if (drawButton(raster, music, musicX, y + 460, stages)) stages.toggleLoginMusic();
  const fadeValue = advanceFade(state.fadeValue);
  drawSpritePaddedGlow(raster, art.logoSmall, x + 265, y + 68, fadeValue);
  const box = BOX_POSITIONS[state.style];
  if (box) drawSpritePaddedGlow(raster, art.boxSaves, x + box.x, y + box.y, fadeValue);
  return { fadeValue, originX: x, originY: y };
}

/** Draws a button that acts while it is drawn, and answers whether it was clicked. */
function drawButton(
  raster: Raster2D,
  pair: HoverPair,
  x: number,
  y: number,
  stages: ChromeStages,
): boolean {
  drawHover(raster, pair, x, y, stages.pointer());
  return stages.clicked(x, y, pair.hover.width, pair.hover.height);
}

/** Draws the hover picture where the pointer is on the normal one. */
export function drawHover(
  raster: Raster2D,
  { normal, hover }: HoverPair,
  x: number,
  y: number,
  pointer: Point,
): void {
  const hovered =
    pointer.x >= x &&
    pointer.x <= x + normal.width &&
    pointer.y >= y &&
    pointer.y <= y + normal.height;
  drawSpriteBlended(raster, hovered ? hover : normal, x, y);
}

/** That many percent of a length. */
const pixelAmount = (percent: number, pixels: number): number =>
  Math.trunc((pixels * percent) / 100);

const advanceFade = (fadeValue: number): number =>
  fadeValue < FADE_LIMIT ? fadeValue + FADE_STEP : fadeValue;
