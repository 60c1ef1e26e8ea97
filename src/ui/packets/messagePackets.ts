// The packets that bring messages, and those about the player's friends and who may talk to him.
import type { ByteBuf } from "../../io/ByteBuf";
import { fixName, longToName } from "../../io/base37";
import { withColoursOnly, withoutMarkup } from "../../protocol/chat";
import type { PacketTable } from "../../protocol/inboundDispatcher";
import { chatRanksFor } from "../chat/chatRank";
import { ChatType, type PushMessageOptions } from "../chat/chatScrollback";
import { MAX_IGNORED_RIGHTS } from "../chat/publicChat";
import { applyFriendUpdate, isIgnored, MAX_IGNORES, type SocialState } from "../chat/socialLists";
import type { InterfaceStackState } from "../state/interfaceStack";
import type { ChatModeState } from "../state/playerState";
import { processText } from "../typing/chatFormat";
import { applyServerMessage, type ServerMessageContext } from "./serverMessage";

export interface MessagePacketContext extends ServerMessageContext {
  readonly ui: ServerMessageContext["ui"] & {
    readonly social: SocialState;
    readonly chatModes: ChatModeState;
    readonly stack: Pick<InterfaceStackState, "inputTaken" | "needDrawTabArea">;
  };
  /**
   * Only private messages pass options here, for the sender's ranks; clan messages go without.
   */
  pushMessage(text: string, type: number, sender: string, options?: PushMessageOptions): void;
}

export const MESSAGE_PACKETS: PacketTable<MessagePacketContext> = {
  196: showPrivateMessage,
  217: showClanMessage,
  253: (buf, context) => applyServerMessage(context, buf.readStringLF()),

  // Arguments are evaluated from left to right, so the name's 64 bits are read before the byte.
  // Swapping them would misread both.
  50: (buf, context) =>
    applyFriendUpdate(context.ui.social, context, buf.readLong(), buf.readUByte()),
  206: (buf, { ui: { chatModes, stack } }) => {
    chatModes.publicChatMode = buf.readUByte();
    chatModes.privateChatMode = buf.readUByte();
    chatModes.tradeMode = buf.readUByte();
    stack.inputTaken = true;
  },
  214: setIgnoreList,
};

/**
 * The whole body is read before the ignore list is asked, so an ignored message is consumed like
 * any other.
 */
function showPrivateMessage(buf: ByteBuf, context: MessagePacketContext): void {
  const name = buf.readLong();
  // The message's number, which nothing needs.
  buf.readInt();
  const rights = buf.readUByte();
  const ironman = buf.readUByte();
  const text = buf.readStringLFUtf8();
  // Ignoring works only up to MAX_IGNORED_RIGHTS; a sender with higher rights gets through even if
  // he is on the list. The list is searched by the name's number, not its text.
  if (rights <= MAX_IGNORED_RIGHTS && isIgnored(context.ui.social, name)) return;
  const sender = fixName(longToName(name));
  const ranks = chatRanksFor(rights, ironman);
  context.pushMessage(withoutMarkup(text), ChatType.PRIVATE, sender, { ranks });
}

function showClanMessage(buf: ByteBuf, context: MessagePacketContext): void {
  const name = buf.readStringLF();
  const text = buf.readStringLF();
  // The clan's name and the sender's rights, which the line doesn't show.
  buf.readStringLF();
  buf.readUShort();
  context.pushMessage(withColoursOnly(processText(text)), ChatType.CLAN, name);
}

/** The names come as numbers written out as text. What the list can't hold is an error, but the rest stays. */
function setIgnoreList(buf: ByteBuf, { ui: { social, stack } }: MessagePacketContext): void {
  // All names are read before the list is touched, so a damaged entry throws and leaves the old
  // list whole.
  const names: bigint[] = [];
  // The count is a bigint like the names. Zero or a negative count reads no entries and so empties
  // the list.
  for (let left = readDecimal(buf, "opcode 214 ignore count"); left > 0n; left--) {
    names.push(readDecimal(buf, "opcode 214 ignore entry"));
  }
  const kept = names.slice(0, MAX_IGNORES);
  // Clears what a shorter list wouldn't overwrite: going from five names to three would otherwise
  // leave two old ones behind the count.
  social.ignoreListAsLongs.fill(0n);
  social.ignoreListAsLongs.set(kept);
  social.ignoreCount = kept.length;
  if (names.length > MAX_IGNORES) {
    throw new RangeError(`ignore list of ${names.length} exceeds ${MAX_IGNORES}`);
  }
  stack.needDrawTabArea = true;
}

function readDecimal(buf: ByteBuf, what: string): bigint {
  const text = buf.readStringLF();
  // BigInt alone is too lenient: it takes an empty text as 0 and "0x10" as 16. Here both are
  // errors, while a leading sign is allowed.
  if (!/^[+-]?[0-9]+$/.test(text)) {
    throw new SyntaxError(`${what} is not a decimal integer: ${JSON.stringify(text)}`);
  }
  return BigInt(text);
}
