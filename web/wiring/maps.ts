// The map around the player: which files it is loaded from, and what it shares with the rest of the page.
import { MapLoader, type MapLoaderPorts } from "../../src/app/MapLoader";
import { type ResolvedSquare, resolveSquares } from "../../src/map/mapIndex";
import type { MapSquare } from "../../src/map/mapStages";
import type { RegionLoad } from "../../src/world/packets/regionUpdate";
import type { Complete } from "../complete";
import type { Host } from "../host";
import { status } from "../page";
import { chatLines } from "./chatLines";

type MapsHost = Pick<
  Host,
  "boot" | "chatView" | "definitions" | "game" | "models" | "settings" | "ui" | "world"
>;

export function newMapLoader(host: MapsHost): MapLoader {
  const { boot, definitions, game, models, settings, ui, world } = host;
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
    tell: chatLines(host),
    varps: () => ui.settings,
    idleAnimations: () => settings.flags.IDLE_OBJECT_ANIMATIONS,
    resolveSquares: (regions, dataTypes) => squareFiles(boot, regions, dataTypes),
    itemModel: models.groundItem,
    itemValue(id) {
      const { value = 1, stackable = false } = itemDefinition(id) ?? {};
      return { value, stackable };
    },
  } satisfies Complete<MapLoaderPorts, "now">);
}

const RETRY_MILLIS = 20;

type RegionHost = Pick<Host, "boot" | "maps" | "world">;

/** Answers what starts to load the regions that the server names, each in place of the one before. */
export function regionLoader(host: RegionHost): (region: RegionLoad) => void {
  let newest: RegionLoad | null = null;
  const load = (region: RegionLoad): void => {
    if (region !== newest || startLoad(host, region)) return;
    host.maps.leave();
    setTimeout(load, RETRY_MILLIS, region);
  };
  return (region) => {
    newest = region;
    load(region);
  };
}

/** Answers false while it is too early. */
function startLoad({ boot, maps, world }: RegionHost, region: RegionLoad): boolean {
  const { squares, baseX, baseY, chunks } = region;
  const files = squareFiles(
    boot,
    squares.map((square) => square.regionId),
    squares.map((square) => square.dataType),
  );
  if (files === null) return false;
  const wanted = files.map((square, at): MapSquare => {
    const { keys, dataType } = squares[at];
    return { ...square, keys, dataType, mapData: null, locData: null };
  });
  maps.begin(wanted, baseX, baseY, world.plane, chunks);
  return true;
}

/** Null while it is too early: only the archives' tables tell which files there are. */
function squareFiles(
  { archives, assets }: Host["boot"],
  regions: readonly number[],
  dataTypes: readonly number[],
): ResolvedSquare[] | null {
  const { mapIndex } = assets;
  if (!mapIndex || !archives) return null;
  const { maps_vn: vintage, maps_742: middle } = archives;
  if (!vintage.isReady() || !middle.isReady()) return null;
  return resolveSquares(
    mapIndex,
    {
      varnGroupId: (name) => vintage.groupId(name),
      groupExists: (varn, group) => (varn ? vintage : middle).groupExists(group),
    },
    regions,
    dataTypes,
  );
}
