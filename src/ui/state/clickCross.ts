// The cross that shows for a moment where the player has clicked.

export const CROSS_STEP = 20;
export const CROSS_END = 400;

export const CrossType = { NONE: 0, WALK: 1, ACTION: 2 } as const;

export interface ClickCross {
  x: number;
  y: number;
  type: number;
  /** How far its animation has got. */
  index: number;
}

export const newClickCross = (): ClickCross => ({ x: 0, y: 0, type: CrossType.NONE, index: 0 });

export function startCross(cross: ClickCross, type: number, x: number, y: number): void {
  cross.x = x;
  cross.y = y;
  cross.type = type;
  cross.index = 0;
}

/** One tick of its animation. */
export function advanceCross(cross: ClickCross): void {
  if (cross.type === CrossType.NONE) return;
  cross.index += CROSS_STEP;
  if (cross.index >= CROSS_END) cross.type = CrossType.NONE;
}
