// The spell book. The client knows each spell by the number of its sign, and what it needs.
import type { Part } from "../../../encode/interfaces";
import type { Painting } from "../../../paint/Painting";
import { rgb } from "../../../paint/Painting";
import * as icons from "../../art/spellIcons";
import { faded } from "../../art/windows";
import { ACTION, spell } from "../parts";
import { sidePanel } from "../window";

/**
 * One table, SPELLS, yields both the spell book's panel and the pictures that it refers to. A
 * spell's position in the table sets its cell and its two sprite numbers, while its component
 * number is written out in the table. The panel holds just the sprite numbers, and spellArt
 * delivers the paintings under the same numbers, so the two must come from the same state of the
 * table.
 */
export const SPELL_BOOK = 1151;
/** The kind that the client reads spells by. */
const SPELL = 1016;

/**
 * The first argument of missile is the rank of the spell, from 0 for the strikes through bolts,
 * blasts and waves to 4 for the surges; the second is one of these elements.
 */
const { AIR, EARTH, FIRE, missile, teleport, WATER } = icons;
/**
 * The order is that of the enchantments: STONES[0] is the sign of Lvl-1 Enchant and STONES[6] that
 * of Lvl-7, so a colour put in between would give later levels the wrong stone.
 */
const STONES = [0x4f7fd0, 0x4fb060, 0xd04040, 0xe8f0f4, 0x8a4fc0, 0x30303a, 0xe08030].map((stone) =>
  icons.enchant(rgb(stone)),
);

/** By level: the spell's number in the client, its name and its sign. */
const SPELLS: readonly (readonly [id: number, name: string, icon: Painting])[] = [
  [1195, "Home Teleport", icons.home],
  [1152, "Wind strike", missile(0, AIR)],
  [1153, "Confuse", icons.weaken(rgb(0xc8b060), 1)],
  [569, "Enchant Crossbow Bolt", icons.crossbowBolt],
  [1154, "Water Strike", missile(0, WATER)],
  [1155, "Lvl-1 Enchant", STONES[0]],
  [1156, "Earth Strike", missile(0, EARTH)],
  [1157, "Weaken", icons.weaken(rgb(0x6a9a50), 1)],
  [1158, "Fire Strike", missile(0, FIRE)],
  [1159, "Bones to Bananas", icons.bonesTo(rgb(0xf0d040))],
  [1160, "Wind Bolt", missile(1, AIR)],
  [1161, "Curse", icons.weaken(rgb(0xa05a9a), 1)],
  [1572, "Bind", icons.bind(1)],
  [1162, "Low Level Alchemy", icons.alchemy(false)],
  [1163, "Water Bolt", missile(1, WATER)],
  [1164, "Monster Teleport", teleport(rgb(0x9a4040))],
  [1165, "Lvl-2 Enchant", STONES[1]],
  [1166, "Earth Bolt", missile(1, EARTH)],
  [1167, "Bossing Teleport", teleport(rgb(0xc07030))],
  [1168, "Telekinetic Grab", icons.grab],
  [1169, "Fire Bolt", missile(1, FIRE)],
  [1170, "Skilling Teleport", teleport(rgb(0x50a060))],
  [1171, "Crumble Undead", icons.crumble],
  [570, "Teleport to House", teleport(rgb(0xd8b878))],
  [1172, "Wind Blast", missile(2, AIR)],
  [1173, "Superheat Item", icons.superheat],
  [1174, "Dungeon Teleport", teleport(rgb(0x7a746c))],
  [1175, "Water Blast", missile(2, WATER)],
  [1176, "Lvl-3 Enchant", STONES[2]],
  [1539, "Orban Blast", icons.staff(FIRE)],
  [1582, "Snare", icons.bind(2)],
  [12_037, "Magic Dart", icons.dart],
  [1540, "Minigame Teleport", teleport(rgb(0xd070a0))],
  [1177, "Earth Blast", missile(2, EARTH)],
  [1178, "High Level Alchemy", icons.alchemy(true)],
  [1179, "Charge Water Orb", icons.chargeOrb(WATER)],
  [1180, "Lvl-4 Enchant", STONES[3]],
  [1541, "Wilderness Teleport", teleport(rgb(0x5a4a40))],
  [1181, "Fire Blast", missile(2, FIRE)],
  [1182, "Charge Earth Orb", icons.chargeOrb(EARTH)],
  [1190, "Solamir Strike", icons.staff(rgb(0x6fb0f0))],
  [1191, "Claws of Gelthar", icons.staff(rgb(0x60b050))],
  [1192, "Flames of Zerakh", icons.staff(rgb(0xd04040))],
  [15_877, "Bones to Peaches", icons.bonesTo(rgb(0xf0a070))],
  [7455, "City Teleport", teleport(rgb(0xb0b0c0))],
  [1183, "Wind Wave", missile(3, AIR)],
  [1184, "Charge Fire Orb", icons.chargeOrb(FIRE)],
  [18_470, "Teleport to Palm Atoll", teleport(rgb(0x50c0b0))],
  [1185, "Water Wave", missile(3, WATER)],
  [1186, "Charge Air Orb", icons.chargeOrb(AIR)],
  [1542, "Vulnerability", icons.weaken(rgb(0xc8b060), 3)],
  [1187, "Lvl-5 Enchant", STONES[4]],
  [577, "Teleport to Corvend", teleport(rgb(0x6a70d0))],
  [1188, "Earth Wave", missile(3, EARTH)],
  [1543, "Enfeeble", icons.weaken(rgb(0x6a9a50), 3)],
  [12_425, "Teleother Lowbridge", icons.teleportOther(rgb(0x50a060))],
  [1189, "Fire Wave", missile(3, FIRE)],
  [1592, "Entangle", icons.bind(3)],
  [1193, "Charge", icons.charge],
  [1562, "Stun", icons.weaken(rgb(0xa05a9a), 3)],
  [571, "Air Surge", missile(4, AIR)],
  [12_435, "Teleother Faldren", icons.teleportOther(rgb(0xb0b0c0))],
  [572, "Water Surge", missile(4, WATER)],
  [573, "Teleport to Bounty Target", teleport(rgb(0xd04040))],
  [12_445, "Tele Block", icons.teleportBlock],
  [6003, "Lvl-6 Enchant", STONES[5]],
  [574, "Earth Surge", missile(4, EARTH)],
  [12_455, "Teleother Castlemere", icons.teleportOther(rgb(0xc07030))],
  [575, "Lvl-7 Enchant", STONES[6]],
  [576, "Fire Surge", missile(4, FIRE)],
];

/**
 * Eight signs of 20, set 23 apart from x = 5, end at 186. The 70 spells fill nine rows, the last
 * of which starts at y = 230.
 */
const COLUMNS = 8;
const CELL = { width: 23, height: 28 };
/** Spells have a sprite store to themselves: first the signs as they are, then those that can't be cast. */
const FIRST_FADED = 100;

/**
 * Wind Blast, at position 24, opens the fourth row at x = 5 and y = 90, with sprite 25 when it can
 * be cast and 124 when it can't. Moving a spell in the table changes its place and sprites but not
 * its component, which also serves as its hover number.
 */
export const spellBook = sidePanel(
  SPELL_BOOK,
  37_700,
  SPELLS.map(
    ([id, name], at): Part => [
      5 + (at % COLUMNS) * CELL.width,
      6 + Math.floor(at / COLUMNS) * CELL.height,
      spell(id, {
        contentType: SPELL,
        atActionType: ACTION.spell,
        hoverType: id,
        width: 20,
        height: 20,
        spellName: name,
        actions: [`Cast <col=65280>${name}`],
        enabledSpriteId: at + 1,
        disabledSpriteId: FIRST_FADED + at,
      }),
    ],
  ),
);

/**
 * Puts two paintings in the map for a spell, the sign at its position plus 1 and a faded copy at
 * its position plus 100; number 0 stays unused. The ranges are 1 to 70 and 100 to 169 now. A
 * hundredth spell would get sprite 100 as well, and its sign would replace the faded one of the
 * first spell, since a Map keeps the later entry for a key.
 */
export const spellArt = (): ReadonlyMap<number, Painting> =>
  new Map(
    SPELLS.flatMap(([, , icon], at): [number, Painting][] => [
      [at + 1, icon],
      [FIRST_FADED + at, faded(icon, 0.45)],
    ]),
  );
