/*
 * Sends the messages of a spin, draws the strip at chosen times after the start and finds the tile
 * under the marker by the amount written on it. A row is announced with its length and winner,
 * filled by messages that carry tiles from a given index, and started by "go". The start is
 * stamped with the page's fixed clock, so `draw` adds the elapsed time to `NOW`. Damaged messages
 * must keep a row from starting.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { message } from "../../../sample/server/packets/chat";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import { renderKeshSpinner } from "../../../src/ui/panels/keshSpinnerDraw";
import { NOW, uiPage } from "../packets/uiPage";
import { notingFonts, solid } from "../widgetDrawing";

const COUNT = 12;
const GEM = 0x00ff00;

let page: ReturnType<typeof uiPage>;

beforeEach(() => {
  page = uiPage();
});

const say = (text: string) => page.receive(message(text));

/** Every item has its own amount, so that the strip's texts tell the tiles apart. */
const tiles = (from: number, to: number) =>
  Array.from({ length: to - from }, (_, i) => `##${from + i},${100 + from + i},1436`).join("");

/**
 * The tiles come in two parts, and the second runs three past the announced 12, which must not
 * spoil the row.
 */
function announce(winner: number): void {
  say(`keshspin##begin##${COUNT}##${winner}`);
  say(`keshspin##tiles##0${tiles(0, 5)}`);
  say(`keshspin##tiles##5${tiles(5, COUNT + 3)}`);
}

/** The amounts on the tiles with their places, and what is written below the strip. */
function draw(elapsed: number) {
  // The strip is 456 wide, so its middle is 228, and a tile counts as 58 wide. An amount written
  // at 190 belongs to a tile from 177 up to 235, which is under the marker.
  const raster = new Raster2D(456, 140);
  const fonts = notingFonts();
  renderKeshSpinner(raster, page.ui.kesh, 0, 0, NOW + elapsed, {
    fonts,
    storeSprite: (id) => (id === 1436 ? solid(52, 79, GEM) : null),
    itemIcon: () => null,
    itemName: (id) => (id === 9 ? "Whip" : null),
  });
  return {
    // The amount stands 13 pixels right of its tile's corner, the marker in the middle of the strip.
    underMarker: fonts.small.lines.find(([, x]) => x - 13 <= 228 && x - 13 + 58 > 228)?.[0],
    below: [...fonts.regular.lines, ...fonts.bold.lines].map(([text]) => text),
    prizeColour: fonts.bold.lines[0]?.[3],
  };
}

describe("a spin", () => {
  it.each([
    { winner: 9, starts: "104", prize: "Whip x109" },
    { winner: 2, starts: "102", prize: "Reward x102" },
    { winner: 11, starts: "104", prize: "Reward x111" },
  ])("to tile $winner stops there, however late it is drawn", ({ winner, starts, prize }) => {
    announce(winner);
    expect(draw(0).below).toEqual([]);
    say("keshspin##go");
    expect(draw(0)).toMatchObject({ underMarker: starts, below: ["Spinning..."] });
    const landed = { underMarker: `${100 + winner}`, below: ["You received:", prize] };
    expect(draw(6000)).toMatchObject({ ...landed, prizeColour: GEM });
    // A day later the strip still stands on the winner.
    expect(draw(86_400_000)).toMatchObject(landed);
  });

  it("slows down", () => {
    announce(11);
    say("keshspin##go");
    // Half the time takes it over 82 of 100 parts of the way from tile 4 to tile 11.
    expect(draw(3000).underMarker).toBe("110");
  });
});

describe("damaged messages", () => {
  it.each([
    "keshspin##tiles##0##",
    "keshspin##tiles##x##1,2,1436",
    "keshspin##tiles##3##1,2",
    "keshspin##tiles##3##1,2147483648,1436",
    "keshspin##begin##7##0",
    "keshspin##begin##129##0",
    "keshspin##begin##12##12",
    "keshspin##begin##12",
  ])("%s: the row doesn't go", (text) => {
    // A good row is announced first, so it is the damaged message that spoils it. A winner has to
    // be below the count, which is why 12 of 12 is refused.
    announce(9);
    say(text);
    say("keshspin##go");
    expect(page.ui.kesh).toMatchObject({ incoming: null, spin: null });
  });

  it("a row with a gap leaves what is shown", () => {
    announce(9);
    say("keshspin##go");
    const { spin } = page.ui.kesh;
    say("keshspin##go");
    say("keshspin##tiles##0##1,2,1436");
    say("keshspin##stop");
    // The same object is expected: a second "go", tiles without a new "begin" and an unknown word
    // neither restart nor replace the spin.
    expect(page.ui.kesh.spin).toBe(spin);
    say("keshspin##begin##8##0");
    // Tile 0 of the eight is left out, so this row can't start.
    say(`keshspin##tiles##1${tiles(1, 8)}`);
    say("keshspin##go");
    expect(page.ui.kesh.spin).toBeNull();
  });
});
