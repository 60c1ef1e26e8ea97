// The choirs: a tab in which singers see each other, and a register of friends who sing, too. The client
// itself knows the places of their names.
import type { Part } from "../../../encode/interfaces";
import { beetle, cobweb } from "../../art/choir";
import { buttonPair, hollow } from "../../art/windows";
import { ACTION, AMBER, button, CREAM, DIM, GOLD, layer, link, picture, text } from "../parts";
import { sidePanel, windowOf } from "../window";

export const CLAN_TAB = 38_400;
export const CHOIR_NAME = 38_401;
export const JOIN = 38_402;
export const LEAVE = 38_403;
export const FRIENDS = 38_404;
export const GIVE = 38_405;
export const OWNER = 29_275;

export const CHAIRS = 101;
export const FIRST_SINGER = 18_144;
export const FIRST_RANK = 18_300;
/** The client takes away the sign that lies so far above a name when the name comes with a rank. */
const FIRST_SIGN = FIRST_SINGER + 20_000;
export const SINGERS = 38_399;

const LIST = { width: 162, height: 146 } as const;
const ROW = 15;
const GAP = 4;
/** Of a list of so many names. */
export const heightOf = (names: number): number => names * ROW + GAP;
const half = buttonPair(88, 24);
const wide = buttonPair(118, 24);

const chair = (at: number): readonly Part[] => {
  const y = at * ROW + 2;
  return [
    [0, y, at === 0 ? picture(cobweb, { id: FIRST_SIGN }) : text("", { id: FIRST_SIGN + at })],
    [
      5,
      y,
      link("", "Befriend", {
        id: FIRST_SINGER + at,
        width: 98,
        looks: { actions: ["Ignore"] },
      }),
    ],
    [106, y, text("", { id: FIRST_RANK + at, font: "small", colour: DIM })],
  ];
};

const chairs = Array.from({ length: CHAIRS }, (_, at) => chair(at)).flat();

export const clanTab = sidePanel(CLAN_TAB, 38_406, [
  [0, 6, text("", { id: CHOIR_NAME, font: "fancy", colour: GOLD, centred: 190 })],
  [0, 25, text("", { id: OWNER, font: "small", colour: AMBER, centred: 190 })],
  [4, 40, picture(hollow(LIST.width + 20, LIST.height + 4))],
  [6, 42, layer(LIST.width, LIST.height, chairs, { id: SINGERS })],
  [5, 197, button(half, "Join", { id: JOIN, tooltip: "Join a choir" })],
  [97, 197, button(half, "Leave", { id: LEAVE, tooltip: "Leave the choir" })],
  [5, 225, button(half, "Friends", { id: FRIENDS, tooltip: "Look for friends" })],
  [97, 225, button(half, "Give", { id: GIVE, tooltip: "Give coins" })],
]);

export const REGISTER = 44_000;
export const BEETLE = 43_999;
const FIRST_FRIEND = 44_001;
const FIRST_FRIENDS_RANK = 44_801;
const MOST_FRIENDS = 200;
export const FRIENDS_LIST = 43_998;
/** The client asks for a name before it tells the server. */
const [RENAME, HAND_OVER] = [6199, 6200];
/** Takes the name of whom the player would rather not hear. */
const TOO_LOUD = 57_028;

const PAGE = { width: 300, height: 250 } as const;
const MARGIN = { x: 356, width: 136 } as const;

const friend = (at: number): readonly Part[] => [
  [8, at * ROW + 6, text("", { id: FIRST_FRIEND + at })],
  [150, at * ROW + 6, text("", { id: FIRST_FRIENDS_RANK + at, colour: AMBER })],
];

export const choirRegister = windowOf(
  { id: REGISTER, firstPart: 45_100, title: "Friends who sing" },
  [
    [16, 56, picture(hollow(PAGE.width + 24, PAGE.height + 8))],
    [
      20,
      60,
      layer(
        PAGE.width,
        PAGE.height,
        Array.from({ length: MOST_FRIENDS }, (_, at) => friend(at)).flat(),
        { id: FRIENDS_LIST },
      ),
    ],
    [MARGIN.x, 70, text("Sang too loudly:", { font: "small", colour: DIM, centred: MARGIN.width })],
    [MARGIN.x, 86, text("Nobody yet", { id: TOO_LOUD, colour: CREAM, centred: MARGIN.width })],
    ...["Friends are made", "in the choir's list."].map(
      (words, at): Part => [
        MARGIN.x,
        130 + at * 14,
        text(words, { font: "small", colour: DIM, centred: MARGIN.width }),
      ],
    ),
    [MARGIN.x + 9, 182, button(wide, "New name", { id: RENAME, tooltip: "Rename the choir" })],
    [MARGIN.x + 9, 210, button(wide, "New leader", { id: HAND_OVER, tooltip: "Let another lead" })],
    [
      MARGIN.x + 55,
      246,
      picture(beetle, {
        id: BEETLE,
        looks: { atActionType: ACTION.button, tooltip: "Report bug" },
      }),
    ],
  ],
);
