// The short-lived effects that the server starts in the scene: things that fly, and animations that
// play once on a tile. Positions and heights are in fine units, 128 to a tile and smaller for higher;
// times are ticks, angles 2048ths of a turn.

interface ProjectileMotion {
  /** Whether it has left its start. */
  moving: boolean;
  currentX: number;
  currentY: number;
  /** The height. */
  currentZ: number;
  speedX: number;
  speedY: number;
  speedZ: number;
  speedOverall: number;
  acceleration: number;
  rotationX: number;
  rotationY: number;
  /** The animation frame, and the ticks spent in it. */
  frame: number;
  frameTick: number;
}

/** What a projectile's motion starts from. */
export const NEW_PROJECTILE_MOTION: Readonly<ProjectileMotion> = Object.freeze({
  moving: false,
  currentX: 0,
  currentY: 0,
  currentZ: 0,
  speedX: 0,
  speedY: 0,
  speedZ: 0,
  speedOverall: 0,
  acceleration: 0,
  rotationX: 0,
  rotationY: 0,
  frame: 0,
  frameTick: 0,
});

/** What the server says of a projectile. */
interface ProjectileLaunch {
  readonly plane: number;
  readonly x: number;
  readonly y: number;
  readonly height: number;
  /** Where it is first aimed at. */
  readonly targetX: number;
  readonly targetY: number;
  readonly targetHeight: number;
  /** What it follows: n above 0 is NPC n - 1, n below 0 is player -n - 1, and 0 nothing. */
  readonly lockOn: number;
  /** What flies: a spot animation or an item; the other one is -1. */
  readonly spotAnimId: number;
  readonly itemId: number;
  /** The spot animation is one of the vintage edition. */
  readonly varn: boolean;
  readonly startTick: number;
  readonly arriveTick: number;
  /** How steeply it starts, in 256ths of a turn. */
  readonly slopeHeight: number;
  /** How far from the centre of its source it starts. */
  readonly radius: number;
  /** How high above the ground it arrives. */
  readonly endHeight: number;
  /** -1 for none. */
  readonly recolour: number;
  /** In 128ths. */
  readonly scale: number;
  readonly rotationSpeedX: number;
  readonly rotationSpeedY: number;
  readonly rotationSpeedZ: number;
}

export interface Projectile extends ProjectileLaunch, ProjectileMotion {}

export interface AreaGraphic {
  readonly plane: number;
  readonly x: number;
  readonly y: number;
  readonly height: number;
  readonly spotAnimId: number;
  readonly startTick: number;
  /** The spot animation is one of the vintage edition. */
  readonly varn: boolean;
  /** In 128ths. */
  readonly scale: number;
  /** In quarter turns. */
  readonly rotation: number;
  readonly startFrame: number;
  /** The frame that it shows, and the ticks spent in it. */
  flow: number;
  duration: number;
  /** It has played through. */
  expired: boolean;
}

/** The effects that are live, in the order of their arrival. */
export class WorldEffects {
  readonly areaGraphics: AreaGraphic[] = [];
  readonly projectiles: Projectile[] = [];

  clear(): void {
    this.areaGraphics.length = 0;
    this.projectiles.length = 0;
  }
}
