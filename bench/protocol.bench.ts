// What a crowded place costs the client: every server tick moves 255 players and 255 NPCs, changes
// zones, variables and texts, all of it masked and cut into uneven chunks.
import assert from "node:assert/strict";
import { do_not_optimize, measure } from "mitata";
import { Isaac as ServerIsaac } from "../sample/server/network/Isaac";
import { componentText } from "../sample/server/packets/components";
import { npcUpdate } from "../sample/server/packets/npcs";
import { framed, type GamePacket } from "../sample/server/packets/packet";
import { playerUpdate } from "../sample/server/packets/players";
import { setting } from "../sample/server/packets/variables";
import {
  addItem,
  addLoc,
  areaGraphic,
  removeItem,
  zoneUpdates,
} from "../sample/server/packets/zone";
import { NpcDefinition } from "../src/definitions/npc";
import { Isaac } from "../src/io/Isaac";
import { Scene } from "../src/map/Scene";
import { InboundFramer } from "../src/protocol/InboundFramer";
import { bindPackets, dispatchInbound } from "../src/protocol/inboundDispatcher";
import { OutboundWriter } from "../src/protocol/OutboundWriter";
import { createLocSpawnRequest } from "../src/world/locSpawnRequests";
import type { InboundContext } from "../src/world/packets/inboundContext";
import { WORLD_PACKETS } from "../src/world/packets/worldPackets";
import { updateWorld } from "../src/world/packets/worldUpdate";
import { World } from "../src/world/World";
import { uiPage } from "../test/ui/packets/uiPage";

const CROWD = 255;
const TICKS = 200;
const PACKETS_PER_TICK = 25;
const SEED = [1, 2, 3, 4];
/** What a full tick may take of the 20 ms that it has. */
const BUDGET_MS = 1;

const NORTH = 1;
const SOUTH = 6;
const DAMAGE = 12;
const SPOT_ANIMATION = 369;

// ── The server ──

const crowd = Array.from({ length: CROWD }, (_, index) => index);
/**
 * Index 0 is left out, and the places fill columns of 16. The eleventh arrival, i = 10, has index
 * 11 and stands 0 tiles east and 10 north; the last, i = 254, stands at 15 and 14.
 */
const arrivals = crowd.map((i) => ({ index: i + 1, away: { x: i >> 4, y: i % 16 } }));

/** Everyone steps, and every tenth is hit, moves and looks elsewhere. */
function crowdStep(direction: number) {
  const hit = { damage: DAMAGE, type: 1, icon: 2, soaked: 0, health: 50, fullHealth: 99 };
  const news = { animation: { id: 808 }, looksAt: { x: 6400, y: 6400 }, hit };
  // Where the condition is false, the spread adds nothing, so most entries carry only a step. The
  // numbers 0, 10 and so on to 250 carry news, 26 of the 255.
  return crowd.map((i) => ({ steps: [direction], ...(i % 10 === 0 && { news }) }));
}

/** An item comes and goes, a door turns, and something flashes. */
function zone(n: number): GamePacket {
  const at = { x: 3, y: 5 };
  // Eight zones in a row, 8 tiles apart, so the changes of one never touch those of another.
  return zoneUpdates({ x: 8 * n, y: 40 }, [
    addItem(at, 4151, 1),
    removeItem(at, 4151),
    addLoc({ id: 1530 + n, type: 0 }, 0),
    areaGraphic({ x: 1, y: 1 }, { id: SPOT_ANIMATION, vintage: true }),
  ]);
}

/**
 * Tick 0 brings everyone in and the later ones move them. Of ticks 1 to 199, 100 are odd and go
 * south, while 99 are even and go north, so everyone ends one tile south of where they arrived.
 */
function serverTick(tick: number): GamePacket[] {
  const known = crowdStep(tick % 2 === 0 ? NORTH : SOUTH);
  const packets =
    tick === 0
      ? [
          playerUpdate({ added: arrivals }),
          npcUpdate({ added: arrivals.map((npc) => ({ ...npc, kind: 1 })) }),
        ]
      : [playerUpdate({ known }), npcUpdate({ known })];
  for (let n = 0; n < 8; n++) packets.push(zone(n));
  for (let n = 0; n < 3; n++) packets.push(componentText(4012, `Prayer: ${n} / 99`));
  // The updates, zones and texts make 2 + 8 + 3 = 13 packets, and settings 13 to 24 fill the tick
  // up to 25. Their values run from 3328 to 6144, all too large for one byte.
  while (packets.length < PACKETS_PER_TICK) {
    packets.push(setting(packets.length, packets.length * 256));
  }
  return packets;
}

/**
 * Each packet uses up one number of the cipher, so the client must take the packets in just this
 * order, with a cipher from the same seed.
 */
function masked(packets: readonly GamePacket[], cipher: ServerIsaac): Uint8Array {
  return Buffer.concat(packets.map((packet) => framed(packet, cipher.next())));
}

const cipher = new ServerIsaac(SEED);
/**
 * One cipher runs through all the ticks. A tick can therefore be read only by a framer that has
 * read every tick before it.
 */
const session = Array.from({ length: TICKS }, (_, tick) => masked(serverTick(tick), cipher));

// ── The client ──

const ui = uiPage().handlers;

function newContext(): InboundContext {
  const world = new World();
  world.scene = new Scene(0, 0);
  const definition = new NpcDefinition();
  const clipping = { sizeX: 1, sizeY: 1, clipType: 2, solid: false, disable: false };
  // One definition answers for every NPC and one for every object, so lookups cost next to
  // nothing.
  return { world, npcDefinition: () => definition, objectDefinition: () => clipping };
}

/** Plays the session; answers the milliseconds of each tick. */
function play(context: InboundContext, framer: InboundFramer, from = 0, to = TICKS): number[] {
  const times: number[] = [];
  // Bound before the clock starts. The handlers of the interface come last and would win over a
  // world packet of the same number.
  const handlers = { ...bindPackets(WORLD_PACKETS, context), ...ui };
  for (let tick = from; tick < to; tick++) {
    const stream = session[tick];
    // Chunks of 1, 7, 49, 343, 940 bytes and so on, cutting packets at odd places. The size never
    // becomes 0, which would stall the loop, because 1461 shares no factor with 7. The position
    // moves on by the old size before the new one is worked out, and subarray ends the last chunk
    // at the stream's end.
    for (let at = 0, size = 1; at < stream.length; at += size, size = (size * 7) % 1461) {
      framer.push(stream.subarray(at, at + size));
    }
    // All chunks are in by now, so the time covers taking packets out and handling them, but not
    // pushing them in.
    const start = performance.now();
    let taken = 0;
    for (let next = framer.next(); next !== null; next = framer.next()) {
      // An unknown or failing packet must stop the run, or it would count as a fast one.
      assert.equal(dispatchInbound(handlers, next.opcode, next.payload).kind, "handled");
      taken++;
    }
    times.push(performance.now() - start);
    assert.equal(taken, PACKETS_PER_TICK);
    // Done by hand after the clock has stopped, so that a tick doesn't begin with the effects of
    // those before.
    context.world.effects.clear();
  }
  return times;
}

function newFramer(): InboundFramer {
  const framer = new InboundFramer();
  framer.setCipher(new Isaac(SEED));
  return framer;
}

/** The best time of each tick: on a busy machine the others tell of its other work. */
const times: number[] = new Array(TICKS).fill(Number.POSITIVE_INFINITY);
for (let run = 0; run < 20; run++) {
  // World and framer are both new in each run: the session starts with arrivals, and its cipher
  // starts from the seed.
  const context = newContext();
  play(context, newFramer()).forEach((time, tick) => {
    times[tick] = Math.min(times[tick], time);
  });

  const { world } = context;
  assert.deepEqual([world.playerIndices.length, world.npcIndices.length], [CROWD, CROWD]);
  // Index 11 is the arrival with i = 10, one of those that get news, so its hit and animation can
  // be checked along with its path.
  for (const entity of [world.players[11], world.npcs[11]]) {
    assert.ok(entity);
    // Placed 10 tiles north of the player, then as many steps north as south, and one more south.
    assert.deepEqual([entity.pathX[0], entity.pathY[0]], [0, 9]);
    assert.deepEqual(
      [entity.primarySeqId, entity.hitDamage[0], entity.currentHealth],
      [808, 12, 50],
    );
  }
  // The doors are sent again in each of the 200 ticks, yet one request for each of the 8 zones
  // remains.
  assert.equal(world.requests.length, 8);
}
const total = times.reduce((sum, time) => sum + time, 0);
const slowest = Math.max(...times);
/**
 * The total is in milliseconds: 5000 packets in 10 ms would be 500,000 a second.
 */
const perSecond = (TICKS * PACKETS_PER_TICK * 1000) / total;
const bytes = session.reduce((sum, stream) => sum + stream.length, 0);
console.log(`a tick of ${PACKETS_PER_TICK} packets has ${(bytes / TICKS / 1000).toFixed(1)} KB`);
console.log(`  ${Math.round(perSecond / 1000)} thousand packets/s`);
console.log(
  `  slowest tick ${slowest.toFixed(3)} ms, of ${(total / TICKS).toFixed(3)} ms on average`,
);
// The budget applies to the slowest tick, not to the average; it is still the best of 20 runs for
// that tick.
assert.ok(slowest < BUDGET_MS, `over the budget of ${BUDGET_MS} ms`);

const context = newContext();
const framer = newFramer();
// The first half is played to warm up, so that the allocations measured next are those of a
// running session. The same context and framer must go on, as world and cipher stand at tick 100.
play(context, framer, 0, TICKS / 2);
// The function exists only if the runtime exposes it; otherwise the measurement goes on without a
// collection.
globalThis.gc?.();
const before = process.memoryUsage().heapUsed;
play(context, framer, TICKS / 2, TICKS / 2 + 20);
const allocated = process.memoryUsage().heapUsed - before;
// 20 ticks of 25 packets are 500, so a growth of 1,000,000 bytes gives 2000 for each. A collection
// in between would make the number smaller.
console.log(`  ${Math.round(allocated / 20 / PACKETS_PER_TICK)} bytes allocated per packet`);

// ── What runs every client tick ──

const idle = newContext();
for (let n = 0; n < 1000; n++) {
  // Fills x from 1 to 100 and y from 1 to 10, so no two of the 1000 requests share a place.
  const place = { plane: 0, layer: 0, x: 1 + (n % 100), y: 1 + Math.floor(n / 100) };
  const loc = { id: 1530, type: 0, face: 0, dataType: 0, spawnTime: 0, removeTime: -1 };
  createLocSpawnRequest(idle.world, { ...place, ...loc });
}
// Run once beforehand, so that the work of the first pass over new requests stays out of the time
// below.
updateWorld(idle);
const nanoseconds = async (name: string, work: () => void) => {
  const { avg } = await measure(work);
  console.log(`${name}: ${avg.toFixed(0)} ns`);
};
await nanoseconds("updateWorld with 1000 idle requests", () => updateWorld(idle));

/**
 * What is sent goes to do_not_optimize, so the engine can't drop the writing as unused.
 */
const writer = new OutboundWriter(new Isaac(SEED), (sent) => do_not_optimize(sent));
await nanoseconds("sendFixed with 5 bytes", () =>
  writer.sendFixed(98, (body) => body.writeByte(0).writeShort(3200).writeShort(3200)),
);
