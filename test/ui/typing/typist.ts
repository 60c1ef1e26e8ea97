// A player who types, and everybody who may get the characters.
import { newUiRootState } from "../../../src/app/uiRoot";
import { Stopwatch } from "../../../src/core/Stopwatch";
import { Player } from "../../../src/entities/Player";
import { ByteBuf } from "../../../src/io/ByteBuf";
import { OutboundWriter } from "../../../src/protocol/OutboundWriter";
import { newChatPaneScroll } from "../../../src/ui/chat/chatScrollbar";
import { newChatViewState } from "../../../src/ui/chat/chatView";
import { newWidget, type Widget } from "../../../src/ui/components/widget";
import { amountDialogKey, type InputDialogContext } from "../../../src/ui/typing/amountDialog";
import { type ChatInputContext, chatInputKey } from "../../../src/ui/typing/chatInput";
import {
  manageTextInput,
  type TextInputContext,
  type TextInputStages,
} from "../../../src/ui/typing/manageTextInput";
import { type ShowInputContext, showInputKey } from "../../../src/ui/typing/showInput";
import {
  commandDialogKey,
  itemSearchDialogKey,
  nameDialogKey,
} from "../../../src/ui/typing/textDialogs";

/** Opcodes of packets that carry their length. */
const COUNTED: readonly number[] = [4, 5, 60, 103, 126, 127];

/**
 * Each call builds separate state, so tests don't affect one another. The handlers share one
 * context: tests change ui, chatView and clock.now directly, and the next pass sees it. Stages
 * given in moreStages are spread last and therefore add to or replace the usual ones.
 */
export function newTypist(moreStages: TextInputStages = {}) {
  const ui = newUiRootState();
  const speaker = Object.assign(new Player(), { name: "Me" });
  const chatView = newChatViewState();
  const chatPane = newChatPaneScroll();
  const said: (readonly [text: string, type: number, sender: string])[] = [];
  const buttons: number[] = [];
  const sent: (readonly [opcode: number, body: Uint8Array])[] = [];
  const widgets = new Map<number, Widget>();
  const clock = { now: 0 };
  const ring: number[] = [];

  // With zeros from nextInt the first byte of a packet is the plain opcode, which the log and
  // COUNTED rely on.
  const out = new OutboundWriter({ nextInt: () => 0 }, (packet) => {
    // For opcodes in COUNTED the second byte is the length and is cut off. A packet with a length
    // whose opcode is absent there would show that byte at the start of its body.
    sent.push([packet[0], packet.subarray(COUNTED.includes(packet[0]) ? 2 : 1)]);
  });
  const context: TextInputContext &
    ChatInputContext &
    ShowInputContext &
    InputDialogContext & { chatPane: typeof chatPane } = {
    ui,
    chatView,
    chatPane,
    out,
    world: { localPlayer: speaker },
    keyDelay: new Stopwatch(() => clock.now),
    consoleOpen: false,
    reportAbuseInterfaceId: -1,
    widget: (id) => widgets.get(id) ?? null,
    // -1 means that no key is waiting. Reading removes a key, so whatever a pass leaves unread
    // stays for the next one.
    readChar: () => ring.shift() ?? -1,
    saveGoals: () => {},
    sendButton: (id) => buttons.push(id),
    pushMessage: (text, type = 0, sender = "") => said.push([text, type, sender]),
    setWidgetText: () => {},
    stages: {
      // The handlers name context inside its own initializer, which works because they look it up
      // when a key arrives, after it has been assigned.
      chat: (key) => chatInputKey(context, key),
      showInput: (key) => showInputKey(context, key),
      amountDialog: (key) => amountDialogKey(context, key),
      nameDialog: (key) => nameDialogKey(context, key),
      itemSearchDialog: (key) => itemSearchDialogKey(context, key),
      commandDialog: (key) => commandDialogKey(context, key),
      ...moreStages,
    },
  };

  return {
    buttons,
    chatPane,
    chatView,
    clock,
    context,
    said,
    speaker,
    ui,
    // The widget must be added before the keys that need it, as the lookup gives null for unknown
    // ids.
    addWidget(id: number): Widget {
      const widget = newWidget(id, id);
      widgets.set(id, widget);
      return widget;
    },
    /** One pass after all these characters: "\n" is Enter, "\b" Backspace and "\t" Tab. */
    type(text: string): void {
      // New characters queue behind any left from an earlier pass, so those are handled first.
      ring.push(...Array.from(text, (character) => character.charCodeAt(0)));
      manageTextInput(context);
    },
    pass: () => manageTextInput(context),
    /** The packets since the last call: their opcodes, and their bodies as text. */
    sent: () =>
      sent.splice(0).map(([opcode, body]) => [opcode, Buffer.from(body).toString("latin1")]),
    /** The same with the bodies as numbers. */
    sentBytes: () => sent.splice(0).map(([opcode, body]) => [opcode, ...body]),
  };
}

/**
 * Latin-1 turns each byte into one character, so the eight bytes can be joined with text and
 * compared with a body from sent. For 1000n the last two are \x03 and \xe8.
 */
export const long = (value: bigint): string =>
  Buffer.from(ByteBuf.alloc(8).writeLong(value).toArray()).toString("latin1");
