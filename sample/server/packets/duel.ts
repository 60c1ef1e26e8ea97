// Commands for the window in which two agree upon a duel. They travel as texts; the component that the packet
// names doesn't matter.
import { componentText } from "./components";
import type { GamePacket } from "./packet";

const ANY = 0;

/** The text may not be empty. */
export const duelText = (id: number, text: string): GamePacket =>
  componentText(ANY, `[DUELSTRING${id}##${text}`);

/** Something has changed: who wants to accept has to wait. */
export const duelWait = (changed: number): GamePacket => componentText(ANY, `[DUELT${changed}`);

/** Ticks off that there is a stake, and shows what the player can put in. */
export const duelStake = (isSet: boolean): GamePacket => componentText(ANY, `[DUEL${isSet}`);

/** Shows the player's own things beside the window, or the opponent's. */
export const duelOwnThings = (shown: boolean): GamePacket => componentText(ANY, `[SWIT]${shown}`);
