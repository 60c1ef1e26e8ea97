// The order in which the faces of a model are painted, worked out by plain sorting.
import type { ModelProjector } from "../../src/rendering/models/drawing/ModelProjector";
import { HIDDEN_FACE, type Model } from "../../src/rendering/models/model";

/** The order of the faces by the rules, from what the projector knows of the vertices. */
export function plainOrder(
  { vertexScreenX, vertexScreenY, vertexScreenZ }: ModelProjector,
  model: Model,
): number[] {
  // The depth row of a face: the mean of its three corners, cut towards 0, then moved by
  // diagonal3DAboveOrigin.
  const rowOf = (face: number) => {
    const { trianglesX, trianglesY, trianglesZ, diagonal3DAboveOrigin } = model;
    const corners = [trianglesX[face], trianglesY[face], trianglesZ[face]];
    const depth = corners.reduce((sum, corner) => sum + vertexScreenZ[corner], 0);
    return Math.trunc(depth / 3) + diagonal3DAboveOrigin;
  };
  const isFront = (face: number) => {
    const corners = [model.trianglesX[face], model.trianglesY[face], model.trianglesZ[face]];
    const [a, b, c] = corners.map((corner) => [vertexScreenX[corner], vertexScreenY[corner]]);
    // The sign of the cross product tells which way the corners turn on the screen; a face seen
    // edge-on gives 0 and is left out.
    return (a[0] - b[0]) * (c[1] - b[1]) - (a[1] - b[1]) * (c[0] - b[0]) > 0;
  };
  // Farthest first. The sort is stable, so faces of one row keep the order of their numbers.
  const byDepth = Array.from({ length: model.trianglesCount }, (_, face) => face)
    .filter((face) => model.coloursZ?.[face] !== HIDDEN_FACE && isFront(face))
    .filter((face) => rowOf(face) < model.diagonal3D)
    .sort((a, b) => rowOf(b) - rowOf(a));
  const priorities = model.renderPriorities;
  if (priorities === null) return byDepth;

  const of = (...wanted: number[]) => byDepth.filter((face) => wanted.includes(priorities[face]));
  const average = (...wanted: number[]) => {
    const rows = of(...wanted).map(rowOf);
    // 0 if no face has these priorities; otherwise rows 7 and 8, for example, give 7.
    return rows.length && Math.trunc(rows.reduce((sum, row) => sum + row) / rows.length);
  };
  const floating = [...of(10), ...of(11)];
  const order: number[] = [];
  // Only the head of the queue is compared, so a deep face of priority 11 waits until those of 10
  // ahead of it are gone.
  const float = (depth: number) => {
    while (floating.length > 0 && rowOf(floating[0]) > depth) {
      order.push(floating.shift() as number);
    }
  };
  for (let priority = 0; priority < 10; priority++) {
    if (priority === 0) float(average(1, 2));
    if (priority === 3) float(average(3, 4));
    if (priority === 5) float(average(6, 8));
    order.push(...of(priority));
  }
  // Floating faces that were never deep enough are painted last, over the rest.
  return [...order, ...floating];
}
