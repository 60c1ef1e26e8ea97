// The lists of friends and of those whom a player doesn't want to hear. The client fills them in by the
// kinds that their rows have.
import type { Component, Part } from "../../../encode/interfaces";
import { buttonPair, hollow } from "../../art/windows";
import { button, CREAM, GOLD, layer, picture, text } from "../parts";
import { sidePanel } from "../window";

export const FRIENDS_TAB = 36_800;
export const IGNORED_TAB = 37_300;

/**
 * A friend's name and world are told apart by number alone: names start at 1 and worlds at 101, a
 * hundred of each before the jump that contentOf makes.
 */
const NAMES_OF_FRIENDS = 1;
const WORLDS_OF_FRIENDS = 101;
/** The second hundred is counted on from here. */
const MORE_FRIENDS = 600;
/**
 * contentOf has room for just this many. A friend at 200 would get 801 for a name, which is
 * already the world of friend 100.
 */
const FRIENDS = 200;
const FRIENDS_SCROLL = 203;
const FRIENDS_COUNT = 901;
const ADD_FRIEND = 201;
const REMOVE_FRIEND = 202;
const IGNORED_NAMES = 401;
const IGNORED = 100;
const IGNORED_SCROLL = 503;
const IGNORED_COUNT = 902;
const ADD_IGNORED = 501;
const REMOVE_IGNORED = 502;

const LIST = { width: 162, height: 180 } as const;
const ROW = 15;

const back = hollow(LIST.width + 20, LIST.height + 4);
const half = buttonPair(88, 24);

const row = (contentType: number, width: number): Component =>
  text("", { colour: CREAM, looks: { contentType, width, height: ROW } });

/**
 * Friends 0 to 99 follow on from the first number, later ones lie 600 further. For names, friend
 * 99 gets 100 and friend 100 gets 1 + 100 + 600 = 701, so the second hundred misses the worlds and
 * the buttons.
 */
const contentOf = (first: number, friend: number) =>
  first + friend + (friend < 100 ? 0 : MORE_FRIENDS);

interface List {
  readonly id: number;
  readonly title: string;
  readonly count: number;
  readonly scroll: number;
  readonly rows: readonly Part[];
  readonly add: number;
  readonly remove: number;
}

/**
 * Both tabs share these measures. The list lies 2 inside its back at the left and top, which
 * leaves 18 free at its right.
 */
const listTab = ({ id, title, count, scroll, rows, add, remove }: List) =>
  sidePanel(id, id + 1, [
    [0, 6, text(title, { font: "fancy", colour: GOLD, centred: 190 })],
    [0, 24, text("", { font: "small", centred: 190, looks: { contentType: count } })],
    [4, 40, picture(back)],
    [
      6,
      42,
      layer(LIST.width, LIST.height, rows, { contentType: scroll, scrollHeight: LIST.height + 1 }),
    ],
    [5, 231, button(half, "Add", { tooltip: "Add name", looks: { contentType: add } })],
    [97, 231, button(half, "Remove", { tooltip: "Remove name", looks: { contentType: remove } })],
  ]);

export const friendsTab = listTab({
  id: FRIENDS_TAB,
  title: "Friends",
  count: FRIENDS_COUNT,
  scroll: FRIENDS_SCROLL,
  rows: Array.from({ length: FRIENDS }, (_, friend): Part[] => [
    [4, friend * ROW + 2, row(contentOf(NAMES_OF_FRIENDS, friend), 100)],
    [112, friend * ROW + 2, row(contentOf(WORLDS_OF_FRIENDS, friend), 48)],
  ]).flat(),
  add: ADD_FRIEND,
  remove: REMOVE_FRIEND,
});

/**
 * Needs no jump: a hundred names take 401 to 500, and 501 is already the button that adds one.
 */
export const ignoredTab = listTab({
  id: IGNORED_TAB,
  title: "Ignored",
  count: IGNORED_COUNT,
  scroll: IGNORED_SCROLL,
  rows: Array.from(
    { length: IGNORED },
    (_, at): Part => [4, at * ROW + 2, row(IGNORED_NAMES + at, LIST.width - 8)],
  ),
  add: ADD_IGNORED,
  remove: REMOVE_IGNORED,
});
