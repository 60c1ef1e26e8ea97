/*
 * Drives the request queue for cache groups by hand, with a made-up stream and clock. A case
 * requests groups, calls process to send the requests, puts a server's answer into inbound and
 * calls process again to read it. What the queue sent is kept as hex in written. attach opens
 * another stream on the same state, so requests can outlive a lost one.
 */
import { beforeEach, describe, expect, it } from "vitest";
import {
  type Ar5QueueStages,
  type Ar5QueueState,
  initAr5Queue,
  newAr5QueueState,
  notifyAr5Error,
  processAr5Queue,
  requestGroup,
} from "../../src/cache/server/ar5Queue";

const BLOCK = 102_400;

let state: Ar5QueueState;
let now: number;
let open: boolean;
let inbound: number[];
let written: string[];

const stages: Ar5QueueStages = {
  now: () => now,
  available: () => (open ? inbound.length : -1),
  read: (destination, offset, length) => destination.set(inbound.splice(0, length), offset),
  write: (bytes) => {
    if (!open) throw new Error("closed");
    written.push(Buffer.from(bytes).toString("hex"));
  },
  closeStream: () => {
    open = false;
  },
  // With this number the queue draws 255 as its mask, the ff of the 04 message further down.
  random: () => 0.999,
};

const int = (value: number) => [
  (value >> 24) & 255,
  (value >> 16) & 255,
  (value >> 8) & 255,
  value & 255,
];
const header = (archive: number, group: number, settings: number, size: number) => [
  archive,
  ...int(group),
  settings,
  ...int(size),
];
const process = () => processAr5Queue(state, stages);
const attach = () => {
  open = true;
  inbound = [];
  initAr5Queue(state, stages, true);
};

beforeEach(() => {
  state = newAr5QueueState();
  now = 0;
  written = [];
  attach();
});

describe("responses", () => {
  // The header takes ten bytes of the first block, and a compressed body brings four more for its
  // unpacked length. So 102,390 fills one block exactly and 102,391 puts a byte behind a
  // separator. 204,786 + 14 = 204,800 bytes don't fit into two blocks, since the second gives one
  // byte to its separator, and a second separator is due.
  it.each([
    { size: 102_390, compression: 0, separators: 0 },
    { size: 102_391, compression: 0, separators: 1 },
    { size: 102_386, compression: 2, separators: 0 },
    { size: 204_785, compression: 2, separators: 1 },
    { size: 204_786, compression: 2, separators: 2 },
  ])("joins a body of $size bytes of kind $compression", ({ size, compression, separators }) => {
    // The 2 reserves two bytes behind the container, the zeros at the end of the expected packet.
    const request = requestGroup(state, 7, 300, 2, false);
    process();
    // No byte of the body is 255, so a separator left in it would show.
    const body = Array.from({ length: size + (compression ? 4 : 0) }, (_, i) => (i % 251) + 1);
    const sent = [...header(7, 300, 0x80 | compression, size), ...body];
    // Positions count the separators already put in, so they have to go in from front to back.
    for (let i = 1; i <= separators; i++) sent.splice(i * BLOCK, 0, 255);

    inbound = sent.slice(0, -1);
    process();
    expect(request.downloading).toBe(true);
    inbound = sent.slice(-1);
    process();
    expect(request.downloading).toBe(false);
    const packet = Buffer.from(request.packet?.data ?? []);
    expect(packet.equals(Buffer.from([compression, ...int(size), ...body, 0, 0]))).toBe(true);
    expect(state.normalsActive).toEqual([]);
  });

  it("completes an empty container with its header, though no byte follows", () => {
    const request = requestGroup(state, 1, 2, 0, true);
    process();
    inbound = header(1, 2, 0, 0);
    process();
    expect(request.downloading).toBe(false);
    expect(request.packet?.data).toEqual(new Uint8Array(5));
  });

  it("takes a wrong separator as the start of another response", () => {
    const dropped = requestGroup(state, 7, 1, 0, true);
    const next = requestGroup(state, 8, 2, 0, true);
    process();
    // The first answer fills its block to the end (10 + 102,390 bytes) and still lacks ten bytes,
    // so a 255 is due where the 8 of the next header stands.
    inbound = [...header(7, 1, 0, BLOCK), ...Array(BLOCK - 10).fill(1), ...header(8, 2, 0, 1), 9];
    process();
    expect([dropped.downloading, next.downloading]).toEqual([true, false]);
    expect(next.packet?.data[5]).toBe(9);
    attach();
    process();
    expect(written.at(-1)).toBe("010700000001");
  });

  it.each([
    { fault: "that nobody asked for", answer: header(7, 2, 0, 1) },
    { fault: "for the other lane", answer: header(7, 1, 0x80, 1) },
    { fault: "of a negative size", answer: header(7, 1, 0, -1) },
    { fault: "too large to be true", answer: header(7, 1, 0, 0x4000_0000) },
  ])("drops the stream at an answer $fault, and asks again on the next", ({ answer }) => {
    requestGroup(state, 7, 1, 0, true);
    process();
    // Asked for after the last pass, so it has to come back on the next stream too, behind the
    // older request.
    requestGroup(state, 7, 5, 0, true);
    inbound = answer;
    process();
    expect(open).toBe(false);
    expect([state.connectAttempts, state.connectStatus]).toEqual([1, -2]);
    expect(process()).toBe(false);

    written = [];
    attach();
    process();
    expect(written.slice(2)).toEqual(["010700000001", "010700000005"]);
  });
});

it("asks for a new mask after bad data, and unmasks every byte of what follows", () => {
  const bad = [1, 2].map((group) => requestGroup(state, 0, group, 0, true));
  process();
  inbound = bad.flatMap(({ group }) => header(0, group, 0, 0));
  process();
  // Two bad containers from one stream count as one failed attempt, not two.
  for (const each of bad) notifyAr5Error(state, stages, each);
  expect([open, state.connectAttempts, state.connectStatus]).toEqual([false, 1, -1]);
  written = [];
  const request = requestGroup(state, 0, 1, 0, true);
  attach();
  process();
  expect(written).toEqual(["060000030000", "020000000000", "04ff00000000", "010000000001"]);
  // The mask covers the header too: archive 0 arrives as 255 and the size byte 2 as 253.
  inbound = [...header(0, 1, 0, 2), 3, 4].map((byte) => byte ^ 255);
  process();
  expect(request.packet?.data).toEqual(new Uint8Array([0, 0, 0, 0, 2, 3, 4]));
  // What is found late about the last stream is not the new one's fault.
  notifyAr5Error(state, stages, bad[1]);
  expect([open, state.connectAttempts]).toEqual([true, 1]);
});

it("admits fifty urgent and twenty normal requests", () => {
  // Requests that were sent but not answered still count, so the pass in between makes no room for
  // another.
  for (let i = 0; i < 50; i++) requestGroup(state, 1, i, 0, true);
  process();
  expect(() => requestGroup(state, 1, 50, 0, true)).toThrow("Urgent requests queue is full!");
  for (let i = 0; i < 20; i++) requestGroup(state, 1, i, 0, false);
  expect(() => requestGroup(state, 1, 20, 0, false)).toThrow("Normal requests queue is full!");
});

describe("silence", () => {
  it("closes the stream after 30 seconds, without blame and without a new one for nobody", () => {
    // 150 steps of 200 ms make exactly 30,000, which is still allowed; the next step goes over the
    // limit.
    for (let pass = 0; pass < 150; pass++) {
      now += 200;
      process();
    }
    expect(open).toBe(true);
    now += 200;
    expect(process()).toBe(true);
    expect([open, state.connectAttempts]).toEqual([false, 0]);
    requestGroup(state, 1, 1, 0, true);
    expect(process()).toBe(false);
  });

  it("isn't what a page heard while it was asleep, nor a clock that was set back", () => {
    // A step counts as 200 ms at most and a backward one as nothing: 200 + 0 + 200 = 400.
    for (const jump of [3_600_000, -3_600_000, 3_600_000]) {
      now += jump;
      process();
    }
    expect(state.latency).toBe(400);
  });
});
