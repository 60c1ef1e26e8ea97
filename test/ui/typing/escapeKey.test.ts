/*
 * Checks which windows closeByEscape closes and when it leaves the key to others. Every row builds
 * a small widget tree around one button, runs the key once and compares the log of the closing
 * callback.
 */
import { expect, test } from "vitest";
import { ActionType, newWidget, type Widget } from "../../../src/ui/components/widget";
import { closeByEscape } from "../../../src/ui/typing/escapeKey";

const CLOSE = { atActionType: ActionType.Close };

/** A window of a layer that holds the button, and itself by mistake. */
const closedBy = (button: Partial<Widget>, fullscreenInterfaceId = -1): string[] => {
  const done: string[] = [];
  // Child 9 has no widget, and windows 1 and 2 name each other, so the search must get past an
  // absent child and a cycle on its way to button 3.
  const widgets = [
    Object.assign(newWidget(1, 1), { children: [9, 2] }),
    Object.assign(newWidget(2, 1), { children: [1, 3] }),
    Object.assign(newWidget(3, 1), button),
    newWidget(4, 4),
  ];
  const isHeard = closeByEscape({
    stack: { openInterfaceId: 1, fullscreenInterfaceId },
    widget: (id) => widgets.find((widget) => widget.id === id) ?? null,
    closeTopInterfaces: () => done.push("closed"),
  });
  // The marker stands before the log, so a window closed by a key reported as unheard would show
  // up too.
  return isHeard ? done : ["nobody's", ...done];
};

test.each<[string, string[], ...Parameters<typeof closedBy>]>([
  ["closes a window", ["closed"], CLOSE],
  ["closes a scripted one", ["closed"], { actions: ["Close"] }],
  ["leaves one without a button", ["nobody's"], {}],
  ["leaves one whose button is hidden", ["nobody's"], { ...CLOSE, realHide: true }],
  ["reaches nothing below a fullscreen one", ["nobody's"], CLOSE, 4],
])("the Escape key %s", (_, outcome, ...window) => {
  expect(closedBy(...window)).toEqual(outcome);
});
