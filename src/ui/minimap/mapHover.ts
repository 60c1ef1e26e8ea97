// What the pointer is over beside the minimap, for the drawers that light it up.
import type { MouseSample } from "../../input/MouseState";
import type { InterfaceStackState } from "../state/interfaceStack";
import {
  type ChromeLook,
  isOnOrb,
  isOnXpButton,
  ORB_PRAYER,
  ORB_RUN,
  ORB_SUMMONING,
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

export interface MapHoverContext {
  readonly chrome: ChromeLook;
  readonly mouse: Pick<MouseSample, "x" | "y">;
  readonly ui: { readonly stack: InterfaceStackState };
  readonly hover: MapHoverState;
}

export const newMapHoverState = (): MapHoverState => ({ hoverPos: NONE, runHover: false });

export function processMapAreaMouse(context: MapHoverContext): void {
  context.hover.hoverPos = hoverAt(context);
}

function hoverAt({ chrome, mouse }: MapHoverContext): number {
  if (isOnXpButton(chrome, mouse.x, mouse.y)) return HOVER_XP_BUTTON;
  for (let orb = ORB_PRAYER; orb <= ORB_SUMMONING; orb++) {
    if (isOnOrb(chrome, orb, mouse.x, mouse.y)) return orb;
  }
  return NONE;
}

export function minimapHovers(context: MapHoverContext): void {
  const { chrome, hover, mouse, ui } = context;
  if (ui.stack.fullscreenInterfaceId !== NONE) return;
  const { left, right, top, bottom } = runOrbBand(chrome);
  hover.runHover = mouse.x >= left && mouse.x <= right && mouse.y >= top && mouse.y < bottom;
}

function runOrbBand(chrome: ChromeLook) {
  const { canvasWidth, mobileCluster, resized } = chrome;
  if (!resized) return { left: 540, right: 593, top: 123, bottom: 154 };
  if (!mobileCluster) {
    return { left: canvasWidth - 193, right: canvasWidth - 137, top: 123, bottom: 153 };
  }
  const left = orbX(chrome, ORB_RUN);
  const top = orbY(chrome, ORB_RUN);
  return { left, right: left + 57, top, bottom: top + 34 };
}
