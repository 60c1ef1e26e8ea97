/*
 * Compares the projector with slower reckonings made apart from it: matrix products for where
 * vertices land, and plainOrder for the order of faces. Models enter through project, which places
 * them in a scene, or renderSingle, which shows them in an interface. The tests then read the
 * results from the projector's own arrays, which hold good up to the matching count and until the
 * next model. Picks are different: they pile up over several models until pickedCount is set back.
 */
import { beforeEach, describe, expect, test } from "vitest";
import { locPickKeyHigh, locPickKeyLow } from "../../../../src/core/pickKey";
import {
  ModelProjector,
  POLYGON_LIMIT,
} from "../../../../src/rendering/models/drawing/ModelProjector";
import { isFrontFace } from "../../../../src/rendering/models/drawing/projection";
import { HIDDEN_FACE, type Model } from "../../../../src/rendering/models/model";
import type { Three } from "../../modelFiles";
import { plainOrder } from "../../plainFaceOrder";
import { product, turn } from "../../plainMatrix";
import {
  ahead,
  cameraAt,
  contextOf,
  HEIGHT,
  litModel,
  orderOf,
  project,
  radians,
  viewOf,
  WIDTH,
} from "../../projection";
import { seededRandom } from "../../random";

const { between, oneIn } = seededRandom(115);
const threeBetween = (low: number, high: number): Three => [
  between(low, high),
  between(low, high),
  between(low, high),
];

let projector: ModelProjector;
// A new projector for each test keeps picks and face orders from leaking into the next one.
beforeEach(() => {
  projector = new ModelProjector();
});

/**
 * The changes are told the number of faces, so that they can make arrays of the right length.
 */
function randomLit(changes: (faces: number) => Partial<Model> = () => ({})): Model {
  const vertices = Array.from({ length: 60 }, () => threeBetween(-120, 120));
  const faces = Array.from({ length: 200 }, () => threeBetween(0, 59));
  return litModel(vertices, faces, changes(faces.length));
}

describe("vertices land where a camera would see them", () => {
  const near = (found: number, expected: number, slack: number) =>
    expect(Math.abs(found - expected)).toBeLessThan(slack);

  test("in the scene", () => {
    for (let round = 0; round < 100; round++) {
      const model = randomLit();
      // Orientations run past 2048, a full turn, so the projector has to cope with angles that
      // need wrapping.
      const [yaw, pitch, orientation] = [between(0, 2047), between(0, 380), between(0, 4000)];
      // No vertex lies more than 208 units from the model's origin, so at 700 or beyond the whole
      // model is before the camera.
      const offset = ahead(yaw, pitch, between(700, 3000));
      const context = cameraAt(yaw, pitch);
      expect(project(projector, model, context, offset, { orientation }).drawn).toBe(true);

      const rotation = turn(1, radians(orientation));
      for (let vertex = 0; vertex < model.verticesCount; vertex++) {
        const { verticesX, verticesY, verticesZ } = model;
        const at = [verticesX[vertex], verticesY[vertex], verticesZ[vertex], 1];
        // The offset has three parts and the row four; the fallback of 0 leaves the last at 1,
        // which the next product needs to move the point.
        const placed = product([at], rotation)[0].map((place, k) => place + (offset[k] ?? 0));
        const [[x, y, z]] = product([placed], viewOf(yaw, pitch));
        near(projector.vertexViewportZ[vertex], z, 4);
        // The scene's lens is 600: a point 100 to the right at depth 1000 lands 60 pixels right of
        // the centre. The slack allows for rounding in the projector.
        near(projector.vertexScreenX[vertex], WIDTH / 2 + (x * 600) / z, 5);
        near(projector.vertexScreenY[vertex], HEIGHT / 2 + (y * 600) / z, 5);
      }
    }
  });

  test("in an interface, with a lens of its own", () => {
    for (let round = 0; round < 100; round++) {
      const model = randomLit();
      const angles = threeBetween(0, 2047);
      const [x, y, z] = angles.map(radians);
      const [down, away] = [between(-100, 100), between(1000, 3000)];
      // The model's place is given before the last turn, which is to bring it before the eye.
      const [offset] = product([[0, down, away, 1]], turn(0, -x));
      // Rounded before use, so that the projector and the expected places below start from the
      // same whole numbers.
      const [offsetY, offsetZ] = [Math.round(offset[1]), Math.round(offset[2])];
      projector.renderSingle(model, contextOf(), ...angles, 5, offsetY, offsetZ);
      // Points are rows here, so the left factor acts first: the turn about z, then y. The turn
      // about x follows once the model has been moved, and swapping these steps would land the
      // vertices elsewhere.
      const rotation = product(turn(2, -z), turn(1, y));
      for (let vertex = 0; vertex < model.verticesCount; vertex++) {
        const { verticesX, verticesY, verticesZ } = model;
        const at = [verticesX[vertex], verticesY[vertex], verticesZ[vertex], 1];
        const [turned] = product([at], rotation);
        const placed = [turned[0] + 5, turned[1] + offsetY, turned[2] + offsetZ, 1];
        const [[viewX, viewY, viewZ]] = product([placed], turn(0, x));
        near(projector.vertexScreenX[vertex], WIDTH / 2 + (viewX * 512) / viewZ, 4);
        near(projector.vertexScreenY[vertex], HEIGHT / 2 + (viewY * 512) / viewZ, 4);
      }
    }
  });
});

describe("faces are painted", () => {
  test.each<[string, (faces: number) => Partial<Model>]>([
    ["from far to near", () => ({})],
    [
      "by their priorities",
      (faces) => ({
        renderPriorities: Int8Array.from({ length: faces }, () => between(0, 11)),
        coloursZ: Int32Array.from({ length: faces }, () => (oneIn(5) ? HIDDEN_FACE : 5)),
      }),
    ],
    ["by depth if all float", (faces) => ({ renderPriorities: new Int8Array(faces).fill(10) })],
  ])("%s", (_, changes) => {
    for (let round = 0; round < 60; round++) {
      const model = randomLit(changes);
      const pitch = between(0, 300);
      const outcome = project(projector, model, cameraAt(0, pitch), ahead(0, pitch, 900));
      expect(outcome).toEqual({ drawn: true, clipped: false, large: false, overflowed: false });
      // Two nearly empty orders would match too easily, so a fair number of faces must be left.
      expect(projector.drawOrderCount).toBeGreaterThan(20);
      // The plain order is worked out from the same projected vertices, so this checks the sorting
      // and choice of faces, not the projection.
      expect(orderOf(projector)).toEqual(plainOrder(projector, model));
    }
  });

  // A face as the camera sees it from the front, and one from behind.
  const square: Three[] = [
    [-30, -30, 0],
    [30, -30, 0],
    [30, 30, 0],
    [-30, 30, 0],
  ];
  // Both name the same corners in opposite order; the winding alone tells front from back.
  const FRONT: Three = [2, 1, 0];
  const BACK: Three = [0, 1, 2];

  test("unless they can't be sorted", () => {
    // All these faces lie at one depth. 512 of them can be sorted, one more can't, and neither can
    // a priority of 12 or -1. The order is then left empty rather than cut short.
    const many = (count: number, priority = 0) =>
      litModel(square, Array<Three>(count).fill(FRONT), {
        renderPriorities: new Int8Array(count).fill(priority),
      });
    const outcomes = [many(512), many(513), many(1, 12), many(1, -1)].map((model) => {
      const { overflowed } = project(projector, model, contextOf(), [0, 0, 500]);
      return [overflowed, projector.drawOrderCount];
    });
    expect(outcomes).toEqual([
      [false, 512],
      [true, 0],
      [true, 0],
      [true, 0],
    ]);
  });

  test("and know whether they leave the view or cross the near plane", () => {
    const model = litModel(square, [FRONT, BACK]);
    const flags = (at: Three) => {
      const { clipped } = project(projector, model, contextOf(), at);
      // The last two are the flags of face 0, the one seen from the front.
      return [clipped, orderOf(projector), projector.reduce[0], projector.restrictEdges[0]];
    };
    expect(flags([0, 0, 500])).toEqual([false, [0], 0, 0]);
    // The right side of the square is at 210, which lands 252 pixels from the centre. At 190 it
    // lands at 264, past the edge, and the face needs its edges restricted.
    expect(flags([180, 0, 500])).toEqual([false, [0], 0, 0]);
    expect(flags([190, 0, 500])).toEqual([false, [0], 0, 1]);
    // Depth 49 is just before the near plane at 50. The face from behind then stays in the order
    // too, and the last flag is left out of the comparison.
    expect(flags([0, 0, 49]).slice(0, 3)).toEqual([true, [0, 1], 1]);
  });

  test("even of a model beyond all bounds", () => {
    const count = POLYGON_LIMIT + 100;
    const vertices = Array.from({ length: count }, (_, at) => square[at % 4]);
    // One face in a hundred is seen from the front, which keeps those sharing a depth few enough
    // to sort.
    const faces = Array.from({ length: count }, (_, at): Three => (at % 100 ? BACK : FRONT));
    // Falling corner numbers go round the square the same way as FRONT, so this last face is
    // visible. It uses vertices near the end of the arrays, and being last in the order shows that
    // nothing was cut off.
    faces[count - 1] = [count - 2, count - 3, count - 4];
    project(projector, litModel(vertices, faces), contextOf(), [0, 0, 500]);
    expect(orderOf(projector).at(-1)).toBe(count - 1);
  });

  test("all of them in an interface, from wherever it shows a tall or hanging thing", () => {
    // Each model lies wholly on one side of its origin, so its middle is far from the point it
    // turns about.
    for (const [top, foot] of [
      [-400, 0],
      [0, 400],
    ]) {
      const vertices = Array.from(
        { length: 60 },
        (): Three => [between(-20, 20), between(top, foot), between(-20, 20)],
      );
      const faces = Array.from({ length: 200 }, () => threeBetween(0, 59));
      const model = litModel(vertices, faces);
      for (let round = 0; round < 50; round++) {
        projector.renderSingle(model, contextOf(), ...threeBetween(0, 2047), 0, 0, 2000);
        const { vertexScreenX: x, vertexScreenY: y } = projector;
        // Counts the visible faces by the projected corners themselves, so a face dropped for its
        // depth or place would show as a difference.
        const front = faces.filter(([a, b, c]) => isFrontFace(x[a], y[a], x[b], y[b], x[c], y[c]));
        expect(projector.drawOrderCount).toBe(front.length);
      }
    }
  });

  test("but not when an eye of an interface sits on a vertex", () => {
    const model = litModel(square, [FRONT]);
    projector.renderSingle(model, contextOf(), 0, 0, 0, 0, 0, 500);
    expect(projector.drawOrderCount).toBe(1);
    // With no distance, all corners lie at depth 0, where dividing by the depth gives no place on
    // the screen.
    projector.renderSingle(model, contextOf(), 0, 0, 0, 0, 0, 0);
    expect(projector.drawOrderCount).toBe(0);
  });
});

// The post reaches 50 units to either side. At distance 1 that reach ends at 51, just past the
// near plane, and at 0 it ends at 50 and is left out. Far away, 4174 + 50 is still within 4224,
// while 4175 + 50 is not.
test.each<[string, Three, boolean]>([
  ["ahead", [0, 0, 500], true],
  ["around the camera", [0, 0, 1], true],
  ["behind it", [0, 0, 0], false],
  ["at the end of sight", [0, 0, 4224 - 50], true],
  ["beyond", [0, 0, 4224 - 49], false],
  ["just within the right edge", [260, 0, 500], true],
  ["past the right edge", [300, 0, 500], false],
  ["past the left edge", [-300, 0, 500], false],
  ["below the view", [0, 300, 500], false],
  ["above the view", [0, -200, 500], false],
])("a model %s is drawn or left out", (_, at, drawn) => {
  const post = litModel(
    [
      [-50, 0, 0],
      [50, 0, 0],
      [0, -80, 0],
    ],
    [[0, 2, 1]],
  );
  expect(project(projector, post, contextOf(), at).drawn).toBe(drawn);
  // A model left out must not leave the faces of an earlier one to be painted.
  if (!drawn) expect(projector.drawOrderCount).toBe(0);
});

describe("the pointer picks", () => {
  const key = [locPickKeyLow(5, 7, 10, 0, false), locPickKeyHigh(1234, 0, true)] as const;
  // Entries past pickedCount may be left from earlier picks, so they are cut away.
  const picked = () => [...projector.pickedHigh.subarray(0, projector.pickedCount)];
  /** A thin frame, 200 wide and 100 high, with an opening in its middle. */
  const gate = (changes: Partial<Model> = {}) =>
    litModel(
      [-100, -80, 80, 100].flatMap((x): Three[] => [
        [x, -100, 0],
        [x, 0, 0],
      ]),
      [
        [0, 2, 1],
        [4, 6, 5], // seen from the front, as are those before and after
        [1, 2, 3],
      ],
      changes,
    );
  const pick = (model: Model, cursorX: number, cursorY: number, changes = {}) => {
    projector.pickedCount = 0;
    const context = cameraAt(300, 100, { cursorX, cursorY, renderObjects: true, ...changes });
    const at = ahead(300, 100, 1000);
    // The orientation undoes the camera's yaw of 300, so that the gate is seen squarely.
    const outcome = project(projector, model, context, at, { key, orientation: 2048 - 300 });
    expect(outcome.drawn).toBe(true);
    return picked();
  };
  const centre = [WIDTH / 2, HEIGHT / 2] as const;

  test("a model of one tile by its box, a larger one by its faces", () => {
    // The cursor is in the opening, where no face lies but the box does.
    expect(pick(gate({ singleTile: true }), centre[0], centre[1] - 20)).toEqual([1234]);
    expect(pick(gate(), centre[0], centre[1] - 20)).toEqual([]);
    // At distance 1000 the left post covers about 48 to 60 pixels left of the centre, so 53 hits
    // it. The box ends at about 60, which is why 120 to the right misses even a model of one tile.
    expect(pick(gate(), centre[0] - 53, centre[1] - 20)).toEqual([1234]);
    expect(pick(gate({ singleTile: true }), centre[0] + 120, centre[1])).toEqual([]);
  });

  test("a model at its far ends, though it stands turned elsewhere", () => {
    const model = gate();
    const context = contextOf({ cursorY: HEIGHT / 2 - 20, renderObjects: true });
    // An eighth of a turn brings the post from between -100 and -80 to about -71 and -57, and
    // moving it by 64 puts it under the cursor. Unturned, a move by 90 does the same.
    project(projector, model, context, [64, 0, 900], { key, orientation: 256 });
    project(projector, model, context, [90, 0, 900], { key });
    expect(picked()).toEqual([1234, 1234]);
  });

  test("nothing where it is switched off, or the key says so", () => {
    const model = gate({ singleTile: true });
    expect(pick(model, ...centre, { renderObjects: false })).toEqual([]);
    const context = contextOf({ renderObjects: true });
    // The pointer is on here and the last part of the key is false, which alone must prevent the
    // pick.
    project(projector, model, context, [0, 0, 900], { key: [key[0], locPickKeyHigh(9, 0, false)] });
    expect(picked()).toEqual([]);
  });

  test("no more than a thousand", () => {
    for (let i = 0; i < 1001; i++) projector.pushPicked({ keyLow: 1, keyHigh: i });
    expect(projector.pickedCount).toBe(1000);
    // The pick numbered 1000 is dropped; it doesn't overwrite the last one kept.
    expect(projector.pickedHigh[999]).toBe(999);
  });
});
