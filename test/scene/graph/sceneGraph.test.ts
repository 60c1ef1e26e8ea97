/*
 * Fills a SceneGraph by hand and checks its tiles after each change. A loc that covers several
 * tiles is listed on each of them but belongs to its first, the one with the lowest x and y, which
 * is where lookup and removal find it. The helpers build on this: addLoc places a square loc, and
 * keysOn lists the keys on a tile. Things added for a frame are kept apart from lasting ones, so
 * that clearing takes away just them.
 */
import { describe, expect, it } from "vitest";
import { SceneGraph } from "../../../src/scene/graph/SceneGraph";

const model = () => null;
/**
 * In these tests keys from 100 on count as locs, and lower ones as anything else.
 */
const isLoc = (keyLow: number) => keyLow >= 100;

function addLoc(graph: SceneGraph, x: number, y: number, key = 100, span = 1, plane = 0): boolean {
  const spot = { plane, x, y, height: 0, keyLow: key, keyHigh: 0 };
  return graph.addInteractable(spot, span, span, model, 0, false);
}
const keysOn = (graph: SceneGraph, x: number, y: number, plane = 0) =>
  (graph.tile(plane, x, y)?.entities ?? []).flatMap((loc) => loc?.keyLow ?? []);

describe("things that cover a rectangle of tiles", () => {
  it("stand on every tile of it and say where they go on", () => {
    const graph = new SceneGraph();
    expect(addLoc(graph, 5, 6, 100, 3)).toBe(true);
    const masks = [7, 6, 5].flatMap((y) =>
      [5, 6, 7].map((x) => graph.tile(0, x, y + 1)?.entityMasks[0]),
    );
    // Each mask says on which sides the loc goes on: 1 for lower x, 2 for higher y, 4 for higher x
    // and 8 for lower y. The middle tile has all four, 15, and the top left one 4 + 8 = 12.
    expect(masks).toEqual([12, 13, 9, 14, 15, 11, 6, 7, 3]);
    // The middle of three tiles: 5 * 128 + 192 = 832 and 6 * 128 + 192 = 960.
    expect(graph.tile(0, 5, 6)?.entities[0]).toMatchObject({ x: 832, y: 960, maxTileX: 7 });
    expect(graph.interactableKey(0, 5, 6, isLoc)).toEqual({ keyLow: 100, keyHigh: 0 });
    expect(graph.interactableKey(0, 6, 6, isLoc)).toBeNull();
  });

  it("are placed whole or not at all", () => {
    const graph = new SceneGraph();
    // Fifteen fill the tile, so the 2 by 2 loc that reaches it next must not leave parts on its
    // other tiles either.
    for (let i = 0; i < 15; i++) expect(addLoc(graph, 6, 6, i)).toBe(true);
    expect(addLoc(graph, 5, 5, 100, 2)).toBe(false);
    expect(addLoc(graph, 103, 5, 100, 2)).toBe(false);
    expect([keysOn(graph, 5, 5), keysOn(graph, 103, 5)]).toEqual([[], []]);
    // Nothing to draw counts as success, but takes up no room.
    expect(graph.addForFrame(0, 0, 0, 0, 60, null, 0, false, 1, 1)).toBe(true);
    expect(graph.multiTileLocCount).toBe(0);
  });

  it("leave every tile when removed by their first one", () => {
    const graph = new SceneGraph();
    addLoc(graph, 6, 6, 101);
    addLoc(graph, 5, 5, 102, 2);
    addLoc(graph, 6, 6, 103);
    graph.removeEntity(0, 6, 5, isLoc);
    // Tile 6, 5 is covered by loc 102 but isn't its first, so nothing is removed.
    expect(keysOn(graph, 6, 6)).toEqual([101, 102, 103]);
    graph.removeEntity(0, 5, 5, isLoc);
    expect([keysOn(graph, 6, 6), keysOn(graph, 5, 5)]).toEqual([[101, 103], []]);
    // The two that remain cover one tile each and add no bits, so the mask must be worked out
    // again.
    expect(graph.tile(0, 6, 6)).toMatchObject({ entityCount: 2, combinedEntityMask: 0 });
  });

  it.each([
    { orientation: 0, expand: false, from: [1, 1], to: [2, 2] },
    { orientation: 1024, expand: true, from: [1, 1], to: [2, 3] },
    { orientation: 1300, expand: true, from: [1, 1], to: [3, 3] },
    { orientation: 200, expand: true, from: [0, 0], to: [2, 2] },
  ])("stay for one frame, wider towards $orientation", ({ orientation, expand, from, to }) => {
    const graph = new SceneGraph();
    addLoc(graph, 2, 2, 200);
    // 256 less and plus 60 is 196 to 316, tiles 1 to 2. Expanding moves an edge by a whole tile on
    // the sides the orientation points to: 316 + 128 = 444 is tile 3, and 196 - 128 = 68 is tile
    // 0.
    graph.addForFrame(0, 256, 256, 0, 60, model, orientation, expand, 1, 2);
    const placed = graph.tile(0, 2, 2)?.entities[1];
    expect([placed?.minTileX, placed?.minTileY, placed?.maxTileX, placed?.maxTileY]).toEqual([
      ...from,
      ...to,
    ]);
    graph.clearMultiTileLocs();
    expect([keysOn(graph, 2, 2), keysOn(graph, 1, 1), graph.multiTileLocCount]).toEqual([
      [200],
      [],
      0,
    ]);
  });

  it("may begin just outside the scene", () => {
    const graph = new SceneGraph();
    // The near edge is 30 - 60 = -30, which must become tile 0; rounding down would make it -1.
    expect(graph.addForFrame(0, 30, 30, 0, 60, model, 0, false, 1, 1)).toBe(true);
    expect(keysOn(graph, 0, 0)).toEqual([1]);
  });
});

it("finds walls, decorations and locs by their keys, but no items", () => {
  const graph = new SceneGraph();
  const spot = (keyLow: number) => ({ plane: 1, x: 3, y: 3, height: 0, keyLow, keyHigh: 20 });
  graph.addWall(spot(10), null, model, 0, 1);
  // A wall without any model is ignored, so the key stays 10.
  graph.addWall(spot(99), null, null, 0, 1);
  graph.addWallDecoration(spot(11), model, 1, 0, 24, -9, false);
  graph.addGroundDecoration(spot(12), model, false);
  addLoc(graph, 3, 3, 113, 1, 1);
  // The callback gives a height for each loc on the tile; here that is its key, so the item lies
  // at 113.
  graph.addGroundItem(spot(14), model, null, null, (loc) => loc.keyLow);
  const keys = [
    [10, 20],
    [11, 20],
    [12, 20],
    [113, 0],
    [14, 20],
    [10, 0],
  ];
  expect(keys.map(([low, high]) => graph.matches(1, 3, 3, low, high))).toEqual([
    ...[true, true, true, true],
    ...[false, false],
  ]);
  expect(graph.tile(1, 3, 3)?.groundItem?.dropHeight).toBe(113);
  // Adding on plane 1 also makes the tile beneath it.
  expect(graph.tile(0, 3, 3)).not.toBeNull();
  expect([graph.wallKey(1, 3, 3)?.keyLow, graph.floorKey(1, 3, 3)?.keyLow]).toEqual([10, 12]);

  graph.displace(1, 3, 3, 16);
  expect(graph.tile(1, 3, 3)?.wallDecoration).toMatchObject({ offsetX: 24, offsetY: -9 });
  graph.displace(1, 3, 3, 8);
  // Offsets are scaled by displacement / 16, so 8 halves them, and -4.5 is cut towards zero.
  expect(graph.tile(1, 3, 3)?.wallDecoration).toMatchObject({ offsetX: 12, offsetY: -4 });
});

it("moves a column down under a bridge", () => {
  const graph = new SceneGraph();
  addLoc(graph, 4, 4, 100, 1, 0);
  const ground = graph.tile(0, 4, 4);
  // The upper planes each move down by one, and the old ground hangs below the new one as
  // bridgeUnder.
  graph.applyBridge(4, 4, isLoc);
  expect(graph.tile(0, 4, 4)).not.toBe(ground);
  expect(graph.tile(0, 4, 4)?.bridgeUnder).toBe(ground);

  addLoc(graph, 4, 4, 150, 1, 3);
  addLoc(graph, 4, 4, 50, 1, 3);
  graph.applyBridge(4, 4, isLoc);
  expect(graph.tile(3, 4, 4)).toBeNull();
  // The moved tile still remembers the plane it was made for.
  expect(graph.tile(2, 4, 4)).toMatchObject({ plane: 3 });
  expect(
    graph
      .tile(2, 4, 4)
      ?.entities.slice(0, 2)
      .map((loc) => loc?.plane),
  ).toEqual([2, 3]);
});

it.each([4, 5])(
  "removes what stands half on the bridge at %i from both of its planes",
  (bridge) => {
    const graph = new SceneGraph();
    addLoc(graph, 4, 4, 100, 2, 1);
    graph.applyBridge(bridge, 4, isLoc);
    // The loc spans x 4 and 5, and the bridge moves one of these columns down. Removal starts at
    // its first tile, which is on plane 0 only if column 4 moved.
    graph.removeEntity(bridge === 4 ? 0 : 1, 4, 4, isLoc);
    // Undefined means that there is no tile: the column went down and nothing took its place.
    const left = [0, 1].map((plane) => [4, 5].map((x) => graph.tile(plane, x, 4)?.entityCount));
    expect(left).toEqual(
      bridge === 4
        ? [
            [0, 0],
            [undefined, 0],
          ]
        : [
            [0, 0],
            [0, undefined],
          ],
    );
  },
);

it("knows from which plane on each tile is seen", () => {
  // The callback decides the level for each tile, and here column 9 is seen from one plane lower.
  const graph = new SceneGraph(4, 104, 104, (plane, x) => (x === 9 ? plane - 1 : plane));
  addLoc(graph, 8, 4, 100, 2, 1);
  expect([graph.tile(1, 8, 4)?.logicHeight, graph.tile(1, 9, 4)?.logicHeight]).toEqual([1, 0]);
});

it("counts frames in 32 bits", () => {
  const graph = new SceneGraph();
  expect(graph.nextCycle()).toBe(1);
  graph.cycle = 2147483647;
  // One more than the largest signed value wraps round to the smallest.
  expect(graph.nextCycle()).toBe(-2147483648);
});
