// What villagers do for players who ask: the wizard gives lessons, and the gardener tidies up.
import { thingId } from "../../../content/models/things";
import { BURST } from "../../../content/people/effects";
import { villagerKind } from "../../../content/people/villagers";
import { STANDING } from "../../../encode/configs";
import { disguisePlayer } from "../../packets/zone";
import type { Player } from "../Player";
import { choice, they, you } from "./speech";
import type { Script } from "./Talk";

/** In server ticks. */
const LESSON = 20;
const CLIENT_TICKS = 30;

export function* askForLesson(player: Player): Script {
  if ((yield choice("What do you say?", "Could you teach me, too?", "I see.")) === 1) return;
  yield you("Could you teach me, too?");
  yield they("Gladly. It takes no time at all. That is, it will seem longer.");
  teachPatience(player);
}

/** The player is a bush, and then is not. */
function teachPatience(player: Player): void {
  const { body, later } = player;
  const change = (disguise: number | undefined, says: string) => {
    player.disguise = disguise;
    player.dress();
    player.news = { ...player.news, graphic: { id: BURST } };
    player.say(says);
  };
  const here = { x: 0, y: 0 };
  // Clients that know players as bushes want to know for how long.
  const lasts = { starts: 0, ends: LESSON * CLIENT_TICKS, corner: here, farCorner: here };
  const bush = { id: thingId("bush"), type: STANDING };
  body.show(body.spot(), disguisePlayer({ at: here, player: body.index, loc: bush, ...lasts }));
  change(villagerKind("bush"), "You are a bush. There is no hurry.");
  later.after(LESSON, () => change(undefined, "You are yourself again, and a little calmer."));
}

export function* askToTidyUp(player: Player): Script {
  if ((yield choice("What do you say?", "Could you tidy up here?", "Thank you.")) === 1) return;
  yield you("Could you tidy up here?");
  const found = player.body.tidy();
  for (const { item, amount } of found) player.store(item, amount);
  yield they("There. Everything is back where it belongs.");
  if (found.length > 0) yield they("What you had left lying about belongs in your chest.");
}
