// Every packet about interfaces, messages and the player's own state. The tables say what each does.
import type { PacketTable } from "../../protocol/inboundDispatcher";
import { COMPONENT_PACKETS, type ComponentPacketContext } from "./componentPackets";
import { GUIDANCE_PACKETS, type GuidancePacketContext } from "./guidancePackets";
import { ITEM_PACKETS, type ItemPacketContext } from "./itemPackets";
import { MESSAGE_PACKETS, type MessagePacketContext } from "./messagePackets";
import { PLAYER_PACKETS, type PlayerPacketContext } from "./playerPackets";
import { PROGRESS_PACKETS, type ProgressPacketContext } from "./progressPackets";
import { SCREEN_PACKETS, type ScreenPacketContext } from "./screenPackets";
import { VARIABLE_PACKETS, type VariablePacketContext } from "./variablePackets";

/** Read when it is needed: much of it comes and goes with the player's login. */
export type InterfacePacketContext = ComponentPacketContext &
  GuidancePacketContext &
  ItemPacketContext &
  MessagePacketContext &
  PlayerPacketContext &
  ProgressPacketContext &
  ScreenPacketContext &
  VariablePacketContext;

export const INTERFACE_PACKETS: PacketTable<InterfacePacketContext> = {
  ...VARIABLE_PACKETS,
  ...SCREEN_PACKETS,
  ...COMPONENT_PACKETS,
  ...ITEM_PACKETS,
  ...PLAYER_PACKETS,
  ...PROGRESS_PACKETS,
  ...MESSAGE_PACKETS,
  ...GUIDANCE_PACKETS,
};
