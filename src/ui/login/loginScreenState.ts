// What the login screen holds between ticks.

/** The plates on the screen; more accounts than that can be saved. */
export const PLATE_SLOTS = 3;

const NO_FIELD = -1;
export const CURSOR_USERNAME = 0;
export const CURSOR_PASSWORD = 1;

/** What the pointer is over. */
export interface LoginHovers {
  input1Hover: boolean;
  input2Hover: boolean;
  rememberMeHover: boolean;
  loginButtonHover: boolean;
  otherHover: boolean;
  /** By plate: the pointer is on it, or on the box that deletes it. */
  accountHovers: readonly boolean[];
  accountDeletion: readonly boolean[];
}

export const noLoginHovers = (): LoginHovers => ({
  input1Hover: false,
  input2Hover: false,
  rememberMeHover: false,
  loginButtonHover: false,
  otherHover: false,
  accountHovers: Array(PLATE_SLOTS).fill(false),
  accountDeletion: Array(PLATE_SLOTS).fill(false),
});

export interface LoginRootState extends LoginHovers {
  username: string;
  password: string;
  /** The digits typed so far in two-factor mode. */
  pin: string;
  /** The focused field. */
  cursor: number;
  twoFactor: boolean;
  /** An exchange was started and hasn't failed. */
  loggingIn: boolean;
  /** Rejections since the last submit by the keyboard. */
  loginFailures: number;
  /** One or two lines. */
  message: string;
  loggedIn: boolean;
  /** Written by the owner each tick: the cache is still loading. */
  isLoading: boolean;
  rememberMe: boolean;
  clickPending: boolean;
  /** How far the screen has faded in, 0 to 256. */
  fadeValue: number;
  /** Ticks processed; the caret blinks by it. */
  loopCycle: number;
  loginMusic: boolean;
  showMouseCoords: boolean;
}

export const newLoginRootState = (): LoginRootState => ({
  username: "",
  password: "",
  pin: "",
  cursor: NO_FIELD,
  twoFactor: false,
  loggingIn: false,
  loginFailures: 0,
  message: "",
  loggedIn: false,
  isLoading: false,
  rememberMe: false,
  clickPending: false,
  ...noLoginHovers(),
  fadeValue: 0,
  loopCycle: 0,
  loginMusic: false,
  showMouseCoords: false,
});
