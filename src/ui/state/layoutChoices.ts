// Only another host than the page calls these: the page asks `panels` whether the side panel shows, and
// works out what can be seen from the size of the view itself.

interface ShownPanels {
  readonly showChat: boolean;
  readonly showTab: boolean;
}

const FIELD_OF_VIEW_DIVISOR = 85_504;

/** The fixed layout has a place for both panels; elsewhere the player may hide them. */
export const panelVisibility = (resized: boolean, stored: ShownPanels): ShownPanels => ({
  showChat: !resized || stored.showChat,
  showTab: !resized || stored.showTab,
});

/** A measure of how much a view shows: 4 in the fixed layout. */
export const viewportFieldOfView = (width: number, height: number): number =>
  Math.trunc(Math.imul(width, height) / FIELD_OF_VIEW_DIVISOR) * 2;
