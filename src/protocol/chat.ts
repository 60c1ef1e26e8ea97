// What the player says to everybody near, to the clan, or to one other player.
import type { OutboundWriter } from "./OutboundWriter";

const PUBLIC_CHAT_OPCODE = 4;
const CLAN_CHAT_OPCODE = 5;
const CLAN_JOIN_OPCODE = 60;
const PRIVATE_MESSAGE_OPCODE = 126;

/**
 * What a player has typed, for lines with markup. An "<" of his own would hide the words behind it, or
 * draw the crown of a moderator.
 */
export const withoutMarkup = (typed: string): string => typed.replaceAll("<", "<lt>");

/** The same where the server writes colours into what a player has said. Pictures would pass for its own. */
export const withColoursOnly = (text: string): string =>
  text.replace(/<(?!(?:col=[^<>]*|\/col)>)/g, "<lt>");

export function sendPublicChat(
  out: OutboundWriter,
  effect: number,
  colour: number,
  message: string,
): void {
  out.sendVarByte(PUBLIC_CHAT_OPCODE, (body) =>
    body.writeByte(effect).writeByte(colour).writeStringLF(message),
  );
}

export function sendClanChat(out: OutboundWriter, message: string): void {
  out.sendVarByte(CLAN_CHAT_OPCODE, (body) => body.writeStringLF(message));
}

export function sendClanJoin(out: OutboundWriter, name: string): void {
  out.sendVarByte(CLAN_JOIN_OPCODE, (body) => body.writeStringLF(name));
}

/** `recipient` is a base-37 name. */
export function sendPrivateMessage(out: OutboundWriter, recipient: bigint, message: string): void {
  out.sendVarByte(PRIVATE_MESSAGE_OPCODE, (body) =>
    body.writeLong(recipient).writeStringLF(message),
  );
}
