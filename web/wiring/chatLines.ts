// How messages get into the chat box of this page.
import {
  type ChatPushContext,
  ChatType,
  type PushMessageOptions,
  pushMessage,
} from "../../src/ui/chat/chatScrollback";
import type { Host } from "../host";

/** A game message, unless told otherwise. */
type PushChatLine = (
  text: string,
  type?: number,
  sender?: string,
  options?: PushMessageOptions,
) => void;

export function chatLines({ chatView, ui }: Pick<Host, "chatView" | "ui">): PushChatLine {
  const context: ChatPushContext = {
    ui,
    chatView,
    // A click of this tick may go on to what it was meant for.
    clearClickMode: () => {},
  };
  return (text, type = ChatType.GAME, sender = "", options) =>
    pushMessage(context, text, type, sender, options);
}
