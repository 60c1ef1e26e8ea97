/*
 * Runs the rewards shop's populate script over a small in-memory set of components and checks what
 * the player gets to see. `shopFor` builds the set for one player level, fills it once and hands
 * back functions that read the live result. The script leaves its pieces in the component's `cc`
 * list, five to a row, so a test reaches a row by multiplying its number by five. Hooks are called
 * directly, with no pointer or menu between.
 */
import { expect, test } from "vitest";
import type { Widget } from "../../../src/ui/components/widget";
import { randRewardsPopulate } from "../../../src/ui/scripts/rewardsShop";
import { widgetOf } from "../widgetDrawing";
import { scriptsOf } from "./scripting";

const IDS = [79833, 79834, 79840, 79841, 79852, 79853, 79854, 79856, 79857, 79858, 79859, 79867];
const RED = 0xff0000;

function shopFor(level: number) {
  const components = [...IDS, 79868, 79869].map((id) => widgetOf(id, { width: 300, height: 200 }));
  const { created, runtime, widget } = scriptsOf(components, level);
  const get = (id: number) => widget(id) ?? widgetOf(id);
  const [cells, bar] = [get(79834), get(79869)];
  randRewardsPopulate(runtime, widget);
  const event = (component: Widget) => ({ component, mouseX: 0, mouseY: 0 });
  return {
    // An empty slot becomes a blank widget instead of being dropped, since the tests find pieces
    // by their position.
    cells: () => created(cells).map((piece) => piece ?? widgetOf(0)),
    open: () => randRewardsPopulate(runtime, widget),
    ids: () => [...(cells.cc ?? []), ...(bar.cc ?? [])].sort(),
    choose(row: number) {
      const highlight = created(cells)[5 * row];
      if (highlight) highlight.onOpHook?.(event(highlight));
      return { price: get(79852), requirement: get(79858), name: get(79867).text };
    },
    get,
    event,
  };
}

test("the shop shows what it sells, and marks what the player can't have yet", () => {
  const { cells, event, get } = shopFor(45);
  const pieces = cells();
  // Forty-two rows of five pieces each.
  expect(pieces).toHaveLength(210);
  expect(get(79833)).toMatchObject({ scrollWidth: 300, scrollHeight: 603 });
  const marked = Array.from({ length: 42 }, (_, row) => row).filter(
    (row) => pieces[5 * row].colour === RED,
  );
  // At level 45 the red rows are 8 and 16 to 40, so the marks don't follow the order of the list;
  // row 41, the last, stays unmarked.
  expect(marked).toEqual([8, ...Array.from({ length: 25 }, (_, i) => 16 + i)]);

  // Row 7 is the third of the second line.
  const [highlight, back, , price, item] = pieces.slice(35, 40);
  expect(highlight).toMatchObject({ aspectX: 120, aspectY: 66, actions: ["Item 18339"] });
  expect(price).toMatchObject({ aspectX: 138, aspectY: 107, text: "40K", font: 0 });
  expect(item).toMatchObject({ aspectX: 133, aspectY: 76, objectId: 18339, objectCount: -1 });
  // The highlight starts hidden. The hooks sit on the piece behind it, which shows it on entry and
  // hides it again on leaving.
  const seen = [highlight.realHide];
  back.onMouseOverHook?.(event(back));
  seen.push(highlight.realHide);
  back.onMouseLeaveHook?.(event(back));
  expect([...seen, highlight.realHide]).toEqual([true, false, true]);
});

test("a choice shows its price, or the level that it needs", () => {
  const { choose } = shopFor(25);
  expect(choose(2)).toMatchObject({
    name: "Item 18338",
    price: { realHide: false, text: "20000" },
    requirement: { realHide: true },
  });
  expect(choose(40)).toMatchObject({
    price: { realHide: true },
    requirement: { realHide: false, text: "Delving 90 required" },
  });
  expect(shopFor(0).choose(41)).toMatchObject({ price: { realHide: false, text: "1 : 10xp" } });
});

test("the shop opens again with the components that it had", () => {
  const { ids, open } = shopFor(1);
  const first = ids();
  open();
  expect(ids()).toEqual(first);
});
