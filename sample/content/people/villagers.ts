// Who lives in the village: the kinds of NPCs, put together from the parts and clothes of players.
import { packColour } from "../../encode/colour";
import type { Mesh } from "../../encode/model";
import type { Dyes, Npc, Varbit } from "../../encode/people";
import { placed } from "../models/placed";
import { thingMesh } from "../models/things";
import { ANVIL_MODEL, steamingAnvil } from "./anvil";
import { DOG } from "./beastMotions";
import { dog, frog } from "./beasts";
import { DYE } from "./body";
import { type Garment, garmentModel, hatInChat } from "./clothes";
import { chatHeadModels, headModel, type KitName, kitModel } from "./kits";
import { gaitOf, type MotionName } from "./sequences";
import { strawMan } from "./strawMan";

/**
 * What villager needs to make an Npc. Kinds that aren't built from the parts of players, such as
 * the frog and the dog, are written as an Npc directly.
 */
interface Villager extends Pick<Npc, "name" | "options" | "scale" | "combatLevel"> {
  readonly body: readonly KitName[];
  readonly wears?: readonly Garment[];
  /**
   * Plain rgb; villager packs it. A part left out gets no dye.
   */
  readonly colours: Partial<Readonly<Record<keyof typeof DYE, number>>>;
  /**
   * Standing still if left out. It decides only how they stand, as all gaits share one walk.
   */
  readonly stands?: MotionName;
  /**
   * Numbers of further models that become part of the figure, such as the smith's anvil. They add
   * nothing to the head in the chat.
   */
  readonly beside?: readonly number[];
}

/**
 * The lower part of a body, to be spread behind hair and top. WOMAN has no arms in it, so whoever
 * uses it names them too.
 */
const MAN = ["shortSleeves", "broadHands", "breeches", "boots"] as const;
const WOMAN = ["slenderHands", "skirt", "slippers"] as const;
const TALKS = ["Talk-to"];

/**
 * Body, clothes and things beside them become one list of models. For the chat, a part of the body
 * counts only if chatHeadModels knows its head, and a garment only if hatInChat gives something
 * for it; the rest drop out. Scale and combat level are left off the Npc when they aren't given.
 */
function villager(one: Villager): Npc {
  const { name, body, wears = [], colours, stands = "stand", beside = [] } = one;
  const { options = TALKS, scale, combatLevel } = one;
  const dyes: Dyes = new Map(
    Object.entries(colours).map(([part, rgb]) => [DYE[part as keyof typeof DYE], packColour(rgb)]),
  );
  return {
    name,
    models: [...body.map(kitModel), ...wears.map(garmentModel), ...beside],
    heads: [
      ...body.map(headModel).filter((head) => chatHeadModels.has(head)),
      ...wears.flatMap((garment) => hatInChat(garment) ?? []),
    ],
    dyes,
    gait: gaitOf(stands),
    options,
    ...(scale && { scale }),
    ...(combatLevel && { combatLevel }),
  };
}

/**
 * The anvil's number comes from its own file and has to differ from these: in the map below, a
 * second entry under the same number would replace the first.
 */
const FROG_MODEL = 400;
const DOG_MODEL = 401;
const STRAW_MAN_MODEL = 402;
const BUSH_MODEL = 403;
const FROG_IN_CHAT = 404;
export const villagerModels: ReadonlyMap<number, Mesh> = new Map([
  [FROG_MODEL, frog],
  [FROG_IN_CHAT, placed(frog, { scale: 9, at: [0, -190, 0] })],
  [DOG_MODEL, dog],
  [STRAW_MAN_MODEL, strawMan],
  [BUSH_MODEL, thingMesh("bush")],
  [ANVIL_MODEL, steamingAnvil],
]);

/**
 * Stands in KINDS twice, as student and as apprentice. Only the apprentice is given guises, so
 * that the student he turns back into is a plain kind.
 */
const student = villager({
  name: "Apprentice",
  body: ["short", "tunic", "longSleeves", "broadHands", "breeches", "boots"],
  colours: { hair: 0xb5622c, shirt: 0x6f7fa8, trim: 0x46527a, trousers: 0x5a4a3c },
});

/**
 * The order gives the kinds their numbers, from baker as 1 to student 5, frog 6 and apprentice 7.
 * A kind put in between shifts all that follow; code that asks villagerKind for a name follows
 * along, a number written out would not. For the dogs, options and scale stand behind DOG and so
 * win over what it may bring.
 */
const KINDS = {
  baker: villager({
    name: "Baker",
    body: ["bun", "bodice", "bareArms", ...WOMAN],
    wears: ["bakersHat", "slenderApron"],
    colours: { hair: 0x8a5a34, shirt: 0xb5674a, trim: 0xe8dcc4, trousers: 0x7a5a44 },
  }),
  gardener: villager({
    name: "Gardener",
    body: ["parted", "openShirt", ...MAN],
    wears: ["strawHat", "rake"],
    colours: { hair: 0xb9b2a6, shirt: 0x6f8f4a, trim: 0x4f6a34, trousers: 0x6b5238 },
    stands: "raking",
  }),
  smith: villager({
    name: "Smith",
    body: ["short", "beard", "openShirt", ...MAN],
    wears: ["leatherApron", "hammer"],
    colours: { hair: 0x4a2f20, shirt: 0xa39a8a, trim: 0x7d7568, trousers: 0x4a4440 },
    stands: "hammering",
    beside: [ANVIL_MODEL],
  }),
  wizard: villager({
    name: "Wizard",
    body: ["bald", "beard", "tunic", "longSleeves", "broadHands", "breeches", "boots"],
    wears: ["pointedHat", "staff", "greyCape"],
    colours: { hair: 0xdcdad4, shirt: 0x54468a, trim: 0xc9a44a, trousers: 0x3a3460 },
  }),
  student,
  frog: { name: "Frog", models: [FROG_MODEL], heads: [FROG_IN_CHAT], options: TALKS },
  apprentice: student,
  fencer: villager({
    name: "Fencer",
    body: ["bob", "blouse", "slenderSleeves", "slenderHands", "slacks"],
    wears: ["tallBoots", "sword", "shield"],
    colours: { hair: 0x2f2622, shirt: 0xe4dccb, trim: 0x9c3b30, trousers: 0x6a4a36 },
    stands: "onGuard",
  }),
  girl: villager({
    name: "Mila",
    body: ["long", "bodice", "bareArms", ...WOMAN],
    colours: { hair: 0xd9a752, shirt: 0xd98a4a, trim: 0xf0dfb8, trousers: 0x5f8a9a },
    scale: 98,
  }),
  dog: { name: "Dog", models: [DOG_MODEL], ...DOG, options: ["Pet"], scale: 90 },
  trainer: villager({
    name: "Trainer",
    body: ["short", "beard", "openShirt", ...MAN],
    wears: ["tallBoots"],
    colours: { hair: 0x6a6258, shirt: 0x9c3b30, trim: 0x5a2420, trousers: 0x4a4a52 },
  }),
  strawMan: {
    name: "Straw man",
    models: [STRAW_MAN_MODEL],
    options: ["Attack"],
    combatLevel: 1,
    turns: 0,
  },
  bush: { name: "Bush", models: [BUSH_MODEL] },
  puppy: { name: "Puppy", models: [DOG_MODEL], ...DOG, options: ["Pet"], scale: 76 },
  kesh: villager({
    name: "Kesh",
    body: ["parted", "openShirt", "longSleeves", "broadHands", "breeches", "boots"],
    wears: ["pointedHat"],
    colours: { hair: 0x3a2a20, shirt: 0xb8402f, trim: 0xd8a640, trousers: 0x4a3a6a },
  }),
  dealCredit: villager({
    name: "Deal Credit",
    body: ["bald", "tunic", "longSleeves", "broadHands", "breeches", "boots"],
    wears: ["greyCape"],
    colours: { hair: 0xe0b84a, shirt: 0xe0b84a, trim: 0xfff0a0, trousers: 0xc79a34 },
  }),
} as const satisfies Record<string, Npc>;

export type VillagerName = keyof typeof KINDS;

const FIRST_KIND = 1;
const names = Object.keys(KINDS);
/**
 * Counts in the same order as villagerKinds below, so that a name and its entry there agree.
 */
export const villagerKind = (name: VillagerName): number => FIRST_KIND + names.indexOf(name);

/** What the wizard has made of his apprentice. */
const ENCHANTED = 1;
/**
 * A single bit, as lowest and highest are the same, so it holds 0 or 1. The apprentice's round
 * sends one of these as the value of the variable.
 */
export const ENCHANTMENT: Varbit = { variable: 900, lowest: 0, highest: 0 };
export const varbits: ReadonlyMap<number, Varbit> = new Map([[ENCHANTED, ENCHANTMENT]]);

/**
 * The guises are listed by the value of the bit: 0 is the student, kind 5, and 1 the frog, kind 6.
 * Exchanging them would turn the spell round. They are added here and not in KINDS, because
 * villagerKind needs the finished list of names.
 */
export const villagerKinds: ReadonlyMap<number, Npc> = new Map(
  Object.entries<Npc>(KINDS).map(([name, kind], at) => [
    FIRST_KIND + at,
    name === "apprentice"
      ? {
          ...kind,
          guises: { varbit: ENCHANTED, kinds: [villagerKind("student"), villagerKind("frog")] },
        }
      : kind,
  ]),
);

/**
 * Kinds without heads, like the straw man and the bush, add nothing.
 */
const heads = new Set([...villagerKinds.values()].flatMap(({ heads: models = [] }) => models));
/**
 * Keeps only the chat heads that some villager uses. The frog's is made in villagerModels.
 */
export const headsOfVillagers = new Map([...chatHeadModels].filter(([model]) => heads.has(model)));
