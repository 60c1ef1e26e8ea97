// The apprentice's game: the player guesses a word of his, letter by letter, and a hen gets an apple for
// every mistake. What is left of them is the player's.
import {
  APPLES,
  GIVE_UP,
  GUESS,
  MISTAKES,
  SLATE,
  STAKE,
  WORD,
} from "../../../content/interfaces/talk/slate";
import { itemNumber } from "../../../content/items/items";
import { componentText } from "../../packets/components";
import { askCommand } from "../../packets/screens";
import type { Player } from "../Player";

const WORDS = ["windmill", "cabbage", "anvil", "signpost", "pumpkin", "orchard", "wizard"];
/** The client asks for a single letter, and puts this before it. */
const LETTER = { question: 1, prefix: "hangman" } as const;
const APPLE = itemNumber("apple");

export class Spelling {
  private readonly player: Player;
  private readonly tried = new Set<string>();
  private word = "";
  private played = 0;

  constructor(player: Player) {
    this.player = player;
  }

  begin(): void {
    const { player } = this;
    this.word = WORDS[this.played++ % WORDS.length];
    this.tried.clear();
    player.grids.display(STAKE, () =>
      Array.from({ length: APPLES }, (_, at) =>
        at < this.applesLeft ? { item: APPLE, amount: 1 } : null,
      ),
    );
    player.screens.openAside(SLATE);
    this.goOn();
  }

  /** Answers whether the button was on the slate. */
  press(button: number): boolean {
    if (button === GUESS) this.goOn();
    else if (button === GIVE_UP) this.end(`The word was "${this.word}". The hen looks pleased.`);
    else return false;
    return true;
  }

  /** Answers whether the command was a letter. */
  hear(command: string): boolean {
    if (!command.startsWith(LETTER.prefix)) return false;
    const letter = command.slice(LETTER.prefix.length).toLowerCase();
    if (this.word === "") return true;
    if (/^[a-z]$/.test(letter)) this.tried.add(letter);
    if (this.applesLeft === 0) {
      this.end(`That was the last apple. The word was "${this.word}".`);
    } else if ([...this.word].every((one) => this.tried.has(one))) {
      this.player.receive(APPLE, this.applesLeft);
      this.end(`It is "${this.word}"! The apprentice gives you what the hen has left.`);
    } else this.goOn();
    return true;
  }

  private get mistakes(): string[] {
    return [...this.tried].filter((letter) => !this.word.includes(letter));
  }

  private get applesLeft(): number {
    return APPLES - this.mistakes.length;
  }

  private goOn(): void {
    const { mistakes, tried, word } = this;
    const found = [...word].map((letter) => (tried.has(letter) ? letter : "_"));
    this.player.send(
      componentText(WORD, found.join("  ")),
      componentText(MISTAKES, mistakes.length > 0 ? `Not in it: ${mistakes.join(" ")}` : ""),
      askCommand(LETTER.question),
    );
  }

  private end(says: string): void {
    this.word = "";
    this.player.screens.close();
    this.player.say(says);
  }
}
