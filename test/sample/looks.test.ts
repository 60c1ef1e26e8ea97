// What the client makes of the sample world's shapes, animation and texture.
import { expect, test } from "vitest";
import { block } from "../../sample/content/models/mesh";
import { WINDMILL_TURNS } from "../../sample/content/models/things";
import {
  windmill,
  windmillFrames,
  windmillJoints,
  windmillTurns,
} from "../../sample/content/models/windmill";
import { STRIPED_CLOTH, textures } from "../../sample/content/textures";
import { animation } from "../../sample/encode/configs";
import { encodeModel } from "../../sample/encode/model";
import { encodeTexture } from "../../sample/encode/texture";
import { CONFIG_VN, GROUP_SEQUENCE } from "../../src/definitions/ConfigSource";
import { loadSequence } from "../../src/definitions/loaders/sequenceLoader";
import { SeqFrameStore } from "../../src/definitions/seqFrameStore";
import { decodeModel } from "../../src/rendering/models/files/modelDecode";
import { light } from "../../src/rendering/models/modelLight";
import {
  applyFrame,
  createBones,
  newSkeleton,
} from "../../src/rendering/models/poses/modelAnimate";
import { FRAME_FORMAT_VARN } from "../../src/rendering/models/poses/seqFrame";
import { TextureProvider } from "../../src/rendering/textures/textureProvider";
import { configSource } from "../definitions/records";
import { facesOf, verticesOf } from "../rendering/modelOf";

test("the windmill's sails turn about their middle, and the tower stands still", () => {
  const source = configSource({
    [CONFIG_VN]: { [GROUP_SEQUENCE]: { [WINDMILL_TURNS]: animation(windmillTurns) } },
  });
  const sequence = loadSequence(WINDMILL_TURNS, true, source, { seqHm2: 0 });
  const frames = new SeqFrameStore({
    // With no ordinary group files, the frames can only come from the windmill's own maps below.
    groupFile: () => null,
    vnFrame: (group, file) => windmillFrames.get(group)?.get(file) ?? null,
    vnBase: (id) => windmillJoints.get(id) ?? null,
  });
  expect(sequence).toMatchObject({ frameCount: 16, frameStep: 16 });

  // Frame 8 of 16 is half way through the sequence.
  const half = frames.get(sequence.primaryFrameIds?.[8] ?? -1, FRAME_FORMAT_VARN);
  const model = decodeModel(encodeModel(windmill), true);
  const skeleton = newSkeleton();
  createBones(model, skeleton);
  // Without the frame the model would stay at rest, and the checks on the sails would fail.
  if (half) applyFrame(model, skeleton, half);
  // The height of the axle. Heights are negative upwards, so the turn has to be reckoned from here
  // and not from 0.
  const middle = -230;
  verticesOf(model).forEach(([x, y, z], vertex) => {
    const [atX, atY, atZ] = windmill.vertices[vertex];
    // Only vertices that belong to a group move; those of the tower have none.
    const isSail = windmill.groups?.[vertex] !== undefined;
    // An eighth of a turn.
    const [right, down] = [atX, atY - middle].map((way) => way * Math.SQRT1_2);
    // A sail's vertex at 100, -230 has right = 70.7 and down = 0, so it should end at 70.7,
    // -300.7: what pointed sideways now points up at a slant. Depth stays the same, as the turn is
    // about that axis.
    const expected = isSail ? [right + down, middle + down - right, atZ] : [atX, atY, atZ];
    [x, y, z].forEach((place, axis) => {
      // Leaves room for the rounding of places and angles.
      expect(Math.abs(place - expected[axis])).toBeLessThan(3);
    });
  });
});

test("a round wall is about as bright at its foot as at its top", () => {
  const sides = 8;
  const tower = block({ colour: 0x8f8a80, from: 0, to: 90, foot: [50, 50], sides });
  const model = decodeModel(encodeModel(tower), true);
  light(model, 64, 768, -30, -150, -30);
  const shades: number[] = [];
  facesOf(model).forEach((corners, face) => {
    // Flat faces have one shade for the whole face, which says nothing about single corners.
    if (tower.faces[face].flat) return;
    [model.coloursX, model.coloursY, model.coloursZ].forEach((colours, corner) => {
      // Brings the colours from faces to vertices, keeping the low seven bits, which hold the
      // lightness. Where faces share a vertex, the last one counts.
      shades[corners[corner]] = (colours?.[face] ?? 0) & 127;
    });
  });
  for (let side = 0; side < sides; side++) {
    // Vertices 0 to 7 and 8 to 15 are the two rings of the wall, so those that are eight apart
    // stand above each other.
    expect(Math.abs(shades[side] - shades[side + sides])).toBeLessThan(5);
  }
});

test("the cloth has its stripes", () => {
  const groups = new Map([...textures].map(([id, texture]) => [id, encodeTexture(texture).files]));
  const provider = new TextureProvider({ getFile: () => null }, 128, null, {
    // The capacity has to be one more than the highest number, or the cloth's own number would be
    // out of range.
    groupCapacity: () => STRIPED_CLOTH + 1,
    fileExists: (group, file) => groups.get(group)?.has(file) ?? false,
    file: (group, file) => groups.get(group)?.get(file) ?? null,
  });
  const texels = provider.getTexturePixels(STRIPED_CLOTH);
  // Samples the first row on both sides of each border: columns 0 to 31 are red, 32 to 63 aren't,
  // and 64 starts the next red stripe.
  const isRed = [0, 31, 32, 63, 64].map((x) => {
    const rgb = texels?.[x] ?? 0;
    // Compares red with blue, so a pale or grey texel doesn't pass for red however bright it is. A
    // missing texel is 0 and isn't red either.
    return (rgb >> 16) - (rgb & 255) > 60;
  });
  expect(isRed).toEqual([true, true, false, false, true]);
});
