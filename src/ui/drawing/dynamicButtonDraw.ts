// Draws the components of dynamic buttons in their idle, hovered and toggled looks.

import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSprite, type Sprite } from "../../rendering/sprites/sprite";
import { NO_SHADOW } from "../../rendering/text/BitmapFont";
import type { Font } from "../../rendering/text/font";
import type { ButtonBox, ButtonComponent } from "../components/DynamicButtons";
import type { SpriteRef } from "../components/spriteRef";

/**
 * Paints a button from its list of components, choosing for each the look that fits the hovered
 * and toggled flags. renderDynamicButton goes through the list, renderComponent picks a painter by
 * kind, and the painters write straight to the raster. Backgrounds react to both flags, sprites
 * and texts only to toggling, boxes and lines to neither. No state is kept between calls, so the
 * flags have to be passed anew each time.
 */
interface ButtonContext {
  readonly raster: Raster2D;
  sprite(ref: SpriteRef | null): Sprite | null;
  font(index: number): Font | null;
}

/**
 * Narrows the union to one kind, so that a painter can read the fields which only that kind has.
 */
type Kind<Name> = Extract<ButtonComponent, { kind: Name }>;

const SHADOW = 0;
const NONE = -1;

/** Draws a button with its top left corner at (x, y), later components over earlier ones. */
export function renderDynamicButton(
  context: ButtonContext,
  components: readonly ButtonComponent[],
  hovered: boolean,
  toggled: boolean,
  x: number,
  y: number,
): void {
  for (const component of components) {
    renderComponent(context, component, hovered, toggled, x, y);
  }
}

function renderComponent(
  context: ButtonContext,
  component: ButtonComponent,
  hovered: boolean,
  toggled: boolean,
  x: number,
  y: number,
): void {
  // A background sits at the button's own corner, so it leaves before the offsets are added.
  if (component.kind === "background") {
    renderBackground(context, component, hovered, toggled, x, y);
    return;
  }
  const left = x + component.offsetX;
  const top = y + component.offsetY;
  switch (component.kind) {
    case "box":
      renderBoxes(context.raster, component.boxes, left, top);
      break;
    case "line": {
      const { width, height, color, opacity } = component;
      context.raster.alphaFillRect(left, top, width, height, color, opacity);
      break;
    }
    case "sprite":
      // A toggled button without a toggled sprite keeps its ordinary one.
      renderSprite(context, (toggled && component.toggledSprite) || component.sprite, left, top);
      break;
    case "text":
      renderText(context, component, toggled, left, top);
      break;
  }
}

function renderBackground(
  context: ButtonContext,
  look: Kind<"background">,
  hovered: boolean,
  toggled: boolean,
  x: number,
  y: number,
): void {
  const { backgroundType } = look;
  // For types without this ending the toggled flag changes nothing in the background.
  const isToggled = toggled && backgroundType.endsWith("_TOGGLE");
  if (backgroundType.startsWith("SPRITE")) {
    const idle = isToggled ? look.toggledSprite : look.sprite;
    const lit = isToggled ? look.toggledSpriteHovered : look.spriteHovered;
    renderSprite(context, hovered ? lit : idle, x, y);
  } else if (backgroundType.startsWith("RECTANGLE")) {
    const idle = isToggled ? look.toggledBoxes : look.boxes;
    const lit = isToggled ? look.toggledBoxesHovered : look.boxesHovered;
    // Idle boxes don't stand in for missing hovered ones: a null list draws nothing.
    renderBoxes(context.raster, hovered ? lit : idle, x, y);
  }
}

function renderSprite(context: ButtonContext, ref: SpriteRef | null, x: number, y: number): void {
  const sprite = context.sprite(ref);
  if (sprite) drawSprite(context.raster, sprite, x, y);
}

function renderText(
  context: ButtonContext,
  component: Kind<"text">,
  toggled: boolean,
  x: number,
  y: number,
): void {
  const { text, textStyle, toggledColor, centered } = component;
  const font = context.font(textStyle);
  if (!font || !text) return;
  // Only -1 and below mean that there is no toggled colour; 0 is black and counts as one.
  const colour = toggled && toggledColor > NONE ? toggledColor : component.color;
  const shadow = component.shadow ? SHADOW : NO_SHADOW;
  // The component's y is the top of the text, while fonts write from the baseline: y 20 with an
  // ascent of 12 gives 32.
  const baseline = y + font.ascent;
  const { raster } = context;
  // For centred text x is the middle of the line, otherwise its left end.
  if (centered) font.drawEffectCentered(raster, text, x, baseline, colour, shadow);
  else font.drawEffect(raster, text, x, baseline, colour, shadow);
}

function renderBoxes(
  raster: Raster2D,
  boxes: readonly ButtonBox[] | null,
  x: number,
  y: number,
): void {
  if (!boxes) return;
  for (const { offsetX, offsetY, width, height, color, opacity, filled } of boxes) {
    // Opacity affects filled boxes only; an outline takes its colour as it is.
    if (filled) raster.alphaFillRect(x + offsetX, y + offsetY, width, height, color, opacity);
    else raster.rectOutline(x + offsetX, y + offsetY, width, height, color);
  }
}
