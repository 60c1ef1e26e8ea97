/*
 * Checks who gets a turn of the wheel or the drag of a finger, and how far it moves. The helper
 * interfaces builds scrollable layers, and both desktop and phone put them at known places on the
 * screen. Tests then pick points just inside or outside an edge and read the scroll positions and
 * zooms. The changes are made in the shared widgets and context objects, so the calls in a test
 * build on one another.
 */
import { describe, expect, it } from "vitest";
import { newWidget, type Widget } from "../../../src/ui/components/widget";
import {
  applyTouchScroll,
  findScriptedList,
  findTouchScrollTarget,
} from "../../../src/ui/pointer/touchScroll";
import { type WheelScrollContext, wheelScroll } from "../../../src/ui/pointer/wheelScroll";
import { newInterfaceStackState } from "../../../src/ui/state/interfaceStack";
import { widgetOf } from "../widgetDrawing";

const TAB = 1151;
const OPEN = 500;

/** Interfaces by id: each with layers of 100 by 200 and 600 of content, one below the other. */
function interfaces(...roots: { id: number; layers: number }[]): Map<number, Widget> {
  const widgets = new Map<number, Widget>();
  for (const { id, layers } of roots) {
    const root = newWidget(id, id);
    // The layers have the ids right after their root, so TAB + 1 is the first list of the side
    // panel and TAB + 2 the second.
    root.children = Array.from({ length: layers }, (_, at) => id + at + 1);
    root.childX = root.children.map(() => 10);
    root.childY = root.children.map((_, at) => 200 * at);
    widgets.set(id, root);
    for (const child of root.children) {
      const layer = newWidget(child, id);
      // 600 of content in a height of 200 leaves a scroll range of 0 to 400.
      Object.assign(layer, { width: 100, height: 200, scrollHeight: 600 });
      widgets.set(child, layer);
    }
  }
  return widgets;
}

/**
 * The logged-in player's mouse starts over the view, where the wheel moves the camera. Fields
 * passed in replace whole entries, such as a panel's origin by null.
 */
function desktop(also: Partial<WheelScrollContext> = {}) {
  const widgets = interfaces({ id: TAB, layers: 1 }, { id: OPEN, layers: 1 });
  const context = {
    resized: false,
    canvasWidth: 765,
    loggedIn: true,
    mouseX: 300,
    mouseY: 100,
    chatPane: {
      chatContentHeight: 300,
      chatScroll: 0,
      totalItemResults: 0,
      itemResultScrollPos: 0,
    },
    stack: newInterfaceStackState(),
    camera: { zoom: 600 },
    minimap: { zoom: 0 },
    tabInterfaceId: TAB,
    chatOrigin: { x: 0, y: 338 },
    tabPanelOrigin: { x: 548, y: 205 },
    openInterfaceOrigin: { x: 4, y: 4 },
    widget: (id: number) => widgets.get(id) ?? null,
    ...also,
  };
  // The spread copies references, so the page shows what wheelScroll does to the nested chatPane,
  // camera and minimap. Replacing one of them on the page wouldn't reach the context.
  return { ...context, turn: (notches: number) => wheelScroll(context, notches), widgets };
}

describe("the wheel", () => {
  it("scrolls the chat up to its first line, and keeps it from the camera", () => {
    const page = desktop({ mouseX: 1, mouseY: 339 });
    // At 0 the chat is already at its newest line and can't go further down.
    page.turn(1);
    expect(page.chatPane.chatScroll).toBe(0);
    page.turn(-6);
    page.turn(-1);
    // Seven notches up end at 190 of the content's 300, the furthest it goes.
    expect([page.chatPane.chatScroll, page.camera.zoom]).toEqual([190, 600]);
  });

  it("scrolls the side panel's list, but no further up than its top", () => {
    // The list begins at 548 + 10 = 558, so 559 is just inside it.
    const page = desktop({ mouseX: 559, mouseY: 300 });
    page.turn(2);
    // One notch is worth 30.
    expect(page.widgets.get(TAB + 1)?.scrollY).toBe(60);
    // There is no widget 11000 here; the list that moves is the one of 1151.
    const remapped = desktop({ mouseX: 559, mouseY: 300, tabInterfaceId: 11000 });
    remapped.turn(1);
    expect(remapped.widgets.get(TAB + 1)?.scrollY).toBe(30);
    remapped.turn(-2);
    remapped.turn(-1);
    expect(remapped.widgets.get(TAB + 1)?.scrollY).toBe(-30);
  });

  it("scrolls the open interface, which keeps it from the camera", () => {
    const page = desktop({ mouseX: 15, mouseY: 5 });
    // The context holds this same stack object, so the interface counts as open from the next turn
    // on.
    page.stack.openInterfaceId = OPEN;
    page.turn(1);
    page.turn(-2);
    page.turn(-1);
    expect([page.widgets.get(OPEN + 1)?.scrollY, page.camera.zoom]).toEqual([-30, 600]);
  });

  // A canvas whose side panel begins at 1003, 496, for the rows that tell points above it from
  // points over it.
  const large = { resized: true, canvasWidth: 1200, tabPanelOrigin: { x: 1003, y: 496 } };
  // 555 means that two notches reached the camera, 600 that something else held them back. A
  // closed panel or chat, with null for its origin, holds nothing back, so the same spot moves the
  // camera again.
  it.each([
    ["over the view", {}, 555],
    ["over the side panel", { mouseX: 512 }, 600],
    ["before the login", { loggedIn: false }, 600],
    ["above the side panel of a large canvas", { ...large, mouseX: 1100, mouseY: 300 }, 555],
    ["over that panel", { ...large, mouseX: 1150, mouseY: 500 }, 600],
    [
      "where that panel is closed",
      { ...large, mouseX: 1050, mouseY: 510, tabPanelOrigin: null },
      555,
    ],
    ["where the chat is closed", { mouseX: 1, mouseY: 339, chatOrigin: null }, 555],
  ])("moves the camera: %s", (_, also, zoom) => {
    const page = desktop(also);
    page.turn(2);
    expect([page.camera.zoom, page.minimap.zoom]).toEqual([zoom, 0]);
  });

  it.each([
    ["in the fixed layout", { mouseX: 527, mouseY: 149 }],
    ["on a large canvas", { ...large, mouseX: 1100, mouseY: 150 }],
  ])("zooms the minimap as far as it goes: %s", (_, also) => {
    const page = desktop(also);
    // The three turns add up on one page, at 10 a notch: 20, then 220 held at 120, then -280 held
    // at -150.
    const zooms = [2, 20, -40].map((notches) => {
      page.turn(notches);
      return page.minimap.zoom;
    });
    expect([...zooms, page.camera.zoom]).toEqual([20, 120, -150, 600]);
  });
});

describe("a finger", () => {
  // The central interface begins at 100, 50 and the side panel at 500, 0. The scale applies to the
  // central one.
  const phone = (scale = 1) => {
    const widgets = interfaces({ id: TAB, layers: 2 }, { id: OPEN, layers: 1 });
    const layout = {
      widget: (id: number) => widgets.get(id) ?? null,
      openInterfaceId: () => OPEN,
      tabInterfaceId: () => TAB,
      centralOrigin: () => ({ x: 100, y: 50 }),
      centralScale: () => scale,
      panelOrigin: () => ({ x: 500, y: 0 }),
    };
    return { layout, widgets };
  };

  it("drags a list's content", () => {
    const { layout, widgets } = phone(0.5);
    // At scale 0.5 the point 110, 100 is 20, 100 inside the interface, and its layer spans 10 to
    // 110 across.
    const target = findTouchScrollTarget(layout, 110, 100);
    expect(target).toMatchObject({ mode: "content", top: 50, scale: 0.5 });
    if (target) expect(applyTouchScroll(target, 90, -10)).toBe(0);
    // Moving 10 pixels up the screen is 10 / 0.5 = 20 in the content, and the content follows the
    // finger.
    expect(widgets.get(OPEN + 1)?.scrollY).toBe(20);
  });

  it("drags the bar beside a list", () => {
    const { layout, widgets } = phone();
    // The second list spans 510 to 610 across and begins at 200, so 610 is the first column beyond
    // it, where the bar is.
    const target = findTouchScrollTarget(layout, 610, 210);
    expect(target).toMatchObject({ mode: "bar", top: 200 });
    // Without the two arrows of 16 the bar runs from 216 to 384, and its grip is 168 * 200 / 600 =
    // 56 high. The grip is centred on the finger, so 216 + 28 = 244 is the top and 384 - 28 = 356
    // the end of the range.
    const scrolls = [244, 356].map((y) => {
      if (target) applyTouchScroll(target, y, 0);
      return widgets.get(TAB + 2)?.scrollY;
    });
    expect(scrolls).toEqual([0, 400]);
    // The bar is 16 wide, from 610 to 625.
    expect(findTouchScrollTarget(layout, 626, 210)).toBeNull();
  });

  it("finds the list that scripts scroll", () => {
    const at = { xMode: 0, width: 90, height: 60 };
    // Its hook for the wheel marks the list as scrolled by scripts.
    const list = widgetOf(3, { ...at, aspectX: 10, scrollHeight: 500, onMouseWheelHook: () => {} });
    const frame = widgetOf(2, { ...at, aspectY: 20, children: [3] });
    const widgets = new Map(
      [widgetOf(1, { ...at, children: [2] }), frame, list].map((w) => [w.id, w]),
    );
    const layout = { ...phone().layout, openInterfaceId: () => 1 };
    const find = (x: number, y: number) =>
      findScriptedList({ ...layout, widget: (id) => widgets.get(id) ?? null }, x, y);
    // The frame's 20 down and the list's 10 across add to the origin 100, 50. That makes 110, 70
    // its first corner, and one pixel to the left or above misses it.
    expect([find(110, 70), find(109, 70), find(110, 69)]).toEqual([list, null, null]);
    expect(findTouchScrollTarget(layout, 110, 70)).toBeNull();
  });
});
