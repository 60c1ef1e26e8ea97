/*
 * Renders a scene of 30 by 30 tiles into a notebook instead of onto pixels and checks the order of
 * what was drawn, since a painter that works from far to near depends on that order alone. scene
 * builds the ground, place and addWall put things on it, and walker returns a function that draws
 * one frame at each call. The same renderer and notebook serve all frames of a walker, so state
 * left over from one frame would show in the next.
 */
import { describe, expect, it, test } from "vitest";
import { type LogicHeight, SceneGraph } from "../../../src/scene/graph/SceneGraph";
import type { Renderable } from "../../../src/scene/graph/sceneTile";
import type { PlainTile } from "../../../src/scene/ground/tileModel";
import { Occluder } from "../../../src/scene/walk/occlusion";
import type { SceneDrawSink } from "../../../src/scene/walk/sceneFrame";
import { SceneRenderer } from "../../../src/scene/walk/sceneRender";
import { DEFAULT_DRAW_DISTANCE } from "../../../src/scene/walk/visibility";
import { seededRandom } from "../../rendering/random";

const SIZE = 30;
/** The camera's tile, and with it the middle of every scene here. */
const CAMERA = 15;
/**
 * Each side of a wall is a single bit, which is why a random one can be made below as 1 shifted by
 * 0 to 7.
 */
const WEST = 1;
const EAST = 4;
const NORTH_EAST = 32;

const grass: PlainTile = {
  northEastColour: 1,
  northColour: 1,
  centreColour: 1,
  eastColour: 1,
  texture: -1,
  colourRgb: 0,
  flat: false,
};
/**
 * Heights belong to the corners of tiles, so there is one more than there are tiles along each
 * axis.
 */
const heights = Array.from({ length: 4 }, () =>
  Array.from({ length: SIZE + 1 }, () => new Int32Array(SIZE + 1)),
);
const everything = {
  // Marks every tile as visible for whatever pitch and yaw is asked, so the table keeps nothing
  // out of the frame.
  renderArea: () => new Uint8Array((2 * DEFAULT_DRAW_DISTANCE + 1) ** 2).fill(1),
};

/** Notes what is drawn: tiles as "plane:x,y", everything else by the name of its renderable. */
class Notebook implements SceneDrawSink {
  readonly drawn: string[] = [];
  heightsAsked = 0;

  drawTile(_: unknown, plane: number, x: number, y: number): void {
    this.drawn.push(`${plane}:${x},${y}`);
  }
  draw(renderable: Renderable): void {
    // Called before the name is noted, so a renderable that throws interrupts the frame and leaves
    // no entry.
    renderable();
    this.drawn.push(renderable.name);
  }
  modelHeight(): number {
    // Counted over all frames and not reset by walker.
    this.heightsAsked++;
    return 100;
  }
}

/**
 * A function written as the value of a computed key takes that key as its name, and draw notes
 * that name.
 */
const named = (name: string): Renderable => ({ [name]: () => null })[name];

function scene(planes = 1, logicHeight?: LogicHeight): SceneGraph {
  // The graph has four planes whatever is asked for; planes only says how many of them get ground.
  const graph = new SceneGraph(4, SIZE, SIZE, logicHeight);
  for (let plane = 0; plane < planes; plane++) {
    for (let x = 0; x < SIZE; x++) {
      for (let y = 0; y < SIZE; y++) graph.setPlainTile(plane, x, y, grass);
    }
  }
  return graph;
}

function walker(graph: SceneGraph) {
  const sink = new Notebook();
  // The occluder is given no clusters, so nothing is hidden behind walls.
  const renderer = new SceneRenderer(graph, new Occluder(heights, SIZE, SIZE), sink, heights);
  return (plane = 0) => {
    // Empties the array in place. The sink returned by an earlier call shares it, so its result
    // must be read before the next walk.
    sink.drawn.length = 0;
    renderer.render({
      cameraX: CAMERA * 128 + 64,
      cameraY: CAMERA * 128 + 64,
      cameraZ: -1000,
      pitch: 200,
      yaw: 0,
      plane,
      cycle: graph.nextCycle(),
      tileDrawDistance: DEFAULT_DRAW_DISTANCE,
      visibilityMap: everything,
    });
    return sink;
  };
}

const spot = (x: number, y: number) => ({ plane: 0, x, y, height: 0, keyLow: 1, keyHigh: 0 });
/**
 * Passes on the answer of addInteractable, which is falsy when the thing was not accepted.
 */
const place = (graph: SceneGraph, name: string, x: number, y: number, spanX = 1, spanY = 1) =>
  graph.addInteractable(spot(x, y), spanX, spanY, named(name), 0, false);
const addWall = (graph: SceneGraph, name: string, x: number, y: number, side: number) =>
  graph.addWall(spot(x, y), named(name), null, side, 0);

test("everything is drawn once in each frame, and things after all the ground below them", () => {
  // The fixed seed gives the same scene in each run, so a failure can be repeated.
  const { between, oneIn } = seededRandom(11);
  const graph = scene();
  const things = new Map<string, string[]>();
  for (let at = 0; at < 400; at++) {
    const [x, y] = [between(0, SIZE - 1), between(0, SIZE - 1)];
    const [spanX, spanY] = [between(1, 4), between(1, 4)];
    // A thing that was refused must not be recorded, or the count of drawn names would not match.
    if (!place(graph, `loc ${at}`, x, y, spanX, spanY)) continue;
    // These are the tiles under the thing: at 3, 7 with spans of 2 and 1 they are 0:3,7 and 0:4,7.
    const columns = Array.from({ length: spanX }, (_, i) => x + i);
    const ground = columns.flatMap((column) =>
      Array.from({ length: spanY }, (_, i) => `0:${column},${y + i}`),
    );
    things.set(`loc ${at}`, ground);
  }
  for (let x = 0; x < SIZE; x++) {
    for (let y = 0; y < SIZE; y++) {
      if (!oneIn(3)) continue;
      addWall(graph, `wall ${x},${y}`, x, y, 1 << between(0, 7));
      things.set(`wall ${x},${y}`, [`0:${x},${y}`]);
    }
  }
  const walk = walker(graph);
  // The second frame shows that marks set on tiles and things by the first do not keep them from
  // being drawn again.
  for (let frame = 0; frame < 2; frame++) {
    const { drawn } = walk();
    expect(new Set(drawn).size).toBe(drawn.length);
    expect(drawn.length).toBe(SIZE * SIZE + things.size);
    const order = new Map(drawn.map((name, at) => [name, at]));
    const tooEarly = [...things].filter(([name, ground]) =>
      ground.some((tile) => (order.get(tile) ?? 0) > (order.get(name) ?? -1)),
    );
    expect(tooEarly).toEqual([]);
  }
});

describe("on one tile", () => {
  /** What is drawn of a tile that the camera sees from the south-east. */
  function drawnOn(x: number, y: number, fill: (graph: SceneGraph) => void): string[] {
    const graph = scene();
    fill(graph);
    // Things have no colon in their names, so all of them stay, while of the ground just the one
    // tile is kept.
    return walker(graph)().drawn.filter((name) => !name.includes(":") || name === `0:${x},${y}`);
  }

  it("far walls come before the things on it, and near ones after", () => {
    const order = drawnOn(9, 20, (graph) => {
      // The camera is south-east of this tile, so its eastern side is near and its western side
      // far. The near wall is added first to show that the order of adding does not decide.
      addWall(graph, "near", 9, 20, EAST);
      place(graph, "table", 9, 20);
      const [onTable, far] = [named("cup"), named("picture")];
      graph.addGroundItem(spot(9, 20), onTable, null, null, () => 60);
      graph.addWallDecoration(spot(9, 20), far, WEST, 0, 0, 0, false);
    });
    expect(order).toEqual(["0:9,20", "picture", "table", "cup", "near"]);
  });

  it("the farthest thing comes first", () => {
    const order = drawnOn(9, 20, (graph) => {
      // Both points are on tile 9, 20, whose fine coordinates start at 1152 and 2560. The first is
      // near its south-east corner and the second near its north-west corner, away from the
      // camera.
      graph.addForFrame(0, 1270, 2570, 0, 0, named("near"), 0, false, 1, 0);
      graph.addForFrame(0, 1160, 2680, 0, 0, named("far"), 0, false, 1, 0);
      place(graph, "reaching farther", 8, 20, 2, 1);
    });
    expect(order).toEqual(["0:9,20", "reaching farther", "far", "near"]);
  });

  it("a wall across a corner comes between what is behind it and what is in front", () => {
    const order = drawnOn(9, 20, (graph) => {
      addWall(graph, "wall", 9, 20, NORTH_EAST);
      // This thing extends east, toward the camera, and the other one north, away from it. Both
      // also cover the tile of the wall, so the side they extend to settles their order.
      place(graph, "in front", 9, 20, 2, 1);
      place(graph, "behind", 9, 20, 1, 2);
    });
    expect(order).toEqual(["0:9,20", "behind", "wall", "in front"]);
  });
});

test("a bridge comes after the water under it, and before whoever stands on it", () => {
  const graph = scene(2);
  place(graph, "boat", CAMERA, 20);
  // What is placed before this call ends up under the bridge, and what is placed on plane 0
  // afterwards stands on top of it. Swapping the lines would swap the boat and the player.
  graph.applyBridge(CAMERA, 20, () => false);
  place(graph, "player", CAMERA, 20);
  const { drawn } = walker(graph)();
  const there = drawn.filter((name) => !name.includes(":") || name.endsWith(`:${CAMERA},20`));
  expect(there).toEqual([`0:${CAMERA},20`, "boat", `1:${CAMERA},20`, "player"]);
});

test("roofs are drawn for those above them alone", () => {
  // The function makes the logical height equal to the plane, so plane 1 counts as a roof for a
  // camera on plane 0.
  const graph = scene(2, (plane) => plane);
  const walk = walker(graph);
  const roofTiles = (plane: number) => walk(plane).drawn.filter((tile) => tile.startsWith("1:"));
  expect(roofTiles(0)).toEqual([]);
  expect(roofTiles(1)).toHaveLength(SIZE * SIZE);
});

test("a frame that fails leaves the next one whole, and no frame builds models for their height", () => {
  const graph = scene();
  let fails = true;
  const failing: Renderable = () => {
    if (fails) throw new Error("lost");
    return null;
  };
  graph.addInteractable(spot(3, 3), 2, 2, failing, 0, false);
  const walk = walker(graph);
  // The error has to reach the caller, and the walk stops with tiles left undrawn. The next frame
  // must not be short of them or repeat them, hence 900 tiles and one thing.
  expect(() => walk()).toThrow("lost");
  fails = false;
  const { drawn, heightsAsked } = walk();
  expect(new Set(drawn).size).toBe(SIZE * SIZE + 1);
  expect(heightsAsked).toBe(0);
});
