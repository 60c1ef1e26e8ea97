// The amounts that the player types when the server asks for one.
import type { OutboundWriter } from "./OutboundWriter";

const AMOUNT_REPLY_OPCODE = 208;
const POUCH_WITHDRAW_OPCODE = 7;

/** Whichever of the two sizes the amount has, the body is as long. */
export function sendAmountReply(out: OutboundWriter, isLong: boolean, amount: bigint): void {
  out.sendFixed(AMOUNT_REPLY_OPCODE, (body) => {
    body.writeByte(isLong ? 1 : 0);
    if (isLong) body.writeLong(amount);
    else body.writeInt(Number(amount)).writeInt(0);
  });
}

export function sendPouchWithdraw(out: OutboundWriter, amount: number): void {
  out.sendFixed(POUCH_WITHDRAW_OPCODE, (body) => body.writeInt(amount));
}
