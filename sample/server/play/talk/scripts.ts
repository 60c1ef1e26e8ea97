// What the villagers have to say, and what may come of it.
import { itemNumber } from "../../../content/items/items";
import { PIP } from "../../../content/people/pip";
import { type VillagerName, villagerKind } from "../../../content/people/villagers";
import { notice } from "../../packets/guidance";
import { NONE } from "../../packets/packet";
import type { Fair } from "../fair/Fair";
import type { Shops } from "../goods/Shops";
import type { Journal } from "../journal/Journal";
import { reward } from "../journal/reward";
import { askAboutMill, gardener, mila, trainer } from "../journal/stories";
import type { Player } from "../Player";
import { askForLesson } from "./favours";
import { fencer } from "./fencer";
import type { Spelling } from "./Spelling";
import { choice, they, you } from "./speech";
import type { Script } from "./Talk";

/**
 * A script names only the parts of this that it uses. The fencer's asks for nothing but the player
 * and still fits into SCRIPTS.
 */
export interface Village {
  readonly player: Player;
  readonly shops: Shops;
  readonly journal: Journal;
  readonly spelling: Spelling;
  readonly fair: Fair;
}

const APPLE = itemNumber("apple");
/**
 * One number serves for the level that is gained, the level that is read out and the skill of the
 * step that announces it.
 */
const COOKING = 7;
/**
 * Both the check and the removal go by this number, but the spoken lines and the shopping list say
 * three in words and have to change along with it.
 */
const APPLES_FOR_A_PIE = 3;

/** Lies over the view until the player has clicked it. */
const SHOPPING_LIST = {
  title: "For the pie",
  text: "Three apples.---They lie about, or---ask at the stalls.",
  at: { x: 210, y: 16 },
  speed: 5,
  pause: 100,
};
/**
 * The notice's type while the apples are wanted. When the pie is done, the same notice is sent
 * once more with NONE in its place.
 */
const LETTER = 0;

/**
 * Takes the pie quest from new to begun to done. The state is read once, before the greeting, and
 * the greeting, the second answer and the branches below all go by that reading.
 */
function* baker({ player, shops, journal }: Village): Script {
  const quest = journal.stateOf("pie");
  yield they(
    quest === "begun"
      ? "There you are! Have you found apples for my pie?"
      : "Good day! You look as if you could do with something to eat.",
  );
  // The second answer changes its words with the quest but stays number 1. So 0 and 2 can be dealt
  // with first, and what is left below is about the pie.
  const answer = yield choice(
    "What do you say?",
    "What do you sell?",
    quest === "new"
      ? "Can I help you?"
      : quest === "begun"
        ? "About those apples..."
        : "How was the pie?",
    "Just passing through.",
  );
  // Returning finishes the script. Talk then closes the dialogue, provided that this script is
  // still the current one.
  if (answer === 0) return shops.browse(player, "food");
  if (answer === 2) {
    yield you("Just passing through.");
    // The yield waits until the player has read the line. Its result is a number, and void drops
    // it because a Script returns nothing.
    return void (yield they("Then take care, and mind the hens."));
  }
  if (quest === "done") return void (yield they("Gone before it was cold. Thank you again!"));
  if (quest === "new") {
    yield you("Can I help you?");
    yield they(
      "I want to bake a pie, and have not an apple left. Three would do. Some lie around the village, and the stalls sell them.",
    );
    // Reached only when the player has read on past the request. If the talk ends before that, the
    // script isn't resumed, the quest stays new and the baker can ask again.
    journal.set("pie", "begun");
    player.send(notice({ ...SHOPPING_LIST, type: LETTER }));
    return void (yield you("I'll see what I can find."));
  }
  // With two apples the baker only repeats the request and the quest stays begun, so the player
  // can come back with more and pick the same answer.
  if (player.carried.count(APPLE) < APPLES_FOR_A_PIE) {
    return void (yield they("Three of them, dear. I can't bake a pie with less."));
  }
  yield you("Here are three apples.");
  player.carried.remove(APPLE, APPLES_FOR_A_PIE);
  journal.set("pie", "done");
  player.send(notice({ ...SHOPPING_LIST, type: NONE }));
  yield they("Wonderful! Take a slice, and something for the road.");
  // Has to come before the next step, whose text reads the level while it is being built and
  // should name the one just reached.
  player.send(...player.skills.advance(COOKING));
  yield {
    title: "Congratulations, you have advanced a Cooking level!",
    tells: `Your Cooking level is now ${player.skills.levelOf(COOKING)}.`,
    skill: COOKING,
  };
  reward(player, "A Pie for the Baker", [
    ["pie", 1],
    ["coins", 120],
    ["apron", 1],
  ]);
}

/**
 * Answer 0 leads to the tools and 2 to the choir. Both return, so the lines at the end belong to
 * answer 1.
 */
function* smith({ player, shops }: Village): Script {
  yield they("Speak up! It's loud in here. Well, out here.");
  const answer = yield choice(
    "What do you say?",
    "Show me your tools.",
    "What are you making?",
    "Do you lead the choir?",
  );
  if (answer === 0) return shops.browse(player, "tools");
  if (answer === 2) {
    yield you("Do you lead the choir?");
    yield they("The fire? Yes, since this morning.");
    return void (yield they(
      "If you want to sing, ask for the Village choir. They say it sounds lovely.",
    ));
  }
  yield you("What are you making?");
  yield they("Nails. It is always nails. One day somebody will want a sword, and I'll be ready.");
}

function* wizard(village: Village): Script {
  const { player, shops, journal } = village;
  yield they("Not now! Or rather, now, but quickly. He will be a frog again in a moment.");
  // Either one more answer or none. It is spread in at the end of the list, so the first two keep
  // the numbers 0 and 1 whether the mill quest has begun or not.
  const wonders = journal.stateOf("mill") === "begun" ? ["About the mill..."] : [];
  const answer = yield choice(
    "What do you say?",
    "Have you anything to sell?",
    "Why a frog?",
    ...wonders,
  );
  if (answer === 0) return shops.browse(player, "clothes");
  // Number 2 can't come in when it wasn't offered, because Talk.choose turns down numbers from the
  // count upwards. With yield* the other script's steps go out through this one, and the player's
  // answers go in to it.
  if (answer === 2) return yield* askAboutMill(village);
  yield you("Why a frog?");
  yield they("He asked what I could teach him about patience.");
  // The lesson opens with a question of its own, so this branch asks the player twice. Declining
  // there ends the whole talk, as nothing follows.
  yield* askForLesson(player);
}

function* apprentice({ spelling }: Village): Script {
  yield they("There is nothing wrong with my spells. It is the spelling.");
  const answer = yield choice("What do you say?", "Shall we practise?", "Good luck.");
  // The practice is handed over to spelling and this script ends. Nothing is said after it.
  if (answer === 0) return spelling.begin();
  yield you("Good luck.");
  yield they("Lukc. Thank you.");
}

function* kesh({ fair }: Village): Script {
  yield they("Everybody wins! Some win a cabbage. What will it be?");
  const answer = yield choice(
    "What will it be?",
    "The strip of prizes.",
    "The wheel.",
    "Who are you?",
  );
  // Both games open outside the conversation, so the script returns instead of yielding another
  // step. Only the question about who he is goes on talking.
  if (answer === 0) return fair.strip.open();
  if (answer === 1) return fair.wheel.open();
  yield you("Who are you?");
  yield they("Kesh. I came with the fair. Or it came with me, we have never settled that.");
}

/** He has only one thing on his mind. */
// biome-ignore lint/correctness/useYield: he doesn't say anything, either.
function* dealCredit({ fair }: Village): Script {
  // With no step to yield, the script is finished by the first call of next(), and no line is
  // shown before the store opens.
  fair.store.open();
}

/** He lets his clothes speak for themselves. */
// biome-ignore lint/correctness/useYield: he doesn't say anything, either.
function* pip({ player, shops }: Village): Script {
  shops.browse(player, "clothes");
}

/**
 * Keyed by the number of the NPC's kind. PIP goes in as it is, while the others are looked up by
 * name. The satisfies clause checks those names, since Object.entries turns them into plain
 * strings and the cast has to be right. Student and apprentice share one script. If two names had
 * the same kind, the later one would win.
 */
export const SCRIPTS: ReadonlyMap<number, (village: Village) => Script> = new Map([
  [PIP, pip],
  ...Object.entries({
    baker,
    smith,
    wizard,
    gardener,
    student: apprentice,
    apprentice,
    fencer,
    girl: mila,
    trainer,
    kesh,
    dealCredit,
  } satisfies Partial<Record<VillagerName, (village: Village) => Script>>).map(
    ([name, script]) => [villagerKind(name as VillagerName), script] as const,
  ),
]);
