// How the player is doing, and what the player can do.
import { fields, fixed, type GamePacket, small } from "./packet";

export const SKILL = { attack: 0, hitpoints: 3, prayer: 5, magic: 6, delving: 24 } as const;

export const skillLevel = (
  skill: number,
  level: number,
  experience: number,
  fullLevel = level,
): GamePacket =>
  fixed(134, fields().byte(skill).intMixed(experience).short(level).short(fullLevel));

export const experienceGained = (skill: number, gained: number): GamePacket =>
  fixed(124, fields().byte(skill).int(gained).int(0)); // clients pass over the last field

export const totalExperience = (total: bigint): GamePacket => fixed(45, fields().long(total));

const oneByte =
  (opcode: number) =>
  (value: number): GamePacket =>
    fixed(opcode, fields().byte(value));

/** In percent. */
export const runEnergy = oneByte(110);
export const running = oneByte(113);
export const specialAttack = oneByte(108);
export const specialEnergy = oneByte(111);
export const ironman = oneByte(112);
export const rights = oneByte(127);
export const multiwayIcon = oneByte(61);

export const weight = (kilograms: number): GamePacket => fixed(240, fields().short(kilograms));
export const poison = (strength: number): GamePacket => fixed(91, fields().short(strength));
export const venom = (strength: number): GamePacket => fixed(90, fields().short(strength));
export const autocast = (spell: number): GamePacket => fixed(38, fields().short(spell));

/** What a player can do with others; `mode` tells whether a click does it. */
export const playerOption = (option: number, text: string, mode = 0): GamePacket =>
  small(104, fields().byteNeg(option).byteAdd(mode).text(text));

/** What a side tab shows. */
export const sideTab = (tab: number, id: number): GamePacket =>
  fixed(71, fields().int(id).byteAdd(tab));

export const selectTab = (tab: number): GamePacket => fixed(106, fields().byteNeg(tab));

/** An icon for something that wears off; `counts` shows the seconds that are left. */
export const effectTimer = (sprite: number, seconds: number, counts: boolean): GamePacket =>
  fixed(54, fields().flag(counts).short(seconds).int(sprite));

export const endEffectTimer = (sprite: number): GamePacket => fixed(55, fields().int(sprite));
