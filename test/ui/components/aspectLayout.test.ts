/*
 * Checks how components with layout modes get their size and position from the space around them.
 * The two tables try single modes against a view of 512 by 334. The later tests build small trees
 * and look widgets up through contextOf, so the layout code writes its results straight into the
 * widgets that are then compared. Sizes have to be settled from the outside in, as a child's share
 * depends on its layer.
 */
import { expect, test } from "vitest";
import {
  computePosition,
  computeSize,
  layoutComponent,
  updateAspectLayout,
} from "../../../src/ui/components/aspectLayout";
import type { Widget } from "../../../src/ui/components/widget";
import { type Fields, widgetOf } from "../widgetDrawing";

/**
 * Gives a component all four modes. Widgets built without it, like the classic one below, keep the
 * size they came with.
 */
const PLACED = { xMode: 0, yMode: 0, widthMode: 0, heightMode: 0 };

const contextOf = (widgets: readonly Widget[]) => ({
  widget: (id: number) => widgets.find((widget) => widget.id === id) ?? null,
});

// Mode 1 gives 512 - 40 = 472. Mode 2 gives 8192 * 512 / 16384 = 256, and -100 * 512 / 16384 =
// -3.125 loses its fraction to become -3.
test.each([
  // Pixels, all but some pixels, parts of 16384, and a size that the decoder gave.
  [0, 40, 40],
  [1, 40, 472],
  [2, 8192, 256],
  [2, -100, -3],
  [-1, 40, 7],
])("a size of mode %i and value %i is %i in a view of 512", (widthMode, layoutWidth, width) => {
  const widget = widgetOf(1, { width: 7, widthMode, layoutWidth });
  // In the last row the width stays 7 and the answer is false; in the others it is true.
  expect(computeSize(widget, 512, 334)).toBe(width !== 7);
  expect(widget.width).toBe(width);
});

test.each([
  [0, 10, 100, 10],
  [1, 10, 100, 216],
  // Centring rounds towards zero, parts round down.
  [1, 0, 601, -44],
  [2, 10, 100, 402],
  [3, -100, 100, -4],
  [4, 8192, 100, 462],
  [5, 8192, 100, 156],
  [7, 8192, 100, 156],
])("mode %i puts value %i of a component %i wide at %i", (xMode, layoutX, width, aspectX) => {
  const widget = widgetOf(1, { width, xMode, layoutX });
  computePosition(widget, 512, 334);
  expect(widget.aspectX).toBe(aspectX);
});

test("a layer places what it holds in its content, and keeps its scrolling in reach", () => {
  const half: Fields = { ...PLACED, heightMode: 2, layoutHeight: 8192 };
  const root = widgetOf(1, { xMode: 0, children: [2] });
  const layer = widgetOf(2, {
    ...PLACED,
    layoutWidth: 100,
    layoutHeight: 100,
    scrollHeight: 800,
    scrollX: 5,
    scrollY: 900,
    children: [3, 4],
    cc: [0, 5],
  });
  const [inside, classic, created] = [
    widgetOf(3, half),
    widgetOf(4, { height: 9 }),
    widgetOf(5, half),
  ];
  // A component 0 exists, but an unused place of a created list doesn't mean it.
  const zero = widgetOf(0, half);
  // No widget has the id -1, so the root is reached through the 1 in the list.
  updateAspectLayout(-1, [-1, 1], contextOf([root, layer, inside, classic, created, zero]));
  // With 800 of content in a height of 100, scrollY can be 700 at most. There is no wider content,
  // so scrollX falls back to 0.
  expect([layer.scrollX, layer.scrollY]).toEqual([0, 700]);
  // Half of the content's 800 is 400, not half of the visible 100. The last 0 shows that the
  // unused place was passed over.
  expect([inside, classic, created, zero].map(({ height }) => height)).toEqual([400, 9, 400, 0]);
});

// Layer 2 names itself as its child. Following that without a stop would never return, so the
// test's main point is that it ends at all.
test("a layer inside itself ends the walk", () => {
  const root = widgetOf(1, { xMode: 0, children: [2] });
  const layer = widgetOf(2, { ...PLACED, layoutWidth: 9, children: [2] });
  updateAspectLayout(1, [], contextOf([root, layer]));
  expect(layer.width).toBe(9);
});

test("a single component is placed in its parent, or in the main view", () => {
  const parent = widgetOf(1, { width: 50, height: 50 });
  const [child, orphan] = [
    widgetOf(2, { ...PLACED, xMode: 2 }, 1),
    widgetOf(3, { ...PLACED, xMode: 2 }, -1),
  ];
  for (const widget of [child, orphan]) layoutComponent(widget, contextOf([parent]));
  // Mode 2 puts a component without any width at the far edge: 50 in its parent, 512 in the main
  // view.
  expect([child.aspectX, orphan.aspectX]).toEqual([50, 512]);
});
