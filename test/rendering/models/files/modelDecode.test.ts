/*
 * Model contents are written to bytes by the test writers or the sample encoders, decoded again,
 * and compared column by column with what went in. FORMATS pairs a writer with the source flags
 * that lead decodeModel to the matching decoder, and the tests run by describe.each go through
 * that table. Where the formats differ, a test branches on the format's name and states the
 * difference in its expected values. Later tests build small contents by hand for textures,
 * weights, labels and scaling, where one number can be traced from the file to the model. Random
 * contents come from fixed seeds, so a failure repeats.
 */
import { describe, expect, test } from "vitest";
import { thingModels } from "../../../../sample/content/models/things";
import { people } from "../../../../sample/content/people/records";
import {
  encodeBonedModel,
  encodeMiddleModel,
  encodeModel,
  encodeNewestModel,
  encodePicturedModel,
} from "../../../../sample/encode/model";
import { decodeModel, modelFormat } from "../../../../src/rendering/models/files/modelDecode";
import { decode876 } from "../../../../src/rendering/models/files/modelHm3";
import {
  emptyModel,
  type Model,
  ModelError,
  type ModelSourceFlags,
} from "../../../../src/rendering/models/model";
import {
  hm3File,
  legacyFile,
  type ModelContent,
  new718File,
  type Three,
  type2File,
  type3File,
} from "../../modelFiles";
import { facesOf, verticesOf } from "../../modelOf";
import { seededRandom } from "../../random";

type Writer = (content: ModelContent) => Uint8Array;
/**
 * The bytes alone don't settle the format, because the same ending is read differently under other
 * flags. A writer is therefore kept together with the flags its bytes need.
 */
interface Format {
  readonly write: Writer;
  readonly source: ModelSourceFlags;
}
/**
 * The keys are more than titles: tests compare against them to pick expected values, so renaming
 * one changes what is expected. legacy and old718 share a writer and differ just in their flags.
 */
const FORMATS: Record<string, Format> = {
  type2: { write: type2File, source: { varn: true } },
  type3: { write: type3File, source: { varn: true } },
  legacy: { write: legacyFile, source: { varn: true } },
  // A custom model is never taken for the newest edition's, whatever its first byte.
  old718: { write: legacyFile, source: { custom: true } },
  new718: { write: (content) => new718File(content), source: {} },
  hm3: { write: (content) => hm3File(content), source: {} },
};
const decode = (name: string, content: ModelContent): Model =>
  decodeModel(FORMATS[name].write(content), FORMATS[name].source);

/** A model whose faces are chained in every way, with labels and colours up to their limits. */
function randomContent(seed: number): ModelContent {
  const { between, oneIn } = seededRandom(seed);
  const vertexCount = 300;
  let last: Three = [0, 0, 0];
  // Besides three fresh corners, a face can keep two corners of the one before it, in three ways.
  // After [1, 2, 3] a next of 9 gives [1, 3, 9], [3, 2, 9] or [2, 1, 9]. A wrong order in one way
  // also spoils the faces chained after it.
  const nextCorners = (): Three => {
    const [a, b, c] = last;
    const next = between(0, vertexCount - 1);
    const chains: Three[] = [
      [between(0, vertexCount - 1), between(0, vertexCount - 1), next],
      [a, c, next],
      [c, b, next],
      [b, a, next],
    ];
    last = chains[between(0, 3)];
    return last;
  };
  // The ranges include the values that need care: negative coordinates, labels of 255, which some
  // formats take for no group, and colours and transparencies with their highest bit set, which
  // signed arrays hold as negative numbers.
  return {
    vertices: Array.from({ length: vertexCount }, () => ({
      at: [between(-4000, 4000), oneIn(3) ? 0 : between(-30, 30), between(-900, 900)],
      label: between(0, 255),
    })),
    faces: Array.from({ length: 500 }, () => ({
      corners: nextCorners(),
      colour: between(0, 65535),
      priority: between(0, 11),
      alpha: between(0, 255),
      label: between(0, 255),
    })),
  };
}

describe.each(Object.keys(FORMATS))("%s", (name) => {
  test("every column comes back", () => {
    const content = randomContent(7);
    const { vertices, faces } = content;
    const model = decode(name, content);
    // HM3 coordinates are scaled down and rounded towards minus infinity, while the other writers
    // in the table give theirs back unchanged.
    const place = (v: number) => (name === "hm3" ? Math.floor((v + 7) / 4) : v);
    expect([...model.verticesX]).toEqual(vertices.map(({ at }) => place(at[0])));
    expect([...model.verticesY]).toEqual(vertices.map(({ at }) => place(at[1])));
    expect([...model.verticesZ]).toEqual(vertices.map(({ at }) => place(at[2])));
    expect([...model.trianglesX]).toEqual(faces.map(({ corners }) => corners[0]));
    expect([...model.trianglesY]).toEqual(faces.map(({ corners }) => corners[1]));
    expect([...model.trianglesZ]).toEqual(faces.map(({ corners }) => corners[2]));
    // The model's columns are signed, so a colour of 65535 is held as -1, and masking with 2 ** 16
    // - 1 makes it 65535 again. A missing column becomes an empty list, which can't equal the 500
    // faces.
    const unsigned = (array: ArrayLike<number> | null, bits: number) =>
      Array.from(array ?? [], (value) => value & (2 ** bits - 1));
    expect(unsigned(model.colours, 16)).toEqual(faces.map((face) => face.colour));
    expect(unsigned(model.renderPriorities, 8)).toEqual(faces.map((face) => face.priority));
    expect(unsigned(model.triangleAlpha, 8)).toEqual(faces.map((face) => face.alpha));

    // The default of 0 covers contents without a label, since the field is optional.
    const noGroup = (label = 0) => (label === 255 ? -1 : label);
    // Vertex labels have three outcomes: type2 and type3 keep 255 as it is, the others turn it
    // into -1, and HM3 also moves label 41 to 29. Face labels don't have that move.
    const vertexLabel = (label = 0) => {
      if (name === "type2" || name === "type3") return label;
      return name === "hm3" && label === 41 ? 29 : noGroup(label);
    };
    // legacy and old718 turn 255 into -1 for vertices but not for faces, so this choice can't be
    // shared with the one for vertices.
    const faceLabel = name === "new718" || name === "hm3" ? noGroup : (label = 0) => label;
    expect([...(model.vertexLabels ?? [])]).toEqual(vertices.map((v) => vertexLabel(v.label)));
    expect([...(model.faceLabels ?? [])]).toEqual(faces.map((face) => faceLabel(face.label)));

    // In these formats highest is one more than the greatest corner, thus a count of vertices that
    // faces may reach. The others leave it at 0.
    const tracksHighest = name === "old718" || name === "new718" || name === "hm3";
    const greatest = Math.max(...faces.flatMap(({ corners }) => corners));
    expect(model.highest).toBe(tracksHighest ? greatest + 1 : 0);
    // old718 makes room for particles even when no vertex has one. For the others the column is
    // null, and the optional chaining turns that into undefined.
    expect(model.verticesParticle?.length).toBe(name === "old718" ? vertices.length : undefined);
  });

  test("a file without vertices and faces is an empty model", () => {
    // A priority of -56 is the byte 200 read as signed, so a decoder that read it unsigned would
    // fail here.
    const model = decode(name, { vertices: [], faces: [], priority: -56 });
    const expected = { ...emptyModel(), priority: -56 };
    if (name === "old718") expected.verticesParticle = new Int32Array(0);
    expect(model).toEqual(expected);
  });

  test("a face of another type than 1 to 4 reads nothing", () => {
    const corner = { corners: [0, 0, 0] as const };
    const model = decode(name, {
      vertices: [],
      faces: [corner, corner, corner],
      strips: { types: [1, 0, 2], steps: [1, 1, 1, 1] },
    });
    const corners = [0, 1, 2].map((face) => [
      model.trianglesX[face],
      model.trianglesY[face],
      model.trianglesZ[face],
    ]);
    // Steps add up to a running vertex number. Type 1 takes three of them, giving 1, 2 and 3. Type
    // 0 takes none, so its face stays at zeros and the running number at 3. Type 2 then keeps the
    // first and last corners, 1 and 3, and its one step leads to 4.
    expect(corners).toEqual([
      [1, 2, 3],
      [0, 0, 0],
      [1, 3, 4],
    ]);
  });

  test("only the newest edition has flags above the type of a strip", () => {
    const corner = { corners: [0, 0, 0] as const };
    // 9 is 8 + 1. HM3 sets the 8 aside and reads type 1, whose three steps end at 3, and its 8
    // alone leaves type 0. The other formats take both numbers whole, find no such type and leave
    // zeros.
    const strips = { types: [9, 8], steps: [1, 1, 1] };
    const model = decode(name, { vertices: [], faces: [corner, corner], strips });
    expect([...model.trianglesZ]).toEqual(name === "hm3" ? [3, 0] : [0, 0]);
  });

  test("damaged files end in a model or in a ModelError", () => {
    const { write, source } = FORMATS[name];
    const whole = write(randomContent(3));
    const { between } = seededRandom(11);
    let refused = 0;
    for (let round = 0; round < 400; round++) {
      // Even rounds cut bytes off the front, which keeps the footer but leaves it describing data
      // that is gone. Odd rounds copy the whole file, so that the changes below don't pile up in
      // it.
      const damaged = whole.slice(round % 2 === 0 ? between(0, whole.length) : 0);
      const changes = round % 2 === 0 ? 0 : between(1, 4);
      // Most of what can go wrong hangs on the footer.
      for (let i = 0; i < changes; i++) damaged[damaged.length - between(3, 40)] = between(0, 255);
      try {
        const model = decodeModel(damaged, source);
        expect(model.verticesX.length).toBe(model.verticesCount);
      } catch (error) {
        // Errors of another kind, such as a RangeError from reading past the end, must reach the
        // test runner. Counting them as refusals would hide them.
        if (!(error instanceof ModelError)) throw error;
        refused++;
      }
    }
    // Without this floor the test would also pass if the damage never did any harm.
    expect(refused).toBeGreaterThan(100);
  });
});

test("vertex numbers wrap as each format has them", () => {
  const far = { corners: [0, 0, 0] as const };
  // The steps add up to 16383, 32766 and 32768 for the first face, then 32769 and 32770. The last
  // corners thus lie just past the range of a signed 16-bit number: type2 keeps them, the others
  // wrap to -32768 and on.
  const strips = { types: [1, 2, 2], steps: [16383, 16383, 2, 1, 1] };
  const lastCorners = (name: string) => {
    const { trianglesZ, highest } = decode(name, { vertices: [], faces: [far, far, far], strips });
    return [...trianglesZ, highest];
  };
  expect(lastCorners("type2")).toEqual([32768, 32769, 32770, 0]);
  expect(lastCorners("legacy")).toEqual([-32768, -32767, -32766, 0]);
  // The wrapped corners are negative and don't raise highest, so it comes from the middle corner
  // of the first face: 32766 + 1.
  expect(lastCorners("new718")).toEqual([-32768, -32767, -32766, 32767]);
});

describe("textures of the older formats", () => {
  const vertices = [0, 1, 2, 3].map((x) => ({ at: [x, 0, 0] as const }));
  const face = { corners: [1, 2, 3] as const, colour: 300 };
  // Bit 1 marks a textured face and the bits above it hold the number of the texture triangle, so
  // triangle 9 gives 2 | 36 = 38. Bit 0 marks a flat face.
  const textured = (triangle: number) => ({ ...face, type: 2 | (triangle << 2) });
  // Triangle 0 has the very corners of the face and triangle 1 has them reversed. That is the
  // difference between a face of its own triangle and one of another.
  const textures = [{ corners: [1, 2, 3] as const }, { corners: [3, 2, 1] as const }];
  const summary = ({ colours, materials, textures, drawType }: Model) =>
    [colours, materials, textures, drawType].map((array) => array && [...array]);

  // The expected columns are colours, materials, textures and drawType. A textured face moves its
  // colour of 300 to the materials and gets 127 instead. A column left with nothing but defaults
  // becomes null, as with 65535, which is -1 in 16 bits and so means no material.
  test.each([
    ["a flat face", { ...face, type: 1 }, [300], null, null, [1]],
    ["a face of its own texture triangle", textured(0), [127], [300], null, null],
    ["a face of another triangle", textured(1), [127], [300], [1], null],
    ["a face of a triangle that isn't there", textured(9), [127], [300], [9], null],
    ["a texture of 65535", { ...textured(1), colour: 65535 }, [127], null, [1], null],
    ["nothing special", { ...face, type: 0 }, [300], null, null, null],
  ])("%s", (_, only, ...expected) => {
    const content = { vertices, faces: [only], textures };
    expect(summary(decode("type2", content))).toEqual(expected);
    expect(summary(decode("old718", content))).toEqual(expected);
    const legacy = summary(decode("legacy", content));
    // Legacy files keep all four columns, even where the other two formats drop them.
    expect(legacy.every((array) => array !== null)).toBe(true);
  });

  test("the face's own triangle is kept in legacy files alone", () => {
    const model = decode("legacy", { vertices, faces: [textured(0)], textures });
    expect(summary(model)).toEqual([[127], [300], [0], [0]]);
  });

  test("a texture without any texture triangle", () => {
    const content = { vertices, faces: [textured(0)] };
    // Number 9 passes while the file has two texture triangles, but number 0 is refused when there
    // are none. Legacy files keep the number without such a check.
    expect(() => decode("type2", content)).toThrow(ModelError);
    expect(() => decode("old718", content)).toThrow(ModelError);
    expect(decode("legacy", content).textures).toEqual(new Int8Array([0]));
  });
});

describe("textures of the newer formats", () => {
  const vertices = [{ at: [0, 0, 0] as const }];
  const corners: Three = [0, 0, 0];
  // For type3 the leading 0 is followed by a flag of 1 and one depth offset for each of the three
  // faces. The other formats carry the same tail and must leave it unread.
  const tail = [0, 1, 5, 6, 7];
  const faces = [
    { corners, material: 0, type: 255 },
    { corners, material: 41, texture: 0, type: 0 },
    { corners, material: 42, texture: 4, type: 1 },
  ];
  // The kind 255 has no corners in the file; a cube has more mapping bytes than the others.
  const textures = [0, 1, 2, -1, 0, 3].map((kind, i) => ({
    kind,
    corners: [i, i + 1, 900] as const,
  }));

  test.each([
    ["type3", type3File, { varn: true }],
    ["new718", new718File, {}],
    ["new718 with version 14", (c: ModelContent) => new718File(c, { version: 14 }), {}],
    ["hm3", hm3File, {}],
    ["hm3 with version 16", (c: ModelContent) => hm3File(c, { version: 16 }), {}],
  ] as const)("%s", (name, write, source) => {
    const model = decodeModel(write({ vertices, faces, textures, tail }), source);
    expect(model.faceZOffsets).toEqual(name === "type3" ? Int8Array.of(5, 6, 7) : null);
    // Materials and texture numbers are stored one higher, which frees 0 for none: 41 comes back
    // as 40, texture 4 as 3, and 0 as -1.
    expect(model.materials).toEqual(new Int16Array([-1, 40, 41]));
    expect(model.textures).toEqual(new Int8Array([-1, -1, 3]));
    expect(model.drawType).toEqual(new Int32Array([-1, 0, 1]));
    expect(model.textureTypes).toEqual(new Int8Array([0, 1, 2, -1, 0, 3]));
    // These are the first corners of the triangles of kinds 1, 2 and 3, at places 1, 2 and 5.
    // Type3 leaves them at 0, the others read them.
    const complex = name === "type3" ? [0, 0, 0] : [1, 2, 5];
    expect(model.texturesX).toEqual(new Int16Array([0, complex[0], complex[1], 0, 4, complex[2]]));
    // 900 doesn't fit into a byte, so this corner shows that two bytes are read. It also comes
    // after the triangle without corners, which must not shift the ones behind it.
    expect(model.texturesZ?.[4]).toBe(900);
  });

  test("without texture triangles only the materials remain", () => {
    for (const name of ["type3", "new718", "hm3"]) {
      const { materials, textures, textureTypes } = decode(name, { vertices, faces });
      expect([materials?.[1], textures, textureTypes]).toEqual([40, null, null]);
    }
    // A file with attachments keeps its texture numbers although it has no texture triangles.
    // Without attachments the same numbers are dropped.
    const attached = (attachments: number) => hm3File({ vertices, faces }, { attachments });
    expect(decode876(attached(0)).textures).toBeNull();
    expect(decode876(attached(1)).textures).toEqual(new Int8Array([-1, -1, 3]));
  });
});

describe("vintage extras", () => {
  const faces = [{ corners: [0, 1, 2] as const }, { corners: [2, 1, 0] as const }];
  const weighted = [
    {
      weights: [
        [5, 200],
        [7, 55],
      ] as const,
    },
    { weights: [] },
    {},
  ];
  const vertices = weighted.map((vertex) => ({ at: [1, 1, 1] as const, ...vertex }));

  test.each(["type2", "type3"])("%s: bone weights behind the labels or on their own", (name) => {
    // The weights of vertex v lie from offsets[v] up to, but not including, offsets[v + 1]. Vertex
    // 0 has entries 0 and 1; the repeated 2 gives the other vertices none, whether their list is
    // empty or absent.
    const skeletal = {
      offsets: new Int32Array([0, 2, 2, 2]),
      bones: new Int32Array([5, 7]),
      scales: new Int32Array([200, 55]),
    };
    expect(decode(name, { vertices, faces }).skeletal).toEqual(skeletal);
    const labelled = vertices.map((vertex, label) => ({ ...vertex, label }));
    const model = decode(name, { vertices: labelled, faces });
    expect([model.skeletal, model.vertexLabels]).toEqual([skeletal, new Int32Array([0, 1, 2])]);
  });

  // A flag of 1 comes first, then a signed byte for each face, so 251 is -5. With another flag or
  // too few bytes the column is null and the model is still decoded.
  test.each([
    ["two offsets", [1, 5, 251], [5, -5]],
    ["another flag", [2, 5, 251], null],
    ["too few bytes", [1, 5], null],
    ["nothing", [], null],
  ])("depth offsets: %s", (_, tail, offsets) => {
    const expected = offsets && new Int8Array(offsets);
    expect(decode("type2", { vertices, faces, tail }).faceZOffsets).toEqual(expected);
    const short = decode("type3", { vertices, faces, tail: [0, ...tail] });
    expect(short.faceZOffsets).toEqual(expected);
    // A first byte of 9 puts ten more bytes before the flag. If they weren't passed over, the
    // first two ones would be taken for the flag and an offset.
    const long = decode("type3", { vertices, faces, tail: [9, ...new Array(10).fill(1), ...tail] });
    expect(long.faceZOffsets).toEqual(expected);
  });
});

describe("labels", () => {
  const content: ModelContent = {
    vertices: [161, 163, 7, 255, 41].map((label) => ({ at: [0, 4, -5], label })),
    faces: [55, 0, 255, 41].map((label) => ({ corners: [0, 0, 0], label })),
  };

  test("the other hand's groups", () => {
    const options = { switchHandsCustom: true };
    const model = decodeModel(legacyFile(content), { custom: true }, options);
    // Labels 161 and 163 have counterparts of their own, while the other three vertices share
    // group 50. Faces have a separate mapping, in which the last three share 29.
    expect(model.vertexLabels).toEqual(new Int32Array([196, 200, 50, 50, 50]));
    expect(model.faceLabels).toEqual(new Int32Array([64, 29, 29, 29]));
  });

  test("smarts, which only the newest edition has room for", () => {
    const { vertices, faces } = content;
    const wide = { vertices: [...vertices, { at: [0, 0, 0] as const, label: 300 }], faces };
    const model = decode876(hm3File(wide, { smartLabels: true }));
    // With smarts 255 is an ordinary label and no longer becomes -1, and 300 fits as well. The
    // move of vertex label 41 to 29 still applies.
    expect(model.vertexLabels).toEqual(new Int32Array([161, 163, 7, 255, 29, 300]));
    expect(model.faceLabels).toEqual(new Int32Array([55, 0, 255, 41]));

    const extended = { flags: 16 | 32 };
    expect(() => decodeModel(new718File(content, extended), {})).toThrow(ModelError);
    // The flags alone don't make the file unreadable. It is refused when there are labels to read
    // with them, so a model without labels still decodes.
    const unlabelled = { vertices: [{ at: [4, 0, 0] as const }], faces: [] };
    expect(decodeModel(new718File(unlabelled, extended), {}).verticesX[0]).toBe(4);
  });
});

test("coordinates of versioned files are four times as large", () => {
  const content: ModelContent = { vertices: [{ at: [0, 4, -5] }, { at: [1, 5, -8] }], faces: [] };
  // A coordinate v comes back as floor((v + 7) / 4): 0 gives 1, 4 gives 2, 5 gives 3, and -8 gives
  // -1. For new718 it is the version in the file that brings the scaling.
  for (const file of [new718File(content, { version: 1 }), hm3File(content)]) {
    const { verticesX, verticesY, verticesZ } = decodeModel(file, {});
    expect([...verticesX, ...verticesY, ...verticesZ]).toEqual([1, 2, 2, 3, 0, -1]);
  }
});

test("the format follows from the edition, the first byte and the last two", () => {
  // Each row is one source, each column one file. With varn the last two bytes decide alone.
  // Without flags an ending of 0xffff comes first, then a first byte of 1 means hm3. With custom
  // that first byte is ignored, and with hm3 nothing is looked at. An empty file still gets a
  // format.
  const formats = [{ varn: true }, {}, { custom: true }, { hm3: true }].map((source) =>
    [[1, 0, 0xff, 0xfd], [0, 0, 0xff, 0xfe], [1, 0, 0xff, 0xff], [1, 0, 0, 0xff], []].map((bytes) =>
      modelFormat(Uint8Array.from(bytes), source),
    ),
  );
  expect(formats).toEqual([
    ["type3", "type2", "type1", "legacy", "legacy"],
    ["hm3", "old718", "new718", "hm3", "old718"],
    ["old718", "old718", "new718", "old718", "old718"],
    ["hm3", "hm3", "hm3", "hm3", "hm3"],
  ]);
  // A plain true stands for the same edition as varn.
  expect(modelFormat(Uint8Array.of(1, 0xff, 0xfd), true)).toBe("type3");
});

test("files that no decoder takes", () => {
  // type1 is recognised by its ending but has no decoder, so it ends in a ModelError that names
  // the format.
  expect(() => decodeModel(Uint8Array.of(0xff, 0xff), true)).toThrow(
    new ModelError("model format type1 is not implemented yet"),
  );
  expect(() => decode876(new Uint8Array(40).fill(2))).toThrow(
    new ModelError("expected an HM3 marker of 1, got 2"),
  );
});

/** The same face, whichever corner it begins with. */
const turned = ([a, b, c]: readonly number[]) => {
  // Turning keeps the order of the corners: [5, 2, 9] becomes [2, 9, 5] and never [2, 5, 9]. A
  // face that comes back inside out is therefore still noticed.
  const first = Math.min(a, b, c);
  return first === a ? [a, b, c] : first === b ? [b, c, a] : [c, a, b];
};

test.each([
  ["people and what they have", people.models, encodeMiddleModel, {}],
  ["people in an older layout", people.models, encodeModel, { varn: true }],
  ["things", thingModels, encodeBonedModel, { varn: true }],
  ["later things", thingModels, encodePicturedModel, { varn: true }],
  ["things of the middle editions", thingModels, encodeModel, {}],
  ["things of the newest edition", thingModels, encodeNewestModel, {}],
])("%s of the sample world", (_, meshes, encode, source) => {
  // An empty map would let the loop below pass without checking anything.
  expect(meshes.size).toBeGreaterThan(0);
  for (const mesh of meshes.values()) {
    const model = decodeModel(encode(mesh), source);
    // The sample meshes may have fractions, which | 0 cuts off towards zero, so -2.7 is expected
    // as -2.
    expect(verticesOf(model)).toEqual(mesh.vertices.map((at) => at.map((place) => place | 0)));
    expect(facesOf(model).map(turned)).toEqual(mesh.faces.map((face) => turned(face.corners)));
    const texturedColour = 127;
    expect(model.colours).toEqual(
      Int16Array.from(mesh.faces, ({ texture, colour }) => (texture ? texturedColour : colour)),
    );
    const flat = mesh.faces.map((face) => face.flat ?? false);
    // Without any flat face drawType may be null, and the comparison then gives false for each
    // face, as expected.
    expect(flat.map((_, face) => model.drawType?.[face] === 1)).toEqual(flat);
    expect(model.renderPriorities).toEqual(Int8Array.from(mesh.faces, (face) => face.layer ?? 0));
  }
});
