// What the login knows without a server: which names and passwords pass, and what replies mean.
import { fixName, optimizeText } from "../io/base37";

export const USERNAME_MAX = 12;
export const PASSWORD_MAX = 20;
const PASSWORD_MIN = 3;

type Lines = readonly string[];

/** The lines that refuse what was typed, or null when it may be sent. */
export function validateCredentials(username: string, password: string): Lines | null {
  const name = username.toLowerCase();
  if (["admin", "mod", "owner"].some((word) => name.includes(word)) || name === "dev") {
    return ["This username has been blocked", "and cannot be used."];
  }
  if (/^[ _]/.test(username)) return ["Your username cannot start with a space."];
  if (/[ _]$/.test(username)) return ["Your username cannot end with a space."];
  if (username === "" && password === "") return ["Please enter a valid username and password."];
  if (password.length < PASSWORD_MIN) return ["Your password is too short."];
  if (username === "") return ["Your username is too short."];
  if (username.length > USERNAME_MAX) return ["Your username is too long."];
  if (password.length > PASSWORD_MAX) return ["Your password is too long."];
  return null;
}

/** A typed name in the form in which the server knows it: "bob_smith" is "Bob Smith". */
export const normaliseUsername = (username: string): string => optimizeText(fixName(username));

/** What the player is told for a reply code that refuses the login. */
export const LOGIN_RESPONSE_MESSAGES: ReadonlyMap<number, Lines> = new Map([
  [3, ["Invalid username or password."]],
  [4, ["Your account has been disabled."]],
  [5, ["This account is already logged in."]],
  [6, ["Vestrel is currently being updated."]],
  [7, ["Vestrel is currently busy.", "Please try again."]],
  [8, ["Vestrel login server is down."]],
  [9, ["Login limit exceeded."]],
  [10, ["Server responded: bad session id!"]],
  [11, ["Server responded: rejected session!"]],
  [12, ["You need to be a member to login to this world."]],
  [13, ["Login could not be completed. Try again!"]],
  [14, ["Vestrel is currently being updated."]],
  [16, ["Login attempts exceeded."]],
  [
    17,
    [
      "You are standing in a members-only area.",
      "To play on this world move to a free area first.",
    ],
  ],
  [20, ["Invalid loginserver requested", "Please try using a different world."]],
  [22, ["This computer has been banned."]],
  [23, ["Vestrel is currently being launched."]],
  [27, ["Your IP-Address has been banned."]],
  [28, ["Invalid username or password."]],
  [29, ["You have entered an incorrect password."]],
  [30, ["Vestrel has been updated!", "Download the latest client."]],
  [31, ["Your username cannot start with a space."]],
  [37, ["This account does not exist. You can create", "it by clicking the button below."]],
  [40, ["This account doesn't exist on the forums.", "Please register your account first."]],
  [41, ["This account exists but is not validated.", "Please validate your account first."]],
  [42, ["This account died as a Ruthless."]],
]);

const UNEXPECTED_RESPONSE_MESSAGE: Lines = [
  "Unexpected server response.",
  "Please try using a different world.",
];

export const loginResponseMessage = (code: number): Lines =>
  LOGIN_RESPONSE_MESSAGES.get(code) ?? UNEXPECTED_RESPONSE_MESSAGE;
