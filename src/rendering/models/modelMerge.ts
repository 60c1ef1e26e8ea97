// Makes one model of several.
import { emptyModel, type Model, particleAt } from "./model";
import { SkeletalWeightBuilder } from "./skeletalWeights";

/**
 * Joins unlit parts. Vertices at one place become one vertex, which keeps the label, emitter and
 * weights of the first; those that no face or texture uses are left out.
 */
export function mergeModels(segments: readonly Model[]): Model {
  const merged = mergeFaces(segments);
  merged.modelFileId = segments[0]?.modelFileId ?? merged.modelFileId;
  merged.depthCheck = segments.some((part) => part.depthCheck);
  merged.colours = joinColumns(segments, Int16Array, (part) => part.colours ?? 0);
  merged.drawType = joinColumns(segments, Int32Array, (part) => part.drawType ?? 0);
  merged.faceLabels = joinColumns(segments, Int32Array, (part) => part.faceLabels ?? -1);
  if (merged.texturesCount > 0) merged.textureTypes = new Int8Array(merged.texturesCount);

  // Damaged faces may name vertices that aren't there. They count as one more, at the origin.
  const capacity = sumOf(segments, (part) => part.verticesCount) + 1;
  merged.verticesX = new Int32Array(capacity);
  merged.verticesY = new Int32Array(capacity);
  merged.verticesZ = new Int32Array(capacity);
  merged.vertexLabels = new Int32Array(capacity);
  if (segments.some((part) => part.verticesParticle !== null)) {
    merged.verticesParticle = new Int32Array(capacity);
  }
  const hasWeights = segments.some((part) => part.skeletal !== null);
  const weights = hasWeights ? new SkeletalWeightBuilder() : null;
  joinCorners(merged, segments, vertexWelder(merged, weights));
  merged.skeletal = weights?.build() ?? null;
  return merged;
}

/** Joins two lit models for drawing. What only animation or lighting would need is left out. */
export function mergeLitModels(first: Model, second: Model): Model {
  const parts = [first, second];
  const merged = mergeFaces(parts);
  const { trianglesCount } = merged;
  const lit = (colourOf: (part: Model) => Int32Array | null) =>
    joinColumns(parts, Int32Array, (part) => colourOf(part) ?? 0) ?? new Int32Array(trianglesCount);
  merged.coloursX = lit((part) => part.coloursX);
  merged.coloursY = lit((part) => part.coloursY);
  merged.coloursZ = lit((part) => part.coloursZ);
  // Drawing looks into the base colours too, though only for marks that no merged model has.
  merged.colours = new Int16Array(trianglesCount);

  merged.verticesCount = first.verticesCount + second.verticesCount;
  for (const axis of ["verticesX", "verticesY", "verticesZ"] as const) {
    const joined = new Int32Array(merged.verticesCount);
    joined.set(first[axis].subarray(0, first.verticesCount));
    joined.set(second[axis].subarray(0, second.verticesCount), first.verticesCount);
    merged[axis] = joined;
  }
  const starts = [0, first.verticesCount];
  parts.forEach(({ verticesCount, verticesParticle }, part) => {
    if (verticesParticle === null) return;
    // A cape goes on glowing while its wearer casts a spell.
    merged.verticesParticle ??= new Int32Array(merged.verticesCount);
    merged.verticesParticle.set(verticesParticle.subarray(0, verticesCount), starts[part]);
  });
  joinCorners(merged, parts, (_, vertex, part) => starts[part] + vertex);
  return merged;
}

/** What both kinds of merged models take over of their faces. */
function mergeFaces(parts: readonly Model[]): Model {
  const merged = emptyModel();
  merged.trianglesCount = sumOf(parts, (part) => part.trianglesCount);
  merged.texturesCount = sumOf(parts, (part) => part.texturesCount);
  merged.priority = parts.find((part) => part.renderPriorities === null)?.priority ?? -1;
  merged.renderPriorities = joinColumns(
    parts,
    Int8Array,
    (part) => part.renderPriorities ?? part.priority,
  );
  merged.triangleAlpha = joinColumns(parts, Int8Array, (part) => part.triangleAlpha ?? 0);
  merged.materials = joinColumns(parts, Int16Array, (part) => part.materials ?? -1);
  merged.textures = joinColumns(parts, Int8Array, (part) => part.textures ?? -1);
  return merged;
}

/** Joins what the parts say of their faces. Null if a single value, and no list, stands for all. */
function joinColumns<T extends Int8Array | Int16Array | Int32Array>(
  parts: readonly Model[],
  List: new (length: number) => T,
  columnOf: (part: Model) => T | number,
): T | null {
  const columns = parts.map(columnOf);
  if (columns.every((column) => typeof column === "number" && column === columns[0])) return null;
  const joined = new List(sumOf(parts, (part) => part.trianglesCount));
  let start = 0;
  parts.forEach(({ trianglesCount }, i) => {
    const column = columns[i];
    if (typeof column === "number") joined.fill(column, start, start + trianglesCount);
    else joined.set(column.subarray(0, trianglesCount), start);
    start += trianglesCount;
  });
  return joined;
}

/** Fills in the corners of faces and texture triangles; `place` tells a vertex's new number. */
function joinCorners(
  merged: Model,
  parts: readonly Model[],
  place: (part: Model, vertex: number, partNumber: number) => number,
): void {
  const { trianglesCount, texturesCount, textures } = merged;
  merged.trianglesX = new Int32Array(trianglesCount);
  merged.trianglesY = new Int32Array(trianglesCount);
  merged.trianglesZ = new Int32Array(trianglesCount);
  const texturesX = new Int16Array(texturesCount);
  const texturesY = new Int16Array(texturesCount);
  const texturesZ = new Int16Array(texturesCount);
  let face = 0;
  let texture = 0;
  parts.forEach((part, number) => {
    for (let i = 0; i < part.trianglesCount; i++) {
      merged.trianglesX[face] = place(part, part.trianglesX[i], number);
      merged.trianglesY[face] = place(part, part.trianglesY[i], number);
      merged.trianglesZ[face] = place(part, part.trianglesZ[i], number);
      if (textures !== null && textures[face] !== -1) textures[face] += texture;
      face++;
    }
    if (part.texturesX === null || part.texturesY === null || part.texturesZ === null) return;
    for (let i = 0; i < part.texturesCount; i++) {
      texturesX[texture] = place(part, part.texturesX[i] & 0xffff, number);
      texturesY[texture] = place(part, part.texturesY[i] & 0xffff, number);
      texturesZ[texture] = place(part, part.texturesZ[i] & 0xffff, number);
      texture++;
    }
  });
  if (texturesCount === 0) return;
  merged.texturesX = texturesX;
  merged.texturesY = texturesY;
  merged.texturesZ = texturesZ;
}

const sumOf = (parts: readonly Model[], countOf: (part: Model) => number): number =>
  parts.reduce((sum, part) => sum + countOf(part), 0);

// ── Welding. ──

/** The merged vertex at the place of a part's vertex, appended if there is none yet. */
export function findOrAppend(
  merged: Model,
  segment: Model,
  vertex: number,
  vertexLabelsWanted: boolean,
  weights: SkeletalWeightBuilder | null = null,
): number {
  const x = segment.verticesX[vertex];
  const y = segment.verticesY[vertex];
  const z = segment.verticesZ[vertex];
  for (let known = 0; known < merged.verticesCount; known++) {
    if (isAt(merged, known, x, y, z)) return known;
  }
  return append(merged, segment, vertex, vertexLabelsWanted, weights);
}

/** Does the same with an open hash table, so that large bodies take no longer per vertex. */
function vertexWelder(
  merged: Model,
  weights: SkeletalWeightBuilder | null,
): (part: Model, vertex: number) => number {
  // Holds 1 + the vertex. At most half full, and its size is a power of two.
  const slots = new Int32Array(2 ** Math.ceil(Math.log2(2 * merged.verticesX.length)));
  const mask = slots.length - 1;
  return (part, vertex) => {
    const x = part.verticesX[vertex] | 0;
    const y = part.verticesY[vertex] | 0;
    const z = part.verticesZ[vertex] | 0;
    let slot = hashOf(x, y, z) & mask;
    while (slots[slot] > 0) {
      const known = slots[slot] - 1;
      if (isAt(merged, known, x, y, z)) return known;
      slot = (slot + 1) & mask;
    }
    slots[slot] = 1 + append(merged, part, vertex, true, weights);
    return slots[slot] - 1;
  };
}

function hashOf(x: number, y: number, z: number): number {
  const mixed = Math.imul(x, 0x9e3779b1) ^ Math.imul(y, 0x85ebca6b) ^ Math.imul(z, 0xc2b2ae35);
  return mixed ^ (mixed >>> 15);
}

const isAt = (model: Model, vertex: number, x: number, y: number, z: number): boolean =>
  model.verticesX[vertex] === x && model.verticesY[vertex] === y && model.verticesZ[vertex] === z;

function append(
  merged: Model,
  part: Model,
  vertex: number,
  vertexLabelsWanted: boolean,
  weights: SkeletalWeightBuilder | null,
): number {
  const added = merged.verticesCount++;
  merged.verticesX[added] = part.verticesX[vertex];
  merged.verticesY[added] = part.verticesY[vertex];
  merged.verticesZ[added] = part.verticesZ[vertex];
  if (merged.verticesParticle !== null) merged.verticesParticle[added] = particleAt(part, vertex);
  if (vertexLabelsWanted && merged.vertexLabels !== null && part.vertexLabels !== null) {
    merged.vertexLabels[added] = part.vertexLabels[vertex];
  }
  if (weights !== null) {
    if (part.skeletal === null) weights.pushEmpty();
    else weights.copyVertex(part.skeletal, vertex);
  }
  return added;
}
