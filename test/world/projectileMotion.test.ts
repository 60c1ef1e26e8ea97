/*
 * `trackProjectile` aims a projectile at a target, and these tests follow the place, speed and
 * acceleration it leaves behind by computing later positions. A first aim also picks the starting
 * point and the climb; one in flight keeps both. In each case the target is reached at `arriveTick
 * + 1`.
 */
import { expect, it } from "vitest";
import { NEW_PROJECTILE_MOTION, type Projectile } from "../../src/world/effects";
import { trackProjectile } from "../../src/world/projectileMotion";

/** From tile (10, 10) to tile (13, 14): five tiles, or 640 units. */
const projectile = (changes: Partial<Projectile> = {}): Projectile => ({
  ...NEW_PROJECTILE_MOTION,
  plane: 0,
  x: 1344,
  y: 1344,
  height: -100,
  targetX: 1728,
  targetY: 1856,
  targetHeight: -40,
  lockOn: 0,
  spotAnimId: 1,
  itemId: -1,
  varn: true,
  startTick: 100,
  arriveTick: 110,
  slopeHeight: 16,
  radius: 64,
  endHeight: 0,
  recolour: -1,
  scale: 128,
  rotationSpeedX: 0,
  rotationSpeedY: 0,
  rotationSpeedZ: 0,
  ...changes,
});

/** Where it would be after so many ticks. */
const after = (p: Projectile, ticks: number) => [
  p.currentX + p.speedX * ticks,
  p.currentY + p.speedY * ticks,
  p.currentZ + p.speedZ * ticks + 0.5 * p.acceleration * ticks * ticks,
];

const closeTo = (values: number[]) => values.map((value) => expect.closeTo(value, 6));

it("starts a radius away from its source and arrives a tick after its last", () => {
  const flying = projectile();
  // The target goes in as y, height, x, after the tick.
  trackProjectile(flying, 100, 1856, -40, 1728);
  // The way of 384 by 512 units is 640 long, so a radius of 64 moves the start by 38.4 and 51.2.
  expect(after(flying, 0)).toEqual(closeTo([1382.4, 1395.2, -100]));
  expect(after(flying, 11)).toEqual(closeTo([1728, 1856, -40]));
  // 16 of 256 parts of a turn are 22.5 degrees, and up is negative.
  expect(flying.speedZ / flying.speedOverall).toBeCloseTo(-Math.tan(Math.PI / 8), 5);
});

it("keeps its place and climb when it turns after its target", () => {
  const flying = projectile({ moving: true, currentX: 1500, currentY: 1500, speedZ: -7 });
  trackProjectile(flying, 105, 2000, 10, 1000);
  expect(after(flying, 0)).toEqual([1500, 1500, 0]);
  expect(flying.speedZ).toBe(-7);
  // From tick 105, 110 + 1 - 105 = 6 ticks are left. As the climb stays -7, the acceleration alone
  // has to make up the height.
  expect(after(flying, 6)).toEqual(closeTo([1000, 2000, 10]));
});

// With no distance there is no direction to start off in, and the result must still be finite
// numbers.
it("goes straight down on a target at its source", () => {
  const flying = projectile();
  trackProjectile(flying, 100, 1344, 0, 1344);
  expect(after(flying, 11)).toEqual(closeTo([1344, 1344, 0]));
});
