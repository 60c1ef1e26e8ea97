// The small deeds that players have done in the village, and how often. The first time counts as an achievement.
import { DEEDS, type Deed, deedVariable } from "../../../content/interfaces/journal/deeds";
import { setting } from "../../packets/variables";
import type { Player } from "../Player";
import { praise } from "./praise";

/** Can be read on parchment, and on the phone's dark chat box. */
const COLOUR = "c44a22";

export class Deeds {
  private readonly player: Player;
  private readonly done = new Map<Deed, number>();

  constructor(player: Player) {
    this.player = player;
  }

  achieve(deed: Deed): void {
    const { player, done } = this;
    const times = this.timesDone(deed) + 1;
    done.set(deed, times);
    if (times > 1) return;
    player.send(setting(deedVariable(deed), 1));
    player.say(`<col=${COLOUR}>Achievement: ${DEEDS[deed]}.`);
    praise(player, done.size);
  }

  show(): void {
    for (const deed of this.done.keys()) this.player.send(setting(deedVariable(deed), 1));
  }

  timesDone(deed: Deed): number {
    return this.done.get(deed) ?? 0;
  }
}
