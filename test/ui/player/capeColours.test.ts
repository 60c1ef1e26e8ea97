/*
 * Follows a cape's colours from the boxes of an interface to the player's colours and the preview
 * model. The harness holds both ends: widgets created on demand, and a colour list for each kind
 * of cape. A test fills the boxes first and then calls updateCapeColours, as nothing is recoloured
 * before that.
 */
import { expect, test } from "vitest";
import { rgbToModelColour } from "../../../src/definitions/models/itemColour";
import { newWidget, type Widget } from "../../../src/ui/components/widget";
import {
  applyCapeTab,
  type CapeKind,
  setCapePresets,
  setCapeRecolours,
  updateCapeColours,
} from "../../../src/ui/player/capeColours";
import { modelOf } from "../../rendering/modelOf";

const MAX = 80000;

function cape() {
  const widgets = new Map<number, Widget>();
  const widget = (id: number) => {
    const found = widgets.get(id) ?? newWidget(id, 0);
    widgets.set(id, found);
    return found;
  };
  const colours = { comp: [0, 0, 0, 0], max: [0, 0, 0, 0] };
  // One log for two events, so their order can be checked: the id of a built model, or 0 when the
  // player models are cleared.
  const built: number[] = [];
  const context = {
    widget,
    buildCapeModel(id: number) {
      built.push(id);
      // Four faces, each painted in a different colour, so that each stands for one part of the
      // cape. The arrays are made anew on every call, and recolouring one model can't leak into
      // the next.
      const faces = Array.from({ length: 4 }, () => [0, 1, 2] as const);
      const painted = Int16Array.of(65214, 65200, 65186, 62995);
      return modelOf(
        [
          [0, 0, 0],
          [1, 0, 0],
          [0, 1, 0],
        ],
        faces,
        { colours: painted },
      );
    },
    capeSprite: (id: number) => ({ kind: "store" as const, store: 1, id }),
    playerColour: (kind: CapeKind, slot: number) => colours[kind][slot],
    setPlayerColour(kind: CapeKind, slot: number, colour: number) {
      colours[kind][slot] = colour;
    },
    clearPlayerModels: () => built.push(0),
  };
  // Int16Array stores values above 32767 as negative ones, 65214 as -322. The mask brings them
  // back to the range in which the tests write them.
  const preview = (id: number) =>
    [...(widget(id).displayModel?.colours ?? [])].map((c) => c & 0xffff);
  return { built, colours, context, preview, widget };
}

// Hue counts in steps of 1024: green is red's 1023 plus 21 * 1024, which is 22527, and blue adds
// 42 * 1024. Greys have neither hue nor saturation, leaving the lightness, 127 for white. The
// negative number is 0xd52f37 with the upper eight bits set, which must not matter.
test.each([
  [0xff0000, 1023],
  [0x00ff00, 22527],
  [0x0000ff, 44031],
  [0xff00ff, 54271],
  [0xffffff, 127],
  [0x808080, 63],
  [0, 0],
  [0x020300, 15233],
  [-2805961, 64234],
])("the colour %i is %i in models", (rgb, hsl) => {
  expect(rgbToModelColour(rgb)).toBe(hsl);
});

test("a cape follows its boxes, the worn one and the one in the interface", () => {
  const { built, colours, context, preview, widget } = cape();
  setCapeRecolours(context.widget, "max", [0xff0000, 0x00ff00, 0x0000ff, 0xffffff]);
  // Twelve preset values, 0 to 11, so the last of the preset boxes holds 11.
  setCapePresets(context.widget, "max", [...Array(12).keys()]);
  expect(widget(99251).colourCompCape).toBe(11);
  updateCapeColours(context, "max");
  expect(colours).toEqual({ comp: [0, 0, 0, 0], max: [1023, 22527, 44031, 127] });
  expect(preview(19113 + MAX)).toEqual([1023, 22527, 44031, 127]);
  widget(99149).colourCompCape = 0x808080;
  updateCapeColours(context, "max");
  expect(preview(19113 + MAX)).toEqual([63, 22527, 44031, 127]);
  // Each update builds the model once and clears the player models afterwards.
  expect(built).toEqual([20767, 0, 20767, 0]);
});

test("parts that had the same colour take different ones again", () => {
  const { context, preview } = cape();
  // The first round gives two parts red and two blue. Had the second round recoloured that result,
  // the equal parts could no longer be told apart, so it must start from the original paint.
  for (const colours of [
    [0xff0000, 0xff0000, 0x0000ff, 0x0000ff],
    [0xff0000, 0x00ff00, 0x0000ff, 0xffffff],
  ]) {
    setCapeRecolours(context.widget, "comp", colours);
    updateCapeColours(context, "comp");
  }
  expect(preview(19113)).toEqual([1023, 22527, 44031, 127]);
});

test("the interface opens at its first tab", () => {
  const { context, widget } = cape();
  widget(19109).children = Array(8).fill(0);
  applyCapeTab(context, "comp");
  // Slot 6 of the root holds the content of the tab, and sprite 1300 marks the chosen tab against
  // 1301 for another.
  expect(widget(19109).children?.[6]).toBe(19134);
  expect([19128, 19129].map((id) => widget(id).sprite1)).toMatchObject([
    { id: 1300 },
    { id: 1301 },
  ]);
});
