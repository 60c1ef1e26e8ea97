/*
 * Runs rememberAccount against a port that logs its calls, so each case pins which calls are made
 * and in what order. A name that differs only in case is the same account and keeps its saved
 * spelling. With three saved, a fourth isn't added even though a slot is empty.
 */
import { expect, test } from "vitest";
import { type AccountsPort, rememberAccount } from "../../src/client/logout";

const nobody = null;
const account = (username: string) => ({ username });

test.each([
  ["known by another spelling", [account("Ann"), account("BOB")], ["update BOB", "show"]],
  ["new, with room", [account("Ann"), nobody, account("Cy")], ["add"]],
  ["new, with three saved", [account("Ann"), account("Cy"), nobody, account("Di")], ["show"]],
])("a player who is %s", (_, saved, expected) => {
  const calls: string[] = [];
  const accounts: AccountsPort = {
    buildHead: () => calls.push("head"),
    username: () => "Bob",
    saved: () => saved,
    update: ({ username }) => calls.push(`update ${username}`),
    add: () => calls.push("add"),
    updateInterface: () => calls.push("show"),
    save: () => calls.push("save"),
  };
  rememberAccount(accounts);
  expect(calls).toEqual(["head", ...expected, "save"]);
});
