// An instanced region: 13 by 13 chunks on each plane, each copied from a chunk of some map square, maybe
// of another plane, and turned.
import { type ChunkDescriptor, chunkSourceRegion, decodeChunkDescriptor } from "./chunkDescriptor";
import { getChunkX, getChunkY, getXOffset, getYOffset } from "./chunkTurn";
import type { LocPlacement } from "./locFile";
import { takesLocs } from "./placedLocs";
import { copyTile, markLoaded, type Scene } from "./Scene";
import { CHUNK_TILES, isInScene, PLANE_COUNT, SCENE_CHUNKS, sceneIndex } from "./sceneSize";
import { SQUARE_SIZE, TerrainSquare } from "./terrain";

/** The contents of the squares that chunks are copied from. */
export interface RegionSource {
  terrain(region: number): TerrainSquare | null;
  locs(region: number): readonly LocPlacement[] | null;
  dataType(region: number): number;
}

interface LocSize {
  readonly sizeX: number;
  readonly sizeY: number;
}

/** A loc that has been turned with its chunk. */
export interface LocSite {
  readonly placement: LocPlacement;
  /** The scene tile of its first corner. */
  readonly startX: number;
  readonly startY: number;
  readonly renderPlane: number;
  /** -1: it collides nowhere. */
  readonly collisionPlane: number;
  readonly rotation: number;
  readonly dataType: number;
}

interface InstanceHooks {
  /** Levels the empty chunk at a scene tile with the ground around it. */
  setupHeights(x: number, y: number): void;
  resolve(id: number, dataType: number): LocSize;
  placeLoc(site: LocSite): void;
}

/** Where a chunk is copied from and to, in tiles of its square and of the scene. */
interface ChunkCopy {
  readonly baseX: number;
  readonly baseY: number;
  readonly plane: number;
  readonly sourceX: number;
  readonly sourceY: number;
  readonly sourcePlane: number;
  readonly rotation: number;
}

/** The ground of every chunk comes first, as locs stand on their neighbours' ground as well. */
export function reconstructInstancedRegion(
  scene: Scene,
  chunks: Int32Array,
  source: RegionSource,
  hooks: InstanceHooks,
): void {
  forEachChunk(chunks, (chunk, region) => {
    const terrain = source.terrain(region);
    if (terrain !== null) placeInstancedChunk(scene, terrain, chunk);
  });
  for (let x = 0; x < SCENE_CHUNKS; x++) {
    for (let y = 0; y < SCENE_CHUNKS; y++) {
      const isEmpty = decodeChunkDescriptor(chunks[x * SCENE_CHUNKS + y]) === null;
      if (isEmpty) hooks.setupHeights(x * CHUNK_TILES, y * CHUNK_TILES);
    }
  }
  forEachChunk(chunks, (chunk, region) => {
    const locs = source.locs(region);
    if (locs === null) return;
    const dataType = source.dataType(region);
    const resolve = (id: number) => hooks.resolve(id, dataType);
    forEachInstancedLoc(locs, scene, resolve, { ...chunk, dataType }, hooks.placeLoc);
  });
}

function forEachChunk(chunks: Int32Array, visit: (chunk: ChunkCopy, region: number) => void): void {
  let at = 0;
  for (let plane = 0; plane < PLANE_COUNT; plane++) {
    for (let x = 0; x < SCENE_CHUNKS; x++) {
      for (let y = 0; y < SCENE_CHUNKS; y++) {
        const descriptor = decodeChunkDescriptor(chunks[at++]);
        if (descriptor === null) continue;
        visit(chunkCopy(descriptor, plane, x, y), chunkSourceRegion(descriptor));
      }
    }
  }
}

const chunkCopy = (from: ChunkDescriptor, plane: number, x: number, y: number): ChunkCopy => ({
  baseX: x * CHUNK_TILES,
  baseY: y * CHUNK_TILES,
  plane,
  sourceX: (from.sourceChunkX * CHUNK_TILES) % SQUARE_SIZE,
  sourceY: (from.sourceChunkY * CHUNK_TILES) % SQUARE_SIZE,
  sourcePlane: from.sourcePlane,
  rotation: from.rotation,
});

function placeInstancedChunk(scene: Scene, source: TerrainSquare, chunk: ChunkCopy): void {
  const { baseX, baseY, plane, rotation } = chunk;
  markLoaded(scene, baseX, baseY, baseX + CHUNK_TILES, baseY + CHUNK_TILES);
  for (let dx = 0; dx < CHUNK_TILES; dx++) {
    for (let dy = 0; dy < CHUNK_TILES; dy++) {
      const x = baseX + getXOffset(dx, dy, rotation);
      const y = baseY + getYOffset(dx, dy, rotation);
      if (!isInScene(x, y)) continue;
      const from = TerrainSquare.at(chunk.sourcePlane, chunk.sourceX + dx, chunk.sourceY + dy);
      const to = sceneIndex(plane, x, y);
      copyTile(scene, to, source, from);
      const turned = (source.overlayRotations[from] + rotation) & 3;
      scene.overlayRotations[to] = source.overlays[from] === 0 ? 0 : turned;
    }
  }
}

/** Visits the locs of one chunk. Only their first tile must lie inside the scene's border. */
function forEachInstancedLoc(
  placements: readonly LocPlacement[],
  scene: Scene,
  resolve: (id: number) => LocSize,
  chunk: ChunkCopy & { readonly dataType: number },
  visit: (site: LocSite) => void,
): void {
  const { baseX, baseY, sourceX, sourceY, sourcePlane, dataType } = chunk;
  for (const placement of placements) {
    const x = placement.x - sourceX;
    const y = placement.y - sourceY;
    if (placement.plane !== sourcePlane || !isInChunk(x, y)) continue;
    const { sizeX, sizeY } = resolve(placement.id);
    const startX = baseX + getChunkX(x, y, chunk.rotation, sizeX, sizeY, placement.rotation);
    const startY = baseY + getChunkY(x, y, chunk.rotation, sizeX, sizeY, placement.rotation);
    if (!takesLocs(startX, startY)) continue;
    visit({
      placement,
      startX,
      startY,
      renderPlane: chunk.plane,
      collisionPlane: scene.isBridge(startX, startY) ? sourcePlane - 1 : sourcePlane,
      rotation: (placement.rotation + chunk.rotation) & 3,
      dataType,
    });
  }
}

const isInChunk = (x: number, y: number): boolean =>
  x >= 0 && x < CHUNK_TILES && y >= 0 && y < CHUNK_TILES;
