// Decodes the PNG images of the game: 8-bit samples of any colour type, or a palette of 1 to 8 bits,
// never interlaced.

import { Inflater } from "../io/Inflater";
import { joinBytes } from "../io/joinBytes";
import type { DecodedImage } from "./image";

const SIGNATURE = [137, 80, 78, 71, 13, 10, 26, 10];
const CHUNK_HEADER_SIZE = 8;
const CHUNK_CRC_SIZE = 4;
const IHDR_SIZE = 13;
const SMALLEST_FILE = SIGNATURE.length + CHUNK_HEADER_SIZE + IHDR_SIZE + CHUNK_CRC_SIZE;

const GREY = 0;
const RGB = 2;
const PALETTE = 3;
const GREY_ALPHA = 4;
const RGBA = 6;

/** Samples a pixel, by colour type. */
const CHANNELS = new Map([
  [GREY, 1],
  [RGB, 3],
  [PALETTE, 1],
  [GREY_ALPHA, 2],
  [RGBA, 4],
]);

/** Far above any image of the game, and small enough for a phone's memory. */
const MAX_PIXELS = 2 ** 25;
/** DEFLATE codes 258 bytes in no less than two bits. */
const MAX_INFLATE_RATIO = 1032;

const OPAQUE = 0xff << 24;

export class PngError extends Error {
  override readonly name = "PngError";
}

interface Header {
  readonly width: number;
  readonly height: number;
  readonly depth: number;
  readonly colourType: number;
  readonly channels: number;
}

/** The picture, or null when the bytes are no PNG at all. */
export function pngImageDecoder(encoded: Uint8Array): DecodedImage | null {
  return isPng(encoded) ? decodePng(encoded) : null;
}

/** Whether the bytes begin like a PNG file. */
export function isPng(data: Uint8Array): boolean {
  return SIGNATURE.every((byte, i) => data[i] === byte);
}

export function decodePng(data: Uint8Array): DecodedImage {
  if (data.length < SMALLEST_FILE) {
    throw new PngError(`too short to be a PNG: ${data.length} bytes`);
  }
  const wrong = SIGNATURE.findIndex((byte, i) => data[i] !== byte);
  if (wrong !== -1) {
    throw new PngError(`not a PNG: byte ${wrong} is 0x${data[wrong].toString(16)}`);
  }

  let header: Header | null = null;
  let colours: Uint8Array | null = null;
  let alphas: Uint8Array = new Uint8Array(0);
  const imageData: Uint8Array[] = [];
  for (const { type, body } of chunks(data)) {
    if (type === "IHDR") header = readHeader(body);
    else if (type === "PLTE") colours = body;
    else if (type === "tRNS") alphas = body;
    else if (type === "IDAT") imageData.push(body);
  }
  if (header === null) throw new PngError("no IHDR chunk");
  if (imageData.length === 0) throw new PngError("no IDAT chunk");

  const { width, height, depth, colourType, channels } = header;
  const stride = Math.ceil((width * channels * depth) / 8);
  const rows = inflateImageData(imageData, height * (stride + 1));
  unfilter(rows, stride, height, Math.max(1, (channels * depth) >> 3));
  const pixels = new Int32Array(width * height);
  if (colourType === PALETTE) {
    if (colours === null) throw new PngError("a palette PNG with no PLTE chunk");
    paintIndices(pixels, rows, stride, header, readPalette(colours, alphas));
  } else {
    paintSamples(pixels, rows, header);
  }
  return { width, height, pixels };
}

/** The chunks up to the IEND. Their CRCs are not verified. */
function* chunks(data: Uint8Array): Generator<{ type: string; body: Uint8Array }> {
  const fields = new DataView(data.buffer, data.byteOffset, data.byteLength);
  let pos = SIGNATURE.length;
  for (;;) {
    const start = pos + CHUNK_HEADER_SIZE;
    if (start > data.length) {
      throw new PngError("chunk list ran off the end without an IEND");
    }
    const length = fields.getUint32(pos);
    const type = String.fromCharCode(...data.subarray(pos + 4, start));
    if (start + length > data.length) {
      throw new PngError(`${type} chunk claims ${length} bytes, past the end of the file`);
    }
    if (type === "IEND") return;
    yield { type, body: data.subarray(start, start + length) };
    pos = start + length + CHUNK_CRC_SIZE;
  }
}

function readHeader(body: Uint8Array): Header {
  if (body.length < IHDR_SIZE) throw new PngError(`an IHDR chunk of ${body.length} bytes`);
  const fields = new DataView(body.buffer, body.byteOffset, body.byteLength);
  const width = fields.getUint32(0);
  const height = fields.getUint32(4);
  const [depth, colourType, compression, filter, interlace] = body.subarray(8);
  if (width === 0 || height === 0) throw new PngError(`empty image: ${width}x${height}`);
  if (depth !== 8 && !(colourType === PALETTE && [1, 2, 4].includes(depth))) {
    throw new PngError(`bit depth ${depth} is not decoded for colour type ${colourType}`);
  }
  const channels = CHANNELS.get(colourType);
  if (channels === undefined) throw new PngError(`unknown colour type ${colourType}`);
  if (compression !== 0) throw new PngError(`compression method ${compression} is not deflate`);
  if (filter !== 0) throw new PngError(`filter method ${filter} is not the standard one`);
  if (interlace !== 0) throw new PngError("interlaced PNGs are not decoded");
  if (width * height > MAX_PIXELS) throw new PngError(`image too large: ${width}x${height}`);
  return { width, height, depth, colourType, channels };
}

function inflateImageData(parts: Uint8Array[], expected: number): Uint8Array {
  const packed = parts.length === 1 ? parts[0] : joinBytes(parts);
  if (packed.length < 2) throw new PngError("image data too short for a zlib header");
  const method = packed[0] & 15;
  if (method !== 8) throw new PngError(`zlib method ${method} is not deflate`);
  if (packed[1] & 32) throw new PngError("a preset dictionary is not supported");
  // A header can claim any size, so a small file gets no more room than its data could ever fill.
  const rows = new Uint8Array(Math.min(expected, packed.length * MAX_INFLATE_RATIO));
  const written = new Inflater().inflate(packed, 2, packed.length, rows);
  if (written !== expected) {
    throw new PngError(`image data inflated to ${written} bytes, expected ${expected}`);
  }
  return rows;
}

/**
 * Turns the rows' differences back into samples, in place. Each row is a filter byte and `stride`
 * bytes; `step` is the distance to the same sample of the pixel to the left.
 */
function unfilter(rows: Uint8Array, stride: number, height: number, step: number): void {
  let above: Uint8Array = new Uint8Array(stride);
  for (let row = 0; row < height; row++) {
    const start = row * (stride + 1);
    const filter = rows[start];
    const line = rows.subarray(start + 1, start + 1 + stride);
    switch (filter) {
      case 0:
        break;
      case 1:
        for (let i = step; i < stride; i++) line[i] += line[i - step];
        break;
      case 2:
        for (let i = 0; i < stride; i++) line[i] += above[i];
        break;
      case 3:
        for (let i = 0; i < step; i++) line[i] += above[i] >> 1;
        for (let i = step; i < stride; i++) line[i] += (line[i - step] + above[i]) >> 1;
        break;
      case 4:
        for (let i = 0; i < step; i++) line[i] += above[i];
        for (let i = step; i < stride; i++) {
          line[i] += paeth(line[i - step], above[i], above[i - step]);
        }
        break;
      default:
        throw new PngError(`unknown scanline filter ${filter} on row ${row}`);
    }
    above = line;
  }
}

/** The neighbour nearest to left + up - upper left, on a tie the first of the three. */
function paeth(left: number, up: number, upperLeft: number): number {
  const toLeft = Math.abs(up - upperLeft);
  const toUp = Math.abs(left - upperLeft);
  const toUpperLeft = Math.abs(left + up - 2 * upperLeft);
  if (toLeft <= toUp && toLeft <= toUpperLeft) return left;
  return toUp <= toUpperLeft ? up : upperLeft;
}

/** The palette as pixels; entries past the tRNS data are opaque. */
function readPalette(colours: Uint8Array, alphas: Uint8Array): Int32Array {
  return Int32Array.from({ length: Math.floor(colours.length / 3) }, (_, i) => {
    const rgb = (colours[i * 3] << 16) | (colours[i * 3 + 1] << 8) | colours[i * 3 + 2];
    return ((alphas[i] ?? 255) << 24) | rgb;
  });
}

function paintIndices(
  pixels: Int32Array,
  rows: Uint8Array,
  stride: number,
  { width, height, depth }: Header,
  palette: Int32Array,
): void {
  const mask = (1 << depth) - 1;
  let out = 0;
  for (let row = 0; row < height; row++) {
    const start = row * (stride + 1) + 1;
    for (let bit = 0; bit < width * depth; bit += depth) {
      const index = (rows[start + (bit >> 3)] >> (8 - depth - (bit & 7))) & mask;
      if (index >= palette.length) {
        throw new PngError(`palette index ${index} past the PLTE chunk`);
      }
      pixels[out++] = palette[index];
    }
  }
}

function paintSamples(
  pixels: Int32Array,
  rows: Uint8Array,
  { width, colourType, channels }: Header,
): void {
  const isGrey = colourType === GREY || colourType === GREY_ALPHA;
  const hasAlpha = colourType === GREY_ALPHA || colourType === RGBA;
  let pos = 0;
  for (let i = 0; i < pixels.length; i++) {
    if (i % width === 0) pos++; // the row's filter byte
    const rgb = isGrey
      ? rows[pos] * 0x010101
      : (rows[pos] << 16) | (rows[pos + 1] << 8) | rows[pos + 2];
    pixels[i] = (hasAlpha ? rows[pos + channels - 1] << 24 : OPAQUE) | rgb;
    pos += channels;
  }
}
