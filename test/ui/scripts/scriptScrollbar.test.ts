/*
 * Builds a vertical scrollbar by script and checks where its pieces lie as the content scrolls.
 * `barOf` joins a bar, a list and a sibling, all 200 high, and the script puts wheel hooks on the
 * three of them. A turn over any one moves list and sibling together and lays out the thumb again,
 * which the tests read back from the bar's created pieces.
 */
import { expect, test } from "vitest";
import type { Widget } from "../../../src/ui/components/widget";
import { scrollbarVerticalGraphics2 } from "../../../src/ui/scripts/scriptScrollbar";
import { type Fields, widgetOf } from "../widgetDrawing";
import { scriptsOf } from "./scripting";

/** A bar beside content, both 200 high, and a component that scrolls along, `apart` pixels beside it. */
function barOf(content: Fields, apart = 50) {
  const bar = widgetOf(1, { width: 16, height: 200 });
  const list = widgetOf(2, { height: 200, ...content });
  const sibling = widgetOf(3, { height: 200, aspectX: apart, ...content });
  const { created, runtime } = scriptsOf([bar, list, sibling]);
  scrollbarVerticalGraphics2(runtime, bar, list, sibling, 10, 11, 12, 13, 14, 15);
  const turn = (component: Widget, mouseY: number) =>
    component.onMouseWheelHook?.({ component, mouseX: 0, mouseY });
  /** Sprite, place and height of each piece. */
  const pieces = () =>
    created(bar).map((piece) => [piece?.spriteGroup, piece?.aspectY, piece?.height]);
  return { bar, list, pieces, sibling, turn };
}

const [up, down] = [
  [14, 0, 16],
  [15, 184, 16],
];

test("a scrollbar shows how much of the content is seen, and the wheel moves both", () => {
  const { bar, list, pieces, sibling, turn } = barOf({ scrollHeight: 600 });
  const trough = [10, 16, 168];
  // The buttons take 16 at each end, which leaves a trough of 200 - 32 = 168. The thumb gets the
  // share that is seen: 168 * 200 / 600 = 56.
  expect(pieces()).toEqual([trough, [12, 16, 56], [11, 16, 5], [13, 67, 5], up, down]);
  turn(sibling, 2);
  expect([list.scrollY, sibling.scrollY]).toEqual([90, 90]);
  // One step is 45 pixels. At 90 of the 400 that can be scrolled, the thumb has gone 90 * 112 /
  // 400 = 25 of its free 112 pixels, from 16 to 41.
  expect(pieces()).toEqual([trough, [12, 41, 56], [11, 41, 5], [13, 92, 5], up, down]);
  turn(bar, 9);
  expect([list.scrollY, pieces()[1][1]]).toEqual([400, 128]);
  turn(list, -50);
  expect([list.scrollY, pieces()[1][1]]).toEqual([0, 16]);
});

test("a turn over two components that cover each other counts once", () => {
  const { list, sibling, turn } = barOf({ scrollHeight: 600 }, 0);
  turn(list, 1);
  turn(sibling, 1);
  expect([list.scrollY, sibling.scrollY]).toEqual([45, 45]);
});

// The thumb never gets shorter than 10: for the very long content its share would be below one
// pixel, and at the end it lies at 16 + 168 - 10 = 174. A stored scroll of 500 is cut to 600 - 200
// = 400.
test.each([
  ["nothing to scroll", {}, 0, [12, 16, 168]],
  ["content as high as its view", { scrollHeight: 200 }, 0, [12, 16, 168]],
  ["very long content", { scrollHeight: 100_000, scrollY: 99_800 }, 99_800, [12, 174, 10]],
  ["content that has become shorter", { scrollHeight: 600, scrollY: 500 }, 400, [12, 128, 56]],
])("a scrollbar for %s", (_, content, scrollY, thumb) => {
  const { list, pieces } = barOf(content);
  expect([list.scrollY, pieces()[1]]).toEqual([scrollY, thumb]);
});
