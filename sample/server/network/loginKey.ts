// The world's login key pair: made on the first run, kept in a folder that git ignores, and worth
// nothing, since it opens no server but this one.
import { createPrivateKey, generateKeyPairSync, type KeyObject } from "node:crypto";
import { linkSync, mkdirSync, readFileSync, unlinkSync, writeFileSync } from "node:fs";
import { fileURLToPath } from "node:url";

const FOLDER = fileURLToPath(new URL("../../../.local/", import.meta.url));
const FILE = `${FOLDER}worthless-login-key.pem`;

export function loginKey(): KeyObject {
  return createPrivateKey(stored() ?? made());
}

/** The public modulus as decimal text, the form that the client's build takes. */
export function modulus(key: KeyObject): string {
  const { n = "" } = key.export({ format: "jwk" });
  return BigInt(`0x${Buffer.from(n, "base64url").toString("hex")}`).toString();
}

function stored(): string | undefined {
  try {
    return readFileSync(FILE, "utf8");
  } catch (error) {
    if (isCode(error, "ENOENT")) return undefined;
    throw error;
  }
}

function made(): string {
  const { privateKey } = generateKeyPairSync("rsa", {
    modulusLength: 1024, // what the login block has room for
    privateKeyEncoding: { type: "pkcs8", format: "pem" },
    publicKeyEncoding: { type: "spki", format: "pem" },
  });
  mkdirSync(FOLDER, { recursive: true });
  // Linked into place whole, so that two worlds started at once agree on the first one's key.
  const draft = `${FILE}.${process.pid}`;
  writeFileSync(draft, privateKey, { mode: 0o600 });
  try {
    linkSync(draft, FILE);
  } catch (error) {
    if (!isCode(error, "EEXIST")) throw error;
  } finally {
    unlinkSync(draft);
  }
  return readFileSync(FILE, "utf8");
}

function isCode(error: unknown, code: string): boolean {
  return error instanceof Error && "code" in error && error.code === code;
}
