// Whom a player can have to do with: another player, or a traveller who comes by.
import type { Stack } from "../../packets/items";
import type { Tile } from "../../packets/packet";
import type { PlayerNews } from "../../packets/players";
import type { Container, Slot } from "../goods/Container";
import type { Deal } from "./Deal";
import type { Fight } from "./Fight";

export type Wish = "trade" | "duel" | "dice" | "party" | "dungeon";

/** What one asks another for. */
export interface Request {
  readonly wish: Wish;
  /** In place of the usual ones. */
  readonly words?: string;
  /** Of which kind the party is. */
  readonly party?: string;
  /** Where it will be; without it one goes along with whoever has asked. */
  readonly at?: Tile;
  /** What whoever has asked has to say when somebody comes. */
  readonly leads?: string;
}

export interface Fellow {
  readonly index: number;
  readonly name: string;
  readonly carried: Container;
  readonly worn: readonly Slot[];
  /** Has no time for others now. */
  readonly isBusy: boolean;
  /** What they have asked for last, and whom. */
  request: (Request & { readonly of: Fellow }) | undefined;
  spot(): Tile;
  hear(request: Request, from: Fellow): void;
  tell(words: string): void;
  /** Does something that others see. */
  show(news: PlayerNews): void;
  sitDown(deal: Deal): void;
  /** Something has changed on the table. */
  look(): void;
  getUp(): void;
  /** Makes room for somebody on the same tile. */
  stepAside(): void;
  fight(fight: Fight | undefined): void;
  receive(stacks: readonly Stack[]): void;
}
