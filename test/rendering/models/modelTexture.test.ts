/*
 * Checks that faces of a finished model can be given textures, by matching a colour or an older
 * texture. Each test builds a model of three faces, changes it in place and compares its face
 * columns or texture triangles with plain arrays. Faces 0 and 2 share the colour 40, so one match
 * can hit two faces, while -5 picks out face 1.
 */
import { describe, expect, test } from "vitest";
import type { Model } from "../../../src/rendering/models/model";
import {
  applyCustomTexture,
  retexture,
  retexturePairs,
} from "../../../src/rendering/models/modelTexture";
import type { Three } from "../modelFiles";
import { modelOf } from "../modelOf";

const faces: Three[] = [
  [5, 6, 7],
  [1, 2, 3],
  [9, 8, 7],
];
const model = (changes: Partial<Model> = {}) =>
  modelOf([], faces, { colours: Int16Array.of(40, -5, 40), ...changes });
const columns = ({ colours, materials, textures, drawType }: Model) =>
  [colours, materials, textures, drawType].map((array) => array && Array.from(array));
const triangles = ({ texturesCount, texturesX, texturesY, texturesZ }: Model) =>
  Array.from({ length: texturesCount }, (_, i) => [texturesX?.[i], texturesY?.[i], texturesZ?.[i]]);

describe("retexture", () => {
  test("a colour becomes a texture where there are none", () => {
    const changed = model({ drawType: Int32Array.of(1, 1, 1) });
    // Faces 0 and 2 each get a triangle that repeats their own first corner, 5 and 9. Their draw
    // type falls to 0, while face 1 keeps its 1.
    retexture(changed, 40, 30);
    expect(columns(changed)).toEqual([
      [30, -5, 30],
      [30, -1, 30],
      [0, 0, 0],
      [0, 1, 0],
    ]);
    expect(triangles(changed)).toEqual([
      [5, 5, 5],
      [9, 9, 9],
    ]);
  });

  test("a texture replaces another where there are some", () => {
    const changed = model({ materials: Int16Array.of(40, 12, -1) });
    retexture(changed, 12, 30);
    expect(columns(changed)).toEqual([[40, 30, 40], [40, 30, -1], null, null]);
  });

  test("with a flow a colour counts, and other textures go", () => {
    const changed = model({ materials: Int16Array.of(40, 12, -1) });
    // 65531 is -5 as an unsigned 16-bit number, so face 1 matches by its colour although the model
    // has materials.
    retexture(changed, 65531, 30, [1, 0, 2]);
    expect(columns(changed)).toEqual([
      [40, 30, 40],
      [-1, 30, -1],
      [0, 0, 0],
      [0, 0, 0],
    ]);
    expect(triangles(changed)).toEqual([[1, 0, 2]]);
    retexture(changed, 999, 30, [1, 0, 2]);
    expect([changed.materials, changed.texturesCount]).toEqual([Int16Array.of(-1, -1, -1), 0]);
  });

  test("lists of different lengths go together as far as both do", () => {
    const changed = model({ materials: Int16Array.of(40, 12, -1) });
    // Only 40 has a partner here, so 12 stays.
    retexturePairs(changed, [40, 12], [7]);
    retexturePairs(changed, [12], null);
    expect(changed.materials).toEqual(Int16Array.of(7, 12, -1));
  });
});

describe("applyCustomTexture", () => {
  const none = { customTexture: null, oldTextures: null, textureFlow: null };

  test("for all faces or for one texture", () => {
    const whole = model({ colours: null });
    applyCustomTexture(whole, { ...none, customTexture: 2 });
    expect(columns(whole)).toEqual([
      [63, 63, 63],
      [63, 63, 63],
      [0, 0, 0],
      [0, 0, 0],
    ]);
    expect(triangles(whole)).toEqual(faces);
    const part = model();
    // The material is the custom texture plus 61, so 2 gave 63 and 0 gives 61: a texture of 0 must
    // not pass for none.
    applyCustomTexture(part, { ...none, customTexture: 0, oldTextures: [-5] });
    expect(part.materials).toEqual(Int16Array.of(-1, 61, -1));
    const untouched = model();
    applyCustomTexture(untouched, none);
    expect(untouched).toEqual(model());
  });
});
