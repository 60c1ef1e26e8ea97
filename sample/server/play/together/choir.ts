// What players do in the tab of the choirs, and with the register of their friends in it.
import {
  BEETLE,
  CHAIRS,
  FIRST_SINGER,
  FRIENDS,
  GIVE,
  JOIN,
  LEAVE,
  REGISTER,
} from "../../../content/interfaces/together/choir";
import { COINS } from "../../../content/items/items";
import type { Singer } from "../../choirTab";
import { otherPlayer, proposeFriend, proposeIgnored, reportBug } from "../../packets/clan";
import { askAmount, askName } from "../../packets/screens";
import type { Player } from "../Player";

/** Answers whether the button was one of the choirs'. */
export function pressChoir(player: Player, button: number, isOption: boolean): boolean {
  const { choirs } = player.body;
  // Asks for the name first; nothing is joined here yet.
  if (button === JOIN) player.send(askName(""));
  else if (button === LEAVE) choirs.leave(player.body);
  else if (button === GIVE) player.ask(askAmount(), (amount) => give(player, amount));
  else if (button === FRIENDS) player.screens.open(REGISTER);
  else if (button === BEETLE) {
    player.send(reportBug());
    player.say("You report the bug. It has been in the choir for longer than you.");
  } else if (button >= FIRST_SINGER && button < FIRST_SINGER + CHAIRS) {
    // Chairs count from 0: the button FIRST_SINGER + 2 is chair 2. An empty one does nothing, but
    // the button still counts as the choirs'.
    const singer = choirs.on(button - FIRST_SINGER, player.body);
    if (singer) address(player, singer, isOption);
  } else return false;
  return true;
}

/**
 * The space belongs to the mark: "[CN] Larks" renames to "Larks", while "[CN]Larks" is not taken
 * as an instruction.
 */
const [NEW_NAME, NEW_LEADER] = ["[CN] ", "[NC] "];

/** Answers whether the player has told a choir something. */
export function instructChoir({ body }: Player, text: string): boolean {
  if (text.startsWith(NEW_NAME)) body.choirs.rename(body, text.slice(NEW_NAME.length));
  else if (text.startsWith(NEW_LEADER)) body.choirs.handOver(body, text.slice(NEW_LEADER.length));
  else return false;
  return true;
}

/**
 * A plain click proposes a friend, the option somebody to ignore.
 */
function address(player: Player, { index, name }: Singer, ignores: boolean): void {
  if (index === player.body.index) {
    player.say("You and yourself are on good terms already.");
    return;
  }
  // A singer may have no index; the proposal then goes out by name alone.
  if (index !== undefined) player.send(otherPlayer(index));
  player.send(ignores ? proposeIgnored(name) : proposeFriend(name));
}

function give(player: Player, amount: number): void {
  // Whoever offers 50 and has 20 gives 20.
  const coins = Math.min(amount, player.coins);
  if (coins === 0) player.say("You turn out your pockets. There is a button.");
  else if (player.body.choirs.give(player.body, coins)) {
    // Taken only once the choir has accepted them, so a player without a choir loses nothing.
    player.carried.remove(COINS, coins);
    player.say("The choir thanks you. Rank has nothing to do with it.");
  } else player.say("You sing alone, and keep your coins.");
}
