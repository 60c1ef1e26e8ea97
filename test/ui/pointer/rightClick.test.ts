/*
 * The pointer is put at single pixels, mostly in pairs on either side of an edge, and the menu,
 * hover state and script hooks that result are compared. `screenOf` builds four interfaces that
 * name themselves in the menu, so a row tells which one was hit. Its `at` moves the pointer, runs
 * `processRightClick` and returns the rows, while the tests change layout, panels and open
 * interfaces on the shared context between calls. The last two tests ask `canClick` directly
 * whether a pixel belongs to the world.
 */
import { expect, test } from "vitest";
import { canClick } from "../../../src/ui/pointer/canClick";
import { type MobileRegions, processRightClick } from "../../../src/ui/pointer/rightClick";
import { frameLayoutForMode } from "../../../src/ui/state/frameLayout";
import { InputDialog } from "../../../src/ui/state/prompts";
import { rowsOf } from "../hitTesting";
import { pointingAt } from "../pointing";
import { layerOf, widgetOf } from "../widgetDrawing";

const SIZE = { width: 480, height: 300 };
/**
 * The button of each interface has the id that follows, such as 11 for OPEN, so these ids must not
 * be neighbours.
 */
const [OPEN, TAB, DIALOGUE, FULLSCREEN] = [10, 20, 30, 40];

/** It shows the open interface at half its size. */
const PHONE: MobileRegions = {
  exclusions: [{ x: 0, y: 0, width: 50, height: 50 }],
  tabs: { x: 700, y: 100, width: 50, height: 100 },
  panel: { x: 600, y: 100, width: 100, height: 100 },
  panelOrigin: { x: 600, y: 100 },
  central: { x: 100, y: 100 },
  centralScale: 0.5,
  chatOrigin: { x: 0, y: 300 },
};

/** Interfaces that are one button all over, which says where it is. */
function screenOf() {
  // The constants' names become the tooltips, and so the rows that the tests expect.
  const interfaces = Object.entries({ OPEN, TAB, DIALOGUE, FULLSCREEN }).flatMap(([name, id]) => [
    layerOf(id, [[id + 1, 0, 0]], SIZE),
    widgetOf(id + 1, { ...SIZE, type: 4, atActionType: 5, tooltip: name, hoverType: id + 1 }),
  ]);
  // Both builders use `context`, which is declared further down. That works because they are
  // called from `processRightClick` and not while `pointingAt` runs.
  const pointing = pointingAt(interfaces, {
    buildWorldMenu: () => context.menu.insert("Walk here", 516, 0, 0, 0),
    rightClickMapArea: () => context.menu.add("Map", 1003),
  });
  const { context, press } = pointing;
  const at = (x: number, y: number) => {
    press(x, y);
    processRightClick(context);
    return rowsOf(context.menu);
  };
  return { ...pointing, at };
}

test("the fixed layout has a menu for each of its areas", () => {
  const { at, context } = screenOf();
  const { areas, ui } = context;
  const { stack } = ui;
  // Puts the interface into the tab that is selected at the start. Without it the tab area has
  // nothing to offer.
  context.panels.tabInterfaceIds[context.panels.tabId] = TAB;
  expect([at(4, 4), at(515, 100)]).toEqual([["Walk here"], ["Walk here"]]);
  // The view is 512 pixels wide, from 4 to 515, so 3 and 516 are the first pixels outside it.
  expect([at(3, 4), at(516, 100)]).toEqual([[], []]);
  expect(at(600, 50)).toEqual(["Map"]);
  expect([at(547, 205), at(548, 205)]).toEqual([[], ["TAB"]]);
  expect([areas.tabHoverInterface, stack.needDrawTabArea]).toEqual([TAB + 1, true]);

  Object.assign(stack, { openInterfaceId: OPEN, backDialogId: DIALOGUE });
  expect(at(3, 4)).toEqual([]);
  expect(at(4, 4)).toEqual(["OPEN"]);
  // Moving into the view also has to clear what the tab area had remembered, back to 0.
  expect([areas.worldHover, areas.tabHoverInterface]).toEqual([OPEN + 1, 0]);
  // Cleared by hand, so that the check below proves the pointer over the dialogue sets it.
  stack.inputTaken = false;
  expect(at(20, 358)).toEqual(["DIALOGUE"]);
  expect([areas.chatHover, stack.inputTaken]).toEqual([DIALOGUE + 1, true]);
  // The dialogue is 300 pixels high, yet 105 pixels below its top it no longer answers: the chat
  // area cuts it off.
  expect([at(19, 358), at(20, 463)]).toEqual([[], []]);

  // OPEN and DIALOGUE are still set here, and the fullscreen interface goes before them.
  stack.fullscreenInterfaceId = FULLSCREEN;
  expect(at(100, 100)).toEqual(["FULLSCREEN"]);
});

test("what the pointer has left is no longer lit up", () => {
  const { at, context } = screenOf();
  context.ui.stack.openInterfaceId = OPEN;
  at(100, 100);
  expect(context.hover.hoverSpriteId).toBe(OPEN + 1);
  // This is the tab area, where no interface is set, so no new hit replaces the old one and the
  // state must be reset to -1 and null by itself.
  at(600, 300);
  expect(context.hover).toMatchObject({ hoverSpriteId: -1, hoveredWidget: null });
});

test("private messages over the view answer where no interface hides them", () => {
  const { at, context } = screenOf();
  // Replaces the builders of `screenOf` altogether, so "Walk here" and "Map" can't appear in this
  // test.
  context.builders = {
    buildSplitPrivateChatMenu: () => context.menu.add("Message Bob", 2639),
  };
  expect(at(20, 330)).toEqual(["Message Bob"]);
  context.ui.stack.openInterfaceId = OPEN;
  expect(at(20, 330)).toEqual([]);
  context.layout = frameLayoutForMode("resizable", { width: 1200, height: 800 });
  // On the larger canvas OPEN covers just a part of the view. The messages at 20, 620 lie outside
  // it and answer although it is open.
  expect([at(20, 620), at(300, 300)]).toEqual([["Message Bob"], ["OPEN"]]);
});

test("a question hides the dialogue behind it, and the world behind the closed chat box", () => {
  const { at, context } = screenOf();
  const { prompt, stack } = context.ui;
  stack.backDialogId = DIALOGUE;
  // Two kinds of question are tried, this flag and the dialog state. Either one is enough to
  // silence the dialogue, and it comes back once both are gone.
  prompt.showInput = true;
  expect(at(100, 400)).toEqual([]);
  prompt.showInput = false;
  stack.inputDialogState = InputDialog.AMOUNT;
  expect(at(100, 400)).toEqual([]);
  stack.inputDialogState = 0;
  expect(at(100, 400)).toEqual(["DIALOGUE"]);

  stack.backDialogId = -1;
  context.layout = frameLayoutForMode("resizable", { width: 1200, height: 800 });
  // With the chat box closed its place belongs to the world, until a question is shown there
  // again.
  context.panels.showChat = false;
  expect(at(100, 700)).toEqual(["Walk here"]);
  prompt.showInput = true;
  expect(at(100, 700)).toEqual([]);
});

test("another host can have more under the pointer", () => {
  const area = (id: number, tooltip: string) => [
    layerOf(id, [[id + 50, 0, 0]], SIZE),
    widgetOf(id + 50, { ...SIZE, type: 4, atActionType: 5, tooltip }),
  ];
  const [layer, ...others] = [...area(41_005, "Layer"), ...area(18_820, "Toolbelt")];
  // No layer holds this widget as a child; it lends its size. The layer's button is 480 pixels
  // wide, but hits end at x = 100 because of the 100 here.
  const size = widgetOf(41_006, { width: 100, height: 50 });
  const { context, press } = pointingAt([layer, ...others, size], {
    buildWorldMenu: () => context.menu.insert("Walk here", 516, 0, 0, 0),
  });
  const at = (x: number, y: number) => {
    press(x, y);
    processRightClick(context);
    return rowsOf(context.menu);
  };
  // The null checks that an empty place among the parallel widgets is skipped and the layer after
  // it is still found.
  Object.assign(context, {
    parallelWidgets: [null, layer],
    drawToolbelt: true,
    specialAttackButton: true,
  });
  const special = "<col=65280>Special Attack";
  expect([at(100, 50), at(101, 50)]).toEqual([["Layer"], ["Walk here"]]);
  // The toolbelt adds its row to the world's, whereas the special attack button and the layer take
  // the place of "Walk here".
  expect([at(50, 239), at(50, 240)]).toEqual([["Walk here"], ["Walk here", "Toolbelt"]]);
  expect([at(473, 208), at(472, 208)]).toEqual([[special], ["Walk here"]]);
  context.layout = frameLayoutForMode("resizable", { width: 1200, height: 800 });
  context.panels.showChat = false;
  // In the resizable layout the toolbelt's edge moves down with the canvas: 674 is 126 pixels
  // above the bottom of 800.
  expect([at(50, 673), at(50, 674)]).toEqual([["Walk here"], ["Walk here", "Toolbelt"]]);
  expect([at(1187, 477), at(1188, 477)]).toEqual([[special], ["Walk here"]]);
  context.layout = frameLayoutForMode("resizable", { width: 800, height: 565 });
  expect([at(550, 291), at(550, 292)]).toEqual([[special], ["Walk here"]]);
  context.ui.stack.openInterfaceId = OPEN;
  // An open interface takes both extras away. With the same 126 pixels the toolbelt would begin at
  // 565 - 126 = 439, so y = 450 would be on it.
  expect([at(550, 291), at(20, 450)]).toEqual([[], ["Walk here"]]);
});

test("the resizable layout has the world around its interfaces", () => {
  const { at, context } = screenOf();
  context.layout = frameLayoutForMode("resizable", { width: 1200, height: 800 });
  context.ui.stack.openInterfaceId = OPEN;
  context.panels.tabInterfaceIds[context.panels.tabId] = TAB;
  expect(at(241, 166)).toEqual(["OPEN"]);
  // One pixel left of OPEN the world answers. In the fixed layout the pixels around an area give
  // no rows at all.
  expect(at(240, 166)).toEqual(["Walk here"]);
  expect(at(1100, 50)).toEqual(["Map"]);
  // x = 1002 is still on the panel's frame, which hides the world without offering anything. With
  // the panel closed, x = 1003 is world again.
  expect([at(1002, 496), at(1003, 496)]).toEqual([[], ["TAB"]]);
  context.panels.showTab = false;
  expect(at(1003, 496)).toEqual(["Walk here"]);
});

test("a phone shows its interface smaller, and the menu knows", () => {
  const { at, context } = screenOf();
  Object.assign(context, {
    mobile: PHONE,
    layout: frameLayoutForMode("mobile", { width: 800, height: 400 }),
  });
  context.ui.stack.openInterfaceId = OPEN;
  context.panels.tabInterfaceIds[context.panels.tabId] = TAB;
  // 480 pixels take 240.
  expect(at(339, 150)).toEqual(["OPEN"]);
  // OPEN reaches from 100 to 339. The pixel right after it isn't world yet, which x = 409 is.
  expect(at(340, 150)).toEqual([]);
  expect(at(409, 150)).toEqual(["Walk here"]);
  // The last pixel of the excluded square, which spans 0 to 49 both ways.
  expect(at(49, 49)).toEqual([]);
  // The last pixel of the panel, 600 + 100 - 1 and 100 + 100 - 1. The tab's row comes on top of
  // the world's and doesn't replace it.
  expect(at(699, 199)).toEqual(["Walk here", "TAB"]);
});

test("a click on a phone's smaller interface is made where the interface thinks it is", () => {
  const board = layerOf(163_020, [], { width: 300, height: 200 });
  const { context, press } = pointingAt([layerOf(OPEN, [[board.id, 10, 10]], SIZE), board]);
  const clicks: number[][] = [];
  Object.assign(context, {
    mobile: PHONE,
    layout: frameLayoutForMode("mobile", { width: 800, height: 400 }),
    clickTownhall: (...click: number[]) => clicks.push(click),
  });
  context.ui.stack.openInterfaceId = OPEN;
  // The board begins at 100 + 10 / 2 = 105 on the screen and is 150 wide, so 254 is its last pixel
  // and 255 must add no click. In the interface's own pixels the click at 254, 150 is 100 + 154 ×
  // 2 = 408 and 100 + 50 × 2 = 200, and the corner is 100 + 10 = 110.
  for (const x of [254, 255]) {
    press(x, 150, 1);
    processRightClick(context);
  }
  // The board's corner and the click: its 300 pixels take 150.
  expect(clicks).toEqual([[110, 110, 408, 200]]);
});

test("an interface of scripts goes on while the pointer is elsewhere, and hears that it has left", () => {
  const button = widgetOf(OPEN + 1, { ...SIZE, type: 3, xMode: 0 });
  const root = layerOf(OPEN, [[button.id, 0, 0]], { ...SIZE, xMode: 0 });
  const { context, press } = pointingAt([root, button]);
  Object.assign(context, {
    mobile: PHONE,
    layout: frameLayoutForMode("mobile", { width: 800, height: 400 }),
    wheel: { rotation: 1 },
  });
  context.ui.stack.openInterfaceId = OPEN;
  const heard: string[] = [];
  // Each hook notes its own name, so the list shows which ran and in what order.
  for (const name of ["Timer", "MouseOver", "MouseLeave", "MouseWheel", "Click"] as const) {
    button[`on${name}Hook`] = () => heard.push(name);
  }
  const hear = (x: number, y: number) => {
    // The button is pressed in every call and the wheel stays turned, so a missing "Click" or
    // "MouseWheel" is due to the pointer's place.
    press(x, y, 1);
    processRightClick(context);
    // The hooks are heard once the queue is run, so this has to come after `processRightClick` and
    // before the list is emptied.
    context.hooks.executeQueue(context.report);
    return heard.splice(0);
  };
  // It is never shown smaller, so its 480 pixels are as many on the screen.
  expect(hear(579, 150)).toEqual(["Timer", "MouseWheel", "Click", "MouseOver"]);
  // The timer goes on without the pointer. Leaving is told once: the next call, still outside,
  // hears the timer alone.
  expect(hear(720, 150)).toEqual(["Timer", "MouseLeave"]);
  expect(hear(10, 10)).toEqual(["Timer"]);
});

test("rows are not told what stood in their place before, and a drag keeps its menu", () => {
  const { at, context } = screenOf();
  // Lands in row 1, above Cancel. "Map" takes the same row next without giving any arguments, so
  // 19114 or 7 would show through if adding a row didn't write zeros.
  context.menu.add("Accept", 315, 1, 19114, 7);
  at(600, 50);
  expect([context.menu.arguments2[1], context.menu.identifiers[1]]).toEqual([0, 0]);
  // While something is being dragged the menu isn't rebuilt. The pointer is over the view, but the
  // row is still the minimap's.
  context.drag.activeInterfaceType = 2;
  expect(at(100, 100)).toEqual(["Map"]);
});

test("a dropdown goes out when the pointer has left its window at once", () => {
  const dropDown = {
    open: true,
    splits: false,
    width: 60,
    height: 90,
    options: ["Low"],
    selected: "",
    kind: null,
  };
  const dropdown = widgetOf(OPEN + 1, { ...SIZE, type: 4, atActionType: 69, dropDown });
  const { context, press } = pointingAt([layerOf(OPEN, [[OPEN + 1, 0, 0]], SIZE), dropdown]);
  context.ui.stack.openInterfaceId = OPEN;
  const litAt = (x: number, y: number) => {
    press(x, y);
    processRightClick(context);
    return [dropdown.hovered, dropdown.dropDownHover];
  };
  // The pair is the closed part being lit and the option under the pointer, -1 for none. The view
  // begins at y = 4, so y = 10 is on the box itself and y = 30 on its first option, number 0.
  expect([litAt(20, 10), litAt(600, 300)]).toEqual([
    [true, -1],
    [false, -1],
  ]);
  expect([litAt(20, 30), litAt(600, 300)]).toEqual([
    [false, 0],
    [false, -1],
  ]);
});

// Pairs such as 172 and 173, or 634 and 635, are the last pixel on one side of an edge and the
// first on the other.
test.each([
  ["the world", 600, 300, true],
  ["the tabs", 1199, 763, false],
  ["beside the tabs", 719, 763, true],
  ["the minimap", 984, 172, false],
  ["under the minimap", 984, 173, true],
  ["the chat box", 518, 636, false],
  ["the chat box's corner", 0, 635, false],
  ["above the chat box", 0, 634, true],
  ["the side panel's corner", 996, 489, false],
  ["above the side panel", 996, 488, true],
])("the pointer is on %s", (_, x, y, onWorld) => {
  const layout = { canvasWidth: 1200, canvasHeight: 800 };
  const panels = { showTab: true, showsChatBox: true, exclusions: undefined };
  expect(canClick({ mouse: { x, y }, layout, ...panels })).toBe(onWorld);
});

test("the channels are no part of the world while the chat box is closed", () => {
  const layout = { canvasWidth: 1200, canvasHeight: 800 };
  const panels = { showTab: true, showsChatBox: false, exclusions: undefined };
  const isOnWorld = (y: number) => canClick({ mouse: { x: 450, y }, layout, ...panels });
  // The bottom 23 rows of the canvas, 777 to 799, stay closed to the world even without the chat
  // box.
  expect([isOnWorld(776), isOnWorld(777), isOnWorld(799)]).toEqual([true, false, false]);
});
