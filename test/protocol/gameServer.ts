// A game server in memory, as far as the login goes.
import { constants, generateKeyPairSync, privateDecrypt } from "node:crypto";
import { ByteBuf } from "../../src/io/ByteBuf";
import { Connection } from "../../src/net/Connection";
import {
  type CloseListener,
  type DataListener,
  type Transport,
  type TransportConnection,
  TransportError,
} from "../../src/net/transport";
import type { LoginProtocol } from "../../src/protocol/loginProtocol";

/**
 * A fresh pair is made each time the module loads. The public half goes out in PROTOCOL and
 * readLogin decrypts with the private half, so a client has to be given PROTOCOL to get through.
 */
const { publicKey, privateKey } = generateKeyPairSync("rsa", { modulusLength: 1024 });
/**
 * A JWK holds n as big-endian bytes in base64url; they pass through hex to become the decimal
 * string in PROTOCOL.
 */
const modulus = Buffer.from(publicKey.export({ format: "jwk" }).n ?? "", "base64url");

export const PROTOCOL: LoginProtocol = {
  rsa: { modulus: BigInt(`0x${modulus.toString("hex")}`).toString(), exponent: 65537 },
  nameMask: 0x11223344,
  seedTag: 0x55667788,
  endTag: 0x99aa,
  inboundSeedOffset: 50,
};

/** One end of a stream whose bytes arrive later, in chunks of odd sizes. */
class StreamEnd implements TransportConnection {
  peer: StreamEnd | null = null;
  private data: DataListener = () => {};
  private closeListener: CloseListener = () => {};
  private closed = false;

  get writable(): boolean {
    return !this.closed;
  }

  write(bytes: Uint8Array): void {
    if (this.closed) throw new TransportError("the stream is closed");
    // The chunks are 1, 3, 5, 7, 2, 4, 6 and 8 bytes long, then 3 again and so on, so a write of 9
    // bytes arrives as 1, 3 and 5. The offset moves on by the old size before the new one is
    // worked out.
    for (let at = 0, size = 1; at < bytes.length; at += size, size = (size % 7) + 2) {
      const chunk = bytes.slice(at, at + size);
      // Microtasks run in the order they were queued, so the chunks stay in order, and none
      // arrives before the writer's current synchronous code ends.
      queueMicrotask(() => this.peer?.data(chunk));
    }
  }

  onData(listener: DataListener): void {
    this.data = listener;
  }

  onClose(listener: CloseListener): void {
    this.closeListener = listener;
  }

  close(): void {
    if (this.closed) return;
    // Set before the peer is told, so that the peer's answering close returns at once instead of
    // bouncing back for ever. The peer hears of it after the chunks that are already queued.
    this.closed = true;
    this.closeListener(null);
    queueMicrotask(() => this.peer?.close());
  }
}

export interface ServerScript {
  readonly probeReply?: readonly number[];
  readonly nameReply?: readonly number[];
  readonly seed?: bigint;
  readonly captcha?: Uint8Array;
  /**
   * The length to announce for the captcha, when it should differ from the real one.
   */
  readonly captchaLength?: number;
  readonly extension?: Uint8Array;
  /** The reply code and what follows it. */
  readonly reply?: readonly number[];
  /** Hangs up right after the seed. */
  readonly hangUp?: boolean;
}

/** What the server read of one login. */
export interface SeenLogin {
  readonly probe: Uint8Array;
  readonly name: Uint8Array;
  readonly nonce: bigint;
  readonly captchaAnswer: string | null;
  readonly lowMemory: number;
  /** The decrypted part. */
  readonly secret: ByteBuf;
}

/** Answers each connection by the script. */
export class GameServer implements Transport {
  readonly connects: { host: string; port: number }[] = [];
  readonly logins: SeenLogin[] = [];
  connection: Connection | null = null;
  private readonly script: ServerScript;

  constructor(script: ServerScript = {}) {
    this.script = script;
  }

  async connect({ host, port }: { host: string; port: number }): Promise<TransportConnection> {
    this.connects.push({ host, port });
    const client = new StreamEnd();
    const server = new StreamEnd();
    client.peer = server;
    server.peer = client;
    this.connection = new Connection(server);
    // Not awaited, as the client needs its end before it can send anything. A failed read or a
    // refused login block closes the server's end, and the client's end closes after it.
    this.serve(this.connection).catch(() => this.connection?.close());
    return client;
  }

  private async serve(connection: Connection): Promise<void> {
    const { script } = this;
    const probe = await connection.read(9);
    connection.write(Uint8Array.from(script.probeReply ?? [0]));
    const name = await connection.read(18);
    connection.write(Uint8Array.from(script.nameReply ?? [1]));

    const { captcha, extension = new Uint8Array(0) } = script;
    // 15 is 8 for the seed, 1 for the captcha flag, 4 for the captcha length and 2 for the
    // extension length. An empty captcha still sets the flag, since an empty array is truthy.
    const challenge = new ByteBuf(15 + (captcha?.length ?? 0) + extension.length);
    challenge.writeLong(script.seed ?? 5n).writeByte(captcha ? 1 : 0);
    if (captcha) challenge.writeInt(script.captchaLength ?? captcha.length).writeBytes(captcha);
    challenge.writeShort(extension.length).writeBytes(extension);
    if (script.hangUp) {
      // Eight bytes are just the seed, so the client is cut off before the captcha flag.
      connection.write(challenge.data.subarray(0, 8));
      connection.close();
      return;
    }
    connection.write(challenge.view());

    const login = await this.readLogin(connection);
    // Noted before the reply, so a test can see the login even when the script replies with
    // nothing.
    this.logins.push({ probe, name, ...login });
    connection.write(Uint8Array.from(script.reply ?? [2, 0, 0]));
  }

  private async readLogin(connection: Connection): Promise<Omit<SeenLogin, "probe" | "name">> {
    const [type, length] = await connection.read(2);
    if (type !== 16) throw new Error(`login type ${type}`);
    const nonce = new ByteBuf(await connection.read(8)).readLong();
    let captchaAnswer: string | null = null;
    if (this.script.captcha) {
      const answer = await connection.read(await connection.readByte());
      captchaAnswer = Buffer.from(answer).toString("latin1");
    }
    // The length covers this block alone, not the nonce or the captcha answer before it.
    const block = new ByteBuf(await connection.read(length));
    if (block.readUByte() !== 255 || block.readUShort() !== 6) throw new Error("bad login block");
    const lowMemory = block.readUByte();
    block.pos += 36;
    const encrypted = block.readSlice(block.readUByte());
    if (block.pos !== length) throw new Error("bad login block length");
    // The integer may have a sign byte in front or be shorter than the key.
    const padded = Buffer.concat([Buffer.alloc(128), encrypted]).subarray(-128);
    const secret = privateDecrypt({ key: privateKey, padding: constants.RSA_NO_PADDING }, padded);
    // Without padding, decryption gives the full 128 bytes, with zeros in front of a shorter
    // message. Dropping them keeps the message whole as long as it starts with a byte other than
    // zero, as the client's 10 does.
    const start = secret.findIndex((byte) => byte !== 0);
    return { nonce, captchaAnswer, lowMemory, secret: new ByteBuf(secret.subarray(start)) };
  }
}
