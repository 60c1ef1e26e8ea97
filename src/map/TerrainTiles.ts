/** What terrain files say of each tile, for a square or a whole region. */
export abstract class TerrainTiles {
  /** Of the tile's south-west corner; heights grow downward. */
  readonly heights: Int32Array;
  /** Floor ids plus 1; 0 is none. */
  readonly underlays: Int16Array;
  readonly overlays: Int16Array;
  readonly overlayShapes: Int8Array;
  /** Quarter turns. */
  readonly overlayRotations: Int8Array;
  readonly renderFlags: Int8Array;
  readonly seaBlocked: Uint8Array;

  constructor(count: number) {
    this.heights = new Int32Array(count);
    this.underlays = new Int16Array(count);
    this.overlays = new Int16Array(count);
    this.overlayShapes = new Int8Array(count);
    this.overlayRotations = new Int8Array(count);
    this.renderFlags = new Int8Array(count);
    this.seaBlocked = new Uint8Array(count);
  }
}
