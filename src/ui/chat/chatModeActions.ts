// Menu rows of the buttons under the chat box: which lines it shows, and whose messages get through.
import { sendChatModes } from "../../protocol/chatModes";
import type { OutboundWriter } from "../../protocol/OutboundWriter";
import type { Menu } from "../menu/menu";
import type { ChatModeState } from "../state/playerState";
import { isItemSearchShown } from "../state/prompts";
import type { UiState } from "../state/uiState";
import { ChatView } from "./chatChannels";
import type { ChatViewState } from "./chatView";
import { CHAT_PANEL_CLOSE, QUICK_CHAT_OPEN } from "./quickChat";

export interface ChatModeActionContext {
  readonly out: OutboundWriter;
  readonly ui: UiState;
  readonly menu: Pick<Menu, "open">;
  readonly chatView: Pick<ChatViewState, "cButtonCPos" | "channel" | "chatTypeView" | "quickChat">;
}

/**
 * Partial, so looking up an opcode that a table lacks gives undefined; `doChatModeAction` relies
 * on this to tell whose row was chosen.
 */
type Row<Value> = Readonly<Partial<Record<number, Value>>>;

/**
 * Keyed by opcode. The button's position and the view are separate numbers: 998 marks button 1 but
 * shows view 5, `ChatView.GAME`.
 */
const CHAT_TAB_SWITCHES: Row<readonly [button: number, view: number]> = {
  999: [0, ChatView.ALL],
  998: [1, ChatView.GAME],
  993: [2, ChatView.PUBLIC],
  989: [3, ChatView.PRIVATE],
  1000: [4, ChatView.CLAN],
  984: [5, ChatView.TRADE],
  980: [6, ChatView.DUEL_FROM_MENU],
};

/** The modes that the server must know. */
const SERVER_MODES: Row<
  readonly [mode: "publicChatMode" | "privateChatMode" | "tradeMode", value: number]
> = {
  997: ["publicChatMode", 3],
  996: ["publicChatMode", 2],
  995: ["publicChatMode", 1],
  994: ["publicChatMode", 0],
  992: ["privateChatMode", 2],
  991: ["privateChatMode", 1],
  990: ["privateChatMode", 0],
  987: ["tradeMode", 2],
  986: ["tradeMode", 1],
  985: ["tradeMode", 0],
};
const DUEL_MODES: Row<number> = { 983: 2, 982: 1, 981: 0 };

const GAME_FILTER_TOGGLE = 798;
const GAME_FILTER_ON = 797;
/** What the game itself says: without its repetitions, or all of it. */
const GameMode = { FILTERED: 4, ALL: 5 } as const;

/**
 * Carries out the row with this opcode and answers true. For an opcode that isn't handled here it
 * answers false and changes nothing, so the caller can tell the two apart.
 */
export function doChatModeAction(context: ChatModeActionContext, opcode: number): boolean {
  const { chatView, menu, out, ui } = context;
  const { chatModes, stack } = ui;
  // The three tables share no opcode, so at most one of these lookups finds something.
  const view = CHAT_TAB_SWITCHES[opcode];
  const serverMode = SERVER_MODES[opcode];
  const duelMode = DUEL_MODES[opcode];
  if (view) {
    [chatView.cButtonCPos, chatView.chatTypeView] = view;
    // A plain click has its button to come, which asks for the channel before.
    if (menu.open) chatView.channel = chatView.cButtonCPos;
  } else if (serverMode) {
    const [mode, value] = serverMode;
    // Stored before sending, because `sendChatModes` is handed the whole of `chatModes` and not
    // just the mode that changed.
    chatModes[mode] = value;
    // The duel mode below is only stored; changing it sends nothing from here.
    sendChatModes(out, chatModes);
  } else if (duelMode !== undefined) {
    chatModes.duelMode = duelMode;
  } else if (opcode === QUICK_CHAT_OPEN) {
    chatView.quickChat.open = true;
  } else if (opcode === CHAT_PANEL_CLOSE) {
    chatView.quickChat.open = false;
    // The search for items goes with it.
    ui.buttonClicked = false;
    // Any other input dialog keeps its state.
    if (isItemSearchShown(ui)) stack.inputDialogState = 0;
  } else if (opcode === GAME_FILTER_TOGGLE) {
    filterGameMessages(chatModes, !chatModes.filterMessages);
  } else if (opcode === GAME_FILTER_ON) {
    filterGameMessages(chatModes, false);
  } else {
    return false;
  }
  // Reached only by handled opcodes, as the last branch has returned.
  stack.inputTaken = true;
  return true;
}

/**
 * Sets both fields together so that they agree: true gives mode 4, false gives 5.
 */
function filterGameMessages(modes: ChatModeState, filter: boolean): void {
  modes.filterMessages = filter;
  modes.gameChatMode = filter ? GameMode.FILTERED : GameMode.ALL;
}
