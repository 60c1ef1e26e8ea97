// What stands on one tile of the scene graph.

import type { PickKeyPair } from "../../core/pickKey";
import type { Model } from "../../rendering/models/model";
import type { PlainTile, ShapedTile } from "../ground/tileModel";

/** Yields the model to draw now, or null. The graph keeps renderables and never calls them. */
export type Renderable = () => Model | null;

/** What every placed thing has: its key, its plane, and its place in world units. */
interface Placed extends PickKeyPair {
  plane: number;
  readonly tileHeight: number;
  readonly x: number;
  readonly y: number;
}

export interface Wall extends Placed {
  /** Which edges or corners the wall's two parts stand on, as bits; 0 for no second part. */
  readonly orientationA: number;
  readonly orientationB: number;
  readonly renderableA: Renderable | null;
  readonly renderableB: Renderable | null;
  readonly varn: boolean;
}

export interface WallDecoration extends Placed {
  readonly orientation: number;
  /** The rotation that it is drawn with. */
  readonly orientationB: number;
  /** How far it stands from the tile's centre. */
  offsetX: number;
  offsetY: number;
  readonly renderable: Renderable;
  readonly varn: boolean;
}

interface GroundDecoration extends Placed {
  readonly renderable: Renderable;
  readonly varn: boolean;
}

export interface GroundItemPile extends Placed {
  readonly top: Renderable | null;
  readonly middle: Renderable | null;
  readonly bottom: Renderable | null;
  /** The height of what the pile lies on, such as a table. */
  readonly dropHeight: number;
}

/** Anything that covers a rectangle of tiles: scenery, and for one frame players, NPCs and effects. */
export interface InteractableObject extends Placed {
  readonly renderable: Renderable;
  /** In 2048ths of a turn. */
  readonly orientation: number;
  readonly minTileX: number;
  readonly minTileY: number;
  readonly maxTileX: number;
  readonly maxTileY: number;
  readonly varn: boolean;
  /** Written by the scene walk: the frame that last drew it, and its place in the drawing order. */
  drawnOnCycle: number;
  sortKey: number;
}

export const MAX_ENTITIES_PER_TILE = 15;

/** Shared by the thousands of tiles on which nothing has ever stood, and never written. */
const NO_ENTITIES: (InteractableObject | null)[] = [];
const NO_MASKS: number[] = [];

export class SceneTile {
  /** Whose heights the tile's contents are drawn with. */
  readonly plane: number;
  readonly x: number;
  readonly y: number;

  plainTile: PlainTile | null = null;
  shapedTile: ShapedTile | null = null;
  wall: Wall | null = null;
  wallDecoration: WallDecoration | null = null;
  groundDecoration: GroundDecoration | null = null;
  groundItem: GroundItemPile | null = null;

  /** The first `entityCount` slots are used. There are no more than were needed: most tiles stay empty. */
  entities: (InteractableObject | null)[] = NO_ENTITIES;
  /** For each slot, to which sides its thing goes on: 1 west, 2 north, 4 east, 8 south. */
  entityMasks: number[] = NO_MASKS;
  entityCount = 0;
  combinedEntityMask = 0;
  logicHeight = 0;

  /** The ground under a bridge, drawn before the tile's own floor. */
  bridgeUnder: SceneTile | null = null;

  constructor(plane: number, x: number, y: number) {
    this.plane = plane;
    this.x = x;
    this.y = y;
  }
}

export const newTile = (plane: number, x: number, y: number): SceneTile =>
  new SceneTile(plane, x, y);
