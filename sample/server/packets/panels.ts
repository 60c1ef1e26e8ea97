// Panels that the client draws itself: the map of a dungeon party, and the town hall's tasks.
import { fields, type GamePacket, large, small, type Tile } from "./packet";

/**
 * Map messages share opcode 62 and differ by their first byte, the kind. That byte counts towards
 * the 255 that `small` allows, so a body of more than 254 bytes throws a RangeError.
 */
const dungeon = (kind: number, body = fields()): GamePacket =>
  small(62, fields().byte(kind).bytes(body.toBytes()));

export const startDungeon = (size: number): GamePacket => dungeon(0, fields().byte(size));

/** Keys by their numbers in the client's list. */
export const dungeonProgress = (deaths: number, keys: readonly number[]): GamePacket =>
  dungeon(1, fields().byte(deaths).byte(keys.length).bytes(keys));

export interface Room {
  readonly at: Tile;
  readonly type: number;
  /** 1 south, 2 west, 4 north, 8 east. */
  readonly doors: number;
  readonly critical: boolean;
}

/**
 * Door bits add up: a room open to the south and north sends 1 + 4 = 5.
 */
export const dungeonRoom = ({ at, type, doors, critical }: Room): GamePacket =>
  dungeon(2, fields().byte(at.x).byte(at.y).byte(type).byte(doors).flag(critical));

/**
 * `place` travels only here; moving and leaving name the player by `name` alone.
 */
export const joinDungeon = (name: string, place: number, room: Tile): GamePacket =>
  dungeon(3, fields().textNul(name).byte(place).byte(room.x).byte(room.y));

export const moveInDungeon = (name: string, room: Tile): GamePacket =>
  dungeon(4, fields().textNul(name).byte(room.x).byte(room.y));

export const leaveDungeon = (name: string): GamePacket => dungeon(5, fields().textNul(name));

/** In percent. */
export const dungeonBar = (filled: number): GamePacket => dungeon(6, fields().byte(filled));

export const endDungeon = (): GamePacket => dungeon(255);

/**
 * `townTasks` tells the two shapes apart by whether the key `locked` is present, not by its value.
 */
export type TownTask =
  | { readonly locked: true; readonly townLevel: number }
  | {
      readonly completed: boolean;
      readonly description: string;
      readonly required: number;
      readonly progress: number;
      readonly difficulty: number;
      readonly experience: number;
      readonly points: number;
      readonly kept: boolean;
    };

/**
 * Opens each slot and decides what follows: nothing for `none`, a short for `locked`, the full
 * task otherwise.
 */
const TASK = { locked: 0, active: 1, completed: 2, none: 3 } as const;

/** One task a slot; null leaves it empty. */
export function townTasks(
  tasks: readonly (TownTask | null)[],
  locksAllowed: number,
  rerollsLeft: number,
): GamePacket {
  // The count includes empty slots, as each of them still writes its status byte.
  const body = fields().byte(locksAllowed).byte(rerollsLeft).byte(tasks.length);
  for (const task of tasks) {
    // Null has to be ruled out first, because `in` throws a TypeError on it.
    if (task === null) body.byte(TASK.none);
    else if ("locked" in task) body.byte(TASK.locked).short(task.townLevel);
    else {
      body.byte(task.completed ? TASK.completed : TASK.active).text(task.description);
      body.int(task.required).int(task.progress).byte(task.difficulty);
      body.int(task.experience).int(task.points).flag(task.kept);
    }
  }
  // Several descriptions can outgrow 255 bytes, hence the two-byte length.
  return large(222, body);
}
