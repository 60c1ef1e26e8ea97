/*
 * Builds a scene out of 8 by 8 chunks copied from a map square, each possibly turned and taken
 * from another plane. The helper supplies one square, runs the rebuild and collects what the
 * callbacks were told: the areas to level and the locs to place. Chunk words are indexed by plane,
 * then x, then y.
 */
import { expect, it } from "vitest";
import { NO_CHUNK } from "../../src/map/chunkDescriptor";
import { type LocSite, reconstructInstancedRegion } from "../../src/map/instancedRegion";
import type { LocPlacement } from "../../src/map/locFile";
import { regionId } from "../../src/map/mapIndex";
import { Scene } from "../../src/map/Scene";
import { SCENE_CHUNKS } from "../../src/map/sceneSize";
import { TerrainSquare } from "../../src/map/terrain";

const REGION = regionId(50, 51);

/** Chunk (2, 3) of the square, from plane 2, turned. */
const descriptor = (rotation: number) =>
  (2 << 24) | ((50 * 8 + 2) << 14) | ((51 * 8 + 3) << 3) | (rotation << 1);

function region(words: Readonly<Record<number, number>>, placements: readonly LocPlacement[] = []) {
  const chunks = new Int32Array(4 * SCENE_CHUNKS * SCENE_CHUNKS).fill(NO_CHUNK);
  for (const [at, word] of Object.entries(words)) chunks[Number(at)] = word;
  const terrain = new TerrainSquare(REGION, 2);
  // Each tile's height is its own index, so a height in the scene tells which tile it was copied
  // from.
  terrain.heights.forEach((_, tile) => {
    terrain.heights[tile] = tile;
  });
  terrain.overlayRotations.fill(3);
  terrain.overlays[TerrainSquare.at(2, 16, 24)] = 5;
  const scene = new Scene(0, 0);
  const levelled: string[] = [];
  const sites: LocSite[] = [];
  reconstructInstancedRegion(
    scene,
    chunks,
    {
      terrain: (id) => (id === REGION ? terrain : null),
      locs: (id) => (id === REGION ? placements : null),
      dataType: () => 2,
    },
    {
      setupHeights: (x, y) => levelled.push(`${x},${y}`),
      resolve: () => ({ sizeX: 2, sizeY: 1 }),
      placeLoc: (site) => sites.push(site),
    },
  );
  return { scene, levelled, sites };
}

/**
 * Chunk (6, 6) of plane 0, which covers the scene's tiles 48 to 55 both ways.
 */
const CENTRE = 6 * SCENE_CHUNKS + 6;

it("copies a turned chunk from another plane, and levels the empty ones around it", () => {
  const { scene, levelled } = region({ [CENTRE]: descriptor(2) });
  // Half a turn swaps opposite corners: the source chunk's first tile (16, 24) lands on the last
  // tile (55, 55).
  expect(scene.height(0, 55, 55)).toBe(TerrainSquare.at(2, 16, 24));
  expect(scene.height(0, 48, 55)).toBe(TerrainSquare.at(2, 23, 24));
  expect(scene.loaded.reduce((sum, loaded) => sum + loaded, 0)).toBe(64);
  // All source tiles have rotation 3, but one alone has an overlay. Its rotation becomes (3 + 2) &
  // 3 = 1, and the tiles without an overlay add nothing to the sum.
  expect(scene.overlayRotations.reduce((sum, turned) => sum + turned, 0)).toBe(1);
  expect(levelled).toHaveLength(SCENE_CHUNKS * SCENE_CHUNKS - 1);
  expect(levelled).not.toContain("48,48");
});

it("turns the locs of the chunk alone", () => {
  const loc = { id: 9, x: 18, y: 29, plane: 2, type: 10, rotation: 3 };
  // Each of these misses the chunk in one respect: the plane, x below 16, or y past 31.
  const others = [
    { ...loc, plane: 0 },
    { ...loc, x: 15 },
    { ...loc, y: 32 },
  ];
  // Word 5 is chunk (0, 5), so the unturned loc lands at (0 + 2, 40 + 5). In the centre a quarter
  // turn takes its place (2, 5) in the chunk to (5, 5), hence (53, 53), and its rotation from 3 to
  // 0.
  const { sites } = region({ [CENTRE]: descriptor(1), 5: descriptor(0) }, [loc, ...others]);
  const placed = { placement: loc, renderPlane: 0, collisionPlane: 2, dataType: 2 };
  expect(sites).toEqual([
    { ...placed, startX: 2, startY: 45, rotation: 3 },
    { ...placed, startX: 53, startY: 53, rotation: 0 },
  ]);
});
