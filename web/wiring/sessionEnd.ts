// How a game ends. What it leaves behind needs no clearing: the next player gets a game of his own.
import type { HostLogoutStages } from "../../src/client/hostLogout";
import type { LogoutStages } from "../../src/client/logout";
import type { ReconnectStages } from "../../src/client/reconnect";
import { LOGOUT_OPCODE } from "../../src/protocol/inboundRegistry";
import { DragSurface } from "../../src/ui/pointer/menuClick";
import type { Complete } from "../complete";
import type { Host } from "../host";
import { status } from "../page";
import { accountsPort } from "./accountKeeping";

const LOGGED_OUT = "You have been logged out.";
const BROKEN = "The game has ended because of an error. Please log in again.";

/** Whether the server is taking its leave just now: that is how games end, and no failure. */
export const isLoggingOut = ({ game }: Pick<Host, "game">): boolean =>
  game.client?.pump.processingPacket === LOGOUT_OPCODE;

/** Back to the login screen, which says why. */
export function logoutStages(host: Host): LogoutStages {
  const { game, saveSettings } = host;
  let reason = BROKEN;
  return {
    setLoginScreen() {
      if (isLoggingOut(host)) reason = LOGGED_OUT;
    },
    rememberMe: () => host.login?.state.rememberMe ?? false,
    accounts: accountsPort(host),
    saveSettings,
    closeSession() {
      game.connection = null;
    },
    clearLoggedIn: () => host.login?.leave(reason),
  } satisfies Complete<LogoutStages, keyof HostLogoutStages>;
}

/** The player goes on seeing the game that he has lost, until the login has an outcome. */
export function reconnectStages({
  interaction,
  login,
  menu,
  ui,
  world,
}: Pick<Host, "interaction" | "login" | "menu" | "ui" | "world">): ReconnectStages {
  return {
    setConnectionLost: () => status("the connection is lost: trying to get back into the game"),
    clearDestination() {
      world.destination = null;
    },
    detach() {
      menu.open = false;
      // The finger or button that holds an item is up by then, and somewhere else.
      interaction.drag.activeInterfaceType = DragSurface.None;
      // The server may never have heard that the player wants to go on with a dialogue.
      ui.stack.awaitingServer = false;
    },
    clearLoginFailures() {
      if (login) login.state.loginFailures = 0;
    },
    beginLogin: (previous) => void login?.reconnect().finally(() => previous.close()),
  };
}
