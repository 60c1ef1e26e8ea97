/*
 * Checks which sprites the dark theme replaces, both media sprites painted in place and store
 * sprites given as bytes. The art has something for nearly every request, so what stays unchanged
 * mostly shows what isn't listed.
 */
import { expect, it } from "vitest";
import {
  applyDarkThemeMedia,
  type DarkThemeArt,
  darkThemeSpriteBytes,
} from "../../../src/ui/settings/darkTheme";

const art: DarkThemeArt = {
  spriteOverride: (id) => (id === 2 ? null : Uint8Array.of(id)),
  mediaOverride: () => ({
    width: 2,
    height: 2,
    pixels: Int32Array.of(0x00ffffff, 0xff000000 | 0, 0x80123456 | 0, -1),
  }),
};

function themed(name: string, index: number, width = 2): number[] {
  // The 9 marks pixels that weren't painted.
  const pixels = new Int32Array(width * 2).fill(9);
  const place = { canvasWidth: width, canvasHeight: 2, offsetX: 0, offsetY: 0 };
  applyDarkThemeMedia({ width, height: 2, ...place, pixels }, name, index, art);
  return [...pixels];
}

it("paints listed media sprites of the right size", () => {
  // A pixel without alpha becomes 0, so opaque black has to become 1 to stay visible. Other
  // colours just lose their alpha.
  expect(themed("orbs", 1)).toEqual([0, 1, 0x123456, 0xffffff]);
  expect(themed("orbs", 2)).toEqual([9, 9, 9, 9]);
  expect(themed("scrollpart", 8)).toEqual([9, 9, 9, 9]);
  expect(themed("orbs", 1, 3)).toEqual([9, 9, 9, 9, 9, 9]);
});

it("replaces only the store sprites it lists and has", () => {
  // Sprite 2 is missing from the art; 4 and 620 have art but aren't replaced.
  expect([1, 2, 4, 40, 620].map((id) => darkThemeSpriteBytes(art, id)?.[0])).toEqual([
    1,
    undefined,
    undefined,
    40,
    undefined,
  ]);
  expect(darkThemeSpriteBytes(null, 1)).toBeNull();
});
