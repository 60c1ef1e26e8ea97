// Hands each packet of the game server to what acts on it, and checks that it was read to its last byte.
import { ByteBuf } from "../io/ByteBuf";
import { type InboundContext, InboundError } from "../world/packets/inboundContext";
import { NPC_UPDATE, WORLD_HANDLERS } from "../world/packets/worldPackets";
import { INBOUND_OPCODES, LOGOUT_OPCODE, type PacketOwner } from "./inboundRegistry";
import { handleUi, UI_OPCODES } from "./interfacePackets";

/** What became of a packet. */
export type DispatchOutcome =
  | { readonly kind: "unknown" | "logout" | "handled"; readonly opcode: number }
  | {
      /** Known, but nothing acts on it. */
      readonly kind: "deferred";
      readonly opcode: number;
      readonly owner: PacketOwner;
      readonly what: string;
    };

export function dispatchInbound(
  context: InboundContext,
  opcode: number,
  payload: Uint8Array,
): DispatchOutcome {
  const entry = INBOUND_OPCODES[opcode];
  if (entry === undefined) return { kind: "unknown", opcode };
  if (opcode === LOGOUT_OPCODE) return { kind: "logout", opcode };
  const { owner, what } = entry;
  const isHandled =
    owner === "M5" || (owner === "M7" && UI_OPCODES.has(opcode) && context.ui !== undefined);
  if (!isHandled) return { kind: "deferred", opcode, owner, what };

  const buf = ByteBuf.wrap(payload);
  handle(opcode, buf, payload, context);
  if (buf.pos !== payload.length && opcode !== NPC_UPDATE) {
    throw new InboundError(`opcode ${opcode} consumed ${buf.pos} of ${payload.length} bytes`);
  }
  return { kind: "handled", opcode };
}

/** Reads the body of a packet and acts on it. */
function handle(opcode: number, buf: ByteBuf, payload: Uint8Array, context: InboundContext): void {
  const handler = WORLD_HANDLERS[opcode];
  if (handler !== undefined) handler(context, buf, payload, opcode);
  else if (context.ui !== undefined && UI_OPCODES.has(opcode)) handleUi(opcode, buf, context.ui);
  else throw new InboundError(`opcode ${opcode} is owned by M5 but has no handler`);
}
