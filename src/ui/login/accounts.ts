// The accounts that this browser remembers: five slots, and the file that keeps them.
//
// The file is a row of records, one for each account, with big-endian fields: user name and sealed
// password (each a 16-bit length and modified UTF-8), slot (16 bits), gender (8), then the worn parts
// and the colours (each an 8-bit count and 16-bit values).
import { ByteBuf } from "../../io/ByteBuf";
import { decodeModifiedUtf8, encodeModifiedUtf8 } from "../../io/modifiedUtf8";

export const ACCOUNT_SLOTS = 5;

/** Starts a sealed password. No password holds it, so a field without it is an earlier clear text. */
const SEALED_MARK = "\u0001";
const MAX_LIST_LENGTH = 255;

export interface SavedAccount {
  readonly username: string;
  /** Empty while the browser can't open the stored one. */
  readonly password: string;
  /** The stored password that couldn't be opened, to be kept as it is. */
  readonly unopened?: string;
  /** 0 male, 1 female. */
  readonly gender: number;
  /** Worn parts by equipment slot: 0 nothing, 256 + an identity kit, 512 + an item. */
  readonly kit: readonly number[];
  readonly colors: readonly number[];
}

export type AccountSlots = readonly (SavedAccount | null)[];

/** Encrypts passwords for the file with a key that only this browser can use. */
export interface PasswordVault {
  /** Fails when the browser has no protected place for a key. */
  seal(password: string): Promise<string>;
  /** Null for a text that the key doesn't open. */
  open(sealed: string): Promise<string | null>;
}

interface DecodedAccounts {
  readonly slots: AccountSlots;
  /** The file was damaged: the slots hold what came before. */
  readonly failed: boolean;
  /** A password stood in the file in the clear, so the file is to be written anew. */
  readonly unsealed: boolean;
}

export function emptySlots(): AccountSlots {
  return Array(ACCOUNT_SLOTS).fill(null);
}

/** The accounts in slot order, without gaps. */
export function menuList(slots: AccountSlots): SavedAccount[] {
  return slots.filter((account) => account !== null);
}

/** The accounts of `kept` with what has changed from `before` to `after`, and nothing else. */
export function mergeAccounts(
  kept: readonly SavedAccount[],
  before: readonly SavedAccount[],
  after: readonly SavedAccount[],
): SavedAccount[] {
  const changed = after.filter((account) => !before.includes(account));
  const forgotten = before.filter((account) => !namesake(after, account));
  return [
    ...kept
      .filter((account) => !namesake(forgotten, account))
      .map((account) => namesake(changed, account) ?? account),
    ...changed.filter((account) => !namesake(kept, account)),
  ];
}

const namesake = (accounts: readonly SavedAccount[], { username }: SavedAccount) =>
  accounts.find((other) => other.username.toLowerCase() === username.toLowerCase());

/** The file's bytes; fails, with nothing written, when the vault can't seal a password. */
export async function encodeAccounts(
  slots: AccountSlots,
  vault: PasswordVault,
): Promise<Uint8Array> {
  const records = await Promise.all(
    slots.map(async (account, slot) => {
      if (!account) return [];
      const sealed = account.unopened ?? (await vault.seal(account.password));
      return [encodeRecord(account, SEALED_MARK + sealed, slot)];
    }),
  );
  const bytes = records.flat();
  const file = new ByteBuf(bytes.reduce((length, record) => length + record.length, 0));
  for (const record of bytes) file.writeBytes(record);
  return file.data;
}

function encodeRecord(account: SavedAccount, password: string, slot: number): Uint8Array {
  const texts = [account.username, password].map(encodeModifiedUtf8);
  const lists = [account.kit, account.colors].map((list) => list.slice(0, MAX_LIST_LENGTH));
  const length =
    texts.reduce((sum, text) => sum + 2 + text.length, 0) +
    3 +
    lists.reduce((sum, list) => sum + 1 + 2 * list.length, 0);
  const record = new ByteBuf(length);
  for (const text of texts) record.writeShort(text.length).writeBytes(text);
  record.writeShort(slot).writeByte(account.gender);
  for (const list of lists) {
    record.writeByte(list.length);
    for (const value of list) record.writeShort(value);
  }
  return record.data;
}

/** Reads as many records as are sound; of two for one slot the later wins. */
export async function decodeAccounts(
  bytes: Uint8Array,
  vault: PasswordVault,
): Promise<DecodedAccounts> {
  const records: (SavedAccount | null)[] = Array(ACCOUNT_SLOTS).fill(null);
  const file = new ByteBuf(bytes);
  let failed = false;
  let unsealed = false;
  while (file.pos < bytes.length && !failed) {
    const record = readRecord(file);
    if (record) {
      records[record.slot] = record.account;
      unsealed ||= !record.account.password.startsWith(SEALED_MARK);
    } else failed = true;
  }

  const slots = await Promise.all(
    records.map(
      async (account) =>
        account && { ...account, ...(await readPassword(account.password, vault)) },
    ),
  );
  return { slots, failed, unsealed };
}

/** Null for a damaged record. */
function readRecord(file: ByteBuf): { slot: number; account: SavedAccount } | null {
  try {
    const username = readText(file);
    const password = readText(file);
    const slot = file.readUShort();
    const gender = file.readUByte();
    const kit = readList(file);
    const colors = readList(file);
    // Numbers past the end read as 0, so one look at the cursor tells whether all were there.
    if (file.pos > file.capacity || slot >= ACCOUNT_SLOTS) return null;
    return { slot, account: { username, password, gender, kit, colors } };
  } catch {
    return null;
  }
}

function readText(file: ByteBuf): string {
  const length = file.readUShort();
  const text = decodeModifiedUtf8(file.data, file.pos, length);
  file.pos += length;
  return text;
}

function readList(file: ByteBuf): number[] {
  return Array.from({ length: file.readUByte() }, () => file.readUShort());
}

/** An account whose password can't be opened now stays, and its stored password with it. */
async function readPassword(
  field: string,
  vault: PasswordVault,
): Promise<Pick<SavedAccount, "password" | "unopened">> {
  if (!field.startsWith(SEALED_MARK)) return { password: field };
  const sealed = field.slice(SEALED_MARK.length);
  const password = await vault.open(sealed);
  return password === null ? { password: "", unopened: sealed } : { password };
}
