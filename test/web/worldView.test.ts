/*
 * Draws frames of a small made-up landscape in software and examines the pixels and the picking
 * state that come out. The land is built from one height function, used both for the scene's
 * height map and for the corners of the tiles, so the two agree. The tests look for gaps between
 * tiles, for the tile under a click, and for the things under the pointer. Picking is passed in,
 * and the frame writes its results into it.
 */
import { expect, test } from "vitest";
import type { Rectangle } from "../../src/core/geometry";
import { Scene } from "../../src/map/Scene";
import { sceneIndex } from "../../src/map/sceneSize";
import { emptyModel } from "../../src/rendering/models/model";
import { Raster2D } from "../../src/rendering/pixels/Raster2D";
import { orbit } from "../../src/scene/camera/cameraFrame";
import { idlePicking } from "../../src/scene/frame/scenePicking";
import { SceneGraph } from "../../src/scene/graph/SceneGraph";
import { buildShapedTile } from "../../src/scene/ground/shapedTile";
import { FIXED_VIEWPORT } from "../../src/ui/state/frameLayout";
import { renderSceneFrame, sceneWalkStats, WorldRenderState } from "../../web/worldView";
import { modelOf } from "../rendering/modelOf";

const CENTRE = 52;
/**
 * A tile is 128 units wide, so this is the middle of tile 52: 52 * 128 + 64 = 6720.
 */
const FOCAL = { x: CENTRE * 128 + 64, y: CENTRE * 128 + 64 };
/**
 * Pixels that keep this colour are counted as holes, so the ground must never be drawn in it.
 */
const SKY = 0xff00ff;
const GRASS = 12000;

const grass = { sw: GRASS, se: GRASS, ne: GRASS, nw: GRASS };

/** Waves of land, whose tiles take turns in all shapes. */
function land(shapes = 13) {
  const scene = new Scene(0, 0);
  const graph = new SceneGraph();
  const height = (x: number, y: number) => Math.round(60 * Math.sin(x / 3) * Math.cos(y / 4));
  for (let x = 0; x < 104; x++) {
    for (let y = 0; y < 104; y++) scene.heights[sceneIndex(0, x, y)] = height(x, y);
  }
  // One less than the 104 corners on each side, since a tile also needs the corners at x + 1 and y
  // + 1.
  for (let x = 0; x < 103; x++) {
    for (let y = 0; y < 103; y++) {
      const corners = {
        sw: height(x, y),
        se: height(x + 1, y),
        ne: height(x + 1, y + 1),
        nw: height(x, y + 1),
      };
      // Steps of 7 go through all 13 shapes within 13 tiles of a row, so unlike shapes meet at the
      // edges, where gaps would show. With one shape the remainder is always 0, which gives plain
      // land.
      const shape = (x * 7 + y * 3) % shapes;
      graph.setShapedTile(
        0,
        x,
        y,
        buildShapedTile(x, y, shape, (x + y) & 3, -1, corners, grass, grass, 0, 0),
      );
    }
  }
  return { scene, graph };
}

const looking = (yaw: number, pitch = 250) => ({
  camera: orbit(FOCAL, -50, pitch, yaw),
  plane: 0,
  skyColour: SKY,
  skyboxEnabled: true,
});

test("land has no holes, from whichever side one looks at it", () => {
  const { scene, graph } = land();
  const raster = new Raster2D(520, 342);
  const state = new WorldRenderState(raster);
  const { x, y, width, height } = FIXED_VIEWPORT;
  let holes = 0;
  // Steps of 64 make 32 views in a full turn of 2048.
  for (let yaw = 0; yaw < 2048; yaw += 64) {
    renderSceneFrame(raster, graph, scene, looking(yaw, 300), idlePicking(), state);
    for (let row = y; row < y + height; row++) {
      const start = row * raster.width + x;
      // Counts only within the viewport; the raster is larger, and what lies outside isn't part of
      // the view.
      for (const pixel of raster.pixels.subarray(start, start + width)) if (pixel === SKY) holes++;
    }
  }
  expect(holes).toBe(0);
});

const wholeCanvas: Rectangle = { x: 0, y: 0, width: 765, height: 503 };

test.each([
  ["fixed", FIXED_VIEWPORT],
  ["resizable", wholeCanvas],
])(
  "a click in the middle of the %s view finds the tile that the camera looks at",
  (_, viewport) => {
    const { scene, graph } = land(1);
    const picking = idlePicking();
    picking.clicked = true;
    // Measured from the corner of the viewport, not of the canvas, so its x and y aren't added.
    picking.clickScreenX = picking.mouseX = viewport.width >> 1;
    picking.clickScreenY = picking.mouseY = viewport.height >> 1;
    // The camera has to circle a point on the ground itself; aimed above it, the middle of the
    // view would hit a tile further away.
    const ground = scene.height(0, CENTRE, CENTRE);
    const options = { ...looking(300), camera: orbit(FOCAL, ground, 300, 300), viewport };
    renderSceneFrame(new Raster2D(765, 503), graph, scene, options, picking);
    const { clicked, clickedTileX, clickedTileY, hoverX, hoverY } = picking;
    // The frame uses up the click, so the next one won't act on it again, while the hovered tile
    // is found from the mouse position.
    expect({ clicked, clickedTileX, clickedTileY, hoverX, hoverY }).toEqual({
      clicked: false,
      clickedTileX: CENTRE,
      clickedTileY: CENTRE,
      hoverX: CENTRE,
      hoverY: CENTRE,
    });
  },
);

test("things under the pointer are picked; one that can't be built is reported and left out", () => {
  const { scene, graph } = land(1);
  const pyramid = modelOf(
    [
      [-60, 0, -60],
      [60, 0, -60],
      [0, -120, 0],
    ],
    [[0, 1, 2]],
    { singleTile: true },
  );
  // The key becomes keyLow, by which a picked thing is recognised afterwards.
  const place = (x: number, key: number, renderable: () => typeof pyramid) =>
    graph.addInteractable(
      { plane: 0, x, y: CENTRE, height: 0, keyLow: key, keyHigh: 0 },
      1,
      1,
      renderable,
      0,
      false,
    );
  place(CENTRE, 1, () => pyramid);
  // Fails while the frame is being drawn, not when it is placed, so the frame has to go on without
  // it.
  place(CENTRE - 1, 2, () => {
    throw new Error("damaged");
  });
  place(CENTRE + 3, 3, () => ({ ...emptyModel(), singleTile: true }));

  const errors: unknown[] = [];
  const picking = { ...idlePicking(), mouseX: 256, mouseY: 167 };
  const options = { ...looking(0), report: (error: unknown) => errors.push(error) };
  renderSceneFrame(new Raster2D(765, 503), graph, scene, options, picking);
  expect(errors).toEqual([new Error("damaged")]);
  expect([...picking.pickedLow.subarray(0, picking.pickedCount)]).toEqual([1]);
  // Three things were placed, but the damaged one is never emitted. The empty model is, though it
  // has no face that could be picked.
  expect(sceneWalkStats.emits).toBe(2);

  // The pointer has left the view. The picking state still holds the find of the last frame, so
  // the count must be put back to 0.
  picking.mouseX = -1;
  renderSceneFrame(new Raster2D(765, 503), graph, scene, options, picking);
  expect(picking.pickedCount).toBe(0);
});
