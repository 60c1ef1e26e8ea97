import { PLANE_COUNT, SCENE_SIZE, sceneIndex } from "./sceneSize";

/** What a loc is to its tile; a tile holds one of each. */
export const LocLayer = {
  WALL: 0,
  WALL_DECORATION: 1,
  INTERACTABLE: 2,
  GROUND_DECORATION: 3,
} as const;

const LAYER_COUNT = 4;
const TILES = PLANE_COUNT * SCENE_SIZE * SCENE_SIZE;
const NO_LOC = -1;

/** By loc type: walls, their decorations, diagonal walls and scenery, ground decoration. */
// biome-ignore format: one line a layer
const LOC_LAYER_BY_TYPE: readonly number[] = [
  0, 0, 0, 0,
  1, 1, 1, 1, 1,
  2, 2, 2, 2, 2, 2, 2, 2, 2, 2, 2, 2, 2,
  3,
];

/** The layer of a loc type, or -1 when there is no such type. */
export const layerForLocType = (type: number): number => LOC_LAYER_BY_TYPE[type] ?? -1;

/** A loc as it stands somewhere. */
export interface LocSlot {
  readonly id: number;
  readonly type: number;
  /** Quarter turns. */
  readonly rotation: number;
  /** The edition of the map square that placed it, which chooses its definition. */
  readonly dataType: number;
}

/** Which loc stands where in the scene. Callers keep to its layers and tiles. */
export class LocGrid {
  private readonly ids = new Int32Array(LAYER_COUNT * TILES).fill(NO_LOC);
  private readonly types = new Uint8Array(LAYER_COUNT * TILES);
  private readonly rotations = new Uint8Array(LAYER_COUNT * TILES);
  private readonly dataTypes = new Uint8Array(LAYER_COUNT * TILES);

  get(layer: number, plane: number, x: number, y: number): LocSlot | null {
    const at = slotIndex(layer, plane, x, y);
    const id = this.ids[at];
    if (id === NO_LOC) return null;
    return {
      id,
      type: this.types[at],
      rotation: this.rotations[at],
      dataType: this.dataTypes[at],
    };
  }

  set(layer: number, plane: number, x: number, y: number, slot: LocSlot): void {
    const at = slotIndex(layer, plane, x, y);
    this.ids[at] = slot.id;
    this.types[at] = slot.type;
    this.rotations[at] = slot.rotation;
    this.dataTypes[at] = slot.dataType;
  }

  remove(layer: number, plane: number, x: number, y: number): void {
    this.ids[slotIndex(layer, plane, x, y)] = NO_LOC;
  }

  clear(): void {
    this.ids.fill(NO_LOC);
  }
}

const slotIndex = (layer: number, plane: number, x: number, y: number): number =>
  layer * TILES + sceneIndex(plane % PLANE_COUNT, x, y);
