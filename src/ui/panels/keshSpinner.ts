// The Kesh prize strip: a row of prizes that runs under a marker and stops at the one that the server has
// chosen. The server announces the row in several messages, and then lets it go.
import { intToKOrMil, parseVmInt } from "../components/numberFormat";

export interface KeshTile {
  readonly itemId: number;
  readonly amount: number;
  /** The gem that tells how rare the prize is. */
  readonly raritySprite: number;
  /** The amount as it stands over the icon; empty for a single item. */
  readonly amountText: string;
}

export interface KeshSpin {
  readonly tiles: readonly KeshTile[];
  readonly winIndex: number;
  /** In milliseconds. */
  readonly startedAt: number;
  /** The pixel of the row that lies under the marker. */
  readonly startScroll: number;
  readonly endScroll: number;
  /** Names what was won, once it is shown. */
  prizeText: string | null;
}

export interface KeshSpinner {
  /** The row that is being announced, null where a tile is still missing. */
  incoming: (KeshTile | null)[] | null;
  incomingWinIndex: number;
  /** What is shown: a row that runs or has stopped. */
  spin: KeshSpin | null;
}

export const TILE_WIDTH = 58;
/** From one tile to the next. */
export const TILE_PITCH = 62;

const MIN_TILES = 8;
const MAX_TILES = 128;
const RARITY_SPRITE_MIN = 1435;
const RARITY_SPRITE_MAX = 1440;
/** The tile that the marker stands at when the row sets off. */
const START_INDEX = 4;

export const newKeshSpinner = (): KeshSpinner => ({
  incoming: null,
  incomingWinIndex: 0,
  spin: null,
});

/** Takes a message that starts with "keshspin##". A damaged one drops the row that it belongs to. */
export function handleKeshMessage(strip: KeshSpinner, message: string, now: number): void {
  const [, word, ...fields] = message.split("##");
  if (word === "begin") begin(strip, fields);
  else if (word === "tiles") addTiles(strip, fields);
  else if (word === "go") go(strip, now);
}

function begin(strip: KeshSpinner, [countField = "", winField = ""]: readonly string[]): void {
  strip.spin = null;
  strip.incoming = null;
  const count = parseVmInt(countField);
  const winIndex = parseVmInt(winField);
  if (count === null || count < MIN_TILES || count > MAX_TILES) return;
  if (winIndex === null || winIndex < 0 || winIndex >= count) return;
  strip.incoming = new Array(count).fill(null);
  strip.incomingWinIndex = winIndex;
}

function addTiles(strip: KeshSpinner, [startField = "", ...tiles]: readonly string[]): void {
  const row = strip.incoming;
  const start = parseVmInt(startField);
  if (row && start !== null && fill(row, start, tiles)) return;
  strip.incoming = null;
}

/** Answers false at a damaged tile. Those before and behind the row find no place. */
function fill(row: (KeshTile | null)[], start: number, fields: readonly string[]): boolean {
  for (let i = 0; i < fields.length && start + i < row.length; i++) {
    const tile = parseTile(fields[i]);
    if (!tile) return false;
    if (start + i >= 0) row[start + i] = tile;
  }
  return true;
}

function parseTile(field: string): KeshTile | null {
  const [itemId = null, amount = null, sprite = null] = field.split(",").map(parseVmInt);
  if (itemId === null || amount === null || sprite === null) return null;
  const isGem = sprite >= RARITY_SPRITE_MIN && sprite <= RARITY_SPRITE_MAX;
  return {
    itemId,
    amount,
    raritySprite: isGem ? sprite : RARITY_SPRITE_MIN,
    amountText: amount > 1 ? intToKOrMil(amount) : "",
  };
}

function go(strip: KeshSpinner, now: number): void {
  const { incoming, incomingWinIndex: winIndex } = strip;
  strip.incoming = null;
  if (!incoming || !isWhole(incoming)) return;
  strip.spin = {
    tiles: incoming,
    winIndex,
    startedAt: now,
    startScroll: middleOf(Math.min(START_INDEX, winIndex)),
    endScroll: middleOf(winIndex),
    prizeText: null,
  };
}

const isWhole = (row: readonly (KeshTile | null)[]): row is readonly KeshTile[] =>
  !row.includes(null);

const middleOf = (tile: number): number => tile * TILE_PITCH + TILE_WIDTH / 2;
