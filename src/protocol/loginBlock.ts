// The last message of the login exchange: who logs in, encrypted, behind the work that was shown.
import { ByteBuf } from "../io/ByteBuf";
import { nameToLong } from "../io/base37";
import type { LoginProtocol } from "./loginProtocol";

const GAME_VERSION = 6;

const PLAINTEXT_TYPE = 10;
const BLOCK_TYPE = 16;
const BLOCK_MARKER = 255;
/** Space that the block keeps for nothing. */
const RESERVED_BYTES = 36;

/** What both sides derive their ciphers from; new for every attempt. */
export interface LoginSeeds {
  readonly clientSeed0: number;
  readonly clientSeed1: number;
  readonly serverSeed: bigint;
}

/** The seeds as four 32-bit words. */
export function isaacSeed({ clientSeed0, clientSeed1, serverSeed }: LoginSeeds): number[] {
  return [
    clientSeed0,
    clientSeed1,
    Number(BigInt.asIntN(32, serverSeed >> 32n)),
    Number(BigInt.asIntN(32, serverSeed)),
  ];
}

interface RsaCredentials {
  /** As the server knows it. */
  readonly username: string;
  readonly password: string;
  readonly serial: string;
  readonly mac: string;
}

/** What only the server may read. */
export function buildRsaPlaintext(
  { username, password, serial, mac }: RsaCredentials,
  seeds: LoginSeeds,
  protocol: LoginProtocol,
): Uint8Array {
  const texts = [username, password, serial, mac];
  const textBytes = texts.reduce((length, text) => length + text.length + 1, 0);
  const out = new ByteBuf(25 + textBytes + 3);
  out.writeByte(PLAINTEXT_TYPE);
  out.writeInt(Number(nameToLong(username) >> 32n) ^ protocol.nameMask);
  for (const word of isaacSeed(seeds)) out.writeInt(word);
  out.writeInt(protocol.seedTag);
  for (const text of texts) out.writeStringLF(text);
  out.writeShort(protocol.endTag);
  out.writeByte(0);
  return out.data;
}

interface LoginBlockParts {
  readonly rsaBlock: Uint8Array;
  /** The nonce that solves the server's puzzle. */
  readonly proofOfWork: bigint;
  /** Null when the server asked nothing. */
  readonly captchaAnswer: string | null;
  readonly lowMemory?: boolean | undefined;
}

export function buildLoginBlock(parts: LoginBlockParts): Uint8Array {
  const { rsaBlock, proofOfWork, captchaAnswer, lowMemory = false } = parts;
  // The length counts from the marker on: neither the nonce nor the captcha's answer is in it.
  const length = 4 + RESERVED_BYTES + rsaBlock.length;
  if (length > 255) throw new RangeError("the server's RSA key is too long for the login block");
  const answerBytes = captchaAnswer === null ? 0 : 1 + captchaAnswer.length;
  const out = new ByteBuf(2 + 8 + answerBytes + length);
  out.writeByte(BLOCK_TYPE).writeByte(length).writeLong(proofOfWork);
  if (captchaAnswer !== null) {
    out.writeByte(captchaAnswer.length);
    for (let i = 0; i < captchaAnswer.length; i++) out.writeByte(captchaAnswer.charCodeAt(i));
  }
  out
    .writeByte(BLOCK_MARKER)
    .writeShort(GAME_VERSION)
    .writeByte(lowMemory ? 1 : 0);
  out.pos += RESERVED_BYTES;
  out.writeBytes(rsaBlock);
  return out.data;
}
