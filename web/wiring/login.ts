/** Builds the login screen from what the page owns. */
import { LoginRoot, type LoginRootPorts } from "../../src/app/loginRoot";
import { MouseButton } from "../../src/input/MouseState";
import type { LoginEnvironment } from "../../src/protocol/LoginClient";
import { ACCOUNT_SLOTS, type AccountSlots, menuList } from "../../src/ui/accounts";
import { SHIPPED_STYLE } from "../../src/ui/loginArt";
import { browserSerial } from "../browserSerial";
import { solveCaptcha } from "../captcha";
import { type Host, requireFont } from "../host";
import { launchUrl } from "../launchUrl";
import { loadFadeAssets, loadFormAssets } from "../loginAssets";
import { type Page, status } from "../page";
import { solveProofOfWorkOnWorker } from "../proofOfWork";

/**
 * Loads the login screen's art, then hands LoginRoot its ports, made from the page's parts. Mouse,
 * keys and widgets go in as functions, so each call gets their present state, whereas the fonts,
 * the canvas size and the server's address are read once during the build. The accounts are packed
 * once too, into a list of fixed length. The login environment comes from the page's config, with
 * a solver that reports when proof of work falls back to the main thread.
 */
interface LoginHost
  extends Pick<
    Host,
    "page" | "screen" | "input" | "accounts" | "boot" | "transport" | "loginArt" | "widgets"
  > {
  /** Starts the game; when it throws, the player is back at the login screen. */
  readonly onLoggedIn: NonNullable<LoginRootPorts["onLoggedIn"]>;
}

export async function buildLoginRoot(host: LoginHost): Promise<LoginRoot> {
  const { page, input, transport, loginArt, widgets } = host;
  const { layout } = host.screen;
  // Both loads run side by side, and no screen is made before both are done. When either fails,
  // the promise of this function rejects.
  const [fadeAssets, formAssets] = await Promise.all([
    loadFadeAssets(loginArt),
    loadFormAssets(loginArt, () => null),
  ]);
  // Packed once into a new array, so the order that is drawn and the order that is clicked stay
  // the same while this screen lives.
  const accounts = packedSlots(host.accounts.slots);
  return new LoginRoot({
    loadingAssets: loginArt,
    fadeAssets,
    formAssets,
    fonts: {
      small: requireFont(host, "newSmallFont"),
      regular: requireFont(host, "newRegularFont"),
      bold: requireFont(host, "newBoldFont"),
    },
    pointer: () => input.mouse.sampled,
    clicked: () => input.mouse.sampled.clickMode3 === MouseButton.Left,
    // The click is read once, so the button tested and the click handed out belong together.
    // Clicks of other buttons count as none.
    frameClick: () => {
      const { frameClick } = input.mouse;
      return frameClick.button === MouseButton.Left ? frameClick : null;
    },
    readChar: () => input.keys.readChar(),
    // Null stands both for an unknown id and for interfaces that aren't loaded yet.
    widget: (id) => host.boot.assets.interfaces?.widget(id) ?? null,
    drawWidgets: widgets.drawWidgets,
    advanceAnimation: widgets.advanceAnimation,
    resetAnimation: widgets.resetAnimation,
    accounts: () => accounts,
    transport,
    host: page.config.host,
    port: page.config.port,
    environment: loginEnvironment(page),
    style: SHIPPED_STYLE,
    canvasWidth: layout.canvasWidth,
    canvasHeight: layout.canvasHeight,
    report: status,
    openLink: (link) => {
      // A link without an address in the config does nothing when clicked.
      const address = page.config.links[link];
      if (address) launchUrl(address);
    },
    onLoggedIn: host.onLoggedIn,
  });
}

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

/** The accounts without gaps: heads and plates stand side by side, and a click must find its own. */
function packedSlots(slots: AccountSlots): AccountSlots {
  // The list is filled up with null to exactly ACCOUNT_SLOTS entries, so that each slot can be
  // asked for. When menuList gives two accounts, slots 0 and 1 hold them and the rest are null.
  const accounts = menuList(slots);
  return Array.from({ length: ACCOUNT_SLOTS }, (_, slot) => accounts[slot] ?? null);
}
