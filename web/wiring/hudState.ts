// What the HUD pass of this page reads. All of it is live: made once, it serves every frame.
import type { Draw3dScreenState } from "../../src/ui/hud/hudState";
import type { TooltipState } from "../../src/ui/menu/tooltip";
import type { Host } from "../host";
import { clusterRevision } from "./clusterRevision";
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
  | "panels"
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
/**
 * The whole text has to be digits: "1200" passes, while "1,200", "12K" and an empty text don't.
 */
const DIGITS = /^\d+$/;

/** What the game has no use for yet. */
const NEVER_SHOWN = {
  drawToolbelt: false,
  slayerOverlay: false,
  slayerTaskUpdateTime: 0,
  slayerPusherShown: false,
  hoverTooltip: false,
  hasSpecWeapon: false,
  specialButton: false,
  specRequired: 0,
  bankItemDragSpriteX: 0,
  bankItemDragSpriteY: 0,
  updateMinutes: 0,
  broadcastMinutes: 0,
  fpsOn: false,
  clientData: false,
  fps: 0,
};

/**
 * Getters make the state live: each read goes to the owner of the value. Spreading or copying the
 * returned object would read them once and freeze the result.
 */
export function hudState(host: HudHost): Draw3dScreenState {
  const { clickCross, input, menu, panels, screen, ui, world } = host;
  // Unlike the getters below, these sizes are copied when the state is made. After a change of
  // layout, an existing state still holds the old ones.
  const { resized, canvasWidth, canvasHeight, viewport } = screen.layout;
  const widget = widgetLookup(host);
  return {
    ...NEVER_SHOWN,
    shadow: ui.shadow,
    resized,
    canvasWidth,
    canvasHeight,
    // The open interface covers the 3D view, where the pointer looks for it.
    ...(!resized && { centralOrigin: viewport }),
    // An interface moves by one step a frame.
    cycleTimer: 1,
    crossCounter: 0,
    updateCounter: 0,
    broadcastMessage: null,

    get mouseX() {
      return input.mouse.sampled.x;
    },
    get mouseY() {
      return input.mouse.sampled.y;
    },
    get showChat() {
      return panels.showChat;
    },
    get menuOpen() {
      return menu.open;
    },
    // Worked out anew at each read, not remembered.
    get gameFrameRevision() {
      return clusterRevision(host);
    },
    get now() {
      return Date.now();
    },

    get openInterfaceID() {
      return ui.stack.openInterfaceId;
    },
    get walkableInterfaceId() {
      return ui.stack.walkableInterfaceId;
    },
    get disableChatting() {
      return ui.stack.disableChatting;
    },
    // The one value that can be written through this state. The setter passes it on to the stack;
    // with a getter alone, an assignment would throw in a module's strict code.
    set disableChatting(disabled) {
      ui.stack.disableChatting = disabled;
    },
    // Tells only whether there is a sprite, not which one.
    get bankItemDragSprite() {
      return ui.bankItemDragSprite !== null;
    },

    // The four cross values read from one object that was taken at the start, so a new click has
    // to change that object, not put another in its place.
    get crossType() {
      return clickCross.type;
    },
    get crossIndex() {
      return clickCross.index;
    },
    get crossX() {
      return clickCross.x;
    },
    get crossY() {
      return clickCross.y;
    },

    get specActivated() {
      return ui.session.specActivated;
    },
    get currentSpec() {
      return ui.session.currentSpec;
    },
    get drawMultiwayIcon() {
      return ui.session.drawMultiwayIcon;
    },
    get coinToggle() {
      return panels.coinToggle;
    },
    get pouchText() {
      // A missing component counts as an empty text, which fails the test and gives null. A text
      // of "1200" is returned as it is, still a string.
      const text = widget(POUCH_AMOUNT)?.text ?? "";
      return DIGITS.test(text) ? text : null;
    },

    get baseX() {
      return world.baseX;
    },
    get baseY() {
      return world.baseY;
    },
    // Goes through the world at each read, so another local player object is followed too.
    get localX() {
      return world.localPlayer.x;
    },
    get localY() {
      return world.localPlayer.y;
    },
  };
}

/**
 * The menu and the selection are passed as objects, so changes inside them show. The sizes are
 * copied once, and only the pointer is read through getters.
 */
export function tooltipState({ input, menu, screen, selection }: HudHost): TooltipState {
  const { resized, canvasWidth, canvasHeight } = screen.layout;
  return {
    menu,
    selection,
    tooltipHover: false,
    hoveredHasTooltip: false,
    resized,
    canvasWidth,
    canvasHeight,
    get mouseX() {
      return input.mouse.sampled.x;
    },
    get mouseY() {
      return input.mouse.sampled.y;
    },
  };
}
