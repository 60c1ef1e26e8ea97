// One asks another for something; if the other has just asked for the same, they begin.
import { Deal } from "./Deal";
import { rollDice } from "./dice";
import type { Fellow, Request, Wish } from "./Fellow";

export function propose(from: Fellow, to: Fellow, request: Request): void {
  const asked = to.request;
  if (to.isBusy) from.tell(`${to.name} is busy at the moment.`);
  else if (asked?.of === from && isAnswer(request.wish, asked.wish)) {
    from.request = undefined;
    to.request = undefined;
    begin(asked.wish, from, to);
  } else {
    from.request = { ...request, of: to };
    to.hear(request, from);
  }
}

/** Clients accept a game of dice as they do a duel. */
const isAnswer = (wish: Wish, asked: Wish): boolean =>
  wish === asked || (wish === "duel" && asked === "dice");

function begin(wish: Wish, one: Fellow, other: Fellow): void {
  if (wish === "dice") rollDice(one, other);
  else if (wish === "trade" || wish === "duel") new Deal(wish, [one, other]).begin();
}
