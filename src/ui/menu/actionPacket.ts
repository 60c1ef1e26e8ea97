import type { ByteBuf } from "../../io/ByteBuf";
import type { OutboundWriter } from "../../protocol/OutboundWriter";

/** A packet of fixed size: its opcode, and how its body names the target of a menu action. */
export type ActionPacket<Target> = readonly [
  opcode: number,
  write: (body: ByteBuf, target: Target) => void,
];

/** By the opcode of the menu row. */
export type PacketTable<Target> = Readonly<Partial<Record<number, ActionPacket<Target>>>>;

export function sendAction<Target>(
  out: OutboundWriter,
  [opcode, write]: ActionPacket<Target>,
  target: Target,
): void {
  out.sendFixed(opcode, (body) => write(body, target));
}
