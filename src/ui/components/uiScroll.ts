// The last scroll of anything that scrolls, whoever moved it, for the diagnostics.

export type ScrollSource = "wheel" | "touch" | "arrow" | "track" | "thumb";

/** In place of a component's id. */
export const CHAT_SCROLL = -1;

export const uiScrollRecord = {
  widgetId: 0,
  before: 0,
  after: 0,
  max: 0,
  source: "" as ScrollSource | "",
  /** Of all scrolls that moved something. */
  count: 0,
};

export function reportUiScroll(
  widgetId: number,
  before: number,
  after: number,
  max: number,
  source: ScrollSource,
): void {
  if (before === after) return;
  uiScrollRecord.widgetId = widgetId;
  uiScrollRecord.before = before;
  uiScrollRecord.after = after;
  uiScrollRecord.max = max;
  uiScrollRecord.source = source;
  uiScrollRecord.count = (uiScrollRecord.count + 1) | 0;
}
