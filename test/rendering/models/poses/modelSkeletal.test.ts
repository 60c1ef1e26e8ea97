/*
 * Plays skeletal animations on small models and compares the vertices and face transparency with
 * results worked out separately. The helpers write a skeleton and its curves as file data and
 * decode them again, so the tests cover the way from bytes to moved vertices. Poses are constant
 * curves, which makes the outcome the same at any frame. Plain matrices serve as the reference: a
 * vertex is taken into its bone's space at rest and out again through the posed bones.
 */
import { describe, expect, test } from "vitest";
import { Matrix4f } from "../../../../src/rendering/models/poses/matrix4f";
import { newSkeleton } from "../../../../src/rendering/models/poses/modelAnimate";
import {
  playSkeletal,
  playSkeletalDouble,
  transformVertex,
} from "../../../../src/rendering/models/poses/modelSkeletal";
import {
  decodeSkeletonBase,
  SkeletalFrameSet,
  SkeletonError,
} from "../../../../src/rendering/models/poses/skeleton";
import {
  SkeletalWeightBuilder,
  type SkeletalWeights,
} from "../../../../src/rendering/models/skeletalWeights";
import {
  constant,
  frameSetFile,
  skeletonFile,
  type TestBone,
  type TestSkeleton,
  type Transform,
} from "../../../definitions/skeletalFiles";
import type { Three } from "../../modelFiles";
import { modelOf, verticesOf } from "../../modelOf";
import { identity, moved, product, type Rows, realBetween, stretch, turn } from "../../plainMatrix";
import { seededRandom } from "../../random";

const random = seededRandom(109);
const { between } = random;
const real = (range: number) => realBetween(random, range);

type Weights = readonly (readonly [bone: number, scale: number])[];

function weightsOf(vertices: readonly Weights[]): SkeletalWeights {
  const builder = new SkeletalWeightBuilder();
  // Vertices are known by their order alone, so one without weights still has to be pushed, as an
  // empty run.
  for (const weights of vertices) {
    builder.push(
      weights.map(([bone]) => bone),
      weights.map(([, scale]) => scale),
    );
  }
  return builder.build();
}

/** The nine parts of a pose: angles, place and factors. */
type Pose = readonly number[];
/**
 * Points are row vectors, so the leftmost factor acts first: the turns about z, x and y, then the
 * stretch. The place goes in last and is therefore not stretched.
 */
const matrixOf = ([x, y, z, dx, dy, dz, sx, sy, sz]: Pose): Rows =>
  moved(product(product(product(turn(2, z), turn(0, x)), turn(1, y)), stretch(sx, sy, sz)), [
    dx,
    dy,
    dz,
  ]);
const randomPose = (): Pose => [
  ...[1, 1, 1].map(() => real(1.4)),
  ...[1, 1, 1].map(() => real(60)),
  ...[1, 1, 1].map(() => 1 + real(0.3)),
];

/**
 * Components count from 1 in the order of the pose, so angles are 1 to 3, the place 4 to 6 and the
 * factors 7 to 9.
 */
const poseCurves = (pose: Pose, target: number): Transform[] =>
  pose.map((value, part) => ({ type: 1, target, component: part + 1, curve: constant(value) }));

const animation = (skeleton: TestSkeleton, transforms: readonly Transform[], frame = 0) =>
  new SkeletalFrameSet(
    decodeSkeletonBase(skeletonFile(skeleton)),
    frameSetFile(transforms, frame),
    3,
  );

/**
 * Bone 2 hangs on bone 1 and bones 1 and 3 on bone 0, so the test meets both a chain and a fork.
 */
const PARENTS = [-1, 0, 1, 0];

test("vertices go where the weighted bones take them", () => {
  for (let round = 0; round < 30; round++) {
    const atRest = PARENTS.map((): Pose => [real(1), real(1), real(1), real(60), 5, 9, 1, 1, 1]);
    const posed = PARENTS.map(randomPose);
    const bones = PARENTS.map((parent, bone) => ({ parent, rest: [matrixOf(atRest[bone])] }));
    const vertices = Array.from(
      { length: 40 },
      (): Three => [between(-150, 150), between(-200, 10), between(-150, 150)],
    );
    const weights = vertices.map((): Weights => {
      const first = between(0, 255);
      // The two weights add up to 255, a full share. Both may name the same bone, which then has
      // to count twice.
      return [
        [between(0, 3), first],
        [between(0, 3), 255 - first],
      ];
    });
    const model = modelOf(vertices, [], { skeletal: weightsOf(weights) });
    playSkeletal(model, newSkeleton(), animation({ bones }, posed.flatMap(poseCurves)), 50);

    // The same by the book: out of the skeleton at rest, into the posed one.
    const whole = (poses: readonly Pose[], bone: number): Rows =>
      bone < 0 ? identity : product(matrixOf(poses[bone]), whole(poses, PARENTS[bone]));
    verticesOf(model).forEach((vertex, at) => {
      const [x, y, z] = vertices[at];
      const sum = [0, 0, 0, 0];
      for (const [bone, scale] of weights[at]) {
        // Model and skeleton have opposite signs in y and z, so both are negated on the way in and
        // again on the way out.
        const local = solve(whole(atRest, bone), [x, -y, -z, 1]);
        const [there] = product([local], whole(posed, bone));
        for (const k of sum.keys()) sum[k] += (there[k] * scale) / 255;
      }
      [sum[0], -sum[1], -sum[2]].forEach((place, axis) => {
        expect(Math.abs(vertex[axis] - place)).toBeLessThan(1.01); // coordinates are cut off
      });
    });
  }
});

/** The row vector that `rows` takes to `target`: Cramer's rule is plenty here. */
function solve(rows: Rows, target: readonly number[]): number[] {
  // Row k is replaced, not column k, because the unknown vector stands to the left of the matrix.
  // The division needs a volume other than 0; at rest the bones only turn and move, which keeps it
  // at 1.
  const replaced = (at: number) => rows.map((row, k) => (k === at ? target : row));
  return rows.map((_, at) => volume(replaced(at)) / volume(rows));
}
const volume = ([a, b, c, d]: Rows): number => {
  // The determinant of the first three rows in the columns i, j and k. The sum below expands along
  // the last row with alternating signs.
  const three = (i: number, j: number, k: number) =>
    a[i] * (b[j] * c[k] - b[k] * c[j]) -
    a[j] * (b[i] * c[k] - b[k] * c[i]) +
    a[k] * (b[i] * c[j] - b[j] * c[i]);
  return (
    d[3] * three(0, 1, 2) - d[2] * three(0, 1, 3) + d[1] * three(0, 2, 3) - d[0] * three(1, 2, 3)
  );
};

test("weighing a bone's matrix is worth a whole product with the weight", () => {
  const bones = PARENTS.map((parent) => ({ parent, rest: [matrixOf(randomPose())] }));
  const vertices = Array.from(
    { length: 500 },
    (): Three => [between(-900, 900), between(-900, 900), between(-900, 900)],
  );
  // Every vertex hangs on all four bones with weights that need not add up to 255, so a shortcut
  // that relies on a full share would show.
  const weights = vertices.map(() => PARENTS.map((_, bone) => [bone, between(0, 255)] as const));
  const poses = animation({ bones }, PARENTS.map(randomPose).flatMap(poseCurves));
  const posed = modelOf(vertices, [], { skeletal: weightsOf(weights) });
  // This has to run before the loop below, which reads the matrices that playing leaves in the
  // bones of the same frame set.
  playSkeletal(posed, newSkeleton(), poses, 0);

  const expected = modelOf(vertices, []);
  weights.forEach((run, vertex) => {
    const sum = new Matrix4f().zero();
    for (const [bone, scale] of run) {
      const weight = new Matrix4f().setUniformScale(Math.fround(scale / 255));
      const bind = poses.base.boneSet.bones[bone].bindMatrix(0);
      sum.add(new Matrix4f().setFrom(bind).multiply(weight));
    }
    transformVertex(expected, vertex, sum);
  });
  // Exact equality is meant: both ways must round alike, or some of the 500 vertices could be cut
  // off to another integer.
  expect(verticesOf(posed)).toEqual(verticesOf(expected));
});

const still: TestBone = { parent: -1, rest: [identity] };
/**
 * Component 5 is the place in y. A positive height gives a smaller y in the model, so a lift of 10
 * moves a vertex from 0 to -10.
 */
const lift = (target: number, height: number): Transform => ({
  type: 1,
  target,
  component: 5,
  curve: constant(height),
});

test("weights that don't add up scale the vertex about the skeleton's origin", () => {
  const model = modelOf(
    [
      [100, 100, 100],
      [100, 100, 100],
      [7, 8, 9],
    ],
    [],
    {
      skeletal: weightsOf([[[0, 255]], [[0, 128]], []]),
    },
  );
  // Weights are not brought up to a full share: 100 * 128 / 255 is 50.2, cut to 50. A vertex
  // without any weights is left where it was instead of falling to the origin.
  playSkeletal(model, newSkeleton(), animation({ bones: [still] }, []), 0);
  expect(verticesOf(model)).toEqual([
    [100, 100, 100],
    [50, 50, 50],
    [7, 8, 9],
  ]);
});

test("a vertex can't hang on a bone that isn't there", () => {
  const model = modelOf(
    [
      [0, 0, 0],
      [0, 0, 0],
    ],
    [],
    { skeletal: weightsOf([[], [[1, 255]]]) },
  );
  // The skeleton has bone 0 only. The first vertex has no weights, so the message must count it to
  // name vertex 1.
  expect(() => playSkeletal(model, newSkeleton(), animation({ bones: [still] }, []), 0)).toThrow(
    new SkeletonError("vertex 1 is weighted to bone 1"),
  );
});

test("two animations share the bones: the secondary has those of the mask", () => {
  const bones = [still, still, still];
  // Vertex n hangs fully on bone n, so each y tells which animation moved that bone: -10 for the
  // primary, -20 for the secondary.
  const lifts = (height: number) => bones.map((_, bone) => lift(bone, height));
  const play = (mask: readonly boolean[] | null) => {
    const model = modelOf(
      [
        [0, 0, 0],
        [0, 0, 0],
        [0, 0, 0],
      ],
      [],
      {
        skeletal: weightsOf([[[0, 255]], [[1, 255]], [[2, 255]]]),
      },
    );
    const [primary, secondary] = [animation({ bones }, lifts(10)), animation({ bones }, lifts(20))];
    playSkeletalDouble(model, newSkeleton(), primary, secondary, 0, 0, mask, true);
    return [...model.verticesY];
  };
  expect(play([false, true, false])).toEqual([-10, -20, -10]);
  // Without a mask the secondary animation takes every bone.
  expect(play(null)).toEqual([-20, -20, -20]);
  expect(play([false, true])).toEqual([-10, -20, 0]); // nobody moves the third
});

describe("transparency", () => {
  // Curves point at a group by its index, and both groups get the same one. Only the group of type
  // 5 changes transparency, so face 1 fades while face 0, reached through type 4, keeps its 5.
  const groups = [
    { type: 5, labels: [1] },
    { type: 4, labels: [0] },
  ];
  const fade = (value: number): Transform[] =>
    groups.map((_, target) => ({ type: 4, target, component: 16, curve: constant(value) }));

  // The change is a share of 255 added to the old value and held between 0 and 255: 100 + 127.5 is
  // cut to 227, 100 - 255 stops at 0, and 100 + 255 stops at 255.
  test.each([
    [0.5, 100, 227],
    [-1, 100, 0],
    [1, 100, 255],
  ])("changes by %f from %i to %i", (change, alpha, expected) => {
    const model = modelOf(
      [],
      [
        [0, 0, 0],
        [0, 0, 0],
      ],
      { triangleAlpha: Int8Array.of(5, alpha) },
    );
    const skeleton = {
      ...newSkeleton(),
      faceGroups: [Int32Array.of(0), Int32Array.of(1)],
    };
    playSkeletal(model, skeleton, animation({ groups, bones: [still] }, fade(change)), 0);
    // Alpha is stored in signed bytes, where 227 is -29, so it is converted to unsigned before
    // comparing.
    expect([...new Uint8Array(model.triangleAlpha ?? [])]).toEqual([5, expected]);
  });
});
