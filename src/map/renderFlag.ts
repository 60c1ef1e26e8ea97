/** What a map square's terrain says of a tile, besides its heights and floors. */
export const RenderFlag = {
  /** The terrain blocks the way. */
  BLOCKED: 1,
  /** On plane 1: the tile carries a bridge, so what stands on the planes above collides one lower. */
  BRIDGE: 2,
  /** A roof stands over the tile. */
  ROOF: 4,
  /** Whatever its plane, the tile collides with the ground. */
  FORCE_LOGIC_HEIGHT_0: 8,
  HIDE_IN_LOW_MEMORY: 16,
  /** A mask: either of its bits keeps the tile off the minimap. */
  HIDE_FROM_MINIMAP: 24,
} as const;
