// The panels of this page that the client draws into one component: the store for deal credits, and the
// daily vote streak.
import type { WidgetPainter } from "../../src/ui/drawing/widgetDrawContext";
import { DealCreditStore } from "../../src/ui/panels/dealCreditStore";
import { VoteStreakPanel } from "../../src/ui/panels/voteStreakPanel";
import { type PanelHost, panelStages } from "./panelStages";

export const dealCreditPainter = (host: PanelHost): WidgetPainter =>
  panelPainter(host, new DealCreditStore());

export const voteStreakPainter = (host: PanelHost): WidgetPainter =>
  panelPainter(host, new VoteStreakPanel());

function panelPainter(
  host: PanelHost,
  panel: Pick<DealCreditStore | VoteStreakPanel, "render">,
): WidgetPainter {
  const stages = panelStages(host);
  return (_, { pointer, raster }, x, y) =>
    panel.render(raster, x, y, Date.now(), pointer(), stages);
}
