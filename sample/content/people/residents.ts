// Who lives in the village, as Mila has written it down.
import { ARMOUR, HEN } from "./rounds";
import { type VillagerName, villagerKind } from "./villagers";

/**
 * Holds the pages of a book about the villagers: for each, the kind of NPC it is about, a name,
 * some lines of text and what they like. Two small builders fill in what people and creatures have
 * in common, and the list puts the pages in order. It is plain data and keeps no record of who has
 * been met or what has been found out.
 */
export interface Resident {
  /**
   * The number of an NPC's kind, not of a single NPC: one page serves both hens.
   */
  readonly kind: number;
  readonly name: string;
  /**
   * One string for each line of the page, already broken by hand.
   */
  readonly words: readonly string[];
  readonly likes: string;
  /** From where one sees them best. */
  readonly distance: number;
  /** Whether one has to speak with them before their page can be read. */
  readonly speaks: boolean;
}

/**
 * For people: the name of a villager is turned into a number, all are seen from the same distance,
 * and one must speak with them first.
 */
const someone = (
  kind: VillagerName,
  name: string,
  likes: string,
  ...words: readonly string[]
): Resident => ({
  kind: villagerKind(kind),
  name,
  words,
  likes,
  distance: 1200,
  speaks: true,
});

/**
 * Takes a number instead of a villager's name because the hens and the armour aren't in that list.
 * The distance is given each time, as sizes differ: 300 for the frog, 1700 for the armour. These
 * pages can be read without a talk.
 */
const creature = (
  kind: number,
  distance: number,
  name: string,
  likes: string,
  ...words: readonly string[]
): Resident => ({ kind, distance, name, words, likes, speaks: false });

/**
 * A constant, so that code looking for this page by its name needn't repeat the text.
 */
export const HENS = "The hens";

/**
 * Unlike the glances, nothing here makes the compiler ask for every villager; the puppy and the
 * student, for instance, have no page. The spread arrays and the loose strings after them run
 * together into one list of lines, in the order written.
 */
export const RESIDENTS: readonly Resident[] = [
  creature(
    villagerKind("dog"),
    520,
    "My dog",
    "Fish. He knows nothing about carrots.",
    ...["He is the best dog in the village.", "The puppy isn't a dog yet."],
  ),
  creature(
    HEN,
    400,
    HENS,
    "Crumbs, and being left alone.",
    ...["There are two. They look at you first", "with one eye and then with the other.", ""],
    "Nobody knows where they sleep.",
  ),
  creature(
    villagerKind("frog"),
    300,
    "The frog",
    "Not being one.",
    ...["He is only here now and then.", "When he is here, the apprentice isn't."],
    "I have a theory.",
  ),
  someone(
    "baker",
    "The baker",
    "Apples.",
    ...["She gets up when it is still dark", "and sings to the dough.", ""],
    ...["The dough is always very big", "by the time she stops."],
  ),
  someone(
    "gardener",
    "The gardener",
    "Rain, but not too much of it.",
    ...["He waters all the flowers.", "When it rains, he waters them again,"],
    "so that they know who does it.",
  ),
  someone(
    "smith",
    "The smith",
    "Iron.",
    ...["He makes nails.", "I asked him what they are for.", "He said: for the next house.", ""],
    "There hasn't been a next house.",
  ),
  someone(
    "wizard",
    "The wizard",
    "Quiet.",
    ...["He can do anything.", "He can't always do it twice."],
  ),
  someone(
    "apprentice",
    "The apprentice",
    "Flies. He says he doesn't.",
    ...["He is learning patience.", "He wants to be done by Friday."],
  ),
  someone(
    "fencer",
    "The fencer",
    "Winning.",
    ...["She has beaten the old armour", "four hundred and twelve times.", ""],
    "It says it isn't counting.",
  ),
  creature(
    ARMOUR,
    1700,
    "The old armour",
    "It won't say.",
    ...["There is nobody in it.", "I have looked. I said good evening,", "to be on the safe side."],
  ),
  someone(
    "trainer",
    "The trainer",
    "A raised left.",
    ...["He shows people how to hit straw.", "He says it is the same with bread,", "only louder."],
  ),
  creature(
    villagerKind("strawMan"),
    1200,
    "The straw man",
    "Standing.",
    ...["He never hits back.", "I think he is saving it up."],
  ),
  someone(
    "girl",
    "Mila",
    "Writing things down.",
    ...["That's me.", "I wrote this book. It isn't finished,", "because everybody is still here."],
  ),
];

/** What stands there once somebody has found out. */
export const HENS_FOUND: readonly string[] = [
  "There are two. They look at you first",
  "with one eye and then with the other.",
  "",
  "They sleep in the straw man.",
  "He has never said a word about it.",
];
