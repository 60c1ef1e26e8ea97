// The side panel of a phone, beside the stones of its tabs.
import type { Widget } from "../../src/ui/components/widget";
import { drawMobilePanelBacking } from "../../src/ui/phone/mobileHud";
import { shownTabInterface, TAB_PANEL_HEIGHT, TAB_PANEL_WIDTH } from "../../src/ui/tabs/tabArea";
import type { Host } from "../host";
import { widgetLookup } from "../wiring/widgetLookup";
import type { Phone } from "./phone";

/** `drawInterface` draws the open tab, whose parts may be larger than the panel. */
export function sidePanelDraw(
  host: Pick<Host, "boot" | "panels" | "screen" | "ui">,
  phone: Phone,
  drawInterface: (widget: Widget, x: number, y: number) => void,
): () => void {
  const { raster } = host.screen;
  const widget = widgetLookup(host);
  return () => {
    const { panelDrawOrigin, sidePanelBounds } = phone.mobileUiLayout();
    if (!sidePanelBounds) return;
    // A tap goes to the panel even when the tab has nothing to show.
    drawMobilePanelBacking(raster, sidePanelBounds);
    const root = widget(shownTabInterface(host));
    if (!root) return;
    const { x, y } = panelDrawOrigin;
    const clip = raster.getClip();
    raster.setClip(x, y, x + TAB_PANEL_WIDTH, y + TAB_PANEL_HEIGHT);
    drawInterface(root, x, y);
    raster.setClip(...clip);
  };
}
