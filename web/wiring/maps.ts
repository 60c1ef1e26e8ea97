// The map around the player: which files it is loaded from, and what it shares with the rest of the page.
import { MapLoader } from "../../src/app/gameRoot";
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
