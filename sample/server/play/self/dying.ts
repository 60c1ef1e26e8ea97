// What happens to players who have eaten too many red mushrooms.
import { goHome } from "../fighting/magic";
import type { Prayers } from "../fighting/Prayers";
import type { Player } from "../Player";

/** The client knows the words, and puts its prayer orb out. */
const DEAD = "Alas, you have died!";

export function reviveAtHome(player: Player, prayers: Prayers): void {
  player.say(DEAD);
  prayers.end(player);
  player.effects.end();
  player.health.restore();
  goHome(player);
  player.say("You wake up in the square. Somebody has put a blanket over you.");
}
