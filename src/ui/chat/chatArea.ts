// The chat box: its lines and the one that the player types, or whatever has taken its place, such as a
// dialogue or a question; and under it the buttons of its channels.
import { type Point, rectContains } from "../../core/geometry";
import type { MouseSample } from "../../input/MouseState";
import { withoutMarkup } from "../../protocol/chat";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSprite, drawSpriteBlended, type Sprite } from "../../rendering/sprites/sprite";
import type { Fonts } from "../../rendering/text/fonts";
import {
  drawScrollbar,
  SCROLL_PART_ORDINARY,
  SCROLL_PART_TRANSPARENT,
  type ScrollbarSprites,
} from "../components/scrollbar";
import type { PanelState } from "../state/panels";
import { InputDialog, isAnswerTyped, isAsked, isItemSearchShown } from "../state/prompts";
import type { UiState } from "../state/uiState";
import { type ChannelStripState, drawChannelButtons } from "./channelStrip";
import { type ChatFilter, chatLineVisible } from "./chatChannels";
import {
  type ChatPen,
  type ChatSpeaker,
  drawChatLine,
  drawSpeaker,
  OPAQUE_INK,
  TRANSPARENT_INK,
} from "./chatLineDraw";
import type { RankSprites } from "./chatRank";
import { CHAT_HISTORY } from "./chatScrollback";
import type { ChatPaneScroll } from "./chatScrollbar";
import type { ChatViewState } from "./chatView";
import { PLAYER_COMMANDS } from "./generated/playerCommands";
import { pinPromptLength } from "./pinPrompt";

const NONE = -1;

/** The chat box, without the strip under it. */
const BOX_WIDTH = 519;
const BOX_HEIGHT = 142;
const FIXED_ORIGIN: Point = { x: 1, y: 338 };
const RESIZED_HEIGHT = 165;

const CHAT_ROW_HEIGHT = 14;
/** Where the lines may draw. */
const CLIP = { left: 8, top: 7, right: 512, bottom: 121 };
const LONGEST_DESCENT = 3;
/** The newest line rests on the clip's bottom. */
const CHAT_ROW_BASE = CLIP.bottom - LONGEST_DESCENT;
const LONGEST_ASCENT = 14;
const TEXT_X = 11;
const CONTENT_PADDING = 12;
const MIN_CONTENT_HEIGHT = 111;
const SCROLLBAR_X = 496;
const SCROLLBAR_HEIGHT = 114;

const TYPED_BASELINE = 133;
const TYPED_END = 508;
const SEPARATOR_COLOUR = 0x807660;
const SEPARATOR_X = 7;
const SEPARATOR_LENGTH = 505;
const CHATTING_DISABLED = "[Press Enter to Chat]";

const BACKING_SPRITE = 0;
const TRANSPARENT_BACKING_SPRITE = 88;
const DIALOGUE_BACKING_SPRITE = 64;
/** Between the player's name and his words. */
const CURSOR_SPRITE = 14;
const CURSOR_WIDTH = 13;

const PROMPT_MIDDLE = 259;
const PROMPT_COLOUR = 0x000080;
const PROMPT_WIDTH = 480;

/** Phones have places of their own for the box and the strip. */
export interface PhoneChat {
  readonly origin: Point;
  readonly stonesOrigin: Point;
  /** Where the transparent backing ends. */
  readonly backingClipBottom: number;
  /** The player has closed both. */
  readonly hidden: boolean;
}

export interface ChatAreaState extends ChatFilter, ChannelStripState {
  readonly panels: PanelState;
  readonly phone: PhoneChat | null;
  /** The 3D view shows through, where it reaches behind the box. */
  readonly transparentChatbox: boolean;
  /** The drawing says how high the lines are together. */
  readonly scroll: ChatPaneScroll;
  readonly speaker: ChatSpeaker;
}

export interface ChatAreaAssets {
  /** From the first sprite store. */
  sprite(id: number): Sprite | null;
  readonly fonts: Fonts;
  readonly rankSprites: RankSprites;
  readonly scrollbar: ScrollbarSprites | null;
}

/** A missing stage draws nothing. */
export interface ChatAreaStages {
  drawInterface?(id: number, x: number, y: number): void;
  drawItemSearch?(x: number, y: number): void;
  drawQuickChat?(x: number, y: number): void;
  drawEmojiPanel?(): void;
  checkEmoji?(input: string): void;
}

/** For the diagnostics: what can take the place of the lines. */
export const chatAreaCoverage = (assets: ChatAreaAssets, stages: ChatAreaStages) => ({
  dialogues: stages.drawInterface !== undefined,
  itemSearch: stages.drawItemSearch !== undefined,
  emoji: stages.drawEmojiPanel !== undefined,
  quickChat: stages.drawQuickChat !== undefined,
  scrollbar: assets.scrollbar !== null,
});

export function drawChatArea(
  raster: Raster2D,
  assets: ChatAreaAssets,
  stages: ChatAreaStages,
  state: ChatAreaState,
): void {
  const { layout, panels, phone } = state;
  if (phone?.hidden) return;
  const origin = chatAreaOrigin(state);
  const isTransparent = layout.resized && state.transparentChatbox;
  // Without the box the player still has the strip.
  if (panels.showChat) drawBacking(raster, assets, state, origin, isTransparent);
  const strip = channelStripOrigin(state);
  drawChannelButtons(raster, assets.sprite, assets.fonts.small, state, strip.x, strip.y);

  if (!drawTakeover(raster, assets, stages, state, origin) && panels.showChat) {
    const pen: ChatPen = {
      raster,
      font: assets.fonts.regular,
      rankSprites: assets.rankSprites,
      ink: isTransparent ? TRANSPARENT_INK : OPAQUE_INK,
      left: origin.x + TEXT_X,
      titleLeft: (phone?.origin.x ?? 0) + TEXT_X,
    };
    drawScrollback(pen, assets, stages, state, origin, isTransparent);
    drawTypedLine(pen, assets, state, origin.y + TYPED_BASELINE);
    if (!isTransparent) {
      const y = origin.y + CLIP.bottom;
      raster.horizontalLine(SEPARATOR_X, y, SEPARATOR_LENGTH, SEPARATOR_COLOUR);
    }
  }
  raster.resetClip();
}

export type ChatAreaPlace = Pick<ChatAreaState, "layout" | "phone">;

export const chatAreaOrigin = ({ layout, phone }: ChatAreaPlace): Point =>
  phone?.origin ??
  (layout.resized ? { x: 0, y: layout.canvasHeight - RESIZED_HEIGHT } : FIXED_ORIGIN);

/** Whether a click was for the question that stands in the box: any other takes it back. */
export function isOnQuestion(
  place: ChatAreaPlace,
  { stack }: UiState,
  { clickX, clickY }: Readonly<Pick<MouseSample, "clickX" | "clickY">>,
): boolean {
  if (!isAnswerTyped(stack)) return false;
  const box = { ...chatAreaOrigin(place), width: BOX_WIDTH, height: BOX_HEIGHT };
  return rectContains(box, clickX, clickY);
}

export function channelStripOrigin(place: ChatAreaPlace): Point {
  const { x, y } = chatAreaOrigin(place);
  return place.phone?.stonesOrigin ?? { x, y: y + BOX_HEIGHT };
}

function drawBacking(
  raster: Raster2D,
  { sprite }: ChatAreaAssets,
  { phone }: ChatAreaState,
  { x, y }: Point,
  isTransparent: boolean,
): void {
  const backing = sprite(isTransparent ? TRANSPARENT_BACKING_SPRITE : BACKING_SPRITE);
  if (!backing) return;
  if (!isTransparent) {
    drawSprite(raster, backing, x, y);
    return;
  }
  if (phone) raster.setClip(x, y, x + 519, phone.backingClipBottom);
  drawSpriteBlended(raster, backing, x + 7, y + 7);
  raster.resetClip();
}

// ── What takes the place of the lines ──

/** Nothing has taken the place of the lines. */
export const isChatFree = (ui: UiState, chatView: ChatViewState): boolean =>
  !chatView.quickChat.open && !isPlayerAddressed(ui, chatView);

/** The ready-made lines are open, and nothing lies over them. */
export const isQuickChatShown = (ui: UiState, chatView: ChatViewState): boolean =>
  chatView.quickChat.open && !isPlayerAddressed(ui, chatView);

/** A dialogue, a question or a message wants an answer. */
const isPlayerAddressed = (ui: UiState, { dialoguePrompt }: ChatViewState) =>
  isAsked(ui) ||
  dialoguePrompt !== null ||
  ui.stack.backDialogId !== NONE ||
  ui.stack.dialogId !== NONE;

/** Answers whether there was anything. */
function drawTakeover(
  raster: Raster2D,
  assets: ChatAreaAssets,
  stages: ChatAreaStages,
  state: ChatAreaState,
  { x, y }: Point,
): boolean {
  const { chatView, ui } = state;
  if (isChatFree(ui, chatView)) return false;
  const { stack } = ui;
  if (isItemSearchShown(ui)) {
    stages.drawItemSearch?.(x, y);
    return true;
  }
  const lines = promptLines(state);
  const interfaceId = stack.backDialogId === NONE ? stack.dialogId : stack.backDialogId;
  const backing = assets.sprite(DIALOGUE_BACKING_SPRITE);
  if (backing) drawSprite(raster, backing, x, y);
  if (lines) {
    const [caption, answer] = lines;
    const { bold } = assets.fonts;
    const shownAnswer = withoutMarkup(bold.endThatFits(answer, PROMPT_WIDTH));
    bold.drawEffectCentered(raster, caption, x + PROMPT_MIDDLE, y + 60, 0);
    bold.drawEffectCentered(raster, shownAnswer, x + PROMPT_MIDDLE, y + 80, PROMPT_COLOUR);
  } else if (interfaceId !== NONE) {
    stages.drawInterface?.(interfaceId, x + 20, y + 20);
  } else {
    stages.drawQuickChat?.(x, y);
  }
  return true;
}

/** The question to the player with what he has typed, or what he is told; null for neither. */
function promptLines({
  chatView,
  ui,
}: ChatAreaState): readonly [caption: string, answer: string] | null {
  const { dialoguePrompt } = chatView;
  const { prompt, stack } = ui;
  if (prompt.showInput) return [prompt.promptMessage, `${prompt.promptInput}*`];
  const typed = prompt.amountOrNameInput;
  // Who looks over the player's shoulder must not learn his PIN.
  const isPin = pinPromptLength(prompt.inputTitle) !== null;
  const answer = `${isPin ? "*".repeat(typed.length) : typed}*`;
  switch (stack.inputDialogState) {
    case InputDialog.AMOUNT:
      return [prompt.inputTitle || "Enter amount:", answer];
    case InputDialog.NAME:
      return [prompt.inputTitle || "Enter name:", answer];
    case InputDialog.COMMAND:
      return [PLAYER_COMMANDS[prompt.playerCommand - 1]?.prompt ?? "", answer];
    default:
      return dialoguePrompt === null ? null : [dialoguePrompt, "Click to continue"];
  }
}

// ── The lines ──

function drawScrollback(
  pen: ChatPen,
  { scrollbar }: ChatAreaAssets,
  stages: ChatAreaStages,
  state: ChatAreaState,
  { x, y }: Point,
  isTransparent: boolean,
): void {
  const { raster } = pen;
  const { scroll } = state;
  const { chat } = state.ui;
  raster.setClip(x + CLIP.left, y + CLIP.top, x + CLIP.right, y + CLIP.bottom);
  let baseline = CHAT_ROW_BASE + scroll.chatScroll;
  let count = 0;
  for (let i = 0; i < CHAT_HISTORY; i++) {
    if (chat.messages[i] === null) continue;
    const name = shownSender(chat.names[i]);
    if (!chatLineVisible(chat.types[i], name, state)) continue;
    if (baseline > CLIP.top && baseline < CLIP.bottom + LONGEST_ASCENT) {
      drawChatLine(pen, chat, i, name, y + baseline);
    }
    baseline -= CHAT_ROW_HEIGHT;
    count++;
  }
  stages.drawEmojiPanel?.();
  stages.checkEmoji?.(state.chatView.inputString);
  raster.resetClip();

  const height = Math.max(CHAT_ROW_HEIGHT * count + CONTENT_PADDING, MIN_CONTENT_HEIGHT);
  scroll.chatContentHeight = height;
  if (!scrollbar) return;
  drawScrollbar(
    raster,
    scrollbar,
    SCROLLBAR_HEIGHT,
    height - scroll.chatScroll - SCROLLBAR_HEIGHT + 1,
    y + CLIP.top,
    x + SCROLLBAR_X,
    height,
    isTransparent ? SCROLL_PART_TRANSPARENT : SCROLL_PART_ORDINARY,
  );
}

/** Whether the player's own name is at (x, y) from the corner of the box. */
export const isOnSpeaker = (
  { chatView, ui }: Pick<ChatAreaState, "chatView" | "ui">,
  x: number,
  y: number,
): boolean =>
  isChatFree(ui, chatView) && y > CLIP.bottom && y < BOX_HEIGHT && x < chatView.speakerWidth;

/** The line at a height from the top of the box, as its place in the scrollback; -1 for none. */
export function chatLineAt(state: ChatAreaState, y: number): number {
  // Up there is at most the rest of a line that isn't drawn any more.
  if (y <= CLIP.top + LONGEST_DESCENT || y > CLIP.bottom) return NONE;
  const { scroll } = state;
  const { chat } = state.ui;
  let row = Math.floor((CLIP.bottom + scroll.chatScroll - y) / CHAT_ROW_HEIGHT);
  for (let i = 0; i < CHAT_HISTORY; i++) {
    if (chat.messages[i] === null) continue;
    if (!chatLineVisible(chat.types[i], shownSender(chat.names[i]), state)) continue;
    if (row-- === 0) return i;
  }
  return NONE;
}

const CROWN = "<img=1>";
const SHOWN_CROWN = "<img=2>";
/** Colours that old servers put before a name. */
const GLOW = /^@glo\d\d@/;

/** The name of a line's sender as it is shown, and as menus offer it. */
export function shownSender(name: string | null): string {
  if (!name) return "";
  const shown = name.startsWith(CROWN) ? SHOWN_CROWN + name.slice(CROWN.length) : name;
  return shown.startsWith("@") ? shown.replace(GLOW, "") : shown;
}

/** What the player types is plain text, whatever it looks like. Of a long line the end stays in view. */
function drawTypedLine(
  pen: ChatPen,
  { sprite }: ChatAreaAssets,
  { chatView, speaker, ui }: ChatAreaState,
  y: number,
): void {
  const { font, ink, raster } = pen;
  const end = drawSpeaker(pen, speaker, y);
  const cursor = sprite(CURSOR_SPRITE);
  if (cursor) drawSprite(raster, cursor, end, y - 10);
  const colon = end + CURSOR_WIDTH;
  chatView.speakerWidth = colon - pen.left + TEXT_X;
  font.draw(raster, ": ", colon, y, ink.text, ink.shadow);
  const text = ui.stack.disableChatting ? CHATTING_DISABLED : `${chatView.inputString}*`;
  const x = colon + font.measure(": ");
  const room = pen.left - TEXT_X + TYPED_END - x;
  font.draw(raster, font.endThatFits(text, room), x, y, ink.publicText, ink.shadow);
}
