// The bar beside the lines of the chat box, or beside the items that a search there has found.
import { type Point, rectContains } from "../../core/geometry";
import { CAP_HEIGHT } from "../components/scrollbar";
import { type ScrollDrag, scrollAtGrip, scrollInterfaceInput } from "../components/scrollInput";
import { CHAT_SCROLL, reportUiScroll, type ScrollSource } from "../components/uiScroll";

/** How far the contents of the chat box are scrolled. */
export interface ChatPaneScroll {
  /** Of the lines, in pixels, and how far up from the newest one. */
  chatContentHeight: number;
  chatScroll: number;
  /** Of the item search, in its place. */
  totalItemResults: number;
  itemResultScrollPos: number;
}

export const newChatPaneScroll = (): ChatPaneScroll => ({
  chatContentHeight: 0,
  chatScroll: 0,
  totalItemResults: 0,
  itemResultScrollPos: 0,
});

/** The pointer, and the chat box's place. */
export interface ChatBarInput {
  readonly mouse: Point;
  readonly canvasHeight: number;
  /** Where phones have the chat box. */
  readonly chatOrigin?: Point | null;
  readonly drag: ScrollDrag;
}

/** Of the part of the chat box that scrolls. */
export const CHAT_LINES_HEIGHT = 110;
/** The bar, from where phones have the chat box. */
const BAR_X = 494;
const BAR_Y = 10;
/** Around the bar, where the pointer may drag it. */
const ZONE_X = 478;
const ZONE_WIDTH = 102;
const ZONE_ABOVE = 6;
const RESULT_HEIGHT = 14;
const RESULTS_PADDING = 7;

const bar = { scrollY: 0 };

/** The lines count from the newest, at the bottom; the bar from the top. */
export function scrollChatLines(scroll: ChatPaneScroll, input: ChatBarInput): void {
  const { chatContentHeight, chatScroll } = scroll;
  const hidden = chatContentHeight - CHAT_LINES_HEIGHT;
  bar.scrollY = hidden - chatScroll;
  const source = moveBar(input, chatContentHeight);
  scroll.chatScroll = clampScroll(hidden - bar.scrollY, hidden);
  if (source) reportUiScroll(CHAT_SCROLL, chatScroll, scroll.chatScroll, hidden, source);
}

/** Whether a finger lies on the bar of a phone's chat box. */
export const isOnChatBar = (origin: Point, x: number, y: number): boolean =>
  rectContains(
    {
      x: origin.x + BAR_X,
      y: origin.y + BAR_Y,
      width: CAP_HEIGHT,
      height: CHAT_LINES_HEIGHT,
    },
    x,
    y,
  );

/** Takes the bar's grip to a finger. */
export function gripChatLines(scroll: ChatPaneScroll, origin: Point, y: number): void {
  const { chatContentHeight } = scroll;
  const top = scrollAtGrip(y - origin.y - BAR_Y, CHAT_LINES_HEIGHT, chatContentHeight);
  const hidden = chatContentHeight - CHAT_LINES_HEIGHT;
  if (top !== null) scroll.chatScroll = clampScroll(hidden - top, hidden);
}

export function scrollItemResults(scroll: ChatPaneScroll, input: ChatBarInput): void {
  const contentHeight = scroll.totalItemResults * RESULT_HEIGHT + RESULTS_PADDING;
  bar.scrollY = scroll.itemResultScrollPos;
  moveBar(input, contentHeight);
  scroll.itemResultScrollPos = clampScroll(bar.scrollY, contentHeight - CHAT_LINES_HEIGHT);
}

const clampScroll = (position: number, hidden: number): number =>
  Math.max(0, Math.min(position, hidden));

function moveBar(input: ChatBarInput, contentHeight: number): ScrollSource | null {
  const { canvasHeight, chatOrigin, drag, mouse } = input;
  const { x: mouseX, y: mouseY } = mouse;
  const left = chatOrigin?.x ?? 0;
  const top = chatOrigin ? chatOrigin.y + BAR_Y : canvasHeight - 155;
  const zone = mouseX - left - ZONE_X;
  if (zone <= 0 || zone >= ZONE_WIDTH || mouseY <= top - ZONE_ABOVE) return null;
  return scrollInterfaceInput(
    drag,
    left + BAR_X,
    CHAT_LINES_HEIGHT,
    mouseX,
    mouseY - top,
    bar,
    0,
    contentHeight,
  );
}
