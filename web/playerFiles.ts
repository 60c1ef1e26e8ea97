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
  type PasswordVault,
  type SavedAccount,
} from "../src/ui/accounts";
import {
  decodeSettings,
  defaultSettings,
  encodeSettings,
  type SettingsValues,
} from "../src/ui/settingsFile";

export const SETTINGS_KEY = "kovra_client_settings";
export const ACCOUNTS_KEY = "kovra_client_accounts";

type Report = (message: string) => void;

/** The part of the browser's local storage that is used here. */
type PlayerStorage = Pick<Storage, "getItem" | "setItem">;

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
  const settings = storedSettings(storage, report);
  settings.flags.RESIZABLE = resizable;
  const encoded = () => toBase64(encodeSettings(settings));
  let kept = encoded();
  return {
    settings,
    saveSettings() {
      try {
        const text = encoded();
        if (text === kept) return;
        storage.setItem(SETTINGS_KEY, text);
        kept = text;
      } catch {
        report("settings could not be saved");
      }
    },
  };
}

function storedSettings(storage: PlayerStorage, report: Report): SettingsValues {
  try {
    const stored = storage.getItem(SETTINGS_KEY);
    if (stored === null) return defaultSettings();
    const { values, versionMismatch, complete } = decodeSettings(bytesOf(stored));
    if (complete && !versionMismatch) return values;
    report("stored settings were from another version; using the defaults");
  } catch {
    report("stored settings could not be read; using the defaults");
  }
  return defaultSettings();
}

export interface AccountKeeper {
  /** Without gaps: the login screen's heads and plates stand side by side, and a click must find its own. */
  readonly slots: AccountSlots;
  /** Puts these in place of all accounts; those without a slot are left out. */
  replace(accounts: readonly SavedAccount[]): void;
  /** Writes the slots. Saves run one after the other, so that the newest slots win. */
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

  let saving = Promise.resolve();
  const write = async () => {
    try {
      storage.setItem(ACCOUNTS_KEY, toBase64(await encodeAccounts(slots, vault)));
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

/** Fails for a text that isn't base64: a damaged file must not pass for one of another version. */
function bytesOf(base64: string): Uint8Array {
  return Uint8Array.from(atob(base64), (character) => character.charCodeAt(0));
}
