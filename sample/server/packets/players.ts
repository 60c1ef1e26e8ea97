// The player update: how the player moved, and who else is in sight.
import { BitWriter } from "../../encode/BitWriter";
import type { ByteWriter } from "../../encode/ByteWriter";
import { fields, type GamePacket, large, type Tile } from "./packet";
import {
  type Animation,
  Blocks,
  type Change,
  type Graphic,
  type KnownChange,
  newsOf,
  type Push,
  type Target,
  targetNumber,
  writeChange,
  writeKnown,
} from "./people";

export interface PlayerHit {
  readonly damage: number;
  readonly type: number;
  readonly icon: number;
  readonly soaked: number;
  readonly health: number;
  readonly fullHealth: number;
}

export interface PlayerNews {
  readonly push?: Push;
  readonly graphic?: Graphic;
  readonly animation?: Animation & { readonly vintage?: boolean };
  /** Shown above the player; a "~" before it also puts it into the chat box. */
  readonly exclaims?: string;
  readonly says?: {
    readonly text: string;
    readonly colour?: number;
    readonly effect?: number;
    readonly rights?: number;
    readonly ironman?: number;
  };
  readonly turnsTo?: Target;
  readonly appearance?: Uint8Array;
  /** A point of the world in half tiles. */
  readonly looksAt?: Tile;
  readonly hit?: PlayerHit;
  readonly secondHit?: PlayerHit;
}

export interface NewPlayer {
  readonly index: number;
  /** Tiles from the player who looks on. */
  readonly away: Tile;
  /** Else the client lets a player whom it knows walk there. */
  readonly jumps?: boolean;
  readonly news?: PlayerNews;
}

/** A player whom the server puts somewhere. */
interface Placement {
  readonly placed: Tile;
  readonly plane: number;
  /** Else the client lets the player walk there if it is near. */
  readonly jumps?: boolean;
  readonly news?: PlayerNews;
}

export interface PlayerUpdate {
  /** The player who looks on. */
  readonly self?: Change<PlayerNews> | Placement;
  /** The others, in the order in which the client lists them. */
  readonly known?: readonly KnownChange<PlayerNews>[];
  readonly added?: readonly NewPlayer[];
}

const NO_MORE = 2047;

export function playerUpdate({ self = {}, known = [], added = [] }: PlayerUpdate): GamePacket {
  const bits = new BitWriter();
  if ("placed" in self) {
    const { placed, plane, jumps = true, news } = self;
    bits
      .flag(true)
      .write(2, 3)
      .write(2, plane)
      .flag(jumps)
      .flag(news !== undefined);
    bits.write(7, placed.y).write(7, placed.x);
  } else writeChange(bits, self);
  writeKnown(bits, known);
  for (const { index, away, jumps = true, news } of added) {
    bits
      .write(11, index)
      .flag(news !== undefined)
      .flag(jumps);
    bits.signed(5, away.y).signed(5, away.x);
  }

  const news = newsOf<PlayerNews>([self, ...known, ...added]);
  if (news.length > 0) bits.write(11, NO_MORE);
  const body = fields().bytes(bits.toBytes());
  for (const one of news) writeNews(body, one);
  return large(81, body);
}

const SECOND_MASK_BYTE = 64;

function writeNews(body: ByteWriter, news: PlayerNews): void {
  const { mask, data } = new Blocks()
    .add(1024, news.push, writePush)
    .add(256, news.graphic, (block, { id, height = 0, delay = 0, vintage }) =>
      block.shortLE(id).short(height).short(delay).flag(vintage),
    )
    .add(8, news.animation, (block, { id, delay = 0, vintage }) =>
      block.shortLE(id).byteNeg(delay).flag(vintage),
    )
    .add(4, news.exclaims, (block, text) => block.text(text))
    .add(128, news.says, (block, { text, colour = 0, effect = 0, rights = 0, ironman = 0 }) =>
      block.byte(colour).byte(effect).byte(rights).byte(ironman).text(text),
    )
    .add(1, news.turnsTo, (block, target) => block.shortLE(targetNumber(target)))
    .add(16, news.appearance, (block, looks) => block.byteNeg(looks.length).bytes(looks))
    .add(2, news.looksAt, (block, { x, y }) => block.shortLEAdd(x).shortLE(y))
    .add(32, news.hit, writeHit)
    .add(512, news.secondHit, writeHit);
  if (mask > 255) body.byte((mask & 255) | SECOND_MASK_BYTE).byte(mask >> 8);
  else body.byte(mask);
  body.bytes(data.toBytes());
}

const writePush = (block: ByteWriter, { from, to, starts, ends, animation, direction }: Push) =>
  block
    .byteSub(from.x)
    .byteSub(from.y)
    .byteSub(to.x)
    .byteSub(to.y)
    .shortLEAdd(starts)
    .shortAdd(ends)
    .shortLEAdd(animation)
    .byteSub(direction);

const writeHit = (block: ByteWriter, hit: PlayerHit) =>
  block
    .shortAdd(hit.damage)
    .byte(hit.type)
    .byte(hit.icon)
    .shortAdd(hit.soaked)
    .shortAdd(hit.health)
    .shortAdd(hit.fullHealth);
