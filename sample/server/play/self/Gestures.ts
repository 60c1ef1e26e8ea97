// What players do with their bodies. Some motions go on until something ends them, and the client lets
// nobody walk meanwhile.
import { emoteOf } from "../../../content/interfaces/self/emotes";
import { isEndless, type MotionName, sequence } from "../../../content/people/sequences";
import { NONE, type Tile } from "../../packets/packet";
import { distance } from "../../world/distance";
import type { Player } from "../Player";

export class Gestures {
  private readonly player: Player;
  /** Where the player stands with a motion that doesn't end by itself. */
  private place: Tile | undefined;

  constructor(player: Player) {
    this.player = player;
  }

  /** Answers whether the button stands for a gesture. */
  press(button: number): boolean {
    const emote = emoteOf(button);
    if (!emote) return false;
    const [, motion] = emote;
    this.show(motion);
    if (motion === "waving") this.player.deeds.achieve("waved");
    return true;
  }

  show(motion: MotionName): void {
    this.animate(sequence(motion));
    this.place = isEndless(motion) ? this.player.body.spot() : undefined;
  }

  end(): void {
    if (this.place) this.animate(NONE);
    this.place = undefined;
  }

  /** Whoever walks does nothing else. */
  tick(): void {
    if (this.place && distance(this.place, this.player.body.spot()) > 0) this.end();
  }

  private animate(id: number): void {
    this.player.news = { ...this.player.news, animation: { id } };
  }
}
