// What players show with their bodies.
import { emoteOf } from "../../content/interfaces/emotes";
import { sequence } from "../../content/people/sequences";
import type { Player } from "./Player";

/** Answers whether the button stands for a gesture. */
export function makeGesture(player: Player, button: number): boolean {
  const emote = emoteOf(button);
  if (!emote) return false;
  const [, motion] = emote;
  player.news = { ...player.news, animation: { id: sequence(motion) } };
  if (motion === "waving") player.achieve("waved");
  return true;
}
