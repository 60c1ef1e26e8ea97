// Which tiles around the camera can be on the screen. That depends on the camera's angles and the size
// of the view alone, so it is worked out once, for ranges of angles.
import type { Size } from "../../core/geometry";
import { COSINE, mulAddShift16, mulSubShift16, SINE } from "../../core/trig";
import { TILE_UNITS } from "../../map/sceneSize";
import { NEAR_PLANE } from "../../rendering/models/drawing/projection";
import { orbit } from "../camera/cameraFrame";

/** How many tiles the table reaches to each side. */
export const DEFAULT_DRAW_DISTANCE = 30;
/** The pitches that a scene is drawn with. */
export const PITCH_LOWER_LIMIT = 128;
export const PITCH_UPPER_LIMIT = 383;

const PITCH_STEP = 32;
const PITCH_BUCKETS = 8;
const YAW_STEP = 64;
const YAW_BUCKETS = 32;
/** The heights that the camera is sampled at belong to the middle of each range of pitches. */
const PITCH_MIDDLE = 15;

/** How far above and below the ground in the middle of the view the page looks for other ground. */
const GROUND_ABOVE = 500;
const GROUND_BELOW = 800;

/**
 * Smaller than any zoom that the player can reach. The table has to serve them all, and the smaller the
 * zoom, the more can be seen.
 */
const WIDEST_ZOOM = 150;

/**
 * For each range of angles a square of tiles around the camera, by x, then y: 1 where one can be seen. Each
 * is worked out when the camera first turns there.
 */
export class VisibilityMap {
  readonly viewport: Size;
  readonly tileDrawDistance: number;
  readonly span: number;
  private readonly above: number;
  private readonly below: number;
  private readonly cameraHeights: readonly number[];
  private readonly slices = new Map<number, Uint8Array>();
  /** What is seen at the angles where the ranges meet. */
  private readonly samples = new Map<number, Uint8Array>();

  constructor(
    above: number,
    below: number,
    viewport: Size,
    cameraHeights: readonly number[],
    tileDrawDistance: number,
  ) {
    this.above = above;
    this.below = below;
    this.viewport = viewport;
    this.cameraHeights = cameraHeights;
    this.tileDrawDistance = tileDrawDistance;
    this.span = 2 * tileDrawDistance + 1;
  }

  slice(pitchBucket: number, yawBucket: number): Uint8Array {
    const at = pitchBucket * YAW_BUCKETS + yawBucket;
    let slice = this.slices.get(at);
    if (!slice) {
      slice = this.build(pitchBucket, yawBucket);
      this.slices.set(at, slice);
    }
    return slice;
  }

  /** The tiles that can be seen at a yaw from 0 to 2047. */
  renderArea(pitch: number, yaw: number): Uint8Array {
    const clamped = Math.min(Math.max(pitch, PITCH_LOWER_LIMIT), PITCH_UPPER_LIMIT);
    return this.slice(((clamped - PITCH_LOWER_LIMIT) / PITCH_STEP) | 0, (yaw / YAW_STEP) | 0);
  }

  /** Whether one tile of a slice can be seen; x and y count from the slice's corner. */
  visible(pitchBucket: number, yawBucket: number, x: number, y: number): boolean {
    return this.slice(pitchBucket, yawBucket)[x * this.span + y] !== 0;
  }

  /** What is seen at either end of the range, and a tile more on all sides. */
  private build(pitch: number, yaw: number): Uint8Array {
    const nextYaw = (yaw + 1) % YAW_BUCKETS;
    const ends = [
      this.sample(pitch, yaw),
      this.sample(pitch, nextYaw),
      this.sample(pitch + 1, yaw),
      this.sample(pitch + 1, nextYaw),
    ];
    const seen = ends[0].map((_, at) => ends[0][at] | ends[1][at] | ends[2][at] | ends[3][at]);
    return widen(seen, this.span);
  }

  private sample(pitch: number, yaw: number): Uint8Array {
    const at = pitch * YAW_BUCKETS + yaw;
    let corners = this.samples.get(at);
    if (!corners) {
      const height = this.cameraHeights[pitch];
      corners = visibleCorners(
        pitch,
        yaw,
        height - this.above,
        height + this.below,
        this.tileDrawDistance + 1,
        this.viewport,
      );
      this.samples.set(at, corners);
    }
    return corners;
  }
}

/** How high the camera stands above the ground that it looks at, for each sampled pitch. */
export function cameraHeightSamples(): number[] {
  return Array.from({ length: PITCH_BUCKETS + 1 }, (_, at) => {
    const pitch = PITCH_LOWER_LIMIT + at * PITCH_STEP + PITCH_MIDDLE;
    return -orbit({ x: 0, y: 0 }, 0, pitch, 0).z;
  });
}

const CAMERA_HEIGHTS = cameraHeightSamples();

/** A table for ground of up to so much above and below the middle of the view. */
export const buildVisibilityMap = (
  above: number,
  below: number,
  viewport: Size,
  cameraHeights: readonly number[],
  tileDrawDistance = DEFAULT_DRAW_DISTANCE,
): VisibilityMap => new VisibilityMap(above, below, viewport, cameraHeights, tileDrawDistance);

/**
 * For the tile corners up to `reach` tiles away, 1 where ground of some height can be seen from the
 * beginning of a range of angles.
 */
function visibleCorners(
  pitchBucket: number,
  yawBucket: number,
  lowest: number,
  highest: number,
  reach: number,
  viewport: Size,
): Uint8Array {
  const span = 2 * reach + 1;
  const corners = new Uint8Array(span * span);
  const pitch = PITCH_LOWER_LIMIT + pitchBucket * PITCH_STEP;
  const yawSin = SINE[yawBucket * YAW_STEP];
  const yawCos = COSINE[yawBucket * YAW_STEP];
  let at = 0;
  for (let x = -reach; x <= reach; x++) {
    const east = x * TILE_UNITS;
    for (let y = -reach; y <= reach; y++, at++) {
      const north = y * TILE_UNITS;
      const across = mulAddShift16(north, yawSin, east, yawCos);
      const ahead = mulSubShift16(north, yawCos, east, yawSin);
      if (isSeenBetween(lowest, highest, across, ahead, pitch, viewport)) corners[at] = 1;
    }
  }
  return corners;
}

/** Whether a point of some height, so far ahead of and beside the camera, lies in the view at the widest zoom. */
function isSeenBetween(
  lowest: number,
  highest: number,
  across: number,
  ahead: number,
  pitch: number,
  { width, height }: Size,
): boolean {
  const pitchSin = SINE[pitch];
  const pitchCos = COSINE[pitch];
  // The side edges of the view are the farther apart the deeper a point lies.
  const toSide = 2 * Math.abs(across) * WIDEST_ZOOM;
  const deepest = mulAddShift16(highest, pitchSin, ahead, pitchCos);
  if (deepest < NEAR_PLANE || toSide > width * deepest) return false;
  for (let offset = lowest; offset <= highest; offset += TILE_UNITS) {
    const depth = mulAddShift16(offset, pitchSin, ahead, pitchCos);
    if (depth < NEAR_PLANE || toSide > width * depth) continue;
    const down = mulSubShift16(offset, pitchCos, ahead, pitchSin);
    if (2 * Math.abs(down) * WIDEST_ZOOM <= height * depth) return true;
  }
  return false;
}

/** A tile can be seen when a corner can within a tile of it. The last row and column stay empty. */
function widen(corners: Uint8Array, span: number): Uint8Array {
  const tiles = new Uint8Array(span * span);
  const cornerSpan = span + 2;
  for (let x = 0; x < span - 1; x++) {
    for (let y = 0; y < span - 1; y++) {
      const west = x * cornerSpan + y;
      const middle = west + cornerSpan;
      const east = middle + cornerSpan;
      tiles[x * span + y] =
        corners[west] |
        corners[west + 1] |
        corners[west + 2] |
        corners[middle] |
        corners[middle + 1] |
        corners[middle + 2] |
        corners[east] |
        corners[east + 1] |
        corners[east + 2];
    }
  }
  return tiles;
}

let lastMap: VisibilityMap | null = null;

/** The table of a view of this size. The last one is kept. */
export function visibilityMapFor(width: number, height: number): VisibilityMap {
  if (lastMap?.viewport.width !== width || lastMap.viewport.height !== height) {
    lastMap = buildVisibilityMap(GROUND_ABOVE, GROUND_BELOW, { width, height }, CAMERA_HEIGHTS);
  }
  return lastMap;
}
