// The packets that open and close interfaces, and that ask the player for input.
import type { InterfaceContext } from "../../protocol/interfaceContext";
import type { OutboundWriter } from "../../protocol/OutboundWriter";
import { resetInterfaceAnimation2 } from "../components/interfaceAnimation";
import {
  clearTopInterfaces,
  closeChatBox,
  closeChatboxInterface,
  closeSideInterface,
  type InterfaceStackHooks,
  sendFrame219,
  sendFrame248,
  setOpenInterface,
  setSideInterface,
} from "../components/interfaceStack";
import type { Widget } from "../components/widget";
import { InputDialog, type InterfaceUpdateState, type WelcomeFields } from "../state/prompts";

/**
 * Passed to setOpenInterface to leave no main interface, and compared with openInterfaceId to see
 * whether the screen is free.
 */
const NONE = -1;
/**
 * Only labels the failures that openInterface reports; nothing is read or sent with it.
 */
const OPEN_INTERFACE_OPCODE = 97;

/** The interface beside which a dialogue leaves the side interface open. */
const OVERLAY_KEPT_FOR = { overlay: 81_870, open: 81_050 } as const;
/**
 * The flag is worked out anew at each opening, so opening an interface outside this list lets the
 * player chat again.
 */
const CHAT_DISABLING_INTERFACES: readonly number[] = [95_000, 140_000];
const BUTTON_RESET_INTERFACE = 24_600;
const COMP_CAPE_INTERFACE = 19_109;
const MAX_CAPE_INTERFACE = 99_109;

const GAME_MODE_INTERFACE = 28_000;
const GAME_MODE_DROPDOWN = 28_016;
const DEFAULT_GAME_MODE = "<col=d0c702>Normal";

/** In place of the days since the player's recovery details changed: they haven't. */
const RECOVERY_UNCHANGED = 201;
const WELCOME_CONTENT_TYPE_PLAIN = 650;
const WELCOME_CONTENT_TYPE_RECOVERY = 655;

export interface InterfaceUpdateContext {
  readonly state: InterfaceUpdateState;
  readonly hooks: InterfaceStackHooks;
  /** The game's connection. */
  readonly out: OutboundWriter;
  widget(id: number): Widget | null;
  /** Every component, ascending by id. */
  widgets(): readonly Widget[];
  /** Fills the interface in which a cape gets its colours. */
  applyCapeTab?(kind: "comp" | "max"): void;
  /**
   * Only openInterface reports here. Errors in the other operations go on to their caller.
   */
  onFailure(opcode: number, interfaceId: number, error: unknown): void;
}

type InterfaceOperations = Pick<
  InterfaceContext,
  | "openInterfaceWithOverlay"
  | "closeInterfaces"
  | "closeChatboxDialog"
  | "openChatboxOverlay"
  | "openInventoryOverlay"
  | "openAmountPromptTitled"
  | "openAmountPrompt"
  | "openNamePrompt"
  | "openCommandPrompt"
  | "openInterface"
  | "welcomeScreen"
>;

/**
 * The stack and prompt are taken out of the state once, here, while openInterfaceBody and
 * welcomeScreen look the stack up again at each call. Both must therefore be changed in place: a
 * new object put into the state would split the operations between two stacks.
 */
export function interfaceUpdates(context: InterfaceUpdateContext): InterfaceOperations {
  const { state, hooks } = context;
  const { stack, prompt } = state;

  // The last step of every prompt. It empties what was typed before but leaves the title,
  // providingLong and showInput alone, so a caller that wants other values sets them itself.
  function ask(dialog: number): void {
    stack.inputDialogState = dialog;
    stack.inputTaken = true;
    prompt.amountOrNameInput = "";
  }

  return {
    openInterfaceWithOverlay(mainId, sideId) {
      sendFrame248(stack, hooks, mainId, sideId);
      // A sprite that is being dragged doesn't outlive the change of interface.
      state.bankItemDragSprite = null;
    },
    closeInterfaces() {
      sendFrame219(stack, hooks);
      state.bankItemDragSprite = null;
      state.withdrawingMoneyFromPouch = false;
    },
    closeChatboxDialog() {
      closeChatboxInterface(stack);
    },
    /** Whatever its name says, it fills the side tab's place. */
    openChatboxOverlay(id) {
      resetInterfaceAnimation2(id, context);
      closeChatBox(stack);
      setSideInterface(stack, id);
      state.bankItemDragSprite = null;
      // The side interface is in place by now; this leaves no main interface beside it.
      setOpenInterface(stack, hooks, NONE);
      stack.awaitingServer = false;
    },
    /** Whatever its name says, it fills the chat box. */
    openInventoryOverlay(id, closesMain) {
      resetInterfaceAnimation2(id, context);
      const { overlay, open } = OVERLAY_KEPT_FOR;
      // Both must match: side 81870 stays with 81050 open, but is closed if another main interface
      // is open. This has to be read before setOpenInterface below changes which one is open.
      const keepsSide = stack.invOverlayInterfaceId === overlay && stack.openInterfaceId === open;
      if (!keepsSide) closeSideInterface(stack);
      stack.backDialogId = id;
      stack.inputTaken = true;
      if (closesMain) setOpenInterface(stack, hooks, NONE);
      stack.awaitingServer = false;
      state.withdrawingMoneyFromPouch = false;
    },
    openAmountPromptTitled(providesLong, title) {
      prompt.providingLong = providesLong;
      prompt.inputTitle = title;
      prompt.showInput = false;
      ask(InputDialog.AMOUNT);
    },
    // Sets no title and no providingLong, so those of an earlier prompt still hold.
    openAmountPrompt: () => ask(InputDialog.AMOUNT),
    openNamePrompt(title) {
      prompt.providingLong = false;
      prompt.inputTitle = title;
      prompt.showInput = false;
      ask(InputDialog.NAME);
    },
    openCommandPrompt(playerCommand) {
      prompt.playerCommand = playerCommand;
      prompt.providingLong = false;
      prompt.showInput = false;
      ask(InputDialog.COMMAND);
    },
    openInterface(id) {
      // Steps done before an error aren't undone. The error ends here as a report, and the line
      // after the catch runs in either case.
      try {
        openInterfaceBody(context, id);
      } catch (error) {
        context.onFailure(OPEN_INTERFACE_OPCODE, id, error);
      }
      state.withdrawingMoneyFromPouch = false;
    },
    welcomeScreen: (fields) => welcomeScreen(context, fields),
  };
}

/**
 * The animation, the chat flag and the contents are dealt with first, then the side interface and
 * the chat box are closed, and only then is the new interface shown.
 */
function openInterfaceBody(context: InterfaceUpdateContext, id: number): void {
  const { state, hooks } = context;
  const { stack } = state;
  resetInterfaceAnimation2(id, context);
  stack.disableChatting = CHAT_DISABLING_INTERFACES.includes(id);
  if (id === GAME_MODE_INTERFACE) selectDefaultGameMode(context);
  else if (id === COMP_CAPE_INTERFACE) context.applyCapeTab?.("comp");
  else if (id === MAX_CAPE_INTERFACE) context.applyCapeTab?.("max");
  closeSideInterface(stack);
  closeChatBox(stack);
  if (id === BUTTON_RESET_INTERFACE) {
    state.buttonClicked = false;
    state.interfaceButtonAction = 0;
  }
  // With an unknown id the side interface and the chat box are closed all the same, but the main
  // interface stays as it was. A fullscreen root is noted in its own field and doesn't go through
  // setOpenInterface.
  const root = context.widget(id);
  if (root?.fullscreen) stack.fullscreenInterfaceId = id;
  else if (root) setOpenInterface(stack, hooks, id);
  state.bankItemDragSprite = null;
  stack.awaitingServer = false;
}

function selectDefaultGameMode(context: InterfaceUpdateContext): void {
  const dropdown = context.widget(GAME_MODE_DROPDOWN)?.dropDown;
  if (dropdown) dropdown.selected = DEFAULT_GAME_MODE;
}

/** Greets the player after the login, unless he has something else on the screen. */
function welcomeScreen(context: InterfaceUpdateContext, fields: WelcomeFields): void {
  const { state, hooks, out } = context;
  const { stack } = state;
  // Kept before the checks below, so the fields are there even when no greeting is shown.
  state.welcome = fields;
  if (fields.recoveryChangeToken === 0 || stack.openInterfaceId !== NONE) return;
  clearTopInterfaces(stack, hooks, out);
  state.reportAbuseInput = "";
  state.canMute = false;
  // With 201 and members 0 the plain screen is chosen (650). With 201 and members 1, or with 14
  // and members 0, it is the other one (655).
  const isPlain = fields.daysSinceRecoveryChange === RECOVERY_UNCHANGED && fields.members !== 1;
  const contentType = isPlain ? WELCOME_CONTENT_TYPE_PLAIN : WELCOME_CONTENT_TYPE_RECOVERY;
  // The screen is found by the content type of a component in it, whose parent is then opened. The
  // loop doesn't stop at the first match.
  for (const widget of context.widgets()) {
    if (widget.contentType === contentType) setOpenInterface(stack, hooks, widget.parentID);
  }
}
