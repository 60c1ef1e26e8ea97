// The client's one source of textures for 3D drawing: the stock ones of the legacy archive, the
// game's own and those of the cache, decoded when they are first drawn.

import { decodePaletteSprite, type PaletteSprite, processSprite } from "../sprites/paletteSprite";
import type { Sprite } from "../sprites/spriteRecord";
import { BRIGHTNESS_NORMAL } from "../triangles/palette";
import { CUSTOM_TEXTURE_INFO, TEXTURE_INFO } from "./generated/textureTables";
import {
  animateTexture,
  type CacheTextureSource,
  decodeCacheTextureSprite,
  emptyTexture,
  IMAGE_FILE,
  loadTexturePixels,
  type Texture,
  textureFromCache,
} from "./texture";

/** Stock textures, which come before the game's own. */
export const NON_CUSTOM_TEXTURES = TEXTURE_INFO.length;
/** A model's mark for a texture it cannot use; never an id of the table. */
export const UNRESOLVED_TEXTURE = 255;
const LOW_DETAIL_SIZE = 64;

/** The first id whose texture comes from the cache's own archive. */
export function firstCacheTexture(): number {
  return NON_CUSTOM_TEXTURES + CUSTOM_TEXTURE_INFO.length;
}

/** An archive of named files. */
interface NamedFiles {
  getFile(name: string): Uint8Array | null;
}

export class TextureProvider {
  private readonly archive: NamedFiles;
  private readonly customSprites: ((fileId: number) => Sprite | null) | null;
  private readonly cacheTextures: CacheTextureSource | null;
  private readonly textures: Texture[];
  /** Cache ids without a usable texture. */
  private readonly absent = new Set<number>();
  /** Ids that could not be decoded in this frame and wait for the next one. */
  private readonly failed = new Set<number>();
  /** How often the texels of each texture have changed. */
  private readonly revisions: Uint32Array;
  private brightness = BRIGHTNESS_NORMAL;
  private textureSizeValue: number;
  /** The buffer that the next texture scrolls into. */
  private scratch: Int32Array | null = null;

  constructor(
    archive: NamedFiles,
    textureSize: number,
    customSprites: ((fileId: number) => Sprite | null) | null = null,
    cacheTextures: CacheTextureSource | null = null,
  ) {
    this.archive = archive;
    this.textureSizeValue = textureSize;
    this.customSprites = customSprites;
    this.cacheTextures = cacheTextures;
    this.textures = [...TEXTURE_INFO, ...CUSTOM_TEXTURE_INFO].map((info, id) =>
      emptyTexture(id, info.fileId, info.speed, info.direction),
    );
    const count = Math.min(cacheTextures?.groupCapacity() ?? 0, UNRESOLVED_TEXTURE);
    for (let id = firstCacheTexture(); id < count; id++) {
      const texture = cacheTextures && textureFromCache(id, cacheTextures);
      if (!texture) this.absent.add(id);
      this.textures.push(texture ?? emptyTexture(id, -1, 0, 0));
    }
    this.revisions = new Uint32Array(this.textures.length);
  }

  get textureCount(): number {
    return this.textures.length;
  }

  /** The side of every texture, in texels. */
  get textureSize(): number {
    return this.textureSizeValue;
  }

  texture(id: number): Texture | undefined {
    return this.textures[id];
  }

  /**
   * The texels of a texture, or null when it cannot be had. They are good for one triangle: a
   * scrolling texture changes its array with every frame.
   */
  getTexturePixels(id: number): Int32Array | null {
    const texture = this.textures[id];
    if (!texture) return null;
    texture.pixels ??= this.decode(texture);
    texture.isLoaded = texture.pixels !== null;
    return texture.pixels;
  }

  revisionOf(id: number): number {
    return this.revisions[id];
  }

  /** Whether a texture that can't be had now may still arrive: the cache sends some late. */
  isAwaited(id: number): boolean {
    return this.failed.has(id) && this.textures[id].cacheBacked;
  }

  /** False: a texel of 0 leaves what is behind it. */
  isTransparent(): boolean {
    return false;
  }

  isLowDetail(): boolean {
    return this.textureSizeValue === LOW_DETAIL_SIZE;
  }

  getAverageTextureRGB(id: number): number {
    return this.textures[id]?.averageRGB ?? 0;
  }

  setBrightness(brightness: number): void {
    this.brightness = brightness;
    this.clear();
  }

  setTextureSize(size: number): void {
    this.textureSizeValue = size;
    this.clear();
  }

  /** Drops all texels; each texture is decoded again when it is next drawn. */
  clear(): void {
    for (const texture of this.textures) {
      texture.pixels = null;
      this.revisions[texture.id]++;
    }
    this.failed.clear();
  }

  /** Scrolls the textures that were drawn since the last pass; called once for each frame. */
  animate(step: number): void {
    this.failed.clear();
    for (const texture of this.textures) {
      if (texture.animationDirection === 0 || !texture.isLoaded) continue;
      this.revisions[texture.id]++;
      this.scratch = animateTexture(texture, step, this.scratch);
      texture.isLoaded = false;
    }
  }

  /** The image that a texture is decoded from; `custom` tells the game's own from a stock one. */
  spriteFor(texture: Texture, custom: boolean): PaletteSprite | null {
    if (texture.cacheBacked) {
      return decodeCacheTextureSprite(this.cacheTextures?.file(texture.id, IMAGE_FILE) ?? null);
    }
    if (custom) {
      const sprite = this.customSprites?.(texture.fileId);
      return sprite ? processSprite(sprite) : null;
    }
    const picture = this.archive.getFile(`${texture.fileId}.dat`);
    const index = this.archive.getFile("index.dat");
    return picture && index && decodePaletteSprite(picture, index, 0);
  }

  /** A texture that fails is left out of the picture; another frame may find its image loaded. */
  private decode(texture: Texture): Int32Array | null {
    const { id } = texture;
    if (this.absent.has(id) || this.failed.has(id)) return null;
    try {
      const sprite = this.spriteFor(texture, id >= NON_CUSTOM_TEXTURES);
      const texels =
        sprite && loadTexturePixels(texture, sprite, this.brightness, this.textureSizeValue);
      if (texels) return texels;
    } catch {
      // Damaged images count as missing ones.
    }
    this.failed.add(id);
    return null;
  }
}
