// Locs that the server places, replaces and removes after a region has loaded: doors that open, scenery
// that comes and goes. Each change is a request on one slot of the loc grid. It remembers what it
// replaces, to put it back later, and it outlives the map data, to be applied again to a new load.
import type { CollisionMap } from "../map/CollisionMap";
import { type LocGrid, LocLayer, type LocSlot, layerForLocType } from "../map/LocGrid";
import { applyLocCollision, type LocClipping, takesLocs, turnedSize } from "../map/placedLocs";
import { CHUNK_TILES, SCENE_SIZE } from "../map/sceneSize";

const NO_LOC = -1;
/** What a timer holds besides the ticks that are left. */
const DUE = 0;
const NEVER = -1;

export interface LocSpawnRequest {
  readonly plane: number;
  readonly layer: number;
  x: number;
  y: number;
  /** What stood there before, -1 for nothing. */
  objectId: number;
  type: number;
  face: number;
  dataType: number;
  /** What to place there, -1 for nothing. */
  requestedId: number;
  requestedType: number;
  requestedFace: number;
  requestedDataType: number;
  /** Ticks until the requested loc is placed; -1 once it has been. */
  spawnTime: number;
  /** Ticks until what stood there is put back; -1 for never. */
  removeTime: number;
  /** The loc, or -1 for its removal, that failed here, once that has been reported. */
  failedId: number | null;
}

/** What the server asks for. */
export interface LocChange {
  readonly plane: number;
  readonly layer: number;
  readonly x: number;
  readonly y: number;
  readonly id: number;
  readonly type: number;
  readonly face: number;
  readonly dataType: number;
  readonly spawnTime: number;
  readonly removeTime: number;
}

/** Where requests are kept, and what they replace. */
interface LocRequests {
  readonly locs: LocGrid;
  /** The oldest first, one for each slot of the grid at most. */
  requests: LocSpawnRequest[];
}

/** Shows the changes in the scene. */
export interface LocRender {
  remove(layer: number, plane: number, x: number, y: number, slot: LocSlot): void;
  insert(plane: number, x: number, y: number, slot: LocSlot): void;
}

/** Everything that a placed loc touches. */
export interface LocWorld extends LocRequests {
  /** By plane. */
  readonly collision: readonly CollisionMap[];
  resolve(id: number, dataType: number): LocClipping;
  /** Whether the loc could be drawn at once. Without this test every loc can. */
  readonly modelReady?: ((id: number, dataType: number) => boolean) | undefined;
  readonly render?: LocRender | undefined;
}

/** Adds a request, or changes the one that its slot has: that keeps what it once replaced. */
export function createLocSpawnRequest(world: LocRequests, change: LocChange): LocSpawnRequest {
  const { plane, layer, x, y } = change;
  let request = world.requests.find(
    (other) => other.plane === plane && other.x === x && other.y === y && other.layer === layer,
  );
  if (request === undefined) {
    request = newRequest(plane, layer, x, y);
    captureCurrentLoc(world, request);
    world.requests.push(request);
  }
  request.requestedId = change.id;
  request.requestedType = change.type;
  request.requestedFace = change.face;
  request.requestedDataType = change.dataType;
  request.spawnTime = change.spawnTime;
  request.removeTime = change.removeTime;
  return request;
}

/** A plain literal, as spreads make records that are several times slower to look at every tick. */
function newRequest(plane: number, layer: number, x: number, y: number): LocSpawnRequest {
  return {
    plane,
    layer,
    x,
    y,
    objectId: NO_LOC,
    type: 0,
    face: 0,
    dataType: 0,
    requestedId: NO_LOC,
    requestedType: 0,
    requestedFace: 0,
    requestedDataType: 0,
    spawnTime: DUE,
    removeTime: NEVER,
    failedId: null,
  };
}

/** Remembers what stands in the request's slot now. */
function captureCurrentLoc(world: LocRequests, request: LocSpawnRequest): void {
  const slot = world.locs.get(request.layer, request.plane, request.x, request.y);
  request.objectId = slot?.id ?? NO_LOC;
  request.type = slot?.type ?? 0;
  request.face = slot?.rotation ?? 0;
  request.dataType = slot?.dataType ?? 0;
}

/** Drops the requests that would end by themselves, and makes all others due again. */
export function clearLocSpawnRequests(world: LocRequests): void {
  world.requests = world.requests.filter((request) => request.removeTime === NEVER);
  for (const request of world.requests) {
    request.spawnTime = DUE;
    captureCurrentLoc(world, request);
  }
}

/** Drops a chunk's requests and leaves its locs as they stand. */
export function clearLocSpawnRequestsInChunk(
  world: LocRequests,
  chunkX: number,
  chunkY: number,
  plane: number,
): void {
  world.requests = world.requests.filter(
    ({ x, y, plane: at }) =>
      at !== plane ||
      Math.floor(x / CHUNK_TILES) !== chunkX ||
      Math.floor(y / CHUNK_TILES) !== chunkY,
  );
}

/** Whether every change is made, and only a new load of the region will need the requests again. */
export function areIdle(requests: readonly LocSpawnRequest[]): boolean {
  for (const { spawnTime, removeTime } of requests) {
    if (spawnTime !== NEVER || removeTime !== NEVER) return false;
  }
  return true;
}

/**
 * Moves every request on by a tick and makes the changes that are due. A change whose models haven't
 * arrived waits for them. So does one whose loc has a damaged definition: the others go on, and its
 * error is thrown at the end, once for each loc.
 */
export function updateLocSpawnRequests(world: LocWorld): void {
  const { requests } = world;
  const kept: LocSpawnRequest[] = [];
  let failure: { readonly error: unknown } | null = null;
  for (const request of requests) {
    try {
      if (isStillNeeded(world, request)) kept.push(request);
    } catch (error) {
      kept.push(request);
      const id = request.removeTime === DUE ? request.objectId : request.requestedId;
      if (failure === null && requests.every((other) => other.failedId !== id)) {
        request.failedId = id;
        failure = { error };
      }
    }
  }
  world.requests = kept;
  if (failure !== null) throw failure.error;
}

/** Moves one request on by a tick; answers whether it stays in the list. */
function isStillNeeded(world: LocWorld, request: LocSpawnRequest): boolean {
  const { plane, layer, x, y } = request;
  if (request.removeTime > 0) request.removeTime--;
  if (request.removeTime === DUE) {
    const { objectId: id, type, face, dataType } = request;
    if (!isReady(world, id, dataType)) return true;
    applyLoc(world, { plane, layer, x, y, id, type, face, dataType });
    return false;
  }

  if (request.spawnTime > 0) request.spawnTime--;
  if (request.spawnTime !== DUE || !takesLocs(x, y)) return true;
  const { requestedId: id, requestedType: type } = request;
  const { requestedFace: face, requestedDataType: dataType } = request;
  if (!isReady(world, id, dataType)) return true;
  applyLoc(world, { plane, layer, x, y, id, type, face, dataType });
  request.spawnTime = NEVER;
  if (id === NO_LOC && request.objectId === NO_LOC) return false;
  const isAsBefore =
    id === request.objectId &&
    type === request.type &&
    face === request.face &&
    dataType === request.dataType;
  return !isAsBefore;
}

const isReady = (world: LocWorld, id: number, dataType: number): boolean =>
  id < 0 || world.modelReady === undefined || world.modelReady(id, dataType);

/** A loc to stand in a slot of the grid; an id below 0 empties it. */
interface PlacedLoc {
  readonly x: number;
  readonly y: number;
  readonly plane: number;
  readonly layer: number;
  readonly id: number;
  readonly type: number;
  readonly face: number;
  readonly dataType: number;
}

/** Puts a loc in the place of whatever its slot holds: in the grid, the collision and the scene. */
function applyLoc(world: LocWorld, loc: PlacedLoc): void {
  const { x, y, plane, layer, id, type, face, dataType } = loc;
  if (!takesLocs(x, y)) return;
  // Fails, if it must, before anything has changed.
  if (id >= 0) world.resolve(id, dataType);
  if (!removeLoc(world, layer, plane, x, y) || id < 0) return;
  placeLoc(world, plane, x, y, { id, type, rotation: face, dataType });
}

/** Empties a slot; answers whether another loc may take it. */
function removeLoc(world: LocWorld, layer: number, plane: number, x: number, y: number): boolean {
  const slot = world.locs.get(layer, plane, x, y);
  if (slot === null) return true;
  const definition = world.resolve(slot.id, slot.dataType);
  world.locs.remove(layer, plane, x, y);
  world.render?.remove(layer, plane, x, y, slot);

  const collision = world.collision[plane];
  if (collision === undefined) return true;
  const { clipType, solid } = definition;
  if (layer === LocLayer.WALL) {
    if (clipType !== 0) collision.removeWall(x, y, slot.type, slot.rotation, solid);
  } else if (layer === LocLayer.INTERACTABLE) {
    const reach = Math.max(definition.sizeX, definition.sizeY);
    if (Math.max(x, y) + reach >= SCENE_SIZE) return false;
    const [sizeX, sizeY] = turnedSize(definition, slot.rotation);
    if (clipType !== 0) collision.removeObject(x, y, sizeX, sizeY, solid);
  } else if (layer === LocLayer.GROUND_DECORATION && clipType === 1) {
    collision.unblock(x, y);
  }
  return true;
}

/** Puts a loc into the grid, the collision and the scene. */
export function placeLoc(
  world: LocWorld,
  plane: number,
  x: number,
  y: number,
  slot: LocSlot,
): void {
  const layer = layerForLocType(slot.type);
  if (layer < 0) return;
  const definition = world.resolve(slot.id, slot.dataType);
  world.locs.set(layer, plane, x, y, slot);
  const collision = world.collision[plane];
  if (collision !== undefined) applyLocCollision(collision, definition, slot, x, y);
  world.render?.insert(plane, x, y, slot);
}
