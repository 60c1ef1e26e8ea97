// What the pointer's part of the input pass works on in this page. Made once: what changes is read when
// it is asked for.

import { buildFriendsListMenu } from "../../src/ui/chat/friendsTab";
import type { DragReleaseContext } from "../../src/ui/pointer/dragRelease";
import {
  type MenuBuilders,
  processRightClick,
  type RightClickContext,
} from "../../src/ui/pointer/rightClick";
import { type Host, requireClient } from "../host";
import { mobileRegions } from "../phone/regions";
import { menuActions } from "./actions";
import { ITEM_MENU } from "./neverChanges";
import { townhallClick } from "./townhallBoard";
import { widgetLookup } from "./widgetLookup";

/** The client's own code of the key. */
const SHIFT = 81;

/**
 * A single object serves both the building of the menu and the release of a drag.
 */
export type PointerContext = RightClickContext & DragReleaseContext;

export function pointerContext(host: Host, builders: MenuBuilders): PointerContext {
  const { boot, definitions, input, menu, minimap, panels, phone, reportFrameError, screen } = host;
  const { scripts, selection, ui } = host;
  const { layout } = screen;
  // Named before it is returned because rebuildMenu hands this same object on. The interaction's
  // fields are spread first, so a name repeated below takes precedence.
  const context: PointerContext = {
    ...host.interaction,
    menu,
    builders,
    selection,
    layout,
    minimap,
    ...(phone && { mobile: mobileRegions(input.mouse.sampled, phone) }),
    panels,
    viewport: layout.viewport,
    ui,
    hooks: scripts.hooks,
    mouse: input.mouse.sampled,
    wheel: input.wheel.state,
    scroll: input.scrollDrag,
    itemSettings: ITEM_MENU,

    widget: widgetLookup(host),
    item: definitions.itemDefinition,
    // The loose comparison treats undefined, from interfaces not yet loaded, like null: not a
    // dynamic button.
    isDynamicButton: ({ id }) => boot.assets.interfaces?.dynamicButton(id) != null,
    clickTownhall: townhallClick(host),
    familiarScrollName: () => "",
    friendsListMenu: (widget) =>
      buildFriendsListMenu(widget, ui.social, (text, opcode) =>
        menu.addForComponent(text, opcode, widget.id),
      ),
    runAction: menuActions(host),
    // Refers to the finished context, which works because it runs later; called while the object
    // is still being built, it would throw.
    rebuildMenu: () => processRightClick(context),
    report: ({ id }, error) => reportFrameError(`component ${id} can't answer the pointer`, error),

    // Asked for at each access, so the context can be made before there is a client. Copying the
    // context by spread would resolve it at once.
    get out() {
      return requireClient(host).out;
    },
    fonts: host.fonts,
    // Read from the key table at each access; only the value 1 counts as held.
    get shiftDown() {
      return input.keys.pressedKeys[SHIFT] === 1;
    },
  };
  return context;
}
