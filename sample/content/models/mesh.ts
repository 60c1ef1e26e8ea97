// Builds models from a few solid parts. Heights count upwards here; the client's count downwards.
import { packColour } from "../../encode/colour";
import type { Face, Mesh, Vertex } from "../../encode/model";

type Corners = Face["corners"];

/** A block that may taper: its lower and upper face lie level, each with its own size and middle. */
export interface Block {
  readonly colour: number;
  /** From the ground: where it begins and ends. */
  readonly from: number;
  readonly to: number;
  /** Half its width and depth, below and above. */
  readonly foot: readonly [number, number];
  readonly top?: readonly [number, number];
  /** The middle of its lower face. */
  readonly at?: readonly [x: number, z: number];
  /** How far the upper face is shifted from there. */
  readonly lean?: readonly [x: number, z: number];
  /** 4 makes a box; more make a round post. */
  readonly sides?: number;
  /** Has no upper face: it would lie within another block and show through at the edges. */
  readonly covered?: boolean;
}

export function block(part: Block): Mesh {
  const { colour, from, to, foot, top = foot, at = [0, 0], lean = [0, 0], sides = 4 } = part;
  const { covered = false } = part;
  const ring = (y: number, [rx, rz]: readonly [number, number], x: number, z: number): Vertex[] =>
    Array.from({ length: sides }, (_, corner) => {
      const angle = ((corner + 0.5) / sides) * 2 * Math.PI;
      const reach = 1 / Math.cos(Math.PI / sides); // the sides, not the corners, keep the distance
      return [
        Math.round(x + rx * reach * Math.cos(angle)),
        -y,
        Math.round(z + rz * reach * Math.sin(angle)),
      ];
    });
  const vertices = [
    ...ring(from, foot, at[0], at[1]),
    ...ring(to, top, at[0] + lean[0], at[1] + lean[1]),
  ];
  const walls: Corners[] = [];
  const ends: Corners[] = [];
  for (let side = 0; side < sides; side++) {
    const next = (side + 1) % sides;
    walls.push([side, next, sides + side], [next, sides + next, sides + side]);
    if (side < 2) continue;
    ends.push([0, side - 1, side]);
    if (!covered) ends.push([sides, sides + side - 1, sides + side]);
  }
  // Ends are flat, or the soft shading of round walls would take on their light and their shadow.
  const faces = [
    ...outward(vertices, walls, { colour: packColour(colour), flat: sides === 4 }),
    ...outward(vertices, ends, { colour: packColour(colour), flat: true }),
  ];
  return { vertices, faces };
}

export function join(...parts: readonly Mesh[]): Mesh {
  const vertices: Vertex[] = [];
  const faces: Face[] = [];
  const groups: number[] = [];
  for (const part of parts) {
    const first = vertices.length;
    const moved = ([a, b, c]: Corners) => [a + first, b + first, c + first] as const;
    vertices.push(...part.vertices);
    part.groups?.forEach((group, at) => {
      groups[first + at] = group;
    });
    for (const { texture, ...face } of part.faces) {
      const picture = texture && { ...texture, corners: moved(texture.corners) };
      faces.push({ ...face, corners: moved(face.corners), ...(picture && { texture: picture }) });
    }
  }
  return { vertices, faces, ...(groups.length > 0 && { groups }) };
}

/** Round blocks, each as wide as the top of the one that it stands on, shaded as one surface. */
export function stack(...parts: readonly Block[]): Mesh {
  const top = parts.length - 1;
  const blocks = parts.map((part, at) => block({ ...part, covered: at < top }));
  const { vertices, faces } = join(...blocks);
  const places = vertices.map(String);
  const shared = (vertex: number) => places.indexOf(places[vertex]);
  return {
    vertices,
    faces: faces.map(({ corners: [a, b, c], ...face }) => ({
      ...face,
      corners: [shared(a), shared(b), shared(c)],
    })),
  };
}

/** A thin sheet that shows a picture on both sides. Its corners go round from the upper left. */
export function sheet(texture: number, corners: readonly [Vertex, Vertex, Vertex, Vertex]): Mesh {
  const picture = { id: texture, corners: [0, 1, 3] } as const;
  const halves: readonly Corners[] = [
    [0, 1, 2],
    [0, 2, 3],
    [2, 1, 0],
    [3, 2, 0],
  ];
  return {
    vertices: corners,
    faces: halves.map((half) => ({ corners: half, colour: 0, texture: picture })),
  };
}

/** What an animation moves as one. */
export const grouped = (group: number, mesh: Mesh): Mesh => ({
  ...mesh,
  groups: mesh.vertices.map(() => group),
});

/** The same part on the other side. */
export function mirrored({ vertices, faces, ...mesh }: Mesh): Mesh {
  return {
    ...mesh,
    vertices: vertices.map(([x, y, z]) => [-x, y, z]),
    faces: faces.map(({ corners: [a, b, c], ...face }) => ({ ...face, corners: [c, b, a] })),
  };
}

/** Small parts that lie close upon a large one, and would else vanish behind it. */
export function upon(mesh: Mesh, layer = 1): Mesh {
  return { ...mesh, faces: mesh.faces.map((face) => ({ ...face, layer })) };
}

/** A layer whose faces are drawn before or after layers 0 to 2, by whether they are farther away. */
const FLOATING = 10;

/** Parts that stand around those of layers 1 and 2: now before them, now behind. */
export const around = (mesh: Mesh): Mesh => upon(mesh, FLOATING);

/** Turns every face of a convex solid to the outside, and drops those without area. */
function outward(
  vertices: readonly Vertex[],
  faces: readonly Corners[],
  look: Omit<Face, "corners">,
): Face[] {
  const middle = [0, 1, 2].map(
    (axis) => vertices.reduce((sum, vertex) => sum + vertex[axis], 0) / vertices.length,
  );
  return faces.flatMap(([a, b, c]) => {
    const [p, q, r] = [vertices[a], vertices[b], vertices[c]];
    const [u, v] = [minus(p, q), minus(r, q)];
    const across = [
      u[1] * v[2] - u[2] * v[1],
      u[2] * v[0] - u[0] * v[2],
      u[0] * v[1] - u[1] * v[0],
    ];
    const facing = minus(q, middle).reduce((sum, part, axis) => sum + part * across[axis], 0);
    if (across.every((part) => part === 0)) return [];
    return [{ corners: facing < 0 ? [a, b, c] : [c, b, a], ...look }];
  });
}

const minus = (a: ArrayLike<number>, b: ArrayLike<number>) =>
  [0, 1, 2].map((axis) => a[axis] - b[axis]);
