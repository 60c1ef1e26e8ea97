// The teleports beside the minimap: a question where to, and the way back.
import { inWorld } from "../../content/land/squares";
import { BURST } from "../../content/people/effects";
import type { Player } from "./Player";
import type { Script, Talk } from "./talk/Talk";

const TELEPORTS = 30_064;
const PREVIOUS_TELEPORT = 30_065;

const PLACES = [
  ["The village", 97, 95],
  ["The standing stones", 39, 111],
  ["The mill", 73, 83],
  ["The farm", 152, 101],
] as const;

export class Travel {
  private last = 0;

  /** Answers whether the button was one of the teleports. */
  press(player: Player, talk: Talk, button: number): boolean {
    if (button === TELEPORTS) talk.begin(player, undefined, this.choose(player));
    else if (button === PREVIOUS_TELEPORT) this.go(player, this.last);
    else return false;
    return true;
  }

  private *choose(player: Player): Script {
    const names = PLACES.map(([name]) => name);
    const place = yield { asks: "Where would you like to go?", answers: [...names, "Nowhere."] };
    if (place < PLACES.length) this.go(player, place);
  }

  private go(player: Player, place: number): void {
    const [, x, y] = PLACES[place];
    this.last = place;
    player.body.teleport(inWorld({ x, y }));
    player.news = { ...player.news, graphic: { id: BURST } };
  }
}
