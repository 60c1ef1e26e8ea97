/*
 * Feeds updates as raw bytes through the decoder into a shared state, which is made anew before
 * each test. The first byte chooses the kind of update, and the rest are its values. The tests
 * check both what an update changes and what it leaves alone, for members who are unknown and for
 * values out of range.
 */
import { beforeEach, expect, it } from "vitest";
import { ByteBuf } from "../../../src/io/ByteBuf";
import {
  applyDelvingUpdate,
  type DelvingState,
  decodeDelvingUpdate,
  delvingHasStarted,
  newDelvingState,
} from "../../../src/ui/hud/delving";

const START = 0;
const OVERLAY = 1;
const ROOM = 2;
const JOIN = 3;
const MOVE = 4;
const LEAVE = 5;
const BAR = 6;
const RESET = 255;

let state: DelvingState;

beforeEach(() => {
  state = newDelvingState();
});

/**
 * Names end with a zero byte, which tells the decoder where the next value begins.
 */
const name = (text: string) => [...text, "\0"].map((character) => character.charCodeAt(0));

function receive(...bytes: number[]): void {
  const buf = ByteBuf.wrap(Uint8Array.from(bytes));
  applyDelvingUpdate(state, decodeDelvingUpdate(buf), 1000);
  // The whole update must be consumed; a byte read too few or too many would shift whatever
  // follows it.
  expect(buf.pos).toBe(bytes.length);
}

it("follows a party through its dungeon", () => {
  receive(START, 2);
  receive(ROOM, 7, 6, 1, 5, 1);
  receive(JOIN, ...name("Ann"), 1, 7, 6);
  receive(JOIN, ...name("Bob"), 2, 7, 6);
  receive(MOVE, ...name("Ann"), 6, 6);
  // Cy never joined, so the move itself adds the member, with index 0. Dan's leaving finds nobody
  // and changes nothing.
  receive(MOVE, ...name("Cy"), 5, 5);
  receive(LEAVE, ...name("Bob"));
  receive(LEAVE, ...name("Dan"));
  // Three deaths, then two keys by index: 0 becomes item 18202 and 63 becomes 18328.
  receive(OVERLAY, 3, 2, 0, 63);
  receive(BAR, 0);
  // An unknown kind takes its one byte and leaves the state as it was.
  receive(7);
  expect(state).toMatchObject({ startTime: 1000, dungSize: 2, deaths: 3, barPercentage: 0 });
  expect(state.keys).toEqual([18202, 18328]);
  expect(state.rooms[7][6]).toEqual({ type: 1, doors: 5, crit: true });
  expect([...state.players.values()]).toEqual([
    { displayName: "Ann", index: 1, x: 6, y: 6 },
    { displayName: "Cy", index: 0, x: 5, y: 5 },
  ]);
  expect(delvingHasStarted(state)).toBe(true);

  // A new start clears rooms, members, keys and deaths, and sets the time and size again.
  receive(START, 1);
  expect(state).toEqual({ ...newDelvingState(), startTime: 1000, dungSize: 1 });
  receive(RESET);
  expect(state).toEqual(newDelvingState());
  expect(delvingHasStarted(state)).toBe(false);
});

it("refuses what lies outside the map and keys that don't exist", () => {
  expect(() => receive(ROOM, 8, 0, 1, 1, 1)).toThrow("delving room (8, 0) is outside the 8x8 map");
  expect(state).toEqual(newDelvingState());
  expect(() => receive(OVERLAY, 9, 2, 1, 64)).toThrow("delving key index 64 is outside KEY_IDS");
  // Keys are taken in one by one, so the deaths and the first key are already stored when index 64
  // is refused.
  expect([state.deaths, state.keys]).toEqual([9, [18204]]);
});
