// What a game tick costs by itself, in time and in memory: 25 small packets come in and one goes out.
// Beside it, the same packets framed and dispatched without the client around them.
import assert from "node:assert/strict";
import { bench, run, summary } from "mitata";
import { VestrelClient } from "../src/client/VestrelClient";
import { InboundFramer } from "../src/protocol/InboundFramer";
import { bindPackets, dispatchInbound } from "../src/protocol/inboundDispatcher";
import type { InboundContext } from "../src/world/packets/inboundContext";
import { WORLD_PACKETS } from "../src/world/packets/worldPackets";
import { World } from "../src/world/World";

/** Few enough that their garbage is still there to be counted at the end. */
const TICKS = 100;
const PACKETS = 25;
const PLANE_OPCODE = 86;
const WALK_OPCODE = 98;

const cipher = { nextInt: () => 0 };
const unused = () => {
  throw new Error("no packet here looks anything up");
};
const definitions = { npcDefinition: unused, objectDefinition: unused };

/** A tick's packets: the plane changes, and ends as 3. */
const chunk = Uint8Array.from({ length: PACKETS * 2 }, (_, i) =>
  i % 2 === 0 ? PLANE_OPCODE : i === PACKETS * 2 - 1 ? 3 : (i >> 1) & 1,
);

let sentBytes = 0;
const client = new VestrelClient({
  world: new World(),
  definitions,
  content: {
    processInteraction: () =>
      client.out.sendFixed(WALK_OPCODE, (body) =>
        body.writeByte(0).writeShort(3200).writeShort(3200),
      ),
  },
});
client.attachSession({
  send: (bytes) => {
    sentBytes += bytes.length;
  },
  connected: () => true,
  inCipher: cipher,
  outCipher: cipher,
});

function clientTicks(): void {
  for (let tick = 0; tick < TICKS; tick++) {
    client.receive(chunk);
    client.loop.clientTick();
  }
}

const framer = new InboundFramer();
const context: InboundContext = { ...definitions, world: new World() };
const handlers = bindPackets(WORLD_PACKETS, context);

function packetsAlone(): void {
  for (let tick = 0; tick < TICKS; tick++) {
    framer.push(chunk);
    for (let packet = framer.next(); packet !== null; packet = framer.next()) {
      dispatchInbound(handlers, packet.opcode, packet.payload);
    }
  }
}

clientTicks();
packetsAlone();
assert.equal(client.pump.totalCount, TICKS * PACKETS);
assert.equal(client.world.plane, context.world.plane);
assert.equal(client.world.plane, 3);
const focusReport = 2;
assert.equal(sentBytes, TICKS * 6 + focusReport);

summary(() => {
  bench(`${TICKS} ticks: packets alone`, packetsAlone);
  bench(`${TICKS} ticks: the client`, clientTicks);
});
await run();
