// The parts of a player's body. Their colours are the ones that the client swaps for those that the
// player has chosen.
import { packColour } from "../../encode/colour";
import type { IdentityKit } from "../../encode/configs";
import type { Mesh } from "../../encode/model";
import { type Block, block, join, mirrored } from "./mesh";

const HAIR = 6798;
const SHIRT = 8741;
const TROUSERS = 25238;
const SHOES = 4626;
const SKIN = 4550;

const part = (colour: number, shape: Omit<Block, "colour">): Mesh => {
  const { vertices, faces } = block({ ...shape, colour: 0 });
  return { vertices, faces: faces.map((face) => ({ ...face, colour })) };
};
const both = (mesh: Mesh): Mesh => join(mesh, mirrored(mesh));

const head = join(
  part(SKIN, { from: 152, to: 162, foot: [6, 6] }),
  part(SKIN, { from: 160, to: 186, foot: [10, 11], top: [12, 13], sides: 6, covered: true }),
  part(SKIN, { from: 168, to: 174, foot: [2, 2], at: [0, -14] }),
  both(part(HAIR, { from: 174, to: 177, foot: [2, 1], at: [5, -13] })),
  part(HAIR, { from: 182, to: 196, foot: [14, 15], top: [9, 10], sides: 6 }),
  part(HAIR, { from: 166, to: 184, foot: [12, 4], at: [0, 10], covered: true }),
);
const beard = part(HAIR, { from: 157, to: 167, foot: [5, 3], top: [8, 3], at: [0, -10] });
const torso = join(
  part(SHIRT, { from: 96, to: 124, foot: [19, 12], top: [18, 11], sides: 6, covered: true }),
  part(SHIRT, { from: 122, to: 154, foot: [18, 11], top: [24, 12], sides: 6 }),
  part(SHOES, { from: 94, to: 100, foot: [20, 13], sides: 6, covered: true }),
);
const arms = both(
  join(
    part(SHIRT, { from: 124, to: 152, foot: [6, 7], top: [8, 8], at: [31, 0], lean: [-2, 0] }),
    part(SHIRT, { from: 104, to: 124, foot: [5, 6], at: [33, -2], lean: [-2, 2] }),
  ),
);
const hands = both(part(SKIN, { from: 90, to: 105, foot: [4, 6], at: [33, -3] }));
const legs = join(
  both(
    part(TROUSERS, { from: 12, to: 92, foot: [8, 9], top: [10, 11], at: [11, 0], lean: [-1, 0] }),
  ),
  part(TROUSERS, { from: 84, to: 97, foot: [19, 12], sides: 6, covered: true }),
);
const feet = both(
  part(SHOES, { from: 0, to: 14, foot: [9, 15], top: [8, 10], at: [11, -4], lean: [0, 4] }),
);

/** The parts in the order in which the client numbers them, each with the slot that shows it. */
const PARTS: readonly { readonly slot: number; readonly mesh: Mesh }[] = [
  { slot: 8, mesh: head },
  { slot: 11, mesh: beard },
  { slot: 4, mesh: torso },
  { slot: 6, mesh: arms },
  { slot: 9, mesh: hands },
  { slot: 7, mesh: legs },
  { slot: 10, mesh: feet },
];

const FIRST_MODEL = 100;
const FIRST_FEMALE_PART = 7;

export const bodyModels = new Map(PARTS.map(({ mesh }, part) => [FIRST_MODEL + part, mesh]));

/** Men and women look alike here, but each have their own kits. */
export const identityKits: readonly IdentityKit[] = [0, FIRST_FEMALE_PART].flatMap((first) =>
  PARTS.map((_, part) => ({ part: first + part, models: [FIRST_MODEL + part] })),
);

/** Somebody in clothes of their own, as one model. */
export function dressed(clothes: Readonly<Record<"hair" | "shirt" | "trousers", number>>): Mesh {
  const colours = new Map([
    [HAIR, packColour(clothes.hair)],
    [SHIRT, packColour(clothes.shirt)],
    [TROUSERS, packColour(clothes.trousers)],
  ]);
  const { vertices, faces } = join(head, torso, arms, hands, legs, feet);
  const dyed = faces.map((face) => ({ ...face, colour: colours.get(face.colour) ?? face.colour }));
  return { vertices, faces: dyed };
}

/** What a new player wears: a kit for each slot. */
export const plainClothes = new Map(PARTS.map(({ slot }, part) => [slot, part]));
