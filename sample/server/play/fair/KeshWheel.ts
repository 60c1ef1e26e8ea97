// Kesh's wheel, seen from its edge. Like the reels of the slot machine it always goes the same way.
import {
  KESH_SAYS,
  KESH_WHEEL,
  PRICE_OF_PUSH,
  PRIZES_ON_RIM,
  PUSH,
  RIM,
  RIM_PRIZES,
} from "../../../content/interfaces/fair/reels";
import { message } from "../../packets/chat";
import { componentText } from "../../packets/components";
import type { Stack } from "../../packets/items";
import type { Player } from "../Player";
import { oneOf, type Prize, type Prizes, stackOf } from "./Prizes";

const PRIZES = (
  [
    ["coins", 10],
    ["coins", 50],
    ["goldBar", 1],
    ["ironBar", 1],
    ["energy", 1],
    ["trout", 1],
    ["cape", 1],
    ["sword", 1],
    ["cabbage", 1],
  ] satisfies Prize[]
).map(stackOf);

/** In server ticks. */
const SPIN = 7;

const anyPrizes = (count: number) => Array.from({ length: count }, () => oneOf(PRIZES));

export class KeshWheel {
  private readonly player: Player;
  private readonly prizes: Prizes;
  /** All around the rim, from the first that is seen. */
  private rim = anyPrizes(PRIZES_ON_RIM);
  /** How long it has been turning. */
  private ticks: number | undefined;

  constructor(player: Player, prizes: Prizes) {
    this.player = player;
    this.prizes = prizes;
  }

  open(): void {
    this.player.screens.open(KESH_WHEEL);
    this.putBack();
    if (this.ticks === undefined) this.tell("Kesh has oiled it this morning.");
    else this.turn();
  }

  /** Answers whether it was the wheel's button. */
  press(button: number): boolean {
    if (button !== PUSH) return false;
    if (this.ticks !== undefined) this.player.say("It is still turning.");
    else if (this.prizes.charge(PRICE_OF_PUSH)) {
      this.putBack();
      this.turn();
    }
    return true;
  }

  /** The client's wheel stands still while its window is closed. */
  tick(): void {
    const { player, prizes, rim, ticks } = this;
    if (ticks === undefined || !player.screens.isOpen(KESH_WHEEL)) return;
    this.ticks = ticks + 1;
    if (this.ticks < SPIN) return;
    this.ticks = undefined;
    prizes.win(rim[RIM.moves + RIM.marked]);
    this.tell("Kesh hands it over. He looks surprised every time.");
    const seen = rim.slice(RIM.moves, RIM.moves + RIM.inView);
    this.rim = [...seen, ...anyPrizes(PRIZES_ON_RIM - seen.length)];
  }

  /** What is seen comes first, so that nobody sees the wheel go back. */
  private putBack(): void {
    const show = ({ item, amount }: Stack, slot: number) =>
      this.player.send(message(["Keshwheel", RIM_PRIZES, item, amount, slot].join("##")));
    this.rim.slice(0, RIM.inView).forEach(show);
    this.player.send(message(":resetKeshwheel"));
    this.rim.slice(RIM.inView).forEach((prize, at) => void show(prize, RIM.inView + at));
  }

  private turn(): void {
    this.ticks = 0;
    this.player.send(message(":spinKeshwheel"));
    this.tell("...");
  }

  private tell(words: string): void {
    this.player.send(componentText(KESH_SAYS, words));
  }
}
