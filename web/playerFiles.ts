// What the player keeps in this browser between visits: the settings and the saved accounts, each a
// small file as base64 text in local storage.
import { toBase64 } from "../src/platform/native/base64";
import {
  ACCOUNT_SLOTS,
  type AccountSlots,
  decodeAccounts,
  emptySlots,
  encodeAccounts,
  menuList,
  mergeAccounts,
  type PasswordVault,
  type SavedAccount,
} from "../src/ui/login/accounts";
import {
  carryChanges,
  copySettings,
  decodeSettings,
  defaultSettings,
  encodeSettings,
  type SettingsValues,
} from "../src/ui/settings/settingsFile";

// Players have saved files under these names, so they must stay as they are.
export const SETTINGS_KEY = "kovra_client_settings";
export const ACCOUNTS_KEY = "kovra_client_accounts";

type Report = (message: string) => void;

/** The part of the browser's local storage that is used here. */
export type PlayerStorage = Pick<Storage, "getItem" | "setItem">;

/** Local storage, or one that keeps nothing where the browser denies it, as without cookies. */
export function playerStorage(): PlayerStorage {
  try {
    return localStorage;
  } catch {
    return { getItem: () => null, setItem: () => {} };
  }
}

interface SettingsKeeper {
  readonly settings: SettingsValues;
  /** Writes the settings if they have changed since they were read or last written. */
  saveSettings(): void;
}

/**
 * The stored settings, or the defaults, said aloud, when there are none that can be used. What can't be read
 * is left alone until the player changes something: another version of the client may still want it.
 */
export function restoreSettings(
  storage: PlayerStorage,
  resizable: boolean,
  report: Report,
): SettingsKeeper {
  const settings = storedSettings(storage, report) ?? defaultSettings();
  settings.flags.RESIZABLE = resizable;
  let saved = copySettings(settings);
  return {
    settings,
    saveSettings() {
      try {
        if (toBase64(encodeSettings(settings)) === toBase64(encodeSettings(saved))) return;
        // Another tab may have saved choices of its own since: they stay.
        const kept = storedSettings(storage, () => {}) ?? copySettings(settings);
        carryChanges(kept, saved, settings);
        storage.setItem(SETTINGS_KEY, toBase64(encodeSettings(kept)));
        saved = copySettings(settings);
      } catch {
        report("settings could not be saved");
      }
    },
  };
}

/** Null when there are none that can be used. */
function storedSettings(storage: PlayerStorage, report: Report): SettingsValues | null {
  try {
    const stored = storage.getItem(SETTINGS_KEY);
    if (stored === null) return null;
    const { values, versionMismatch, complete } = decodeSettings(bytesOf(stored));
    if (complete && !versionMismatch) return values;
    report("stored settings were from another version; using the defaults");
  } catch {
    report("stored settings could not be read; using the defaults");
  }
  return null;
}

export interface AccountKeeper {
  /** Without gaps: the login screen's heads and plates stand side by side, and a click must find its own. */
  readonly slots: AccountSlots;
  /** Puts these in place of all accounts; those without a slot are left out. */
  replace(accounts: readonly SavedAccount[]): void;
  /**
   * Writes what has changed in the slots since the last time, and leaves what other tabs have written.
   * Saves run one after the other, so that the newest slots win.
   */
  save(): Promise<void>;
}

export async function restoreAccounts(
  storage: PlayerStorage,
  vault: PasswordVault,
  report: Report,
): Promise<AccountKeeper> {
  let slots = emptySlots();
  let rewrite = false;
  try {
    const stored = storage.getItem(ACCOUNTS_KEY);
    if (stored !== null) {
      const decoded = await decodeAccounts(bytesOf(stored), vault);
      slots = decoded.slots;
      rewrite = decoded.failed || decoded.unsealed;
      if (decoded.failed) report("the saved-account file was truncated; keeping what parsed");
    }
  } catch {
    report("the saved-account file could not be read; starting with none");
  }

  const replace = (accounts: readonly SavedAccount[]) => {
    slots = Array.from({ length: ACCOUNT_SLOTS }, (_, slot) => accounts[slot] ?? null);
  };
  replace(menuList(slots));

  let saved = menuList(slots);
  const encoded = async (stored: string | null, accounts: readonly SavedAccount[]) => {
    const kept = await storedAccounts(stored, vault);
    const merged = kept ? mergeAccounts(kept, saved, accounts) : accounts;
    return toBase64(await encodeAccounts(merged.slice(0, ACCOUNT_SLOTS), vault));
  };
  let saving = Promise.resolve();
  const write = async () => {
    const accounts = menuList(slots);
    try {
      let stored: string | null;
      let text: string;
      do {
        stored = storage.getItem(ACCOUNTS_KEY);
        text = await encoded(stored, accounts);
        // Another tab may have written while the passwords were sealed.
      } while (storage.getItem(ACCOUNTS_KEY) !== stored);
      storage.setItem(ACCOUNTS_KEY, text);
      saved = accounts;
    } catch {
      // Without a protected key or room in the storage, the file stays as it is.
    }
  };
  const save = () => {
    saving = saving.then(write);
    return saving;
  };
  if (rewrite) await save();
  return {
    get slots() {
      return slots;
    },
    replace,
    save,
  };
}

/** What other tabs may have written by now; null for a damaged file. */
async function storedAccounts(
  stored: string | null,
  vault: PasswordVault,
): Promise<SavedAccount[] | null> {
  if (stored === null) return [];
  try {
    const { slots, failed } = await decodeAccounts(bytesOf(stored), vault);
    return failed ? null : menuList(slots);
  } catch {
    return null;
  }
}

/** Fails for a text that isn't base64: a damaged file must not pass for one of another version. */
function bytesOf(base64: string): Uint8Array {
  return Uint8Array.from(atob(base64), (character) => character.charCodeAt(0));
}
