/*
 * Builds interface records byte by byte and checks the widgets that decodeWidgets makes of them.
 * The helpers flatten nested parts into bytes, and decode puts two bytes in front before it hands
 * them over. The table pairs the body of each kind with the fields expected from it, and the first
 * test joins them all into one archive. Further tests cover parents, the optional parts of the
 * head and references to sprites.
 */
import { describe, expect, it } from "vitest";
import { decodeWidgets, parseSpriteRef } from "../../../src/ui/components/interfaceArchive";
import { newWidget } from "../../../src/ui/components/widget";

/**
 * Parts may be nested to any depth, so u16, i32 and head can be used inside a body without
 * spreading them.
 */
type Part = number | string | readonly Part[];
/** Numbers are bytes, a text gets its line feed. */
const bytes = (...parts: Part[]): number[] =>
  parts.flatMap((part) =>
    typeof part === "number"
      ? part
      : typeof part === "string"
        ? [...Buffer.from(part, "latin1"), 10]
        : bytes(...part),
  );
/**
 * High byte first. The masks also turn negative values into two's complement: -3 becomes 0xff,
 * 0xfd.
 */
const u16 = (value: number) => [(value >> 8) & 0xff, value & 0xff];
/**
 * The high half goes first: 0x123456 gives 0, 0x12, 0x34, 0x56.
 */
const i32 = (value: number) => [...u16(value >> 16), ...u16(value)];

/** Type, action type, content type 7, 3 by 2, transparency 0xFE, no hover, no scripts. */
const head = (type: number, action = 0): Part => [type, action, 0, 7, 0, 3, 0, 2, 0xfe, 0, 0, 0];
/**
 * What the shared head decodes to. The transparency byte 0xfe is read as signed, hence -2, and a
 * hover byte of 0 means no target, hence -1.
 */
const COMMON = { contentType: 7, width: 3, height: 2, trans: -2, hoverType: -1 };
/**
 * The two bytes in front belong to no record, and their values leave no trace in the results.
 */
const decode = (...records: Part[]) =>
  decodeWidgets(Uint8Array.from(bytes(0xab, 0xcd, ...records)));

/** What each kind of record holds behind its head, and the fields that come of it. */
const KINDS: { kind: string; type: number; action?: number; body: Part[]; fields: object }[] = [
  {
    kind: "layer",
    type: 0,
    body: [u16(900), 1, u16(2), u16(5), u16(-3), u16(4), u16(6), u16(1), u16(-1)],
    fields: { scrollHeight: 900, hide: true, children: [5, 6], childX: [-3, 1], childY: [4, -1] },
  },
  {
    kind: "text style without a text",
    type: 1,
    body: [9, 9, 9, 1, 2, 1, i32(0x123456)],
    fields: { centerText: true, font: 2, textShadow: true, disabledColor: 0x123456 },
  },
  {
    kind: "inventory",
    type: 2,
    body: [
      ...[1, 0, 1, 0, 5, 6],
      ...[0, 1, u16(-7), u16(8), "miscgraphics,2", 2, Array(17).fill(0)],
      ...["Take", "", "", "", "Drop", "Use", "Orb", u16(16)],
    ],
    fields: {
      deleteOnDrag2: true,
      usableItemInterface: true,
      invSpritePadX: 5,
      invSpritePadY: 6,
      spritesX: [0, -7, ...Array(18).fill(0)],
      spritesY: [0, 8, ...Array(18).fill(0)],
      sprites: [null, { kind: "archive", name: "miscgraphics", index: 2 }, ...Array(18).fill(null)],
      actions: ["Take", null, null, null, "Drop"],
      selectedActionName: "Use",
      spellName: "Orb",
      spellUsableOn: 16,
      inv: new Int32Array(6),
      invStackSizes: new Int32Array(6),
      transparencyItems: new Int32Array(6),
    },
  },
  {
    kind: "rectangle",
    type: 3,
    body: [1, i32(1), i32(2), i32(3), i32(-4)],
    fields: {
      fill: true,
      disabledColor: 1,
      enabledColor: 2,
      disabledMouseOverColor: 3,
      enabledMouseOverColor: -4,
    },
  },
  {
    kind: "text",
    type: 4,
    action: 1,
    body: [0, 1, 0, "To Harrowmere", "Harrowmere", i32(1), i32(2), i32(3), i32(4), ""],
    fields: {
      font: 1,
      text: "To Vestrel",
      enabledMessage: "Harrowmere",
      tooltip: "Ok",
      disabledColor: 1,
      enabledColor: 2,
      disabledMouseOverColor: 3,
      enabledMouseOverColor: 4,
    },
  },
  {
    kind: "sprite",
    type: 5,
    action: 2,
    body: ["", "a,b,12", "Cast on", "Bolt", u16(10)],
    fields: {
      enabledSprite: { kind: "archive", name: "a,b", index: 12 },
      selectedActionName: "Cast on",
      spellName: "Bolt",
      spellUsableOn: 10,
    },
  },
  {
    kind: "model",
    type: 6,
    body: [0, 2, 5, 1, 0, 0, u16(800), u16(1), u16(2)],
    fields: {
      enabledMediaType: 1,
      enabledMedia: 261,
      disabledAnimation: 0,
      enabledAnimation: -1,
      zoom: 800,
      rotationX: 1,
      rotationY: 2,
    },
  },
  {
    kind: "item text grid",
    type: 7,
    body: [1, 0, 0, i32(5), u16(-2), u16(3), 1, "", "", "", "", ""],
    fields: {
      centerText: true,
      font: 0,
      disabledColor: 5,
      invSpritePadX: -2,
      invSpritePadY: 3,
      isInventoryInterface: true,
      actions: [null, null, null, null, null],
      inv: new Int32Array(6),
      invStackSizes: new Int32Array(6),
      transparencyItems: new Int32Array(6),
    },
  },
  {
    kind: "hover box",
    type: 8,
    action: 6,
    body: ["Harrowmere", "Go on"],
    fields: { text: "Harrowmere", tooltip: "Go on" },
  },
];

describe("the interface archive", () => {
  // Some bodies hold more than one case. In the inventory, a sprite slot marked 2 is as empty as
  // one marked 0; together with the filled slot and 17 zeros that makes the 20 slots. In the
  // model, the bytes 2 and 5 give media (2 - 1) * 256 + 5 = 261, while a single 0 means none. An
  // empty tooltip with action 1 becomes "Ok".
  it("decodes every kind of record, one behind the other", () => {
    // A record's place in the table is its id. Records carry no length, so a body read one byte
    // too far or too short would spoil those behind it as well.
    const records = KINDS.map(({ type, action, body }, i) => [u16(i), head(type, action), body]);
    const widgets = decode(...records);
    expect(widgets.size).toBe(KINDS.length);
    KINDS.forEach(({ kind, type, action = 0, fields }, id) => {
      // The parent is -1, as no marker comes before these records. Fields are laid on last and win
      // over COMMON.
      const expected = Object.assign(newWidget(id, -1), COMMON, fields);
      Object.assign(expected, { type, atActionType: action });
      // The kind is passed as a message, so a failure names the record it belongs to.
      expect(widgets.get(id), kind).toEqual(expected);
    });
  });

  it("gives a parent to all records behind its marker, and the shop its own last action", () => {
    // The 26 zeros are four flags, two paddings and 20 empty sprite slots. The five actions
    // follow, with "Sell" as the fifth.
    const grid = [head(2), Array(26).fill(0), "", "", "", "", "Sell", "", "", 0, 0];
    // 0xffff stands where an id would and is followed by the parent, 3824. Id 1 comes twice,
    // before and behind the marker.
    const widgets = decode(
      ...[u16(1), head(8), "first"],
      ...[u16(0xffff), u16(3824), u16(2), grid],
      ...[u16(1), head(8), "second"],
    );
    // The second record 1 has replaced the first, and with it the parent -1. A Map keeps the place
    // of a key that is set again, so 1 is still listed first.
    expect([...widgets.values()].map(({ id, parentID }) => [id, parentID])).toEqual([
      [1, 3824],
      [2, 3824],
    ]);
    expect(widgets.get(1)?.text).toBe("second");
    // Under the parent 3824 the fifth action "Sell" from the record is overwritten.
    expect(widgets.get(2)?.actions?.[4]).toBe("Buy X");
  });

  it("reads hover targets, comparisons and value scripts", () => {
    // Two scripts, each led by its length: the first has the three values 5, 300 and 0, the second
    // has none and becomes an empty list.
    const scripts = [2, u16(3), u16(5), u16(300), u16(0), u16(0)];
    // The hover target is the pair 1, 0, which gives (1 - 1) * 256 + 0 = 0. Target 0 thus differs
    // from the single 0 that means none. One comparison follows, of type 2 with the value 500.
    const widget = decode(u16(1), [8, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0, 1, 2, u16(500), scripts], "");
    expect(widget.get(1)).toMatchObject({
      hoverType: 0,
      valueCompareType: [2],
      requiredValues: [500],
      valueIndexArray: [[5, 300, 0], []],
    });
    expect(decode().size).toBe(0);
  });

  it("refuses a sprite without an index", () => {
    // "orbs," needs its own check in a parser built on Number, since Number("") is 0 and would
    // pass as an index.
    for (const text of ["orbs,", "orbs", "orbs,x", "12"]) {
      expect(() => parseSpriteRef(text)).toThrow(`sprite reference "${text}" has no integer index`);
    }
  });
});
