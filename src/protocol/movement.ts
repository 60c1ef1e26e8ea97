// Where the player asks to go. A walk is always a pair of packets: the plane, then the tile.
import { sendCommand } from "./command";
import type { OutboundWriter } from "./OutboundWriter";

/** What the tile was picked on. */
export const WalkKind = { World: 0, Minimap: 1 } as const;
export type WalkKind = (typeof WalkKind)[keyof typeof WalkKind];

export const WALK_OPCODES: readonly number[] = [164, 248];
const PLANE_OPCODE = 229;

class MovementError extends Error {
  override readonly name = "MovementError";
}

/** The tile is one of the world, not of the scene. */
export function sendWalk(
  out: OutboundWriter,
  kind: number,
  plane: number,
  absX: number,
  absY: number,
  running: boolean,
): void {
  const opcode = WALK_OPCODES[kind];
  if (opcode === undefined) throw new MovementError(`no walk opcode for click type ${kind}`);
  out.sendFixed(PLANE_OPCODE, (body) => body.writeByte(plane));
  out.sendFixed(opcode, (body) =>
    body
      .writeShort(absX)
      .writeShort(absY)
      .writeByte(running ? 1 : 0),
  );
}

/** For staff: stays on the present plane unless another is given. */
export function sendTeleportCommand(
  out: OutboundWriter,
  x: number,
  y: number,
  plane?: number,
): void {
  const command = plane === undefined ? `tele ${x} ${y}` : `tele ${x} ${y} ${plane}`;
  sendCommand(out, command);
}
