// What can be made at the forge.
import type { ItemName } from "./items";

/**
 * Lists what the forge can make, as plain data: a recipe pairs one product with the count of each
 * ingredient, and leaves out items it does not need.
 */
export interface Recipe {
  readonly makes: ItemName;
  readonly from: Partial<Readonly<Record<ItemName, number>>>;
  /**
   * Written by hand, not worked out from the counts, so both must change together.
   */
  readonly inWords: string;
}

export const RECIPES: readonly Recipe[] = [
  { makes: "bronzeBar", from: { copperOre: 1 }, inWords: "Copper ore" },
  { makes: "ironBar", from: { ironOre: 1, coal: 1 }, inWords: "Iron ore and coal" },
  { makes: "goldBar", from: { goldOre: 1, coal: 1 }, inWords: "Gold ore and coal" },
  { makes: "hammer", from: { bronzeBar: 1 }, inWords: "A bronze bar" },
  { makes: "rake", from: { bronzeBar: 1 }, inWords: "A bronze bar" },
  { makes: "hatchet", from: { ironBar: 1 }, inWords: "An iron bar" },
  { makes: "pickaxe", from: { ironBar: 2 }, inWords: "Two iron bars" },
  { makes: "sword", from: { ironBar: 3 }, inWords: "Three iron bars" },
];
