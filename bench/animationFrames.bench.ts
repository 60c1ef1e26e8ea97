// Animation frames: decoded by whole groups, and what 500 animated bodies look up in a tick and a frame.
import assert from "node:assert/strict";
import { bench, do_not_optimize, run } from "mitata";
import { ByteWriter } from "../sample/encode/ByteWriter";
import { SeqFrameStore } from "../src/definitions/seqFrameStore";
import { decodeFrameGroup, FRAME_FORMAT_667 } from "../src/rendering/models/poses/seqFrame";
import { field, olderCounts, record } from "../test/definitions/records";
import { wireDefinitions } from "../web/wiring/definitions";

/**
 * The slot count goes out as a single byte, both in the base and at the head of a frame, so it
 * can't pass 255.
 */
const SLOTS = 100;
const GROUPS = 300;
const FRAMES = 50;

/** A base of origins and moves, and frames that use most of its slots. */
function frameGroup(): Uint8Array {
  // The base is written column by column: first slot % 4 for the whole row of slots, then a 1 for
  // each slot, then the slot's own number.
  const bytes = new ByteWriter().byte(SLOTS);
  for (let slot = 0; slot < SLOTS; slot++) bytes.byte(slot % 4);
  for (let slot = 0; slot < SLOTS; slot++) bytes.byte(1);
  for (let slot = 0; slot < SLOTS; slot++) bytes.byte(slot);
  bytes.short(FRAMES);
  for (let frame = 0; frame < FRAMES; frame++) {
    bytes.short(frame).byte(SLOTS);
    for (let slot = 0; slot < SLOTS; slot++) {
      // The low three bits say which axes carry a value. Slot 1 in frame 0 gives 3, so two shorts
      // follow; slot 0 in frame 0 gives 0 and none follow. The largest value, 99 * 49 = 4851, fits
      // a short.
      const axes = (slot * 3 + frame) & 7;
      bytes.byte(axes);
      for (let axis = 0; axis < 3; axis++) if ((axes >> axis) & 1) bytes.short(slot * frame);
    }
  }
  return bytes.toBytes();
}

const group = frameGroup();
assert.equal(decodeFrameGroup(1, group, false).size, FRAMES);
bench(`${GROUPS} groups of ${FRAMES} frames`, () => {
  for (let id = 0; id < GROUPS; id++) do_not_optimize(decodeFrameGroup(id, group, false));
});

// ── 500 animated bodies: what a tick and a frame look up ──

const BODIES = 500;

/** Each body plays a sequence of its own, of one frame. */
const sequences = {
  // One frame of length 4, the length that animate() checks. The remainder keeps the frame number
  // among the 50 that the group holds: body 73 gets frame 23.
  getFile: (_group: number, id: number) =>
    record(
      field(1)
        .short(1)
        .short(4)
        .short(id % FRAMES)
        .short(id),
    ),
  groupFiles: () => null,
};
const none = { getFile: () => null, groupFiles: () => null };
const definitions = wireDefinitions({
  sizes: olderCounts(0),
  archives: { config_vn: sequences, config_667: none, config_742: none, config_items_hm3: none },
});
const store = new SeqFrameStore({
  // Whatever group is asked for, the same bytes come back, so any body can find its frame.
  groupFile: () => group,
  vnFrame: () => null,
  vnBase: () => null,
});

function animate(): number {
  let shown = 0;
  for (let body = 0; body < BODIES; body++) {
    const sequence = definitions.sequence(body, true);
    if (!sequence?.primaryFrameIds) continue;
    const frame = store.get(sequence.primaryFrameIds[0], FRAME_FORMAT_667);
    if (frame && sequence.getFrameLength(0) === 4) shown++;
  }
  return shown;
}
// One missing sequence or frame, or one wrong length, leaves the count under 500 and stops the run
// before anything is timed.
assert.equal(animate(), BODIES);
bench(`${BODIES} animated bodies`, () => do_not_optimize(animate())).gc("inner");

await run();

const TICKS = 1000;
const before = process.memoryUsage().heapUsed;
for (let tick = 0; tick < TICKS; tick++) animate();
const grown = process.memoryUsage().heapUsed - before;
console.log(`${TICKS} ticks grow the heap by ${(grown / 1024).toFixed(0)} kB`);
// The limit is 500,000 bytes, one byte for each body in each tick, which is less than the smallest
// object takes.
assert.ok(grown < BODIES * TICKS, "a lookup leaves garbage behind");
