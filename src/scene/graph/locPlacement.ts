// Puts a loc into the scene, on its place and at its height.
import { locPickKeyHigh, locPickKeyLow } from "../../core/pickKey";
import type { ObjectDefinition } from "../../definitions/object";
import { turnedSize } from "../../map/placedLocs";
import { RenderFlag } from "../../map/renderFlag";
import type { Scene } from "../../map/Scene";
import { isInScene, SCENE_SIZE, sceneIndex, TILE_UNITS } from "../../map/sceneSize";
import { type PlacementPorts, type PlacementState, placeByType } from "./locByType";

/** A loc that the server places after the region has loaded. Its ground is there, and keeps its looks. */
interface RuntimePlacement {
  /** The plane whose heights the loc stands on. */
  readonly heightPlane: number;
}

/** Places a loc on a tile inside the scene's border; answers whether it stands there now. */
export function addObject(
  state: PlacementState,
  ports: PlacementPorts,
  dataType: number,
  x: number,
  y: number,
  plane: number,
  type: number,
  id: number,
  face: number,
  runtime?: RuntimePlacement,
): boolean {
  if (!runtime && isHiddenInLowMemory(state.scene, ports, plane, x, y)) return false;
  const definition = ports.definition(id, dataType);
  if (!runtime && definition.disable) return false;

  const heightPlane = runtime?.heightPlane ?? plane;
  const [width, depth] = turnedSize(definition, face);
  const height = footprintHeight(state.scene, heightPlane, x, y, width, depth);
  const finalX = x * TILE_UNITS + (width * TILE_UNITS) / 2;
  const finalY = y * TILE_UNITS + (depth * TILE_UNITS) / 2;
  const isStill = definition.sequence === -1 && definition.children === null;
  if (!runtime && ports.sound && hasSound(definition, (child) => ports.definition(child, 0))) {
    ports.sound(plane, x, y, definition, face);
  }
  return placeByType({
    state,
    ports,
    definition,
    plane,
    x,
    y,
    type,
    face,
    height,
    keyLow: locPickKeyLow(x, y, type, face, definition.supportsItems === 1),
    keyHigh: locPickKeyHigh(id, dataType, definition.interactive !== 0),
    width,
    depth,
    isRuntime: runtime !== undefined,
    renderable: (modelType, modelFace) =>
      isStill
        ? ports.model(definition, modelType, modelFace, finalX, height, finalY, heightPlane)
        : ports.animated(definition, modelType, modelFace, heightPlane, x, y),
  });
}

function isHiddenInLowMemory(
  scene: Scene,
  ports: PlacementPorts,
  plane: number,
  x: number,
  y: number,
): boolean {
  if (!ports.lowMemory?.()) return false;
  const flags = (at: number) => scene.renderFlags[sceneIndex(at, x, y)];
  if ((flags(0) & RenderFlag.BRIDGE) !== 0) return false;
  if ((flags(plane) & RenderFlag.HIDE_IN_LOW_MEMORY) !== 0) return true;
  return scene.collisionPlane(plane, x, y) !== (ports.basePlane?.() ?? 0);
}

/** The mean of the corners around the middle of a footprint. */
function footprintHeight(
  scene: Scene,
  plane: number,
  x: number,
  y: number,
  width: number,
  depth: number,
): number {
  const [westX, eastX] = middle(x, width);
  const [southY, northY] = middle(y, depth);
  const at = (cornerX: number, cornerY: number) =>
    isInScene(cornerX, cornerY) ? scene.height(plane, cornerX, cornerY) : 0;
  return (at(eastX, northY) + at(westX, northY) + at(westX, southY) + at(eastX, southY)) >> 2;
}

const middle = (first: number, size: number): readonly [number, number] =>
  first + size <= SCENE_SIZE
    ? [first + (size >> 1), first + ((size + 1) >> 1)]
    : [first, first + 1];

/** Whether a loc, or any that it may appear as, is heard. */
function hasSound(definition: ObjectDefinition, lookup: (id: number) => ObjectDefinition): boolean {
  const { children, soundId, soundEffectIds } = definition;
  if (children === null) return soundId !== -1 || soundEffectIds !== null;
  return children.some((child) => {
    if (child === -1) return false;
    const { soundId: own, soundEffectIds: effects } = lookup(child);
    return own !== -1 || effects !== null;
  });
}
