/*
 * Feeds an OutboundWriter a predictable key sequence and decodes what it emits, to check framing,
 * refusals and the opcode cipher. Before each test the writer gets a fresh key source and a sink
 * that counts along with it, so a key word drawn for a packet that never goes out shifts the
 * opcodes that follow by 10. The refusal and failure tests build on that: they provoke an error,
 * then send ordinary packets and expect their opcodes to decode.
 */
import { beforeEach, expect, it } from "vitest";
import type { ByteBuf } from "../../src/io/ByteBuf";
import { OutboundError, OutboundWriter } from "../../src/protocol/OutboundWriter";

/** Packets as the server sees them: each opcode unmasked with the next key word, 10, 20, 30, … */
let received: number[][];
let writer: OutboundWriter;

beforeEach(() => {
  let drawn = 0;
  let expected = 0;
  received = [];
  writer = new OutboundWriter({ nextInt: () => (drawn += 10) }, ([masked, ...rest]) => {
    expected += 10;
    received.push([(masked - expected) & 0xff, ...rest]);
  });
});

const fill = (size: number) => (payload: ByteBuf) => {
  for (let i = 0; i < size; i++) payload.writeByte(i);
};

it("sends each framing in the order of beginning", () => {
  writer.begin(121).end();
  writer.sendFixed(0, (payload) => payload.writeShort(258));
  writer.sendVarByte(7, fill(3));
  writer.sendVarShort(8, fill(300));
  writer.sendBuilder(5);
  writer.sendBuilder(6, Uint8Array.of(1, 2));
  // 258 is 1 * 256 + 2, so its bytes are 1, 2; the length 300 is 1 * 256 + 44, hence 1, 44.
  expect(received.map((packet) => packet.slice(0, 5))).toEqual([
    ...[[121], [0, 1, 2], [7, 3, 0, 1, 2], [8, 1, 44, 0, 1]],
    [5, 0],
    [6, 2, 1, 2],
  ]);
  // One opcode byte, two length bytes and 300 bytes of payload.
  expect(received[3]).toHaveLength(303);
  expect(writer.sentCounts[121]).toBe(1);
});

it("hands out packets that later ones leave alone", () => {
  const packets: Uint8Array[] = [];
  // With the key word -1, opcode 0 wraps to 255 and opcode 1 becomes 0.
  const keeping = new OutboundWriter({ nextInt: () => -1 }, (packet) => packets.push(packet));
  keeping.sendFixed(0, (payload) => payload.writeByte(1));
  keeping.sendFixed(1, (payload) => payload.writeByte(2));
  expect(packets).toEqual([Uint8Array.of(255, 1), Uint8Array.of(0, 2)]);
});

it.each<[string, () => unknown, string]>([
  [
    "a body too long for its length byte",
    () => writer.sendVarByte(1, fill(256)),
    "payload of 256 bytes does not fit the 1-byte length",
  ],
  [
    "a ready body too long for its length byte",
    () => writer.sendBuilder(1, new Uint8Array(256)),
    "builder payload of 256 bytes does not fit the 1-byte length",
  ],
  [
    "a body larger than the buffer",
    () => writer.sendVarShort(1, fill(4998)),
    "payload of 4998 bytes does not fit the packet buffer",
  ],
  [
    "a packet inside another one",
    () => writer.sendFixed(1, () => writer.begin(2)),
    "a packet is already open",
  ],
  ["an end without a packet", () => writer.end(), "no packet is open"],
])("refuses %s and stays in step with the server", (_, send, message) => {
  // 255 is the longest body that a length byte can state, so this must pass where 256 is refused.
  writer.sendVarByte(3, fill(255));
  expect(send).toThrow(new OutboundError(message));
  expect(received).toHaveLength(1);
  writer.sendBuilder(4);
  writer.sendFixed(5, fill(1));
  expect(received.slice(1)).toEqual([
    [4, 0],
    [5, 0],
  ]);
});

it("stays in step when writing a body fails, twice in a row", () => {
  // The second failure must show its own error; a packet left open by the first would give "a
  // packet is already open" instead.
  const fail = () => {
    throw new RangeError("no such slot");
  };
  expect(() => writer.sendFixed(1, fail)).toThrow("no such slot");
  expect(() => writer.sendVarByte(1, fail)).toThrow("no such slot");
  writer.sendFixed(5, fill(1));
  expect(received).toEqual([[5, 0]]);
});
