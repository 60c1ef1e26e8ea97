// Paintings as the files that the client reads: PNG, GIF, and the palette pictures of its archives.
import { createRequire } from "node:module";
import { PNG } from "pngjs";
import type { Picture } from "../encode/pictures";
import { Painting } from "./Painting";

// Node finds no names in this package when it is imported.
const { applyPalette, GIFEncoder, quantize }: typeof import("gifenc") = createRequire(
  import.meta.url,
)("gifenc");

const MOST_COLOURS = 256;
/** A palette's size is one byte, and its first entry is no colour. */
const MOST_PICTURE_COLOURS = 254;
const OPAQUE = 128;
/** The client takes pure white and magenta for transparent. */
const KEYED = new Map([
  [0xffffff, 0xfefefe],
  [0xff00ff, 0xfe00fe],
]);

export function png(painting: Painting): Uint8Array {
  const image = new PNG({ width: painting.width, height: painting.height });
  for (let at = 0; at < painting.pixels.length; at += 4) {
    const [red, green, blue, opacity] = painting.pixels.subarray(at, at + 4);
    const colour = unkeyed((red << 16) | (green << 8) | blue);
    image.data.set([colour >> 16, (colour >> 8) & 255, colour & 255, opacity], at);
  }
  return PNG.sync.write(image);
}

/** An opaque painting in 256 colours, with a fine pattern where a gradient would show steps. */
export function quantized(painting: Painting): Painting {
  const { width, height, pixels } = painting;
  const dithered = pixels.map((channel, at) => {
    const pixel = at >> 2;
    const cell = ((Math.floor(pixel / width) & 3) << 2) | ((pixel % width) & 3);
    return (at & 3) === 3 ? channel : channel + (BAYER[cell] - 7.5) * 0.6;
  });
  const palette = quantize(pixels, MOST_COLOURS);
  const result = new Painting(width, height);
  applyPalette(dithered, palette).forEach((colour, pixel) => {
    result.pixels.set([...palette[colour], 255], pixel * 4);
  });
  return result;
}

/** A painting of at most 256 colours. */
export function gif({ width, height, pixels }: Painting): Uint8Array {
  const palette = quantize(pixels, MOST_COLOURS);
  const encoder = GIFEncoder();
  encoder.writeFrame(applyPalette(pixels, palette), width, height, { palette });
  encoder.finish();
  return encoder.bytes();
}

/** Frames of one size that follow each other for ever, with clear pixels where they have none. */
export function animatedGif(frames: readonly Painting[], milliseconds: number): Uint8Array {
  const pixels = new Uint8ClampedArray(frames.flatMap((frame) => [...frame.pixels]));
  const palette = [...quantize(pixels, MOST_COLOURS - 1), [0, 0, 0]];
  const transparentIndex = palette.length - 1;
  const encoder = GIFEncoder();
  for (const { width, height, pixels } of frames) {
    const indexes = applyPalette(pixels, palette).map((colour, at) =>
      pixels[at * 4 + 3] < OPAQUE ? transparentIndex : colour,
    );
    encoder.writeFrame(indexes, width, height, {
      palette,
      delay: milliseconds,
      transparent: true,
      transparentIndex,
    });
  }
  encoder.finish();
  return encoder.bytes();
}

const BAYER = [0, 8, 2, 10, 12, 4, 14, 6, 3, 11, 1, 9, 15, 7, 13, 5];

/** Paintings as the frames of one picture, each in the upper left corner of its canvas. */
export function picture(...paintings: readonly Painting[]): Picture {
  const pixels = new Uint8ClampedArray(paintings.flatMap((painting) => [...painting.pixels]));
  const palette = quantize(pixels, MOST_PICTURE_COLOURS);
  return {
    width: Math.max(...paintings.map((painting) => painting.width)),
    height: Math.max(...paintings.map((painting) => painting.height)),
    // Black would count as no colour at all.
    colours: palette.map(([red, green, blue]) => unkeyed((red << 16) | (green << 8) | blue) || 1),
    frames: paintings.map(({ width, height, pixels }) => ({
      left: 0,
      top: 0,
      width,
      height,
      pixels: applyPalette(pixels, palette).map((colour, at) =>
        pixels[at * 4 + 3] < OPAQUE ? 0 : colour + 1,
      ),
    })),
  };
}

const unkeyed = (colour: number) => KEYED.get(colour) ?? colour;
