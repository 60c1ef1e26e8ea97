// What happens when players use the things that stand around.
import { MIRROR_WINDOW } from "../../content/interfaces/self/design";
import { inWorld } from "../../content/land/squares";
import { type ThingName, thingId, WINDMILL_TURNS } from "../../content/models/things";
import { GLIMMER } from "../../content/people/effects";
import { STANDING } from "../../encode/configs";
import type { Tile } from "../packets/packet";
import { SKILL } from "../packets/status";
import { animateLoc, graphicField } from "../packets/zone";
import type { Camera } from "./Camera";
import type { Fair } from "./fair/Fair";
import type { Bank } from "./goods/Bank";
import type { Shops, StallName } from "./goods/Shops";
import type { Journal } from "./journal/Journal";
import { noticeMill } from "./journal/stories";
import type { Player } from "./Player";
import { chopUp, climbDown, climbUp, pickApples, ringBell } from "./square/commons";
import type { LandMap } from "./square/LandMap";
import type { NoticeBoard } from "./square/NoticeBoard";
import type { Square } from "./square/Square";
import type { Vaults } from "./vaults/Vaults";

/**
 * All that a use may reach. An entry of USES takes out only the parts it needs, or passes the
 * whole on, as the windmill does.
 */
interface Hands {
  readonly player: Player;
  readonly bank: Bank;
  readonly shops: Shops;
  readonly notices: NoticeBoard;
  readonly landMap: LandMap;
  readonly journal: Journal;
  readonly square: Square;
  readonly fair: Fair;
  readonly camera: Camera;
  readonly vaults: Vaults;
}

/** The stalls of the market by their tiles of the land. */
const STALLS: readonly (readonly [x: number, y: number, name: StallName])[] = [
  [93, 98, "food"],
  [92, 94, "tools"],
  [100, 98, "clothes"],
];

/**
 * STALLS counts tiles on the land while the tile that was clicked is one of the world, so each
 * entry is converted before the two are compared. A stall that isn't listed there opens nothing.
 */
const browse = ({ player, shops }: Hands, at: Tile): void => {
  const found = STALLS.find(([x, y]) => {
    const stall = inWorld({ x, y });
    return stall.x === at.x && stall.y === at.y;
  });
  if (found) shops.browse(player, found[2]);
};

/**
 * Takes the words first and gives back the use, so a thing that only gets a remark needs no
 * function of its own.
 */
const says =
  (words: string) =>
  ({ player }: Hands): void =>
    player.say(words);

/** The ground around the stone answers, too. */
const recharge = ({ player, journal }: Hands, { x, y }: Tile): void => {
  player.body.show({ x: x - 1, y: y - 1 }, graphicField(GLIMMER, { x: 2, y: 2 }));
  // The points are set before show() is called for the same skill, so that the player is sent the
  // refilled number and not the old one.
  player.skills.prayer = player.skills.levelOf(SKILL.prayer);
  player.send(player.skills.show(SKILL.prayer));
  player.say("The stone is warm. Your prayers are as strong as ever.");
  // Happens at every use, not just the first. Setting it again leaves the entry at done.
  journal.set("stones", "done");
};

const drink = ({ player }: Hands): void => {
  player.say("You drink from the bucket. The water is cold and clear.");
  // The second remark depends on what end() answers, so a player for whom it has nothing to report
  // reads only about the water.
  if (player.effects.end()) player.say("Whatever tingled has stopped.");
};

/**
 * The tile is that of the stairs, ladder or hatch itself and not a destination, which is why one
 * use can serve all three.
 */
const entered = ({ player }: Hands, at: Tile): void => player.body.goTo(at);

/**
 * The word picks the method of the body: a closed door is altered and an open one restored. Both
 * answer whether it worked, and the player hears of it only if it didn't.
 */
const moveDoor =
  (way: "alter" | "restore") =>
  ({ player }: Hands, at: Tile): void => {
    if (!player.body[way](at)) player.say("It won't move.");
  };

/** Up and down, and a little to the sides. */
const TREMBLING = [
  { axis: 1, magnitude: 2, amplitude: 9, period: 40 },
  { axis: 3, magnitude: 1, amplitude: 6, period: 23 },
];

const NOT_HERE = "The gardener looks at you until you lower the axe.";

/** For what only the player has to do with. */
const alone =
  (use: (player: Player, at: Tile) => void) =>
  ({ player }: Hands, at: Tile): void =>
    use(player, at);

/**
 * Things are listed by name, and the type rejects a name that doesn't exist. It is partial, so a
 * thing may be left out, and using it then does nothing. Uses that need no tile simply don't take
 * one.
 */
const USES: Partial<Readonly<Record<ThingName, (hands: Hands, at: Tile) => void>>> = {
  stall: browse,
  chest: ({ player, bank }) => bank.open(player),
  well: drink,
  signpost: ({ landMap }) => landMap.unfold(),
  tree: says(NOT_HERE),
  fir: says(NOT_HERE),
  birch: says(NOT_HERE),
  noticeBoard: ({ notices }) => notices.open(),
  bookStand: ({ square }) => square.book.open(),
  forge: ({ square }) => square.forge.open(),
  taskBoard: ({ fair }) => fair.tasks.open(),
  ballotBox: ({ fair }) => fair.votes.open(),
  fortuneWheel: ({ fair }) => fair.fortune.open(),
  slotMachine: ({ fair }) => fair.machine.open(),
  windmill: (hands, at) => {
    // Each entry of TREMBLING goes in as an argument of its own, so another movement can be added
    // to the list without a change here.
    hands.camera.shake(...TREMBLING);
    hands.player.body.show(at, animateLoc({ x: 0, y: 0 }, { type: STANDING }, WINDMILL_TURNS));
    noticeMill(hands);
  },
  mirror: ({ player }) => player.screens.open(MIRROR_WINDOW),
  standingStone: recharge,
  door: moveDoor("alter"),
  openDoor: moveDoor("restore"),
  cellarStairs: entered,
  ladder: entered,
  hatch: entered,
  letter: ({ vaults }) => vaults.letter.read(),
  // The tile is passed on here and for the locked door, so that the vaults can tell which one is
  // meant. The letter is read without it.
  oldBarrel: ({ vaults }, at) => vaults.search(at),
  lockedDoor: ({ vaults }, at) => vaults.open(at),
  goodCheese: says("The hen wouldn't like that."),
  appleTree: alone(pickApples),
  log: alone(chopUp),
  bell: alone(ringBell),
  lookoutLadder: alone(climbUp),
  lookoutHatch: alone(climbDown),
};

/**
 * The same table by number, built once when the module loads, because useThing is given numbers.
 * Object.entries forgets the type of the names, hence the cast.
 */
const uses = new Map(Object.entries(USES).map(([name, use]) => [thingId(name as ThingName), use]));

/**
 * The first option goes through the table, and an unknown thing falls through without an error.
 * The second option exists for the well alone: there the first takes a drink and the second opens
 * square.well. A second option on anything else is ignored.
 */
export function useThing(hands: Hands, thing: number, at: Tile, isSecond = false): void {
  if (!isSecond) uses.get(thing)?.(hands, at);
  else if (thing === thingId("well")) hands.square.well.open();
}
