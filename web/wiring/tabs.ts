// The side panel of this page.
import type { Widget } from "../../src/ui/components/widget";
import { drawTabArea, type TabAreaStages } from "../../src/ui/tabs/tabArea";
import { drawTabStrip } from "../../src/ui/tabs/tabStrip";
import type { Complete } from "../complete";
import type { Host } from "../host";
import { sidePanelDraw } from "../phone/sidePanel";
import { MAIN_STORE } from "../storeSprites";
import { widgetLookup } from "./widgetLookup";

/**
 * Builds the function that draws the side panel, once for a host. With a phone, the drawing is
 * handed to the phone's own routine; otherwise the tab area runs through stages that draw the
 * strip and the interfaces. Both ways share one callback for interfaces, and the outcome of the
 * strip is left in worldDraw.tabStrip.
 */
const SPELLBOOK = 1151;

type TabsHost = Pick<
  Host,
  | "boot"
  | "panels"
  | "phone"
  | "screen"
  | "settings"
  | "storeSprite"
  | "ui"
  | "widgets"
  | "worldDraw"
>;

/** Draws the panel with the strip of its tabs. */
export function tabAreaDraw(host: TabsHost): () => void {
  const { panels, phone, screen, settings, storeSprite, ui, widgets, worldDraw } = host;
  const drawInterface = (widget: Widget, x: number, y: number) => {
    // A phone has set the panel's own clip.
    widgets.drawWidgets(widget, x, y, phone !== null);
    // Drawn after the widgets so that it lies over them, and given the same origin, from which the
    // tooltip's place is reckoned.
    if (widget.id === SPELLBOOK) widgets.drawSpellTooltipIfHovered(x, y);
  };
  if (phone) return sidePanelDraw(host, phone, drawInterface);
  const state = { layout: screen.layout, panels, settings, ui };
  const stripStages = { sprite: (id: number) => storeSprite(MAIN_STORE, id) };
  const stages: TabAreaStages = {
    handleTabArea() {
      worldDraw.tabStrip = drawTabStrip(screen.raster, state, stripStages);
    },
    drawInterface,
  } satisfies Complete<TabAreaStages, "statusBars" | "itemHoverTooltip" | "initDrawingArea">;
  const input = { widget: widgetLookup(host) };
  return () => void drawTabArea(state, stages, input);
}
