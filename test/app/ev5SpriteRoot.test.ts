/*
 * Checks the sprites that the interface asks for: groups, item icons and plain sprites, what is
 * kept of each and what the statistics count. `service` puts a small table of files behind both
 * archive getters and adds an icon maker, each of them a mock, so the number of calls shows what
 * came from a cache. One picture of two pixels, off centre on its canvas, is enough to tell the
 * flips apart.
 */
import { expect, test, vi } from "vitest";
import { ASPECT_ITEM_OUTLINE, ev5Sprites } from "../../src/app/ev5SpriteRoot";
import { Ev5AlphaSprite, Ev5KeyedSprite } from "../../src/rendering/sprites/ev5Blit";
import { imageSprite } from "../../src/rendering/sprites/sprite";
import { indexedGroupFile } from "../rendering/pictureFiles";

/**
 * Two pixels at column 1, row 2 of a 5 by 4 canvas leave 5 - 1 - 2 = 2 columns to the right and 4
 * - 2 - 1 = 1 row below, so each flip changes the padding.
 */
const FILE = indexedGroupFile(
  [5, 4],
  [0xff0000, 0x00ff00],
  [{ flags: 0, left: 1, top: 2, width: 2, height: 1, bytes: [1, 2] }],
);

function service(files: Record<number, Uint8Array>) {
  // Groups are read through this getter and plain sprites through `getFile`; the tests count the
  // two apart.
  const getFileAmbiguous = vi.fn((id: number) => files[id] ?? null);
  const getFile = vi.fn((id: number) => files[id] ?? null);
  const icon = vi.fn((id: number) =>
    id < 0 ? null : imageSprite({ width: 2, height: 1, pixels: Int32Array.of(id, 0x123456) }),
  );
  return {
    ...ev5Sprites(() => ({ getFile, getFileAmbiguous }), icon),
    getFile,
    getFileAmbiguous,
    icon,
  };
}

test("a group is decoded once for each way it is flipped", () => {
  const { groupSprite, getFileAmbiguous, stats } = service({ 7: FILE });
  const plain = groupSprite(7, false, false);
  const mirrored = groupSprite(7, true, false);
  // Asked for again after the mirrored one, so the two must be kept side by side.
  expect(groupSprite(7, false, false)).toBe(plain);
  expect(plain).toMatchObject({
    padLeft: 1,
    padRight: 2,
    sourcePixels: Int32Array.of(0xffff0000, 0xff00ff00),
  });
  expect(mirrored).toMatchObject({
    padLeft: 2,
    padRight: 1,
    sourcePixels: Int32Array.of(0xff00ff00, 0xffff0000),
  });
  expect(groupSprite(7, false, true)).toMatchObject({ padTop: 1, padBottom: 2 });
  // Each flip reads the file afresh: three reads for four requests, the fourth being the hit.
  expect(getFileAmbiguous).toHaveBeenCalledTimes(3);
  expect(stats).toMatchObject({
    groupRequested: 4,
    groupHits: 1,
    groupDecoded: 3,
    groupMissing: 0,
  });
});

test("a missing group is asked for again, and counted", () => {
  const files: Record<number, Uint8Array> = { 9: indexedGroupFile([1, 1], [], []) };
  const { groupSprite, stats } = service(files);
  // File 9 is there but holds no picture, and counts as missing just like the absent ones.
  for (const id of [5, 5, -1, 9]) expect(groupSprite(id, false, false)).toBeNull();
  // Four misses but three ids, as 5 is listed once.
  expect(stats).toMatchObject({
    groupMissing: 4,
    groupsOutstanding: 1,
    groupMissingIds: [5, -1, 9],
  });
  files[5] = FILE;
  // The earlier misses weren't remembered, so the file is found as soon as it exists.
  expect(groupSprite(5, false, false)).toBeInstanceOf(Ev5KeyedSprite);
  for (let id = 100; id < 200; id++) groupSprite(id, false, false);
  // A hundred more ids are missing by now; the list stops at 24 and so can't grow without end.
  expect(stats.groupMissingIds).toHaveLength(24);
});

test("an item keeps the icon of its last count", () => {
  const { itemSprite, icon, stats } = service({});
  for (const count of [1, 2, 1, 1]) itemSprite(4151, count);
  // Count 2 displaces the icon for count 1, which has to be made again; only the last request
  // finds its own count, hence three calls for four requests.
  expect(icon.mock.calls).toEqual([1, 2, 1].map((count) => [4151, count, ASPECT_ITEM_OUTLINE]));
  expect(itemSprite(-1, 1)).toBeNull();
  expect(stats).toMatchObject({ itemRequested: 5, itemHits: 1, itemMissing: 1 });
  expect(itemSprite(5, 1)).toBeInstanceOf(Ev5KeyedSprite);
  // An empty pixel calls for the alpha sprite; it stays 0 while the other pixel is made opaque.
  expect(itemSprite(0, 1)).toBeInstanceOf(Ev5AlphaSprite);
  expect(itemSprite(0, 1)).toMatchObject({ sourcePixels: Int32Array.of(0, 0xff123456) });
});

test("plain sprites are flipped in copies of their own", () => {
  const { legacySprite, getFile } = service({ 3: FILE });
  const flips = [false, true].flatMap((across) =>
    [false, true].map((down) => [across, down] as const),
  );
  const places = () =>
    flips.map(([across, down]) => {
      const sprite = legacySprite(3, across, down);
      return [sprite?.offsetX, sprite?.offsetY];
    });
  expect(places()).toEqual([
    [1, 2],
    [1, 1],
    [2, 2],
    [2, 1],
  ]);
  // The second round would swap the offsets back if a kept sprite were flipped in place. Four
  // reads for eight requests show that each way is kept.
  expect(places()).toEqual([
    [1, 2],
    [1, 1],
    [2, 2],
    [2, 1],
  ]);
  expect(getFile).toHaveBeenCalledTimes(4);
  expect(legacySprite(4, false, false)).toBeNull();
});

test("without an archive everything is missing, and a damaged group is the drawer's error", () => {
  const none = ev5Sprites(
    () => null,
    () => null,
  );
  expect([none.groupSprite(1, false, false), none.legacySprite(1, false, false)]).toEqual([
    null,
    null,
  ]);
  const { groupSprite } = service({ 1: Uint8Array.of(0, 1) });
  // Two bytes are no group; unlike a missing file, this one throws to whoever asked.
  expect(() => groupSprite(1, false, false)).toThrow(
    expect.objectContaining({ kind: "malformed" }),
  );
});
