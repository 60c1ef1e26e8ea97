// Lets players make things of metal, one piece after the other, as long as they stay and have what it takes.
import {
  AMOUNT,
  AMOUNTS,
  CARD_ROW,
  CARDS,
  cardItemOf,
  cardNameOf,
  cardNeedsOf,
  cardOf,
  FIRST_AMOUNT,
  FORGE,
  WORK,
  WORK_BAR,
} from "../../../content/interfaces/square/forge";
import { type ItemName, itemNumber } from "../../../content/items/items";
import { RECIPES, type Recipe } from "../../../content/items/recipes";
import { componentItem, componentText, scrollComponent } from "../../packets/components";
import { progressBar } from "../../packets/progress";
import { setting } from "../../packets/variables";
import { fillBar } from "../bars";
import { nameOf } from "../goods/belongings";
import { MOST } from "../goods/Container";
import type { Player } from "../Player";

/** The things are shown half as large again as in the inventory. */
const SIZE = 150;
/**
 * This decides how far the list scrolls. Recipes are divided by it and rounded up, so seven
 * recipes take three rows and the last, half-empty row can still be reached.
 */
const CARDS_IN_A_ROW = 3;
/**
 * The chosen amount button picks an entry by its position. MOST only sets an upper limit, since
 * the work also ends as soon as the materials run out.
 */
const PIECES = [1, 5, MOST];
const SMITHING = 13;
const GAIN = 12;
const TICKS = 4;

/**
 * One run of work at the forge. `left` includes the piece being made now, and `ticks` counts only
 * towards that piece.
 */
interface Work {
  readonly recipe: Recipe;
  left: number;
  ticks: number;
}

export class Forge {
  private readonly player: Player;
  /**
   * A position in PIECES, not a number of pieces: 1 stands for five. It outlasts the closing of
   * the window, and open() sends it to the client again.
   */
  private amount = 0;
  private work: Work | undefined;

  constructor(player: Player) {
    this.player = player;
  }

  open(): void {
    const { player } = this;
    RECIPES.forEach(({ makes, inWords }, at) => {
      player.send(
        componentItem(cardItemOf(at), itemNumber(makes), SIZE),
        componentText(cardNameOf(at), nameOf(itemNumber(makes))),
        componentText(cardNeedsOf(at), inWords),
      );
    });
    player.send(
      scrollComponent(CARDS, Math.ceil(RECIPES.length / CARDS_IN_A_ROW) * CARD_ROW),
      setting(AMOUNT, this.amount),
    );
    // Resting also stops work that is still under way, so opening the forge again begins with an
    // empty bar.
    this.rest("The fire is hot.");
    player.screens.open(FORGE);
  }

  /** Answers whether it was a button of the forge. */
  press(button: number): boolean {
    // A button outside the cards gives undefined here, and only then is it tried as an amount.
    const recipe = RECIPES[button - cardOf(0)];
    const amount = button - FIRST_AMOUNT;
    if (recipe) this.begin(recipe);
    else if (amount in AMOUNTS) this.amount = amount;
    else return false;
    return true;
  }

  tick(): void {
    const { player, work } = this;
    if (!work) return;
    // Materials are taken only when a piece is finished, so leaving halfway costs nothing.
    // Otherwise ticks 1, 2 and 3 fill the bar to 25, 50 and 75 percent, and the fourth finishes
    // the piece.
    if (!player.screens.isOpen(FORGE)) this.stop();
    else if (++work.ticks < TICKS) this.show(work.ticks);
    else this.finish(work);
  }

  private begin(recipe: Recipe): void {
    // The amount is read once, at the start. Choosing another one later affects the next run, not
    // this one.
    if (this.has(recipe)) this.goOn({ recipe, left: PIECES[this.amount], ticks: 0 });
    else this.rest(`That takes: ${recipe.inWords.toLowerCase()}.`);
  }

  private goOn(work: Work): void {
    const { player } = this;
    this.work = work;
    player.gestures.show("hammering");
    player.send(componentText(WORK, `Making: ${nameOf(itemNumber(work.recipe.makes))}`));
    this.show(0);
  }

  private finish({ recipe, left }: Work): void {
    const { player } = this;
    // The player may have dropped something in the meantime.
    if (!this.has(recipe)) {
      this.rest("Something is missing.");
      return;
    }
    // has() has just confirmed every material, so nothing is taken for a piece that can't be made.
    for (const [item, amount] of entriesOf(recipe)) player.carried.remove(itemNumber(item), amount);
    player.carried.add(itemNumber(recipe.makes), 1);
    player.send(...player.skills.learn(SMITHING, GAIN));
    player.refresh();
    // With five chosen, `left` goes 5, 4, 3, 2, 1, and the run ends after the piece made at 1. It
    // ends earlier if the materials don't suffice for another.
    if (left > 1 && this.has(recipe)) this.goOn({ recipe, left: left - 1, ticks: 0 });
    else this.rest("Done. Mind your fingers.");
  }

  private stop(): void {
    // The gesture is ended only if there was work, because rest() comes through here even when the
    // player was idle.
    if (this.work) this.player.gestures.end();
    this.work = undefined;
  }

  private rest(words: string): void {
    this.stop();
    this.player.send(componentText(WORK, words));
    this.show(0);
  }

  private has(recipe: Recipe): boolean {
    return entriesOf(recipe).every(
      ([item, amount]) => this.player.carried.count(itemNumber(item)) >= amount,
    );
  }

  private show(ticks: number): void {
    this.player.send(
      progressBar(WORK_BAR.id, (100 * ticks) / TICKS),
      fillBar(WORK_BAR, ticks, TICKS),
    );
  }
}

/**
 * Object.entries gives the keys as plain strings, so the cast restores the item names that
 * itemNumber is called with.
 */
const entriesOf = ({ from }: Recipe) => Object.entries(from) as [ItemName, number][];
