// Makes the floors of a plane out of its terrain: what covers each tile, in the light that falls on its
// corners, and its colours on the minimap.
import { clampByte } from "../../core/vmMath";
import type { Scene } from "../../map/Scene";
import { SCENE_SIZE, sceneIndex } from "../../map/sceneSize";
import { buildShapedTile, isFlat, type TileCorners } from "./shapedTile";
import {
  generateHslBitset,
  LIGHT_AMBIENT,
  LIGHT_GRID_SIZE,
  type TerrainStages,
} from "./terrainLight";
import type { PlainTile, ShapedTile } from "./tileModel";

/** In place of a colour: this corner or face isn't painted. */
export const INVISIBLE = 12345678;
/** An overlay of this colour leaves a hole. */
const MAGENTA = 0xff00ff;

// In place of an HSL colour.
const NO_UNDERLAY = -1;
const TEXTURED = -1;
const HIDDEN = -2;

const NO_TEXTURE = -1;
const NO_SECONDARY = -1;

const LEAST_LIGHTNESS = 2;
const GREATEST_LIGHTNESS = 126;

/** Takes the tiles as they are made. */
export interface TileSink {
  plain(plane: number, x: number, y: number, tile: PlainTile): void;
  shaped(plane: number, x: number, y: number, tile: ShapedTile): void;
}

/** Added to the colours of overlays on the minimap. */
interface TileJitter {
  readonly hue: number;
  readonly lightness: number;
}

const NO_JITTER: TileJitter = { hue: 0, lightness: 0 };

/** What a floor looks like on every tile that it covers. */
interface OverlayPaint {
  /** HSL, `TEXTURED` or `HIDDEN`. */
  readonly colour: number;
  readonly texture: number;
  readonly rgb: number;
}

/** The columns of a plane from the first up to the end. */
interface TileColumns {
  readonly first: number;
  readonly end: number;
}

const ALL_COLUMNS: TileColumns = { first: 0, end: SCENE_SIZE };

/** `lighting` and `palette` are the plane's light and blended underlays. Answers how many tiles there are. */
export function buildTiles(
  scene: Scene,
  plane: number,
  lighting: Int32Array,
  palette: Int32Array,
  stages: TerrainStages,
  sink: TileSink,
  columns = ALL_COLUMNS,
  jitter = NO_JITTER,
): number {
  const paints = new Map<number, OverlayPaint>();
  const heights = newCorners();
  const light = newCorners();
  const underlayHsl = newCorners();
  const overlayHsl = newCorners();
  let built = 0;
  for (let x = columns.first; x < columns.end; x++) {
    for (let y = 0; y < SCENE_SIZE; y++) {
      const tile = sceneIndex(plane, x, y);
      const hm2 = scene.isHm2(plane, x, y);
      const hasUnderlay = (scene.underlays[tile] & 0xff) !== 0;
      const overlay = overlayValue(scene.overlays[tile], hm2);
      if (!hasUnderlay && overlay === 0) continue;
      built++;

      // The last tiles have no farther corners, so they use their own twice.
      const hasEast = x < SCENE_SIZE - 1 ? 1 : 0;
      const hasNorth = y < SCENE_SIZE - 1 ? 1 : 0;
      takeCorners(heights, scene.heights, tile, hasEast * SCENE_SIZE, hasNorth);
      const corner = x * LIGHT_GRID_SIZE + y;
      takeCorners(light, lighting, corner, hasEast * LIGHT_GRID_SIZE, hasNorth);

      const blended = hasUnderlay ? palette[x * SCENE_SIZE + y] : NO_UNDERLAY;
      const underlayRgb = hasUnderlay ? minimapRgb(blended, stages) : 0;
      lightCorners(underlayHsl, blended, light, applyLight);
      if (overlay === 0) {
        sink.plain(plane, x, y, plainUnderlayTile(underlayHsl, underlayRgb));
        continue;
      }

      const key = overlay * 2 + (hm2 ? 1 : 0);
      let paint = paints.get(key);
      if (!paint) {
        paint = overlayPaint(overlay - 1, hm2, stages, jitter);
        paints.set(key, paint);
      }
      const { colour, texture, rgb } = paint;
      lightCorners(overlayHsl, colour, light, checkedLight);
      const shape = scene.overlayShapes[tile] + 1;
      if (shape === 1) {
        sink.plain(plane, x, y, plainOverlayTile(overlayHsl, texture, rgb, heights));
        continue;
      }
      const rotation = scene.overlayRotations[tile];
      const model = buildShapedTile(
        x,
        y,
        shape,
        rotation,
        texture,
        heights,
        underlayHsl,
        overlayHsl,
        underlayRgb,
        rgb,
      );
      sink.shaped(plane, x, y, model);
    }
  }
  return built;
}

/** Ids of one byte were stored with a sign; those above 127 are negative. */
const overlayValue = (stored: number, hm2: boolean): number =>
  hm2 || stored < 0 ? stored & 0xff : stored;

function overlayPaint(
  id: number,
  hm2: boolean,
  stages: TerrainStages,
  jitter: TileJitter,
): OverlayPaint {
  const floor = stages.overlay(id, hm2);
  if (floor === null) return { colour: HIDDEN, texture: NO_TEXTURE, rgb: 0 };
  const jittered = (hue: number, saturation: number, lightness: number) =>
    generateHslBitset(
      (hue + jitter.hue) & 0xff,
      saturation,
      clampByte(lightness + jitter.lightness),
    );

  let colour = HIDDEN;
  let rgb = 0;
  if (floor.texture >= 0) {
    colour = TEXTURED;
    rgb = minimapRgb(stages.textureColour(floor.texture, floor.varn), stages);
  } else if (floor.color !== MAGENTA) {
    colour = generateHslBitset(floor.hue, floor.saturation, floor.lightness);
    rgb = minimapRgb(jittered(floor.hue, floor.saturation, floor.lightness), stages);
  }
  if (floor.secondaryRgb !== NO_SECONDARY) {
    const { secondaryHue, secondarySaturation, secondaryLightness } = floor;
    rgb = minimapRgb(jittered(secondaryHue, secondarySaturation, secondaryLightness), stages);
  }
  return { colour, texture: Math.max(floor.texture, NO_TEXTURE), rgb };
}

const minimapRgb = (hsl: number, stages: TerrainStages): number =>
  stages.hslToRgb(applyLight(hsl, LIGHT_AMBIENT));

// ── Light. ──

/** An HSL colour with its lightness scaled; 128 leaves it as it is. */
function applyLight(hsl: number, light: number): number {
  if (hsl === NO_UNDERLAY) return INVISIBLE;
  return (hsl & 0xff80) + clampLightness((((hsl & 127) * light) / 128) | 0);
}

/** `applyLight` for overlays: textured ones have the light alone. */
function checkedLight(colour: number, light: number): number {
  if (colour === HIDDEN) return INVISIBLE;
  return colour === TEXTURED ? clampLightness(light) : applyLight(colour, light);
}

const clampLightness = (lightness: number): number =>
  Math.min(Math.max(lightness, LEAST_LIGHTNESS), GREATEST_LIGHTNESS);

// ── Corners. ──

const newCorners = (): TileCorners => ({ sw: 0, se: 0, ne: 0, nw: 0 });

function takeCorners(
  corners: TileCorners,
  grid: Int32Array,
  at: number,
  east: number,
  north: number,
): void {
  corners.sw = grid[at];
  corners.se = grid[at + east];
  corners.ne = grid[at + east + north];
  corners.nw = grid[at + north];
}

function lightCorners(
  lit: TileCorners,
  colour: number,
  light: TileCorners,
  apply: (colour: number, light: number) => number,
): void {
  lit.sw = apply(colour, light.sw);
  lit.se = apply(colour, light.se);
  lit.ne = apply(colour, light.ne);
  lit.nw = apply(colour, light.nw);
}

// ── Floors of one piece. ──

const plainUnderlayTile = (underlayHsl: TileCorners, underlayRgb: number): PlainTile =>
  plainTile(underlayHsl, NO_TEXTURE, underlayRgb, false);

const plainOverlayTile = (
  overlayHsl: TileCorners,
  texture: number,
  overlayRgb: number,
  heights: TileCorners,
): PlainTile => plainTile(overlayHsl, texture, overlayRgb, isFlat(heights));

const plainTile = (
  { sw, se, ne, nw }: TileCorners,
  texture: number,
  colourRgb: number,
  flat: boolean,
): PlainTile => ({
  northEastColour: sw,
  northColour: se,
  centreColour: ne,
  eastColour: nw,
  texture,
  colourRgb,
  flat,
});
