// Keeps finished icons by what was asked for. The oldest makes room for a new one, however often it has
// been shown.
import type { IconZoomMode } from "../definitions/models/itemIcon";
import type { Sprite } from "../rendering/sprites/spriteRecord";

interface CachedIcon {
  readonly id: number;
  readonly count: number;
  readonly outline: number;
  readonly zoom: number;
  readonly mode: IconZoomMode;
  readonly sprite: Sprite;
}

export class IconCache {
  private readonly limit: number;
  /** From the oldest to the newest. */
  private readonly icons = new Set<CachedIcon>();
  /** The same by item, in the same order. */
  private readonly byItem = new Map<number, CachedIcon[]>();

  /** With a limit of 0 nothing is kept. */
  constructor(limit: number) {
    this.limit = limit;
  }

  /** A count of null takes the icon that was drawn for any. */
  get(
    id: number,
    count: number | null,
    outline: number,
    zoom: number,
    mode: IconZoomMode,
  ): Sprite | null {
    const ofItem = this.byItem.get(id);
    if (!ofItem) return null;
    for (const icon of ofItem) {
      const isSame = icon.outline === outline && icon.zoom === zoom && icon.mode === mode;
      if (isSame && (count === null || icon.count === count)) return icon.sprite;
    }
    return null;
  }

  put(icon: CachedIcon): void {
    if (this.limit <= 0) return;
    if (this.icons.size >= this.limit) this.dropOldest();
    this.icons.add(icon);
    const ofItem = this.byItem.get(icon.id);
    if (ofItem) ofItem.push(icon);
    else this.byItem.set(icon.id, [icon]);
  }

  /** Drops all icons but those that `isKept` wants. */
  clear(isKept: (icon: CachedIcon) => boolean): void {
    const kept = [...this.icons].filter(isKept);
    this.icons.clear();
    this.byItem.clear();
    for (const icon of kept) this.put(icon);
  }

  private dropOldest(): void {
    const [oldest] = this.icons;
    this.icons.delete(oldest);
    const ofItem = this.byItem.get(oldest.id);
    ofItem?.shift();
    if (ofItem?.length === 0) this.byItem.delete(oldest.id);
  }
}
