// Seals the saved accounts' passwords with a key that the browser keeps in its database and never
// hands out, not even to this page. Browsers offer it on secure pages only (https or localhost).
import { browserDatabases, openDatabase, settled } from "../src/platform/browser/database";
import { fromBase64, toBase64 } from "../src/platform/native/base64";
import type { PasswordVault } from "../src/ui/login/accounts";

const DATABASE = "vestrel-keys";
const STORE = "keys";
const KEY_NAME = "saved-accounts";

const CIPHER = "AES-GCM";
const NONCE_BYTES = 12;

/** A sealed text is the base64 of a fresh nonce and the encrypted password. */
export function passwordVault(databases = browserDatabases()): PasswordVault {
  return {
    async seal(password) {
      const key = (await storedKey(databases)) ?? (await createKey(databases));
      const iv = crypto.getRandomValues(new Uint8Array(NONCE_BYTES));
      const clear = new TextEncoder().encode(password);
      const encrypted = await crypto.subtle.encrypt({ name: CIPHER, iv }, key, clear);
      const sealed = new Uint8Array(NONCE_BYTES + encrypted.byteLength);
      sealed.set(iv);
      sealed.set(new Uint8Array(encrypted), NONCE_BYTES);
      return toBase64(sealed);
    },

    async open(text) {
      try {
        const key = await storedKey(databases);
        if (!key) return null;
        const sealed = fromBase64(text);
        const iv = sealed.slice(0, NONCE_BYTES);
        const encrypted = sealed.slice(NONCE_BYTES);
        const clear = await crypto.subtle.decrypt({ name: CIPHER, iv }, key, encrypted);
        return new TextDecoder().decode(clear);
      } catch {
        return null;
      }
    },
  };
}

function storedKey(databases: IDBFactory | undefined): Promise<CryptoKey | null> {
  return withStore(databases, "readonly", async (store) =>
    asKey(await settled(store.get(KEY_NAME))),
  );
}

/** Makes the key, unless another tab has just done so: then that one counts. */
async function createKey(databases: IDBFactory | undefined): Promise<CryptoKey> {
  const created = await crypto.subtle.generateKey({ name: CIPHER, length: 256 }, false, [
    "encrypt",
    "decrypt",
  ]);
  return withStore(databases, "readwrite", async (store) => {
    const stored = asKey(await settled(store.get(KEY_NAME)));
    if (stored) return stored;
    await settled(store.put(created, KEY_NAME));
    return created;
  });
}

function asKey(value: unknown): CryptoKey | null {
  return value instanceof CryptoKey ? value : null;
}

async function withStore<T>(
  databases: IDBFactory | undefined,
  mode: IDBTransactionMode,
  use: (store: IDBObjectStore) => Promise<T>,
): Promise<T> {
  if (!databases) throw new Error("the browser keeps no databases");
  const database = await openDatabase(databases, DATABASE, 1, STORE);
  try {
    const transaction = database.transaction(STORE, mode);
    const committed = new Promise<void>((resolve, reject) => {
      transaction.oncomplete = () => resolve();
      transaction.onabort = () => reject(transaction.error);
    });
    const [result] = await Promise.all([use(transaction.objectStore(STORE)), committed]);
    return result;
  } finally {
    database.close();
  }
}
