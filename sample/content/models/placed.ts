// Turns and moves a finished part to where it belongs.
import type { Mesh, Vertex } from "../../encode/model";
import { visible } from "./points";

export interface Place {
  readonly at?: readonly [x: number, up: number, z: number];
  /** In degrees: its upper end forwards, then about the upright, then its upper end to the right. */
  readonly tipped?: number;
  readonly turned?: number;
  readonly rolled?: number;
  readonly scale?: number;
}

export function placed(mesh: Mesh, place: Place): Mesh {
  const { at = [0, 0, 0], tipped = 0, turned = 0, rolled = 0, scale = 1 } = place;
  const vertices = mesh.vertices.map(([x, y, z]): Vertex => {
    const [tippedY, tippedZ] = rotated(y, z, tipped);
    const [turnedZ, turnedX] = rotated(tippedZ, x, turned);
    const [rolledY, rolledX] = rotated(tippedY, turnedX, rolled);
    return [
      Math.round(rolledX * scale + at[0]),
      Math.round(rolledY * scale - at[1]),
      Math.round(turnedZ * scale + at[2]),
    ];
  });
  return { ...mesh, vertices };
}

function rotated(a: number, b: number, degrees: number): [number, number] {
  const [sine, cosine] = [Math.sin, Math.cos].map((of) => of((degrees / 180) * Math.PI));
  return [a * cosine - b * sine, b * cosine + a * sine];
}

/** As it lies on the ground when nobody wears or holds it: without joints, its middle at the origin. */
export function laidDown(mesh: Mesh): Mesh {
  const { vertices } = mesh;
  const faces = visible(mesh);
  const used = [...new Set(faces.flatMap(({ corners }) => corners))];
  const shown = used.map((at) => vertices[at]);
  const [x, y, z] = [0, 1, 2].map((axis) => {
    const places = shown.map((vertex) => vertex[axis]);
    const [least, most] = [Math.min(...places), Math.max(...places)];
    return axis === 1 ? most : Math.round((least + most) / 2);
  });
  const numbers = new Map(used.map((old, at) => [old, at]));
  const renumbered = (vertex: number) => numbers.get(vertex) ?? 0;
  return {
    vertices: shown.map((vertex) => [vertex[0] - x, vertex[1] - y, vertex[2] - z]),
    faces: faces.map(({ corners: [a, b, c], ...face }) => ({
      ...face,
      corners: [renumbered(a), renumbered(b), renumbered(c)],
    })),
  };
}
