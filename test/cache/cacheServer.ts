// A cache and a server for it, in memory: written from the protocol's side of the wire, so that it
// shares no code with the client but the two checksums.
import { gzipSync } from "node:zlib";
import { crc32 } from "../../src/io/crc32";
import { whirlpool } from "../../src/io/Whirlpool";
import type {
  CloseListener,
  ConnectOptions,
  DataListener,
  Transport,
  TransportConnection,
} from "../../src/net/transport";
import { TransportError } from "../../src/net/transport";
import { int, tableBytes } from "./tableBytes";

export interface SampleArchive {
  /** By group id: the file's bytes. */
  readonly groups: Readonly<Record<number, Uint8Array>>;
  /**
   * 1 when left out. It goes into the table for the archive and for each of its groups, so raising
   * it makes all of them outdated.
   */
  readonly version?: number;
}

/**
 * Archives without a sample get an empty table, so the master index has all 28 entries.
 */
const ARCHIVE_COUNT = 28;
const HANDSHAKE = "02 00 00 01 3d 00 00 00 01";
const BLOCK_SIZE = 102_400;

/**
 * The header is type 0 and the length: a payload of 3, 4 becomes 0, 0, 0, 0, 2, 3, 4.
 */
const stored = (payload: Uint8Array) =>
  Buffer.concat([Buffer.from([0, ...int(payload.length)]), payload]);

/** Even groups travel as gzip, odd ones as they are. */
function container(group: number, payload: Uint8Array): Uint8Array {
  if (group % 2) return stored(payload);
  const packed = gzipSync(payload);
  // The first length counts the packed bytes without the four of the unpacked length that stand
  // before them.
  return Buffer.concat([Buffer.from([2, ...int(packed.length), ...int(payload.length)]), packed]);
}

/**
 * The checksums cover the whole container with its header, so a byte changed on the way out no
 * longer fits them.
 */
function tableOf({ version = 1 }: SampleArchive, containers: Map<number, Uint8Array>) {
  const groups = [...containers].map(([id, bytes]) => ({
    id,
    version,
    crc: crc32(bytes),
    whirlpool: whirlpool(bytes),
  }));
  return stored(tableBytes({ version, groups }));
}

/** One open stream, from the server's side. */
class Session implements TransportConnection {
  open = true;
  private receive: DataListener = () => {};
  private end: CloseListener = () => {};
  private inbound: number[] = [];
  /**
   * Waits here until deliver is called; nothing reaches the client from within write.
   */
  private outbound: number[] = [];
  private greeted = false;
  /**
   * XORed with each byte of the answers that follow; 0 changes nothing.
   */
  private key = 0;
  private readonly server: CacheServer;

  constructor(server: CacheServer) {
    this.server = server;
  }

  get writable(): boolean {
    return this.open;
  }

  onData(listener: DataListener) {
    this.receive = listener;
  }

  onClose(listener: CloseListener) {
    this.end = listener;
  }

  close() {
    this.cut(null);
  }

  /**
   * The listener hears of the end once, however often the stream is closed; close passes null, for
   * an end without an error.
   */
  cut(error: TransportError | null) {
    if (!this.open) return;
    this.open = false;
    this.end(error);
  }

  /**
   * Calls needn't match messages: bytes gather until nine make a handshake, and after that until
   * six make a message. 20 bytes after the handshake give three messages and leave two bytes
   * waiting.
   */
  write(bytes: Uint8Array) {
    if (!this.open) throw new TransportError("write on a closed connection");
    this.inbound.push(...bytes);
    if (!this.greeted && this.inbound.length >= 9) this.greet();
    while (this.greeted && this.inbound.length >= 6) this.answer(this.inbound.splice(0, 6));
  }

  /** Hands over what the server has sent, at most `limit` bytes in chunks of odd sizes. */
  deliver(limit = Number.POSITIVE_INFINITY) {
    // Taken out before the listener runs, so the answers to what it writes wait for the next call.
    const bytes = this.outbound.splice(0, Math.min(limit, this.outbound.length));
    for (let at = 0; at < bytes.length; at += 4999) {
      this.receive(Uint8Array.from(bytes.slice(at, at + 4999)));
    }
  }

  private greet() {
    const header = Buffer.from(this.inbound.splice(0, 9)).toString("hex");
    if (header !== HANDSHAKE.replaceAll(" ", "")) throw new Error(`bad handshake ${header}`);
    // A silent server sends no byte, a refusing one its status alone; in both cases greeted stays
    // false and no request is answered.
    const status = this.server.statuses.shift() ?? 0;
    if (status === "silent") return;
    this.outbound.push(status);
    if (status !== 0) return;
    this.greeted = true;
    this.outbound.push(...[100, 200, 300, 400, 500, 600].flatMap(int));
  }

  private answer(message: number[]) {
    this.server.messages.push(Buffer.from(message).toString("hex"));
    // Opcodes 0 and 1 ask for a group; higher ones are recorded and get no answer. For 4 the
    // archive byte is the key.
    const [opcode, archive] = message;
    if (opcode === 4) this.key = archive;
    if (opcode > 1) return;
    const group = Buffer.from(message).readInt32BE(2);
    const bytes = this.server.containerOf(archive, group);
    // The type byte moves into the settings, with 0x80 added for opcode 0, so the response goes on
    // with the container's second byte.
    const settings = bytes[0] | (opcode === 0 ? 0x80 : 0);
    const response = [archive, ...int(group), settings, ...bytes.subarray(1)];
    // The length grows with each separator and is read anew. A response of 250,010 bytes gets two,
    // at 102,400 and 204,800; one that just fills a block gets none. They go in before the mask,
    // which covers them too.
    for (let at = BLOCK_SIZE; at < response.length; at += BLOCK_SIZE) response.splice(at, 0, 255);
    for (const byte of response) this.outbound.push((byte & 255) ^ this.key);
  }
}

export class CacheServer implements Transport {
  /** What the next handshakes are answered with; 0 once they run out. */
  readonly statuses: (number | "silent")[] = [];
  /** How many of the next dials fail. */
  refusals = 0;
  /** Groups that are sent with a wrong byte, once each, as "archive:group". */
  readonly damaged = new Set<string>();
  /**
   * The six-byte messages of all streams as hex; handshakes aren't in it.
   */
  readonly messages: string[] = [];
  readonly sessions: Session[] = [];
  private readonly containers = new Map<string, Uint8Array>();

  constructor(archives: Readonly<Record<number, SampleArchive>>) {
    this.serve(archives);
  }

  /** Has other archives from now on. */
  serve(archives: Readonly<Record<number, SampleArchive>>) {
    // Open streams look their answers up here, so they give the new data from the next request on.
    this.containers.clear();
    const entries: number[] = [];
    for (let archive = 0; archive < ARCHIVE_COUNT; archive++) {
      const sample = archives[archive] ?? { groups: {} };
      const groups = new Map<number, Uint8Array>();
      for (const [id, payload] of Object.entries(sample.groups)) {
        groups.set(Number(id), container(Number(id), payload));
      }
      for (const [id, bytes] of groups) this.containers.set(`${archive}:${id}`, bytes);
      const table = tableOf(sample, groups);
      this.containers.set(`255:${archive}`, table);
      // 72 bytes for each archive: checksum, version and a 64-byte digest. With the count in
      // front, the 28 entries make 2017 bytes, and a digest over those follows.
      entries.push(...int(crc32(table)), ...int(sample.version ?? 1), ...whirlpool(table));
    }
    const master = Uint8Array.from([ARCHIVE_COUNT, ...entries]);
    this.containers.set("255:255", stored(Buffer.concat([master, whirlpool(master)])));
  }

  async connect(_options: ConnectOptions): Promise<TransportConnection> {
    if (this.refusals > 0) {
      this.refusals--;
      throw new TransportError("refused");
    }
    const session = new Session(this);
    this.sessions.push(session);
    return session;
  }

  get session(): Session {
    return this.sessions[this.sessions.length - 1];
  }

  /** The groups that were asked for, as "archive:group", tables left out. */
  get requested(): string[] {
    // Opcode 0 or 1 and an archive other than 255: 010400000007 gives 4:7, while 01ff00000004 is
    // left out.
    return this.messages
      .filter((message) => /^0[01](?!ff)/.test(message))
      .map((message) => {
        const bytes = Buffer.from(message, "hex");
        return `${bytes[1]}:${bytes.readInt32BE(2)}`;
      });
  }

  containerOf(archive: number, group: number): Uint8Array {
    const key = `${archive}:${group}`;
    const bytes = this.containers.get(key);
    if (!bytes) throw new Error(`no such group: ${key}`);
    // delete tells whether the key was marked and clears the mark, so the next sending is right
    // again. The change goes into a copy, since the stored bytes must stay as the table describes
    // them.
    if (!this.damaged.delete(key)) return bytes;
    const copy = Uint8Array.from(bytes);
    copy[copy.length - 1] ^= 1;
    return copy;
  }
}
