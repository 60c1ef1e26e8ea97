// A box with an arrow and a text over the game view, which stays until the player clicks it.
import type { ByteBuf } from "../../io/ByteBuf";

export interface ScreenHint {
  title: string;
  information: string;
  /** The box's place on the game view. */
  drawX: number;
  drawY: number;
  /** How the arrow moves. */
  speed: number;
  pause: number;
  /** -1 hides the hint. */
  type2: number;
}

/** The type belongs to the router of menu actions, as a click ends the hint there. */
export const newScreenHint = (router: { type2: number }): ScreenHint => ({
  title: "",
  information: "",
  drawX: 0,
  drawY: 0,
  speed: 0,
  pause: 0,
  get type2() {
    return router.type2;
  },
  set type2(value) {
    router.type2 = value;
  },
});

export function decodeScreenHint(buf: ByteBuf, hint: ScreenHint): void {
  hint.title = buf.readStringLF();
  hint.information = buf.readStringLF();
  hint.drawX = buf.readUShort();
  hint.drawY = buf.readUShort();
  hint.speed = buf.readUByte();
  hint.pause = buf.readUByte();
  hint.type2 = buf.readByte();
}
