// Widgets that show text: its colour and wording follow the player's state.
import { NO_SHADOW } from "../../rendering/text/BitmapFont";
import { typedText } from "../components/fieldSelection";
import { formatNumberToLetter, interfaceIntToString, parseVmInt } from "../components/numberFormat";
import type { Widget } from "../components/widget";
import type { WidgetDrawContext } from "./widgetDrawContext";

type TextContext = Pick<
  WidgetDrawContext,
  | "raster"
  | "widget"
  | "font"
  | "hovered"
  | "isSelected"
  | "evaluate"
  | "awaitingServer"
  | "backDialogId"
>;

const LOGOUT_ID = 2458;
/** The name over a boss's picture, which the tallest of them would hide. */
const NPC_NAME_ID = 41022;
const TALL_NPC = "Black Wyrm Queen";
const TALL_NPC_DROP = 40;

const CONTINUE_ACTION = 6;
const SHADOW = 0;

/** How interfaces write a line break: a backslash and an n. */
const LINE_BREAK = "\\n";
const IMAGE_TAG = "<img=";
const IMAGE_WIDTH = 14;

const YELLOW = 0xffff00;
const BLUE = 0x0000ff;
const GREEN = 0x00c000;
const WHITE = 0xffffff;

/** `rootId` is the layer that the widget is drawn in. */
export function drawTextWidget(
  widget: Widget,
  context: TextContext,
  x: number,
  y: number,
  rootId: number,
): void {
  const font = context.font(widget.font);
  if (!font) return;
  const { raster } = context;
  const selected = context.isSelected(widget);
  const typed = typedText(widget);
  if (typed !== null) {
    // It is plain text, whatever it looks like.
    const line = widget.toggled ? `${typed}*` : typed;
    const colour = colourOf(widget, selected, context);
    font.draw(raster, line, x, y + font.ascent, colour, widget.textShadow ? SHADOW : NO_SHADOW);
    return;
  }
  let text = widget.id === LOGOUT_ID ? "Click here to logout" : (widget.text ?? "");
  let indent = 0;
  if (text.includes(IMAGE_TAG)) ({ text, indent } = extractImageTag(text));
  if (selected && widget.enabledMessage) text = widget.enabledMessage;
  let colour = colourOf(widget, selected, context);
  if (widget.atActionType === CONTINUE_ACTION && context.awaitingServer()) {
    text = "Please wait...";
    colour = widget.disabledColor;
  }
  if (rootId === context.backDialogId()) colour = onParchment(colour);
  const shadow = widget.textShadow ? SHADOW : NO_SHADOW;

  text = substituteValues(text, widget, context.evaluate);
  const centre = x + Math.trunc(widget.width / 2) + indent;
  const drop = widget.id === NPC_NAME_ID && widget.text === TALL_NPC ? TALL_NPC_DROP : 0;
  let baseline = y + font.ascent;
  for (let start = 0; start < text.length; baseline += font.ascent) {
    const found = text.indexOf(LINE_BREAK, start);
    const end = found === -1 ? text.length : found;
    const line = text.slice(start, end);
    if (widget.centerText) {
      font.drawEffectCentered(raster, line, centre, baseline + drop, colour, shadow);
    } else {
      font.drawEffect(raster, line, x + indent, baseline, colour, shadow);
    }
    start = end + LINE_BREAK.length;
  }
}

function colourOf(widget: Widget, selected: boolean, context: TextContext): number {
  const hoverColour = selected ? widget.enabledMouseOverColor : widget.disabledMouseOverColor;
  if (hoverColour !== 0 && context.hovered(widget)) return hoverColour;
  return selected ? widget.enabledColor : widget.disabledColor;
}

/** The chat box is bright, so what is meant for dark interfaces changes its colour there. */
function onParchment(colour: number): number {
  if (colour === YELLOW) return BLUE;
  return colour === GREEN ? WHITE : colour;
}

/** The text without its image, and how far it moves to leave that its room. */
function extractImageTag(text: string): { text: string; indent: number } {
  const start = text.indexOf(IMAGE_TAG);
  const end = text.indexOf(">", start);
  if (start === -1 || end === -1) return { text, indent: 0 };
  const isImage = parseVmInt(text.slice(start + IMAGE_TAG.length, end)) !== null;
  const tag = text.slice(start, end + 1);
  return {
    text: isImage ? text.replaceAll(tag, "").replaceAll("</img>", "") : text,
    indent: IMAGE_WIDTH,
  };
}

/** Puts the values of the widget's scripts in place of "%1" to "%5". */
export function substituteValues(
  text: string,
  widget: Widget,
  evaluate: (widget: Widget, index: number) => number,
): string {
  if (!text.includes("%")) return text;
  return text.replace(/%([1-5])/g, (_, digit: string) => {
    const value = evaluate(widget, Number(digit) - 1);
    return digit === "1" && isAbbreviated(widget.id)
      ? formatNumberToLetter(value)
      : interfaceIntToString(value);
  });
}

const IN_FULL: ReadonlySet<number> = new Set([13921, 13922, 12171, 12172]);

const isAbbreviated = (id: number): boolean => id < 4000 || (id > 5000 && !IN_FULL.has(id));
