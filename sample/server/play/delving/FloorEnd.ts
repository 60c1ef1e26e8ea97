// The end of a floor. The client plays the screen by itself: it gets what happened in numbers and names.
import {
  FLOOR_END,
  LAMPS,
  LEAVE_FLOOR,
  SKIP,
  TOKENS_WON,
} from "../../../content/interfaces/delving/floorEnd";
import { componentText } from "../../packets/components";
import type { GamePacket } from "../../packets/packet";
import { SKILL } from "../../packets/status";
import { scriptNumber, scriptText } from "../../packets/variables";
import type { Player } from "../Player";
import { inWords } from "./counting";

/**
 * Works out what a floor was worth and stages the screen that shows it. The numbers and names go
 * out first, then the screen opens, and isReady turns to 1 last. What comes later, such as the
 * lamps and the sum of tokens, carries the turn it was planned in and does nothing once another
 * floor has ended or the screen is closed. The tokens are answered at once, so leaving early costs
 * none.
 */
export interface FloorResult {
  readonly rooms: number;
  /** What is left of the candle, in percent. */
  readonly candle: number;
  readonly barrels: number;
  readonly deaths: number;
  /**
   * Without the player, whom show counts in addition.
   */
  readonly company: readonly string[];
}

/** The client's variables. Members of the party come one after the other. */
const NUMBER = {
  floor: 1187,
  size: 1188,
  companyAndDangers: 1191,
  isReady: 1192,
  candle: 1195,
  isLed: 1196,
  isThere: 1198,
  titles: 1203,
  barrels: 1236,
  worth: 1237,
  prestige: 1238,
  together: 1239,
  deepestFloor: 1319,
  darkness: 1320,
  unevenness: 1321,
  lamps: 1397,
} as const;
/**
 * The first name's number; the member at place 2 gets 312.
 */
const NAMES = 310;
/**
 * Each place takes up six numbers in a row: the second title at place 2 is 1203 + 2 * 6 + 1 =
 * 1216.
 */
const TITLES = 6;
/**
 * The player, the company and the hen share these. With four companions no place is left for the
 * hen.
 */
const PLACES = 5;

/** The client's titles. */
const TITLE = {
  none: 0,
  best: 1,
  leecher: 2,
  againstAllOdds: 6,
  survivor: 14,
  mostDeaths: 15,
  gatherer: 21,
  untouchable: 25,
  glutton: 26,
  effort: 29,
  nothingSpecial: 33,
  handyman: 35,
  tooLate: 41,
  balanced: 44,
  chief: 48,
} as const;

/** Tenths of a point: the client leaves them out. */
const WORTH = 600;
const PRESTIGE = 400;
/** In hundredths of a percent. */
const FOR_BARREL = 100;
const UNEVEN = 300;
/**
 * Turns whole percents into hundredths: a candle of 80 is sent as 8000.
 */
const PERCENT = 100;

const LIT = 1;
const EXPERIENCE = 14_000;
const TOKENS_FOR = { room: 12_000, candle: 300, barrel: 2000 } as const;

/** In server ticks: the client takes so long to count. */
const COUNTS_FOR = 60;
/**
 * Ticks until all lamps but the player's own are lit.
 */
const FRIENDS_THINK = 8;
const ON_WE_GO = 4;

const HEN = "Old hen";

interface Member {
  readonly name: string;
  readonly titles: readonly number[];
}

export class FloorEnd {
  private readonly player: Player;
  /**
   * Kept for tellTokens, which needs the sum long after show has returned.
   */
  private tokens = 0;
  /** Counts the floors, for what comes later of one that is over. */
  private turn = 0;

  constructor(player: Player) {
    this.player = player;
  }

  /** Answers how many tokens the player gets. */
  show(floor: number, darkness: number, result: FloorResult): number {
    const { player } = this;
    const { rooms, candle, barrels, company } = result;
    const turn = ++this.turn;
    const all = company.length + 1;
    const { room, candle: wax, barrel } = TOKENS_FOR;
    // Four rooms, half a candle and two barrels make 48000 + 15000 + 4000 = 67000. Darkness 6
    // leaves that as it is, since (6 + 4) / 10 is 1; darkness 1 halves it to 33500.
    this.tokens = Math.round(
      ((rooms * room + candle * wax + barrels * barrel) * (darkness + 4)) / 10,
    );
    // Up to three rooms count as size 1, four or five as 2, more as 3. The party's size fills both
    // digits of companyAndDangers: two companions make three members, sent as 33.
    const numbers: readonly (readonly [number, number])[] = [
      [NUMBER.isReady, 0],
      [NUMBER.floor, floor],
      [NUMBER.deepestFloor, floor],
      [NUMBER.size, rooms > 5 ? 3 : rooms > 3 ? 2 : 1],
      [NUMBER.companyAndDangers, all * 10 + all],
      [NUMBER.candle, candle * PERCENT],
      [NUMBER.isLed, 1],
      [NUMBER.barrels, barrels * FOR_BARREL],
      [NUMBER.worth, WORTH],
      [NUMBER.prestige, PRESTIGE],
      [NUMBER.together, WORTH + PRESTIGE],
      [NUMBER.darkness, darkness],
      [NUMBER.unevenness, all > 1 ? UNEVEN : 0],
    ];
    player.send(
      ...numbers.map(([id, value]) => scriptNumber(id, value)),
      ...this.introduce([...this.members(result), { name: HEN, titles: HENS_TITLES }]),
    );
    player.screens.openStone(FLOOR_END);
    player.send(scriptNumber(NUMBER.isReady, 1));
    player.send(...player.skills.learn(SKILL.delving, EXPERIENCE));
    player.later.after(COUNTS_FOR, () => this.tellTokens(turn));
    player.later.after(FRIENDS_THINK, () => {
      // Place 0 is the player's, who has to press that lamp. With two companions the places 1 to 3
      // light up, the last of them the hen's.
      for (let place = 1; place <= all; place++) this.light(place, turn);
    });
    return this.tokens;
  }

  /** Answers whether it was something on the screen. */
  press(button: number): boolean {
    const { player, turn } = this;
    // Gives -1 for anything that isn't a lamp, which falls through to the answer false.
    const lamp = LAMPS.indexOf(button);
    if (button === SKIP) this.tellTokens(turn);
    else if (button === LEAVE_FLOOR) player.screens.close();
    else if (lamp === 0) {
      this.light(0, turn);
      // Looks again after the wait: by then the player may have closed the screen or finished
      // another floor.
      player.later.after(ON_WE_GO, () => {
        if (this.isShown(turn)) player.screens.close();
      });
    } else if (lamp > 0) player.say("They will say so when they are ready.");
    else return false;
    return true;
  }

  /**
   * The turn alone would miss a closed screen, and the open screen alone could belong to a later
   * floor.
   */
  private isShown(turn: number): boolean {
    return turn === this.turn && this.player.screens.isOpen(FLOOR_END);
  }

  private light(place: number, turn: number): void {
    if (this.isShown(turn)) this.player.send(scriptNumber(NUMBER.lamps + place, LIT));
  }

  private tellTokens(turn: number): void {
    if (!this.isShown(turn)) return;
    this.player.send(componentText(TOKENS_WON, `${inWords(this.tokens)} tokens`));
  }

  private members({ barrels, deaths, company }: FloorResult): readonly Member[] {
    const titles = [
      TITLE.best,
      deaths === 0 ? TITLE.survivor : TITLE.mostDeaths,
      barrels > 0 ? TITLE.gatherer : TITLE.effort,
      TITLE.handyman,
      TITLE.chief,
    ];
    // The player has to come first, because lamp 0 is theirs.
    return [
      { name: this.player.body.name, titles },
      ...company.map((name) => ({ name, titles: COMPANIONS_TITLES })),
    ];
  }

  /**
   * Empty places are told too, so that nobody from a larger party before stays on the screen.
   * Missing titles are sent as none for the same reason.
   */
  private introduce(members: readonly Member[]): readonly GamePacket[] {
    return Array.from({ length: PLACES }, (_, place) => {
      const member = members[place];
      const isThere = scriptNumber(NUMBER.isThere + place, member ? 1 : 0);
      if (!member) return [isThere];
      const titles = Array.from({ length: TITLES }, (_, at) =>
        scriptNumber(NUMBER.titles + place * TITLES + at, member.titles[at] ?? TITLE.none),
      );
      return [isThere, scriptText(NAMES + place, member.name), ...titles];
    }).flat();
  }
}

/**
 * Read only when a floor ends, long after the module has loaded, so they can stand below the
 * class.
 */
const COMPANIONS_TITLES = [TITLE.leecher, TITLE.glutton, TITLE.tooLate, TITLE.balanced];
const HENS_TITLES = [TITLE.untouchable, TITLE.againstAllOdds, TITLE.nothingSpecial];
