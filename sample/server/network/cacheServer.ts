// The cache server's side of a stream: shakes hands, then answers each request with its group.
import { ByteWriter } from "../../encode/ByteWriter";
import type { Cache } from "../../encode/cache";
import { type ByteStream, Violation } from "./ByteStream";
import type { Faults } from "./faults";

const REVISION = 317;
const SUB_REVISION = 1;
const ACCEPTED = 0;

/** The archives that a client downloads whole, in the order in which their sizes are announced. */
const PREFETCHED = [3, 13, 14, 15, 22, 16];

// What a client's six-byte frames begin with.
const NORMAL_REQUEST = 0;
const URGENT_REQUEST = 1;
const PRIORITY_HIGH = 2;
const PRIORITY_LOW = 3;
const SET_KEY = 4;
const CONNECTED = 6;

/**
 * The longest a block can be, counting the marker byte that opens each one after the first.
 */
const BLOCK = 102_400;
const NEXT_BLOCK = 255;
const NORMAL_LANE = 0x80;

/**
 * Requests are answered one after another in the order they come, urgent or not. The loop ends
 * only by throwing: `read` throws `StreamEnded` when the client goes between two frames, and a
 * `Violation` when it goes in the middle of one.
 */
export async function serveCache(stream: ByteStream, cache: Cache, faults: Faults): Promise<void> {
  const hello = await stream.read(8);
  if (hello.readInt32BE(0) !== REVISION || hello.readInt32BE(4) !== SUB_REVISION) {
    throw new Violation(`cache handshake: unexpected revision ${hello.toString("hex")}`);
  }
  if (faults.refuseCache !== null) {
    stream.write(Uint8Array.of(faults.refuseCache));
    // The end queues behind the write, so the status goes out before the stream closes.
    stream.end();
    return;
  }
  const welcome = new ByteWriter().byte(ACCEPTED);
  for (const archive of PREFETCHED) welcome.int(Math.max(cache.size(archive), 1));
  stream.write(welcome.toBytes());

  // Zero leaves answers unmasked. A new key holds for the requests read after it; answers already
  // written keep the old one.
  let key = 0;
  for (;;) {
    const frame = await stream.read(6);
    const kind = frame.readUInt8(0);
    switch (kind) {
      case CONNECTED:
      case PRIORITY_HIGH:
      case PRIORITY_LOW:
        expectRest(frame, kind === CONNECTED ? "0000030000" : "0000000000");
        break;
      case SET_KEY:
        key = frame.readUInt8(1);
        // The key byte is compared with itself, so this really checks that the four bytes after it
        // are zero.
        expectRest(frame, `${key.toString(16).padStart(2, "0")}00000000`);
        break;
      case NORMAL_REQUEST:
      case URGENT_REQUEST: {
        const archive = frame.readUInt8(1);
        const group = frame.readInt32BE(2);
        const container = cache.container(archive, group);
        if (!container) {
          throw new Violation(
            `cache request for archive ${archive} group ${group}, which no table lists`,
          );
        }
        const sent = damaged(container, archive, group, faults);
        stream.write(masked(response(archive, group, kind === URGENT_REQUEST, sent), key));
        break;
      }
      default:
        throw new Violation(`cache frame of unknown kind: ${frame.toString("hex")}`);
    }
  }
}

function expectRest(frame: Buffer, rest: string): void {
  if (frame.toString("hex", 1) !== rest) {
    throw new Violation(`cache frame with unexpected contents: ${frame.toString("hex")}`);
  }
}

/** A group's answer: a head that repeats the request, then the container, cut into blocks. */
function response(
  archive: number,
  group: number,
  urgent: boolean,
  container: Uint8Array,
): Uint8Array {
  // The container's first byte travels in the head, with its top bit set unless the request was
  // urgent: 2 becomes 0x82. The body therefore starts at the container's second byte.
  const settings = container[0] | (urgent ? 0 : NORMAL_LANE);
  const whole = new ByteWriter()
    .byte(archive)
    .int(group)
    .byte(settings)
    .bytes(container.subarray(1));
  const bytes = whole.toBytes();
  const blocks = new ByteWriter().bytes(bytes.subarray(0, BLOCK));
  // Each later block gives one byte to its marker and so carries 102,399. An answer of 250,000
  // bytes is cut into 102,400, 102,399 and 45,201, and grows by two markers.
  for (let at = BLOCK; at < bytes.length; at += BLOCK - 1) {
    blocks.byte(NEXT_BLOCK).bytes(bytes.subarray(at, at + BLOCK - 1));
  }
  return blocks.toBytes();
}

/**
 * Covers the whole answer, the head and block markers included.
 */
function masked(bytes: Uint8Array, key: number): Uint8Array {
  return key === 0 ? bytes : bytes.map((byte) => byte ^ key);
}

function damaged(
  container: Uint8Array,
  archive: number,
  group: number,
  faults: Faults,
): Uint8Array {
  const { corrupt } = faults;
  if (corrupt?.archive !== archive || corrupt.group !== group) return container;
  // Counts down in the shared faults: with `times` at 2, this answer and the next matching one are
  // damaged, then the fault is cleared.
  faults.corrupt = corrupt.times > 1 ? { ...corrupt, times: corrupt.times - 1 } : null;
  // Flipping the byte in a copy leaves the cache's container intact for later requests.
  const copy = Uint8Array.from(container);
  copy[copy.length >> 1] ^= 0xff;
  return copy;
}
