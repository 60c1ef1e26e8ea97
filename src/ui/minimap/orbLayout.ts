import { inBox } from "../../core/geometry";

// Where the orbs and buttons beside the minimap are, for those who draw them and those who test the
// pointer against them.

export const ORB_HITPOINTS = 0;
export const ORB_PRAYER = 1;
export const ORB_RUN = 2;
export const ORB_SUMMONING = 3;

/** The look of the chrome that has a place of its own for everything around the minimap. */
export const VARN_CHROME = 2;

export interface ChromeLook {
  readonly canvasWidth: number;
  readonly resized: boolean;
  readonly frameRevision: number;
  /** A phone has the orbs in one column. */
  readonly mobileCluster: boolean;
}

/** By orb. `fixedX` counts from the minimap's panel, `insetX` from the right edge of the canvas. */
interface OrbPlaces {
  readonly fixedX: readonly number[];
  readonly fixedY: readonly number[];
  readonly insetX: readonly number[];
  readonly resizedY: readonly number[];
}

const CLASSIC_PLACES: OrbPlaces = {
  fixedX: [172, 188, 188, 172],
  fixedY: [15, 54, 93, 128],
  insetX: [212, 215, 203, 180],
  resizedY: [39, 73, 107, 141],
};
const VARN_PLACES: OrbPlaces = {
  fixedX: [0, 0, 9, 30],
  fixedY: [40, 75, 107, 134],
  insetX: [215, 215, 203, 176],
  resizedY: [45, 82, 118, 146],
};

const MOBILE_ORB_SHIFT_X = 10;
const MOBILE_ORB_TOP = 36;
const MOBILE_ORB_PITCH = 36;

const placesOf = ({ frameRevision }: ChromeLook): OrbPlaces =>
  frameRevision === VARN_CHROME ? VARN_PLACES : CLASSIC_PLACES;

export function orbX(chrome: ChromeLook, orb: number): number {
  const { fixedX, insetX } = placesOf(chrome);
  if (!chrome.resized) return fixedX[orb];
  return chrome.canvasWidth - insetX[orb] + (chrome.mobileCluster ? MOBILE_ORB_SHIFT_X : 0);
}

export function orbY(chrome: ChromeLook, orb: number): number {
  const { fixedY, resizedY } = placesOf(chrome);
  if (!chrome.resized) return fixedY[orb];
  return chrome.mobileCluster ? MOBILE_ORB_TOP + orb * MOBILE_ORB_PITCH : resizedY[orb];
}

// ── What the pointer can hit. ──

const ORB_WIDTH = 57;
const ORB_HEIGHT = 34;
const VARN_PRAYER_ORB_WIDTH = 55;
/** By orb, on the canvas of the fixed layout. */
const CLASSIC_HIT_X = [0, 707, 707, 691];
const VARN_HIT_X = [0, 517, 529, 550];

/** Whether a point lies on the prayer, run or summoning orb. */
export function isOnOrb(chrome: ChromeLook, orb: number, x: number, y: number): boolean {
  const varn = chrome.frameRevision === VARN_CHROME;
  const left = chrome.resized ? orbX(chrome, orb) : (varn ? VARN_HIT_X : CLASSIC_HIT_X)[orb];
  const width = varn && orb === ORB_PRAYER ? VARN_PRAYER_ORB_WIDTH : ORB_WIDTH;
  return inBox(x, y, left, orbY(chrome, orb), width, ORB_HEIGHT);
}

/** Whether a point lies on the button that shows and hides the experience counter. */
export function isOnXpButton(chrome: ChromeLook, x: number, y: number): boolean {
  const { canvasWidth, frameRevision, resized } = chrome;
  const left = canvasWidth - (resized ? 217 : 249);
  return frameRevision === VARN_CHROME
    ? inBox(x, y, left, resized ? 25 : 24, 34, 26)
    : inBox(x, y, left, resized ? 3 : 46, 34, 34);
}
