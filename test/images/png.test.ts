/*
 * Assembles PNG files chunk by chunk and checks decodePng and pngImageDecoder against them. Files
 * with every scanline filter and palette files are compared with what pngjs reads from the same
 * bytes. The remaining tests change one property of a minimal 1 x 1 picture and expect a certain
 * pixel or error message. chunk() is the base of the builders: ihdr() and idat() use it, and png()
 * joins their results between the signature and IEND.
 */
import { crc32, deflateSync } from "node:zlib";
import { PNG } from "pngjs";
import { describe, expect, test } from "vitest";
import type { DecodedImage } from "../../src/images/image";
import { decodePng, PngError, pngImageDecoder } from "../../src/images/png";
import { mixedData, noise, seededRandom } from "../cache/sampleData";

interface Fields {
  width: number;
  height: number;
  depth: number;
  colourType: number;
  compression: number;
  filter: number;
  interlace: number;
}

/**
 * The length counts only the body, while the checksum covers type and body. Both are stored with
 * the high byte first.
 */
function chunk(type: string, body: Uint8Array): Buffer {
  const typed = Buffer.concat([Buffer.from(type, "latin1"), body]);
  const length = Buffer.alloc(4);
  length.writeUInt32BE(body.length);
  const crc = Buffer.alloc(4);
  crc.writeUInt32BE(crc32(typed));
  return Buffer.concat([length, typed, crc]);
}

/**
 * Unset fields give a valid header for one RGBA pixel of 8 bits per channel, so a test names only
 * what it varies. No value is checked, which lets tests write impossible headers.
 */
function ihdr(fields: Partial<Fields>): Buffer {
  const { width = 1, height = 1, depth = 8, colourType = 6 } = fields;
  const body = Buffer.alloc(13);
  body.writeUInt32BE(width, 0);
  body.writeUInt32BE(height, 4);
  const { compression = 0, filter = 0, interlace = 0 } = fields;
  body.set([depth, colourType, compression, filter, interlace], 8);
  return chunk("IHDR", body);
}

const signature = Buffer.from([137, 80, 78, 71, 13, 10, 26, 10]);
const iend = chunk("IEND", new Uint8Array(0));
/**
 * The bytes are the raw scanlines, so each row has to begin with its filter number: 0, 10, 20, 30,
 * 128 is one unfiltered RGBA pixel.
 */
const idat = (...rows: number[]) => chunk("IDAT", deflateSync(Uint8Array.from(rows)));
/**
 * Chunks stay in the order given, and IEND is always added; a file without it has to be joined by
 * hand.
 */
const png = (...chunks: Uint8Array[]) => Buffer.concat([signature, ...chunks, iend]);

/** The pixels as an independent decoder reads them. */
function referencePixels(file: Uint8Array): Int32Array {
  const { data } = PNG.sync.read(Buffer.from(file));
  return Int32Array.from(
    { length: data.length / 4 },
    (_, i) =>
      (data[i * 4 + 3] << 24) | (data[i * 4] << 16) | (data[i * 4 + 1] << 8) | data[i * 4 + 2],
  );
}

function expectSame(image: DecodedImage, file: Uint8Array, label: string): void {
  // Reads the same file, so this compares two decoders and not the decoder with the encoder's
  // input.
  const expected = referencePixels(file);
  // The lengths come first, because the search below runs over the decoded pixels only and would
  // not notice missing ones at the end.
  expect(image.pixels.length, label).toBe(expected.length);
  // Looks for the first differing pixel, so a failure prints its index instead of two whole
  // arrays; -1 means that none differs.
  expect(
    image.pixels.findIndex((pixel, i) => pixel !== expected[i]),
    label,
  ).toBe(-1);
}

describe("images that agree with an independent decoder", () => {
  test.each([0, 2, 4, 6] as const)("colour type %i, with every scanline filter", (colorType) => {
    for (const [width, height] of [
      [1, 1],
      [3, 7],
      [64, 33],
    ]) {
      const image = new PNG({ width, height });
      // The source is RGBA for each colour type; the encoder reduces it to the type being tested.
      image.data = Buffer.from(mixedData(width * height * 4, width));
      // 0 to 4 force one filter for all rows, and -1 leaves the choice to the encoder.
      for (const filterType of [0, 1, 2, 3, 4, -1]) {
        const file = PNG.sync.write(image, { colorType, filterType, inputHasAlpha: true });
        expectSame(decodePng(file), file, `${width}x${height}, filter ${filterType}`);
      }
    }
  });

  test.each([1, 2, 4, 8])("a palette of %i bits, part of it with alpha", (depth) => {
    const [width, height] = [13, 9];
    // Pixels are packed and a row is filled up to a whole byte: 13 pixels of 2 bits are 26 bits,
    // so 4 bytes.
    const stride = Math.ceil((width * depth) / 8);
    const random = seededRandom(depth);
    // Row numbers modulo 5 run through all the filters. Only unfiltered rows carry random bytes;
    // the others hold zeros, which the filters resolve from the neighbouring pixels.
    const rows = Array.from({ length: height }, (_, row) => [
      row % 5,
      ...Array.from({ length: stride }, () => (row % 5 === 0 ? random(256) : 0)),
    ]).flat();
    // The palette has an entry for each possible index, so no random byte can point past it. tRNS
    // is one entry short, and the last colour has to come out opaque.
    const file = png(
      ihdr({ width, height, depth, colourType: 3 }),
      chunk("PLTE", noise(3 * 2 ** depth)),
      chunk("tRNS", noise(2 ** depth - 1, 5)),
      idat(...rows),
    );
    expectSame(decodePng(file), file, `depth ${depth}`);
  });
});

test("an RGBA pixel becomes one ARGB word", () => {
  const { width, height, pixels } = decodePng(png(ihdr({}), idat(0, 10, 20, 30, 128)));
  expect([width, height, ...pixels]).toEqual([1, 1, (128 << 24) | 0x0a141e]);
});

test("an RGB image ignores its tRNS chunk", () => {
  // Names the colour 1, 2, 3 in 16-bit samples, exactly that of the pixel, which nevertheless
  // stays opaque.
  const trns = chunk("tRNS", Uint8Array.of(0, 1, 0, 2, 0, 3));
  expect(decodePng(png(ihdr({ colourType: 2 }), trns, idat(0, 1, 2, 3))).pixels[0]).toBe(
    (255 << 24) | 0x010203,
  );
});

test("image data in several chunks, unknown chunks and wrong checksums decode", () => {
  // Cut at 1, 2 and 5, which puts even the two bytes of the zlib header into different chunks. The
  // parts must be joined before the header is read.
  const packed = deflateSync(Uint8Array.of(0, 10, 20, 30, 128));
  const file = png(
    ihdr({}),
    chunk("ABCD", noise(9)),
    ...[0, 1, 2, 5].map((start, i, starts) =>
      chunk("IDAT", packed.subarray(start, starts[i + 1] ?? packed.length)),
    ),
  );
  // 8 bytes of length and type and 13 of body follow the signature, so this flips the first byte
  // of the IHDR checksum.
  file[signature.length + 8 + 13] ^= 0xff;
  // Drops the checksum of IEND, the last four bytes of the file.
  const untilIend = file.subarray(0, file.length - 4);
  expect(decodePng(untilIend).pixels[0]).toBe((128 << 24) | 0x0a141e);
});

test.each<[string, Uint8Array]>([
  ["too short to be a PNG: 20 bytes", png(ihdr({})).subarray(0, 20)],
  ["not a PNG: byte 0 is 0x0", new Uint8Array(40)],
  ["chunk list ran off the end without an IEND", Buffer.concat([signature, ihdr({}), idat(0)])],
  [
    "IDAT chunk claims 4294967295 bytes, past the end of the file",
    Buffer.concat([signature, ihdr({}), Buffer.from([255, 255, 255, 255, 73, 68, 65, 84])]),
  ],
  ["an IHDR chunk of 12 bytes", png(chunk("IHDR", new Uint8Array(12)), idat(0))],
  ["empty image: 0x5", png(ihdr({ width: 0, height: 5 }), idat(0))],
  ["bit depth 16 is not decoded for colour type 6", png(ihdr({ depth: 16 }), idat(0))],
  ["bit depth 4 is not decoded for colour type 0", png(ihdr({ depth: 4, colourType: 0 }))],
  ["unknown colour type 5", png(ihdr({ colourType: 5 }), idat(0))],
  ["compression method 1 is not deflate", png(ihdr({ compression: 1 }), idat(0))],
  ["filter method 1 is not the standard one", png(ihdr({ filter: 1 }), idat(0))],
  ["interlaced PNGs are not decoded", png(ihdr({ interlace: 1, colourType: 2 }), idat(0))],
  ["image too large: 65535x65535", png(ihdr({ width: 65_535, height: 65_535 }), idat(0))],
  ["no IHDR chunk", png(idat(0), chunk("ABCD", noise(20)))],
  ["no IDAT chunk", png(ihdr({}))],
  ["image data too short for a zlib header", png(ihdr({}), chunk("IDAT", Uint8Array.of(8)))],
  ["zlib method 7 is not deflate", png(ihdr({}), chunk("IDAT", Uint8Array.of(7, 0)))],
  ["a preset dictionary is not supported", png(ihdr({}), chunk("IDAT", Uint8Array.of(8, 32)))],
  ["image data inflated to 4 bytes, expected 5", png(ihdr({}), idat(0, 1, 2, 3))],
  [
    "image data inflated to 4 bytes, expected 100005000",
    png(ihdr({ width: 5000, height: 5000 }), idat(0, 1, 2, 3)),
  ],
  ["unknown scanline filter 5 on row 0", png(ihdr({}), idat(5, 1, 2, 3, 4))],
  ["a palette PNG with no PLTE chunk", png(ihdr({ colourType: 3 }), idat(0, 0))],
  [
    "palette index 2 past the PLTE chunk",
    png(ihdr({ colourType: 3 }), chunk("PLTE", noise(8)), idat(0, 2)),
  ],
])("%s", (message, file) => {
  // Many header rows carry a single byte of image data, which would be too short as well; their
  // message shows that the header is checked first. Expected sizes include a filter byte per row:
  // 5000 * (1 + 5000 * 4) = 100,005,000.
  expect(() => decodePng(file)).toThrow(new PngError(message));
});

test("more image data than the header announces fails in the inflater", () => {
  // One filter byte and four channels make 5 bytes, and the data has 6. The error comes from the
  // inflater, so only its message is compared.
  expect(() => decodePng(png(ihdr({}), idat(0, 1, 2, 3, 4, 5)))).toThrow(
    "inflate: output overflow",
  );
});

test("the store's decoder answers null for anything that is no PNG, and decodes the rest", () => {
  expect(pngImageDecoder(Buffer.from("GIF89a, and then some"))).toBeNull();
  expect(pngImageDecoder(signature.subarray(0, 7))).toBeNull();
  // Once the full signature matches, the file counts as a PNG, and damage throws instead of giving
  // null. Seven of the eight bytes are not enough for that.
  expect(() => pngImageDecoder(png(ihdr({})).subarray(0, 20))).toThrow(PngError);
  expect(pngImageDecoder(png(ihdr({}), idat(0, 1, 2, 3, 4)))?.width).toBe(1);
});
