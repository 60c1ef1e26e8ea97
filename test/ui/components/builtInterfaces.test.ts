/*
 * Checks how recorded widgets become live ones, and how their sprites are found by checksum. The
 * references are built once and shared by the tests, which is fine as long as resolving doesn't
 * change them. Sprites are tried through the resolver alone first, then as fields of whole records
 * passed to loadBuiltInterface. The rest deals with copies and with records that must be refused.
 */
import { describe, expect, it } from "vitest";
import {
  BuiltSpriteRefs,
  type BuiltSpriteSource,
  type BuiltWidget,
  builtSpriteResolver,
  loadBuiltInterface,
  type SpriteShape,
} from "../../../src/ui/components/builtInterfaces";
import { newWidget } from "../../../src/ui/components/widget";

/**
 * Going through JSON.parse gets a kind past the type checker that BuiltSpriteSource doesn't have.
 */
const unknownSource = JSON.parse('["hologram", 1]') as BuiltSpriteSource;
/**
 * The keys are checksums written as unsigned decimals. A shape may carry the same checksum as a
 * signed number: -1 is looked up as 4294967295.
 */
const refs = new BuiltSpriteRefs({
  refs: {
    "10": ["store", 2, 30],
    "11": ["media", "orbs", 4],
    "12": ["composite", 60, 80, true],
    "4294967295": ["resized", 1, 5, 20, 21],
    "13": unknownSource,
  },
  unresolved: [{ crc: 20 }],
});
/**
 * The width stands first and the checksum last; the tests vary just these two.
 */
const shape = (crc: number | null, width = 1): SpriteShape => [width, 1, 1, 1, 0, 0, crc];

describe("the sprites of built interfaces", () => {
  it("come from their checksums", () => {
    const resolve = builtSpriteResolver(refs);
    expect([shape(10), shape(11), shape(12), shape(-1), shape(20)].map(resolve)).toEqual([
      { kind: "store", store: 2, id: 30 },
      { kind: "archive", name: "orbs", index: 4 },
      { kind: "composed", width: 60, height: 80, divider: true },
      { kind: "resized", store: 1, id: 5, width: 20, height: 21 },
      null,
    ]);
    // The width of -1 decides before the checksum is looked up: 99 is recorded nowhere, yet this
    // gives null and no error.
    expect([null, shape(null), shape(99, -1)].map(resolve)).toEqual([null, null, null]);
    // Without references there is nothing to look up, and the same unknown checksum gives null
    // too.
    expect(builtSpriteResolver(undefined)(shape(99))).toBeNull();
    // Five sources were given, but the one of unknown kind isn't counted as resolved.
    expect(refs.size).toEqual({ resolved: 4, unresolved: 1 });
  });

  it("must all be recorded", () => {
    // 13 is there with an unknown kind and -2 isn't there at all; both end in the same error. The
    // message shows the unsigned form, 4294967294 for -2.
    for (const crc of [13, -2]) {
      expect(() => builtSpriteResolver(refs)(shape(crc))).toThrow(
        `no sprite is recorded for CRC ${crc >>> 0}: the widget dump and the sprite index disagree`,
      );
    }
  });
});

describe("a built widget", () => {
  it("takes its fields from the record and the rest from the defaults", () => {
    expect(loadBuiltInterface({ id: 5 }, refs)).toEqual(newWidget(5, 0));
    const widget = loadBuiltInterface(
      {
        id: 81052,
        parentID: 9,
        type: 4,
        text: "Search",
        toggled: true,
        secondaryText: null,
        hasTextInput: true,
        invLength: 2,
        sprites: [null, shape(10)],
        sprite1: shape(11),
      },
      refs,
    );
    // The text input takes the widget's own id, and a length of 2 makes three separate arrays of
    // two zeros. The null secondaryText leaves the default as it is.
    const expected = Object.assign(newWidget(81052, 9), {
      type: 4,
      text: "Search",
      toggled: true,
      textInputId: 81052,
      inv: new Int32Array(2),
      invStackSizes: new Int32Array(2),
      transparencyItems: new Int32Array(2),
      sprites: [null, { kind: "store", store: 2, id: 30 }],
      sprite1: { kind: "archive", name: "orbs", index: 4 },
    });
    expect(widget).toEqual(expected);
    // A negative length makes no arrays, and without references the sprite stays null.
    expect(loadBuiltInterface({ id: 5, invLength: -1, sprite1: shape(99) })).toEqual(
      newWidget(5, 0),
    );
  });

  it("leaves its record to the next game as it was", () => {
    const dropDown = {
      open: false,
      splits: false,
      width: 90,
      height: 40,
      kind: null,
      options: ["Low", "High"],
      selected: "Low",
    };
    const record = { id: 5, children: [6], dropDown };
    const widget = loadBuiltInterface(record);
    // Both changes reach into nested objects, so a loader that copied just the outer record would
    // pass them on to the next load.
    widget.children?.push(7);
    if (widget.dropDown) Object.assign(widget.dropDown, { open: true, selected: "High" });
    expect(loadBuiltInterface(record)).toEqual(
      Object.assign(newWidget(5, 0), { children: [6], dropDown }),
    );
    // The comparison above uses this same dropDown on its expected side and could not notice a
    // change to it. This line does.
    expect(dropDown.selected).toBe("Low");
  });

  it("is refused with a field or a text input that the client doesn't know", () => {
    const odd = JSON.parse('{ "id": 5, "scrollX": 3 }') as BuiltWidget;
    expect(() => loadBuiltInterface(odd)).toThrow(
      "the dump carries a field this loader does not model: scrollX",
    );
    // The text is what the input needs; hasTextInput alone is an error.
    expect(() => loadBuiltInterface({ id: 5, hasTextInput: true })).toThrow(
      "interface 5 has a text input without a body",
    );
  });
});
