// A phone's status orbs, small enough to stand around its minimap: the number, and beside it the glass.
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSprite, type Sprite } from "../../rendering/sprites/sprite";
import { ORB_HITPOINTS, ORB_PRAYER, ORB_RUN } from "../minimap/orbLayout";
import {
  darkenTop,
  drawOrbNumber,
  type OrbAssets,
  orbValues,
  type StatusOrbState,
} from "../minimap/statusOrbs";
import { kipSprite } from "./kipSprite";

const PLATE = 1071;
const DARKENING = 1059;
/**
 * Orbs without an entry here or in SIGNS fall back to the off and on pair chosen by isRunning.
 */
const SPHERES: Readonly<Record<number, number>> = { [ORB_HITPOINTS]: 1060, [ORB_PRAYER]: 1063 };
const SPHERE_OFF = 1064;
const SPHERE_ON = 1065;
const SIGNS: Readonly<Record<number, number>> = { [ORB_HITPOINTS]: 1067, [ORB_PRAYER]: 1068 };
const RUN_SIGN_OFF = 1069;
const RUN_SIGN_ON = 1070;
/** The familiar's sign is that of the large orbs. */
const FAMILIAR_SIGN = 15;

/**
 * Offsets from the orb's own corner. The sphere's box runs from x + 27 to x + 52 and from y + 4 to
 * y + 29.
 */
const SPHERE_X = 27;
const SPHERE_Y = 4;
const SPHERE_SIZE = 26;
const NUMBER_X = 15;
const NUMBER_Y = 26;

/**
 * Paints from back to front: the darkening must follow the sphere it shades, and the sign comes
 * after it so that it stays bright.
 */
export function drawKipStatusOrb(
  raster: Raster2D,
  assets: OrbAssets,
  state: StatusOrbState,
  orb: number,
  x: number,
  y: number,
): void {
  const values = orbValues(state, orb);
  const isRunning = orb === ORB_RUN && values.toggled;
  const sphereX = x + SPHERE_X;
  const sphereY = y + SPHERE_Y;
  draw(raster, kipSprite(PLATE), x, y);
  // The familiar's orb has no entry and is never running, so it gets SPHERE_OFF.
  const sphere = SPHERES[orb] ?? (isRunning ? SPHERE_ON : SPHERE_OFF);
  draw(raster, kipSprite(sphere), sphereX, sphereY);
  darkenTop(raster, kipSprite(DARKENING), sphereX, sphereY, values.percent);
  const sign = SIGNS[orb] ?? (isRunning ? RUN_SIGN_ON : RUN_SIGN_OFF);
  // An orb above ORB_RUN may have fallen back to RUN_SIGN_OFF, which must not be drawn for it.
  if (orb <= ORB_RUN) draw(raster, kipSprite(sign), sphereX, sphereY);
  else drawCentred(raster, assets.orb(FAMILIAR_SIGN), sphereX, sphereY);
  drawOrbNumber(raster, assets, values, x + NUMBER_X, y + NUMBER_Y);
}

function draw(raster: Raster2D, sprite: Sprite | null, x: number, y: number): void {
  // A missing picture leaves out its own layer only.
  if (sprite) drawSprite(raster, sprite, x, y);
}

/** By the picture's own size, wherever it lies in its canvas. */
function drawCentred(raster: Raster2D, sprite: Sprite | null, x: number, y: number): void {
  if (!sprite) return;
  const { height, offsetX, offsetY, width } = sprite;
  const inset = (size: number) => Math.trunc((SPHERE_SIZE - size) / 2);
  // Taking off the offset keeps the blank border from shifting the picture: 16 wide with offsetX 3
  // gives x + 5 - 3.
  drawSprite(raster, sprite, x + inset(width) - offsetX, y + inset(height) - offsetY);
}
