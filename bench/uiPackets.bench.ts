// What a login costs the client after the map: the server sends variables by the thousand, texts, whole
// banks and a chat full of messages, 25 packets a tick.
import assert from "node:assert/strict";
import { message } from "../sample/server/packets/chat";
import { componentText, hideComponents } from "../sample/server/packets/components";
import { itemContainer } from "../sample/server/packets/items";
import type { GamePacket } from "../sample/server/packets/packet";
import { setting } from "../sample/server/packets/variables";
import { uiPage } from "../test/ui/packets/uiPage";

const COMPONENTS = 30_000;
const VARPS = 5000;
const TEXTS = 1000;
const CONTAINERS = 100;
const SLOTS = 1000;
const MESSAGES = 2000;
const PACKETS_PER_TICK = 25;
const RUNS = 20;
/** What a full tick may take of the 20 ms that it has. */
const BUDGET_MS = 1;

const times = <T>(count: number, make: (i: number) => T): T[] =>
  Array.from({ length: count }, (_, i) => make(i));

const stacks = times(SLOTS, (item) => ({ item, amount: 1 + item * 7 }));
/** The packets mixed as they come: of each kind one, then the next. */
const packets = [
  times(VARPS, (i) => setting(i, i * 37)),
  times(TEXTS, (i) => componentText(1000 + i, `Prayer: ${i} / 99`)),
  times(CONTAINERS, (i) => itemContainer(i, stacks, i)),
  times(MESSAGES, (i) =>
    message(i % 10 === 0 ? `ProgressBar##${2000 + i}##${i % 100}` : `You catch ${i} shrimps.`),
  ),
]
  .flatMap((kind) => kind.map((packet, i) => ({ packet, at: i / kind.length })))
  .sort((a, b) => a.at - b.at)
  .map(({ packet }) => packet);

function newPage() {
  const page = uiPage();
  for (let id = 0; id < COMPONENTS; id++) {
    page.add(id, { progressBarWidth: 100 }, id < CONTAINERS ? SLOTS : 0);
  }
  page.context.handleActions = () => {};
  return page;
}

/** Everything arrived. */
function check({ ui, context, said }: ReturnType<typeof newPage>): void {
  for (let i = 0; i < VARPS; i++) assert.equal(ui.settings[i], i * 37);
  for (let i = 0; i < TEXTS; i++) {
    assert.equal(context.widget(1000 + i)?.text, `Prayer: ${i} / 99`);
  }
  for (let id = 0; id < CONTAINERS; id++) {
    const { inv, invStackSizes, transparencyItems } = context.widget(id) ?? {};
    assert.deepEqual(
      [inv?.at(-1), invStackSizes?.at(-1), transparencyItems?.at(-1)],
      [SLOTS, 1 + (SLOTS - 1) * 7, id],
    );
  }
  for (let i = 0; i < MESSAGES; i += 10) {
    assert.equal(context.widget(2000 + i)?.progress, i % 100);
  }
  assert.equal(said.length, MESSAGES * 0.9);
}

/** Answers the milliseconds of each tick. */
function play(page: ReturnType<typeof newPage>, sent: readonly GamePacket[]): number[] {
  const ticks: number[] = [];
  for (let at = 0; at < sent.length; at += PACKETS_PER_TICK) {
    const tick = sent.slice(at, at + PACKETS_PER_TICK);
    const start = performance.now();
    page.receive(...tick);
    ticks.push(performance.now() - start);
  }
  return ticks;
}

/** The best time of each tick: on a busy machine the others tell of its other work. */
let best: number[] = [];
for (let run = 0; run < RUNS; run++) {
  const page = newPage();
  const ticks = play(page, packets);
  best = ticks.map((time, tick) => Math.min(time, best[tick] ?? time));
  check(page);
}
const total = best.reduce((sum, time) => sum + time, 0);
const slowest = Math.max(...best);
console.log(`${packets.length} packets: ${Math.round(packets.length / total)} thousand packets/s`);
console.log(`  slowest tick ${slowest.toFixed(3)} ms`);
assert.ok(slowest < BUDGET_MS, `over the budget of ${BUDGET_MS} ms`);

const page = newPage();
play(page, packets.slice(0, packets.length / 2));
const rest = packets.slice(packets.length / 2);
globalThis.gc?.();
const before = process.memoryUsage().heapUsed;
page.receive(...rest);
const allocated = process.memoryUsage().heapUsed - before;
console.log(`  ${Math.round(allocated / rest.length)} bytes allocated per packet`);

const hiding = performance.now();
page.receive(
  ...Array<GamePacket>(PACKETS_PER_TICK).fill(hideComponents(-1 << 31, ~(1 << 31), true)),
);
console.log(`a tick that hides everything 25 times: ${(performance.now() - hiding).toFixed(1)} ms`);
