// What stays in the browser: nothing may be lost, and nothing claimed that isn't so.
import { expect, onTestFinished, test, vi } from "vitest";
import { type CachePersistence, memoryCacheFiles } from "../../src/cache/persistence";
import { toBase64 } from "../../src/platform/native/base64";
import { encodeAccounts, type PasswordVault } from "../../src/ui/login/accounts";
import { defaultSettings, encodeSettings } from "../../src/ui/settings/settingsFile";
import { cacheKeeper, isAppleTouchDevice } from "../../web/cacheKeeping";
import { watchPage } from "../../web/pageLifecycle";
import {
  ACCOUNTS_KEY,
  playerStorage,
  restoreAccounts,
  restoreSettings,
  SETTINGS_KEY,
} from "../../web/playerFiles";

/**
 * An in-memory Storage. As in a browser, a key without a value gives null, which the code under
 * test takes for a first visit.
 */
function storage(stored: Record<string, string> = {}): Storage {
  const values = new Map(Object.entries(stored));
  return {
    get length() {
      return values.size;
    },
    clear: () => values.clear(),
    getItem: (key) => values.get(key) ?? null,
    key: (index) => [...values.keys()][index] ?? null,
    removeItem: (key) => void values.delete(key),
    setItem: (key, value) => void values.set(key, value),
  };
}

/**
 * Reversing keeps the sealed text different from the password without needing a key. Spreading
 * splits by code points, so a character made of two units stays whole.
 */
const vault: PasswordVault = {
  seal: async (password) => [...password].reverse().join(""),
  open: async (sealed) => [...sealed].reverse().join(""),
};

const whole = encodeSettings(defaultSettings());

test("settings come back as they were saved", () => {
  const local = storage();
  // Passing expect.unreachable as the listener makes any message a failure: a clean restore has
  // nothing to say.
  const { settings, saveSettings } = restoreSettings(local, true, expect.unreachable);
  settings.flags.FOG = true;
  settings.keyBindLabels[0] = "None";
  saveSettings();
  expect(restoreSettings(local, true, expect.unreachable).settings).toEqual(settings);
});

test("of two tabs each keeps the settings that the other has saved", () => {
  const local = storage();
  // Both are restored before either saves, so each starts from a copy that soon falls behind the
  // storage.
  const [one, other] = [1, 2].map(() => restoreSettings(local, false, expect.unreachable));
  one.settings.flags.FOG = true;
  one.settings.keyBindKeys[3] = 65;
  one.saveSettings();
  other.settings.numbers.XP_COLOR = 3;
  other.saveSettings();
  // Back to the default, yet it must be written, as it differs from what this tab saved last. The
  // same save must leave the other tab's colour 3 alone, although this tab's own copy still has
  // the old one.
  one.settings.flags.FOG = false;
  one.saveSettings();
  const { flags, numbers, keyBindKeys } = restoreSettings(
    local,
    false,
    expect.unreachable,
  ).settings;
  expect([flags.FOG, numbers.XP_COLOR, keyBindKeys[3]]).toEqual([false, 3, 65]);
});

test("settings that didn't fit the storage are saved once there is room", () => {
  const lines: string[] = [];
  const local = storage({ [SETTINGS_KEY]: toBase64(whole) });
  const { settings, saveSettings } = restoreSettings(local, false, (line) => lines.push(line));
  const { setItem } = local;
  // Stands for a full storage: reading goes on working, writing throws.
  local.setItem = () => {
    throw new DOMException("The quota has been exceeded.", "QuotaExceededError");
  };
  settings.numbers.FOG_COLOR = 7;
  saveSettings();
  expect(lines).toEqual(["settings could not be saved"]);
  // A failed save leaves the older file as it was.
  expect(local.getItem(SETTINGS_KEY)).toBe(toBase64(whole));
  local.setItem = setItem;
  // Nothing has changed since the failed save, so this one works only if the failure wasn't taken
  // for a save.
  saveSettings();
  expect(restoreSettings(local, false, expect.unreachable).settings.numbers.FOG_COLOR).toBe(7);
});

test("settings that nothing has saved yet are saved when the player looks away", async () => {
  // watchPage listens on these globals, and Node has neither. The state is already hidden, so one
  // event is enough to look like a player leaving.
  vi.stubGlobal("document", Object.assign(new EventTarget(), { visibilityState: "hidden" }));
  vi.stubGlobal("window", new EventTarget());
  onTestFinished(() => void vi.unstubAllGlobals());
  const local = storage();
  const { settings, saveSettings } = restoreSettings(local, false, expect.unreachable);
  const cache = { files: memoryCacheFiles(), save: async () => {} };
  const game = { client: null, connection: null };
  watchPage({ page: { boot: { close() {} }, cache, saveSettings }, host: { game } });
  // Changed without a call to saveSettings, so the event below has to bring about the save.
  settings.numbers.XP_COLOR = 3;
  document.dispatchEvent(new Event("visibilitychange"));
  // Looked at straight after the event, with no await between: the save has to be done before the
  // listener returns, since a hidden page may not run again.
  expect(restoreSettings(local, false, expect.unreachable).settings.numbers.XP_COLOR).toBe(3);
});

test("a browser that denies its storage gets the defaults", () => {
  // Stubbed first so that Vitest remembers the original and can put it back; the getter below then
  // takes the stub's place. It is configurable because it couldn't be replaced afterwards
  // otherwise.
  vi.stubGlobal("localStorage", undefined);
  onTestFinished(() => void vi.unstubAllGlobals());
  Object.defineProperty(globalThis, "localStorage", {
    configurable: true,
    // Reading the property itself throws, before any method is called, so the access has to be
    // guarded as well as the calls.
    get() {
      throw new DOMException("Access is denied for this document.", "SecurityError");
    },
  });
  const storage = playerStorage();
  const { settings, saveSettings } = restoreSettings(storage, false, expect.unreachable);
  expect(settings).toEqual(defaultSettings());
  settings.flags.FOG = true;
  // There is nowhere to save to, and this must neither throw nor report anything.
  saveSettings();
});

const older = whole.slice();
// The byte at index 3 decides whether the file is taken for one of this version.
older[3] = 8;
test.each([
  ["cut short", toBase64(whole.subarray(0, 9)), "were from another version"],
  ["of another version", toBase64(older), "were from another version"],
  ["no base64", "%%%", "could not be read"],
])(
  "a settings file that is %s gives the defaults, says so, and stays until a change",
  (_, stored, reason) => {
    const lines: string[] = [];
    const local = storage({ [SETTINGS_KEY]: stored });
    const { settings, saveSettings } = restoreSettings(local, false, (line) => lines.push(line));
    expect(settings).toEqual(defaultSettings());
    // Nothing has changed since the restore, so the unreadable file isn't overwritten with
    // defaults. The first real change replaces it.
    saveSettings();
    expect(lines).toEqual([`stored settings ${reason}; using the defaults`]);
    expect(local.getItem(SETTINGS_KEY)).toBe(stored);
    settings.flags.FOG = true;
    saveSettings();
    expect(local.getItem(SETTINGS_KEY)).toBe(toBase64(encodeSettings(settings)));
  },
);

test("a cut accounts file keeps what is whole, and is written anew", async () => {
  const account = { username: "ada", password: "secret", gender: 0, kit: [1], colors: [2] };
  const file = await encodeAccounts([account, { ...account, username: "bob" }], vault);
  // The missing three bytes belong to the second account, which is lost, while the first is still
  // whole.
  const local = storage({ [ACCOUNTS_KEY]: toBase64(file.subarray(0, file.length - 3)) });
  const lines: string[] = [];
  const keeper = await restoreAccounts(local, vault, (line) => lines.push(line));
  // There are five slots, and those without an account are null.
  expect(keeper.slots).toEqual([account, null, null, null, null]);
  expect(lines).toEqual(["the saved-account file was truncated; keeping what parsed"]);
  // The second restore would fail on any message, so the first must have written the shortened
  // list back before its promise resolved.
  const again = await restoreAccounts(local, vault, expect.unreachable);
  expect(again.slots).toEqual(keeper.slots);
});

test("of two tabs each keeps the accounts that the other has saved", async () => {
  const [ada, bob, cleo] = ["ada", "bob", "cleo"].map((username) => ({
    username,
    password: "secret",
    gender: 0,
    kit: [],
    colors: [],
  }));
  const local = storage({ [ACCOUNTS_KEY]: toBase64(await encodeAccounts([ada], vault)) });
  const open = () => restoreAccounts(local, vault, expect.unreachable);
  // Both tabs begin with ada alone and know nothing of each other's changes.
  const [one, other] = await Promise.all([open(), open()]);
  one.replace([...one.slots.filter((slot) => slot !== null), bob]);
  // Replacing the list with cleo also removes ada.
  other.replace([cleo]);
  await Promise.all([one.save(), other.save()]);
  // Each save applies its own tab's changes to what is stored: one added bob, the other removed
  // ada and added cleo. Ada stays away although the first tab still lists her, because that tab
  // didn't change her.
  expect((await open()).slots).toEqual([bob, cleo, null, null, null]);
});

test("only a save that happened is announced, and two never run at once", async () => {
  const lines: string[] = [];
  // What the store answers in turn: the first save didn't happen, the second did.
  const answers = [false, true];
  let running = 0;
  const store: CachePersistence = {
    load: async () => new Map(),
    async save() {
      expect(++running).toBe(1);
      // Waiting for a timer gives an overlapping save the chance to come in and raise the count to
      // 2.
      await new Promise((resolve) => setTimeout(resolve));
      running--;
      return answers.shift() ?? true;
    },
  };
  const files = memoryCacheFiles();
  const keeper = cacheKeeper(files, store, (line) => lines.push(line));
  const write = () =>
    files.hostFor("data").open().write(0, new Uint8Array(2_000_000), 0, 2_000_000);

  write();
  // The two calls share one save. A second one would have taken the answer true and been
  // announced, but no line was written.
  await Promise.all([keeper.save(), keeper.save()]);
  expect(lines).toEqual([]);
  write();
  await keeper.save();
  await keeper.save();
  // A megabyte is a million bytes here, so 2,000,000 bytes read 2.0. The last save finds nothing
  // new and says so without calling it saved.
  expect(lines).toEqual([
    "cache saved: 1 chunks, 2.0 MB (filesystem holds 2.0 MB)",
    "cache unchanged — nothing to save (filesystem holds 2.0 MB)",
  ]);
});

test("a tablet that calls itself a desktop computer is known by its touch screen", () => {
  // Safari on an iPad can send the name of a Mac, whose own screen has no touch points. A phone's
  // name is enough without any.
  const desktop = { userAgent: "Mozilla/5.0 (Macintosh)", platform: "MacIntel", maxTouchPoints: 0 };
  expect(isAppleTouchDevice(desktop)).toBe(false);
  expect(isAppleTouchDevice({ ...desktop, maxTouchPoints: 5 })).toBe(true);
  expect(isAppleTouchDevice({ ...desktop, userAgent: "… iPhone …" })).toBe(true);
});
