// The wheel of fortune. The client turns it, and says when it has come to rest.
import {
  FORTUNE,
  FORTUNE_SAYS,
  FORTUNE_WHEEL,
  PRICE_OF_TURN,
  TURN,
} from "../../../content/interfaces/fair/fortune";
import { message } from "../../packets/chat";
import { componentText } from "../../packets/components";
import type { Player } from "../Player";
import { type Prize, type Prizes, stackOf } from "./Prizes";

/** Clockwise. The client has a colour of its own for the first, the second and the sixth place. */
const PLACES = (
  [
    ["goldBar", 1],
    ["wisdom", 1],
    ["apple", 1],
    ["bread", 1],
    ["carrot", 1],
    ["pointedHat", 1],
    ["pie", 1],
    ["coal", 1],
    ["cheese", 1],
    ["cabbage", 1],
  ] satisfies Prize[]
).map(stackOf);

export class Fortune {
  private readonly player: Player;
  private readonly prizes: Prizes;
  /** The place at which the wheel will stop. */
  private next: number | undefined;

  constructor(player: Player, prizes: Prizes) {
    this.player = player;
    this.prizes = prizes;
  }

  open(): void {
    const { next, player } = this;
    const items = PLACES.map(({ item }) => item);
    player.send(message(["wofloot", FORTUNE_WHEEL, items.length, ...items].join("##")));
    player.screens.open(FORTUNE);
    // The page may be another one than that in which the wheel began to turn.
    if (next === undefined) this.tell("Everybody wins something. It may be a cabbage.");
    else this.turn(next);
  }

  /** Answers whether it was the wheel's button. */
  press(button: number): boolean {
    if (button !== TURN) return false;
    if (this.next !== undefined) this.player.say("It is still turning.");
    else if (this.prizes.charge(PRICE_OF_TURN)) {
      this.turn(Math.floor(Math.random() * PLACES.length));
    }
    return true;
  }

  /** The client has seen it stop. */
  stopped(): void {
    if (this.next === undefined) return;
    const prize = PLACES[this.next];
    this.next = undefined;
    this.prizes.win(prize);
    this.tell("There. Another turn?");
  }

  private turn(place: number): void {
    this.next = place;
    const items = PLACES.map(({ item }) => item);
    this.player.send(message(["wof", FORTUNE_WHEEL, place, items.length, ...items].join("##")));
    this.tell("Round it goes...");
  }

  private tell(words: string): void {
    this.player.send(componentText(FORTUNE_SAYS, words));
  }
}
