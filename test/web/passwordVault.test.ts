/*
 * Seals and opens passwords with a key kept in a browser database, here one held in memory. A
 * vault made anew over the same databases stands for a later visit, and a new factory for another
 * browser.
 */
import { IDBFactory } from "fake-indexeddb";
import { expect, test } from "vitest";
import { passwordVault } from "../../web/passwordVault";

test("opens what it sealed, also on a later visit", async () => {
  const databases = new IDBFactory();
  // All at once, as a file with several accounts is written.
  const passwords = ["hunter2", "pässword £", ""];
  // One vault seals all three at once on its first use. They must end up with the same key, or
  // some couldn't be opened later.
  const sealed = await Promise.all(passwords.map(passwordVault(databases).seal));
  expect(await Promise.all(sealed.map(passwordVault(databases).open))).toEqual(passwords);
  expect(sealed.join()).not.toContain("hunter2");
});

test("doesn't open what another key sealed, or what was changed", async () => {
  const databases = new IDBFactory();
  const vault = passwordVault(databases);
  const sealed = await vault.seal("hunter2");
  expect(await passwordVault(new IDBFactory()).open(sealed)).toBeNull();
  // Swaps the first character for one that surely differs, whatever it was.
  expect(await vault.open(sealed.replace(/^./, (first) => (first === "A" ? "B" : "A")))).toBeNull();
  expect(await vault.open("")).toBeNull();
});

test("in a browser without databases it seals nothing and opens nothing", async () => {
  const vault = passwordVault();
  await expect(vault.seal("hunter2")).rejects.toThrow("the browser keeps no databases");
  expect(await vault.open("sealed")).toBeNull();
});
