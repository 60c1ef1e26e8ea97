/*
 * Tests how textures from two sources, a named-file archive and cache groups, are found, decoded,
 * brightened, scaled and scrolled. Both kinds of file are assembled byte by byte here, so one
 * field can be spoilt at a time. The provider works lazily: asking for pixels triggers decoding
 * and marks a texture as drawn. The call to animate then moves the drawn textures and lets failed
 * ones be tried again, so the order of those two calls is what many tests depend on.
 */
import { describe, expect, it } from "vitest";
import type { Sprite } from "../../../src/rendering/sprites/spriteRecord";
import type { CacheTextureSource } from "../../../src/rendering/textures/texture";
import { TextureProvider } from "../../../src/rendering/textures/textureProvider";

const u16 = (value: number) => [value >> 8, value & 255];
const u24 = (rgb: number) => [(rgb >> 16) & 255, (rgb >> 8) & 255, rgb & 255];

/** A named-file archive whose textures all are one image of palette indexes. */
function stockArchive(side: number, colours: number[], indexes: (at: number) => number) {
  const picture = [0, 0, ...Array.from({ length: side * side }, (_, at) => indexes(at))];
  // The count includes index 0, which has no colour stored, so index 1 means the first colour
  // given.
  const canvas = [...u16(side), ...u16(side), colours.length + 1, ...colours.flatMap(u24)];
  const index = [...canvas, 0, 0, ...u16(side), ...u16(side), 0];
  const reads: string[] = [];
  return {
    reads,
    getFile(name: string) {
      // Each request is noted, which lets a test count how often decoding was tried.
      reads.push(name);
      return Uint8Array.from(name === "index.dat" ? index : picture);
    },
  };
}

const noArchive = { getFile: () => null };

interface CacheImage {
  flags?: number;
  canvas?: [number, number];
  left?: number;
  size?: [number, number];
  colours?: number[];
  indexes?: number[];
}

/** A texture group's image file of two frames, of which only the first is ever drawn. */
function cacheImage(image: CacheImage): Uint8Array {
  const { flags = 0, canvas = [64, 64], left = 0, size = [3, 2], colours = [0, 0xff0000] } = image;
  const { indexes = [1, 2, 1, 2, 1, 2] } = image;
  const secondFrame = [0, 1];
  // The layout is read from its end: the frame count comes last, before it the lefts, tops, widths
  // and heights, each listed for both frames in turn. The pixels stand at the front, where the
  // second frame is a flag byte and one index.
  return Uint8Array.from([
    flags,
    ...indexes,
    ...secondFrame,
    ...colours.flatMap(u24),
    ...canvas.flatMap(u16),
    colours.length,
    ...[left, 9, 1, 9, size[0], 1, size[1], 1].flatMap(u16),
    ...u16(2),
  ]);
}

/**
 * The key -1 sets the length of the file instead of a byte. Byte 3 is 1 unless changed, and two
 * images there make the texture unusable.
 */
const definition = (bytes: Partial<Record<number, number>> = {}) =>
  Uint8Array.from({ length: bytes[-1] ?? 12 }, (_, at) => bytes[at] ?? (at === 3 ? 1 : 0));

function cacheOf(capacity: number, files: Record<number, readonly Uint8Array[]>) {
  const source: CacheTextureSource = {
    groupCapacity: () => capacity,
    fileExists: (group) => group in files,
    // Files are looked up anew on each call, so a test may add or remove one after the provider is
    // made. A group can exist while one of its files is still missing.
    file: (group, file) => files[group]?.[file] ?? null,
  };
  return new TextureProvider(noArchive, 128, null, source);
}

describe("the table", () => {
  // The count is held between these ends: -1 still gives 94 and 300 gives 255, so 255 is never a
  // valid id.
  it.each([
    ["no table yet", -1, 94],
    ["a few groups", 100, 100],
    ["more than ids can name", 300, 255],
  ])("with %s", (_, capacity, count) => {
    const provider = cacheOf(capacity, {});
    expect(provider.textureCount).toBe(count);
    expect(provider.getTexturePixels(255)).toBeNull();
  });
});

describe("cache textures", () => {
  it("places the first frame in its canvas, a stored black staying opaque", () => {
    // Read by columns, the indexes give the rows 1, 0, 2 and 2, 1, 0, placed from column 2 and row
    // 1 of the canvas.
    const image = cacheImage({ flags: 1, left: 2, indexes: [1, 2, 0, 1, 2, 0] });
    const provider = cacheOf(95, { 94: [definition({ 0: 0x12, 1: 0x34 }), image] });
    provider.setBrightness(0.8);
    const texels = provider.getTexturePixels(94) ?? [];
    // The image is 64 pixels wide, so each covers 2 x 2 texels. Its first frame is stored column
    // after column.
    const row = (y: number) => [1, 2, 3, 4, 5].map((x) => texels[(2 * y + 1) * 128 + 2 * x]);
    // Stored black becomes 1 so as not to be transparent, and brightness 0.8 lifts it to 256 * (1
    // / 256) ** 0.8 = 3.03, so 3.
    const black = 3;
    const red = 0xff0000;
    expect([row(0), row(1), row(2), row(3)]).toEqual([
      [0, 0, 0, 0, 0],
      [0, black, 0, red, 0],
      [0, red, black, 0, 0],
      [0, 0, 0, 0, 0],
    ]);
    // The average comes from the first two bytes of the definition, not from the pixels.
    expect(provider.getAverageTextureRGB(94)).toBe(0x1234);
  });

  it("need no alpha plane, whatever their flags say", () => {
    // Flags of 0xfe include the bit that announces alphas in a sprite file, but no alpha bytes
    // follow here.
    const provider = cacheOf(95, { 94: [definition(), cacheImage({ flags: 0xfe })] });
    expect(provider.getTexturePixels(94)).not.toBeNull();
  });

  it("may arrive late, unlike those that aren't there", () => {
    const image = cacheImage({});
    const files = [definition(), image];
    const provider = cacheOf(96, { 94: files });
    // The group stays listed while its image is gone, which makes 94 awaited. 95 has room in the
    // table but no group, and 255 is outside the table.
    files.pop();
    const look = () =>
      [94, 95, 255].map((id) => [provider.getTexturePixels(id) !== null, provider.isAwaited(id)]);
    const never = [false, false];
    expect(look()).toEqual([[false, true], never, never]);
    files.push(image);
    // The new file is noticed only after animate, since a failed texture isn't tried again within
    // the same frame.
    provider.animate(1);
    expect(look()).toEqual([[true, false], never, never]);
  });

  // Each row spoils one thing: a frame 3 wide at 62 ends at 65 on a canvas of 64, and index 3 has
  // no colour in a palette of two.
  it.each<[string, Uint8Array, Uint8Array]>([
    ["a long definition", definition({ [-1]: 13 }), cacheImage({})],
    ["two images", definition({ 3: 2 }), cacheImage({})],
    ["a canvas that is not square", definition(), cacheImage({ canvas: [64, 128] })],
    ["an odd canvas", definition(), cacheImage({ canvas: [96, 96] })],
    ["a frame that overhangs", definition(), cacheImage({ left: 62 })],
    ["an index past the palette", definition(), cacheImage({ indexes: [1, 2, 3, 1, 1, 1] })],
    ["a frame larger than the file", definition(), cacheImage({ size: [9, 9] })],
    ["a few bytes", definition(), new Uint8Array(14)],
  ])("are absent with %s", (_, file, image) => {
    const provider = cacheOf(95, { 94: [file, image] });
    expect(provider.getTexturePixels(94)).toBeNull();
    expect(provider.getAverageTextureRGB(94)).toBe(0);
  });
});

describe("stock textures", () => {
  it("follow the brightness", () => {
    const provider = new TextureProvider(
      stockArchive(128, [0x808080], () => 1),
      128,
    );
    const greys = [0.6, 0.8, 0.9].map((brightness) => {
      provider.setBrightness(brightness);
      return provider.getTexturePixels(0)?.[0];
    });
    // Each channel is raised to the power of the brightness, so a lower number is lighter: 256 *
    // 0.5 ** 0.8 = 147, which is 0x93.
    expect(greys).toEqual([0xa8a8a8, 0x939393, 0x898989]);
  });

  it("keep the top-left pixel of each four at half the size", () => {
    const isTopLeft = (at: number) => at % 2 === 0 && Math.floor(at / 128) % 2 === 0;
    const archive = stockArchive(128, [0x808080, 0xff], (at) => (isTopLeft(at) ? 1 : 2));
    const provider = new TextureProvider(archive, 64);
    provider.setBrightness(0.8);
    const texels = provider.getTexturePixels(0);
    expect(texels).toHaveLength(64 * 64);
    // Blue fills the other three pixels of each four, so averaging them would show up as a
    // different colour.
    expect(new Set(texels)).toEqual(new Set([0x939393]));
  });

  it("that cannot be decoded are tried again in the next frame, not before", () => {
    const archive = stockArchive(32, [0x808080], () => 1);
    const provider = new TextureProvider(archive, 128);
    for (let triangle = 0; triangle < 5; triangle++) provider.getTexturePixels(3);
    // Five requests cause one attempt, which reads the picture and then the index; a side of 32 is
    // refused.
    expect(archive.reads).toEqual(["3.dat", "index.dat"]);
    provider.animate(1);
    expect(provider.getTexturePixels(3)).toBeNull();
    expect(archive.reads).toHaveLength(4);
  });
});

describe("scrolling", () => {
  /** A texture whose texel (5, 7) alone is lit. */
  const spot = Array.from({ length: 128 * 128 }, (_, at) => (at === 7 * 128 + 5 ? 1 : 0));
  const sprite: Sprite = {
    width: 128,
    height: 128,
    canvasWidth: 128,
    canvasHeight: 128,
    offsetX: 0,
    offsetY: 0,
    pixels: Int32Array.from(spot, (lit) => lit * 0xffffff),
  };
  const lit = (texels: Int32Array | null) => {
    // With no lit texel, or no texture, the position is -1, which no expectation matches.
    const at = texels?.findIndex((rgb) => rgb !== 0) ?? -1;
    return [at % 128, Math.floor(at / 128)];
  };

  // The ids move at their own speeds. In 3 ticks, 24 and 17 go 6 texels, 93 goes back 3, and 74
  // goes back 15 rows, from 7 past the top to 120.
  it.each([
    ["to higher rows", 24, [5, 13]],
    ["to the right", 17, [11, 7]],
    ["to lower rows, wrapping", 74, [5, 120]],
    ["to the left", 93, [2, 7]],
    ["not at all", 0, [5, 7]],
  ])("moves texels %s", (_, id, position) => {
    const archive = stockArchive(128, [0xffffff], (at) => spot[at]);
    const provider = new TextureProvider(archive, 128, () => sprite);
    expect(lit(provider.getTexturePixels(id))).toEqual([5, 7]);
    provider.animate(3);
    // Looking through texture does not mark it as drawn, unlike getTexturePixels; using the latter
    // here would make the next animate move it again.
    expect(lit(provider.texture(id)?.pixels ?? null)).toEqual(position);
    // Nobody has drawn it since, so it stands still.
    provider.animate(3);
    expect(lit(provider.getTexturePixels(id))).toEqual(position);
  });
});
