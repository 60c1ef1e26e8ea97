// Closed, softly shaded surfaces: rows of points that go round a middle, one above the other.
import type { Face, Mesh, Vertex } from "../../encode/model";

/** One row of a tube, lying level. */
export interface Ring {
  readonly up: number;
  /** Half its width and depth. */
  readonly reach: readonly [x: number, z: number];
  readonly at?: readonly [x: number, z: number];
  /** The group that animations move it with. */
  readonly group?: number;
}

/** A colour as models hold it, for a face between two rows and two columns. */
export type Paint = number | ((row: number, column: number) => number);

export interface Surface {
  /** From the lowest to the topmost. */
  readonly rows: readonly (readonly Vertex[])[];
  /** The group of each row's vertices. */
  readonly groups?: readonly (number | undefined)[];
  /** Undefined leaves a hole. */
  readonly colour: number | ((row: number, column: number) => number | undefined);
}

/** Columns go round counter-clockwise as one looks down, beginning at the front. */
export function surface({ rows, groups = [], colour }: Surface): Mesh {
  const vertices: Vertex[] = [];
  const faces: Face[] = [];
  const numbers = new Map<string, number>();
  const vertexGroups: number[] = [];
  // Points that fall together are one vertex, so that the shading goes on across them.
  const vertex = (row: number, column: number): number => {
    const point = rows[row][column];
    const key = `${point}/${groups[row]}`;
    const known = numbers.get(key);
    if (known !== undefined) return known;
    const group = groups[row];
    if (group !== undefined) vertexGroups[vertices.length] = group;
    numbers.set(key, vertices.length);
    return vertices.push(point) - 1;
  };
  const face = (look: number, ...corners: [number, number, number]) => {
    if (new Set(corners).size === 3) faces.push({ corners, colour: look });
  };
  rows.slice(1).forEach((upper, row) => {
    upper.forEach((_, column) => {
      const look = typeof colour === "number" ? colour : colour(row, column);
      if (look === undefined) return;
      const next = (column + 1) % upper.length;
      const [a, b] = [vertex(row, column), vertex(row, next)];
      const [c, d] = [vertex(row + 1, column), vertex(row + 1, next)];
      // Both halves of a body are cut the same way.
      if (column * 2 < upper.length) {
        face(look, d, c, a);
        face(look, b, d, a);
      } else {
        face(look, b, c, a);
        face(look, d, c, b);
      }
    });
  });
  return { vertices, faces, ...(vertexGroups.length > 0 && { groups: vertexGroups }) };
}

/** A limb, a vessel, a handle: rings from the lowest to the topmost, closed at both ends. */
export function tube(colour: Paint, sides: number, ...rings: readonly Ring[]): Mesh {
  const ends = [rings[0], ...rings, rings[rings.length - 1]];
  const last = ends.length - 1;
  return surface({
    rows: ends.map(({ up, reach: [x, z], at = [0, 0] }, row) =>
      Array.from({ length: sides }, (_, column) => {
        const angle = (column / sides) * 2 * Math.PI;
        const open = row === 0 || row === last ? 0 : 1;
        return [
          Math.round(at[0] + open * x * Math.sin(angle)),
          -Math.round(up),
          Math.round(at[1] - open * z * Math.cos(angle)),
        ];
      }),
    ),
    groups: ends.map(({ group }) => group),
    colour:
      typeof colour === "number"
        ? colour
        : (row, column) => colour(Math.min(Math.max(row - 1, 0), rings.length - 2), column),
  });
}
