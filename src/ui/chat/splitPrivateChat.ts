// Private messages over the 3D view, for players who want them out of the chat box: the latest few, the
// newest at the bottom.

import type { Raster2D } from "../../rendering/pixels/Raster2D";
import type { Font } from "../../rendering/text/font";
import type { FrameLayout } from "../state/frameLayout";
import { type ChatFilter, isChatSplit, isSplitLine } from "./chatChannels";
import { drawRanks } from "./chatLineDraw";
import type { RankSprites } from "./chatRank";
import { ChatType } from "./chatScrollback";

export interface SplitChatState extends Pick<ChatFilter, "isFriendOrSelf" | "ui"> {
  readonly layout: FrameLayout;
  /** While either counts, its news stands in the lowest row. */
  readonly updateMinutes: number;
  readonly broadcastMinutes: number;
}

const MAX_ROWS = 5;
/** Older lines are left alone. */
const HISTORY = 100;
const ROW_HEIGHT = 13;
/** From the canvas's bottom up to the lowest baseline. */
const LOWEST_BASELINE = 174;
export const SPLIT_CHAT_X = 4;
const COLOUR = 0x00ffff;
const SHADOW = 0;

/** A line of the scrollback, and where it stands over the view. */
interface SplitLine {
  readonly line: number;
  readonly baseline: number;
}

const NO_LINES: readonly SplitLine[] = [];

export function splitChatLines(state: SplitChatState): readonly SplitLine[] {
  const { broadcastMinutes, layout, ui, updateMinutes } = state;
  const { chat } = ui;
  if (!isChatSplit(ui)) return NO_LINES;
  const lines: SplitLine[] = [];
  let row = updateMinutes !== 0 || broadcastMinutes !== 0 ? 1 : 0;
  for (let line = 0; line < HISTORY && row < MAX_ROWS; line++) {
    if (chat.messages[line] === null) continue;
    if (!isSplitLine(chat.types[line], chat.names[line] ?? "", state)) continue;
    lines.push({ line, baseline: layout.canvasHeight - LOWEST_BASELINE - ROW_HEIGHT * row });
    row++;
  }
  return lines;
}

export function drawSplitPrivateChat(
  raster: Raster2D,
  font: Font,
  rankSprites: RankSprites,
  state: SplitChatState,
): void {
  const { types, names, messages, ranks } = state.ui.chat;
  const write = (text: string, x: number, y: number) =>
    font.drawEffect(raster, text, x, y, COLOUR, SHADOW);
  for (const { line, baseline } of splitChatLines(state)) {
    const name = names[line] ?? "";
    const message = messages[line] ?? "";
    const y = baseline - 1;
    if (types[line] === ChatType.FRIEND_STATUS) {
      write(message, SPLIT_CHAT_X, y);
    } else if (types[line] === ChatType.PRIVATE_SENT) {
      write(`To ${name}: ${message}`, SPLIT_CHAT_X, y);
    } else {
      write("From", SPLIT_CHAT_X, baseline);
      const x = SPLIT_CHAT_X + font.measure("From ");
      const room = drawRanks({ raster, rankSprites }, ranks[line], x - 3, y);
      write(`${name}: ${message}`, x + room, y);
    }
  }
}
