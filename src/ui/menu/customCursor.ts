// Only another host than the page has a pointer that shows what a click would do.

export interface CursorState {
  readonly customCursors?: boolean;
  /** The one in force. */
  readonly cursor?: number;
}

export interface CursorStages {
  /** The cursor that fits what lies under the pointer. */
  resolveCursor?(): number;
  setCursor?(cursor: number): void;
}

export function updateCursor(stages: CursorStages, state: CursorState): void {
  const cursor = stages.resolveCursor?.() ?? state.cursor;
  if (cursor !== undefined && cursor !== state.cursor) stages.setCursor?.(cursor);
}
