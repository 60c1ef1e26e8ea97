// What the panels of this page that the client draws itself are drawn with.
import type { PanelStages } from "../../src/ui/panels/panelStages";
import type { Host } from "../host";
import { MAIN_STORE } from "../storeSprites";
import { widgetLookup } from "./widgetLookup";

export type PanelHost = Pick<Host, "boot" | "fonts" | "icons" | "storeSprite">;

export function panelStages(host: PanelHost): PanelStages {
  const { fonts, icons, storeSprite } = host;
  return {
    fonts,
    widget: widgetLookup(host),
    storeSprite: (id) => storeSprite(MAIN_STORE, id),
    itemIcon: (id, amount) => icons.icon(id, amount, 0),
    itemName: (id) => icons.item(id)?.name ?? null,
  };
}
