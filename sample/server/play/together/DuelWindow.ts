/*
 * Shows one player the window of a duel and turns its buttons into calls on the deal that both
 * share. The base class connects the item grids and opens the screens; the partner's name and worn
 * things are set up once after that, and show() sends anew whatever can change. Agreement, stake
 * and looking time are read from the deal each time.
 */
import {
  AGREE,
  DUEL,
  DUEL_AGAINST,
  DUEL_INVENTORY,
  DUEL_SIDE,
  DUEL_STATE,
  FOR_A_STAKE,
  OPPONENT_NAME,
  OPPONENT_WORN,
  OWN_BUSINESS,
  OWN_STAKE,
  STAKES,
  THEIR_STAKE,
  THEIR_STAKE_NAME,
} from "../../../content/interfaces/together/duel";
import { componentText, hideComponents } from "../../packets/components";
import { duelOwnThings, duelStake, duelText, duelWait } from "../../packets/duel";
import type { Player } from "../Player";
import type { Deal } from "./Deal";
import { DealWindow } from "./DealWindow";
import type { Fellow } from "./Fellow";

export class DuelWindow extends DealWindow {
  /**
   * Belongs to this window and not to the deal: switching it neither touches an agreement nor
   * reaches the partner.
   */
  private mindsOwnBusiness = true;

  constructor(player: Player, deal: Deal, me: Fellow) {
    const grids = { bag: DUEL_INVENTORY, laid: OWN_STAKE, theirs: THEIR_STAKE };
    super(player, deal, me, [DUEL, DUEL_SIDE], grids);
    const { name, worn } = this.partner;
    player.grids.display(OPPONENT_WORN, () => worn.filter((slot) => slot !== null));
    player.send(
      duelText(DUEL_AGAINST, `You and ${name}`),
      duelText(THEIR_STAKE_NAME, `${name} puts in`),
      duelText(OPPONENT_NAME, name),
    );
  }

  show(): void {
    const { deal, me, mindsOwnBusiness, player } = this;
    const { hasStake } = deal;
    // While this lasts, a wait takes the place of "Accept"; the show() at the end of the countdown
    // brings the word back.
    const mustLook = deal.sideOf(me).ticksToLook > 0;
    const [stake, ownThings] = [duelStake(hasStake), duelOwnThings(mindsOwnBusiness)];
    player.send(
      // Both say what stands beside the window; the last one counts.
      ...(mindsOwnBusiness ? [ownThings, stake] : [stake, ownThings]),
      hideComponents(STAKES.first, STAKES.last, !hasStake),
      componentText(DUEL_STATE, this.state.join(" ")),
      mustLook ? duelWait(hasStake ? THEIR_STAKE : FOR_A_STAKE) : componentText(AGREE, "Accept"),
    );
    player.refresh();
  }

  press(button: number): boolean {
    if (button === AGREE) this.deal.accept(this.me);
    else if (button === FOR_A_STAKE) this.deal.switchStake(this.me);
    else if (button === OWN_BUSINESS) {
      // The deal knows nothing of this switch, so the window has to redraw itself.
      this.mindsOwnBusiness = !this.mindsOwnBusiness;
      this.show();
    } else return false;
    return true;
  }
}
