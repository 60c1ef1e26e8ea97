// The sample world's screen at a floor's end, played by the client's scripts and by the plain ones.
import { expect, test } from "vitest";
import { floorEndId } from "../../../sample/content/interfaces/delving/components";
import { FLOOR_END, SKIP } from "../../../sample/content/interfaces/delving/floorEnd";
import type { Widget } from "../../../src/ui/components/widget";
import { PLAYED, PlainFloorEnd } from "./plainFloorEnd";
import { sampleInterfaces } from "./sampleInterfaces";

const NUMBERS = Array.from({ length: 332 }, (_, number) => number);
/** The screen fades in, then the clock runs to its end; some more, for what must not go on. */
const TICKS = 128 + 1672 + 10;
const CLOCK = 1186;
/**
 * A row's place in this list is its slot less 1, as the clicks below count slots from 1.
 */
const ROWS = [265, 266, 276, 286, 296];

/** Lists of options are made anew. */
const isSame = (one: unknown, other: unknown): boolean =>
  Array.isArray(one) && Array.isArray(other) && String(one) === String(other);

const ALL = [1, 1, 1, 1, 1];
/**
 * Numbers the server sends, by variable; the cases below change a few of them.
 */
const FULL = {
  1187: 12,
  1188: 3,
  1191: 42,
  1192: 1,
  1195: 7450,
  1196: 1,
  1236: 260,
  1237: 48_217,
  1238: 61_350,
  1239: 109_564,
  1319: 30,
  1320: 4,
  1321: 1500,
};

/** Clicks by their ticks: on the row of a member, or on the button that skips the rest. */
type Clicks = Readonly<Record<number, number | "skip">>;

// The cases vary what the scripts branch on: 1188 picks the tier, 1321 at 0 means no penalty and a
// quicker phase, and floor 60 is above the most of 30. Tier 9 and code 66 aren't in the tables and
// add nothing, and a member's state of 2 counts as nobody.
test.each<[string, Readonly<Record<number, number>>, readonly number[], Clicks, boolean]>([
  ["a large floor with a full party", FULL, ALL, { 300: 2, 500: 4, 650: 4 }, false],
  ["two on a floor of middle size", { ...FULL, 1188: 2, 1191: 22, 1321: 0 }, [1, 1], {}, true],
  ["one alone who did badly", { ...FULL, 1188: 1, 1191: 11, 1187: 60 }, [1], { 40: 1 }, false],
  [
    "gaps, and numbers that nobody sends",
    { ...FULL, 1188: 9, 1191: 66 },
    [0, 2, 1, 0, 1],
    {},
    true,
  ],
  ["a skip before it has begun", { ...FULL, 1188: 2 }, ALL, { 50: "skip" }, false],
  ["a skip half-way", FULL, [1, 0, 1], { 100: 3, 900: "skip" }, true],
])("%s: both say the same in every tick", (_, numbers, party, clicks, resized) => {
  const { click, open, state, tick, widgets } = sampleInterfaces(resized);
  const members = party.map((isThere, slot) => [1198 + slot, isThere]);
  // The steps of 7 give thirty different numbers below 53, among them 0 and 52, which have no
  // title.
  const titles = Array.from({ length: 30 }, (_, at) => [1203 + at, (at * 7) % 53]);
  const ints = [...Object.entries(numbers), ...members, ...titles].map(
    ([id, value]): [number, number] => [Number(id), Number(value)],
  );
  for (const [id, value] of ints) state.setInt(id, value);
  state.setString(310, "Traveller");
  state.setString(312, "Osbert");

  const own = widgets.filter(({ id }) => id >= FLOOR_END && id < FLOOR_END + 1000);
  // Shallow copies will do, since the plain player assigns fields and puts a new list in place of
  // the actions instead of changing the shared one.
  const copies = own.map((part): [number, Widget] => [part.id, { ...part }]);
  const plain = new PlainFloorEnd(new Map(copies), floorEndId);
  for (const [id, value] of ints) plain.ints.set(id, value);
  plain.texts.set(310, "Traveller").set(312, "Osbert");
  const compare = (when: string) => {
    for (const [at, part] of own.entries()) {
      const other = copies[at][1];
      // The first field that differs names the failure; lists are compared by content.
      const key = PLAYED.find((key) => part[key] !== other[key] && !isSame(part[key], other[key]));
      if (key === undefined) continue;
      const number = NUMBERS.find((number) => floorEndId(number) === part.id);
      expect.fail(`${when}, ${key} of #${number} is ${part[key]} and not ${other[key]}`);
    }
  };

  open(FLOOR_END);
  plain.open(FLOOR_END, resized);
  compare("as it opens");
  for (let at = 1; at <= TICKS; at++) {
    const what = clicks[at];
    if (what === "skip") {
      click(SKIP);
      plain.skip();
    } else if (what !== undefined) {
      click(floorEndId(ROWS[what - 1]));
      plain.clickRow(what);
    }
    tick();
    plain.tick();
    // Comparing after each tick shows the first one in which the two part, which the end state
    // alone couldn't.
    compare(`in tick ${at}`);
  }
  expect(state.getInt(CLOCK)).toBe(1672);
  // Whole widgets are compared here, beyond the fields in PLAYED; onResizeHook is left out,
  // because the plain player sets no hooks.
  const rest = ({ onResizeHook, ...part }: Widget) => part;
  expect(own.map(rest)).toEqual(copies.map(([, part]) => rest(part)));
});
