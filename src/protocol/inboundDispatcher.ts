// Hands each packet of the game server to what acts on it, and checks that it was read to its last byte.
import { ByteBuf } from "../io/ByteBuf";
import { DEFERRED_PACKETS, type DeferredPacket, LOGOUT_OPCODE } from "./inboundRegistry";

/** Reads the body of a packet and acts on it. */
export type PacketHandler<Context> = (buf: ByteBuf, context: Context) => void;

/** By opcode. */
export type PacketTable<Context> = Readonly<Record<number, PacketHandler<Context>>>;

/** A table, or several, with what their packets act on. */
export type InboundHandlers = Readonly<Partial<Record<number, (buf: ByteBuf) => void>>>;

/** What became of a packet. */
export type DispatchOutcome =
  | { readonly kind: "unknown" | "logout" | "handled"; readonly opcode: number }
  | ({ readonly kind: "deferred"; readonly opcode: number } & DeferredPacket);

/** A packet whose body was not read exactly. */
export class InboundError extends Error {
  override readonly name = "InboundError";
}

export const bindPackets = <Context>(
  table: PacketTable<Context>,
  context: Context,
): InboundHandlers =>
  Object.fromEntries(
    Object.entries(table).map(([opcode, handler]) => [
      opcode,
      (buf: ByteBuf) => handler(buf, context),
    ]),
  );

export function dispatchInbound(
  handlers: InboundHandlers,
  opcode: number,
  payload: Uint8Array,
): DispatchOutcome {
  if (opcode === LOGOUT_OPCODE) return { kind: "logout", opcode };
  const handler = handlers[opcode];
  if (handler === undefined) {
    const deferred = DEFERRED_PACKETS[opcode];
    return deferred ? { kind: "deferred", opcode, ...deferred } : { kind: "unknown", opcode };
  }
  const buf = ByteBuf.wrap(payload);
  handler(buf);
  if (buf.pos !== payload.length) {
    throw new InboundError(`opcode ${opcode} consumed ${buf.pos} of ${payload.length} bytes`);
  }
  return { kind: "handled", opcode };
}
