// The buttons under the chat box: one for each channel, with whose messages it lets through, and one to
// report abuse.

import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSprite, type Sprite } from "../../rendering/sprites/sprite";
import type { Font } from "../../rendering/text/font";
import type { FrameLayout } from "../state/frameLayout";
import type { ChatModeState } from "../state/playerState";
import { ChatView } from "./chatChannels";
import type { ChatUiState, ChatViewState } from "./chatView";

interface ChannelButton {
  /** From the left end of the strip. */
  readonly x: number;
  readonly label: string;
  readonly view: number;
  /** "always": the channel has no mode, but says that everybody gets through. */
  readonly mode?: Exclude<keyof ChatModeState, "filterMessages"> | "always";
}

export const CHANNEL_BUTTONS: readonly ChannelButton[] = [
  { x: 5, label: "All", view: ChatView.ALL },
  { x: 62, label: "Game", view: ChatView.GAME, mode: "gameChatMode" },
  { x: 119, label: "Public", view: ChatView.PUBLIC, mode: "publicChatMode" },
  { x: 176, label: "Private", view: ChatView.PRIVATE, mode: "privateChatMode" },
  { x: 233, label: "Clan", view: ChatView.CLAN, mode: "always" },
  { x: 290, label: "Trade", view: ChatView.TRADE, mode: "tradeMode" },
  { x: 347, label: "Duel", view: ChatView.DUEL, mode: "duelMode" },
];
export const REPORT_BUTTON = CHANNEL_BUTTONS.length;
const REPORT_BUTTON_X = 404;

const STRIP_HEIGHT = 23;
const BUTTON_WIDTH = 57;
const REPORT_BUTTON_WIDTH = 112;

/** The button at (x, y) from the strip's top-left corner, -1 for none. */
export function channelButtonAt(x: number, y: number): number {
  if (y < 0 || y > STRIP_HEIGHT) return -1;
  if (x >= REPORT_BUTTON_X && x < REPORT_BUTTON_X + REPORT_BUTTON_WIDTH) return REPORT_BUTTON;
  return CHANNEL_BUTTONS.findIndex((button) => x >= button.x && x < button.x + BUTTON_WIDTH);
}

const ALWAYS = { label: "All", colour: 0x00ff00 };
/** By the value of a chat mode; the last two are the game channel's. */
const MODE_LABELS = [
  { label: "On", colour: 0x00ff00 },
  { label: "Friends", colour: 0xffff00 },
  { label: "Off", colour: 0xff0000 },
  { label: "Filter", colour: 0x00ffff },
  { label: "Filtered", colour: 0xffff00 },
  { label: "All", colour: 0x00ff00 },
];

const STRIP_SPRITE = 5;
const HOVERED_SPRITE = 1;
const SELECTED_SPRITE = 2;
const SELECTED_HOVERED_SPRITE = 3;
const REPORT_HOVERED_SPRITE = 4;

/** From a button's left edge to the middle of its labels. */
const BUTTON_MIDDLE = 28;
const REPORT_MIDDLE = 55;
const WHITE = 0xffffff;
const SHADOW = 0;

export interface ChannelStripState {
  readonly chatView: ChatViewState;
  readonly layout: FrameLayout;
  readonly ui: ChatUiState;
}

/** (x, y) is the top-left corner of the strip. */
export function drawChannelButtons(
  raster: Raster2D,
  sprite: (id: number) => Sprite | null,
  small: Font,
  state: ChannelStripState,
  x: number,
  y: number,
): void {
  const { cButtonCPos, cButtonHPos } = state.chatView;
  // Phones have no button for reports.
  const reportAbuseHidden = state.layout.mobile;
  const draw = (id: number, left: number) => {
    const found = sprite(id);
    if (found) drawSprite(raster, found, x + left, y);
  };
  const write = (text: string, middle: number, baseline: number, colour = WHITE) =>
    small.drawEffectCentered(raster, text, x + middle, y + baseline, colour, SHADOW);

  const clip = raster.getClip();
  if (reportAbuseHidden) raster.intersectClip(0, 0, x + REPORT_BUTTON_X, raster.height);
  draw(STRIP_SPRITE, CHANNEL_BUTTONS[0].x);
  raster.setClip(...clip);

  const selected = CHANNEL_BUTTONS[cButtonCPos];
  const hovered = CHANNEL_BUTTONS[cButtonHPos];
  if (selected) draw(SELECTED_SPRITE, selected.x);
  if (hovered) draw(hovered === selected ? SELECTED_HOVERED_SPRITE : HOVERED_SPRITE, hovered.x);
  if (!reportAbuseHidden) {
    if (cButtonHPos === REPORT_BUTTON) draw(REPORT_HOVERED_SPRITE, REPORT_BUTTON_X);
    write("Report Abuse", REPORT_BUTTON_X + REPORT_MIDDLE, 15);
  }

  for (const { x: left, label, mode } of CHANNEL_BUTTONS) {
    const middle = left + BUTTON_MIDDLE;
    write(label, middle, mode ? 10 : 15);
    const value = mode === "always" ? ALWAYS : mode && MODE_LABELS[state.ui.chatModes[mode]];
    if (value) write(value.label, middle, 21, value.colour);
  }
}
