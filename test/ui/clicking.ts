// A player in the game who runs menu rows, and what came of it.
import { newUiRootState } from "../../src/app/uiRoot";
import { Npc } from "../../src/entities/Npc";
import { Player } from "../../src/entities/Player";
import { OutboundWriter } from "../../src/protocol/OutboundWriter";
import { idlePicking } from "../../src/scene/frame/scenePicking";
import { newChatViewState } from "../../src/ui/chat/chatView";
import { newWidget, type Widget } from "../../src/ui/components/widget";
import { newAntiBotState } from "../../src/ui/menu/antiBot";
import { newInventoryLatch } from "../../src/ui/menu/inventoryActions";
import { Menu } from "../../src/ui/menu/menu";
import {
  type ActionOutcome,
  type DoActionContext,
  doAction,
  newRouterState,
} from "../../src/ui/pointer/doAction";
import { newClickCross } from "../../src/ui/state/clickCross";
import { newPanelState } from "../../src/ui/state/panels";
import { newInterfaceActionState, newSelection } from "../../src/ui/state/selection";
import { World } from "../../src/world/World";
import { mouseAt } from "./mouse";

/**
 * One menu row as doAction gets it. Numbers that are left out become 0 and a missing text becomes
 * empty, so a test names just what its opcode reads.
 */
export interface Row {
  readonly opcode: number;
  readonly param0?: number;
  readonly param1?: number;
  readonly id?: number;
  readonly text?: string;
}

export interface Clicking {
  readonly context: DoActionContext;
  readonly world: World;
  readonly ui: ReturnType<typeof newUiRootState>;
  /** The packets since the last look: each one's opcode and its body. */
  sent(): number[][];
  /** The messages since the last look. */
  said(): string[];
  /** The varps that were applied to the client, since the last look. */
  applied(): number[];
  run(row: Row): ActionOutcome;
  addWidget(id: number, fields?: Partial<Widget>): Widget;
}

/** The scene begins at 3200, 3200; the player has just clicked at 300, 200. */
export function newClicking(changes: Partial<DoActionContext> = {}): Clicking {
  // These three lists are filled by the callbacks of the context and emptied by sent, said and
  // applied, which share them through the closure.
  const packets: number[][] = [];
  const messages: string[] = [];
  const varps: number[] = [];
  const widgets = new Map<number, Widget>();
  // The same router goes into the UI state and into the context. With two of them, a change made
  // through one would not be seen through the other.
  const router = newRouterState();
  const ui = newUiRootState(router);
  const world = new World();
  const menu = new Menu();
  // Local tile 10 is therefore world tile 3210 on either axis.
  menu.baseX = 3200;
  menu.baseY = 3200;
  // The random source answers 0 each time, which makes the packets repeatable. Each packet is
  // copied to a plain array before it is kept, so tests can compare it with number lists. The
  // changes are spread last and thus replace any default; replacing out or pushMessage also cuts
  // off sent or said.
  const context: DoActionContext = {
    out: new OutboundWriter({ nextInt: () => 0 }, (packet) => packets.push([...packet])),
    ui,
    world,
    menu,
    router,
    selection: newSelection(),
    panels: newPanelState("fixed"),
    chatView: newChatViewState(),
    antiBot: newAntiBotState(),
    latch: newInventoryLatch(),
    spells: newInterfaceActionState(),
    xp: { showXp: false, showBonus: false, varnGains: [], legacyGains: [] },
    cross: newClickCross(),
    scene: idlePicking(),
    viewport: { x: 4, y: 4 },
    mouse: mouseAt(300, 200),
    // Unknown ids give null, and widgets appear here as soon as addWidget has stored them.
    widget: (id) => widgets.get(id) ?? null,
    handleConfigChange: (varp) => varps.push(varp),
    pushMessage: (text) => messages.push(text),
    setWidgetText: () => {},
    itemName: (id) => `item ${id}`,
    examineLoc: () => null,
    closeTopInterfaces: () => {},
    setPrayerTab: () => {},
    togglePrayerState: () => {},
    selectField: () => {},
    runOnOpHook: () => {},
    // The prompt is accepted by default; a test about a refused one has to pass its own
    // promptForInput.
    promptForInput: () => true,
    clickSettingToggle: () => false,
    faceNorth: () => {},
    openReportPage: () => {},
    dropdowns: { toggle: () => {}, select: () => true },
    capes: { clickToggle: () => {}, clickColourBox: () => {} },
    ...changes,
  };
  return {
    context,
    world,
    ui,
    // Splicing from 0 takes out all entries and leaves the same array in place for the callbacks.
    // A second call without new packets gives an empty list.
    sent: () => packets.splice(0),
    said: () => messages.splice(0),
    applied: () => varps.splice(0),
    run({ opcode, param0 = 0, param1 = 0, id = 0, text = "" }) {
      // The text must be in the menu before the action runs, because doAction is told only the
      // row's index, 0, and not the text itself.
      menu.actions[0] = text;
      return doAction(context, 0, param0, param1, opcode, id);
    },
    addWidget(id, fields) {
      // The given fields are laid over the defaults of a widget whose parent is -2. A later widget
      // with the same id takes its place in the map.
      const widget = Object.assign(newWidget(id, -2), fields);
      widgets.set(id, widget);
      return widget;
    },
  };
}

/**
 * Stores the NPC at its index and also lists that index, since the array alone may have gaps.
 * Adding twice at one index would list it twice.
 */
export function addNpc(world: World, index: number, fields: Partial<Npc> = {}): Npc {
  const npc = Object.assign(new Npc(), fields);
  world.npcs[index] = npc;
  world.npcIndices.push(index);
  return npc;
}

/**
 * Works as addNpc does, on the player array and its own index list.
 */
export function addPlayer(world: World, index: number, fields: Partial<Player> = {}): Player {
  const player = Object.assign(new Player(), fields);
  world.players[index] = player;
  world.playerIndices.push(index);
  return player;
}
