/*
 * Feeds encoded player and NPC updates to the inbound dispatcher and compares the resulting world
 * with what the encoder says must show. A long random session keeps a server-side crowd beside the
 * client's lists; further tests cover damaged packets and special cases of chat, looks and pets.
 * World and context are made anew for each test, and players() and npcs() read them at the time of
 * the call, so a test may swap the context first. The last tests bypass the dispatcher and call
 * the animation rule and the player decoder directly.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { DIRECTIONS } from "../../sample/server/packets/people";
import { NpcDefinition } from "../../src/definitions/npc";
import { SequenceDefinition } from "../../src/definitions/sequence";
import type { Npc } from "../../src/entities/Npc";
import { Player } from "../../src/entities/Player";
import { ByteBuf } from "../../src/io/ByteBuf";
import { decodeCp1252 } from "../../src/io/cp1252";
import { applyAnimation } from "../../src/protocol/entityUpdate";
import type { InboundContext } from "../../src/protocol/inboundContext";
import { dispatchInbound } from "../../src/protocol/inboundDispatcher";
import { NpcUpdateError } from "../../src/protocol/npcUpdate";
import { decodePlayerUpdate, PlayerUpdateError } from "../../src/protocol/playerUpdate";
import { World } from "../../src/world/World";
import { seededRandom } from "../cache/sampleData";
import {
  type Arrival,
  type Change,
  type Listed,
  NPC_CHANGES,
  npcOfType,
  npcUpdate,
  PLAYER_CHANGES,
  playerUpdate,
} from "./crowdEncoder";
import { inboundContext } from "./inboundWorld";

const PLAYERS = 81;
const NPCS = 65;

let world: World;
let context: InboundContext;

beforeEach(() => {
  world = new World();
  context = {
    ...inboundContext(world),
    // Stands in for the definitions of the cache. DAMAGED_TYPE is declared further down, which
    // works because this runs only after the module has loaded.
    npcDefinition: (id) => {
      if (id === DAMAGED_TYPE) throw new Error("npc 666: damaged");
      return Object.assign(new NpcDefinition(), npcOfType(id));
    },
  };
});

const DAMAGED_TYPE = 666;

const players = (...update: Parameters<typeof playerUpdate>) =>
  dispatchInbound(context, PLAYERS, playerUpdate(...update));
const npcs = (...update: Parameters<typeof npcUpdate>) =>
  dispatchInbound(context, NPCS, npcUpdate(...update));

/** An entity with the fields that change together put side by side. */
function shown(entity: Player | Npc) {
  // Splats still showing are listed by their damage instead of their slot, so a test need not know
  // which slot a hit took. One whose expiry is not after the present tick is left out.
  const splats = [...entity.hitExpiry].flatMap((expiry, slot) => {
    const [damage, type, icon, soak] = [
      ...[entity.hitDamage, entity.hitType, entity.hitIcon, entity.hitSoak],
    ].map((field) => field[slot]);
    return expiry > world.tick ? [[`splat of ${damage}`, [damage, type, icon, soak, expiry]]] : [];
  });
  const { forcedStartX, forcedStartY, forcedEndX, forcedEndY } = entity;
  // The entity's own fields come first, and the grouped ones are added under the names that the
  // changes use in shows().
  return {
    ...entity,
    forced: [
      ...[forcedStartX, forcedStartY, forcedEndX, forcedEndY],
      ...[entity.forcedStartTick, entity.forcedEndTick, entity.forcedDirection],
    ],
    graphic: [
      ...[entity.graphicId, entity.graphicHeight, entity.graphicCycle, entity.graphicFrame],
      entity.varnGraphic,
    ],
    chat: [entity.chatText, entity.chatColour, entity.chatEffect, entity.chatTicks],
    ...Object.fromEntries(splats),
  };
}

/**
 * Later changes overwrite fields of earlier ones, as on the client. Has to be called at the tick
 * of the update, since the ends are counted from it.
 */
const outcome = (changes: readonly Change[]): object =>
  Object.assign({}, ...changes.map(({ shows }) => shows(world.tick)));

describe.each([
  { who: "players", kinds: PLAYER_CHANGES, maxIndex: 2047 },
  { who: "NPCs", kinds: NPC_CHANGES, maxIndex: 16383 },
])("a session of coming, moving and leaving $who", ({ who, kinds, maxIndex }) => {
  // A fixed seed makes each run the same session.
  const random = seededRandom(7);
  const allKinds: readonly Change[] = Object.values(kinds);

  /** Usually none, sometimes a few, and all of them now and then. */
  function someChanges(): Change[] {
    // Half of the shares are 0. At 100 each kind is taken, and filter keeps the kinds in the order
    // in which they must be written.
    const share = [0, 0, 0, 20, 50, 100][random(6)];
    return allKinds.filter(() => random(100) < share);
  }
  const someSteps = () => Array.from({ length: random(3) }, () => random(8));

  it("leaves the client's world as the server's", () => {
    const entities = who === "players" ? world.players : world.npcs;
    const indices = who === "players" ? world.playerIndices : world.npcIndices;
    // The server's own record, in the same order as the client's list, because entries are matched
    // by place alone.
    let crowd: { index: number; x: number; y: number }[] = [];
    const local = { x: 50, y: 50 };
    players({ placed: { ...local, plane: 1 } });
    expect(world.plane).toBe(1);

    for (let round = 0; round < 150; round++) {
      // More than the 70 ticks of a splat, so hits of the round before no longer show.
      world.tick += 100;
      // The NPC packet does not carry the local player's steps, so he stands still in that
      // session.
      const localSteps = who === "players" ? someSteps() : [];
      // Moved before the arrivals are made, since their distances count from his new tile.
      for (const step of localSteps) move(local, step);

      const listed: Listed[] = crowd.map(() => {
        const leaves = random(12) === 0;
        return leaves ? { leaves } : { steps: someSteps(), changes: someChanges() };
      });
      // Those at the end may go without a word.
      listed.length -= Math.min(listed.length, random(8) === 0 ? 3 : 0);
      const expected = new Map<number, object>();
      crowd = crowd.filter((entity, at) => {
        // An entry cut off at the end counts as leaving.
        const { leaves, steps = [], changes = [] } = listed[at] ?? { leaves: true };
        for (const step of steps) move(entity, step);
        // Also set for those who leave, which does no harm: only members of the crowd are looked
        // up, and an arrival of the same index overwrites it.
        expected.set(entity.index, outcome(changes));
        return !leaves;
      });

      const arrivals: Arrival[] = [];
      // Keeps the crowd well below the 255 that the 8-bit count can hold.
      while (crowd.length < 200 && random(4) > 0) {
        // Stays below maxIndex, which is the end mark.
        const index = random(maxIndex);
        // The leavers are already out of the crowd, so one of them may come back within the same
        // update.
        if (crowd.some((entity) => entity.index === index)) continue;
        // From -16 to 15, the full range of 5 bits.
        const arrival = { index, x: random(32) - 16, y: random(32) - 16, changes: someChanges() };
        const type = random(4000);
        arrivals.push({ ...arrival, type });
        crowd.push({ index, x: local.x + arrival.x, y: local.y + arrival.y });
        const shape = who === "players" ? {} : npcOfType(type);
        // For NPCs the definition comes first and the changes lie on top of it, as when one
        // arrives with a new name.
        expected.set(index, { ...shape, ...outcome(arrival.changes) });
      }

      if (who === "players") players({ steps: localSteps }, listed, arrivals);
      else npcs(listed, arrivals);
      // The order counts too: a list of the right members in another order would put the next
      // round's steps on the wrong ones.
      expect(indices).toEqual(crowd.map(({ index }) => index));
      // Leavers must be gone from the table as well as from the list.
      expect(entities.filter((entity) => entity !== null)).toHaveLength(crowd.length);
      for (const { index, x, y } of crowd) {
        const entity = entities[index] as Player | Npc;
        expect([entity.pathX[0], entity.pathY[0], entity.lastSeen]).toEqual([x, y, world.tick]);
        expect(shown(entity)).toMatchObject(expected.get(index) ?? {});
      }
    }
    // Guards against a session that passes because hardly anybody was there.
    expect(crowd.length).toBeGreaterThan(20);
  });
});

/**
 * Changes the tile in place, so crowd and local player keep their running position.
 */
function move(tile: { x: number; y: number }, direction: number): void {
  tile.x += DIRECTIONS[direction].x;
  tile.y += DIRECTIONS[direction].y;
}

describe("a damaged update", () => {
  // Two of each kind, in the order 4 and 9, are in sight before each fault.
  const arrivals = [4, 9].map((index) => ({ index, x: 1, y: 2 }));
  const { animation, name } = NPC_CHANGES;

  beforeEach(() => {
    players({}, [], arrivals);
    npcs([], arrivals);
  });

  it.each([
    {
      fault: "players that never came",
      // The client knows two, so a count of three must be refused before anything is read for the
      // third.
      update: () => players({ steps: [1] }, [{}, {}, {}]),
      error: new PlayerUpdateError("existing-player count 3 exceeds the list size 2"),
    },
    {
      fault: "NPCs that never came",
      update: () => npcs([{}, {}, {}]),
      error: new NpcUpdateError("NPC count 3 exceeds the list size 2"),
    },
    {
      fault: "one byte too many",
      // The sound packet has 1 + 8 + 2 + 11 = 22 bits, so 3 bytes; the added 0 is the fourth.
      update: () =>
        dispatchInbound(context, PLAYERS, Uint8Array.of(...playerUpdate({}, [{}, {}]), 0)),
      error: new PlayerUpdateError("size mismatch: consumed 3 of 4 bytes"),
    },
    {
      fault: "a text without its end",
      update: () => {
        // The bits take 3 bytes and the mask one, so the text begins at offset 4. The slice takes
        // away its last byte, the end of the text.
        const whole = playerUpdate({}, [{}, { changes: [PLAYER_CHANGES.forcedChat] }]);
        dispatchInbound(context, PLAYERS, whole.slice(0, -1));
      },
      error: new RangeError("unterminated string from offset 4"),
    },
    {
      fault: "a distance without a width",
      update: () => {
        // Changed for the client alone; the packet is still written with 5 bits.
        world.npcViewBits = 17;
        try {
          npcs([{}, {}]);
        } finally {
          // Put back even though the update throws, or the following NPC updates would be read
          // with a width of 17.
          world.npcViewBits = 5;
        }
      },
      error: new NpcUpdateError("npcViewBits 17 is outside the usable range"),
    },
    {
      fault: "a new NPC whose definition is damaged",
      update: () => {
        // The definition of the first newcomer throws, yet both he and the one behind him have to
        // end up in the list.
        const damaged = { index: 20, x: 0, y: 0, type: DAMAGED_TYPE, changes: [name] };
        npcs([{}, {}], [damaged, { index: 21, x: 0, y: 0, changes: [animation] }]);
      },
      error: new Error("npc 666: damaged"),
      npcsNow: [4, 9, 20, 21],
    },
  ])("$fault: fails by name and leaves the next ones in step", ({ update, error, npcsNow }) => {
    expect(update).toThrow(error);
    const inSight = npcsNow ?? [4, 9];
    expect(world.npcIndices).toEqual(inSight);
    // Sound updates sent after the fault: they fit only if the lists have the expected length and
    // order.
    players({}, [{}, { steps: [4] }]);
    npcs(inSight.map(() => ({ steps: [4], changes: [animation] })));
    expect(world.players[9]).toMatchObject({ pathLength: 1 });
    for (const index of inSight) expect(world.npcs[index]?.primarySeqId).toBe(808);
  });

  it("names the player who should be there", () => {
    // The index stays in the list while the entity is gone, which the decoder has to report by
    // that index.
    world.players[9] = null;
    expect(() => players({}, [{}, {}])).toThrow("update for absent player 9");
    world.npcs[4] = null;
    expect(() => npcs([{}, {}])).toThrow("update for absent NPC 4");
  });
});

it("takes one who left and comes back in the same update for somebody new", () => {
  const back = [{ index: 7, x: 0, y: 0 }];
  players({}, [], back);
  npcs([], back);
  // Kept to compare by identity: an equal index is not enough, the object has to be a new one
  // without the old state.
  const before = [world.players[7], world.npcs[7]];
  players({}, [{ leaves: true }], back);
  npcs([{ leaves: true }], back);
  expect(world.playerIndices).toEqual([7]);
  expect(world.players[7]).not.toBe(before[0]);
  expect(world.npcs[7]).not.toBe(before[1]);
});

it("shows a forced chat in the chat box when it begins with a tilde", () => {
  const heard: unknown[] = [];
  // Leaves out the first argument and keeps the rest of the line.
  context = { ...context, onPublicChat: (_, ...line) => heard.push(line) };
  const { forcedChat, publicChat } = PLAYER_CHANGES;
  players({ changes: [{ ...forcedChat, write: (body) => body.text("~Halt!") }] });
  expect(world.localPlayer.chatText).toBe("Halt!");
  // Without the tilde the forced chat stays out of the chat box, so only the public one is added.
  players({ changes: [forcedChat, publicChat] });
  expect(heard).toEqual([
    ["Halt!", true, 0, 0],
    ["Hello", false, 1, 4],
  ]);
});

it("forgets the model of a player's former looks", () => {
  const evicted: bigint[] = [];
  context = { ...context, evictPlayerModel: (uid) => evicted.push(uid) };
  world.localPlayer.modelUid = 5n;
  players({ changes: [PLAYER_CHANGES.appearance] });
  // Nothing more is evicted the second time, as the uid 5 was given up with the first change.
  players({ changes: [PLAYER_CHANGES.appearance] });
  expect(evicted).toEqual([5n]);
});

describe("NPCs", () => {
  const arrive = (type: number, ...changes: Change[]) =>
    npcs([], [{ index: 3, x: 0, y: 0, type, changes }]);
  // Keeps the bit of a kind but sends another text; its shows() no longer fits and is not used.
  const text = (kind: Change, value: string): Change => ({
    ...kind,
    write: (body) => body.text(value),
  });

  it("stand as far away as the region's view allows", () => {
    world.npcViewBits = 8;
    // The ends of the 8-bit range. The encoder gets the same width that the world was given above.
    npcs([], [{ index: 3, x: -128, y: 127 }], 8);
    expect([world.npcs[3]?.pathX[0], world.npcs[3]?.pathY[0]]).toEqual([-128, 127]);
  });

  it("get their own level and name back", () => {
    arrive(77, NPC_CHANGES.combatLevel, NPC_CHANGES.name);
    // A level of 65535 takes back the 1234 sent before, leaving the 77 of type 77.
    const ownLevel = { ...NPC_CHANGES.combatLevel, write: (body) => body.short(65535) } as Change;
    npcs([{ changes: [ownLevel, text(NPC_CHANGES.name, "")] }]);
    expect(world.npcs[3]).toMatchObject(npcOfType(77));
  });

  it("change clothes, when they are pets, instead of saying so", () => {
    // For this type the text is no speech: its numbers become animations, and chatText stays
    // empty.
    arrive(9005, text(NPC_CHANGES.chat, "U:808##819##824"));
    expect(world.npcs[3]).toMatchObject({ chatText: null, seqStand: 808, seqRun: 824 });
  });

  it("look like a player when they become the pet that copies one", () => {
    // The transform is read before the overhead prayer, so the client already knows the new type
    // when it comes to the looks behind the prayer.
    const becomes: Change = { ...NPC_CHANGES.transform, write: (body) => body.shortLEAdd(7875) };
    const looks: Change = {
      ...NPC_CHANGES.overheadPrayer,
      write: (body) => {
        // The prayer, a 1 saying that looks follow, and the gender.
        body.byte(0).byte(1).byte(1);
        for (let slot = 0; slot < 12; slot++) body.int(512 + slot);
        // Five colours, then the animations for standing, walking and running, then whether the
        // local player is the owner. The colours 29 and 6 come out as 0 below.
        return body.bytes([24, 29, 28, 6, 7]).int(808).int(819).int(824).byte(1);
      },
    };
    // A 0 in the second byte says that no looks follow; the former ones must stay. The progress
    // bar sent behind it can be read only if exactly these two bytes were consumed.
    const absent: Change = { ...looks, write: (body) => body.byte(0).byte(0) };
    arrive(1, becomes, looks);
    npcs([{ changes: [absent, NPC_CHANGES.progressBars] }]);
    expect(world.npcs[3]).toMatchObject({ seqWalk: 819, overheadPrayer: -1 });
    expect(world.npcs[3]?.overheadProgressBars).toHaveLength(1);
    expect(world.npcs[3]?.miniMe).toEqual({
      gender: 1,
      equipment: Int32Array.from({ length: 12 }, (_, slot) => 512 + slot),
      colours: Int32Array.of(24, 0, 28, 0, 7),
      standAnimation: 808,
      walkAnimation: 819,
      runAnimation: 824,
      localOwner: true,
    });
  });
});

describe("a requested animation", () => {
  const sequences: Record<number, Partial<SequenceDefinition>> = {
    1: { forcedPriority: 5, replayMode: 1 },
    2: { forcedPriority: 5, replayMode: 2 },
    3: { forcedPriority: 6, replayMode: 0 },
  };
  // An id without an entry, such as -1, gives a plain definition, because Object.assign passes
  // over undefined.
  const sequence = (id: number) => Object.assign(new SequenceDefinition(), sequences[id]);

  // Each result lists animation, frame, delay and loops. If the same animation is requested,
  // replayMode decides: 1 resets all three, 2 just the loops, 0 nothing. For another one the
  // priority decides: 5 replaces 5 but not 6, while -1 stops even a 6.
  it.each([
    ["starts over", 1, 1, [1, 0, 9, 0]],
    ["begins its loops anew", 2, 2, [2, 4, 1, 0]],
    ["goes on as it was", 3, 3, [3, 4, 1, 2]],
    ["replaces one of the same priority", 1, 2, [2, 0, 9, 0]],
    ["gives way to one of higher priority", 3, 1, [3, 4, 1, 2]],
    ["stops any", 3, -1, [-1, 0, 9, 0]],
  ])("%s", (_, current, requested, expected) => {
    const player = new Player();
    // Frame 4, delay 1 and loops 2 differ from the 0, 9 and 0 of a fresh start, so each field
    // shows whether it was touched.
    Object.assign(player, { primarySeqId: current, primarySeqFrame: 4 });
    Object.assign(player, { primarySeqDelay: 1, animationLoops: 2 });
    applyAnimation(player, requested, 9, sequence);
    const { primarySeqId, primarySeqFrame, primarySeqDelay, animationLoops } = player;
    expect([primarySeqId, primarySeqFrame, primarySeqDelay, animationLoops]).toEqual(expected);
  });
});

it("tells where the texts of a packet lie", () => {
  const texts: string[] = [];
  const report = (payload: Uint8Array) => (field: string, start: number, end: number) => {
    const bytes = payload.subarray(start, end);
    // A name of 8 bytes is a packed number and not text, so its bytes are listed as they are.
    texts.push(`${field}: ${field === "name" && end - start === 8 ? bytes : decodeCp1252(bytes)}`);
  };
  const playerPacket = playerUpdate({ changes: Object.values(PLAYER_CHANGES) });
  // Decodes without a world: empty lists and a new local player are enough, as the packet tells of
  // him alone.
  decodePlayerUpdate(ByteBuf.wrap(playerPacket), playerPacket, {
    ...{ tick: 0, players: [], indices: [], localPlayer: new Player() },
    createPlayer: () => new Player(),
    onStringField: report(playerPacket),
  });
  // 1 * 1369 + 14 * 37 + 14 = 1901, which is 7 * 256 + 109.
  const ann = Uint8Array.of(0, 0, 0, 0, 0, 0, 7, 109); // a 1, n 14, n 14 to the base 37
  expect(texts).toEqual(["forcedChat: Übung!", "chat: Hello", `name: ${ann}`, "title: "]);
});
