// The arrow with which the server points at something on the screen. It comes and goes, and says more to
// a pointer that is over it.
import { vmSplit } from "../../core/vmSplit";
import type { MouseSample } from "../../input/MouseState";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSprite, drawSpriteWithOpacity, type Sprite } from "../../rendering/sprites/sprite";
import { NO_SHADOW } from "../../rendering/text/BitmapFont";
import type { Fonts } from "../../rendering/text/fonts";
import type { ScreenHint } from "../state/screenHint";

/** The arrow of type 0; those of the other types follow. */
const ARROW_SPRITES = 648;
const ARROW_MAX = 255;

/** Where over the arrow the pointer calls up the box, from the arrow's corner, edges included. */
const HOVER = { left: 40, right: 80, bottom: 106 } as const;

/** The box stands to the left of the arrow, the wider the longer its title. */
const BOX = { left: -107, top: 3, width: 130, height: 110, widthPerCharacter: 5 } as const;
const BACK_COLOUR = 0;
const BACK_OPACITY = 75;
/** Around the box, clockwise from its top left corner. */
const BORDER = {
  topLeft: 622,
  top: 623,
  topRight: 624,
  right: 625,
  bottomRight: 626,
  bottom: 627,
  bottomLeft: 628,
  left: 629,
} as const;

const TITLE_X = 25;
const TITLE_Y = 20;
const TEXT_X = 94;
const TEXT_Y = 38;
const LINE_PITCH = 16;
const WHITE = 0xffffff;
const LINE_SEPARATOR = "---";

const Phase = { RISING: 0, HOLDING: 1, FALLING: 2 } as const;

/** How the arrow comes and goes; the next arrow goes on where the last one was. */
interface ArrowAnimation {
  opacity: number;
  /** For how many frames it has been at its brightest. */
  hold: number;
  state: (typeof Phase)[keyof typeof Phase];
}

export const newArrowAnimation = (): ArrowAnimation => ({
  opacity: 0,
  hold: 0,
  state: Phase.RISING,
});

export interface HintArrowContext {
  readonly raster: Raster2D;
  readonly fonts: Fonts;
  readonly mouse: Pick<MouseSample, "x" | "y">;
  /** From the first sprite store. */
  storeSprite(id: number): Sprite | null;
}

export function drawArrow(
  hint: Readonly<ScreenHint>,
  animation: ArrowAnimation,
  context: HintArrowContext,
): void {
  const { mouse, raster, storeSprite } = context;
  const { drawX, drawY, type2, speed, pause } = hint;
  const arrow = storeSprite(ARROW_SPRITES + type2);
  if (arrow) drawSpriteWithOpacity(raster, arrow, drawX, drawY, animation.opacity);
  advanceArrow(speed, pause, animation);
  const isOverArrow =
    mouse.x >= drawX + HOVER.left &&
    mouse.x <= drawX + HOVER.right &&
    mouse.y >= drawY &&
    mouse.y <= drawY + HOVER.bottom;
  if (isOverArrow) drawBox(hint, context);
}

function drawBox(
  { title, information, drawX, drawY }: Readonly<ScreenHint>,
  context: HintArrowContext,
): void {
  const { raster, fonts } = context;
  const extraWidth = BOX.widthPerCharacter * title.length;
  const left = drawX + BOX.left - extraWidth;
  const top = drawY + BOX.top;
  drawBorder(left, top, BOX.width + extraWidth, BOX.height, context);
  vmSplit(information, LINE_SEPARATOR).forEach((line, at) => {
    const baseline = top + TEXT_Y + LINE_PITCH * at;
    fonts.regular.drawEffectCentered(raster, line, left + TEXT_X, baseline, WHITE, NO_SHADOW);
  });
  const titleX = left + TITLE_X + Math.trunc(fonts.bold.measure(title) / 2);
  fonts.bold.drawEffect(raster, title, titleX, top + TITLE_Y, WHITE, NO_SHADOW);
}

/** One frame of the arrow. */
export function advanceArrow(speed: number, pause: number, animation: ArrowAnimation): void {
  switch (animation.state) {
    case Phase.RISING:
      animation.opacity = Math.min(animation.opacity + speed, ARROW_MAX);
      if (animation.opacity === ARROW_MAX) animation.state = Phase.HOLDING;
      break;
    case Phase.HOLDING:
      // The next hint may hold for a shorter time than this one already did.
      if (animation.hold < pause) {
        animation.hold++;
      } else {
        animation.hold = 0;
        animation.state = Phase.FALLING;
      }
      break;
    case Phase.FALLING:
      animation.opacity = Math.max(animation.opacity - speed, 0);
      if (animation.opacity === 0) animation.state = Phase.RISING;
      break;
  }
}

/** A box whose border is put together from whole pieces. */
function drawBorder(
  x: number,
  y: number,
  width: number,
  height: number,
  { raster, storeSprite }: HintArrowContext,
): void {
  const { width: pieceWidth } = required(storeSprite, BORDER.top);
  const { height: pieceHeight } = required(storeSprite, BORDER.right);
  const across = Math.trunc(width / pieceWidth);
  const down = Math.trunc(height / pieceHeight);
  const right = x + across * pieceWidth;
  const bottom = y + down * pieceHeight;
  raster.opacityFillRect(
    x + pieceWidth,
    y + pieceHeight,
    right - x - pieceWidth,
    bottom - y - pieceHeight,
    BACK_COLOUR,
    BACK_OPACITY,
  );
  const place = (id: number, left: number, top: number) => {
    const piece = storeSprite(id);
    if (piece) drawSprite(raster, piece, left, top);
  };
  place(BORDER.topLeft, x, y);
  place(BORDER.topRight, right, y);
  place(BORDER.bottomRight, right, bottom);
  place(BORDER.bottomLeft, x, bottom);
  for (let i = 1; i < across; i++) {
    place(BORDER.top, x + i * pieceWidth, y);
    place(BORDER.bottom, x + i * pieceWidth, bottom);
  }
  // The corners of the top are two pieces high.
  for (let i = 2; i < down; i++) {
    place(BORDER.right, right, y + i * pieceHeight);
    place(BORDER.left, x, y + i * pieceHeight);
  }
}

function required(storeSprite: HintArrowContext["storeSprite"], id: number): Sprite {
  const sprite = storeSprite(id);
  if (!sprite) throw new TypeError(`sprite ${id} is not in the store`);
  return sprite;
}
