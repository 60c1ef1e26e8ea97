// Prayers that the player switches on and off. The client has ticked a prayer by the time it tells of it, so
// one that can't be had is unticked again. The orb beside the minimap switches several at once.
import {
  PRAYER_BOOK,
  PRAYERS,
  prayerOf,
  prayerVariable,
  quickPrayerOf,
  quickPrayerVariable,
} from "../../../content/interfaces/fighting/prayers";
import { SKILL, sideTab } from "../../packets/status";
import { setting } from "../../packets/variables";
import type { Player } from "../Player";

/** Darkens the orb. */
const QUICK_PRAYERS_OFF = "[QUICKPRAYEROFF]";
const NO_ICON = -1;
const PRAYER_TAB = 5;
/** Each takes a point in so many server ticks. */
const TICKS_PER_POINT = 20;
/** What the orb's menu presses. */
const ORB = { choose: 5000, stop: 5001, start: 5002 } as const;

export class Prayers {
  private readonly on = new Set<number>();
  private readonly quick = new Set<number>();
  private choosing = false;
  private ticks = 0;

  /** Answers whether it was a prayer's button. */
  press(player: Player, button: number): boolean {
    if (prayerOf(button) in PRAYERS) this.toggle(player, prayerOf(button));
    else if (quickPrayerOf(button) in PRAYERS) this.choose(player, quickPrayerOf(button));
    else if (button === ORB.choose) this.turnPage(player);
    else if (button === ORB.start) this.startQuick(player);
    else if (button === ORB.stop) for (const at of this.on) this.stop(player, at);
    else return false;
    this.showAll(player);
    return true;
  }

  /** Tells a new client what the orb would switch on. */
  show(player: Player): void {
    this.choosing = false;
    if (this.quick.size === 0) return;
    for (const at of this.quick) player.send(setting(quickPrayerVariable(at), 1));
    player.say("QUICKPRAYERS##true");
  }

  /** Prayers take points, and end without them. */
  tick(player: Player): void {
    if (this.on.size === 0 || ++this.ticks < TICKS_PER_POINT) return;
    this.ticks = 0;
    const { skills } = player;
    skills.prayer -= this.on.size;
    player.send(skills.show(SKILL.prayer));
    if (skills.prayer > 0) return;
    player.say("You have run out of Prayer points. Nobody is listening any more.");
    this.end(player);
  }

  end(player: Player): void {
    for (const at of this.on) this.stop(player, at);
    this.showAll(player);
  }

  private toggle(player: Player, at: number): void {
    if (this.on.has(at)) this.stop(player, at);
    else if (isAllowed(player, at) && hasPoints(player)) this.start(player, at);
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

  private startQuick(player: Player): void {
    if (hasPoints(player)) for (const at of this.quick) this.start(player, at);
  }

  private start(player: Player, at: number): void {
    for (const other of this.on) {
      if (PRAYERS[other].sign === PRAYERS[at].sign) this.stop(player, other);
    }
    this.on.add(at);
    player.send(setting(prayerVariable(at), 1));
    player.deeds.achieve("prayed");
  }

  private stop(player: Player, at: number): void {
    this.on.delete(at);
    player.send(setting(prayerVariable(at), 0));
  }

  /** The orb shines as long as anybody prays, and others see it over the player's head. */
  private showAll(player: Player): void {
    if (this.on.size === 0) player.say(QUICK_PRAYERS_OFF);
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

function hasPoints(player: Player): boolean {
  const has = player.skills.prayer > 0;
  if (!has) player.say("You have no Prayer points left. The standing stones may help.");
  return has;
}
