// Two short stories of the journal: where the hens sleep, and why the mill turns without wind.
import { COINS } from "../../../content/items/items";
import type { Player } from "../Player";
import { askToTidyUp } from "../talk/favours";
import { choice, they, you } from "../talk/speech";
import type { Script } from "../talk/Talk";
import type { Journal } from "./Journal";

/**
 * What each script here needs: the player to pay and speak to, and the journal that remembers how
 * far a story has come.
 */
interface Told {
  readonly player: Player;
  readonly journal: Journal;
}

const REWARD = 45;
/**
 * The place of the right answer in Mila's choice, counted from 0. It has to move along if the
 * answers are reordered, and so does the 2 that she compares with.
 */
const IN_THE_STRAW_MAN = 1;

/**
 * Each yield hands one line to whoever runs the script and waits there. The state is read once at
 * the start, so a player who hears of the hens for the first time must talk to her again to
 * answer.
 */
export function* mila({ player, journal }: Told): Script {
  const story = journal.stateOf("hens");
  yield they("My dog likes you. He likes everybody, but you a little more.");
  if (story === "done") return void (yield they("The page about the hens is my best one."));
  if (story === "new") {
    yield they("I'm writing a book about us all. It lies over there, beside the notice board.");
    yield they("Only the hens aren't finished. Nobody knows where they sleep.");
    // Set before the last line, so the story has begun even if the script isn't resumed after it.
    journal.set("hens", "begun");
    return void (yield you("I'll ask around."));
  }
  const answer = yield choice(
    "Where do the hens sleep?",
    "In the mill.",
    "In the straw man.",
    "I don't know yet.",
  );
  if (answer === 2) return void (yield they("The gardener sees everything. He says so himself."));
  if (answer !== IN_THE_STRAW_MAN) return void (yield they("I've looked there. So has the dog."));
  yield you("In the straw man.");
  // No yield stands between this and the coins: a talk that breaks off earlier changes nothing,
  // and one that gets here does both.
  journal.set("hens", "done");
  player.receive(COINS, REWARD);
  player.say(`Mila gives you ${REWARD} coins. One of them is a button.`);
  yield they("Then that's why he stands so still! I'll write it down at once.");
}

/**
 * Gives a hint while the hens' story is under way, but leaves its state alone. The apples and the
 * favour come only at other times.
 */
export function* gardener({ player, journal }: Told): Script {
  if (journal.stateOf("hens") === "begun") {
    yield you("Do you know where the hens sleep?");
    yield they("No. But every morning they have straw between their toes.");
    return void (yield they("Ask somebody who knows about straw."));
  }
  yield they("Three apples a day, that's what keeps me on my feet.");
  yield they("They lie under the trees by the farm. Take as many as you can carry.");
  // Runs the other script as part of this same talk.
  yield* askToTidyUp(player);
}

export function* trainer({ journal }: Told): Script {
  yield they("Hit the straw man over there, and keep your left up.");
  yield they("When you've had enough, the chest by the crates keeps your things. All of them.");
  if (journal.stateOf("hens") !== "begun") return;
  yield you("Do you know where the hens sleep?");
  yield they("Not so loud. Why do you think nobody hits him after sunset?");
}

/** The mill shakes whoever leans on it, and they begin to wonder. */
export function noticeMill({ player, journal }: Told): void {
  player.say("You lean on the mill. It goes on turning, and so does everything else.");
  // Leaning again later brings only the first remark, and can't set a finished story back to
  // begun.
  if (journal.stateOf("mill") !== "new") return;
  player.say("There is no wind at all. Somebody ought to know about that.");
  journal.set("mill", "begun");
}

/** What the wizard knows of it. */
export function* askAboutMill({ player, journal }: Told): Script {
  yield you("Why does the mill turn without any wind?");
  yield they("Ah. The miller once asked me for a breeze. That was forty years ago.");
  yield they("He never asked me to stop.");
  // The choice changes only the wizard's reply. Either way the story is done and the coins are the
  // same.
  const answer = yield choice("What do you say?", "Could you stop it?", "Let it turn.");
  if (answer === 0) yield they("I could. But then it would be a mill that waits for the wind.");
  else yield they("That's what the miller said. He has moved away since.");
  journal.set("mill", "done");
  player.receive(COINS, REWARD);
  player.say(`The wizard finds ${REWARD} coins behind your ear, and lets you keep them.`);
}
