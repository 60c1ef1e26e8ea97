// The least of a client: a stream to the sample world, and the steps of a login by hand.
import { constants, createHash, createPublicKey, publicEncrypt, randomBytes } from "node:crypto";
import { WebSocket } from "ws";
import type { SampleWorld } from "../../sample/SampleWorld";
import { Isaac } from "../../sample/server/network/Isaac";

/**
 * Turns the socket's pushed messages into bytes that can be awaited by count. Message borders
 * don't matter: whatever arrives is joined to one buffer, from which read takes its share.
 */
export class Stream {
  private received = Buffer.alloc(0);
  /**
   * There is room for one waiter, so calls of read and ended on the same stream must not overlap;
   * a second would take the place of the first.
   */
  private wake: (() => void) | undefined;
  /** How many messages came, and the code that ended the stream. */
  messages = 0;
  closeCode: number | undefined;
  private readonly socket: WebSocket;

  private constructor(socket: WebSocket) {
    this.socket = socket;
    socket.on("message", (data: Buffer) => {
      this.messages++;
      this.received = Buffer.concat([this.received, data]);
      this.wake?.();
    });
    socket.on("close", (code) => {
      this.closeCode = code;
      this.wake?.();
    });
  }

  /**
   * The constructor attaches its message listener before the opening is awaited, so bytes sent
   * right after it are kept.
   */
  static async open(world: SampleWorld, origin?: string): Promise<Stream> {
    const address = `ws://127.0.0.1:${world.port}/bridge`;
    const socket = new WebSocket(address, origin === undefined ? {} : { origin });
    const stream = new Stream(socket);
    await new Promise((resolve, reject) => socket.once("open", resolve).once("error", reject));
    return stream;
  }

  send(...parts: (Uint8Array | string)[]): void {
    this.socket.send(
      Buffer.concat(
        parts.map((part) => (typeof part === "string" ? Buffer.from(part, "hex") : part)),
      ),
    );
  }

  sendText(text: string): void {
    this.socket.send(text);
  }

  /**
   * Waits again after each wake, since a message may bring too little. Bytes that came before the
   * stream closed can still be read; the error comes only when they don't suffice.
   */
  async read(count: number): Promise<Buffer> {
    while (this.received.length < count) {
      if (this.closeCode !== undefined) throw new Error(`closed with ${this.closeCode}`);
      await new Promise<void>((resolve) => {
        this.wake = resolve;
      });
    }
    const bytes = this.received.subarray(0, count);
    this.received = this.received.subarray(count);
    return bytes;
  }

  async ended(): Promise<number> {
    while (this.closeCode === undefined) {
      await new Promise<void>((resolve) => {
        this.wake = resolve;
      });
    }
    return this.closeCode;
  }

  close(): void {
    this.socket.close();
  }

  /**
   * Ends the connection at once, without the closing handshake that close goes through.
   */
  breakOff(): void {
    this.socket.terminate();
  }
}

const BACK_IN_THE_GAME = 15;

export interface Login {
  readonly stream: Stream;
  /** The server's answer. */
  readonly code: number;
  /**
   * The client's two numbers, then the server's two, as signed 32-bit values. Their order matters,
   * because both packet ciphers are started from them.
   */
  readonly seeds: readonly number[];
  readonly captcha: Buffer | undefined;
}

/** Each letter of a name is a digit in base 37. */
export const packed = (name: string): bigint =>
  [...name.toLowerCase()].reduce(
    (sum, letter) => sum * 37n + BigInt(Number.parseInt(letter, 36) - 9),
    0n,
  );

/**
 * Goes through the login in the order the server expects: probe, name, seeds and captcha, then the
 * encrypted block. A refused password doesn't throw; it shows in the code, and the stream stays
 * open for the caller.
 */
export async function login(
  world: SampleWorld,
  password: string,
  answer?: string,
  name = "Traveller",
): Promise<Login> {
  const settings = world.buildSettings;
  const { VESTREL_LOGIN_MODULUS: modulus = "" } = settings;
  const setting = (name: string) => Number(settings[`VESTREL_LOGIN_${name}`]);
  const packedName = Buffer.alloc(8);
  packedName.writeBigInt64BE(packed(name));

  const stream = await Stream.open(world);
  stream.send("010000013d00000001");
  if ((await stream.read(1))[0] !== 0) throw new Error("probe refused");
  stream.send("0e", packedName, Buffer.alloc(9));
  if ((await stream.read(1))[0] !== 1) throw new Error("name refused");
  const serverSeed = await stream.read(8);
  // A byte of 1 announces a picture, sent as a four-byte length and its bytes. With any other
  // value nothing follows, and captcha stays undefined.
  let captcha: Buffer | undefined;
  if ((await stream.read(1))[0] === 1) {
    captcha = await stream.read((await stream.read(4)).readUInt32BE());
  }
  // The two bytes aren't used, but left unread they would be taken for the login's answer.
  await stream.read(2);

  const clientSeeds = randomBytes(8);
  const masked = Buffer.alloc(4);
  // XOR gives a signed number, which writeUInt32BE would refuse when negative; the shift makes it
  // unsigned.
  masked.writeUInt32BE((packedName.readUInt32BE() ^ setting("NAME_MASK")) >>> 0);
  const tags = Buffer.alloc(6);
  tags.writeUInt32BE(setting("SEED_TAG"));
  tags.writeUInt16BE(setting("END_TAG"), 4);
  const plain = Buffer.concat([
    Buffer.of(10),
    masked,
    clientSeeds,
    serverSeed,
    tags.subarray(0, 4),
    Buffer.from(`${name}\n${password}\nserial00\nMAC USER\n`, "latin1"),
    tags.subarray(4),
    Buffer.of(0),
  ]);
  const cipher = encrypt(plain, modulus);
  // The length byte counts from ff000600 on: 4 + 36 + 1 bytes and the cipher text make its length
  // plus 41. The nonce and the optional answer, which has its own length in front, aren't counted.
  stream.send(
    Buffer.of(16, cipher.length + 41),
    nonceFor(serverSeed),
    answer === undefined ? "" : Buffer.from(`${String.fromCharCode(answer.length)}${answer}`),
    "ff000600",
    Buffer.alloc(36),
    Buffer.of(cipher.length),
    cipher,
  );
  const seeds = [clientSeeds.readInt32BE(0), clientSeeds.readInt32BE(4)];
  seeds.push(serverSeed.readInt32BE(0), serverSeed.readInt32BE(4));
  return { stream, code: (await stream.read(1))[0], seeds, captcha };
}

function encrypt(plain: Buffer, modulus: string): Buffer {
  const n = Buffer.from(BigInt(modulus).toString(16).padStart(256, "0"), "hex");
  const key = createPublicKey({
    key: { kty: "RSA", n: n.toString("base64url"), e: "AQAB" },
    format: "jwk",
  });
  // Without RSA padding the input must be exactly as long as the 128-byte modulus, so zeros go in
  // front, which leaves the number unchanged. A longer block makes the allocation throw.
  const padded = Buffer.concat([Buffer.alloc(128 - plain.length), plain]);
  const cipher = publicEncrypt({ key, padding: constants.RSA_NO_PADDING }, padded);
  const number = cipher.subarray(cipher.findIndex((byte) => byte !== 0));
  // Leading zeros are dropped, but a first byte of 128 or more gets one zero back, so that the
  // number doesn't read as negative.
  return number[0] < 128 ? number : Buffer.concat([Buffer.of(0), number]);
}

/** The first number that proves work; the world's challenges ask for little. */
function nonceFor(seed: Buffer): Buffer {
  // The count sits in the last four bytes and runs from 1 to 999. A digest counts when its first
  // three bytes are zero.
  const nonce = Buffer.alloc(8);
  for (let tried = 1; tried < 1000; tried++) {
    nonce.writeUInt32BE(tried, 4);
    const digest = createHash("sha256").update(seed).update(nonce).digest();
    if (digest.readUIntBE(0, 3) === 0) return nonce;
  }
  throw new Error("this challenge asks for real work");
}

/** Sizes of the bodies of packets that carry no length; others say how their length travels. */
const SIZES: Readonly<Record<number, number | "byte" | "short">> = {
  1: 0,
  3: 1,
  4: 7,
  27: "byte",
  29: 1,
  30: 6,
  31: 0,
  34: "short",
  36: 3,
  38: 2,
  44: 9,
  45: 8,
  50: 9,
  53: "short",
  54: 7,
  55: 4,
  60: "short",
  61: 1,
  62: "byte",
  64: 2,
  65: "short",
  71: 5,
  73: "byte",
  75: 6,
  78: 2,
  81: "short",
  84: 7,
  85: 2,
  86: 1,
  87: 6,
  88: 6,
  90: 2,
  91: 2,
  92: 3,
  93: 6,
  97: 4,
  101: 2,
  104: "byte",
  105: 4,
  106: 1,
  108: 1,
  109: 0,
  110: 1,
  111: 1,
  112: 1,
  113: 1,
  117: 16,
  126: "short",
  127: 1,
  128: 0,
  129: 4,
  134: 9,
  142: 2,
  147: 15,
  151: 5,
  153: 3,
  156: 5,
  159: 26,
  160: 4,
  164: 3,
  171: 5,
  176: 10,
  185: 2,
  190: 10,
  191: 9,
  196: "byte",
  200: 4,
  206: 3,
  213: 8,
  214: "byte",
  215: 7,
  217: "short",
  219: 0,
  221: 1,
  225: 13,
  235: 15,
  240: 2,
  241: "short",
  246: 12,
  247: "short",
  248: 8,
  249: 3,
  253: "short",
  254: 6,
};

export interface Received {
  readonly opcode: number;
  readonly body: Buffer;
}

/** Plays the sample world's traveller: reads what the server sends, and sets out for places. */
export class Traveller {
  private readonly stream: Stream;
  /**
   * Each packet uses up one number of its direction's cipher. Skipping a packet or handling it
   * twice would garble all later opcodes.
   */
  private readonly incoming: Isaac;
  private readonly outgoing: Isaac;

  private constructor({ stream, seeds }: Login, offset: number) {
    this.stream = stream;
    // The server's direction runs on the same seeds shifted by the offset, wrapped to 32 bits.
    this.incoming = new Isaac(seeds.map((seed) => (seed + offset) | 0));
    this.outgoing = new Isaac(seeds);
  }

  static async enter(world: SampleWorld, name?: string): Promise<Traveller> {
    const entered = await login(world, world.account.password, undefined, name);
    // Who comes back after a lost connection has their rights already.
    if (entered.code !== BACK_IN_THE_GAME) await entered.stream.read(2);
    const { VESTREL_CIPHER_OFFSET: offset } = world.buildSettings;
    return new Traveller(entered, Number(offset));
  }

  async receive(): Promise<Received> {
    // Takes the cipher's number off and keeps the low byte: 3 received with 5 from the cipher is
    // -2, which gives opcode 254.
    const opcode = ((await this.stream.read(1))[0] - this.incoming.next()) & 255;
    const size = SIZES[opcode];
    // Without a size there is no telling where the next packet begins, so reading can't go on.
    if (size === undefined) throw new Error(`the traveller doesn't know packet ${opcode}`);
    if (size === "byte")
      return { opcode, body: await this.stream.read((await this.stream.read(1))[0]) };
    const length = size === "short" ? (await this.stream.read(2)).readUInt16BE() : size;
    return { opcode, body: await this.stream.read(length) };
  }

  /** The next packet with this opcode; those before it are passed over. */
  async receiveOf(opcode: number): Promise<Buffer> {
    for (;;) {
      const received = await this.receive();
      if (received.opcode === opcode) return received.body;
    }
  }

  /**
   * Only the opcode is enciphered. A string body is read as hex, and no length is added, so
   * packets that need one must bring it in the body.
   */
  send(opcode: number, body: Uint8Array | string = ""): void {
    this.stream.send(Buffer.of((opcode + this.outgoing.next()) & 255), body);
  }

  /**
   * The goal is x and y in two bytes each, then a 1; packet 229 goes ahead of it.
   */
  runTo({ x, y }: { readonly x: number; readonly y: number }): void {
    const goal = Buffer.alloc(5);
    goal.writeUInt16BE(x);
    goal.writeUInt16BE(y, 2);
    goal[4] = 1;
    this.send(229, Buffer.of(0));
    this.send(164, goal);
  }

  leave(): void {
    this.stream.close();
  }

  loseConnection(): void {
    this.stream.breakOff();
  }

  ended(): Promise<number> {
    return this.stream.ended();
  }
}
