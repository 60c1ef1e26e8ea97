// Counts some of the player's actions and sends a marker whenever a count is full. Programs that only
// imitate the client's packets don't know of it.
import type { OutboundWriter } from "../../protocol/OutboundWriter";

export interface AntiBotState {
  npcAttack: number;
  playerAttack: number;
  playerAction: number;
  withdrawAll: number;
}

export const newAntiBotState = (): AntiBotState => ({
  npcAttack: 0,
  playerAttack: 0,
  playerAction: 0,
  withdrawAll: 0,
});

/** The server only looks at whether a marker comes; its body is always the same. */
const MARKER_VALUE = 1;

const MARKERS = {
  npcAttack: { full: 53, opcode: 85, size: 1 },
  playerAttack: { full: 54, opcode: 189, size: 1 },
  playerAction: { full: 90, opcode: 136, size: 0 },
  withdrawAll: { full: 59, opcode: 200, size: 2 },
} as const satisfies Record<keyof AntiBotState, object>;

/** The marker goes out before the packet of the action that has filled the count. */
export function countAction(
  out: OutboundWriter,
  state: AntiBotState,
  counter: keyof AntiBotState,
  amount: number,
): void {
  const { full, opcode, size } = MARKERS[counter];
  state[counter] = (state[counter] + amount) | 0;
  if (state[counter] < full) return;
  state[counter] = 0;
  out.sendFixed(opcode, (body) => {
    if (size === 1) body.writeByte(MARKER_VALUE);
    else if (size === 2) body.writeShort(MARKER_VALUE);
  });
}
