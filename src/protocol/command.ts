// Text commands: what staff type, and what a few buttons and lists say to the server.
import type { OutboundWriter } from "./OutboundWriter";

const COMMAND_OPCODE = 103;

export function sendCommand(out: OutboundWriter, text: string): void {
  out.sendVarByte(COMMAND_OPCODE, (body) => body.writeStringLF(text));
}
