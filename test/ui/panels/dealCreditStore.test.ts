/*
 * Draws the store's panel over made-up components and checks both what it writes and what it does
 * to those components. A container holds the goods, and the text of one more component holds
 * numbers split by commas: the balance, the unclaimed credits and then a price for each slot. From
 * these the panel places the buttons, hides or names them, and colours its lines. It keeps what it
 * has painted between frames, so several tests draw more than once and compare.
 */
import { describe, expect, it, test } from "vitest";
import { DealCreditStore } from "../../../src/ui/panels/dealCreditStore";
import { layerOf, widgetOf } from "../widgetDrawing";
import { containerOf, panelSetup } from "./panelSetup";

const [ROOT, CANVAS, GOODS, BUY, STATE] = [167000, 167001, 167002, 167010, 167021];
const [GREEN, GREY, RED, YELLOW] = [0x00ff00, 0x9f9f9f, 0xff3030, 0xffff00];
const [ORANGE, WHITE] = [0xff981f, 0xffffff];

function setUp(items: readonly (number | null)[], state: string | null) {
  // The button of a slot has the id `BUY` + slot. The old tooltip shows whether the panel clears
  // or replaces it.
  const buttons = items.map((_, slot) => widgetOf(BUY + slot, { tooltip: "old" }));
  const goods = containerOf(GOODS, items);
  const children = [GOODS, CANVAS, ...buttons.map(({ id }) => id)];
  const root = layerOf(
    ROOT,
    children.map((id) => [id, 0, 0] as const),
  );
  const components = [root, goods, ...buttons, widgetOf(STATE, { text: state })];
  // Places are kept by the parent, so they are read from the root at the child's index. They start
  // at 0, 0 and are set by drawing.
  const place = (id: number) => {
    const at = children.indexOf(id);
    return [root.childX?.[at], root.childY?.[at]];
  };
  return { ...panelSetup(new DealCreditStore(), components), buttons, goods, place };
}

describe("the server's components", () => {
  // `last` is the corner of the last card inside the canvas, and `pitch` the distance between
  // rows. Up to four goods get tall cards. With five, the last is the second card of the second
  // row, and its button lies at 6 + 193 + 19 = 218 and 5 + 188 + 92 = 285.
  test.each([
    { count: 1, columns: 1, last: [193, 91], pitch: 194 },
    { count: 3, columns: 3, last: [315, 91], pitch: 194 },
    { count: 5, columns: 3, last: [193, 188], pitch: 119 },
    { count: 8, columns: 4, last: [376, 188], pitch: 119 },
  ])("lie on the cards of $count goods", ({ count, columns, last: [x, y], pitch }) => {
    const items = Array.from({ length: count }, (_, slot) => slot + 1);
    const { buttons, draw, goods, place } = setUp(items, `9,0${",5".repeat(count)}`);
    draw();
    const isTall = count <= 4;
    expect(place(buttons[count - 1].id)).toEqual([
      6 + x + (isTall ? 21 : 19),
      5 + y + (isTall ? 157 : 92),
    ]);
    expect(buttons.map(({ width, height }) => [width, height])).toEqual(
      items.map(() => (isTall ? [72, 22] : [76, 18])),
    );
    // The padding is what lies between icons 32 high, so a pitch of 119 means 87.
    expect([goods.width, goods.invSpritePadY + 32]).toEqual([columns, pitch]);
  });

  it("can be pressed only for what is on sale, and say what that is", () => {
    // The prices by slot are 100, 5, 0, -2 and 3, with none for the sixth. Slots 1 and 4 have a
    // price but no item, slot 3 a negative price and slot 5 no price, so slots 0 and 2 remain; a
    // price of 0 is still a sale.
    const { buttons, draw, place, set } = setUp([7, null, 404, 9, null, 5], "0,0,100,5,0,-2, +3 ");
    draw();
    const looks = () =>
      buttons.map(({ realHide, tooltip }) => (realHide ? tooltip === "" : tooltip));
    const [first, unnamed] = ["Buy <col=ff9040>Item 7", "Buy <col=ff9040>Item"];
    expect(looks()).toEqual([first, true, unnamed, true, true, true]);
    expect(place(GOODS)).toEqual([6 + 71 + 41, 5 + 69 + 19]);
    // Slots hold the item's id plus one, so 10 is item 9. The shorter array leaves the other slots
    // without goods.
    set(GOODS, { inv: Int32Array.of(10) });
    draw();
    expect(looks()).toEqual(["Buy <col=ff9040>Item 9", true, true, true, true, true]);
    set(STATE, { text: "" });
    draw();
    expect(looks().every((look) => look === true)).toBe(true);
  });
});

describe("the panel", () => {
  type Line = [text: string, colour: number];
  // 2500 pays for two at 1000, and 500 is 700 short of 1200. A negative balance is shown as 0, and
  // so is one too large for an int; a price that is missing or not whole means that the item isn't
  // for sale.
  test.each<[state: string, balance: string, ...lines: Line[]]>([
    ["2500,0,1000", "2,500", ["1,000 credits", YELLOW], ["You can afford 2", GREEN]],
    ["500,0,1200", "500", ["1,200 credits", RED], ["You need 700 more", GREY]],
    ["1,0,1", "1", ["1 credit", YELLOW], ["You can afford 1", GREEN]],
    ["-5,-1,0", "0", ["0 credits", YELLOW], ["Free", GREEN]],
    ["12", "12", ["Not for sale", GREY], ["Buy", GREY]],
    ["2147483648,x,4.5", "0", ["Not for sale", GREY], ["Buy", GREY]],
  ])("tells of %s", (state, balance, ...lines) => {
    const { colourOf, draw } = setUp([7], state);
    expect(draw()).toContain(balance);
    expect(lines.map(([text]) => [text, colourOf(text)])).toEqual(lines);
  });

  test.each([
    [1, "+1 unclaimed credit is waiting for you!"],
    [1500, "+1,500 unclaimed credits are waiting for..."],
  ])("tells of %i unclaimed credits in the room that there is", (unclaimed, text) => {
    expect(setUp([], `0,${unclaimed}`).draw()).toContain(text);
  });

  it("says that nothing is for sale", () => {
    const texts = setUp([null, null], "5,0").draw();
    expect(texts).toContain("The store has nothing for sale right now.");
    expect(texts.some((text) => text.startsWith("Left-click"))).toBe(false);
  });

  it("lights up the card and the button under the pointer, and no others", () => {
    const { colourOf, draw, pixel } = setUp([1, 2], "9,0,1,-1");
    const corners = () => [pixel(246 - 1, 100), pixel(368 - 1, 100)];
    draw(0);
    const atRest = corners();
    draw(0, [140, 100]);
    const lit = corners();
    expect([lit[0] === atRest[0], lit[1] === atRest[1]]).toEqual([false, true]);
    draw(0, [160, 255]);
    expect(colourOf("Buy")).toBe(WHITE);
    // The second item has the price -1, so its button doesn't light up, and the first card looks
    // as it did at rest.
    draw(0, [280, 255]);
    expect([colourOf("Buy"), corners()[0]]).toEqual([ORANGE, atRest[0]]);
  });

  it("writes nothing anew and asks for no icon while nothing has changed", () => {
    const { addIcon, asked, draw, pixel } = setUp([1, 2], "9,0,1,1");
    expect(draw(0)).toContain("Item 1");
    // Emptied in place, because `panelSetup` keeps writing to this same array.
    asked.length = 0;
    expect([draw(20), asked]).toEqual([[], []]);
    // An icon may still arrive.
    addIcon(1, 0x123456);
    // By 200 ms the panel has asked again and found the icon, so it paints without any change to
    // the components.
    draw(200);
    expect([pixel(132 + 57, 91 + 50), asked.length]).toEqual([0x123456, 3]);
  });

  it("is painted again after it has failed", () => {
    const { draw, stages } = setUp([1], "9,0,1");
    const { itemName } = stages;
    stages.itemName = () => {
      throw new Error("no such item");
    };
    // Nothing in the components changes after this, so the next drawing succeeds only if the
    // failed one wasn't taken for finished.
    expect(() => draw()).toThrow("no such item");
    stages.itemName = itemName;
    expect(draw()).toContain("Item 1");
  });
});
