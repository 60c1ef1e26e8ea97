// The keys of the prompt that has taken over the chat box, and what its answer does.
import { fixName, longToName, nameToLong } from "../../io/base37";
import { sendClanJoin, sendPrivateMessage } from "../../protocol/chat";
import { sendChatModes } from "../../protocol/chatModes";
import { sendCommand } from "../../protocol/command";
import type { OutboundWriter } from "../../protocol/OutboundWriter";
import { ChatType } from "../chat/chatScrollback";
import type { ChatUiState } from "../chat/chatView";
import {
  addFriend,
  addIgnore,
  deleteFriend,
  deleteIgnore,
  MAX_IGNORES,
  type SocialStages,
} from "../chat/socialLists";
import { experienceGoal, levelGoal, type SkillGoals } from "../player/skillGoals";
import { CLAN_CHAT_PROMPT, PromptAction, TextButton } from "../state/chatPrompt";
import { codecProcessText } from "./chatFormat";
import { editLine, isEnter, isPrintable } from "./lineEditing";
import { isNameCharacter } from "./nameFields";

/**
 * The context itself is handed to addFriend and addIgnore as their stages, which is why it extends
 * them.
 */
export interface ShowInputContext extends SocialStages {
  readonly ui: ChatUiState & { readonly goals: SkillGoals };
  readonly out: OutboundWriter;
  /** Keeps the goals for the next visit. */
  saveGoals(): void;
}

const MAX_PROMPT = 80;

/**
 * Enter sets showInput to false, and manageTextInput ends its pass on that change, so characters
 * typed after it wait for the next pass. The action and the text stay in place, because answer
 * still reads them.
 */
export function showInputKey(context: ShowInputContext, key: number): void {
  const { prompt, stack } = context.ui;
  stack.inputTaken = true;
  if (isEnter(key)) {
    prompt.showInput = false;
    prompt.providingLong = false;
    answer(context);
    return;
  }
  // Backspace works under either rule, since editLine handles it before asking what is accepted.
  const accepts = prompt.promptMessage === CLAN_CHAT_PROMPT ? isNameCharacter : isPrintable;
  prompt.promptInput = editLine(prompt.promptInput, key, MAX_PROMPT, accepts);
}

/**
 * A button that isn't listed gives undefined, and then no command is sent.
 */
const CLAN_BUTTONS: Readonly<Partial<Record<number, string>>> = {
  [TextButton.CLAN_NAME]: "[CN] ",
  [TextButton.CLAN_OWNER]: "[NC] ",
};

/** A button may have asked for the text; what it uses up is none for the action any more. */
function answer(context: ShowInputContext): void {
  const { out, ui } = context;
  const { prompt, social } = ui;
  // Comes first because it uses up the text: "milk" goes out as "notemilk", and every step below
  // then finds an empty input.
  if (ui.interfaceButtonAction === TextButton.NOTE && prompt.promptInput !== "") {
    sendButtonText(context, "note", -1);
  }
  // Stands apart from the switch, which has no case for it, and runs before a clan button can
  // empty the input.
  if (prompt.friendsListAction === PromptAction.ADD_FRIEND) {
    addFriend(social, out, context, nameToLong(prompt.promptInput));
  }
  const clanCommand = CLAN_BUTTONS[ui.interfaceButtonAction];
  if (clanCommand && prompt.promptInput !== "") sendButtonText(context, clanCommand, 0);

  // Read only now, so that text already sent for a button isn't used a second time, for example as
  // a private message.
  const text = prompt.promptInput;
  switch (prompt.friendsListAction) {
    case PromptAction.DELETE_FRIEND:
      deleteFriend(social, out, nameToLong(text));
      break;
    case PromptAction.PRIVATE_MESSAGE:
      // The text is processed once, so the recipient's copy and the line in the player's own chat
      // start from the same words.
      if (text !== "") messagePlayer(context, codecProcessText(text));
      break;
    case PromptAction.ADD_IGNORE:
      // A full list is no news to who has just been asked for a name.
      if (social.ignoreCount < MAX_IGNORES) addIgnore(social, out, context, nameToLong(text));
      break;
    case PromptAction.DELETE_IGNORE:
      deleteIgnore(social, out, nameToLong(text));
      break;
    case PromptAction.JOIN_CLAN:
      sendClanJoin(out, text);
      break;
    case PromptAction.LEVEL_GOAL:
      levelGoal(ui.goals, ui.skills, text);
      // Must follow the change to the goals, or the old ones would be kept.
      context.saveGoals();
      break;
    case PromptAction.EXPERIENCE_GOAL:
      experienceGoal(ui.goals, ui.skills, text);
      context.saveGoals();
  }
}

/**
 * The command is put together before the input is emptied. Replacing the button's action keeps the
 * next answer from being sent for the same button.
 */
function sendButtonText({ out, ui }: ShowInputContext, command: string, nextButton: number): void {
  sendCommand(out, command + ui.prompt.promptInput);
  ui.prompt.promptInput = "";
  ui.interfaceButtonAction = nextButton;
}

/** Private chat modes. Who writes wants to see what comes back. */
const PRIVATE_FRIENDS = 1;
const PRIVATE_OFF = 2;

/**
 * The recipient was stored in the prompt beforehand; the typed text is only the message.
 * pushMessage is called detached from its context, so an implementation can't rely on "this".
 */
function messagePlayer({ out, pushMessage, ui }: ShowInputContext, text: string): void {
  const { chatModes, prompt } = ui;
  sendPrivateMessage(out, prompt.messageRecipient, text);
  pushMessage(text, ChatType.PRIVATE_SENT, fixName(longToName(prompt.messageRecipient)));
  // Only mode 2 changes, to 1, and the server is told right away. In any other mode nothing more
  // is sent.
  if (chatModes.privateChatMode !== PRIVATE_OFF) return;
  chatModes.privateChatMode = PRIVATE_FRIENDS;
  sendChatModes(out, chatModes);
}
