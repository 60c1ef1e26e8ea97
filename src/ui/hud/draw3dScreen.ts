// The HUD pass: what lies over the 3D view and under the open menu, in the order in which it is drawn.
import { NO_SHADOW } from "../../rendering/text/BitmapFont";
import {
  drawClientData,
  drawFrameRate,
  type MemoryHighWater,
  newMemoryHighWater,
} from "./hudDebug";
import {
  amountColour,
  NEWER_CHROME,
  pouchPlace,
  specialOrbColour,
  specialOrbLayout,
  updateCountdownText,
  walkableInterfacePosition,
} from "./hudLayout";
import type { Draw3dScreenStages, Draw3dScreenState } from "./hudState";

const NONE = -1;
const BLACK = 0;
const YELLOW = 0xffff00;

/** These interfaces take the typing; with any other the chat line has it back. */
const CHAT_LOCK_KEEPERS = [95000, 140000];
const BANK = 5292;
const TOOLBELT = 18820;
const SLAYER_TASK = 82000;
const SLAYER_TASK_MILLIS = 120_000;
/** These cover the whole resizable layout. */
const WALKABLE_FAST_PATH = [21119, 21100];

/** The curtain is one interface, tiled. */
const OPACITY_DRAWN_WIDGET = 35555;
/**
 * Four columns by two rows: the curtain's interface is drawn eight times each frame.
 */
const OPACITY_TILES_X = [0, 512, 1024, 1536];
const OPACITY_TILES_Y = [0, 700];

const WALK_CROSS = 1;
const ACTION_CROSS = 2;
/**
 * The frames of one cross, and so also the number of the first frame of the action cross: walking
 * uses those from 0 on, an action those from 4 on.
 */
const CROSS_FRAMES = 4;
const CROSS_FRAME_STEPS = 100;
/** From the clicked point to the corner of the cross. */
const CROSS_OFFSET = 8;
const FIXED_CROSS_INSET = 4;
const CROSS_PACKET = 78;
/**
 * The counter has to exceed this, so starting from 0 the packet goes out on the 68th frame that
 * draws a walk cross.
 */
const CROSS_PACKET_LIMIT = 67;
const UPDATE_PACKET = 148;
const UPDATE_PACKET_LIMIT = 75;

const SPECIAL_ORB = 945;
const SPECIAL_ORB_ARMED = 946;
const POUCH_PLATE = 647;
const POUCH_ORB = 592;
const MULTIWAY_ICON = 652;
/** From here on there is room for the icon further down. */
const TALL_CANVAS = 580;

/**
 * Later stages paint over earlier ones, so the order of the calls decides what covers what. A
 * stage that the caller leaves out is skipped. Without `memory` each call starts from a new
 * record, so a caller that wants the marks to last from frame to frame must pass the same object.
 */
export function draw3dScreen(
  state: Draw3dScreenState,
  stages: Draw3dScreenStages,
  memory: MemoryHighWater = newMemoryHighWater(),
): void {
  const { cross, menu, panels, ui } = state;
  // This changes the shared interface stack on every frame, not only when an interface closes, so
  // a lock set elsewhere lasts no longer than the next frame unless a keeper is open.
  if (!CHAT_LOCK_KEEPERS.includes(ui.stack.openInterfaceId)) ui.stack.disableChatting = false;
  drawCurtain(state, stages);
  stages.effectTimers?.();
  stages.drawParallelWidgets?.();
  stages.processAnAnim?.();
  if (panels.showChat) stages.drawSplitPrivateChat?.();
  drawWalkCross(state, stages);
  stages.dungeonOverlay?.();
  // Drawn after the dungeon's overlay and so on top of it, but still beneath the interfaces that
  // follow. It leaves the packet counter alone.
  if (cross.type === ACTION_CROSS) drawCross(state, stages, CROSS_FRAMES);

  drawWalkableInterface(state, stages);
  drawOverlayInterfaces(state, stages);
  drawOpenInterface(state, stages);
  drawSpecialOrb(state, stages);
  stages.processAlerts?.();
  stages.drawCollectionLogNotification?.();
  drawMoneyPouch(state, stages);
  drawMultiwayIcon(state, stages);
  stages.drawCindermart?.();
  if (!menu.open) stages.drawTooltip?.();
  if (state.fpsOn) drawFrameRate(state, stages, memory);
  if (state.clientData) drawClientData(state, stages);
  drawNews(state, stages);
}

function drawCurtain({ ui }: Draw3dScreenState, stages: Draw3dScreenStages): void {
  const { shadow } = ui;
  if (!shadow.visible) return;
  // The opacity is set before the tiles are drawn, so that all eight show this frame's value.
  stages.fadeInterface?.(OPACITY_DRAWN_WIDGET, shadow.opacity);
  for (const y of OPACITY_TILES_Y) {
    for (const x of OPACITY_TILES_X) stages.drawInterface?.(OPACITY_DRAWN_WIDGET, x, y);
  }
}

// ── The cross at the last click ──

/** Under the dungeon's overlay, unlike that of a deed. */
function drawWalkCross(state: Draw3dScreenState, stages: Draw3dScreenStages): void {
  if (state.cross.type !== WALK_CROSS) return;
  drawCross(state, stages, 0);
  // Counts drawn frames, not clicks. The count is kept when the cross vanishes and goes on with
  // the next one.
  state.crossCounter++;
  if (state.crossCounter > CROSS_PACKET_LIMIT) {
    state.crossCounter = 0;
    stages.sendPacket?.(CROSS_PACKET);
  }
}

function drawCross(state: Draw3dScreenState, stages: Draw3dScreenStages, firstFrame: number): void {
  const { cross, layout } = state;
  // In the fixed layout the cross moves 12 pixels up and left of the clicked point, in the
  // resizable one 8.
  const offset = CROSS_OFFSET + (layout.resized ? 0 : FIXED_CROSS_INSET);
  // The index advances in hundredths of a frame: 250 gives frame 2 for walking and 6 for an
  // action.
  const frame = firstFrame + Math.trunc(cross.index / CROSS_FRAME_STEPS);
  stages.drawCross?.(frame, cross.x - offset, cross.y - offset);
}

// ── Interfaces ──

function drawWalkableInterface(state: Draw3dScreenState, stages: Draw3dScreenStages): void {
  const { cycleTimer, layout, ui } = state;
  const { canvasHeight, canvasWidth, resized } = layout;
  const { walkableInterfaceId: id } = ui.stack;
  if (id === NONE) return;
  // Comes before the shortcut below, so that interfaces on either path are animated.
  stages.interfaceAnimation?.(cycleTimer, id);
  if (resized && WALKABLE_FAST_PATH.includes(id)) {
    stages.drawInterface?.(id, 0, 0);
    return;
  }
  const { x, y } = walkableInterfacePosition(id, canvasWidth, canvasHeight, resized);
  stages.drawInterface?.(id, x, y);
}

function drawOverlayInterfaces(state: Draw3dScreenState, stages: Draw3dScreenStages): void {
  const { layout, panels, ui } = state;
  if (state.drawToolbelt && ui.stack.openInterfaceId === NONE) {
    // The chat can count as hidden only in the resizable layout. On a canvas 600 high the toolbelt
    // then lies at y = 473, otherwise at 336, clear of the chat.
    const isChatHidden = layout.resized && !panels.showChat;
    stages.drawInterface?.(TOOLBELT, 0, layout.canvasHeight - (isChatHidden ? 127 : 264));
  }
  // Shown for less than two minutes after the last update: at exactly 120,000 milliseconds it is
  // gone. Unlike the toolbelt, it doesn't mind an open interface.
  if (state.slayerOverlay && state.now < state.slayerTaskUpdateTime + SLAYER_TASK_MILLIS) {
    stages.drawInterface?.(SLAYER_TASK, 9, state.slayerPusherShown ? 80 : 9);
  }
}

function drawOpenInterface(state: Draw3dScreenState, stages: Draw3dScreenStages): void {
  const { centralOrigin, layout, ui } = state;
  const { canvasHeight, canvasWidth, resized } = layout;
  const { openInterfaceId: id } = ui.stack;
  if (id === NONE) return;
  stages.interfaceAnimation?.(state.cycleTimer, id);
  // A given origin wins in either layout, even at 0, because `??` falls through only on null or
  // undefined. Without one, a resizable canvas of 1000 by 700 puts the interface at (140, 115).
  const x = centralOrigin?.x ?? (resized ? (canvasWidth >> 1) - 360 : 0);
  const y = centralOrigin?.y ?? (resized ? (canvasHeight >> 1) - 235 : 0);
  stages.drawInterface?.(id, x, y);
  // The dragged item is drawn after the bank, or the bank would hide it.
  if (id === BANK && ui.bankItemDragSprite) {
    stages.drawBankDrag?.(state.bankItemDragSpriteX, state.bankItemDragSpriteY);
  }
  if (state.hoverTooltip) stages.renderHoverTooltip?.();
  if (id === BANK) stages.drawOnBankInterface?.();
}

// ── Orbs, icons and lines of text ──

function drawSpecialOrb(state: Draw3dScreenState, stages: Draw3dScreenStages): void {
  const { layout, ui } = state;
  // The orb gives way to any open interface, and needs both a weapon with a special attack and the
  // setting.
  if (ui.stack.openInterfaceId !== NONE || !state.hasSpecWeapon || !state.specialButton) return;
  const { currentSpec, specActivated } = ui.session;
  const { spriteX, spriteY, textX, textY } = specialOrbLayout(layout);
  stages.drawMapSprite?.(specActivated ? SPECIAL_ORB_ARMED : SPECIAL_ORB, spriteX, spriteY);
  // The colour weighs what the attack needs against what is left, while the text shows only what
  // is left.
  const colour = specialOrbColour(state.specRequired, currentSpec);
  stages.drawSmallCentred?.(`${currentSpec}%`, textX, textY, colour, BLACK);
}

function drawMoneyPouch(state: Draw3dScreenState, stages: Draw3dScreenStages): void {
  const { chrome, layout, panels, phoneHud, pouchText } = state;
  if (!panels.coinToggle) return;
  const { resized } = layout;
  // A phone's own place takes precedence. If neither source gives one, the pouch is left out for
  // this frame.
  const place = phoneHud ? phoneHud.pouch : pouchPlace(layout, chrome);
  if (!place) return;
  const { x, y } = place;
  // In the fixed layout the plate's x is a constant and only y comes from `place`; the amount's
  // right end below follows the same rule.
  stages.drawMapSprite?.(POUCH_PLATE, resized ? x - 67 : 447, y + 2);
  if (resized && chrome.frameRevision !== NEWER_CHROME) stages.drawMapSprite?.(POUCH_ORB, x, y);
  // Null leaves the plate without an amount.
  if (pouchText === null) return;
  const right = resized ? x - 6 : 507;
  // `pouchText` only chooses the colour; the words drawn come from `moneyInPouch`. parseInt reads
  // just the leading digits, so "25K" would count as 25.
  const colour = amountColour(Number.parseInt(pouchText, 10));
  stages.drawRegularRight?.(stages.moneyInPouch?.() ?? "", right, y + 21, colour, BLACK);
}

function drawMultiwayIcon(state: Draw3dScreenState, stages: Draw3dScreenStages): void {
  const { layout, phoneHud, ui } = state;
  if (ui.session.drawMultiwayIcon !== 1) return;
  if (phoneHud) {
    stages.drawMapSprite?.(MULTIWAY_ICON, phoneHud.multiway.x, phoneHud.multiway.y);
  } else if (layout.resized) {
    // A canvas 580 high already has the icon at 210; one of 579 has it at 190.
    const y = layout.canvasHeight >= TALL_CANVAS ? 210 : 190;
    stages.drawMapSprite?.(MULTIWAY_ICON, layout.canvasWidth - 30, y);
  } else {
    stages.drawMapSprite?.(MULTIWAY_ICON, 472, 310);
  }
}

/** The countdown to the server's restart, or what it tells everybody. */
function drawNews(state: Draw3dScreenState, stages: Draw3dScreenStages): void {
  const { updateMinutes } = state;
  // While a countdown runs, the return below keeps any broadcast from being drawn or cleared. The
  // minutes are only read here, never lowered.
  if (updateMinutes !== 0) {
    stages.drawRegular?.(updateCountdownText(updateMinutes), 4, 329, YELLOW, NO_SHADOW);
    state.updateCounter++;
    // Starting from 0, the packet goes out on the 76th frame of the countdown, and the count
    // begins again.
    if (state.updateCounter > UPDATE_PACKET_LIMIT) {
      state.updateCounter = 0;
      stages.sendPacket?.(UPDATE_PACKET);
    }
    return;
  }
  // Clears the message in the state itself, so it stays gone even if the minutes rise again
  // without a new one. This must come before the message is read, or an expired one would show for
  // another frame.
  if (state.broadcastMinutes === 0) state.broadcastMessage = null;
  const { broadcastMessage } = state;
  if (broadcastMessage === null) return;
  const x = state.layout.resized ? 8 : 4;
  stages.drawRegular?.(broadcastMessage, x, state.layout.canvasHeight - 170, YELLOW, NO_SHADOW);
}
