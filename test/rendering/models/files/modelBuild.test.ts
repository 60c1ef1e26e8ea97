/*
 * Checks the way from a file number to a finished model: which archive holds it, how the decoded
 * model is altered for its edition, and what happens if the file is missing or damaged. Files are
 * encoded by helpers from one small square and read back through buildModel or fetchModel. The
 * last tests stamp particle marks on models directly, without any file.
 */
import { describe, expect, test, vi } from "vitest";
import {
  ATTACH_ALL_B,
  ATTACH_ALL_D,
  stampParticleAttachments,
  stampVertices,
} from "../../../../src/rendering/models/drawing/particleStamps";
import { buildModel } from "../../../../src/rendering/models/files/modelBuild";
import { resolveModelSource } from "../../../../src/rendering/models/files/modelSource";
import type { ModelSourceFlags } from "../../../../src/rendering/models/model";
import {
  hm3File,
  legacyFile,
  type ModelContent,
  new718File,
  type2File,
  type3File,
} from "../../modelFiles";
import { modelOf } from "../../modelOf";

const square: ModelContent = {
  vertices: [{ at: [0, 0, 0] }, { at: [9, 0, 0] }, { at: [9, 9, 0] }, { at: [0, 9, 0] }],
  faces: [
    { corners: [0, 1, 2], priority: 3 },
    { corners: [0, 2, 3], priority: 4 },
  ],
};
/**
 * The files store a material as its number plus one, so -1 becomes 0 and stands for none.
 */
const textured = (...materials: readonly number[]): ModelContent => ({
  ...square,
  faces: square.faces.map((face, i) => ({ ...face, material: materials[i] + 1 })),
});
const finish = (data: Uint8Array, source: ModelSourceFlags = {}, file = 1, isObject = false) =>
  buildModel(data, source, { file, isObject });

// The rows with several flags show which one wins: custom comes before the others. models_742
// counts its files from 65501, so that number becomes 0, while the others keep the number they
// were asked for.
test.each<[number, ModelSourceFlags, string, number?]>([
  [65501, { is718: true, varn: true }, "models_742", 0],
  [65500, { is718: true, hm3: true }, "models_718"],
  [70000, { custom: true, is718: true, varn: true, hm3: true }, "models_custom"],
  [5, { varn: true, hm3: true }, "models_vn"],
  [1570, {}, "models_vn"],
  [1570, { custom: true }, "models_custom"],
  [65501, { hm3: true }, "models_hm3"],
  [65501, {}, "models_667"],
])("model %i of %j is in %s", (file, flags, archive, archiveFile = file) => {
  expect(resolveModelSource(file, flags)).toEqual({ archive, file: archiveFile });
});

describe("what the editions differ in", () => {
  test("only scenery keeps the order of its faces", () => {
    const prioritiesOf = (file: number, isObject: boolean) => [
      ...(finish(type2File(square), { varn: true }, file, isObject).renderPriorities ?? []),
    ];
    expect(prioritiesOf(1, true)).toEqual([3, 4]);
    // The same file as scenery loses its priorities under this number, so being an object isn't
    // enough.
    expect(prioritiesOf(33103, true)).toEqual([10, 10]);
    expect(prioritiesOf(1, false)).toEqual([10, 10]);
  });

  test("newer models lose their textures, but for a few; the cache's own ones are forgotten", () => {
    const materialsOf = (data: Uint8Array, file: number) => {
      const { materials, textures, texturesCount, depthCheck } = finish(data, {}, file);
      expect(depthCheck).toBe(true);
      // Puts the materials, whether textures are left and how many there are into one list, or
      // gives null if the materials are gone.
      return materials && [...materials, textures !== null, texturesCount];
    };
    expect(materialsOf(new718File(textured(93, 94)), 1)).toBeNull();
    expect(materialsOf(hm3File(textured(93, 94)), 1)).toBeNull();
    expect(materialsOf(new718File(textured(93, 94)), 2403)?.slice(0, 2)).toEqual([93, 255]);
    expect(materialsOf(new718File(textured(254, -1)), 2403)?.slice(0, 2)).toEqual([255, -1]);
    const vintage = finish(type3File(textured(200, -1)), { varn: true });
    expect([...(vintage.materials ?? [])]).toEqual([200, -1]);
  });
});

test("missing and damaged files are null, and counted", async () => {
  // Test files share their modules, and others decode models too: this one counts from zero.
  vi.resetModules();
  // Imported after the reset, so that this copy of the module has counters of its own. The import
  // at the top would still give the old copy.
  const { fetchModel, modelDecodeStats } = await import(
    "../../../../src/rendering/models/files/modelBuild"
  );
  const asked: string[] = [];
  const nothing = (archive: string, file: number) => {
    asked.push(`${archive} ${file}`);
    return null;
  };
  for (let i = 0; i < 13; i++) expect(fetchModel(65510, { is718: true }, nothing)).toBeNull();
  expect(asked[0]).toBe("models_742 9");
  const { missingSamples, samples } = modelDecodeStats;
  // All 13 misses are counted, but no more than 12 are kept as samples. File 65510 is number 9 of
  // its archive, as 65510 - 65501 = 9.
  expect([modelDecodeStats.missing, missingSamples.length]).toEqual([13, 12]);
  expect(missingSamples[0]).toMatchObject({ file: 65510, archive: "models_742", archiveFile: 9 });

  // The second face has a corner that isn't there.
  const [first, second] = square.faces;
  // The square has vertices 0 to 3, so corner 4 points past the end.
  const damaged = legacyFile({ ...square, faces: [first, { ...second, corners: [0, 2, 4] }] });
  for (let i = 0; i < 9; i++) expect(fetchModel(7, { custom: true }, () => damaged)).toBeNull();
  expect(fetchModel(7, {}, () => new Uint8Array(0))).toBeNull();
  // Nine damaged files and an empty one make ten failures, of which eight are kept as samples. The
  // empty file is counted under old718 as well.
  expect([modelDecodeStats.failures, samples.length]).toEqual([10, 8]);
  expect(modelDecodeStats.byFormatFailed.old718).toBe(10);
  expect(samples[0]).toMatchObject({ file: 7, length: damaged.length, format: "old718" });
  expect(samples[0].message).toContain("face 1");

  expect(fetchModel(1570, {}, () => type2File(square))?.modelFileId).toBe(1570);
  expect(modelDecodeStats.byFormat.type2).toBe(1);
});

describe("particles", () => {
  const stampsOf = (file: number, count = 600) => {
    const model = modelOf(new Array(count).fill([0, 0, 0]), []);
    stampParticleAttachments(model, file);
    const { verticesParticle } = model;
    // Null means that the model got no array of marks at all; an empty list means that it has one
    // without any mark.
    if (verticesParticle === null) return null;
    return [...verticesParticle].flatMap((stamp, vertex) => (stamp ? [[vertex, stamp]] : []));
  };

  test("come from the seams of the capes that have them", () => {
    const seam = [121, 146, 147, 148, 149, 151, 167, 168, 169, 170, 218];
    expect(stampsOf(64029)).toEqual(seam.map((vertex) => [vertex, 18]));
    expect(stampsOf(70951)).toEqual([[52, 27]]);
    expect(stampsOf(64027)).toBeNull();
    // A model without vertices has none of the seam's vertices; they are skipped without an error.
    expect(stampsOf(29026, 0)).toEqual([]);
  });

  test("can come from the corners of all faces; the last mark of a vertex counts", () => {
    const model = modelOf(new Array(6).fill([0, 0, 0]), [
      [0, 1, 2],
      [0, 3, 2],
    ]);
    // Vertex 5 belongs to no face and starts with a mark, to show that stamping leaves other marks
    // alone.
    model.verticesParticle = Int32Array.of(0, 0, 0, 0, 0, 9);
    // The entries apply in order. Vertex 0 gets 1 from the first, vertices 1 and 3 get 2 from the
    // second, and vertex 2 ends with 5 from the third. Vertices 6 and -5 don't exist and are
    // passed over.
    stampVertices(model, [
      [ATTACH_ALL_D, 0],
      [ATTACH_ALL_B, 1],
      [2, 4],
      [6, 5],
      [-5, 5],
    ]);
    expect([...model.verticesParticle]).toEqual([1, 2, 5, 2, 0, 9]);
  });
});
