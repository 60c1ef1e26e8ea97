// The login form: the saved accounts, the two fields, and what goes with them.
import type { Point } from "../../core/geometry";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSpriteBlended } from "../../rendering/sprites/sprite";
import type { Font } from "../../rendering/text/font";
import type { Widget } from "../components/widget";
import type { SavedAccount } from "./accounts";
import type { FormAssets } from "./loginArt";
import { drawHover, LOGIN_LINKS, linkX } from "./loginScreenDraw";
import {
  CURSOR_PASSWORD,
  CURSOR_USERNAME,
  type LoginRootState,
  PLATE_SLOTS,
} from "./loginScreenState";
import { PLAYER_MENU_FIRST_HEAD, PLAYER_MENU_ROOT } from "./playerMenu";

/**
 * What the form needs from its surroundings: fonts, the pointer, the widget tree that holds the
 * heads, and the accounts. The helpers take only a `Pick` of it where they need less.
 */
export interface FormStages {
  readonly regularFont: Font;
  readonly smallFont: Font;
  readonly boldFont: Font;
  pointer(): Point;
  widget(id: number): Widget | null;
  drawWidgets(root: Widget, x: number, y: number): void;
  /** Moves the animations under an interface on by some ticks. */
  advanceAnimation(elapsed: number, id: number): void;
  resetAnimation(id: number): void;
  /** The saved accounts in plate order. */
  accounts(): readonly (Pick<SavedAccount, "username"> | null)[];
}

/**
 * The form only reads this state; the head animations it changes live in the widgets.
 */
type LoginFormState = Pick<
  LoginRootState,
  | "accountHovers"
  | "accountDeletion"
  | "input1Hover"
  | "input2Hover"
  | "username"
  | "password"
  | "cursor"
  | "loopCycle"
  | "rememberMe"
  | "showMouseCoords"
  | "message"
>;

const HEAD_ANIMATION_HOVERED = 9742;
const HEAD_ANIMATION_IDLE = 9804;
const ANIMATION_RESET_AFTER = 30;

/**
 * Must stay in step with the hit boxes in `loginHovers.ts`: plates start at 258 - 58 = 200, then
 * 326 and 452, the left edges of the account boxes there.
 */
const PLATE_STRIDE = 126;
const PLATE_CENTRE_X = 258;
const DELETION_X = 302;

const MESSAGE_CENTRE = 382;
const MESSAGE_Y = 370;
const MESSAGE_LINE_HEIGHT = 12;

/**
 * Both are counted in `loopCycle`, so the caret shows for 10 cycles and is gone for the next 35.
 */
const CARET_PERIOD = 45;
const CARET_SHOWN = 10;

const FIELD_COLOUR = 0xe7de00;
const TEXT_COLOUR = 0xc39e5f;
const SHADOW = 0;

/**
 * The fallback to the first link keeps the type free of undefined; the button's place comes from
 * the shared link table.
 */
const COMMUNITY_LINK = LOGIN_LINKS.find(({ name }) => name === "community") ?? LOGIN_LINKS[0];

/**
 * Paints back to front, with offsets measured from the origin. The two fields and the plates
 * choose their picture by hover flags in the state, while the other buttons hand the pointer to
 * `drawHover`.
 */
export function drawLoginForm(
  raster: Raster2D,
  art: FormAssets,
  stages: FormStages,
  state: LoginFormState,
  originX: number,
  originY: number,
): void {
  const { boldFont, smallFont } = stages;
  const pointer = stages.pointer();
  const field = (text: string, x: number, y: number, colour = FIELD_COLOUR) =>
    boldFont.draw(raster, text, originX + x, originY + y, colour, SHADOW);

  // Comes before `drawHeads`, which advances and draws the animation chosen here.
  applyHeadAnimations(stages, state.accountHovers);
  const communityX = linkX(raster, art.community, COMMUNITY_LINK, originX);
  drawHover(raster, art.community, communityX, originY + COMMUNITY_LINK.y, pointer);
  drawHeads(stages, originX, originY);
  drawAccountPlates(raster, art, stages, state, originX, originY);

  const checkbox = art.checkbox[state.rememberMe ? 1 : 0];
  drawHover(raster, checkbox, originX + 252, originY + 291, pointer);
  const username = state.input1Hover ? art.usernameField.hover : art.usernameField.normal;
  drawSpriteBlended(raster, username, originX + 245, originY + 200);
  const password = state.input2Hover ? art.passwordField.hover : art.passwordField.normal;
  drawSpriteBlended(raster, password, originX + 245, originY + 246);
  drawHover(raster, art.loginButton, originX + 281, originY + 316, pointer);

  if (state.showMouseCoords) {
    // These are the pointer's own coordinates; the form's origin isn't subtracted.
    const line = `Mouse X: ${pointer.x} , Mouse Y: ${pointer.y}`;
    smallFont.draw(raster, line, originX + 5, originY + 470, FIELD_COLOUR, SHADOW);
  }
  drawMessage(raster, smallFont, state.message, originX + MESSAGE_CENTRE, originY + MESSAGE_Y);

  // The caret is part of the text, so it stands right behind the last character. The field's
  // picture follows the hover flag, the caret follows `cursor`.
  const caret = caretVisible(state.loopCycle) ? "|" : "";
  field(state.username + (state.cursor === CURSOR_USERNAME ? caret : ""), 278, 224);
  field(getStars(state.password) + (state.cursor === CURSOR_PASSWORD ? caret : ""), 278, 272);
  field("Remember Me", 278, 306, TEXT_COLOUR);
}

/** Its lines stand around the place of a single one. */
function drawMessage(raster: Raster2D, font: Font, message: string, x: number, y: number): void {
  const lines = message.split("\n");
  // Two lines at y 370 land on 364 and 376, three on 358, 370 and 382. An even line height keeps
  // these whole.
  const top = y - ((lines.length - 1) * MESSAGE_LINE_HEIGHT) / 2;
  for (const [i, line] of lines.entries()) {
    font.drawEffectCentered(raster, line, x, top + i * MESSAGE_LINE_HEIGHT, TEXT_COLOUR, SHADOW);
  }
}

/** The hovered head turns to the player; with none hovered all go back to rest. */
function applyHeadAnimations(
  stages: Pick<FormStages, "widget">,
  hovered: readonly boolean[],
): void {
  const animate = (slot: number, animation: number) => {
    const head = stages.widget(PLAYER_MENU_FIRST_HEAD + slot);
    if (!head) return;
    // Both are set so that the head plays the same animation whichever of the two the widget uses.
    head.enabledAnimation = animation;
    head.disabledAnimation = animation;
  };
  // Only the first hovered slot is touched; the idle animation returns in a frame where no slot is
  // hovered.
  const slot = hovered.indexOf(true);
  if (slot >= 0) animate(slot, HEAD_ANIMATION_HOVERED);
  else for (let i = 0; i < PLATE_SLOTS; i++) animate(i, HEAD_ANIMATION_IDLE);
}

function drawHeads(stages: FormStages, originX: number, originY: number): void {
  // One tick for each drawn form, and before the lookup, so it is asked for even when the root is
  // null.
  stages.advanceAnimation(1, PLAYER_MENU_ROOT);
  const root = stages.widget(PLAYER_MENU_ROOT);
  if (!root) return;
  stages.drawWidgets(root, originX, originY);
  // Checked after drawing, so the current frame is still shown. A value of 30 passes; 31 resets.
  if (root.frameTimer > ANIMATION_RESET_AFTER || root.currentFrame > ANIMATION_RESET_AFTER) {
    stages.resetAnimation(PLAYER_MENU_ROOT);
  }
}

function drawAccountPlates(
  raster: Raster2D,
  art: FormAssets,
  stages: Pick<FormStages, "accounts" | "regularFont">,
  state: Pick<LoginFormState, "accountHovers" | "accountDeletion">,
  originX: number,
  originY: number,
): void {
  const accounts = stages.accounts();
  let x = originX;
  for (let slot = 0; slot < PLATE_SLOTS; slot++) {
    const account = accounts[slot];
    if (!account) continue;
    const deletion = state.accountDeletion[slot] ? art.deletionHover : art.deletion;
    drawSpriteBlended(raster, deletion, x + DELETION_X, originY + 421);
    const plate = state.accountHovers[slot] ? art.plateHover : art.plate;
    drawSpriteBlended(raster, plate, x + PLATE_CENTRE_X - 58, originY + 461);
    stages.regularFont.drawEffectCentered(
      raster,
      account.username,
      x + PLATE_CENTRE_X,
      originY + 476,
      TEXT_COLOUR,
      SHADOW,
    );
    // Moves on only after a drawn plate, whereas the hover flags go by slot, so accounts must come
    // without gaps for both to agree.
    x += PLATE_STRIDE;
  }
}

const getStars = (password: string): string => "*".repeat(password.length);

/**
 * Cycle 50 leaves 5 and shows the caret; cycle 55 leaves 10 and hides it.
 */
const caretVisible = (loopCycle: number): boolean => loopCycle % CARET_PERIOD < CARET_SHOWN;
