// What the interfaces that scripts lay out have done since the page was opened, for the diagnostics.

export const aspectStats = {
  /** Interfaces that came into view, and the components whose load hooks ran then. */
  loadWalks: 0,
  hooksFired: 0,
  /** How often one was drawn, and which ones. */
  draws: 0,
  drawnRoots: [] as number[],
  componentsDrawn: 0,
  /** The same for the tests of what is under the pointer. */
  processes: 0,
  processedRoots: [] as number[],
  layouts: 0,
};

export function noteRoot(roots: number[], id: number): void {
  if (!roots.includes(id)) roots.push(id);
}
