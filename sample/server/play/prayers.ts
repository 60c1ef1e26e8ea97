// Prayers that the player switches on and off. The client has ticked a prayer by the time it tells of it, so
// one that can't be had is unticked again. The orb beside the minimap switches several at once.
import {
  PRAYER_BOOK,
  PRAYERS,
  prayerOf,
  prayerVariable,
  quickPrayerOf,
  quickPrayerVariable,
} from "../../content/interfaces/prayers";
import { SKILL, sideTab } from "../packets/status";
import { setting } from "../packets/variables";
import type { Player } from "./Player";

const NO_ICON = -1;
const PRAYER_TAB = 5;
/** What the orb's menu presses. */
const ORB = { choose: 5000, stop: 5001, start: 5002 } as const;

export class Prayers {
  private readonly on = new Set<number>();
  private readonly quick = new Set<number>();
  private choosing = false;

  /** Answers whether it was a prayer's button. */
  press(player: Player, button: number): boolean {
    if (prayerOf(button) in PRAYERS) this.toggle(player, prayerOf(button));
    else if (quickPrayerOf(button) in PRAYERS) this.choose(player, quickPrayerOf(button));
    else if (button === ORB.choose) this.turnPage(player);
    else if (button === ORB.start) for (const at of this.quick) this.start(player, at);
    else if (button === ORB.stop) for (const at of this.on) this.stop(player, at);
    else return false;
    this.showOverHead(player);
    return true;
  }

  private toggle(player: Player, at: number): void {
    if (this.on.has(at)) this.stop(player, at);
    else if (isAllowed(player, at)) this.start(player, at);
    else player.send(setting(prayerVariable(at), 0));
  }

  private choose(player: Player, at: number): void {
    if (!this.quick.delete(at) && isAllowed(player, at)) this.quick.add(at);
    player.send(setting(quickPrayerVariable(at), this.quick.has(at) ? 1 : 0));
    player.say(`QUICKPRAYERS##${this.quick.size > 0}`);
  }

  /** The client opens the page to choose from by itself, but doesn't turn back. */
  private turnPage(player: Player): void {
    this.choosing = !this.choosing;
    if (!this.choosing) player.send(sideTab(PRAYER_TAB, PRAYER_BOOK));
  }

  private start(player: Player, at: number): void {
    for (const other of this.on) {
      if (PRAYERS[other].sign === PRAYERS[at].sign) this.stop(player, other);
    }
    this.on.add(at);
    player.send(setting(prayerVariable(at), 1));
    player.achieve("prayed");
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

function isAllowed(player: Player, at: number): boolean {
  const { level, name } = PRAYERS[at];
  const allowed = player.skills.levelOf(SKILL.prayer) >= level;
  if (!allowed) player.say(`You need a Prayer level of ${level} for ${name}.`);
  return allowed;
}
