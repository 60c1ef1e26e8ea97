// The buttons of a phone's screen: how they are drawn, and what a tap on them does.
import { type MobileChromeContext, processMobileChrome } from "../../src/ui/phone/mobileChrome";
import {
  drawMobileHud,
  drawMobileLayoutDebug,
  type MobileHudState,
} from "../../src/ui/phone/mobileHud";
import { timePass } from "../frameTiming";
import type { Host } from "../host";
import type { StageGuard } from "../stageGuard";
import { MAIN_STORE } from "../storeSprites";
import { chatAreaDraw } from "../wiring/chat";
import { keypadDraw, pressKey } from "./keypad";
import type { Phone } from "./phone";

/** Draws the buttons; made once. */
export function mobileHudDraw(
  {
    panels,
    screen,
    settings,
    storeSprite,
    ui,
  }: Pick<Host, "panels" | "screen" | "settings" | "storeSprite" | "ui">,
  phone: Phone,
): () => void {
  const { raster } = screen;
  const state: MobileHudState = {
    panels,
    settings,
    device: screen.device,
    get showsChat() {
      return panels.showChat && ui.stack.openInterfaceId === -1;
    },
  };
  const stages = { sprite: (id: number) => storeSprite(MAIN_STORE, id) };
  return () => {
    const layout = phone.mobileUiLayout();
    drawMobileHud(raster, layout, state, stages);
    if (phone.layoutDebug) drawMobileLayoutDebug(raster, layout);
  };
}

/** Draws what lies over open interfaces; made once. */
export function topChromeDraw(host: Host, phone: Phone, guard: StageGuard): () => void {
  const drawChat = guard("the chat box", chatAreaDraw(host));
  const drawKeypad = guard("the keypad", keypadDraw(host, phone));
  return () => {
    if (phone.mobileUiLayout().largeInterfaceOpen) timePass("chatArea", drawChat);
    drawKeypad();
  };
}

/** Answers whether a tap was for one of the buttons; made once. */
export function chromeClick(
  { input, panels, ui }: Pick<Host, "input" | "panels" | "ui">,
  phone: Phone,
): () => boolean {
  const context: MobileChromeContext = {
    mouse: input.mouse.sampled,
    panels,
    phone,
    ui,
    keypadPress: (key) => pressKey(input.uiKeySink, key),
  };
  return () => processMobileChrome(context);
}
