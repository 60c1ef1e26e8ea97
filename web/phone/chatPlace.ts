import type { Point } from "../../src/core/geometry";
import type { PhoneChat } from "../../src/ui/chat/chatArea";
import type { Phone } from "./phone";

/** Where no pointer finds a chat box that is closed. */
const NOWHERE: Point = { x: -10_000, y: -10_000 };

/** Where a phone has the chat box and its channels; made once. */
export const phoneChat = (phone: Phone): PhoneChat => ({
  get hidden() {
    return phone.mobileUiLayout().chat === null;
  },
  get origin() {
    const { chat, chatTextOrigin } = phone.mobileUiLayout();
    return chat ? chatTextOrigin : NOWHERE;
  },
  get stonesOrigin() {
    const { chat, chatStripOrigin } = phone.mobileUiLayout();
    return chat ? chatStripOrigin : NOWHERE;
  },
  get backingClipBottom() {
    const { chat } = phone.mobileUiLayout();
    return chat ? chat.y + chat.height : 0;
  },
});

const LINE_INSET = 4;
const LINE_HEIGHT = 15;

/** Where there is room to say what the player aims at with an item or a spell: under the chat box. */
export function aimPlace(phone: Phone): Point {
  const { chat, chatStripOrigin } = phone.mobileUiLayout();
  return {
    x: chatStripOrigin.x + LINE_INSET,
    y: chatStripOrigin.y + (chat?.height ?? 0) + LINE_HEIGHT,
  };
}
