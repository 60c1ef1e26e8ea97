// What one sees of people and animals who are looked at more closely.
import { OLD_HEN } from "./below";
import { ARMOUR, HEN } from "./rounds";
import { COMPANION } from "./travellers";
import { type VillagerName, villagerKind } from "./villagers";

/**
 * Pairs the number of an NPC's kind with the sentence for a closer look. The villagers are written
 * by name, so the compiler asks for a sentence whenever a name is added, and the names become
 * numbers only when the map is built.
 */
const VILLAGERS: Readonly<Record<VillagerName, string>> = {
  baker: "Flour up to her elbows.",
  gardener: "He looks back as if you were a hedge.",
  smith: "His arms are as wide as his door.",
  wizard: "His hat is longer than his patience.",
  student: "He holds very still.",
  frog: "It sighs.",
  apprentice: "He holds very still.",
  fencer: "She has seen you first.",
  girl: "She writes down that you are looking.",
  dog: "The best dog in the village.",
  trainer: "His left is up.",
  strawMan: "He has had worse days.",
  bush: "It looks familiar.",
  puppy: "Mostly ears.",
  kesh: "He shuffles something. It isn't cards.",
  dealCredit: "He says he is worth exactly one of himself.",
};

/**
 * Object.entries forgets the key type, hence the cast, and "as const" keeps each pair a tuple as
 * Map needs. Should two entries share a number, the later one wins.
 */
export const GLANCES: ReadonlyMap<number, string> = new Map([
  ...Object.entries(VILLAGERS).map(
    ([name, words]) => [villagerKind(name as VillagerName), words] as const,
  ),
  [HEN, "It looks at you with the other eye, too."],
  [OLD_HEN, "She was here before the inn."],
  [ARMOUR, "Somebody polishes it. It isn't the fencer."],
  [COMPANION, "Somebody has washed him too hot."],
]);
