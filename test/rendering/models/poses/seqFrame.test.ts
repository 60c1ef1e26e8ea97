/*
 * Builds small frame files byte by byte and compares what the decoders and the store make of them
 * with rows worked out by hand. Lists of types and axes pass through the file writers into
 * `decoders`, which gives three formats one signature, so that the same expectations run over
 * each. The store tests serve such files from a record by name and log every request, which shows
 * what is read and how often.
 */
import { describe, expect, test } from "vitest";
import { ByteWriter } from "../../../../sample/encode/ByteWriter";
import { SeqFrameStore } from "../../../../src/definitions/seqFrameStore";
import { ByteBuf } from "../../../../src/io/ByteBuf";
import {
  decodeFrameGroup,
  decodeSeqBase,
  decodeVnFrame,
  FRAME_742_BOUNDARY,
  FRAME_FORMAT_667,
  FRAME_FORMAT_742,
  FRAME_FORMAT_VARN,
  type SeqFrame,
  SeqFrameError,
} from "../../../../src/rendering/models/poses/seqFrame";

/** The axes x, y and z of a slot; those left out are not stored. */
type Axes = readonly [x?: number, y?: number, z?: number];

/**
 * Bit 0 stands for x, bit 1 for y and bit 2 for z: `[5]` gives 1 and `[2, 3, 4]` gives 7. Only
 * undefined counts as left out, so an explicit 0 is stored.
 */
const axesMask = (axes: Axes): number =>
  [0, 1, 2].reduce((mask, axis) => (axes[axis] === undefined ? mask : mask | (1 << axis)), 0);

const stored = (axes: Axes): number[] => axes.filter((value) => value !== undefined);

/** A base in which each slot moves the group of its own number. */
function base(types: readonly number[], wide = false): ByteWriter {
  // Writes the number of slots, a type for each, a label count for each and then the labels.
  // `wide` turns counts and labels into shorts, while types stay bytes. Narrow types `[0, 1]`
  // become 2, 0, 1, 1, 1, 0, 1.
  const bytes = new ByteWriter();
  const put = (value: number) => (wide ? bytes.short(value) : bytes.byte(value));
  put(types.length);
  bytes.bytes(types);
  for (const _ of types) put(1);
  for (const slot of types.keys()) put(slot);
  return bytes;
}

function groupFile(
  types: readonly number[],
  frames: Readonly<Record<number, readonly Axes[]>>,
  wide = false,
): Uint8Array {
  // One base leads the file and serves all the frames after it.
  const bytes = base(types, wide).short(Object.keys(frames).length);
  for (const [file, slots] of Object.entries(frames)) {
    bytes.short(Number(file));
    if (wide) bytes.short(slots.length);
    else bytes.byte(slots.length);
    for (const axes of slots) {
      // Each mask is followed at once by its own values; a vintage file has all its masks first.
      bytes.byte(axesMask(axes));
      for (const value of stored(axes)) bytes.short(value);
    }
  }
  return bytes.toBytes();
}

function vintageFile(slots: readonly Axes[], baseId = 0): Uint8Array {
  // No length is stored for the values, so a decoder knows their number only from the masks.
  // `[[1]]` takes five bytes: two for the base id, then the slot count, one mask and one value.
  const bytes = new ByteWriter().short(baseId).byte(slots.length).bytes(slots.map(axesMask));
  for (const value of slots.flatMap(stored)) bytes.signedSmart(value);
  return bytes.toBytes();
}

/** The transforms as rows of slot, x, y and z. */
const transforms = ({ count, bases, x, y, z }: SeqFrame) =>
  Array.from({ length: count }, (_, i) => [bases[i], x[i], y[i], z[i]]);

const decoders = {
  // In group 0 a frame's key equals its file number, hence `get(1)`.
  older: (types: readonly number[], slots: readonly Axes[]) =>
    decodeFrameGroup(0, groupFile(types, { 1: slots }), false).get(1),
  newer: (types: readonly number[], slots: readonly Axes[]) =>
    decodeFrameGroup(0, groupFile(types, { 1: slots }, true), true).get(1),
  vintage: (types: readonly number[], slots: readonly Axes[]) =>
    decodeVnFrame(vintageFile(slots), decodeSeqBase(ByteBuf.wrap(base(types).toBytes()), false)),
};

describe.each(Object.entries(decoders))("a frame of the %s format", (name, decode) => {
  const rows = (types: readonly number[], slots: readonly Axes[]) => {
    const frame = decode(types, slots);
    return frame && transforms(frame);
  };

  test("sets the nearest origin that it has passed over", () => {
    // Origins that store nothing get a row of zeros just before the next slot that moves
    // something. Axes left out are 0 for type 1 but 128 for type 3.
    expect(rows([0, 1, 0, 3], [[], [5], [], [7]])).toEqual([
      ...[
        [0, 0, 0, 0],
        [1, 5, 0, 0],
      ],
      ...[
        [2, 0, 0, 0],
        [3, 7, 128, 128],
      ],
    ]);
    // Slot 1 replaces slot 0 as the nearest origin, and slot 3 adds no second row for it.
    expect(rows([0, 0, 1, 1], [[], [], [1], [2]])).toEqual([
      [1, 0, 0, 0],
      [2, 1, 0, 0],
      [3, 2, 0, 0],
    ]);
    expect(rows([1, 0], [[1], [2, 3, 4]])).toEqual([
      [0, 1, 0, 0],
      [1, 2, 3, 4],
    ]);
  });

  test("turns in 2048ths", () => {
    const isVintage = name === "vintage";
    // The group formats swap the parts of the number: 261 is 256 + 5 and gives 5 * 8 + 1 = 41. The
    // vintage format drops the upper part, which leaves 40.
    expect(rows([2, 6], [[261], [-1]])).toEqual([
      [0, isVintage ? 40 : 41, 0, 0],
      [1, isVintage ? 2040 : 2047, 0, 0],
    ]);
    // Type 9 is converted in the group formats only, where 256 becomes 0 * 8 + 1 = 1.
    expect(rows([9, 10], [[256], [1]])).toEqual([
      [0, isVintage ? 256 : 1, 0, 0],
      [1, 1, ...(isVintage ? [0, 0] : [128, 128])],
    ]);
  });
});

test("a frame ends at 500 transforms", () => {
  // Each empty origin is set for the slot after it, so 600 slots would give 600 rows. The count
  // needs the wide format, as a byte can't hold 600.
  const types = Array.from({ length: 600 }, (_, slot) => slot % 2);
  const slots = types.map((type): Axes => (type === 1 ? [1] : []));
  expect(decoders.newer(types, slots)?.count).toBe(500);
});

test("slots outside the base move nothing", () => {
  // The surplus slot `[2, 3]` must still be read past, or file 1 would start at the wrong byte and
  // lose its 4.
  const frames = decodeFrameGroup(1, groupFile([1], { 0: [[1], [2, 3]], 1: [[4]] }), false);
  expect([...frames.values()].map(transforms)).toEqual([[[0, 1, 0, 0]], [[0, 4, 0, 0]]]);
  expect(() => decoders.vintage([1], [[1], [2]])).toThrow(SeqFrameError);
});

test("a vintage frame must end with its file", () => {
  const bytes = vintageFile([[1]]);
  const shape = decodeSeqBase(ByteBuf.wrap(base([1]).toBytes()), false);
  // Both cases report 5 bytes read, because the masks fix how much is asked for: once of 4 bytes,
  // once of 6.
  for (const [broken, read] of [
    [bytes.slice(0, -1), 5],
    [Uint8Array.of(...bytes, 0), 5],
  ] as const) {
    expect(() => decodeVnFrame(broken, shape)).toThrow(
      `vn frame: read ${read} of ${broken.length} bytes; the frame is mis-parsed`,
    );
  }
});

test.each([
  ["slots", new ByteWriter().short(0xffff)],
  ["labels", new ByteWriter().short(2).bytes([1, 1]).short(0xffff).short(0xffff)],
])("a base with more %s than bytes is refused before it takes memory for them", (_, bytes) => {
  const file = ByteBuf.wrap(bytes.toBytes());
  expect(() => decodeSeqBase(file, true)).toThrow(SeqFrameError);
});

test("a group that is cut short keeps the frames before", () => {
  const whole = groupFile([1], { 5: [[1]], 6: [[2]], 7: [[3]] });
  const frames = decodeFrameGroup(0x8001, whole.slice(0, -1), false);
  // The shift gives a negative 32-bit number for groups from 0x8000 up, and the keys of the map
  // have that sign too.
  const first = (0x8001 << 16) + 5;
  expect([...frames.keys()]).toEqual([first, first + 1]);
  expect(frames.get(first)?.base).toBe(frames.get(first + 1)?.base);
});

describe("the store", () => {
  const id = (group: number, file: number) => (group << 16) | file;
  const last667 = FRAME_742_BOUNDARY - 1;

  // `files` is read at the time of each request, so a test can add a file after the store was
  // made. Requests for missing files are logged as well.
  function open(files: Record<string, Uint8Array>) {
    const asked: string[] = [];
    const read = (name: string) => {
      asked.push(name);
      return files[name] ?? null;
    };
    const store = new SeqFrameStore({
      groupFile: (format, group) => read(`${format}:${group}`),
      vnFrame: (group, file) => read(`frame ${group}:${file}`),
      vnBase: (baseId) => read(`base ${baseId}`),
    });
    return { store, asked, files };
  }

  test("finds each frame in its own archive", () => {
    // Each file holds another x, so a frame from the wrong archive shows up. From the boundary on,
    // a request in the 667 format is served by the 742 archive.
    const { store } = open({
      [`${FRAME_FORMAT_667}:${last667}`]: groupFile([1], { 1: [[1]] }),
      [`${FRAME_FORMAT_742}:${last667}`]: groupFile([1], { 1: [[2]] }, true),
      [`${FRAME_FORMAT_742}:${FRAME_742_BOUNDARY}`]: groupFile([1], { 1: [[3]] }, true),
      [`frame ${FRAME_742_BOUNDARY}:1`]: vintageFile([[4]], 9),
      "base 9": base([1]).toBytes(),
    });
    const x = (group: number, format: number) => store.get(id(group, 1), format)?.x[0];
    const all = () => [
      x(last667, FRAME_FORMAT_667),
      x(last667, FRAME_FORMAT_742),
      x(FRAME_742_BOUNDARY, FRAME_FORMAT_667),
      x(FRAME_742_BOUNDARY, FRAME_FORMAT_VARN),
    ];
    expect(all()).toEqual([1, 2, 3, 4]);
    // The second pass must not grow the store: two ids in two formats each make four entries.
    expect(all()).toEqual([1, 2, 3, 4]);
    expect(store.size).toBe(4);
  });

  test("decodes a group once, when it has arrived", () => {
    const { store, asked, files } = open({});
    expect(store.get(id(3, 1), FRAME_FORMAT_667)).toBeNull();
    files[`${FRAME_FORMAT_667}:3`] = groupFile([1], { 1: [[1]], 2: [[2]] });
    expect(store.get(id(3, 1), FRAME_FORMAT_667)).toBe(store.get(id(3, 1), FRAME_FORMAT_667));
    expect(store.get(id(3, 2), FRAME_FORMAT_667)?.x[0]).toBe(2);
    expect(store.get(id(3, 9), FRAME_FORMAT_667)).toBeNull();
    // One request found nothing and one brought the whole group; files 2 and 9 were answered from
    // that group.
    expect(asked).toHaveLength(2);

    store.clear();
    expect(store.size).toBe(0);
    expect(store.get(id(3, 1), FRAME_FORMAT_667)?.x[0]).toBe(1);
  });

  test("answers null for what can't be decoded, and reads it once", () => {
    const { store, asked } = open({
      "frame 1:1": Uint8Array.of(1),
      "frame 1:2": Uint8Array.of(0, 9),
      "frame 1:3": vintageFile([[1]], 8),
      "frame 1:4": Uint8Array.of(...vintageFile([[1]], 9), 0),
      "base 9": base([1]).toBytes(),
    });
    // In turn: too short for a base id, nothing after the base id, a base that doesn't exist, and
    // a byte too many.
    const frames = [1, 2, 3, 4].map((file) => store.get(id(1, file), FRAME_FORMAT_VARN));
    expect(frames).toEqual([null, null, null, null]);
    store.get(id(1, 4), FRAME_FORMAT_VARN);
    expect(asked.filter((name) => name === "frame 1:4")).toHaveLength(1);
  });
});
