// The smallest cache that a whole load gets through, and a server for it on a transport in memory.
import { type Archive, oneFile } from "../../sample/encode/archive";
import { ByteWriter } from "../../sample/encode/ByteWriter";
import { encodeCache } from "../../sample/encode/cache";
import { encodeNamedArchive } from "../../sample/encode/namedArchive";
import { encodePictures, type Frame, type Picture } from "../../sample/encode/pictures";
import { encodeSpriteGroup } from "../../sample/encode/spriteGroup";
import { Painting } from "../../sample/paint/Painting";
import type { DataListener, Transport, TransportConnection } from "../../src/net/transport";

export type Files = Readonly<Record<string, Uint8Array>>;

const shorts = (...values: number[]) => {
  const writer = new ByteWriter();
  for (const value of values) writer.short(value);
  return writer.toBytes();
};

/** The files of the data archive. */
export function smallDats(): Files {
  // Both files of a store have to be there, even if they hold nothing but zeros: a load without
  // sprites2.idx stops at its sprites.
  const stores = ["sprites0", "sprites1", "sprites2", "sprites3", "mapfunctions", "texturescustom"];
  const none = shorts(0, 0);
  return {
    ...Object.fromEntries(
      stores.flatMap((store) => [
        [`${store}.dat`, new Uint8Array(1)],
        [`${store}.idx`, new Uint8Array(10)],
      ]),
    ),
    "map_index_varn.dat": shorts(7),
    "map_index_667.dat": shorts(1, 12850, 3, 4),
    "map_index_742.dat": shorts(0),
    "title.dat": encodeNamedArchive(titleFiles()),
    "interface.dat": encodeNamedArchive({ data: interfaceData() }),
    "media.dat": encodeNamedArchive(mediaFiles(), "one by one"),
    "textures.dat": encodeNamedArchive({}, "one by one"),
    "wordenc.dat": encodeNamedArchive({
      "fragmentsenc.txt": none,
      "badenc.txt": none,
      "domainenc.txt": none,
      "tldlist.txt": none,
    }),
  };
}

/** One sprite component that names two images, of which the archive has the first. */
function interfaceData(): Uint8Array {
  const head = new ByteWriter().short(0).short(900).byte(5).byte(0);
  const rest = head.short(0).short(10).short(10).int(0);
  // Each name ends with a newline, and its number counts frames from 0. The picture extra has two
  // frames, so extra,1 exists; nothere has no picture, and the load must get through without it.
  return rest.bytes(Buffer.from("extra,1\nnothere,3\n")).toBytes();
}

/**
 * Index 1 is the palette's first colour, 0x123456 here, which leaves 0 for holes.
 */
const PIXEL: Frame = { left: 0, top: 0, width: 1, height: 1, pixels: [1] };
const picture = (frames: readonly Frame[]): Picture => ({
  width: 200,
  height: 200,
  colours: [0x123456],
  frames,
});
const pixels = (counts: Record<string, number>) =>
  Object.fromEntries(
    Object.entries(counts).map(([name, count]) => [name, picture(Array(count).fill(PIXEL))]),
  );

function titleFiles(): Files {
  // Together with the two of 58 frames below, these make the six fonts that a load ends up with.
  const full = { p11_full: 256, p12_full: 256, b12_full: 256, q8_full: 256 };
  return encodePictures(pixels({ ...full, hit_full: 58, critical_full: 58 }));
}

const MAP_BACK_WIDTH = 172;
const MAP_BACK_HEIGHT = 160;

function mediaFiles(): Files {
  // The map's frame is solid but for two holes, from which the edge masks are measured. Row 0 is
  // open from column 4 to 7, so the compass starts at 4; row 100 is open from 30 to 89, a length
  // of 60.
  const mapBack = new Uint8Array(MAP_BACK_WIDTH * MAP_BACK_HEIGHT).fill(1);
  mapBack.fill(0, 4, 8);
  mapBack.fill(0, 100 * MAP_BACK_WIDTH + 30, 100 * MAP_BACK_WIDTH + 90);
  const size = { width: MAP_BACK_WIDTH, height: MAP_BACK_HEIGHT };
  return encodePictures({
    ...pixels({
      compass: 2,
      scrollpart: 12,
      scrollbar: 6,
      orbs: 17,
      headicons_hint: 6,
      headicons_prayer: 18,
      headicons_pk: 3,
      mapedge: 1,
      mapmarker: 2,
      cross: 8,
      mapdots: 6,
      screenframe: 3,
      extra: 2,
    }),
    mapback: picture([{ ...PIXEL, ...size, pixels: mapBack }]),
  });
}

const ARCHIVES = 28;

/** A config group of a single file, so that it counts ids up to that file's. */
const upTo = (file: number) => ({ files: new Map([[file, new Uint8Array(1)]]) });

/**
 * The load's totals come from these groups: 5 in archive 13 and 100 in archive 15 give an
 * itemsTotal of 105. In archive 16 a file's group is its place in dats, so leaving one out
 * renumbers those behind it, while the names stay with their files.
 */
function archives(dats: Files): Record<number, Archive> {
  return {
    13: new Map([[10, upTo(4)]]),
    14: new Map([[10, upTo(6)]]),
    15: new Map([
      [10, upTo(99)],
      [32, upTo(1)],
    ]),
    16: new Map(Object.entries(dats).map(([name, file], id) => [id, oneFile(file, name)])),
    19: new Map([[1, oneFile(encodeSpriteGroup([new Painting(1, 1)]), "headicons_prayer")]]),
  };
}

export interface CacheServer {
  readonly transport: Transport;
  /** Everything asked for so far, as "16:3" for an archive and its group. */
  readonly requests: string[];
}

const HANDSHAKE_BYTES = 9;
/**
 * An opcode byte, an archive byte and a group of four bytes, the highest first: 1 + 1 + 4 = 6.
 */
const MESSAGE_BYTES = 6;
const URGENT = 1;
/**
 * Set in the first container byte of an answer to a request that isn't urgent, which tells the two
 * lanes apart.
 */
const NORMAL_LANE = 0x80;

/**
 * The encoded cache and the list of requests are shared by the connections of one server; the
 * received bytes and the greeting belong to a single connection.
 */
export async function cacheServer(dats: Files): Promise<CacheServer> {
  const filled = archives(dats);
  // Archives without an entry become empty ones, so that an archive's id stays equal to its place
  // in the array.
  const cache = await encodeCache(
    Array.from({ length: ARCHIVES }, (_, id) => filled[id] ?? new Map()),
  );
  const requests: string[] = [];

  function answer(message: Buffer): Uint8Array | null {
    const [opcode, archive] = message;
    // Opcodes above 1 don't ask for a group, so they get no answer and aren't listed in requests.
    if (opcode > URGENT) return null;
    const group = message.readInt32BE(2);
    requests.push(`${archive}:${group}`);
    const container = cache.container(archive, group);
    // This comes out of the client's own call of write, so a wrong request fails the test at once
    // and doesn't leave it waiting.
    if (!container) throw new Error(`no table lists ${archive}:${group}`);
    const lane = opcode === URGENT ? 0 : NORMAL_LANE;
    const head = new ByteWriter()
      .byte(archive)
      .int(group)
      .byte(container[0] | lane);
    // The first container byte has gone out with the lane in it, so the rest follows from the
    // second.
    return head.bytes(container.subarray(1)).toBytes();
  }

  function connect(): TransportConnection {
    let listener: DataListener = () => {};
    let received = Buffer.alloc(0);
    let isGreeted = false;
    const take = (count: number) => {
      const taken = received.subarray(0, count);
      received = received.subarray(count);
      return taken;
    };
    // Waiting for a later turn lets write return before its answer arrives. The listener is looked
    // up at that moment, so one set after the write still gets the bytes.
    const send = (bytes: Uint8Array) => setImmediate(() => listener(bytes));
    return {
      writable: true,
      onData: (next) => {
        listener = next;
      },
      onClose: () => {},
      close: () => {},
      write(bytes) {
        received = Buffer.concat([received, bytes]);
        // The handshake may come in pieces, and it is answered once; bytes behind it in the same
        // write go on to the loop below.
        if (!isGreeted && received.length >= HANDSHAKE_BYTES) {
          isGreeted = true;
          take(HANDSHAKE_BYTES);
          // One zero byte and six ints of value 1, 25 bytes in all.
          send(Uint8Array.from([0, ...Array(6).fill([0, 0, 0, 1]).flat()]));
        }
        // One write may hold several messages or part of one; an unfinished rest stays in received
        // until more bytes come.
        while (isGreeted && received.length >= MESSAGE_BYTES) {
          const response = answer(take(MESSAGE_BYTES));
          if (response) send(response);
        }
      },
    };
  }
  return { transport: { connect: async () => connect() }, requests };
}
