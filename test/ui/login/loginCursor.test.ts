/*
 * Checks which cursor the login screen wants for what is under the pointer. Each row gives the
 * hovers, the cursor before, whether the new cursors are on, and the two results. A setCursor of
 * null means that there is nothing to set, as when nothing is hovered and the cursor was 0
 * already.
 */
import { expect, test } from "vitest";
import { loginCursor } from "../../../src/ui/login/loginCursor";
import { type LoginHovers, noLoginHovers } from "../../../src/ui/login/loginScreenState";

const onFirst = [true, false, false];

test.each<[string, Partial<LoginHovers>, number, boolean, number, number | null]>([
  ["an account", { accountHovers: onFirst }, 0, false, 12, -2],
  ["an account, with new cursors", { accountHovers: onFirst }, 0, true, 1061, -2],
  ["the box that deletes one", { accountDeletion: onFirst }, 0, false, 12, -2],
  ["a button", { loginButtonHover: true }, 0, false, 0, -2],
  ["a field", { input2Hover: true }, 12, false, 12, -3],
  ["nothing any more", {}, 12, false, 12, -1],
  ["nothing any more, with new cursors", {}, 1061, true, 1061, 0],
  ["nothing", {}, 0, false, 0, null],
])("over %s", (_, hovers, before, areNew, cursor, setCursor) => {
  const state = { cursor: before, isLoading: false, newCursors: areNew, customCursors: areNew };
  const next = loginCursor({ ...noLoginHovers(), ...hovers }, [true, false, false], state);
  expect(next).toEqual({ cursor, setCursor });
});
