// The packets that set variables: the player's own, and those of the interfaces' scripts.
import type { ByteBuf } from "../../io/ByteBuf";
import type { PacketTable } from "../../protocol/inboundDispatcher";
import type { Cs2Hooks } from "../scripts/Cs2Hooks";
import type { Cs2State } from "../scripts/cs2State";
import type { DelayedState } from "../scripts/delayedState";
import { setVarbit, setVarpByte, setVarpInt, type VarpStages, type VarpState } from "./varps";

export interface VariablePacketContext extends VarpStages {
  readonly ui: VarpState;
  /** The variables of the interfaces' scripts. */
  readonly varc: {
    readonly queue: DelayedState;
    readonly state: Cs2State;
    readonly hooks: Cs2Hooks;
  };
}

/**
 * Arguments are evaluated from left to right, so each handler reads the id before the value;
 * swapping them would misread the packet. The context goes along whole because it also serves as
 * the stages.
 */
export const VARIABLE_PACKETS: PacketTable<VariablePacketContext> = {
  36: (buf, context) => setVarpByte(context.ui, buf.readUShortLE(), buf.readByte(), context),
  // An id of 9000 or more throws here, while the byte form above tells the observer and then drops
  // it.
  87: (buf, context) => setVarpInt(context.ui, buf.readUShortLE(), buf.readIntME(), context),
  92: (buf, context) => setVarbit(context.ui, buf.readUShort(), buf.readUByte(), context),
  93: (buf, context) => setVarbit(context.ui, buf.readUShort(), buf.readInt(), context),

  40: setScriptText,
  41: setScriptText,
  42: (buf, { varc }) => {
    varc.queue.addVarcChange(buf.readUShort(), buf.readUByte());
    // Processed at once, after the change has been added; the queue gets the state and hooks only
    // in this call.
    varc.queue.process(varc.state, varc.hooks);
  },
  43: (buf, { varc }) => {
    varc.queue.addVarcChange(buf.readUShort(), buf.readInt());
    varc.queue.process(varc.state, varc.hooks);
  },
};

/**
 * Serves opcodes 40 and 41, which are read alike: the id, then the string.
 */
function setScriptText(buf: ByteBuf, { varc }: VariablePacketContext): void {
  varc.queue.addVarcstrChange(buf.readUShort(), buf.readStringNul());
  varc.queue.process(varc.state, varc.hooks);
}
