// What the longest tick costs while a region appears, which is the one that builds it: nine full squares
// with 6,000 locs of 1,500 kinds, once with models of a single face and once with ones of 300. Cold, every
// model is made for the first time; warm, the page has seen them all. Then what a load costs while it waits
// for its last model.
import { createHash } from "node:crypto";
import { loc } from "../sample/encode/configs";
import { encodePlacements, type Placement } from "../sample/encode/mapSquare";
import { encodeModel, type Face, type Vertex } from "../sample/encode/model";
import { CONFIG_VN, GROUP_OBJECT, GROUP_UNDERLAY } from "../src/definitions/ConfigSource";
import { loadObject } from "../src/definitions/loaders/objectLoader";
import type { ObjectDefinition } from "../src/definitions/object";
import { regionId } from "../src/map/mapIndex";
import type { MapSquare } from "../src/map/mapStages";
import { mapWorld } from "../test/app/mapWorld";
import { configSource, olderCounts } from "../test/definitions/records";
import { seededRandom } from "../test/rendering/random";

const LOCS = 6000;
const KINDS = 1500;
const FLOORS = 20;
const RUNS = 25;
const WAITING_TICKS = 50;

const SQUARES = [49, 50, 51];
const SCENE = 104;
/** From the corner of the first square to that of the scene. */
const INSET = 44;
/**
 * Works out to 49 * 64 + 44 = 3180, for x and y alike. The scene's 104 tiles run from 44 to 147
 * within the nine squares, so they reach into all three squares each way.
 */
const BASE = SQUARES[0] * 64 + INSET;

/** Mostly scenery, some of each other kind. */
const TYPES = [10, 10, 10, 10, 10, 10, 22, 0, 4, 12] as const;
/**
 * Both the object configs and the placements ask this, so a placed loc has the one shape that its
 * kind knows.
 */
const typeOf = (kind: number) => TYPES[kind % TYPES.length];

/**
 * One seeded stream feeds everything below. Adding, dropping or moving a draw changes what comes
 * after it, and with it the scene hash.
 */
const { between, oneIn } = seededRandom(9);

/** Rolling land, with floors on a quarter of the tiles above it. */
function ground(): Uint8Array {
  // The first 64 * 64 tiles are the ground plane and get a floor without a draw; the short circuit
  // asks oneIn only for the three planes above. The pair of zeros closes each tile.
  const bytes: number[] = [];
  for (let tile = 0; tile < 4 * 64 * 64; tile++) {
    if (tile < 64 * 64 || oneIn(4)) bytes.push(0, 82 + between(0, FLOORS - 1));
    bytes.push(0, 0);
  }
  return Uint8Array.from(bytes);
}

function placementsBySquare(): Map<number, Placement[]> {
  const squares = new Map<number, Placement[]>();
  for (let at = 0; at < LOCS; at++) {
    // The first 1,500 placements take each kind once, so no model goes unused; the other 4,500
    // draw theirs at random.
    const kind = at < KINDS ? at : between(0, KINDS - 1);
    // Gives 45 to 146, which keeps a tile free at the scene's edges: a loc two tiles wide at 146
    // still ends on the last one, 147.
    const x = INSET + between(1, SCENE - 2);
    const y = INSET + between(1, SCENE - 2);
    // The high bits pick the square and the low six the tile in it: 130 >> 6 is 2 and 130 & 63 is
    // 2, so tile 2 of the third square.
    const region = regionId(SQUARES[x >> 6], SQUARES[y >> 6]);
    const place = { x: x & 63, y: y & 63, plane: oneIn(4) ? 1 : 0 };
    const placed = squares.get(region) ?? [];
    squares.set(region, placed);
    placed.push({ loc: kind, ...place, type: typeOf(kind), turned: between(0, 3) });
  }
  return squares;
}

function modelFile(faces: number): Uint8Array {
  // A strip shares corners, so it needs two vertices more than it has faces: the last of 300 faces
  // uses 299, 300 and 301. Each vertex has a height of its own, so no two coincide.
  const vertices = Array.from(
    { length: faces + 2 },
    (_, at): Vertex => [between(-60, 60), -at, between(-60, 60)],
  );
  const strip = Array.from(
    { length: faces },
    (_, at): Face => ({
      corners: [at, at + 1, at + 2],
      colour: between(0, 0xffff),
    }),
  );
  return encodeModel({ vertices, faces: strip });
}

const terrain = ground();
const placements = placementsBySquare();
const configs = configSource({
  [CONFIG_VN]: {
    [GROUP_UNDERLAY]: Array.from({ length: FLOORS }, () =>
      Uint8Array.of(1, between(0, 255), between(0, 255), between(0, 255), 0),
    ),
    [GROUP_OBJECT]: Array.from({ length: KINDS }, (_, kind) =>
      loc({
        model: kind,
        shapes: [typeOf(kind)],
        size: [kind % 7 === 0 ? 2 : 1, 1],
        onSlope: kind % 3 === 0,
      }),
    ),
  },
});

/** A page that hasn't seen the region yet. */
function newPage(model: Uint8Array) {
  // Belongs to one page: its first load has to decode the definitions, and a second load on the
  // same page finds them here.
  const known = new Map<number, ObjectDefinition>();
  const page = mapWorld({
    ports: {
      now: () => performance.now(),
      configSource: configs,
      objectDefinition(id, dataType) {
        const definition = known.get(id) ?? loadObject(id, dataType, configs, olderCounts(0));
        known.set(id, definition);
        return definition;
      },
    },
  });
  const { maps_vn: files, models_vn: models, models_custom: own } = page.archives;
  for (let kind = 0; kind < KINDS; kind++) {
    models.groups.set(kind, model);
    own.groups.set(kind, model);
  }
  // Numbers the files in pairs, terrain on the even id and locs on the odd one: the middle square
  // is the fifth, at 4, and has files 8 and 9. A square without placements still gets a file, an
  // empty one.
  const squares = SQUARES.flatMap((x) => SQUARES.map((y) => regionId(x, y))).map((region, at) => {
    files.groups.set(at * 2, terrain);
    files.groups.set(at * 2 + 1, encodePlacements(placements.get(region) ?? []));
    return { region, mapFileId: at * 2, locFileId: at * 2 + 1 };
  });
  const begin = () => {
    const wanted = squares.map((square): MapSquare => page.square(square));
    page.maps.begin(wanted, BASE, BASE, 0);
  };
  return { ...page, begin };
}

function time(work: () => void): number {
  const start = performance.now();
  work();
  return performance.now() - start;
}

/** The longest tick of a load. */
function timeLoad({ begin, maps }: ReturnType<typeof newPage>): number {
  // Only the ticks are timed, each by itself; what begin costs is left out.
  let longest = 0;
  begin();
  while (!maps.ready)
    longest = Math.max(
      longest,
      time(() => maps.tick()),
    );
  return longest;
}

function tell(name: string, millis: readonly number[]): void {
  // Sorts a copy. With an even count the median is the upper of the middle two, and with a single
  // time it is the worst as well.
  const sorted = millis.toSorted((a, b) => a - b);
  const [median, worst] = [sorted[sorted.length >> 1], sorted[sorted.length - 1]];
  console.log(`  ${name}: median ${median.toFixed(1)} ms, worst ${worst.toFixed(1)} ms`);
}

/** Tells two builds of the client apart that don't make the same scene. */
function sceneHash({ maps, world }: ReturnType<typeof newPage>): string {
  const { shading, culling, heights } = maps.scene;
  const hash = createHash("sha256");
  for (const values of [shading, culling, heights, ...maps.collision.map(({ flags }) => flags)]) {
    hash.update(new Uint8Array(values.buffer));
  }
  for (let plane = 0; plane < 4; plane++) {
    for (let x = 0; x < SCENE; x++) {
      for (let y = 0; y < SCENE; y++) {
        // A missing tile must become null: JSON.stringify would answer undefined for undefined,
        // which the hash doesn't take.
        hash.update(JSON.stringify(maps.graph.tile(plane, x, y)?.plainTile ?? null));
        for (let layer = 0; layer < 4; layer++) {
          hash.update(JSON.stringify(world.locs.get(layer, plane, x, y)));
        }
      }
    }
  }
  return hash.digest("hex").slice(0, 16);
}

for (const faces of [1, 300]) {
  const model = modelFile(faces);
  const cold: number[] = [];
  const warm: number[] = [];
  // Declared out here because the counts and the hash below are read from the page of the last
  // run.
  let page = newPage(model);
  for (let run = 0; run < RUNS; run++) {
    page = newPage(model);
    // The order matters: the same page loads twice, so the first time is cold and the second warm.
    for (const times of [cold, warm]) times.push(timeLoad(page));
  }
  const { tilesBuilt, locsPlaced, stats } = page.maps;
  console.log(
    `Models of ${faces} faces: ${tilesBuilt} tiles, ${locsPlaced} locs, scene ${sceneHash(page)}`,
  );
  // A loc without its model would make the load cheaper than it is, so the times would mean
  // nothing.
  if (stats.locModelMisses > 0) throw new Error(`${stats.locModelMisses} locs have no model`);
  // The very first load also pays for code that the engine hasn't compiled yet, so it is told
  // apart and left out of both other figures.
  tell("first, cold", cold.slice(0, 1));
  tell("cold", cold.slice(1));
  tell("warm", warm.slice(1));
}

const page = newPage(modelFile(1));
// Kind 1499 is sure to be placed, since each kind is placed at least once, so the load can't do
// without this model.
page.archives.models_vn.groups.set(KINDS - 1, "late");
const waits = Array.from({ length: RUNS }, () => {
  page.begin();
  // One figure covers all 50 ticks together, without the begin before them.
  return time(() => page.ticks(WAITING_TICKS));
});
console.log("A load that waits for its last model");
tell(`${WAITING_TICKS} ticks`, waits);
