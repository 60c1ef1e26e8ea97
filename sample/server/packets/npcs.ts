// The NPC update: who of the world's own people and beasts is in sight, and what they do. It counts
// from where the last player update has left the player.
import { BitWriter } from "../../encode/BitWriter";
import type { ByteWriter } from "../../encode/ByteWriter";
import { fields, fixed, type GamePacket, large, NONE, type Tile } from "./packet";
import {
  type Animation,
  Blocks,
  type Graphic,
  type KnownChange,
  newsOf,
  type Push,
  type Target,
  targetNumber,
  writeKnown,
} from "./people";
import { NPC_DISTANCE_BITS } from "./region";

export interface NpcHit {
  readonly damage: number;
  readonly type: number;
  readonly icon: number;
  readonly health: number;
  readonly fullHealth: number;
  readonly hidesBar?: boolean;
}

export interface ProgressBar {
  readonly back: number;
  readonly progress: number;
  readonly border: number;
  readonly width: number;
  readonly height: number;
  readonly filled: number;
  readonly shown: boolean;
}

/** How the pet looks that is a small copy of a player. */
export interface SmallCopy {
  readonly gender: number;
  /** Twelve slots. */
  readonly equipment: readonly number[];
  /** Five of them. */
  readonly colours: readonly number[];
  readonly stands: number;
  readonly walks: number;
  readonly runs: number;
  readonly isOwn: boolean;
}

/**
 * What one kind of NPC says isn't heard: it tells the client what they wear, in some slots of their body, and how
 * they move. Item 0 shows the body itself.
 */
export const dress = (
  { stands, walks, runs }: Pick<SmallCopy, "stands" | "walks" | "runs">,
  worn: readonly { readonly item: number; readonly slot: number }[],
): string =>
  `U:${[stands, walks, runs, ...worn.flatMap(({ item, slot }) => [item, slot])].join("##")}`;

export interface NpcNews {
  /** `NONE` brings back the usual one. */
  readonly combatLevel?: number;
  /** An empty one brings back the usual one. */
  readonly name?: string;
  readonly push?: Push;
  readonly animation?: Animation;
  readonly hit?: NpcHit;
  readonly graphic?: Graphic;
  readonly turnsTo?: Target;
  readonly says?: string;
  readonly secondHit?: NpcHit;
  /** Turns into another kind of NPC. */
  readonly becomes?: number;
  /** A point of the world in half tiles. */
  readonly looksAt?: Tile;
  /** The icon above its head, or `NONE`. */
  readonly prayer?: number;
  /** Follows the prayer of the one kind of NPC that is such a copy; null if it has no looks yet. */
  readonly copies?: SmallCopy | null;
  readonly bars?: readonly ProgressBar[];
}

export interface NewNpc {
  readonly index: number;
  readonly kind: number;
  /** Tiles from the player. */
  readonly away: Tile;
  /** Else the client lets an NPC that it knows walk there. */
  readonly jumps?: boolean;
  /** The icon above its head, or `NONE`. */
  readonly prayer?: number;
  readonly news?: NpcNews;
}

export interface NpcUpdate {
  /** In the order in which the client lists them. */
  readonly known?: readonly KnownChange<NpcNews>[];
  readonly added?: readonly NewNpc[];
}

const NO_MORE = 16383;

export function npcUpdate(
  { known = [], added = [] }: NpcUpdate,
  distanceBits = NPC_DISTANCE_BITS,
): GamePacket {
  const bits = new BitWriter();
  writeKnown(bits, known);
  for (const { index, kind, away, jumps = true, prayer = NONE, news } of added) {
    bits.write(14, index).signed(distanceBits, away.y).signed(distanceBits, away.x).flag(jumps);
    bits
      .write(18, kind)
      .flag(news !== undefined)
      .write(8, prayer + 1);
  }

  const news = newsOf<NpcNews>([...known, ...added]);
  if (news.length > 0) bits.write(14, NO_MORE);
  const body = fields().bytes(bits.toBytes());
  for (const one of news) writeNews(body, one);
  return large(65, body);
}

function writeNews(body: ByteWriter, news: NpcNews): void {
  const { mask, data } = new Blocks()
    .add(0x800, news.combatLevel, (block, level) => block.short(level))
    .add(0x2000, news.name, (block, name) => block.text(name))
    .add(0x400, news.push, writePush)
    .add(0x10, news.animation, (block, { id, delay = 0 }) => block.shortLE(id).byte(delay))
    .add(0x8, news.hit, (block, hit) =>
      writeHealth(block.shortAdd(hit.damage).byteNeg(hit.type), hit),
    )
    .add(0x80, news.graphic, (block, { id, height = 0, delay = 0, vintage }) =>
      block.short(id).short(height).short(delay).flag(vintage),
    )
    .add(0x20, news.turnsTo, (block, target) => block.short(targetNumber(target)))
    .add(0x1, news.says, (block, text) => block.text(text))
    .add(0x40, news.secondHit, (block, hit) =>
      writeHealth(block.shortAdd(hit.damage).byteSub(hit.type), hit),
    )
    .add(0x2, news.becomes, (block, kind) => block.shortLEAdd(kind))
    .add(0x4, news.looksAt, (block, { x, y }) => block.shortLE(x).shortLE(y))
    .add(0x4000, news.prayer, (block, icon) => {
      block.byte(icon + 1);
      if (news.copies !== undefined) writeCopy(block, news.copies);
    })
    .add(0x8000, news.bars, writeBars);
  body.short(mask).bytes(data.toBytes());
}

const writePush = (block: ByteWriter, { from, to, starts, ends, animation, direction }: Push) =>
  block
    .byte(from.x)
    .byte(from.y)
    .byte(to.x)
    .byte(to.y)
    .short(starts)
    .short(ends)
    .short(animation)
    .byte(direction);

/** What both hits end with; they differ in how their type is written. */
const writeHealth = (block: ByteWriter, { icon, health, fullHealth, hidesBar }: NpcHit) =>
  block.byte(icon).int(health).int(fullHealth).flag(hidesBar);

function writeCopy(block: ByteWriter, copy: SmallCopy | null): void {
  if (copy === null) {
    block.byte(0);
    return;
  }
  block.byte(1).byte(copy.gender);
  for (const worn of copy.equipment) block.int(worn);
  for (const colour of copy.colours) block.byte(colour);
  block.int(copy.stands).int(copy.walks).int(copy.runs);
  block.flag(copy.isOwn);
}

function writeBars(block: ByteWriter, bars: readonly ProgressBar[]): void {
  block.byte(bars.length);
  for (const { back, progress, border, width, height, filled, shown } of bars) {
    block.int(back).int(progress).int(border).short(width).short(height).short(filled);
    block.flag(shown);
  }
}

/** Turns an NPC to a point of the world, given in half tiles. */
export const turnNpc = (index: number, point: Tile): GamePacket =>
  fixed(88, fields().short(point.x).short(point.y).shortLE(index));

/** Ends whatever animation players and NPCs are playing. */
export const stopAnimations = (): GamePacket => fixed(1);
