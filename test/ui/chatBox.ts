// A chat box to draw and to click on.
import { Raster2D } from "../../src/rendering/pixels/Raster2D";
import { type ChatAreaState, drawChatArea } from "../../src/ui/chat/chatArea";
import {
  type ChatPushContext,
  newChatScrollback,
  pushMessage,
} from "../../src/ui/chat/chatScrollback";
import { newInterfaceStackState } from "../../src/ui/components/interfaceStack";
import { newChatPaneScroll } from "../../src/ui/hud/gameScreen";
import { newChatModeState } from "../../src/ui/state/playerState";
import { newPromptState } from "../../src/ui/state/prompts";
import { notingFonts } from "./widgetDrawing";

export const FRIEND = "Ann";

/** A fixed one whose player has one friend. */
export const chatBox = (changes: Partial<ChatAreaState> = {}): ChatAreaState => ({
  hidden: false,
  origin: null,
  stonesOrigin: null,
  backingClipBottom: null,
  resized: false,
  canvasHeight: 503,
  transparentChatbox: false,
  reportAbuseHidden: false,
  showChat: true,
  stack: newInterfaceStackState(),
  prompt: newPromptState(),
  dialoguePrompt: null,
  quickChat: false,
  chatTypeView: 0,
  cButtonCPos: 0,
  cButtonHPos: -1,
  modes: newChatModeState(),
  splitPrivateChat: 0,
  isFriendOrSelf: (name) => name === FRIEND,
  chat: newChatScrollback(),
  scroll: newChatPaneScroll(),
  speaker: { name: "Me", title: null, ranks: null },
  inputString: "hi",
  ...changes,
});

export function pushLine(
  { chat }: Pick<ChatAreaState, "chat">,
  type: number,
  name: string,
  text: string,
  title: string | null = null,
): void {
  const context: ChatPushContext = {
    scrollback: chat,
    filterMessages: () => false,
    dialogId: () => -1,
    backDialogId: () => -1,
    setDialoguePrompt: () => {},
    clearClickMode: () => {},
    setInputTaken: () => {},
  };
  pushMessage(context, text, type, name, { title });
}

/** Draws the box without any pictures, and answers the texts of each font. */
export function drawTexts(state: ChatAreaState) {
  const fonts = notingFonts();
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
  return {
    strip: fonts.small.lines,
    lines: fonts.regular.lines,
    prompt: fonts.bold.lines.map(([text]) => text),
    interfaces,
  };
}
