// What belongs to a player while the world runs: their things, their skills, and what they show of
// themselves. All that they do goes through here to their client.
import { BANK_SIZE } from "../../content/interfaces/goods/bank";
import { INVENTORY, INVENTORY_SLOTS, WORN } from "../../content/interfaces/goods/belongings";
import { RECIPES } from "../../content/interfaces/goods/dye";
import { DEEDS, type Deed, deedVariable } from "../../content/interfaces/journal/deeds";
import { COINS } from "../../content/items/items";
import { packColour } from "../../encode/colour";
import type { Choirs } from "../Choirs";
import type { Member } from "../Company";
import { message } from "../packets/chat";
import { itemContainer, itemSlots, type Stack } from "../packets/items";
import type { GamePacket, Tile } from "../packets/packet";
import type { PlayerNews } from "../packets/players";
import { closeScreens, openScreen, openScreenAndSide, openSide } from "../packets/screens";
import { weight } from "../packets/status";
import { setting } from "../packets/variables";
import type { Spot } from "../world/WalkMap";
import type { Design, Looks } from "../world/World";
import { Autocast } from "./fighting/Autocast";
import { SpecialAttack } from "./fighting/SpecialAttack";
import { Container, type Slot } from "./goods/Container";
import { isHeap } from "./goods/heaps";
import { praise } from "./journal/praise";
import { Later } from "./Later";
import { Effects } from "./self/Effects";
import { Gestures } from "./self/Gestures";
import { Health } from "./self/Health";
import { Skills } from "./self/Skills";
import type { Crowd } from "./together/Crowd";
import type { Wanderer } from "./together/Traveller";

/** What the session does for a player. */
export interface Body extends Member {
  readonly choirs: Choirs;
  readonly crowd: Crowd;
  /** The player's tile in the world. */
  spot(): Tile;
  /** A tile of the world as the client counts it. */
  inScene(tile: Tile): Tile;
  goTo(tile: Tile): void;
  /** Makes room for somebody on the same tile. */
  stepAside(): void;
  /** Whether the player is as near to there as one can get. */
  hasArrived(): boolean;
  teleport(tile: Tile): void;
  /** Goes straight to another plane. */
  climb(spot: Spot): void;
  /** The farthest tile, up to so many away, to which the way straight on is free. */
  ahead(tiles: number): Spot;
  /** Sends something that happens on a tile of the world. */
  show(at: Tile, packet: GamePacket): void;
  villagerAt(index: number): { readonly kind: number; readonly at: Tile } | undefined;
  /** Sends a traveller to a tile for good, who may say something; answers where they are. */
  lead(traveller: number, to: Tile, words?: string): Tile;
  traveller(index: number): Wanderer | undefined;
  villager(index: number): Wanderer | undefined;
  /** Points again at whom or what the player was last sent to. */
  pointOn(): void;
  /** The index of a villager of this kind whom the player can see. */
  findVillager(kind: number): number | undefined;
  /** All whom the player can see, and the point of the world, in half tiles, at which they look. */
  onlookers(): readonly { readonly index: number; readonly looksAt: Tile | undefined }[];
  /** Puts something on the ground, where the player stands unless it is to be elsewhere. */
  leave(item: number, amount: number, at?: Spot): void;
  /** Answers how many lay there. */
  pickUp(item: number, at: Tile): number;
  /** Opens a door, or leaves a tree bare; false when nothing there can change, or has already. */
  alter(at: Tile): boolean;
  /** Closes a door again. */
  restore(at: Tile): boolean;
  /** Puts all around the player back in its place, and answers what the player had left there. */
  tidy(): readonly Stack[];
  looks(looks: Looks): Uint8Array;
}

const WORN_SLOTS = 16;

export class Player {
  readonly body: Body;
  readonly carried = new Container(INVENTORY_SLOTS, isHeap);
  readonly worn = new Container(WORN_SLOTS, isHeap);
  readonly skills = new Skills();
  readonly health = new Health(this);
  readonly effects = new Effects(this);
  readonly gestures = new Gestures(this);
  readonly special = new SpecialAttack(this);
  readonly autocast = new Autocast(this);
  readonly bank = new Container(BANK_SIZE, () => true);
  /** What the next update tells of the player. */
  news: PlayerNews = {};
  /** What is yet to come. */
  readonly later = new Later();
  runs = false;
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
  private asking: ((amount: number) => void) | undefined;
  /** The interface that is open. */
  private screen: number | undefined;
  private makesRoom = false;
  private kilograms = 0;
  private readonly done = new Map<Deed, number>();
  private readonly shown = new Map<number, readonly Slot[]>();
  private readonly displays = new Map<number, () => readonly Slot[]>([
    [INVENTORY, () => this.carried.slots],
    [WORN, () => this.worn.slots],
  ]);

  constructor(body: Body) {
    this.body = body;
  }

  send(...packets: readonly GamePacket[]): void {
    for (const packet of packets) this.body.send(packet);
  }

  /** Shows an interface over the view, alone or with another one in place of the tabs. */
  open(screen: number, side?: number): void {
    this.screen = screen;
    this.send(side === undefined ? openScreen(screen) : openScreenAndSide(screen, side));
  }

  /** Shows an interface in place of the tabs, and closes what else is open. */
  openAside(side: number): void {
    this.screen = side;
    this.send(openSide(side));
  }

  get isBusy(): boolean {
    return this.screen !== undefined;
  }

  looksAt(screen: number): boolean {
    return this.screen === screen;
  }

  /** Lets the client open one by itself, which closes all others before, and says so. */
  letOpen(screen: number, packet: GamePacket): void {
    this.screen = screen;
    this.makesRoom = true;
    this.send(packet);
  }

  close(): void {
    if (this.screen !== undefined) this.send(closeScreens());
    this.screen = undefined;
  }

  /** Whatever the client has open, and shows all things anew. */
  closeAll(): void {
    this.screen = undefined;
    this.shown.clear();
    this.send(closeScreens());
  }

  /** The player has closed it with its cross. */
  hasClosed(): void {
    if (!this.makesRoom) this.screen = undefined;
    this.makesRoom = false;
  }

  say(text: string): void {
    this.send(message(text));
  }

  /** What there is no room for falls to the ground. */
  receive(item: number, amount: number): void {
    const left = amount - this.carried.add(item, amount);
    const heap = isHeap(item) ? left : 1;
    for (let fallen = 0; fallen < left; fallen += heap) this.body.leave(item, heap);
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

  /** Lets a grid of an interface show these slots from now on. */
  display(component: number, slots: () => readonly Slot[]): void {
    this.displays.set(component, slots);
    this.shown.delete(component);
  }

  /** Tells all slots anew: the client may have moved something by itself. */
  showAgain(component: number): void {
    this.shown.delete(component);
  }

  /** Tells the client of all slots that have changed. */
  refresh(): void {
    for (const [component, slots] of this.displays) {
      const now = [...slots()];
      const before = this.shown.get(component);
      this.shown.set(component, now);
      if (before?.length !== now.length) this.send(itemContainer(component, now));
      else {
        const changed = now.flatMap((slot, at) =>
          isSame(slot, before[at]) ? [] : [[at, slot] as const],
        );
        if (changed.length > 0) this.send(itemSlots(component, new Map(changed)));
      }
    }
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

  achieve(deed: Deed): void {
    const times = this.timesDone(deed) + 1;
    this.done.set(deed, times);
    if (times > 1) return;
    this.send(setting(deedVariable(deed), 1));
    this.say(`<col=7a2f1c>Achievement: ${DEEDS[deed]}.`);
    praise(this, this.done.size);
  }

  timesDone(deed: Deed): number {
    return this.done.get(deed) ?? 0;
  }

  get coins(): number {
    return this.carried.count(COINS);
  }
}

const isSame = (a: Slot, b: Slot | undefined) => a?.item === b?.item && a?.amount === b?.amount;
