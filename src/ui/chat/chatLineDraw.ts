// One line of the chat box. Its text may carry markup: colours, emoji and pictures of items.

import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSpriteBlended } from "../../rendering/sprites/sprite";
import type { Font } from "../../rendering/text/font";
import { type ChatRank, chatRankSprite, type RankSprites } from "./chatRank";
import { type ChatScrollback, ChatType } from "./chatScrollback";

/** The colours of a chat box with a backing of its own, and of one that lets the 3D view through. */
export const OPAQUE_INK = {
  text: 0,
  shadow: -1,
  publicText: 0x0000ff,
  privateText: 0x800000,
  request: 0x800080,
};
export const TRANSPARENT_INK: typeof OPAQUE_INK = {
  text: 0xffffff,
  shadow: 0,
  publicText: 0x7fa9ff,
  privateText: 0xff5256,
  request: 0xff00d4,
};
const DUEL_COLOUR = 0x7e3200;
const GAMBLE_COLOUR = 0x47007e;
const CLAN_COLOUR = 0xff3333;

/** In a title, it moves the title behind the name; what follows it isn't shown. */
const AFTER_NAME = "##";

const RANK_ADVANCE = 14;
const RANKS_PADDING = 4;
const RANK_ABOVE_BASELINE = 11;

/** What the lines of a frame have in common. */
export interface ChatPen {
  readonly raster: Raster2D;
  readonly font: Font;
  readonly rankSprites: RankSprites;
  readonly ink: typeof OPAQUE_INK;
  /** Where lines begin; titles and clan lines have a left edge of their own. */
  readonly left: number;
  readonly titleLeft: number;
}

/** `name` is the sender's as it is shown. */
export function drawChatLine(
  pen: ChatPen,
  { types, messages, ranks, titles }: ChatScrollback,
  index: number,
  name: string,
  y: number,
): void {
  const message = messages[index] ?? "";
  const { ink, left, titleLeft } = pen;
  switch (types[index]) {
    case ChatType.GAME:
      write(pen, message, left, y);
      break;
    case ChatType.PUBLIC_ALWAYS:
    case ChatType.PUBLIC:
      drawPublicLine(pen, ranks[index], titles[index], name, message, y);
      break;
    case ChatType.PRIVATE:
    case ChatType.PRIVATE_ALWAYS:
      drawPrivateLine(pen, ranks[index], name, message, y);
      break;
    case ChatType.PRIVATE_SENT:
      write(pen, `To ${name}:`, left, y);
      write(pen, message, left + 4 + pen.font.measure(`To :${name}`), y, ink.privateText);
      break;
    case ChatType.FRIEND_STATUS:
      write(pen, message, left, y, ink.privateText);
      break;
    case ChatType.TRADE:
      write(pen, `${name} ${message}`, left, y, ink.request);
      break;
    case ChatType.GAMBLE:
      write(pen, `${name} ${message}`, left, y, GAMBLE_COLOUR);
      break;
    case ChatType.CLAN:
      write(pen, message, titleLeft, y, CLAN_COLOUR);
      break;
    default:
      write(pen, `${name} ${message}`, left, y, DUEL_COLOUR);
  }
}

function drawPublicLine(
  pen: ChatPen,
  ranks: readonly ChatRank[] | null,
  title: string | null,
  name: string,
  message: string,
  y: number,
): void {
  const { font, ink, left, titleLeft } = pen;
  let advance = drawRanks(pen, ranks, left + 1, y);
  const [shownTitle, isAfterName] = splitTitle(title);
  if (shownTitle !== null && !isAfterName) {
    write(pen, shownTitle, titleLeft + advance - 1, y);
    advance += font.measure(shownTitle) + 2;
  }
  write(pen, name, left + advance, y);
  advance += font.measure(name);
  if (shownTitle !== null && isAfterName) {
    write(pen, shownTitle, titleLeft + advance + 1, y);
    advance += font.measure(shownTitle) + 2;
  }
  write(pen, ":", left + advance, y);
  write(pen, message, left + advance + 6, y, ink.publicText);
}

function drawPrivateLine(
  pen: ChatPen,
  ranks: readonly ChatRank[] | null,
  name: string,
  message: string,
  y: number,
): void {
  const { font, ink, left } = pen;
  write(pen, "From", left, y);
  const from = left + font.measure("From ");
  const nameAt = from + drawRanks(pen, ranks, from - 2, y);
  write(pen, `${name}:`, nameAt, y);
  write(pen, message, nameAt + font.measure(name) + 8, y, ink.privateText);
}

export interface ChatSpeaker {
  readonly name: string;
  readonly title: string | null;
  readonly ranks: readonly ChatRank[] | null;
}

/** The start of the line that the player types: himself, as others see him. Answers where it ends. */
export function drawSpeaker(pen: ChatPen, { name, title, ranks }: ChatSpeaker, y: number): number {
  const { font, ink, raster } = pen;
  let x = pen.left + drawRanks(pen, ranks, pen.left + 1, y);
  const [shownTitle, isAfterName] = splitTitle(title);
  if (shownTitle !== null && !isAfterName) {
    write(pen, shownTitle, x - 1, y);
    x += font.measure(shownTitle) + 2;
  }
  font.draw(raster, name, x, y, ink.text, ink.shadow);
  x += font.measure(name);
  if (shownTitle !== null && isAfterName) {
    write(pen, shownTitle, x + 3, y);
    x += font.measure(shownTitle) + 5;
  }
  return x;
}

/** Draws the icons that are there, and answers how much room the ranks take. */
export function drawRanks(
  pen: Pick<ChatPen, "raster" | "rankSprites">,
  ranks: readonly ChatRank[] | null,
  x: number,
  baseline: number,
): number {
  if (!ranks) return 0;
  let advance = 0;
  for (const rank of ranks) {
    const icon = chatRankSprite(rank, pen.rankSprites);
    if (!icon) continue;
    drawSpriteBlended(pen.raster, icon, x + advance, baseline - RANK_ABOVE_BASELINE);
    advance += RANK_ADVANCE;
  }
  return advance + RANKS_PADDING;
}

function splitTitle(title: string | null): readonly [shown: string | null, isAfterName: boolean] {
  const end = title?.indexOf(AFTER_NAME) ?? -1;
  return title === null || end < 0 ? [title, false] : [title.slice(0, end), true];
}

function write(pen: ChatPen, text: string, x: number, y: number, colour = pen.ink.text): void {
  pen.font.drawEffect(pen.raster, text, x, y, colour, pen.ink.shadow);
}
