/*
 * Copies of a lit model are checked for which arrays they share with their source and which they
 * own, mostly by identity, since equal contents wouldn't tell the two apart. copyModel chooses by
 * flags, copyForContour always keeps the light, and buildSharedSequenceModel fills one model that
 * is used again and again. That entityModel is state of its module, so what one call leaves in its
 * arrays is there for the next, and several tests rely on this.
 */
import { describe, expect, test } from "vitest";
import type { Model } from "../../../src/rendering/models/model";
import {
  buildSharedSequenceModel,
  copyForContour,
  copyModel,
  entityModel,
} from "../../../src/rendering/models/modelCopy";
import { light } from "../../../src/rendering/models/modelLight";
import { modelOf } from "../modelOf";

/**
 * The optional columns are filled so that sharing them can be seen, and the model is lit because
 * some copies keep the light and others drop it. triangleAlpha is not among the defaults set here.
 */
const lit = (changes: Partial<Model> = {}): Model => {
  const model = modelOf(
    [
      [0, 0, 0],
      [100, 0, 0],
      [0, -9, 100],
    ],
    [[0, 1, 2]],
    {
      colours: Int16Array.of(100),
      materials: Int16Array.of(-1),
      verticesParticle: Int32Array.of(1, 2, 3),
      faceZOffsets: Int8Array.of(4),
      singleTile: true,
      ...changes,
    },
  );
  light(model, 64, 768, -30, -150, -30);
  return model;
};

/** The arrays that a copy could share but has of its own. */
const owned = (copy: Model, source: Model) =>
  (Object.keys(source) as (keyof Model)[]).filter(
    (key) => typeof source[key] === "object" && source[key] !== copy[key],
  );

describe("copyModel", () => {
  const shared = {
    shareColours: true,
    shareAlpha: true,
    shareVertices: true,
    shareMaterials: true,
  };
  // These differ whatever the flags, because the copy has null in their place: it starts unlit and
  // without depth offsets.
  const always = ["faceZOffsets", "coloursX", "coloursY", "coloursZ"];

  test.each([
    ["everything", {}, []],
    ["all but colours", { shareColours: false }, ["colours"]],
    ["all but transparencies", { shareAlpha: false }, ["triangleAlpha"]],
    ["all but materials", { shareMaterials: false }, ["materials"]],
    [
      "all but vertices",
      { shareVertices: false },
      ["verticesX", "verticesY", "verticesZ", "verticesParticle"],
    ],
  ])("shares %s", (_, flags, own) => {
    const source = lit();
    const copy = copyModel(source, { ...shared, ...flags });
    // Both sides are sorted because the order of an object's keys has no meaning here.
    expect(owned(copy, source).sort()).toEqual([...always, ...own].sort());
    expect([copy.faceZOffsets, copy.coloursX, copy.boundsType, copy.modelHeight]).toEqual([
      null,
      null,
      0,
      1000,
    ]);
    expect(copy.verticesParticle).toEqual(source.verticesParticle);
    // The source has no transparencies, yet a copy that must own them gets a column of zeros, one
    // for its single face, ready to be written.
    expect(copy.triangleAlpha).toEqual("shareAlpha" in flags ? new Int8Array(1) : null);
  });
});

test("a copy for the ground keeps its light and owns its vertices", () => {
  const source = lit();
  const copy = copyForContour(source, true);
  expect(owned(copy, source)).toEqual(["verticesX", "verticesY", "verticesZ"]);
  // Up is negative, so the vertex at y -9 gives a height of 9.
  expect([copy.singleTile, copy.modelHeight, copy.coloursX]).toEqual([false, 9, source.coloursX]);
  expect(owned(copyForContour(source, false), source)).toEqual([]);
});

describe("the model of all poses", () => {
  test("posing changes neither the source's vertices nor its transparencies", () => {
    const source = lit({ triangleAlpha: Int8Array.of(7) });
    buildSharedSequenceModel(entityModel, source, false);
    expect(entityModel.coloursX).toBe(source.coloursX);
    expect([entityModel.boundsType, entityModel.extremeX]).toEqual([0, -1]);
    expect([entityModel.triangleAlpha?.[0], entityModel.verticesX[1]]).toEqual([7, 100]);
    // These writes stand for a pose. They must stay in the shared model, or the next pose would
    // start from a bent source.
    entityModel.verticesX[1] = 5;
    entityModel.triangleAlpha?.fill(9);
    expect([source.triangleAlpha?.[0], source.verticesX[1]]).toEqual([7, 100]);
    // This source has no transparencies, so the nines written above must be cleared to 0 and not
    // carried over.
    buildSharedSequenceModel(entityModel, lit(), false);
    expect(entityModel.triangleAlpha?.[0]).toBe(0);
    // With true the array itself is taken over, so writing to it now would change the source.
    buildSharedSequenceModel(entityModel, source, true);
    expect(entityModel.triangleAlpha).toBe(source.triangleAlpha);
  });

  test("its arrays grow for a large model and stay for the next ones", () => {
    const large = modelOf([], [], {
      verticesCount: 20000,
      verticesX: new Int32Array(20000).fill(3),
    });
    large.verticesY = large.verticesZ = large.verticesX;
    buildSharedSequenceModel(entityModel, large, false);
    const { verticesX } = entityModel;
    // The new array has room for 100 vertices more than needed.
    expect([verticesX.length, verticesX[19999]]).toEqual([20100, 3]);
    buildSharedSequenceModel(entityModel, lit(), false);
    expect(entityModel.verticesX).toBe(verticesX);
  });

  test("a source's arrays may be longer than its count", () => {
    // Just the first vertex counts. Copying all 50000 entries could overrun the shared array.
    const padded = modelOf([], [], { verticesCount: 1, verticesX: new Int32Array(50000).fill(8) });
    buildSharedSequenceModel(entityModel, padded, false);
    expect(entityModel.verticesX[0]).toBe(8);
  });
});
