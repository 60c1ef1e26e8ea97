// Where the characters go that the player types in the game.
import { Stopwatch } from "../../src/core/Stopwatch";
import { sendIfButtonOp } from "../../src/ui/menu/buttonActions";
import { setWidgetText } from "../../src/ui/packets/interfaceText";
import { amountDialogKey, type InputDialogContext } from "../../src/ui/typing/amountDialog";
import { type ChatInputContext, chatInputKey } from "../../src/ui/typing/chatInput";
import { inputDialog2, inputDialog3, inputDialog5 } from "../../src/ui/typing/inputDialogs";
import { type ShowInputContext, showInputKey } from "../../src/ui/typing/showInput";
import { manageTextInput, type TextInputContext } from "../../src/ui/typing/textInput";
import { type Host, requireClient } from "../host";
import { chatLines } from "./chatLines";
import { widgetLookup } from "./widgetLookup";

type TypingContext = TextInputContext &
  ChatInputContext &
  ShowInputContext &
  InputDialogContext &
  Pick<Host, "chatPane">;

/** Takes what was typed since the last tick; made once for each login. */
export function typing(host: Host): () => void {
  const context = typingContext(host);
  // What was meant for the login screen must not end up in the chat.
  host.input.keys.discardChars();
  return () => manageTextInput(context);
}

/** One for all who take characters. */
function typingContext(host: Host): TypingContext {
  const { chatPane, chatView, input, panels, ui, world } = host;
  const widget = widgetLookup(host);
  const texts = { state: ui, panels, widget };
  const context: TypingContext = {
    ui,
    world,
    chatPane,
    chatView,
    widget,
    keyDelay: new Stopwatch(),
    // This page has neither.
    consoleOpen: false,
    reportAbuseInterfaceId: -1,
    get out() {
      return requireClient(host).out;
    },
    readChar: () => input.keys.readChar(),
    sendButton: (id) => sendIfButtonOp(context, id),
    pushMessage: chatLines(host),
    setWidgetText: (text, componentId) => setWidgetText(texts, text, componentId),
    stages: {
      chat: (key) => chatInputKey(context, key),
      showInput: (key) => showInputKey(context, key),
      inputDialog1: (key) => amountDialogKey(context, key),
      inputDialog2: (key) => inputDialog2(context, key),
      inputDialog3: (key) => inputDialog3(context, key),
      inputDialog5: (key) => inputDialog5(context, key),
    },
  };
  return context;
}
