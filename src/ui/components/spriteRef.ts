/**
 * Names where a sprite's pixels come from, so that a widget can hold a sprite before, or without,
 * anything being decoded.
 */
export type SpriteRef =
  /** Image `index` of the sprite file `name` in the media archive. */
  | { readonly kind: "archive"; readonly name: string; readonly index: number }
  /** Image `id` of a numbered sprite store. */
  | { readonly kind: "store"; readonly store: number; readonly id: number }
  /** An interface background built from the nine background pieces. */
  | {
      readonly kind: "composed";
      readonly width: number;
      readonly height: number;
      readonly divider: boolean;
    }
  /** A store image, scaled to the size given. */
  | {
      readonly kind: "resized";
      readonly store: number;
      readonly id: number;
      readonly width: number;
      readonly height: number;
    }
  /** A store image, cut to the size given from its top left corner. */
  | {
      readonly kind: "cut";
      readonly store: number;
      readonly id: number;
      readonly width: number;
      readonly height: number;
    }
  /** The icon of an item. */
  | {
      readonly kind: "itemIcon";
      readonly item: number;
      readonly count: number;
      readonly outline: number;
      readonly zoom: number;
    };

/** The store that the server means when it names a sprite by its id alone. */
const SERVER_STORE = 1;

export const storeSprite = (id: number): SpriteRef => ({ kind: "store", store: SERVER_STORE, id });
