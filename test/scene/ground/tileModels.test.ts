/*
 * Checks how the floors of a scene become tile models, plain or shaped, and how a shaped tile is
 * cut into triangles. For the first part, build puts one tile into an empty scene, runs buildTiles
 * with lookups that answer in easily traced numbers, and returns the model together with the
 * overlay ids that were asked for. The second part calls buildShapedTile directly and compares the
 * geometry of every shape in its four rotations.
 */
import { describe, expect, it } from "vitest";
import { FloorOverlay } from "../../../src/definitions/floors";
import { MapDataType } from "../../../src/map/mapIndex";
import { Scene } from "../../../src/map/Scene";
import { SCENE_SIZE, sceneIndex } from "../../../src/map/sceneSize";
import { buildShapedTile } from "../../../src/scene/ground/shapedTile";
import { LIGHT_GRID_SIZE } from "../../../src/scene/ground/terrainLight";
import type { PlainTile, ShapedTile } from "../../../src/scene/ground/tileModel";
import { buildTiles, INVISIBLE } from "../../../src/scene/ground/tileModels";

const X = 10;
const Y = 20;
const FLAT_LIGHT = 84;
/**
 * The low seven bits are the lightness, here 80; the bits above them hold hue and saturation and
 * pass through lighting unchanged.
 */
const BLENDED = 0x2a50;
const MAGENTA = 0xff00ff;

interface Tile {
  readonly underlay?: number;
  readonly overlay?: number;
  readonly shape?: number;
  readonly dataType?: number;
  readonly floor?: Partial<FloorOverlay> | undefined;
  readonly light?: number | undefined;
  readonly x?: number;
}

/** Builds a scene of this one tile; minimap colours are the HSL values themselves. */
function build(tile: Tile) {
  const { underlay = 0, overlay = 0, shape = 1, dataType = 0, light = FLAT_LIGHT, x = X } = tile;
  const scene = new Scene(0, 0);
  const at = sceneIndex(1, x, Y);
  scene.underlays[at] = underlay;
  scene.overlays[at] = overlay;
  // The scene stores shapes one lower than the builder counts them, so the default of 1 is stored
  // as 0 and gives a plain tile.
  scene.overlayShapes[at] = shape - 1;
  scene.dataTypes[at] = dataType;
  // The fields have to be in place before post() runs on them. Without a floor in the description
  // the overlay lookup answers null, as for an id that has no definition.
  const floor = tile.floor && Object.assign(new FloorOverlay(), tile.floor);
  floor?.post();
  const asked: number[] = [];
  const plain: PlainTile[] = [];
  const shaped: ShapedTile[] = [];
  // Light and blended colour are the same everywhere, so the expected values don't depend on where
  // the tile lies.
  const count = buildTiles(
    scene,
    1,
    new Int32Array(LIGHT_GRID_SIZE * LIGHT_GRID_SIZE).fill(light),
    new Int32Array(SCENE_SIZE * SCENE_SIZE).fill(BLENDED),
    {
      underlay: () => null,
      overlay: (id) => {
        asked.push(id);
        return floor ?? null;
      },
      // Keeps the texture id above the lightness bits, so that a result shows which texture it
      // came from.
      textureColour: (texture) => texture * 128 + 64,
      hslToRgb: (hsl) => hsl,
    },
    {
      plain: (_plane, _x, _y, model) => plain.push(model),
      shaped: (_plane, _x, _y, model) => shaped.push(model),
    },
  );
  // The count that is returned has to match the models that were handed out, whichever of the two
  // kinds they are.
  expect(plain.length + shaped.length).toBe(count);
  return { count, plain: plain[0], shaped: shaped[0], asked };
}

describe("tiles", () => {
  it("are made only where there is a floor", () => {
    expect(build({}).count).toBe(0);
    expect(build({ underlay: 256 }).count).toBe(0);
  });

  it("have their underlay in the light of their corners", () => {
    const { plain } = build({ underlay: 3 });
    // A lightness of 80 in a light of 84 is 80 * 84 / 128, cut to 52 or 0x34. The minimap takes a
    // fixed light of 96 instead, which makes 60 or 0x3c.
    expect(plain).toMatchObject({ northEastColour: 0x2a34, texture: -1, colourRgb: 0x2a3c });
  });

  const hidden = { northEastColour: INVISIBLE, texture: -1 };
  // Grey has a lightness of 64, which becomes 42 in a light of 84 and 48 on the minimap. A
  // textured tile carries the light itself in place of a colour, held between 2 and 126, so 200
  // ends as 126 and -20 as 2.
  it.each([
    { why: "missing", floor: undefined, look: { ...hidden, colourRgb: 0 } },
    { why: "a hole", floor: { color: MAGENTA }, look: { ...hidden, colourRgb: 0 } },
    {
      why: "a hole with a colour on the minimap",
      floor: { color: MAGENTA, secondaryRgb: 0x808080 },
      look: { ...hidden, colourRgb: 48 },
    },
    {
      why: "textured, in bright light",
      floor: { texture: 3 },
      light: 200,
      look: { northEastColour: 126, texture: 3, colourRgb: 3 * 128 + 48 },
    },
    {
      why: "textured, in the dark",
      floor: { texture: 3 },
      light: -20,
      look: { northEastColour: 2, texture: 3 },
    },
    {
      why: "grey",
      floor: { color: 0x808080 },
      look: { northEastColour: 42, texture: -1, colourRgb: 48 },
    },
  ])("have overlays: $why", ({ floor, light, look }) => {
    const { plain } = build({ overlay: 5, floor, light });
    expect(plain).toMatchObject({ ...look, flat: true });
  });

  // Stored overlays are one higher than their ids. Where one byte counts, 300 is 44 and asks for
  // 43; a negative -56 is the byte 200 and asks for 199, even in editions that otherwise read the
  // whole number.
  it.each([
    { why: "whole", overlay: 300, dataType: MapDataType.VARN, id: 299 },
    { why: "whole", overlay: 300, dataType: MapDataType.HM742, id: 299 },
    { why: "of one byte", overlay: 300, dataType: MapDataType.HM667, id: 43 },
    { why: "of one byte with a sign", overlay: -56, dataType: MapDataType.VARN, id: 199 },
    { why: "of one byte with a sign", overlay: -56, dataType: MapDataType.HM742, id: 199 },
  ])("find an overlay id that is $why in edition $dataType", ({ overlay, dataType, id }) => {
    expect(build({ overlay, dataType }).asked).toEqual([id]);
  });

  it("use their own corners twice at the scene's far edge", () => {
    const { shaped } = build({ overlay: 1, shape: 2, x: 103, floor: { color: 0x808080 } });
    // The far corners lie at 104, one past the last tile, so there is no neighbour to take their
    // height and light from.
    expect(shaped.vertexX).toEqual([103, 104, 104, 103].map((x) => x * 128));
    // The first face belongs to the underlay, which this tile doesn't have, and the second to the
    // grey overlay.
    expect(shaped.faceHslA).toEqual([INVISIBLE, 42]);
    expect(shaped).toMatchObject({ flat: true, underlayRgb: 0, overlayRgb: 48, faceTexture: null });
  });
});

describe("shaped tiles", () => {
  const UNDERLAY = 100;
  // Corners that aren't given take the value of the south-western one, so a single argument makes
  // an even tile.
  const corners = (sw: number, se = sw, ne = sw, nw = sw) => ({ sw, se, ne, nw });
  // The overlay gets texture 7 and the underlay none, so a face's entry in faceTexture tells its
  // layer: 7 or -1.
  const shapedTile = (shape: number, rotation: number) =>
    buildShapedTile(0, 0, shape, rotation, 7, corners(0), corners(UNDERLAY), corners(1), 0, 0);

  /** The triangles of one layer, each as its corners in a fixed order. */
  function triangles(tile: ShapedTile, texture: number, quarterTurns = 0) {
    const place = (vertex: number) => {
      let [x, z] = [tile.vertexX[vertex], tile.vertexZ[vertex]];
      // A quarter turn takes the south-western corner (0, 0) to the north-western (0, 128) and
      // that one to the north-eastern (128, 128).
      for (let turn = 0; turn < quarterTurns; turn++) [x, z] = [z, 128 - x];
      return [x, z];
    };
    // Sorting the corners makes it irrelevant which one a triangle starts with. The order of the
    // triangles themselves still counts, so each rotation must list its faces in the same order.
    return tile.faceA.flatMap((a, face) =>
      tile.faceTexture?.[face] === texture
        ? [[a, tile.faceB[face], tile.faceC[face]].map(place).map(String).sort().join(" ")]
        : [],
    );
  }

  it.each([2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12])("shape %i fills its tile and turns", (shape) => {
    const straight = shapedTile(shape, 0);
    for (const rotation of [0, 1, 2, 3]) {
      const tile = shapedTile(shape, rotation);
      for (const layer of [7, -1]) {
        expect(triangles(tile, layer)).toEqual(triangles(straight, layer, rotation));
      }
      // Twice the area is the cross product of two edges, and its sign gives the winding. Half a
      // tile from (0, 0) over (128, 0) to (0, 128) comes to 8192.
      const areas = tile.faceA.map((a, face) => {
        const [b, c] = [tile.faceB[face], tile.faceC[face]];
        const { vertexX: x, vertexZ: z } = tile;
        return ((x[b] - x[a]) * (z[c] - z[a]) - (x[c] - x[a]) * (z[b] - z[a])) / 2;
      });
      // A positive minimum means that no triangle is empty or wound the other way. The sum has to
      // be the whole tile, 16384.
      expect(Math.min(...areas)).toBeGreaterThan(0);
      expect(areas.reduce((sum, area) => sum + area, 0)).toBe(128 * 128);
    }
  });

  it("take heights and colours from the corners they lie between", () => {
    const heights = corners(-10, -20, -30, -40);
    const colours = corners(1, 3, 5, 7);
    const tile = buildShapedTile(2, 3, 3, 1, -1, heights, colours, colours, 8, 9);
    // Vertices 0 to 3 are the corners from the south-west round to the north-west. Vertex 4 is the
    // middle of the eastern edge, so its height is halfway between -20 and -30 and its colour
    // halfway between 3 and 5.
    expect(tile.vertexX).toEqual([256, 384, 384, 256, 384]);
    expect(tile.vertexY).toEqual([-10, -20, -30, -40, -25]);
    expect(tile.vertexZ).toEqual([384, 384, 512, 512, 448]);
    const overlay = [tile.faceA[2], tile.faceB[2], tile.faceC[2]];
    expect(overlay).toEqual([3, 4, 2]);
    expect([tile.faceHslA[2], tile.faceHslB[2], tile.faceHslC[2]]).toEqual([7, 4, 5]);
    expect(tile).toMatchObject({ flat: false, faceTexture: null, shape: 3, rotation: 1 });
  });
});
