/*
 * Follows a spell from the runes a player has to its icon and tooltip. Rune counts come from item
 * containers that are built here as components, and together with the magic level they decide
 * whether a spell can be cast. The icon tests replace that decision with a fixed answer and find
 * each icon by its colour. The tooltip tests read back the lines that the font noted, with their
 * baselines.
 */
import { describe, expect, it } from "vitest";
import { SPELL_BY_WIDGET } from "../../../src/ui/components/generated/spellDefinitions";
import {
  EQUIPMENT,
  getRunes,
  INVENTORY,
  isSpellCastable,
} from "../../../src/ui/drawing/spellRunes";
import {
  drawSpellTooltip,
  type SpellTooltip,
  spellTooltipHeight,
} from "../../../src/ui/drawing/spellTooltip";
import { drawInterface } from "../../../src/ui/drawing/widgetDraw";
import { drawingOf, type Fields, layerOf, solid, widgetOf } from "../widgetDrawing";

type Items = Readonly<Record<number, number>>;
const POUCH_ITEM = 42_791;
const POUCH = 48_506;
const DIVINE_POUCH_ITEM = 57_281;
const DIVINE_POUCH = 48_522;

/**
 * A slot stores the item id plus one, so item 555 is written as 556. Asking for a container that
 * isn't listed gives null, and the counting has to cope with that.
 */
function holding(containers: Readonly<Record<number, Items>>, magicLevel = 99) {
  const widgets = new Map(
    Object.entries(containers).map(([id, items]) => [
      Number(id),
      widgetOf(Number(id), {
        inv: Int32Array.from(Object.keys(items), (item) => Number(item) + 1),
        invStackSizes: Int32Array.from(Object.values(items)),
      }),
    ]),
  );
  return { container: (id: number) => widgets.get(id) ?? null, magicLevel };
}

describe("runes", () => {
  // Held runes and those in the pouch add up, 30 + 20. With both pouches present, only the divine
  // one counts, so the answer is 3 and not 23. Worn items are looked at when none are held, which
  // is why 567 gives 1 and not 10.
  it.each<[string, number, Record<number, Items>, number]>([
    [
      "held and in the pouch",
      555,
      { [INVENTORY]: { 555: 30, [POUCH_ITEM]: 1 }, [POUCH]: { 555: 20 } },
      50,
    ],
    [
      "only in the better of two pouches",
      555,
      {
        [INVENTORY]: { [POUCH_ITEM]: 1, [DIVINE_POUCH_ITEM]: 1 },
        [POUCH]: { 555: 20 },
        [DIVINE_POUCH]: { 555: 3 },
      },
      3,
    ],
    ["combined ones", 554, { [INVENTORY]: { 4694: 2, 4697: 1 } }, 3],
    ["a staff", 554, { [EQUIPMENT]: { 1387: 1 } }, Number.POSITIVE_INFINITY],
    ["a staff that isn't worn", 554, { [INVENTORY]: { 1387: 1 } }, 0],
    ["something worn in place of what is asked for", 2417, { [EQUIPMENT]: { 42902: 1 } }, 1],
    [
      "worn ones only without held ones",
      567,
      { [INVENTORY]: { 567: 1 }, [EQUIPMENT]: { 567: 9 } },
      1,
    ],
  ])("count: %s", (_, rune, containers, amount) => {
    expect(getRunes(holding(containers), rune)).toBe(amount);
  });

  it("and the level decide whether a spell can be cast", () => {
    const fireStrike = SPELL_BY_WIDGET[1158];
    const runes = { [EQUIPMENT]: { 1387: 1 }, [INVENTORY]: { 556: 1, 558: 1 } };
    // The runes are the same in both calls, so the level alone makes the difference: 13 is enough
    // and 12 is not.
    const castable = [13, 12].map(
      (level) => fireStrike && isSpellCastable(fireStrike, holding(runes, level)),
    );
    expect(castable).toEqual([true, false]);
  });
});

describe("spell table", () => {
  it("names and describes every spell", () => {
    // Entries without a definition are dropped before counting, so the 70 are all real spells.
    const spells = Object.values(SPELL_BY_WIDGET).flatMap((spell) => spell ?? []);
    expect(spells).toHaveLength(70);
    expect(spells.filter(({ description }) => !description)).toEqual([]);
    expect([1152, 1155].map((id) => SPELL_BY_WIDGET[id]?.displayName)).toEqual([
      "Wind strike",
      "Lvl-1 Enchant",
    ]);
  });
});

describe("spell icons", () => {
  const WHITE = 0xffffff;
  const icon = (width: number, id: number) => solid(width, width, (0xff000000 | id) >> 0);

  /** The colour of an icon when it is blended: its pixels weigh 255 of 256. */
  const blended = (id: number) => id - 1;

  // Draws component 50 at (20, 20). The picture for a positive id is a square as many pixels wide
  // as the id, in the colour of that number, so one id gives both the size and the colour to look
  // for. Id 0 has no picture.
  function draw(fields: Fields, inputs = {}, parentID = 0) {
    const widget = widgetOf(50, { type: 100, width: 30, height: 30, ...fields }, parentID);
    const drawing = drawingOf([layerOf(1, [[50, 20, 20]]), widget], {
      spellSprite: (id) => (id > 0 ? icon(id, id) : null),
      canCastSpell: () => true,
      ...inputs,
    });
    drawInterface(drawing.context.widget(1), drawing.context, 0, 0);
    return { widget, extent: drawing.extent };
  }

  it("stand in the middle of their cells, but for one book's", () => {
    // The icon is centred in a cell of 20 pixels, although the component is 30 wide: 20 + (20 -
    // 16) / 2 = 22. A picture of 23 sticks out by 1 on the left and 2 on the right.
    expect(draw({ disabledSpriteId: 16 }).extent(blended(16))).toEqual([22, 22, 38, 38]);
    expect(draw({ disabledSpriteId: 23 }).extent(blended(23))).toEqual([19, 19, 42, 42]);
    // Under parent 1151 the icon keeps to the component's corner, and drawing writes the icon's
    // width back into the component.
    const { extent, widget } = draw({ disabledSpriteId: 16 }, {}, 1151);
    expect([extent(blended(16)), widget.width]).toEqual([[20, 20, 36, 36], 16]);
  });

  it("are missing when only the picture of a castable spell is", () => {
    // A castable spell uses the enabled picture. When that one is missing nothing is drawn,
    // without falling back to the disabled picture.
    expect(draw({ disabledSpriteId: 16, enabledSpriteId: 0 }).extent(blended(16))).toBeNull();
    const poor = { canCastSpell: () => false };
    expect(
      draw({ disabledSpriteId: 16, enabledSpriteId: 0 }, poor).extent(blended(16)),
    ).not.toBeNull();
  });

  it("are framed when chosen", () => {
    const chosen = { autocastId: () => 50 };
    // The autocast frame goes round the whole component of 30 pixels, 3 outside it: 20 - 3 to 50 +
    // 3. The frame of an aimed spell lies 1 pixel inside the cell of 20.
    expect(draw({ disabledSpriteId: 16 }, chosen).extent(WHITE)).toEqual([17, 17, 53, 53]);
    const aimed = { aimedSpellId: () => 50 };
    expect(draw({ disabledSpriteId: 16 }, aimed).extent(WHITE)).toEqual([21, 21, 39, 39]);
  });
});

describe("spell tooltips", () => {
  it("list the runes below the description, up or down the spellbook", () => {
    const spell = SPELL_BY_WIDGET[1155];
    if (!spell) throw new Error("no such spell");
    const { raster, font } = drawingOf([]);
    const input: SpellTooltip = {
      raster,
      spell,
      anchorX: 0,
      anchorY: 0,
      highLevelSpell: true,
      smallFont: font,
      // 182 is the widest title that stays on one line here; 183, used further down, breaks it in
      // two.
      measureRegular: () => 182,
      runeIcon: () => null,
      // The amount is already text, so the mark for rune 555 appears unchanged in front of the
      // slash.
      runesHeld: (id) => (id === 555 ? "*" : "0"),
    };
    drawSpellTooltip(input);
    const texts = font.lines.map(([text, , baseline]) => [text, baseline]);
    expect(texts).toEqual([
      ["Level 7: Lvl-1 Enchant", 15],
      ["For use on sapphire and opal", 30],
      ["jewelery", 40],
      ["*/1", 86],
      ["0/1", 86],
    ]);
    expect(spellTooltipHeight(spell, true)).toBe(108);
    // Both draws write to the same font, so the first one's lines must go before the second is
    // read.
    font.lines.length = 0;
    // Without highLevelSpell the title moves from baseline 15 to 140. The description still breaks
    // at the same word, so the changed measure affects the title alone.
    drawSpellTooltip({ ...input, highLevelSpell: false, measureRegular: () => 183 });
    const wrapped = font.lines.map(([text, , baseline]) => [text, baseline]);
    expect(wrapped.slice(0, 3)).toEqual([
      ["Level 7: Lvl-1", 140],
      ["Enchant", 152],
      ["For use on sapphire and opal", 171],
    ]);
  });
});
