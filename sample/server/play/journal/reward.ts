// What players get for a story that they have brought to its end, and the page that says so.
import {
  REWARD,
  REWARD_ITEMS,
  REWARD_TEXT,
  REWARD_TITLE,
} from "../../../content/interfaces/journal/reward";
import { COINS, type ItemName, itemNumber } from "../../../content/items/items";
import { componentText } from "../../packets/components";
import type { Player } from "../Player";

export function reward(
  player: Player,
  title: string,
  things: readonly (readonly [ItemName | "coins", number])[],
): void {
  const stacks = things.map(([name, amount]) => ({
    item: name === "coins" ? COINS : itemNumber(name),
    amount,
  }));
  for (const { item, amount } of stacks) player.receive(item, amount);
  player.grids.display(REWARD_ITEMS, () => stacks);
  player.send(
    componentText(REWARD_TITLE, title),
    componentText(REWARD_TEXT, "You have earned this:"),
  );
  player.screens.open(REWARD);
}
