// The choirs: a player sings in one at a time, and sees there who else does. A choir lasts as long as
// somebody belongs to it, whether or not they are in the world.
import { CHAIRS } from "../content/interfaces/together/choir";
import type { Member } from "./Company";
import { aloneTab, choirTab, type Singer } from "./choirTab";
import { clanMessage, clanNews, message } from "./packets/chat";
import { addMember, clanMembers, type Rank, removeMember } from "./packets/clan";
import { packName, unpackName } from "./packets/names";
import type { GamePacket } from "./packets/packet";

interface Choir {
  name: string;
  /** By their names, with the coins that each has given. The first one leads. */
  readonly given: Map<bigint, number>;
}

/** What it takes to have a rank. Only who leads the choir is a general. */
const PRICES: readonly (readonly [Rank, number])[] = [
  ["Captain", 500],
  ["Lieutenant", 100],
  ["Sergeant", 25],
  ["Corporal", 5],
];

/** Always there, and never hears a thing. */
const SMITH = packName("Smith");
const VILLAGE = "Village";
const NAME = /^[a-z0-9][a-z0-9 ]{0,11}$/i;

const capitalised = (name: string): string =>
  name.toLowerCase().replace(/\b[a-z]/g, (letter) => letter.toUpperCase());
const nameOf = (singer: bigint): string => capitalised(unpackName(singer));

export class Choirs {
  private readonly choirs = new Set<Choir>([{ name: VILLAGE, given: new Map([[SMITH, 0]]) }]);
  /** Who is in the world. */
  private readonly present: ReadonlyMap<bigint, Member>;
  private readonly ignores: (listener: bigint, singer: bigint) => boolean;

  constructor(present: Choirs["present"], ignores: Choirs["ignores"]) {
    this.present = present;
    this.ignores = ignores;
  }

  /** Somebody has come into the world, or left it. */
  notice(singer: bigint): void {
    const choir = this.choirOf(singer);
    const member = this.present.get(singer);
    if (choir) {
      if (member) sendAll(member, clanMembers(this.singersOf(choir).map(({ name }) => name)));
      this.show(choir);
    } else if (member) sendAll(member, [...clanMembers([]), ...aloneTab()]);
  }

  /** A name that no choir has founds one. */
  join(member: Member, wanted: string): void {
    const name = capitalised(wanted.trim());
    const singer = packName(member.name);
    const known = [...this.choirs].find((choir) => choir.name === name);
    if (!NAME.test(name)) member.send(message("A choir's name has up to twelve letters."));
    else if (known?.given.has(singer)) member.send(message("You have a chair there already."));
    else if (known?.given.size === CHAIRS) member.send(message("All its chairs are taken."));
    else {
      if (this.choirOf(singer)) this.leave(member);
      const choir = known ?? { name, given: new Map() };
      this.choirs.add(choir);
      this.tell(choir, [addMember(nameOf(singer))]);
      choir.given.set(singer, 0);
      this.notice(singer);
      this.tell(choir, [clanNews(`${nameOf(singer)} takes a chair.`)], singer);
    }
  }

  leave(member: Member): void {
    const singer = packName(member.name);
    const choir = this.choirOf(singer);
    if (!choir) {
      member.send(message("You sing alone already."));
      return;
    }
    this.tell(choir, [clanNews(`${nameOf(singer)} leaves the choir.`)], singer);
    choir.given.delete(singer);
    this.notice(singer);
    if (choir.given.size === 0) this.choirs.delete(choir);
    else {
      this.tell(choir, [removeMember(nameOf(singer))]);
      this.show(choir);
    }
  }

  sing(member: Member, line: string): void {
    const singer = packName(member.name);
    const choir = this.choirOf(singer);
    if (!choir) member.send(message("Nobody hears you: you sing in no choir."));
    else {
      this.say(choir, `${member.name}: ${line}`, singer);
      if (choir.given.has(SMITH) && line.endsWith("?")) this.say(choir, "Smith: What?", SMITH);
    }
  }

  /** Only who leads a choir gives it another name. */
  rename(member: Member, wanted: string): void {
    const choir = this.ledBy(member);
    const name = capitalised(wanted.trim());
    if (!choir) return;
    if (!NAME.test(name) || [...this.choirs].some((other) => other.name === name)) {
      member.send(message("No choir can have that name."));
      return;
    }
    choir.name = name;
    this.show(choir);
    this.tell(choir, [clanNews(`The choir is called ${name} now.`)]);
  }

  /** Lets another singer lead. */
  handOver(member: Member, name: string): void {
    const choir = this.ledBy(member);
    const heir = packName(name.trim());
    const coins = choir?.given.get(heir);
    if (!choir) return;
    if (coins === undefined) {
      member.send(message("Nobody of that name sings with you."));
      return;
    }
    const others = [...choir.given].filter(([singer]) => singer !== heir);
    choir.given.clear();
    for (const [singer, given] of [[heir, coins] as const, ...others])
      choir.given.set(singer, given);
    this.show(choir);
  }

  private ledBy(member: Member): Choir | undefined {
    const singer = packName(member.name);
    const choir = this.choirOf(singer);
    if (choir && [...choir.given.keys()][0] === singer) return choir;
    member.send(message("You lead no choir."));
    return undefined;
  }

  /** Answers whether there is a choir that takes the coins. */
  give(member: Member, coins: number): boolean {
    const singer = packName(member.name);
    const choir = this.choirOf(singer);
    if (!choir) return false;
    choir.given.set(singer, (choir.given.get(singer) ?? 0) + coins);
    this.show(choir);
    return true;
  }

  /** Who has this chair in the player's choir. */
  on(chair: number, { name }: Member): Singer | undefined {
    const choir = this.choirOf(packName(name));
    return choir && this.singersOf(choir).filter(({ isHere }) => isHere)[chair];
  }

  private choirOf(singer: bigint): Choir | undefined {
    return [...this.choirs].find(({ given }) => given.has(singer));
  }

  private singersOf({ given }: Choir): Singer[] {
    return [...given].map(([singer, coins], place) => ({
      name: nameOf(singer),
      rank:
        place === 0 ? "General" : (PRICES.find(([, price]) => coins >= price)?.[0] ?? "Recruit"),
      isHere: singer === SMITH || this.present.has(singer),
      index: this.present.get(singer)?.index,
    }));
  }

  private show(choir: Choir): void {
    this.tell(choir, choirTab(choir.name, this.singersOf(choir)));
  }

  private say(choir: Choir, line: string, singer: bigint): void {
    this.tell(choir, [clanMessage(nameOf(singer), line, choir.name)], singer);
  }

  /** What comes from a singer doesn't reach those who ignore them. */
  private tell({ given }: Choir, packets: readonly GamePacket[], from?: bigint): void {
    for (const singer of given.keys()) {
      const member = this.present.get(singer);
      if (!member || (from !== undefined && this.ignores(singer, from))) continue;
      sendAll(member, packets);
    }
  }
}

export function sendAll(member: Member, packets: readonly GamePacket[]): void {
  for (const packet of packets) member.send(packet);
}
