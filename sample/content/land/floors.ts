// What the ground consists of, and what is laid over it, by the numbers of their records.
import type { Overlay } from "../../encode/configs";
import { PATTERN } from "../patterns";

export const SOIL = { meadow: 0, woodland: 1, shore: 2, heath: 3, rock: 4 } as const;

/** Soils blend into each other. */
export const soils = new Map<number, number>([
  [SOIL.meadow, 0x5f8636],
  [SOIL.woodland, 0x456a31],
  [SOIL.shore, 0xb3a36c],
  [SOIL.heath, 0x7c8145],
  [SOIL.rock, 0x807b72],
]);

export const FLOOR = {
  gravel: 0,
  field: 1,
  water: 2,
  cobbles: 3,
  planks: 4,
  flagstones: 5,
} as const;

export const floors = new Map<number, Overlay>([
  [FLOOR.gravel, { rgb: 0xa48e64 }],
  [FLOOR.field, { rgb: 0x8a6a3e }],
  [FLOOR.water, { rgb: 0x4a80a0, texture: PATTERN.water }],
  [FLOOR.cobbles, { rgb: 0x8f897d, texture: PATTERN.cobbles }],
  [FLOOR.planks, { rgb: 0x8f6c45, texture: PATTERN.planks }],
  [FLOOR.flagstones, { rgb: 0x77736c, texture: PATTERN.flagstones }],
]);
