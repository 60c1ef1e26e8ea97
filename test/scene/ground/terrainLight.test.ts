/*
 * Checks the two steps that colour the ground: the light at each corner, worked out from heights
 * and shade, and the underlay colours, averaged over neighbouring tiles and packed into one
 * number. Each test changes a few cells of an empty scene and compares the result with numbers
 * worked out by hand. Results are flat arrays in which x picks the column and y the place within
 * it.
 */
import { describe, expect, it } from "vitest";
import { MapDataType } from "../../../src/map/mapIndex";
import { cornerIndex, Scene } from "../../../src/map/Scene";
import { SCENE_SIZE, sceneIndex } from "../../../src/map/sceneSize";
import {
  blendUnderlays,
  computeLighting,
  generateHslBitset,
  LIGHT_GRID_SIZE,
  type TerrainStages,
  type UnderlayColour,
} from "../../../src/scene/ground/terrainLight";

describe("light on the ground", () => {
  const lightAt = (scene: Scene, x: number, y: number) =>
    computeLighting(scene, 1)[x * LIGHT_GRID_SIZE + y];

  it("falls evenly on flat ground, and not on the border", () => {
    const light = computeLighting(new Scene(0, 0), 0);
    // The lit corners form a square of 102 by 102; the rest of the grid stays 0.
    const inside = 102 * 102;
    expect(light.filter((value) => value === 84)).toHaveLength(inside);
    expect(light.filter((value) => value === 0)).toHaveLength(light.length - inside);
  });

  it("is dimmed by shade, more so to the north and east of it", () => {
    const scene = new Scene(0, 0);
    scene.shading[cornerIndex(1, 50, 50)] = 100;
    const around = [
      [50, 50],
      [51, 50],
      [50, 51],
      [49, 50],
      [50, 49],
    ].map(([x, y]) => lightAt(scene, x, y));
    // A shade of 100 takes half of itself from the flat 84 at its own corner, a quarter to the
    // east and north, and an eighth, cut to 12, to the west and south.
    expect(around).toEqual([34, 59, 59, 72, 72]);
  });

  it("follows the slope", () => {
    const scene = new Scene(0, 0);
    // Up is negative, so the corner at x 51 is a peak and the one at y 51 a pit. At (50, 50) the
    // two slopes nearly cancel out and leave 88, while the other two corners each feel one of
    // them.
    scene.heights[sceneIndex(1, 51, 50)] = -192;
    scene.heights[sceneIndex(1, 50, 51)] = 192;
    const along = [50, 52].map((x) => lightAt(scene, x, 50));
    // 192 up over 256 is 320 long, so the normal leans by 153 and rises by 204.
    expect([...along, lightAt(scene, 50, 52)]).toEqual([88, 51, 122]);
  });
});

describe("underlays", () => {
  const GRASS: UnderlayColour = { hue: 60, saturation: 128, lightness: 100, chroma: 100 };
  const SAND: UnderlayColour = { hue: 10, saturation: 64, lightness: 160, chroma: 60 };
  const stages: TerrainStages = {
    // Scenes store an underlay one higher than its id, so a stored 5 asks for 4. The flag tells
    // which edition's floor is meant.
    underlay: (id, hm2) => (id === 4 ? (hm2 ? SAND : GRASS) : null),
    overlay: () => null,
    textureColour: () => 0,
    hslToRgb: () => 0,
  };
  const put = (scene: Scene, x: number, y: number, underlay: number, dataType = 0) => {
    scene.underlays[sceneIndex(2, x, y)] = underlay;
    scene.dataTypes[sceneIndex(2, x, y)] = dataType;
  };

  it("reach four tiles south and west and five north and east of where they blend", () => {
    const scene = new Scene(0, 0);
    put(scene, 50, 50, 5);
    // Neither a floor that isn't there nor an id of 256, whose low byte is 0, has a colour.
    put(scene, 80, 80, 9);
    put(scene, 10, 10, 256);
    // Tiles that no coloured floor reaches stay 0. The hue is 60 * 256 / 100, cut to 153.
    const expected = new Int32Array(SCENE_SIZE * SCENE_SIZE);
    for (let x = 45; x <= 54; x++) {
      expected.fill(generateHslBitset(153, 128, 100), x * SCENE_SIZE + 45, x * SCENE_SIZE + 55);
    }
    expect(blendUnderlays(scene, 2, stages)).toEqual(expected);
  });

  it("blend over the seam of two editions, hues by their chroma", () => {
    const scene = new Scene(0, 0);
    put(scene, 0, 103, 5);
    put(scene, 1, 103, 5, MapDataType.HM667);
    const blended = blendUnderlays(scene, 2, stages);
    // Hues are summed and divided by the summed chroma, 100 + 60, whereas saturation and lightness
    // are plain averages: 96 and 130. Index 103 is the tile at x 0, y 103, in a corner of the
    // scene.
    const hue = Math.trunc((70 * 256) / 160);
    expect(blended[103]).toBe(generateHslBitset(hue, 96, 130));
  });

  // The packed number is hue / 4 times 1024, plus saturation / 32 times 128, plus lightness / 2.
  // Above a lightness of 179 saturation shrinks first: at 180 the 128 counts as 64, which gives
  // 256 + 90, and at 255 nothing of it is left. A negative hue keeps its sign.
  it.each([
    [0, 255, 255, 127],
    [255, 255, 128, 65472],
    [-8, 64, 179, -2048 + 256 + 89],
    [0, 128, 180, 256 + 90],
  ])("are packed: %i, %i, %i", (hue, saturation, lightness, packed) => {
    expect(generateHslBitset(hue, saturation, lightness)).toBe(packed);
  });
});
