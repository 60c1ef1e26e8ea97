/*
 * Places locs of many types with addObject and looks at the traces they leave: shade and cover in
 * the Scene, walls and entities in the SceneGraph, and flags in the CollisionMap. The setUp helper
 * makes all three fresh and supplies a fake model source that records each request, so a test can
 * check the face, position and height that were asked for. Definitions, a missing model and a
 * radius can be set for each test.
 */
import { describe, expect, it } from "vitest";
import { ObjectDefinition } from "../../../src/definitions/object";
import { CollisionMap } from "../../../src/map/CollisionMap";
import { cornerIndex, Scene } from "../../../src/map/Scene";
import { sceneIndex } from "../../../src/map/sceneSize";
import { emptyModel } from "../../../src/rendering/models/model";
import { addObject } from "../../../src/scene/graph/locPlacement";
import { SceneGraph } from "../../../src/scene/graph/SceneGraph";

const [X, Y] = [10, 20];

interface Options {
  readonly definitions?: Readonly<Record<number, Partial<ObjectDefinition>>>;
  readonly missing?: boolean;
  readonly radius?: number;
}

function setUp({ definitions = {}, missing = false, radius }: Options = {}) {
  const scene = new Scene(0, 0);
  const graph = new SceneGraph();
  const collision = new CollisionMap();
  collision.markLoaded(X, Y);
  const asked: { type: number; face: number; x: number; y: number; height: number }[] = [];
  // With runtime set, addObject gets one more argument, whose heightPlane is the plane above.
  const place = (id: number, type: number, face = 0, plane = 0, x = X, y = Y, runtime = false) =>
    addObject(
      { scene, graph, collision },
      {
        // Culling is on unless a test overrides it, as the cover checked below depends on it.
        definition: (file) =>
          Object.assign(new ObjectDefinition(), { file, culling: true, ...definitions[file] }),
        model(_, modelType, modelFace, atX, height, atY) {
          asked.push({ type: modelType, face: modelFace, x: atX, y: atY, height });
          return missing ? null : emptyModel;
        },
        animated: () => emptyModel,
        radius: () => radius ?? null,
      },
      ...([0, x, y, plane, type, id, face] as const),
      ...(runtime ? [{ heightPlane: plane + 1 }] : []),
    );
  // Reads the 4 by 4 corners from the loc's tile on and keeps those that aren't zero, keyed by
  // their distance from the tile, such as "1,0".
  const corners = (values: ArrayLike<number>, plane = 0) =>
    Object.fromEntries(
      [0, 1, 2, 3].flatMap((dx) =>
        [0, 1, 2, 3].flatMap((dy) => {
          const value = values[cornerIndex(plane, X + dx, Y + dy)];
          return value === 0 ? [] : [[`${dx},${dy}`, value]];
        }),
      ),
    );
  return { scene, graph, collision, asked, place, corners, tile: () => graph.tile(0, X, Y) };
}

describe("walls", () => {
  // The sum 1 + 8 + 64 + 512. CULL_Y is this shifted left by one, and the 2340 of roofs by two, so
  // the three share no bits and can be combined at one corner.
  const CULL_X = 585;
  const CULL_Y = 1170;
  // A straight wall's side is 1 << face, and types 1 and 3 use 16 << face. A corner has a second
  // side, one face further and wrapping round, so face 3 gives 8 and 1. Cover for the far sides is
  // kept at the neighbouring corner: faces 1 and 2 write to "0,1" and "1,0".
  it.each([
    { type: 0, face: 0, shade: ["0,0", "0,1"], cover: { "0,0": CULL_X }, sides: [1, 0] },
    { type: 0, face: 1, shade: ["0,1", "1,1"], cover: { "0,1": CULL_Y }, sides: [2, 0] },
    { type: 0, face: 2, shade: ["1,0", "1,1"], cover: { "1,0": CULL_X }, sides: [4, 0] },
    { type: 0, face: 3, shade: ["0,0", "1,0"], cover: { "0,0": CULL_Y }, sides: [8, 0] },
    { type: 1, face: 0, shade: ["0,1"], cover: {}, sides: [16, 0] },
    { type: 3, face: 2, shade: ["1,0"], cover: {}, sides: [64, 0] },
    { type: 2, face: 0, shade: [], cover: { "0,0": CULL_X, "0,1": CULL_Y }, sides: [1, 2] },
    { type: 2, face: 3, shade: [], cover: { "0,0": CULL_X | CULL_Y }, sides: [8, 1] },
  ])("of type $type shade and cover their side $face", ({ type, face, shade, cover, sides }) => {
    const { scene, place, corners, tile } = setUp();
    expect(place(1, type, face)).toBe(true);
    expect(corners(scene.shading)).toEqual(Object.fromEntries(shade.map((at) => [at, 50])));
    expect(corners(scene.culling)).toEqual(cover);
    const { orientationA, orientationB } = tile()?.wall ?? {};
    expect([orientationA, orientationB]).toEqual(sides);
  });

  it("are made of two models at a corner", () => {
    const { place, asked } = setUp();
    place(1, 2, 3);
    // The first model's face is 3 + 4 = 7, the second's (3 + 1) & 3 = 0.
    expect(asked.map(({ type, face }) => [type, face])).toEqual([
      [2, 7],
      [2, 0],
    ]);
  });
});

describe("wall decorations", () => {
  // Loc 2 is the wall, so the thickness of 10 counts only where a wall is placed.
  const thick = { 2: { decorationDisplacement: 10 } };
  // Without a wall the offset is 16, or 8 each way on a diagonal; with one it is 10, or half of
  // that, 5. The order must not matter, so a wall that comes later has to move a decoration that
  // already hangs there.
  it.each([
    { type: 4, order: ["decoration"], offset: [0, 0], model: 0, turned: 0 },
    { type: 5, order: ["decoration"], offset: [16, 0], model: 0, turned: 0 },
    { type: 5, order: ["wall", "decoration"], offset: [10, 0], model: 0, turned: 0 },
    { type: 5, order: ["decoration", "wall"], offset: [10, 0], model: 0, turned: 0 },
    { type: 6, order: ["decoration"], offset: [8, -8], model: 4, turned: 0 },
    { type: 8, order: ["wall", "decoration"], offset: [5, -5], model: 4, turned: 0 },
    { type: 6, order: ["decoration", "wall"], offset: [5, -5], model: 4, turned: 0 },
    { type: 7, order: ["decoration"], offset: [0, 0], model: 6, turned: 2 },
  ])("of type $type hang off their wall: $order", ({ type, order, offset, model, turned }) => {
    const { place, asked, tile } = setUp({ definitions: thick });
    for (const loc of order) loc === "wall" ? place(2, 0) : place(1, type);
    const { offsetX, offsetY, orientationB } = tile()?.wallDecoration ?? {};
    expect([offsetX, offsetY, orientationB]).toEqual([...offset, turned]);
    // A decoration asks for its model as type 4 whatever its own type, while the wall asks as type
    // 0.
    expect(asked.find((one) => one.type === 4)?.face).toBe(model);
  });
});

describe("scenery", () => {
  it("stands on the middle of its turned footprint", () => {
    // Face 1 swaps the sizes to 2 by 3, which puts the middle at 1280 + 128 and 2560 + 192.
    const { scene, place, asked, graph } = setUp({ definitions: { 1: { sizeX: 3, sizeY: 2 } } });
    for (const [x, y, height] of [
      [11, 21, -1],
      [11, 22, -2],
    ]) {
      scene.heights[sceneIndex(0, x, y)] = height;
    }
    expect(place(1, 10, 1)).toBe(true);
    // The ground's mean of -1 and -2 is -1.5, rounded down to -2.
    expect(asked).toEqual([{ type: 10, face: 1, x: 1408, y: 2752, height: -2 }]);
    // The footprint covers x 10 to 11 and y 20 to 22; the other two tiles lie just outside.
    const covered = [graph.tile(0, 11, 22), graph.tile(0, 12, 20), graph.tile(0, 10, 23)];
    expect(covered.map((tile) => tile?.entityCount ?? 0)).toEqual([1, 0, 0]);
  });

  // A radius of 100 gives a quarter of it, but 200 stops at 30, and without a radius the shade is
  // 15.
  it.each([
    { radius: 200, shade: 30 },
    { radius: 100, shade: 25 },
    { radius: undefined, shade: 15 },
  ])("with a radius of $radius shades the ground around it", ({ radius, shade }) => {
    const { scene, place, corners } = setUp(radius === undefined ? {} : { radius });
    // Darker than any shade of these locs, so it must stay: the larger value wins.
    scene.shading[cornerIndex(0, X, Y)] = 50;
    place(1, 11);
    const others = { "0,1": shade, "1,0": shade, "1,1": shade };
    expect(corners(scene.shading)).toEqual({ "0,0": 50, ...others });
  });

  it("keeps its shade inside the scene", () => {
    const { scene, place } = setUp({ definitions: { 1: { sizeX: 1, sizeY: 2 } } });
    place(1, 10, 0, 0, 50, 102);
    // Corner 104 is the last in its column. A step beyond it would land here if it ran on into the
    // next column.
    expect(scene.shading[cornerIndex(0, 51, 0)]).toBe(0);
    expect(scene.shading[cornerIndex(0, 50, 104)]).toBe(15);
  });

  it("covers what is below only as a roof", () => {
    const { scene, place, corners } = setUp();
    place(1, 12);
    place(1, 13, 0, 1);
    // Neither type 12 on the lowest plane nor type 13 above it covers anything.
    expect([corners(scene.culling), corners(scene.culling, 1)]).toEqual([{}, {}]);
    place(1, 12, 0, 1);
    expect(corners(scene.culling, 1)).toEqual({ "0,0": 2340 });
  });
});

// Type 10 adds nothing to the scene without its model, but its tile must still be blocked.
it.each([
  { type: 0, stands: true, blocks: true },
  { type: 5, stands: true, blocks: false },
  { type: 10, stands: false, blocks: true },
  { type: 12, stands: true, blocks: true },
  { type: 22, stands: true, blocks: false },
  { type: -1, stands: false, blocks: false },
])("blocks without a model as with one: type $type", ({ type, stands, blocks }) => {
  const { place, collision } = setUp({ missing: true });
  expect(place(1, type)).toBe(stands);
  expect(collision.at(X, Y) !== 0).toBe(blocks);
});

it("places what the map leaves out when the server asks for it, and spares the ground", () => {
  const { scene, place, corners, asked } = setUp({ definitions: { 1: { disable: true } } });
  // Planes lie one after another in the heights, so this raises the whole of plane 1, which is
  // where a runtime placement takes its height from.
  scene.heights.fill(-240, sceneIndex(1, 0, 0), sceneIndex(2, 0, 0));
  expect(place(1, 0)).toBe(false);
  expect(place(1, 0, 0, 0, X, Y, true)).toBe(true);
  expect(asked).toMatchObject([{ height: -240 }]);
  expect([corners(scene.shading), corners(scene.culling)]).toEqual([{}, {}]);
});
