// Makes the region ready that the player is walking to, a little in each tick, so that the game doesn't stand
// still when they get there.
import { MapDataType, NO_MAP_FILE, type ResolvedSquare } from "../map/mapIndex";
import type { MapSquare } from "../map/mapStages";
import { CHUNK_TILES, SCENE_CHUNKS } from "../map/sceneSize";
import { gridSquareIds } from "../world/packets/regionUpdate";
import { RegionForecast, type SceneCentre } from "../world/RegionForecast";
import type { World } from "../world/World";
import type { RegionBuild } from "./RegionBuild";
import { haveSameFiles } from "./regionFiles";

export interface RegionAheadPorts {
  /** The files of map squares; null while it is too early to tell. Without it, nothing is made ready. */
  resolveSquares?(
    regions: readonly number[],
    dataTypes: readonly number[],
  ): readonly ResolvedSquare[] | null;
}

type NewBuild = (squares: readonly MapSquare[], baseX: number, baseY: number) => RegionBuild;

const MIDDLE = SCENE_CHUNKS >> 1;

export class RegionAhead {
  private readonly ports: RegionAheadPorts;
  private readonly newBuild: NewBuild;
  private readonly forecast = new RegionForecast();
  /** The squares that the server has named so far: without its key a loc file can't be read. */
  private readonly known = new Map<number, Pick<MapSquare, "dataType" | "keys">>();
  private centre: SceneCentre | null = null;
  private build: RegionBuild | null = null;

  constructor(ports: RegionAheadPorts, newBuild: NewBuild) {
    this.ports = ports;
    this.newBuild = newBuild;
  }

  /** Hands over what there is of the region that the server names now; null if another was expected. */
  take(squares: readonly MapSquare[], baseX: number, baseY: number): RegionBuild | null {
    for (const { region, dataType, keys } of squares) this.known.set(region, { dataType, keys });
    this.forecast.note({
      regionX: baseX / CHUNK_TILES + MIDDLE,
      regionY: baseY / CHUNK_TILES + MIDDLE,
    });
    const { build } = this;
    this.clear();
    const layout = build?.files.layout;
    const isExpected =
      layout?.baseX === baseX &&
      layout.baseY === baseY &&
      layout.squares.length === squares.length &&
      layout.squares.every((square, at) => haveSameFiles(square, squares[at]));
    return isExpected ? build : null;
  }

  /** Goes on with the region that lies ahead of the player now. */
  advance(world: World, hasTime: () => boolean): void {
    const next = this.forecast.next(world);
    if (next === null) return;
    const { regionX, regionY } = next;
    if (this.centre?.regionX !== regionX || this.centre.regionY !== regionY) {
      this.centre = next;
      this.build = this.begin(next);
    }
    this.build?.prepare(hasTime);
  }

  clear(): void {
    this.centre = null;
    this.build = null;
  }

  private begin({ regionX, regionY }: SceneCentre): RegionBuild | null {
    const regions = gridSquareIds(regionX, regionY);
    const told = regions.map(
      (region) => this.known.get(region) ?? { dataType: MapDataType.VARN, keys: null },
    );
    const files = this.ports.resolveSquares?.(
      regions,
      told.map(({ dataType }) => dataType),
    );
    if (!files) return null;
    const squares: MapSquare[] = [];
    for (const [at, square] of files.entries()) {
      const { dataType, keys } = told[at];
      if (keys === null && square.locFileId !== NO_MAP_FILE) return null;
      squares.push({ ...square, dataType, keys: keys ?? [], mapData: null, locData: null });
    }
    return this.newBuild(
      squares,
      (regionX - MIDDLE) * CHUNK_TILES,
      (regionY - MIDDLE) * CHUNK_TILES,
    );
  }
}
