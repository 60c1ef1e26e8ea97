// What the client could show or do otherwise and this page never changes, by who asks for it. When the game
// finds a use for one, it goes to the module that knows its value.
import { AttackOrder } from "../../src/ui/menu/entityMenu";

// ── Over the 3D view. ──

export const OVERLAY = { namesAboveItems: true, mediaMode: false, displaySkillOrbs: true };
export const NO_FADE = {
  fadeInStartCycle: 0,
  fadeInEndCycle: 0,
  hiddenEndCycle: 0,
  fadeOutEndCycle: 0,
};
export const NO_BOSS = {
  hpOverlay: false,
  hpWidgetX: 0,
  hpWidgetY: 0,
  hpWidgetText: "",
  npcName: null,
  currentHealth: 0,
  maximumHealth: 0,
  raidBar: false,
  raidPhase: 0,
  raidPercentage: 0,
};
export const XP_COUNTER = {
  varnCounter: false,
  xpPosition: 0,
  xpColour: 0,
  xpSize: 0,
  xpSpeed: 0,
  pusherShown: false,
  gameFrameRevision: 1,
};

/** The server's restart and its broadcasts. */
export const SERVER_NEWS = { updateMinutes: 0, broadcastMinutes: 0 };
export const HUD = {
  ...SERVER_NEWS,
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
  fpsOn: false,
  clientData: false,
  fps: 0,
  broadcastMessage: null,
};
export const TOOLTIP = { tooltipHover: false, hoveredHasTooltip: false };
export const EFFECT_TIMERS = { statusBars: true, pinningWidgetOpen: false };

// ── Around it. ──

export const MINIMAP = { minimapRotation: 0 };
export const ORBS = { x10Hits: false };

// ── What the player can do. ──

export const MAP_MENU = { xpCounterVarn: false };
export const WORLD_MENU = {
  npcOptionsOrder: AttackOrder.BY_LEVEL,
  playerOptionsOrder: AttackOrder.BY_LEVEL,
  summonNpcOption: false,
};
/** Off, whatever the player's options say. */
export const ITEM_MENU = {
  viewStats: false,
  compareItems: false,
  shiftClickDrop: false,
  localGameServer: false,
};
export const WALKING = { controlShiftTeleporting: false };
/** Neither has a place here. */
export const TYPING = { consoleOpen: false, reportAbuseInterfaceId: -1 };
