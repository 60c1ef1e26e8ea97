// The fencer teaches how to learn nothing.
import type { Player } from "../Player";
import { askForBadge } from "./badges";
import { choice, they, you } from "./speech";
import type { Script } from "./Talk";

/**
 * The lock as it stands when the talk begins words the first answer, and only that answer reaches
 * the flip at the end. The other two return earlier and leave skills.isLocked as it was.
 */
export function* fencer({ player }: { readonly player: Player }): Script {
  const { skills } = player;
  const question = skills.isLocked
    ? "I'd like to learn from my fights again."
    : "Can one fight without learning anything?";
  yield they("That old armour has never hit back. I don't trust it.");
  const answer = yield choice(
    "What do you say?",
    question,
    "Neither do I.",
    "Who keeps watch here?",
  );
  if (answer === 1) {
    yield you("Neither do I.");
    return void (yield they("Then stay behind me. Or have it in front of you."));
  }
  if (answer === 2) return yield* askForBadge(player);
  yield you(question);
  // From here on the lock has its new value, so a player who was locked comes out in the else
  // branch. Only that way is the total sent.
  skills.isLocked = !skills.isLocked;
  if (skills.isLocked) {
    yield they("I did it for years. Whenever you strike, think of lunch.");
  } else {
    player.send(skills.showTotal());
    yield they("Then think of your feet. They have been waiting.");
  }
}
