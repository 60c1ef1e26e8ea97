// The buttons of a phone's screen: how they are drawn, and what a tap on them does.
import { type MobileChromeContext, processMobileChrome } from "../../src/ui/phone/mobileChrome";
import {
  drawMobileHud,
  drawMobileLayoutDebug,
  type MobileHudState,
} from "../../src/ui/phone/mobileHud";
import { timePass } from "../frameTiming";
import type { Host } from "../host";
import { recordInput } from "../running";
import type { StageGuard } from "../stageGuard";
import { MAIN_STORE } from "../storeSprites";
import { chatAreaDraw } from "../wiring/chatBox";
import { keypadDraw, pressKey } from "./keypad";
import type { Phone } from "./phone";

/** Draws the buttons; made once. */
export function mobileHudDraw(
  {
    panels,
    running,
    screen,
    settings,
    storeSprite,
    ui,
  }: Pick<Host, "panels" | "running" | "screen" | "settings" | "storeSprite" | "ui">,
  phone: Phone,
): () => void {
  const { raster } = screen;
  const state: MobileHudState = {
    panels,
    settings,
    device: screen.device,
    // Read afresh at each use, because the state around it is made once while panels and
    // interfaces open and close. With showChat true and an interface open it is false.
    get showsChat() {
      return panels.showChat && ui.stack.openInterfaceId === -1;
    },
  };
  const stages = { sprite: (id: number) => storeSprite(MAIN_STORE, id) };
  return () => {
    // Asked for in each frame: the phone makes a new record when something opens or closes, and a
    // kept one would leave the buttons in their old places.
    const layout = phone.mobileUiLayout();
    drawMobileHud(raster, layout, state, stages);
    if (running.mobileLayoutDebug) drawMobileLayoutDebug(raster, layout);
  };
}

/** Draws what lies over open interfaces; made once. */
export function topChromeDraw(host: Host, phone: Phone, guard: StageGuard): () => void {
  const drawChat = guard("the chat box", chatAreaDraw(host));
  const drawKeypad = guard("the keypad", keypadDraw(host, phone));
  return () => {
    if (phone.mobileUiLayout().largeInterfaceOpen) timePass("chatArea", drawChat);
    // Comes after the chat box so that the keypad lies over it. It needs no condition here, as it
    // draws nothing while the layout has no keypad.
    drawKeypad();
  };
}

/** Answers whether a tap was for one of the buttons; made once. */
export function chromeClick(
  { input, panels, running, ui }: Pick<Host, "input" | "panels" | "running" | "ui">,
  phone: Phone,
): () => boolean {
  const context: MobileChromeContext = {
    mouse: input.mouse.sampled,
    panels,
    phone,
    ui,
    // Backspace and Enter go to the sink as such, any other key as its character code: 53 types
    // "5".
    keypadPress: (key) => pressKey(input.uiKeySink, key),
  };
  return () => {
    // Copied before the tap is processed, to compare with afterwards. Going from tab 3 to tab 5
    // with the panel open still records "tab", through tabId alone.
    const { showChat, showTab, tabId } = panels;
    const isTaken = processMobileChrome(context);
    const { sampled } = input.mouse;
    if (panels.showTab !== showTab || panels.tabId !== tabId) recordInput(running, "tab", sampled);
    if (panels.showChat !== showChat) recordInput(running, "chat", sampled);
    return isTaken;
  };
}
