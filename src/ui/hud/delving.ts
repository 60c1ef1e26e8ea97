// What a party knows of the dungeon that it explores: the rooms found so far, who is where, the keys.
// The server sends one change at a time.
import type { ByteBuf } from "../../io/ByteBuf";

const DELVING_MAP_SIZE = 8;

export const ROOM_TYPE_BASE = 1;
export const ROOM_TYPE_BOSS = 2;

/** Bits of a room's doors. */
export const ROOM_DOOR_SOUTH = 1;
export const ROOM_DOOR_WEST = 2;
export const ROOM_DOOR_NORTH = 4;
export const ROOM_DOOR_EAST = 8;

/** The items of the keys, which packets name by their place here. */
const DELVING_KEY_IDS: readonly number[] = Array.from({ length: 64 }, (_, i) => 18202 + 2 * i);

const DELVING_START = 0;
const DELVING_UPDATE_OVERLAY = 1;
const DELVING_ADD_ROOM = 2;
const DELVING_ADD_PLAYER = 3;
const DELVING_UPDATE_PLAYER = 4;
const DELVING_REMOVE_PLAYER = 5;
const DELVING_UPDATE_BAR = 6;
const DELVING_RESET = 255;

export interface DelvingRoom {
  readonly type: number;
  readonly doors: number;
  /** It lies on the way to the boss. */
  readonly crit: boolean;
}

interface DelvingPlayer {
  readonly displayName: string;
  /** The place in the party, which decides the marker on the map. */
  index: number;
  /** The room. */
  x: number;
  y: number;
}

export interface DelvingState {
  /** The time in milliseconds; -1 while no dungeon is being explored. */
  startTime: number;
  dungSize: number;
  deaths: number;
  /** Item ids. */
  readonly keys: number[];
  /** By x and then y; null where no room has been found. */
  readonly rooms: (DelvingRoom | null)[][];
  /** By display name. */
  readonly players: Map<string, DelvingPlayer>;
  /** -1 while no bar is shown. */
  barPercentage: number;
}

type Named = { readonly displayName: string };
type Place = { readonly x: number; readonly y: number };

type DelvingUpdate =
  | { readonly kind: "start"; readonly size: number }
  | { readonly kind: "overlay"; readonly deaths: number; readonly keys: readonly number[] }
  | ({ readonly kind: "addRoom"; readonly room: DelvingRoom } & Place)
  | ({ readonly kind: "addPlayer"; readonly index: number } & Named & Place)
  | ({ readonly kind: "updatePlayer" } & Named & Place)
  | ({ readonly kind: "removePlayer" } & Named)
  | { readonly kind: "bar"; readonly percentage: number }
  | { readonly kind: "reset" }
  | { readonly kind: "other" };

export const newDelvingState = (): DelvingState => ({
  startTime: -1,
  dungSize: 0,
  deaths: 0,
  keys: [],
  rooms: Array.from({ length: DELVING_MAP_SIZE }, () => new Array(DELVING_MAP_SIZE).fill(null)),
  players: new Map(),
  barPercentage: -1,
});

export const delvingHasStarted = (state: DelvingState): boolean => state.startTime > 0;

export function decodeDelvingUpdate(buf: ByteBuf): DelvingUpdate {
  const kind = buf.readUByte();
  switch (kind) {
    case DELVING_START:
      return { kind: "start", size: buf.readUByte() };
    case DELVING_UPDATE_OVERLAY: {
      const deaths = buf.readUByte();
      const keys = Array.from({ length: buf.readUByte() }, () => buf.readUByte());
      return { kind: "overlay", deaths, keys };
    }
    case DELVING_ADD_ROOM:
      return { kind: "addRoom", ...readPlace(buf), room: readRoom(buf) };
    case DELVING_ADD_PLAYER: {
      const displayName = buf.readStringNul();
      const index = buf.readUByte();
      return { kind: "addPlayer", displayName, index, ...readPlace(buf) };
    }
    case DELVING_UPDATE_PLAYER:
      return { kind: "updatePlayer", displayName: buf.readStringNul(), ...readPlace(buf) };
    case DELVING_REMOVE_PLAYER:
      return { kind: "removePlayer", displayName: buf.readStringNul() };
    case DELVING_UPDATE_BAR:
      return { kind: "bar", percentage: buf.readUByte() };
    case DELVING_RESET:
      return { kind: "reset" };
    default:
      return { kind: "other" };
  }
}

const readPlace = (buf: ByteBuf): Place => ({ x: buf.readUByte(), y: buf.readUByte() });

const readRoom = (buf: ByteBuf): DelvingRoom => ({
  type: buf.readUByte(),
  doors: buf.readUByte(),
  crit: buf.readUByte() === 1,
});

/** `now` is the time in milliseconds. */
export function applyDelvingUpdate(state: DelvingState, update: DelvingUpdate, now: number): void {
  switch (update.kind) {
    case "start":
      resetDelving(state);
      state.dungSize = update.size;
      state.startTime = now;
      break;
    case "overlay":
      updateDelvingOverlay(state, update.deaths, update.keys);
      break;
    case "addRoom":
      addDelvingRoom(state, update.x, update.y, update.room);
      break;
    case "addPlayer":
      placeMember(state, update.displayName, update.x, update.y).index = update.index;
      break;
    case "updatePlayer":
      placeMember(state, update.displayName, update.x, update.y);
      break;
    case "removePlayer":
      state.players.delete(update.displayName);
      break;
    case "bar":
      state.barPercentage = update.percentage;
      break;
    case "reset":
      resetDelving(state);
  }
}

function resetDelving(state: DelvingState): void {
  state.startTime = -1;
  state.dungSize = 0;
  state.deaths = 0;
  state.keys.length = 0;
  for (const column of state.rooms) column.fill(null);
  state.players.clear();
  state.barPercentage = -1;
}

function updateDelvingOverlay(state: DelvingState, deaths: number, keys: readonly number[]): void {
  state.deaths = deaths;
  state.keys.length = 0;
  for (const key of keys) {
    const item = DELVING_KEY_IDS[key];
    if (item === undefined) throw new RangeError(`delving key index ${key} is outside KEY_IDS`);
    state.keys.push(item);
  }
}

function addDelvingRoom(state: DelvingState, x: number, y: number, room: DelvingRoom): void {
  if (x >= DELVING_MAP_SIZE || y >= DELVING_MAP_SIZE) {
    throw new RangeError(`delving room (${x}, ${y}) is outside the 8x8 map`);
  }
  state.rooms[x][y] = room;
}

/** Shows a member of the party in that room; a new one joins with it. */
function placeMember(state: DelvingState, displayName: string, x: number, y: number) {
  const member = state.players.get(displayName) ?? { displayName, index: 0, x, y };
  state.players.set(displayName, member);
  member.x = x;
  member.y = y;
  return member;
}
