/*
 * Looks up a square's replacement file, passing over entries that aren't live, and gives null when
 * no entry applies.
 */
import { expect, it } from "vitest";
import { regionPatch } from "../../src/map/regionPatches";

it("finds the file in force for a square", () => {
  const patches = [
    { region: 7, live: false, hex: "00" },
    { region: 7, live: true, hex: "00ff1a" },
  ];
  expect(regionPatch(7, patches)).toEqual(Uint8Array.of(0, 255, 26));
  expect([regionPatch(8, patches), regionPatch(7)]).toEqual([null, null]);
});
