// The search for items in place of the chat's lines. The page has nothing that opens it.
import type { Point } from "../../core/geometry";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSprite, type Sprite } from "../../rendering/sprites/sprite";
import type { Fonts } from "../../rendering/text/fonts";
import type { ChatPaneScroll } from "../chat/chatScrollbar";
import {
  drawScrollbar,
  SCROLL_PART_ORDINARY,
  type ScrollbarSprites,
} from "../components/scrollbar";
import type { UiState } from "../state/uiState";
import { type ItemSearchPorts, type ItemSearchResults, itemSearch } from "./itemSearch";

export interface ItemSearchContext extends ItemSearchPorts {
  readonly raster: Raster2D;
  readonly fonts: Fonts;
  readonly scrollbar: ScrollbarSprites | null;
  /** The top-left corner of what it fills: on phones the chat box, else the canvas from its left edge. */
  readonly origin: Point;
  readonly pointer: Point;
  readonly scroll: ChatPaneScroll;
  readonly ui: UiState & { currentCindermartItem: number };
  storeSprite(id: number): Sprite | null;
  archiveSprite(id: number): Sprite | null;
  itemIcon(id: number): Sprite | null;
}

const SEARCH_BACKING_SPRITE = 64;
const SEARCH_GLASS_SPRITE = 678;
const SEARCH_CLOSE_SPRITE = 679;

const TEXT_COLOUR = 0xa05a00;
const TYPED_COLOUR = 0xffffff;
const DIVIDER_COLOUR = 0x807660;
const HOVERED_OPACITY = 60;
const TYPED_LINE_OPACITY = 120;

const LIST = { left: 7, top: 8, right: 511, bottom: 120 } as const;
const DIVIDER_X = 74;
const NAME_X = 78;
const FIRST_BASELINE = 21;
const ROW_HEIGHT = 14;
/** Fewer results than the list has room for stand a little lower. */
const ROOM = 8;
const SHORT_LIST_DROP = 6;
const ROW_RIGHT = 495;
const SCROLLBAR_X = 496;
const SCROLLBAR_HEIGHT = 114;
const TYPED_LINE_Y = 121;
const MIDDLE = 259;

const TITLE = "Cindermart Item Search";
const HINTS = [
  "To search for an item, start by typing part of it's name.",
  "Then, simply select the item you want from the results on the display.",
] as const;
const NOTHING_FOUND = "No matching items found";

export function displayItemSearch(context: ItemSearchContext, results: ItemSearchResults): void {
  const { fonts, raster, scroll, ui } = context;
  const { x: left, y: top } = context.origin;
  const input = ui.prompt.amountOrNameInput;
  // The player has asked for a search.
  if (ui.buttonClicked) {
    itemSearch(results, context, input);
    scroll.totalItemResults = results.ids.length;
    draw(raster, context.storeSprite(SEARCH_BACKING_SPRITE), left, top);
    raster.setClip(left + LIST.left, top + LIST.top, left + LIST.right, top + LIST.bottom);
    draw(raster, context.archiveSprite(SEARCH_GLASS_SPRITE), left + 18, top + 18);
    drawResults(context, results);
    raster.fillRect(left + DIVIDER_X, top + LIST.top, 2, 113, DIVIDER_COLOUR);
    raster.resetClip();
    drawListScrollbar(context, results.ids.length);
    drawHelp(context, results.ids.length);

    const y = top + TYPED_LINE_Y;
    raster.fillRect(left + LIST.left, y, 506, 15, DIVIDER_COLOUR, TYPED_LINE_OPACITY);
    fonts.bold.draw(raster, `${input}*`, left + 28, y + 12, TYPED_COLOUR);
    raster.horizontalLine(left + LIST.left, y, 506, DIVIDER_COLOUR);
  }
  draw(raster, context.archiveSprite(SEARCH_CLOSE_SPRITE), left + 11, top + 122);
}

function drawResults(context: ItemSearchContext, { ids, names }: ItemSearchResults): void {
  const { fonts, pointer, raster, scroll, ui } = context;
  const { x: left, y: top } = context.origin;
  const pointerX = pointer.x - left;
  const drop = ids.length < ROOM ? SHORT_LIST_DROP : 0;
  const isOverList = pointer.y > top + LIST.top && pointer.y < top + LIST.bottom;
  ids.forEach((id, row) => {
    const line = FIRST_BASELINE + row * ROW_HEIGHT - scroll.itemResultScrollPos;
    if (line <= 0 || line >= LIST.bottom + ROW_HEIGHT) return;
    const y = top + line + drop;
    fonts.bold.draw(raster, shownName(names[row]), left + NAME_X, y, TEXT_COLOUR);
    if (!isOverList || pointerX <= DIVIDER_X || pointerX >= ROW_RIGHT) return;
    if (pointer.y <= y - 13 || pointer.y >= y + 2) return;
    raster.fillRect(left + DIVIDER_X + 1, y - 12, 424, 15, DIVIDER_COLOUR, HOVERED_OPACITY);
    draw(raster, context.itemIcon(id), left + 22, top + 20);
    ui.currentCindermartItem = id;
  });
}

/** Without the pictures in it, and with a capital. */
function shownName(name: string): string {
  const text = name.replace(/<img=(1?\d|20)>/g, "");
  return (text.charAt(0).toUpperCase() + text.slice(1)).trim();
}

function drawListScrollbar(
  { origin, raster, scroll, scrollbar }: ItemSearchContext,
  count: number,
): void {
  if (!scrollbar || count <= ROOM) return;
  drawScrollbar(
    raster,
    scrollbar,
    SCROLLBAR_HEIGHT,
    scroll.itemResultScrollPos,
    origin.y + LIST.top,
    origin.x + SCROLLBAR_X,
    count * ROW_HEIGHT,
    SCROLL_PART_ORDINARY,
  );
}

function drawHelp({ fonts, origin, raster, ui }: ItemSearchContext, count: number): void {
  const middle = origin.x + MIDDLE;
  const top = origin.y;
  if (ui.prompt.amountOrNameInput === "") {
    fonts.bold.drawEffectCentered(raster, TITLE, middle, top + 30, TEXT_COLOUR);
    fonts.small.drawEffectCentered(raster, HINTS[0], middle, top + 80, TEXT_COLOUR);
    fonts.small.drawEffectCentered(raster, HINTS[1], middle, top + 95, TEXT_COLOUR);
  } else if (count === 0) {
    fonts.small.drawEffectCentered(raster, NOTHING_FOUND, middle, top + 80, TEXT_COLOUR);
  }
}

function draw(raster: Raster2D, sprite: Sprite | null, x: number, y: number): void {
  if (sprite) drawSprite(raster, sprite, x, y);
}
