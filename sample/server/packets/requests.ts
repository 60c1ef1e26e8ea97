// What somebody asks of the player. Each is a message with a mark at its end, which the client shows in its own
// words; a click on the line accepts.
import { message } from "./chat";
import type { GamePacket } from "./packet";

const request =
  (mark: string) =>
  (name: string): GamePacket =>
    message(`${name}:${mark}:`);

export const tradeRequest = request("tradereq");
export const duelRequest = request("duelreq");
export const gambleRequest = request("gamblereq");
export const dungeonInvitation = request("dungreq");

export const partyInvitation = (name: string, kind: string): GamePacket =>
  message(`${name}-${kind}:partyreq:`);

/** A duel, asked for in words of one's own: they follow the name. */
export const challenge = (name: string, words: string): GamePacket =>
  message(`${name}:${words}:chalreq:`);
