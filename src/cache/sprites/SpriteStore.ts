// The sprite stores: PNG images by number, each store an index file and a data file with the images
// back to back.
import type { DecodedImage } from "../../images/image";
import { isPng } from "../../images/png";

const INDEX_ENTRY_SIZE = 10;

const PNG_SIZE_END = 24;

/** The stores by type, the first one being type 1. */
export const SPRITE_STORE_NAMES = [
  "sprites0",
  "sprites1",
  "sprites2",
  "sprites3",
  "mapfunctions",
  "texturescustom",
] as const;

export type SpriteOverride = (id: number) => Uint8Array | null;
type SpriteDecoder = (encoded: Uint8Array) => DecodedImage | null;

interface SpriteEntry {
  readonly position: number;
  readonly length: number;
  readonly offsetX: number;
  readonly offsetY: number;
}

const EMPTY_ENTRY: SpriteEntry = { position: 0, length: 0, offsetX: 0, offsetY: 0 };

export class SpriteStoreUnderflow extends Error {
  override readonly name = "SpriteStoreUnderflow";
}

export class SpriteStore {
  readonly name: string;
  private readonly index: Uint8Array;
  private readonly data: Uint8Array;
  private readonly override: SpriteOverride | null;
  /** How many whole entries the index holds. */
  readonly entries: number;
  private readonly cache = new Map<number, DecodedImage | null>();

  /** `override` may answer other bytes for an id than the data file's. */
  constructor(
    name: string,
    index: Uint8Array,
    data: Uint8Array,
    override: SpriteOverride | null = null,
  ) {
    this.name = name;
    this.index = index;
    this.data = data;
    this.override = override;
    this.entries = Math.floor(index.length / INDEX_ENTRY_SIZE);
  }

  entry(id: number): SpriteEntry {
    const slot = this.slot(id);
    if (slot === this.entries) {
      throw new SpriteStoreUnderflow(
        `sprite ${slot} is past the ${this.entries} entries the index holds`,
      );
    }
    if (slot < 0) return EMPTY_ENTRY;
    const start = slot * INDEX_ENTRY_SIZE;
    return {
      position: readUMedium(this.index, start),
      length: readUMedium(this.index, start + 3),
      offsetX: this.index[start + 7],
      offsetY: this.index[start + 9],
    };
  }

  encoded(id: number): Uint8Array {
    const { position, length } = this.entry(id);
    return this.override?.(id) ?? this.data.subarray(position, position + length);
  }

  /** The image's size from its header, without decoding it. */
  size(id: number): { width: number; height: number } | null {
    return readPngSize(this.encoded(id));
  }

  /** The decoded image. Each is decoded once; one that does not decode stays null. */
  lookup(id: number, decode: SpriteDecoder): DecodedImage | null {
    const slot = this.slot(id);
    const known = this.cache.get(slot);
    if (known !== undefined) return known;
    const encoded = this.encoded(slot);
    const image = encoded.length === 0 ? null : decode(encoded);
    this.cache.set(slot, image);
    return image;
  }

  /** Ids beyond the store show its first image. */
  private slot(id: number): number {
    return id > this.entries ? 0 : id;
  }
}

export class SpriteStores {
  private readonly stores: readonly SpriteStore[];

  constructor(stores: readonly SpriteStore[]) {
    this.stores = stores;
  }

  /** The store of a type from 1 on. */
  byType(type: number): SpriteStore {
    const store = this.stores[type - 1];
    if (store === undefined) throw new RangeError(`no sprite store of type ${type}`);
    return store;
  }

  byName(name: string): SpriteStore {
    const store = this.stores.find((candidate) => candidate.name === name);
    if (store === undefined) throw new RangeError(`no sprite store named ${name}`);
    return store;
  }
}

export function readPngSize(bytes: Uint8Array): { width: number; height: number } | null {
  if (bytes.length < PNG_SIZE_END || !isPng(bytes)) return null;
  const fields = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  return { width: fields.getInt32(16), height: fields.getInt32(20) };
}

function readUMedium(bytes: Uint8Array, offset: number): number {
  return (bytes[offset] << 16) | (bytes[offset + 1] << 8) | bytes[offset + 2];
}
