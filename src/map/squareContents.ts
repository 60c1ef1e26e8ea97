// What the files of a region's map squares hold, decoded once.
import type { RegionSource } from "./instancedRegion";
import { decodeInstancedLocs, decodeLocs, type LocPlacement } from "./locFile";
import { MapDataType, regionSquareX, regionSquareY } from "./mapIndex";
import type { MapSquare } from "./mapStages";
import { decodeTerrain, SQUARE_SIZE, type TerrainSquare } from "./terrain";

/**
 * Keeps decoded terrain and locs under their region id. The take methods decode a file and store
 * the result, while sharing adopts results from another instance; until one of these has supplied
 * a square, its lookup answers null. A decoder that throws leaves the earlier entry in place.
 */
export class SquareContents implements RegionSource {
  private readonly dataTypes: ReadonlyMap<number, number>;
  private readonly isInstanced: boolean;
  private readonly terrains = new Map<number, TerrainSquare>();
  private readonly placements = new Map<number, readonly LocPlacement[]>();

  constructor(squares: readonly MapSquare[], isInstanced: boolean) {
    this.dataTypes = new Map(squares.map(({ region, dataType }) => [region, dataType]));
    this.isInstanced = isInstanced;
  }

  takeTerrain(region: number, data: Uint8Array): void {
    // World tiles, as the procedural ground heights need them: region 12850 is square 50, 50, so
    // both come to 3200.
    const regionX = regionSquareX(region) * SQUARE_SIZE;
    const regionY = regionSquareY(region) * SQUARE_SIZE;
    const options = { regionId: region, dataType: this.dataType(region), regionX, regionY };
    this.terrains.set(region, decodeTerrain(data, options));
  }

  takeLocs(region: number, data: Uint8Array): void {
    // Instanced regions read the distance between places as one smart, others as an accumulated
    // one.
    const decode = this.isInstanced ? decodeInstancedLocs : decodeLocs;
    this.placements.set(region, decode(data));
  }

  /** Shares what another region has read of a square. */
  share(region: number, { terrains, placements }: SquareContents): void {
    // Both instances then hold the same objects, not copies; what the other lacks leaves this
    // entry alone.
    const terrain = terrains.get(region);
    const locs = placements.get(region);
    if (terrain) this.terrains.set(region, terrain);
    if (locs) this.placements.set(region, locs);
  }

  terrain(region: number): TerrainSquare | null {
    return this.terrains.get(region) ?? null;
  }

  locs(region: number): readonly LocPlacement[] | null {
    return this.placements.get(region) ?? null;
  }

  dataType(region: number): number {
    // A region the constructor wasn't given counts as vintage.
    return this.dataTypes.get(region) ?? MapDataType.VARN;
  }
}
