// The players of this world: the one who logs in, and others who come by.
import { type Appearance, encodeAppearance, equipmentOf } from "../../encode/appearance";
import { NONE } from "../../server/packets/packet";
import type { World } from "../../server/world/World";
import { type ItemName, itemNumber } from "../items/items";
import { inWorld } from "../land/squares";
import { chosen, wearing } from "./kits";
import { PLAYER_MOVES, sequence } from "./sequences";

const at = (x: number, y: number) => inWorld({ x, y });

/** The equipment slots. */
const SLOT = { hat: 0, cape: 1, weapon: 3, body: 4, shield: 5, feet: 10 } as const;

/**
 * Leaves out the two things that looking fills in itself. Clothes are given by the name of their
 * slot instead of as a map of numbers.
 */
type Look = Omit<Appearance, "items" | "movements"> & {
  readonly wears?: Partial<Readonly<Record<keyof typeof SLOT, ItemName>>>;
};

/**
 * Turns names into numbers on both sides: a sword as weapon becomes slot 3 with the number of the
 * sword.
 */
const itemsOf = (wears: NonNullable<Look["wears"]>) =>
  new Map(
    Object.entries(wears).map(([slot, item]) => [
      SLOT[slot as keyof typeof SLOT],
      itemNumber(item),
    ]),
  );

export const looking = ({ wears = {}, ...look }: Look): Uint8Array =>
  encodeAppearance({ ...look, items: itemsOf(wears), movements: PLAYER_MOVES });

/**
 * The two differ in nothing but their hair.
 */
const MEN = (["short", "parted"] as const).map((hair) =>
  wearing(hair, "openShirt", "shortSleeves", "broadHands", "breeches", "boots"),
);
const HAIR = [7, 0, 5, 3];
const SHIRTS = [7, 3, 22, 17, 9];
const BREECHES = [12, 4, 17];

/** Those who haven't looked into the mirror yet can tell each other apart, too: their names dress them. */
function dressed(name: string): Required<Pick<Appearance, "kits" | "colours">> {
  // Small letters first, so that a name gives the same clothes however it is capitalised. The
  // shift by 0 makes a whole number of 32 bits that isn't negative, as the remainders below need.
  let left =
    [...name.toLowerCase()].reduce((sum, letter) => 31 * sum + letter.charCodeAt(0), 7) >>> 0;
  // Takes one choice off the number and leaves the rest for the next, so the order of the calls
  // decides who wears what. The name "a" gives 31 * 7 + 97 = 314: shirt 314 % 5 = 4, which is
  // colour 9, and 62 is left; hair 62 % 4 = 2, colour 5, and 15 is left; breeches 15 % 3 = 0,
  // colour 12, and 5 is left; 5 % 2 = 1 picks the parted hair.
  const oneOf = <Choice>(choices: readonly Choice[]): Choice => {
    const choice = choices[left % choices.length];
    left = Math.floor(left / choices.length);
    return choice;
  };
  // Drawn with the shirt first, but the colours below are listed with the hair first.
  const [shirt, hair, breeches] = [SHIRTS, HAIR, BREECHES].map(oneOf);
  return { kits: oneOf(MEN), colours: [hair, shirt, breeches, 0, 0] };
}

const NO_CAPE = [0, 0, 0, 0];

/**
 * A name alone is enough. A design replaces both the kits and the colours that the name would
 * give. The colours of the cape are put behind four zeros, so without any there are eight zeros.
 * The disguise is compared with undefined, so that number 0 would still count as one.
 */
export const newcomer: World["appearance"] = (
  name,
  { worn = new Map(), prayerIcon = NONE, design, capeColours = NO_CAPE, disguise } = {},
) =>
  encodeAppearance({
    name,
    combatLevel: 3,
    female: design?.female ?? false,
    ...(design
      ? { kits: chosen(design.parts, design.female), colours: design.colours }
      : dressed(name)),
    items: worn,
    prayerIcon,
    capeColours: [...NO_CAPE, ...capeColours],
    movements: PLAYER_MOVES,
    ...(disguise !== undefined && { disguise }),
  });

/**
 * Worn by the traveller and copied by his companion, so a change here shows on both.
 */
const wanderer = {
  kits: wearing("parted", "beard", "tunic", "longSleeves", "broadHands", "breeches", "boots"),
  colours: [5, 13, 17, 4, 0],
  items: itemsOf({ hat: "strawHat", cape: "cape", weapon: "staff", feet: "boots" }),
};

/** Comes down the lane from the north, rests in the middle of the village, and goes on to the west. */
const wandering: World["travellers"][number]["round"] = [
  { at: at(97, 118) },
  { at: at(97, 97), waits: 10, news: { exclaims: "What a quiet place." } },
  { at: at(78, 95), waits: 20 },
  { at: at(94, 96), waits: 4 },
];

/**
 * These indices are counted apart from those of the villagers, where 2 and 3 are taken as well.
 * The companion walks the wanderer's round without his words, from a first tile beside his, so a
 * stop added to wandering is added for both.
 */
export const travellers: World["travellers"] = [
  {
    arrival: {
      index: 2,
      news: {
        appearance: encodeAppearance({
          name: "Wanderer",
          combatLevel: 12,
          movements: PLAYER_MOVES,
          ...wanderer,
        }),
      },
    },
    round: wandering,
  },
  {
    arrival: {
      index: 3,
      news: {
        appearance: looking({
          name: "Rowena",
          combatLevel: 31,
          female: true,
          kits: wearing("long", "bodice", "slenderSleeves", "slenderHands", "slacks", "slippers"),
          colours: [4, 8, 12, 0, 0],
          wears: { cape: "cape", weapon: "sword", shield: "shield", feet: "boots" },
        }),
      },
    },
    round: [
      { at: at(110, 97), waits: 4 },
      { at: at(101, 96), waits: 14, news: { exclaims: "Anybody up for the ruin?" } },
      { at: at(97, 84), waits: 6 },
    ],
  },
];

/** The client's kind of NPC that is a small copy of a player. */
export const COMPANION = 7875;

/** Keeps the wanderer company. */
export const companion: World["villagers"][number] = {
  arrival: {
    index: 12,
    kind: COMPANION,
    news: {
      prayer: NONE,
      copies: {
        gender: 0,
        equipment: equipmentOf(wanderer).slice(0, 12),
        colours: wanderer.colours,
        stands: sequence("stand"),
        walks: sequence("walk"),
        runs: sequence("run"),
        isOwn: false,
      },
    },
  },
  round: [
    { at: at(96, 118) },
    ...wandering.slice(1).map(({ at: place, waits = 0 }) => ({ at: place, waits })),
  ],
  follows: true,
};
