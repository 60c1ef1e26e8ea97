// What is made of it when a player has got about in the village. It stays on the screen until it has been
// dismissed, so that it comes seldom.
import { STAR } from "../../../content/art/frame";
import { DEEDS } from "../../../content/interfaces/journal/deeds";
import type { Player } from "../Player";

const ALL = Object.keys(DEEDS).length;

const WORDS: ReadonlyMap<number, string> = new Map([
  [Math.ceil(ALL / 2), "Half of all that there is to do. The village has noticed."],
  [ALL, "All that there is to do. You may begin again tomorrow."],
]);

export function praise(player: Player, deeds: number): void {
  const words = WORDS.get(deeds);
  if (words !== undefined) player.say(`Alert##${deeds}##${words}##${STAR}`);
}
