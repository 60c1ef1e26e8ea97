// Floors of several triangles. The vertices of a shape are some of 16 points of its tile: eight around
// its edge, counted from the south-west corner eastward, and eight inside it, each of which has the height
// and the colours of one at the edge.
import { TILE_UNITS } from "../../map/sceneSize";
import { OVERLAY_FACE, TILE_SHAPE_FACES, TILE_SHAPE_VERTICES } from "./generated/tileShapes";
import type { ShapedTile } from "./tileModel";

/** A value for each corner of a tile. */
export interface TileCorners {
  sw: number;
  se: number;
  ne: number;
  nw: number;
}

const ROTATIONS = 4;
const CORNERS = 4;

/** For each point how far east and north it lies, and the place at the edge that it takes after. */
const POINTS: readonly (readonly [east: number, north: number, edge: number])[] = [
  [0, 0, 0],
  [64, 0, 1],
  [128, 0, 2],
  [128, 64, 3],
  [128, 128, 4],
  [64, 128, 5],
  [0, 128, 6],
  [0, 64, 7],
  [64, 32, 1],
  [96, 64, 3],
  [64, 96, 5],
  [32, 64, 7],
  [32, 32, 0],
  [96, 32, 2],
  [96, 96, 4],
  [32, 96, 6],
];

/** What all tiles of one shape and rotation have in common. */
interface TurnedShape {
  readonly east: readonly number[];
  readonly north: readonly number[];
  readonly edge: readonly number[];
  readonly faceA: readonly number[];
  readonly faceB: readonly number[];
  readonly faceC: readonly number[];
  readonly isOverlay: readonly boolean[];
}

const TURNED_SHAPES: readonly (readonly TurnedShape[])[] = TILE_SHAPE_VERTICES.map((_, shape) =>
  Array.from({ length: ROTATIONS }, (_, rotation) => turnShape(shape, rotation)),
);

/** Turns a shape clockwise. The corners stay where they are in the list; the faces change theirs. */
function turnShape(shape: number, rotation: number): TurnedShape {
  const points = TILE_SHAPE_VERTICES[shape].map((point) => POINTS[turnPoint(point, rotation) - 1]);
  const groups = TILE_SHAPE_FACES[shape];
  const column = (at: number) => groups.filter((_, i) => i % 4 === at);
  const vertices = (at: number) =>
    column(at).map((vertex) => (vertex < CORNERS ? (vertex - rotation) & (CORNERS - 1) : vertex));
  return {
    east: points.map(([east]) => east),
    north: points.map(([, north]) => north),
    edge: points.map(([, , edge]) => edge),
    faceA: vertices(1),
    faceB: vertices(2),
    faceC: vertices(3),
    isOverlay: column(0).map((layer) => layer === OVERLAY_FACE),
  };
}

function turnPoint(point: number, rotation: number): number {
  if (point > 12) return ((point - 13 - rotation) & 3) + 13;
  if (point > 8) return ((point - 9 - rotation) & 3) + 9;
  const isCorner = point % 2 === 1;
  return isCorner ? point : ((point - 1 - 2 * rotation) & 7) + 1;
}

// The values at the eight places around the edge of the tile that is being built.
const edgeHeights = new Int32Array(8);
const edgeUnderlay = new Int32Array(8);
const edgeOverlay = new Int32Array(8);

function fillEdge(edge: Int32Array, { sw, se, ne, nw }: TileCorners): void {
  edge[0] = sw;
  edge[1] = (sw + se) >> 1;
  edge[2] = se;
  edge[3] = (se + ne) >> 1;
  edge[4] = ne;
  edge[5] = (ne + nw) >> 1;
  edge[6] = nw;
  edge[7] = (nw + sw) >> 1;
}

export function buildShapedTile(
  x: number,
  y: number,
  shape: number,
  rotation: number,
  texture: number,
  heights: TileCorners,
  underlayHsl: TileCorners,
  overlayHsl: TileCorners,
  underlayRgb: number,
  overlayRgb: number,
): ShapedTile {
  const { east, north, edge, faceA, faceB, faceC, isOverlay } = TURNED_SHAPES[shape][rotation];
  fillEdge(edgeHeights, heights);
  fillEdge(edgeUnderlay, underlayHsl);
  fillEdge(edgeOverlay, overlayHsl);

  // Copies of the shape's own lists, to be filled: there are thousands of tiles, and small typed arrays
  // take ten times as long to make.
  const vertexX = east.slice();
  const vertexY = edge.slice();
  const vertexZ = north.slice();
  for (let vertex = 0; vertex < edge.length; vertex++) {
    vertexX[vertex] += x * TILE_UNITS;
    vertexY[vertex] = edgeHeights[edge[vertex]];
    vertexZ[vertex] += y * TILE_UNITS;
  }

  const faceHslA = faceA.slice();
  const faceHslB = faceB.slice();
  const faceHslC = faceC.slice();
  const faceTexture = texture === -1 ? null : faceA.slice();
  for (let face = 0; face < faceA.length; face++) {
    const colours = isOverlay[face] ? edgeOverlay : edgeUnderlay;
    faceHslA[face] = colours[edge[faceA[face]]];
    faceHslB[face] = colours[edge[faceB[face]]];
    faceHslC[face] = colours[edge[faceC[face]]];
    if (faceTexture) faceTexture[face] = isOverlay[face] ? texture : -1;
  }
  return {
    vertexX,
    vertexY,
    vertexZ,
    faceA,
    faceB,
    faceC,
    faceHslA,
    faceHslB,
    faceHslC,
    faceTexture,
    flat: isFlat(heights),
    shape,
    rotation,
    underlayRgb,
    overlayRgb,
  };
}

export const isFlat = ({ sw, se, ne, nw }: TileCorners): boolean =>
  sw === se && sw === ne && sw === nw;
