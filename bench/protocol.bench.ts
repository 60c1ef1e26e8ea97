// What a crowded place costs the client: every server tick moves 255 players and 255 NPCs, changes
// zones, variables and texts, all of it masked and cut into uneven chunks.
import assert from "node:assert/strict";
import { do_not_optimize, measure } from "mitata";
import { BitWriter } from "../sample/encode/BitWriter";
import { ByteWriter } from "../sample/encode/ByteWriter";
import { Isaac as ServerIsaac } from "../sample/server/Isaac";
import { NpcDefinition } from "../src/definitions/npc";
import { Isaac } from "../src/io/Isaac";
import { InboundFramer } from "../src/protocol/InboundFramer";
import type { InboundContext } from "../src/protocol/inboundContext";
import { dispatchInbound } from "../src/protocol/inboundDispatcher";
import { OutboundWriter } from "../src/protocol/OutboundWriter";
import { updateWorld } from "../src/protocol/zoneUpdate";
import { createLocSpawnRequest } from "../src/world/locSpawnRequests";
import { Scene } from "../src/world/Scene";
import { World } from "../src/world/World";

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

type Length = "fixed" | "byte" | "short";
type Packet = [opcode: number, length: Length, body: Uint8Array];
const packet = (opcode: number, length: Length, body: ByteWriter): Packet => [
  ...([opcode, length, body.toBytes()] as const),
];

/** Everyone steps, and every tenth is hit, moves and looks elsewhere. */
function crowdStep(bits: BitWriter, direction: number): BitWriter {
  bits.write(8, CROWD);
  for (let i = 0; i < CROWD; i++) {
    bits
      .flag(true)
      .write(2, 1)
      .write(3, direction)
      .flag(i % 10 === 0);
  }
  return bits;
}

function players(direction: number, arriving: boolean): Packet {
  const bits = new BitWriter().flag(false);
  if (arriving) {
    bits.write(8, 0);
    for (let i = 0; i < CROWD; i++) {
      bits
        .write(11, i + 1)
        .flag(false)
        .flag(true)
        .write(5, i % 16)
        .write(5, i >> 4);
    }
  } else crowdStep(bits, direction);
  const body = new ByteWriter().bytes(bits.write(11, 2047).toBytes());
  for (let i = 0; i < CROWD && !arriving; i += 10) {
    body.byte(8 + 2 + 32);
    body.shortLE(808).byteNeg(0).byte(1);
    body.shortLEAdd(6400).shortLE(6400);
    body.shortAdd(DAMAGE).byte(1).byte(2).shortAdd(0).shortAdd(50).shortAdd(99);
  }
  return packet(81, "short", body);
}

function npcs(direction: number, arriving: boolean): Packet {
  const bits = new BitWriter();
  if (arriving) {
    bits.write(8, 0);
    for (let i = 0; i < CROWD; i++) {
      bits
        .write(14, i + 1)
        .write(5, i % 16)
        .write(5, i >> 4)
        .flag(true);
      bits.write(18, 1).flag(false).write(8, 0);
    }
  } else crowdStep(bits, direction);
  const body = new ByteWriter().bytes(bits.write(14, 16383).toBytes());
  for (let i = 0; i < CROWD && !arriving; i += 10) {
    body.short(16 + 8 + 4);
    body.shortLE(808).byte(0);
    body.shortAdd(DAMAGE).byteNeg(1).byte(2).int(50).int(99).byte(0);
    body.shortLE(6400).shortLE(6400);
  }
  return packet(65, "short", body);
}

/** An item comes and goes, a door turns, and something flashes. */
function zone(n: number): Packet {
  const body = new ByteWriter().byte(8 * n).byte(40);
  body.byte(44).int(4151).int(1).byte(0x35);
  body.byte(156).byteAdd(0x35).int(4151);
  body
    .byte(151)
    .byte(0)
    .byteAdd(0)
    .shortLE(1530 + n)
    .byteSub(0);
  body.byte(4).byte(0x11).short(SPOT_ANIMATION).byte(0).short(0).byte(1);
  return packet(60, "short", body);
}

const text = (n: number) =>
  packet(126, "short", new ByteWriter().text(`Prayer: ${n} / 99`).int(4012));
const varp = (n: number) => packet(87, "fixed", new ByteWriter().shortLE(n).int(n * 256));

function serverTick(tick: number): Packet[] {
  const direction = tick % 2 === 0 ? NORTH : SOUTH;
  const packets = [players(direction, tick === 0), npcs(direction, tick === 0)];
  for (let n = 0; n < 8; n++) packets.push(zone(n));
  for (let n = 0; n < 3; n++) packets.push(text(n));
  while (packets.length < PACKETS_PER_TICK) packets.push(varp(packets.length));
  return packets;
}

function masked(packets: readonly Packet[], cipher: ServerIsaac): Uint8Array {
  const out = new ByteWriter();
  for (const [opcode, length, body] of packets) {
    out.byte((opcode + cipher.next()) & 255);
    if (length === "byte") out.byte(body.length);
    else if (length === "short") out.short(body.length);
    out.bytes(body);
  }
  return out.toBytes();
}

const cipher = new ServerIsaac(SEED);
const session = Array.from({ length: TICKS }, (_, tick) => masked(serverTick(tick), cipher));

// ── The client ──

/** Takes every interface packet and does nothing with it. */
const ui = new Proxy({} as NonNullable<InboundContext["ui"]>, { get: () => () => {} });

function newContext(): InboundContext {
  const world = new World();
  world.scene = new Scene(0, 0);
  const definition = new NpcDefinition();
  const clipping = { sizeX: 1, sizeY: 1, clipType: 2, solid: false, disable: false };
  return { world, npcDefinition: () => definition, objectDefinition: () => clipping, ui };
}

/** Plays the session; answers the milliseconds of each tick. */
function play(context: InboundContext, framer: InboundFramer, from = 0, to = TICKS): number[] {
  const times: number[] = [];
  for (let tick = from; tick < to; tick++) {
    const stream = session[tick];
    for (let at = 0, size = 1; at < stream.length; at += size, size = (size * 7) % 1461) {
      framer.push(stream.subarray(at, at + size));
    }
    const start = performance.now();
    let taken = 0;
    for (let next = framer.next(); next !== null; next = framer.next()) {
      assert.equal(dispatchInbound(context, next.opcode, next.payload).kind, "handled");
      taken++;
    }
    times.push(performance.now() - start);
    assert.equal(taken, PACKETS_PER_TICK);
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
  const context = newContext();
  play(context, newFramer()).forEach((time, tick) => {
    times[tick] = Math.min(times[tick], time);
  });

  const { world } = context;
  assert.deepEqual([world.playerIndices.length, world.npcIndices.length], [CROWD, CROWD]);
  for (const entity of [world.players[11], world.npcs[11]]) {
    assert.ok(entity);
    // Placed 10 tiles north of the player, then as many steps north as south, and one more south.
    assert.deepEqual([entity.pathX[0], entity.pathY[0]], [0, 9]);
    assert.deepEqual(
      [entity.primarySeqId, entity.hitDamage[0], entity.currentHealth],
      [808, 12, 50],
    );
  }
  assert.equal(world.requests.length, 8);
}
const total = times.reduce((sum, time) => sum + time, 0);
const slowest = Math.max(...times);
const perSecond = (TICKS * PACKETS_PER_TICK * 1000) / total;
const bytes = session.reduce((sum, stream) => sum + stream.length, 0);
console.log(`a tick of ${PACKETS_PER_TICK} packets has ${(bytes / TICKS / 1000).toFixed(1)} KB`);
console.log(`  ${Math.round(perSecond / 1000)} thousand packets/s`);
console.log(
  `  slowest tick ${slowest.toFixed(3)} ms, of ${(total / TICKS).toFixed(3)} ms on average`,
);
assert.ok(slowest < BUDGET_MS, `over the budget of ${BUDGET_MS} ms`);

const context = newContext();
const framer = newFramer();
play(context, framer, 0, TICKS / 2);
globalThis.gc?.();
const before = process.memoryUsage().heapUsed;
play(context, framer, TICKS / 2, TICKS / 2 + 20);
const allocated = process.memoryUsage().heapUsed - before;
console.log(`  ${Math.round(allocated / 20 / PACKETS_PER_TICK)} bytes allocated per packet`);

// ── What runs every client tick ──

const idle = newContext();
for (let n = 0; n < 1000; n++) {
  const place = { plane: 0, layer: 0, x: 1 + (n % 100), y: 1 + Math.floor(n / 100) };
  const loc = { id: 1530, type: 0, face: 0, dataType: 0, spawnTime: 0, removeTime: -1 };
  createLocSpawnRequest(idle.world, { ...place, ...loc });
}
updateWorld(idle);
const nanoseconds = async (name: string, work: () => void) => {
  const { avg } = await measure(work);
  console.log(`${name}: ${avg.toFixed(0)} ns`);
};
await nanoseconds("updateWorld with 1000 idle requests", () => updateWorld(idle));

const writer = new OutboundWriter(new Isaac(SEED), (sent) => do_not_optimize(sent));
await nanoseconds("sendFixed with 5 bytes", () =>
  writer.sendFixed(98, (body) => body.writeByte(0).writeShort(3200).writeShort(3200)),
);
