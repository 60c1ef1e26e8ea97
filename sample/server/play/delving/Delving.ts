// What a player can settle about the floors below the inn, and what they have brought back from there.
import {
  CHOSEN,
  CHOSEN_TEXT,
  FLOOR_LIST,
  FLOORS,
  floorOf,
  floorPlace,
  GO_DOWN,
} from "../../../content/interfaces/delving/floorList";
import {
  ADVICE,
  ADVICE_READ,
  DARKNESS,
  DARKNESS_SETTLED,
  DARKNESS_TEXT,
  DARKNESSES,
  darknessOf,
  GATE,
  STANDING,
  TO_ADVICE,
  TO_DARKNESS,
  TO_FLOORS,
  TO_REWARDS,
} from "../../../content/interfaces/delving/gate";
import { TO_GATE } from "../../../content/interfaces/vaults";
import { componentText, moveComponent } from "../../packets/components";
import type { Player } from "../Player";
import { inWords } from "./counting";
import { FloorEnd, type FloorResult } from "./FloorEnd";
import { Rewards } from "./Rewards";

/**
 * Keeps the floor and darkness a player has settled on, and leads button presses to the window
 * they belong to. When a floor is over, finish hands both to the screen for its end, adds the
 * tokens that come back to the shop's, and moves on by one floor. The gate's texts are sent anew
 * whenever it opens, so they follow whatever the other windows changed.
 */
export class Delving {
  readonly rewards: Rewards;
  private readonly player: Player;
  private readonly floorEnd: FloorEnd;
  private floor = 1;
  /**
   * Counts from 1, so a new player starts with the last entry of the list; tellDarkness takes one
   * off to find its words.
   */
  private darkness: number = DARKNESSES.length;

  constructor(player: Player) {
    this.player = player;
    this.rewards = new Rewards(player);
    this.floorEnd = new FloorEnd(player);
  }

  /** The player has come to the end of a floor. */
  finish(result: FloorResult): void {
    // Must come before the floor is raised, as the screen shows the floor that was just finished.
    this.rewards.tokens += this.floorEnd.show(this.floor, this.darkness, result);
    this.floor = Math.min(this.floor + 1, FLOORS);
  }

  /** Answers whether it was a button of these windows. */
  press(button: number, child: number): boolean {
    // Stops at the first that knows the button, so settle sees only what the other two have
    // refused.
    return this.floorEnd.press(button) || this.rewards.press(button, child) || this.settle(button);
  }

  private settle(button: number): boolean {
    const [floor, darkness] = [floorOf(button), darknessOf(button)];
    if (floor !== undefined) {
      this.floor = floor;
      this.tellFloor();
    } else if (darkness !== undefined) {
      this.darkness = darkness;
      this.tellDarkness();
    } else {
      // A button without a door opens nothing and answers false.
      const open = this.doors.get(button);
      open?.();
      return open !== undefined;
    }
    return true;
  }

  private openGate(): void {
    // Paired with STANDING by position, so the order of both has to agree.
    const standing = [this.floor, this.darkness, this.rewards.tokens].map(inWords);
    this.player.send(...STANDING.map((id, at) => componentText(id, standing[at])));
    this.player.screens.openStone(GATE);
  }

  /**
   * Fields are set up before the body of the constructor runs, when player and rewards are still
   * undefined. That is why each door is a function that reads them when pressed.
   */
  private readonly doors: ReadonlyMap<number, () => void> = new Map([
    ...[TO_GATE, GO_DOWN, DARKNESS_SETTLED, ADVICE_READ].map(
      (button) => [button, () => this.openGate()] as const,
    ),
    [
      TO_FLOORS,
      () => {
        this.player.screens.openStone(FLOOR_LIST);
        this.tellFloor();
      },
    ],
    [
      TO_DARKNESS,
      () => {
        this.player.screens.openStone(DARKNESS);
        this.tellDarkness();
      },
    ],
    [TO_REWARDS, () => this.rewards.open()],
    [TO_ADVICE, () => this.player.screens.openStone(ADVICE)],
  ]);

  private tellFloor(): void {
    this.player.send(
      componentText(CHOSEN_TEXT, `Floor ${this.floor}`),
      moveComponent(CHOSEN, floorPlace(this.floor)),
    );
  }

  private tellDarkness(): void {
    this.player.send(componentText(DARKNESS_TEXT, `Now: ${DARKNESSES[this.darkness - 1]}`));
  }
}
