/*
 * Checks which triangles a renderer asks its raster to draw, without looking at pixels. A raster
 * that takes notes replaces the three drawing methods, and draw projects a model, renders it and
 * hands back the notes in order. Most expected numbers follow from a lens of 600 and a near plane
 * at depth 50. The later tests place corners on both sides of that plane to see how faces are cut.
 */
import { describe, expect, test } from "vitest";
import { ModelProjector } from "../../../../src/rendering/models/drawing/ModelProjector";
import { ModelRenderer } from "../../../../src/rendering/models/drawing/ModelRenderer";
import type { Model } from "../../../../src/rendering/models/model";
import { Raster2D } from "../../../../src/rendering/pixels/Raster2D";
import { Raster3D } from "../../../../src/rendering/triangles/Raster3D";
import type { Three } from "../../modelFiles";
import { contextOf, HEIGHT, litModel, project, WIDTH } from "../../projection";

/**
 * One call to the raster, together with the flags that stood on it at that moment.
 */
interface Drawn {
  kind: "flat" | "gouraud" | "textured";
  /** Column, row and depth of each corner. */
  corners: Three[];
  /**
   * Places in the palette, one for each corner, or a single one if the face is flat.
   */
  colours: number[];
  /** The texture, and where its corners lie in view space. */
  texture?: readonly [id: number, ...corners: Three[]];
  alpha: number;
  depthCheck: boolean;
  restrictEdges: boolean;
  skipDepthBuffering: boolean;
}

/** Writes down what it's asked to draw. */
class NotingRaster extends Raster3D {
  readonly drawn: Drawn[] = [];

  /**
   * The raster takes all rows first and then all columns; they are regrouped here by corner, with
   * the column in front.
   */
  private note(
    kind: Drawn["kind"],
    [ya, yb, yc, xa, xb, xc]: readonly number[],
    colours: number[],
    [za, zb, zc]: readonly number[],
    texture?: Drawn["texture"],
  ): void {
    // These are fields of the raster, not arguments, and the next face may change them, so they
    // are copied at once.
    const { alpha, depthCheck, restrictEdges, skipDepthBuffering } = this;
    const corners: Three[] = [
      [xa, ya, za],
      [xb, yb, zb],
      [xc, yc, zc],
    ];
    const flags = { alpha, depthCheck, restrictEdges, skipDepthBuffering };
    this.drawn.push({ kind, corners, colours, ...flags, ...(texture && { texture }) });
  }

  /**
   * A flat triangle arrives with its finished colour, which is looked up in the palette to get its
   * place back. That works because draw fills the palette with distinct values.
   */
  override drawFlatTriangle(...args: Parameters<Raster3D["drawFlatTriangle"]>): void {
    this.note("flat", args.slice(0, 6), [this.palette.indexOf(args[6])], args.slice(7));
  }

  override drawGouraudTriangle(...args: Parameters<Raster3D["drawGouraudTriangle"]>): void {
    this.note("gouraud", args.slice(0, 6), args.slice(6, 9), args.slice(9));
  }

  override drawTexturedTriangle(...args: Parameters<Raster3D["drawTexturedTriangle"]>): void {
    // The texture's corners come grouped by axis from argument 9 on: three x, three y, three z.
    // The id follows at 18 and the depths after it.
    const corner = (at: number): Three => [args[9 + at], args[12 + at], args[15 + at]];
    const texture = [args[18], corner(0), corner(1), corner(2)] as const;
    this.note("textured", args.slice(0, 6), args.slice(6, 9), args.slice(19), texture);
  }
}

function draw(model: Model, at: Three, changes = {}, varn = false): Drawn[] {
  const projector = new ModelProjector();
  const raster = new NotingRaster(new Raster2D(WIDTH, HEIGHT));
  // Distinct colours, to know them again.
  raster.palette = Int32Array.from({ length: 65536 }, (_, colour) => colour + 7);
  const context = contextOf(changes);
  project(projector, model, context, at);
  new ModelRenderer(projector, raster).drawModel(model, context, varn);
  // The flag may be set during the drawing, but it must not stay set for whatever is drawn next.
  expect(raster.skipDepthBuffering).toBe(false);
  return raster.drawn;
}

/** One face, seen from the front; its corners have the colours 10, 20 and 30. */
const face = (vertices: readonly Three[], changes: Partial<Model> = {}) =>
  litModel(vertices, [[0, 1, 2]], {
    coloursX: Int32Array.of(10),
    coloursY: Int32Array.of(20),
    coloursZ: Int32Array.of(30),
    ...changes,
  });
const upright: Three[] = [
  [50, 50, 0],
  [50, -50, 0],
  [-50, -50, 0],
];
/**
 * The -1 marks the face as flat, and its colour is then coloursX alone.
 */
const FLAT = { coloursY: Int32Array.of(0), coloursZ: Int32Array.of(-1) };

describe("a face is drawn", () => {
  // 50 units at depth 500 through the lens of 600 make 60 pixels.
  const corners = [
    [WIDTH / 2 + 60, HEIGHT / 2 + 60, 500],
    [WIDTH / 2 + 60, HEIGHT / 2 - 60, 500],
    [WIDTH / 2 - 60, HEIGHT / 2 - 60, 500],
  ];
  const plain = { corners, alpha: 0, depthCheck: false, restrictEdges: false };

  test("smoothly, flat, or with its alpha and the depth check of its model", () => {
    expect(draw(face(upright), [0, 0, 500])).toEqual([
      { ...plain, kind: "gouraud", colours: [10, 20, 30], skipDepthBuffering: false },
    ]);
    // Alphas are signed bytes read as unsigned ones: -56 is 256 - 56 = 200. The last argument of
    // draw is what turns skipDepthBuffering on.
    const faint = { ...FLAT, triangleAlpha: Int8Array.of(-56), depthCheck: true };
    expect(draw(face(upright, faint), [0, 0, 500], {}, true)).toEqual([
      {
        ...plain,
        kind: "flat",
        colours: [10],
        alpha: 200,
        depthCheck: true,
        skipDepthBuffering: true,
      },
    ]);
  });

  test("without a depth check where nothing has a depth", () => {
    // The model asks for a depth check, but without a depth buffer the check is off and all depths
    // are 0.
    const [drawn] = draw(face(upright, { depthCheck: true }), [0, 0, 500], { depthBuffer: false });
    expect(drawn.depthCheck).toBe(false);
    expect(drawn.corners.map(([, , z]) => z)).toEqual([0, 0, 0]);
  });

  test("with a texture upon its own corners or a texture triangle", () => {
    const textured = (changes: Partial<Model>) => {
      // The fourth vertex belongs to no face; it is there for the texture triangle below to use.
      const model = face([...upright, [9, 8, 7]], { materials: Int16Array.of(5), ...changes });
      return draw(model, [0, 0, 500]).map(({ colours, texture }) => [colours, texture]);
    };
    const own = [5, [50, 50, 500], [50, -50, 500], [-50, -50, 500]];
    expect(textured({})).toEqual([[[10, 20, 30], own]]);
    // A flat face with a texture repeats its one colour for all three corners.
    expect(textured(FLAT)).toEqual([[[10, 10, 10], own]]);
    const triangle = {
      texturesCount: 1,
      texturesX: Int16Array.of(3),
      texturesY: Int16Array.of(1),
      texturesZ: Int16Array.of(2),
    };
    // The texture triangle names vertices 3, 1 and 2, so its first corner is the spare vertex, 7 +
    // 500 = 507 deep.
    expect(textured({ ...triangle, textures: Int8Array.of(0) })).toEqual([
      [
        [10, 20, 30],
        [5, [9, 8, 507], [50, -50, 500], [-50, -50, 500]],
      ],
    ]);
    // There is one texture triangle, number 0. Neither -1 nor 1 names it, so the face falls back
    // to its own corners.
    for (const texture of [-1, 1]) {
      expect(textured({ ...triangle, textures: Int8Array.of(texture) })[0][1]).toEqual(own);
    }
    // Vertex 4 doesn't exist, as the model has vertices 0 to 3, and the face again uses its own
    // corners.
    const astray = { ...triangle, texturesY: Int16Array.of(4), textures: Int8Array.of(0) };
    expect(textured(astray)[0][1]).toEqual(own);
  });
});

describe("a face across the near plane is cut off there", () => {
  /** The corner or corners that lie 20 units before the camera instead of 100 behind that. */
  const bent = (...near: number[]) =>
    upright.map(([x, y], corner): Three => [x, y, near.includes(corner) ? -80 : 20]);
  const at: Three = [0, 0, 100];
  const shown = (...near: number[]) => draw(face(bent(...near)), at);

  test("into two triangles, one or none", () => {
    // Corner 1 is cut off, which leaves four points and so two triangles. The new colours lie 0.3
    // of the way from 20 to 10 and to 30. The expected 17 and 22 fit a share slightly below 0.3
    // with the fraction dropped.
    expect(shown(1).map(({ colours }) => colours)).toEqual([
      [10, 17, 22],
      [10, 22, 30],
    ]);
    // With one corner left there is one triangle; its new colours lie on the edges towards 30,
    // from 10 and from 20.
    expect(shown(0, 1).map(({ colours }) => colours)).toEqual([[15, 22, 30]]);
    expect(shown(0, 1, 2)).toEqual([]);
  });

  test("at the very points where its edges meet the plane", () => {
    const [first, second] = shown(1);
    // 30 of the 100 units between the depths 20 and 120 lead to 50.
    const edge = (corner: Three, other: Three): Three => [
      WIDTH / 2 + Math.trunc((corner[0] + (other[0] - corner[0]) * 0.3) * 12),
      HEIGHT / 2 + Math.trunc((corner[1] + (other[1] - corner[1]) * 0.3) * 12),
      50,
    ];
    // At depth 120 a unit is 600 / 120 = 5 pixels wide, against 12 at the near plane.
    const far = ([x, y]: Three): Three => [WIDTH / 2 + x * 5, HEIGHT / 2 + y * 5, 120];
    const [a, b, c] = upright;
    // The points go round the cut face in order, so that both triangles start at the first and
    // share the edge to the third.
    const points = [far(a), edge(b, a), edge(b, c), far(c)];
    const near = (found: Three[], expected: Three[]) =>
      found.flat().forEach((value, k) => {
        expect(Math.abs(value - expected.flat()[k])).toBeLessThan(13); // a unit there is 12 pixels
      });
    near(first.corners, [points[0], points[1], points[2]]);
    near(second.corners, [points[0], points[2], points[3]]);
    // The cut brings corners close to the eye: 50 units there are 600 pixels, far outside the
    // view.
    expect(first.restrictEdges).toBe(true);
  });

  test("however long it is", () => {
    // Two corners are at depth 20 and one at 3020, so the plane cuts the long edges after a mere
    // hundredth of their length.
    const long: Three[] = [
      [50, 50, 0],
      [50, -50, 0],
      [-50, -50, 3000],
    ];
    expect(draw(face(long), [0, 0, 20])).toHaveLength(1);
  });

  test.each<[string, Partial<Model>, string[]]>([
    ["a flat colour", FLAT, ["flat", "flat"]],
    ["a flat kind", { drawType: Int32Array.of(5) }, ["flat", "flat"]],
    ["another kind", { ...FLAT, drawType: Int32Array.of(2) }, []],
    [
      "another kind with a texture",
      { drawType: Int32Array.of(2), materials: Int16Array.of(5) },
      ["textured", "textured"],
    ],
  ])("with %s", (_, changes, kinds) => {
    // Corner 1 is near, so a face that is drawn at all shows up as two triangles.
    const drawn = draw(face(bent(1), changes), at);
    expect(drawn.map(({ kind }) => kind)).toEqual(kinds);
    // Cutting must not blend the colour of a flat face.
    for (const { kind, colours } of drawn) if (kind === "flat") expect(colours).toEqual([10]);
  });
});
