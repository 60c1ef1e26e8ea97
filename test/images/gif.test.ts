/*
 * Builds GIF files in memory and checks what decodeGif, compositeGif and frameAt make of them.
 * Well-formed files come from two encoder libraries, and their pixels are compared with those of
 * omggif's reader. Malformed or extreme ones are put together byte by byte with file() and
 * descriptor(), so that each breaks one rule of the format. Decoded frames hold signed 32-bit ARGB
 * words, which is why the expected colours are combined with OPAQUE.
 */
import { GIFEncoder } from "gifenc";
import { GifReader, GifWriter } from "omggif";
import { describe, expect, test } from "vitest";
import { compositeGif, decodeGif, frameAt, GifError } from "../../src/images/gif";
import { mixedData, noise, seededRandom } from "../cache/sampleData";

const RED = 0xff0000;
const GREEN = 0x00ff00;
const BLUE = 0x0000ff;
/**
 * The shift yields a negative number, just as an Int32Array stores an opaque pixel, so expected
 * and decoded words compare equal.
 */
const OPAQUE = 0xff << 24;
/**
 * Four entries, since the writer takes only powers of two. Pixel values in the tests are indices
 * into this table: 1 is red, 2 green, 3 blue.
 */
const PALETTE = [0, RED, GREEN, BLUE];

type Options = Parameters<GifWriter["addFrame"]>[5];
type Frame = [x: number, y: number, width: number, height: number, pixels: number[], Options?];

/**
 * All frames share the global palette. The buffer is larger than these small pictures need, and
 * end() gives the length actually written, to which the result is cut.
 */
function gif(width: number, height: number, ...frames: Frame[]): Uint8Array {
  const buffer = new Uint8Array(10_000);
  const writer = new GifWriter(buffer, width, height, { palette: PALETTE, loop: 0 });
  for (const [x, y, w, h, pixels, options] of frames) {
    writer.addFrame(x, y, w, h, Uint8Array.from(pixels), options);
  }
  return buffer.slice(0, writer.end());
}

/** One frame as an independent decoder paints it on an empty canvas. */
function referenceFrame(file: Uint8Array, frame: number, pixelCount: number): Int32Array {
  // Starts out as zeros, so a pixel that the reader skips as transparent stays 0.
  const rgba = new Uint8Array(pixelCount * 4);
  new GifReader(file).decodeAndBlitFrameRGBA(frame, rgba);
  return Int32Array.from(
    { length: pixelCount },
    (_, i) =>
      (rgba[i * 4 + 3] << 24) | (rgba[i * 4] << 16) | (rgba[i * 4 + 1] << 8) | rgba[i * 4 + 2],
  );
}

test("frames of every palette size agree with an independent decoder", () => {
  for (const colours of [2, 4, 16, 128, 256]) {
    // A single pixel, a width that is no multiple of eight, and a picture large enough for the LZW
    // codes to grow.
    for (const [width, height] of [
      [1, 1],
      [37, 3],
      [200, 150],
    ]) {
      for (const make of [mixedData, noise]) {
        // Each index has a colour of its own, so a wrongly decoded index shows as a wrong pixel.
        const palette = Array.from({ length: colours }, (_, i) => i * 0x010203);
        const pixels = make(width * height).map((index) => index % colours);
        // An LZW code has at most 12 bits, so two bytes per pixel suffice; the 2000 leave room for
        // headers and up to 768 bytes of palette.
        const buffer = new Uint8Array(width * height * 2 + 2000);
        const writer = new GifWriter(buffer, width, height);
        writer.addFrame(0, 0, width, height, pixels, { palette });
        const file = buffer.slice(0, writer.end());
        const [frame] = decodeGif(file).frames;
        expect(frame.pixels).toEqual(referenceFrame(file, 0, width * height));
      }
    }
  }
});

test("an animation by another encoder, with local palettes and transparency", () => {
  const [width, height] = [64, 48];
  const encoder = GIFEncoder();
  for (let frame = 0; frame < 4; frame++) {
    // The blue channel holds the frame number, so a frame decoded with another frame's palette
    // would not match.
    const palette = Array.from({ length: 256 }, (_, i) => [i, (i * 7) & 255, frame]);
    const pixels = mixedData(width * height, frame);
    const transparentIndex = frame + 1;
    encoder.writeFrame(pixels, width, height, {
      palette,
      delay: 50 * frame,
      transparent: true,
      transparentIndex,
    });
  }
  encoder.finish();
  const file = encoder.bytes();
  const image = decodeGif(file);
  expect(image).toMatchObject({ width, height });
  // The encoder takes milliseconds, while the file and the decoder count hundredths of a second:
  // 50 ms becomes 5.
  expect(image.frames.map(({ delay }) => delay)).toEqual([0, 5, 10, 15]);
  image.frames.forEach((frame, i) => {
    expect(frame.transparentIndex).toBe(i + 1);
    // The decoder keeps the colour of a transparent pixel and clears only its alpha, whereas the
    // reference leaves 0 there. Both are brought to 0 before comparing.
    const seen = frame.pixels.map((pixel) => (pixel >>> 24 === 0 ? 0 : pixel));
    expect(seen).toEqual(referenceFrame(file, i, width * height));
  });
});

describe("playing the frames", () => {
  const T = 0; // a transparent canvas pixel
  const [r, g, b] = [RED, GREEN, BLUE].map((rgb) => OPAQUE | rgb);

  test("transparent pixels, disposal and clipping", () => {
    // Frame 2 paints green at x = 1 and, with disposal 3, is undone afterwards. Of the 5 x 2
    // pixels of frame 3 only the one at x = 2 lies on the canvas; disposal 2 then clears it to
    // transparent. Frame 4 therefore shows green, the red of frame 1, and T.
    const file = gif(
      3,
      1,
      [0, 0, 3, 1, [1, 1, 1]],
      [1, 0, 2, 1, [2, 0], { transparent: 0, disposal: 3 }],
      [2, 0, 5, 2, Array(10).fill(3), { disposal: 2 }],
      [0, 0, 1, 1, [2]],
    );
    expect(compositeGif(decodeGif(file)).map((canvas) => [...canvas])).toEqual([
      [r, r, r],
      [r, g, r],
      [r, r, b],
      [g, r, T],
    ]);
  });

  test("a transparent pixel keeps its colour", () => {
    const [frame] = decodeGif(gif(1, 1, [0, 0, 1, 1, [1], { transparent: 1 }])).frames;
    expect([...frame.pixels]).toEqual([RED]);
  });

  test("each frame is shown from its start up to its end", () => {
    const at = (ms: number) => frameAt([0, 5], ms);
    // A delay of 0 counts as 100 ms and a delay of 5 as 50 ms, so the loop lasts 150 ms and 150 is
    // frame 0 again. A time before the start gives frame 0 too.
    expect([0, 99, 100, 120, 149, 150, -10].map(at)).toEqual([0, 0, 1, 1, 1, 0, 0]);
    expect([frameAt([], 500), frameAt([5], 500)]).toEqual([0, 0]);
  });
});

/** Screen 2 x 2 with a table of four colours; `blocks` follow it. */
const file = (...blocks: number[]) =>
  Uint8Array.from([
    ...Buffer.from("GIF89a"),
    ...[2, 0, 2, 0, 0x81, 0, 0],
    ...PALETTE.flatMap((rgb) => [rgb >> 16, (rgb >> 8) & 255, rgb & 255]),
    ...blocks,
  ]);
/**
 * An image block at 0, 0 of 2 x 2 pixels, each number as two bytes, low byte first. The code size
 * and the data have to follow.
 */
const descriptor = (flags = 0) => [0x2c, 0, 0, 0, 0, 2, 0, 2, 0, flags];

test("a file without images has no frames, whatever extensions it has", () => {
  // A comment extension with two sub-blocks, of 3 bytes and of 1, closed by a 0. The reader has to
  // follow the lengths to find the trailer 0x3b.
  const comment = [0x21, 0xfe, 3, 1, 2, 3, 1, 9, 0];
  expect(decodeGif(file(...comment, 0x3b)).frames).toEqual([]);
});

test("a long animation of large frames costs as much as is asked for", () => {
  // 2 * 256 + 253 = 765 by 256 + 247 = 503 pixels, announced in 12 bytes without image data. The
  // file is tiny, but all 100 frames together would need 38 million pixels, so the limit of 2 must
  // stop the work early.
  const frame = [0x2c, 0, 0, 0, 0, 253, 2, 247, 1, 0, 2, 0];
  const animation = file(...Array(100).fill(frame).flat(), 0x3b);
  expect(decodeGif(animation, 2).frames).toHaveLength(2);
});

test("all pictures of a file together have a bound", () => {
  const frame = [0x2c, 0, 0, 0, 0, 0, 16, 0, 8, 0, 2, 0]; // 4096 x 2048
  // Two frames make 16,777,216 pixels and are accepted; the third would make 25,165,824.
  expect(decodeGif(file(...frame, ...frame, 0x3b)).frames).toHaveLength(2);
  expect(() => decodeGif(file(...frame, ...frame, ...frame, 0x3b))).toThrow(
    new GifError("a frame of 4096x2048 pixels"),
  );
  const [small] = decodeGif(gif(1, 1, [0, 0, 1, 1, [1]])).frames;
  // The frames are single pixels here. What counts for compositing is the screen, of which each
  // frame gets a full canvas.
  const animation = { width: 4096, height: 2048, frames: [small, small, small] };
  expect(() => compositeGif(animation)).toThrow(new GifError("a screen of 4096x2048 pixels"));
});

test("pixels that the data does not give are index 0", () => {
  // Codes of three bits: clear, 1, end.
  const frame = decodeGif(file(...descriptor(), 2, 2, 0b01_001_100, 0b1, 0, 0x3b)).frames[0];
  // Codes are read from the lowest bit up: 100 is clear, 001 is index 1, and the last two bits
  // with the next byte's 1 form 101, the end. One pixel is red; the other three fall back to index
  // 0, an opaque black.
  expect([...frame.pixels]).toEqual([OPAQUE | RED, OPAQUE, OPAQUE, OPAQUE]);
});

test.each<[string, Uint8Array]>([
  ["not a GIF: the signature does not match", noise(50)],
  ["unsupported GIF version 88a", Buffer.from("GIF88a")],
  ["a 3-byte field at 3 runs past the end of the 5-byte file", Buffer.from("GIF89")],
  ["the file ended at 25, mid-structure", file()],
  ["unknown block introducer 0xab", file(0xab)],
  ["a graphic control extension of 5 bytes, not 4", file(0x21, 0xf9, 5)],
  ["a graphic control extension without its terminator", file(0x21, 0xf9, 4, 0, 0, 0, 0, 1)],
  ["an interlaced frame, which the decoded subset does not cover", file(...descriptor(0x40))],
  [
    "a frame with neither a local nor a global palette",
    Uint8Array.from([...Buffer.from("GIF87a"), 2, 0, 2, 0, 0, 0, 0, ...descriptor()]),
  ],
  ["the LZW minimum code size is 9, outside 2..8", file(...descriptor(), 9, 0)],
  ["LZW code 7 is past the 6 defined so far", file(...descriptor(), 2, 1, 0b111_100, 0)],
  ["LZW code 6 is past the 6 defined so far", file(...descriptor(), 2, 1, 0b110_100, 0)],
  ["a frame of 65535x65535 pixels", file(0x2c, 0, 0, 0, 0, 255, 255, 255, 255, 0)],
])("%s", (message, data) => {
  // file() alone is 6 + 7 + 12 = 25 bytes long, hence the 25 in one message. With a code size of
  // 2, codes 0 to 5 are defined after a clear, so 6 and 7 are both refused.
  expect(() => decodeGif(data)).toThrow(new GifError(message));
});

test("an unknown disposal method and an endless canvas are refused", () => {
  const [frame] = decodeGif(gif(1, 1, [0, 0, 1, 1, [1]])).frames;
  // Returns a function, since expect has to make the call itself to catch the error.
  const play = (width: number, disposal: number) => () =>
    compositeGif({ width, height: width, frames: [{ ...frame, disposal }] });
  expect(play(1, 4)).toThrow("disposal method 4, which the decoded subset does not cover");
  expect(play(65_535, 0)).toThrow(GifError);
});

test("ends in frames or a GifError, whatever is damaged or cut", () => {
  // A fixed seed makes the rounds repeatable, so a failure can be reproduced.
  const random = seededRandom(5);
  const whole = gif(20, 20, [0, 0, 20, 20, [...noise(400).map((index) => index & 3)]]);
  for (let round = 0; round < 3000; round++) {
    const damaged = whole.slice(0, whole.length - random(round % 2 ? whole.length : 1));
    // A position beyond the end of a shortened copy has no effect, because typed arrays ignore
    // such writes.
    for (let hits = 1 + random(4); hits > 0; hits--) damaged[random(whole.length)] = random(256);
    try {
      decodeGif(damaged);
    } catch (error) {
      // Damage may still leave a decodable file, so not throwing is fine; any other error type,
      // such as a RangeError, is not.
      expect(error).toBeInstanceOf(GifError);
    }
  }
});
