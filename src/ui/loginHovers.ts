/** What the pointer is over on the login screen. */
import { PLATE_SLOTS } from "./loginScreenState";

/**
 * Each slot needs an entry in both lists of `LOGIN_BOXES`: the loop in `hoverForm` runs to this
 * count and would fail on a missing box.
 */
export const HOVER_ACCOUNT_SLOTS = PLATE_SLOTS;

/** The frame that the boxes are measured in; it stands in the middle of a larger canvas. */
export const OFFSET_SPRITE_WIDTH = 765;
export const OFFSET_SPRITE_HEIGHT = 503;

export const HAND_CURSOR = 12;
export const CUSTOM_HAND_CURSOR = 1061;

/** Requests for the page's pointer shape. */
const SET_PLAIN = -1;
const SET_HAND = -2;
const SET_TEXT = -3;

/** Its edges belong to the box. */
export interface HitBox {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

/**
 * The last two arguments are the far edges, not a size: `box(302, 420, 315, 434)` covers 14 by 15
 * pixels, as both edges count.
 */
const box = (left: number, top: number, right: number, bottom: number): HitBox => ({
  left,
  top,
  right,
  bottom,
});

/**
 * Measured in the frame. Plates start 126 pixels apart, and the ten columns between two neighbours
 * belong to neither.
 */
export const LOGIN_BOXES = {
  account: [box(200, 415, 315, 480), box(326, 415, 441, 480), box(452, 415, 567, 480)],
  deletion: [box(302, 420, 315, 434), box(428, 420, 441, 434), box(554, 420, 567, 434)],
  loginButton: box(287, 315, 470, 349),
  input1: box(245, 200, 522, 235),
  input2: box(245, 247, 522, 281),
  rememberMe: box(251, 293, 270, 310),
} as const;

/** The boxes while loading and in two-factor mode, which don't move with the canvas. */
export const LOBBY_BOXES = {
  updates: box(134, 140, 637, 260),
  announcements: box(93, 271, 363, 388),
  other: box(402, 271, 673, 388),
  loginButton: box(286, 415, 477, 446),
} as const;

export interface LoginHoverInput {
  readonly mouseX: number;
  readonly mouseY: number;
  readonly isLoading: boolean;
  readonly showTwoFactorAuth: boolean;
  /** The frame stands in the middle of the canvas, not in its corner. */
  readonly resized: boolean;
  /**
   * The canvas and frame sizes matter only when `resized` is set and the form is shown.
   */
  readonly canvasWidth: number;
  readonly canvasHeight: number;
  readonly offsetSpriteWidth: number;
  readonly offsetSpriteHeight: number;
  readonly accountPresent: readonly boolean[];
  readonly cursor: number;
  readonly newCursors: boolean;
  readonly customCursors: boolean;
}

export interface LoginHovers {
  otherHover: boolean;
  updatesHover: boolean;
  announcementsHover: boolean;
  loginButtonHover: boolean;
  input1Hover: boolean;
  rememberMeButtonHover: boolean;
  backButtonHover: boolean;
  input2Hover: boolean;
  readonly accountHovers: boolean[];
  readonly accountDeletion: boolean[];
  cursor: number;
  /** The pointer shape to set, or null to leave it. */
  setCursor: number | null;
}

/**
 * Changes nothing in its input and builds a fresh result each time. Only one of the two screens is
 * tested, so the flags that belong solely to the other stay false.
 */
export function computeLoginHovers(input: LoginHoverInput): LoginHovers {
  const hovers: LoginHovers = {
    otherHover: false,
    updatesHover: false,
    announcementsHover: false,
    loginButtonHover: false,
    input1Hover: false,
    rememberMeButtonHover: false,
    backButtonHover: false,
    input2Hover: false,
    accountHovers: Array(HOVER_ACCOUNT_SLOTS).fill(false),
    accountDeletion: Array(HOVER_ACCOUNT_SLOTS).fill(false),
    cursor: input.cursor,
    setCursor: null,
  };
  if (input.isLoading || input.showTwoFactorAuth) hoverLobby(input, hovers);
  else hoverForm(input, hovers);
  // Nothing under the pointer has asked for a shape, but the cursor passed in is still a special
  // one. After leaving a plate with 12, for example, the request is 0 with custom cursors once
  // loading is over, otherwise -1.
  if (hovers.setCursor === null && hovers.cursor !== 0 && hovers.cursor !== -1) {
    hovers.setCursor = !input.isLoading && input.customCursors ? 0 : SET_PLAIN;
  }
  return hovers;
}

function hoverForm(input: LoginHoverInput, hovers: LoginHovers): void {
  const offsetX = input.resized ? middle(input.canvasWidth, input.offsetSpriteWidth) : 0;
  const offsetY = input.resized ? middle(input.canvasHeight, input.offsetSpriteHeight) : 0;
  // Shifts every box of the form by the same offset, so the boxes follow the frame into the middle
  // of a resized canvas.
  const over = (box: HitBox) => inside(box, input.mouseX, input.mouseY, offsetX, offsetY);

  let onAccount = false;
  for (let slot = 0; slot < HOVER_ACCOUNT_SLOTS; slot++) {
    const onPlate = over(LOGIN_BOXES.account[slot]);
    const onDeletion = over(LOGIN_BOXES.deletion[slot]);
    const present = input.accountPresent[slot];
    // The delete box lies on the plate, and wins there.
    hovers.accountHovers[slot] = onPlate && !(onDeletion && present);
    // Set for an empty slot too, so whoever acts on it must check that there is an account. At
    // 310, 425 in an unshifted frame, slot 0 reports only the deletion when it holds an account,
    // but both plate and deletion when it is empty.
    hovers.accountDeletion[slot] = onDeletion;
    // Counts the delete box too, since that lies within the plate; the hand therefore shows on
    // both, but not on an empty plate.
    onAccount ||= onPlate && present;
  }
  if (onAccount) hovers.cursor = input.newCursors ? CUSTOM_HAND_CURSOR : HAND_CURSOR;

  hovers.loginButtonHover = over(LOGIN_BOXES.loginButton);
  hovers.input1Hover = over(LOGIN_BOXES.input1);
  hovers.input2Hover = over(LOGIN_BOXES.input2);
  hovers.rememberMeButtonHover = over(LOGIN_BOXES.rememberMe);
  if (onAccount || hovers.loginButtonHover || hovers.rememberMeButtonHover) {
    hovers.setCursor = SET_HAND;
  } else if (hovers.input1Hover || hovers.input2Hover) hovers.setCursor = SET_TEXT;
}

/**
 * The offset is 0 even on a resized canvas, because these boxes are measured from the canvas
 * corner. The login button has its own box here but reports through the same flag as the form's.
 */
function hoverLobby({ mouseX, mouseY }: LoginHoverInput, hovers: LoginHovers): void {
  const over = (box: HitBox) => inside(box, mouseX, mouseY, 0, 0);
  hovers.updatesHover = over(LOBBY_BOXES.updates);
  hovers.announcementsHover = over(LOBBY_BOXES.announcements);
  hovers.otherHover = over(LOBBY_BOXES.other);
  hovers.loginButtonHover = over(LOBBY_BOXES.loginButton);
  if (
    hovers.updatesHover ||
    hovers.announcementsHover ||
    hovers.otherHover ||
    hovers.loginButtonHover
  ) {
    hovers.setCursor = SET_HAND;
  }
}

export function inside(
  box: HitBox,
  x: number,
  y: number,
  offsetX: number,
  offsetY: number,
): boolean {
  return (
    x >= offsetX + box.left &&
    x <= offsetX + box.right &&
    y >= offsetY + box.top &&
    y <= offsetY + box.bottom
  );
}

/** Where a frame starts that stands in the middle of the canvas. */
function middle(canvas: number, frame: number): number {
  // Each half is truncated by itself, as in `drawLoginScreenChrome`, so that boxes and picture
  // agree to the pixel. A canvas of 1000 and a frame of 765 give 500 - 382 = 118, where halving
  // the difference of 235 would give 117. A canvas smaller than the frame gives a negative start.
  return Math.trunc(canvas / 2) - Math.trunc(frame / 2);
}
