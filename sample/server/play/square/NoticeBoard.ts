// What villagers ask for on the notice board, and how far the player has come with it.

import { pins, slips } from "../../../content/art/notices";
import { interfaces } from "../../../content/interfaces";
import {
  ASKER_NAME,
  askerOf,
  NOTICE_SLOTS,
  NOTICES,
  SLIP_PART,
  slipOf,
} from "../../../content/interfaces/square/notices";
import { COINS, type ItemName, itemNumber } from "../../../content/items/items";
import { type VillagerName, villagerKind } from "../../../content/people/villagers";
import { type ButtonChange, changeButtons, componentTooltip } from "../../packets/components";
import { arrowAtNpc } from "../../packets/guidance";
import type { Camera } from "../Camera";
import type { Player } from "../Player";

/**
 * What a notice says and what it takes to fulfil it. `item` and `amount` are what is checked and
 * taken, while `inWords` is only the wording shown for them, so the two have to be changed
 * together.
 */
interface Notice {
  readonly asker: VillagerName;
  readonly name: string;
  readonly title: string;
  readonly lines: readonly [string, string];
  readonly item: ItemName;
  readonly amount: number;
  readonly inWords: string;
  readonly coins: number;
}

/**
 * The position in this list is the slot on the board, and `states` runs parallel to it. open()
 * reads an entry for each slot below NOTICE_SLOTS, so the list must be at least that long.
 */
const WANTED: readonly Notice[] = [
  {
    asker: "trainer",
    name: "Trainer",
    title: "A hat for an old friend",
    lines: ["The wind took the straw man's hat.", "Any straw hat will do."],
    item: "strawHat",
    amount: 1,
    inWords: "a straw hat",
    coins: 30,
  },
  {
    asker: "smith",
    name: "Smith",
    title: "Coal for the fire",
    lines: ["My fire eats more coal", "than I eat bread."],
    item: "coal",
    amount: 3,
    inWords: "three lumps of coal",
    coins: 80,
  },
  {
    asker: "gardener",
    name: "Gardener",
    title: "Carrots, of all things",
    lines: ["Somebody has been in my beds.", "I name no names, but he barks."],
    item: "carrot",
    amount: 4,
    inWords: "four carrots",
    coins: 20,
  },
  {
    asker: "girl",
    name: "Mila",
    title: "A trout for my dog",
    lines: ["He didn't dig up any carrots.", "He only likes fish."],
    item: "trout",
    amount: 1,
    inWords: "a trout",
    coins: 25,
  },
];

/**
 * What is remembered of a notice. It moves from free to taken to done and never back. That a
 * notice is ready isn't stored, because it depends on what the player carries at the moment.
 */
type State = "free" | "taken" | "done";

/**
 * These keys are the states and "ready", which show() works out. COLOURS needs the same four keys.
 */
const TOOLTIPS = { free: "Take on", taken: "Read", ready: "Hand over", done: "Read" } as const;
const COLOURS = { free: 0x8a3322, taken: 0x7a4a08, ready: 0x2c6a24, done: 0x3f5230 } as const;

export class NoticeBoard {
  private readonly player: Player;
  /** Over whom there is an arrow. */
  private lookedFor: number | undefined;
  private readonly states: State[] = WANTED.map(() => "free");

  constructor(player: Player) {
    this.player = player;
  }

  /**
   * The words that stay the same are sent here, once for each opening. Whatever depends on the
   * state is left to show(), which is also used after each press on a slip.
   */
  open(): void {
    for (let slot = 0; slot < NOTICE_SLOTS; slot++) {
      const { name, title, lines, coins } = WANTED[slot];
      const [first, second] = lines;
      this.player.send(
        changeButtons(slipOf(slot), [
          { button: SLIP_PART.title, text: title },
          { button: SLIP_PART.firstLine, text: first },
          { button: SLIP_PART.firstLine + 1, text: second },
          { button: SLIP_PART.reward, text: `Pays ${coins} coins` },
        ]),
        changeButtons(askerOf(slot), [{ button: ASKER_NAME, text: name }]),
      );
      this.show(slot);
    }
    this.player.screens.open(NOTICES);
  }

  /** Answers whether it was a button of the board. */
  press(button: number, camera: Camera): boolean {
    // Both the slip and the name of the asker are buttons, so the pressed number is compared with
    // each slot's two ids to find the slot.
    const slots = WANTED.map((_, slot) => slot);
    const slip = slots.find((slot) => slipOf(slot) === button);
    const asker = slots.find((slot) => askerOf(slot) === button);
    if (slip !== undefined) this.goOn(slip);
    else if (asker !== undefined) this.lookFor(WANTED[asker], camera);
    // Compared with undefined because slot 0 is a valid answer but counts as false.
    return slip !== undefined || asker !== undefined;
  }

  /**
   * One press moves a notice by one step at most. Somebody who already carries three lumps of coal
   * takes the notice on with the first press and hands them over with the second. A press on a
   * taken notice without enough, or on a done one, only shows the board again.
   */
  private goOn(slot: number): void {
    const { player, states } = this;
    const { item, amount, coins, name } = WANTED[slot];
    if (states[slot] === "free") states[slot] = "taken";
    else if (states[slot] === "taken" && this.carried(slot) >= amount) {
      // The state is "done" after this, so the same notice can't pay twice.
      player.carried.remove(itemNumber(item), amount);
      player.receive(COINS, coins);
      states[slot] = "done";
      player.say(`${name} thanks you, and pays ${coins} coins.`);
    }
    // What is carried counts for all of them.
    WANTED.forEach((_, at) => {
      this.show(at);
    });
  }

  /**
   * Finds the asker in the world and points the player there. If the asker isn't found, the board
   * stays open and an earlier arrow is left as it was.
   */
  private lookFor({ asker, name }: Notice, camera: Camera): void {
    const { player } = this;
    const found = player.body.findVillager(villagerKind(asker));
    if (found === undefined) player.say(`${name} isn't about.`);
    else {
      player.screens.close();
      player.send(arrowAtNpc(found));
      camera.glanceAt({ npc: found });
      // Kept so that meet() can tell this villager from others. It is an index, which may be 0,
      // hence the comparison with undefined above.
      this.lookedFor = found;
    }
  }

  /** The player has found somebody. */
  meet(villager: number): void {
    // Meeting anybody else leaves the arrow where it is.
    if (villager !== this.lookedFor) return;
    this.lookedFor = undefined;
    this.player.body.pointOn();
  }

  private carried(slot: number): number {
    return this.player.carried.count(itemNumber(WANTED[slot].item));
  }

  /**
   * Draws the changing parts of a slip from its state and from what the player carries. With two
   * of four carrots a taken notice stays "taken", and with four it is shown as "ready".
   */
  private show(slot: number): void {
    const state = this.states[slot];
    const isReady = state === "taken" && this.carried(slot) >= WANTED[slot].amount;
    const stage = isReady ? "ready" : state;
    // The art is chosen by state, not by stage, so a slip that is ready keeps the paper and pin of
    // a taken one. Only its words, colour and tooltip differ.
    const [paper, hovered] = slips[state].map((one) => interfaces.numberOf(one));
    const pin = interfaces.numberOf(pins[state]);
    const changes: readonly ButtonChange[] = [
      { button: SLIP_PART.paper, kind: 4, sprites: [paper, hovered] },
      { button: SLIP_PART.pin, sprites: [pin, pin] },
      {
        button: SLIP_PART.state,
        text: this.tell(slot, isReady),
        colour: COLOURS[stage],
      },
    ];
    this.player.send(
      changeButtons(slipOf(slot), changes),
      componentTooltip(slipOf(slot), TOOLTIPS[stage]),
    );
  }

  /**
   * `isReady` is handed in by show(), so that the words agree with the colour and tooltip chosen
   * there. Otherwise a taken notice counts, as in "You have 2 of 4".
   */
  private tell(slot: number, isReady: boolean): string {
    const { amount, inWords } = WANTED[slot];
    if (this.states[slot] === "done") return "Done, with many thanks!";
    if (this.states[slot] === "free") return `Wanted: ${inWords}`;
    return isReady ? `Hand over ${inWords}` : `You have ${this.carried(slot)} of ${amount}`;
  }
}
