// What a left click would do: a line in the corner of the screen, and on demand a box at the pointer.

import type { Point } from "../../core/geometry";
import type { MouseSample } from "../../input/MouseState";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import type { Fonts } from "../../rendering/text/fonts";
import type { Widget } from "../components/widget";
import type { FrameLayout } from "../state/frameLayout";
import type { Selection } from "../state/selection";
import { type CursorStages, type CursorState, updateCursor } from "./customCursor";
import type { Menu } from "./menu";

export interface TooltipState extends CursorState {
  readonly menu: Pick<Menu, "actions" | "count">;
  readonly selection: Pick<
    Selection,
    "itemSelected" | "spellSelected" | "selectedItemName" | "spellTooltip"
  >;
  /** The player wants the box at the pointer. */
  readonly tooltipHover: boolean;
  /** What is under the pointer has a tooltip of its own. */
  readonly hoveredHasTooltip: boolean;
  readonly mouse: Pick<MouseSample, "x" | "y">;
  readonly layout: FrameLayout;
  /** Where a phone has room for the line. */
  phoneLine?(): Point;
}

export interface TooltipStages extends CursorStages {
  readonly fonts: Fonts;
  widget(id: number): Widget | null;
  drawWidgets(root: Widget, x: number, y: number): void;
  clearItemHover?(): void;
}

const LINE: Point = { x: 4, y: 15 };
const WHITE = 0xffffff;
const BLACK = 0;

// The components of the box.
const TOOLTIP_ROOT = 94020;
const TOOLTIP_BOX = 94021;
const TOOLTIP_TEXT = 94002;
const TOOLTIP_SUBTEXT = 94022;
const BOX_PADDING = 8;
const BOX_HEIGHT = 16;

/** The trading post shows its own rows. */
const TRADING_POST = "[CM]";

export function drawTooltip(raster: Raster2D, stages: TooltipStages, state: TooltipState): void {
  if (state.customCursors) updateCursor(stages, state);
  const { menu, selection } = state;
  const isAiming = selection.itemSelected === 1 || selection.spellSelected === 1;
  // A finger isn't over anything before it taps.
  if (!isAiming && (menu.count < 2 || state.phoneLine)) return;
  const text = tooltipText(state);
  if (text.includes(TRADING_POST)) return;
  const isPlain = text.includes("Walk here") || text.includes("Cancel");
  if (state.tooltipHover && !state.hoveredHasTooltip && !isPlain && !overPanel(state)) {
    drawHoverBox(stages, state, text);
    stages.clearItemHover?.();
  }
  const others = menu.count - 2;
  const line = others > 0 ? `${text}<col=ffffff> / ${others} more options` : text;
  const { x, y } = state.phoneLine?.() ?? LINE;
  stages.fonts.bold.drawEffect(raster, line, x, y, WHITE, BLACK);
}

function tooltipText({ menu, selection }: TooltipState): string {
  if (menu.count < 2) {
    if (selection.itemSelected === 1) return `Use ${selection.selectedItemName} with...`;
    if (selection.spellSelected === 1) return `${selection.spellTooltip}...`;
  }
  return menu.actions[menu.count - 1] ?? "";
}

function drawHoverBox(stages: TooltipStages, state: TooltipState, text: string): void {
  const { x: mouseX, y: mouseY } = state.mouse;
  const { resized } = state.layout;
  const width = stages.fonts.small.measure(text) + BOX_PADDING;
  const root = stages.widget(TOOLTIP_ROOT);
  const box = stages.widget(TOOLTIP_BOX);
  const line = stages.widget(TOOLTIP_TEXT);
  const subtext = stages.widget(TOOLTIP_SUBTEXT);
  if (box) {
    box.layoutHeight = BOX_HEIGHT;
    box.layoutWidth = width;
  }
  if (root?.childX) root.childX[1] = BOX_PADDING + (width >> 1);
  if (line) line.text = `<col=ff9040>${text}`;
  if (subtext) subtext.text = "";

  let x = resized ? mouseX + 1 : mouseX - 3;
  let y = resized ? mouseY + 5 : mouseY;
  if (!resized && mouseX >= 0 && mouseX <= 515 && mouseY >= 0 && mouseY <= 337) {
    // The box stays in the 3D view.
    x = Math.min(x, 502 - width);
    y = Math.min(y, 307);
  }
  if (root && mouseX >= 0 && mouseY >= 0) stages.drawWidgets(root, x, y);
}

/** Whether the pointer is over the side panel. */
function overPanel({ layout, mouse }: TooltipState): boolean {
  const { canvasHeight, canvasWidth, resized } = layout;
  const { x: mouseX, y: mouseY } = mouse;
  if (!resized) return mouseX >= 527 && mouseX <= 721 && mouseY >= 205 && mouseY <= 434;
  return (
    mouseX >= canvasWidth - 202 &&
    mouseX <= canvasWidth &&
    mouseY >= canvasHeight - 347 &&
    mouseY <= canvasHeight
  );
}
