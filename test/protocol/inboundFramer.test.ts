/*
 * Checks how InboundFramer cuts a byte stream into packets when the bytes come in pieces of any
 * size. The big test masks a known session with one Isaac and gives the framer another with the
 * same seed, so both must draw one word a packet to stay in step. The smaller tests use
 * hand-picked key words or no cipher, and the last group pins the table of packet lengths.
 */
import { describe, expect, it } from "vitest";
import { Isaac } from "../../src/io/Isaac";
import { InboundFramer } from "../../src/protocol/InboundFramer";
import { framedLength, VAR_BYTE, VAR_SHORT } from "../../src/protocol/packetSizes";

/** A key stream of chosen words. */
const keys = (...words: number[]) => ({ nextInt: () => words.shift() ?? 0 });

/** What the framer has ready, with the bodies copied. */
function drain(framer: InboundFramer): [number, number[]][] {
  const packets: [number, number[]][] = [];
  for (let packet = framer.next(); packet !== null; packet = framer.next()) {
    packets.push([packet.opcode, [...packet.payload]]);
  }
  return packets;
}

const bytes = (count: number, first: number) =>
  Array.from({ length: count }, (_, i) => (first + i) & 0xff);

/** One packet of each framing, empty ones among them, and one larger than the framer's buffer. */
const SESSION: { opcode: number; length: number[]; body: number[] }[] = [
  { opcode: 87, length: [], body: bytes(6, 1) },
  { opcode: 1, length: [], body: [] },
  { opcode: 62, length: [0], body: [] },
  { opcode: 62, length: [255], body: bytes(255, 7) },
  { opcode: 81, length: [1, 44], body: bytes(300, 9) },
  { opcode: 65, length: [0, 0], body: [] },
  { opcode: 248, length: [], body: bytes(8, 3) },
  { opcode: 97, length: [], body: bytes(4, 5) },
  { opcode: 117, length: [], body: bytes(16, 8) },
];

/**
 * Just the opcode is masked; lengths and bodies go out in clear. One round of SESSION is 604
 * bytes, so 40 rounds come to 24,160 and fit into a single chunk of 100,000.
 */
function maskedStream(rounds: number, cipher: Isaac) {
  const stream: number[] = [];
  const packets: [number, number[]][] = [];
  for (let round = 0; round < rounds; round++) {
    for (const { opcode, length, body } of SESSION) {
      stream.push((opcode + cipher.nextInt()) & 0xff, ...length, ...body);
      packets.push([opcode, body]);
    }
  }
  return { stream: Uint8Array.from(stream), packets };
}

it.each([1, 2, 3, 7, 64, 299, 5000, 100_000])("frames a masked stream in chunks of %i", (size) => {
  const seed = [11, 22, 33, 44];
  const { stream, packets } = maskedStream(40, new Isaac(seed));
  const framer = new InboundFramer(64);
  framer.setCipher(new Isaac(seed));
  const framed: [number, number[]][] = [];
  const chunk = new Uint8Array(size);
  for (let at = 0; at < stream.length; at += size) {
    const part = stream.subarray(at, at + size);
    chunk.set(part);
    framer.push(chunk.subarray(0, part.length));
    // Overwrites the chunk that was just pushed: a framer that kept a view of it instead of a copy
    // would give bodies full of 0xee.
    chunk.fill(0xee);
    // Every other chunk waits, so that bytes pile up behind half-read packets.
    if ((at / size) % 2 === 0) framed.push(...drain(framer));
  }
  framed.push(...drain(framer));
  expect(framed).toEqual(packets);
  expect(framer.available).toBe(0);
});

it("draws one key word a packet, however late the rest of it arrives", () => {
  const framer = new InboundFramer();
  // (1 - 3) & 255 is 254, and (45 - 300) & 255 is 1. If the second call of next drew a word too,
  // 300 would be gone and 45 would stay 45.
  framer.setCipher(keys(3, 300, 0));
  framer.push(Uint8Array.of(1));
  expect(framer.next()).toBeNull();
  expect(framer.next()).toBeNull();
  // 254 is a fixed packet of 6 bytes; then a byte of 45 stands for opcode 1.
  framer.push(Uint8Array.of(9, 9, 9, 9, 9, 9, 45));
  expect(drain(framer)).toEqual([
    [254, [9, 9, 9, 9, 9, 9]],
    [1, []],
  ]);
});

it("leaves half a length unread", () => {
  const framer = new InboundFramer();
  framer.push(Uint8Array.of(81, 0));
  expect(framer.next()).toBeNull();
  // The opcode is taken and the lone length byte stays. Together with the next byte it reads 0 *
  // 256 + 2 = 2.
  expect(framer.available).toBe(1);
  framer.push(Uint8Array.of(2, 5, 6));
  expect(drain(framer)).toEqual([[81, [5, 6]]]);
});

it("forgets the packet and the key stream of an ended session", () => {
  const framer = new InboundFramer();
  framer.setCipher(keys(100, 100, 100));
  // 181 - 100 is opcode 81, with 2 of its 50 bytes present. Had the key stream outlived the reset,
  // the 86 below would come out as (86 - 100) & 255 = 242.
  framer.push(Uint8Array.of(181, 0, 50, 1, 2));
  expect(framer.next()).toBeNull();
  framer.reset();
  framer.push(Uint8Array.of(86, 3));
  expect(drain(framer)).toEqual([[86, [3]]]);
});

describe("packet sizes", () => {
  /** Opcodes by their length, as the server's own list groups them. */
  const framed = (length: number) =>
    Array.from({ length: 256 }, (_, opcode) => opcode).filter((op) => framedLength(op) === length);

  // The helper goes through all 256 opcodes, so one too many in the table fails just like one
  // missing.
  it("knows which packets carry their length", () => {
    expect(framed(VAR_BYTE)).toEqual([
      ...[12, 15, 27, 40, 62, 73, 104, 123, 130, 187, 196, 198, 205, 214, 226, 244, 250],
    ]);
    expect(framed(VAR_SHORT)).toEqual([
      ...[2, 34, 41, 46, 53, 60, 65, 81, 125, 126, 132, 172, 173, 179, 203, 204, 217, 222, 223],
      ...[231, 241, 247, 253],
    ]);
  });

  it("corrects the table for six opcodes", () => {
    expect([4, 71, 79, 97, 117, 248].map(framedLength)).toEqual([7, 5, 6, 4, 16, 8]);
  });
});
