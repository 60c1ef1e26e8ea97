/*
 * Feeds mouse and finger events into MouseState and TouchInput and checks what each client tick
 * gets to see. Events are only queued when submitted; sample() then takes one tick's share of
 * them, so every call moves the state on and the order of calls matters. awaitMenu() and
 * frameDrawn() tie clicks to the drawing of frames. TouchInput sits on top: it reports gestures to
 * a callback and passes pointer and clicks to the mouse through tick() and flushOne().
 */
import { beforeEach, describe, expect, test } from "vitest";
import { MouseState } from "../../src/input/MouseState";
import { type Gesture, type ItemDragRule, TouchInput } from "../../src/input/TouchInput";

let mouse: MouseState;
beforeEach(() => {
  mouse = new MouseState();
});

/** Held button, its click mode, and the click of this tick. */
const buttons = () => {
  // Each call samples and thus uses up one tick.
  const { currentButton, clickMode2, clickMode3 } = mouse.sample();
  return [currentButton, clickMode2, clickMode3];
};

describe("the mouse", () => {
  test("a quick click is seen by one tick, and the next one by another", () => {
    mouse.submitPress(1, 2, 1, 10);
    mouse.submitRelease();
    mouse.submitPress(3, 4, 2, 20);
    mouse.submitRelease();
    // Both clicks were over before the first tick, so no button is held, but clickMode3 still
    // reports them one by one.
    expect(buttons()).toEqual([0, 0, 1]);
    expect(mouse.sampled).toMatchObject({ clickX: 1, clickY: 2, clickTime: 10 });
    expect(buttons()).toEqual([0, 0, 2]);
    expect(buttons()).toEqual([0, 0, 0]);
    // The tick without a click leaves the place and time of the last one as they were.
    expect(mouse.sampled).toMatchObject({ clickX: 3, clickY: 4, clickTime: 20 });
  });

  test("a hold outlasts leaving the canvas, and half of it a loss of focus", () => {
    mouse.submitPress(5, 5, 2, 0);
    expect(buttons()).toEqual([2, 2, 2]);
    mouse.submitExit(1);
    expect(buttons()).toEqual([2, 2, 0]);
    expect(mouse.sampled).toMatchObject({ x: -1, y: -1 });
    mouse.submitFocusLost();
    // Losing the focus clears currentButton at once, while clickMode2 stays 2 until the release
    // arrives.
    expect(buttons()).toEqual([0, 2, 0]);
    mouse.submitRelease();
    expect(buttons()).toEqual([0, 0, 0]);
  });

  test("a click that was used is gone for the rest of its tick, and for the frame", () => {
    mouse.submitPress(1, 1, 1, 0);
    mouse.sample();
    mouse.consumeClick();
    expect([mouse.sampled.clickMode3, mouse.frameClick.button]).toEqual([0, 0]);
  });

  test("a click waits for one frame, whatever later ticks use", () => {
    mouse.submitPress(3, 4, 2, 0);
    mouse.sample();
    mouse.sample();
    // The click belonged to the earlier tick, so using up this tick's click, of which there is
    // none, must leave frameClick alone.
    mouse.consumeClick();
    expect(mouse.frameClick).toEqual({ button: 2, x: 3, y: 4 });
    mouse.frameDrawn();
    expect(mouse.frameClick.button).toBe(0);
  });

  test("in the game a click on the move waits until its place has been drawn and has a menu", () => {
    const tick = () => {
      // Has to precede each sample(), as it tells the mouse to hold back a click whose place has
      // no menu yet.
      mouse.awaitMenu();
      const { x, clickMode3 } = mouse.sample();
      return [x, clickMode3];
    };
    mouse.submitMove(1, 1, 0);
    tick();
    mouse.submitPress(5, 5, 1, 10);
    mouse.submitMove(9, 9, 20);
    // The pointer goes to the click's place and waits there; the later move to 9 stays queued
    // behind the click.
    expect([tick(), tick()]).toEqual([
      [5, 0],
      [5, 0],
    ]);
    mouse.frameDrawn();
    // After the frame one more tick passes at 5. The next delivers the click, and the waiting move
    // to 9 takes effect in that same tick.
    expect([tick(), tick(), tick()]).toEqual([
      [5, 0],
      [9, 1],
      [9, 0],
    ]);
    mouse.frameDrawn();
    tick();
    mouse.submitPress(9, 9, 2, 30);
    // The pointer had already been drawn at this place, so the click needs no waiting.
    expect(tick()).toEqual([9, 2]);
  });

  test("fast clicks all get their turn, each where it was made and let go before the next", () => {
    const seen: number[][] = [];
    const clicks = [10, 50, 50, 90];
    // Two ticks to a frame, and all clicks before the second one.
    for (let frame = 0; frame < 12; frame++) {
      // All four clicks arrive during frame 1, two of them at the same place. The last button is
      // never released, so only the click at 90 may show a held button.
      for (const x of frame === 1 ? clicks : []) {
        mouse.submitMove(x, 0, 0);
        mouse.submitPress(x, 0, 1, 0);
        if (x !== 90) mouse.submitRelease();
      }
      for (let tick = 0; tick < 2; tick++) {
        mouse.awaitMenu();
        const { clickMode2, clickMode3, clickX, x } = mouse.sample();
        if (clickMode3 !== 0) seen.push([x, clickX, clickMode2]);
      }
      mouse.frameDrawn();
    }
    // Pointer and click place must agree for each click, or it would be applied to whatever lies
    // under a later position.
    expect(seen).toEqual(clicks.map((x) => [x, x, x === 90 ? 1 : 0]));
  });

  test("what is dragged is let go where the button was, even if another press follows at once", () => {
    mouse.submitPress(1, 1, 1, 0);
    mouse.sample();
    mouse.submitMove(40, 1, 0);
    mouse.submitRelease();
    mouse.submitMove(70, 1, 0);
    mouse.submitPress(70, 1, 1, 0);
    // The release takes a tick of its own at 40. Merged with the following press, it would look
    // like one unbroken hold and the dropped thing would land at 70.
    expect(mouse.sample()).toMatchObject({ x: 40, clickMode2: 0, clickMode3: 0 });
    expect(mouse.sample()).toMatchObject({ x: 70, clickMode2: 1, clickMode3: 1 });
  });

  test("idle ticks count from the last activity", () => {
    mouse.submitMove(1, 1, 0);
    expect([0, 1, 2].map(() => mouse.sample().idleCycles)).toEqual([0, 1, 2]);
    mouse.submitRelease();
    expect(mouse.sample().idleCycles).toBe(0);
  });
});

describe("touch", () => {
  let gestures: Gesture[];
  let touch: TouchInput;
  const start = (rule?: ItemDragRule) => {
    gestures = [];
    // Copies each gesture, so later changes to the reported object cannot alter the record.
    touch = new TouchInput(mouse, (gesture) => gestures.push({ ...gesture }), rule);
  };
  beforeEach(() => start());
  const kinds = () => gestures.map(({ kind }) => kind);
  const at = (x: number, y = 0, id = 1) => ({ id, x, y });

  /** What a tick sees, as [x, click], after the touch layer had its turn. */
  const tick = (when = 0) => {
    // The touch layer first notices elapsed time, then hands over one queued step, and only then
    // does the mouse sample. The helper suits taps alone, since it expects no button to be held.
    touch.tick(when);
    touch.flushOne();
    const { x, clickMode3, currentButton } = mouse.sample();
    expect(currentButton).toBe(0);
    return [x, clickMode3];
  };

  test("taps arrive one after the other: first the pointer, then the click", () => {
    for (const x of [10, 20]) {
      touch.down(at(x), 0);
      touch.up(at(x), 50);
    }
    // Every tap takes two ticks, so the game knows what lies under the pointer before the click
    // comes.
    expect([tick(), tick(), tick(), tick(), tick()]).toEqual([
      [10, 0],
      [10, 1],
      [20, 0],
      [20, 1],
      [20, 0],
    ]);
    expect(kinds()).toEqual(["hold", "tap", "hold", "tap"]);
  });

  test("a long press clicks right once, while the finger is still down", () => {
    touch.down(at(10), 0);
    // 400 ms is the limit. The tick at 400 recognises the press and moves the pointer, and the
    // next one brings the right click, button 2.
    expect([tick(399), tick(400), tick(420)]).toEqual([
      [10, 0],
      [10, 0],
      [10, 2],
    ]);
    touch.up(at(10), 500);
    expect([tick(500), tick(520)]).toEqual([
      [10, 0],
      [10, 0],
    ]);
    expect(kinds()).toEqual(["hold", "long-press", "none"]);
  });

  test("a long press that no tick noticed counts when the finger lifts", () => {
    touch.down(at(10), 0);
    touch.up(at(10), 400);
    expect([tick(401), tick(402)]).toEqual([
      [10, 0],
      [10, 2],
    ]);
  });

  test("a finger that goes down twice is still one finger", () => {
    touch.down(at(10), 0);
    // The same id replaces the finger's position instead of starting a pinch, and the tap lands at
    // 20.
    touch.down(at(20), 100);
    touch.up(at(20), 150);
    expect([tick(), tick()]).toEqual([
      [20, 0],
      [20, 1],
    ]);
  });

  test("a finger drags from the 9th pixel on, and then no longer taps", () => {
    touch.down(at(0), 0);
    touch.move(at(8), 10);
    touch.move(at(9), 20);
    touch.move(at(5), 30);
    touch.up(at(5), 40);
    // 8 pixels are still a hold and 9 a drag. Coming back to 5 does not undo that, and lifting
    // queues no tap.
    expect(kinds()).toEqual(["hold", "hold", "drag", "drag", "none"]);
    expect(gestures[3]).toMatchObject({ deltaX: -4, x: 5 });
    expect(touch.queued).toBe(0);
  });

  test.each<[ReturnType<ItemDragRule>, number, string, number]>([
    ["no", 500, "drag", 0],
    ["drag", 10, "item-drag", 1],
    ["hold-then-drag", 149, "drag", 0],
    ["hold-then-drag", 150, "item-drag", 1],
  ])("over an item with the rule %j, after %i ms it is a %s", (rule, when, kind, button) => {
    start(() => rule);
    touch.down(at(0), 0);
    touch.move(at(9), when);
    // Holding for 149 ms before moving is too short, 150 is enough. Button 0 means that the mouse
    // is not involved.
    expect([touch.gesture.kind, mouse.sample().currentButton]).toEqual([kind, button]);
    // The item is picked up where the finger landed, not at 9, where the drag was recognised.
    expect(mouse.sampled.clickX).toBe(0);
  });

  test("an item drag that the phone cancels stays cancelled until the next press", () => {
    start(() => "drag");
    touch.down(at(0), 0);
    touch.move(at(20), 10);
    touch.cancel(at(20), 20);
    // The press and its end may fall into one tick, and the drag ends with the next.
    for (const clickMode3 of [1, 0]) {
      expect(mouse.sample()).toMatchObject({ clickMode2: 0, clickMode3, cancelled: true });
    }
    touch.down(at(0), 30);
    touch.move(at(20), 40);
    touch.up(at(20), 50);
    // The new press has cleared the cancelled mark, so this drag ends as a normal drop.
    expect(mouse.sample().cancelled).toBe(false);
  });

  test("a second finger drops the item, pinches, and leaves no click behind", () => {
    start(() => "drag");
    touch.down(at(0), 0);
    touch.move(at(20), 10);
    touch.down(at(120, 0, 2), 20);
    // The button is let go as soon as the second finger lands, before either finger moves.
    expect(mouse.sample().currentButton).toBe(0);
    touch.move(at(10), 30);
    touch.move(at(140, 0, 2), 40);
    // The fingers start at 20 and 120: centre 70, distance 100. Moving the first to 10 gives 65
    // and 110, so -5 and 10; moving the second to 140 gives 75 and 130, so 10 and 20.
    expect(gestures.slice(-2)).toMatchObject([
      { kind: "two-finger-drag", deltaX: -5, pinchDelta: 10 },
      { kind: "two-finger-drag", deltaX: 10, pinchDelta: 20 },
    ]);
    touch.up(at(10), 50);
    touch.up(at(140, 0, 2), 60);
    // Finger 3 never went down; its lift must not queue a click either.
    touch.up(at(0, 0, 3), 60);
    expect(kinds().slice(-2)).toEqual(["none", "none"]);
    expect(touch.queued).toBe(0);
  });
});
