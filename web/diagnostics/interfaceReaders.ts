// The interfaces: what is open, what single components hold, what scrolls, and the menu. Each answers from the
// game that is played when it is called.
import { uiScrollRecord } from "../../src/ui/components/uiScroll";
import { type Widget, WidgetType } from "../../src/ui/components/widget";
import { showsFullscreen } from "../../src/ui/hud/gameScreen";
import { OptionVarp } from "../../src/ui/settings/settingsActions";
import { openTabInterface } from "../../src/ui/state/panels";
import type { Games } from "../games";
import { listAt } from "../phone/gestures";
import { widgetLookup } from "../wiring/widgetLookup";

/** The varps of the prayer book of curses: 630 to 655, and two more. */
const CURSE_VARPS = [...Array.from({ length: 26 }, (_, i) => 630 + i), 658, 659];

/**
 * Most entries are functions that read the client when they are called. `collectionLog` and
 * `uiScroll` are plain values, taken when this function runs, so fresh ones need another call of
 * it.
 */
export function interfaceReaders(games: Games) {
  const widget = widgetLookup(games.page);
  // Makes a reader by component id out of a function that picks the fields. An id without a
  // component gives null, and the picking function never sees it.
  const read =
    <Result>(fields: (widget: Widget) => Result) =>
    (id: number): Result | null => {
      const found = widget(id);
      return found && fields(found);
    };
  return {
    uiRuntime: () => uiRuntime(games),
    clientOptions: () => clientOptions(games),
    prayerState: () => prayerState(games),
    spellHighlight() {
      const { actions, selection } = games.host;
      const { autocastId, spellId } = actions.spells;
      return { spellSelected: selection.spellSelected, spellId, autocastId };
    },
    widgetInv: read(({ inv, invStackSizes }) => {
      // The slots are copied, so a result keeps what it held when the game changes them later. A
      // component without slots gives its empty `inv` itself, and missing stack sizes stay missing
      // beside a filled one.
      return inv && { inv: [...inv], stacks: invStackSizes && [...invStackSizes] };
    }),
    widgetText: read(({ text }) => text),
    // Tells a missing component from one that is there but has nothing in the field asked for,
    // which the readers around it can both answer with null.
    widgetExists: (id: number) => widget(id) !== null,
    collectionLog: collectionLog(games),
    widgetNpc: read(({ npcDisplay, zoom, contentType, hide }) => {
      return { npcDisplay, zoom, contentType, hide };
    }),
    widgetScroll: read(({ scrollY, scrollHeight, height, width }) => {
      return { scrollY, scrollHeight, height, width };
    }),
    scrollables: () => scrollables(games),
    uiScroll: { ...uiScrollRecord },
    touchScrollResolve: (x: number, y: number) => touchScrollResolve(games, x, y),
    menuDump: () => menuDump(games),
  };
}

/**
 * The numbers and the id list are as they were at the call, the list being a copy. `varp` and
 * `showTab` are functions: `varp` looks into the settings each time it is called.
 */
function uiRuntime({ host }: Games) {
  const { boot, interaction, panels, ui } = host;
  const { stack } = ui;
  return {
    widgetCount: boot.assets.interfaces?.size ?? 0,
    currentTab: panels.tabId,
    currentTabRoot: openTabInterface(panels),
    tabInterfaceIds: [...panels.tabInterfaceIds],
    openInterface: stack.openInterfaceId,
    inventoryOverlay: stack.invOverlayInterfaceId,
    fullscreenInterface: stack.fullscreenInterfaceId,
    backDialogId: stack.backDialogId,
    walkableInterface: stack.walkableInterfaceId,
    inputDialogState: stack.inputDialogState,
    showTab: panels.showTab,
    hoveredInterface: interaction.areas.tabHoverInterface,
    // An index that has no value reads as 0, like a varp that was never set.
    varp: (index: number) => ui.settings[index] ?? 0,
  };
}

/** Each option is a varp. */
function clientOptions({ host }: Games) {
  // The settings are indexed by varp and handed out raw: unlike `varp` above, an option without a
  // value isn't turned into 0 here.
  const { session, settings, stack } = host.ui;
  return {
    shadowIndex: settings[OptionVarp.Brightness],
    leftClickOpensMenu: settings[OptionVarp.LeftClickOpensMenu],
    chatEffectsOff: settings[OptionVarp.ChatEffectsOff],
    splitPrivateChat: settings[OptionVarp.SplitPrivateChat],
    insertMode: settings[OptionVarp.InsertMode],
    running: session.running,
    welcomeScreenRaised: showsFullscreen({ stack, mapsReady: host.maps.ready }),
    dialogueSuppressed: stack.awaitingServer,
  };
}

/**
 * `curseVarps` follows the order of CURSE_VARPS, not the varp numbers: entry 3 is varp 633, entry
 * 25 is varp 655, and entries 26 and 27 are varps 658 and 659.
 */
function prayerState({ host }: Games) {
  const { prayerInterfaceType, quickCurses, settings } = host.ui;
  return {
    prayerInterfaceType,
    quickCurses: [...quickCurses],
    curseVarps: CURSE_VARPS.map((varp) => settings[varp]),
    toggleThrows: host.running.failedPrayers,
  };
}

/** The player has never seen an icon that failed: it is asked for again in each frame. */
function collectionLog({ host }: Games) {
  const { current, queue } = host.ui.collectionLog;
  return {
    queued: queue.length,
    current: current && {
      itemId: current.itemId,
      name: current.name,
      hasSprite: current.sprite !== null,
      spriteFailed: false,
    },
  };
}

/**
 * Only layers whose content is higher than they are count: one of height 200 with a content of 260
 * is listed, one with a content of exactly 200 is not. Before the interfaces are there, the list
 * is empty.
 */
function scrollables({ page }: Games) {
  const widgets = page.boot.assets.interfaces?.all() ?? [];
  return widgets
    .filter(({ height, scrollHeight, type }) => type === WidgetType.Layer && scrollHeight > height)
    .map(({ id, scrollY, scrollHeight, height }) => ({ id, scrollY, scrollHeight, height }));
}

/**
 * Asks the same search that the phone's gestures offer, so the answer names the list found at that
 * point; null means there is none.
 */
function touchScrollResolve({ host }: Games, x: number, y: number) {
  const target = listAt(host, x, y);
  if (!target) return null;
  const { mode, top, widget } = target;
  return { id: widget.id, top, mode, scrollY: widget.scrollY };
}

/** From the bottom of the box to its top. */
function menuDump({ host }: Games) {
  // The arrays can hold more than the `count` rows in use, so they are cut to it. `actions` and
  // `opcodes` run in parallel: the same index belongs to the same row.
  const { actions, count, height, opcodes, open, rowBase, rowHeight, width, x, y } = host.menu;
  const rows = actions
    .slice(0, count)
    .map((action, row) => ({ action: action, opcode: opcodes[row] }));
  return { open, count, x, y, width, height, rowHeight, rowBase, rows };
}
