/*
 * Checks the store that joins decoded widgets, built records and dynamic buttons, and then the
 * resolver that turns sprite references into pixels. The helper store makes a fresh InterfaceStore
 * for each test that changes one, because install and applyAdjustment work on the store itself.
 * The second half needs no store: it gives spriteResolver plain coloured sprites whose size and
 * colour tell where they came from.
 */
import { describe, expect, it } from "vitest";
import { imageSprite, type Sprite } from "../../../src/rendering/sprites/sprite";
import { BuiltSpriteRefs } from "../../../src/ui/components/builtInterfaces";
import type {
  DynamicButtonsDump,
  RawButtonComponent,
} from "../../../src/ui/components/DynamicButtons";
import { InterfaceStore } from "../../../src/ui/components/InterfaceStore";
import { spriteResolver } from "../../../src/ui/components/spriteResolver";
import { newWidget } from "../../../src/ui/components/widget";

/**
 * Serves as the text component of two buttons. It is spread into each, so that a change to one
 * can't reach the other or this constant.
 */
const text: RawButtonComponent = {
  kind: "text",
  text: "old",
  centered: true,
  shadow: true,
  color: 1,
  toggledColor: -1,
  offsetX: 0,
  offsetY: 0,
  textStyle: 0,
};
/**
 * Its sprite has the checksum 7, which refs leads to sprite 8 of store 3.
 */
const background: RawButtonComponent = {
  kind: "background",
  backgroundType: "SPRITE",
  sprite: [1, 1, 1, 1, 0, 0, 7],
  spriteHovered: null,
  toggledSprite: null,
  toggledSpriteHovered: null,
  boxes: null,
  boxesHovered: null,
  toggledBoxes: null,
  toggledBoxesHovered: null,
};
const sprite: RawButtonComponent = {
  kind: "sprite",
  sprite: null,
  toggledSprite: null,
  offsetX: 0,
  offsetY: 0,
};
const refs = new BuiltSpriteRefs({ refs: { "7": ["store", 3, 8] }, unresolved: [] });

function store(): InterfaceStore {
  // The ids are out of order on purpose, or the sorted listing would prove nothing.
  const decoded = new Map([30, 10, 20].map((id) => [id, newWidget(id, 0)]));
  const ten = decoded.get(10);
  // Marks the decoded widget 10. The built record with the same id has no tooltip, so a merge of
  // the two would show.
  if (ten) ten.tooltip = "from the cache";
  // Three cases: 10 has one component of each kind, 20 has a widget but no components, and 77 has
  // components but no widget.
  const buttons: DynamicButtonsDump = {
    buttons: [
      { id: 10, components: [{ ...text }, background, sprite] },
      { id: 20, components: null },
      { id: 77, components: [{ ...text }] },
    ],
  };
  return InterfaceStore.load(
    decoded,
    { widgets: [{ id: 10, width: 5 }, { id: 5 }] },
    refs,
    buttons,
  );
}

describe("the interface store", () => {
  it("replaces decoded widgets whole and lists all by id", () => {
    const interfaces = store();
    expect(interfaces.widget(10)).toEqual(Object.assign(newWidget(10, 0), { width: 5 }));
    // 7 is new and 30 is there already, so the size grows from four to five.
    interfaces.install([newWidget(7, 1), newWidget(30, 2)]);
    expect(interfaces.all().map(({ id, parentID }) => [id, parentID])).toEqual([
      ...[
        [5, 0],
        [7, 1],
        [10, 0],
        [20, 0],
      ],
      [30, 2],
    ]);
    expect(interfaces.size).toBe(5);
    // -1 and 300,000 lie outside the store, 1 and 299,999 are empty places in it. Reading gives
    // null for all of them.
    expect([-1, 1, 299_999, 300_000].map((id) => interfaces.widget(id))).toEqual([
      ...[null, null, null, null],
    ]);
  });

  it("adjusts the components of dynamic buttons as far as the kind fits", () => {
    const interfaces = store();
    const adjust = (id: number, index: number, type: number) =>
      interfaces.applyAdjustment(id, index, type, "new", 40, 41, 0xff);
    // Text is compared rather than the object, since an adjustment in place would change a kept
    // reference as well.
    const before = JSON.stringify(interfaces.dynamicButton(10));
    // Pairs of component and adjustment type that must do nothing: types that don't fit the kind,
    // a component 3 past the end, and a type 5.
    for (const [index, type] of [
      [0, 2],
      [1, 2],
      [2, 4],
      [2, 1],
      [3, 1],
      [0, 5],
    ]) {
      adjust(10, index, type);
    }
    // The button without components is left alone as well, and no error is thrown.
    adjust(20, 0, 1);
    adjust(77, 0, 1); // has a button but no widget
    expect(JSON.stringify(interfaces.dynamicButton(10))).toBe(before);
    expect(interfaces.dynamicButton(77)?.[0]).toMatchObject({ text: "old" });

    // Now the types fit: 3 sets text and colour, 4 a background's sprite and its hovered one, 2 a
    // sprite and its toggled one.
    adjust(10, 0, 3);
    adjust(10, 1, 4);
    adjust(10, 2, 2);
    // The two ids passed by adjust become references into store 1.
    const [disabled, enabled] = [40, 41].map((id) => ({ kind: "store", store: 1, id }));
    expect(interfaces.dynamicButton(10)).toMatchObject([
      { text: "new", color: 0xff },
      { sprite: disabled, spriteHovered: enabled, toggledSprite: null },
      { sprite: disabled, toggledSprite: enabled },
    ]);
    // Unlike reading a widget, adjusting one outside the range is an error.
    for (const id of [-1, 300_000]) {
      expect(() => adjust(id, 0, 1)).toThrow(`interfaceCache[${id}] is out of bounds`);
    }
    // 10 and 77 count; 20, whose components are null, doesn't.
    expect(interfaces.dynamicButtonCount).toBe(2);
  });

  // The unknown kind is noticed while loading, before anything asks for the button.
  it("refuses a button component of an unknown kind", () => {
    const odd = { ...text, kind: "spiral" } as unknown as RawButtonComponent;
    expect(() =>
      InterfaceStore.load(new Map(), { widgets: [] }, refs, {
        buttons: [{ id: 9, components: [odd] }],
      }),
    ).toThrow("dynamic buttons: widget 9 carries an unmodelled kind: spiral");
  });
});

describe("resolving sprites", () => {
  const solid = (width: number, height: number, colour: number): Sprite =>
    imageSprite({ width, height, pixels: new Int32Array(width * height).fill(colour) });
  // Nine pieces of 25 by 30, coloured 1 to 9, from which a composed background is put together.
  const pieces = Array.from({ length: 9 }, (_, i) => solid(25, 30, i + 1));
  // Sizes follow from the ids: orbs 3 is 3 by 1, and sprite 4 of store 1 is 4 by 4. Other names
  // and stores have nothing.
  const resolve = spriteResolver({
    archive: (name, index) => (name === "orbs" ? solid(index, 1, 50) : null),
    store: (store, id) => (store === 1 ? solid(id, id, 60) : null),
    backgroundPieces: () => pieces,
  });

  it("finds, composes, resizes and cuts", () => {
    const found = [
      { kind: "archive", name: "orbs", index: 3 },
      { kind: "store", store: 1, id: 4 },
      { kind: "composed", width: 60, height: 70, divider: false },
      { kind: "resized", store: 1, id: 4, width: 2, height: 6 },
      { kind: "cut", store: 1, id: 4, width: 5, height: 1 },
    ] as const;
    expect(found.map((ref) => resolve(ref)).map((s) => [s?.width, s?.height])).toEqual([
      ...[
        [3, 1],
        [4, 4],
        [60, 70],
        [2, 6],
      ],
      [5, 1],
    ]);
    // Cutting doesn't stretch: a 4 by 4 sprite cut to 5 by 1 keeps four pixels of its first row
    // and gets an empty fifth.
    expect([...(resolve(found[4])?.pixels ?? [])]).toEqual([60, 60, 60, 60, 0]);
  });

  it("answers null for what isn't there", () => {
    expect(resolve(null)).toBeNull();
    // A missing source gives null before any resizing is tried.
    expect(resolve({ kind: "resized", store: 2, id: 4, width: 2, height: 6 })).toBeNull();
    expect(resolve({ kind: "itemIcon", item: 1, count: 1, outline: 0, zoom: 0 })).toBeNull();
  });
});
