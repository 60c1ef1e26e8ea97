// A chat box to draw and to click on.
import { newUiRootState } from "../../src/app/uiRoot";
import { Raster2D } from "../../src/rendering/pixels/Raster2D";
import { type ChatAreaState, drawChatArea } from "../../src/ui/chat/chatArea";
import { pushMessage } from "../../src/ui/chat/chatScrollback";
import { newChatPaneScroll } from "../../src/ui/chat/chatScrollbar";
import { newChatViewState } from "../../src/ui/chat/chatView";
import { OptionVarp } from "../../src/ui/settings/settingsActions";
import { frameLayoutForMode } from "../../src/ui/state/frameLayout";
import { newPanelState } from "../../src/ui/state/panels";
import type { ChatModeState } from "../../src/ui/state/playerState";
import { notingFonts } from "./widgetDrawing";

/**
 * The one name that counts as a friend in the box. A line from it and a line from another name
 * take the two answers of isFriendOrSelf.
 */
export const FRIEND = "Ann";

interface Chatting {
  readonly chatTypeView?: number;
  readonly isSplit?: boolean;
  readonly modes?: Partial<ChatModeState>;
}

/** A fixed one whose player has one friend. */
export function chatBox({ chatTypeView = 0, isSplit = false, modes }: Chatting = {}) {
  const ui = newUiRootState();
  // Settings hold numbers, so true is stored as 1 and false as 0.
  ui.settings[OptionVarp.SplitPrivateChat] = Number(isSplit);
  // Just the modes that are given replace the defaults. Without any, Object.assign skips the
  // undefined and changes nothing.
  Object.assign(ui.chatModes, modes);
  return {
    ui,
    chatView: { ...newChatViewState(), chatTypeView, inputString: "hi" },
    layout: frameLayoutForMode("fixed", { width: 0, height: 0 }),
    panels: newPanelState("fixed"),
    phone: null,
    transparentChatbox: false,
    // The match is exact, so "ann" is no friend, and neither is the speaker "Me".
    isFriendOrSelf: (name) => name === FRIEND,
    scroll: newChatPaneScroll(),
    speaker: { name: "Me", title: null, ranks: null },
  } satisfies ChatAreaState;
}

export function pushLine(
  { chatView, ui }: Pick<ChatAreaState, "chatView" | "ui">,
  type: number,
  name: string,
  text: string,
  title: string | null = null,
): void {
  // The order of the arguments changes here: pushMessage wants the text first, then type and name.
  pushMessage({ chatView, ui, clearClickMode: () => {} }, text, type, name, { title });
}

/** Draws the box without any pictures, and answers the texts of each font. */
export function drawTexts(state: ChatAreaState) {
  const fonts = notingFonts();
  // Gets the bare arguments of each drawInterface call, since no interface is really drawn.
  const interfaces: number[][] = [];
  drawChatArea(
    new Raster2D(765, 503),
    {
      fonts,
      sprite: () => null,
      rankSprites: { forRights: () => null, fromStore: () => null },
      scrollbar: null,
    },
    { drawInterface: (...place) => interfaces.push(place) },
    state,
  );
  // The small and the regular font keep whole entries of what they noted, but the bold one is cut
  // down to the first element of each, its text.
  return {
    strip: fonts.small.lines,
    lines: fonts.regular.lines,
    prompt: fonts.bold.lines.map(([text]) => text),
    interfaces,
  };
}
