// A sprite store: PNG images back to back, and an index of where each one lies.
import { ByteWriter } from "./ByteWriter";

/** Clients read an id past the end as entry 0, so the index goes past every id they can name. */
const ENTRIES = 0x1_0001;

export interface SpriteStore {
  readonly index: Uint8Array;
  readonly data: Uint8Array;
}

export function encodeSpriteStore(images: ReadonlyMap<number, Uint8Array>): SpriteStore {
  const index = new ByteWriter();
  const data = new ByteWriter();
  for (let id = 0; id < ENTRIES; id++) {
    const image = images.get(id);
    index
      .medium(image ? data.length : 0)
      .medium(image?.length ?? 0)
      .int(0);
    if (image) data.bytes(image);
  }
  return { index: index.toBytes(), data: data.toBytes() };
}
