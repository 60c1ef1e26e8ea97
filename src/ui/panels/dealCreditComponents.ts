// Moves the server's own components, which take the clicks, onto the cards of the store for deal credits:
// what is bought is what the card shows.
import type { Widget } from "../components/widget";
import {
  cardLayout,
  cardX,
  cardY,
  columns,
  DEAL_CREDIT_COLUMNS,
  ICON_X,
  rowPitch,
  SLOT_INSET,
  SLOT_SIZE,
} from "./dealCreditCards";
import {
  DEAL_CREDIT_ITEM_CONTAINER_ID,
  DEAL_CREDIT_MAX_ITEMS,
  type DealCredits,
} from "./dealCredits";
import type { PanelStages } from "./panelStages";

/** Where the panel lies in its interface. */
const [DEAL_CREDIT_X, DEAL_CREDIT_Y] = [6, 5];
const DEAL_CREDIT_INTERFACE_ID = 167000;
/** The buttons of the slots, one after the other. */
const DEAL_CREDIT_BUY_BUTTON_START = 167010;

export function placeComponents(
  credits: DealCredits,
  tooltips: readonly string[],
  widget: PanelStages["widget"],
): void {
  const root = widget(DEAL_CREDIT_INTERFACE_ID);
  if (root) placeChildren(credits.count, root, widget);
  for (let slot = 0; slot < DEAL_CREDIT_MAX_ITEMS; slot++) {
    const button: Widget | null = widget(DEAL_CREDIT_BUY_BUTTON_START + slot);
    if (!button) continue;
    button.realHide = !credits.buyable(slot);
    button.tooltip = tooltips[slot];
  }
}

function placeChildren(
  count: number,
  { childX, childY, children }: Widget,
  widget: PanelStages["widget"],
): void {
  if (!children || !childX || !childY) return;
  const { buy, iconY } = cardLayout(count);
  const placed = Math.min(children.length, childX.length, childY.length);
  for (let i = 0; i < placed; i++) {
    const id = children[i];
    const slot = id - DEAL_CREDIT_BUY_BUTTON_START;
    const component = widget(id);
    if (!component) continue;
    if (id === DEAL_CREDIT_ITEM_CONTAINER_ID) {
      childX[i] = DEAL_CREDIT_X + cardX(0, count) + ICON_X + SLOT_INSET;
      childY[i] = DEAL_CREDIT_Y + cardY(0, count) + iconY + SLOT_INSET;
      component.width = count === 0 ? DEAL_CREDIT_COLUMNS : columns(count);
      component.invSpritePadY = rowPitch(count) - SLOT_SIZE;
    } else if (slot >= 0 && slot < DEAL_CREDIT_MAX_ITEMS) {
      childX[i] = DEAL_CREDIT_X + cardX(slot, count) + buy.x;
      childY[i] = DEAL_CREDIT_Y + cardY(slot, count) + buy.y;
      component.width = buy.width;
      component.height = buy.height;
    }
  }
}
