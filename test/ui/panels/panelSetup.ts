// What the tests of the client's own panels have: made-up components, and all that a panel writes.
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import type { Sprite } from "../../../src/rendering/sprites/sprite";
import { allocateSlots, type Widget } from "../../../src/ui/components/widget";
import type { PanelStages } from "../../../src/ui/panels/panelStages";
import { type Fields, fontsOf, NotingFont, solid, widgetOf } from "../widgetDrawing";

/**
 * The panel doesn't stand at 0, 0, so a mix-up of its own places with those of the raster shows in
 * the tests.
 */
export const X = 10;
export const Y = 20;

interface Panel {
  render(
    raster: Raster2D,
    x: number,
    y: number,
    now: number,
    mouse: { x: number; y: number } | null,
    stages: PanelStages,
  ): void;
}

/** A container with one of each item. */
export function containerOf(id: number, items: readonly (number | null)[], amount = 1): Widget {
  const container = widgetOf(id);
  allocateSlots(container, items.length);
  // Slots hold the item's id plus one, and 0 is an empty slot: items 7 and null become 8 and 0.
  container.inv?.set(items.map((item) => (item === null ? 0 : item + 1)));
  container.invStackSizes?.fill(amount);
  return container;
}

export function panelSetup(panel: Panel, components: readonly Widget[]) {
  const widgets = new Map(components.map((component) => [component.id, component]));
  const font = new NotingFont();
  const raster = new Raster2D(600, 400);
  // Grows over all drawings; a test that counts requests empties it first.
  const asked: number[] = [];
  const icons = new Map<number, Sprite>();
  const stages: PanelStages = {
    fonts: fontsOf(() => font),
    widget: (id) => widgets.get(id) ?? null,
    storeSprite: () => null,
    itemIcon(id) {
      asked.push(id);
      return icons.get(id) ?? null;
    },
    // 404 is the item without a name.
    itemName: (id) => (id === 404 ? null : `Item ${id}`),
  };
  return {
    raster,
    asked,
    stages,
    addIcon: (id: number, colour: number) => icons.set(id, solid(32, 32, colour)),
    // A known component is changed in place, so a test that holds it sees the new fields; an
    // unknown id gets a new one.
    set: (id: number, fields: Fields) =>
      widgets.set(id, Object.assign(widgets.get(id) ?? widgetOf(id), fields)),
    /** Draws a frame with the pointer at a place of the panel; answers the texts written in it. */
    draw(now = 0, mouse: readonly [x: number, y: number] | null = null): string[] {
      // Lines of the frame before are dropped, so an empty answer means that the panel wrote
      // nothing this time.
      font.lines.length = 0;
      const at = mouse && { x: X + mouse[0], y: Y + mouse[1] };
      panel.render(raster, X, Y, now, at, stages);
      return font.lines.map(([text]) => text);
    },
    // The mask drops the top eight bits, so the result can be compared with a plain RGB colour.
    pixel: (x: number, y: number) => raster.pixels[(Y + y) * raster.width + X + x] & 0xffffff,
    // Finds the first line with exactly this text in the last frame, or undefined if it wasn't
    // written.
    colourOf: (text: string) => font.lines.find(([line]) => line === text)?.[3],
  };
}
