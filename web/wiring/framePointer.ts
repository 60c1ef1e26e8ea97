// What the pointer does on the frame around the game's view in this page: the side tabs, the orbs and the
// buttons beside the minimap.
import { MouseButton } from "../../src/input/MouseState";
import { delvingHasStarted } from "../../src/ui/hud/delving";
import { type MapAreaContext, rightClickMapArea } from "../../src/ui/minimap/frameMenu";
import {
  type MapHoverContext,
  minimapHovers,
  processMapAreaMouse,
} from "../../src/ui/minimap/mapHover";
import type { MenuBuilders } from "../../src/ui/pointer/rightClick";
import { processTabAreaClick, type TabClickContext } from "../../src/ui/tabs/tabClick";
import { processTabAreaHovers, type TabHoverContext } from "../../src/ui/tabs/tabHover";
import type { Host } from "../host";
import { clusterRevision } from "./clusterRevision";

const PRAYER_TAB = 5;

/** The rows of the frame's buttons. */
export function frameMenuBuilders(host: Host) {
  const mapArea = mapAreaContext(host);
  const tabs = tabHoverContext(host);
  return {
    rightClickMapArea: () => rightClickMapArea(mapArea),
    processTabAreaHovers: () => processTabAreaHovers(tabs),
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
export function tabClick({ input, panels, screen, settings, ui }: Host): () => void {
  const mouse = input.mouse.sampled;
  const context: TabClickContext = {
    layout: screen.layout,
    panels,
    // A phone has no room to leave the panel open.
    closeTabs: screen.layout.mobile,
    get frameRevision() {
      return settings.numbers.GAME_FRAME_REVISION;
    },
    get fullscreenInterfaceId() {
      return ui.stack.fullscreenInterfaceId;
    },
    get press() {
      return mouse.clickMode3 === MouseButton.Left ? { x: mouse.clickX, y: mouse.clickY } : null;
    },
  };
  return () => processTabAreaClick(context);
}

const tabHoverContext = ({ input, menu, panels, screen, settings }: Host): TabHoverContext => ({
  menu,
  panels,
  mouse: input.mouse.sampled,
  layout: screen.layout,
  get frameRevision() {
    return settings.numbers.GAME_FRAME_REVISION;
  },
});

function mapAreaContext(host: Host): MapAreaContext & MapHoverContext {
  const { actions, input, menu, minimap, panels, screen, ui } = host;
  const { canvasWidth, resized } = screen.layout;
  const mouse = input.mouse.sampled;
  return {
    menu,
    state: minimap.hover,
    canvasWidth,
    resized,
    mobileCluster: false,
    xpCounterVarn: false,
    // Nothing tells what a familiar can do, and rows without a text help nobody.
    hasFamiliar: false,
    familiarOptions: [],
    familiarOpcodes: [],
    activeFamiliarScrollName: "",
    get frameRevision() {
      return clusterRevision(host);
    },
    get mouseX() {
      return mouse.x;
    },
    get mouseY() {
      return mouse.y;
    },
    get fullscreenInterfaceID() {
      return ui.stack.fullscreenInterfaceId;
    },
    get inDelving() {
      return delvingHasStarted(ui.delving);
    },
    get prayerInterfaceType() {
      return ui.prayerInterfaceType;
    },
    get prayerTabInterface() {
      return panels.tabInterfaceIds[PRAYER_TAB];
    },
    get quickPrayersActive() {
      return ui.message.quickPrsActive;
    },
    get running() {
      return ui.session.running;
    },
    get showXp() {
      return actions.xp.showXp;
    },
  };
}
