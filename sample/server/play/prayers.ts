// Prayers that the player switches on and off. The client has ticked a prayer by the time it tells of it, so
// one that can't be had is unticked again.
import { PRAYERS, prayerOf, prayerVariable } from "../../content/interfaces/prayers";
import { SKILL } from "../packets/status";
import { setting } from "../packets/variables";
import type { Player } from "./Player";
import { levelOf } from "./skills";

const NO_ICON = -1;

export class Prayers {
  private readonly on = new Set<number>();

  /** Answers whether it was a prayer's button. */
  press(player: Player, button: number): boolean {
    const at = prayerOf(button);
    const prayer = PRAYERS[at];
    if (prayer === undefined) return false;
    if (levelOf(SKILL.prayer) < prayer.level) {
      player.send(setting(prayerVariable(at), 0));
      player.say(`You need a Prayer level of ${prayer.level} for ${prayer.name}.`);
      return true;
    }
    if (!this.on.delete(at)) {
      for (const other of this.on)
        if (PRAYERS[other].sign === prayer.sign) this.stop(player, other);
      this.on.add(at);
      player.achieve("prayed");
    }
    player.send(setting(prayerVariable(at), this.on.has(at) ? 1 : 0));
    this.showOverHead(player);
    return true;
  }

  private stop(player: Player, at: number): void {
    this.on.delete(at);
    player.send(setting(prayerVariable(at), 0));
  }

  private showOverHead(player: Player): void {
    const icon = [...this.on].flatMap((at) => PRAYERS[at].overhead ?? [])[0] ?? NO_ICON;
    if (icon === player.prayerIcon) return;
    player.prayerIcon = icon;
    player.dress();
  }
}
