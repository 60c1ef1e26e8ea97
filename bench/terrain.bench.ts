// What the ground costs in the tick in which a region appears: nine squares are read and copied into the
// scene, then its four planes are lit, blended and made into tiles. A town has floors on the ground and in
// some buildings; the worst case has shaped floors everywhere.
import assert from "node:assert/strict";
import { measure } from "mitata";
import { FloorOverlay, FloorUnderlay } from "../src/definitions/floors";
import { regionId } from "../src/map/mapIndex";
import { placeSquare, Scene } from "../src/map/Scene";
import { decodeTerrain, SQUARE_SIZE } from "../src/map/terrain";
import { SceneGraph } from "../src/scene/graph/SceneGraph";
import {
  blendUnderlays,
  computeLighting,
  type TerrainStages,
} from "../src/scene/ground/terrainLight";
import { buildTiles, type TileSink } from "../src/scene/ground/tileModels";
import { seededRandom } from "../test/rendering/random";

const PLANES = 4;
const SQUARES = [0, 1, 2];
/**
 * The squares start at -44, 20 and 84, so the first of them hangs over the scene's edge and is
 * copied only in part.
 */
const OFFSET = -44;

const { between, oneIn } = seededRandom(14);

/** `upper` and `overlays`: one in so many tiles above the ground has a floor, and an overlay. */
function terrainFile(upper: number, overlays: number): Uint8Array {
  const bytes: number[] = [];
  // Two bytes, the high one first. The overlay's id is written in the same way.
  const opcode = (value: number) => bytes.push(value >> 8, value & 0xff);
  for (let tile = 0; tile < PLANES * SQUARE_SIZE * SQUARE_SIZE; tile++) {
    // The ground plane is floored throughout. An overlay is drawn only for a tile that has a
    // floor, so with 8 and 4 about one upper tile in 32 gets one.
    if (tile < SQUARE_SIZE * SQUARE_SIZE || oneIn(upper)) {
      // As many values as there are underlays below, 60, and the overlay ids likewise match the 90
      // overlays. Change these numbers together.
      opcode(81 + between(1, 60));
      if (oneIn(overlays)) {
        opcode(between(2, 49));
        opcode(between(1, 90));
      }
    }
    opcode(0);
  }
  return Uint8Array.from(bytes);
}

function floor<T extends FloorUnderlay | FloorOverlay>(made: T): T {
  // The colour has to be in place before post() runs on the definition.
  made.color = between(0, 0xffffff);
  made.post();
  return made;
}
const underlays = Array.from({ length: 60 }, () => floor(new FloorUnderlay()));
const overlays = Array.from({ length: 90 }, () => floor(new FloorOverlay()));
/**
 * Stands in for textures and palette with next to no work, so the times leave out what those
 * lookups cost.
 */
const stages: TerrainStages = {
  underlay: (id) => underlays[id],
  overlay: (id) => overlays[id],
  textureColour: () => 0,
  hslToRgb: (hsl) => hsl & 0xffff,
};

async function time(name: string, work: () => unknown): Promise<void> {
  const { samples } = await measure(work, { min_samples: 30 });
  // Samples come in nanoseconds. They are sorted as numbers and only then turned into text, which
  // would sort 10.00 before 9.00.
  const sorted = samples.toSorted((a, b) => a - b).map((ns) => (ns / 1e6).toFixed(2));
  console.log(`  ${name}: median ${sorted[sorted.length >> 1]} ms, worst ${sorted.at(-1)} ms`);
}

async function region(name: string, file: Uint8Array): Promise<void> {
  console.log(name);
  const squares = () =>
    SQUARES.flatMap((x) =>
      SQUARES.map((y) => {
        const options = { regionX: (50 + x) * SQUARE_SIZE, regionY: (50 + y) * SQUARE_SIZE };
        return decodeTerrain(file, { regionId: regionId(50 + x, 50 + y), dataType: 0, ...options });
      }),
    );
  const decoded = squares();
  const place = () => {
    // A new scene for each call, so that every sample copies into an untouched one. The decoding
    // was done before and isn't counted.
    const scene = new Scene(0, 0);
    decoded.forEach((square, i) => {
      // Undoes the order in which squares() lists them, x outside and y inside: number 5 is x 1, y
      // 2.
      const x = (i / SQUARES.length) | 0;
      const y = i % SQUARES.length;
      placeSquare(scene, square, OFFSET + x * SQUARE_SIZE, OFFSET + y * SQUARE_SIZE);
    });
    return scene;
  };
  const scene = place();
  const planes = [0, 1, 2, 3];
  const tiles = (sink: TileSink) =>
    planes.reduce((sum, plane) => {
      // Each plane is lit and blended before its tiles are made, as buildTiles takes both results.
      // Answers the number of tiles over all planes.
      const lighting = computeLighting(scene, plane);
      return (
        sum + buildTiles(scene, plane, lighting, blendUnderlays(scene, plane, stages), stages, sink)
      );
    }, 0);

  let received = 0;
  const count = () => received++;
  // Arguments are evaluated from left to right, so the tiles are made before `received` is read.
  // The other way round it would still be 0.
  assert.equal(tiles({ plain: count, shaped: count }), received);
  console.log(`  ${received} tiles`);

  await time("nine squares decoded", squares);
  await time("copied into a new scene", place);
  await time("lit", () => planes.map((plane) => computeLighting(scene, plane)));
  await time("blended", () => planes.map((plane) => blendUnderlays(scene, plane, stages)));
  await time("lit, blended and made into tiles", () => tiles({ plain: count, shaped: count }));
  await time("and put into a new graph", () => {
    // Each sample fills an empty graph, so making the graph is part of the time.
    const graph = new SceneGraph();
    return tiles({
      plain: (plane, x, y, tile) => graph.setPlainTile(plane, x, y, tile),
      shaped: (plane, x, y, tile) => graph.setShapedTile(plane, x, y, tile),
    });
  });
}

// Awaited one after the other, so that the two never share the processor.
await region("A town", terrainFile(8, 4));
await region("Shaped floors everywhere", terrainFile(1, 1));
