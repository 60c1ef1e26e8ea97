/*
 * Starts the spinning strips by messages and moves them by calling the animation stage once per
 * tick. Components with empty places are set up first, and the reset messages fill those places. A
 * spin moves them only while its interface is open. The tests count ticks exactly, because a strip
 * has to stop at its travel and must refuse a reset that comes too soon after.
 */
import { beforeEach, expect, it } from "vitest";
import { message } from "../../../sample/server/packets/chat";
import { contentStages } from "../../../src/app/contentStages";
import { uiPage } from "../packets/uiPage";

const SLOT_MACHINE = 47000;
const KESHWHEEL = 143000;
const STRIPS = [47100, 87100, 87300];
const BOXES = [47200, 87200, 87400];

let page: ReturnType<typeof uiPage>;
let tick: () => void;

beforeEach(() => {
  page = uiPage();
  for (const id of STRIPS) page.add(id, { childX: [0], childY: [0] });
  for (const id of BOXES) page.add(id, { childX: [], childY: [] });
  page.add(143100, { childX: [], childY: [] }, 101);
  // `component` is passed on its own, so the stage gets an error instead of nothing for a
  // component that wasn't added.
  const { spinAnimations } = contentStages({
    spinAnimations: { state: page.ui, widget: page.component },
  });
  tick = () => spinAnimations?.();
});

const say = (text: string) => page.receive(message(text));
const top = (id: number, child = 0) => page.component(id).childY?.[child];
const run = (ticks: number) => {
  for (let i = 0; i < ticks; i++) tick();
};

it.each([
  { reel: 0, name: "", travel: 1125, ticks: 213 },
  { reel: 1, name: "1", travel: 1260, ticks: 280 },
  { reel: 2, name: "2", travel: 1350, ticks: 355 },
])("reel $reel of the slot machine travels $travel pixels", ({ reel, name, travel, ticks }) => {
  say(`:resetBox${name}`);
  say(`:spin${name}`);
  // The interface isn't open yet, so these ticks must not move the strip.
  run(50);
  expect(top(STRIPS[reel])).toBe(0);
  page.ui.stack.openInterfaceId = SLOT_MACHINE;
  run(ticks - 1);
  expect(top(STRIPS[reel])).toBeGreaterThan(-travel);
  run(1);
  // For reel 0 this comes right after it has stopped and leaves it in place; the same message 100
  // ticks later puts it back to 0. For the other reels it names another reel.
  say(":resetBox");
  run(100);
  expect([top(STRIPS[reel]), top(BOXES[reel], 27)]).toEqual([-travel, 27 * 2880 - travel]);
  say(`:resetBox${name}`);
  expect([top(STRIPS[reel]), top(BOXES[reel], 27)]).toEqual([0, 27 * 2880]);
});

it("a spin stops rightly though the one before it was still going on for the player", () => {
  page.ui.stack.openInterfaceId = SLOT_MACHINE;
  const spinAll = () => {
    for (const name of ["", "1", "2"]) say(`:resetBox${name}`);
    for (const name of ["", "1", "2"]) say(`:spin${name}`);
  };
  spinAll();
  // The first reel stands still by now, the others don't.
  run(250);
  spinAll();
  expect(top(STRIPS[0])).toBe(-1125);
  // More than the longest spin takes, so a reel that had added the second travel to the rest of
  // the first would have gone too far.
  run(400);
  expect(STRIPS.map((strip) => top(strip))).toEqual([-1125, -1260, -1350]);
  expect(BOXES.map((boxes) => top(boxes, 1))).toEqual([2880 - 1125, 2880 - 1260, 2880 - 1350]);
});

it("the Keshwheel travels 882 pixels to the left", () => {
  const places = () => page.component(143100).childX ?? [];
  say(":resetKeshwheel");
  // The places go in pairs, 63 apart: 5 and 8, then 68 and 71, up to 5 + 49 * 63 = 3092 and 3095.
  // The last child, at 17, stands apart.
  expect([places().length, ...places().slice(0, 4), ...places().slice(98)]).toEqual([
    ...[101, 5, 8, 68, 71],
    ...[3092, 3095, 17],
  ]);
  page.ui.stack.openInterfaceId = KESHWHEEL;
  say(":spinKeshwheel");
  run(168);
  say(":resetKeshwheel");
  run(100);
  expect([places()[0], places()[100]]).toEqual([5 - 882, 17 - 882]);
  // The server has asked for the start too early.
  say(":spinKeshwheel");
  run(200);
  expect([places()[0], places()[100]]).toEqual([5 - 882, 17 - 882]);
});

it("prizes find their slots while the Keshwheel is open", () => {
  // The arrays are taken once, so prizes have to be written into these and not into new ones.
  const { inv, invStackSizes } = page.component(143100);
  page.add(9);
  const prize = () => [inv?.[3], invStackSizes?.[3]];
  say("Keshwheel##143100##4150##2##3");
  expect(prize()).toEqual([0, 0]);
  page.ui.stack.openInterfaceId = KESHWHEEL;
  say("Keshwheel##143100##4150##2##3");
  // There are 101 slots, so 101 is just past the end, and the prize is dropped without an error.
  // The 4151 found in slot 3 is item 4150 plus one, from the command before.
  say("Keshwheel##143100##4151##2##101");
  expect(prize()).toEqual([4151, 2]);
  expect(() => say("Keshwheel##143100##4151##2")).toThrow("a field is missing");
  expect(() => say("Keshwheel##8##1##1##0")).toThrow("Keshwheel: interface 8 is missing");
  expect(() => say("Keshwheel##9##1##1##0")).toThrow("Keshwheel: interface 9 has no inventory");
});
