// All items with their numbers, their models and how their pictures are taken.
import { packColour } from "../../encode/colour";
import type { Item, Note, View } from "../../encode/items";
import type { Mesh } from "../../encode/model";
import type { Dyes } from "../../encode/people";
import { laidDown, placed } from "../models/placed";
import { DYES, type Garment, garmentModel, garmentModels } from "../people/clothes";
import * as food from "./food";
import * as tools from "./tools";
import * as wares from "./wares";

/**
 * An item before it has a model number: it carries the mesh itself, and record looks up the number
 * later.
 */
interface Ware extends Pick<Item, "name" | "options" | "stacks" | "tradeable" | "value"> {
  readonly mesh: Mesh;
  readonly view: View;
  readonly dyes?: Dyes;
  /** What men and women wear of it. */
  readonly worn?: readonly [men: readonly number[], women: readonly number[]];
}

const fromAbove = { tipped: 150, turned: 200 };
/** A long thing that lies on its side, across the picture. */
const across = { tipped: 440, turned: 756 };
/**
 * Two steps, because the turn has to come before the tipping.
 */
const lying = (mesh: Mesh): Mesh => placed(placed(mesh, { turned: 90 }), { tipped: 90 });
/**
 * Dyes only the one colour that stands for the kind, so that wares of different kinds can share a
 * mesh.
 */
const kind = (rgb: number): Dyes => new Map([[wares.KIND, packColour(rgb)]]);

/**
 * What the last argument gives wins over the usual view from above.
 */
const eaten = (name: string, mesh: Mesh, zoom: number, view: Partial<View> = {}): Ware => ({
  name,
  mesh,
  view: { ...fromAbove, zoom, ...view },
  options: ["Eat"],
});
const tool = (name: string, mesh: Mesh, zoom: number): Ware => ({
  name,
  mesh: lying(mesh),
  view: { ...across, zoom },
});
/**
 * Every ore has the very same mesh object and differs by its dye, so all ores come to share one
 * model. Bars and potions do likewise.
 */
const ore = (name: string, rgb: number): Ware => ({
  name: `${name} ore`,
  mesh: wares.ore,
  view: { ...fromAbove, zoom: 760 },
  dyes: kind(rgb),
});
const bar = (name: string, rgb: number): Ware => ({
  name: `${name} bar`,
  mesh: wares.bar,
  view: { ...fromAbove, zoom: 900 },
  dyes: kind(rgb),
});
const potion = (name: string, rgb: number): Ware => ({
  name: `${name} potion`,
  mesh: wares.potion,
  view: { zoom: 860, tipped: 90, turned: 100, rolled: 80 },
  dyes: kind(rgb),
  options: ["Drink"],
});

/**
 * The picture shows the men's garment, also where women wear another, as with the apron. A garment
 * without a model gets an empty mesh here rather than an error.
 */
const garment = (name: string, worn: Garment, view: View, women: Garment = worn): Ware => ({
  name,
  mesh: garmentModels.get(garmentModel(worn)) ?? { vertices: [], faces: [] },
  view,
  options: ["", "Wear"],
  worn: [[garmentModel(worn)], [garmentModel(women)]],
});
/** Cloth lies flat, its front upwards. */
const spread = (ware: Ware): Ware => ({
  ...ware,
  mesh: placed(ware.mesh, { tipped: -90 }),
  view: { ...ware.view, tipped: 440, turned: 60 },
});
/**
 * Keeps the ware's own mesh for the picture and takes the garment's model only for wearing, the
 * same for men and women. Any options that the ware had are replaced.
 */
const held = (ware: Ware, worn: Garment): Ware => ({
  ...ware,
  options: ["", "Wield"],
  worn: [[garmentModel(worn)], [garmentModel(worn)]],
});

/** Its number is the client's, which dyes it. */
const DYED_CAPE = 20_767;

/**
 * The order counts: an item's number is 40 plus its place, so the apple is 40 and the trout 46. A
 * ware put in the middle renumbers those after it, and one added at the end still moves the coins,
 * the paper and the notes.
 */
const WARES = {
  apple: eaten("Apple", food.apple, 560),
  bread: eaten("Bread", food.bread, 1000),
  cheese: eaten("Cheese", food.cheese, 1120),
  pie: eaten("Redberry pie", food.pie, 920),
  carrot: eaten("Carrot", food.carrot, 860),
  cabbage: eaten("Cabbage", food.cabbage, 820),
  trout: eaten("Trout", food.fish, 1100),
  redMushroom: eaten("Red mushroom", food.mushroom, 620),
  stick: { ...tool("Stick", tools.stick, 900), options: ["Throw"] },
  hammer: tool("Hammer", tools.hammer, 900),
  rake: tool("Rake", tools.rake, 2000),
  pickaxe: tool("Pickaxe", tools.pickaxe, 1200),
  hatchet: tool("Hatchet", tools.hatchet, 980),
  bucket: {
    name: "Bucket of water",
    mesh: wares.bucket,
    view: { ...fromAbove, zoom: 960 },
    dyes: kind(0x4a86b0),
    options: ["Empty"],
  },
  copperOre: ore("Copper", 0xc0713a),
  ironOre: ore("Iron", 0x8a4a38),
  goldOre: ore("Gold", 0xe6b93c),
  coal: { name: "Coal", mesh: wares.coal, view: { ...fromAbove, zoom: 880 } },
  bronzeBar: bar("Bronze", 0xb07a3a),
  ironBar: bar("Iron", 0x9a9fa3),
  goldBar: bar("Gold", 0xe0b030),
  healing: potion("Healing", 0xc23a3a),
  energy: potion("Energy", 0x4fa65a),
  wisdom: potion("Wisdom", 0x4a6fc4),
  vial: {
    name: "Vial",
    mesh: wares.vial,
    view: { zoom: 860, tipped: 90, turned: 100, rolled: 80 },
  },
  sword: held(tool("Iron sword", tools.sword, 1240), "sword"),
  staff: held(tool("Wizard's staff", tools.staff, 2100), "staff"),
  shield: held(
    { name: "Round shield", mesh: tools.shield, view: { zoom: 1100, tipped: 80, turned: 200 } },
    "shield",
  ),
  strawHat: garment("Straw hat", "strawHat", { ...fromAbove, zoom: 1180 }),
  pointedHat: garment("Wizard's hat", "pointedHat", { ...fromAbove, zoom: 1300 }),
  cape: spread(garment("Red cape", "redCape", { zoom: 2100 })),
  apron: spread(garment("Baker's apron", "linenApron", { zoom: 1560 }, "slenderApron")),
  dyedCape: {
    ...spread(garment("Cape of many colours", "dyedCape", { zoom: 2100 })),
    options: ["", "Wear", "Dye"],
    dyes: new Map(DYES.map((colour) => [colour, colour])),
  },
  boots: garment("Leather boots", "tallBoots", { zoom: 900, tipped: 120, turned: 420 }),
} as const satisfies Record<string, Ware>;

export type ItemName = keyof typeof WARES;

const FIRST_ITEM = 40;
const FIRST_MODEL = 300;
const names = Object.keys(WARES);
const wareEntries = Object.values<Ware>(WARES);
/**
 * The dyed cape steps out of the row, and the number of its place, 72, stays unused. Places past
 * the last name find no name and simply count on, which gives coins and paper their numbers.
 */
const numberAt = (at: number): number => (names[at] === "dyedCape" ? DYED_CAPE : FIRST_ITEM + at);
export const itemNumber = (name: ItemName): number => numberAt(names.indexOf(name));

// Coins have an item for each heap, the first being the one that players have.
export const COINS = FIRST_ITEM + names.length;
const coinItems: readonly Ware[] = wares.coins.map(({ mesh, zoom = 760 }) => ({
  name: "Coins",
  mesh,
  view: { ...fromAbove, zoom },
  stacks: true,
}));
/**
 * Comes right after the last heap of coins, in step with the paper's place at the end of the list
 * of all items.
 */
const PAPER = COINS + coinItems.length;
const paper: Ware = { name: "Bank note", mesh: wares.paper, view: { ...fromAbove, zoom: 1160 } };

/**
 * Wares, coins, paper: the numbers are counted from this order, so it must match COINS and PAPER.
 * Only wares are marked as tradeable.
 */
const all = [...wareEntries.map((ware) => ({ ...ware, tradeable: true })), ...coinItems, paper];
/**
 * A set compares meshes by identity, so three ores with one mesh object yield one model, while two
 * equal meshes built apart would yield two.
 */
const meshes = [...new Set(all.map(({ mesh }) => mesh))];
export const itemModels: ReadonlyMap<number, Mesh> = new Map(
  meshes.map((mesh, at) => [FIRST_MODEL + at, laidDown(mesh)]),
);

/**
 * The first heap is the coins' own item and is left out. The second therefore has place 0 here and
 * number COINS + 1.
 */
const heaps = wares.coins.slice(1).map(({ from }, at) => ({ item: COINS + 1 + at, from }));

function record({ mesh, worn, ...ware }: Ware, number: number): Item {
  // Finds the mesh by identity as well, so it has to be the object from the list above. A copy
  // would give -1 and thus the number before the first model.
  const model = FIRST_MODEL + meshes.indexOf(mesh);
  return {
    ...ware,
    model,
    ...(worn && { worn: { male: worn[0], female: worn[1] } }),
    ...(number === COINS && { heaps }),
  };
}
export const items: ReadonlyMap<number, Item> = new Map(
  all.map((ware, at) => [numberAt(at), record(ware, numberAt(at))]),
);

/** Goods that are traded by the load also exist as a paper that stands for one. */
const NOTED = ["trout", "copperOre", "ironOre", "goldOre", "coal", "ironBar", "goldBar"] as const;
const FIRST_NOTE = PAPER + 1;
/**
 * A note has a number of its own after the paper's and points to two items: the goods it stands
 * for and the paper it is drawn on. The first one stands for trout, 46.
 */
export const notes: ReadonlyMap<number, Note> = new Map(
  NOTED.map((name, at) => [FIRST_NOTE + at, { item: itemNumber(name), paper: PAPER }]),
);
