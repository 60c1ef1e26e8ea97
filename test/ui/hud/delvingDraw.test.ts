// What a party sees of its dungeon: the overlay in the corner, and the map.
import { beforeEach, describe, expect, it } from "vitest";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import type { Sprite } from "../../../src/rendering/sprites/sprite";
import { type DelvingState, newDelvingState } from "../../../src/ui/hud/delving";
import { drawDelvingMap } from "../../../src/ui/hud/delvingMap";
import { type DelvingDrawContext, drawDelvingOverlay } from "../../../src/ui/hud/delvingOverlay";
import { fontsOf, NotingFont, solid } from "../widgetDrawing";

const ROOM_SIZE = 32;
const KEY_COLOUR = 0xff0000;

let state: DelvingState;
let asked: number[];

beforeEach(() => {
  state = newDelvingState();
  // A time of -1 means that the dungeon hasn't begun and keeps the overlay empty, so the other
  // tests need a start.
  state.startTime = 1;
  state.dungSize = 2;
  // The order of the sprite ids asked for is what several tests check. Draws within one test add
  // to the same list.
  asked = [];
});

/** Each sprite is a square of the colour of its id. */
function draw(
  what: (context: DelvingDrawContext) => void,
  pointer: readonly [x: number, y: number] = [0, 0],
  { menuOpen = false, sprites = true } = {},
) {
  const font = new NotingFont();
  const raster = new Raster2D(512, 334);
  // What an icon's canvas says is not its size.
  const keyIcon: Sprite = { ...solid(32, 32, KEY_COLOUR), canvasWidth: 33, canvasHeight: 1 };
  what({
    raster,
    fonts: fontsOf(() => font),
    menu: { open: menuOpen },
    mouse: { x: pointer[0], y: pointer[1] },
    viewportWidth: 512,
    sprite(id) {
      asked.push(id);
      // Without sprites nothing but the key icons and the raster's own fills leaves colour, so
      // single pixels can be probed for the icons.
      return sprites ? solid(ROOM_SIZE, ROOM_SIZE, 0xff000000 | id) : null;
    },
    keyIcon: () => keyIcon,
    itemName: (id) => `Key ${id}`,
  });
  // The mask takes off the alpha, so a pixel compares directly with a plain colour.
  const pixel = (x: number, y: number) => raster.pixels[y * raster.width + x] & 0xffffff;
  return { texts: font.lines.map(([text]) => text), lines: font.lines, pixel };
}

describe("the overlay", () => {
  const overlay = (context: DelvingDrawContext) => drawDelvingOverlay(state, context);

  it("shows nothing before the start", () => {
    state.startTime = -1;
    expect(draw(overlay).texts).toEqual([]);
  });

  it("counts deaths, and says that there are no keys", () => {
    state.deaths = 3;
    expect(draw(overlay).texts).toEqual(["Deaths: 3", "Current keys:", "None!"]);
    expect(asked).toEqual([2866]);
  });

  it("fills whole icons into rows of five", () => {
    state.keys.push(1, 2, 3, 4, 5, 6);
    const { pixel } = draw(overlay, undefined, { sprites: false });
    // The first icon reaches from (8, 62) to at least (25, 77), much smaller than its 32 pixels.
    // Columns lie 22 apart, which puts the fifth at 8 + 4 * 22 = 96.
    expect([pixel(8, 62), pixel(25, 77), pixel(26, 62), pixel(96, 62)]).toEqual([
      KEY_COLOUR,
      KEY_COLOUR,
      0,
      KEY_COLOUR,
    ]);
    // The sixth key opens a second row 20 pixels lower, and the place beside it stays empty.
    expect([pixel(8, 82), pixel(30, 82)]).toEqual([KEY_COLOUR, 0]);
  });

  it.each([
    ["on the first key's last column", 26, false, ["Key 1"]],
    ["between two keys", 28, false, []],
    ["with the menu open", 26, true, []],
  ])("names the key under the pointer: %s", (_, x, menuOpen, named) => {
    state.keys.push(1, 2);
    const { texts } = draw(overlay, [x, 70], { menuOpen });
    // The first two texts are the deaths and the heading, so a name can only come after them.
    expect(texts.slice(2)).toEqual(named);
  });

  it("shows the bar's ground while there is one", () => {
    const background = 0x123456;
    const corners = () => {
      const { pixel } = draw((context) => {
        context.raster.clear(background);
        overlay(context);
      });
      return [pixel(154, 10), pixel(155, 10), pixel(352, 31), pixel(352, 32)];
    };
    expect(corners()).toEqual([background, background, background, background]);
    // A bar at 0 percent exists and gets its black ground; it isn't the same as having no bar.
    state.barPercentage = 0;
    expect(corners()).toEqual([background, 0, 0, background]);
  });
});

describe("the map", () => {
  const map = (context: DelvingDrawContext) => drawDelvingMap(state, context, 10, 20);
  const PLAIN = 0;
  const BOSS = 2;

  // Row 0 is at the bottom of the map: in the large dungeon it begins at 7 * 32 = 224. The small
  // one starts 2 rooms further in from the left and 2 higher, which centres it.
  it.each([
    ["small", 0, 64, 160],
    ["medium", 1, 64, 224],
    ["large", 2, 0, 224],
  ])("places the first room of a %s dungeon", (_, dungSize, x, y) => {
    state.dungSize = dungSize;
    state.rooms[0][0] = { type: PLAIN, doors: 1, crit: false };
    const { pixel } = draw(map);
    // These pixels lie just left of the room and just above it; the next two are its first and
    // last, 31 further on.
    expect([pixel(9 + x, 20 + y), pixel(10 + x, 19 + y)]).toEqual([0, 0]);
    expect(pixel(10 + x, 20 + y)).not.toBe(0);
    expect(pixel(41 + x, 51 + y)).not.toBe(0);
  });

  it("shows rooms with what they are, and stubs behind their doors", () => {
    state.rooms[3][3] = { type: PLAIN, doors: 15, crit: false };
    state.rooms[3][4] = { type: BOSS, doors: 5, crit: true };
    draw(map);
    // The first room has four doors but asks for three stubs, because the room behind the fourth
    // is known. The missing one, 2787, comes last, for the second room's door that leads away from
    // the first.
    expect(asked).toEqual([2803, 2789, 2790, 2788, 2823, 2833, 2787]);
  });

  it("doors at the map's edge lead nowhere", () => {
    state.rooms[0][0] = { type: PLAIN, doors: 3, crit: false };
    state.rooms[7][7] = { type: PLAIN, doors: 12, crit: false };
    draw(map);
    // One picture for each room and no stubs: doors 1 and 2 leave the map at its low corner, 4 and
    // 8 at its high one.
    expect(asked).toEqual([2795, 2797]);
  });

  it("names the last member under the pointer", () => {
    // All three are in room (0, 0), so their markers crowd together and can overlap.
    const join = (displayName: string, index: number) =>
      state.players.set(displayName, { displayName, index, x: 0, y: 0 });
    join("Ann", 0);
    join("Bob", 2);
    join("Cy", 7);
    // Bob's marker begins 13 pixels above the map's lower edge, at (23, 231).
    expect(draw(map, [24, 240]).texts).toEqual(["Bob"]);
    // Four pixels further left the pointer is off Bob's marker, which starts at 23, and Ann's is
    // found.
    expect(draw(map, [20, 240]).texts).toEqual(["Ann"]);
    expect(draw(map, [24, 240], { menuOpen: true }).texts).toEqual([]);
    // The marker's picture follows the member's index: 2825 + 0 for Ann and 2825 + 2 for Bob.
    expect(asked.slice(0, 2)).toEqual([2825, 2827]);
  });
});
