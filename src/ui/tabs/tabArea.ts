// The side panel: the strip of its tabs, and the interface of the open one.

import type { Point } from "../../core/geometry";
import type { Widget } from "../components/widget";
import type { FrameLayout } from "../state/frameLayout";
import type { InterfaceStackState } from "../state/interfaceStack";
import { openTabInterface, type PanelState } from "../state/panels";
import { SMALL_TABS } from "./tabStripState";

const FIXED_X_OFFSET = 520;
const FIXED_Y_OFFSET = 168;
export const TAB_PANEL_WIDTH = 190;
export const TAB_PANEL_HEIGHT = 261;
/** The height of the strip in one row and in two. */
const SMALL_TABS_Y = 37;
const LARGE_TABS_Y = 74;

const NONE = -1;

interface TabAreaState {
  readonly layout: FrameLayout;
  readonly panels: PanelState;
  readonly ui: { readonly stack: InterfaceStackState };
}

export interface TabAreaStages {
  handleTabArea?(fixed: boolean): void;
  drawInterface?(widget: Widget, x: number, y: number, width: number, height: number): void;
  statusBars?(resized: boolean, xOffset: number, yOffset: number): void;
  itemHoverTooltip?(xOffset: number, yOffset: number): void;
  initDrawingArea?(): void;
}

export class MissingTabInterface extends Error {
  override name = "MissingTabInterface";

  readonly id: number;

  constructor(id: number) {
    super(`the tab area was asked to draw interface ${id}, which the cache does not hold`);
    this.id = id;
  }
}

/** Answers the interface that it has drawn. */
export function drawTabArea(
  state: TabAreaState,
  stages: TabAreaStages,
  input: { widget(id: number): Widget | null },
): number | null {
  const { layout, panels } = state;
  const { resized } = layout;
  const { showTab } = panels;
  const xOffset = resized ? 0 : FIXED_X_OFFSET;
  const yOffset = resized ? 0 : FIXED_Y_OFFSET;
  stages.handleTabArea?.(!resized);

  const id = showTab ? shownTabInterface(state) : NONE;
  if (id !== NONE) {
    const widget = input.widget(id);
    if (!widget) throw new MissingTabInterface(id);
    const { x, y } = tabPanelOrigin(layout);
    stages.drawInterface?.(widget, x, y, TAB_PANEL_WIDTH, TAB_PANEL_HEIGHT);
  }

  if (!resized || showTab) stages.statusBars?.(resized, xOffset, yOffset);
  if (!resized) stages.itemHoverTooltip?.(xOffset, yOffset);
  stages.initDrawingArea?.();
  return id === NONE ? null : id;
}

/** What the side panel shows: some interfaces bring one of their own. */
export const shownTabInterface = ({ panels, ui }: Pick<TabAreaState, "panels" | "ui">): number =>
  ui.stack.invOverlayInterfaceId === NONE
    ? openTabInterface(panels)
    : ui.stack.invOverlayInterfaceId;

/** The top left corner of the open tab's interface. */
export function tabPanelOrigin({ canvasHeight, canvasWidth, resized }: FrameLayout): Point {
  if (!resized) return { x: FIXED_X_OFFSET + 28, y: FIXED_Y_OFFSET + 37 };
  const strip = canvasWidth >= SMALL_TABS ? SMALL_TABS_Y : LARGE_TABS_Y;
  return { x: canvasWidth - 197, y: canvasHeight - strip - 267 };
}
