// Decodes GIF files into their frames, plays the frames onto the logical screen and picks the one to
// show. Interlaced frames are not decoded; every animation loops for ever.
import { joinBytes } from "../io/joinBytes";

const EXTENSION = 0x21;
const IMAGE = 0x2c;
const TRAILER = 0x3b;
const GRAPHIC_CONTROL = 0xf9;

// What becomes of a frame's rectangle before the next frame; 0, not given, leaves it like 1.
const DISPOSAL_BACKGROUND = 2;
const DISPOSAL_PREVIOUS = 3;

const MAX_CODES = 4096;
const MAX_CODE_SIZE = 12;

/** A file whose pictures have more pixels together is damaged, or made to take all memory. */
const MAX_PIXELS = 2 ** 24;

const OPAQUE = 0xff << 24;
const RGB = 0xffffff;

export class GifError extends Error {
  override readonly name = "GifError";
}

interface GifFrame {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
  /** ARGB words; alpha 0 is the transparent index. */
  readonly pixels: Int32Array;
  /** In hundredths of a second. */
  readonly delay: number;
  readonly disposal: number;
  /** -1 for none. */
  readonly transparentIndex: number;
}

interface GifImage {
  readonly width: number;
  readonly height: number;
  readonly frames: readonly GifFrame[];
}

type FrameControl = Pick<GifFrame, "delay" | "disposal" | "transparentIndex">;

const NO_CONTROL: FrameControl = { delay: 0, disposal: 0, transparentIndex: -1 };

/** Decodes the first `frameCount` frames; the others cost nothing. */
export function decodeGif(data: Uint8Array, frameCount = Number.POSITIVE_INFINITY): GifImage {
  const reader = new Reader(data);
  if (reader.text(3) !== "GIF") throw new GifError("not a GIF: the signature does not match");
  const version = reader.text(3);
  if (version !== "87a" && version !== "89a") {
    throw new GifError(`unsupported GIF version ${version}`);
  }
  const width = reader.short();
  const height = reader.short();
  const flags = reader.byte();
  reader.slice(2); // the background colour and the pixels' aspect
  const globalColours = readColours(reader, flags);

  const frames: GifFrame[] = [];
  let control = NO_CONTROL;
  let room = MAX_PIXELS;
  while (frames.length < frameCount) {
    const introducer = reader.byte();
    if (introducer === TRAILER) break;
    if (introducer === EXTENSION) {
      if (reader.byte() === GRAPHIC_CONTROL) control = readGraphicControl(reader);
      else for (const _ of subBlocks(reader));
    } else if (introducer === IMAGE) {
      const frame = readFrame(reader, globalColours, control, room);
      frames.push(frame);
      room -= frame.pixels.length;
      control = NO_CONTROL;
    } else {
      throw new GifError(`unknown block introducer 0x${introducer.toString(16)}`);
    }
  }
  return { width, height, frames };
}

/** One picture of the whole logical screen for each frame. */
export function compositeGif(image: GifImage): Int32Array[] {
  const { width, height, frames } = image;
  requireSize("screen", width, height, MAX_PIXELS / Math.max(frames.length, 1));
  const canvas = new Int32Array(width * height);
  return frames.map((frame) => {
    const { disposal } = frame;
    if (disposal > DISPOSAL_PREVIOUS) {
      throw new GifError(`disposal method ${disposal}, which the decoded subset does not cover`);
    }
    const before = disposal === DISPOSAL_PREVIOUS ? canvas.slice() : null;
    const right = Math.min(frame.width, width - frame.left);
    const bottom = Math.min(frame.height, height - frame.top);
    for (let row = 0; row < bottom; row++) {
      const start = (frame.top + row) * width + frame.left;
      for (let column = 0; column < right; column++) {
        const pixel = frame.pixels[row * frame.width + column];
        if (pixel >>> 24 !== 0) canvas[start + column] = pixel;
      }
    }
    const shown = canvas.slice();
    if (before !== null) canvas.set(before);
    if (disposal === DISPOSAL_BACKGROUND && right > 0) {
      for (let row = 0; row < bottom; row++) {
        const start = (frame.top + row) * width + frame.left;
        canvas.fill(0, start, start + right);
      }
    }
    return shown;
  });
}

/** The frame to show so long after the animation's start; the delays are hundredths of a second. */
export function frameAt(delays: readonly number[], elapsedMs: number): number {
  if (delays.length < 2) return 0;
  let total = 0;
  for (const delay of delays) total += duration(delay);
  let left = elapsedMs % total;
  for (let frame = 0; frame < delays.length; frame++) {
    left -= duration(delays[frame]);
    if (left < 0) return frame;
  }
  return delays.length - 1;
}

function duration(delay: number): number {
  return delay === 0 ? 100 : delay * 10;
}

class Reader {
  private readonly data: Uint8Array;
  private pos = 0;

  constructor(data: Uint8Array) {
    this.data = data;
  }

  byte(): number {
    if (this.pos >= this.data.length) {
      throw new GifError(`the file ended at ${this.pos}, mid-structure`);
    }
    return this.data[this.pos++];
  }

  short(): number {
    return this.byte() | (this.byte() << 8);
  }

  slice(length: number): Uint8Array {
    const { data, pos } = this;
    if (pos + length > data.length) {
      throw new GifError(
        `a ${length}-byte field at ${pos} runs past the end of the ${data.length}-byte file`,
      );
    }
    this.pos += length;
    return data.subarray(pos, pos + length);
  }

  text(length: number): string {
    return String.fromCharCode(...this.slice(length));
  }
}

/** Data of any length comes as blocks of up to 255 bytes, ended by an empty one. */
function* subBlocks(reader: Reader): Generator<Uint8Array> {
  for (let length = reader.byte(); length > 0; length = reader.byte()) yield reader.slice(length);
}

/** The colour table that follows when the flags announce one. */
function readColours(reader: Reader, flags: number): Int32Array | null {
  if ((flags & 0x80) === 0) return null;
  const colours = new Int32Array(2 << (flags & 7));
  const bytes = reader.slice(colours.length * 3);
  return colours.map(
    (_, i) => OPAQUE | (bytes[i * 3] << 16) | (bytes[i * 3 + 1] << 8) | bytes[i * 3 + 2],
  );
}

function readGraphicControl(reader: Reader): FrameControl {
  const size = reader.byte();
  if (size !== 4) throw new GifError(`a graphic control extension of ${size} bytes, not 4`);
  const flags = reader.byte();
  const delay = reader.short();
  const transparent = reader.byte();
  if (reader.byte() !== 0) {
    throw new GifError("a graphic control extension without its terminator");
  }
  return { delay, disposal: (flags >> 2) & 7, transparentIndex: flags & 1 ? transparent : -1 };
}

function readFrame(
  reader: Reader,
  globalColours: Int32Array | null,
  control: FrameControl,
  room: number,
): GifFrame {
  const left = reader.short();
  const top = reader.short();
  const width = reader.short();
  const height = reader.short();
  const flags = reader.byte();
  if (flags & 0x40) {
    throw new GifError("an interlaced frame, which the decoded subset does not cover");
  }
  const colours = readColours(reader, flags) ?? globalColours;
  if (colours === null) throw new GifError("a frame with neither a local nor a global palette");
  requireSize("frame", width, height, room);

  const minCodeSize = reader.byte();
  const indices = inflateLzw(joinBytes([...subBlocks(reader)]), minCodeSize, width * height);

  // An index past the table has no colour and shows nothing.
  const words = new Int32Array(256);
  words.set(colours);
  if (control.transparentIndex !== -1) words[control.transparentIndex] &= RGB;
  const pixels = new Int32Array(indices.length);
  for (let i = 0; i < pixels.length; i++) pixels[i] = words[indices[i]];
  return { left, top, width, height, pixels, ...control };
}

function requireSize(what: string, width: number, height: number, room: number): void {
  if (width * height > room) throw new GifError(`a ${what} of ${width}x${height} pixels`);
}

/**
 * Undoes GIF's variable-width LZW. A code stands for one colour index, or for an earlier code's
 * string and one more index. Indices that the data does not give stay 0.
 */
function inflateLzw(data: Uint8Array, minCodeSize: number, pixelCount: number): Uint8Array {
  if (minCodeSize < 2 || minCodeSize > 8) {
    throw new GifError(`the LZW minimum code size is ${minCodeSize}, outside 2..8`);
  }
  const clearCode = 1 << minCodeSize;
  const endCode = clearCode + 1;
  const prefixes = new Uint16Array(MAX_CODES);
  const suffixes = new Uint8Array(MAX_CODES);
  const stack = new Uint8Array(MAX_CODES);

  const indices = new Uint8Array(pixelCount);
  let out = 0;
  let pos = 0;
  let hold = 0;
  let held = 0;
  let codeSize = minCodeSize + 1;
  let nextCode = endCode + 1;
  let previous = -1;
  while (out < pixelCount) {
    for (; held < codeSize; held += 8) {
      if (pos === data.length) return indices;
      hold |= data[pos++] << held;
    }
    const code = hold & ((1 << codeSize) - 1);
    hold >>>= codeSize;
    held -= codeSize;
    if (code === endCode) break;
    if (code === clearCode) {
      codeSize = minCodeSize + 1;
      nextCode = endCode + 1;
      previous = -1;
      continue;
    }
    // The code being defined just now is the previous string and that string's own first index.
    const isNew = code === nextCode && previous !== -1;
    if (code >= nextCode && !isNew) {
      throw new GifError(`LZW code ${code} is past the ${nextCode} defined so far`);
    }

    let top = isNew ? 1 : 0;
    let rest = isNew ? previous : code;
    for (; rest > endCode; rest = prefixes[rest]) stack[top++] = suffixes[rest];
    const first = rest;
    stack[top++] = first;
    if (isNew) stack[0] = first;
    while (top > 0 && out < pixelCount) indices[out++] = stack[--top];

    if (previous !== -1 && nextCode < MAX_CODES) {
      prefixes[nextCode] = previous;
      suffixes[nextCode] = first;
      nextCode++;
      if (nextCode === 1 << codeSize && codeSize < MAX_CODE_SIZE) codeSize++;
    }
    previous = code;
  }
  return indices;
}
