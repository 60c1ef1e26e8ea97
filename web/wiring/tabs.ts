// The side panel of this page.
import { drawTabArea, type TabAreaStages } from "../../src/ui/tabs/tabArea";
import { drawTabStrip } from "../../src/ui/tabs/tabStrip";
import type { Host } from "../host";
import { MAIN_STORE } from "../storeSprites";
import { widgetLookup } from "./widgetLookup";

const SPELLBOOK = 1151;

type TabsHost = Pick<
  Host,
  "boot" | "panels" | "screen" | "settings" | "storeSprite" | "ui" | "widgets"
>;

/** Draws the panel with the strip of its tabs. */
export function tabAreaDraw(host: TabsHost): () => void {
  const { panels, screen, settings, storeSprite, ui, widgets } = host;
  const state = { layout: screen.layout, panels, settings, ui };
  const stripStages = { sprite: (id: number) => storeSprite(MAIN_STORE, id) };
  const stages: TabAreaStages = {
    handleTabArea: () => void drawTabStrip(screen.raster, state, stripStages),
    drawInterface(widget, x, y) {
      widgets.drawWidgets(widget, x, y);
      if (widget.id === SPELLBOOK) widgets.drawSpellTooltipIfHovered(x, y);
    },
  };
  const input = { widget: widgetLookup(host) };
  return () => void drawTabArea(state, stages, input);
}
