// Three reels. The client moves each by a fixed way, so what stands there when they stop is what the server
// has put there before.
import {
  MACHINE_SAYS,
  PRICE_OF_PULL,
  PULL,
  REELS,
  ROWS,
  SLOT_MACHINE,
  SYMBOLS,
  symbolsOf,
} from "../../../content/interfaces/fair/reels";
import { itemNumber } from "../../../content/items/items";
import { message } from "../../packets/chat";
import { componentText } from "../../packets/components";
import { itemContainer } from "../../packets/items";
import type { Player } from "../Player";
import { oneOf, type Prizes } from "./Prizes";

const SIGNS = (["apple", "carrot", "cheese", "pie", "goldBar"] as const).map(itemNumber);
const LUCK = 0.25;
const MIDDLE = 1;
/** How long the slowest reel takes, in server ticks. */
const SPIN = 14;

const anySigns = (count: number) => Array.from({ length: count }, () => oneOf(SIGNS));

/** Three in a row, or anything but that. */
function draw(): readonly number[] {
  if (Math.random() < LUCK) return Array<number>(REELS.length).fill(oneOf(SIGNS));
  const signs = anySigns(REELS.length);
  return signs.every((sign) => sign === signs[0]) ? draw() : signs;
}

export class SlotMachine {
  private readonly player: Player;
  private readonly prizes: Prizes;
  /** What each reel shows while it stands. */
  private shown = REELS.map(() => anySigns(ROWS));
  private spin: { readonly ends: readonly number[][]; ticks: number } | undefined;

  constructor(player: Player, prizes: Prizes) {
    this.player = player;
    this.prizes = prizes;
  }

  open(): void {
    const { player, spin } = this;
    player.screens.open(SLOT_MACHINE);
    if (spin) this.begin(spin.ends);
    else {
      this.fill(this.shown);
      this.tell("Go on. It doesn't bite.");
    }
  }

  /** Answers whether it was the machine's lever. */
  press(button: number): boolean {
    if (button !== PULL) return false;
    if (this.spin) this.player.say("The reels are still running.");
    else if (this.prizes.charge(PRICE_OF_PULL)) {
      this.begin(draw().map((sign) => anySigns(ROWS).with(MIDDLE, sign)));
    }
    return true;
  }

  /** The client's reels stand still while their window is closed. */
  tick(): void {
    const { player, prizes, spin } = this;
    if (!spin || !player.screens.isOpen(SLOT_MACHINE) || ++spin.ticks < SPIN) return;
    this.spin = undefined;
    this.shown = [...spin.ends];
    const [first, ...others] = spin.ends.map((signs) => signs[MIDDLE]);
    if (others.every((sign) => sign === first)) {
      this.tell("Three of a kind!");
      prizes.win({ item: first, amount: REELS.length });
    } else this.tell("Nearly. It is always nearly.");
  }

  private begin(ends: readonly number[][]): void {
    this.spin = { ends, ticks: 0 };
    this.fill(ends);
    for (const reel of ["", 1, 2]) this.player.send(message(`:spin${reel}`));
    this.tell("...");
  }

  /**
   * Puts the reels back to where they begin, with what they have shown last. A reel that has not been put
   * back, because another one was still running, goes the same way once more: the end stands there, too.
   */
  private fill(ends: readonly number[][]): void {
    const { player, shown } = this;
    REELS.forEach(({ moves }, reel) => {
      const lap = [...ends[reel], ...anySigns(moves - ROWS)];
      const signs = [...shown[reel], ...anySigns(moves - ROWS), ...lap, ...lap].slice(0, SYMBOLS);
      const slots = signs.map((item) => ({ item, amount: 1 }));
      player.send(itemContainer(symbolsOf(reel), slots));
    });
    for (const reel of ["", 1, 2]) player.send(message(`:resetBox${reel}`));
  }

  private tell(words: string): void {
    this.player.send(componentText(MACHINE_SAYS, words));
  }
}
