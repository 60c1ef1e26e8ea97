// Messages that clients don't show: they do what the message says.
import { message } from "./chat";
import type { GamePacket } from "./packet";

const order = (...words: readonly (string | number | boolean)[]): GamePacket =>
  message(words.join("##"));

/** Something that the player may want to pass on. */
export const toClipboard = (text: string): GamePacket => order("Clipboard", text);

/** What is left of two things, in percent: each has a picture, a bar and a number. */
export const twoBars = (first: number, second: number): GamePacket =>
  order("GODSHP", first, second);

/** Lets a component of the client light up another one, wherever the pointer is upon it. */
export const lightUp = (isOn: boolean): GamePacket => order(isOn ? "opacIntOn" : "opacIntOff", "");

/** What holds out against a party, in percent. Clients know of it, but show no bar yet. */
export const shieldLeft = (percent: number): GamePacket => order("Raidpercentage", percent);
export const shieldBar = (phase: number, isShown: boolean): GamePacket =>
  order("Raidhpbar", phase, isShown);
