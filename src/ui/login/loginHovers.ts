// What the pointer is over on the login screen.
import type { Point } from "../../core/geometry";
import { idiv } from "../../core/vmMath";
import { type LoginHovers, noLoginHovers } from "./loginScreenState";

/** The frame that the form's boxes are measured in; it stands in the middle of the canvas. */
const FRAME_WIDTH = 765;
const FRAME_HEIGHT = 503;

/** Its edges belong to the box. */
interface HitBox {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

const box = (left: number, top: number, right: number, bottom: number): HitBox => ({
  left,
  top,
  right,
  bottom,
});

const FORM_BOXES = {
  account: [box(200, 415, 315, 480), box(326, 415, 441, 480), box(452, 415, 567, 480)],
  deletion: [box(302, 420, 315, 434), box(428, 420, 441, 434), box(554, 420, 567, 434)],
  loginButton: box(287, 315, 470, 349),
  input1: box(245, 200, 522, 235),
  input2: box(245, 247, 522, 281),
  rememberMe: box(251, 293, 270, 310),
} as const;

/** The boxes while loading and in two-factor mode, which don't move with the canvas. */
const LOBBY_BOXES = {
  other: box(402, 271, 673, 388),
  loginButton: box(286, 415, 477, 446),
} as const;

interface LoginHoverInput {
  readonly pointer: Point;
  /** The form isn't there: the cache is loading, or a PIN is asked for. */
  readonly withoutForm: boolean;
  readonly canvasWidth: number;
  readonly canvasHeight: number;
  /** By plate: whether it shows an account. */
  readonly accountPresent: readonly boolean[];
}

export function computeLoginHovers(input: LoginHoverInput): LoginHovers {
  const { pointer, canvasWidth, canvasHeight, accountPresent } = input;
  if (input.withoutForm) {
    return {
      ...noLoginHovers(),
      otherHover: inside(LOBBY_BOXES.other, pointer.x, pointer.y),
      loginButtonHover: inside(LOBBY_BOXES.loginButton, pointer.x, pointer.y),
    };
  }
  const x = pointer.x - idiv(canvasWidth, 2) + idiv(FRAME_WIDTH, 2);
  const y = pointer.y - idiv(canvasHeight, 2) + idiv(FRAME_HEIGHT, 2);
  const accountDeletion = FORM_BOXES.deletion.map((each) => inside(each, x, y));
  return {
    input1Hover: inside(FORM_BOXES.input1, x, y),
    input2Hover: inside(FORM_BOXES.input2, x, y),
    rememberMeHover: inside(FORM_BOXES.rememberMe, x, y),
    loginButtonHover: inside(FORM_BOXES.loginButton, x, y),
    otherHover: false,
    // The delete box lies on the plate, and wins there.
    accountHovers: FORM_BOXES.account.map(
      (each, slot) => inside(each, x, y) && !(accountDeletion[slot] && accountPresent[slot]),
    ),
    accountDeletion,
  };
}

const inside = ({ left, top, right, bottom }: HitBox, x: number, y: number): boolean =>
  x >= left && x <= right && y >= top && y <= bottom;
