// A suit of armour. One of the client's own NPCs walks about in items with just these numbers, most of
// them from the oldest edition.
import { packColour } from "../../encode/colour";
import type { Item } from "../../encode/items";
import type { Mesh } from "../../encode/model";
import type { Dyes } from "../../encode/people";
import { join } from "../models/mesh";
import { laidDown } from "../models/placed";
import { arms, DYE, hands, shoes, torso, trousers } from "../people/body";
import { garmentModel, garmentModels } from "../people/clothes";

const IRON = packColour(0x8d969c);
const BRASS = packColour(0xb08a3c);
/**
 * Keys are the colours that the body's meshes are painted with, values the metal that replaces
 * them. Skin is among them, so that skin-coloured faces turn to iron too.
 */
const iron: Dyes = new Map([
  [DYE.shirt, IRON],
  [DYE.trim, BRASS],
  [DYE.trousers, packColour(0x6f787e)],
  [DYE.shoes, packColour(0x565d62)],
  [DYE.skin, packColour(0x565d62)],
]);

const FIRST_MODEL = 700;
const helm = garmentModels.get(garmentModel("helm"));
const sword = garmentModels.get(garmentModel("sword"));
// Stops the program while it loads, and lets the list below take both meshes as present.
if (!helm || !sword) throw new Error("the armour has no helm or no sword");

/**
 * The place in this list decides a piece's model numbers, so a new piece in the middle shifts
 * those of all after it. The item numbers are written out and stay.
 */
const PIECES = [
  { name: "Iron gauntlets", number: 7462, mesh: hands("broad"), zoom: 900 },
  { name: "Iron helm", number: 11665, mesh: helm, zoom: 1000 },
  { name: "Iron boots", number: 11840, mesh: shoes(DYE.shoes, 28), zoom: 900, vintage: true },
  {
    name: "Iron platebody",
    number: 13073,
    mesh: join(torso("broad", "tunic"), arms("broad", "long")),
    zoom: 1400,
    vintage: true,
  },
  { name: "Iron platelegs", number: 13072, mesh: trousers("broad"), zoom: 1500, vintage: true },
  { name: "Knight's sword", number: 22324, mesh: sword, zoom: 1240, vintage: true },
];

const worn = FIRST_MODEL;
/**
 * Models as they lie follow those as they are worn: with six pieces, 700 to 705 are worn and 706
 * to 711 laid down.
 */
const laid = FIRST_MODEL + PIECES.length;

/**
 * Places are taken before the filter, so both editions count in the whole list. The platebody
 * keeps place 3, and with it models 703 and 709, though it is only the second vintage piece.
 */
const inEdition = (vintage: boolean) =>
  [...PIECES.entries()].filter(([, piece]) => (piece.vintage ?? false) === vintage);

const itemsOf = (vintage: boolean): ReadonlyMap<number, Item> =>
  new Map(
    inEdition(vintage).map(([at, { name, number, zoom }]) => [
      number,
      {
        name,
        model: laid + at,
        view: { zoom, tipped: 100, turned: 150 },
        dyes: iron,
        worn: { male: [worn + at], female: [worn + at] },
        options: ["", "Wear"],
      },
    ]),
  );
/**
 * Must number the models just as itemsOf refers to them: each piece gives two, the mesh as it is
 * and the same one laid down.
 */
const modelsOf = (vintage: boolean): ReadonlyMap<number, Mesh> =>
  new Map(
    inEdition(vintage).flatMap(([at, { mesh }]) => [
      [worn + at, mesh],
      [laid + at, laidDown(mesh)],
    ]),
  );

export const armour = { items: itemsOf(false), models: modelsOf(false) };
export const vintageArmour = { items: itemsOf(true), models: modelsOf(true) };
