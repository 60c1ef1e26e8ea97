// Only another host than the page changes the shape of the pointer on the login screen.
import type { LoginHovers } from "./loginScreenState";

const HAND_CURSOR = 12;
const CUSTOM_HAND_CURSOR = 1061;

/** What the host is asked to show. */
export const CursorRequest = { CUSTOM: 0, PLAIN: -1, HAND: -2, TEXT: -3 } as const;

interface CursorState {
  /** The code of the shape that was chosen last; 0 and -1 are the plain one. */
  readonly cursor: number;
  readonly isLoading: boolean;
  readonly newCursors: boolean;
  readonly customCursors: boolean;
}

/** The next code, and what to show; null when that stays as it is. */
export function loginCursor(
  hovers: LoginHovers,
  accountPresent: readonly boolean[],
  { cursor, isLoading, newCursors, customCursors }: CursorState,
): { readonly cursor: number; readonly setCursor: number | null } {
  const { accountDeletion, accountHovers } = hovers;
  const isOnAccount = accountPresent.some(
    (present, slot) => present && (accountHovers[slot] || accountDeletion[slot]),
  );
  const hand = newCursors ? CUSTOM_HAND_CURSOR : HAND_CURSOR;
  const next = isOnAccount ? hand : cursor;
  if (isOnAccount || hovers.loginButtonHover || hovers.rememberMeHover || hovers.otherHover) {
    return { cursor: next, setCursor: CursorRequest.HAND };
  }
  if (hovers.input1Hover || hovers.input2Hover) {
    return { cursor: next, setCursor: CursorRequest.TEXT };
  }
  if (next === 0 || next === CursorRequest.PLAIN) return { cursor: next, setCursor: null };
  const shown = !isLoading && customCursors ? CursorRequest.CUSTOM : CursorRequest.PLAIN;
  return { cursor: next, setCursor: shown };
}
