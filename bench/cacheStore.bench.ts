// What the cache costs the game's ticks: checking the groups that an earlier visit stored, and taking
// in the server's masked answers. A tick has 20 ms, and the game needs most of them.
import assert from "node:assert/strict";
import { Ar5NetResourceProvider } from "../src/cache/Ar5NetResourceProvider";
import { diskStoreFor, openCacheFiles } from "../src/cache/cacheFiles";
import { verifyStoredGroup } from "../src/cache/groupVerify";
import { memoryCacheFiles } from "../src/cache/persistence";
import {
  type Ar5QueueStages,
  type Ar5Request,
  initAr5Queue,
  newAr5QueueState,
  processAr5Queue,
  requestGroup,
} from "../src/cache/server/ar5Queue";
import { whirlpool } from "../src/io/Whirlpool";
import { Connection } from "../src/net/Connection";
import type { DataListener } from "../src/net/transport";
import { CacheServer } from "../test/cache/cacheServer";
import { visit } from "../test/cache/cacheVisit";

const MODELS = 4;

/** Runs the work a few times and answers the best rate. */
function rate(bytes: number, work: () => void): string {
  let best = Number.POSITIVE_INFINITY;
  for (let run = 0; run < 5; run++) {
    const start = performance.now();
    work();
    best = Math.min(best, performance.now() - start);
  }
  return `${(bytes / 1000 / best).toFixed(0)} MB/s`;
}

// ── Stored groups: 50 MB in groups of 1 KB to 1 MB, and one of 10 MB ──

const groups: Record<number, Uint8Array> = {};
let total = 0;
for (let id = 1; total < 60e6; id += 2) {
  const length = id === 1 ? 10e6 : Math.floor(1024 * 1024 ** ((id % 97) / 97));
  groups[id] = new Uint8Array(length).map((_, i) => (i * id) >> 3);
  total += length;
}
const ids = Object.keys(groups).map(Number);
const server = new CacheServer({ [MODELS]: { groups } });
const files = memoryCacheFiles();
const store = diskStoreFor(openCacheFiles(files), MODELS);
for (const id of ids) {
  const version = [0, 1];
  store.store(id, Buffer.concat([server.containerOf(MODELS, id), Buffer.from(version)]));
}

/** A visit that has just learnt what the groups must look like. */
async function warmStart() {
  const client = await visit(server, files, { time: 0, msPerLook: 0, now: Date.now });
  const { models_vn } = await client.mount();
  const provider = client.masterIndex.providers?.[MODELS];
  assert.ok(provider instanceof Ar5NetResourceProvider);
  while (!provider.getIndex()) await client.tick();
  return { client, provider, archive: models_vn };
}

type WarmStart = Awaited<ReturnType<typeof warmStart>>;

/**
 * Shows the longest ticks with the pages of new memory that each took: a large group needs thousands,
 * and in a virtual machine they can cost ten times as much as reading it.
 */
async function measureTicks(name: string, isDone: (start: WarmStart) => boolean): Promise<void> {
  const start = await warmStart();
  const ticks: { ms: number; pages: number }[] = [];
  for (let done = false; !done; ) {
    const pagesBefore = process.resourceUsage().minorPageFault;
    const began = performance.now();
    start.client.work();
    done = isDone(start);
    const ms = performance.now() - began;
    ticks.push({ ms, pages: process.resourceUsage().minorPageFault - pagesBefore });
  }
  const longest = ticks.sort((a, b) => b.ms - a.ms).slice(0, 3);
  const shown = longest.map(({ ms, pages }) => `${ms.toFixed(1)} ms (${pages} new pages)`);
  console.log(`${name}: ${ticks.length} ticks, the longest ${shown.join(", ")}`);
}

console.log(`${ids.length} stored groups of ${(total / 1e6).toFixed(0)} MB`);
const index = (await warmStart()).provider.getIndex();
assert.ok(index);
const readAll = () => {
  for (const id of ids) assert.equal(verifyStoredGroup(index, id, store.load(id)), null);
};
const hashAll = () => {
  for (const id of ids) whirlpool(groups[id]);
};
console.log(`read and checked ${rate(total, readAll)}, the hash alone ${rate(total, hashAll)}`);
await measureTicks("a load that waits for them", ({ archive }) => archive.isComplete());
await measureTicks("the walk in the background", ({ provider }) => {
  return provider.groupsReceived() === ids.length;
});

// ── The server's answers: 20 MB under a mask, in chunks of 16 KB ──

const ANSWERS = 50;
const ANSWER_SIZE = 400_000;
const BLOCK_SIZE = 102_400;
const CHUNK_SIZE = 16 * 1024;
const KEY = 128;

const body = Buffer.from(Array.from({ length: ANSWER_SIZE }, (_, i) => i % 251));

function answer(group: number): Buffer {
  const header = Buffer.alloc(10);
  header.writeInt32BE(group, 1);
  header.writeInt32BE(ANSWER_SIZE, 6);
  const plain = Buffer.concat([header, body]);
  const blocks = [plain.subarray(0, BLOCK_SIZE)];
  for (let at = BLOCK_SIZE; at < plain.length; at += BLOCK_SIZE - 1) {
    blocks.push(Buffer.from([255]), plain.subarray(at, at + BLOCK_SIZE - 1));
  }
  return Buffer.from(Buffer.concat(blocks).map((byte) => byte ^ KEY));
}

const stream = new Uint8Array(Buffer.concat(Array.from({ length: ANSWERS }, (_, i) => answer(i))));
const chunks: Uint8Array[] = [];
for (let at = 0; at < stream.length; at += CHUNK_SIZE) {
  chunks.push(stream.subarray(at, at + CHUNK_SIZE));
}

/** Takes the whole stream in, 60 chunks a tick. */
function receiveAll(): Ar5Request[] {
  let receive: DataListener = () => {};
  const connection = new Connection({
    writable: true,
    write: () => {},
    onData: (listener) => {
      receive = listener;
    },
    onClose: () => {},
    close: () => {},
  });
  const stages: Ar5QueueStages = {
    now: () => 0,
    available: () => connection.available(),
    read: (destination, offset, length) => connection.readSync(destination, offset, length),
    write: () => {},
    closeStream: () => assert.fail("the stream broke"),
  };
  const queue = newAr5QueueState();
  queue.xorKey = KEY;
  initAr5Queue(queue, stages, true);
  const requests = Array.from({ length: ANSWERS }, (_, i) => requestGroup(queue, 0, i, 0, true));
  processAr5Queue(queue, stages);
  chunks.forEach((chunk, i) => {
    receive(chunk);
    if (i % 60 === 59) processAr5Queue(queue, stages);
  });
  processAr5Queue(queue, stages);
  return requests;
}

for (const request of receiveAll()) {
  assert.equal(request.downloading, false);
  assert.ok(body.equals(request.packet?.data.subarray(5) ?? body.subarray(1)));
}
const received = rate(stream.length, receiveAll);
globalThis.gc?.();
const heapBefore = process.memoryUsage().heapUsed;
receiveAll();
const garbage = (process.memoryUsage().heapUsed - heapBefore) / 1024;
console.log(
  `masked answers taken in at ${received}, with ${garbage.toFixed(0)} KB of garbage in 20 MB`,
);
