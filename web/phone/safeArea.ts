// What the phone's notch, corners and bars cover of the canvas. The page's style knows how far they reach into the
// page, in its own pixels.
import type { Rectangle, Size } from "../../src/core/geometry";
import type { SafeArea } from "../../src/ui/phone/mobileLayout";

/** Needs the canvas as large as the page shows it. */
export function readMobileSafeArea(canvas: HTMLCanvasElement, size: Size): SafeArea {
  const style = getComputedStyle(document.body);
  const inset = (side: string) => Number.parseFloat(style.getPropertyValue(`--safe-${side}`)) || 0;
  const insets = {
    left: inset("left"),
    right: inset("right"),
    top: inset("top"),
    bottom: inset("bottom"),
  };
  const page = { width: window.innerWidth, height: window.innerHeight };
  return coveredArea(insets, page, canvas.getBoundingClientRect(), size);
}

/** On a phone held upright the canvas has black bars above and below it, which take most of what is covered. */
export function coveredArea(
  insets: SafeArea,
  page: Size,
  shown: Rectangle,
  canvas: Size,
): SafeArea {
  const across = shown.width ? canvas.width / shown.width : 1;
  const down = shown.height ? canvas.height / shown.height : 1;
  const covered = (inset: number, bar: number, scale: number) =>
    // A bar that is less than a pixel wide isn't seen.
    Math.round(Math.max(0, inset - Math.trunc(bar)) * scale);
  return {
    left: covered(insets.left, shown.x, across),
    right: covered(insets.right, page.width - shown.x - shown.width, across),
    top: covered(insets.top, shown.y, down),
    bottom: covered(insets.bottom, page.height - shown.y - shown.height, down),
  };
}
