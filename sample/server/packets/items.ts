// Fills the item containers of interfaces. Ids travel one higher than they are; 0 is an empty slot.
import { fields, type GamePacket, large } from "./packet";

export interface Stack {
  readonly item: number;
  readonly amount: number;
}

/** These values of the short fields announce a long one. */
const LONG_ID = 0xffff;
const LONG_AMOUNT = 0xff;

const EMPTY: Stack = { item: -1, amount: 0 };

/** All slots of a container, from the first; null is an empty one. */
export function itemContainer(
  component: number,
  stacks: readonly (Stack | null)[],
  opacity = 0,
): GamePacket {
  const body = fields().int(component).short(stacks.length).int(opacity);
  for (const stack of stacks) {
    const { item, amount } = stack ?? EMPTY;
    if (amount < LONG_AMOUNT) body.byte(amount);
    else body.byte(LONG_AMOUNT).intMixed2(amount);
    if (item + 1 < LONG_ID) body.shortLEAdd(item + 1);
    else body.shortLEAdd(LONG_ID).intMixed2(item + 1);
  }
  return large(53, body);
}

/** Only the slots that have changed. */
export function itemSlots(component: number, slots: ReadonlyMap<number, Stack | null>): GamePacket {
  const body = fields().short(component);
  for (const [slot, stack] of slots) {
    const { item, amount } = stack ?? EMPTY;
    body.smart(slot);
    if (item + 1 < LONG_ID) body.short(item + 1);
    else body.short(LONG_ID).int(item + 1);
    if (amount < LONG_AMOUNT) body.byte(amount);
    else body.byte(LONG_AMOUNT).int(amount);
  }
  return large(34, body);
}
