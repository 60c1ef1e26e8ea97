// What players do with the things that belong to the whole village.
import { itemNumber } from "../../../content/items/items";
import { HATCH, LADDER } from "../../../content/land/lookout";
import { inWorld } from "../../../content/land/squares";
import { stopAnimations, turnNpc } from "../../packets/npcs";
import type { Tile } from "../../packets/packet";
import { regionSound } from "../../packets/zone";
import type { Player } from "../Player";

/** In server ticks. */
const ASTONISHMENT = 8;

/** A tile's middle, in half tiles. */
export const middleOf = ({ x, y }: Tile): Tile => ({ x: x * 2 + 1, y: y * 2 + 1 });

export function pickApples(player: Player, tree: Tile): void {
  // The tree has to change before anything is given. If it can't be altered, the player gets
  // neither apples nor a message.
  if (!player.body.alter(tree)) return;
  player.receive(itemNumber("apple"), 2);
  player.say("You pick two apples. That was all of them.");
}

export function chopUp(player: Player, log: Tile): void {
  // Checked before the log is altered, so a player without a hatchet leaves it whole. The hatchet
  // is only counted, not used up.
  if (player.carried.count(itemNumber("hatchet")) === 0) {
    player.say("You need a hatchet for that.");
  } else if (player.body.alter(log)) {
    player.receive(itemNumber("stick"), 2);
    player.say("You chop it up. Two sticks are worth keeping.");
  }
}

/** All stop what they are doing and look who it was. */
export function ringBell(player: Player, bell: Tile): void {
  const { body, later } = player;
  const onlookers = body.onlookers();
  // Turning works in half tiles, so a ringer at 10, 20 is looked at as 21, 41. The spot is taken
  // now, and those who turn don't follow the player afterwards.
  const ringer = middleOf(body.spot());
  body.show(bell, regionSound());
  // Everybody is stopped and turned in one sending. The same list of onlookers is kept for the
  // callback below.
  player.send(stopAnimations(), ...onlookers.map(({ index }) => turnNpc(index, ringer)));
  player.say("Everybody stops and looks at you. Even the old armour.");
  later.after(ASTONISHMENT, () => {
    // Only those with a direction of their own are turned back. The others stay as they are.
    for (const { index, looksAt } of onlookers) if (looksAt) player.send(turnNpc(index, looksAt));
    player.say("Nothing has happened. Everybody goes on.");
  });
}

/**
 * Going up ends at the hatch on plane 1, and climbDown() ends at the ladder on plane 0. Both
 * places are given in tiles of the land, so inWorld has to convert them.
 */
export function climbUp({ body }: Player): void {
  body.climb({ ...inWorld(HATCH), plane: 1 });
}

export function climbDown({ body }: Player): void {
  body.climb({ ...inWorld(LADDER), plane: 0 });
}
