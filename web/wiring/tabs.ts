// The side panel of this page.
import { drawTabArea, type TabAreaStages, type TabAreaState } from "../../src/ui/tabs/tabArea";
import { drawTabStrip } from "../../src/ui/tabs/tabStrip";
import type { TabStripState } from "../../src/ui/tabs/tabStripState";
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
  const { panels, screen, storeSprite, widgets } = host;
  const state = tabState(host);
  const stripStages = {
    sprite: (id: number) => storeSprite(MAIN_STORE, id),
    setTabInterface(tab: number, interfaceId: number) {
      panels.tabInterfaceIds[tab] = interfaceId;
    },
  };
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

/** Made once, for both the panel and its strip; what may change is read when it is asked for. */
function tabState({ panels, screen, settings, ui }: TabsHost): TabStripState & TabAreaState {
  const { resized, canvasWidth, canvasHeight } = screen.layout;
  const tabInterface = (tab: number) => panels.tabInterfaceIds[tab] ?? -1;
  return {
    resized,
    canvasWidth,
    canvasHeight,
    get gameFrameRevision() {
      return settings.numbers.GAME_FRAME_REVISION;
    },
    get showTab() {
      return panels.showTab;
    },
    get tabId() {
      return panels.tabId;
    },
    get tabHover() {
      return panels.tabHover;
    },
    get invOverlayInterfaceId() {
      return ui.stack.invOverlayInterfaceId;
    },
    get tabInterfaceId() {
      return tabInterface(panels.tabId);
    },
    tabInterface,
  };
}
