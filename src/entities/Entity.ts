import type { SequenceDefinition } from "../definitions/sequence";
import { TILE_UNITS } from "../map/sceneSize";

/** The newest tile of a path, the outstanding ones and the one last stood on. */
const PATH_LENGTH = 10;
const MAX_PATH_INDEX = PATH_LENGTH - 1;
/** A placement at most this far from the path's head, on both axes, is walked. */
const WALKED_PLACEMENT = 8;

/** The step of each of the eight directions, north-west first, row by row. */
const DIRECTION_DELTA_X: readonly number[] = [-1, 0, 1, -1, 1, -1, 0, 1];
const DIRECTION_DELTA_Y: readonly number[] = [1, 1, 1, 0, 0, -1, -1, -1];

/** How many hit splats an entity shows at once, and how each starts out. */
export const HIT_SLOTS = 4;
const HIT_START_MOVE = 5;
export const HIT_START_TIMER = 2;
const HIT_START_TRANS = 255;
const HIT_TICKS = 70;

export type SequenceLookup = (id: number, varnic: boolean) => SequenceDefinition | null;

/**
 * What all that moves in the world has in common: where it is and goes, how it is animated, and what
 * shows above it. Updates from the server write it, the game tick moves it on, and drawing reads it.
 *
 * Positions are scene tiles or, in `x` and `y`, 128ths of one; angles are 2048ths of a turn; -1 stands
 * for no animation.
 */
export abstract class Entity {
  /**
   * The path: entry 0 is the newest tile, entry `pathLength` the one last stood on, and the entity heads
   * for the entry before that.
   */
  readonly pathX = new Int32Array(PATH_LENGTH);
  readonly pathY = new Int32Array(PATH_LENGTH);
  /** 1 for each step that is run. */
  readonly pathRun = new Uint8Array(PATH_LENGTH);
  pathLength = 0;

  x = 0;
  y = 0;
  /** The height of the ground below; set anew for each frame. */
  z = 0;
  /** The height of the model that was last drawn. */
  height = 0;
  /** Tiles on each side. */
  size = 1;

  /** Steps that were outstanding when the primary animation began and still are. */
  remainingSteps = 0;
  /** The angle that it turns to, and the one that it shows. */
  turnDirection = 0;
  orientation = 0;
  /** The most that it turns in a tick. */
  turnSpeed = 32;
  /** Ticks for which an animation held up the walk, to be caught up on. */
  stallCycles = 0;

  seqStand = -1;
  seqTurn = -1;
  seqWalk = -1;
  seqRun = -1;
  seqTurnAround = -1;
  seqTurnLeft = -1;
  seqTurnRight = -1;
  /** The movement animations are vintage ones. */
  varnMovementAnims = false;

  /** The movement animation under way. */
  secondarySeqId = -1;
  secondarySeqFrame = 0;
  secondarySeqCycle = 0;

  /** The action under way, which starts after its delay in ticks. */
  primarySeqId = -1;
  primarySeqFrame = 0;
  primarySeqCycle = 0;
  primarySeqDelay = 0;
  animationLoops = 0;
  /** The animations under way are vintage ones. */
  varnSeq = false;
  /** The action stretches the model. */
  dynamic = false;

  /** The spot animation, lifted by `graphicHeight`; its frame is -1 until the tick `graphicCycle`. */
  graphicId = -1;
  graphicHeight = 0;
  graphicCycle = 0;
  graphicFrame = 0;
  graphicFrameCycle = 0;
  varnGraphic = false;

  /** The frames that follow, to blend with. */
  nextPrimaryFrame = 0;
  nextGraphicFrame = 0;
  nextSecondaryFrame = 0;

  /** A move along a straight line, with its own times, that no path describes. */
  forcedStartX = 0;
  forcedStartY = 0;
  forcedEndX = 0;
  forcedEndY = 0;
  forcedStartTick = 0;
  forcedEndTick = 0;
  forcedDirection = 0;

  /** Whom it faces: an NPC's index, or a player's plus 32768. */
  interactingEntity = -1;
  /** The point that it faces, in halves of a world tile; 0 and 0 for none. */
  faceX = 0;
  faceY = 0;

  chatText: string | null = null;
  chatColour = 0;
  chatEffect = 0;
  chatTicks = 0;

  currentHealth = 0;
  maxHealth = 0;
  /** The tick at which the health bar goes away. */
  healthBarUntil = 0;

  readonly hitDamage = new Int32Array(HIT_SLOTS);
  readonly hitType = new Int32Array(HIT_SLOTS);
  readonly hitIcon = new Int32Array(HIT_SLOTS);
  readonly hitSoak = new Int32Array(HIT_SLOTS);
  /** The tick at which each splat's slot is free again. */
  readonly hitExpiry = new Int32Array(HIT_SLOTS);
  /** How the splats drift and fade; drawing moves this on. */
  readonly hitMove = new Int32Array(HIT_SLOTS);
  readonly hitTimer = new Int32Array(HIT_SLOTS);
  readonly hitTrans = new Int32Array(HIT_SLOTS);

  /** The tick of the last update that listed it. */
  lastSeen = -1;

  private readonly sequences: SequenceLookup | null;

  constructor(sequences: SequenceLookup | null = null) {
    this.sequences = sequences;
  }

  /** Walks to a tile close by; jumps to one further off, and on a teleport. */
  setPosition(x: number, y: number, teleport: boolean): void {
    this.cancelIdleStyleAnimation();
    const isNear =
      Math.abs(x - this.pathX[0]) <= WALKED_PLACEMENT &&
      Math.abs(y - this.pathY[0]) <= WALKED_PLACEMENT;
    if (isNear && !teleport) {
      this.pushStep(x, y, false);
      return;
    }
    this.resetPath();
    this.pathX[0] = x;
    this.pathY[0] = y;
    const centre = this.size * (TILE_UNITS / 2);
    this.x = x * TILE_UNITS + centre;
    this.y = y * TILE_UNITS + centre;
  }

  /** Adds a tile to the path. A full path loses its oldest step. */
  pushStep(x: number, y: number, running: boolean): void {
    const { pathX, pathY, pathRun } = this;
    if (this.pathLength < MAX_PATH_INDEX) this.pathLength++;
    for (let i = this.pathLength; i > 0; i--) {
      pathX[i] = pathX[i - 1];
      pathY[i] = pathY[i - 1];
      pathRun[i] = pathRun[i - 1];
    }
    pathX[0] = x;
    pathY[0] = y;
    pathRun[0] = running ? 1 : 0;
  }

  moveInDirection(running: boolean, direction: number): void {
    const x = this.pathX[0] + DIRECTION_DELTA_X[direction & 7];
    const y = this.pathY[0] + DIRECTION_DELTA_Y[direction & 7];
    this.cancelIdleStyleAnimation();
    this.pushStep(x, y, running);
  }

  /** Stops; the path's head stays as the last known tile. */
  resetPath(): void {
    this.pathLength = 0;
    this.remainingSteps = 0;
  }

  /** Shows a hit splat, unless all slots are taken. */
  addHit(type: number, damage: number, tick: number, icon: number, soak: number): void {
    let slot = 0;
    while (slot < HIT_SLOTS && this.hitExpiry[slot] > tick) slot++;
    if (slot === HIT_SLOTS) return;
    this.hitType[slot] = type;
    this.hitDamage[slot] = damage;
    this.hitIcon[slot] = icon;
    this.hitSoak[slot] = soak;
    this.hitExpiry[slot] = tick + HIT_TICKS;
    this.hitMove[slot] = HIT_START_MOVE;
    this.hitTimer[slot] = HIT_START_TIMER;
    this.hitTrans[slot] = HIT_START_TRANS;
  }

  /** Ends an action that must not outlast a move. */
  cancelIdleStyleAnimation(): void {
    if (this.primarySeqId === -1 || this.sequences === null) return;
    if (this.sequences(this.primarySeqId, this.varnSeq)?.idleStyle === 1) this.primarySeqId = -1;
  }
}
