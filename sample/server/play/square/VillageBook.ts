// Tells players what the village's book says of those who live there. Pages about people are sealed until
// the player has spoken with them.
import {
  entryOf,
  LINE_HEIGHT,
  NAME_HEIGHT,
  NAMES,
  PAGE_LIKES,
  PAGE_LINE,
  PAGE_NAME,
  PAGE_NOTE,
  PAGE_PORTRAIT,
  PAGE_WORDS,
  VILLAGE_BOOK,
} from "../../../content/interfaces/square/villageBook";
import { HENS, HENS_FOUND, RESIDENTS, type Resident } from "../../../content/people/residents";
import { componentNpc, componentScrollHeight, componentText } from "../../packets/components";
import type { Journal } from "../journal/Journal";
import type { Player } from "../Player";

/** Breaks the seal beside a name. */
const KNOWN = "[REG]";
/**
 * A backslash and an n, two characters and not a line break. They go to the client as they are.
 */
const BREAK = "\\n";
const SEALED = ["This page is sealed.", "", "One should say good day first."];
const BELOW_THE_WORDS = 6;

export class VillageBook {
  private readonly player: Player;
  private readonly journal: Journal;
  /**
   * Holds the kinds of villagers, not positions in RESIDENTS, so everybody of a kind is unsealed
   * together.
   */
  private readonly met = new Set<number>();

  constructor(player: Player, journal: Journal) {
    this.player = player;
    this.journal = journal;
  }

  meet(kind: number): void {
    this.met.add(kind);
  }

  open(): void {
    const { player } = this;
    RESIDENTS.forEach((resident, at) => {
      // Residents who don't speak can be read from the start, but their names are sent without the
      // mark. It is only for those whose seal was broken by talking.
      const isOpen = resident.speaks && this.canRead(resident);
      player.send(componentText(entryOf(at), isOpen ? KNOWN + resident.name : resident.name));
    });
    player.send(componentScrollHeight(NAMES, RESIDENTS.length * NAME_HEIGHT));
    // The book opens at the first page each time, whichever was read last.
    this.turnTo(RESIDENTS[0]);
    player.screens.open(VILLAGE_BOOK);
  }

  /** Answers whether it was a name of the book. */
  press(button: number): boolean {
    // A button that isn't a name falls outside the list and gives undefined, which press() answers
    // with false.
    const resident = RESIDENTS[button - entryOf(0)];
    if (resident) this.turnTo(resident);
    return resident !== undefined;
  }

  private canRead({ kind, speaks }: Resident): boolean {
    return !speaks || this.met.has(kind);
  }

  private turnTo(resident: Resident): void {
    const { kind, distance, name, likes } = resident;
    const isSealed = !this.canRead(resident);
    const words = isSealed ? SEALED : this.wordsOn(resident);
    // The first line isn't counted. The three lines of SEALED give two line heights and the margin
    // of 6.
    const below = (words.length - 1) * LINE_HEIGHT + BELOW_THE_WORDS;
    // Rounded up, so that a part of a line still gets a whole one and the text below isn't drawn
    // over the words.
    const extraLines = Math.ceil(below / PAGE_LINE);
    this.player.send(
      componentNpc(PAGE_PORTRAIT, kind, distance),
      componentText(PAGE_NOTE, isSealed ? "You haven't met yet." : ""),
      componentText(PAGE_NAME, name),
      componentText(PAGE_WORDS, `${words.join(BREAK)}#amount#${extraLines}#empty#${isSealed}`),
      componentText(PAGE_LIKES, isSealed ? "Being asked." : likes),
    );
  }

  /**
   * The page of the hens changes once their quest is done. It is looked up at each turn of the
   * page, so nothing has to be told to the book.
   */
  private wordsOn({ name, words }: Resident): readonly string[] {
    return name === HENS && this.journal.stateOf("hens") === "done" ? HENS_FOUND : words;
  }
}
