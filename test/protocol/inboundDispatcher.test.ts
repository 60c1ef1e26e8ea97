/*
 * Sends raw opcodes and bodies through the dispatcher and checks the outcome it returns and what
 * changed in the world. Each test starts with a fresh World and a context built on it. The
 * dispatch helper looks the context up when it is called, so the region tests can swap in one that
 * records map loads before they send anything.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { Npc } from "../../src/entities/Npc";
import { Player } from "../../src/entities/Player";
import { InboundError } from "../../src/protocol/inboundDispatcher";
import { DEFERRED_PACKETS, LOGOUT_OPCODE } from "../../src/protocol/inboundRegistry";
import { INTERFACE_PACKETS } from "../../src/ui/packets/interfacePackets";
import type { InboundContext } from "../../src/world/packets/inboundContext";
import { type RegionLoad, RegionUpdateError } from "../../src/world/packets/regionUpdate";
import { WORLD_PACKETS } from "../../src/world/packets/worldPackets";
import { World } from "../../src/world/World";
import { inboundContext, receiveWorldPacket } from "../world/packets/inboundWorld";

let world: World;
let context: InboundContext;

beforeEach(() => {
  world = new World();
  context = inboundContext(world);
});

const dispatch = (opcode: number, ...bytes: number[]) =>
  receiveWorldPacket(context, opcode, Uint8Array.from(bytes));

describe("packets that nothing acts on", () => {
  // 36 deferred packets and the logout make 37, and the 102 handled ones bring it to 139. The set
  // would come out smaller if an opcode stood in two tables.
  it("are 37 of the 139 that the client knows", () => {
    const deferred = Object.keys(DEFERRED_PACKETS);
    const handled = [WORLD_PACKETS, INTERFACE_PACKETS].flatMap((table) => Object.keys(table));
    expect([deferred.length, handled.length]).toEqual([36, 102]);
    expect(new Set([...deferred, ...handled, String(LOGOUT_OPCODE)]).size).toBe(139);
  });

  it.each([
    [216, { kind: "unknown" }],
    [15, { kind: "unknown" }],
    [109, { kind: "logout" }],
    [231, { kind: "deferred", owner: "M9", what: "play a song or a sound effect" }],
    [123, { kind: "deferred", owner: "M7", what: "console message" }],
    [6, { kind: "deferred", owner: "M6", what: "ground decorations on, then reload the region" }],
  ])("tells what became of %i", (opcode, outcome) => {
    expect(dispatch(opcode, 1, 2, 3)).toEqual({ opcode, ...outcome });
  });
});

// Two of the bodies are coded. For 85, 256 - 208 = 48 is x and 256 - 216 = 40 is y; for 249, the
// index is 133 - 128 + 1 * 256 = 261.
it.each([
  [3, [7], {}],
  [86, [2], { plane: 2 }],
  [86, [4], { plane: 1 }],
  [78, [50, 60], { destination: { x: 50, y: 60 } }],
  [85, [216, 208], { zoneX: 48, zoneY: 40 }],
  [249, [128, 133, 1], { localPlayerIndex: 261 }],
])("packet %i with the bytes %j gives %j", (opcode, bytes, changes) => {
  // Starts at 1, so that a plane of 4 is seen to be ignored while 2 is taken.
  world.plane = 1;
  expect(dispatch(opcode, ...bytes)).toEqual({ kind: "handled", opcode });
  expect(world).toMatchObject({ plane: 1, zoneX: 0, zoneY: 0, ...changes });
});

// The length is compared after the handler has read: 86 reads one byte of two, and 78 asks for two
// where there is one.
it("refuses a body of the wrong length", () => {
  expect(() => dispatch(86, 2, 0)).toThrow(new InboundError("opcode 86 consumed 1 of 2 bytes"));
  expect(() => dispatch(78, 9)).toThrow(new InboundError("opcode 78 consumed 2 of 1 bytes"));
});

it("puts the local player into the table and stops every animation", () => {
  dispatch(249, 128, 133, 1);
  expect(world.players[2047]).toBe(world.localPlayer);
  const entities = [world.localPlayer, new Player(), new Npc()] as const;
  world.players[5] = entities[1];
  world.npcs[16383] = entities[2];
  for (const entity of entities) entity.primarySeqId = 808;
  dispatch(1);
  expect(entities.map((entity) => entity.primarySeqId)).toEqual([-1, -1, -1]);
});

it("turns an NPC to a point, if there is one", () => {
  const npc = new Npc();
  world.npcs[300] = npc;
  // The point comes first, high bytes in front: 25 * 256 + 1 = 6401, and 255, 254 is -2 as a
  // signed short. The index has its low byte first: 44 + 1 * 256 = 300.
  dispatch(88, 25, 1, 255, 254, 44, 1);
  expect([npc.faceX, npc.faceY]).toEqual([6401, -2]);
  // Index 64 * 256 = 16384 has no NPC, and the packet still counts as handled.
  expect(dispatch(88, 25, 1, 25, 1, 0, 64).kind).toBe("handled");
});

describe("another region", () => {
  let loads: RegionLoad[];
  // Centre (60, 50), so that scene tile (0, 0) is world tile (432, 352).
  const packet = [0, 188, 0, 50, 6];

  beforeEach(() => {
    loads = [];
    context = { ...context, onRegionLoad: (load) => loads.push(load) };
    // Sent before each test of this group, so loads already holds one entry when the test begins.
    dispatch(73, ...packet);
  });

  it("moves the scene and has its map loaded", () => {
    expect(world).toMatchObject({ regionX: 60, regionY: 50, baseX: 432, baseY: 352 });
    expect(world.npcViewBits).toBe(6);
    expect(loads).toMatchObject([{ opcode: 73, baseX: 432, squares: [] }]);
  });

  it("changes nothing when the packet is damaged", () => {
    // Read like the packet above, this header would give region x 256 and view bits 9; the old 60
    // and 6 have to survive it.
    expect(() => dispatch(73, 1, 128, 0, 50, 9, 1, 2)).toThrow(RegionUpdateError);
    expect(world).toMatchObject({ regionX: 60, baseX: 432, npcViewBits: 6 });
    expect(loads).toHaveLength(1);
  });
});
