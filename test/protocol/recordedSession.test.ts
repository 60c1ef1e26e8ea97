// A whole session as the sample world's encoders write it, played to the client however the stream is
// cut. After every server tick the client must hold what the session's writer says.
import { beforeAll, expect, test } from "vitest";
import { Isaac } from "../../sample/server/network/Isaac";
import { VestrelClient } from "../../src/client/VestrelClient";
import { NpcDefinition } from "../../src/definitions/npc";
import { Scene } from "../../src/map/Scene";
import { sceneIndex } from "../../src/map/sceneSize";
import { INTERFACE_PACKETS } from "../../src/ui/packets/interfacePackets";
import type { RegionLoad } from "../../src/world/packets/regionUpdate";
import { WORLD_PACKETS } from "../../src/world/packets/worldPackets";
import { World } from "../../src/world/World";
import { seededRandom } from "../cache/sampleData";
import { BAD_RECORD, DAMAGED, kindOf } from "./recording/npcs";
import type { Moment } from "./recording/Person";
import type { Call } from "./recording/players";
import { groundHeight, hasMapLoc, MAP_LOC, SCENE } from "./recording/Scenery";
import { type ServerTick, Session } from "./recording/Session";
import { sessionPage } from "./recording/screens";
import { worldView } from "./recording/view";

/**
 * Both the session's writer and the client's incoming cipher start from this seed; they have to
 * agree, or the client could not read the opcodes.
 */
const SEED = [0x1234, -5, 77, 0x7fffffff];
const TICKS = 250;
/** Longer than a hit splat lasts. */
const CLIENT_TICKS = 75;

let session: readonly ServerTick[];
// The session is written once and shared by the tests below, so they must not change it. The ticks
// are made in order, and end() adds a last entry, which makes 251.
beforeAll(() => {
  const writer = new Session(SEED);
  session = [...Array.from({ length: TICKS }, () => writer.tick()), writer.end()];
});

/**
 * The uneven cuts are seeded with the tick's length, so a failing run can be repeated with the
 * same pieces.
 */
const PIECES: Readonly<Record<string, (bytes: Uint8Array) => Iterable<Uint8Array>>> = {
  "whole ticks": (bytes) => [bytes],
  "single bytes": (bytes) => pieces(bytes, () => 1),
  "uneven pieces": (bytes) => pieces(bytes, seededRandom(bytes.length)),
};

function* pieces(bytes: Uint8Array, size: (limit: number) => number): Iterable<Uint8Array> {
  // A size of 0 yields an empty piece and the loop goes on from the same place. The end may lie
  // past the last byte, where subarray stops by itself.
  for (let at = 0; at < bytes.length; ) {
    const end = at + size(400);
    yield bytes.subarray(at, end);
    at = end;
  }
}

test.each(Object.entries(PIECES))("a session in %s leads to the same world", (_, cut) => {
  const { client, world, map, page, calls, reports, ticksOfPackets } = startClient();
  for (const [number, tick] of session.entries()) {
    for (const piece of cut(tick.bytes)) {
      client.receive(piece);
      // A client tick after each piece means that packets of one server tick can be taken in
      // different client ticks. That is why expected times refer to packets and not to ticks.
      client.loop.clientTick();
    }
    // A region load sets this to false, so the bytes that follow it in the same server tick arrive
    // while the scene still counts as loading.
    map.isLoaded = true;
    for (let quiet = 0; quiet < CLIENT_TICKS; quiet++) client.loop.clientTick();

    const label = `server tick ${number}`;
    // Resolved after the pieces were played, because the ticks of this server tick's packets are
    // not known earlier.
    const timed = <T>(expected: T): T => withTimes(expected, ticksOfPackets);
    // Taking the entries out with splice leaves the list empty for the next server tick.
    expect(reports.splice(0), label).toEqual(tick.reports);
    expect(calls.splice(0), label).toEqual(timed(tick.calls));
    const { hintTarget: arrow, camera } = page.ui;
    const view = { ...worldView(world, Object.keys(tick.state.locs)), arrow, camera };
    expect(view, label).toEqual(timed(tick.state));
    for (const { look, expected } of tick.outcomes) {
      // Wrapped in an object because toMatchObject needs one, while a look may return a plain
      // value.
      expect({ changed: look(page) }, label).toMatchObject({ changed: expected });
    }
    page.done.length = 0;
  }
  expect(client.state.loggedIn).toBe(false);
});

test("the session holds every packet that the client acts on", () => {
  const sent = new Set(session.flatMap(({ opcodes }) => opcodes));
  const handled = Object.keys({ ...WORLD_PACKETS, ...INTERFACE_PACKETS }).map(Number);
  expect(handled.filter((opcode) => !sent.has(opcode))).toEqual([]);
});

/** Puts the client's tick in the place of every moment. */
function withTimes<T>(value: T, ticksOfPackets: readonly number[]): T {
  const resolve = (part: unknown): unknown => {
    if (Array.isArray(part)) return part.map(resolve);
    // Numbers, strings, Maps and class instances pass through untouched. Null is tested first, as
    // getPrototypeOf throws on it.
    if (part === null || Object.getPrototypeOf(part) !== Object.prototype) return part;
    const record = part as object;
    // If packet 12 was taken in client tick 400, { packet: 12, later: 30 } becomes 430.
    if (isMoment(record)) return ticksOfPackets[record.packet] + record.later;
    return Object.fromEntries(
      Object.entries(record).map(([name, field]) => [name, resolve(field)]),
    );
  };
  return resolve(value) as T;
}

const isMoment = (record: object): record is Moment => "packet" in record && "later" in record;

/** The client with ports that note what it asks of them. */
function startClient() {
  const calls: Call[] = [];
  const reports: string[] = [];
  const world = new World();
  const map = { isLoaded: false };
  const page = sessionPage();
  const client = new VestrelClient({
    world,
    ui: page.handlers,
    definitions: {
      npcDefinition,
      objectDefinition: () => ({ sizeX: 1, sizeY: 1, clipType: 2, solid: false, disable: false }),
      onRegionLoad: (load) => {
        calls.push(loadCall(load));
        // The map's contents are put in place at once, but the client is told through sceneLoaded
        // that it still has to wait.
        loadMap(world);
        map.isLoaded = false;
      },
      sceneLoaded: () => map.isLoaded,
      // The player is noted by index, since the expected calls hold plain values and not the
      // client's own objects.
      onPublicChat: (player, ...line) =>
        calls.push(["onPublicChat", world.players.indexOf(player), ...line]),
      onPlayerLocTransform: (disguise) => calls.push(["onPlayerLocTransform", disguise]),
    },
    report: (message) => reports.push(message),
  });
  const keys = new Isaac(SEED);
  client.attachSession({
    send: () => {},
    connected: () => true,
    inCipher: { nextInt: () => keys.next() },
    outCipher: { nextInt: () => 0 },
  });
  const ticksOfPackets: number[] = [];
  const handle = client.handlePacket.bind(client);
  client.handlePacket = (opcode, payload) => {
    // The position in this list is the packet's number in a Moment, so each packet must be noted,
    // also one whose handling throws; hence the push comes before the call.
    ticksOfPackets.push(world.tick);
    return handle(opcode, payload);
  };
  return { client, world, map, page, calls, reports, ticksOfPackets };
}

/**
 * Chunk words of -1 are left out and the others keep their position as key: [-1, 7] becomes a Map
 * of 1 to 7. Without chunks the first Map is empty.
 */
const loadCall = ({ chunks, squares }: RegionLoad): Call => [
  "onRegionLoad",
  new Map(
    Array.from(chunks ?? [], (word, at) => [at, word] as const).filter(([, word]) => word !== -1),
  ),
  new Map(
    squares.map(({ squareX, squareY, keys, dataType }) => [
      `${squareX},${squareY}`,
      { key: [...keys], edition: dataType },
    ]),
  ),
];

function loadMap(world: World): void {
  const scene = new Scene(world.baseX, world.baseY);
  world.resetScene(scene);
  for (let x = 0; x < SCENE; x++) {
    for (let y = 0; y < SCENE; y++) {
      for (const plane of [0, 1, 2, 3]) {
        scene.heights[sceneIndex(plane, x, y)] = groundHeight(plane, x, y);
      }
      const { id, type, quarterTurns: rotation, edition: dataType } = MAP_LOC;
      // Must follow the same rule as changeLoc in Scenery, which assumes this loc on plane 0 in
      // layer 2 wherever hasMapLoc holds.
      if (hasMapLoc(x, y)) world.locs.set(2, 0, x, y, { id, type, rotation, dataType });
    }
  }
}

function npcDefinition(id: number): NpcDefinition {
  // Lets a session include an NPC whose definition cannot be had, so that the client's handling of
  // the error is played too.
  if (id === DAMAGED) throw new Error(BAD_RECORD);
  const { kind, ...rest } = kindOf(id);
  return Object.assign(new NpcDefinition(), { id: kind, ...rest });
}
