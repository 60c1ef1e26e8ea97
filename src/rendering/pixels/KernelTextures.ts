// The copies of textures in a kernel's memory, which is all that its compiled code can read.

export interface TextureSource {
  /** 128 rows of 128 packed RGB texels, 0 marking a hole; null when there is no such texture. */
  getTexturePixels(id: number): Int32Array | null;
  /** Whether holes are drawn like other texels. */
  isTransparent(): boolean;
  /** Changes whenever the texels of that texture do, for those who keep copies. */
  revisionOf?(id: number): number;
}

const TEXTURES = 256;
const TEXELS = 128 * 128;

/** The room that the copies take. */
export const TEXTURE_BYTES = TEXTURES * TEXELS * 4;

export class KernelTextures {
  private readonly texels: Int32Array;
  /** At which of its revisions each texture was copied. */
  private readonly revisions = new Float64Array(TEXTURES);
  /** Whether each texture has holes, 0 or 1. */
  private readonly holes = new Uint8Array(TEXTURES);
  private source: TextureSource | null = null;

  constructor(memory: ArrayBuffer, address: number) {
    this.texels = new Int32Array(memory, address, TEXTURES * TEXELS);
  }

  /**
   * The address of a texture's texels, or 0 when there is no place for them. They are copied here,
   * and again only after the source has changed.
   */
  addressOf(texels: Int32Array, id: number, source: TextureSource): number {
    if (texels.length !== TEXELS || id < 0 || id >= TEXTURES) return 0;
    if (this.source !== source) {
      this.source = source;
      this.revisions.fill(-1);
    }
    const revision = source.revisionOf?.(id) ?? -1;
    const start = id * TEXELS;
    if (revision === -1 || this.revisions[id] !== revision) {
      this.texels.set(texels, start);
      this.revisions[id] = revision;
      this.holes[id] = texels.indexOf(0) === -1 ? 0 : 1;
    }
    return this.texels.byteOffset + start * 4;
  }

  /** Whether the texture that was copied last for this id has holes. */
  hasHoles(id: number): boolean {
    return this.holes[id] === 1;
  }
}
