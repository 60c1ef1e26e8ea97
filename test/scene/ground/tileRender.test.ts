/*
 * Checks which triangles a tile is split into, which corners its texture is laid on, and when a
 * tile counts as clicked or hovered. The camera looks straight down from 500 units with a field of
 * view of 500, so one unit of ground is one pixel and expected places can be read off directly.
 * Observer stands in for the painting step and records vertex numbers, while projection and
 * picking run as usual.
 */
import { expect, test } from "vitest";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import { Raster3D } from "../../../src/rendering/triangles/Raster3D";
import { INVISIBLE } from "../../../src/scene/ground/tileModels";
import {
  blendTextureColour,
  type TileContext,
  TileRenderer,
} from "../../../src/scene/ground/tileRender";

const ONE = 65536;
/**
 * The numbers that drawUnderlay gives to a tile's vertices, counted round from the south-west.
 */
const [SOUTH_WEST, SOUTH_EAST, NORTH_EAST, NORTH_WEST] = [0, 1, 2, 3];

/** Looks straight down on tile (5, 5), whose corner is in the middle of the view. */
const above: TileContext = {
  cameraX: 5 * 128,
  cameraY: 5 * 128,
  cameraZ: -500,
  pitchSin: ONE,
  pitchCos: 0,
  yawSin: 0,
  yawCos: ONE,
  originViewX: 200,
  originViewY: 200,
  fieldOfView: 500,
  lastX: 400,
  lowMem: false,
  clicked: true,
  clickScreenX: 260,
  clickScreenY: 140,
  mouseX: 260,
  mouseY: 140,
  menuOpen: false,
};

/** Notes the corners of each triangle, then those that its texture lies on, if it has one. */
class Observer extends TileRenderer {
  /**
   * Grows over the life of an observer, so each test makes a new one.
   */
  readonly triangles: number[][] = [];

  constructor() {
    super(new Raster3D(new Raster2D(400, 400)));
  }

  /**
   * Takes the place of painting, so nothing reaches the raster through here. The three arguments
   * after the corners are skipped, and p, m and n are kept only for a triangle with a texture.
   */
  protected override emitTriangle(
    ...[a, b, c, , , , texture, p, m, n]: Parameters<TileRenderer["emitTriangle"]>
  ): boolean {
    this.triangles.push(texture === -1 ? [a, b, c] : [a, b, c, p, m, n]);
    return true;
  }
}

const ground = { northEastColour: 9, northColour: 9, centreColour: 9, eastColour: 9 };
const plain = { ...ground, texture: -1, colourRgb: 0, flat: false };
/**
 * Tile 5 also needs the corners at 6, hence seven each way.
 */
const level = Array.from({ length: 7 }, () => new Int32Array(7));

// Texture 50 is still laid on, while 51 is drawn like no texture at all. On a slope the
// north-eastern triangle takes the texture from its own corners; on a flat tile both triangles
// share the south-western ones.
test.each([
  { name: "a plain one", tile: plain, textured: false },
  { name: "one with a texture that floors can't have", tile: { ...plain, texture: 51 } },
  { name: "a textured slope", tile: { ...plain, texture: 50 }, first: [2, 3, 1] },
  { name: "a textured flat one", tile: { ...plain, texture: 50, flat: true }, first: [0, 1, 3] },
])("two triangles make a tile: $name", ({ tile, first = [] }) => {
  const renderer = new Observer();
  renderer.drawUnderlay(tile, above, level, 5, 5);
  const second = first.length === 0 ? [] : [SOUTH_WEST, SOUTH_EAST, NORTH_WEST];
  expect(renderer.triangles).toEqual([
    [NORTH_EAST, NORTH_WEST, SOUTH_EAST, ...first],
    [SOUTH_WEST, SOUTH_EAST, NORTH_WEST, ...second],
  ]);
});

test("ground that can't be seen is picked, but not painted", () => {
  const renderer = new Observer();
  // The fill makes stray paint visible: one changed pixel fails the last check.
  renderer.raster.target.clear(7);
  const hidden = { ...plain, centreColour: INVISIBLE, northEastColour: INVISIBLE };
  renderer.drawUnderlay(hidden, above, level, 5, 5);
  const { clickedTileX, clickedTileY, hoverX, hoverY, triangles, raster } = renderer;
  expect([clickedTileX, clickedTileY, hoverX, hoverY]).toEqual([5, 5, 5, 5]);
  expect(triangles).toEqual([]);
  expect(raster.target.pixels.every((pixel) => pixel === 7)).toBe(true);
});

// The tile covers 200 to 328 across, so a pointer at 199 just misses its western edge. From below
// the triangles are seen from behind and aren't picked. An open menu stops hovering but not the
// click, and -1 means that nothing was picked.
test.each([
  { name: "with a corner before the near plane", context: { cameraZ: -49 }, picked: [-1, -1] },
  { name: "seen from below", context: { cameraZ: 500, pitchSin: -ONE }, picked: [-1, -1] },
  { name: "while a menu is open", context: { menuOpen: true }, picked: [5, -1] },
  { name: "beside the pointer", context: { mouseX: 199, clickScreenX: 199 }, picked: [-1, -1] },
])("what a tile picks $name", ({ context, picked }) => {
  const renderer = new Observer();
  renderer.drawUnderlay(plain, { ...above, ...context }, level, 5, 5);
  expect([renderer.clickedTileX, renderer.hoverX]).toEqual(picked);
});

test("a texture has a colour for those who draw without it", () => {
  // This is 306 * 128 + 80. Masking with 0xff80 drops the 80, so the differences below are the new
  // lightness alone. It falls as the second argument rises: 63 at 0 and 2 at 127.
  const water = 39248;
  expect(blendTextureColour(water, 0) - (water & 0xff80)).toBe(63);
  expect(blendTextureColour(water, 127) - (water & 0xff80)).toBe(2);
});
