// The client's item icons: each is drawn when it is first asked for, and kept.
import type { ItemDefinition } from "../definitions/item";
import {
  type IconContext,
  IconSurface,
  type IconZoomMode,
  renderItemIcon,
} from "../definitions/models/itemIcon";
import {
  buildItemModel,
  ItemModelCache,
  type ItemModelPorts,
} from "../definitions/models/itemModel";
import type { ProjectionContext } from "../rendering/models/drawing/projection";
import type { TextureSource } from "../rendering/pixels/KernelTextures";
import type { Sprite } from "../rendering/sprites/spriteRecord";
import { IconCache } from "./IconCache";

const EMPTY_SLOT = 0;
const TIMER_ICON_COUNT = 1;
const TIMER_ICON_ZOOM = 1.25;
const DEFAULT_LIMIT = 512;
const MISSING_IDS = 24;

interface IconTextures extends TextureSource {
  /** Whether a texture that can't be had now may still arrive. */
  isAwaited(id: number): boolean;
}

export interface ItemIconOptions extends ItemModelPorts {
  projection(): Readonly<ProjectionContext>;
  /** Null until the textures have loaded. */
  textureLoader?(): IconTextures | null;
  /** How many icons are kept. */
  readonly iconCacheLimit?: number;
  /** Told of an icon that can't be drawn because of an error. */
  report?(error: unknown): void;
}

/** Counted for the life of the page. */
interface ItemIconStats {
  requested: number;
  cacheHits: number;
  rendered: number;
  missing: number;
  /** How many models are held. */
  models: number;
  /** What icons were missing. */
  readonly misses: Record<"definition" | "variant" | "model" | "modelFetch" | "template", number>;
  /** The first items without an icon. */
  readonly missingIds: number[];
}

export interface ItemIconService {
  item(id: number): Pick<ItemDefinition, "name" | "stackable"> | null;
  /**
   * The icon of so many of an item, or null while anything of it is missing. An outline of 0 gives it a
   * shadow; -1 gives it neither, and more room.
   */
  icon(
    id: number,
    count: number,
    outline: number,
    zoom?: number,
    mode?: IconZoomMode,
  ): Sprite | null;
  timerIcon(id: number): Sprite | null;
  /** Forgets all icons but those of timers. */
  clear(): void;
  /** For the icons that are drawn from now on. */
  setPalette(palette: Int32Array): void;
  readonly stats: ItemIconStats;
}

export function itemIcons(options: ItemIconOptions): ItemIconService {
  const stats: ItemIconStats = {
    requested: 0,
    cacheHits: 0,
    rendered: 0,
    missing: 0,
    models: 0,
    misses: { definition: 0, variant: 0, model: 0, modelFetch: 0, template: 0 },
    missingIds: [],
  };
  const { misses, missingIds } = stats;
  const counted = <T>(found: T | null, cause: keyof typeof misses): T | null => {
    if (found === null) misses[cause]++;
    return found;
  };

  /** Counts what icons were drawn without, though it may still arrive: those aren't kept. */
  let awaited = 0;
  const textures: TextureSource = {
    getTexturePixels(id) {
      const source = options.textureLoader?.();
      const texels = source?.getTexturePixels(id) ?? null;
      if (texels === null && (!source || source.isAwaited(id))) awaited++;
      return texels;
    },
    isTransparent: () => options.textureLoader?.()?.isTransparent() ?? false,
  };
  const surface = new IconSurface(textures);
  const cache = new IconCache(options.iconCacheLimit ?? DEFAULT_LIMIT);
  const models = new ItemModelCache();
  const modelPorts: ItemModelPorts = {
    ...options,
    fetch: (mesh, flags) => counted(options.fetch(mesh, flags), "modelFetch"),
    definition: (id) => counted(options.definition(id), "variant"),
    onUnsupported(kind, definition) {
      awaited++;
      options.onUnsupported?.(kind, definition);
    },
  };

  const contextFor = (id: number, count: number): IconContext => ({
    projection: options.projection(),
    definition: (wanted) =>
      counted(options.definition(wanted), wanted === id ? "definition" : "variant"),
    model(definition) {
      const model = buildItemModel(definition, count, modelPorts, models);
      stats.models = models.size;
      return counted(model, "model");
    },
    template: (...wanted) => counted(icon(...wanted), "template"),
  });

  const draw = (
    id: number,
    count: number,
    outline: number,
    zoom: number,
    mode: IconZoomMode,
  ): Sprite | null => {
    try {
      // Only an item with heaps looks different for another count.
      const isAlike = options.definition(id)?.stacks === null;
      const alike = isAlike ? cache.get(id, null, outline, zoom, mode) : null;
      return (
        alike ?? renderItemIcon(id, count, outline, zoom, contextFor(id, count), surface, mode)
      );
    } catch (error) {
      options.report?.(error);
      return null;
    }
  };

  const icon: ItemIconService["icon"] = (id, count, outline, zoom = -1, mode = "divisor") => {
    if (id === EMPTY_SLOT) return null;
    stats.requested++;
    const held = cache.get(id, count, outline, zoom, mode);
    if (held !== null) {
      stats.cacheHits++;
      return held;
    }
    const awaitedBefore = awaited;
    const sprite = draw(id, count, outline, zoom, mode);
    if (sprite === null) {
      stats.missing++;
      if (missingIds.length < MISSING_IDS && !missingIds.includes(id)) missingIds.push(id);
      return null;
    }
    stats.rendered++;
    if (awaited === awaitedBefore) cache.put({ id, count, outline, zoom, mode, sprite });
    return sprite;
  };

  return {
    stats,
    item: (id) => options.definition(id),
    icon,
    timerIcon: (id) => icon(id, TIMER_ICON_COUNT, 0, TIMER_ICON_ZOOM, "multiplier"),
    clear: () => cache.clear(({ mode }) => mode === "multiplier"),
    setPalette(palette) {
      surface.raster.palette = palette;
    },
  };
}
