// The game server's side of a login: probe, name, seed, an optional captcha, and the login block,
// whose every field is checked. Answers who has come, or nobody when the login was refused.
import { constants, createHash, type KeyObject, privateDecrypt, randomBytes } from "node:crypto";
import { ByteWriter } from "../../encode/ByteWriter";
import { cutName, packName } from "../packets/names";
import { type ByteStream, Violation } from "./ByteStream";
import { captchaPicture } from "./captcha";
import type { Faults } from "./faults";
import { Isaac } from "./Isaac";
import { CIPHER_OFFSET, END_TAG, NAME_MASK, SEED_TAG } from "./protocol";

export interface Account {
  readonly name: string;
  readonly password: string;
}

/** Whoever knows the password may come, under any name. */
export interface Guest {
  readonly name: string;
  readonly ciphers: {
    /** Unmasks the client's opcodes. */
    readonly incoming: Isaac;
    /** Masks ours. */
    readonly outgoing: Isaac;
  };
  /** The player goes on with the game that a broken connection has interrupted. */
  readonly goesOn: boolean;
}

const GAME_VERSION = 6;
const WORK_BITS = 24n;

// Answers to the three steps.
const PROBE_ACCEPTED = 0;
const NAME_ACCEPTED = 1;
const LOGGED_IN = 2;
const BACK_IN_THE_GAME = 15;
const WRONG_PASSWORD = 3;
const TRY_AGAIN = 13;
const JUST_LEFT_ANOTHER_WORLD = 21;
const SECONDS_TO_WAIT = 10;

/** Challenges that the very first nonce answers, so that nobody waits for a proof of work here. */
const EASY_SEEDS = ["5a3c1e010041b99e", "5a3c1e050061ee2c", "5a3c1e0700c6ea33", "5a3c1e0100d93ce5"];

export async function serveLogin(
  stream: ByteStream,
  key: KeyObject,
  password: string,
  faults: Faults,
  isAwaited: (name: string) => boolean,
): Promise<Guest | undefined> {
  expect("login probe", (await stream.read(8)).toString("hex"), "0000013d00000001");
  stream.write(Uint8Array.of(PROBE_ACCEPTED));

  const hello = await stream.read(18);
  expect("name packet's type", hello.readUInt8(0), 14);
  expect("name packet's end", hello.toString("hex", 9), "00".repeat(9));
  const packedName = hello.readBigInt64BE(1);

  const seed = faults.hardWork ? randomBytes(8) : easySeed();
  const { captcha } = faults;
  const challenge = new ByteWriter().byte(NAME_ACCEPTED).bytes(seed);
  if (captcha === null) challenge.byte(0);
  else {
    const picture = captchaPicture(captcha);
    challenge.byte(1).int(picture.length).bytes(picture);
  }
  stream.write(challenge.short(0).toBytes()); // an extension of no bytes ends it

  const block = await readBlock(stream, seed, captcha !== null);
  const login = openBlock(block.encrypted, key);
  expect("server seed in the login block", login.serverSeed, seed.toString("hex"));
  expect("packed name", packedName, packName(login.name));
  const maskedName = Number(BigInt.asUintN(32, packedName >> 32n)) ^ NAME_MASK;
  expect("masked name", login.maskedName, maskedName >>> 0);

  const refusal = verdict(login, block.captchaAnswer, password, faults);
  if (refusal !== undefined) {
    const seconds = refusal === JUST_LEFT_ANOTHER_WORLD ? [SECONDS_TO_WAIT] : [];
    stream.write(Uint8Array.of(refusal, ...seconds));
    stream.end();
    return undefined;
  }
  const name = cutName(login.name);
  const goesOn = isAwaited(name);
  if (goesOn) stream.write(Uint8Array.of(BACK_IN_THE_GAME));
  else stream.write(Uint8Array.of(LOGGED_IN, 0, 0)); // no special rights, not flagged
  return {
    name,
    goesOn,
    ciphers: {
      incoming: new Isaac(login.cipherSeed),
      outgoing: new Isaac(login.cipherSeed.map((word) => (word + CIPHER_OFFSET) | 0)),
    },
  };
}

function verdict(
  login: Account,
  captchaAnswer: string | undefined,
  password: string,
  faults: Faults,
): number | undefined {
  if (faults.refuse !== null) return faults.refuse;
  if (captchaAnswer !== undefined && captchaAnswer !== faults.captcha) return TRY_AGAIN;
  return login.password === password ? undefined : WRONG_PASSWORD;
}

/** The login block around its encrypted part, which holds everything that matters. */
async function readBlock(stream: ByteStream, seed: Buffer, hasCaptcha: boolean) {
  const head = await stream.read(10);
  expect("login block's type", head.readUInt8(0), 16);
  const length = head.readUInt8(1);
  checkWork(seed, head.subarray(2));
  let captchaAnswer: string | undefined;
  if (hasCaptcha) captchaAnswer = (await stream.read(await stream.readByte())).toString("latin1");

  const body = await stream.read(length);
  expect("login block's marker", body.readUInt8(0), 255);
  expect("game version", body.readUInt16BE(1), GAME_VERSION);
  expect("low memory flag", body.readUInt8(3), 0);
  expect("login block's zeros", body.toString("hex", 4, 40), "00".repeat(36));
  expect("encrypted part's length", body.readUInt8(40), length - 41);
  return { captchaAnswer, encrypted: body.subarray(41) };
}

function checkWork(seed: Buffer, nonce: Buffer): void {
  const digest = createHash("sha256").update(seed).update(nonce).digest();
  if (digest.readBigUInt64BE() >> (64n - WORK_BITS) !== 0n) {
    throw new Violation(`login: nonce ${nonce.toString("hex")} proves no work`);
  }
}

/** Decrypts the credentials: plain RSA over one number, without padding. */
function openBlock(encrypted: Buffer, key: KeyObject) {
  const keyBytes = (key.asymmetricKeyDetails?.modulusLength ?? 0) / 8;
  const number = encrypted.subarray(encrypted.findIndex((byte) => byte !== 0));
  const padded = Buffer.concat([Buffer.alloc(keyBytes - number.length), number]);
  const opened = privateDecrypt({ key, padding: constants.RSA_NO_PADDING }, padded);
  const plain = opened.subarray(opened.findIndex((byte) => byte !== 0));

  expect("first byte of the encrypted part", plain.readUInt8(0), 10);
  expect("tag after the seeds", plain.readUInt32BE(21), SEED_TAG);
  const [name, password, serial, machine, end] = splitLines(plain.subarray(25), 4);
  if (serial === "" || machine === "") throw new Violation("login: no serial or machine text");
  expect("end of the encrypted part", Buffer.from(end, "latin1").readUIntBE(0, 3), END_TAG * 256);
  return {
    maskedName: plain.readUInt32BE(1),
    cipherSeed: [5, 9, 13, 17].map((at) => plain.readInt32BE(at)),
    serverSeed: plain.toString("hex", 13, 21),
    name,
    password,
  };
}

/** So many texts, each ended by a line feed, and what follows them. */
function splitLines(bytes: Buffer, count: number): string[] {
  const parts: string[] = [];
  let at = 0;
  while (parts.length < count) {
    const end = bytes.indexOf(10, at);
    if (end < 0) throw new Violation("login: a text has no end");
    parts.push(bytes.toString("latin1", at, end));
    at = end + 1;
  }
  return [...parts, bytes.toString("latin1", at)];
}

function easySeed(): Buffer {
  return Buffer.from(EASY_SEEDS[Math.floor(Math.random() * EASY_SEEDS.length)], "hex");
}

function expect<T extends string | number | bigint>(what: string, actual: T, wanted: T): void {
  if (actual !== wanted) throw new Violation(`login: ${what} is ${actual}, not ${wanted}`);
}
