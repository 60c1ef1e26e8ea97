// What the tests of the pointer hit with: a context whose fields they change, and the menu as texts.
import { newUiRootState } from "../../src/app/uiRoot";
import { newScrollDrag } from "../../src/ui/components/scrollInput";
import type { Widget } from "../../src/ui/components/widget";
import { newInventoryHover } from "../../src/ui/menu/inventoryProcess";
import { Menu } from "../../src/ui/menu/menu";
import { type InterfaceHitContext, newHoverState } from "../../src/ui/pointer/interfaceHitTest";
import { Cs2Hooks } from "../../src/ui/scripts/Cs2Hooks";
import { newSelection } from "../../src/ui/state/selection";
import { mouseAt } from "./mouse";

/** Items that exist, by id. */
const ITEMS = new Map([
  [1, { name: "Bread", actions: ["Eat", null, null, null, "Drop"] }],
  [2, { name: "Sword", actions: [null, "Wield", null, null, null] }],
  [3, { name: "Log", actions: [null, null, null, null, "Drop"] }],
]);

export function hittingOf(widgets: readonly Widget[]) {
  const store = new Map(widgets.map((widget) => [widget.id, widget]));
  const errors: string[] = [];
  const ui = newUiRootState();
  const context = {
    widget: (id: number) => store.get(id) ?? null,
    item: (id: number) => ITEMS.get(id) ?? null,
    menu: new Menu(),
    hooks: new Cs2Hooks(),
    mouse: mouseAt(0, 0),
    wheel: { rotation: 0 },
    hover: newHoverState(),
    scroll: newScrollDrag(),
    selection: newSelection(),
    ui,
    inventoryHover: newInventoryHover(),
    itemSettings: {
      viewStats: false,
      compareItems: false,
      shiftClickDrop: false as boolean,
      localGameServer: false as boolean,
    },
    shiftDown: false as boolean,
    viewport: { width: 512, height: 334 },
    isDynamicButton: () => false,
    familiarScrollName: () => "",
    report: ({ id }: Widget, error: unknown) => errors.push(`${id}: ${error}`),
  } satisfies InterfaceHitContext;
  return { context, errors, ui };
}

/** The rows from the bottom of the box to its top, "Cancel" left out. */
export const rowsOf = ({ actions, count }: Menu): string[] => actions.slice(1, count);
