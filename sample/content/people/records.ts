// What the cache holds of people, animals, items and effects, edition by edition.
import type { Animation } from "../../encode/configs";
import type { Npc } from "../../encode/people";
import { armour, vintageArmour } from "../items/armour";
import { candleModels, candles } from "../items/candles";
import { itemModels, items, notes } from "../items/items";
import { keyModels, keys } from "../items/keys";
import { rewardModels, rewards } from "../items/rewards";
import { runeModels, runes } from "../items/runes";
import { dogFrames, dogMotions, HEN, henFrames, henJoints, henMotions } from "./beastMotions";
import { hen } from "./beasts";
import { CAT, cat, catBones, catFrames, catMotions } from "./cat";
import { garmentModels, hatsInChat } from "./clothes";
import {
  effectFrames,
  effectModels,
  effectMotions,
  effects,
  vintageEffectFrames,
  vintageEffectJoints,
} from "./effects";
import { faceFrames, faceMotions } from "./faces";
import { chatHeadModels, identityKits, kitModels } from "./kits";
import { PIP, pip } from "./pip";
import { bodyFrames, bodyMotions, gaits } from "./sequences";
import { COMPANION } from "./travellers";
import { headsOfVillagers, varbits, villagerKinds, villagerModels } from "./villagers";

/**
 * Gathers the records of the other modules into one set for each edition, with every kind of
 * record in a map keyed by number. When maps are merged, a later entry replaces an earlier one
 * with the same number, so the number ranges of the modules must not overlap. Effects, their
 * models and their motions are shared between the two large sets, while frames come from separate
 * sources. Pip is kept apart, for the one build that has him.
 */
export const people = {
  kits: identityKits,
  npcs: new Map<number, Npc>([
    ...villagerKinds,
    [COMPANION, { name: "Companion", options: ["Talk-to"], scale: 70 }],
  ]),
  gaits,
  varbits,
  effects,
  notes,
  items: new Map([...items, ...runes, ...keys, ...candles, ...rewards, ...armour.items]),
  models: new Map([
    ...kitModels,
    ...garmentModels,
    ...hatsInChat,
    ...itemModels,
    ...runeModels,
    ...keyModels,
    ...candleModels,
    ...rewardModels,
    ...armour.models,
    ...villagerModels,
    ...headsOfVillagers,
    ...effectModels,
  ]),
  frames: new Map([...bodyFrames, ...faceFrames, ...dogFrames, ...effectFrames]),
  motions: new Map<number, Animation>([
    ...bodyMotions,
    ...faceMotions,
    ...dogMotions,
    ...effectMotions,
  ]),
};

/** Of the middle edition's later build. */
export const laterPeople: ReadonlyMap<number, Npc> = new Map([[PIP, pip]]);

/**
 * These count from zero in this edition alone. HEN, as imported here, is a bundle of NPC fields to
 * spread and not the number of a kind.
 */
const HEN_KIND = 0;
/** She lives below the inn. */
const OLD_HEN_KIND = 1;
/**
 * Both hens share this model; the old one differs by her name, her option and her scale of 180.
 */
const HEN_MODEL = 400;
const CAT_KIND = 2;
export const CAT_BODY = 410;
/**
 * The position in this list picks the part of the cat: 410 gets the first and 411 the second. The
 * NPC lists the same two numbers, so a further part needs a number here as well.
 */
const CAT_MODELS = [CAT_BODY, CAT_BODY + 1] as const;

/**
 * In the NPC entries the order of the spread matters: options and scale written after it override
 * what the bundle brings. The cat has bones, so her models and motions go into maps of their own
 * beside the ordinary ones.
 */
export const vintagePeople = {
  npcs: new Map<number, Npc>([
    [HEN_KIND, { name: "Hen", models: [HEN_MODEL], ...HEN }],
    [
      OLD_HEN_KIND,
      { name: "Old hen", models: [HEN_MODEL], ...HEN, options: ["Greet"], scale: 180 },
    ],
    [CAT_KIND, { name: "Cat", models: CAT_MODELS, ...CAT, options: ["Pet"], scale: 150 }],
  ]),
  items: vintageArmour.items,
  // The client looks for the heads of its players there.
  models: new Map([...chatHeadModels, ...vintageArmour.models, ...effectModels, [HEN_MODEL, hen]]),
  frames: new Map([...henFrames, ...vintageEffectFrames, ...catFrames]),
  joints: new Map([...henJoints, ...vintageEffectJoints, ...catBones]),
  motions: new Map([...henMotions, ...effectMotions]),
  boneMotions: catMotions,
  bonedModels: new Map(CAT_MODELS.map((id, part) => [id, cat[part]])),
  effects,
};
