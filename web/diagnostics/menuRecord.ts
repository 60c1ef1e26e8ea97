// The menu as its box shows it, and what lets the world into it.
import type { Host } from "../host";

/**
 * The last of the `count` rows is the top one, so `rows` and `rowOpcodes` are reversed to read
 * from top to bottom: with three rows they give indices 2, 1, 0. Both are copied before, as
 * `reverse` works in place and would turn the menu's own order round. Without rows `top` is -1,
 * hence the checks of `count`.
 */
export function menuRecord({ input, interaction, menu, ui }: Host) {
  const { count, height, open, rowBase, rowHeight, width, x, y } = menu;
  const { drag, inventoryHover } = interaction;
  const top = count - 1;
  return {
    open,
    x,
    y,
    width,
    height,
    rowBase,
    rowHeight,
    count,
    top: count > 0 ? menu.actions[top] : null,
    topOpcode: count > 0 ? menu.opcodes[top] : -1,
    rows: menu.actions.slice(0, count).reverse(),
    rowOpcodes: [...menu.opcodes.subarray(0, count)].reverse(),
    box: { x, y, width, height },
    gates: {
      openInterfaceId: ui.stack.openInterfaceId,
      fullscreenInterfaceId: ui.stack.fullscreenInterfaceId,
      activeInterfaceType: drag.activeInterfaceType,
      mouseX: input.mouse.sampled.x,
      mouseY: input.mouse.sampled.y,
    },
    topArgs: count > 0 ? { slot: menu.arguments1[top], widget: menu.arguments2[top] } : null,
    drag: {
      activeInterfaceType: drag.activeInterfaceType,
      widgetId: drag.dragWidgetId,
      slot: drag.dragSlot,
      moved: drag.dragMoved,
      cycles: drag.dragCycles,
      hoverSlot: inventoryHover.slot,
      hoverComponentId: inventoryHover.componentId,
    },
  };
}
