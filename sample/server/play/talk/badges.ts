// What stands beside a player's name in the chat. The fencer gives it away.
import { ironman, rights } from "../../packets/status";
import type { Player } from "../Player";
import { choice, they, you } from "./speech";
import type { Script } from "./Talk";

/** As the chat knows them: who keeps watch has a star, and who gets by alone a shield. */
const BADGES = [
  { rights: 1, ironman: 0 },
  { rights: 0, ironman: 2 },
  { rights: 0, ironman: 0 },
] as const;
export type Badge = (typeof BADGES)[number];
export const NO_BADGE: Badge = BADGES[2];

export function* askForBadge(player: Player): Script {
  yield you("Who keeps watch here?");
  yield they("I do. It has been quiet since I started. It was quiet before, too.");
  const answers = ["I'll keep watch with you.", "I'd rather get by on my own.", "I'd rather not."];
  const answer = yield choice("And you?", ...answers);
  const badge = BADGES[answer] ?? NO_BADGE;
  player.badge = badge;
  player.send(rights(badge.rights), ironman(badge.ironman));
  if (badge.rights) yield they("Then wear this badge beside your name. It was cheaper than a dog.");
  else if (badge.ironman) yield they("Then take a shield for your name. Nobody else will hold it.");
  else yield they("Then everything stays as quiet as it is.");
}
