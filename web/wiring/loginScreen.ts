// Builds the login screen from what the page owns.
import { LoginRoot, type LoginRootPorts } from "../../src/app/loginRoot";
import { MouseButton } from "../../src/input/MouseState";
import type { LoginEnvironment } from "../../src/protocol/LoginClient";
import { SHIPPED_STYLE } from "../../src/ui/login/loginArt";
import { browserSerial } from "../browserSerial";
import { solveCaptcha } from "../captcha";
import type { Complete } from "../complete";
import type { Host, PageHost } from "../host";
import { launchUrl } from "../launchUrl";
import { loadFadeAssets, loadFormAssets } from "../loginAssets";
import { type Page, status } from "../page";
import { solveProofOfWorkOnWorker } from "../proofSolver";
import { forgetAccount } from "./accountKeeping";

/**
 * The screen lives as long as the page; the widgets are those of the game that waits for a player. When
 * `onLoggedIn` throws, the player is back at the login screen.
 */
export async function buildLoginRoot(
  host: PageHost,
  widgets: () => Host["widgets"],
  onLoggedIn: NonNullable<LoginRootPorts["onLoggedIn"]>,
): Promise<LoginRoot> {
  const { page, input, transport, loginArt } = host;
  const { layout } = host.screen;
  // The two loads don't wait for each other, but the screen waits for both; a failure of either
  // rejects the returned promise and leaves no screen.
  const [fadeAssets, formAssets] = await Promise.all([
    loadFadeAssets(loginArt),
    loadFormAssets(loginArt, host.archiveSprite),
  ]);
  return new LoginRoot({
    loadingAssets: loginArt,
    fadeAssets,
    formAssets,
    fonts: host.fonts,
    // Goes through the mouse at each call, so that a sample put in place of the one before is
    // seen.
    pointer: () => input.mouse.sampled,
    clicked: () => input.mouse.sampled.clickMode3 === MouseButton.Left,
    // Gives the click only when it was made with the left button, else null. Callers needn't test
    // the button again.
    frameClick: () => {
      const { frameClick } = input.mouse;
      return frameClick.button === MouseButton.Left ? frameClick : null;
    },
    readChar: () => input.keys.readChar(),
    // Asked for at each call, since the interfaces may load after the screen is built. Until then
    // each id gives null.
    widget: (id) => host.boot.assets.interfaces?.widget(id) ?? null,
    // The widgets are fetched at each call, here and in the two ports below. The screen outlives a
    // single game, and functions taken once would go on working with the widgets of the first.
    drawWidgets: (root, x, y) => widgets().drawWidgets(root, x, y),
    advanceAnimation: (elapsed, id) => widgets().advanceAnimation(elapsed, id),
    resetAnimation: (id) => widgets().resetAnimation(id),
    // Reads the slots anew each time, so a change to the host's accounts shows without building
    // the screen again.
    accounts: () => host.accounts.slots,
    // Gets the whole host, whose accounts the port above reads, and the plate that was chosen.
    removeAccount: (plate) => forgetAccount(host, plate),
    transport,
    host: page.config.host,
    port: page.config.port,
    environment: loginEnvironment(page),
    style: SHIPPED_STYLE,
    canvasWidth: layout.canvasWidth,
    canvasHeight: layout.canvasHeight,
    report: status,
    // Only links that the config gives an address can be opened; for others the click is dropped
    // silently.
    openLink: (link) => {
      const address = page.config.links[link];
      if (address) launchUrl(address);
    },
    onLoggedIn,
  } satisfies Complete<LoginRootPorts, "toggleLoginMusic">);
}

/**
 * Called once for each screen, so the serial and the proof of work solver are shared by all login
 * attempts made from it.
 */
function loginEnvironment({ config }: Page): LoginEnvironment {
  return {
    protocol: config.login,
    serial: browserSerial(),
    mac: "MAC USER",
    solveCaptcha,
    solveProofOfWork: solveProofOfWorkOnWorker({
      onFallback: (reason, detail) =>
        status(`proof of work is running on the main thread (${reason}: ${detail})`),
    }),
  };
}
