// Whose messages the player wants to read.
import type { OutboundWriter } from "./OutboundWriter";

const CHAT_MODES_OPCODE = 95;

export function sendChatModes(
  out: OutboundWriter,
  modes: {
    readonly publicChatMode: number;
    readonly privateChatMode: number;
    readonly tradeMode: number;
  },
): void {
  const { publicChatMode, privateChatMode, tradeMode } = modes;
  // Always three bytes in this order, so no length goes out. Opcode 206 brings the modes from the
  // server in the same order.
  out.sendFixed(CHAT_MODES_OPCODE, (body) =>
    body.writeByte(publicChatMode).writeByte(privateChatMode).writeByte(tradeMode),
  );
}
