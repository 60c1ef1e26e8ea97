// What an account has heard stays for as long as the page does: the player may lose the game and come
// back to a new one. Whoever plays with another account finds none of it.
import { type ChatScrollback, copyScrollback } from "../../src/ui/chat/chatScrollback";
import type { Host } from "../host";

type Chat = Pick<Host, "chatView" | "ui">;

export class ChatKeeper {
  private account = "";
  private lines: ChatScrollback | null = null;
  private typed = "";

  /** Keeps the chat of a game that ends. */
  keep({ chatView, ui }: Chat): void {
    this.lines = ui.chat;
    this.typed = chatView.inputString;
  }

  /** Gives a game that begins what its account has left. */
  restore({ chatView, ui }: Chat, account: string): void {
    if (this.lines && account === this.account) {
      copyScrollback(this.lines, ui.chat);
      chatView.inputString = this.typed;
    }
    this.account = account;
    this.lines = null;
  }
}
