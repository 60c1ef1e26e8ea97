/*
 * Follows picking from one frame to the next: harvestScenePicking takes over what the scene found,
 * and seedTilePicking puts what must last into the scene's tile fields before the following frame.
 * The picking state is changed in place by the harvest.
 */
import { expect, test } from "vitest";
import {
  collectingPointer,
  harvestScenePicking,
  idlePicking,
  seedTilePicking,
} from "../../../src/scene/frame/scenePicking";

const tiles = () => ({ clickedTileX: 9, clickedTileY: 9, hoverX: 9, hoverY: 9 });
const things = (count: number) => ({
  pickedLow: Int32Array.from({ length: count }, (_, i) => i),
  pickedHigh: Int32Array.from({ length: count }, (_, i) => -i),
  pickedCount: count,
});

test("a click's tile outlasts frames until a tick has seen it, and each click is tested once", () => {
  const picking = { ...idlePicking(), clicked: true };
  harvestScenePicking(picking, { ...tiles(), clickedTileX: 50, clickedTileY: 60 }, things(0));
  expect(picking).toMatchObject({ clicked: false, clickedTileX: 50, clickedTileY: 60 });
  const next = tiles();
  seedTilePicking(next, picking);
  // The clicked tile is carried over, but without an open menu the hovered one starts again at -1.
  expect(next).toEqual({ clickedTileX: 50, clickedTileY: 60, hoverX: -1, hoverY: -1 });
});

test("an open menu keeps the tile that it was opened on", () => {
  const next = tiles();
  seedTilePicking(next, { ...idlePicking(), menuOpen: true, hoverX: 3, hoverY: 4 });
  expect(next).toMatchObject({ hoverX: 3, hoverY: 4 });
});

test("no more things are kept than there is room for", () => {
  const picking = idlePicking();
  harvestScenePicking(picking, tiles(), things(1200));
  expect([picking.pickedCount, picking.pickedLow[999], picking.pickedHigh[999]]).toEqual([
    1000, 999, -999,
  ]);
  // A later harvest replaces the earlier things instead of adding to them.
  harvestScenePicking(picking, tiles(), things(2));
  expect(picking.pickedCount).toBe(2);
});

test.each([
  [0, 0, true],
  [511, 333, true],
  [512, 0, false],
  [-1, 0, false],
])("a pointer at %i, %i picks: %s", (mouseX, mouseY, picks) => {
  // The far edges are exclusive: 511 is the last column of a view 512 wide.
  expect(collectingPointer({ ...idlePicking(), mouseX, mouseY }, 512, 334)).toBe(picks);
});
