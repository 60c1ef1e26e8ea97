// What the old hen has put by for those who come back from below. The client's shop knows each by its
// number.
import { packColour } from "../../encode/colour";
import type { Item, View } from "../../encode/items";
import type { Mesh } from "../../encode/model";
import type { Dyes } from "../../encode/people";
import { laidDown, placed } from "../models/placed";
import * as food from "./food";
import * as tools from "./tools";
import * as wares from "./wares";

const FIRST_MODEL = 560;
const STEEL = packColour(0xa9b0b6);
const SHIELD = packColour(0x9c3b30);
const STONE_OF_STAFF = packColour(0x58c0d8);

/** Across the picture, as tools lie. */
const lying = (mesh: Mesh): Mesh => placed(placed(mesh, { turned: 90 }), { tipped: 90 });
const across = (zoom: number): View => ({ tipped: 440, turned: 756, zoom });
const fromAbove = (zoom: number): View => ({ tipped: 150, turned: 200, zoom });
const upright: View = { zoom: 760, tipped: 90, turned: 100, rolled: 80 };

interface Shape {
  readonly mesh: Mesh;
  readonly view: View;
  /** The colour that tells one from another. */
  readonly kind: number;
}

const SHAPES = {
  sword: { mesh: lying(tools.sword), view: across(960), kind: STEEL },
  staff: { mesh: lying(tools.staff), view: across(1560), kind: STONE_OF_STAFF },
  shield: { mesh: tools.shield, view: { zoom: 900, tipped: 80, turned: 200 }, kind: SHIELD },
  pickaxe: { mesh: lying(tools.pickaxe), view: across(880), kind: STEEL },
  hatchet: { mesh: lying(tools.hatchet), view: across(680), kind: STEEL },
  flask: { mesh: wares.potion, view: upright, kind: wares.KIND },
  bar: { mesh: wares.bar, view: fromAbove(760), kind: wares.KIND },
  ore: { mesh: wares.ore, view: fromAbove(640), kind: wares.KIND },
  bucket: { mesh: wares.bucket, view: fromAbove(800), kind: wares.KIND },
  cheese: { mesh: food.cheese, view: fromAbove(880), kind: packColour(0xe6b64a) },
} as const satisfies Record<string, Shape>;
type ShapeName = keyof typeof SHAPES;

/** In the order of the shop, with the Delving level that each needs and what it costs in tokens. */
const REWARDS: readonly (readonly [
  number: number,
  name: string,
  shape: ShapeName,
  colour: number,
  level: number,
  cost: number,
])[] = [
  [18337, "Bottomless bucket", "bucket", 0x4a86b0, 21, 340_000],
  [19675, "Bucket of moonlight", "bucket", 0xd8dcf0, 21, 340_000],
  [18338, "Lucky pebbles", "ore", 0x6aa86a, 25, 20_000],
  [18336, "Pebbles of patience", "ore", 0x8a6ac0, 25, 100_000],
  [18333, "Tin of polish", "flask", 0xd8b63c, 30, 65_000],
  [19886, "Bottled echo", "flask", 0x7ab8c8, 30, 85_000],
  [19671, "Bottled Tuesday", "flask", 0x9a9a8a, 30, 400_000],
  [18339, "Coal that stays warm", "ore", 0xd0602c, 35, 40_000],
  [19890, "Very good hatchet", "hatchet", 0x5a8a5a, 49, 200_000],
  [18330, "Silver ladle", "bar", 0xd0d4dc, 45, 100_000],
  [18365, "Hen's hatchet", "hatchet", 0xc9a030, 45, 400_000],
  [18367, "Mole's pickaxe", "pickaxe", 0x6a5a50, 45, 400_000],
  [18369, "Frost pickaxe", "pickaxe", 0x8ac8e0, 45, 400_000],
  [18371, "Apprentice's sword", "sword", 0x9a7ac0, 45, 400_000],
  [18373, "Sword with a story", "sword", 0xc07a5a, 45, 400_000],
  [18342, "Lamplighter's staff", "staff", 0xf0c860, 45, 100_000],
  [18346, "Staff that hums", "staff", 0x6ac08a, 48, 430_000],
  [19892, "Staff that knows the tune", "staff", 0xc06a9a, 48, 400_000],
  [18334, "Flask of second wind", "flask", 0x5aa8d8, 50, 155_000],
  [19893, "Flask of third wind", "flask", 0x3a78b8, 50, 450_000],
  [18341, "Bar of cellar iron", "bar", 0x5a5a64, 53, 125_000],
  [19670, "Blue cheese", "cheese", 0xa8b8c8, 55, 200_000],
  [18340, "Bar of old gold", "bar", 0xd8a830, 60, 440_000],
  [19887, "Red cheese", "cheese", 0xd07050, 60, 170_000],
  [19669, "Green cheese", "cheese", 0x9ab860, 62, 500_000],
  [18343, "Shield of good manners", "shield", 0x4a6aa0, 65, 1_070_000],
  [18335, "Flask of courage", "flask", 0xc03a3a, 70, 305_000],
  [19889, "Shield of bad manners", "shield", 0x50603a, 70, 650_000],
  [18347, "Staff of small thunder", "staff", 0xf0f060, 73, 485_000],
  [18839, "Everburning ember", "ore", 0xf05020, 74, 1_400_000],
  [18344, "Staff of large thunder", "staff", 0x7080f0, 77, 1_530_000],
  [18349, "Midnight sword", "sword", 0x3a3a70, 80, 2_000_000],
  [18351, "Dawn sword", "sword", 0xe8a070, 80, 2_000_000],
  [18353, "Midnight pickaxe", "pickaxe", 0x3a3a70, 80, 2_000_000],
  [18355, "Midnight staff", "staff", 0x3a3a90, 80, 2_000_000],
  [18357, "Dawn hatchet", "hatchet", 0xe8a070, 80, 2_000_000],
  [18359, "Midnight shield", "shield", 0x3a3a70, 80, 2_000_000],
  [18361, "Dawn shield", "shield", 0xe8a070, 80, 2_000_000],
  [18363, "Dusk shield", "shield", 0x8a5a80, 80, 2_000_000],
  [19894, "Cheese of the deep", "cheese", 0x6a78a0, 80, 850_000],
  [19888, "The good cheese", "cheese", 0xf8d860, 90, 350_000],
  [18348, "Old hen's wisdom", "flask", 0xe8e0c8, 1, 10],
];

export const rewardPrices = REWARDS.map(([item, , , , level, cost]) => ({ item, level, cost }));

const shapes = Object.keys(SHAPES);
const modelOf = (shape: ShapeName): number => FIRST_MODEL + shapes.indexOf(shape);

export const rewardModels: ReadonlyMap<number, Mesh> = new Map(
  Object.values<Shape>(SHAPES).map(({ mesh }, at) => [FIRST_MODEL + at, laidDown(mesh)]),
);

export const rewards: ReadonlyMap<number, Item> = new Map(
  REWARDS.map(([number, name, shape, colour]) => {
    const { view, kind }: Shape = SHAPES[shape];
    const dyes: Dyes = new Map([[kind, packColour(colour)]]);
    return [number, { name, model: modelOf(shape), view, dyes }];
  }),
);
