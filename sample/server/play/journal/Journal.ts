// What the player has taken on and done, as the journal tells it.
import {
  FIRST_LINE,
  FIRST_TITLE,
  JOURNAL_PAGE,
  LINES,
  PAGE_TITLE,
  POINTS,
  STORIES,
  TOLD,
} from "../../../content/interfaces/journal/journal";
import { componentText } from "../../packets/components";
import { diaryProgress } from "../../packets/progress";
import { fillBar } from "../bars";
import type { Player } from "../Player";

export type Progress = "new" | "begun" | "done";

/**
 * Only the words for a new story are required. The others may be missing, and read then falls back
 * to these.
 */
interface Entry {
  readonly new: readonly string[];
  readonly begun?: readonly string[];
  readonly done?: readonly string[];
}

/**
 * The type ties this to STORIES: a story without an entry, or an entry without a story, doesn't
 * compile. Each string fills one line of the page, and strings beyond LINES would not be shown.
 */
const ENTRIES = {
  pie: {
    new: [
      "The baker walks around the market",
      "and looks as if she missed something.",
      "",
      "I could ask her.",
    ],
    begun: [
      "The baker wants to bake a pie",
      "and needs three apples.",
      "",
      "Some lie around the village,",
      "and the stall with the food sells them.",
    ],
    done: [
      "I brought the baker three apples.",
      "",
      "She baked a pie, and gave me an apron",
      "for the next one.",
    ],
  },
  hens: {
    new: [
      "Nobody has ever seen",
      "where the two hens go at night.",
      "",
      "Mila has asked herself, and her dog.",
    ],
    begun: [
      "Mila's book has a page about the hens,",
      "and it ends where they go to bed.",
      "",
      "The gardener may have seen something.",
      "Then she would like to know it.",
    ],
    done: [
      "The two hens sleep in the straw man.",
      "",
      "This is why nobody hits him at night,",
      "and why he never complains.",
    ],
  },
  cellar: {
    new: [
      "There are stairs in the inn,",
      "and somebody has left apples down there.",
      "",
      "There is a hatch, too.",
    ],
    begun: [
      "Below the cellar lies an older one.",
      "",
      "Whoever was sent there for cheese",
      "has locked the door behind it,",
      "and left a letter about the key.",
    ],
    done: [
      "I found a key, a traveller and a hen.",
      "",
      "She looks after the good cheese,",
      "and gave me what she could spare.",
    ],
  },
  stones: {
    new: [
      "The old stones in the west",
      "are warm to the touch.",
      "",
      "They give prayers their strength.",
    ],
    done: ["I put my hand on one of the stones.", "", "It was warm, and in no hurry."],
  },
  mill: {
    new: ["The mill turns,", "whatever the weather.", "", "One could lean on it and listen."],
    begun: [
      "There was no wind at all,",
      "and the mill turned all the same.",
      "",
      "This sounds like a wizard's work.",
    ],
    done: [
      "The miller asked for a breeze,",
      "forty years ago.",
      "",
      "Nobody has asked for it to stop.",
    ],
  },
} as const satisfies Record<keyof typeof STORIES, Entry>;

export type EntryName = keyof typeof STORIES;

const COLOURS = { new: "e4705a", begun: "ffd98c", done: "8fce5a" } as const;
/**
 * The order of the keys decides which title component belongs to which story. show counts up from
 * FIRST_TITLE by it, and read counts back, so both must use this same list.
 */
const names = Object.keys(STORIES) as readonly EntryName[];

export class Journal {
  private readonly player: Player;
  /**
   * Holds only stories that have been set. One that is absent counts as new.
   */
  private readonly progress = new Map<EntryName, Progress>();

  constructor(player: Player) {
    this.player = player;
  }

  stateOf(name: EntryName): Progress {
    return this.progress.get(name) ?? "new";
  }

  /**
   * Takes any state after any other, without checking that a story moves forward. Callers look at
   * stateOf first where that matters. All titles and the count are sent again, so the client needs
   * no further call.
   */
  set(name: EntryName, progress: Progress): void {
    this.progress.set(name, progress);
    this.show();
  }

  show(): void {
    names.forEach((name, at) => {
      const title = `<col=${COLOURS[this.stateOf(name)]}>${STORIES[name]}`;
      this.player.send(componentText(FIRST_TITLE + at, title));
    });
    // Stories that have merely begun don't count. With two of the five done, the text reads "2 of
    // 5 stories told", and the progress and the bar get the same 2 and 5.
    const done = names.filter((name) => this.stateOf(name) === "done").length;
    this.player.send(
      componentText(POINTS, `${done} of ${names.length} stories told`),
      diaryProgress(TOLD.id, done, names.length),
      fillBar(TOLD, done, names.length),
    );
  }

  /** Answers whether it was a title of the journal. */
  read(button: number): boolean {
    // A button below FIRST_TITLE gives a negative index and one past the last title an index too
    // high. Both find undefined, so the button is left to others. FIRST_TITLE + 2 finds the third
    // story.
    const name = names[button - FIRST_TITLE];
    if (name === undefined) return false;
    // Widened to Entry, because the stones have no words for "begun" and the narrow type would not
    // let that state be looked up.
    const entry: Entry = ENTRIES[name];
    const words = entry[this.stateOf(name)] ?? entry.new;
    this.player.send(componentText(PAGE_TITLE, STORIES[name]));
    // Runs through every line of the page, not just those with words. Otherwise a short text would
    // leave the end of a longer one, read before, standing below it.
    for (let line = 0; line < LINES; line++) {
      this.player.send(componentText(FIRST_LINE + line, words[line] ?? ""));
    }
    // Opened last, when the title and all lines have been sent.
    this.player.screens.open(JOURNAL_PAGE);
    return true;
  }
}
