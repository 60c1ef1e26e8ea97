// Moves the scene's effects on to the frame that is to be drawn, and places them in it: what flies, and
// what plays on a tile. Those that are over leave their list.
import { ANGLE_MASK } from "../../core/trig";
import { toVmInt } from "../../core/vmMath";
import type { SequenceDefinition } from "../../definitions/sequence";
import { SCENE_SIZE, TILE_UNITS } from "../../map/sceneSize";
import type { AreaGraphic, Projectile } from "../../world/effects";
import { trackProjectile } from "../../world/projectileMotion";
import type { World } from "../../world/World";
import type { SceneGraph } from "./SceneGraph";
import type { Renderable } from "./sceneTile";

/** 2048ths of a turn in a radian, as the game's tables have it. */
const PROJECTILE_ANGLE_SCALE = 325.949;
const HALF_TURN = 1024;
const EFFECT_RADIUS = 60;
const SCENE_BOUND = SCENE_SIZE * TILE_UNITS;
/** In both words of the pick key: the pointer goes through effects. */
const UNPICKABLE = -1;

export type Effect = Projectile | AreaGraphic;

interface FinePoint {
  readonly x: number;
  readonly y: number;
}

export interface EffectContext {
  readonly world: Pick<
    World,
    "localPlayer" | "localPlayerIndex" | "npcs" | "plane" | "players" | "tick"
  >;
  /** What a spot animation plays. */
  sequence(spotAnimId: number, varn: boolean): SequenceDefinition | null;
  /** Its graph is another one in each region. */
  readonly maps: { readonly graph: Pick<SceneGraph, "addForFrame"> };
  renderable(effect: Effect): Renderable | null;
  tileHeight(plane: number, x: number, y: number): number;
}

/** For how many cycles an effect has been on: the last frame may lie long before its start. */
const age = ({ startTick }: Effect, tick: number): number => tick - startTick + 1;

// ── What flies. ──

/** `elapsed` are the client's cycles since the last frame. */
export function processProjectiles(
  projectiles: Projectile[],
  context: EffectContext,
  elapsed: number,
): void {
  const { maps, world } = context;
  const { plane, tick } = world;
  let kept = 0;
  for (const projectile of projectiles) {
    if (projectile.plane !== plane || tick > projectile.arriveTick) continue;
    projectiles[kept++] = projectile;
    if (tick < projectile.startTick) continue;
    retarget(projectile, context);
    const moved = Math.min(elapsed, age(projectile, tick));
    moveProjectile(projectile, moved, context.sequence(projectile.spotAnimId, projectile.varn));
    maps.graph.addForFrame(
      plane,
      toVmInt(projectile.currentX),
      toVmInt(projectile.currentY),
      toVmInt(projectile.currentZ),
      EFFECT_RADIUS,
      context.renderable(projectile),
      projectile.rotationY,
      false,
      UNPICKABLE,
      UNPICKABLE,
    );
  }
  projectiles.length = kept;
}

/** Aims a projectile at where the one whom it follows stands now. */
function retarget(projectile: Projectile, context: EffectContext): void {
  const target = targetOf(projectile, context);
  if (target === null) return;
  const { x, y } = target;
  if (x < 0 || x >= SCENE_BOUND || y < 0 || y >= SCENE_BOUND) return;
  const height = context.tileHeight(projectile.plane, x, y) - projectile.endHeight;
  trackProjectile(projectile, context.world.tick, y, height, x);
}

function targetOf({ lockOn }: Projectile, { world }: EffectContext): FinePoint | null {
  if (lockOn === 0) return null;
  if (lockOn > 0) return world.npcs[lockOn - 1] ?? null;
  const index = -lockOn - 1;
  return index === world.localPlayerIndex ? world.localPlayer : (world.players[index] ?? null);
}

function moveProjectile(
  projectile: Projectile,
  elapsed: number,
  sequence: SequenceDefinition | null,
): void {
  const { speedX, speedY, speedOverall, acceleration } = projectile;
  projectile.moving = true;
  projectile.currentX += speedX * elapsed;
  projectile.currentY += speedY * elapsed;
  projectile.currentZ += projectile.speedZ * elapsed + 0.5 * acceleration * elapsed * elapsed;
  projectile.speedZ += acceleration * elapsed;
  projectile.rotationY = (angleOf(speedX, speedY) + HALF_TURN) & ANGLE_MASK;
  projectile.rotationX = angleOf(projectile.speedZ, speedOverall) & ANGLE_MASK;
  if (sequence === null) return;

  const { isSkeletalAnimation, frameCount, skeletalLength } = sequence;
  const end = isSkeletalAnimation ? skeletalLength : frameCount;
  projectile.frameTick = (projectile.frameTick + elapsed) | 0;
  for (;;) {
    // An animation without frames has a length below 0, which would keep this going for ever.
    const length = Math.max(1, sequence.getFrameLength(projectile.frame));
    if (projectile.frameTick <= length) return;
    projectile.frameTick -= length + 1;
    projectile.frame++;
    if (projectile.frame >= end) projectile.frame = 0;
  }
}

const angleOf = (sine: number, cosine: number): number =>
  toVmInt(Math.atan2(sine, cosine) * PROJECTILE_ANGLE_SCALE);

// ── What plays on a tile. ──

export function processAreaGraphics(
  graphics: AreaGraphic[],
  context: EffectContext,
  elapsed: number,
): void {
  const { maps, world } = context;
  const { plane, tick } = world;
  let kept = 0;
  for (const graphic of graphics) {
    if (graphic.plane !== plane || graphic.expired) continue;
    const isWaiting = tick < graphic.startTick;
    if (!isWaiting) {
      const played = Math.min(elapsed, age(graphic, tick));
      animateAreaGraphic(graphic, played, context.sequence(graphic.spotAnimId, graphic.varn));
      if (graphic.expired) continue;
    }
    graphics[kept++] = graphic;
    if (isWaiting) continue;
    maps.graph.addForFrame(
      plane,
      graphic.x,
      graphic.y,
      graphic.height,
      EFFECT_RADIUS,
      context.renderable(graphic),
      0,
      false,
      UNPICKABLE,
      UNPICKABLE,
    );
  }
  graphics.length = kept;
}

/** Graphics play once; one whose animation can't be found stays. */
function animateAreaGraphic(
  graphic: AreaGraphic,
  elapsed: number,
  sequence: SequenceDefinition | null,
): void {
  if (sequence === null) return;
  const { isSkeletalAnimation, skeletalLength, primaryFrameIds } = sequence;
  const end = isSkeletalAnimation ? skeletalLength : (primaryFrameIds?.length ?? 0);
  graphic.duration = (graphic.duration + elapsed) | 0;
  while (graphic.duration > sequence.getFrameLength(graphic.flow)) {
    graphic.duration -= sequence.getFrameLength(graphic.flow);
    graphic.flow++;
    if (graphic.flow < end) continue;
    graphic.expired = true;
    return;
  }
}
