// The search for items in place of the chat's lines.
import type { Point } from "../../core/geometry";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSprite, type Sprite } from "../../rendering/sprites/sprite";
import type { Fonts } from "../../rendering/text/fonts";
import type { ChatPaneScroll } from "../chat/chatScrollbar";
import { CHAT_PANEL_CLOSE } from "../chat/quickChat";
import { SocialAction } from "../chat/socialPackets";
import {
  drawScrollbar,
  SCROLL_PART_ORDINARY,
  type ScrollbarSprites,
} from "../components/scrollbar";
import type { Menu } from "../menu/menu";
import type { UiState } from "../state/uiState";
import { type ItemSearchPorts, type ItemSearchResults, itemSearch } from "./itemSearch";

/**
 * The menus need only this much, while drawing takes the wider context below. Both find rows
 * through resultUnderPointer, so the highlighted row and the clicked one agree.
 */
export interface ItemSearchPlace {
  /** The top-left corner of what it fills: on phones the chat box, else the canvas from its left edge. */
  readonly origin: Point;
  /**
   * In the same coordinates as the origin, which is subtracted from it to get a place within the
   * panel.
   */
  readonly pointer: Point;
  /**
   * Drawing stores the number of results here and reads itemResultScrollPos, in pixels, which
   * moves every row up by that much.
   */
  readonly scroll: ChatPaneScroll;
  /**
   * Both drawing and the menu write currentCindermartItem. It keeps its last id while no row is
   * under the pointer.
   */
  readonly ui: UiState & { readonly itemSearch: ItemSearchResults; currentCindermartItem: number };
}

export interface ItemSearchContext extends ItemSearchPlace, ItemSearchPorts {
  readonly raster: Raster2D;
  readonly fonts: Fonts;
  readonly scrollbar: ScrollbarSprites | null;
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

/**
 * Offsets from the origin. All four edges clip the drawing, and top and bottom also bound where
 * the pointer can hit a row.
 */
const LIST = { left: 7, top: 8, right: 511, bottom: 120 } as const;
const DIVIDER_X = 74;
const NAME_X = 78;
const FIRST_BASELINE = 21;
const ROW_HEIGHT = 14;
/** Fewer results than the list has room for stand a little lower. */
const ROOM = 8;
/**
 * Seven results at most get this. With eight, the last baseline is 21 + 7 * 14 = 119, just inside
 * the list's bottom of 120; dropped by 6 it would be 125 and cut off.
 */
const SHORT_LIST_DROP = 6;
const ROW_RIGHT = 495;
const SCROLLBAR_X = 496;
const SCROLLBAR_HEIGHT = 114;
const TYPED_LINE_Y = 121;
const CLOSE_END = 26;
const MIDDLE = 259;

const TITLE = "Cindermart Item Search";
const HINTS = [
  "To search for an item, start by typing part of it's name.",
  "Then, simply select the item you want from the results on the display.",
] as const;
const NOTHING_FOUND = "No matching items found";

/**
 * The search has to run before anything is drawn, because the rows, the scrollbar and the help
 * text all read the arrays that it refills in place.
 */
export function displayItemSearch(context: ItemSearchContext): void {
  const { fonts, raster, scroll, ui } = context;
  const results = ui.itemSearch;
  const { x: left, y: top } = context.origin;
  const input = ui.prompt.amountOrNameInput;
  // The player has asked for a search.
  if (ui.buttonClicked) {
    // Calling this for each drawing costs little: it returns at once while the input equals the
    // last query.
    itemSearch(results, context, input);
    scroll.totalItemResults = results.ids.length;
    draw(raster, context.storeSprite(SEARCH_BACKING_SPRITE), left, top);
    // Rows scrolled partly out of the list are cut at its edges. The clip must be lifted again
    // before the typed line, which starts at 121, below the list's bottom.
    raster.setClip(left + LIST.left, top + LIST.top, left + LIST.right, top + LIST.bottom);
    draw(raster, context.archiveSprite(SEARCH_GLASS_SPRITE), left + 18, top + 18);
    drawResults(context);
    raster.fillRect(left + DIVIDER_X, top + LIST.top, 2, 113, DIVIDER_COLOUR);
    raster.resetClip();
    drawListScrollbar(context, results.ids.length);
    drawHelp(context, results.ids.length);

    const y = top + TYPED_LINE_Y;
    raster.fillRect(left + LIST.left, y, 506, 15, DIVIDER_COLOUR, TYPED_LINE_OPACITY);
    fonts.bold.draw(raster, `${input}*`, left + 28, y + 12, TYPED_COLOUR);
    raster.horizontalLine(left + LIST.left, y, 506, DIVIDER_COLOUR);
  }
  // Outside the condition, so the cross shows without a search too, and over the typed line when
  // there is one.
  draw(raster, context.archiveSprite(SEARCH_CLOSE_SPRITE), left + 11, top + 122);
}

function drawResults(context: ItemSearchContext): void {
  const { fonts, raster, ui } = context;
  const { x: left, y: top } = context.origin;
  const { ids, names } = ui.itemSearch;
  const hovered = resultUnderPointer(context);
  for (const row of ids.keys()) {
    const y = resultBaseline(context, row);
    // Skips rows that are wholly out of view. One row height is added at the bottom because y is a
    // baseline: a row whose baseline is below the list can still reach into it, and the clip trims
    // the rest.
    if (y < top || y >= top + LIST.bottom + ROW_HEIGHT) continue;
    fonts.bold.draw(raster, shownName(names[row]), left + NAME_X, y, TEXT_COLOUR);
    if (row !== hovered) continue;
    raster.fillRect(left + DIVIDER_X + 1, y - 12, 424, 15, DIVIDER_COLOUR, HOVERED_OPACITY);
    draw(raster, context.itemIcon(ids[row]), left + 22, top + 20);
    ui.currentCindermartItem = ids[row];
  }
}

/**
 * With 20 results scrolled by 28, row 3 stands at 21 + 42 - 28 = 35 below the origin. With 5
 * results and no scrolling, row 0 stands at 21 + 6 = 27.
 */
function resultBaseline({ origin, scroll, ui }: ItemSearchPlace, row: number): number {
  const drop = ui.itemSearch.ids.length < ROOM ? SHORT_LIST_DROP : 0;
  return origin.y + FIRST_BASELINE + row * ROW_HEIGHT - scroll.itemResultScrollPos + drop;
}

/** -1 for none. */
function resultUnderPointer(place: ItemSearchPlace): number {
  const { origin, pointer, ui } = place;
  const x = pointer.x - origin.x;
  const y = pointer.y - origin.y;
  const isOverList = x > DIVIDER_X && x < ROW_RIGHT && y > LIST.top && y < LIST.bottom;
  // Rounding up gives each row the 14 pixels that end one below its baseline. Unscrolled and
  // without the drop, offsets 9 to 22 are row 0 and 23 is already row 1. A change to the baseline
  // or row height carries over, since both come from the same place as in drawing.
  const row = Math.ceil((pointer.y - resultBaseline(place, 0) - 1) / ROW_HEIGHT);
  return isOverList && row >= 0 && row < ui.itemSearch.ids.length ? row : -1;
}

/** A click on a result asks the trading post for it. */
export function buildItemSearchMenu(menu: Menu, place: ItemSearchPlace): void {
  const { ui } = place;
  const row = resultUnderPointer(place);
  if (row === -1) return;
  // A finger is there before a frame has shown it.
  ui.currentCindermartItem = ui.itemSearch.ids[row];
  // The entry carries only the name and the action, so the item's id has to be in
  // currentCindermartItem by now.
  menu.add(shownName(ui.itemSearch.names[row]), SocialAction.TRADING_POST_ITEM);
}

/** The cross before what is typed. */
export function buildSearchCloseMenu(menu: Menu, { origin, pointer }: ItemSearchPlace): void {
  const isOnTypedLine = pointer.y >= origin.y + TYPED_LINE_Y;
  if (isOnTypedLine && pointer.x < origin.x + CLOSE_END) menu.add("Close", CHAT_PANEL_CLOSE);
}

/** Without the pictures in it, and with a capital. */
function shownName(name: string): string {
  // Removes the tags numbered 0 to 20 and leaves others as text. The search stores names in lower
  // case, so "<img=5>rune sword" becomes "Rune sword".
  const text = name.replace(/<img=(1?\d|20)>/g, "");
  return (text.charAt(0).toUpperCase() + text.slice(1)).trim();
}

function drawListScrollbar(
  { origin, raster, scroll, scrollbar }: ItemSearchContext,
  count: number,
): void {
  // Eight rows take 8 * 14 = 112 pixels, exactly the list's height, so scrolling starts with the
  // ninth.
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

/**
 * The input decides before the count does: an empty one also has no results, but gets the
 * instructions. Spaces alone count as input without words, so they lead to the message that
 * nothing was found.
 */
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

/**
 * A picture that isn't there is left out, and the rest of the panel is still drawn.
 */
function draw(raster: Raster2D, sprite: Sprite | null, x: number, y: number): void {
  if (sprite) drawSprite(raster, sprite, x, y);
}
