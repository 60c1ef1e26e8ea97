// Pictures that ship as files beside the page: fetched when first asked for, null until they are
// there. Whoever draws them asks in every frame; one that failed is tried again after ever longer
// pauses.
import { compositeGif, decodeGif, frameAt } from "../src/images/gif";
import type { DecodedImage } from "../src/images/image";
import { decodePng } from "../src/images/png";
import { decodePngSprite, imageSprite, type Sprite } from "../src/rendering/sprites/sprite";

interface SpriteFile {
  readonly frames: readonly Sprite[];
  /** In hundredths of a second. */
  readonly delays: readonly number[];
  /** The clock when the file arrived: its animation runs from then on, the same for everyone. */
  readonly startedAt: number;
}

/** The sprites of a folder: GIF files when animated, otherwise PNG files with their key colours. */
export function resourceSprites(base: string) {
  const files = lazyFiles(base, decodeSpriteFile);
  return {
    sprite(file: string, animated: boolean): Sprite | null {
      const found = files(animated ? `${file}.gif` : `${file}.png`);
      if (!found) return null;
      const { frames, delays, startedAt } = found;
      return frames[frameAt(delays, performance.now() - startedAt)] ?? null;
    },
  };
}

/** The PNG images of a folder, with every colour they have. */
export function resourceImages(base: string) {
  const files = lazyFiles(base, decodePng);
  return { image: (file: string): DecodedImage | null => files(`${file}.png`) };
}

function decodeSpriteFile(bytes: Uint8Array, path: string): SpriteFile {
  const startedAt = performance.now();
  if (!path.endsWith(".gif")) return { frames: [decodePngSprite(bytes)], delays: [], startedAt };
  const gif = decodeGif(bytes);
  const { width, height } = gif;
  return {
    frames: compositeGif(gif).map((pixels) => imageSprite({ width, height, pixels })),
    delays: gif.frames.map(({ delay }) => delay),
    startedAt,
  };
}

const FIRST_PAUSE_MILLIS = 1000;
const LONGEST_PAUSE_MILLIS = 60_000;

/** When a file that isn't there may be fetched, and how long to wait should that fail. */
interface NextTry {
  readonly at: number;
  readonly pause: number;
}
const FIRST_TRY: NextTry = { at: 0, pause: FIRST_PAUSE_MILLIS };

function lazyFiles<T>(
  base: string,
  decode: (bytes: Uint8Array, path: string) => T,
): (path: string) => T | null {
  const loaded = new Map<string, T>();
  const nextTries = new Map<string, NextTry>();

  async function load(path: string, pause: number): Promise<void> {
    nextTries.set(path, { at: Number.POSITIVE_INFINITY, pause });
    try {
      const response = await fetch(`./resources/${base}/${path}`);
      if (response.ok) loaded.set(path, decode(new Uint8Array(await response.arrayBuffer()), path));
    } catch {
      // Missing or damaged: drawn without, until a later try succeeds.
    }
    const longer = Math.min(2 * pause, LONGEST_PAUSE_MILLIS);
    nextTries.set(path, { at: performance.now() + pause, pause: longer });
  }

  return (path) => {
    const found = loaded.get(path);
    if (found !== undefined) return found;
    const { at, pause } = nextTries.get(path) ?? FIRST_TRY;
    if (performance.now() >= at) void load(path, pause);
    return null;
  };
}
