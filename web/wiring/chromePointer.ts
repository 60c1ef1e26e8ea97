// What the pointer does on the chrome in this page: the side tabs, the orbs and the
// buttons beside the minimap.
import { type MapAreaContext, rightClickMapArea } from "../../src/ui/minimap/frameMenu";
import {
  type MapHoverContext,
  minimapHovers,
  processMapAreaMouse,
} from "../../src/ui/minimap/mapHover";
import type { MenuBuilders } from "../../src/ui/pointer/rightClick";
import { processTabAreaClick, type TabClickContext } from "../../src/ui/tabs/tabClick";
import {
  insertMinimapOrbMenus,
  processTabAreaHovers,
  type TabHoverContext,
} from "../../src/ui/tabs/tabHover";
import type { Host } from "../host";
import { recordInput } from "../running";
import { MAP_MENU } from "./neverChanges";

/** What it can do, its own tab offers. */
const FAMILIAR = { options: [], opcodes: [], scrollName: "" };

/** The rows of its buttons. */
export function chromeMenuBuilders(host: Host) {
  const mapArea = mapAreaContext(host);
  const tabs = tabHoverContext(host);
  return {
    rightClickMapArea: () => rightClickMapArea(mapArea),
    processTabAreaHovers: () => processTabAreaHovers(tabs),
    insertMinimapOrbMenus: () => insertMinimapOrbMenus(mapArea),
  } satisfies MenuBuilders;
}

/** Lights up what is under the pointer beside the minimap. */
export function mapHovers(host: Host) {
  const context = mapAreaContext(host);
  return {
    minimapHovers: () => minimapHovers(context),
    mapAreaMouse: () => processMapAreaMouse(context),
  };
}

/** Opens the side tab that is pressed. */
export function tabClick({ input, panels, running, screen, settings, ui }: Host): () => void {
  const { layout } = screen;
  const context: TabClickContext = { layout, mouse: input.mouse.sampled, panels, settings, ui };
  return () => {
    const { showTab, tabId } = panels;
    processTabAreaClick(context);
    if (panels.showTab !== showTab || panels.tabId !== tabId) {
      recordInput(running, "tab", input.mouse.sampled);
    }
  };
}

const tabHoverContext = ({ input, menu, minimap, panels, screen }: Host): TabHoverContext => ({
  menu,
  panels,
  mouse: input.mouse.sampled,
  chrome: minimap.chrome,
  layout: screen.layout,
});

const mapAreaContext = ({
  actions,
  menu,
  minimap,
  panels,
  ui,
}: Host): MapAreaContext & MapHoverContext => ({
  menu,
  panels,
  ui,
  mouse: minimap.pointer,
  chrome: minimap.chrome,
  hover: minimap.hover,
  xp: actions.xp,
  ...MAP_MENU,
  get familiar() {
    return ui.message.hasFamiliar ? FAMILIAR : null;
  },
});
