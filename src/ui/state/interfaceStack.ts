// Which of the server's interfaces are on the screen, and how they come and go.
import type { OutboundWriter } from "../../protocol/OutboundWriter";
import type { Widget } from "../components/widget";

const NONE = -1;
const CLOSE_INTERFACES_OPCODE = 130;

/** What is open, and what of the screen that made stale. */
export interface InterfaceStackState {
  /** Main interface in the game view; every id here is -1 for none. */
  openInterfaceId: number;
  /** Interface in place of the side tab. */
  invOverlayInterfaceId: number;
  /** Interface in the chat box. */
  backDialogId: number;
  /** Input dialog in the chat box: 0 none, 1 amount, 2 name, 3 item search, 5 player command. */
  inputDialogState: number;
  fullscreenInterfaceId: number;
  dialogId: number;
  /** Overlay over the game view through which the player still walks. */
  walkableInterfaceId: number;
  disableChatting: boolean;
  /**
   * What has changed since the last frame: in the side panel, in its choice, in the chat area. Frames are
   * drawn whole, so these only tell developers what a click or packet did.
   */
  needDrawTabArea: boolean;
  tabAreaAltered: boolean;
  inputTaken: boolean;
  /** The player pressed "continue" and the server hasn't answered. */
  awaitingServer: boolean;
}

export const newInterfaceStackState = (): InterfaceStackState => ({
  openInterfaceId: -1,
  invOverlayInterfaceId: -1,
  backDialogId: -1,
  inputDialogState: 0,
  fullscreenInterfaceId: -1,
  dialogId: -1,
  walkableInterfaceId: -1,
  disableChatting: false,
  needDrawTabArea: false,
  tabAreaAltered: false,
  inputTaken: false,
  awaitingServer: false,
});

/** What an interface needs when it comes into view. */
export interface InterfaceStackHooks {
  widget(id: number): Widget | null;
  /** What must run before the interface shows; null for nothing. */
  aspectInitializer(id: number): (() => void) | null;
  updateLayout(runHooks: boolean): void;
  executeLoadHook(id: number): void;
}

/** Shows another main interface, -1 for none. */
export function setOpenInterface(
  stack: InterfaceStackState,
  hooks: InterfaceStackHooks,
  id: number,
): void {
  if (stack.openInterfaceId === id) return;
  stack.openInterfaceId = id;
  if (id === NONE) return;
  bringIntoView(hooks, id);
  // What the hooks built needs its place too.
  hooks.updateLayout(false);
}

/** Gives a side tab another interface, -1 for none. */
export function setTabInterface(
  tabInterfaceIds: number[],
  hooks: InterfaceStackHooks,
  tab: number,
  id: number,
): void {
  if (tabInterfaceIds[tab] === id) return;
  tabInterfaceIds[tab] = id;
  if (id !== NONE) bringIntoView(hooks, id);
}

function bringIntoView(hooks: InterfaceStackHooks, id: number): void {
  hooks.aspectInitializer(id)?.();
  hooks.updateLayout(false);
  hooks.executeLoadHook(id);
}

/** Shows a main interface with another one in place of the side tab. */
export function openMainAndSide(
  stack: InterfaceStackState,
  hooks: InterfaceStackHooks,
  mainId: number,
  sideId: number,
): void {
  closeChatBox(stack);
  setOpenInterface(stack, hooks, mainId);
  setSideInterface(stack, sideId);
  stack.awaitingServer = false;
}

/** Closes everything but a fullscreen interface, as the server asked for. */
export function closeInterfaces(stack: InterfaceStackState, hooks: InterfaceStackHooks): void {
  closeSideInterface(stack);
  closeChatBox(stack);
  setOpenInterface(stack, hooks, NONE);
  stack.awaitingServer = false;
}

/** Closes everything but an input dialog, and tells the server so. */
export function clearTopInterfaces(
  stack: InterfaceStackState,
  hooks: InterfaceStackHooks,
  out: OutboundWriter,
): void {
  out.begin(CLOSE_INTERFACES_OPCODE).end();
  if (closeSideInterface(stack)) stack.awaitingServer = false;
  if (closeChatboxInterface(stack)) stack.awaitingServer = false;
  setOpenInterface(stack, hooks, NONE);
  stack.fullscreenInterfaceId = NONE;
}

/** Puts an interface in place of the side tab, -1 for none. */
export function setSideInterface(stack: InterfaceStackState, id: number): void {
  stack.invOverlayInterfaceId = id;
  stack.needDrawTabArea = true;
  stack.tabAreaAltered = true;
}

/** Answers whether one was open. */
export function closeSideInterface(stack: InterfaceStackState): boolean {
  if (stack.invOverlayInterfaceId === NONE) return false;
  setSideInterface(stack, NONE);
  return true;
}

/** Answers whether one was open. */
export function closeChatboxInterface(stack: InterfaceStackState): boolean {
  if (stack.backDialogId === NONE) return false;
  stack.backDialogId = NONE;
  stack.inputTaken = true;
  return true;
}

/** Closes both the interface and the input dialog in the chat box. */
export function closeChatBox(stack: InterfaceStackState): void {
  closeChatboxInterface(stack);
  if (stack.inputDialogState === 0) return;
  stack.inputDialogState = 0;
  stack.inputTaken = true;
}
