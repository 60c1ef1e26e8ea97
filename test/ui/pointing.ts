// A player with a pointer: what the tests of clicks, drags and menus change and look at.
import { OutboundWriter } from "../../src/protocol/OutboundWriter";
import type { Widget } from "../../src/ui/components/widget";
import type { DragReleaseContext } from "../../src/ui/pointer/dragRelease";
import { newMenuClickState } from "../../src/ui/pointer/menuClick";
import {
  type MenuBuilders,
  newRightClickState,
  processRightClick,
  type RightClickContext,
} from "../../src/ui/pointer/rightClick";
import { frameLayoutForMode } from "../../src/ui/state/frameLayout";
import { newPanelState } from "../../src/ui/state/panels";
import { hittingOf } from "./hitTesting";
import { mouseAt } from "./mouse";
import { notingFonts } from "./widgetDrawing";

type Mutable<T> = { -readonly [Key in keyof T]: T[Key] };

/** The canvas is the fixed layout's; `ran` are the rows that were run since the last look. */
export function pointingAt(widgets: readonly Widget[], builders: MenuBuilders = {}) {
  const { context: hitting, errors } = hittingOf(widgets);
  const ran: string[] = [];
  const packets: number[][] = [];
  const mouse = mouseAt(0, 0);
  const context: Mutable<RightClickContext & DragReleaseContext> = {
    ...hitting,
    mouse,
    builders,
    drag: newMenuClickState(),
    areas: newRightClickState(),
    layout: frameLayoutForMode("fixed", { width: 0, height: 0 }),
    panels: newPanelState("fixed"),
    fonts: notingFonts(),
    out: new OutboundWriter({ nextInt: () => 0 }, (packet) => packets.push([...packet])),
    runAction: (row) => ran.push(context.menu.actions[row]),
    rebuildMenu: () => processRightClick(context),
    minimap: {
      pointer: mouse,
      chrome: {
        get canvasWidth() {
          return context.layout.canvasWidth;
        },
      },
    },
  };
  context.menu.reset();
  /** Puts the pointer somewhere, with a button pressed there in this tick. */
  const press = (x: number, y: number, button = 0) => Object.assign(mouse, mouseAt(x, y, button));
  return {
    context,
    errors,
    mouse,
    press,
    takeRan: () => ran.splice(0),
    sent: () => packets.splice(0),
  };
}
