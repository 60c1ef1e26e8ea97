/*
 * Checks the look of dynamic buttons and the size of hint boxes by drawing them and looking at the
 * pixels and noted texts. Stored sprites can be told apart by their number, so the area painted
 * for a number shows which one was chosen.
 */
import { expect, it } from "vitest";
import type { ButtonComponent } from "../../../src/ui/components/DynamicButtons";
import { storeSprite } from "../../../src/ui/components/spriteRef";
import { renderDynamicButton } from "../../../src/ui/drawing/dynamicButtonDraw";
import { drawHoverBox } from "../../../src/ui/drawing/hoverBox";
import { ADVANCE, drawingOf } from "../widgetDrawing";

const background: ButtonComponent = {
  kind: "background",
  backgroundType: "SPRITE_TOGGLE",
  sprite: storeSprite(1),
  spriteHovered: storeSprite(2),
  toggledSprite: storeSprite(3),
  toggledSpriteHovered: storeSprite(4),
  boxes: null,
  boxesHovered: null,
  toggledBoxes: null,
  toggledBoxesHovered: null,
};
/**
 * The toggled colour is 0 on purpose: it is a real colour and must not be taken for a missing one
 * that falls back to 7.
 */
const caption: ButtonComponent = {
  kind: "text",
  text: "Go",
  textStyle: 1,
  color: 7,
  toggledColor: 0,
  shadow: false,
  centered: false,
  offsetX: 2,
  offsetY: 3,
};

it.each([
  { hovered: false, toggled: false, sprite: 1, colour: 7 },
  { hovered: true, toggled: false, sprite: 2, colour: 7 },
  { hovered: false, toggled: true, sprite: 3, colour: 0 },
  { hovered: true, toggled: true, sprite: 4, colour: 0 },
])("shows a button's look: $hovered, $toggled", ({ hovered, toggled, sprite, colour }) => {
  const { context, font, extent } = drawingOf([]);
  renderDynamicButton(context, [background, caption], hovered, toggled, 10, 10);
  expect(extent(sprite)).toEqual([10, 10, 14, 14]);
  // The offsets count from the button's corner: 10 + 2 across, and 10 + 3 down to the top of the
  // text, with the ascent added to reach the baseline.
  expect(font.lines).toEqual([["Go", 12, 13 + font.ascent, colour]]);
  // A button that can't be toggled looks the same all the time.
  const plain = drawingOf([]);
  const fixed = { ...background, backgroundType: "SPRITE" as const };
  renderDynamicButton(plain.context, [fixed], hovered, toggled, 10, 10);
  expect(plain.extent(hovered ? 2 : 1)).toEqual([10, 10, 14, 14]);
});

// A second line adds 16 to the height, and empty lines at the end add nothing. The widest line
// counts 5 more when it isn't the first.
it.each([
  { text: "abcd", width: 4 * ADVANCE - 3, height: 22 },
  { text: "abcd\nabcdef\n\n", width: 6 * ADVANCE + 2, height: 38 },
  { text: "abcdef\na", width: 6 * ADVANCE - 3, height: 38 },
])("makes a hint's box as large as $text", ({ text, width, height }) => {
  const { raster, font } = drawingOf([]);
  raster.clear(1);
  drawHoverBox(raster, font, font, 5, 5, text);
  const painted = Array.from(raster.pixels.keys()).filter((at) => raster.pixels[at] === 0xffffa0);
  const right = Math.max(...painted.map((at) => at % 100));
  const bottom = Math.max(...painted.map((at) => Math.trunc(at / 100)));
  // The last painted index is one less than a count, and one more pixel lies outside the fill,
  // hence the 2; the 5 is where the box starts.
  expect([right + 2 - 5, bottom + 2 - 5]).toEqual([width, height]);
});
