// What the pointer is over beside the minimap, for the drawers that light it up.
import {
  isOnOrb,
  isOnXpButton,
  ORB_PRAYER,
  ORB_RUN,
  ORB_SUMMONING,
  type OrbFrame,
  orbX,
  orbY,
} from "./orbLayout";

/** The experience button's number among the hovers; the orbs have their own. */
export const HOVER_XP_BUTTON = 0;
const NONE = -1;

export interface MapHoverState {
  /** The experience button, or the prayer, run or summoning orb; -1 for nothing. */
  hoverPos: number;
  /** The minimap takes no click where the run orb lies over it. */
  runHover: boolean;
}

export interface MapHoverContext extends OrbFrame {
  readonly mouseX: number;
  readonly mouseY: number;
  /** -1 for none. */
  readonly fullscreenInterfaceID: number;
  readonly state: MapHoverState;
}

export const newMapHoverState = (): MapHoverState => ({ hoverPos: NONE, runHover: false });

export function processMapAreaMouse(context: MapHoverContext): void {
  context.state.hoverPos = hoverAt(context);
}

function hoverAt(context: MapHoverContext): number {
  const { mouseX, mouseY } = context;
  if (isOnXpButton(context, mouseX, mouseY)) return HOVER_XP_BUTTON;
  for (let orb = ORB_PRAYER; orb <= ORB_SUMMONING; orb++) {
    if (isOnOrb(context, orb, mouseX, mouseY)) return orb;
  }
  return NONE;
}

export function minimapHovers(context: MapHoverContext): void {
  if (context.fullscreenInterfaceID !== NONE) return;
  const { mouseX, mouseY } = context;
  const { left, right, top, bottom } = runOrbBand(context);
  context.state.runHover = mouseX >= left && mouseX <= right && mouseY >= top && mouseY < bottom;
}

function runOrbBand(frame: OrbFrame) {
  const { canvasWidth, mobileCluster, resized } = frame;
  if (!resized) return { left: 540, right: 593, top: 123, bottom: 154 };
  if (!mobileCluster) {
    return { left: canvasWidth - 193, right: canvasWidth - 137, top: 123, bottom: 153 };
  }
  const left = orbX(frame, ORB_RUN);
  const top = orbY(frame, ORB_RUN);
  return { left, right: left + 57, top, bottom: top + 34 };
}
