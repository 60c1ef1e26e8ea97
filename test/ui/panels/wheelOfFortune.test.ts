/*
 * Spins the wheel with chosen and with random values, and checks that the item under the marker is
 * the one asked for. Drawing also moves the wheel on by a step, so each call of draw counts as a
 * frame. The last test sends chat messages that fill a component's wheel and start it.
 */
import { expect, it } from "vitest";
import { message } from "../../../sample/server/packets/chat";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import type { Wheel } from "../../../src/ui/components/widget";
import { renderWheel } from "../../../src/ui/panels/wheelDraw";
import { currentSegment } from "../../../src/ui/panels/wheelMarker";
import { initSpin, newWheel, updateWheel } from "../../../src/ui/panels/wheelOfFortune";
import { uiPage } from "../packets/uiPage";
import { solid } from "../widgetDrawing";

const ITEMS = [11, 12, 13, 14, 15, 16, 17, 18, 19, 20];

/** Draws the wheel; each item is a patch of its own number. */
function draw(wheel: Wheel): { under: number; stops: number } {
  const raster = new Raster2D(220, 220);
  let stops = 0;
  const stages = { itemIcon: (id: number) => solid(40, 40, id), storeSprite: () => null };
  renderWheel(raster, wheel, 0, 0, stages, () => stops++);
  // This is the pixel at 107, 37, under the marker. As each icon is one flat colour equal to its
  // item number, the pixel names the item.
  return { under: raster.pixels[220 * 37 + 107], stops };
}

function spinToEnd(wheel: Wheel): number {
  for (let steps = 1; steps < 2000; steps++) if (updateWheel(wheel)) return steps;
  throw new Error("the wheel doesn't stop");
}

/**
 * The shares put the stop at the start, in the middle and just short of the end of the allowed
 * offset, where a rounding mistake would show the neighbouring item.
 */
const SPINS = [3, 6].flatMap((turns) => [0, 0.5, 0.999].map((share) => ({ turns, share })));

it.each([0, 1, 2, 3, 4, 5, 6, 7, 8, 9, -3, 10, 21, 34, 2 ** 31 - 1, -(2 ** 31)])(
  "stops with item %d under the marker",
  (index) => {
    for (const { turns, share } of SPINS) {
      const wheel = { ...newWheel(), items: ITEMS };
      initSpin(wheel, index, {
        turns: () => turns,
        offset: (low, high) => low + (high - low) * share,
      });
      spinToEnd(wheel);
      // The remainder of a negative number is negative in JavaScript, hence the second step: -3
      // gives -3, then 7, and so item 18.
      const item = ((index % 10) + 10) % 10;
      expect([draw(wheel).under, currentSegment(wheel)]).toEqual([ITEMS[item], item]);
    }
  },
);

it("turns by one step a frame, and tells once that it has stopped", () => {
  const wheel = newWheel();
  initSpin(wheel, 4);
  const { angle, angleVel } = wheel;
  draw(wheel);
  expect(wheel.angle).toBe(angle + angleVel);
  let stops = 0;
  // The 800 frames run well past the stop, so a wheel that reported it on every later frame would
  // count more than one.
  for (let frame = 0; frame < 800; frame++) stops += draw(wheel).stops;
  expect(stops).toBe(1);
});

it("takes items from messages, and nothing from damaged ones", () => {
  const page = uiPage();
  const component = page.add(5);
  const say = (text: string) => page.receive(message(text));
  say("wofloot##5##3##11##12##13");
  expect(component.wheel).toMatchObject({ items: [11, 12, 13], active: false });
  say("wof##5##2##2##14##15");
  expect(component.wheel).toMatchObject({ items: [14, 15], active: true });
  // A deep copy is needed, because a change made within the same wheel object would otherwise show
  // up on both sides of the comparison.
  const before = structuredClone(component.wheel);
  // The first message promises three items and brings two, the second ends before its count, and
  // the third has no number where an item belongs.
  for (const text of ["wof##5##1##3##16##17", "wof##5##1", "wofloot##5##1##x"]) {
    expect(() => say(text)).toThrow();
  }
  // There is no component 6 on this page, so the message is passed over without an error.
  say("wof##6##2##1##14");
  expect(component.wheel).toEqual(before);
  say("wofloot##5##0");
  expect(component.wheel).toMatchObject({ items: [], active: true });
});
