// Opens and closes interfaces, and asks the player for input.
import { fields, fixed, type GamePacket, large, small } from "./packet";

export const openScreen = (id: number): GamePacket => fixed(97, fields().int(id));

/** With another interface in place of the side tabs. */
export const openScreenAndSide = (id: number, side: number): GamePacket =>
  fixed(248, fields().int(id).int(side));

export const closeScreens = (): GamePacket => fixed(219);

/** In the chat box. */
export const openDialogue = (id: number, closesScreen = false): GamePacket =>
  fixed(164, fields().shortLE(id).flag(closesScreen));

export const closeDialogue = (): GamePacket => fixed(128);

/** In place of the side tabs. */
export const openSide = (id: number): GamePacket => fixed(142, fields().shortLE(id));

export const askAmount = (): GamePacket => fixed(31);

export const askNumber = (title: string, mayBeHuge = false): GamePacket =>
  small(27, fields().flag(mayBeHuge).text(title));

export const askName = (title: string): GamePacket => small(187, fields().text(title));

export const askCommand = (command: number): GamePacket => fixed(28, fields().byte(command));

export interface Welcome {
  readonly daysSinceLogin: number;
  readonly daysSinceRecoveryChange: number;
  readonly recoveryChangeToken: number;
  readonly unreadMessages: number;
  readonly member: boolean;
}

export const welcomeScreen = (welcome: Welcome): GamePacket =>
  fixed(
    176,
    fields()
      .byteNeg(welcome.daysSinceRecoveryChange)
      .shortAdd(welcome.unreadMessages)
      .flag(welcome.member)
      .intMixed2(welcome.recoveryChangeToken)
      .short(welcome.daysSinceLogin),
  );

/** The colours that a player may give to a cape: four in use, and twelve to choose from. */
export function capeColours(
  isMaxCape: boolean,
  colours: readonly number[],
  presets: readonly number[],
): GamePacket {
  const body = fields().flag(isMaxCape);
  for (const colour of [...colours, ...presets]) body.int(colour);
  return large(132, body);
}
