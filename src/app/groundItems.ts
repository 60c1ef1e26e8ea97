// Shows the piles of items that lie on the ground: the best item of each on top of two others.
import { groundItemPickKeyLow, pickSupportsItems } from "../core/pickKey";
import { groundPlane, heightAt, heightMapFor, tileFlagsFor } from "../map/groundHeight";
import type { Scene } from "../map/Scene";
import { TILE_SHIFT, TILE_UNITS } from "../map/sceneSize";
import type { SceneGraph } from "../scene/graph/SceneGraph";
import type { InteractableObject, Renderable } from "../scene/graph/sceneTile";
import type { GroundItem, GroundItemMap } from "../world/GroundItemMap";
import { type ItemWorth, selectGroundItemPile } from "../world/groundItemPile";
import { type MapStats, sample } from "./mapStats";

/** Without both, piles aren't drawn. */
export interface GroundItemPorts {
  /** Null for an item that can't be shown; the others of its pile are. */
  itemModel?(id: number, amount: number): Renderable | null;
  itemValue?(id: number): ItemWorth;
}

/** Brings a tile's pile in the scene up to date. */
export function showGroundItems(
  plane: number,
  x: number,
  y: number,
  items: GroundItemMap,
  scene: Scene,
  graph: SceneGraph,
  { itemModel, itemValue }: GroundItemPorts,
  stats: MapStats,
): void {
  const pile = items.pileAt(plane, x, y);
  if (pile === null) {
    graph.removeGroundItem(plane, x, y);
    return;
  }
  if (!itemModel || !itemValue) return;
  const drawn = selectGroundItemPile(pile, itemValue);
  if (drawn === null) {
    graph.removeGroundItem(plane, x, y);
    return;
  }
  const show = (item: GroundItem | null): Renderable | null => {
    if (item === null) return null;
    const { id, amount } = item;
    let renderable = itemModel(id, amount);
    if (renderable === null) {
      stats.groundItemModelMisses++;
      sample(stats.groundItemMissSamples, () => ({ id, amount, x, y, plane }));
    }
    return () => {
      // A model that is on its way appears once it is there.
      renderable ??= itemModel(id, amount);
      return renderable?.() ?? null;
    };
  };
  graph.addGroundItem(
    {
      plane,
      x,
      y,
      height: groundTileHeight(scene, plane, x, y),
      keyLow: groundItemPickKeyLow(x, y),
      keyHigh: 0,
    },
    show(drawn.top),
    show(drawn.middle),
    show(drawn.bottom),
    surfaceHeight,
  );
  stats.groundItemsBuilt++;
}

/** The ground's height in the middle of a tile. */
function groundTileHeight(scene: Scene, plane: number, x: number, y: number): number {
  const heights = heightMapFor(scene)[groundPlane(plane, x, y, tileFlagsFor(scene))];
  const middle = TILE_UNITS / 2;
  return heightAt(heights, (x << TILE_SHIFT) + middle, (y << TILE_SHIFT) + middle);
}

/** How high items lie on a thing: on a table, not in it. */
const surfaceHeight = ({ keyLow, renderable }: InteractableObject): number =>
  pickSupportsItems(keyLow) ? (renderable()?.myPriority ?? 0) : 0;
