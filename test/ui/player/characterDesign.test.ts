/*
 * Clicks through the character design with invented kits and checks the choice itself, the message
 * to the server, the lit gender button and the recoloured preview. A click changes the design in
 * place and answers false when it was used, true when the design is sent, and null when the button
 * isn't one of its own. The clicks in a test therefore build on each other.
 */
import { expect, test } from "vitest";
import { storeSprite } from "../../../src/ui/components/spriteRef";
import { newWidget } from "../../../src/ui/components/widget";
import {
  applyDesignOverlayColours,
  designButton,
  genderButtonSprite,
  newCharacterDesignState,
  resetDesign,
} from "../../../src/ui/player/characterDesign";
import { modelOf } from "../../rendering/modelOf";

/** Kits 0 to 41 by threes: two of each part to choose from, and one that isn't. */
const kit = (id: number) => (id < 42 ? { part: Math.trunc(id / 3), shown: id % 3 === 2 } : null);

/**
 * Resetting with the kits is what fills in the parts: the first one that can be chosen for each.
 */
function designing() {
  const design = newCharacterDesignState();
  resetDesign(design, kit);
  const sent: string[] = [];
  const click = (contentType: number) =>
    designButton(design, contentType, kit, (text) => sent.push(text));
  return { click, design, sent };
}

test("arrows step through the parts of the gender and through the colours, round and round", () => {
  const { click, design } = designing();
  // Kits 0 and 1 can be chosen for the first part and 2 can't, so a step leads from 0 to 1 and the
  // next one back to 0. Either arrow reaches the other kit.
  expect(design.parts).toEqual([0, 3, 6, 9, 12, 15, 18]);
  expect([click(300), design.parts[0]]).toEqual([false, 1]);
  expect([click(301), design.parts[0]]).toEqual([false, 0]);
  click(303);
  expect(design.parts[1]).toBe(4);
  click(314);
  // Stepping back from colour 0 wraps round to 24, the last of 25, and the opposite arrow returns
  // to 0.
  expect(design.colours[0]).toBe(24);
  click(315);
  click(323);
  expect(design.colours).toEqual([0, 0, 0, 0, 1]);

  // Male is chosen already, so 324 changes nothing, not even this flag. A real change of gender
  // picks new parts, keeps the colours and sets the flag.
  design.viewingSelf = false;
  click(324);
  expect(design.viewingSelf).toBe(false);
  click(325);
  expect(design).toMatchObject({
    parts: [21, 24, 27, 30, 33, 36, 39],
    colours: [0, 0, 0, 0, 1],
    viewingSelf: true,
  });
  // A part of -1 means none was found, and an arrow has nothing to step from.
  design.parts[2] = -1;
  expect([click(304), design.parts[2]]).toEqual([false, -1]);
});

test("the server learns of the whole design", () => {
  const { click, sent } = designing();
  click(325);
  expect([click(326), click(327)]).toEqual([true, null]);
  // The gender comes first, then seven parts and five colours. Button 327 adds no second message.
  expect(sent).toEqual(["1 21 24 27 30 33 36 39 0 0 0 0 0"]);
});

test("the button of the chosen gender is lit", () => {
  const { click, design } = designing();
  const [off, on] = [storeSprite(1), storeSprite(2)];
  const male = Object.assign(newWidget(1, 0), { disabledSprite: off, enabledSprite: on });
  const female = newWidget(2, 0);
  // The female button is given no sprites, yet shows those of the male one. They carry over from
  // the call before it, so the male button has to be asked first.
  const shown = () => [
    genderButtonSprite(design, 324, male),
    genderButtonSprite(design, 325, female),
  ];
  expect(shown()).toEqual([on, off]);
  click(325);
  expect(shown()).toEqual([off, on]);
});

test("previews take each colour for the part of the body that it was chosen for", () => {
  const corner = [0, 0, 0] as const;
  const faces = Array.from({ length: 3 }, () => [0, 0, 0] as const);
  const [skin, jacket, trim] = [4550, 8741, 9104];
  const model = modelOf([corner], faces, { colours: Int16Array.of(skin, jacket, trim) });
  // Colour slot 1 changes the jacket and the trim together. Slot 4 belongs to the skin, as the
  // second call shows.
  applyDesignOverlayColours(model, { colours: [0, 5, 0, 0, 0] });
  expect([...(model.colours ?? [])]).toEqual([skin, 8404, 25486]);
  // Previews know fewer colours than the body's palettes have.
  applyDesignOverlayColours(model, { colours: [0, 0, 20, 0, 2] });
  expect([...(model.colours ?? [])]).toEqual([5681, 8404, 25486]);
});
