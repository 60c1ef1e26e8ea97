/*
 * Puts a fixed line of text on the page and rewrites it every half second from a fresh snapshot.
 * The timer remembers the long-task count between refreshes, and the formatter turns the figures
 * and that difference into text without touching the page.
 */
import type { PerfSnapshot } from "./frameTiming";

const REFRESH_MILLIS = 500;

/** A line of frame figures in the page's corner, which lets every click through. */
export function showTimingOverlay(snapshot: () => PerfSnapshot): void {
  const box = document.createElement("div");
  box.style.cssText =
    "position:fixed;top:0;left:0;z-index:10;padding:2px 6px;pointer-events:none;" +
    "background:rgb(0 0 0/70%);color:#9fe89f;font:12px monospace;white-space:pre";
  document.body.append(box);

  let longTasksSeen = 0;
  setInterval(() => {
    const figures = snapshot();
    // The count is treated as a running total: 7 at the last refresh and 9 now prints "+2".
    box.textContent = timingLine(figures, figures.longTasks.count - longTasksSeen);
    longTasksSeen = figures.longTasks.count;
  }, REFRESH_MILLIS);
}

export function timingLine(figures: PerfSnapshot, newLongTasks: number): string {
  const { passes } = figures;
  const ui =
    passes.chatArea.mean +
    passes.tabArea.mean +
    passes.minimap.mean +
    passes.mobileHud.mean +
    passes.present.mean;
  return (
    `${figures.framesRunPerSec.toFixed(0)}fps ${figures.ticksPerSec.toFixed(0)}t/s ` +
    `p95 ${figures.frameMillis.p95.toFixed(0)}ms | logic ${passes.logic.mean.toFixed(1)} ` +
    `scene ${passes.world.mean.toFixed(1)} ui ${ui.toFixed(1)} | long +${newLongTasks}`
  );
}
