// The marks of the latest hits upon somebody. The player chooses between four looks: the newest has its
// own module, the oldest is put together from pieces, and the two between are a picture each.
import { type Entity, HIT_SLOTS, HIT_START_TIMER } from "../../entities/Entity";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSprite, type Sprite } from "../../rendering/sprites/sprite";
import { NO_SHADOW } from "../../rendering/text/BitmapFont";
import type { Fonts } from "../../rendering/text/fonts";
import type { ScreenPoint } from "../../scene/frame/scenePoint";
import type { World } from "../../world/World";
import type { SettingsValues } from "../settings/settingsFile";
import { drawPiecedMark } from "./hitMarkPieces";
import type { Hm3Hitsplats } from "./hm3Hitsplats";

const BLACK = 0;
const WHITE = 0xffffff;

/** A mark rises until it is this far above where it came up, and fades from then on. */
const HIT_DRIFT_LIMIT = -14;
const HIT_FADE_STEP = 10;

/** Where the marks of the four slots are, around the middle of the one who was hit. */
const HIT_SLOT_OFFSETS = [
  { x: 0, y: 0 },
  { x: 0, y: -20 },
  { x: -15, y: -10 },
  { x: 15, y: -10 },
];

const Revision = { PIECES: 0, PLAIN: 1, BY_TYPE: 2 } as const;
const PLAIN_SPRITE = 654;
const PLAIN_BLOCK_SPRITE = 655;
const HIT_SPRITE = 1130;
const BLOCK_SPRITE = 1131;
const SPRITES_BY_TYPE: Readonly<Record<number, number>> = { 2: 1000, 7: 1043 };
/** One kind of NPC has a mark of its own. */
const SPECIAL_NPC = 28370;
const SPECIAL_SPRITE = 1350;

export interface HitMarkContext {
  readonly raster: Raster2D;
  readonly world: Pick<World, "tick">;
  readonly settings: Pick<SettingsValues, "flags" | "numbers">;
  /** Draws the newest look. */
  readonly hm3Hitsplats: Hm3Hitsplats;
  readonly fonts: Fonts;
  /** From the first sprite store. */
  storeSprite(id: number): Sprite | null;
  archiveSprite(id: number): Sprite | null;
}

export function hasHitMarks({ hitExpiry }: Entity, loopCycle: number): boolean {
  for (let slot = 0; slot < HIT_SLOTS; slot++) if (hitExpiry[slot] > loopCycle) return true;
  return false;
}

/** Draws the marks upon somebody whose middle is at that point; `npcId` is -1 for players. */
export function drawHitMarks(
  entity: Entity,
  npcId: number,
  middle: Readonly<ScreenPoint>,
  context: HitMarkContext,
): void {
  const { raster, hm3Hitsplats, settings, world } = context;
  const { HM3_HITSPLATS, X10_HITS } = settings.flags;
  const { HIT_MARKS_REVISION: revision } = settings.numbers;
  const loopCycle = world.tick;
  for (let slot = 0; slot < HIT_SLOTS; slot++) {
    if (entity.hitExpiry[slot] <= loopCycle) continue;
    if (HM3_HITSPLATS) {
      hm3Hitsplats.draw(raster, entity, slot, middle, loopCycle, X10_HITS);
    } else if (revision === Revision.PIECES) {
      advanceHitAnimation(entity, slot);
      drawPiecedMark(entity, slot, middle, context);
    } else if (revision === Revision.PLAIN) {
      const sprite = entity.hitDamage[slot] > 0 ? PLAIN_SPRITE : PLAIN_BLOCK_SPRITE;
      drawInlineMark(entity.hitDamage[slot], slot, sprite, middle, context);
    } else if (revision === Revision.BY_TYPE) {
      drawInlineMark(
        entity.hitDamage[slot],
        slot,
        revision2Sprite(entity, slot, npcId),
        middle,
        context,
      );
    }
  }
}

/** One frame of a mark that rises and fades. */
function advanceHitAnimation({ hitMove, hitTimer, hitTrans }: Entity, slot: number): void {
  if (hitTimer[slot] > 0) {
    hitTimer[slot]--;
  } else {
    if (hitMove[slot] > HIT_DRIFT_LIMIT) hitMove[slot]--;
    hitTimer[slot] = HIT_START_TIMER;
  }
  if (hitMove[slot] <= HIT_DRIFT_LIMIT) hitTrans[slot] -= HIT_FADE_STEP;
}

function revision2Sprite({ hitDamage, hitType }: Entity, slot: number, npcId: number): number {
  if (hitDamage[slot] <= 0) return BLOCK_SPRITE;
  return SPRITES_BY_TYPE[hitType[slot]] ?? (npcId === SPECIAL_NPC ? SPECIAL_SPRITE : HIT_SPRITE);
}

function drawInlineMark(
  damage: number,
  slot: number,
  id: number,
  middle: Readonly<ScreenPoint>,
  { raster, fonts, settings, storeSprite }: HitMarkContext,
): void {
  const x = middle.x + HIT_SLOT_OFFSETS[slot].x;
  const y = middle.y + HIT_SLOT_OFFSETS[slot].y;
  const isHit = damage > 0;
  const sprite = storeSprite(id);
  if (sprite) drawSprite(raster, sprite, x - (isHit ? 11 : 12), y - (isHit ? 12 : 13));
  const text = String(isHit && settings.flags.X10_HITS ? damage * 10 : damage);
  fonts.small.drawEffectCentered(raster, text, x, y + 4, BLACK, NO_SHADOW);
  fonts.small.drawEffectCentered(raster, text, x - 1, y + 3, WHITE, NO_SHADOW);
}
