// How a projectile flies: on a parabola that brings it to its target one tick after its last one.
import type { Projectile } from "./effects";

/** A 256th of a turn in radians. */
const SLOPE_UNIT = 0.02454369;

/**
 * Aims a projectile at a point. Before it moves, this sets it on its way; later it only bends its
 * course, as it follows a target that moves. Mind the order: y, height, x.
 */
export function trackProjectile(
  projectile: Projectile,
  currentTick: number,
  targetY: number,
  targetHeight: number,
  targetX: number,
): void {
  if (!projectile.moving) placeAtStart(projectile, targetX, targetY);
  const flight = projectile.arriveTick + 1 - currentTick;
  projectile.speedX = (targetX - projectile.currentX) / flight;
  projectile.speedY = (targetY - projectile.currentY) / flight;
  projectile.speedOverall = lengthOf(projectile.speedX, projectile.speedY);
  if (!projectile.moving) {
    projectile.speedZ = -projectile.speedOverall * Math.tan(projectile.slopeHeight * SLOPE_UNIT);
  }
  const climb = targetHeight - projectile.currentZ - projectile.speedZ * flight;
  projectile.acceleration = (2 * climb) / (flight * flight);
}

/** Puts it a radius away from its source, or right at it when it has nowhere to go. */
function placeAtStart(projectile: Projectile, targetX: number, targetY: number): void {
  const { x, y, radius } = projectile;
  const distance = lengthOf(targetX - x, targetY - y);
  const share = distance === 0 ? 0 : radius / distance;
  projectile.currentX = x + (targetX - x) * share;
  projectile.currentY = y + (targetY - y) * share;
  projectile.currentZ = projectile.height;
}

/** Unlike `Math.hypot` this allocates nothing. */
const lengthOf = (x: number, y: number): number => Math.sqrt(x * x + y * y);
