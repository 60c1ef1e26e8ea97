// Lights models: works out how bright each face is at its corners, and turns packed colours into RGB
// and back, which tinting needs.
import { idiv, toVmInt, toVmShort } from "../../core/vmMath";
import {
  emptyFaceNormals,
  emptyVertexNormals,
  type FaceNormals,
  FLAT_FACE,
  HIDDEN_FACE,
  type Model,
  type VertexNormals,
} from "./model";
import { calculateDiagonals } from "./modelTransform";

// ── Lighting. ──

const SMOOTH_KIND = 0;
const FLAT_KIND = 1;
const HIDDEN_KIND = 2;
const SHADOW_KIND = 3;
/** Transparencies that stand for a kind. */
const HIDDEN_ALPHA = -1;
const SHADOW_ALPHA = -2;

const SHADOW_COLOUR = 128;
const LIGHTNESS = 0x7f;
const HUE_AND_SATURATION = 0xff80;
/** Normals are halved until each part is within this bound, so that their squares don't wrap. */
const NORMAL_CLAMP = 8192;

/**
 * Sums up the normals around each vertex and keeps those of flat faces. It's done once for a model:
 * copies and later lightings go on with these normals, even after the vertices have moved.
 */
function calculateVertexNormals(model: Model): void {
  if (model.vertexNormals !== null) return;
  const { verticesCount, verticesX, verticesY, verticesZ, trianglesCount, drawType } = model;
  const normals = emptyVertexNormals(verticesCount);
  normals.present.fill(1);
  let faceNormals: FaceNormals | null = null;
  for (let face = 0; face < trianglesCount; face++) {
    const a = model.trianglesX[face];
    const b = model.trianglesY[face];
    const c = model.trianglesZ[face];
    // As unsigned numbers, negative corners are too great as well.
    if (a >>> 0 >= verticesCount || b >>> 0 >= verticesCount || c >>> 0 >= verticesCount) {
      throw new RangeError(`face ${face} (${a}, ${b}, ${c}) leaves the ${verticesCount} vertices`);
    }
    const abX = verticesX[b] - verticesX[a];
    const abY = verticesY[b] - verticesY[a];
    const abZ = verticesZ[b] - verticesZ[a];
    const acX = verticesX[c] - verticesX[a];
    const acY = verticesY[c] - verticesY[a];
    const acZ = verticesZ[c] - verticesZ[a];
    let x = (Math.imul(abY, acZ) - Math.imul(acY, abZ)) | 0;
    let y = (Math.imul(abZ, acX) - Math.imul(acZ, abX)) | 0;
    let z = (Math.imul(abX, acY) - Math.imul(acX, abY)) | 0;
    while (exceedsClamp(x) || exceedsClamp(y) || exceedsClamp(z)) {
      x >>= 1;
      y >>= 1;
      z >>= 1;
    }
    const length = Math.sqrt(x * x + y * y + z * z) | 0 || 1;
    x = ((x * 256) / length) | 0;
    y = ((y * 256) / length) | 0;
    z = ((z * 256) / length) | 0;

    const kind = drawType === null ? SMOOTH_KIND : drawType[face];
    if (kind === SMOOTH_KIND) {
      addNormal(normals, a, x, y, z);
      addNormal(normals, b, x, y, z);
      addNormal(normals, c, x, y, z);
    } else if (kind === FLAT_KIND) {
      faceNormals ??= emptyFaceNormals(trianglesCount);
      faceNormals.x[face] = x;
      faceNormals.y[face] = y;
      faceNormals.z[face] = z;
      faceNormals.present[face] = 1;
    }
  }
  model.vertexNormals = normals;
  model.faceNormals = faceNormals;
}

const exceedsClamp = (part: number): boolean => part > NORMAL_CLAMP || part < -NORMAL_CLAMP;

function addNormal(normals: VertexNormals, vertex: number, x: number, y: number, z: number): void {
  normals.x[vertex] += x;
  normals.y[vertex] += y;
  normals.z[vertex] += z;
  normals.magnitude[vertex]++;
}

/**
 * Gives each face its lit colours, or light levels where it has a texture. The light comes along
 * (x, y, z).
 */
export function light(
  model: Model,
  ambient: number,
  contrast: number,
  x: number,
  y: number,
  z: number,
): void {
  calculateVertexNormals(model);
  const { trianglesCount, trianglesX, trianglesY, trianglesZ, colours, materials } = model;
  const distance = Math.sqrt((Math.imul(x, x) + Math.imul(y, y) + Math.imul(z, z)) | 0) | 0;
  const damping = Math.imul(contrast, distance) >> 8;
  const levels = cornerLevels(model, ambient, damping, x, y, z);
  const flatDamping = idiv(damping, 2) + damping;
  const coloursX = new Int32Array(trianglesCount);
  const coloursY = new Int32Array(trianglesCount);
  const coloursZ = new Int32Array(trianglesCount);
  for (let face = 0; face < trianglesCount; face++) {
    const kind = faceKind(model, face);
    const isTextured = materials !== null && materials[face] !== -1;
    const colour = colours === null ? 0 : colours[face];
    if (kind === SMOOTH_KIND) {
      const a = levels[trianglesX[face]];
      const b = levels[trianglesY[face]];
      const c = levels[trianglesZ[face]];
      coloursX[face] = isTextured ? clampLightness(a) : shadeColour(colour, a);
      coloursY[face] = isTextured ? clampLightness(b) : shadeColour(colour, b);
      coloursZ[face] = isTextured ? clampLightness(c) : shadeColour(colour, c);
    } else if (kind === FLAT_KIND) {
      const normals = model.faceNormals;
      const dot = normals === null ? 0 : dotProduct(normals, face, x, y, z);
      const level = ambient + idiv(dot, flatDamping);
      coloursX[face] = isTextured ? clampLightness(level) : shadeColour(colour, level);
      coloursZ[face] = FLAT_FACE;
    } else if (kind === SHADOW_KIND && !isTextured) {
      coloursX[face] = SHADOW_COLOUR;
      coloursZ[face] = FLAT_FACE;
    } else {
      coloursZ[face] = HIDDEN_FACE;
    }
  }
  model.coloursX = coloursX;
  model.coloursY = coloursY;
  model.coloursZ = coloursZ;
  calculateDiagonals(model);
}

function faceKind({ triangleAlpha, drawType }: Model, face: number): number {
  const alpha = triangleAlpha === null ? 0 : triangleAlpha[face];
  if (alpha === SHADOW_ALPHA) return SHADOW_KIND;
  if (alpha === HIDDEN_ALPHA) return HIDDEN_KIND;
  return drawType === null ? SMOOTH_KIND : drawType[face];
}

/** How bright smooth faces are at each vertex. */
function cornerLevels(
  model: Model,
  ambient: number,
  damping: number,
  x: number,
  y: number,
  z: number,
): Int32Array {
  const { verticesCount, vertexNormals, vertexNormalsOffsets } = model;
  const levels = new Int32Array(verticesCount).fill(ambient);
  for (let vertex = 0; vertex < verticesCount; vertex++) {
    const isReplaced = vertexNormalsOffsets !== null && vertexNormalsOffsets.present[vertex] === 1;
    const normals = isReplaced ? vertexNormalsOffsets : vertexNormals;
    if (normals === null || normals.magnitude[vertex] === 0) continue;
    const dot = dotProduct(normals, vertex, x, y, z);
    levels[vertex] += idiv(dot, Math.imul(damping, normals.magnitude[vertex]));
  }
  return levels;
}

function dotProduct(
  normals: VertexNormals | FaceNormals,
  index: number,
  x: number,
  y: number,
  z: number,
): number {
  const inX = Math.imul(x, normals.x[index]);
  const inY = Math.imul(y, normals.y[index]);
  return (inX + inY + Math.imul(z, normals.z[index])) | 0;
}

/** A lit colour: the hue and saturation of `hsl` with its lightness times `lightness` / 128. */
export function shadeColour(hsl: number, lightness: number): number {
  const shade = Math.imul(hsl & LIGHTNESS, lightness) >> 7;
  return (hsl & HUE_AND_SATURATION) + clampLightness(shade);
}

function clampLightness(lightness: number): number {
  return Math.max(2, Math.min(lightness, 126));
}

// ── Colours. Every step is in single precision, as the rounding of the game's colours has it. ──

const single = Math.fround;

interface Hsb {
  readonly hue: number;
  readonly saturation: number;
  readonly brightness: number;
}

interface Rgb {
  readonly red: number;
  readonly green: number;
  readonly blue: number;
}

/** All three from 0 to 1; answers a colour with full alpha in its top byte. */
export function hsbToRgb(hue: number, saturation: number, brightness: number): number {
  const whole = toByte(brightness);
  if (saturation === 0) return packRgb(whole, whole, whole);
  const sector = single(single(hue - Math.floor(hue)) * 6);
  const within = single(sector - Math.floor(sector));
  const faded = (part: number) => toByte(single(brightness * single(1 - part)));
  const low = faded(saturation);
  const falling = faded(single(saturation * within));
  const rising = faded(single(saturation * single(1 - within)));
  switch (Math.floor(sector)) {
    case 0:
      return packRgb(whole, rising, low);
    case 1:
      return packRgb(falling, whole, low);
    case 2:
      return packRgb(low, whole, rising);
    case 3:
      return packRgb(low, falling, whole);
    case 4:
      return packRgb(rising, low, whole);
    default:
      return packRgb(whole, low, falling);
  }
}

const toByte = (part: number): number => toVmInt(single(single(part * 255) + 0.5));

const packRgb = (red: number, green: number, blue: number): number =>
  (255 << 24) | (red << 16) | (green << 8) | blue;

/** `roundSum` rounds what the hue is reckoned from once more, as the lighting does. */
export function rgbToHsb(red: number, green: number, blue: number, roundSum = single): Hsb {
  const greatest = Math.max(red, green, blue);
  const span = greatest - Math.min(red, green, blue);
  const brightness = single(greatest / 255);
  if (span === 0) return { hue: 0, saturation: 0, brightness };
  const fromRed = single((greatest - red) / span);
  const fromGreen = single((greatest - green) / span);
  const fromBlue = single((greatest - blue) / span);
  let sector: number;
  if (red === greatest) sector = single(fromBlue - fromGreen);
  else if (green === greatest) sector = single(roundSum(2 + fromRed) - fromBlue);
  else sector = single(roundSum(4 + fromGreen) - fromRed);
  const hue = single(sector / 6);
  return { hue: hue < 0 ? single(hue + 1) : hue, saturation: single(span / greatest), brightness };
}

export function hslToRgb(packed: number): Rgb {
  const hue = single(((packed >> 10) & 63) / 63);
  const saturation = single(((packed >> 7) & 7) / 7);
  const rgb = hsbToRgb(hue, saturation, single((packed & LIGHTNESS) / 127));
  return { red: (rgb >> 16) & 255, green: (rgb >> 8) & 255, blue: rgb & 255 };
}

/** A channel above 255 makes a lightness that carries over into the saturation. */
export const rgbToHsl = (red: number, green: number, blue: number): number =>
  packHsb(rgbToHsb(red, green, blue));

export function packHsb({ hue, saturation, brightness }: Hsb): number {
  const code = (part: number, greatest: number) => toVmInt(single(part * greatest));
  return (code(hue, 63) << 10) + (code(saturation, 7) << 7) + code(brightness, 127);
}

/** Multiplies the red, green and blue of a packed colour by the three factors. */
export function changeColour(hslColour: number, factors: ArrayLike<number>): number {
  const { red, green, blue } = hslToRgb(hslColour);
  return toVmShort(
    rgbToHsl(toVmInt(red * factors[0]), toVmInt(green * factors[1]), toVmInt(blue * factors[2])),
  );
}

/** Changes the colours of all faces so. */
export function tint({ colours, trianglesCount }: Model, factors: ArrayLike<number>): void {
  if (colours === null) return;
  for (let face = 0; face < trianglesCount; face++) {
    colours[face] = changeColour(colours[face], factors);
  }
}
