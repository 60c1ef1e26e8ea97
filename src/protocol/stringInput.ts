// What the player types into a field whose results come from the server.
import type { OutboundWriter } from "./OutboundWriter";

const STRING_INPUT_OPCODE = 127;

export function sendStringInput(out: OutboundWriter, componentId: number, text: string): void {
  out.sendVarByte(STRING_INPUT_OPCODE, (body) => body.writeStringLF(`${componentId},${text}`));
}
