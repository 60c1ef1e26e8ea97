// The packets about what goes on around the player: what wears off, the dungeon, the town's tasks.
import type { PacketTable } from "../../protocol/inboundDispatcher";
import { applyDelvingUpdate, type DelvingState, decodeDelvingUpdate } from "../hud/delving";
import { addEffectTimer, type EffectTimerState, removeEffectTimer } from "../hud/effectTimers";
import { applyTownhallBoard, decodeTownhallBoard, type TownhallBoard } from "../panels/townhall";
import { readFlag, readWhole } from "./bodies";

/**
 * Reads the packets about timed effects, delving and the town hall's board, and hands each to the
 * function that changes its part of `ui`, with the current time where that is needed.
 */
export interface ProgressPacketContext {
  readonly ui: {
    readonly delving: DelvingState;
    readonly effectTimers: EffectTimerState;
    readonly townhall: TownhallBoard;
  };
  /** The time in milliseconds. */
  now(): number;
}

export const PROGRESS_PACKETS: PacketTable<ProgressPacketContext> = {
  54: (buf, { ui, now }) => {
    // The reads must keep this order, the flag, 16 bits of seconds, then the integer by which the
    // timer is later removed, since each moves the buffer on.
    const isCountdown = readFlag(buf);
    const seconds = buf.readUShort();
    addEffectTimer(ui.effectTimers, buf.readInt(), isCountdown, seconds, now());
  },
  55: (buf, { ui }) => removeEffectTimer(ui.effectTimers, buf.readInt()),
  62: (buf, { ui, now }) =>
    applyDelvingUpdate(ui.delving, readWhole(buf, decodeDelvingUpdate), now()),
  222: (buf, { ui }) => applyTownhallBoard(ui.townhall, readWhole(buf, decodeTownhallBoard)),
};
