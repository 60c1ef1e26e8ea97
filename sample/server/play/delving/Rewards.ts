// The old hen's shop. She counts the tokens herself.
import {
  BUY,
  PARTS_OF_REWARD,
  REWARD_CELLS,
  REWARDS_SHOP,
  TOKENS_LEFT,
} from "../../../content/interfaces/delving/rewards";
import { rewardPrices, rewards } from "../../../content/items/rewards";
import { componentText } from "../../packets/components";
import { askNumber } from "../../packets/screens";
import { SKILL } from "../../packets/status";
import type { Player } from "../Player";
import { inWords } from "./counting";

/** The last reward isn't a thing: tokens become experience. */
const WISDOM = rewardPrices.length - 1;
const EXPERIENCE_FOR_TOKEN = 10;

/**
 * Remembers the chosen cell until BUY is pressed, then sells a thing or asks how many tokens to
 * turn into experience. Both ways pay through pay, which keeps the number on the screen in step.
 */
export class Rewards {
  /**
   * Delving adds to it directly when a floor ends, without telling the client; open does that.
   */
  tokens = 0;
  private readonly player: Player;
  /** By its place in the grid. The client goes on showing it when the shop opens again. */
  private chosen: number | undefined;

  constructor(player: Player) {
    this.player = player;
  }

  open(): void {
    this.player.screens.openStone(REWARDS_SHOP);
    this.tellTokens();
  }

  /** Answers whether it was something in the shop. */
  press(button: number, child: number): boolean {
    // A cell consists of several children in a row. Were there 4 to a cell, child 9 would belong
    // to reward 2.
    if (button === REWARD_CELLS) this.chosen = Math.floor(child / PARTS_OF_REWARD);
    else if (button === BUY) this.buy();
    else return false;
    return true;
  }

  private buy(): void {
    const { player, chosen } = this;
    const reward = chosen === undefined ? undefined : rewardPrices[chosen];
    if (!reward) {
      player.say("The hen waits for you to choose something.");
      return;
    }
    // Comes before the checks of level and cost, as the player names the price; learn sees to the
    // limit.
    if (chosen === WISDOM) {
      player.ask(askNumber("How many tokens do you give?"), (amount) => this.learn(amount));
      return;
    }
    const { item, level, cost } = reward;
    if (player.skills.levelOf(SKILL.delving) < level) player.say("The hen looks you up and down.");
    else if (this.tokens < cost) player.say("You don't have enough tokens.");
    else {
      this.pay(cost);
      player.receive(item, 1);
      player.say(`The hen pushes it over: ${rewards.get(item)?.name}.`);
    }
  }

  private learn(amount: number): void {
    // Uses the tokens there are when the answer comes: 500 offered out of 320 pays 320, for 3200
    // experience.
    const paid = Math.min(amount, this.tokens);
    if (paid === 0) return;
    this.pay(paid);
    this.player.send(...this.player.skills.learn(SKILL.delving, paid * EXPERIENCE_FOR_TOKEN));
    this.player.say("The hen tells you something about floors.");
  }

  /**
   * Doesn't check the sum; both callers make sure that it is there.
   */
  private pay(tokens: number): void {
    this.tokens -= tokens;
    this.tellTokens();
  }

  private tellTokens(): void {
    this.player.send(componentText(TOKENS_LEFT, inWords(this.tokens)));
  }
}
