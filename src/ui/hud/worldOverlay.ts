// What lies over and around the 3D view, in the order in which it is drawn. Each step is a stage of the
// host; one that is missing draws nothing.

import { FIXED_VIEWPORT_OFFSET, viewportInterfaceFor } from "../state/frameLayout";
import type { ScreenHint } from "../state/screenHint";

const MEDIA_MODE_TEXT = "Press 'ESC' to Exit Media Mode";
const MEDIA_BANNER_Y = 20;
const MEDIA_BANNER_COLOUR = 0xffffff;
const MEDIA_BANNER_SHADOW = -1;

const NONE = -1;

export interface WorldOverlayState {
  readonly loggedIn: boolean;
  readonly resized: boolean;
  readonly viewportWidth: number;
  readonly namesAboveItems: boolean;
  /** A black pane covers the view. */
  readonly drawPane: boolean;
  /** The view is shown alone, for pictures and films. */
  readonly mediaMode: boolean;
  readonly screenHint: Readonly<ScreenHint>;
  /** -1 for none. */
  readonly openInterfaceID: number;
  readonly consoleOpen: boolean;
  readonly displaySkillOrbs: boolean;
  readonly showXP: boolean;
  readonly menuOpen: boolean;
  /** Ticks since the last draw. */
  readonly cycleTimer: number;
}

type ChromePiece = "left" | "top" | "right";

export interface WorldOverlayStages {
  itemOverlay?(): void;
  entityOverlays?(): void;
  drawHeadIcon?(): void;
  /** What has been drawn so far may reach past the view. */
  clearAroundView?(): void;
  animateTextures?(cycles: number): void;
  drawFadeTransition?(): void;
  drawBlackPane?(): void;
  viewportInterface?(groupId: number): void;
  drawScreenFrame?(piece: ChromePiece, x: number, y: number): void;
  drawArrow?(hint: Readonly<ScreenHint>): void;
  /** The chat, the side panel and the minimap. */
  drawUnfixedGame?(): void;
  draw3dScreen?(): void;
  drawMobileTopChrome?(): void;
  measureBoldText?(text: string): number;
  drawMediaBanner?(text: string, x: number, y: number, colour: number, shadow: number): void;
  skillOrbs?(): void;
  displayXpCounter?(): void;
  drawConsole?(): void;
  drawConsoleArea?(): void;
  drawHpBar?(): void;
  raidShieldBar?(): void;
  /** Answers true when it has drawn the menu itself. */
  beforeMenuRender?(): boolean;
  drawMenu?(): void;
  drawAboveOverheads?(): void;
}

/** The stages that a host with all of the game's overlays has. */
const WIRED_HOST_STAGES = [
  ...["itemOverlay", "entityOverlays", "drawHeadIcon", "drawFadeTransition", "drawBlackPane"],
  ...["drawUnfixedGame", "drawConsole", "drawConsoleArea", "drawHpBar", "raidShieldBar"],
  ...["drawArrow", "displayXpCounter", "drawMobileTopChrome", "drawMenu", "animateTextures"],
  "draw3dScreen",
];

/** Which of them there are, for the diagnostics. */
export const worldOverlayHostCoverage = (stages: WorldOverlayStages) => ({
  wired: WIRED_HOST_STAGES.filter((name) => name in stages),
  missing: WIRED_HOST_STAGES.filter((name) => !(name in stages)),
});

export function drawWorldOverlay(state: WorldOverlayState, stages: WorldOverlayStages): void {
  if (state.namesAboveItems) stages.itemOverlay?.();
  stages.entityOverlays?.();
  stages.drawHeadIcon?.();
  stages.clearAroundView?.();
  stages.animateTextures?.(state.cycleTimer);
  stages.drawFadeTransition?.();
  if (state.drawPane) stages.drawBlackPane?.();
  if (state.loggedIn) {
    drawAroundView(state, stages);
    drawStatus(state, stages);
  }
  // After the panels, as it may have been opened on one of them.
  if (state.menuOpen && stages.beforeMenuRender?.() !== true) stages.drawMenu?.();
  stages.drawAboveOverheads?.();
}

function drawAroundView(state: WorldOverlayState, stages: WorldOverlayStages): void {
  stages.viewportInterface?.(viewportInterfaceFor(state.resized));
  if (!state.resized) {
    for (const [piece, x, y] of screenFramePositions(state.viewportWidth)) {
      stages.drawScreenFrame?.(piece, x, y);
    }
  }
  if (state.screenHint.type2 > NONE) stages.drawArrow?.(state.screenHint);
  if (state.mediaMode) {
    stages.drawMediaBanner?.(
      MEDIA_MODE_TEXT,
      mediaBannerX(stages.measureBoldText),
      MEDIA_BANNER_Y,
      MEDIA_BANNER_COLOUR,
      MEDIA_BANNER_SHADOW,
    );
    return;
  }
  stages.drawUnfixedGame?.();
  stages.draw3dScreen?.();
  stages.drawMobileTopChrome?.();
}

function drawStatus(state: WorldOverlayState, stages: WorldOverlayStages): void {
  const isViewFree = state.openInterfaceID === NONE;
  if (isViewFree && !state.consoleOpen && state.displaySkillOrbs) stages.skillOrbs?.();
  if (state.showXP) stages.displayXpCounter?.();
  if (state.consoleOpen) {
    stages.drawConsole?.();
    stages.drawConsoleArea?.();
  }
  if (isViewFree) {
    stages.drawHpBar?.();
    stages.raidShieldBar?.();
  }
}

/** The banner begins as far from the left edge as it is wide. */
const mediaBannerX = (measure?: (text: string) => number): number =>
  measure?.(MEDIA_MODE_TEXT) ?? 0;

const screenFramePositions = (
  viewportWidth: number,
): readonly (readonly [piece: ChromePiece, x: number, y: number])[] => [
  ["left", 0, FIXED_VIEWPORT_OFFSET],
  ["top", 0, 0],
  ["right", viewportWidth + FIXED_VIEWPORT_OFFSET + 1, FIXED_VIEWPORT_OFFSET],
];
