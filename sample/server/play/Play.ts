// What a player does with the interfaces and the things of the world: hands each click to whom it concerns.
import { BANK_SLOTS } from "../../content/interfaces/goods/bank";
import { INVENTORY } from "../../content/interfaces/goods/belongings";
import { GLANCES } from "../../content/people/glances";
import { people } from "../../content/people/records";
import type { PlayerNews } from "../packets/players";
import { selectTab } from "../packets/status";
import type { Body } from "./Body";
import { Camera } from "./Camera";
import { type Click, readClick } from "./clicks";
import { Delving } from "./delving/Delving";
import { Errands, type Where } from "./Errands";
import { Fair } from "./fair/Fair";
import { castAlone, castAt, packRunes } from "./fighting/magic";
import type { Arms } from "./fighting/Practice";
import { Prayers } from "./fighting/Prayers";
import { Stance } from "./fighting/Stance";
import { Bank } from "./goods/Bank";
import { examine, packUp, pickUp, useItem, wield } from "./goods/belongings";
import { dye } from "./goods/dyeing";
import { FittingRoom } from "./goods/FittingRoom";
import { Orders } from "./goods/Orders";
import { Purse } from "./goods/Purse";
import { Shops } from "./goods/Shops";
import { greet, openGuide } from "./greeting";
import { Journal } from "./journal/Journal";
import { Player } from "./Player";
import { reviveAtHome } from "./self/dying";
import { Options } from "./self/Options";
import { Rest } from "./self/Rest";
import { LandMap } from "./square/LandMap";
import { NoticeBoard } from "./square/NoticeBoard";
import { Square } from "./square/Square";
import { Travel } from "./Travel";
import { INVENTORY_PLACE, openTabs, pressTab } from "./tabs";
import { Spelling } from "./talk/Spelling";
import { SCRIPTS } from "./talk/scripts";
import { Talk } from "./talk/Talk";
import { useThing } from "./things";
import { Companion } from "./together/Companion";
import { instructChoir, pressChoir } from "./together/choir";
import { type Approach, Together } from "./together/Together";
import { Vaults } from "./vaults/Vaults";

/**
 * Clicks come in through receive and are dealt out by act; what needs the player to be near
 * somebody or something becomes an errand, which a later tick carries out. The parts share one
 * Player and leave in its news what others are to see, until tick hands that over.
 */
export class Play {
  readonly player: Player;
  /**
   * Bank, Shops, Prayers, Talk, Purse and Travel are handed the player with the calls that need
   * one, so they can be made here. The fields without a value keep the player for themselves and
   * have to wait for the constructor.
   */
  readonly bank = new Bank();
  readonly shops = new Shops();
  private readonly prayers = new Prayers();
  private readonly talk = new Talk();
  private readonly purse = new Purse();
  private readonly travel = new Travel();
  readonly together: Together;
  private readonly errands: Errands;
  readonly camera: Camera;
  readonly notices: NoticeBoard;
  readonly landMap: LandMap;
  readonly delving: Delving;
  readonly vaults: Vaults;
  readonly journal: Journal;
  readonly square: Square;
  readonly fair: Fair;
  private readonly spelling: Spelling;
  private readonly options: Options;
  private readonly rest: Rest;
  private readonly stance: Stance;
  private readonly fitting: FittingRoom;
  private readonly orders: Orders;
  private readonly companion: Companion;
  /** The address of a page about the village. */
  private guide = "";

  /** What the player strikes with. */
  readonly arms: Arms = (target) => {
    // Read at each blow, not when the field is set, since stance is only given its value later, in
    // the constructor. A spell from autocast goes first, and special.strike isn't even called
    // then. Otherwise what special.strike answers is spread last, so its animation, if it has one,
    // replaces the ordinary blow.
    const { autocast, special } = this.player;
    return (
      autocast.strike(target) ?? {
        animation: target.blow,
        teaches: this.stance.trains,
        ...special.strike(),
      }
    );
  };

  /** Each answers whether the button was its own; the first that says so is the last to be asked. */
  private readonly buttons: readonly ((
    button: number,
    isOption: boolean,
    part: number,
  ) => boolean)[] = [
    (button) => this.talk.choose(this.player, button),
    (button) => this.together.press(button),
    (button) => openGuide(this.player, this.guide, button),
    (button) => this.bank.press(this.player, button),
    (button) => this.fitting.press(button),
    (button) => this.orders.press(button),
    (button) => this.companion.press(button),
    (button) => this.journal.read(button),
    (button) => this.prayers.press(this.player, button),
    (button) => castAlone(this.player, button),
    (button) => this.player.autocast.press(button),
    (button) => this.player.special.press(button),
    (button) => this.stance.press(button),
    (button) => this.player.skills.press(button),
    (button) => this.notices.press(button, this.camera),
    (button) => this.landMap.press(button, this.camera),
    (button) => this.vaults.letter.press(button),
    (button, _, part) => this.delving.press(button, part),
    (button) => this.square.press(button),
    (button) => this.fair.press(button),
    (button) => this.purse.press(this.player, button),
    (button) => this.travel.press(this.player, button),
    (button, isOption) => pressChoir(this.player, button, isOption),
    (button) => this.spelling.press(button),
    (button) => this.options.press(button),
    (button) => this.rest.press(button),
    (button) => this.player.gestures.press(button),
    (button) => pressTab(this.player, button),
  ];

  constructor(body: Body) {
    // The player has to come first, as nearly all that follows is given it.
    this.player = new Player(body);
    this.together = new Together(this.player, this.talk);
    this.errands = new Errands(body);
    this.camera = new Camera(this.player);
    this.notices = new NoticeBoard(this.player);
    this.landMap = new LandMap(this.player);
    this.journal = new Journal(this.player);
    this.square = new Square(this.player, this.journal);
    this.fair = new Fair(this.player);
    this.spelling = new Spelling(this.player);
    this.options = new Options(this.player);
    this.rest = new Rest(this.player);
    this.stance = new Stance(this.player);
    this.delving = new Delving(this.player);
    // Takes the camera, the journal and the delving as they are at this moment, so all three must
    // have been made above. The same holds for the square and the journal.
    this.vaults = new Vaults(this.player, this.camera, this.journal, this.delving);
    this.fitting = new FittingRoom(this.player, this.shops);
    this.orders = new Orders(this.player);
    this.companion = new Companion(this.player);
    // These three are called once for each Play and not in showAll, so a player who comes back
    // through resume doesn't go through them a second time.
    packUp(this.player);
    packRunes(this.player);
    this.bank.fill(this.player);
  }

  /** Tells a client that has just come all that it has to show. */
  begin(): void {
    // Only a new client gets this; resume goes to showAll without choosing a tab.
    this.player.send(selectTab(INVENTORY_PLACE));
    this.showAll();
  }

  private showAll(): void {
    const { player } = this;
    player.send(...player.skills.showAll(), ...openTabs());
    // Forgets which slots and what weight the client was told of. The refresh at the end must come
    // after it, and then sends whole grids instead of changes. With nothing heavy in hand the
    // count stays at zero, and no weight is sent.
    player.show();
    this.options.show();
    this.stance.show();
    this.prayers.show(player);
    this.journal.show();
    this.purse.show(player);
    wield(player);
    this.companion.show();
    this.together.begin();
    player.refresh();
  }

  /** The player has left, and finds everything else as it was when they come back. */
  leave(): void {
    const { player } = this;
    this.vaults.leave();
    this.prayers.end(player);
    player.gestures.end();
    player.screens.closeAll();
    this.together.leave();
  }

  /** The client may have missed what happened meanwhile. */
  resume(): void {
    const { player } = this;
    this.walkAway();
    // By now walkAway has closed a screen only if Screens knew of one. This tells the client even
    // when none is known, since it may show something that was forgotten here.
    player.screens.closeAll();
    this.showAll();
  }

  greet(guide: string): void {
    // Kept for later: the list of buttons reads it again at each press and gives it to openGuide.
    this.guide = guide;
    greet(this.player);
  }

  /** Answers what others see of it. */
  tick(): PlayerNews {
    const { player } = this;
    // What an errand does on arrival happens outside receive, so its changes to the items have to
    // be sent from here.
    if (this.errands.tick()) player.refresh();
    this.together.tick();
    this.camera.tick();
    this.square.tick();
    this.fair.tick();
    this.vaults.tick();
    this.companion.tick();
    player.gestures.tick();
    player.special.tick();
    this.prayers.tick(player);
    player.later.tick();
    // The old news is read before health.tick is called, and the result replaces it. So health has
    // to answer its news: anything it put into player.news during this call would be lost.
    player.news = { ...player.news, ...player.health.tick() };
    // Looked at after the other parts have had their tick and before the news is taken, so that
    // health lost in this tick counts at once and news from reviving still goes out with it.
    if (player.skills.health === 0) reviveAtHome(player, this.prayers);
    const { news } = player;
    // A new object instead of emptying the old one, which the caller is about to read. Each piece
    // of news is told once.
    player.news = {};
    return news;
  }

  /** The player goes elsewhere, and leaves whom they are speaking with. */
  walkAway(): void {
    this.camera.giveBack();
    // Without this, a player who walked off and happened to pass within reach of the old goal
    // would still do what they had once set out for.
    this.errands.drop();
    this.together.part();
    this.talk.end(this.player);
    this.rest.end();
    this.player.screens.close();
  }

  /** Answers whether the packet was a click on something. */
  receive(opcode: number, body: Buffer): boolean {
    const click = readClick(opcode, body);
    if (!click) return false;
    this.act(click);
    // These follow any click, whoever dealt with it. The refresh stands last so that it covers all
    // changes, and what act calls needn't send carried or worn slots itself.
    this.square.follow();
    this.together.watch();
    this.player.refresh();
    return true;
  }

  /** Goes up to somebody to speak with them. */
  approach(index: number): void {
    // Looked up anew in each tick, because villagers walk about. Once it answers undefined, the
    // errand is dropped without a word.
    const where = () => this.player.body.villagerAt(index)?.at;
    this.goTo(where, 1, () => this.speak(index));
  }

  private act(click: Click): void {
    const { player, bank, talk } = this;
    switch (click.on) {
      case "button":
        this.press(click.id, click.isOption, click.part);
        break;
      case "continue":
        talk.next(player);
        break;
      case "close":
        // Not close: the client has shut the screen already, and hasClosed sends nothing back.
        player.screens.hasClosed();
        talk.end(player);
        break;
      case "amount":
        // The player forgets the question before its answer is worked out, so whoever gets the
        // amount may ask another one straight away. An amount nobody asked for does nothing.
        player.answer(click.amount);
        break;
      case "item":
        // The order decides who gets the click. Together comes first, then the fitting room, the
        // fair, the bank and the shops; the item is used only when none of them has taken it.
        if (this.together.move(click)) break;
        if (this.fitting.tryOn(click) || this.fair.look(click)) break;
        if (!bank.move(player, click) && !this.shops.trade(player, click)) useItem(player, click);
        break;
      case "found":
        this.orders.choose(click.item);
        break;
      case "pouch":
        this.purse.withdraw(player, click.amount);
        break;
      case "cast":
        if (castAt(player, click.spell, click.villager)) player.body.awaitSpell(click.villager);
        break;
      case "examine":
        examine(player, click.item);
        break;
      case "look":
        player.say(GLANCES.get(click.kind) ?? "Nobody you know.");
        break;
      case "attack":
        player.say("The fencer clears her throat. It is her armour.");
        break;
      case "send":
        this.companion.send(click.to, click.isPlayer);
        break;
      case "use":
        player.say("You try. Nothing comes of it.");
        break;
      case "padlock":
        this.fair.tasks.hold(click.slot);
        break;
      case "stopped wheel":
        this.fair.fortune.stopped();
        break;
      case "drag":
        if (click.id === INVENTORY) player.carried.move(click.from, click.to, click.inserts);
        else bank.drag(player, click.id, click.from, click.to);
        // The client has moved something by itself.
        player.grids.showAgain(click.id);
        // Done for a drag in the inventory too. Both calls merely forget what was told; the slots
        // themselves go out with the refresh at the end of receive.
        player.grids.showAgain(BANK_SLOTS);
        break;
      case "command":
        // The text goes from one to the next until somebody takes it; dye gets what is left.
        if (this.spelling.hear(click.text) || this.fair.votes.hear(click.text)) break;
        if (!instructChoir(player, click.text)) dye(player, click.text);
        break;
      case "mirror":
        // Throws when the looks can't be had, after putting the former design back. The screen
        // then stays open and nothing is said.
        player.redesign(click.design);
        player.screens.close();
        player.say("You look like somebody new.");
        break;
      case "player":
        this.meet(click.index, click.approach);
        break;
      case "ground":
        // The click is itself the tile, and it doesn't move. Reach 0 means standing on it, but
        // Errands also allows one tile away if the player can get no nearer: for an item on a
        // table, 1 <= 0 fails, yet hasArrived lets them have it.
        this.goTo(
          () => click,
          0,
          () => pickUp(player, click.item, click),
        );
        break;
      case "thing":
        // From a neighbouring tile the distance is 1, which isn't more than the reach, so the
        // player stays put and the thing is used in the next tick.
        this.goTo(
          () => click,
          1,
          () => useThing(this, click.thing, click, click.isSecond),
        );
    }
  }

  private press(button: number, isOption = false, part = 0): void {
    // A button that nobody claims does nothing. One that answers true for a button not its own
    // would keep it from all below it in the list.
    this.buttons.some((press) => press(button, isOption, part));
  }

  /** Leaves whomever the player is with, and goes there. */
  private goTo(where: Where, reach: number, then: () => void): void {
    // Asked before anything is given up: if nobody is there, the talk and the errand under way go
    // on as they were.
    const goal = where();
    if (!goal) return;
    this.together.part();
    this.talk.end(this.player);
    this.errands.begin(goal, { where, reach, then });
  }

  /** Goes up to another player; some things can be done from afar. */
  private meet(index: number, approach: Approach): void {
    const { together } = this;
    // With Infinity the player doesn't walk at all. For somebody 40 tiles off, 40 > Infinity is
    // false, so begin sends the player to their own tile, and the next tick finds 40 within reach
    // and calls together.meet.
    const reach = approach === "follow" || approach === "join" ? Infinity : 1;
    const where = () => together.find(index)?.spot();
    this.goTo(where, reach, () => together.meet(index, approach));
  }

  private speak(index: number): void {
    const { player, shops, journal, spelling, fair } = this;
    this.notices.meet(index);
    // Whoever is claimed here has no talk, and counts neither for the deed nor for the square's
    // book.
    if (this.vaults.greet(index) || this.companion.pet(index)) return;
    // Looked up again by index, as only the index was kept on the way. Without a villager or a
    // script for their kind, it ends here.
    const villager = player.body.villagerAt(index);
    const script = villager && SCRIPTS.get(villager.kind);
    if (!script) return;
    const name = people.npcs.get(villager.kind)?.name ?? "";
    this.talk.begin(
      player,
      { name, kind: villager.kind, index },
      script({ player, shops, journal, spelling, fair }),
    );
    player.deeds.achieve("talked");
    this.square.book.meet(villager.kind);
  }
}
