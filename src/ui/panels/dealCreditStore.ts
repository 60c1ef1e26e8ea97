// The panel of the store for deal credits: what the player has, and a card for each of the goods.
import type { Point } from "../../core/geometry";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import type { Sprite } from "../../rendering/sprites/sprite";
import type { Font } from "../../rendering/text/font";
import { groupThousands } from "../components/numberFormat";
import { cutToFit, lerp, PANEL_HEIGHT, PANEL_WIDTH, PanelCanvas, PanelColour } from "./canvasPanel";
import {
  cardHeight,
  cardLayout,
  cardX,
  cardY,
  DEAL_CREDIT_CARD_W,
  ICON_X,
  SLOT_INSET,
  SLOT_SIZE,
  tall,
} from "./dealCreditCards";
import { placeComponents } from "./dealCreditComponents";
import { DEAL_CREDIT_MAX_ITEMS, DealCredits } from "./dealCredits";
import { bigNumber, ItemPicture, resizeButton } from "./panelSprites";
import type { PanelStages } from "./panelStages";

/** The component that shows the store. */
export const DEAL_CREDIT_CANVAS_ID = 167001;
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
/**
 * The glow in drawGlow adds up to SPARKLE_GLOW to this, and 120 + 135 = 255 is full opacity, so
 * raising one of the two means lowering the other.
 */
const SPARKLE_OPACITY = 120;
const SPARKLE_GLOW = 135;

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
const FOOTER = "Left-click an item to check its price. Right-click for more options.";
const NO_GOODS_BASELINE = 185;
const NO_GOODS = "The store has nothing for sale right now.";

/**
 * Stands both for no card under the pointer and, compared with credits.items, for an empty slot,
 * so it has to stay equal to NO_ITEM in DealCredits.
 */
const NONE = -1;

/**
 * Leaves 4 pixels free at either side of a card that is 114 wide.
 */
const CARD_TEXT_WIDTH = 106;
/**
 * The case is centred: 11 + 92 + 11 makes the 114 pixels of the card.
 */
const [CASE_X, CASE_W] = [11, 92];
const TALL_AFFORD_BASELINE = 141;

const TITLE = "Deal Credit Store";
const UNNAMED_ITEM = "Item";

export class DealCreditStore {
  private readonly canvas = new PanelCanvas();
  private readonly credits = new DealCredits();
  private readonly purse = new ItemPicture();
  /**
   * Indexed by slot, just as credits.items, credits.prices and the tooltips are.
   */
  private readonly goods = Array.from({ length: DEAL_CREDIT_MAX_ITEMS }, () => new ItemPicture());
  /**
   * Filled by paint and handed to placeComponents in each frame, so between two paints the buttons
   * keep the texts of the last one.
   */
  private readonly tooltips = this.goods.map(() => "");
  /** Of the unclaimed credits; it glows. Null when there are none. */
  private waiting: string | null = null;
  /**
   * Measured by paint, since drawGlow needs it in each frame to set the sparkles beside the title.
   */
  private titleWidth = 0;
  private isPainted = false;
  /** What the picture was painted with: the card under the pointer, and whether that is on its button. */
  private hoveredCard = NONE;
  private isBuyHovered = false;

  /**
   * The order matters: the pointer goes to the canvas before findHover asks about it, and the
   * credits are read before the icons and the cards, which depend on the items and on their count.
   * Painting is done only after a change; placing the components and drawing the glow happen in
   * each frame.
   */
  render(
    raster: Raster2D,
    x: number,
    y: number,
    now: number,
    mouse: Point | null,
    stages: PanelStages,
  ): void {
    const { canvas, credits } = this;
    canvas.look(x, y, now, mouse);
    const hasNewState = credits.read(stages.widget);
    // Kept in a constant of its own, as are the other two answers: within the condition below, a
    // change in the state would cut the icons and the hover short for that frame.
    const hasNewIcons = this.loadIcons(stages, now);
    // Taken before findHover overwrites it, because the card that the pointer has left must be
    // painted again too.
    const { hoveredCard } = this;
    const hasNewHover = this.findHover();
    if (hasNewState || hasNewIcons || !this.isPainted) {
      // What fails half-way is tried again.
      this.isPainted = false;
      // paintCardAnew confines the canvas to a single card, so a full paint has to open the whole
      // panel again.
      canvas.confine(0, 0, PANEL_WIDTH, PANEL_HEIGHT);
      this.paint(stages);
      this.isPainted = true;
    } else if (hasNewHover) {
      // First the card that was left, then the one that was entered. If the pointer only moved
      // onto or off the button of the same card, one repaint is enough.
      this.paintCardAnew(hoveredCard, stages);
      if (hoveredCard !== this.hoveredCard) this.paintCardAnew(this.hoveredCard, stages);
    }
    // Comes after the painting, which refreshes the tooltips, and uses the count just read, so
    // that the clickable components lie where the cards are drawn.
    placeComponents(credits, this.tooltips, stages.widget);

    // The clip of the caller is kept and put back at the end; in between, neither the picture nor
    // the glow can reach beyond the panel.
    const { clipLeft, clipTop, clipRight, clipBottom } = raster;
    raster.intersectClip(x, y, x + PANEL_WIDTH, y + PANEL_HEIGHT);
    canvas.show(raster, x, y, stages);
    this.drawGlow(stages);
    raster.setClip(clipLeft, clipTop, clipRight, clipBottom);
  }

  private loadIcons(stages: PanelStages, now: number): boolean {
    const { credits, goods, purse } = this;
    // An empty purse still needs a picture, so a balance of 0 is shown as the icon for 1 credit;
    // paintHeader then draws it faintly.
    purse.show(DEAL_CREDIT_ITEM, Math.max(credits.balance, 1));
    let hasNewIcons = purse.load(stages, now);
    for (let slot = 0; slot < goods.length; slot++) {
      goods[slot].show(credits.items[slot], 1);
      // The call stands in the condition so that it is made for each slot. Written behind an "or"
      // with hasNewIcons, it would be skipped once one icon had arrived.
      if (goods[slot].load(stages, now)) hasNewIcons = true;
    }
    return hasNewIcons;
  }

  /** Answers whether it is another than before. */
  private findHover(): boolean {
    const { canvas, credits, hoveredCard, isBuyHovered } = this;
    const { count } = credits;
    const { buy } = cardLayout(count);
    this.hoveredCard = NONE;
    this.isBuyHovered = false;
    // Runs up to count, so an empty slot between two goods can be hovered as well; drawGlow checks
    // for that. Cards lie further apart than they are wide and high, so at most one matches and no
    // break is needed.
    for (let slot = 0; slot < count; slot++) {
      const x = cardX(slot, count);
      const y = cardY(slot, count);
      if (!canvas.hovering(x, y, DEAL_CREDIT_CARD_W, cardHeight(count))) continue;
      this.hoveredCard = slot;
      this.isBuyHovered = canvas.hovering(x + buy.x, y + buy.y, buy.width, buy.height);
    }
    return hoveredCard !== this.hoveredCard || isBuyHovered !== this.isBuyHovered;
  }

  // ── What is painted when something has changed. ──

  private paint(stages: PanelStages): void {
    // Goes through the whole panel even when one card is meant; the area set by confine beforehand
    // decides what is renewed. Besides the picture it refreshes titleWidth, waiting and the
    // tooltips, which later frames rely on.
    const { canvas, credits, tooltips } = this;
    const { bold, small } = stages.fonts;
    this.titleWidth = bold.measure(TITLE);
    canvas.paint(TITLE, stages);
    this.paintHeader(stages);

    // Array.from and not items.map, because map on an Int32Array would give numbers again instead
    // of strings.
    const names = Array.from(credits.items, (id) => stages.itemName(id) ?? UNNAMED_ITEM);
    // The slots that hold something, in order: items of 50, -1, 70 and otherwise -1 give slots 0
    // and 2. The gap stays, so slot 2 keeps its place.
    const goods = names.flatMap((_, slot) => (credits.items[slot] === NONE ? [] : [slot]));
    // One name that is too wide puts all names into the small font, so that the cards look alike.
    // A name that is too wide even then is cut in writeCard.
    const isTooWide = goods.some((slot) => bold.measure(names[slot]) > CARD_TEXT_WIDTH);
    const art = this.buttonArt(BUTTON_SPRITE, stages);
    const hoveredArt = this.buttonArt(BUTTON_HOVER_SPRITE, stages);
    for (const slot of goods) {
      this.paintCard(slot);
      this.writeCard(slot, names[slot], isTooWide ? small : bold, stages);
      // A button lights up only if its item can be bought, though the pointer may be on it;
      // isBuyHovered itself tells nothing of that.
      const isHovered = this.isBuyHovered && slot === this.hoveredCard && credits.buyable(slot);
      this.paintBuyButton(slot, isHovered, isHovered ? hoveredArt : art, bold);
    }
    // Goes over all slots and not just the goods, so that a slot that has become empty loses its
    // old text.
    names.forEach((name, slot) => {
      tooltips[slot] = credits.buyable(slot) ? `Buy <col=ff9040>${name}` : "";
    });
    const middle = PANEL_WIDTH / 2;
    if (credits.count > 0) canvas.writeCentred(small, FOOTER, middle, FOOTER_BASELINE, Grey);
    else canvas.writeCentred(bold, NO_GOODS, middle, NO_GOODS_BASELINE, Orange);
  }

  /**
   * Paints one card for a change of hover and does nothing for NONE, so the caller may pass the
   * card before or after without checking.
   */
  private paintCardAnew(slot: number, stages: PanelStages): void {
    if (slot === NONE) return;
    const { count } = this.credits;
    const height = cardHeight(count);
    this.canvas.confine(cardX(slot, count), cardY(slot, count), DEAL_CREDIT_CARD_W, height);
    this.paint(stages);
  }

  /**
   * Resized to the button of the current layout, 76 by 18 on short cards and 72 by 22 on tall
   * ones. Null passes through as long as there is no sprite.
   */
  private buttonArt(id: number, { storeSprite }: PanelStages): Sprite | null {
    const { width, height } = cardLayout(this.credits.count).buy;
    const art = storeSprite(id);
    return art && resizeButton(art, width, height);
  }

  /**
   * Also sets the waiting text, which isn't painted here but written by drawGlow in each frame, as
   * its colour changes.
   */
  private paintHeader({ fonts: { bold, small } }: PanelStages): void {
    const { canvas, credits, purse } = this;
    const { balance, unclaimed } = credits;
    canvas.inset(HEAD_X, HEAD_Y, HEAD_W, HEAD_H, 60);
    canvas.inset(PURSE_X, PURSE_Y, PURSE, PURSE, 120);
    if (balance > 0) canvas.sprite(purse.icon, PURSE_X + 2, PURSE_Y + 2);
    else canvas.spriteWithOpacity(purse.icon, PURSE_X + 2, PURSE_Y + 2, EMPTY_PURSE_OPACITY);
    canvas.write(small, "Your Deal Credits", BALANCE_X, 37, Orange);
    const number = bigNumber(bold, groupThousands(balance), BALANCE_SCALE);
    canvas.sprite(number, BALANCE_X, BALANCE_Y);
    canvas.fill(INFO_DIVIDER_X, HEAD_Y + 5, 1, HEAD_H - 10, EdgeDark);
    canvas.fill(INFO_DIVIDER_X + 1, HEAD_Y + 5, 1, HEAD_H - 10, EdgeLighter);

    // Cuts each line at 266 pixels; starting at 216 it ends at 482 at the latest, inside the
    // header, which ends at 490.
    const note = (text: string, baseline: number, colour: number) =>
      canvas.write(small, cutToFit(small, text, NOTE_WIDTH), NOTE_X, baseline, colour);
    const earning = "Earned at 1 credit per $1 donated.";
    // Reset first, so that the glowing line goes away once nothing is unclaimed.
    this.waiting = null;
    if (unclaimed > 0) {
      const verb = unclaimed === 1 ? " is" : "s are";
      // 1 gives "+1 unclaimed credit is waiting for you!", 2 gives "+2 unclaimed credits are
      // waiting for you!".
      const waiting = `+${groupThousands(unclaimed)} unclaimed credit${verb} waiting for you!`;
      this.waiting = cutToFit(small, waiting, NOTE_WIDTH);
      // The baselines 37 and 63 leave room between them for the glowing line at 50.
      note(earning, 37, Orange);
      note("Free an inventory slot and talk to the Deal Credit.", 63, Grey);
    } else {
      note(earning, 43, Orange);
      note("Prices are paid from the credits you carry.", 56, Grey);
    }
  }

  private paintCard(slot: number): void {
    const { canvas, credits, goods } = this;
    const { count } = credits;
    const x = cardX(slot, count);
    const y = cardY(slot, count);
    const width = DEAL_CREDIT_CARD_W;
    const height = cardHeight(count);
    const isHovered = slot === this.hoveredCard;
    // One pixel smaller on each side, which leaves the border to sunkenEdge.
    canvas.fill(x + 1, y + 1, width - 2, height - 2, PanelColour.Black, isHovered ? 22 : 40);
    if (isHovered) canvas.fill(x + 1, y + 1, width - 2, height - 2, White, 8);
    canvas.sunkenEdge(x, y, width, height, isHovered ? EDGE_HOVER : EdgeLighter);

    const layout = cardLayout(count);
    canvas.inset(x + CASE_X, y + layout.case.y, CASE_W, layout.case.height, 130);
    this.drawBrackets(slot, isHovered ? GOLD : GOLD_DIM);
    canvas.bigIcon(goods[slot].icon, x + ICON_X, y + layout.iconY);
  }

  /**
   * Used twice: by paintCard for the resting colour, and by drawGlow over the same pixels for the
   * pulsing one. Both must therefore compute the same place, 2 pixels inside the case.
   */
  private drawBrackets(slot: number, colour: number): void {
    const { canvas, credits } = this;
    const { y, height } = cardLayout(credits.count).case;
    const left = cardX(slot, credits.count) + CASE_X + 2;
    const top = cardY(slot, credits.count) + y + 2;
    canvas.corners(left, top, CASE_W - 4, height - 4, colour);
  }

  private writeCard(
    slot: number,
    name: string,
    nameFont: Font,
    { fonts: { bold, small } }: PanelStages,
  ): void {
    const { canvas } = this;
    const { balance, count, prices } = this.credits;
    const layout = cardLayout(count);
    const middle = cardX(slot, count) + DEAL_CREDIT_CARD_W / 2;
    const top = cardY(slot, count);
    const write = (font: Font, text: string, baseline: number, colour: number) => {
      const cut = cutToFit(font, text, CARD_TEXT_WIDTH);
      canvas.writeCentred(font, cut, middle, top + baseline, colour);
    };
    write(nameFont, name, layout.nameBaseline, Orange);
    const price = prices[slot];
    // Any negative price counts, in line with buyable, which asks for at least 0. The early return
    // also keeps such a price out of affordText and needText.
    if (price < 0) {
      const font = tall(count) ? bold : small;
      write(font, "Not for sale", layout.priceBaseline, Grey);
      return;
    }
    const isAffordable = balance >= price;
    const priceText = `${groupThousands(price)} ${price === 1 ? "credit" : "credits"}`;
    // Short cards use the small font throughout; on tall ones the price is bold unless it would
    // have to be cut.
    const isBold = tall(count) && bold.measure(priceText) <= CARD_TEXT_WIDTH;
    write(isBold ? bold : small, priceText, layout.priceBaseline, isAffordable ? Yellow : RED);
    // A short card has no room for the offer: its price stands at 90 and its button begins at 92.
    if (!tall(count)) return;
    const offer = isAffordable ? affordText(balance, price) : needText(price - balance);
    write(small, offer, TALL_AFFORD_BASELINE, isAffordable ? Green : Grey);
  }

  /**
   * A hovered button is known to be buyable, since paint has checked it, so white needs no further
   * test here.
   */
  private paintBuyButton(slot: number, isHovered: boolean, art: Sprite | null, bold: Font): void {
    const { canvas, credits } = this;
    const { x: left, y: top, width, height } = cardLayout(credits.count).buy;
    const x = cardX(slot, credits.count) + left;
    const y = cardY(slot, credits.count) + top;
    const idleColour = credits.buyable(slot) ? Orange : Grey;
    canvas.drawButton(art, x, y, width, height);
    canvas.writeCentred(
      bold,
      "Buy",
      x + width / 2,
      y + height / 2 + 4,
      isHovered ? White : idleColour,
    );
  }

  // ── What glows, in each frame. ──

  private drawGlow({ fonts, storeSprite }: PanelStages): void {
    const { canvas, credits, hoveredCard, titleWidth, waiting } = this;
    const sparkle = storeSprite(SPARKLE_SPRITE);
    const half = Math.trunc(titleWidth / 2);
    const glow = Math.trunc(SPARKLE_GLOW * canvas.pulse);
    // Runs against the first, so that one sparkle brightens while the other fades: a pulse of 0.25
    // gives opacities of 120 + 33 = 153 and 120 + 101 = 221.
    const otherGlow = Math.trunc(SPARKLE_GLOW * (1 - canvas.pulse));
    canvas.spriteWithOpacity(sparkle, PANEL_WIDTH / 2 - half - 22, 2, SPARKLE_OPACITY + glow);
    canvas.spriteWithOpacity(sparkle, PANEL_WIDTH / 2 + half + 6, 2, SPARKLE_OPACITY + otherGlow);
    if (waiting)
      canvas.write(fonts.small, waiting, NOTE_X, 50, lerp(DARK_GREEN, Green, canvas.pulse));

    // An empty slot has no painted brackets, so none may glow there.
    if (hoveredCard === NONE || credits.items[hoveredCard] === NONE) return;
    // The same sum as in placeComponents, so the brackets glow just where the server's slot takes
    // the click: the middle 32 pixels of the icon, not the whole card.
    const slotX = cardX(hoveredCard, credits.count) + ICON_X + SLOT_INSET;
    const slotY = cardY(hoveredCard, credits.count) + cardLayout(credits.count).iconY + SLOT_INSET;
    if (canvas.hovering(slotX, slotY, SLOT_SIZE, SLOT_SIZE)) {
      // Starts from GOLD, the colour that paintCard gives the brackets of a hovered card, so the
      // pulse joins it without a jump.
      this.drawBrackets(hoveredCard, lerp(GOLD, GOLD_BRIGHT, canvas.pulse));
    }
  }
}

/**
 * A price of 0 is caught before the division. Otherwise the balance covers the price, so the
 * result is at least 1: 250 credits at a price of 100 give 2.
 */
const affordText = (balance: number, price: number): string =>
  price === 0 ? "Free" : `You can afford ${groupThousands(Math.trunc(balance / price))}`;

/**
 * Called only when the balance is below the price, so the number is positive: 30 credits at a
 * price of 100 lack 70.
 */
const needText = (missing: number): string => `You need ${groupThousands(missing)} more`;
