// What the pointer's part of the input pass works on in this page. Made once: what changes is read when
// it is asked for.

import { buildFriendsListMenu } from "../../src/ui/chat/friendsTab";
import type { DragReleaseContext } from "../../src/ui/pointer/dragRelease";
import type { ClickOptions } from "../../src/ui/pointer/menuClick";
import {
  type MenuBuilders,
  processRightClick,
  type RightClickContext,
} from "../../src/ui/pointer/rightClick";
import { OptionVarp } from "../../src/ui/settings/settingsActions";
import { panelVisibility } from "../../src/ui/state/frameLayout";
import { type Host, requireClient, requireFont } from "../host";
import { runMenuAction } from "./actions";
import { widgetLookup } from "./widgetLookup";

/** The client's own code of the key. */
const SHIFT = 81;
/** No setting of the player's reaches these yet. */
const ITEM_SETTINGS = { viewStats: false, compareItems: false, shiftClickDrop: false };

export type PointerContext = RightClickContext & DragReleaseContext;

export function pointerContext(host: Host, builders: MenuBuilders): PointerContext {
  const { boot, definitions, input, menu, panels, reportFrameError, screen } = host;
  const { scripts, selection, ui } = host;
  const { layout } = screen;
  const context: PointerContext = {
    ...host.interaction,
    menu,
    builders,
    selection,
    layout,
    viewport: layout.viewport,
    stack: ui.stack,
    hooks: scripts.hooks,
    mouse: input.mouse.sampled,
    wheel: input.wheel.state,
    scroll: input.scrollDrag,
    options: clickOptions(host),
    itemSettings: ITEM_SETTINGS,

    widget: widgetLookup(host),
    item: definitions.itemDefinition,
    varp: (index) => ui.settings[index] ?? 0,
    isDynamicButton: ({ id }) => boot.assets.interfaces?.dynamicButton(id) != null,
    familiarScrollName: () => "",
    friendsListMenu: (widget) =>
      buildFriendsListMenu(widget, ui.social, (text, opcode) =>
        menu.addForComponent(text, opcode, widget.id),
      ),
    runAction: (row) => runMenuAction(host, row),
    rebuildMenu: () => processRightClick(context),
    report: ({ id }, error) => reportFrameError(`component ${id} can't answer the pointer`, error),

    get out() {
      return requireClient(host).out;
    },
    get boldFont() {
      return requireFont(host, "newBoldFont");
    },
    get myRights() {
      return ui.session.rights;
    },
    get shiftDown() {
      return input.keys.pressedKeys[SHIFT] === 1;
    },
    get showChat() {
      // A phone has no room for both.
      const hasRoom = !layout.mobile || ui.stack.openInterfaceId === -1;
      return hasRoom && panelVisibility(layout.resized, panels).showChat;
    },
    get showTab() {
      return panelVisibility(layout.resized, panels).showTab;
    },
    get tabInterface() {
      return panels.tabInterfaceIds[panels.tabId] ?? -1;
    },
  };
  return context;
}

const clickOptions = ({ ui }: Host): ClickOptions => ({
  get leftClickOpensMenu() {
    return ui.settings[OptionVarp.LeftClickOpensMenu] === 1;
  },
  get insertMode() {
    return ui.settings[OptionVarp.InsertMode] === 1;
  },
});
