// The login screen, and in one glance what is open in the game. Of what is typed into the login screen, only the
// lengths.
import type { Host } from "../host";
import { chatLineCount } from "./runtimeReaders";

export const loginReaders = (host: Host) => ({
  playerMenuHeads: host.boot.playerMenuHeads,
  login: login(host),
  ui: ui(host),
});

function login({ input, login }: Host) {
  if (!login) return null;
  const { isLoading, cursor, username, password, message } = login.state;
  const { input1Hover, input2Hover, loginButtonHover } = login.state;
  const { x, y } = input.mouse.sampled;
  return {
    isLoading,
    cursor,
    usernameLength: username.length,
    passwordLength: password.length,
    message,
    pointer: { x, y },
    input1Hover,
    input2Hover,
    loginButtonHover,
  };
}

const ui = (host: Host) => ({
  openInterfaceId: host.ui.stack.openInterfaceId,
  invOverlayInterfaceId: host.ui.stack.invOverlayInterfaceId,
  backDialogId: host.ui.stack.backDialogId,
  tabInterfaceIds: [...host.panels.tabInterfaceIds],
  tabId: host.panels.tabId,
  chatLines: chatLineCount(host),
  attached: host.game.client !== null,
});
