// Two roll a die each; the higher one wins a few coins.
import { COINS } from "../../../content/items/items";
import type { Fellow } from "./Fellow";
import { Table } from "./Table";

const STAKE = 5;
const FACES = ["one", "two", "three", "four", "five", "six"] as const;

/**
 * Gives 0 to 5, the place of the face in the list: 0 is "one".
 */
const roll = (): number => Math.floor(Math.random() * FACES.length);

export function rollDice(one: Fellow, other: Fellow): void {
  const outcome = play(one, other);
  for (const player of [one, other]) player.tell(outcome);
}

function play(one: Fellow, other: Fellow): string {
  const players = [one, other];
  // Checked for both before rolling, as either may have to pay.
  const poor = players.find(({ carried }) => carried.count(COINS) < STAKE);
  if (poor) return `${poor.name} doesn't have ${STAKE} coins.`;
  const rolls = players.map(roll);
  players.forEach((player, at) => {
    player.show({ exclaims: `*rolls a ${FACES[rolls[at]]}*` });
  });
  const rolled = `${one.name} rolls a ${FACES[rolls[0]]}, ${other.name} a ${FACES[rolls[1]]}`;
  if (rolls[0] === rolls[1]) return `${rolled}. Nobody wins.`;

  const winner = rolls[0] > rolls[1] ? 0 : 1;
  const { name } = players[winner];
  // Serves only to move the coins in one piece, so one slot is enough. exchange() doesn't ask for
  // agreement, and none is given.
  const table = new Table([one.carried, other.carried], 1);
  // The loser pays: with rolls 2 and 4 the winner is 1, so side 0 lays down the 5 coins.
  table.lay(table.sides[1 - winner], COINS, STAKE);
  // Without room nothing moves, and the loser keeps the coins.
  if (!table.exchange()) return `${rolled}. ${name} has no room for the coins.`;
  return `${rolled}: ${STAKE} coins for ${name}.`;
}
