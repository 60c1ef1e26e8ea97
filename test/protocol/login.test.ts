/*
 * Checks the rules for credentials, the texts for refusals and the form in which a name is sent.
 */
import { expect, test } from "vitest";
import {
  LOGIN_RESPONSE_MESSAGES,
  normaliseUsername,
  validateCredentials,
} from "../../src/protocol/login";

test.each([
  ["Moderator", "abc", "This username has been blocked"],
  ["_admin", "", "This username has been blocked"],
  ["Dev", "abc", "This username has been blocked"],
  ["Devon", "abc", null],
  ["_bob", "abc", "Your username cannot start with a space."],
  ["bob ", "abc", "Your username cannot end with a space."],
  ["", "", "Please enter a valid username and password."],
  ["", "ab", "Your password is too short."],
  ["", "abc", "Your username is too short."],
  ["thirteenchars", "ab", "Your password is too short."],
  ["thirteenchars", "abc", "Your username is too long."],
  ["bob", "x".repeat(21), "Your password is too long."],
  ["bob", "x".repeat(20), null],
])("credentials %j and %j", (username, password, line) => {
  // Compares the first line of the message; null means accepted. Rows with two faults fix which
  // one is told first: a short password comes before a long username.
  expect(validateCredentials(username, password)?.[0] ?? null).toBe(line);
});

test("tells a refusal in characters that the fonts have", () => {
  const text = [...LOGIN_RESPONSE_MESSAGES.values()].flat().join("");
  // The plus sign makes an empty table fail too.
  expect(text).toMatch(/^[ -~]+$/);
});

test("sends a name in the server's form", () => {
  expect(["bob smith", "bob_smith"].map(normaliseUsername)).toEqual(["Bob Smith", "Bob Smith"]);
});
