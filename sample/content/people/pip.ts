// Pip shows off what the stall with the clothes sells, and changes all the time. The client has a kind of NPC for
// whom items are laid over the body.
import { packColour } from "../../encode/colour";
import type { Npc } from "../../encode/people";
import { dress } from "../../server/packets/npcs";
import type { World } from "../../server/world/World";
import { type ItemName, itemNumber } from "../items/items";
import { inWorld, middleOf } from "../land/squares";
import { DYE } from "./body";
import { type KitName, kitModel } from "./kits";
import { gaitOf, sequence } from "./sequences";

/**
 * Puts together an NPC who wears real items over a body made of player parts. Each outfit becomes
 * one ready-made update, and his round steps through these updates on a single square, so that
 * only his clothes change.
 */
export const PIP = 9005;

const SLOTS = 15;
const SLOT = { hat: 0, cape: 1, hand: 3, feet: 10 } as const;
/**
 * Six of the fifteen slots have a part of the body; the rest get the model that shows nothing.
 */
const BODY: ReadonlyMap<number, KitName> = new Map([
  [4, "openShirt"],
  [6, "shortSleeves"],
  [7, "breeches"],
  [8, "parted"],
  [9, "broadHands"],
  [SLOT.feet, "boots"],
]);
/** The model of a slot that shows nothing. */
const NOTHING = 99_414;

export const pip: Npc = {
  name: "Pip",
  models: Array.from({ length: SLOTS }, (_, slot) => {
    const part = BODY.get(slot);
    return part ? kitModel(part) : NOTHING;
  }),
  dyes: new Map([
    [DYE.hair, packColour(0xa8552c)],
    [DYE.shirt, packColour(0x8fa8b8)],
    [DYE.trim, packColour(0x7a5a34)],
    [DYE.trousers, packColour(0x4f5f48)],
  ]),
  gait: gaitOf("stand"),
  options: ["Trade"],
  scale: 116,
};

const MOVES = { stands: sequence("stand"), walks: sequence("walk"), runs: sequence("run") };
const OUTFITS: readonly Partial<Readonly<Record<keyof typeof SLOT, ItemName>>>[] = [
  { hat: "pointedHat", cape: "cape", hand: "staff" },
  { hat: "strawHat", feet: "boots" },
  { cape: "dyedCape", feet: "boots" },
];

const changes = OUTFITS.map((outfit) => ({
  says: dress(
    MOVES,
    Object.entries(SLOT).map(([place, slot]) => {
      const item = outfit[place as keyof typeof SLOT];
      // Every change lists all four places, with 0 where the outfit has none. The third gives 0
      // for hat and hand, so it doesn't rely on what he wore before.
      return { slot, item: item ? itemNumber(item) : 0 };
    }),
  ),
}));

const PLACE = inWorld({ x: 102, y: 99 });

export const pipAtTheStall: World["villagers"][number] = {
  arrival: { index: 19, kind: PIP, news: { ...changes[0], looksAt: middleOf(99, 96) } },
  round: changes.map((news) => ({ at: PLACE, waits: 12, news })),
};
