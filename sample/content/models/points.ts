// Points of a model that show nothing: joints, and where particles come from.
import type { Face, Mesh, Vertex } from "../../encode/model";

/**
 * Clients that join models keep only vertices of faces, so that each point gets one without area. They
 * also take vertices in the same place for one.
 */
export function withPoints(mesh: Mesh, points: readonly Vertex[], groups: readonly number[] = []) {
  const first = mesh.vertices.length;
  const faces = points.map((_, at): Face => {
    const point = first + at;
    return { corners: [point, point, point], colour: 0 };
  });
  return {
    vertices: [...mesh.vertices, ...points],
    faces: [...mesh.faces, ...faces],
    ...(groups.length > 0 && { groups: [...(mesh.groups ?? []), ...groups] }),
  };
}

/** What can be seen of a model. */
export const visible = ({ faces }: Mesh): Face[] =>
  faces.filter(({ corners }) => new Set(corners).size > 1);
