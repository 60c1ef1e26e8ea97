// What models cost until they can be drawn: 1,000 files of all formats, and a body merged of 12 parts.
// The two steps that a plain search makes quadratic stand beside that search.
import assert from "node:assert/strict";
import { measure } from "mitata";
import { decodeModel } from "../src/rendering/models/files/modelDecode";
import type { Model, ModelSourceFlags } from "../src/rendering/models/model";
import { copyModel } from "../src/rendering/models/modelCopy";
import { light } from "../src/rendering/models/modelLight";
import { findOrAppend, mergeModels } from "../src/rendering/models/modelMerge";
import { filter } from "../src/rendering/models/modelTransform";
import {
  hm3File,
  legacyFile,
  type ModelContent,
  new718File,
  type Three,
  type2File,
  type3File,
} from "../test/rendering/modelFiles";
import { seededRandom } from "../test/rendering/random";

const FILES = 1000;
const PARTS = 12;
const PART_VERTICES = 500;

/**
 * One sequence feeds files, faces and parts in turn, so another draw early on changes all the
 * models after it.
 */
const random = seededRandom(6);
const { between, oneIn } = random;

/** A bent sheet, whose faces are chained in strips as those of real models are. */
function sheet(facesCount: number): ModelContent {
  // Two faces fill a cell, so 200 faces need 10 by 10 cells and 11 vertices a side. Any remainder
  // rounds up: 201 faces give a side of 12.
  const width = Math.ceil(Math.sqrt(facesCount / 2)) + 1;
  const vertices = Array.from({ length: width * width }, (_, i) => ({
    at: [(i % width) * 9, between(-90, 0), Math.floor(i / width) * 9] as Three,
    label: between(0, 40),
  }));
  const faces: ModelContent["faces"][number][] = [];
  for (let at = 0; faces.length < facesCount; at++) {
    // The last vertex of a row has no neighbour to its right and starts no cell. With a side of
    // 11, vertex 0 gives the faces 0, 11, 1 and 1, 11, 12, and vertex 10 is skipped.
    if (at % width === width - 1) continue;
    const looks = { colour: between(0, 65535), type: oneIn(4) ? 1 : 0, priority: between(0, 11) };
    // Faces come in pairs with the same looks, so an odd count ends one higher than asked.
    faces.push({ corners: [at, at + width, at + 1], ...looks });
    faces.push({ corners: [at + 1, at + width, at + width + 1], ...looks });
  }
  return { vertices, faces };
}

const FORMATS: readonly [write: (content: ModelContent) => Uint8Array, source: ModelSourceFlags][] =
  [
    [type2File, { varn: true }],
    [type3File, { varn: true }],
    [legacyFile, { varn: true }],
    [legacyFile, { custom: true }],
    [(content) => new718File(content), {}],
    [(content) => hm3File(content), {}],
  ];
/**
 * Formats take turns by index, so each sixth file has the same one; the legacy format stands in
 * the list twice, with different source flags.
 */
const files = Array.from({ length: FILES }, (_, i) => {
  const [write, source] = FORMATS[i % FORMATS.length];
  return { data: write(sheet(between(200, 5000))), source };
});
/**
 * With nothing shared, a copy can be lit or extended without changing the model it came from.
 */
const OWN = { shareColours: false, shareAlpha: false, shareVertices: false, shareMaterials: false };

/** `filter` as one would write it first: each face against each other one. */
function isolatedPlainly({ trianglesCount, trianglesX, trianglesY, trianglesZ }: Model): number[] {
  // Corners are compared only with the same corner of the other face. The faces 0, 11, 1 and 1,
  // 11, 12 touch through the 11 in second place; the 1 would not count, as it is third in one and
  // first in the other.
  const isolated: number[] = [];
  for (let face = 0; face < trianglesCount; face++) {
    let touches = false;
    // Stops at the first neighbour, but starts from face 0 each time. In a sheet the neighbours
    // lie close to the face's own index, so the work still grows with the square of the count.
    for (let other = 0; other < trianglesCount && !touches; other++) {
      touches =
        other !== face &&
        (trianglesX[other] === trianglesX[face] ||
          trianglesY[other] === trianglesY[face] ||
          trianglesZ[other] === trianglesZ[face]);
    }
    if (!touches) isolated.push(face);
  }
  return isolated;
}

async function time(name: string, work: () => unknown): Promise<number> {
  // Samples are in nanoseconds; dividing by 1e6 gives milliseconds.
  const { samples } = await measure(work, { min_samples: 12 });
  const median = samples.toSorted((a, b) => a - b)[samples.length >> 1] / 1e6;
  console.log(`  ${name}: median ${median.toFixed(3)} ms`);
  return median;
}

const bytes = files.reduce((sum, { data }) => sum + data.length, 0);
console.log(`${FILES} files, ${(bytes / 1e6).toFixed(1)} MB`);
const decodeAll = () => files.map(({ data, source }) => decodeModel(data, source));
const models = decodeAll();
await time("decode", decodeAll);
await time("filter", () => models.forEach(filter));
const copies = () => models.map((model) => copyModel(model, OWN));
await time("copy", copies);
// Lighting changes its model, so each run lights fresh copies. The cost of light alone is this
// figure less that of the copies.
await time("copy and light", () => {
  for (const copy of copies()) light(copy, 64, 768, -30, -150, -30);
});

const largest = models.reduce((a, b) => (b.trianglesCount > a.trianglesCount ? b : a));
largest.drawType ??= new Int32Array(largest.trianglesCount);
// The sheet alone has no face without neighbours.
largest.trianglesX[3] = largest.trianglesY[3] = largest.trianglesZ[3] = 60000;
// The models were filtered above, so old marks are dropped first; the faces found next come from
// this one call.
largest.triangleAlpha = null;
filter(largest);
/**
 * A face counts as hidden when its alpha isn't 0. Just face 3 should be: its corners are 60000,
 * far above the 2,601 vertices of the largest possible sheet, so no other face shares them.
 */
const hidden = Array.from(largest.triangleAlpha ?? []).flatMap((alpha, i) => (alpha ? [i] : []));
assert.deepEqual(hidden, isolatedPlainly(largest));
assert.equal(hidden.length, 1);
console.log(`filter of ${largest.trianglesCount} faces`);
await time("as it is", () => filter(largest));
await time("by comparing faces", () => isolatedPlainly(largest));

const parts = Array.from({ length: PARTS }, () => {
  // 500 vertices work out to about 912.6 faces, which the sheet rounds up to 914 faces on a grid
  // of 23 by 23.
  const part = decodeModel(legacyFile(sheet(2 * (Math.sqrt(PART_VERTICES) - 1) ** 2)), true);
  // Whole steps of 9, the spacing of the sheet, keep the columns of overlapping parts aligned, so
  // that some vertices can coincide and be merged.
  const start = between(-40, 40) * 9;
  for (let vertex = 0; vertex < part.verticesCount; vertex++) part.verticesX[vertex] += start;
  return part;
});
function mergePlainly(): Model {
  const merged = copyModel(mergeModels([]), OWN);
  // Room for the case that no vertices coincide. Writes past the end of a typed array are dropped
  // silently, so less room would lose vertices.
  const room = parts.reduce((sum, part) => sum + part.verticesCount, 0);
  merged.verticesX = new Int32Array(room);
  merged.verticesY = new Int32Array(room);
  merged.verticesZ = new Int32Array(room);
  // Vertices are numbered in the order in which faces first use them. The comparison below goes
  // index by index, so parts, faces and corners must be visited in this order.
  for (const part of parts) {
    for (let face = 0; face < part.trianglesCount; face++) {
      findOrAppend(merged, part, part.trianglesX[face], true);
      findOrAppend(merged, part, part.trianglesY[face], true);
      findOrAppend(merged, part, part.trianglesZ[face], true);
    }
  }
  return merged;
}
const merged = mergeModels(parts);
const plainly = mergePlainly();
assert.equal(merged.verticesCount, plainly.verticesCount);
for (const axis of ["verticesX", "verticesY", "verticesZ"] as const) {
  // The arrays may be longer than the vertices in use, so only the used part is compared.
  const used = merged[axis].subarray(0, merged.verticesCount);
  assert.deepEqual(used, plainly[axis].subarray(0, merged.verticesCount));
}
console.log(`merge of ${PARTS} parts into ${merged.verticesCount} vertices`);
await time("as it is", () => mergeModels(parts));
await time("by searching vertices", mergePlainly);
