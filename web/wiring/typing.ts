// Where the characters go that the player types in the game.
import { Stopwatch } from "../../src/core/Stopwatch";
import { sendIfButtonOp } from "../../src/ui/menu/buttonActions";
import { setWidgetText } from "../../src/ui/packets/interfaceText";
import { amountDialogKey, type InputDialogContext } from "../../src/ui/typing/amountDialog";
import { type ChatInputContext, chatInputKey } from "../../src/ui/typing/chatInput";
import { inputFieldKey } from "../../src/ui/typing/inputField";
import { manageTextInput, type TextInputContext } from "../../src/ui/typing/manageTextInput";
import { type ShowInputContext, showInputKey } from "../../src/ui/typing/showInput";
import {
  commandDialogKey,
  itemSearchDialogKey,
  nameDialogKey,
} from "../../src/ui/typing/textDialogs";
import type { Complete } from "../complete";
import { accountOf, saveGoals } from "../goalKeeping";
import { type Host, requireClient } from "../host";
import { status } from "../page";
import { playerStorage } from "../playerFiles";
import { chatLines } from "./chatLines";
import { TYPING } from "./neverChanges";
import { typedField } from "./searches";
import { widgetLookup } from "./widgetLookup";

type Observer = NonNullable<TextInputContext["observe"]>;

/** For the diagnostics: who got what the player has typed. What it was stays unknown: it may be secret. */
export interface TypedInput {
  /** How often somebody asked for a character, and how often there was one. */
  reads: number;
  chars: number;
  readonly routes: Partial<Record<Parameters<Observer>[0], number>>;
  lastRoute: Parameters<Observer>[0] | "none";
  /** What decided about the last one. */
  lastGates: Parameters<Observer>[1] | null;
  /** Commands of the chat line that do nothing here. */
  readonly unsupported: Record<string, number>;
}

export const newTypedInput = (): TypedInput => ({
  reads: 0,
  chars: 0,
  routes: {},
  lastRoute: "none",
  lastGates: null,
  unsupported: { gatherMachineInfo: 0, findHmi: 0, setDrawDistance: 0, reloadInterfaces: 0 },
});

type TypingContext = TextInputContext &
  ChatInputContext &
  ShowInputContext &
  InputDialogContext &
  Pick<Host, "chatPane">;

/** Takes what was typed since the last tick; made once for each game. */
export function typing(host: Host): () => void {
  const context = typingContext(host);
  // What was meant for the login screen must not end up in the chat.
  host.input.keys.discardChars();
  return () => manageTextInput(context);
}

/** One for all who take characters. */
function typingContext(host: Host): TypingContext {
  const { chatPane, chatView, input, interaction, panels, ui, world } = host;
  const { typed } = interaction;
  const widget = widgetLookup(host);
  const texts = { ui, panels, widget };
  const field = typedField(host);
  const context: TypingContext = {
    ui,
    world,
    chatPane,
    chatView,
    widget,
    keyDelay: new Stopwatch(),
    ...TYPING,
    get out() {
      return requireClient(host).out;
    },
    readChar() {
      const char = input.keys.readChar();
      typed.reads++;
      if (char !== -1) typed.chars++;
      return char;
    },
    observe(route, gates) {
      typed.routes[route] = (typed.routes[route] ?? 0) + 1;
      typed.lastRoute = route;
      typed.lastGates = gates;
    },
    onUnsupported(command) {
      if (command in typed.unsupported) typed.unsupported[command]++;
    },
    saveGoals: () => saveGoals(playerStorage(), accountOf(host), ui.goals, status),
    sendButton: (id) => sendIfButtonOp(context, id),
    pushMessage: chatLines(host),
    setWidgetText: (text, componentId) => setWidgetText(texts, text, componentId),
    stages: {
      inputField: (key) => inputFieldKey(field, key),
      chat: (key) => chatInputKey(context, key),
      showInput: (key) => showInputKey(context, key),
      amountDialog: (key) => amountDialogKey(context, key),
      nameDialog: (key) => nameDialogKey(context, key),
      itemSearchDialog: (key) => itemSearchDialogKey(context, key),
      commandDialog: (key) => commandDialogKey(context, key),
    } satisfies Complete<
      TextInputContext["stages"],
      "console" | "consoleToggle" | "reportAbuse" | "reportForm" | "searchFields"
    >,
  };
  return context;
}
