/*
 * Checks the menu's row store and the box that shows it. A row is one index across parallel
 * columns, row 0 being the Cancel that reset puts there; the tests fill, partition or swap rows
 * and read the columns back. The box tests size the menu from a click, draw it and hit-test it,
 * with higher indices nearer the top.
 */
import { beforeEach, describe, expect, test } from "vitest";
import { CANCEL_OPCODE, MENU_CAPACITY, Menu, replaceOptions } from "../../../src/ui/menu/menu";
import { clickedRow, determineMenuSize, drawMenu, MenuSkin } from "../../../src/ui/menu/menuBox";
import { ADVANCE, drawingOf, NotingFont } from "../widgetDrawing";

let menu: Menu;
beforeEach(() => {
  menu = new Menu();
  menu.reset();
});

describe("the rows", () => {
  test.each([
    ["real actions above the rest, in their order", [1107, 516, 1226, 20], [1107, 1226, 516, 20]],
    ["nothing past an opcode of 1000", [500, 1000, 1500], [500, 1000, 1500]],
  ])("the partition moves %s", (_, opcodes, sorted) => {
    // Drops the Cancel row left by reset, so that the columns hold just the listed opcodes.
    // Opcodes above 1000 go to the low indices, but in the second case 1500 can't get past 1000,
    // so 500 stays first.
    menu.count = 0;
    for (const opcode of opcodes) menu.add(`${opcode}`, opcode, opcode, opcode, opcode);
    menu.partition();
    for (const column of [menu.opcodes, menu.arguments1, menu.arguments2, menu.identifiers]) {
      expect([...column.slice(0, menu.count)]).toEqual(sorted);
    }
    expect(menu.actions.slice(0, menu.count)).toEqual(sorted.map(String));
  });

  test("two rows change places with all that they hold", () => {
    menu.add("Take", 1, 3, 9, 7);
    menu.add("Rest", 2, 4, 8, 6);
    menu.swap(1, 2);
    expect(menu.actions.slice(0, 3)).toEqual(["Cancel", "Rest", "Take"]);
    const columns = [menu.opcodes, menu.arguments1, menu.arguments2, menu.identifiers];
    expect(columns.map((column) => [column[1], column[2]])).toEqual([
      [2, 1],
      [4, 3],
      [8, 9],
      [6, 7],
    ]);
  });

  // reset lowers the count but leaves the columns as they were, so a short add on row 1 still
  // shows the 3, 9 and 7 of the row before it.
  test("a row keeps what its writer leaves out", () => {
    menu.add("Take", 1, 3, 9, 7);
    menu.reset();
    menu.add("Rest", 1048);
    expect([menu.arguments1[1], menu.arguments2[1], menu.identifiers[1]]).toEqual([3, 9, 7]);
    expect([menu.actions[0], menu.opcodes[0]]).toEqual(["Cancel", CANCEL_OPCODE]);
  });

  test("an open or a full menu takes no row of the world", () => {
    menu.open = true;
    menu.insert("Take", 1, 0, 0, 0);
    expect(menu.count).toBe(1);
    menu.open = false;
    // Cancel already fills one place, so the last of these inserts finds the menu full and is
    // dropped.
    for (let i = 0; i < MENU_CAPACITY; i++) menu.insert("Take", 1, 0, 0, 0);
    expect(menu.count).toBe(MENU_CAPACITY);
  });

  test("other rows are told nothing of those whose place they take", () => {
    menu.add("Split private chat", 169, 3, 19114, 7);
    // Unlike a short add, replaceOptions has to clear the other columns, or the new row would
    // carry 3, 19114 and 7.
    replaceOptions(menu, [["Switch tab", 999]]);
    const { arguments1, arguments2, identifiers } = menu;
    expect([arguments1[1], arguments2[1], identifiers[1]]).toEqual([0, 0, 0]);
  });
});

describe("the box", () => {
  const font = new NotingFont();
  const TITLE_WIDTH = "Choose option".length * ADVANCE;
  // Closes the menu first, so a result of false means that this click didn't open it.
  const open = (x: number, y: number) => {
    menu.open = false;
    determineMenuSize(menu, font, x, y, 765, 503);
    return menu.open && [menu.x, menu.y, menu.width, menu.height];
  };

  test("it hangs from the click, inside the canvas", () => {
    const width = TITLE_WIDTH + 8;
    expect(open(300, 100)).toEqual([300 - width / 2, 100, width, 37]);
    // Near the corner the box is pushed back until its right edge is at 761 of 765. A click at 0
    // on either axis, or at x 765, opens nothing.
    expect(open(755, 500)).toEqual([761 - width, 497 - 36, width, 37]);
    expect([open(0, 9), open(9, 0), open(765, 9)]).toEqual([false, false, false]);
    // Centred on 300, so wide a row would start left of the canvas; x is held at 0 instead.
    menu.add("x".repeat(200), 1);
    expect(open(300, 100)).toMatchObject({ 0: 0, 1: 100 });
  });

  test("its rows are taller on a phone", () => {
    menu = new Menu(true);
    menu.reset();
    expect(open(300, 100)).toMatchObject({ 2: TITLE_WIDTH + 13, 3: 47 });
  });

  test.each([MenuSkin.Ornate, MenuSkin.Flat])("skin %i shows the top row first", (skin) => {
    menu.add("Take", 1);
    determineMenuSize(menu, font, 50, 10, 100, 100);
    const { font: drawn, raster } = drawingOf([]);
    // Rows are 15 high: Take reaches down to top + 2 and Cancel covers top + 3 to top + 17, which
    // is why a click at top + 18 hits nothing.
    const [x, top] = [menu.x, menu.y + 31];
    drawMenu(raster, drawn, menu, x + 10, top + 2, skin);
    expect(drawn.lines.map(([text, , baseline]) => [text, baseline])).toEqual([
      ["Choose Option", menu.y + 14],
      ["Cancel", top + 16],
      ["Take", top + 1],
    ]);
    expect(menu.highlightedRow).toBe(1);
    // The row below begins at once, and the last one stays lit. Clicks begin right of the frame.
    drawMenu(raster, drawn, menu, x - 3, top + 3, skin);
    drawMenu(raster, drawn, menu, x - 4, top, skin);
    expect(menu.highlightedRow).toBe(0);
    const rows = [
      [x + 1, top],
      [x, top],
      [x + 1, top + 15],
      [x + 1, top + 18],
    ].map(([clickX, clickY]) => clickedRow(menu, clickX, clickY));
    expect(rows).toEqual([1, -1, 0, -1]);
  });
});
