// Each penalty of the party has an icon. They appear one after another, each a little sooner than the last.
import { Part } from "./components";
import type { FloorEndScreen } from "./FloorEndScreen";
import { getvarpbit } from "./variables";

const ICONS = 15;
const FIRST_PAUSE = 22;
const LAST_PAUSE = 3;
const HASTE = 3;

const NEWEST_ICON = 2849;
const EARLIER_ICON = 2850;

/** The ticks after which each icon appears; past the last icon, those that all of them take. */
const ICON_TICKS = [0];
for (let icon = 0; icon < ICONS; icon++) {
  ICON_TICKS.push(ICON_TICKS[icon] + Math.max(FIRST_PAUSE - HASTE * icon, LAST_PAUSE));
}

export const penaltyIconTicks = (): number => ICON_TICKS[Math.min(getvarpbit(), ICONS)];

/** The icon that appears in a tick, -1 for none. */
export function penaltyIconAt(elapsed: number): number {
  const icon = ICON_TICKS.indexOf(elapsed);
  return icon < getvarpbit() ? icon : -1;
}

/** Shows the icons up to one, which stands out. */
export function showPenaltyIcons(screen: FloorEndScreen, newest: number): void {
  if (newest < 0 || newest >= ICONS) return;
  for (let icon = 0; icon <= newest; icon++) screen.show(Part.PenaltyIcons + icon);
  screen.setGraphic(Part.PenaltyIcons + newest, NEWEST_ICON);
  if (newest > 0) screen.setGraphic(Part.PenaltyIcons + newest - 1, EARLIER_ICON);
}
