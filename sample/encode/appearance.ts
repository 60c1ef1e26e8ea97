// What a player looks like, as the player update carries it.
import { packName } from "../server/packets/names";
import { ByteWriter } from "./ByteWriter";

const SLOTS = 13;
const IDENTITY_KIT = 256;
const ITEM = 512;
const DISGUISED = -1;
const NONE = -1;

export interface Appearance {
  readonly name: string;
  readonly title?: string;
  readonly combatLevel: number;
  readonly rights?: number;
  readonly female?: boolean;
  /** Identity kits by the equipment slot that shows them. */
  readonly kits: ReadonlyMap<number, number>;
  /** Items by their slots, over the kits. */
  readonly items?: ReadonlyMap<number, number>;
  /** Items that the player wears but doesn't show; others see `items` alone. */
  readonly hidden?: ReadonlyMap<number, number>;
  /** The kind of NPC that others see instead. */
  readonly disguise?: number;
  /** Choices for hair, torso, legs, feet and skin. */
  readonly colours?: readonly number[];
  /** Standing, turning, walking, turning round, left and right, running. */
  readonly movements?: readonly number[];
  readonly vintageMovements?: boolean;
  /** Of a completionist's cape, then of a max cape: four each. */
  readonly capeColours?: readonly number[];
  /** Tints the whole body. */
  readonly tint?: number;
  readonly prayerIcon?: number;
  readonly bountyIcon?: number;
  readonly skull?: boolean;
}

/** What each slot shows, in one number: an item, a part of the body, or nothing. */
export function equipmentOf({ kits, items = new Map() }: Pick<Appearance, "kits" | "items">) {
  return Array.from({ length: SLOTS }, (_, slot) => {
    const [item, kit] = [items.get(slot), kits.get(slot)];
    if (item !== undefined) return ITEM + item;
    return kit === undefined ? 0 : IDENTITY_KIT + kit;
  });
}

export function encodeAppearance(looks: Appearance): Uint8Array {
  const { kits, items = new Map(), hidden = new Map(), disguise, tint } = looks;
  const block = new ByteWriter().flag(looks.female).byte(looks.prayerIcon ?? NONE);
  block.byte(looks.bountyIcon ?? NONE).short(looks.skull ? 1 : 0);
  block.flag(tint !== undefined);
  if (tint !== undefined) block.int(tint);
  for (const colour of looks.capeColours ?? Array(8).fill(0)) block.int(colour);

  if (disguise !== undefined) block.int(DISGUISED).int(disguise);
  else {
    for (const shown of [new Map([...items, ...hidden]), items]) {
      for (const value of equipmentOf({ kits, items: shown })) block.int(value);
    }
  }

  for (const colour of looks.colours ?? Array(5).fill(0)) block.byte(colour);
  for (const movement of looks.movements ?? Array(7).fill(NONE)) block.short(movement);
  block.flag(looks.vintageMovements).long(packName(looks.name)).byte(looks.combatLevel);
  return block
    .short(looks.rights ?? 0)
    .text(looks.title ?? "")
    .toBytes();
}
