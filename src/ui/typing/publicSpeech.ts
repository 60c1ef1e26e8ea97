// What the player says to everybody near: colour and effect, tidied words, and the line above his own head.
import type { Player } from "../../entities/Player";
import { sendPublicChat, withoutMarkup } from "../../protocol/chat";
import { sendChatModes } from "../../protocol/chatModes";
import type { OutboundWriter } from "../../protocol/OutboundWriter";
import { chatRanksFor } from "../chat/chatRank";
import { ChatType, type PushMessageOptions } from "../chat/chatScrollback";
import type { ChatUiState } from "../chat/chatView";
import type { Widget } from "../components/widget";
import {
  CHAT_COLOUR_PREFIXES,
  CHAT_EFFECT_PREFIXES,
  type ChatPrefixes,
} from "./generated/chatPrefixes";

export interface SpeechContext {
  readonly out: OutboundWriter;
  readonly ui: ChatUiState;
  readonly world: { readonly localPlayer: Player };
  widget(id: number): Widget | null;
  pushMessage(text: string, type?: number, sender?: string, options?: PushMessageOptions): void;
}

/** How long the line stays above the player's head. */
const CHAT_TICKS = 150;

const OPACITY_WORD = "opacity";
const HIDDEN_TYPE = -1;

/** Chat modes that keep the player from seeing what others answer. */
const PUBLIC_OFF = 2;
const PUBLIC_HIDDEN = 3;

export function sendChat(context: SpeechContext, line: string): void {
  const { out, ui, world } = context;
  const { chatModes: modes, session } = ui;
  const speaker = world.localPlayer;
  const [colour, uncoloured] = stripPrefix(line, CHAT_COLOUR_PREFIXES);
  const [effect, words] = stripPrefix(uncoloured, CHAT_EFFECT_PREFIXES);
  hideByWord(context, uncoloured);
  const text = optimizeTextChat(words);
  sendPublicChat(out, effect, colour, text);

  const shown = withoutMarkup(text);
  speaker.chatText = shown;
  speaker.chatColour = colour;
  speaker.chatEffect = effect;
  speaker.chatTicks = CHAT_TICKS;
  const ranks = chatRanksFor(session.rights, session.ironman);
  const { name, title } = speaker;
  context.pushMessage(shown, ChatType.PUBLIC, name ?? "", { ranks, title: title || null });

  if (modes.publicChatMode !== PUBLIC_OFF) return;
  modes.publicChatMode = PUBLIC_HIDDEN;
  sendChatModes(out, modes);
}

/** "opacity" and a number hides that component. It is said as well. */
function hideByWord({ widget }: SpeechContext, line: string): void {
  if (!line.toLowerCase().startsWith(OPACITY_WORD)) return;
  const component = widget(Number.parseInt(line.slice(OPACITY_WORD.length + 1), 10));
  if (component) component.type = HIDDEN_TYPE;
}

/** The code of the word at the start, in any case, and the line without it; 0 and the whole line without one. */
function stripPrefix(line: string, prefixes: ChatPrefixes): readonly [code: number, rest: string] {
  const lower = line.toLowerCase();
  const prefix = prefixes.find(([word]) => lower.startsWith(word));
  return prefix ? [prefix[1], line.slice(prefix[0].length)] : [0, line];
}

/** No shouting, single spaces, and a capital at the start of each sentence. */
export const optimizeTextChat = (text: string): string =>
  text
    .trim()
    .toLowerCase()
    .replace(/\s+/g, " ")
    .replace(/(?:^|[.!?])\s*[^\s.!?]/g, (start) => start.toUpperCase());
