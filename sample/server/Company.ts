// What the players in the world have to do with each other: who is here, whom they know, and what they say
// beyond earshot. Acquaintances last as long as the world runs.

import { fromCp1252 } from "../encode/ByteWriter";
import { Choirs, sendAll } from "./Choirs";
import { friendsWhoSing } from "./choirTab";
import { Violation } from "./network/ByteStream";
import {
  chatModes,
  FRIENDS_LOADED,
  friend,
  friendsState,
  ignoreList,
  message,
  privateMessage,
} from "./packets/chat";
import { forgetLastFriend } from "./packets/clan";
import { packName, unpackName } from "./packets/names";
import type { GamePacket } from "./packets/packet";
import { isHeap } from "./play/goods/heaps";
import type { Badge } from "./play/talk/badges";
import { Crowd } from "./play/together/Crowd";
import { Ground } from "./world/Ground";

export interface Member {
  readonly name: string;
  readonly index: number;
  /** What stands beside their name in the chat. */
  readonly badge?: Badge;
  send(packet: GamePacket): void;
}

/** Names are packed. */
interface Acquaintances {
  readonly friends: Set<bigint>;
  readonly ignored: Set<bigint>;
  /** How the player has set the chat: everybody's lines, friends' messages, and offers. */
  chat: readonly [all: number, friends: number, trade: number];
}

/** The client's own world; friends on others show as offline. */
const THIS_WORLD = 10;
const AWAY = 0;
/** The client is told of all of them in one short packet. */
const MOST_IGNORED = 12;
/** Whose messages reach a player, by how their chat is set. */
const FROM = { all: 0, friends: 1 } as const;

/** The client's packets about others, whose bodies begin with a name or are a text. */
const PACKET = {
  clanChat: 5,
  clanJoin: 60,
  unignore: 74,
  chatModes: 95,
  privateMessage: 126,
  ignore: 133,
  befriend: 188,
  unfriend: 215,
} as const;

export class Company {
  readonly ground = new Ground(isHeap);
  private readonly members = new Map<bigint, Member>();
  private readonly known = new Map<bigint, Acquaintances>();
  readonly crowd = new Crowd();
  readonly choirs = new Choirs(this.members, (listener, singer) =>
    this.acquaintancesOf(listener).ignored.has(singer),
  );
  private messages = 0;

  enter(member: Member): void {
    const name = packName(member.name);
    this.members.set(name, member);
    const { friends, ignored, chat } = this.acquaintancesOf(name);
    member.send(chatModes(...chat));
    for (const one of friends) member.send(friend(unpackName(one), this.worldOf(one)));
    member.send(ignoreList([...ignored].map(unpackName)));
    member.send(friendsState(FRIENDS_LOADED));
    sendAll(member, friendsWhoSing(friends.size));
    this.tellFriendsOf(name);
    this.choirs.notice(name);
  }

  /** Somebody else may have come under the same name meanwhile. */
  leave(member: Member): void {
    const name = packName(member.name);
    if (this.members.get(name) !== member) return;
    this.members.delete(name);
    this.tellFriendsOf(name);
    this.choirs.notice(name);
  }

  /** Acts on a packet if it is about others. */
  receive(from: Member, opcode: number, body: Buffer): void {
    const own = packName(from.name);
    const { friends, ignored } = this.acquaintancesOf(own);
    switch (opcode) {
      case PACKET.befriend: {
        const name = body.readBigInt64BE();
        friends.add(name);
        from.send(friend(unpackName(name), this.worldOf(name)));
        sendAll(from, friendsWhoSing(friends.size));
        break;
      }
      case PACKET.unfriend:
        friends.delete(body.readBigInt64BE());
        sendAll(from, [...forgetLastFriend(friends.size), ...friendsWhoSing(friends.size)]);
        break;
      case PACKET.ignore:
        if (ignored.size < MOST_IGNORED) ignored.add(body.readBigInt64BE());
        else from.send(message("You can't ignore any more people."));
        break;
      case PACKET.unignore:
        ignored.delete(body.readBigInt64BE());
        break;
      case PACKET.chatModes:
        this.acquaintancesOf(own).chat = [body.readUInt8(0), body.readUInt8(1), body.readUInt8(2)];
        break;
      case PACKET.privateMessage:
        this.whisper(from, body.readBigInt64BE(), lineOf(body.subarray(8)));
        break;
      case PACKET.clanChat:
        this.choirs.sing(from, lineOf(body));
        break;
      case PACKET.clanJoin:
        this.choirs.join(from, lineOf(body));
    }
  }

  private whisper(from: Member, to: bigint, text: string): void {
    const recipient = this.members.get(to);
    const { friends, chat } = this.acquaintancesOf(to);
    const isFriend = friends.has(packName(from.name));
    if (recipient && (chat[1] === FROM.all || (chat[1] === FROM.friends && isFriend))) {
      recipient.send(privateMessage({ from: from.name, id: ++this.messages, text, ...from.badge }));
    } else {
      from.send(message("That player can't hear you."));
    }
  }

  private tellFriendsOf(name: bigint): void {
    for (const [other, member] of this.members) {
      if (!this.acquaintancesOf(other).friends.has(name)) continue;
      member.send(friend(unpackName(name), this.worldOf(name)));
    }
  }

  private worldOf(name: bigint): number {
    return this.members.has(name) ? THIS_WORLD : AWAY;
  }

  private acquaintancesOf(name: bigint): Acquaintances {
    const known = this.known.get(name) ?? {
      friends: new Set(),
      ignored: new Set(),
      chat: [0, 0, 0],
    };
    this.known.set(name, known);
    return known;
  }
}

/** A text that a line feed ends. */
export function lineOf(body: Buffer): string {
  if (body.indexOf(10) !== body.length - 1)
    throw new Violation("a text that doesn't end its packet");
  const text = fromCp1252(body.subarray(0, -1));
  if (text === undefined) throw new Violation("a text with a byte that is no letter");
  return text;
}
