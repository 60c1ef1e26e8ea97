/*
 * Drives components through the pointer pass and the script runtime, and checks which hooks run,
 * in what order and with which coordinates. `viewOf` ties the widgets to one shared menu, mouse,
 * wheel and hook queue; a test changes the mouse or wheel in place, calls `pass`, and gets the
 * hooks heard since the pass before. The later tests leave the pointer out and call the runtime's
 * own operations on a component.
 */
import { expect, test } from "vitest";
import type { Widget } from "../../../src/ui/components/widget";
import { Menu } from "../../../src/ui/menu/menu";
import { processAspect } from "../../../src/ui/pointer/aspectProcess";
import { Cs2Hooks } from "../../../src/ui/scripts/Cs2Hooks";
import { rescale } from "../../../src/ui/scripts/Cs2Runtime";
import { type Fields, widgetOf } from "../widgetDrawing";
import { runtimeOf } from "./scripting";

/** A view of 100 by 100 pixels at (0, 0) with the components given. */
function viewOf(widgets: readonly Widget[]) {
  const heard: string[] = [];
  const errors: string[] = [];
  const hooks = new Cs2Hooks();
  const menu = new Menu();
  const mouse = { clickMode2: 0, clickMode3: 0, clickX: 0, clickY: 0 };
  const wheel = { rotation: 0 };
  const context = {
    widget: (id: number) => widgets.find((widget) => widget.id === id) ?? null,
    menu,
    hooks,
    mouse,
    wheel,
    // Errors are collected instead of thrown, so a test can check that the rest of the pass went
    // on.
    report: ({ id }: Widget, error: unknown) => errors.push(`${id}: ${error}`),
  };
  /** Notes the hooks that a component names. */
  const listen = (widget: Widget, names: readonly (keyof Widget & `on${string}`)[]) => {
    for (const name of names) {
      // The note drops "on" and "Hook" from the name: `onMouseOverHook` of component 1 is heard as
      // "1 MouseOver" with its two coordinates.
      widget[name] = ({ component, mouseX, mouseY }) =>
        heard.push(`${component.id} ${name.slice(2, -4)} ${mouseX} ${mouseY}`);
    }
  };
  /** One pass over the first component, and the scripts that it sets off. */
  const pass = (x: number, y: number) => {
    // The menu would otherwise keep the options of the pass before. The queue has to run before
    // `heard` is emptied, because the hooks only write to it when they are executed.
    menu.reset();
    processAspect([widgets[0].id], context, 0, 0, 100, 100, 0, 0, x, y);
    hooks.executeQueue(context.report);
    return heard.splice(0);
  };
  return { errors, hooks, listen, menu, mouse, pass, wheel };
}

const box = (id: number, x: number, y: number, fields: Fields = {}) =>
  widgetOf(id, { type: 3, aspectX: x, aspectY: y, width: 20, height: 20, ...fields });

test("a component hears what the pointer does to it", () => {
  const button = box(1, 10, 10);
  const { listen, mouse, pass, wheel } = viewOf([button]);
  listen(button, ["onMouseOverHook", "onMouseLeaveHook", "onClickHook", "onMouseWheelHook"]);
  listen(button, ["onClickRepeatHook", "onHoldHook", "onReleaseHook", "onTimerHook"]);

  // The button covers 10 to 29 in both directions, so x 29 is its last column and is heard as 29 -
  // 10 = 19. The timer runs on each pass and gets no coordinates.
  expect(pass(29, 10)).toEqual(["1 Timer 0 0", "1 MouseOver 19 0"]);
  wheel.rotation = -2;
  // The pointer hasn't moved, so MouseOver isn't repeated. The wheel's rotation arrives in place
  // of `mouseY`.
  expect(pass(29, 10)).toEqual(["1 Timer 0 0", "1 MouseWheel 0 -2"]);
  wheel.rotation = 0;
  // A click on the edge counts though the pointer isn't inside there, and is over at once.
  Object.assign(mouse, { clickMode3: 1, clickX: 30, clickY: 30 });
  expect(pass(30, 30)).toEqual([
    "1 Timer 0 0",
    "1 Release 20 20",
    "1 MouseLeave 20 20",
    "1 Click 20 20",
  ]);
  // `clickMode3` is still 1 from the step before, so a click is heard again. With `clickMode2` set
  // as well, ClickRepeat and Hold follow in the same pass.
  Object.assign(mouse, { clickMode2: 1, clickX: 12, clickY: 12 });
  expect(pass(12, 12).slice(1)).toEqual([
    "1 Click 2 2",
    "1 MouseOver 2 2",
    "1 ClickRepeat 2 2",
    "1 Hold 2 2",
  ]);
});

test("a solid component hides those beneath it from the pointer", () => {
  const [layer, below, above] = [
    widgetOf(1, { width: 50, height: 50, children: [2, 3] }),
    box(2, 0, 0),
    box(3, 10, 0, { noClickThrough: true }),
  ];
  const { listen, pass } = viewOf([layer, below, above]);
  listen(below, ["onMouseOverHook"]);
  listen(above, ["onMouseOverHook"]);
  // Both boxes cover x 15, as the lower spans 0 to 19 and the upper 10 to 29, but only the upper
  // one hears it, at 15 - 10 = 5.
  expect(pass(15, 5)).toEqual(["3 MouseOver 5 5"]);
  expect(pass(15, 5)).toEqual([]);
  // At x 5 there is only the lower box, which now hears the pointer for the first time.
  expect(pass(5, 5)).toEqual(["2 MouseOver 5 5"]);
});

test("a scrolled layer offers what can be seen of it, the first option on top", () => {
  const layer = widgetOf(1, { width: 50, height: 30, scrollY: 15, children: [2, 3], cc: [0, 4] });
  const actions = ["Wield", null, "Drop"];
  // With the layer scrolled by 15, component 2 lies from -25 to -6 and can't be seen, while 3 and
  // 4 move from 15 to 0 and are under the pointer.
  const [gone, shown, created] = [
    box(2, 0, -10, { actions }),
    box(3, 0, 15, { actions }),
    box(4, 0, 15, { actions: ["Look"] }),
  ];
  // A component numbered 0 exists here and would offer options at the same place, yet none appear:
  // 0 in `cc` stands for an empty slot.
  const { menu, pass } = viewOf([layer, gone, shown, created, box(0, 0, 15, { actions })]);
  pass(5, 5);
  // Entries are added from the last option to the first, so "Wield" comes after "Drop", and the
  // null between them adds none. The highlighted row is the last entry, "Look".
  expect(menu.actions.slice(0, menu.count)).toEqual(["Cancel", "Drop", "Wield", "Look"]);
  expect([menu.arguments2[2], menu.highlightedRow]).toEqual([3, 3]);
});

test.each([
  ["any change", null, [5, 7], true],
  ["its own changes, once", [7], [5, 7, 7], true],
  ["no others", [7], [5, 6, 8], false],
  ["changes that are forgotten", [7], new Array(33).fill(5), true],
])("a component hears of %s", (_, varcTransmitList, changes, hears) => {
  const component = box(1, 0, 0, { varcTransmitList });
  const { hooks, listen, pass } = viewOf([component]);
  listen(component, ["onVarcTransmitHook"]);
  for (const id of changes) {
    // The list of changes is a ring of 32 while the count keeps growing. The 33rd change
    // overwrites the first, and since a lost change might have concerned the component, it hears
    // of it even though all the numbers left are 5.
    hooks.varcTransmitTriggers[hooks.varcTransmitTriggersCount++ & 31] = id;
  }
  expect(pass(90, 90)).toEqual(hears ? ["1 VarcTransmit 0 0"] : []);
  // Changes that a component has been told of aren't told again on the next pass.
  expect(pass(90, 90)).toEqual([]);
});

test("a script that fails, or a layer inside itself, stops nothing else", () => {
  // The layer names itself as its first child, so a walk without a check would never end. The
  // button comes after it and has to be reached all the same.
  const layer = widgetOf(1, { width: 50, height: 50, children: [1, 2] });
  layer.onTimerHook = () => {
    throw new Error("no such component");
  };
  const button = box(2, 0, 0);
  const { errors, listen, pass } = viewOf([layer, button]);
  listen(button, ["onMouseOverHook"]);
  expect(pass(5, 5)).toEqual(["2 MouseOver 5 5"]);
  expect(errors).toContain("1: Error: no such component");
  expect(errors).toContain("1: Error: it lies inside itself");
});

test("scripts create components, find them again and give them back", () => {
  const bar = widgetOf(1, { width: 100, height: 40 });
  const runtime = runtimeOf(bar);
  expect(() => runtime.ccSetText("")).toThrow("no component under construction");
  const created = runtime.ccCreate(bar, 3, 3);
  // Creating in slot 3 fills the slots before it with 0, the mark of an empty one.
  expect(bar.cc).toEqual([0, 0, 0, 254999]);
  // The last two arguments choose how each size is read: mode 1 takes the width off the parent's,
  // 100 - 10 = 90, and in mode 2 a value of 16384 gives the parent's full height of 40.
  runtime.ccSetSize(10, 16384, 1, 2);
  runtime.ccSetPosition(5, 0, 2, 0);
  expect([created.width, created.height, created.aspectX]).toEqual([90, 40, 5]);

  // A search past the end leaves the component that is worked on.
  expect(runtime.ccFind(bar, 4)).toBe(false);
  runtime.ccSetText("kept");
  expect(created.text).toBe("kept");
  // Slot 0 exists but is empty, and unlike a search past the end this one does drop the current
  // component, so the next call throws.
  expect(runtime.ccFind(bar, 0)).toBe(false);
  expect(() => runtime.ccSetText("")).toThrow("no component under construction");

  runtime.ccDeleteAll(bar);
  // The number is free again after the deletion, so the new component gets the same one.
  expect(runtime.ccCreate(bar, 3, 0).id).toBe(254999);
});

test("scripts scroll within the content and name options anywhere in the list", () => {
  const list = widgetOf(1, { width: 100, height: 40, scrollHeight: 100, actions: ["Open"] });
  const runtime = runtimeOf(list);
  runtime.ifSetScrollPos(list, 50, 70);
  runtime.ifSetOp(list, 3, "Close");
  runtime.ifSetTrans(list, 255);
  // The view is 40 high and the content 100, so y stops at 60; there is no width to scroll, so x
  // stays 0. Options are counted from 1, and setting the third fills the second with null.
  expect(list).toMatchObject({ scrollX: 0, scrollY: 60, actions: ["Open", null, "Close"] });
  // The value is kept as a signed byte, where 255 becomes -1, and the getter turns it back.
  expect([list.trans, runtime.ifGetTrans(list)]).toEqual([-1, 255]);
  // -7 * 3 / 2 is -10.5, which is cut towards zero. 2 ** 30 * 4 / 2 is 2 ** 31, which wraps round
  // to the lowest 32-bit integer.
  expect([rescale(-7, 2, 3), rescale(2 ** 30, 2, 4)]).toEqual([-10, -(2 ** 31)]);
});
