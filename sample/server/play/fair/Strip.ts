// Kesh's strip of prizes. The client lets it run past a mark for six seconds, to where the server says.
import { DRAW_PRIZE, PRICE_OF_DRAW, STRIP } from "../../../content/interfaces/fair/strip";
import { message } from "../../packets/chat";
import type { Player } from "../Player";
import { oneOf, type Prize, type Prizes, stackOf } from "./Prizes";

const TILES = 50;
const WINNER = 42;
/** As many as go into one message. */
const IN_A_MESSAGE = 10;
/** In server ticks. */
const RUN = 11;
/** The stone of the commonest prizes. */
const FIRST_STONE = 1435;

/** From the commonest to the rarest, each half as often as the one before. */
const BY_RARITY: readonly (readonly Prize[])[] = [
  [
    ["apple", 3],
    ["cabbage", 2],
    ["carrot", 4],
  ],
  [
    ["bread", 2],
    ["coal", 5],
    ["coins", 20],
  ],
  [
    ["pie", 1],
    ["healing", 1],
    ["ironBar", 2],
  ],
  [
    ["wisdom", 1],
    ["coins", 60],
    ["staff", 1],
  ],
  [
    ["goldBar", 1],
    ["pointedHat", 1],
  ],
  [
    ["dyedCape", 1],
    ["coins", 1000],
  ],
];

interface Tile {
  readonly prize: Prize;
  readonly rarity: number;
}

function anyTile(): Tile {
  let rarity = 0;
  while (rarity < BY_RARITY.length - 1 && Math.random() < 0.5) rarity++;
  return { prize: oneOf(BY_RARITY[rarity]), rarity };
}

export class Strip {
  private readonly player: Player;
  private readonly prizes: Prizes;
  private runs = false;

  constructor(player: Player, prizes: Prizes) {
    this.player = player;
    this.prizes = prizes;
  }

  open(): void {
    this.player.screens.open(STRIP);
  }

  /** Answers whether it was the strip's button. */
  press(button: number): boolean {
    if (button !== DRAW_PRIZE) return false;
    if (this.runs) this.player.say("Kesh asks for a moment's patience.");
    else if (this.prizes.charge(PRICE_OF_DRAW)) this.run();
    return true;
  }

  private run(): void {
    const { player, prizes } = this;
    const tiles = Array.from({ length: TILES }, anyTile);
    const say = (...fields: readonly (string | number)[]) =>
      player.send(message(["keshspin", ...fields].join("##")));
    say("begin", TILES, WINNER);
    for (let from = 0; from < TILES; from += IN_A_MESSAGE) {
      const some = tiles.slice(from, from + IN_A_MESSAGE).map(({ prize, rarity }) => {
        const { item, amount } = stackOf(prize);
        return [item, amount, FIRST_STONE + rarity].join(",");
      });
      say("tiles", from, ...some);
    }
    say("go");
    this.runs = true;
    player.later.after(RUN, () => {
      this.runs = false;
      prizes.win(stackOf(tiles[WINNER].prize));
    });
  }
}
