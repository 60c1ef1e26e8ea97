// The parts of the body from which players choose: each has its model, and heads and beards another
// for the chat box.
import type { Mesh } from "../../encode/model";
import type { IdentityKit } from "../../encode/people";
import { arms, type Build, hands, shoes, skirt, torso, trousers } from "./body";
import { beard, type HairStyle, headInChat, headOnBody } from "./head";

interface Kit {
  /** As the client counts them; women's parts come after men's. */
  readonly part: number;
  readonly mesh?: Mesh;
  readonly inChat?: Mesh;
}

const PART = { hair: 0, beard: 1, torso: 2, arms: 3, hands: 4, legs: 5, feet: 6 } as const;
const FEMALE = 7;
/** The equipment slot in which each part is sent. */
const SLOTS = [8, 11, 4, 6, 9, 7, 10];

const hair = (style: HairStyle, first = 0): Kit => ({
  part: first + PART.hair,
  mesh: headOnBody(style),
  inChat: headInChat(style),
});

const clothes = (build: Build, first: number) =>
  [
    { part: first + PART.torso, mesh: torso(build, "collar") },
    { part: first + PART.torso, mesh: torso(build, "tunic") },
    { part: first + PART.arms, mesh: arms(build, "short") },
    { part: first + PART.arms, mesh: arms(build, "long") },
    { part: first + PART.hands, mesh: hands(build) },
    { part: first + PART.legs, mesh: trousers(build) },
    { part: first + PART.feet, mesh: shoes() },
  ] as const;

const [openShirt, tunic, shortSleeves, longSleeves, broadHands, breeches, boots] = clothes(
  "broad",
  0,
);
const [blouse, bodice, bareArms, slenderSleeves, slenderHands, slacks, slippers] = clothes(
  "slender",
  FEMALE,
);

/** The first of each part is what a new player has. */
const KITS = {
  short: hair("short"),
  parted: hair("parted"),
  bald: hair("bald"),
  shaven: { part: PART.beard },
  beard: { part: PART.beard, mesh: beard(false), inChat: beard(true) },
  openShirt,
  tunic,
  shortSleeves,
  longSleeves,
  broadHands,
  breeches,
  boots,
  long: hair("long", FEMALE),
  bob: hair("bob", FEMALE),
  bun: hair("bun", FEMALE),
  smooth: { part: FEMALE + PART.beard },
  bodice,
  blouse,
  slenderSleeves,
  bareArms,
  slenderHands,
  skirt: { part: FEMALE + PART.legs, mesh: skirt() },
  slacks,
  slippers,
  kilt: { part: PART.legs, mesh: skirt() },
} as const satisfies Record<string, Kit>;

export type KitName = keyof typeof KITS;

const kits = Object.entries<Kit>(KITS);
const FIRST_MODEL = 100;
const FIRST_HEAD = 500;
const kitNumber = (name: KitName): number => kits.findIndex(([other]) => other === name);
export const kitModel = (name: KitName): number => FIRST_MODEL + kitNumber(name);

export const headModel = (name: KitName): number => FIRST_HEAD + kitNumber(name);

const numbered = (first: number, mesh: (kit: Kit) => Mesh | undefined) =>
  new Map(
    kits.flatMap(([, kit], at): [number, Mesh][] => {
      const model = mesh(kit);
      return model ? [[first + at, model]] : [];
    }),
  );
export const kitModels = numbered(FIRST_MODEL, ({ mesh }) => mesh);
export const chatHeadModels = numbered(FIRST_HEAD, ({ inChat }) => inChat);

export const identityKits: readonly IdentityKit[] = kits.map(([, { part, mesh, inChat }], at) => ({
  part,
  models: mesh ? [FIRST_MODEL + at] : [],
  heads: inChat ? [FIRST_HEAD + at] : [],
}));

/** What a player looks like who has chosen a part of each kind from the client's, by the slots that show them. */
export function chosen(parts: readonly number[], female: boolean): ReadonlyMap<number, number> {
  const worn = new Map<number, number>();
  parts.forEach((kit, kind) => {
    if (identityKits[kit]?.part !== kind + (female ? FEMALE : 0)) {
      throw new Error(`part ${kit} of the body, in the place of a kind ${kind}`);
    }
    worn.set(SLOTS[kind], kit);
  });
  return worn;
}

/** What a player looks like who has chosen these, by the slots that show them. */
export const wearing = (...names: readonly KitName[]): ReadonlyMap<number, number> =>
  new Map(names.map((name) => [SLOTS[KITS[name].part % FEMALE], kitNumber(name)]));
