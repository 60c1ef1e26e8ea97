import { expect, test } from "vitest";
import { newWidget, type Widget } from "../../../src/ui/components/widget";
import { clickCapeBox, handleCapeClickToggle } from "../../../src/ui/player/capeClicks";
import type { CapeKind } from "../../../src/ui/player/capeColours";

/**
 * A component of the second interface has the id of its twin in the first plus this offset, as in
 * 19109 and 99109.
 */
const MAX = 80000;
const RESET = [-2805961, -5626324, -8643808, -12249823];

/** Both interfaces with all of their components. */
function dyeing() {
  const widgets = new Map<number, Widget>();
  const widget = (id: number) => {
    const found = widgets.get(id) ?? newWidget(id, 0);
    widgets.set(id, found);
    return found;
  };
  // The two roots need real arrays, because a change of tab writes into an existing slot. Eight
  // places are enough for slot 6.
  for (const id of [19109, 19109 + MAX]) {
    const places = Array<number>(8).fill(0);
    Object.assign(widget(id), { children: [...places], childX: [...places], childY: [...places] });
  }
  const commands: string[] = [];
  const dyed: CapeKind[] = [];
  // The open interface is kept in an object so that closeInterface and the tests change the same
  // value that openInterfaceId reads.
  const state = { open: 19109 };
  const picker = { colourSelected: 0, compCapeColourEdit: 0, oldCapeColour: 0 };
  const context = {
    widget,
    capeSprite: (id: number) => ({ kind: "store" as const, store: 1, id }),
    playerColour: (_: CapeKind, slot: number) => slot,
    updateCapeColours: (kind: CapeKind) => dyed.push(kind),
    openInterfaceId: () => state.open,
    closeInterface() {
      state.open = -1;
    },
    sendCommand: (text: string) => commands.push(text),
  };
  const click = (button: number) => handleCapeClickToggle(context, picker, button);
  const colours = (ids: readonly number[]) => ids.map((id) => widget(id).colourCompCape);
  return { click, colours, commands, context, dyed, picker, state, widget };
}

const BOXES = [19149, 19150, 19151, 19152];

test("a set of colours can be kept, taken back and sent", () => {
  const { click, colours, commands, dyed, state } = dyeing();
  // The order of the clicks matters. 19256 puts the reset colours into the kept set, 19258 empties
  // the four boxes, and 19259 can then be seen to bring the kept colours back.
  click(19121);
  click(19256);
  expect(colours([19240, 19241, 19242, 19243])).toEqual(RESET);
  click(19258);
  expect(colours(BOXES)).toEqual([0, 0, 0, 0]);
  click(19259);
  expect(colours(BOXES)).toEqual(RESET);
  expect(dyed).toEqual(["comp", "comp", "comp"]);
  click(19114 + MAX);
  // The last command carries zeros although the first interface's boxes hold the reset colours:
  // the button of the second interface reads its own boxes, which were never filled.
  expect(commands).toEqual([
    `setCompPreset_1_${RESET.join("_")}`,
    "sendmaxcaperecolour_0_1_2_3_4_5_6",
    "maxcapergbcolours_0_0_0_0_",
  ]);
  expect(state.open).toBe(-1);
});

test("each interface has its own tabs", () => {
  const { click, widget } = dyeing();
  widget(19170 + MAX).scrollY = 50;
  click(19130 + MAX);
  // The new tab goes into slot 6 with its x position and starts at the top again, whatever it was
  // scrolled to. The first interface counts as open here, yet only the second one changes.
  expect(widget(19109 + MAX)).toMatchObject({
    children: [0, 0, 0, 0, 0, 0, 99170, 0],
    childX: [0, 0, 0, 0, 0, 0, 146, 0],
  });
  expect(widget(19170 + MAX).scrollY).toBe(0);
  expect(widget(19109).children?.[6]).toBe(0);
  expect([99128, 99130].map((id) => widget(id).sprite1)).toMatchObject([
    { id: 1301 },
    { id: 1300 },
  ]);
});

test.each([
  [19157, 19163, false],
  [19144, 19152, false],
  [99144, 99152, true],
])("button %i edits box %i, while its interface is open", (button, box, max) => {
  const { click, context, picker, state, widget } = dyeing();
  widget(box).colourCompCape = 5;
  // This picks the box that the later clicks refer to, and the box's present colour, 5, is what
  // 19051 has to restore at the end.
  clickCapeBox(context, picker, button, 0, max);
  const offset = max ? MAX : 0;
  click(19047 + offset);
  expect(widget(box).colourCompCape, "without a choice").toBe(5);
  // A selected colour of 0 counts as no choice, so the click before this left the box alone. With
  // 77 chosen the box still keeps 5 until its interface is open.
  picker.colourSelected = 77;
  state.open = -1;
  click(19047 + offset);
  expect(widget(box).colourCompCape).toBe(5);
  state.open = 19109 + offset;
  click(19047 + offset);
  expect(widget(box).colourCompCape).toBe(77);
  click(19051 + offset);
  expect(widget(box).colourCompCape).toBe(5);
});
