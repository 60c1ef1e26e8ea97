// What belongs to a player while the world runs: their things, their skills, and what they show of
// themselves. All that they do goes through here to their client.
import { BANK_SIZE } from "../../content/interfaces/goods/bank";
import { INVENTORY_SLOTS } from "../../content/interfaces/goods/belongings";
import { RECIPES } from "../../content/interfaces/goods/dye";
import { COINS } from "../../content/items/items";
import { packColour } from "../../encode/colour";
import { message } from "../packets/chat";
import type { GamePacket } from "../packets/packet";
import type { PlayerNews } from "../packets/players";
import { ironman, rights, running, weight } from "../packets/status";
import type { Design, Looks } from "../world/World";
import type { Body } from "./Body";
import { Autocast } from "./fighting/Autocast";
import { SpecialAttack } from "./fighting/SpecialAttack";
import { Container } from "./goods/Container";
import { isHeap } from "./goods/heaps";
import { ItemGrids } from "./ItemGrids";
import { Deeds } from "./journal/Deeds";
import { Later } from "./Later";
import { Screens } from "./Screens";
import { Breath } from "./self/Breath";
import { Effects } from "./self/Effects";
import { Gestures } from "./self/Gestures";
import { Health } from "./self/Health";
import { Skills } from "./self/Skills";
import { type Badge, NO_BADGE } from "./talk/badges";

const WORN_SLOTS = 16;

export class Player {
  readonly body: Body;
  readonly carried = new Container(INVENTORY_SLOTS, isHeap);
  readonly worn = new Container(WORN_SLOTS, isHeap);
  readonly skills = new Skills();
  readonly health = new Health(this);
  readonly breath = new Breath(this);
  readonly effects = new Effects(this);
  readonly gestures = new Gestures(this);
  readonly special = new SpecialAttack(this);
  readonly autocast = new Autocast(this);
  readonly deeds = new Deeds(this);
  readonly screens = new Screens(this);
  readonly grids = new ItemGrids(this);
  readonly bank = new Container(BANK_SIZE, () => true);
  /** What the next update tells of the player. */
  news: PlayerNews = {};
  /** What is yet to come. */
  readonly later = new Later();
  runs = false;
  /** Deal credits that nobody has handed over yet. */
  creditsEarned = 0;
  badge: Badge = NO_BADGE;
  prayerIcon = -1;
  /** What the tab for fighting names. */
  weapon: number | undefined;
  design: Design | undefined;
  /** The kind of NPC that others see in place of the player. */
  disguise: number | undefined;
  /** The colours of the cape that can be dyed: as models have them, and as its window shows them. */
  cape: Readonly<Record<"colours" | "boxes", readonly number[]>> = {
    colours: RECIPES[0].colours.map(packColour),
    boxes: RECIPES[0].colours,
  };
  /** What the player has made of the recipes for dyes, by their rows. */
  readonly recipes = new Map<number, readonly number[]>();
  private asking: ((amount: number) => void) | undefined;
  private kilograms = 0;

  constructor(body: Body) {
    this.body = body;
  }

  /** Tells a new client how the player is. */
  show(): void {
    const { rights: watches, ironman: isAlone } = this.badge;
    this.send(running(this.runs ? 1 : 0), rights(watches), ironman(isAlone));
    this.breath.show();
    this.health.show();
    this.effects.show();
    this.deeds.show();
    this.grids.showAllAgain();
    this.kilograms = 0;
  }

  send(...packets: readonly GamePacket[]): void {
    for (const packet of packets) this.body.send(packet);
  }

  say(text: string): void {
    this.send(message(text));
  }

  /** What the player can't carry goes to the bank. */
  receive(item: number, amount: number): void {
    const left = amount - this.carried.add(item, amount);
    if (left > 0 && this.store(item, left) > 0) this.say("What you can't carry is in your bank.");
  }

  /** Answers how many the bank has taken in. What it has no room for falls to the ground. */
  store(item: number, amount: number): number {
    const stored = this.bank.add(item, amount);
    const left = amount - stored;
    const heap = isHeap(item) ? left : 1;
    for (let fallen = 0; fallen < left; fallen += heap) this.body.leave(item, heap);
    return stored;
  }

  /** Asks for an amount. A question that nobody has answered is forgotten. */
  ask(question: GamePacket, then: (amount: number) => void): void {
    this.asking = then;
    this.send(question);
  }

  answer(amount: number): void {
    const { asking } = this;
    this.asking = undefined;
    asking?.(amount);
  }

  /** Tells the client of all that has changed in the player's hands. */
  refresh(): void {
    this.grids.refresh();
    this.weigh();
  }

  /** Heaps are of light things; everything else weighs about the same. */
  private weigh(): void {
    const { carried, worn } = this;
    const heavy = [...carried.slots, ...worn.slots].filter((slot) => slot && !isHeap(slot.item));
    if (heavy.length === this.kilograms) return;
    this.kilograms = heavy.length;
    this.send(weight(heavy.length));
  }

  /** Shows the player in what they wear now. */
  dress(): void {
    const { prayerIcon, design, cape, disguise } = this;
    const worn = new Map(
      this.worn.slots.flatMap((slot, at) => (slot ? [[at, slot.item] as const] : [])),
    );
    const looks: Looks = { worn, prayerIcon, design, capeColours: cape.colours, disguise };
    this.news = { ...this.news, appearance: this.body.looks(looks) };
  }

  /** Looks that nobody can have aren't kept: the player may want to come back. */
  redesign(design: Design): void {
    const before = this.design;
    this.design = design;
    try {
      this.dress();
    } catch (error) {
      this.design = before;
      throw error;
    }
  }

  get coins(): number {
    return this.carried.count(COINS);
  }
}
