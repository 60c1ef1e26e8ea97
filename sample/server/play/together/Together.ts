// What a player does with others: goes after them, asks them for things, and sits or fights with them.

import { INVENTORY_SLOTS } from "../../../content/interfaces/goods/belongings";
import { CELLAR } from "../../../content/land/cellar";
import { arrowAtPlayer, arrowAtTile } from "../../packets/guidance";
import type { Stack } from "../../packets/items";
import type { GamePacket, Tile } from "../../packets/packet";
import type { PlayerNews } from "../../packets/players";
import {
  challenge,
  duelRequest,
  dungeonInvitation,
  gambleRequest,
  partyInvitation,
  tradeRequest,
} from "../../packets/requests";
import { playerOption } from "../../packets/status";
import { distance } from "../../world/distance";
import type { ItemClick } from "../clicks";
import { ABOVE_NAMES } from "../fighting/Training";
import type { Container, Slot } from "../goods/Container";
import type { Player } from "../Player";
import type { Script, Talk } from "../talk/Talk";
import { BarterWindow } from "./BarterWindow";
import type { Crowd } from "./Crowd";
import { characters } from "./characters";
import type { Deal } from "./Deal";
import type { DealWindow } from "./DealWindow";
import { DuelWindow } from "./DuelWindow";
import type { Fellow, Request } from "./Fellow";
import type { Fight } from "./Fight";
import { propose } from "./propose";
import { Traveller } from "./Traveller";

/** What can be done with a player; the words are those of the client's menu. */
const OPTIONS = ["Challenge", "Follow", "Roll dice with", "Trade with", "Invite"] as const;

/**
 * "duel", "dice" and "trade" are wishes as they stand; meet() handles the others itself.
 */
export type Approach = "duel" | "follow" | "dice" | "trade" | "invite" | "join";

/**
 * How each wish is put to the player who is asked. The record has to cover every wish, so a new
 * one doesn't compile without its line.
 */
const LINES: Readonly<Record<Request["wish"], (name: string, request: Request) => GamePacket>> = {
  trade: tradeRequest,
  duel: (name, { words }) => (words === undefined ? duelRequest(name) : challenge(name, words)),
  dice: gambleRequest,
  dungeon: dungeonInvitation,
  party: (name, { party = "picnic" }) => partyInvitation(name, party),
};

/** In tiles. Who goes down the stairs, say, is far away at once. */
const OUT_OF_SIGHT = 25;

/**
 * Both coordinates have to reach the corner of the cellar, which itself counts as below.
 */
const isBelow = ({ x, y }: Tile): boolean => x >= CELLAR.x && y >= CELLAR.y;

/**
 * Deals, fights and other fellows call the first half, the player's own input the second.
 * sitDown() and getUp() set and clear window and deal as a pair, fight() sets and clears the
 * fight, and tick() drives whatever is under way.
 */
export class Together implements Fellow {
  request: Fellow["request"];
  /** What the travellers do in this tick, by their index. */
  told: ReadonlyMap<number, PlayerNews> = new Map();
  private readonly player: Player;
  private readonly crowd: Crowd;
  private readonly talk: Talk;
  private readonly travellers: readonly Traveller[];
  /**
   * Can still be set after the player has closed it, until getUp() clears it; hence the checks of
   * isOpen.
   */
  private window: DealWindow | undefined;
  private deal: Deal | undefined;
  private fighting: Fight | undefined;
  private leader: Fellow | undefined;
  /** Where the arrow points, until the player gets there. */
  private goal: Tile | undefined;

  constructor(player: Player, talk: Talk) {
    this.player = player;
    this.talk = talk;
    this.crowd = player.body.crowd;
    // Each player gets travellers of their own, with bags of their own. A character without a body
    // here is left out.
    this.travellers = characters.flatMap((character) => {
      const body = player.body.traveller(character.index);
      return body ? [new Traveller(character, body, player.carried.empty(INVENTORY_SLOTS))] : [];
    });
  }

  // ── As others have to do with the player. ──

  get index(): number {
    return this.player.body.index;
  }

  get name(): string {
    return this.player.body.name;
  }

  get carried(): Container {
    return this.player.carried;
  }

  get worn(): readonly Slot[] {
    return this.player.worn.slots;
  }

  get isBusy(): boolean {
    // Any open screen counts, not just that of a deal.
    return this.player.screens.isAnyOpen || this.fighting !== undefined;
  }

  spot(): Tile {
    return this.player.body.spot();
  }

  hear(request: Request, from: Fellow): void {
    // Only passes the request on; nothing is accepted here.
    this.player.send(LINES[request.wish](from.name, request));
  }

  tell(words: string): void {
    this.player.say(words);
  }

  show(news: PlayerNews): void {
    // News of one tick adds up: a later entry replaces one of the same kind and leaves the others,
    // so a hit and a turn can go out together.
    this.player.news = { ...this.player.news, ...news };
  }

  sitDown(deal: Deal): void {
    const { player } = this;
    // Has to end first, or the next tick would send the player after the leader and away from the
    // table.
    this.stopFollowing();
    this.talk.end(player);
    // The tile underfoot becomes the goal, in place of wherever the player was heading.
    player.body.goTo(player.body.spot());
    this.deal = deal;
    this.window = new (deal.kind === "trade" ? BarterWindow : DuelWindow)(player, deal, this);
  }

  look(): void {
    this.window?.show();
  }

  getUp(): void {
    // If the player has opened something else instead, that must stay open.
    if (this.window?.isOpen) this.player.screens.close();
    this.window = undefined;
    this.deal = undefined;
    this.player.refresh();
  }

  stepAside(): void {
    this.player.body.stepAside();
  }

  fight(fight: Fight | undefined): void {
    this.fighting = fight;
    const { body } = this.player;
    if (fight) this.player.send(arrowAtPlayer(fight.opponentOf(this).index));
    else body.pointOn();
  }

  receive(stacks: readonly Stack[]): void {
    const { player } = this;
    for (const { item, amount } of stacks) player.receive(item, amount);
    player.refresh();
  }

  // ── As the player has to do with others. ──

  begin(): void {
    this.crowd.enter(this);
    // The options count from 1: "Challenge" is 1, "Invite" is 5.
    this.player.send(...OPTIONS.map((words, at) => playerOption(at + 1, words)));
  }

  /** The player is gone for good. */
  leave(): void {
    // Table and fight are settled while the player is still in the crowd.
    this.part();
    this.crowd.leave(this);
  }

  /** Leaves a table or a fight, and whoever went ahead. */
  part(): void {
    this.deal?.leave(this);
    // Leaving a fight loses it, and the pot goes to the opponent.
    this.fighting?.giveUp(this);
    this.stopFollowing();
  }

  find(index: number): Fellow | undefined {
    // Players come before travellers, and only this player's own travellers are searched.
    return this.crowd.find(index) ?? this.travellers.find((one) => one.index === index);
  }

  /** The player has come up to somebody. */
  meet(index: number, approach: Approach): void {
    const fellow = this.find(index);
    // Whoever was clicked may be gone by now, and nobody can approach themselves.
    if (!fellow || fellow === this) return;
    if (approach === "follow") this.follow(fellow);
    else if (approach === "join") this.consider(fellow);
    else if (approach === "invite") {
      // The place decides what an invitation is for: in the cellar it is the dungeon, elsewhere a
      // party.
      this.propose(fellow, isBelow(this.spot()) ? "dungeon" : "party");
    } else this.propose(fellow, approach);
  }

  private propose(fellow: Fellow, wish: Request["wish"]): void {
    propose(this, fellow, { wish });
    // Said only if the player's latest request is to this fellow once the proposal has been dealt
    // with.
    if (this.request?.of === fellow) this.player.say(`You ask ${fellow.name}.`);
  }

  /** Answers whether the button was one of the windows'. */
  press(button: number): boolean {
    // A closed window takes no more buttons, even before the table has been left.
    return this.window?.isOpen === true && this.window.press(button);
  }

  /** Answers whether the item was one of the windows'. */
  move(click: ItemClick): boolean {
    return this.window?.isOpen === true && this.window.move(click);
  }

  /** Who has closed the window, or opened another one, has left the table. */
  watch(): void {
    if (!this.window?.isOpen) this.deal?.leave(this);
  }

  tick(): void {
    // Comes before the deal is read below, so that a table just left is not counted down any
    // further.
    this.watch();
    const { deal, goal, leader } = this;
    if (deal) {
      const side = deal.sideOf(this);
      // Redraws once, on the step from 1 to 0, when the player may accept. A further change by the
      // partner starts the count again.
      if (side.ticksToLook > 0 && --side.ticksToLook === 0) this.look();
    }
    this.fighting?.tick(this);
    if (leader) this.goAfter(leader);
    // Two tiles away is near enough, and the arrow goes.
    if (goal && distance(goal, this.spot()) <= 2) this.point(undefined);
    // Travellers without news are left out, so the map holds just those who do something in this
    // tick.
    this.told = new Map(
      this.travellers
        .map((one) => [one.index, one.tick(this)] as const)
        .filter(([, news]) => Object.keys(news).length > 0),
    );
  }

  // ── Going along ──

  private follow(fellow: Fellow): void {
    this.leader = fellow;
    this.player.send(arrowAtPlayer(fellow.index));
    this.show({ turnsTo: { player: fellow.index } });
  }

  /**
   * Runs in each tick while there is a leader, as the leader may have moved. At 2 to 25 tiles the
   * player heads for the leader's tile, at 0 or 1 stays put, and from 26 on the leader is lost.
   */
  private goAfter(leader: Fellow): void {
    const { body } = this.player;
    const away = distance(leader.spot(), this.spot());
    // Comparing the fellow, not just the index, also notices when somebody else has the index by
    // now.
    if (this.find(leader.index) !== leader || away > OUT_OF_SIGHT) {
      this.stopFollowing();
      body.goTo(this.spot());
      this.tell(`You have lost sight of ${leader.name}.`);
    } else body.goTo(away > 1 ? leader.spot() : this.spot());
  }

  private stopFollowing(): void {
    // Without a leader nothing may happen here: the arrow and the turning could belong to
    // something else, such as a fight.
    if (!this.leader) return;
    this.leader = undefined;
    this.player.body.pointOn();
    this.show({ turnsTo: "nobody" });
  }

  private consider(fellow: Fellow): void {
    const { request } = fellow;
    // A fellow keeps only the latest request. If they have asked somebody else or for something
    // else since, the invitation no longer holds.
    const isInvited =
      request?.of === this && (request.wish === "party" || request.wish === "dungeon");
    if (isInvited) this.talk.begin(this.player, undefined, this.answer(fellow, request));
    else this.tell(`${fellow.name} has other plans by now.`);
  }

  /**
   * Waits at the yield for the player's choice, and works with the request as it was when the talk
   * began.
   */
  private *answer(fellow: Fellow, request: Request): Script {
    const asks = `Will you go along with ${fellow.name}?`;
    const answer = yield { asks, answers: ["Lead the way.", "Not today."] };
    // Answers are numbered from 0, so anything but "Lead the way." ends it here.
    if (answer !== 0) return;
    // With a place given, an arrow shows the way and nobody is followed.
    if (request.at) this.point(request.at);
    else {
      // Comes before following: from far off, the next tick would find the leader out of sight and
      // give up at once.
      if (request.wish === "dungeon") this.player.body.teleport(fellow.spot());
      this.follow(fellow);
    }
    if (request.leads) fellow.show({ exclaims: request.leads });
    fellow.tell(`${this.name} comes along.`);
  }

  /**
   * Without a goal the arrow is released, both on arrival and whenever the goal is cleared.
   */
  private point(goal: Tile | undefined): void {
    this.goal = goal;
    if (goal) this.player.send(arrowAtTile(goal, ABOVE_NAMES));
    else this.player.body.pointOn();
  }
}
