// The map of a party's dungeon: the rooms found so far, what their doors promise, and who is where.
import { inBox } from "../../core/geometry";
import { drawSpriteBlendedPadded } from "../../rendering/sprites/sprite";
import {
  type DelvingRoom,
  type DelvingState,
  delvingHasStarted,
  ROOM_DOOR_EAST,
  ROOM_DOOR_NORTH,
  ROOM_DOOR_SOUTH,
  ROOM_DOOR_WEST,
  ROOM_TYPE_BASE,
  ROOM_TYPE_BOSS,
} from "./delving";
import { type DelvingDrawContext, drawNameAtPointer } from "./delvingOverlay";

const MAP_SIZE = 256;
const ROOM_SIZE = 32;
/** Where the rooms of a dungeon begin, by its size: the smaller ones keep to the middle. */
const SMALL_DUNGEON = 0;
const MEDIUM_DUNGEON = 1;
const SMALLER_MARGIN = 64;

/** By the bits of the doors. */
const ROOM_SPRITES: readonly number[] = [
  ...[0, 2791, 2792, 2795, 2793, 2804, 2796, 2799],
  ...[2794, 2798, 2805, 2802, 2797, 2801, 2800, 2803],
];
/** From a room's picture to the one of a room on the way to the boss. */
const CRITICAL_OFFSET = 19;
const BASE_ICON = 2831;
const BOSS_ICON = 2833;

/** What a door leads to while nobody has been there. */
const UNKNOWN_ROOMS = [
  { door: ROOM_DOOR_SOUTH, dx: 0, dy: -1, sprite: 2789 },
  { door: ROOM_DOOR_NORTH, dx: 0, dy: 1, sprite: 2787 },
  { door: ROOM_DOOR_WEST, dx: -1, dy: 0, sprite: 2790 },
  { door: ROOM_DOOR_EAST, dx: 1, dy: 0, sprite: 2788 },
];

/** By the place in the party. */
const MEMBERS = [
  { sprite: 2825, x: 6, y: 20 },
  { sprite: 2826, x: 20, y: 20 },
  { sprite: 2827, x: 13, y: 13 },
  { sprite: 2828, x: 6, y: 6 },
  { sprite: 2829, x: 20, y: 6 },
];

/** (baseX, baseY) is the map's top-left corner. */
export function drawDelvingMap(
  state: DelvingState,
  context: DelvingDrawContext,
  baseX: number,
  baseY: number,
): void {
  if (!delvingHasStarted(state)) return;
  const { players, rooms } = state;
  const origin = mapOrigin(state, baseX, baseY);
  for (const [x, column] of rooms.entries()) {
    for (const [y, room] of column.entries()) {
      if (!room) continue;
      drawRoom(context, origin, room, x, y);
      drawUnknownRooms(context, origin, rooms, room, x, y);
    }
  }

  let hovered: string | null = null;
  for (const { displayName, index, x, y } of players.values()) {
    const marker = MEMBERS[index];
    if (!marker) continue;
    const left = ROOM_SIZE * x + marker.x;
    if (drawOnMap(context, origin, marker.sprite, left, ROOM_SIZE * y + marker.y)) {
      hovered = displayName;
    }
  }
  if (hovered !== null) drawNameAtPointer(context, hovered);
}

/** The bottom-left corner of the first room. */
interface MapOrigin {
  readonly left: number;
  readonly bottom: number;
}

function mapOrigin({ dungSize }: DelvingState, baseX: number, baseY: number): MapOrigin {
  const marginX = dungSize === SMALL_DUNGEON || dungSize === MEDIUM_DUNGEON ? SMALLER_MARGIN : 0;
  const marginY = dungSize === SMALL_DUNGEON ? SMALLER_MARGIN : 0;
  return { left: baseX + marginX, bottom: baseY + MAP_SIZE - marginY };
}

function drawRoom(
  context: DelvingDrawContext,
  origin: MapOrigin,
  { crit, doors, type }: DelvingRoom,
  x: number,
  y: number,
): void {
  const draw = (id: number) => drawOnMap(context, origin, id, ROOM_SIZE * x, ROOM_SIZE * y);
  const sprite = ROOM_SPRITES[doors];
  if (sprite) draw(crit ? sprite + CRITICAL_OFFSET : sprite);
  if (type === ROOM_TYPE_BASE) draw(BASE_ICON);
  if (type === ROOM_TYPE_BOSS) draw(BOSS_ICON);
}

function drawUnknownRooms(
  context: DelvingDrawContext,
  origin: MapOrigin,
  rooms: DelvingState["rooms"],
  { doors }: DelvingRoom,
  x: number,
  y: number,
): void {
  for (const { door, dx, dy, sprite } of UNKNOWN_ROOMS) {
    // Beyond the map's edge there is nothing to be found.
    const isUnknown = (doors & door) !== 0 && rooms[x + dx]?.[y + dy] === null;
    if (isUnknown) drawOnMap(context, origin, sprite, ROOM_SIZE * (x + dx), ROOM_SIZE * (y + dy));
  }
}

/** (x, y) is the sprite's bottom-left corner; y counts upward. Answers whether the pointer is on it. */
function drawOnMap(
  { mouse, raster, sprite }: DelvingDrawContext,
  { bottom, left }: MapOrigin,
  id: number,
  x: number,
  y: number,
): boolean {
  const found = sprite(id, false, false);
  if (!found) return false;
  const { canvasHeight, canvasWidth } = found;
  const top = bottom - canvasHeight - y;
  drawSpriteBlendedPadded(raster, found, left + x, top);
  return inBox(mouse.x, mouse.y, left + x, top, canvasWidth, canvasHeight);
}
