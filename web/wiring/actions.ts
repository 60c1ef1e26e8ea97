// What the rows of the menu do in this page.
import { promptFriendsButton } from "../../src/ui/chat/friendsTab";
import { selectField } from "../../src/ui/components/fieldSelection";
import { type AntiBotState, newAntiBotState } from "../../src/ui/menu/antiBot";
import { type InventoryLatch, newInventoryLatch } from "../../src/ui/menu/inventoryActions";
import { WALK_HERE_OPCODE } from "../../src/ui/menu/sceneAction";
import type { XpDisplay } from "../../src/ui/minimap/frameActions";
import { setWidgetText } from "../../src/ui/packets/interfaceText";
import { designButton, sendDesign } from "../../src/ui/player/characterDesign";
import {
  type DoActionContext,
  newRouterState,
  processMenuActions,
  type RouterState,
} from "../../src/ui/pointer/doAction";
import { clickSettingToggle } from "../../src/ui/settings/clientSettings";
import { clearTopInterfaces, setTabInterface } from "../../src/ui/state/interfaceStack";
import { PRAYER_TAB } from "../../src/ui/state/panels";
import { type InterfaceActionState, newInterfaceActionState } from "../../src/ui/state/selection";
import { type Host, requireClient } from "../host";
import { recordInput } from "../running";
import { capeActions } from "./capes";
import { chatLines } from "./chatLines";
import { reportPage } from "./chatPointer";
import { applyOption } from "./clientOptions";
import { dropdownActions } from "./dropdowns";
import { interfaceHooks } from "./interfaceHooks";
import { clickPrayer } from "./prayers";
import { scriptReporter } from "./scripts";
import { examineLoc } from "./worldLookup";

/** What the actions keep from one to the next. */
export interface ActionState {
  readonly router: RouterState;
  readonly antiBot: AntiBotState;
  readonly latch: InventoryLatch;
  readonly spells: InterfaceActionState;
  readonly xp: XpDisplay;
  /** The editions of the locs that the menu has offered: an id may stand for another loc in each. */
  readonly locDataTypes: Map<number, number>;
}

/**
 * The map and the XP record are new objects at each call, so two games don't share what their
 * menus have gathered.
 */
export const newActionState = (): ActionState => ({
  router: newRouterState(),
  antiBot: newAntiBotState(),
  latch: newInventoryLatch(),
  spells: newInterfaceActionState(),
  xp: { showXp: false, showBonus: false, varnGains: [], legacyGains: [] },
  locDataTypes: new Map(),
});

/**
 * Records a click for the page's running figures. A row without an entry in the menu still counts
 * as an action, with opcode -1 and no text.
 */
function noteAction({ input, menu, running }: Host, row: number): void {
  const opcode = menu.opcodes[row] ?? -1;
  running.menuActions++;
  running.lastMenuOpcode = opcode;
  running.lastMenuAction = menu.actions[row] ?? null;
  // Only the walk opcode counts as a request to the world. Every other row is recorded as a widget
  // click, even one that acts on something in the scene.
  const target = opcode === WALK_HERE_OPCODE ? "world-request" : "widget";
  recordInput(running, target, input.mouse.sampled);
}

/** Made once for each game. */
export function menuActions(host: Host): (row: number) => void {
  const { actions, chatView, clickCross, input, menu, panels, screen, selection, ui, world } = host;
  const context: DoActionContext = {
    ...operations(host),
    ...actions,
    ui,
    world,
    menu,
    selection,
    panels,
    chatView,
    mouse: input.mouse.sampled,
    touched: screen.layout.mobile,
    cross: clickCross,
    scene: host.worldDraw.picking,
    viewport: screen.layout.viewport,
    // A getter, because this context is built once while the game's client is set only when a
    // login attaches its session. Reading the stream at each use finds the client of that moment.
    get out() {
      return requireClient(host).out;
    },
  };
  return (row) => {
    // Comes first because it reads the row's opcode and text out of the menu, which the action
    // itself may change. The click is also on record if the action throws.
    noteAction(host, row);
    processMenuActions(context, row);
  };
}

/** Null for a component that has nothing to do with the character's design. */
const clickDesign = ({ definitions, game, ui }: Host, contentType: number): boolean | null =>
  designButton(ui.design, contentType, definitions.identityKit, (text) => {
    // Without a connection the finished design is dropped here and not queued, while the button's
    // own result still goes back to the caller.
    if (game.client?.connected) sendDesign(game.client.out, text);
  });

/**
 * Builds the operations that need this page's host, with one set of hooks shared among them. They
 * ask for the client inside the callbacks, at the moment of the click. The "satisfies" at the end
 * gives the callbacks their parameter types and keeps the exact shape, so the spread in
 * menuActions is checked for what is still lacking.
 */
const operations = (host: Host) => {
  const { camera, definitions, panels, saveSettings, settings, ui } = host;
  const hooks = interfaceHooks(host);
  const reportScript = scriptReporter(host);
  const { widget } = hooks;
  const texts = { ui, panels, widget };
  return {
    widget,
    pushMessage: chatLines(host),
    setWidgetText: (text, componentId) => setWidgetText(texts, text, componentId),
    // An item without a definition gives null, not an empty name.
    itemName: (id) => definitions.itemDefinition(id)?.name ?? null,
    examineLoc: (id) => examineLoc(host, id),

    handleConfigChange: (varp) => applyOption(host, varp),
    togglePrayerState: (button) => clickPrayer(host, requireClient(host).out, button),
    selectField: (field) => selectField(ui.fieldSearches, field, ui.stack.openInterfaceId),
    closeTopInterfaces: () => clearTopInterfaces(ui.stack, hooks, requireClient(host).out),
    setPrayerTab(id) {
      setTabInterface(panels.tabInterfaceIds, hooks, PRAYER_TAB, id);
      ui.stack.tabAreaAltered = true;
    },
    runOnOpHook(component) {
      // The server hears of the choice all the same.
      try {
        // A component without a hook is passed over. The hook is given 0, 0 as the mouse position,
        // wherever the pointer really is.
        component.onOpHook?.({ component, mouseX: 0, mouseY: 0 });
      } catch (error) {
        reportScript(component, error);
      }
    },
    // Only null passes the click on to the friends list. A design button that answers false has
    // still handled it, since "??" lets false through as a result.
    promptForInput: ({ contentType }) =>
      clickDesign(host, contentType) ?? promptFriendsButton(ui, contentType),

    clickSettingToggle: (componentId) =>
      clickSettingToggle(componentId, settings.flags, { save: saveSettings }),
    dropdowns: dropdownActions(host),
    capes: capeActions(host),
    // Pitch and both velocities are kept, so a camera that is still turning carries on from yaw 0
    // at the next tick.
    faceNorth() {
      camera.angles = { ...camera.angles, yaw: 0 };
    },
    openReportPage: reportPage(host),
  } satisfies Partial<DoActionContext>;
};
