/*
 * Draws item icons from square meshes and reads the pictures back as text or as a width in pixels.
 * `setUp` wires `itemIcons` to a table of made-up items and a mocked model source, and takes
 * changes to single options. The first group checks what one icon looks like: edge, shadow,
 * outline, zoom, stacks and notes. The second checks when an icon is kept, when it is drawn again
 * and what is counted.
 */
import { describe, expect, test, vi } from "vitest";
import { type ItemIconOptions, itemIcons } from "../../src/app/itemIconRoot";
import { ItemDefinition } from "../../src/definitions/item";
import { SequenceDefinition } from "../../src/definitions/sequence";
import { ICON_PROJECTION } from "../../src/rendering/models/drawing/projection";
import { rgbToHsl } from "../../src/rendering/models/modelLight";
import type { Sprite } from "../../src/rendering/sprites/spriteRecord";
import { modelOf } from "../rendering/modelOf";

const WHITE = 0xffffff;
const HEAPED = 60;
const PAPER = 70;
const PET = 80;
const MISSING = 404;
const DAMAGED = 500;
const NO_TEXTURE = -1;

/** Seen from 512 units away, an item is a square of as many pixels as its mesh says. */
const items: Record<number, Partial<ItemDefinition>> = {
  [HEAPED]: {
    stacks: Int32Array.of(61, 62, MISSING, 63, 62),
    stacksSize: Int32Array.of(2, 3, 5, 10, 0),
  },
  61: { mesh: 4 },
  62: { mesh: 6, stackable: true },
  63: { mesh: 8 },
  [PAPER]: { mesh: 20, stackable: true, note: 1, noteTemplate: 63 },
  71: { mesh: 20, note: 1, noteTemplate: MISSING },
  72: { mesh: 20, note: 1, noteTemplate: MISSING, lentTemplate: 62 },
  [PET]: { bossPet: 3, mesh: 32 },
};
function define(id: number): ItemDefinition | null {
  if (id === MISSING) return null;
  // Items not in the table get a mesh 8 wide; the table's fields come last and win.
  return Object.assign(new ItemDefinition(), { id, mesh: 8, zoom: 512 }, items[id]);
}

function square(size: number, texture: number) {
  const half = size / 2;
  return modelOf(
    [
      [-half, -size, 0],
      [half, -size, 0],
      [half, 0, 0],
      [-half, 0, 0],
    ],
    [
      [0, 2, 1],
      [0, 3, 2],
    ],
    {
      colours: new Int16Array(2).fill(rgbToHsl(255, 0, 0)),
      materials: texture === NO_TEXTURE ? null : new Int16Array(2).fill(texture),
    },
  );
}

function setUp(changes: Partial<ItemIconOptions> = {}, texture = NO_TEXTURE) {
  const fetch = vi.fn((mesh: number) => {
    if (mesh === DAMAGED) throw new Error("a damaged model");
    return mesh === MISSING ? null : square(mesh, texture);
  });
  return {
    fetch,
    icons: itemIcons({ definition: define, fetch, projection: () => ICON_PROJECTION, ...changes }),
  };
}

/** The middle of an icon as text: the item, its edge, its shadow and its outline. */
function textOf(sprite: Sprite | null, size: number): string[] {
  // Whole only for an even size, which the callers keep to.
  const first = (32 - size) / 2;
  const names = new Map([
    [0, "."],
    [1, "-"],
    [0x302020, "s"],
    [WHITE, "o"],
  ]);
  return Array.from({ length: size }, (_, y) =>
    Array.from({ length: size }, (_, x) => {
      // No sprite reads as empty pixels, so `widthOf` gives 0 for it and not an error.
      const pixel = sprite?.pixels[(first + y) * 32 + first + x] ?? 0;
      return names.get(pixel) ?? "#";
    }).join(""),
  );
}
/** How wide the item itself is at the icon's middle. */
const widthOf = (sprite: Sprite | null): number =>
  textOf(sprite, 32)[16].replaceAll(/[^#]/g, "").length;

describe("an icon", () => {
  const BARE = ["..........", "..........", "....--....", "...-##-...", "...-##-..."];
  // The rows begin at the third of the ten middle rows. A white outline takes the shadow's place,
  // and the item is two pixels wide instead of four; at outline -1 the edge stays, but there is
  // neither shadow nor outline.
  test.each<[string, number, number, string[]]>([
    [
      "has an edge and a shadow",
      0,
      NO_TEXTURE,
      ["...----...", "..-####-..", "..-####-s.", "..-####-s.", "..-####-s.", "...----ss."],
    ],
    [
      "has them around bright textures too",
      0,
      3,
      ["...----...", "..-####-..", "..-####-s.", "..-####-s.", "..-####-s.", "...----ss."],
    ],
    [
      "may have an outline",
      WHITE,
      NO_TEXTURE,
      ["....oo....", "...o--o...", "..o-##-o..", "..o-##-o..", "...o--o...", "....oo...."],
    ],
    ["has neither when it lies on paper", -1, NO_TEXTURE, BARE.slice(1)],
  ])("%s", (_, outline, texture, expected) => {
    const texels = new Int32Array(128 * 128).fill(0xff8040);
    const textures = {
      getTexturePixels: () => texels,
      isTransparent: () => false,
      isAwaited: () => false,
    };
    const { icons } = setUp({ textureLoader: () => textures }, texture);
    const rows = textOf(icons.icon(61, 1, outline), 10);
    expect(rows.slice(2, 2 + expected.length)).toEqual(expected);
  });

  // A divisor is a percentage: 200 halves the distance and makes 8 into 16. The multiplier 2
  // doubles the distance and leaves 4. Zoom 0 and -1 change nothing. At outline -1 the distance is
  // half as much again: 16 / 1.5 is 10.67, or 5 whole pixels on either side of the middle, so 10.
  test.each<[number, number, "divisor" | "multiplier", number]>([
    [-1, 0, "divisor", 8],
    [0, 0, "divisor", 8],
    [200, 0, "divisor", 16],
    [2, 0, "multiplier", 4],
    [200, -1, "divisor", 10],
  ])("at zoom %i and outline %i (%s) is %i wide", (zoom, outline, mode, width) => {
    expect(widthOf(setUp().icons.icon(5, 1, outline, zoom, mode))).toBe(width);
  });

  // The expected numbers are the width, then 33 for an item that stacks and 32 for one that
  // doesn't, then the count for an item with stack variants and -1 for the others. Four of the
  // heap are shown as item 62, which stacks, hence 33 there.
  test.each<[number, number, number[]]>([
    [5, 7, [8, 32, -1]],
    [62, 7, [6, 33, -1]],
    [HEAPED, 1, [8, 32, 1]],
    [HEAPED, 2, [4, 32, 2]],
    [HEAPED, 4, [6, 33, 4]],
    [HEAPED, 99, [8, 32, 99]],
  ])("tells of item %i x %i", (id, count, expected) => {
    const icon = setUp().icons.icon(id, count, 0);
    expect([widthOf(icon), icon?.canvasWidth, icon?.canvasHeight]).toEqual(expected);
  });

  test("of a note shows the item on the paper, and none without the item", () => {
    const { icons } = setUp();
    const [row] = textOf(icons.icon(PAPER, 1, 0), 32).slice(16);
    // The item is seen from half as far again.
    expect(row).toBe(".....-#######-####-#######-s....");
    expect(icons.icon(71, 1, 0)).toBeNull();
    // Item 72 lacks the same template as 71, but also has a `lentTemplate` that can be found, and
    // so gets its icon.
    expect(icons.icon(72, 1, 0)).not.toBeNull();
    expect(icons.stats.misses.template).toBe(1);
  });
});

describe("icons", () => {
  test("are drawn once, by all that they were asked for", () => {
    const { icons } = setUp();
    const shown = [icons.icon(5, 1, 0), icons.icon(5, 1, WHITE), icons.icon(HEAPED, 2, 0)];
    const again = [icons.icon(5, 1, 0), icons.icon(5, 1, WHITE), icons.icon(HEAPED, 2, 0)];
    again.forEach((icon, at) => {
      expect(icon).toBe(shown[at]);
    });
    // The count is part of the key even for an item without variants: the picture is equal, but it
    // was drawn anew.
    expect(icons.icon(5, 9, 0)).toEqual(shown[0]);
    expect(icons.icon(HEAPED, 1, 0)).not.toEqual(shown[2]);
    expect(icons.icon(0, 1, 0)).toBeNull();
    // Eight requests are counted although there were nine: id 0 is turned away before counting.
    expect(icons.stats).toMatchObject({ requested: 8, cacheHits: 3, rendered: 5, missing: 0 });
  });

  test("make room from the oldest on, and those of timers outlive a change of colours", () => {
    const { icons } = setUp({ iconCacheLimit: 2 });
    const isKept = (id: number) => {
      // Copies the number of hits before asking. Asking also stores the icon, so the order of the
      // calls below matters.
      const { cacheHits } = icons.stats;
      icons.icon(id, 1, 0);
      return icons.stats.cacheHits > cacheHits;
    };
    // With room for two, 7 pushes out 5 although 5 was just asked for: a hit doesn't make an icon
    // younger. So 6 and 7 are still there and 5 has to be drawn again.
    expect([5, 6, 5, 7, 6, 7, 5].map(isKept)).toEqual([
      ...[false, false, true, false, true, true, false],
    ]);
    const timer = icons.timerIcon(8);
    // The new palette shows in icons drawn from now on; `clear` is what drops those already kept,
    // apart from the timers'.
    icons.setPalette(new Int32Array(65_536).fill(0x123456));
    icons.clear();
    expect(isKept(5)).toBe(false);
    expect(icons.timerIcon(8)).toBe(timer);
    expect(icons.icon(5, 1, 0)?.pixels).toContain(0x123456);
  });

  test("aren't kept while a texture or a pose is on its way", () => {
    const texels = new Int32Array(128 * 128).fill(0x808080);
    let source: ReturnType<NonNullable<ItemIconOptions["textureLoader"]>> = null;
    const awaited = { isTransparent: () => false, isAwaited: (id: number) => id === 3 };
    // Three stages: no texture source, a source still waiting for texture 3, and the texture
    // itself.
    const arrives = [
      () => {},
      () => {
        source = { ...awaited, getTexturePixels: () => null };
      },
      () => {
        source = { ...awaited, getTexturePixels: () => texels };
      },
    ];
    const { icons } = setUp({ textureLoader: () => source }, 3);
    const widths = arrives.map((arrive) => {
      arrive();
      return widthOf(icons.icon(5, 1, 0));
    });
    // Had the empty icon of either earlier stage been kept, the last width would be 0 as well.
    expect(widths).toEqual([0, 0, 8]);

    const onUnsupported = vi.fn();
    const idle = Object.assign(new SequenceDefinition(), { primaryFrameIds: Int32Array.of(12) });
    // The idle pose is known but its frame isn't there, so the pet can't be posed yet.
    const standing = { npcIdle: () => 1, sequence: () => idle, frame: () => null };
    const pets = setUp({ onUnsupported, ...standing }).icons;
    pets.icon(PET, 1, 0);
    pets.icon(PET, 1, 0);
    // Two calls for two requests show that the icon was made again and not taken from the cache.
    expect(onUnsupported).toHaveBeenCalledTimes(2);
  });

  test("are kept without a texture that will never be there", () => {
    const never = { getTexturePixels: () => null, isTransparent: () => false };
    const { icons } = setUp({ textureLoader: () => ({ ...never, isAwaited: () => false }) }, 255);
    // Nothing is awaited, so drawing again would give the same picture; keeping it saves doing so
    // at each request.
    expect(icons.icon(5, 1, 0)).toBe(icons.icon(5, 1, 0));
  });

  test("that can't be drawn are asked for again, and spoil no others", () => {
    const report = vi.fn();
    // These entries stay in the shared table, where the tests above rely on 6 and 7 being plain
    // items.
    items[6] = { mesh: MISSING };
    items[7] = { mesh: DAMAGED };
    const { icons, fetch } = setUp({ report });
    expect([MISSING, 6, 7, 7].map((id) => icons.icon(id, 1, 0))).toEqual([null, null, null, null]);
    // Item 7 fails at both requests and is reported at each, since a failure isn't remembered.
    expect(report).toHaveBeenCalledTimes(2);
    fetch.mockImplementation(() => square(8, NO_TEXTURE));
    expect(widthOf(icons.icon(6, 1, 0))).toBe(8);
    // Four requests failed, but the ids are listed once each. The throwing model of item 7 appears
    // in the total and in the reports, not as a cause counted twice.
    expect(icons.stats).toMatchObject({
      missing: 4,
      missingIds: [MISSING, 6, 7],
      misses: { definition: 1, variant: 0, model: 1, modelFetch: 1, template: 0 },
    });
  });
});
