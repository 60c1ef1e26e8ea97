// What two arrange with each other at a table: to trade, or to fight for what lies there.
import { INVENTORY_SLOTS } from "../../../content/interfaces/goods/belongings";
import { STAKE_SLOTS } from "../../../content/interfaces/together/duel";
import { worthOf } from "../goods/Shops";
import type { Fellow } from "./Fellow";
import { Fight } from "./Fight";
import { type Side, Table } from "./Table";

/**
 * The keys are also the kinds of deal there are, as the type of kind is taken from them.
 */
const SLOTS = { trade: INVENTORY_SLOTS, duel: STAKE_SLOTS } as const;

/**
 * One deal is shared by both parties. Each change goes to the table and is then shown to both by
 * tell(). It closes once, through conclude() or leave(), and both get up before a fight begins or
 * anybody hears how it ended.
 */
export class Deal {
  readonly kind: keyof typeof SLOTS;
  readonly parties: readonly [Fellow, Fellow];
  readonly table: Table;
  /** Of a duel. */
  hasStake = false;
  /**
   * Once set, accept() and leave() return at once, so a late press can't close the same deal
   * twice.
   */
  private isOver = false;

  /**
   * The table gets the belongings in the order of the parties. sideOf() relies on that, as it
   * finds a side by the party's position.
   */
  constructor(kind: Deal["kind"], parties: readonly [Fellow, Fellow]) {
    const [one, other] = parties;
    this.kind = kind;
    this.parties = parties;
    this.table = new Table([one.carried, other.carried], SLOTS[kind]);
  }

  begin(): void {
    for (const party of this.parties) party.sitDown(this);
    this.tell();
  }

  /**
   * Compares by identity, so it has to be given the very object that sits in parties.
   */
  partnerOf(party: Fellow): Fellow {
    const [one, other] = this.parties;
    return party === one ? other : one;
  }

  sideOf(party: Fellow): Side {
    return this.table.sides[this.parties.indexOf(party)];
  }

  /** What one has laid down is worth so many coins. */
  worthOf(party: Fellow): number {
    return this.sideOf(party).stacks.reduce((sum, stack) => sum + worthOf(stack), 0);
  }

  lay(party: Fellow, item: number, amount: number): void {
    // In a duel nothing can be laid down until the stake has been switched on. A trade skips this
    // check.
    if (this.kind === "duel" && !this.hasStake) return;
    this.table.lay(this.sideOf(party), item, amount);
    this.tell();
  }

  takeBack(party: Fellow, item: number, amount: number): void {
    this.table.takeBack(this.sideOf(party), item, amount);
    this.tell();
  }

  /** Without a stake everybody takes back what they have put in. */
  switchStake(party: Fellow): void {
    this.hasStake = !this.hasStake;
    // Both sides are cleared whichever way the stake is switched, on as well as off.
    for (const { laid } of this.table.sides) laid.become(laid.empty(STAKE_SLOTS));
    this.table.change(this.sideOf(party));
    this.tell();
  }

  accept(party: Fellow): void {
    if (this.isOver) return;
    if (this.table.agree(this.sideOf(party))) this.conclude();
    else this.tell();
  }

  /** One of them no longer wants to. */
  leave(party: Fellow): void {
    if (this.isOver) return;
    this.end();
    this.partnerOf(party).tell(`${party.name} has left the table.`);
  }

  /**
   * A duel gathers the stakes into a pot, and a trade swaps the goods. The exchange is tried only
   * for a trade, because && stops before it otherwise. If either fails, both sides are marked as
   * changed, both players are told why, and the deal stays open.
   */
  private conclude(): void {
    const { kind, parties, table } = this;
    const pot = kind === "duel" ? table.collect() : undefined;
    if (!pot && !(kind === "trade" && table.exchange())) {
      for (const side of table.sides) table.change(side);
      for (const party of parties)
        party.tell("That can't be done: there is no room for it all, or some of it is gone.");
      this.tell();
      return;
    }
    this.end();
    if (pot) new Fight(parties, pot).begin();
    else for (const party of parties) party.tell("You have traded.");
  }

  private end(): void {
    // Comes before anybody gets up, so that a leave() arriving in the course of it finds the deal
    // closed.
    this.isOver = true;
    for (const party of this.parties) party.getUp();
  }

  private tell(): void {
    for (const party of this.parties) party.look();
  }
}
