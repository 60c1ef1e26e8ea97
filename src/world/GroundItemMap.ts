import { isInScene, PLANE_COUNT, SCENE_SIZE, sceneIndex } from "../map/sceneSize";

export interface GroundItem {
  readonly id: number;
  amount: number;
}

/** What lies on one tile, the oldest first. Never empty. */
export type GroundItemPile = GroundItem[];

/** The piles of items on the ground of the scene. Only `clearTile` takes tiles outside it. */
export class GroundItemMap {
  private piles = noPiles();

  get(plane: number, x: number, y: number): readonly GroundItem[] | null {
    return this.piles[sceneIndex(plane, x, y)];
  }

  /** The pile itself, for the one that puts its best item first. */
  pileAt(plane: number, x: number, y: number): GroundItemPile | null {
    return this.piles[sceneIndex(plane, x, y)];
  }

  forEachNonEmpty(
    plane: number,
    visit: (x: number, y: number, pile: readonly GroundItem[]) => void,
  ): void {
    for (let x = 0; x < SCENE_SIZE; x++) {
      for (let y = 0; y < SCENE_SIZE; y++) {
        const pile = this.get(plane, x, y);
        if (pile !== null) visit(x, y, pile);
      }
    }
  }

  add(plane: number, x: number, y: number, item: GroundItem): void {
    const at = sceneIndex(plane, x, y);
    const pile = this.piles[at];
    if (pile === null) this.piles[at] = [item];
    else pile.push(item);
  }

  /** Resizes the first stack of that item and amount; answers whether there is one. */
  changeAmount(
    plane: number,
    x: number,
    y: number,
    id: number,
    oldAmount: number,
    newAmount: number,
  ): boolean {
    const pile = this.pileAt(plane, x, y);
    const stack = pile?.find((item) => item.id === id && item.amount === oldAmount);
    if (stack === undefined) return false;
    stack.amount = newAmount;
    return true;
  }

  /** Takes away the first such item; answers whether there is one. */
  remove(plane: number, x: number, y: number, id: number): boolean {
    const at = sceneIndex(plane, x, y);
    const pile = this.piles[at];
    const place = pile?.findIndex((item) => item.id === id) ?? -1;
    if (pile === null || place < 0) return false;
    pile.splice(place, 1);
    if (pile.length === 0) this.piles[at] = null;
    return true;
  }

  clearTile(plane: number, x: number, y: number): void {
    if (isInScene(x, y)) this.piles[sceneIndex(plane, x, y)] = null;
  }

  /** Follows the scene to another origin. Piles that it leaves behind are lost. */
  rebase(deltaX: number, deltaY: number): void {
    const moved = noPiles();
    for (let plane = 0; plane < PLANE_COUNT; plane++) {
      this.forEachNonEmpty(plane, (x, y) => {
        if (!isInScene(x - deltaX, y - deltaY)) return;
        moved[sceneIndex(plane, x - deltaX, y - deltaY)] = this.pileAt(plane, x, y);
      });
    }
    this.piles = moved;
  }

  clear(): void {
    this.piles.fill(null);
  }
}

const noPiles = (): (GroundItemPile | null)[] =>
  new Array(PLANE_COUNT * SCENE_SIZE * SCENE_SIZE).fill(null);
