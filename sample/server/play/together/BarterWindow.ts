/*
 * Shows one player's view of a trade and passes the buttons on to the deal that both players
 * share. The names are written once, when the window is made, since they stay the same. The worth
 * of both sides and the state of the agreement are written again at each show(). A press changes
 * nothing here: the deal acts on it.
 */
import {
  ACCEPT_BARTER,
  BARTER,
  BARTER_INVENTORY,
  BARTER_SIDE,
  BARTER_STATE,
  BARTER_TITLE,
  DECLINE_BARTER,
  OWN_GOODS,
  OWN_WORTH,
  THEIR_GOODS,
  THEIR_NAME,
  THEIR_WORTH,
} from "../../../content/interfaces/together/barter";
import { componentText } from "../../packets/components";
import type { Player } from "../Player";
import type { Deal } from "./Deal";
import { DealWindow } from "./DealWindow";
import type { Fellow } from "./Fellow";

export class BarterWindow extends DealWindow {
  constructor(player: Player, deal: Deal, me: Fellow) {
    const grids = { bag: BARTER_INVENTORY, laid: OWN_GOODS, theirs: THEIR_GOODS };
    super(player, deal, me, [BARTER, BARTER_SIDE], grids);
    player.send(
      componentText(BARTER_TITLE, `Trading with ${this.partner.name}`),
      componentText(THEIR_NAME, `${this.partner.name} gives`),
    );
  }

  show(): void {
    const { deal, me, partner, player } = this;
    const worth = (fellow: Fellow) => `Worth ${deal.worthOf(fellow)} coins at the stalls`;
    // The lines of the state are joined by a backslash and an n, two characters in the text, and
    // not by a real line break.
    player.send(
      componentText(OWN_WORTH, worth(me)),
      componentText(THEIR_WORTH, worth(partner)),
      componentText(BARTER_STATE, this.state.join("\\n")),
    );
    player.refresh();
  }

  press(button: number): boolean {
    if (button === ACCEPT_BARTER) this.deal.accept(this.me);
    else if (button === DECLINE_BARTER) this.deal.leave(this.me);
    else return false;
    return true;
  }
}
