// The "continue" of a dialogue.
import type { OutboundWriter } from "./OutboundWriter";

const DIALOGUE_CONTINUE_OPCODE = 40;

/** What the space bar sends: on dialogues that the chat box knows, and on all others. */
export const CONTINUE_FROM_LISTED_DIALOGUE = 0;
export const CONTINUE_FROM_ANY_DIALOGUE = 1;

/** `value` is the component that was clicked, or one of the two above. */
export function sendDialogueContinue(out: OutboundWriter, value: number): void {
  out.sendFixed(DIALOGUE_CONTINUE_OPCODE, (body) => body.writeShort(value));
}
