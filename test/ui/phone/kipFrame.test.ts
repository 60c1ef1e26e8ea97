/*
 * Computes the phone's frame for several canvas sizes and compares the boxes of named components
 * with fixed numbers. The optional third value of a canvas asks for one column of tabs instead of
 * two.
 */
import { expect, test } from "vitest";
import { KIP } from "../../../src/ui/phone/generated/kipGameframe";
import { computeKipFrame, kipRect } from "../../../src/ui/phone/kipFrame";

type Box = readonly [x: number, y: number, width: number, height: number];
type Component = keyof typeof KIP;

/**
 * The parts hang together at their edges: the tabs end at 947 + 85 = 1032, which is also the
 * frame's right edge, 6 + 1026. The side container ends at 743 + 204 = 947, where the tabs begin.
 * With one column the tabs are 27 narrower, so their left edge and the container both move 27 to
 * the right.
 */
const SHORT: Partial<Record<Component, Box>> = {
  SAFEZONE: [6, 3, 1026, 474],
  GAMEFRAME: [6, 3, 1026, 474],
  MAP_CONTAINER: [798, 3, 234, 207],
  MAP_MINIMAP: [815, 3, 211, 166],
  MINIMAP: [868, 11, 152, 152],
  COM_33: [849, 8, 35, 35],
  COM_36: [844, 3, 182, 166],
  WIFI: [989, 2, 24, 24],
  BATTERY: [1009, 13, 24, 24],
  CHAT_CONTAINER: [6, 3, 519, 165],
  SIDE_RIGHT_TABS: [947, 193, 85, 280],
  STONE21: [950, 196, 40, 40],
  STONE27: [950, 430, 40, 40],
  STONE14: [989, 196, 40, 40],
  STONE20: [989, 430, 40, 40],
  SIDE_CONTAINER: [743, 198, 204, 275],
  SIDE_PANELS: [750, 205, 190, 261],
};

test.each<[string, [number, number, boolean?], Partial<Record<Component, Box>>]>([
  ["a phone", [1038, 480], SHORT],
  [
    "a phone with one column of tabs",
    [1038, 480, true],
    {
      SIDE_RIGHT_TABS: [974, 193, 58, 280],
      STONE21: [977, 196, 40, 40],
      STONE14: [989, 196, 40, 40],
      SIDE_CONTAINER: [770, 198, 204, 275],
      SIDE_PANELS: [777, 205, 190, 261],
    },
  ],
  [
    "a small phone",
    [640, 360],
    {
      GAMEFRAME: [3, 2, 633, 355],
      SIDE_RIGHT_TABS: [551, 73, 85, 280],
      SIDE_CONTAINER: [347, 78, 204, 275],
    },
  ],
  [
    "a tall box",
    [1200, 900],
    { SIDE_RIGHT_TABS: [1108, 396, 85, 280], SIDE_CONTAINER: [904, 399, 204, 275] },
  ],
  [
    "a tall box with one column of tabs",
    [1200, 900, true],
    { SIDE_RIGHT_TABS: [1135, 396, 58, 280], SIDE_CONTAINER: [931, 399, 204, 275] },
  ],
])("the chrome of %s", (_, box, places) => {
  const frame = computeKipFrame(...box);
  const found = Object.keys(places).map((name) => {
    const { height, width, x, y } = kipRect(frame, KIP[name as Component]);
    // Each box is put in the order x, y, width, height to match the tables.
    return [name, [x, y, width, height]];
  });
  expect(Object.fromEntries(found)).toEqual(places);
});

test("a component that the chrome doesn't have is an error", () => {
  const frame = computeKipFrame(1038, 480);
  // A width below zero is passed on as it is, so code that draws such a component has to expect
  // it.
  expect(kipRect(frame, KIP.COM_86).width).toBe(-6);
  expect(() => kipRect(frame, 135)).toThrow(new RangeError("no KIP component 135"));
});
