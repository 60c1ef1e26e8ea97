/*
 * Models with one or two faces are lit and the resulting corner colours compared with values
 * worked out by hand, and the colour conversions are tested on their own. light reads colours,
 * materials, drawType and triangleAlpha and writes coloursX, coloursY and coloursZ. The last of
 * these doubles as a mark: -1 for a face of one colour and HIDDEN_FACE for one that isn't drawn.
 * The normals are kept on the model after the first call, so a later call with other light doesn't
 * work them out again.
 */
import { describe, expect, test } from "vitest";
import { HIDDEN_FACE } from "../../../src/rendering/models/model";
import {
  changeColour,
  hsbToRgb,
  hslToRgb,
  light,
  rgbToHsb,
  rgbToHsl,
  shadeColour,
  tint,
} from "../../../src/rendering/models/modelLight";
import type { Three } from "../modelFiles";
import { modelOf } from "../modelOf";

describe("light", () => {
  /** A flat roof: its normal points straight up. */
  const roof: Three[] = [
    [0, 0, 0],
    [100, 0, 0],
    [0, 0, 100],
  ];
  const colours = Int16Array.of(100);
  const face: Three = [0, 1, 2];
  const shades = ({ coloursX, coloursY, coloursZ }: ReturnType<typeof modelOf>) => [
    coloursX?.[0],
    coloursY?.[0],
    coloursZ?.[0],
  ];

  // 64 + 38400 / 697 and 64 + 38400 / 465 of 128 are what is left of a lightness of 100.
  test.each([
    ["smooth", {}, [114, 114, 114]],
    ["flat", { drawType: Int32Array.of(1) }, [92, 0, -1]],
    ["smooth with a texture", { materials: Int16Array.of(3) }, [126, 126, 126]],
    [
      "flat with a texture",
      { materials: Int16Array.of(3), drawType: Int32Array.of(1) },
      [119, 0, -1],
    ],
    ["of another draw type", { drawType: Int32Array.of(2) }, [0, 0, HIDDEN_FACE]],
    ["draw type with higher bits", { drawType: Int32Array.of(4) }, [0, 0, HIDDEN_FACE]],
    ["hidden", { triangleAlpha: Int8Array.of(-1) }, [0, 0, HIDDEN_FACE]],
    ["a shadow", { triangleAlpha: Int8Array.of(-2) }, [128, 0, -1]],
    ["a shadow by draw type", { drawType: Int32Array.of(3) }, [128, 0, -1]],
    [
      "a shadow with a texture",
      { triangleAlpha: Int8Array.of(-2), materials: Int16Array.of(3) },
      [0, 0, HIDDEN_FACE],
    ],
  ])("a face that is %s", (_, changes, expected) => {
    const model = modelOf(roof, [face], { colours, ...changes });
    light(model, 64, 768, -30, -150, -30);
    // A flat face gets 64 + 55 = 119, and 119 * 100 / 128 leaves 92; a smooth one gets 64 + 82 =
    // 146, which leaves 114. A textured face keeps the light itself instead of a colour, so 119
    // stays and 146 is capped at 126.
    expect(shades(model)).toEqual(expected);
    expect(model.boundsType).toBe(1);
  });

  test("faces around a vertex share its light", () => {
    // Two walls of a roof ridge: each alone is lit by its own slope, the ridge by the mean of both.
    const ridge: Three[] = [
      [0, -100, 0],
      [0, -100, 100],
      [100, 0, 0],
      [-100, 0, 0],
    ];
    const model = modelOf(
      ridge,
      [
        [1, 0, 2],
        [0, 1, 3],
      ],
      { colours: Int16Array.of(100, 100) },
    );
    light(model, 64, 768, -100, -100, 0);
    const [x, y, z] = [model.coloursX, model.coloursY, model.coloursZ].map((c) => [...(c ?? [])]);
    // Corners x and y of both faces are the two ends of the ridge and touch the same two slopes.
    // The z corners are the feet, which belong to one slope each.
    expect(x[0]).toBe(y[0]);
    expect(x[0]).toBe(x[1]);
    // The light comes from negative x, so the foot at 100 is turned away from it and the foot at
    // -100 faces it.
    expect(z[0]).toBeLessThan(x[0]);
    expect(z[1]).toBeGreaterThan(x[1]);
  });

  test("a second light keeps the normals and replaces the colours", () => {
    const model = modelOf(roof, [face], { colours });
    light(model, 64, 768, -30, -150, -30);
    const { vertexNormals } = model;
    // Moving a vertex would tilt the normal if it were worked out again. The result below still
    // fits the old one: 20 + 82 = 102, and 102 * 100 / 128 gives 79.
    model.verticesY[1] = 5000;
    light(model, 20, 768, -30, -150, -30);
    expect(model.vertexNormals).toBe(vertexNormals);
    expect(shades(model)).toEqual([79, 79, 79]);
  });

  test("a face that leaves the model", () => {
    // 3 is the first number past the end. A typed array gives undefined there instead of throwing,
    // so the check has to be explicit.
    for (const corner of [3, -1]) {
      const model = modelOf(roof, [face, [0, corner, 2]]);
      const attempt = () => light(model, 64, 768, -30, -150, -30);
      expect(attempt).toThrow(RangeError);
      expect(attempt).toThrow(`face 1 (0, ${corner}, 2) leaves the 3 vertices`);
    }
  });

  test("huge and collinear faces", () => {
    // The sides are so long that their cross product, 2 ** 40, exceeds 32 bits. The second face
    // has its corners on one line, so its normal has no length to divide by; ambient light of 64
    // on a lightness of 100 leaves 50.
    const far = 2 ** 20;
    const huge = modelOf(
      [
        [0, 0, 0],
        [0, 0, far],
        [far, 0, 0],
        [0, 0, 5],
      ],
      [
        [0, 1, 2],
        [0, 1, 3],
      ],
      {
        colours: Int16Array.of(100, 100),
        drawType: Int32Array.of(1, 1),
      },
    );
    light(huge, 64, 768, -30, -150, -30);
    // A face without a normal has the ambient light alone.
    expect(huge.coloursX?.[1]).toBe(50);
  });
});

describe("colours", () => {
  // The order is alpha, red, green, blue, so slice(1) below drops the alpha.
  const bytes = (argb: number) => [24, 16, 8, 0].map((shift) => (argb >>> shift) & 255);

  test("conversions", () => {
    expect(bytes(hsbToRgb(0, 0, 1))).toEqual([255, 255, 255, 255]);
    const sectors = [0, 1, 2, 3, 4, 5].map((sector) => bytes(hsbToRgb(sector / 6, 1, 1)).slice(1));
    expect(sectors).toEqual([
      [255, 0, 0],
      [255, 255, 0],
      [0, 255, 0],
      [0, 255, 255],
      [0, 0, 255],
      [255, 0, 255],
    ]);
    expect(hslToRgb(127)).toEqual({ red: 255, green: 255, blue: 255 });
    expect(rgbToHsl(255, 255, 255)).toBe(127);
    expect(rgbToHsl(255, 0, 0)).toBe((7 << 7) + 127);
    // Too bright a channel carries over into the saturation.
    expect(rgbToHsl(318, 318, 318)).toBe((1 << 7) + 30);
    // The lightness never falls below 2: the upper bits of -1 are 65408 as 16 bits, and 2 more
    // make 65410.
    expect(shadeColour(-1, 0)).toBe(65410);
  });

  test("RGB comes back from HSB", () => {
    // The step is no multiple of 256, so all three channels vary while about 1700 colours are
    // tried instead of 16 million.
    for (let rgb = 0; rgb < 2 ** 24; rgb += 9973) {
      const channels = [(rgb >> 16) & 255, (rgb >> 8) & 255, rgb & 255];
      const { hue, saturation, brightness } = rgbToHsb(channels[0], channels[1], channels[2]);
      const back = bytes(hsbToRgb(hue, saturation, brightness)).slice(1);
      expect(back).toEqual(channels);
    }
  });

  test("tinting loses a little, even by factors of 1", () => {
    expect(changeColour(2, [1, 1, 1])).toBe(1);
    const model = modelOf(
      [],
      [
        [0, 0, 0],
        [0, 0, 0],
      ],
      { colours: Int16Array.of(127, -1) },
    );
    // tint writes into the model's own colours. White and the reddish colour -1 both keep just
    // their red, which is (7 << 7) + 127 = 1023.
    tint(model, [1, 0, 0]);
    expect(model.colours).toEqual(Int16Array.of(1023, 1023));
    // A model without colours must pass through without an error.
    tint({ ...model, colours: null }, [1, 0, 0]);
  });
});
