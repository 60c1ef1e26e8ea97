// The dropdowns of this page's interfaces: what they show, and what a choice does.
import { drawFog } from "../../src/rendering/triangles/fog";
import { type DropdownPictures, drawDropdown } from "../../src/ui/drawing/dropdownDraw";
import type { WidgetPainter } from "../../src/ui/drawing/widgetDrawContext";
import { sendButtonOpPair, sendIfButtonOp } from "../../src/ui/menu/buttonActions";
import type { DoActionContext } from "../../src/ui/pointer/doAction";
import {
  captionOf,
  type DropdownContext,
  selectDropdownOption,
  toggleDropdown,
} from "../../src/ui/settings/dropdown";
import { keyBindLabel } from "../../src/ui/settings/keyBinds";
import { type Host, requireClient } from "../host";
import { MAIN_STORE } from "../storeSprites";
import { widgetLookup } from "./widgetLookup";

/**
 * Ties the dropdowns to this page's host in two halves: a painter that draws them and actions that
 * toggle one or select an option. Both work on the same settings object and ask the interface
 * stack for the open interface when they need it, so neither has to be made again when another
 * interface opens.
 */
export function dropdownPainter({
  settings,
  storeSprite,
  ui,
}: Pick<Host, "settings" | "storeSprite" | "ui">): WidgetPainter {
  const pictures: DropdownPictures = {
    arrow: (id) => storeSprite(MAIN_STORE, id),
    openInterfaceId: () => ui.stack.openInterfaceId,
    caption: (dropDown) => captionOf(dropDown, settings),
    keyBinding: (componentId) => keyBindLabel(settings, componentId),
  };
  return (widget, context, x, y) => drawDropdown(widget, context, pictures, x, y);
}

export function dropdownActions(host: Host): NonNullable<DoActionContext["dropdowns"]> {
  const { saveSettings, screen, settings, ui, worldDraw } = host;
  const widget = widgetLookup(host);
  const context: DropdownContext = {
    settings,
    saveSettings,
    widget,
    openInterfaceId: () => ui.stack.openInterfaceId,
    // The client is fetched for each message, so these actions can be wired before there is one
    // and outlast a change of client.
    sendButtonOp: (id) => sendIfButtonOp({ out: requireClient(host).out, widget }, id),
    sendButtonOpPair: (first, second) => sendButtonOpPair(requireClient(host).out, first, second),
    resized: () => screen.layout.resized,
    // Pixels and depths are taken from one raster at the time of the call, since the fog needs the
    // depth that belongs to each pixel; buffers held from wiring could be out of date.
    drawFog(colour, near, far) {
      const { raster } = worldDraw.render;
      drawFog(raster.target.pixels, raster.depthBuffer, colour, near, far);
    },
  };
  return {
    toggle: (parentId, childId) => toggleDropdown(context, parentId, childId),
    select: (parentId, childId, option) => selectDropdownOption(context, parentId, childId, option),
  };
}
