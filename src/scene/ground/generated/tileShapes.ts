// The shapes in which an overlay covers its tile, by tile shape: 0 is none of it, 1 the whole tile.

/** The layers of a face. */
const UNDERLAY_FACE = 0;
export const OVERLAY_FACE = 1;

/** The places of each shape's vertices among the 16 points of a tile, the four corners first. */
export const TILE_SHAPE_VERTICES: readonly (readonly number[])[] = [
  [1, 3, 5, 7],
  [1, 3, 5, 7],
  [1, 3, 5, 7],
  [1, 3, 5, 7, 6],
  [1, 3, 5, 7, 6],
  [1, 3, 5, 7, 6],
  [1, 3, 5, 7, 6],
  [1, 3, 5, 7, 2, 6],
  [1, 3, 5, 7, 2, 8],
  [1, 3, 5, 7, 2, 8],
  [1, 3, 5, 7, 11, 12],
  [1, 3, 5, 7, 11, 12],
  [1, 3, 5, 7, 13, 14],
];

/** Each triangle as its layer, U or O, and its three vertices. */
const faces = (triangles: string): number[] =>
  triangles
    .split(" ")
    .flatMap(([layer, ...vertices]) => [
      layer === "O" ? OVERLAY_FACE : UNDERLAY_FACE,
      ...vertices.map(Number),
    ]);

/** Groups of four: the layer of a triangle, then its vertices. */
export const TILE_SHAPE_FACES: readonly (readonly number[])[] = [
  faces("U123 U013"),
  faces("O123 O013"),
  faces("U123 O013"),
  faces("U012 U024 O043"),
  faces("U014 U043 O124"),
  faces("U043 O012 O024"),
  faces("U124 O014 O043"),
  faces("U412 U425 O045 O053"),
  faces("U412 U423 U435 O045"),
  faces("U045 O412 O423 O435"),
  faces("U015 U145 U124 O053 O543 O423"),
  faces("O015 O145 O124 U053 U543 U423"),
  faces("O054 O015 U043 U453 U523 U125"),
];

const cells = (rows: string): number[] => [...rows.replaceAll(" ", "")].map(Number);

/** On the minimap a tile has 4 by 4 pixels, from the north-west on: 1 where the overlay covers them. */
export const TILE_SHAPE_COVERAGE: readonly (readonly number[])[] = [
  cells("0000 0000 0000 0000"),
  cells("1111 1111 1111 1111"),
  cells("1000 1100 1110 1111"),
  cells("1100 1100 1000 1000"),
  cells("0011 0011 0001 0001"),
  cells("0111 0111 1111 1111"),
  cells("1110 1110 1111 1111"),
  cells("1100 1100 1100 1100"),
  cells("0000 0000 1000 1100"),
  cells("1111 1111 0111 0011"),
  cells("1111 1100 1000 1000"),
  cells("0000 0011 0111 0111"),
  cells("0000 0000 0110 1111"),
];

/** For each quarter turn, where in the shape's coverage each pixel of the turned shape is found. */
export const TILE_ROTATION_2D: readonly (readonly number[])[] = [
  [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15],
  [12, 8, 4, 0, 13, 9, 5, 1, 14, 10, 6, 2, 15, 11, 7, 3],
  [15, 14, 13, 12, 11, 10, 9, 8, 7, 6, 5, 4, 3, 2, 1, 0],
  [3, 7, 11, 15, 2, 6, 10, 14, 1, 5, 9, 13, 0, 4, 8, 12],
];

const COMMON_AVERAGE_COLOUR = 41;
const TILE_TEXTURE_AVERAGE_COLOURS: Readonly<Record<number, number>> = {
  1: 39248,
  3: 4643,
  15: 43086,
  23: 8602,
  25: 28992,
  31: 5056,
  35: 7079,
  46: 3131,
};

/** The HSL colour that stands for a texture where the ground is drawn without them. */
export const averageTextureColour = (texture: number): number =>
  TILE_TEXTURE_AVERAGE_COLOURS[texture] ?? COMMON_AVERAGE_COLOUR;
