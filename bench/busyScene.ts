// A scene as full as the busiest towns: ground and floors on three planes, 2,000 pieces of scenery of 300
// faces each, 1,500 walls, and a crowd of 150 that moves.
import { type HeightGrid, heightMapFor } from "../src/map/groundHeight";
import { Scene } from "../src/map/Scene";
import { PLANE_COUNT, SCENE_SIZE, sceneIndex, TILE_SHIFT, TILE_UNITS } from "../src/map/sceneSize";
import { emptyModel, type Model } from "../src/rendering/models/model";
import { buildSharedSequenceModel } from "../src/rendering/models/modelCopy";
import { light } from "../src/rendering/models/modelLight";
import { calculateDiagonals } from "../src/rendering/models/modelTransform";
import { blendFrames, newSkeleton } from "../src/rendering/models/poses/modelAnimate";
import type { SeqFrame } from "../src/rendering/models/poses/seqFrame";
import type { TextureSource } from "../src/rendering/pixels/KernelTextures";
import { SceneGraph } from "../src/scene/graph/SceneGraph";
import type { Renderable } from "../src/scene/graph/sceneTile";
import { buildShapedTile, type TileCorners } from "../src/scene/ground/shapedTile";
import type { Three } from "../test/rendering/modelFiles";
import { modelOf } from "../test/rendering/modelOf";
import { seededRandom } from "../test/rendering/random";

/**
 * Ground and floors are laid on these planes only, while hills() fills the heights of the full
 * PLANE_COUNT.
 */
const PLANES = 3;
const LOCS = 2000;
const WALLS = 1500;
const CROWD = 150;
/** How far the crowd stands from the player, in tiles. */
const CROWD_REACH = 15;
/**
 * Heights grow downwards, so a storey up is 240 less.
 */
const STOREY = 240;
/** Houses stand in a grid, with streets between them. */
const HOUSE = 8;
/**
 * Eight tiles of house and five of street: x = 20 leaves 7 and is inside, x = 21 leaves 8 and is
 * street.
 */
const BLOCK = 13;

/**
 * The 2,000 pieces share these models, so one model stands in about 33 places.
 */
const LOC_MODELS = 60;
/** Rings and sides of a ball with 300 faces. */
const RINGS = 11;
/**
 * Eleven rings leave ten bands, and 10 * 15 * 2 triangles make the 300 faces.
 */
const SIDES = 15;
const TEXTURES = 8;
const KEY_LOW = 1 << 30;

/**
 * The seed is fixed, so runs build the same scene. An added, dropped or moved draw changes
 * everything drawn after it.
 */
const { between, oneIn, word } = seededRandom(16);

const isHouse = (x: number, y: number): boolean => x % BLOCK < HOUSE && y % BLOCK < HOUSE;
/**
 * The hue sits above bit 10 and the lightness in the low seven bits, so lightness must stay under
 * 128. A high hue turns negative in an Int16Array but keeps its 16 bits: colour(63, 60) is 64956
 * and is stored as -580.
 */
const colour = (hue: number, lightness: number): number => (hue << 10) | (3 << 7) | lightness;

/**
 * Labels, where given, need one entry for each of the RINGS * SIDES vertices.
 */
function ball(vertexLabels: Int32Array | null = null): Model {
  const vertices = Array.from({ length: RINGS * SIDES }, (_, vertex): Three => {
    // The half step keeps the first and last ring off the poles, where their vertices would fall
    // together in one point. The ball therefore reaches from y = -159 down to -1, just above the
    // ground.
    const down = ((Math.floor(vertex / SIDES) + 0.5) / RINGS) * Math.PI;
    const round = ((vertex % SIDES) / SIDES) * 2 * Math.PI;
    const radius = between(45, 55) * Math.sin(down);
    const [x, z] = [radius * Math.cos(round), radius * Math.sin(round)];
    return [Math.round(x), Math.round(-80 * (1 + Math.cos(down))), Math.round(z)];
  });
  const faces: Three[] = [];
  // The last ring has no ring below it to join, so it starts no faces.
  for (let vertex = 0; vertex < (RINGS - 1) * SIDES; vertex++) {
    // The last side joins back to the first of its own ring: vertex 14 is followed by 0, not by
    // 15.
    const next = vertex % SIDES === SIDES - 1 ? vertex + 1 - SIDES : vertex + 1;
    faces.push([vertex, vertex + SIDES, next], [next, vertex + SIDES, next + SIDES]);
  }
  const hue = between(0, 63);
  return lit(
    modelOf(vertices, faces, {
      colours: Int16Array.from(faces, () => colour(hue, between(50, 70))),
      renderPriorities: oneIn(3) ? Int8Array.from(faces, () => between(0, 11)) : null,
      vertexLabels,
    }),
  );
}

/** A panel on the western edge of a tile, with a front, a back and a top. */
function panel(turn: number): Model {
  // The corner number counts x in fours, y in twos and z in ones, so corner 3 is [-64, -240, 64].
  // The quads below rely on this order.
  const corners: Three[] = [-64, -56].flatMap((x) =>
    [0, -STOREY].flatMap((y) => [-64, 64].map((z): Three => [x, y, z])),
  );
  // Quarter turns about the upright axis: turn 0 leaves the panel on the west edge, 1 puts it on
  // the north, 2 on the east and 3 on the south. buildHouses() numbers its sides the same way.
  const turned = corners.map(
    ([x, y, z]): Three =>
      turn === 0 ? [x, y, z] : turn === 1 ? [z, y, -x] : turn === 2 ? [-x, y, -z] : [-z, y, x],
  );
  const quads = [
    [0, 1, 3, 2],
    [5, 4, 6, 7],
    [2, 3, 7, 6],
  ];
  // Two triangles cover a quad, and both appear again with the opposite winding, so the panel can
  // be seen from either side. That makes 12 faces a panel.
  const faces = quads.flatMap(([a, b, c, d]): Three[] => [
    [a, b, c],
    [a, c, d],
    [a, c, b],
    [a, d, c],
  ]);
  return lit(modelOf(turned, faces, { colours: Int16Array.from(faces, () => colour(6, 60)) }));
}

function lit(model: Model): Model {
  model.depthCheck = true;
  light(model, 64, 768, -50, -10, -50);
  return model;
}

/**
 * Placements made from one of these share the same finished model, so nothing is built when it is
 * asked for, unlike the crowd.
 */
const yields = (model: Model): Renderable => {
  return () => model;
};

function hills(): Scene {
  const scene = new Scene(0, 0);
  for (let plane = 0; plane < PLANE_COUNT; plane++) {
    for (let x = 0; x < SCENE_SIZE; x++) {
      for (let y = 0; y < SCENE_SIZE; y++) {
        // The plane plays no part in the hill, which stays between -60 and 60, so the storeys run
        // parallel, 240 apart.
        const hill = Math.round(60 * Math.sin(x / 9) * Math.cos(y / 7));
        scene.heights[sceneIndex(plane, x, y)] = hill - plane * STOREY;
      }
    }
  }
  return scene;
}

function layGround(graph: SceneGraph, heights: readonly HeightGrid[]): void {
  // The values depend on the corner's position alone, so neighbouring tiles agree along their
  // shared edge. It reads x + 1 and y + 1, so the height grids must reach one step past the last
  // tile.
  const corners = (of: (x: number, y: number) => number, x: number, y: number): TileCorners => ({
    sw: of(x, y),
    se: of(x + 1, y),
    ne: of(x + 1, y + 1),
    nw: of(x, y + 1),
  });
  for (let plane = PLANES - 1; plane >= 0; plane--) {
    graph.initPlane(plane);
    for (let x = 0; x < SCENE_SIZE; x++) {
      for (let y = 0; y < SCENE_SIZE; y++) {
        // Above the ground, only houses have a floor.
        if (plane > 0 && !isHouse(x, y)) continue;
        const texture = oneIn(5) ? between(0, TEXTURES - 1) : -1;
        // Lightness runs from 45 to 74: corner (5, 2) gives 45 + 57 % 30 = 72.
        const shade = (atX: number, atY: number) => 45 + ((atX * 7 + atY * 11) % 30);
        const light = corners(shade, x, y);
        const grass = corners((atX, atY) => colour(12 + plane * 9, shade(atX, atY)), x, y);
        if (oneIn(6)) {
          const height = corners((atX, atY) => heights[plane][atX][atY], x, y);
          // A textured tile gets bare lightness at its corners, an untextured one full colours;
          // the plain tiles below choose likewise.
          const overlay = texture === -1 ? corners(() => colour(5, 40), x, y) : light;
          const shape = between(2, 12);
          // biome-ignore format: one line for each kind of argument
          const tile = buildShapedTile(
            x, y, shape, between(0, 3), texture, height, grass, overlay, 0, 0,
          );
          graph.setShapedTile(plane, x, y, tile);
        } else {
          const { sw, se, ne, nw } = texture === -1 ? grass : light;
          graph.setPlainTile(plane, x, y, {
            northEastColour: sw,
            northColour: se,
            centreColour: ne,
            eastColour: nw,
            texture,
            colourRgb: 0,
            flat: false,
          });
        }
      }
    }
  }
}

function buildHouses(graph: SceneGraph, heights: readonly HeightGrid[]): void {
  const panels = [0, 1, 2, 3].map(panel).map(yields);
  const sides: number[][] = [];
  for (let x = 0; x < SCENE_SIZE; x++) {
    for (let y = 0; y < SCENE_SIZE; y++) {
      if (!isHouse(x, y)) continue;
      // The first match wins, so a corner tile gets one wall: tile (0, 0) has its west side and no
      // south one.
      if (x % BLOCK === 0) sides.push([x, y, 0]);
      else if (y % BLOCK === HOUSE - 1) sides.push([x, y, 1]);
      else if (x % BLOCK === HOUSE - 1) sides.push([x, y, 2]);
      else if (y % BLOCK === 0) sides.push([x, y, 3]);
    }
  }
  let walls = 0;
  // Only the wall count ends this loop, which fills one plane before it goes up to the next. A
  // larger WALLS needs enough house sides on the planes that have heights.
  for (let plane = 0; walls < WALLS; plane++) {
    for (const [x, y, turn] of sides) {
      if (walls === WALLS) break;
      const height = heights[plane][x][y];
      const spot = { plane, x, y, height, keyLow: KEY_LOW, keyHigh: ++walls };
      graph.addWall(spot, panels[turn], null, 1 << turn, 0);
    }
  }
}

function placeScenery(graph: SceneGraph, heights: readonly HeightGrid[]): void {
  const models = Array.from({ length: LOC_MODELS }, () => yields(ball()));
  // A piece counts only once the graph accepts it. A refused one is drawn afresh, with another
  // place and model, and its number is used again.
  for (let locs = 0; locs < LOCS; ) {
    const size = oneIn(8) ? 2 : 1;
    // The bound shrinks with the size, so a piece of two tiles still ends inside the scene.
    const [x, y] = [between(0, SCENE_SIZE - size), between(0, SCENE_SIZE - size)];
    const plane = isHouse(x, y) && oneIn(4) ? between(1, PLANES - 1) : 0;
    const renderable = models[between(0, LOC_MODELS - 1)];
    const turn = between(0, 3) * 512;
    const spot = { plane, x, y, height: heights[plane][x][y], keyLow: KEY_LOW, keyHigh: locs };
    if (graph.addInteractable(spot, size, size, renderable, turn, false)) locs++;
  }
}

// ── The crowd. ──

const LABELS = 20;
const POSES = 16;

function animation(): SeqFrame[] {
  // Sixty slots, three in a row for each label, with the types in the order 0, 2, 1: slot 4 is
  // type 2 of label 1.
  const slots = Array.from({ length: LABELS }, (_, label) =>
    [0, 2, 1].map((type) => ({ type, label })),
  ).flat();
  // The poses share one base, so a slot number means the same type and label in both poses of a
  // blend.
  const base = {
    types: Int32Array.from(slots, ({ type }) => type),
    labels: slots.map(({ label }) => Int32Array.of(label)),
  };
  const values = () => Int32Array.from(slots, () => between(-9, 9));
  return Array.from({ length: POSES }, () => ({
    base,
    count: slots.length,
    bases: Int32Array.from(slots.keys()),
    x: values(),
    y: values(),
    z: values(),
  }));
}

export interface BusyScene {
  readonly scene: Scene;
  readonly graph: SceneGraph;
  readonly textures: TextureSource;
  /** Where the player stands, in fine units and on either axis. */
  readonly centre: number;
  /** Places the crowd for a frame, in its next pose. */
  insertCrowd(): void;
}

export function busyScene(): BusyScene {
  const scene = hills();
  const graph = new SceneGraph();
  const heights = heightMapFor(scene);
  layGround(graph, heights);
  buildHouses(graph, heights);
  placeScenery(graph, heights);

  const poses = animation();
  const skeleton = newSkeleton();
  // One model and one skeleton serve the whole crowd. What a body's renderable returns holds only
  // until the next body asks, so it must be used up or copied before that.
  const posed = emptyModel();
  const centre = (SCENE_SIZE / 2) * TILE_UNITS;
  const labels = () => Int32Array.from({ length: RINGS * SIDES }, () => between(0, LABELS - 1));
  let frame = 0;
  const crowd = Array.from({ length: CROWD }, (_, at) => {
    const body = ball(labels());
    // The extra 1 to 63 units keep a body off the tile's edge. Places are drawn once: the bodies
    // change pose but don't walk.
    const place = () => centre + between(-CROWD_REACH, CROWD_REACH) * TILE_UNITS + between(1, 63);
    const renderable: Renderable = () => {
      // A pose lasts four frames and the low two bits say how far the blend has gone. In frame 6,
      // body 10 is two quarters of the way from pose 11 to 12; after pose 15 comes 0.
      const pose = (frame >> 2) + at;
      // The shared model still holds the body posed before, so it is filled from this one first.
      // The diagonals come last because the blend has moved the vertices.
      buildSharedSequenceModel(posed, body, false);
      blendFrames(posed, skeleton, poses[pose % POSES], poses[(pose + 1) % POSES], 4, frame & 3);
      calculateDiagonals(posed);
      return posed;
    };
    return { x: place(), y: place(), turn: between(0, 2047), renderable };
  });
  const insertCrowd = () => {
    // The counter moves once for the whole crowd, before any body is added, so the bodies keep
    // their distance of one pose from each other.
    frame++;
    for (let at = 0; at < CROWD; at++) {
      const { x, y, turn, renderable } = crowd[at];
      const height = heights[0][x >> TILE_SHIFT][y >> TILE_SHIFT];
      graph.addForFrame(0, x, y, height, 60, renderable, turn, true, 0, at + 1);
    }
  };
  const texels = Array.from({ length: TEXTURES }, () =>
    Int32Array.from({ length: 128 * 128 }, () => 0x404040 | (word() & 0x3f3f3f)),
  );
  const textures = {
    revisionOf: () => 1,
    getTexturePixels: (id: number) => texels[id],
    isTransparent: () => false,
  };
  return { scene, graph, textures, centre, insertCrowd };
}
