// The floor models of scene tiles.

/** A floor of one piece. The colours belong to other corners than their names suggest. */
export interface PlainTile {
  /** South-west corner. */
  readonly northEastColour: number;
  /** South-east corner. */
  readonly northColour: number;
  /** North-east corner. */
  readonly centreColour: number;
  /** North-west corner. */
  readonly eastColour: number;
  /** -1 for none. */
  readonly texture: number;
  /** Colour on the minimap; 0 paints nothing. */
  readonly colourRgb: number;
  /** All corners are at one height. */
  readonly flat: boolean;
}

/** A floor of several triangles, where an overlay covers a part of the underlay. */
export interface ShapedTile {
  readonly vertexX: readonly number[];
  readonly vertexY: readonly number[];
  readonly vertexZ: readonly number[];
  /** For each triangle its three vertices, and the colour at each. */
  readonly faceA: readonly number[];
  readonly faceB: readonly number[];
  readonly faceC: readonly number[];
  readonly faceHslA: readonly number[];
  readonly faceHslB: readonly number[];
  readonly faceHslC: readonly number[];
  /** For each triangle its texture or -1; null for a floor without any. */
  readonly faceTexture: readonly number[] | null;
  readonly flat: boolean;
  readonly shape: number;
  readonly rotation: number;
  /** Colours on the minimap; 0 paints nothing. */
  readonly underlayRgb: number;
  readonly overlayRgb: number;
}
