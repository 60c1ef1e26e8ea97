// The packets around a player's stay: who they are, and that it is over.
import { fields, fixed, type GamePacket } from "./packet";

export const memberAndIndex = (member: boolean, playerIndex: number): GamePacket =>
  fixed(
    249,
    fields()
      .byteAdd(member ? 1 : 0)
      .shortLEAdd(playerIndex),
  );

export const LOGOUT_OPCODE = 109;
export const logout = (): GamePacket => fixed(LOGOUT_OPCODE);
