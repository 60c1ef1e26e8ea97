// What the game changes about NPCs. Null takes away what the cache has in a field.
import type { NpcDefinition } from "../../npc";
import { patchTable } from "../patch";

/** The animation for standing, and the one for all movement. */
const animations = (idle: number, walk = idle) => ({
  idle,
  walk,
  back: walk,
  left: walk,
  right: walk,
  runAnim: walk,
});

/**
 * The second of five slots holds the option. `assignPatch` hands lists of options on as they are,
 * so all NPCs patched with this one hold the very same array. `patchTable` freezes it, and a write
 * to a slot through one definition throws instead of changing the others. To alter a single NPC,
 * give it a new list, as 10248 does: it spreads this one and adds a null, which makes six slots.
 */
const ATTACK = [null, "Attack", null, null, null];

/** Vintage NPCs. */
export const NPC_VARN_PATCH_TABLE = patchTable<NpcDefinition>(
  `
    20311, 20500, 20501, 22668, 23081-23084, 23481, 24736, 25000, 25001, 25523, 26771, 26823,
    27145-27147, 27370, 27585, 27981, 28094, 30961, 31247, 31805, 32064, 32223, 32237, 32238,
    32240-32246, 32297, 32353, 40000, 56000-56048
  `,
  {
    20500: {
      name: "Siren ash fiend",
      options: ATTACK,
      bodyModels: [36012],
      headModels: null,
      colorChange: [0, 0.8, 0.6],
      combatLevel: 301,
      size: 4,
      ambient: 30,
      contrast: 150,
      ...animations(1829, 1828),
      oldColors: null,
      newColors: null,
    },
    25000: {
      name: "Fishing spot",
      options: ["Small Net", null, "Bait", null, null],
      bodyModels: [41238],
      ...animations(7634),
      turnSpeed: 32,
      miniMap: false,
      oldColors: null,
      newColors: null,
    },
    27145: { name: "Horned Ape", headIcon: 1 },
    27146: { name: "Horned Ape", headIcon: 2 },
    27147: { name: "Horned Ape", headIcon: 0 },
    32353: { name: "Lord Malgaroth", options: [null, null, null, null, null, null] },
    56006: {
      name: "Ruined Pillar",
      options: [null, null, null, null, null],
      bodyModels: [48447],
      combatLevel: 0,
      size: 3,
    },
    // Drawn and animated by the rules of the middle editions.
    56044: {
      isHm2: true,
      varnic: false,
      priority: true,
      size: 4,
      scaleXZ: 480,
      scaleY: 480,
      scaleZ: 480,
      ...animations(808, 819),
    },
    56047: {
      name: "<col=00ffff>Dark throne</col>",
      bodyModels: [9832, 32530],
      headModels: [4704],
      combatLevel: 0,
      size: 7,
      miniMap: false,
      ...animations(12153),
    },
    56048: {
      interactable: false,
      miniMap: false,
      bodyModels: [16984],
      combatLevel: 1,
      idle: 12117,
      size: 7,
    },
  },
);

/**
 * Nine rows share this object. Only the number 30 gets into their definitions, where it replaces
 * `scaleXZ`; `scaleY` and all other fields keep what was read. Ids 311 and 317 are left out of
 * both the list of ids and the patches. The two must agree in one direction: a patch whose id the
 * list lacks makes `patchTable` throw while the module loads, but an id without a patch is fine.
 */
const THIN = { scaleXZ: 30 };
/**
 * The common part of 1274 to 1277. Each row spreads it first and then adds its own fields, so a
 * field named after the spread wins over the one here. Only 1274 sets a name; the other three keep
 * the one that was read. `animations(1310, 1311)` gives 1310 for standing and 1311 for walking,
 * running, stepping back and both sides. The spread is shallow, so the rows share the lists, but
 * `bodyModels` becomes a new Int32Array for each definition.
 */
const CRAB = {
  bodyModels: [4399, 4400],
  combatLevel: 250,
  scaleXZ: 80,
  scaleY: 80,
  ...animations(1310, 1311),
  options: ATTACK,
};
/**
 * Eight models that 18970 and 18989 both use. `bodyModels` is one of the fields that `assignPatch`
 * turns into an Int32Array, so each definition gets its own copy and may change it without
 * touching the other. The order of the ids is kept. Like the constants above, it has to stand
 * before the table, which is built as soon as the module loads.
 */
const HUMAN_BODY = [215, 246, 292, 326, 151, 177, 12138, 181];

/** NPCs of the middle editions. */
export const NPC_NEW_PATCH_TABLE = patchTable<NpcDefinition>(
  `
    11, 181, 220, 230, 309, 310, 312-316, 318, 319, 455, 494, 519, 520, 541, 550, 590, 599,
    658-660, 795, 872, 961, 1269, 1274-1277, 1320, 1434, 1595, 1685, 1835, 1862, 1913, 1915,
    1917, 1977, 1990, 2305, 2593, 2639, 2999, 3000, 3098, 3305, 3335, 3395, 3705, 3709, 3789,
    4710, 5090, 5092, 5121, 5477, 5547, 5908, 5913, 6203, 6222, 6537, 6539, 7137, 7875, 7913,
    8274, 8444, 8500, 8528, 8540, 8832, 8842, 8977, 9000-9002, 9005, 9008, 9010-9012, 9020-9025,
    9028-9031, 9369, 9371, 9400, 9714, 9769, 9771, 9774, 10248, 10272, 10300, 10320, 10324,
    10328, 10332, 10336, 10340, 10344, 10348, 10352, 10356, 10360, 10402, 10430, 10451, 10516,
    10537, 10560, 10564, 10568, 10572, 10576, 10580, 10584, 10588, 10592, 10596, 10600, 10848,
    10866, 11226, 11275, 11524, 12377, 12378, 12841, 12844, 13644, 13834, 13930, 13960, 13962,
    14207-14210, 14384, 15001-15005, 15007, 15008, 15010-15028, 18967-18981, 18985, 18989-18999,
    19006
  `,
  {
    181: animations(808, 819),
    309: THIN,
    310: THIN,
    312: THIN,
    313: THIN,
    314: THIN,
    315: THIN,
    316: THIN,
    318: THIN,
    319: THIN,
    1274: { ...CRAB, name: "Crabby (magic)", colorChange: [0, 0, 0.85] },
    1275: { ...CRAB, colorChange: [0, 0.3, 0] },
    1276: { ...CRAB, colorChange: [0.8, 0, 0] },
    1277: { ...CRAB, colorChange: [0.9, 0.63, 0] },
    5092: { bodyModels: [], name: null },
    9002: {
      name: "Starfire Warrior",
      combatLevel: 150,
      ...animations(7047, 1059),
      miniMap: true,
      ambient: 0,
      options: ATTACK,
    },
    10248: { options: [...ATTACK, null] },
    15010: {
      name: "Giant rat",
      ...animations(65535, 14862),
      bodyModels: [61019, 61013, 61023],
      headModels: null,
      combatLevel: 4,
      size: 2,
      options: [null, "Attack", "Mark", null, null],
    },
    18970: {
      name: "Void Warrior",
      equipmentNpc: {
        equipment: [7462, 41840, 43073, 43072, 11665, 52324],
        gender: 0,
        kits: [],
      },
      bodyModels: HUMAN_BODY,
      combatLevel: 474,
      scaleXZ: 180,
      scaleY: 180,
      scaleZ: 180,
      ...animations(808, 819),
      options: ATTACK,
    },
    18989: {
      name: "Deal Credit",
      alwaysAnimateIdle: true,
      bodyModels: HUMAN_BODY,
      ...animations(862, 819),
      combatLevel: 0,
      options: ["Trade", null, null, null, null],
    },
    19006: {
      name: "Pet Vargoth",
      custom: true,
      is718: false,
      bodyModels: [23],
      scaleXZ: 20,
      scaleY: 20,
      idle: 12202,
      walk: 12203,
      left: 12203,
      combatLevel: 0,
      options: ["Talk-to", null, "Pick-up", null, null, null],
    },
  },
);
