// What the HUD pass of this page reads. All of it is live: made once, it serves every frame.
import type { Draw3dScreenState } from "../../src/ui/hud/hudState";
import type { TooltipState } from "../../src/ui/menu/tooltip";
import type { Host } from "../host";
import { aimPlace } from "../phone/chatPlace";
import { HUD, TOOLTIP } from "./neverChanges";
import { widgetLookup } from "./widgetLookup";

export type HudHost = Pick<
  Host,
  | "boot"
  | "chatPane"
  | "chatView"
  | "clickCross"
  | "definitions"
  | "fonts"
  | "game"
  | "icons"
  | "input"
  | "login"
  | "menu"
  | "minimap"
  | "panels"
  | "phone"
  | "screen"
  | "selection"
  | "settings"
  | "storeSprite"
  | "textIcons"
  | "ui"
  | "widgets"
  | "world"
>;

/** The component that says how much the money pouch holds. */
const POUCH_AMOUNT = 8135;
const DIGITS = /^\d+$/;

export function hudState(host: HudHost): Draw3dScreenState {
  const { clickCross, input, menu, minimap, panels, phone, screen, ui, world } = host;
  const { layout } = screen;
  const widget = widgetLookup(host);
  return {
    ...HUD,
    layout,
    menu,
    panels,
    ui,
    world,
    mouse: input.mouse.sampled,
    chrome: minimap.chrome,
    cross: clickCross,
    get phoneHud() {
      return phone?.mobileUiLayout().hud ?? null;
    },
    get centralOrigin() {
      if (phone) return phone.mobileUiLayout().central;
      // The open interface covers the 3D view, where the pointer looks for it.
      return layout.resized ? null : layout.viewport;
    },
    // An interface moves by one step a frame.
    cycleTimer: 1,
    crossCounter: 0,
    updateCounter: 0,
    get now() {
      return Date.now();
    },
    get pouchText() {
      const text = widget(POUCH_AMOUNT)?.text ?? "";
      return DIGITS.test(text) ? text : null;
    },
  };
}

export const tooltipState = ({ input, menu, phone, screen, selection }: HudHost): TooltipState => ({
  menu,
  selection,
  ...TOOLTIP,
  layout: screen.layout,
  mouse: input.mouse.sampled,
  ...(phone && { phoneLine: () => aimPlace(phone) }),
});
