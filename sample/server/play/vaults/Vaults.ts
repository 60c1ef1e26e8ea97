// What happens below the inn: a few rooms to find by candlelight, a key, somebody who comes along, and a hen.
import { JOURNAL_TAB } from "../../../content/interfaces/journal/journal";
import { VAULTS_TAB } from "../../../content/interfaces/vaults";
import { COINS, itemNumber } from "../../../content/items/items";
import { inRoom, type RoomName, roomAt, roomsOnMap } from "../../../content/land/vaults";
import { OSBERT, oldHen, osbert } from "../../../content/people/below";
import { arrowAtNpc, arrowAtPlayer, noArrow } from "../../packets/guidance";
import { shieldBar, shieldLeft } from "../../packets/orders";
import type { Tile } from "../../packets/packet";
import { selectTab, sideTab } from "../../packets/status";
import type { Camera } from "../Camera";
import type { Delving } from "../delving/Delving";
import type { Journal } from "../journal/Journal";
import type { Player } from "../Player";
import { JOURNAL_PLACE } from "../tabs";
import { Candles } from "./Candles";
import { Letter } from "./Letter";
import { PartyMap } from "./PartyMap";

/** In the client's list of keys. */
const KEY = 0;

const BARRELS: readonly (readonly [at: Tile, holds: string])[] = [
  [inRoom("stores", 6, 1), "Pickled cabbage. It was here first."],
  [inRoom("stores", 6, 5), "Empty. Somebody has been thorough."],
];
const INSIDE = inRoom("nest", 5, 3);
const AT_LADDER = inRoom("landing", 4, 4);

const SHIELD = 1;
/** In percent. */
const WHOLE = 100;
const REMARKS = [
  "She moves over by exactly one cheese.",
  "You tell her about the weather. She has never seen any.",
  "She looks at you. You look at the cheese.",
];

export class Vaults {
  private readonly player: Player;
  private readonly camera: Camera;
  private readonly journal: Journal;
  private readonly delving: Delving;
  private readonly map: PartyMap;
  private readonly candles: Candles;
  readonly letter: Letter;
  /** Where the player is, and was before the last step. */
  private room: RoomName | undefined;
  private spot: Tile = AT_LADDER;
  private behind: Tile = AT_LADDER;
  private osbert: "waits" | "comes along" | "stays" = "waits";
  private key: "hidden" | "held" | "used" = "hidden";
  /** The smell of cheese, from the door on. */
  private isDrawnIn = false;
  private patience = REMARKS.length;
  private readonly searched = new Set<string>();

  constructor(player: Player, camera: Camera, journal: Journal, delving: Delving) {
    this.player = player;
    this.camera = camera;
    this.journal = journal;
    this.delving = delving;
    this.map = new PartyMap((...packets) => player.send(...packets));
    this.candles = new Candles(player);
    this.letter = new Letter(player);
  }

  tick(): void {
    const spot = this.player.body.spot();
    const room = roomAt(spot);
    if (!room) {
      this.leave();
      return;
    }
    if (!this.room) this.enter(spot);
    if (spot.x !== this.spot.x || spot.y !== this.spot.y)
      [this.behind, this.spot] = [this.spot, spot];
    if (room !== this.room) this.comeInto(room);
    if (this.isDrawnIn) this.player.body.goTo(INSIDE);
    if (this.osbert === "comes along") this.bring();
    if (this.candles.tick()) this.getLost();
  }

  private enter(spot: Tile): void {
    const { player, journal } = this;
    if (journal.stateOf("cellar") === "new") journal.set("cellar", "begun");
    this.spot = this.behind = spot;
    player.send(sideTab(JOURNAL_PLACE, VAULTS_TAB), selectTab(JOURNAL_PLACE));
    this.map.show();
    this.candles.light();
    if (this.osbert === "waits") player.send(arrowAtPlayer(osbert.arrival.index));
  }

  leave(): void {
    if (!this.room) return;
    this.room = undefined;
    this.isDrawnIn = false;
    this.map.hide();
    this.player.send(sideTab(JOURNAL_PLACE, JOURNAL_TAB));
    this.player.body.pointOn();
  }

  /** The candle has gone out. */
  private getLost(): void {
    const { player, map, candles } = this;
    this.isDrawnIn = false;
    map.countDeath();
    player.body.teleport(AT_LADDER);
    player.say("Your candle goes out. You find every wall there is, and then the ladder.");
    candles.light();
  }

  private comeInto(room: RoomName): void {
    const { player, map } = this;
    this.room = room;
    this.place(player.body.name, room);
    map.showBar(room === "passage");
    if (room === "passage") player.say("Mind the beam.");
    if (room === "stores" && this.osbert === "waits") this.meet();
    if (room !== "nest") return;
    this.isDrawnIn = false;
    if (this.patience === 0) return;
    player.send(arrowAtNpc(oldHen.arrival.index), shieldBar(SHIELD, true));
    this.showPatience();
  }

  // ── Osbert ──

  private meet(): void {
    const { player, camera } = this;
    this.osbert = "comes along";
    player.body.lead(osbert.arrival.index, this.behind, "At last! I only came for some cheese.");
    player.send(noArrow());
    camera.glanceAt({ player: osbert.arrival.index });
    this.candles.join(true);
  }

  private bring(): void {
    const room = roomAt(this.player.body.lead(osbert.arrival.index, this.behind));
    if (room) this.place(OSBERT, room);
  }

  private place(name: string, room: RoomName): void {
    const found = roomsOnMap.get(room);
    if (found) this.map.place(name, found);
  }

  // ── What there is to find ──

  search({ x, y }: Tile): void {
    const { player, map } = this;
    this.searched.add(`${x} ${y}`);
    const other = BARRELS.find(([at]) => at.x === x && at.y === y);
    if (other) player.say(other[1]);
    else if (this.key === "hidden") {
      this.key = "held";
      map.hold([KEY]);
      player.say("Something rattles. It is the key.");
    } else player.say("There was only one.");
  }

  open(door: Tile): void {
    const { player, map, camera } = this;
    if (this.key !== "held") player.say("It is locked. Behind it, somebody clucks.");
    else if (player.body.alter(door)) {
      this.key = "used";
      map.hold([]);
      camera.stay();
      this.isDrawnIn = true;
      player.say("The key turns, and breaks. A smell of cheese draws you in.");
    }
  }

  /** Answers whether it was the hen. */
  greet(villager: number): boolean {
    if (villager !== oldHen.arrival.index) return false;
    const { player, journal } = this;
    if (this.patience === 0) {
      player.say("She has nothing more to say, and steps aside.");
      this.delving.rewards.open();
      return true;
    }
    this.patience--;
    player.say(REMARKS[this.patience]);
    this.showPatience();
    if (this.patience > 0) return true;
    player.send(shieldBar(SHIELD, false), noArrow());
    journal.set("cellar", "done");
    player.receive(itemNumber("cheese"), 3);
    player.receive(COINS, 90);
    player.say("There are three cheeses and some coins under her.");
    const isJoined = this.osbert === "comes along";
    if (isJoined) this.settle();
    this.delving.finish({
      ...this.map.progress,
      candle: this.candles.left,
      barrels: this.searched.size,
      company: isJoined ? [OSBERT] : [],
    });
    return true;
  }

  private showPatience(): void {
    this.player.send(shieldLeft(Math.round((this.patience / REMARKS.length) * WHOLE)));
  }

  private settle(): void {
    this.osbert = "stays";
    this.player.body.lead(osbert.arrival.index, this.behind, "I'll stay a while. Somebody should.");
    this.map.part(OSBERT);
    this.candles.join(false);
  }
}
