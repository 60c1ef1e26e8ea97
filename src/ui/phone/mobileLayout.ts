// Where everything on a phone's screen is. Whoever draws there and whoever tests the pointer reads the same
// record, so that a tap always hits what the player sees.
import { type Point, type Rectangle, sharedArea } from "../../core/geometry";
import { CENTRAL_INTERFACE_HEIGHT, CENTRAL_INTERFACE_WIDTH } from "../drawing/scaledInterface";
import type { PhoneHudPlaces } from "../hud/hudLayout";
import { panelOriginAt } from "../minimap/minimapPanel";
import { FIXED_CANVAS_WIDTH } from "../state/frameLayout";
import { KIP } from "./generated/kipGameframe";
import { computeKipFrame, KIP_SHORT_FRAME_HEIGHT, kipRect } from "./kipFrame";
import {
  type HudControl,
  mobileCompassDial,
  mobileCompassHousing,
  mobileHudControls,
  mobileMinimapRect,
} from "./mobileMinimap";
import { computePinKeypad, type PinKeypad } from "./pinKeypad";

/** What the phone's own notch, corners and bars cover, in pixels of the canvas. */
export interface SafeArea {
  readonly left: number;
  readonly right: number;
  readonly top: number;
  readonly bottom: number;
}

export const NO_SAFE_AREA: SafeArea = { left: 0, right: 0, top: 0, bottom: 0 };

export interface MobileLayoutInput {
  readonly canvasWidth: number;
  readonly canvasHeight: number;
  readonly safeArea: SafeArea;
  /** The player has a side tab open. */
  readonly panelOpen: boolean;
  /** An interface is open that needs the side panel. */
  readonly panelRequired?: boolean;
  /** A main interface is open. */
  readonly centralOpen: boolean;
  /** It is of those that scripts lay out, which are never shown smaller. */
  readonly centralUnscaled: boolean;
  readonly chatVisible: boolean;
  /** The second column of the tabs is folded away. */
  readonly tabsCollapsed?: boolean;
  /** The server asks for an amount or a PIN. */
  readonly amountPromptOpen?: boolean;
}

export interface MobileLayout {
  readonly canvasWidth: number;
  readonly canvasHeight: number;
  readonly safeArea: SafeArea;
  readonly viewport: Rectangle;
  readonly minimap: Rectangle;
  readonly compassHousing: Rectangle;
  readonly compassDial: Point;
  /** What to add to the places of the resizable layout's minimap panel. */
  readonly minimapOrigin: Point;
  readonly minimapScale: number;
  /** Whether the minimap is shown with what stands around it. */
  readonly minimapVisible: boolean;
  readonly orbScale: number;
  readonly hudControls: readonly HudControl[];
  readonly tabBlockBounds: Rectangle;
  /** The stones of the tabs, by slot of `MOBILE_RAIL`; those of a folded column are not to be drawn. */
  readonly tabVisualRects: readonly Rectangle[];
  /** By slot as well; empty in a folded column. */
  readonly tabTouchRects: readonly Rectangle[];
  readonly tabTouchBounds: Rectangle;
  readonly expandStone: Rectangle;
  readonly tabsCollapsed: boolean;
  /** Null while the side panel is closed. */
  readonly sidePanelBounds: Rectangle | null;
  /** Where the tab's interface has its corner, or would have it while the panel is closed. */
  readonly panelDrawOrigin: Point;
  readonly largeInterfaceOpen: boolean;
  readonly sidePanelVisible: boolean;
  /** The side panel made room for the main interface. */
  readonly sidePanelCollapsed: boolean;
  /** The room for the main interface. */
  readonly availableInterfaceBounds: Rectangle;
  /** The buttons on top of the chat box. */
  readonly chatStones: Rectangle;
  readonly chatStripOrigin: Point;
  readonly chatWidth: number;
  readonly chatTextOrigin: Point;
  /** The chat box with its buttons; null while it is hidden. */
  readonly chat: Rectangle | null;
  readonly chatButton: Rectangle;
  readonly chatButtonTouch: Rectangle;
  readonly logoutButton: Rectangle;
  readonly logoutButtonTouch: Rectangle;
  readonly keyboardButton: Rectangle;
  readonly keyboardButtonTouch: Rectangle;
  readonly wifi: Rectangle;
  readonly battery: Rectangle;
  /** The main interface, as large as it is shown. */
  readonly central: Rectangle;
  readonly centralScale: number;
  readonly keypad: PinKeypad | null;
  readonly hud: PhoneHudPlaces;
  /** Where a tap doesn't reach the world. */
  readonly worldExclusions: readonly Rectangle[];
  readonly checks: LayoutChecks;
}

/** Says whether the tabs and the side panel sit in their corner; developers see it. */
interface LayoutChecks {
  readonly stripRightInset: number;
  readonly sidePanelToTabGap: number | null;
  readonly sidePanelBottomDelta: number | null;
  readonly shortFrame: boolean;
  readonly anchored: boolean;
}

/** Marks the slot that isn't a tab but folds the second column away. */
export const RAIL_EXPAND = -2;
export const RAIL_EXPAND_SLOT = 6;
/** The tab of each slot: one column of seven, then the other. */
export const MOBILE_RAIL: readonly number[] = [
  ...[0, 2, 3, 4, 5, 6, RAIL_EXPAND],
  ...[12, 1, 15, 8, 9, 7, 11],
];
const RAIL_ROWS = 7;
/** By slot, where the chrome has its stone. */
const RAIL_SLOT_STONES: readonly number[] = [
  ...[KIP.STONE21, KIP.STONE22, KIP.STONE23, KIP.STONE24, KIP.STONE25, KIP.STONE26, KIP.STONE27],
  ...[KIP.STONE14, KIP.STONE15, KIP.STONE16, KIP.STONE17, KIP.STONE18, KIP.STONE19, KIP.STONE20],
];

const CHAT_WIDTH = 519;
const CHAT_STONES_HEIGHT = 23;
const CHAT_TEXT_HEIGHT = 142;

const CHAT_BUTTON_WIDTH = 58;
const CHAT_BUTTON_HEIGHT = 40;
const CHAT_RAIL_TOP = 4;
/** The stones overlap by a pixel. */
const CHAT_RAIL_PITCH = 39;
const CHAT_RAIL_GAP = 2;
const CHAT_TOUCH_PAD = 6;
/** How much of a button may be covered beside its sign. */
const BUTTON_EDGE = 12;

const MOBILE_CENTRAL_MIN_SCALE = 0.5;
/** Between the main interface's room and the edges of the screen. */
const ROOM_MARGIN = 2;
/** Between that room and the panels. */
const ROOM_GAP = 4;

/** What the HUD keeps free of the edges. */
const HUD_MARGIN = 8;
const TIMERS_WIDTH = 72;
/** From the minimap's corner, between two of the controls under it. */
const MULTIWAY_OFFSET: Point = { x: 50, y: 154 };
/** How far the experience counter is from the right edge. */
const XP_COUNTER_INSET = 335;
/** What a dungeon's overlay leaves free above itself. */
const DUNGEON_LIFT = 22;
/** How near to the chat box it stands under it. */
const XP_COUNTER_LIFT = 10;

/** Phones with small screens make the controls no smaller. */
const HUD_SCALE = 1;

const EMPTY: Rectangle = { x: 0, y: 0, width: 0, height: 0 };

/** A main interface is shown smaller on a canvas that is narrower than the fixed layout's. */
export const centralInterfaceScale = (canvasWidth: number): number =>
  Math.min(Math.max(canvasWidth / FIXED_CANVAS_WIDTH, MOBILE_CENTRAL_MIN_SCALE), 1);

export function computeMobileLayout(input: MobileLayoutInput): MobileLayout {
  const { canvasHeight, canvasWidth, centralOpen, safeArea } = input;
  const tabsCollapsed = input.tabsCollapsed === true;
  const frame = computeKipFrame(
    canvasWidth - safeArea.left - safeArea.right,
    canvasHeight - safeArea.top - safeArea.bottom,
    tabsCollapsed,
  );
  const rectOf = (index: number): Rectangle => {
    const { height, width, x, y } = kipRect(frame, index);
    return { x: x + safeArea.left, y: y + safeArea.top, width, height };
  };

  const minimap = mobileMinimapRect(canvasWidth, rectOf(KIP.MAP_MINIMAP));
  const compassHousing = mobileCompassHousing(minimap);
  const strip = rectOf(KIP.SIDE_RIGHT_TABS);
  // On a phone with a bar at its lower edge the tabs reach up to the last orb, which has a tab as well.
  const hudControls = mobileHudControls(minimap).filter(
    ({ rect }) => sharedArea(rect, strip) === 0,
  );
  const tabVisualRects = RAIL_SLOT_STONES.map(rectOf);
  const panel = placePanel(input, rectOf(KIP.SIDE_CONTAINER), strip);
  const panelHole = rectOf(KIP.SIDE_PANELS);
  const chatBox = placeChat(rectOf(KIP.CHAT_CONTAINER), input.chatVisible);
  const { chat } = chatBox;
  const minimapVisible = !centralOpen && (!chat || chat.x + chat.width <= minimap.x);
  // Beside a panel that must stay, the main interface would lie over it on tablets.
  const roomScale = panel.availableInterfaceBounds.width / CENTRAL_INTERFACE_WIDTH;
  const centralScale = input.centralUnscaled
    ? 1
    : Math.min(centralInterfaceScale(canvasWidth), Math.max(roomScale, MOBILE_CENTRAL_MIN_SCALE));
  const central = placeCentral(
    input,
    panel.availableInterfaceBounds,
    centralScale,
    chatBox.logoutButton,
  );
  const avoid = centralOpen ? central : null;
  const keypad =
    input.amountPromptOpen === true
      ? computePinKeypad({ canvasWidth, canvasHeight, chat, avoid })
      : null;

  return {
    canvasWidth,
    canvasHeight,
    safeArea,
    viewport: { x: 0, y: 0, width: canvasWidth, height: canvasHeight },
    minimap,
    compassHousing,
    compassDial: mobileCompassDial(compassHousing),
    minimapOrigin: panelOriginAt(minimap),
    minimapScale: HUD_SCALE,
    minimapVisible,
    orbScale: HUD_SCALE,
    hudControls,
    tabBlockBounds: strip,
    tabVisualRects,
    tabTouchRects: touchRectsOf(tabVisualRects, strip, tabsCollapsed),
    tabTouchBounds: strip,
    expandStone: tabVisualRects[RAIL_EXPAND_SLOT],
    tabsCollapsed,
    panelDrawOrigin: { x: panelHole.x, y: panelHole.y },
    largeInterfaceOpen: centralOpen,
    ...panel,
    ...chatBox,
    wifi: rectOf(KIP.WIFI),
    battery: rectOf(KIP.BATTERY),
    central,
    centralScale,
    keypad,
    hud: placeHud(input, panel.sidePanelBounds ?? strip, chatBox, {
      minimap,
      minimapVisible,
      hudControls,
    }),
    worldExclusions: [
      strip,
      ...(minimapVisible
        ? [minimap, compassHousing, ...hudControls.map(({ touch }) => touch)]
        : []),
      ...(panel.sidePanelBounds ? [panel.sidePanelBounds] : []),
      ...(chat ? [chat] : []),
      chatBox.chatButtonTouch,
      chatBox.keyboardButtonTouch,
      chatBox.logoutButtonTouch,
      ...(keypad ? [keypad.bounds] : []),
    ],
    checks: checkCorner(rectOf(KIP.GAMEFRAME), strip, panel.sidePanelBounds),
  };
}

/** The touch boxes reach to their neighbours, so that no tap falls between two stones. */
function touchRectsOf(
  stones: readonly Rectangle[],
  strip: Rectangle,
  tabsCollapsed: boolean,
): Rectangle[] {
  const firstColumnRight = tabsCollapsed ? strip.x + strip.width : stones[RAIL_ROWS].x;
  return stones.map(({ height, width, x, y }, slot) => {
    const isFirstColumn = slot < RAIL_ROWS;
    if (!isFirstColumn && tabsCollapsed) return EMPTY;
    const isLastRow = slot % RAIL_ROWS === RAIL_ROWS - 1;
    return {
      x,
      y,
      width: isFirstColumn ? firstColumnRight - x : width,
      height: isLastRow ? height : stones[slot + 1].y - y,
    };
  });
}

type PanelPlace = Pick<
  MobileLayout,
  "sidePanelBounds" | "sidePanelVisible" | "sidePanelCollapsed" | "availableInterfaceBounds"
>;

/** Gives up the side panel where the main interface has no room beside it. */
function placePanel(input: MobileLayoutInput, container: Rectangle, strip: Rectangle): PanelPlace {
  const { canvasHeight, centralOpen, panelOpen, safeArea } = input;
  const panelRequired = input.panelRequired === true;
  const roomUpTo = (end: number): Rectangle => {
    const x = safeArea.left + ROOM_MARGIN;
    return {
      x,
      y: safeArea.top + ROOM_MARGIN,
      width: end - ROOM_GAP - x,
      height: canvasHeight - safeArea.top - safeArea.bottom - 2 * ROOM_MARGIN,
    };
  };
  const isWanted = panelOpen || panelRequired;
  const sidePanelCollapsed =
    centralOpen &&
    isWanted &&
    !panelRequired &&
    roomUpTo(container.x).width < CENTRAL_INTERFACE_WIDTH;
  const sidePanelVisible = isWanted && !sidePanelCollapsed;
  return {
    sidePanelBounds: sidePanelVisible ? container : null,
    sidePanelVisible,
    sidePanelCollapsed,
    availableInterfaceBounds: roomUpTo(sidePanelVisible ? container.x : strip.x),
  };
}

type ChatPlace = Pick<
  MobileLayout,
  | "chatStones"
  | "chatStripOrigin"
  | "chatWidth"
  | "chatTextOrigin"
  | "chat"
  | "chatButton"
  | "chatButtonTouch"
  | "keyboardButton"
  | "keyboardButtonTouch"
  | "logoutButton"
  | "logoutButtonTouch"
>;

/** The chat box, with three buttons to its left. */
function placeChat(container: Rectangle, chatVisible: boolean): ChatPlace {
  const buttonAt = (row: number): Rectangle => ({
    x: container.x,
    y: container.y + CHAT_RAIL_TOP + row * CHAT_RAIL_PITCH,
    width: CHAT_BUTTON_WIDTH,
    height: CHAT_BUTTON_HEIGHT,
  });
  const touchOf = (button: Rectangle): Rectangle => ({
    ...button,
    x: Math.max(0, button.x - CHAT_TOUCH_PAD),
    width: button.width + 2 * CHAT_TOUCH_PAD,
  });
  const [chatButton, keyboardButton, logoutButton] = [0, 1, 2].map(buttonAt);
  const x = container.x + CHAT_BUTTON_WIDTH + CHAT_RAIL_GAP;
  const { y } = container;
  const height = CHAT_STONES_HEIGHT + CHAT_TEXT_HEIGHT;
  return {
    chatStones: { x, y, width: CHAT_WIDTH, height: CHAT_STONES_HEIGHT },
    chatStripOrigin: { x, y },
    chatWidth: CHAT_WIDTH,
    chatTextOrigin: { x, y: y + CHAT_STONES_HEIGHT },
    chat: chatVisible ? { x, y, width: CHAT_WIDTH, height } : null,
    chatButton,
    chatButtonTouch: touchOf(chatButton),
    keyboardButton,
    keyboardButtonTouch: touchOf(keyboardButton),
    logoutButton,
    logoutButtonTouch: touchOf(logoutButton),
  };
}

/**
 * In the middle of its room across, and of the whole canvas down, unless it would hide the buttons beside
 * the chat box, of which `button` is the lowest.
 */
function placeCentral(
  { canvasHeight, safeArea }: MobileLayoutInput,
  room: Rectangle,
  scale: number,
  button: Rectangle,
): Rectangle {
  const width = Math.round(CENTRAL_INTERFACE_WIDTH * scale);
  const height = Math.round(CENTRAL_INTERFACE_HEIGHT * scale);
  const x = room.x + Math.max(0, Math.trunc((room.width - width) / 2));
  const middle = Math.max(safeArea.top, Math.trunc((canvasHeight - height) / 2));
  const lowest = room.y + room.height - height;
  const hidesButtons = x < button.x + button.width - BUTTON_EDGE;
  const y = hidesButtons ? Math.max(middle, Math.min(button.y + button.height, lowest)) : middle;
  return { x, y, width, height };
}

/** Finds room between the panels for what the HUD shows. */
function placeHud(
  { canvasHeight, canvasWidth, safeArea }: MobileLayoutInput,
  rightPanel: Rectangle,
  { chat, logoutButton }: ChatPlace,
  {
    hudControls,
    minimap,
    minimapVisible,
  }: Pick<MobileLayout, "hudControls" | "minimap" | "minimapVisible">,
): PhoneHudPlaces {
  const bottom = canvasHeight - safeArea.bottom - HUD_MARGIN;
  const coin = hudControls.find(({ id }) => id === "coin");
  const isCounterOverChat = chat !== null && canvasWidth - XP_COUNTER_INSET < chat.x + chat.width;
  const { height, x, y } = chat ?? logoutButton;
  return {
    dungeon: { x, y: y + height - DUNGEON_LIFT },
    timers: { x: rightPanel.x - TIMERS_WIDTH, y: bottom - HUD_MARGIN },
    pouch: minimapVisible && coin ? coin.rect : null,
    multiway: { x: minimap.x + MULTIWAY_OFFSET.x, y: minimap.y + MULTIWAY_OFFSET.y },
    xpCounterDrop: isCounterOverChat ? chat.y + chat.height - XP_COUNTER_LIFT : 0,
  };
}

function checkCorner(
  gameframe: Rectangle,
  strip: Rectangle,
  panel: Rectangle | null,
): LayoutChecks {
  const shortFrame = gameframe.height < KIP_SHORT_FRAME_HEIGHT;
  const stripRightInset = gameframe.x + gameframe.width - strip.x - strip.width;
  const sidePanelToTabGap = panel && strip.x - panel.x - panel.width;
  const sidePanelBottomDelta =
    panel && shortFrame ? strip.y + strip.height - panel.y - panel.height : null;
  const anchored = !stripRightInset && !sidePanelToTabGap && !sidePanelBottomDelta;
  return { stripRightInset, sidePanelToTabGap, sidePanelBottomDelta, shortFrame, anchored };
}
