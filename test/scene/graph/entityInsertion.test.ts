/*
 * Puts players and NPCs into a fake scene and checks who gets in, in what order and under which
 * keys. The insert helper wires up the context, starts a new frame of tile claims and lets
 * insertEntities run; the scene merely writes down the two key halves of what it is offered.
 * Somebody in the middle of a tile claims it, and later ones of the same size there are left out.
 */
import { expect, it } from "vitest";
import { NpcDefinition } from "../../../src/definitions/npc";
import { Npc } from "../../../src/entities/Npc";
import { Player } from "../../../src/entities/Player";
import {
  type EntityInsertionContext,
  insertEntities,
  TileClaims,
} from "../../../src/scene/graph/entityInsertion";

const CENTRE = 50 * 128 + 64;

const player = (fields: Partial<Player> = {}): Player =>
  Object.assign(new Player(), { visible: true, x: CENTRE, y: CENTRE }, fields);

function npc(x = CENTRE, fields: Partial<NpcDefinition> = {}): Npc {
  const npc = Object.assign(new Npc(), { x, y: CENTRE });
  npc.setDefinition(Object.assign(new NpcDefinition(), fields));
  return npc;
}

/** Inserts everybody, the first player as the local one, and answers the keys in order. */
function insert(
  [local, ...players]: Player[],
  npcs: Npc[] = [],
  changes: Partial<EntityInsertionContext> = {},
): string[] {
  const placed: string[] = [];
  const context: EntityInsertionContext = {
    scene: {
      // The first eight arguments are passed over; the ninth and tenth are the key.
      addForFrame: (...[, , , , , , , , keyLow, keyHigh]) => {
        placed.push(`${keyLow} ${keyHigh}`);
        return true;
      },
    },
    claims: new TileClaims(),
    plane: 0,
    // The scene is flat, so that heights play no part in the outcome.
    tileHeight: () => -300,
    playerCount: players.length,
    lowMemory: false,
    loopCycle: 0,
    renderable: () => () => null,
    npcDrawable: () => true,
    npcInteractable: ({ definition }) => definition?.interactable ?? false,
    npcPriority: ({ definition }) => definition?.priority ?? false,
    interactingEntity: -1,
    ...changes,
  };
  // Claims handed in through changes may still hold the last frame's tiles, and this call releases
  // them.
  context.claims.nextFrame();
  const indices = (list: readonly unknown[]) => [...list.keys()];
  // biome-ignore format: side by side
  insertEntities(context, local, 2047, players, indices(players), players.length, npcs, indices(npcs), npcs.length);
  return placed;
}

const LOCAL = "0 2047";
/**
 * The low half marks an NPC by bit 29, the high half is its index in the list.
 */
const npcKey = (index: number) => `${1 << 29} ${index}`;

it("shows one for each tile whose centre is taken, the local player first", () => {
  // Player 0 shares the local player's tile and is dropped, while player 1 stands one unit off the
  // centre and is kept.
  const crowd = [player(), player(), player({ x: CENTRE + 1 })];
  // The first NPC finds its tile taken, and the third loses to the second. The last one is drawn
  // on a taken tile because of its size.
  const npcs = [npc(), npc(CENTRE + 128), npc(CENTRE + 128), npc(CENTRE, { size: 2 })];
  expect(insert(crowd, npcs)).toEqual([LOCAL, "0 1", npcKey(1), npcKey(3)]);
});

it("frees the tiles for the next frame", () => {
  const claims = new TileClaims();
  const placed = [1, 2].map(() => insert([player()], [], { claims }));
  expect(placed).toEqual([[LOCAL], [LOCAL]]);
});

it("leaves out who stands outside the scene or isn't known yet", () => {
  // The scene has 104 tiles a side, so 104 * 128 is the first place past its end.
  const crowd = [player({ x: 104 * 128 }), player({ visible: false }), player({ x: -1 })];
  expect(insert(crowd, [new Npc(), npc(103 * 128)])).toEqual([npcKey(1)]);
});

it("shows each NPC once, first the one that the player is busy with and those of priority", () => {
  const npcs = [
    npc(CENTRE + 128),
    npc(CENTRE + 128),
    npc(CENTRE + 261, { priority: true, interactable: false }),
    npc(CENTRE + 389),
  ];
  // Index 2 with the top bit of 32 set, which marks an NPC that can't be interacted with.
  const silent = npcKey(2 - 2 ** 31);
  const placed = insert([player({ visible: false })], npcs, { interactingEntity: 1 });
  // NPC 1 goes before NPC 0 and so wins the tile they share. Though there is more than one pass,
  // nobody appears twice.
  expect(placed).toEqual([npcKey(1), silent, npcKey(3)]);
});

it.each([
  { playerCount: 200, lowMemory: false, left: [] },
  { playerCount: 201, lowMemory: false, left: [1] },
  { playerCount: 50, lowMemory: true, left: [] },
  { playerCount: 51, lowMemory: true, left: [1] },
])("of $playerCount players, low memory $lowMemory, $left are drawn unposed", (crowd) => {
  const { left, ...changes } = crowd;
  const standing = { seqStand: 1, secondarySeqId: 1 };
  // All but the last are standing, as their two sequence ids agree. The first is the local player,
  // who keeps the pose in any crowd.
  const players = [player(standing), player(standing), player({ seqStand: 1, secondarySeqId: 2 })];
  // The changes override playerCount, so three players can pass for a crowd of 201.
  insert(players, [], changes);
  expect([0, 1, 2].filter((i) => players[i].invisible)).toEqual(left);
});
