/** Which server interfaces the client shows at one time, and what of the screen they made stale. */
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
  needDrawTabArea: boolean;
  tabAreaAltered: boolean;
  /** The chat area must be redrawn. */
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
