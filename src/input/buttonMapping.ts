// Which button the game sees for one of the page's, with the keys that change it.

/** The page's buttons, counted from one. */
export const PointerButton = { None: 0, Left: 1, Middle: 2, Right: 3 } as const;

const ResolvedButton = { Left: 1, Right: 2, Other: 4 } as const;
type ResolvedButton = (typeof ResolvedButton)[keyof typeof ResolvedButton];

export function fromDomButton(domButton: number): number {
  return domButton + 1;
}

/** Alt makes any button the middle one, and Meta makes the left button the right one. */
export function resolveButton(
  pointerButton: number,
  altDown: boolean,
  metaDown: boolean,
): ResolvedButton {
  if (altDown || pointerButton === PointerButton.Middle) return ResolvedButton.Other;
  if (metaDown || pointerButton === PointerButton.Right) return ResolvedButton.Right;
  return ResolvedButton.Left;
}

/** 2 for the right button, else 1; no key changes that. */
export function resolveClickMode(pointerButton: number): number {
  return pointerButton === PointerButton.Right ? 2 : 1;
}
