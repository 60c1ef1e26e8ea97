// A table between two. Each lays things on it, and both have to agree before anything changes hands; until then
// all of it stays in their bags.
import type { Stack } from "../../packets/items";
import type { Container } from "../goods/Container";

/** In server ticks: how long one has to look at a change by the other before agreeing to it. */
const LOOK = 4;

export class Side {
  readonly bag: Container;
  readonly laid: Container;
  hasAgreed = false;
  ticksToLook = 0;

  constructor(bag: Container, slots: number) {
    this.bag = bag;
    this.laid = bag.empty(slots);
  }

  get stacks(): readonly Stack[] {
    return this.laid.slots.filter((slot) => slot !== null);
  }

  /** What is left to lay down. */
  get rest(): Container {
    const rest = this.bag.copy();
    for (const { item, amount } of this.stacks) rest.remove(item, amount);
    return rest;
  }

  get hasAll(): boolean {
    return this.stacks.every(({ item }) => this.bag.count(item) >= this.laid.count(item));
  }
}

export class Table {
  readonly sides: readonly [Side, Side];

  constructor(bags: readonly [Container, Container], slots: number) {
    const [one, other] = bags;
    this.sides = [new Side(one, slots), new Side(other, slots)];
  }

  across(side: Side): Side {
    const [one, other] = this.sides;
    return side === one ? other : one;
  }

  lay(side: Side, item: number, amount: number): void {
    const free = side.bag.count(item) - side.laid.count(item);
    if (side.laid.add(item, Math.min(amount, free)) > 0) this.change(side);
  }

  takeBack(side: Side, item: number, amount: number): void {
    if (side.laid.remove(item, amount) === 0) return;
    side.laid.close();
    this.change(side);
  }

  /** What has been agreed upon no longer holds, and the other has to look at it anew. */
  change(by: Side): void {
    for (const side of this.sides) side.hasAgreed = false;
    this.across(by).ticksToLook = LOOK;
  }

  /** Answers whether both have agreed now. */
  agree(side: Side): boolean {
    if (side.ticksToLook === 0) side.hasAgreed = true;
    return this.sides.every(({ hasAgreed }) => hasAgreed);
  }

  /** Gives each what the other has laid down: all of it, or nothing to anybody. */
  exchange(): boolean {
    const [one, other] = this.sides;
    const [ones, others] = [one.rest, other.rest];
    const hasRoom =
      other.stacks.every(({ item, amount }) => ones.add(item, amount) === amount) &&
      one.stacks.every(({ item, amount }) => others.add(item, amount) === amount);
    if (!hasRoom || !one.hasAll || !other.hasAll) return false;
    one.bag.become(ones);
    other.bag.become(others);
    return true;
  }

  /** Takes away from both what they have laid down: all of it, or nothing from anybody. */
  collect(): readonly Stack[] | undefined {
    if (!this.sides.every(({ hasAll }) => hasAll)) return undefined;
    const pot = this.sides.flatMap(({ stacks }) => stacks);
    for (const { bag, rest } of this.sides) bag.become(rest);
    return pot;
  }
}
