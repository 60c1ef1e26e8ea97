// The board with the townhall's tasks, as the server sends it.
import type { ByteBuf } from "../../io/ByteBuf";

const TOWNHALL_BOARD_SIZE = 8;

export const TOWNHALL_STATE_LEVEL_LOCKED = 0;
export const TOWNHALL_STATE_ACTIVE = 1;
export const TOWNHALL_STATE_COMPLETED = 2;
const TOWNHALL_STATE_EMPTY = 3;

/** A line of a card breaks before the word that brings it to this length. */
const LINE_LENGTH = 11;
export const LINE_BREAK = "_";

export interface TownhallTask {
  readonly state: number;
  /** The townhall's level at which a locked place opens. */
  readonly unlockLevel: number;
  /** Words with a blank after each, and "_" for each line break. */
  readonly description: string;
  readonly required: number;
  readonly progress: number;
  readonly difficulty: number;
  readonly exp: number;
  readonly points: number;
  /** It stays when the others are exchanged. */
  readonly retained: boolean;
  /** The card shows its back; only the player's clicks change that. */
  flipped: boolean;
}

export interface TownhallBoard {
  taskLocksAllowed: number;
  rerollsRemaining: number;
  /** By place; null where there is no task. */
  tasks: readonly (TownhallTask | null)[];
}

type TownhallUpdate = Readonly<TownhallBoard>;

export const newTownhallBoard = (): TownhallBoard => ({
  taskLocksAllowed: 0,
  rerollsRemaining: 0,
  tasks: Array<null>(TOWNHALL_BOARD_SIZE).fill(null),
});

export function applyTownhallBoard(board: TownhallBoard, update: TownhallUpdate): void {
  board.taskLocksAllowed = update.taskLocksAllowed;
  board.rerollsRemaining = update.rerollsRemaining;
  board.tasks = update.tasks;
}

/** Reads the whole board. Places without a task are null; tasks that find no place are dropped. */
export function decodeTownhallBoard(buf: ByteBuf): TownhallUpdate {
  const taskLocksAllowed = buf.readUByte();
  const rerollsRemaining = buf.readUByte();
  const count = buf.readUByte();
  const tasks: (TownhallTask | null)[] = new Array(TOWNHALL_BOARD_SIZE).fill(null);
  for (let slot = 0; slot < count; slot++) {
    const task = readTask(buf);
    if (slot < TOWNHALL_BOARD_SIZE) tasks[slot] = task;
  }
  return { taskLocksAllowed, rerollsRemaining, tasks };
}

function readTask(buf: ByteBuf): TownhallTask {
  const state = buf.readUByte();
  if (state === TOWNHALL_STATE_LEVEL_LOCKED) return emptyTask(state, buf.readUShort());
  if (state === TOWNHALL_STATE_EMPTY) return emptyTask(state, 0);
  return {
    state,
    unlockLevel: 0,
    description: formatTownhallDescription(buf.readStringLF()),
    required: buf.readInt(),
    progress: buf.readInt(),
    difficulty: buf.readUByte(),
    exp: buf.readInt(),
    points: buf.readInt(),
    retained: buf.readUByte() === 1,
    flipped: false,
  };
}

export const emptyTask = (state: number, unlockLevel: number): TownhallTask => ({
  state,
  unlockLevel,
  description: "",
  required: 0,
  progress: 0,
  difficulty: 0,
  exp: 0,
  points: 0,
  retained: false,
  flipped: false,
});

/** Breaks a text into lines. The word that begins a line doesn't count towards its length. */
export function formatTownhallDescription(text: string): string {
  let description = "";
  let length = 0;
  for (const word of vmSplitOnSpace(text)) {
    length += word.length + 1;
    if (length >= LINE_LENGTH) {
      description += LINE_BREAK;
      length = 0;
    }
    description += `${word} `;
  }
  return description;
}

/** Splits at each blank; blanks at the end add no empty words. */
function vmSplitOnSpace(text: string): string[] {
  const words = text.split(" ");
  while (words.length > 1 && words.at(-1) === "") words.pop();
  return words;
}
