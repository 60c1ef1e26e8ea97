// What the files of a region's map squares hold. Each is decoded once, when it is first asked for; one
// that is damaged is reported and counts as missing.
import type { RegionSource } from "./instancedRegion";
import { decodeLocList, type LocPlacement } from "./locFile";
import { MapDataType, regionSquareX, regionSquareY } from "./mapIndex";
import type { MapSquare } from "./mapStages";
import { decodeTerrain, SQUARE_SIZE, type TerrainSquare } from "./terrain";

/**
 * Each of the two caches has three answers for a region: no entry while it hasn't been asked for,
 * null when it is missing or damaged, otherwise the decoded contents. Both are filled through
 * `once`, which never replaces an entry, so data that reaches a square after its region was asked
 * for has no effect.
 */
export class SquareContents implements RegionSource {
  private readonly squares: ReadonlyMap<number, MapSquare>;
  private readonly isInstanced: boolean;
  private readonly onError: (region: number, error: unknown) => void;
  private readonly terrains = new Map<number, TerrainSquare | null>();
  private readonly placements = new Map<number, readonly LocPlacement[] | null>();

  constructor(
    squares: readonly MapSquare[],
    isInstanced: boolean,
    onError: (region: number, error: unknown) => void,
  ) {
    this.squares = new Map(squares.map((square) => [square.region, square]));
    this.isInstanced = isInstanced;
    this.onError = onError;
  }

  /** Decodes the ground that has arrived, so that less is left to do once everything has. */
  prepare(): void {
    for (const { region, mapData } of this.squares.values()) {
      // Asking for a square whose ground hasn't come would store null for good, so such squares
      // are passed over and can still be decoded later.
      if (mapData !== null) this.terrain(region);
    }
  }

  terrain(region: number): TerrainSquare | null {
    return this.once(this.terrains, region, ({ mapData, dataType }) => {
      const regionX = regionSquareX(region) * SQUARE_SIZE;
      const regionY = regionSquareY(region) * SQUARE_SIZE;
      return mapData && decodeTerrain(mapData, { regionId: region, dataType, regionX, regionY });
    });
  }

  locs(region: number): readonly LocPlacement[] | null {
    return this.once(
      this.placements,
      region,
      ({ locData }) => locData && decodeLocList(locData, this.isInstanced),
    );
  }

  dataType(region: number): number {
    return this.squares.get(region)?.dataType ?? MapDataType.VARN;
  }

  private once<T>(
    decoded: Map<number, T | null>,
    region: number,
    decode: (square: MapSquare) => T | null,
  ): T | null {
    // A stored null is an answer as well; only undefined, for a region not asked for yet, leads on
    // to decoding.
    const known = decoded.get(region);
    if (known !== undefined) return known;
    const square = this.squares.get(region);
    let contents: T | null = null;
    try {
      contents = square ? decode(square) : null;
    } catch (error) {
      // The contents are still null here and are stored below, so a damaged file is reported once
      // and not decoded again by the next call.
      this.onError(region, error);
    }
    decoded.set(region, contents);
    return contents;
  }
}
