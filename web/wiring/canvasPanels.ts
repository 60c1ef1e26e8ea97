// The panels of this page that the client draws into one component: the store for deal credits, and the
// daily vote streak.
import type { WidgetPainter } from "../../src/ui/drawing/widgetDrawContext";
import type { PanelStages } from "../../src/ui/panels/canvasPanel";
import { DealCreditStore } from "../../src/ui/panels/dealCreditStore";
import { VoteStreakPanel } from "../../src/ui/panels/voteStreakPanel";
import type { Host } from "../host";
import { MAIN_STORE } from "../storeSprites";
import { widgetLookup } from "./widgetLookup";

type PanelHost = Pick<Host, "boot" | "fonts" | "icons" | "storeSprite">;

export const dealCreditPainter = (host: PanelHost): WidgetPainter =>
  panelPainter(host, new DealCreditStore());

export const voteStreakPainter = (host: PanelHost): WidgetPainter =>
  panelPainter(host, new VoteStreakPanel());

function panelPainter(
  host: PanelHost,
  panel: Pick<DealCreditStore | VoteStreakPanel, "render">,
): WidgetPainter {
  const { fonts, icons, storeSprite } = host;
  const stages: PanelStages = {
    fonts,
    widget: widgetLookup(host),
    storeSprite: (id) => storeSprite(MAIN_STORE, id),
    itemIcon: (id, amount) => icons.icon(id, amount, 0),
    itemName: (id) => icons.item(id)?.name ?? null,
  };
  return (_, { pointer, raster }, x, y) =>
    panel.render(raster, x, y, Date.now(), pointer(), stages);
}
