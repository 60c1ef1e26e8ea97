/*
 * Plays the screen at a floor's end tick by tick and checks the tally, the party's rows and the
 * button that skips. `floorEndOf` opens a screen with made-up variables, `play` runs its ticks,
 * and the tests compare texts, places and the clock in 1186. The screen fades in over the first
 * 128 ticks and the tally begins in the last of them, so a test of the tally must play at least
 * that long.
 */
import { expect, test } from "vitest";
import { showName, showStatus, showTitle } from "../../../src/ui/scripts/bindings/cs2Simulation";
import { c } from "../../../src/ui/scripts/floorEnd/components";
import { PARTY } from "../../../src/ui/scripts/floorEnd/party";
import { floorEndOf } from "./floorTally";

type Screen = ReturnType<typeof floorEndOf>;

const OPEN_SLOT = 1184;
const CLOCK = 1186;
const READY = 1192;
const ROWS = [265, 266, 276, 286, 296];

function play({ tick }: Screen, ticks: number): void {
  for (let i = 0; i < ticks; i++) tick();
}

const textsOf = ({ components }: Screen) => components.map(({ text }) => text);

test("a tally that is skipped says what it would have come to", () => {
  const varcs = { 1188: 1 };
  const [played, skipped] = [floorEndOf(varcs), floorEndOf(varcs)];
  play(played, 128);
  expect([played.state.getInt(CLOCK), played.components[17].realHide]).toEqual([1, false]);
  // 1700 ticks are more than the clock's 1672, so the tally has come to its end.
  play(played, 1700);
  skipped.skip();
  expect(textsOf(skipped)).toEqual(textsOf(played));
  // The total of 10000 comes down to 5191 through bonuses and factors; 5191 ten-thousandths of
  // 109560 are 56872, and a tenth of that, rounded, is 5687.
  expect(skipped.components[39].text).toBe("5687%");
  // Nothing plays after it.
  play(skipped, 200);
  expect(textsOf(skipped)).toEqual(textsOf(played));
  expect([played, skipped].map(({ state }) => state.getInt(CLOCK))).toEqual([1672, 1672]);
});

test("the tally waits for the server, the party's rows don't", () => {
  const screen = floorEndOf({ [READY]: 0 });
  play(screen, 300);
  expect([screen.state.getInt(CLOCK), screen.components[17].realHide]).toEqual([0, true]);
  expect(screen.components[ROWS[4]].aspectY).toBe(204);
});

// With none open a row takes 48 and a gap of 2, so they lie 50 apart; with the first of five open,
// it takes 105 and the others 18. The last row reaches to 255 less the gap, less 1: 255 - 204 - 5
// - 1 = 45.
test.each([
  ["even while none is open", 0, [1, 1, 1, 1, 1], [4, 54, 104, 154, 204], [45, 45, 45, 45, 45]],
  ["low beside the open one", 1, [1, 1, 1, 1, 1], [4, 111, 131, 151, 171], [105, 18, 18, 18, 81]],
  ["without room for those who aren't there", 0, [0, 0, 1, 0, 1], [4, 54], [45, 195]],
])("the party's rows lie %s", (_, open, members, places, heights) => {
  const screen = floorEndOf();
  screen.state.setInt(OPEN_SLOT, open);
  for (const [slot, is] of members.entries()) screen.state.setInt(1198 + slot, is);
  play(screen, 200);
  const rows = ROWS.map((row) => screen.components[row]).filter(({ realHide }) => !realHide);
  expect(rows.map(({ aspectY }) => aspectY)).toEqual(places);
  expect(rows.map(({ height }) => height)).toEqual(heights);
});

test("the line above a member's row comes back with the next party", () => {
  const screen = floorEndOf({ 1199: 0 });
  const line = screen.components[316];
  play(screen, 1);
  expect(line.realHide).toBe(true);
  screen.state.setInt(1199, 1);
  play(screen, 1);
  expect(line.realHide).toBe(false);
});

test("names, titles and how members stand follow the server", () => {
  const { components, runtime, state, widget } = floorEndOf({ 1198: 0, 1199: 1 });
  state.setString(310, "Nobody");
  state.setString(311, null);
  state.setInt(1214, 2);
  state.setInt(1398, 1);
  components[324].colour = 5;
  components[325].colour = 5;
  state.setInt(1399, 3);
  for (const slot of PARTY.slice(0, 3)) {
    showName(runtime, state, widget, slot);
    showTitle(runtime, state, widget, slot, 5);
    showStatus(runtime, state, widget, slot);
  }
  // The first slot is empty, so its name isn't written, whereas the null name of somebody who is
  // there stays null.
  expect([components[309].text, components[267].text]).toEqual(["", null]);
  expect(components[273]).toMatchObject({ text: "Leecher", colour: 0xa00000 });
  // State 1 turns the mark green; 3 leaves its colour.
  expect([components[324].colour, components[325].colour]).toEqual([0x00ff00, 5]);
});

test("a script says which component is missing", () => {
  const { widget } = floorEndOf();
  expect(() => c(widget, 332)).toThrow("interface 933 has no component 332");
  expect(() => c(() => null, 2)).toThrow("component 76004 is not in the cache");
});
