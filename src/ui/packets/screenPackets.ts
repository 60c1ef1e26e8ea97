// The packets that open and close interfaces, and that ask the player for input.
import type { ByteBuf } from "../../io/ByteBuf";
import type { PacketTable } from "../../protocol/inboundDispatcher";
import type { OutboundWriter } from "../../protocol/OutboundWriter";
import { resetInterfaceAnimation } from "../components/interfaceAnimation";
import type { Widget } from "../components/widget";
import {
  clearTopInterfaces,
  closeChatBox,
  closeChatboxInterface,
  closeInterfaces,
  closeSideInterface,
  type InterfaceStackHooks,
  openMainAndSide,
  setOpenInterface,
  setSideInterface,
} from "../state/interfaceStack";
import {
  InputDialog,
  type InterfaceUpdateState,
  POUCH_WITHDRAW_BUTTON,
  TRADING_POST,
} from "../state/prompts";
import { readFlag } from "./bodies";

/**
 * Carries out the server's packets for the screen: which interfaces are open, which colours a cape
 * has and what the player is asked to type. A handler takes its fields from the buffer in the
 * order sent, then changes the shared `ui` state, chiefly its stack and its prompt, mostly through
 * the stack's own functions. The questions all end in one helper that sets up the input. In the
 * stack, this value stands for no open interface.
 */
const NONE = -1;
const OPEN_INTERFACE_OPCODE = 97;

/** The interface beside which a dialogue leaves the side interface open. */
const OVERLAY_KEPT_FOR = { overlay: 81_870, open: 81_050 } as const;
const CHAT_DISABLING_INTERFACES: readonly number[] = [95_000, 140_000];
const COMP_CAPE_INTERFACE = 19_109;
const MAX_CAPE_INTERFACE = 99_109;

const GAME_MODE_INTERFACE = 28_000;
const GAME_MODE_DROPDOWN = 28_016;
const DEFAULT_GAME_MODE = "<col=d0c702>Normal";

/** In place of the days since the player's recovery details changed: they haven't. */
const RECOVERY_UNCHANGED = 201;
const WELCOME_CONTENT_TYPE_PLAIN = 650;
const WELCOME_CONTENT_TYPE_RECOVERY = 655;

const CAPE_RECOLOURS = 4;
const CAPE_PRESETS = 12;

interface CapeColours {
  /** Which of the two capes that players recolour. */
  readonly max: boolean;
  readonly recolours: Int32Array;
  readonly presets: Int32Array;
}

export interface ScreenPacketContext {
  readonly ui: InterfaceUpdateState;
  readonly hooks: InterfaceStackHooks;
  /** The game's connection. */
  readonly out: OutboundWriter;
  widget(id: number): Widget | null;
  /** Every component, ascending by id. */
  widgets(): readonly Widget[];
  /** Fills the interface in which a cape gets its colours. */
  applyCapeTab(kind: "comp" | "max"): void;
  setCapeColours(colours: CapeColours): void;
  onFailure(opcode: number, interfaceId: number, error: unknown): void;
  /** Whether a host has a question begin with what was typed last. */
  saveInput?(): boolean;
}

export const SCREEN_PACKETS: PacketTable<ScreenPacketContext> = {
  // What is open
  [OPEN_INTERFACE_OPCODE]: openInterface,
  128: (_, { ui }) => closeChatboxInterface(ui.stack),
  142: openSideInterface,
  164: openDialogue,
  219: (_, { ui, hooks }) => {
    closeInterfaces(ui.stack, hooks);
    ui.bankItemDragSprite = null;
    ui.withdrawingMoneyFromPouch = false;
  },
  248: (buf, { ui, hooks }) => {
    openMainAndSide(ui.stack, hooks, buf.readInt(), buf.readInt());
    ui.bankItemDragSprite = null;
  },
  132: (buf, context) => {
    const max = readFlag(buf);
    // Sixteen integers follow the flag, and the recolours must be read first, as both arrays come
    // from the same run.
    const recolours = readInts(buf, CAPE_RECOLOURS);
    const presets = readInts(buf, CAPE_PRESETS);
    context.setCapeColours({ max, recolours, presets });
  },
  176: welcome,

  // What the player is asked for
  27: (buf, context) => {
    const { prompt } = context.ui;
    // The flag precedes the title in the packet, so it is read first, though the title is stored
    // first.
    const providesLong = readFlag(buf);
    prompt.inputTitle = buf.readStringLF();
    prompt.providingLong = providesLong;
    prompt.showInput = false;
    ask(context, InputDialog.AMOUNT);
  },
  28: (buf, context) => {
    const { prompt } = context.ui;
    prompt.playerCommand = buf.readUByte();
    prompt.providingLong = false;
    prompt.showInput = false;
    ask(context, InputDialog.COMMAND);
  },
  31: (_, context) => {
    const { ui } = context;
    // Another question's title stays, but the pouch's would name the wrong thing.
    if (ui.interfaceButtonAction === POUCH_WITHDRAW_BUTTON) ui.prompt.inputTitle = "";
    ask(context, InputDialog.AMOUNT);
  },
  187: (buf, context) => {
    const { prompt } = context.ui;
    prompt.inputTitle = buf.readStringLF();
    prompt.providingLong = false;
    prompt.showInput = false;
    ask(context, InputDialog.NAME);
  },
};

// ── What is open. ──

function openInterface(buf: ByteBuf, context: ScreenPacketContext): void {
  // Read outside the try, so that a failure to open can be reported with the id; a failed read
  // itself goes on to the caller.
  const id = buf.readInt();
  try {
    openInterfaceBody(context, id);
  } catch (error) {
    context.onFailure(OPEN_INTERFACE_OPCODE, id, error);
  }
  // Reached after a reported failure too, since the catch doesn't rethrow.
  context.ui.withdrawingMoneyFromPouch = false;
}

function openInterfaceBody(context: ScreenPacketContext, id: number): void {
  const { ui, hooks } = context;
  const { stack } = ui;
  resetInterfaceAnimation(id, context);
  stack.disableChatting = CHAT_DISABLING_INTERFACES.includes(id);
  if (id === GAME_MODE_INTERFACE) selectDefaultGameMode(context);
  else if (id === COMP_CAPE_INTERFACE) context.applyCapeTab("comp");
  else if (id === MAX_CAPE_INTERFACE) context.applyCapeTab("max");
  // The side and the chat box are closed even if the component turns out not to exist below.
  closeSideInterface(stack);
  closeChatBox(stack);
  if (id === TRADING_POST) {
    ui.buttonClicked = false;
    ui.interfaceButtonAction = 0;
  }
  const root = context.widget(id);
  // A fullscreen interface is only noted by its id and isn't passed on as the open one; an id
  // without a component opens nothing.
  if (root?.fullscreen) stack.fullscreenInterfaceId = id;
  else if (root) setOpenInterface(stack, hooks, id);
  ui.bankItemDragSprite = null;
  stack.awaitingServer = false;
}

function selectDefaultGameMode(context: ScreenPacketContext): void {
  const dropdown = context.widget(GAME_MODE_DROPDOWN)?.dropDown;
  if (dropdown) dropdown.selected = DEFAULT_GAME_MODE;
}

/** Fills the side tab's place. */
function openSideInterface(buf: ByteBuf, context: ScreenPacketContext): void {
  // Sixteen bits here, so the id lies between 0 and 65535, where the main interface's comes as a
  // full integer.
  const id = buf.readUShortLE();
  const { ui, hooks } = context;
  const { stack } = ui;
  resetInterfaceAnimation(id, context);
  closeChatBox(stack);
  setSideInterface(stack, id);
  ui.bankItemDragSprite = null;
  // The side interface stands without a main one after this packet.
  setOpenInterface(stack, hooks, NONE);
  stack.awaitingServer = false;
}

/** Fills the chat box. */
function openDialogue(buf: ByteBuf, context: ScreenPacketContext): void {
  const id = buf.readUShortLE();
  const closesMain = readFlag(buf);
  const { ui, hooks } = context;
  const { stack } = ui;
  resetInterfaceAnimation(id, context);
  const { overlay, open } = OVERLAY_KEPT_FOR;
  // Both must match, and the test comes before the main interface may be closed below, so it
  // judges the pair that was open when the dialogue arrived.
  const keepsSide = stack.invOverlayInterfaceId === overlay && stack.openInterfaceId === open;
  if (!keepsSide) closeSideInterface(stack);
  stack.backDialogId = id;
  stack.inputTaken = true;
  if (closesMain) setOpenInterface(stack, hooks, NONE);
  stack.awaitingServer = false;
  ui.withdrawingMoneyFromPouch = false;
}

/** Greets the player after the login, unless he has something else on the screen. */
function welcome(buf: ByteBuf, context: ScreenPacketContext): void {
  const { ui, hooks, out } = context;
  const { stack } = ui;
  // The fields are read in the order in which they are written here, so moving a property would
  // garble the others. They are stored even when no greeting follows.
  ui.welcome = {
    daysSinceRecoveryChange: buf.readUByteNeg(),
    unreadMessages: buf.readUShortAdd(),
    members: buf.readUByte(),
    recoveryChangeToken: buf.readIntME2(),
    daysSinceLastLogin: buf.readUShort(),
  };
  const { daysSinceRecoveryChange, members, recoveryChangeToken } = ui.welcome;
  if (recoveryChangeToken === 0 || stack.openInterfaceId !== NONE) return;
  clearTopInterfaces(stack, hooks, out);
  ui.reportAbuseInput = "";
  ui.canMute = false;
  // The plain greeting needs both 201 days and a `members` other than 1; with 201 and 1, or with
  // another number of days, the recovery type is chosen.
  const isPlain = daysSinceRecoveryChange === RECOVERY_UNCHANGED && members !== 1;
  const contentType = isPlain ? WELCOME_CONTENT_TYPE_PLAIN : WELCOME_CONTENT_TYPE_RECOVERY;
  for (const widget of context.widgets()) {
    // The match is a component inside the greeting, and its parent is what gets opened; with
    // several matches, the one with the highest id comes last.
    if (widget.contentType === contentType) setOpenInterface(stack, hooks, widget.parentID);
  }
}

function readInts(buf: ByteBuf, count: number): Int32Array {
  const values = new Int32Array(count);
  for (let i = 0; i < count; i++) values[i] = buf.readInt();
  return values;
}

// ── What the player is asked for. ──

function ask(context: ScreenPacketContext, dialog: number): void {
  const { ui } = context;
  const { prompt, stack } = ui;
  stack.inputDialogState = dialog;
  stack.inputTaken = true;
  // Without a host that saves input the field starts empty, as it does for a command in either
  // case. With one, an amount starts from the saved number, and a name keeps the text already in
  // the field.
  if (!context.saveInput?.() || dialog === InputDialog.COMMAND) prompt.amountOrNameInput = "";
  else if (dialog === InputDialog.AMOUNT) prompt.amountOrNameInput = prompt.savedInt;
  // The answer is for the server now, even if the pouch has just asked.
  ui.withdrawingMoneyFromPouch = false;
}
