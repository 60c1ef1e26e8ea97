// The map around the player: which files it is loaded from, and what it shares with the rest of the page.
import { MapLoader } from "../../src/app/gameRoot";
import type { RegionLoad } from "../../src/protocol/regionUpdate";
import { resolveSquares } from "../../src/world/mapIndex";
import type { MapSquare } from "../../src/world/mapStages";
import type { Host } from "../host";
import { status } from "../page";

type MapsHost = Pick<Host, "boot" | "definitions" | "game" | "models" | "ui" | "world">;

export function newMapLoader({ boot, definitions, game, models, ui, world }: MapsHost): MapLoader {
  const { configSource, itemDefinition, objectDefinition, varbit } = definitions;
  return new MapLoader({
    archives: () => boot.archives,
    sizes: () => boot.sizes,
    configSource,
    objectDefinition,
    varbit,
    world,
    client: () => game.client,
    report: status,
    varps: () => ui.settings,
    itemModel: models.groundItem,
    itemValue(id) {
      const { value = 1, stackable = false } = itemDefinition(id) ?? {};
      return { value, stackable };
    },
  });
}

const RETRY_MILLIS = 20;

/** Starts to load the region that the server names. */
export function loadRegion(host: Pick<Host, "boot" | "maps" | "world">, region: RegionLoad): void {
  const { boot, maps, world } = host;
  const { mapIndex } = boot.assets;
  const { archives } = boot;
  if (!mapIndex || !archives) return;
  const { maps_vn: vintage, maps_742: middle } = archives;
  // Only their tables tell which files there are.
  if (!vintage.isReady() || !middle.isReady()) {
    setTimeout(loadRegion, RETRY_MILLIS, host, region);
    return;
  }
  const { squares, baseX, baseY, chunks } = region;
  const resolved = resolveSquares(
    mapIndex,
    {
      varnGroupId: (name) => vintage.groupId(name),
      groupExists: (varn, group) => (varn ? vintage : middle).groupExists(group),
    },
    squares.map((square) => square.regionId),
    squares.map((square) => square.dataType),
  );
  const wanted = resolved.map((square, at): MapSquare => {
    const { keys, dataType } = squares[at];
    return { ...square, keys, dataType, mapData: null, locData: null };
  });
  maps.begin(wanted, baseX, baseY, world.plane, chunks);
}
