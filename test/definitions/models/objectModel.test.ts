/*
 * Checks how a loc's model is put together, altered, animated and set on the ground. Parts are
 * fetched by number and kept as shared sources, and finished models are kept on top of them, so
 * many tests build twice and compare identities. Looks, poses and fitting must work on copies of
 * whatever they change, because the same part may serve other locs. Each setup has its own cache,
 * and the part's number in x makes it easy to see which one was used.
 */
import { describe, expect, test, vi } from "vitest";
import { ByteWriter } from "../../../sample/encode/ByteWriter";
import {
  buildObjectModel,
  type ObjectModelPorts,
  objectModelFor,
} from "../../../src/definitions/models/objectModel";
import { ObjectModelCache } from "../../../src/definitions/models/objectParts";
import { ObjectDefinition } from "../../../src/definitions/object";
import { SequenceDefinition } from "../../../src/definitions/sequence";
import type { Model } from "../../../src/rendering/models/model";
import { calculateBoundingBox } from "../../../src/rendering/models/modelTransform";
import type { SeqFrame } from "../../../src/rendering/models/poses/seqFrame";
import {
  decodeSkeletonBase,
  SkeletalFrameSet,
  SkeletonError,
} from "../../../src/rendering/models/poses/skeleton";
import type { Three } from "../../rendering/modelFiles";
import { modelOf, verticesOf } from "../../rendering/modelOf";

const SCENERY = 10;

/** Parts differ by their id in x; every part has a face of colour 100. */
const part = (id: number): Model => {
  const vertices: Three[] = [
    [id, 0, 0],
    [id, -100, 0],
    [id, 0, 100],
  ];
  return modelOf(vertices, [[0, 1, 2]], {
    colours: Int16Array.of(100),
    vertexLabels: new Int32Array(3),
  });
};

const define = (fields: Partial<ObjectDefinition> = {}): ObjectDefinition =>
  Object.assign(new ObjectDefinition(), {
    file: 7,
    models: [Int32Array.of(1)],
    contourType: 0,
    ...fields,
  });

function setUp(ports: Partial<ObjectModelPorts> = {}) {
  const cache = new ObjectModelCache();
  const fetch = vi.fn((id: number): Model | null => part(id));
  const all: ObjectModelPorts = { fetch, ...ports };
  return {
    cache,
    fetch,
    // Without a frame number the loc is built at rest; -1 stands for no frame.
    build: (definition: ObjectDefinition, type = SCENERY, face = 0, frameId = -1) =>
      buildObjectModel(definition, type, face, all, cache, frameId),
    // Placing goes one step further than building: it takes a position and plane, and may fit the
    // model to the ground there.
    place: (definition: ObjectDefinition) =>
      objectModelFor(definition, SCENERY, 0, 64, -30, 192, 1, all, cache),
    // The sequence carries the skeletal id, which is also passed as the frame number; the last 0
    // is the place within the animation.
    play: (definition: ObjectDefinition, skeletalId: number) => {
      const sequence = Object.assign(new SequenceDefinition(), { skeletalId });
      return buildObjectModel(definition, SCENERY, 0, all, cache, skeletalId, sequence, 0);
    },
  };
}

const first = (model: Model | null) => model && verticesOf(model)[0];

describe("which parts", () => {
  test("a model for each placement type, or all groups for scenery", () => {
    const { build } = setUp();
    const typed = define({
      models: [Int32Array.of(1), Int32Array.of(2)],
      modelsType: Int32Array.of(10, 22),
    });
    // Typed models are matched by position: type 22 is second in the list, so the second group,
    // part 2, is used.
    expect(first(build(typed, 22))).toEqual([2, 0, 0]);
    expect(build(typed, 0)).toBeNull();
    const untyped = define({ models: [Int32Array.of(1, 2), Int32Array.of(3)] });
    // Both groups are merged for scenery, 2 + 1 parts with one face each. Other placement types
    // get nothing from a loc without types.
    expect(build(untyped, SCENERY)?.trianglesCount).toBe(3);
    expect(build(untyped, 4)).toBeNull();
    // A different file is needed here, as loc 7 already has a kept scenery model that would be
    // returned instead.
    expect(build(define({ file: 8, models: null }))).toBeNull();
  });

  test("nothing while a part is missing, and it is asked for again", () => {
    const { build, fetch } = setUp();
    const loc = define({ models: [Int32Array.of(1, 2)] });
    fetch.mockReturnValueOnce(part(1)).mockReturnValueOnce(null);
    expect(build(loc)).toBeNull();
    expect(build(loc)?.trianglesCount).toBe(2);
    // Part 1 was kept although the build failed, so the second attempt asks just for part 2.
    expect(fetch.mock.calls.map(([id]) => id)).toEqual([1, 2, 2]);
  });

  test("mirrored and plain uses of a part are kept apart", () => {
    const { build, cache } = setUp();
    const wall = define({ modelsType: Int32Array.of(2) });
    const depth = (model: Model | null) => model && verticesOf(model)[2][2];
    // Face 4 mirrors this wall, which turns its depth from 100 to -100.
    expect([depth(build(wall, 2, 0)), depth(build(wall, 2, 4))]).toEqual([100, -100]);
    const mirrored = define({ file: 8, mirrored: true, modelsType: Int32Array.of(2) });
    // A loc that is mirrored by itself swaps the two cases, since mirroring twice cancels out.
    expect([depth(build(mirrored, 2, 0)), depth(build(mirrored, 2, 4))]).toEqual([-100, 100]);
    // Four models came from one part number, yet two sources are enough, one plain and one
    // mirrored; both locs share them.
    expect(cache.children.size).toBe(2);
  });

  test("one id in several editions means several locs and parts", () => {
    const { build, fetch } = setUp();
    // All of these use part 1, so four fetches mean that the edition belongs to the key of a part
    // as well as to that of a loc.
    const editions = [{}, { varnic: true }, { is718: true }, { custom: true, file: 9 }];
    const built = editions.map((edition) => build(define(edition)));
    expect(new Set(built).size).toBe(4);
    expect(fetch).toHaveBeenCalledTimes(4);
  });
});

describe("looks", () => {
  test("what a build doesn't change is shared with the part", () => {
    const { build, cache } = setUp();
    const plain = build(define());
    const turned = build(define(), SCENERY, 1);
    const [source] = cache.children.values();
    expect([plain?.verticesX, plain?.colours]).toEqual([source.verticesX, source.colours]);
    // Equal contents aren't enough here: the arrays must be the same objects, so that unchanged
    // locs cost no extra memory.
    expect(plain?.verticesX).toBe(source.verticesX);
    expect(plain?.colours).toBe(source.colours);
    expect(build(define())).toBe(plain);
    // A quarter turn takes (x, z) to (z, -x), so (1, 100) becomes (100, -1). The shared source
    // kept its own values, as the turn was made on a copy.
    expect(turned && verticesOf(turned)[2]).toEqual([100, 0, -1]);
  });

  // The loc is scaled before it is moved: 1 * 256 / 128 + 5 = 7, where the other order would give
  // 12. The old colour 5 has no partner in the shorter list of new ones and must not upset the
  // first pair.
  test.each<[string, Partial<ObjectDefinition>, (model: Model) => unknown, unknown]>([
    [
      "colours",
      { oldColors: Int32Array.of(100, 5), newColors: Int32Array.of(9) },
      (m) => m.colours?.[0],
      9,
    ],
    ["one colour", { fullModelRecolor: 12 }, (m) => m.colours?.[0], 12],
    ["opacity", { opacity: 100 }, (m) => m.triangleAlpha?.[0], 100],
    [
      "textures",
      { oldTextures: Int16Array.of(100), newTextures: Int16Array.of(30) },
      (m) => [m.materials?.[0], m.drawType?.[0]],
      [30, 0],
    ],
    ["size and place", { scaleX: 256, moveX: 5 }, first, [7, 0, 0]],
    ["lean", { rotateX: 512 }, (m) => verticesOf(m)[2], [1, -100, 0]],
    ["height for items", { supportsItems: 1 }, (m) => m.myPriority, 100],
  ])("%s", (_, fields, look, expected) => {
    // The draw type starts at 1 so that the texture row can show it being reset to 0. A new object
    // per call also gives the last check something unspoilt to compare with.
    const flat = () => ({ ...part(1), drawType: Int32Array.of(1) });
    const { build, cache } = setUp({ fetch: flat });
    const model = build(define(fields));
    expect(model && look(model)).toEqual(expected);
    // The part stays as it was for other locs.
    expect([...cache.children.values()]).toEqual([flat()]);
  });

  test("a diagonal wall decoration is turned by an eighth and moved before its quarter turn", () => {
    const { build } = setUp({ fetch: () => modelOf([[0, 0, 100]], []) });
    const decoration = define({ modelsType: Int32Array.of(4) });
    // An eighth of a turn takes (0, 100) to about (70, 70), and a shift of 45 and -45 makes that
    // (115, 25).
    expect(first(build(decoration, 4, 4))).toEqual([115, 0, 25]);
    // The quarter turn acts on the shifted point and gives (25, -115). Shifting afterwards would
    // end at (115, -115).
    expect(first(build(decoration, 4, 5))).toEqual([25, 0, -115]);
  });
});

describe("animation", () => {
  /** Moves everything east. */
  const frame: SeqFrame = {
    base: { types: Int32Array.of(1), labels: [Int32Array.of(0)] },
    count: 1,
    bases: Int32Array.of(0),
    x: Int32Array.of(50),
    y: Int32Array.of(0),
    z: Int32Array.of(0),
  };

  test("a loc isn't kept in its rest pose while the frame is on its way", () => {
    // Just the first request comes back empty, like a frame that hasn't arrived.
    const frames = vi.fn((): SeqFrame | null => frame).mockReturnValueOnce(null);
    const { build } = setUp({ frame: frames });
    expect(first(build(define(), SCENERY, 0, 3))).toEqual([1, 0, 0]);
    const posed = build(define(), SCENERY, 0, 3);
    expect(first(posed)).toEqual([51, 0, 0]);
    // The posed model is kept under its frame, while the build without a frame below must still
    // find the loc at rest.
    expect(build(define(), SCENERY, 0, 3)).toBe(posed);
    expect(first(build(define()))).toEqual([1, 0, 0]);
  });

  test("locs stand still while animations are off, and move again after that", () => {
    let runs = false;
    const { build } = setUp({ frame: () => frame, idleAnimations: () => runs });
    // This still model must not be stored as the one for frame 3, or the loc would stay frozen
    // once animations are back on.
    expect(first(build(define(), SCENERY, 0, 3))).toEqual([1, 0, 0]);
    runs = true;
    expect(first(build(define(), SCENERY, 0, 3))).toEqual([51, 0, 0]);
  });

  test("skeletal poses are built anew, and fail by name without their frames", () => {
    const bones = new ByteWriter().byte(0).short(1).byte(1).short(-1);
    const one = 0x3f800000;
    // Positions 0, 5, 10 and 15 are the diagonal of a 4 by 4 matrix, and 0x3f800000 holds the bits
    // of the float 1. The bone therefore starts from an identity matrix.
    for (let i = 0; i < 16; i++) bones.int(i % 5 === 0 ? one : 0);
    const base = decodeSkeletonBase(bones.int(0).int(0).int(0).toBytes());
    const frames = new SkeletalFrameSet(base, new Uint8Array(10), 3);
    const skeleton = vi.fn((): SkeletalFrameSet | null => frames).mockReturnValueOnce(null);
    const { play } = setUp({ skeleton });
    // A missing frame set is an error and not null, unlike an ordinary frame that is late. The
    // message carries the id that was asked for.
    expect(() => play(define(), 6)).toThrow(new SkeletonError("no skeletal frame set for 6"));
    const posed = play(define(), 6);
    expect(first(posed)).toEqual([1, 0, 0]);
    // The second pose equals the first here, yet it is a new object: skeletal results aren't kept.
    expect(play(define(), 6)).not.toBe(posed);
  });
});

describe("the ground", () => {
  // The meaning of contourType depends on the edition: varnic locs are fitted at 0 and left alone
  // at -1, the others the opposite way.
  test.each([
    [{ varnic: true, contourType: -1 }, false],
    [{ varnic: true, contourType: 0 }, true],
    [{ contourType: 0 }, false],
    [{ contourType: -1 }, true],
  ])("%o is fitted to it: %s", (fields, isFitted) => {
    // The mock overwrites the arrays it is given, so any array still shared with the kept model
    // would give itself away below.
    const contour = vi.fn((model: Model) => {
      // The way of some locs to follow a slope is to lean.
      model.verticesX.fill(-3);
      model.verticesY.fill(-700);
      return model;
    });
    const { place, build } = setUp({ contour });
    const definition = define(fields);
    const placed = place(definition);
    // The height has to be measured again after fitting; 100 would be the value from before.
    expect(placed?.modelHeight).toBe(isFitted ? 700 : 100);
    // The plain build still starts at x = 1, so fitting was done on separate arrays, x included.
    expect(first(build(definition))).toEqual([1, 0, 0]);
    if (isFitted) expect(contour).toHaveBeenCalledWith(placed, definition, 64, -30, 192, 1);
  });

  test("a loc is picked where its slope has brought it, though others like it stand level", () => {
    const contour = (model: Model) => {
      model.verticesY.fill(-700);
      return model;
    };
    // The first placement counts as level and the second doesn't, so both ways are taken by one
    // definition.
    const staysLevel = vi.fn(() => false).mockReturnValueOnce(true);
    const { place } = setUp({ contour, staysLevel });
    const definition = define({ contourType: 1 });
    const reach = () => {
      const model = place(definition);
      if (model) calculateBoundingBox(model, 0);
      return model?.extremeY;
    };
    // The extent is half the height, 100 / 2 and then 700 / 2. The level loc goes first, so bounds
    // left over from it would show as 50 in the second result.
    expect([reach(), reach()]).toEqual([50, 350]);
  });

  test("a loc that can't be fitted is shown all the same", () => {
    const error = new Error("no ground");
    const onContourError = vi.fn();
    const contour = () => {
      throw error;
    };
    const definition = define({ contourType: 1 });
    // The model from before the fitting is returned, and the error goes to the callback instead of
    // the caller.
    expect(first(setUp({ contour, onContourError }).place(definition))).toEqual([1, 0, 0]);
    expect(onContourError).toHaveBeenCalledWith(definition, error);
  });
});
