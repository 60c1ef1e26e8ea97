/*
 * Checks how saved accounts are written and read, and how their heads are laid out on the login
 * menu. Accounts go through encodeAccounts, with a vault that seals passwords, and come back from
 * decodeAccounts as slots with two flags: failed for a file that couldn't be read to its end,
 * unsealed for one that holds a clear password. The tests of the heads give such slots to
 * updatePlayerMenu and collect the widgets it installs.
 */
import { describe, expect, test } from "vitest";
import { updatePlayerMenu } from "../../../src/app/playerMenuRoot";
import type { Widget } from "../../../src/ui/components/widget";
import {
  type AccountSlots,
  decodeAccounts,
  emptySlots,
  encodeAccounts,
  type PasswordVault,
  type SavedAccount,
} from "../../../src/ui/login/accounts";

/** Stands in for the browser's key; another key opens nothing of it. */
const vaultWithKey = (key: string): PasswordVault => ({
  // Reversing keeps the clear text out of the file, and the key in front lets open know its own
  // passwords: under k1: the password abc becomes k1:cba.
  seal: async (password) => key + [...password].reverse().join(""),
  open: async (sealed) =>
    sealed.startsWith(key) ? [...sealed.slice(key.length)].reverse().join("") : null,
});
const vault = vaultWithKey("k1:");

const account = (username: string, change: Partial<SavedAccount> = {}): SavedAccount => ({
  username,
  password: `secret of ${username}`,
  gender: 1,
  kit: [0, 256, 65535],
  colors: [3, 0, 7],
  ...change,
});

const slotsWith = (accounts: Record<number, SavedAccount>): AccountSlots =>
  emptySlots().map((_, slot) => accounts[slot] ?? null);

const bob = account("Bob");
/**
 * In UTF-8 È takes two bytes and € three, so this name has 5 characters but 8 bytes. A length
 * counted in characters would cut it short.
 */
const eve = account("Ève €");

/** A record as earlier versions wrote it, with the password in the clear. */
function clearRecord(username: string, password: string, slot: number): Buffer {
  // Two bytes of length, then the text. The length counts characters, so this holds only for ASCII
  // text of up to 255 letters.
  const text = (value: string) => Buffer.from([0, value.length, ...Buffer.from(value)]);
  // The second byte here is the slot. The pair 1, 4 is the one kit value, 1 * 256 + 4 = 260, and
  // the last 0 says that there are no colours.
  return Buffer.concat([text(username), text(password), Buffer.from([0, slot, 0, 1, 1, 4, 0])]);
}

describe("saved-accounts file", () => {
  test("keeps the accounts in their slots and their passwords sealed", async () => {
    const slots = slotsWith({ 0: bob, 3: eve });
    const file = await encodeAccounts(slots, vault);
    expect(Buffer.from(file).includes("secret")).toBe(false);
    expect(await decodeAccounts(file, vault)).toEqual({ slots, failed: false, unsealed: false });
  });

  test("is empty without accounts", async () => {
    expect(await encodeAccounts(emptySlots(), vault)).toHaveLength(0);
    expect(await decodeAccounts(new Uint8Array(0), vault)).toEqual({
      slots: emptySlots(),
      failed: false,
      unsealed: false,
    });
  });

  test("keeps the records before the damage, wherever the file is cut", async () => {
    const first = await encodeAccounts(slotsWith({ 1: bob }), vault);
    const file = await encodeAccounts(slotsWith({ 1: bob, 2: eve }), vault);
    // Cuts at each place inside the second record. A cut at first.length is left out, because a
    // file that ends there is whole and wouldn't fail.
    for (let end = first.length + 1; end < file.length; end++) {
      const read = await decodeAccounts(file.subarray(0, end), vault);
      expect(read).toEqual({ slots: slotsWith({ 1: bob }), failed: true, unsealed: false });
    }
  });

  test("stops at a slot that doesn't exist", async () => {
    // Slots run from 0 to 4, so the first record is at the upper limit and the second just past
    // it.
    const file = Buffer.concat([clearRecord("Bob", "abc", 4), clearRecord("Eve", "abc", 5)]);
    const { slots, failed } = await decodeAccounts(file, vault);
    expect(slots.map((saved) => saved?.username)).toEqual([...Array(4), "Bob"]);
    expect(failed).toBe(true);
  });

  test("takes a clear password of an earlier file, and says that it must be sealed", async () => {
    // Both records name slot 0, and the later one wins.
    const file = Buffer.concat([clearRecord("Old", "old", 0), clearRecord("New", "hunter2", 0)]);
    const { slots, unsealed } = await decodeAccounts(file, vault);
    expect(slots[0]).toEqual({
      username: "New",
      password: "hunter2",
      gender: 0,
      kit: [260],
      colors: [],
    });
    expect(unsealed).toBe(true);
  });

  test("finds a clear password even where a later record has taken its slot", async () => {
    const sealed = await encodeAccounts(slotsWith({ 0: bob }), vault);
    const file = Buffer.concat([clearRecord("Old", "old", 0), sealed]);
    // The old password is still among the file's bytes, so the flag must count replaced records
    // too.
    expect(await decodeAccounts(file, vault)).toMatchObject({ unsealed: true });
  });

  test("keeps a password that can't be opened as it is, until its key is there again", async () => {
    const missing = vaultWithKey("missing:");
    const file = await encodeAccounts(slotsWith({ 0: bob }), missing);
    const { slots, unsealed } = await decodeAccounts(file, vault);
    expect(slots[0]).toMatchObject({ username: bob.username, password: "" });
    expect(unsealed).toBe(false);
    // Saving under the present key must write the unopened password back in its sealed form.
    // Writing the empty one seen above would lose it for good.
    const saved = await encodeAccounts(slots, vault);
    expect((await decodeAccounts(saved, missing)).slots[0]).toEqual(bob);
  });

  test("isn't written when a password can't be sealed", async () => {
    const noKey: PasswordVault = { ...vault, seal: () => Promise.reject(new Error("no key")) };
    // One password that can't be sealed rejects the whole file, rather than leaving out an account
    // or its password.
    await expect(encodeAccounts(slotsWith({ 0: bob }), noKey)).rejects.toThrow("no key");
  });
});

describe("account heads", () => {
  test("stand side by side, whatever slots the accounts are in", () => {
    const installed: Widget[] = [];
    const interfaces = { install: (widgets: Iterable<Widget>) => void installed.push(...widgets) };
    const slots = slotsWith({ 1: bob, 4: eve });
    expect(updatePlayerMenu({ interfaces, slots: () => slots })).toBe(2);
    const [root, ...heads] = installed;
    expect(root).toMatchObject({
      id: 31000,
      children: [31001, 31002],
      childX: [234, 360],
      childY: [388, 388],
    });
    // Ids count the heads and not the slots: slots 1 and 4 become 31001 and 31002. The root is
    // installed before them.
    expect(heads.map((head) => [head.id, head.headKit, head.disabledAnimation])).toEqual([
      [31001, bob.kit, 9846],
      [31002, eve.kit, 9846],
    ]);
  });

  test("stay as they are during a login", () => {
    // Throwing proves that nothing is installed; the result is then -1 instead of the number of
    // heads.
    const install = () => {
      throw new Error("changed the menu");
    };
    const context = { interfaces: { install }, slots: emptySlots, loggingIn: () => true };
    expect(updatePlayerMenu(context)).toBe(-1);
  });
});
