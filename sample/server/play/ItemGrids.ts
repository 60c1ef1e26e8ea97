// The grids of items in interfaces. The client is told of the slots that have changed since the last time.
import { INVENTORY, WORN } from "../../content/interfaces/goods/belongings";
import { itemContainer, itemSlots } from "../packets/items";
import type { Slot } from "./goods/Container";
import type { Player } from "./Player";

export class ItemGrids {
  private readonly player: Player;
  private readonly sources: Map<number, () => readonly Slot[]>;
  /** What the client has been told. */
  private readonly shown = new Map<number, readonly Slot[]>();

  constructor(player: Player) {
    this.player = player;
    this.sources = new Map([
      [INVENTORY, () => player.carried.slots],
      [WORN, () => player.worn.slots],
    ]);
  }

  /** Lets a grid show these slots from now on. */
  display(component: number, slots: () => readonly Slot[]): void {
    this.sources.set(component, slots);
    this.shown.delete(component);
  }

  /** Tells all slots anew: the client may have moved something by itself. */
  showAgain(component: number): void {
    this.shown.delete(component);
  }

  /** Tells all slots of all grids anew. */
  showAllAgain(): void {
    this.shown.clear();
  }

  refresh(): void {
    for (const [component, slots] of this.sources) {
      const now = [...slots()];
      const before = this.shown.get(component);
      this.shown.set(component, now);
      if (before?.length !== now.length) this.player.send(itemContainer(component, now));
      else {
        const changed = now.flatMap((slot, at) =>
          isSame(slot, before[at]) ? [] : [[at, slot] as const],
        );
        if (changed.length > 0) this.player.send(itemSlots(component, new Map(changed)));
      }
    }
  }
}

const isSame = (a: Slot, b: Slot | undefined) => a?.item === b?.item && a?.amount === b?.amount;
