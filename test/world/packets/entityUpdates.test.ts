/*
 * Sends player and NPC updates, built by the sample server's encoders, through the client's packet
 * dispatch and checks what becomes of the world. Server and client each keep a list of who is in
 * sight, and `known` refers to it by position, so both must stay in step from one packet to the
 * next. The world and the context are rebuilt before each test; `players` and `npcs` read the
 * context when called, so a test may swap in its own callbacks first. The last group skips packets
 * and calls `applyAnimation` directly.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { encodeAppearance } from "../../../sample/encode/appearance";
import { type NewNpc, type NpcNews, npcUpdate } from "../../../sample/server/packets/npcs";
import { NONE } from "../../../sample/server/packets/packet";
import { type NewPlayer, playerUpdate } from "../../../sample/server/packets/players";
import { NpcDefinition } from "../../../src/definitions/npc";
import { SequenceDefinition } from "../../../src/definitions/sequence";
import { Player } from "../../../src/entities/Player";
import { applyAnimation } from "../../../src/world/packets/entityUpdate";
import type { InboundContext } from "../../../src/world/packets/inboundContext";
import { NpcUpdateError } from "../../../src/world/packets/npcUpdate";
import { PlayerUpdateError } from "../../../src/world/packets/playerUpdate";
import { World } from "../../../src/world/World";
import { inboundContext, receiveWorldPacket } from "./inboundWorld";

const DAMAGED_KIND = 666;

/** What the definition of each kind gives to an NPC. */
const npcOfKind = (id: number) => ({ id, name: `NPC ${id}`, combatLevel: id % 100 });

let world: World;
let context: InboundContext;

beforeEach(() => {
  world = new World();
  context = {
    ...inboundContext(world),
    // One kind fails to load, to show what an error in the middle of an update does to the rest of
    // it.
    npcDefinition: (id) => {
      if (id === DAMAGED_KIND) throw new Error("npc 666: damaged");
      return Object.assign(new NpcDefinition(), npcOfKind(id));
    },
  };
});

const players = (update: Parameters<typeof playerUpdate>[0]) => {
  const { opcode, body } = playerUpdate(update);
  return receiveWorldPacket(context, opcode, body);
};
const npcs = (...update: Parameters<typeof npcUpdate>) => {
  const { opcode, body } = npcUpdate(...update);
  return receiveWorldPacket(context, opcode, body);
};

const here = { x: 0, y: 0 };
const newPlayer = (index: number): NewPlayer => ({ index, away: here });
const newNpc = (index: number, kind = 1, news?: NpcNews): NewNpc => ({
  index,
  kind,
  away: here,
  ...(news && { news }),
});

describe("a damaged update", () => {
  const animation = { id: 808 };

  beforeEach(() => {
    // Indices 4 and 9 form the lists that the cases below refer to: the first entry of `known` is
    // 4, the second 9.
    players({ added: [4, 9].map(newPlayer) });
    npcs({ added: [newNpc(4), newNpc(9)] });
  });

  it.each([
    {
      fault: "players that never came",
      // Three entries against a list of two: the count is refused before the local player's step
      // or the list is touched.
      update: () => players({ self: { steps: [1] }, known: [{}, {}, {}] }),
      error: new PlayerUpdateError("existing-player count 3 exceeds the list size 2"),
    },
    {
      fault: "NPCs that never came",
      update: () => npcs({ known: [{}, {}, {}] }),
      error: new NpcUpdateError("NPC count 3 exceeds the list size 2"),
    },
    {
      fault: "one byte too many",
      update: () => {
        // The whole update is valid and takes 6 bytes; the seventh is noticed by comparing sizes
        // at the end.
        const { opcode, body } = playerUpdate({ known: [{}, { news: { turnsTo: "nobody" } }] });
        receiveWorldPacket(context, opcode, Uint8Array.of(...body, 0));
      },
      error: new PlayerUpdateError("size mismatch: consumed 6 of 7 bytes"),
    },
    {
      fault: "a text without its end",
      update: () => {
        const { opcode, body } = playerUpdate({ known: [{}, { news: { exclaims: "Halt!" } }] });
        // The last byte closes the text, so without it the reader runs to the end of the packet.
        receiveWorldPacket(context, opcode, body.slice(0, -1));
      },
      error: new RangeError("unterminated string from offset 4"),
    },
    {
      fault: "a distance without a width",
      update: () => {
        // The width must be valid again for the update that follows the failure, and `update`
        // throws here, so it is restored in `finally`.
        world.npcViewBits = 17;
        try {
          npcs({ known: [{}, {}] });
        } finally {
          world.npcViewBits = 5;
        }
      },
      error: new NpcUpdateError("npcViewBits 17 is outside the usable range"),
    },
    {
      fault: "a new NPC whose definition is damaged",
      update: () => {
        // NPC 21 comes after the damaged one. It can be in the list afterwards only if reading
        // goes on past the error, which is thrown once the packet has been taken in.
        const damaged = newNpc(20, DAMAGED_KIND, { name: "Bob" });
        npcs({ known: [{}, {}], added: [damaged, newNpc(21, 1, { animation })] });
      },
      error: new Error("npc 666: damaged"),
      npcsNow: [4, 9, 20, 21],
    },
  ])("$fault: fails by name and leaves the next ones in step", ({ update, error, npcsNow }) => {
    expect(update).toThrow(error);
    const inSight = npcsNow ?? [4, 9];
    expect(world.npcIndices).toEqual(inSight);
    // The real check: an ordinary update sent after the failure must still reach the right
    // entities. If the lists had shifted, the step for player 9 or the animations would land on
    // someone else or fail.
    players({ known: [{}, { steps: [4] }] });
    npcs({ known: inSight.map(() => ({ steps: [4], news: { animation } })) });
    expect(world.players[9]).toMatchObject({ pathLength: 1 });
    for (const index of inSight) expect(world.npcs[index]?.primarySeqId).toBe(808);
  });

  it("names the one who should be there", () => {
    // The index stays in the list while its entity is missing, so the count is valid and the error
    // has to name the index instead.
    world.players[9] = null;
    expect(() => players({ known: [{}, {}] })).toThrow("update for absent player 9");
    world.npcs[4] = null;
    expect(() => npcs({ known: [{}, {}] })).toThrow("update for absent NPC 4");
  });
});

it("takes one who left and comes back in the same update for somebody new", () => {
  players({ added: [newPlayer(7)] });
  npcs({ added: [newNpc(7)] });
  // Kept to compare identity: reusing the old object would carry its path and animation over to
  // the newcomer.
  const before = [world.players[7], world.npcs[7]];
  players({ known: ["left"], added: [newPlayer(7)] });
  npcs({ known: ["left"], added: [newNpc(7)] });
  expect(world.playerIndices).toEqual([7]);
  expect(world.players[7]).not.toBe(before[0]);
  expect(world.npcs[7]).not.toBe(before[1]);
});

it("shows a forced chat in the chat box when it begins with a tilde, and typed markup as text", () => {
  const heard: unknown[] = [];
  context = { ...context, onPublicChat: (_, ...line) => heard.push(line) };
  // The tilde is cut off and its only effect is the line in the chat box; the text over the head
  // is shown either way.
  players({ self: { news: { exclaims: "~Halt!" } } });
  expect(world.localPlayer.chatText).toBe("Halt!");
  const says = { text: "<img=2>Hello", rights: 1, ironman: 4 };
  players({ self: { news: { exclaims: "Halt!", says } } });
  // The second "Halt!" has no tilde and so isn't heard. Forced lines pass true with rights and
  // ironman 0. In typed text the opening bracket becomes `<lt>`, so it can't act as an image tag.
  expect(heard).toEqual([
    ["Halt!", true, 0, 0],
    ["<lt>img=2>Hello", false, 1, 4],
  ]);
});

const appearance = encodeAppearance({ name: "ann", combatLevel: 99, kits: new Map([[4, 20]]) });

it("knows the name of a player who speaks as he comes into sight", () => {
  const heard: unknown[] = [];
  context = { ...context, onPublicChat: ({ name }, text) => heard.push([name, text]) };
  const news = { exclaims: "~Halt!", says: { text: "Hello" }, appearance };
  players({ added: [{ ...newPlayer(7), news }] });
  // Both lines carry the name "Ann", so the appearance has to be applied before any chat of the
  // same update is passed on. The name was sent in small letters and is capitalised on arrival.
  expect(heard).toEqual([
    ["Ann", "Halt!"],
    ["Ann", "Hello"],
  ]);
});

it("forgets the model of a player's former looks", () => {
  const evicted: bigint[] = [];
  context = { ...context, evictPlayerModel: (uid) => evicted.push(uid) };
  world.localPlayer.modelUid = 5n;
  players({ self: { news: { appearance } } });
  players({ self: { news: { appearance } } });
  // The first update replaces the looks with uid 5 and has that model evicted. The second brings
  // the same looks again, so the model is still good and nothing more is evicted.
  expect(evicted).toEqual([5n]);
});

describe("NPCs", () => {
  it("stand as far away as the region's view allows", () => {
    // Both sides must use the same width. Eight signed bits reach from -128 to 127, the two
    // distances sent here; with another width the bits after them would be misread.
    world.npcViewBits = 8;
    npcs({ added: [{ index: 3, kind: 1, away: { x: -128, y: 127 } }] }, 8);
    expect([world.npcs[3]?.pathX[0], world.npcs[3]?.pathY[0]]).toEqual([-128, 127]);
  });

  it("get their own level and name back", () => {
    npcs({ added: [newNpc(3, 77, { combatLevel: 1234, name: "Old Bob" })] });
    expect(world.npcs[3]).toMatchObject({ combatLevel: 1234, name: "Old Bob" });
    // `NONE` and the empty name withdraw the overrides, and the values of the definition for kind
    // 77 show again.
    npcs({ known: [{ news: { combatLevel: NONE, name: "" } }] });
    expect(world.npcs[3]).toMatchObject(npcOfKind(77));
  });

  it("change clothes, when they are pets, instead of saying so", () => {
    // For this kind a text that starts with "U:" is a list of animations and not speech: the first
    // number becomes the stand, the third the run, and `chatText` stays null.
    npcs({ added: [newNpc(3, 9005, { says: "U:808##819##824" })] });
    expect(world.npcs[3]).toMatchObject({ chatText: null, seqStand: 808, seqRun: 824 });
  });

  it("look like a player when they become the pet that copies one", () => {
    const equipment = Array.from({ length: 12 }, (_, slot) => 512 + slot);
    const copies = {
      gender: 1,
      equipment,
      colours: [24, 29, 28, 6, 7],
      isOwn: true,
      stands: 808,
      walks: 819,
      runs: 824,
    };
    const bar = {
      back: 0xff0000,
      progress: 0x00ff00,
      border: 0,
      width: 60,
      height: 8,
      filled: 45,
      shown: true,
    };
    npcs({ added: [newNpc(3, 1, { becomes: 7875, prayer: NONE, copies })] });
    // With `copies` null the looks and animations from the first update stay, as the checks after
    // this packet show.
    npcs({ known: [{ news: { prayer: NONE, copies: null, bars: [bar] } }] });
    expect(world.npcs[3]).toMatchObject({ seqWalk: 819, overheadPrayer: -1 });
    expect(world.npcs[3]?.overheadProgressBars).toHaveLength(1);
    expect(world.npcs[3]?.miniMe).toEqual({
      gender: 1,
      equipment: Int32Array.from(equipment),
      colours: Int32Array.of(24, 0, 28, 0, 7),
      standAnimation: 808,
      walkAnimation: 819,
      runAnimation: 824,
      localOwner: true,
    });
  });
});

describe("a requested animation", () => {
  // The priority decides whether a different animation may take over; the replay mode decides what
  // happens when the same one is requested again.
  const sequences: Record<number, Partial<SequenceDefinition>> = {
    1: { forcedPriority: 5, replayMode: 1 },
    2: { forcedPriority: 5, replayMode: 2 },
    3: { forcedPriority: 6, replayMode: 0 },
  };
  const sequence = (id: number) => Object.assign(new SequenceDefinition(), sequences[id]);

  it.each([
    ["starts over", 1, 1, [1, 0, 9, 0]],
    ["begins its loops anew", 2, 2, [2, 4, 1, 0]],
    ["goes on as it was", 3, 3, [3, 4, 1, 2]],
    ["replaces one of the same priority", 1, 2, [2, 0, 9, 0]],
    ["gives way to one of higher priority", 3, 1, [3, 4, 1, 2]],
    ["stops any", 3, -1, [-1, 0, 9, 0]],
  ])("%s", (_, current, requested, expected) => {
    const player = new Player();
    // None of these counters is 0, so a reset can be told from a value left alone.
    Object.assign(player, { primarySeqId: current, primarySeqFrame: 4 });
    Object.assign(player, { primarySeqDelay: 1, animationLoops: 2 });
    // The 9 is the delay of the request. A start or a stop sets frame 0, delay 9 and loops 0;
    // replay mode 2 clears the loops alone, and mode 0 touches nothing. An equal priority is
    // enough to replace, 5 against 5, but 5 doesn't displace 6. Id -1 ignores priorities.
    applyAnimation(player, requested, 9, sequence);
    const { primarySeqId, primarySeqFrame, primarySeqDelay, animationLoops } = player;
    expect([primarySeqId, primarySeqFrame, primarySeqDelay, animationLoops]).toEqual(expected);
  });
});
