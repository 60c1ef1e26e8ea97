/*
 * Draws item grids and checks where icons, amounts and backgrounds land, along with the helpers
 * for dragging, faint items and slot positions. The draw helper puts one grid into a layer and
 * paints icons as blocks coloured by item id, so a pixel or the extent of a colour identifies an
 * item. Texts come from the noting font. Two tests bound the work instead: which icons are asked
 * for, and how long a huge grid takes.
 */
import { describe, expect, it } from "vitest";
import { slotX, slotY } from "../../../src/ui/components/itemGrid";
import { magicSentinelOpacity } from "../../../src/ui/drawing/inventoryWidget";
import { drawInterface } from "../../../src/ui/drawing/widgetDraw";
import type { WidgetDrawContext } from "../../../src/ui/drawing/widgetDrawContext";
import { dragOffset } from "../../../src/ui/drawing/widgetPointer";
import { newMenuClickState } from "../../../src/ui/pointer/menuClick";
import { drawingOf, type Fields, layerOf, solid, widgetOf } from "../widgetDrawing";

/** A grid two slots wide at (10, 10); the icon of an item is a block of its id. */
function draw(items: [id: number, amount: number][], fields: Fields = {}, inputs = {}) {
  const grid = widgetOf(
    2,
    {
      type: 2,
      width: 2,
      height: 2,
      inv: Int32Array.from(items, ([id]) => id + 1),
      invStackSizes: Int32Array.from(items, ([, amount]) => amount),
      ...fields,
    },
    fields.parentID,
  );
  const drawing = drawingOf([layerOf(1, [[2, 10, 10]]), grid], {
    // A canvas width of 33 marks a stackable item, so from id 200 on an amount of 1 is written as
    // well.
    itemIcon: (id: number) => ({ ...solid(20, 20, id), canvasWidth: id >= 200 ? 33 : 32 }),
    ...inputs,
  });
  drawInterface(drawing.context.widget(1), drawing.context, 0, 0);
  return drawing;
}

describe("item grids", () => {
  it("write the amounts of stacks", () => {
    const { font } = draw([
      [100, 1],
      [200, 1],
      [100, 250_000],
      [100, 10_000_000],
    ]);
    // Amounts are also drawn in colour 0, as a shadow; only the visible copies are compared.
    const colours = font.lines.filter(([, , , colour]) => colour !== 0);
    expect(colours).toEqual([
      ["1", 42, 19, 0xffff00],
      ["250K", 10, 51, 0xffffff],
      ["10M", 42, 51, 0x00ff80],
    ]);
  });

  it("show what lies behind empty slots", () => {
    const background = { kind: "store", store: 1, id: 77 } as const;
    const { extent } = draw([[100, 1]], { sprites: [background, null, background] });
    // Slot 0 is filled and hides its background. Slot 2 lies beyond the single inventory entry and
    // still shows one, in the second row at 10 + 32.
    expect(extent(77)).toEqual([10, 42, 14, 46]);
  });

  it("lift a dragged item off its slot, but not its amount", () => {
    const dragging: Partial<WidgetDrawContext> = {
      draggingSlot: (_, slot) => slot === 0,
      dragOffset: () => ({ x: 30, y: 6 }),
    };
    const { extent, font } = draw([[200, 5]], {}, dragging);
    // The dragged icon is drawn at half strength, so 200 becomes 100, and it is moved by (30, 6)
    // from (10, 10).
    expect(extent(100)).toEqual([40, 16, 60, 36]);
    expect(font.lines.at(-1)).toEqual(["5", 10, 19, 0xffff00]);
  });

  it("lift it once the press was long and has moved", () => {
    const drag = { ...newMenuClickState(), dragStartX: 50, dragStartY: 50 };
    const moved = (dragCycles: number, x: number, y: number) =>
      dragOffset({ ...drag, dragCycles }, { x, y });
    // Four cycles are too short for a drag. From five on the axes are judged apart: a move of 4
    // counts as 0, while 9 and -5 are kept.
    expect(moved(4, 90, 90)).toEqual({ x: 0, y: 0 });
    expect(moved(5, 54, 59)).toEqual({ x: 0, y: 9 });
    expect(moved(5, 45, 46)).toEqual({ x: -5, y: 0 });
  });

  it("draw marked amounts faint and without a number", () => {
    expect([148_400, 148_601].map((id) => magicSentinelOpacity(id, 69_696_969))).toEqual([
      70,
      null,
    ]);
    const { font, pixel } = draw([[200, 1_438_888]], { parentID: 91_101 });
    // An opacity of 40 out of 256 over black turns 200 into 31.
    expect([pixel(15, 15), font.lines]).toEqual([Math.trunc((200 * 40) / 256), []]);
  });

  it("ask for no icon outside the clip", () => {
    const asked: number[] = [];
    const slots = Array.from({ length: 800 }, (_, i): [number, number] => [i, 1]);
    // The lookup returns undefined, so nothing is drawn. Rows start at 10, 42 and 74, and the next
    // one, at 106, is below the raster, which leaves three rows of 8 slots; ids equal slot numbers
    // here.
    draw(slots, { width: 8, height: 100 }, { itemIcon: (id: number) => void asked.push(id) });
    expect(Math.max(...asked)).toBeLessThan(3 * 8);
  });

  it("cost no more for slots that can't hold anything", () => {
    const start = performance.now();
    draw([[100, 1]], { width: 65_535, height: 65_535 });
    // Going through them all takes some seconds.
    expect(performance.now() - start).toBeLessThan(500);
  });

  it("centre what some small grids hold", () => {
    const place = (...items: number[]) => {
      const grid = widgetOf(21_377, { width: 2, height: 2, inv: Int32Array.from(items) });
      return items.flatMap((item, slot) => (item ? [[slotX(grid, slot), slotY(grid, slot)]] : []));
    };
    // A single item is centred both ways. Of three, the first two keep their usual places and the
    // third is centred in its row.
    expect(place(5, 0, 0, 0)).toEqual([[17, 17]]);
    expect(place(5, 5, 5, 0)).toEqual([
      [0, 0],
      [32, 0],
      [17, 32],
    ]);
  });

  it("list names with their amounts", () => {
    const { font } = draw(
      [
        [1, 1],
        [2, 1000],
        [3, 1],
      ],
      { type: 7, font: 1, disabledColor: 5 },
      { item: (id: number) => (id === 3 ? null : { name: `item ${id}`, stackable: id === 2 }) },
    );
    // Columns lie 115 apart, the amount is added for the stackable item alone, and the item
    // without a definition leaves no line.
    expect(font.lines).toEqual([
      ["item 1", 10, 10, 5],
      ["item 2 x <col=65535>1K <col=ffffff>(1,000)", 125, 10, 5],
    ]);
  });
});
