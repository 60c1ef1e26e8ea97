// What the menu offers of the world: looks up what the last frame has drawn under the pointer.
import { getObjectChild, type ObjectDefinition } from "../../src/definitions/object";
import { MapDataType } from "../../src/map/mapIndex";
import type { WorldMenuContext } from "../../src/ui/menu/worldMenu";
import type { Host } from "../host";
import { WORLD_MENU } from "./neverChanges";

/** Finds a loc as it appears now; null when it shows nothing or can't be read. */
type LocLookup = (id: number, dataType: number) => ObjectDefinition | null;

interface LocHost extends Pick<Host, "ui"> {
  readonly definitions: Pick<Host["definitions"], "objectDefinition" | "varbit">;
}

function locLookup({ definitions, ui }: LocHost): LocLookup {
  const ports = {
    varps: () => ui.settings,
    varbit: definitions.varbit,
    definition: definitions.objectDefinition,
  };
  return (id, dataType) => {
    try {
      return getObjectChild(definitions.objectDefinition(id, dataType), ports);
    } catch {
      return null;
    }
  };
}

/** Of a loc that the menu has offered, what an examination tells. */
export function examineLoc(host: LocHost & Pick<Host, "actions">, id: number) {
  const dataType = host.actions.locDataTypes.get(id) ?? MapDataType.VARN;
  const shown = locLookup(host)(id, dataType);
  if (!shown) return null;
  // The loc itself says what picks its shape.
  const { setting, bit } = host.definitions.objectDefinition(id, dataType);
  return { name: shown.name, setting, bit };
}

type WorldMenuHost = Pick<
  Host,
  "actions" | "definitions" | "input" | "maps" | "menu" | "selection" | "ui" | "world" | "worldDraw"
>;

/** Made once: everything is looked up when a menu is built. */
export function worldMenuContext(host: WorldMenuHost): WorldMenuContext {
  const { actions, definitions, input, maps, menu, selection, ui, world, worldDraw } = host;
  const shownLoc = locLookup(host);
  return {
    menu,
    selection,
    world,
    picked: worldDraw.picking,
    ui,
    mouse: input.mouse.sampled,
    ...WORLD_MENU,
    sceneMatches: (plane, x, y, low, high) => maps.graph.matches(plane, x, y, low, high),
    locDefinition(id, dataType) {
      actions.locDataTypes.set(id, dataType);
      return shownLoc(id, dataType);
    },
    itemDefinition: definitions.itemDefinition,
  };
}
