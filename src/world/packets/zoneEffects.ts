// The zone packets that start an effect: an animation on a tile, or something that flies.
import type { ByteBuf } from "../../io/ByteBuf";
import { isInScene, SCENE_SIZE, TILE_CENTRE, TILE_UNITS } from "../../map/sceneSize";
import { NEW_PROJECTILE_MOTION, type Projectile } from "../effects";
import { trackProjectile } from "../projectileMotion";
import { tileX, tileY, type ZoneContext } from "./zoneContext";

const NONE = -1;
const NO_SPOT_ANIM = 65535;
const UNSCALED = 128;
/** Projectiles give their heights in units of this size. */
const HEIGHT_UNIT = 4;
/** How a recoloured projectile starts, as its packet doesn't say it. */
const DEFAULT_SLOPE = 16;
const DEFAULT_RADIUS = 64;

const fine = (tile: number): number => tile * TILE_UNITS + TILE_CENTRE;

// ── Animations on a tile. ──

/** An extended one also says how it is turned and scaled, and where it starts. */
export function addAreaGraphic(buf: ByteBuf, zone: ZoneContext, isExtended: boolean): void {
  const tile = buf.readUByte();
  const spotAnimId = buf.readUShort();
  const height = buf.readUByte();
  const delay = buf.readUShort();
  const varn = buf.readUByte() === 1;
  const rotation = isExtended ? buf.readUByte() : 0;
  const startFrame = isExtended ? buf.readUByte() : 0;
  const extraHeight = isExtended ? buf.readUShort() : 0;
  const scale = isExtended ? buf.readUShort() : UNSCALED;
  const x = tileX(zone, tile);
  const y = tileY(zone, tile);
  if (!isInScene(x, y)) return;
  const lift = height + extraHeight;
  areaGraphic(zone, x, y, spotAnimId, lift, delay, varn, scale, rotation, startFrame);
}

/** The same animation on every tile of a rectangle, which may reach far beyond the scene. */
export function addAreaGraphics(buf: ByteBuf, zone: ZoneContext): void {
  const spotAnimId = buf.readUShort();
  const lastX = Math.min(zone.zoneX + buf.readUShort(), SCENE_SIZE - 1);
  const lastY = Math.min(zone.zoneY + buf.readUShort(), SCENE_SIZE - 1);
  for (let x = zone.zoneX; x <= lastX; x++) {
    for (let y = zone.zoneY; y <= lastY; y++) {
      areaGraphic(zone, x, y, spotAnimId, 0, 0, true, UNSCALED, 0, 0);
    }
  }
}

/** Starts an animation so many units above a tile, so many ticks from now. */
function areaGraphic(
  zone: ZoneContext,
  x: number,
  y: number,
  spotAnimId: number,
  height: number,
  delay: number,
  varn: boolean,
  scale: number,
  rotation: number,
  startFrame: number,
): void {
  const { plane } = zone;
  zone.effects.areaGraphics.push({
    plane,
    x: fine(x),
    y: fine(y),
    height: zone.tileHeight(plane, fine(x), fine(y)) - height,
    spotAnimId,
    startTick: zone.tick + delay,
    varn,
    scale,
    rotation,
    startFrame,
    flow: startFrame,
    duration: 0,
    expired: false,
  });
}

// ── Projectiles. ──

/** A recoloured one says nothing of its start, and is always a vintage animation. */
export function launchSpotAnimation(buf: ByteBuf, zone: ZoneContext, isRecoloured: boolean): void {
  const course = readCourse(buf, zone);
  const spotAnimId = buf.readUShort();
  const flight = readFlight(buf);
  const slopeHeight = isRecoloured ? DEFAULT_SLOPE : buf.readUByte();
  const radius = isRecoloured ? DEFAULT_RADIUS : buf.readUByte();
  const varn = isRecoloured || buf.readUByte() === 1;
  const recolour = isRecoloured ? buf.readUShort() : NONE;
  if (spotAnimId === NO_SPOT_ANIM || !isCourseInScene(course)) return;
  projectile(zone, {
    ...course,
    ...flight,
    spotAnimId,
    itemId: NONE,
    slopeHeight,
    radius,
    varn,
    recolour,
    scale: UNSCALED,
    rotationSpeedX: 0,
    rotationSpeedY: 0,
    rotationSpeedZ: 0,
  });
}

export function launchItem(buf: ByteBuf, zone: ZoneContext): void {
  const course = readCourse(buf, zone);
  const itemId = buf.readInt();
  const fields = {
    ...course,
    ...readFlight(buf),
    spotAnimId: NONE,
    itemId,
    varn: true,
    slopeHeight: buf.readUByte(),
    radius: buf.readUByte(),
    scale: buf.readUShort(),
    rotationSpeedX: buf.readUByte(),
    rotationSpeedY: buf.readUByte(),
    rotationSpeedZ: buf.readUByte(),
    recolour: buf.readInt(),
  };
  if (isCourseInScene(course)) projectile(zone, fields);
}

/** From where to where, in tiles, and whom it follows. */
interface Course {
  readonly x: number;
  readonly y: number;
  readonly targetX: number;
  readonly targetY: number;
  readonly lockOn: number;
}

function readCourse(buf: ByteBuf, zone: ZoneContext): Course {
  const tile = buf.readUByte();
  const x = tileX(zone, tile);
  const y = tileY(zone, tile);
  const targetX = x + buf.readByte();
  const targetY = y + buf.readByte();
  return { x, y, targetX, targetY, lockOn: buf.readShort() };
}

const isCourseInScene = ({ x, y, targetX, targetY }: Course): boolean =>
  isInScene(x, y) && isInScene(targetX, targetY);

/** How high above the ground it starts and ends, and after how many ticks from now. */
interface Flight {
  readonly startHeight: number;
  readonly endHeight: number;
  readonly delay: number;
  readonly duration: number;
}

const readFlight = (buf: ByteBuf): Flight => ({
  startHeight: buf.readUByte() * HEIGHT_UNIT,
  endHeight: buf.readUByte() * HEIGHT_UNIT,
  delay: buf.readUShort(),
  duration: buf.readUShort(),
});

/** What a packet says of a projectile. */
type ProjectileFields = Course &
  Flight &
  Pick<
    Projectile,
    | ("spotAnimId" | "itemId" | "varn" | "slopeHeight" | "radius" | "recolour" | "scale")
    | ("rotationSpeedX" | "rotationSpeedY" | "rotationSpeedZ")
  >;

/** Launches a projectile at the centre of a tile. */
function projectile(zone: ZoneContext, fields: ProjectileFields): void {
  const { plane, tick } = zone;
  const { startHeight, endHeight, delay, duration, ...rest } = fields;
  const x = fine(fields.x);
  const y = fine(fields.y);
  const targetX = fine(fields.targetX);
  const targetY = fine(fields.targetY);
  const built: Projectile = {
    ...NEW_PROJECTILE_MOTION,
    ...rest,
    plane,
    x,
    y,
    targetX,
    targetY,
    endHeight,
    height: zone.tileHeight(plane, x, y) - startHeight,
    targetHeight: zone.tileHeight(plane, targetX, targetY) - endHeight,
    startTick: tick + delay,
    arriveTick: tick + duration,
  };
  trackProjectile(built, built.startTick, targetY, built.targetHeight, targetX);
  zone.effects.projectiles.push(built);
}
