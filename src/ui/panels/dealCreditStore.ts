// The store for deal credits. It draws the goods on cards, and moves the server's own components, which
// take the clicks, onto them: what is bought is what the card shows.
import type { Point } from "../../core/geometry";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import type { Sprite } from "../../rendering/sprites/sprite";
import type { Font } from "../../rendering/text/font";
import { groupThousands } from "../components/numberFormat";
import type { Widget } from "../components/widget";
import {
  lerp,
  PanelCanvas,
  PanelColour,
  type PanelStages,
  TITLE_BASELINE,
  TITLE_X,
} from "./canvasPanel";
import {
  cardHeight,
  cardX,
  cardY,
  columns,
  DEAL_CREDIT_CARD_W,
  DEAL_CREDIT_ITEM_CONTAINER_ID,
  DEAL_CREDIT_MAX_ITEMS,
  DealCredits,
  rowPitch,
  tall,
} from "./dealCredits";
import { ButtonArt, bigNumber, ItemPicture } from "./panelSprites";
import { centredText, cutToFit, type PanelText, textAt } from "./panelText";

/** The component that shows the store, and where it lies in its interface. */
export const DEAL_CREDIT_CANVAS_ID = 167001;
const [DEAL_CREDIT_X, DEAL_CREDIT_Y] = [6, 5];
const DEAL_CREDIT_INTERFACE_ID = 167000;
/** The buttons of the slots, one after the other. */
const DEAL_CREDIT_BUY_BUTTON_START = 167010;
/** The credits themselves are an item. */
const DEAL_CREDIT_ITEM = 115489;

const { EdgeDark, EdgeLighter, Green, Grey, Orange, White, Yellow } = PanelColour;
const RED = 0xff3030;
const EDGE_HOVER = 0xa89c84;
const GOLD_DIM = 0x8c6a1c;
const GOLD = 0xc8992c;
const GOLD_BRIGHT = 0xffd24a;
const DARK_GREEN = 0x00c000;

const BUTTON_SPRITE = 1307;
const BUTTON_HOVER_SPRITE = 1308;
const SPARKLE_SPRITE = 1690;

const [HEAD_X, HEAD_Y, HEAD_W, HEAD_H] = [10, 25, 480, 40];
const [PURSE_X, PURSE_Y, PURSE] = [14, 27, 36];
const EMPTY_PURSE_OPACITY = 90;
const BALANCE_X = 57;
const BALANCE_Y = 41;
const BALANCE_SCALE = 2;
const INFO_DIVIDER_X = 206;
const NOTE_X = 216;
const NOTE_WIDTH = 266;
const FOOTER_BASELINE = 316;

const CARD_MIDDLE = DEAL_CREDIT_CARD_W / 2;
const CARD_TEXT_WIDTH = 106;
const [CASE_X, CASE_W] = [11, 92];
const ICON_X = 25;
/** The slot of the server's component covers the middle of the icon, which is twice as large. */
const SLOT_INSET = 16;
const SLOT_SIZE = 32;

/** What differs between cards of one row and of two. */
const SHORT_CARD = {
  case: { y: 2, height: 66 },
  iconY: 3,
  nameBaseline: 79,
  priceBaseline: 90,
  buy: { x: 19, y: 92, width: 76, height: 18 },
};
const TALL_CARD: typeof SHORT_CARD = {
  case: { y: 4, height: 92 },
  iconY: 18,
  nameBaseline: 112,
  priceBaseline: 127,
  buy: { x: 21, y: 157, width: 72, height: 22 },
};
const TALL_AFFORD_BASELINE = 141;

const cardLayout = (count: number) => (tall(count) ? TALL_CARD : SHORT_CARD);

const TITLE = "Deal Credit Store";
const UNNAMED_ITEM = "Item";

/** All that is written, for as long as the server tells nothing new. */
interface StoreTexts {
  readonly lines: readonly PanelText[];
  /** Of the unclaimed credits: it glows. */
  readonly waiting: PanelText | null;
  readonly balance: Sprite | null;
  /** By slot: those of the buttons, and of the menu. */
  readonly buy: readonly PanelText[];
  readonly tooltips: readonly string[];
  readonly titleStart: number;
  readonly titleEnd: number;
}

export class DealCreditStore {
  private readonly canvas = new PanelCanvas();
  private readonly credits = new DealCredits();
  private readonly purse = new ItemPicture();
  private readonly goods = Array.from({ length: DEAL_CREDIT_MAX_ITEMS }, () => new ItemPicture());
  private readonly button = new ButtonArt();
  private readonly hoveredButton = new ButtonArt();
  private texts: StoreTexts | null = null;

  render(
    raster: Raster2D,
    x: number,
    y: number,
    now: number,
    mouse: Point | null,
    stages: PanelStages,
  ): void {
    const { canvas, credits, goods, purse } = this;
    const hasChanged = credits.read(stages.widget);
    if (hasChanged || !this.texts) this.texts = writeTexts(credits, stages);
    const { texts } = this;
    placeComponents(credits, texts.tooltips, stages.widget);
    purse.show(DEAL_CREDIT_ITEM, Math.max(credits.balance, 1));
    purse.load(stages, now);
    for (let slot = 0; slot < goods.length; slot++) {
      goods[slot].show(credits.items[slot], 1);
      goods[slot].load(stages, now);
    }

    canvas.begin(raster, x, y, now, mouse);
    canvas.drawWindow(stages);
    this.drawSparkles(texts, stages);
    this.drawHeader(texts);
    for (let slot = 0; slot < credits.count; slot++) {
      if (credits.items[slot] !== -1) this.drawCard(slot, texts.buy[slot], stages);
    }
    for (const line of texts.lines) canvas.write(line);
    if (texts.waiting) canvas.write(texts.waiting, lerp(DARK_GREEN, Green, canvas.pulse));
    canvas.end();
  }

  /** The two beside the title glow in turn. */
  private drawSparkles({ titleStart, titleEnd }: StoreTexts, { storeSprite }: PanelStages): void {
    const { canvas } = this;
    const sparkle = storeSprite(SPARKLE_SPRITE);
    const opacity = (strength: number) => 120 + Math.trunc(135 * strength);
    canvas.spriteWithOpacity(sparkle, titleStart - 22, 2, opacity(canvas.pulse));
    canvas.spriteWithOpacity(sparkle, titleEnd + 6, 2, opacity(1 - canvas.pulse));
  }

  private drawHeader({ balance }: StoreTexts): void {
    const { canvas, credits, purse } = this;
    canvas.inset(HEAD_X, HEAD_Y, HEAD_W, HEAD_H, 60);
    canvas.inset(PURSE_X, PURSE_Y, PURSE, PURSE, 120);
    if (credits.balance > 0) canvas.sprite(purse.icon, PURSE_X + 2, PURSE_Y + 2);
    else canvas.spriteWithOpacity(purse.icon, PURSE_X + 2, PURSE_Y + 2, EMPTY_PURSE_OPACITY);
    canvas.sprite(balance, BALANCE_X, BALANCE_Y);
    canvas.fill(INFO_DIVIDER_X, HEAD_Y + 5, 1, HEAD_H - 10, EdgeDark);
    canvas.fill(INFO_DIVIDER_X + 1, HEAD_Y + 5, 1, HEAD_H - 10, EdgeLighter);
  }

  private drawCard(slot: number, buy: PanelText, stages: PanelStages): void {
    const { canvas, credits, goods } = this;
    const { count } = credits;
    const x = cardX(slot, count);
    const y = cardY(slot, count);
    const width = DEAL_CREDIT_CARD_W;
    const height = cardHeight(count);
    const layout = cardLayout(count);
    const isHovered = canvas.hovering(x, y, width, height);
    canvas.fill(x + 1, y + 1, width - 2, height - 2, PanelColour.Black, isHovered ? 22 : 40);
    if (isHovered) canvas.fill(x + 1, y + 1, width - 2, height - 2, White, 8);
    canvas.sunkenEdge(x, y, width, height, isHovered ? EDGE_HOVER : EdgeLighter);

    const caseY = y + layout.case.y;
    const caseHeight = layout.case.height;
    canvas.inset(x + CASE_X, caseY, CASE_W, caseHeight, 130);
    const slotX = x + ICON_X + SLOT_INSET;
    const slotY = y + layout.iconY + SLOT_INSET;
    const isOnSlot = canvas.hovering(slotX, slotY, SLOT_SIZE, SLOT_SIZE);
    const idle = isHovered ? GOLD : GOLD_DIM;
    const gold = isOnSlot ? lerp(GOLD, GOLD_BRIGHT, canvas.pulse) : idle;
    canvas.corners(x + CASE_X + 2, caseY + 2, CASE_W - 4, caseHeight - 4, gold);
    canvas.sprite(goods[slot].bigIcon, x + ICON_X, y + layout.iconY);
    this.drawBuyButton(x + layout.buy.x, y + layout.buy.y, slot, buy, stages);
  }

  private drawBuyButton(
    x: number,
    y: number,
    slot: number,
    label: PanelText,
    { storeSprite }: PanelStages,
  ): void {
    const { canvas, credits } = this;
    const { width, height } = cardLayout(credits.count).buy;
    const isHovered = credits.buyable(slot) && canvas.hovering(x, y, width, height);
    const art = isHovered
      ? this.hoveredButton.at(storeSprite(BUTTON_HOVER_SPRITE), width, height)
      : this.button.at(storeSprite(BUTTON_SPRITE), width, height);
    canvas.drawButton(art, x, y, width, height);
    canvas.write(label, isHovered ? White : label.colour);
  }
}

// ── The server's components. ──

function placeComponents(
  credits: DealCredits,
  tooltips: readonly string[],
  widget: PanelStages["widget"],
): void {
  const { count } = credits;
  const layout = cardLayout(count);
  const { childX, childY, children } = widget(DEAL_CREDIT_INTERFACE_ID) ?? {};
  if (children && childX && childY) {
    const placed = Math.min(children.length, childX.length, childY.length);
    for (let i = 0; i < placed; i++) {
      const id = children[i];
      const slot = id - DEAL_CREDIT_BUY_BUTTON_START;
      const component = widget(id);
      if (!component) continue;
      if (id === DEAL_CREDIT_ITEM_CONTAINER_ID) {
        childX[i] = DEAL_CREDIT_X + cardX(0, count) + ICON_X + SLOT_INSET;
        childY[i] = DEAL_CREDIT_Y + cardY(0, count) + layout.iconY + SLOT_INSET;
        component.width = count === 0 ? 4 : columns(count);
        component.invSpritePadY = rowPitch(count) - SLOT_SIZE;
      } else if (slot >= 0 && slot < DEAL_CREDIT_MAX_ITEMS) {
        childX[i] = DEAL_CREDIT_X + cardX(slot, count) + layout.buy.x;
        childY[i] = DEAL_CREDIT_Y + cardY(slot, count) + layout.buy.y;
        component.width = layout.buy.width;
        component.height = layout.buy.height;
      }
    }
  }
  for (let slot = 0; slot < DEAL_CREDIT_MAX_ITEMS; slot++) {
    const button: Widget | null = widget(DEAL_CREDIT_BUY_BUTTON_START + slot);
    if (!button) continue;
    button.realHide = !credits.buyable(slot);
    button.tooltip = tooltips[slot];
  }
}

// ── The texts. ──

function writeTexts(credits: DealCredits, { fonts, itemName }: PanelStages): StoreTexts {
  const { bold, small } = fonts;
  const { balance, count, unclaimed } = credits;
  const slots = Array.from(credits.items.keys());
  const names = slots.map((slot) => itemName(credits.items[slot]) ?? UNNAMED_ITEM);
  const goods = slots.filter((slot) => credits.items[slot] !== -1);
  const isTooWide = goods.some((slot) => bold.measure(names[slot]) > CARD_TEXT_WIDTH);
  const title = centredText(bold, TITLE, TITLE_X, TITLE_BASELINE, Orange);
  const half = TITLE_X - title.x;
  const note = (text: string, baseline: number, colour: number) =>
    textAt(small, cutToFit(small, text, NOTE_WIDTH), NOTE_X, baseline, colour);
  const verb = unclaimed === 1 ? " is" : "s are";
  const waiting = `+${groupThousands(unclaimed)} unclaimed credit${verb} waiting for you!`;
  const earning = "Earned at 1 credit per $1 donated.";
  const taking = "Free an inventory slot and talk to the Deal Credit.";
  const paying = "Prices are paid from the credits you carry.";
  const footer = "Left-click an item to check its price. Right-click for more options.";
  const nothing = "The store has nothing for sale right now.";
  return {
    lines: [
      title,
      textAt(small, "Your Deal Credits", BALANCE_X, 37, Orange),
      ...(unclaimed > 0
        ? [note(earning, 37, Orange), note(taking, 63, Grey)]
        : [note(earning, 43, Orange), note(paying, 56, Grey)]),
      ...goods.flatMap((slot) =>
        cardTexts(credits, slot, names[slot], isTooWide ? small : bold, fonts),
      ),
      count > 0
        ? centredText(small, footer, TITLE_X, FOOTER_BASELINE, Grey)
        : centredText(bold, nothing, TITLE_X, 185, Orange),
    ],
    waiting: unclaimed > 0 ? note(waiting, 50, Green) : null,
    balance: bigNumber(bold, groupThousands(balance), BALANCE_SCALE),
    buy: slots.map((slot) => buyText(credits, slot, bold)),
    tooltips: slots.map((slot) => (credits.buyable(slot) ? `Buy <col=ff9040>${names[slot]}` : "")),
    titleStart: TITLE_X - half,
    titleEnd: TITLE_X + half,
  };
}

function cardTexts(
  { balance, count, prices }: DealCredits,
  slot: number,
  name: string,
  nameFont: Font,
  { bold, small }: PanelStages["fonts"],
): PanelText[] {
  const layout = cardLayout(count);
  const middle = cardX(slot, count) + CARD_MIDDLE;
  const top = cardY(slot, count);
  const line = (font: Font, text: string, baseline: number, colour: number) =>
    centredText(font, cutToFit(font, text, CARD_TEXT_WIDTH), middle, top + baseline, colour);

  const price = prices[slot];
  const isPriced = price >= 0;
  const isAffordable = balance >= price;
  const unit = price === 1 ? "credit" : "credits";
  const priceText = isPriced ? `${groupThousands(price)} ${unit}` : "Not for sale";
  const isBold = tall(count) && bold.measure(priceText) <= CARD_TEXT_WIDTH;
  const priceColour = isAffordable ? Yellow : RED;
  const texts = [
    line(nameFont, name, layout.nameBaseline, Orange),
    line(isBold ? bold : small, priceText, layout.priceBaseline, isPriced ? priceColour : Grey),
  ];
  if (tall(count) && isPriced) {
    const affordable = price === 0 ? null : Math.trunc(balance / price);
    const offer = affordable === null ? "Free" : `You can afford ${groupThousands(affordable)}`;
    const need = `You need ${groupThousands(price - balance)} more`;
    texts.push(
      line(small, isAffordable ? offer : need, TALL_AFFORD_BASELINE, isAffordable ? Green : Grey),
    );
  }
  return texts;
}

function buyText(credits: DealCredits, slot: number, bold: Font): PanelText {
  const { count } = credits;
  const { buy } = cardLayout(count);
  const middle = cardX(slot, count) + buy.x + buy.width / 2;
  const baseline = cardY(slot, count) + buy.y + buy.height / 2 + 4;
  return centredText(bold, "Buy", middle, baseline, credits.buyable(slot) ? Orange : Grey);
}
