// What the windows of a trade and of a duel have in common: things go onto the table and back with a click.
import { askNumber } from "../../packets/screens";
import type { ItemClick } from "../clicks";
import { MOST } from "../goods/Container";
import type { Player } from "../Player";
import type { Deal } from "./Deal";
import type { Fellow } from "./Fellow";

/** What the options of an item move. */
const AMOUNTS = [1, 5, 10, MOST, "asks"] as const;
const HOW_MANY = askNumber("How many?");

interface Grids {
  /** What the player can lay down, and has laid down. */
  readonly bag: number;
  readonly laid: number;
  readonly theirs: number;
}

export abstract class DealWindow {
  protected readonly player: Player;
  protected readonly deal: Deal;
  protected readonly me: Fellow;
  protected readonly partner: Fellow;
  private readonly screen: number;
  private readonly grids: Grids;

  constructor(
    player: Player,
    deal: Deal,
    me: Fellow,
    screen: readonly [number, number],
    grids: Grids,
  ) {
    this.player = player;
    this.deal = deal;
    this.me = me;
    this.partner = deal.partnerOf(me);
    this.grids = grids;
    this.screen = screen[0];
    const [own, theirs] = [deal.sideOf(me), deal.sideOf(this.partner)];
    player.grids.display(grids.bag, () => own.rest.slots);
    player.grids.display(grids.laid, () => own.laid.slots);
    player.grids.display(grids.theirs, () => theirs.laid.slots);
    player.screens.open(...screen);
  }

  /** The player may have closed it, or opened something else. */
  get isOpen(): boolean {
    return this.player.screens.isOpen(this.screen);
  }

  abstract show(): void;

  /** Answers whether the button was one of the window's. */
  abstract press(button: number): boolean;

  /** Answers whether the item was one of the window's. */
  move({ id, item, option }: ItemClick): boolean {
    const { deal, grids, me, player } = this;
    if (id !== grids.bag && id !== grids.laid) return false;
    const act = (amount: number) => {
      if (!this.isOpen) return;
      if (id === grids.bag) deal.lay(me, item, amount);
      else deal.takeBack(me, item, amount);
    };
    const amount = typeof option === "number" ? AMOUNTS[option] : undefined;
    if (amount === "asks") player.ask(HOW_MANY, act);
    else if (amount !== undefined) act(amount);
    return true;
  }

  /** How things stand, in short lines. */
  protected get state(): readonly string[] {
    const { deal, me, partner } = this;
    const { name } = partner;
    if (deal.sideOf(me).ticksToLook > 0)
      return [`${name} has`, "changed something.", "Look again."];
    if (deal.sideOf(partner).hasAgreed) return [`${name} has`, "accepted."];
    return deal.sideOf(me).hasAgreed ? [`${name} is`, "thinking it over."] : [];
  }
}
