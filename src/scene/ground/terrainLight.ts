// What a plane's ground looks like before its tiles are made: how bright each corner is, and the colours
// of the underlays, blended with those around.
import type { FloorOverlay, FloorUnderlay } from "../../definitions/floors";
import { cornerIndex, type Scene } from "../../map/Scene";
import { SCENE_SIZE, sceneIndex } from "../../map/sceneSize";

/** Where the stages of the terrain get their floors and colours. */
export interface TerrainStages {
  /** `hm2` asks for a floor of the middle editions. */
  underlay(id: number, hm2: boolean): UnderlayColour | null;
  overlay(id: number, hm2: boolean): OverlayLook | null;
  /** The HSL value that stands for a texture on the minimap. */
  textureColour(texture: number, varn: boolean): number;
  hslToRgb(hsl: number): number;
}

export type UnderlayColour = Pick<FloorUnderlay, "hue" | "saturation" | "lightness" | "chroma">;
type OverlayLook = Readonly<FloorOverlay>;

export const LIGHT_AMBIENT = 96;
const LIGHT_INTENSITY = 71;
const LIGHT_DIFFUSION = (768 * LIGHT_INTENSITY) >> 8;
const LIGHT_X = -50;
const LIGHT_Y = -10;
const LIGHT_Z = -50;

/** Corners on each side of a plane's light grid. */
export const LIGHT_GRID_SIZE = SCENE_SIZE + 1;

/**
 * How bright the plane's corners are, by x, then y: by the slope of the ground, less the shade of locs.
 * The scene's border stays at 0.
 */
export function computeLighting(scene: Scene, plane: number): Int32Array {
  const { heights, shading } = scene;
  const light = new Int32Array(LIGHT_GRID_SIZE * LIGHT_GRID_SIZE);
  for (let x = 1; x < SCENE_SIZE - 1; x++) {
    for (let y = 1; y < SCENE_SIZE - 1; y++) {
      const tile = sceneIndex(plane, x, y);
      const slopeX = heights[tile + SCENE_SIZE] - heights[tile - SCENE_SIZE];
      const slopeY = heights[tile + 1] - heights[tile - 1];
      const length = Math.sqrt(65536 + slopeX * slopeX + slopeY * slopeY) | 0;
      const normalX = ((slopeX * 256) / length) | 0;
      const normalY = (65536 / length) | 0;
      const normalZ = ((slopeY * 256) / length) | 0;
      const facing = normalX * LIGHT_X + normalY * LIGHT_Y + normalZ * LIGHT_Z;

      const corner = cornerIndex(plane, x, y);
      const shade =
        (shading[corner] >> 1) +
        (shading[corner + LIGHT_GRID_SIZE] >> 3) +
        (shading[corner - LIGHT_GRID_SIZE] >> 2) +
        (shading[corner - 1] >> 2) +
        (shading[corner + 1] >> 3);
      light[x * LIGHT_GRID_SIZE + y] = LIGHT_AMBIENT + ((facing / LIGHT_DIFFUSION) | 0) - shade;
    }
  }
  return light;
}

/** A tile blends with the 4 tiles before it on each axis and the 5 after it. */
const BLEND_RADIUS = 5;
/** Before the first row and after the last one the sums have empty ones, for the window to reach into. */
const SUM_ROWS = SCENE_SIZE + 2 * BLEND_RADIUS;

/**
 * The underlay colour around each tile of the plane, by x, then y; 0 where there is none. A window moves
 * over the plane, so that each tile is added once and taken away once.
 */
export function blendUnderlays(scene: Scene, plane: number, stages: TerrainStages): Int32Array {
  const blended = new Int32Array(SCENE_SIZE * SCENE_SIZE);
  const sums = new WindowSums(scene, plane, stages);
  for (let x = -BLEND_RADIUS; x < SCENE_SIZE; x++) {
    sums.add(x + BLEND_RADIUS, 1);
    sums.add(x - BLEND_RADIUS, -1);
    if (x >= 0) sums.blend(blended, x * SCENE_SIZE);
  }
  return blended;
}

/** For each row the sums over the columns in the window. */
class WindowSums {
  private readonly hue = new Int32Array(SUM_ROWS);
  private readonly saturation = new Int32Array(SUM_ROWS);
  private readonly lightness = new Int32Array(SUM_ROWS);
  private readonly chroma = new Int32Array(SUM_ROWS);
  private readonly count = new Int32Array(SUM_ROWS);
  /** The underlays met so far, by id and edition. */
  private readonly colours: (UnderlayColour | null | undefined)[] = new Array(512).fill(undefined);
  private readonly scene: Scene;
  private readonly plane: number;
  private readonly stages: TerrainStages;

  constructor(scene: Scene, plane: number, stages: TerrainStages) {
    this.scene = scene;
    this.plane = plane;
    this.stages = stages;
  }

  /** Adds a column of tiles, or with `sign` -1 takes it away. */
  add(x: number, sign: 1 | -1): void {
    if (x < 0 || x >= SCENE_SIZE) return;
    const { underlays } = this.scene;
    const first = sceneIndex(this.plane, x, 0);
    for (let y = 0; y < SCENE_SIZE; y++) {
      const underlay = underlays[first + y] & 0xff;
      if (underlay === 0) continue;
      const colour = this.colourOf(underlay - 1, this.scene.isHm2(this.plane, x, y));
      if (colour === null) continue;
      const row = y + BLEND_RADIUS;
      this.hue[row] += sign * colour.hue;
      this.saturation[row] += sign * colour.saturation;
      this.lightness[row] += sign * colour.lightness;
      this.chroma[row] += sign * colour.chroma;
      this.count[row] += sign;
    }
  }

  /** Writes the colours of one column of tiles from `start` on. */
  blend(blended: Int32Array, start: number): void {
    let hue = 0;
    let saturation = 0;
    let lightness = 0;
    let chroma = 0;
    let count = 0;
    for (let y = -BLEND_RADIUS; y < SCENE_SIZE; y++) {
      const entering = y + 2 * BLEND_RADIUS;
      hue += this.hue[entering];
      saturation += this.saturation[entering];
      lightness += this.lightness[entering];
      chroma += this.chroma[entering];
      count += this.count[entering];
      if (y < 0) continue;
      hue -= this.hue[y];
      saturation -= this.saturation[y];
      lightness -= this.lightness[y];
      chroma -= this.chroma[y];
      count -= this.count[y];
      if (count === 0) continue;
      // Hues are weighted by their chroma, the others count alike.
      blended[start + y] = generateHslBitset(
        ((hue * 256) / chroma) | 0,
        (saturation / count) | 0,
        (lightness / count) | 0,
      );
    }
  }

  private colourOf(id: number, hm2: boolean): UnderlayColour | null {
    const key = hm2 ? id + 256 : id;
    let colour = this.colours[key];
    if (colour === undefined) {
      colour = this.stages.underlay(id, hm2);
      this.colours[key] = colour;
    }
    return colour;
  }
}

/**
 * Packs a colour of bytes into HSL of 6, 3 and 7 bits. A negative hue gives a negative value, whose low
 * 16 bits are the colour.
 */
export function generateHslBitset(hue: number, saturation: number, lightness: number): number {
  let washed = saturation;
  // Written out, since a region's first build runs this before the engine has compiled it.
  if (lightness > 179) washed >>= 1;
  if (lightness > 192) washed >>= 1;
  if (lightness > 217) washed >>= 1;
  if (lightness > 243) washed >>= 1;
  return (((hue / 4) | 0) << 10) + ((washed >> 5) << 7) + (lightness >> 1);
}
