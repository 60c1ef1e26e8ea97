// What the phone's notch, corners and bars cover of the canvas. The page's style knows it in pixels of the
// page.
import type { Size } from "../../src/core/geometry";
import type { SafeArea } from "../../src/ui/phone/mobileLayout";

/** Needs the canvas as large as the page shows it. */
export function readMobileSafeArea(canvas: HTMLCanvasElement, { height, width }: Size): SafeArea {
  const style = getComputedStyle(document.body);
  const shown = canvas.getBoundingClientRect();
  const inset = (side: string, scale: number) =>
    Math.round((Number.parseFloat(style.getPropertyValue(`--safe-${side}`)) || 0) * scale);
  const across = shown.width ? width / shown.width : 1;
  const down = shown.height ? height / shown.height : 1;
  return {
    left: inset("left", across),
    right: inset("right", across),
    top: inset("top", down),
    bottom: inset("bottom", down),
  };
}
