/*
 * Several models are joined into one, and the numbers of vertices, faces and texture triangles are
 * checked afterwards. mergeModels welds vertices at the same place and takes in those that faces
 * use, in the order in which faces reach them, so corners are renumbered. mergeLitModels joins two
 * models without welding and shifts the second one's numbers by the counts of the first. In both,
 * a column that just one part has is filled with a neutral value for the other.
 */
import { describe, expect, test } from "vitest";
import { emptyModel, type Model } from "../../../src/rendering/models/model";
import {
  findOrAppend,
  mergeLitModels,
  mergeModels,
} from "../../../src/rendering/models/modelMerge";
import type { Three } from "../modelFiles";
import { facesOf, modelOf, randomModel, verticesOf } from "../modelOf";

const corner: Three = [0, 0, 0];
/**
 * Plain arrays compare without regard to the typed array's class, and null stays null so that a
 * missing column can be expected.
 */
const column = (array: ArrayLike<number> | null) => array && Array.from(array);

describe("mergeModels", () => {
  test("vertices are welded as a search through all of them would do it", () => {
    const parts = [1, 2, 3].map((seed) => randomModel(seed, 300, 200));
    const merged = mergeModels(parts);
    // 900 is the most that three parts of 300 vertices can need. findOrAppend has to be called
    // corner by corner in face order, because that order decides the new numbers.
    const expected = { ...emptyModel(), verticesX: new Int32Array(900) };
    expected.verticesY = new Int32Array(900);
    expected.verticesZ = new Int32Array(900);
    const faces = parts.flatMap((part) =>
      facesOf(part).map((face) => face.map((v) => findOrAppend(expected, part, v, false))),
    );
    // Far fewer than 900 vertices shows that the parts really have places in common; otherwise the
    // comparison below would say nothing about welding.
    expect(merged.verticesCount).toBeLessThan(700);
    expect(verticesOf(merged)).toEqual(verticesOf(expected));
    expect(facesOf(merged)).toEqual(faces);
    expect(merged.colours).toEqual(
      Int16Array.from(parts.flatMap((part) => column(part.colours) ?? [])),
    );
  });

  test("what belongs to a vertex stays with its first occurrence", () => {
    // Vertex 0 has bone 4, and vertex 1 has bones 5 and 6, as its offsets run from 1 to 3.
    const one = { offsets: Int32Array.of(0, 1, 3), bones: Int32Array.of(4, 5, 6) };
    const weighted = modelOf(
      [
        [0, 0, 0],
        [1, 0, 0],
      ],
      [[1, 0, 1]],
      {
        vertexLabels: Int32Array.of(7, 8),
        skeletal: { ...one, scales: Int32Array.of(1, 2, 3) },
      },
    );
    const plain = modelOf(
      [
        [1, 0, 0],
        [2, 0, 0],
        [3, 0, 0],
      ],
      [[0, 1, 1]],
      {
        verticesParticle: Int32Array.of(50, 60, 70),
      },
    );
    const merged = mergeModels([weighted, plain]);
    // The first face starts with vertex 1, which therefore becomes number 0. The second part's [1,
    // 0, 0] is found there, [2, 0, 0] is appended, and [3, 0, 0] is dropped because no face uses
    // it.
    expect(verticesOf(merged)).toEqual([
      [1, 0, 0],
      [0, 0, 0],
      [2, 0, 0],
    ]);
    // The merged arrays may be longer than the count of vertices, so the unused rest is cut off.
    const used = (array: Int32Array | null) => column(array)?.slice(0, merged.verticesCount);
    expect(used(merged.vertexLabels)).toEqual([8, 7, 0]);
    // The 50 is lost, since its vertex was already taken over from the first part, which has no
    // particles.
    expect(used(merged.verticesParticle)).toEqual([0, 0, 60]);
    // The weights move with their vertices: bones 5 and 6 now come first, then 4. The vertex from
    // the part without weights gets an empty range, 3 to 3.
    expect(merged.skeletal).toEqual({
      offsets: Int32Array.of(0, 2, 3, 3),
      bones: Int32Array.of(5, 6, 4),
      scales: Int32Array.of(2, 3, 1),
    });
  });

  test("a vertex that isn't there has no weights", () => {
    const skeletal = { bones: Int32Array.of(4), scales: Int32Array.of(255) };
    // Corner 9 lies outside the offsets. The vertex made for it must get an empty range, 1 to 1,
    // and not a count worked out from undefined.
    const damaged = modelOf([[1, 0, 0]], [[0, 0, 9]], {
      skeletal: { ...skeletal, offsets: Int32Array.of(0, 1) },
    });
    expect(mergeModels([damaged]).skeletal).toEqual({
      ...skeletal,
      offsets: Int32Array.of(0, 1, 1),
    });
  });

  // Equal priorities need no column. Different ones are written out face by face, while the model
  // keeps the first. In the last case the first part has a column instead, so the model's priority
  // comes from the second.
  test.each<[string, Partial<Model>, Partial<Model>, number, number[] | null]>([
    ["the same for both", { priority: 10 }, { priority: 10 }, 10, null],
    ["different ones", { priority: 10 }, { priority: 11 }, 10, [10, 11]],
    ["one of faces", { renderPriorities: Int8Array.of(3) }, { priority: 4 }, 4, [3, 4]],
  ])("priorities: %s", (_, first, second, priority, priorities) => {
    const merged = mergeModels([first, second].map((part) => modelOf([corner], [corner], part)));
    expect([merged.priority, column(merged.renderPriorities)]).toEqual([priority, priorities]);
  });

  test("columns that only some parts have, and texture triangles", () => {
    const textured = {
      materials: Int16Array.of(9),
      textures: Int8Array.of(0),
      texturesCount: 1,
      texturesX: Int16Array.of(1),
      texturesY: Int16Array.of(0),
      texturesZ: Int16Array.of(0),
    };
    const vertices: Three[] = [
      [0, 0, 0],
      [5, 5, 5],
    ];
    const first = modelOf(vertices, [corner], { ...textured, depthCheck: true, modelFileId: 77 });
    const second = modelOf(vertices, [corner], {
      triangleAlpha: Int8Array.of(5),
      faceLabels: Int32Array.of(6),
    });
    // One texture triangle comes before this part's own, so its number 127 becomes 128, which a
    // signed byte holds as -128.
    const third = modelOf(vertices, [corner], { ...textured, textures: Int8Array.of(127) });
    const merged = mergeModels([first, second, third]);
    expect(column(merged.materials)).toEqual([9, -1, 9]);
    // Numbers of texture triangles are bytes.
    expect(column(merged.textures)).toEqual([0, -1, -128]);
    // The neutral value depends on the column: 0 is opaque, while -1 stands for no label, no
    // material and no texture triangle.
    expect(column(merged.triangleAlpha)).toEqual([0, 5, 0]);
    expect(column(merged.faceLabels)).toEqual([-1, 6, -1]);
    expect(column(merged.texturesX)).toEqual([1, 1]);
    // No part has a drawType, so none is made, while a single part with depthCheck is enough to
    // set it.
    expect([merged.drawType, merged.depthCheck, merged.modelFileId]).toEqual([null, true, 77]);
  });

  test("nothing at all", () => {
    const { verticesCount, trianglesCount, priority, colours } = mergeModels([]);
    expect([verticesCount, trianglesCount, priority, colours]).toEqual([0, 0, -1, null]);
  });
});

test("mergeLitModels keeps the light and all vertices", () => {
  // Both vertices lie at the same place, so welding would leave one of them. Four must remain
  // after the merge.
  const vertices: Three[] = [
    [0, 0, 0],
    [0, 0, 0],
  ];
  const lit = modelOf(vertices, [[1, 0, 1]], {
    coloursX: Int32Array.of(300),
    coloursY: Int32Array.of(0),
    coloursZ: Int32Array.of(-1),
    texturesCount: 1,
    texturesX: Int16Array.of(1),
    texturesY: Int16Array.of(1),
    texturesZ: Int16Array.of(0),
    materials: Int16Array.of(2),
    textures: Int8Array.of(0),
  });
  const merged = mergeLitModels(lit, lit);
  expect(merged.verticesCount).toBe(4);
  expect(facesOf(merged)).toEqual([
    [1, 0, 1],
    [3, 2, 3],
  ]);
  expect([column(merged.coloursX), column(merged.coloursZ)]).toEqual([
    [300, 300],
    [-1, -1],
  ]);
  // The second part's texture triangle becomes number 1, and its corner 1 becomes 3, as two
  // vertices come before it.
  expect([column(merged.textures), column(merged.texturesX)]).toEqual([
    [0, 1],
    [1, 3],
  ]);
  expect(merged.colours?.length).toBe(2);
});

test("a lit model that glows does so with another one on it, too", () => {
  const vertices: Three[] = [corner, [1, 0, 0]];
  const glowing = modelOf(vertices, [[0, 1, 0]], { verticesParticle: Int32Array.of(0, 18) });
  const plain = modelOf(vertices, [[0, 1, 0]]);
  // The part without particles is filled with zeros on its side of the column, whichever comes
  // first. If neither has any, the column stays null.
  expect(column(mergeLitModels(glowing, plain).verticesParticle)).toEqual([0, 18, 0, 0]);
  expect(column(mergeLitModels(plain, glowing).verticesParticle)).toEqual([0, 0, 0, 18]);
  expect(mergeLitModels(plain, plain).verticesParticle).toBeNull();
});
