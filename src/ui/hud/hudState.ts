// What the HUD pass reads, and what it draws and sends through.
import type { ScreenShadow } from "../state/screenShadow";

/** Live: the page answers each field when the pass asks for it. */
export interface Draw3dScreenState {
  readonly canvasWidth: number;
  readonly canvasHeight: number;
  /** The resizable layout, or a phone's. */
  readonly resized: boolean;
  /** Where the open interface stands, when the layout says so. */
  readonly centralOrigin?: { readonly x: number; readonly y: number };
  readonly mouseX: number;
  readonly mouseY: number;
  readonly showChat: boolean;
  readonly menuOpen: boolean;
  readonly gameFrameRevision: number;

  /** -1 for none. */
  readonly openInterfaceID: number;
  /** -1 for none. */
  readonly walkableInterfaceId: number;
  /** The chat line takes no typing. */
  disableChatting: boolean;
  /** How many ticks the animations of interfaces move on in one pass. */
  readonly cycleTimer: number;
  readonly bankItemDragSprite: boolean;
  readonly bankItemDragSpriteX: number;
  readonly bankItemDragSpriteY: number;
  readonly hoverTooltip: boolean;

  /** The curtain over the screen. */
  readonly shadow: Readonly<Pick<ScreenShadow, "opacity" | "visible">>;
  readonly drawToolbelt: boolean;
  readonly slayerOverlay: boolean;
  /** Both times are in milliseconds. */
  readonly slayerTaskUpdateTime: number;
  readonly now: number;
  /** Something stands above the slayer overlay. */
  readonly slayerPusherShown: boolean;

  /** The cross at the last click: 1 for a walk, 2 for a deed, 0 for none. */
  readonly crossType: number;
  readonly crossIndex: number;
  readonly crossX: number;
  readonly crossY: number;
  /** Passes with a walk's cross since the server was last told. */
  crossCounter: number;

  readonly hasSpecWeapon: boolean;
  readonly specialButton: boolean;
  readonly specActivated: boolean;
  /** In percent. */
  readonly specRequired: number;
  readonly currentSpec: number;
  readonly coinToggle: boolean;
  /** What the money pouch holds, in digits. */
  readonly pouchText: string | null;
  /** 1 where many may fight one. */
  readonly drawMultiwayIcon: number;

  /** Ticks until the server restarts, 0 when it doesn't. */
  readonly updateMinutes: number;
  /** Passes with that countdown since the server was last told. */
  updateCounter: number;
  readonly broadcastMinutes: number;
  broadcastMessage: string | null;

  // For developers.
  readonly fpsOn: boolean;
  readonly clientData: boolean;
  readonly fps: number;
  readonly baseX: number;
  readonly baseY: number;
  readonly localX: number;
  readonly localY: number;
}

/** `shadow` is a colour, or -1 for none. */
export type HudText = (text: string, x: number, y: number, colour: number, shadow: number) => void;

/** In bytes. */
export interface MemoryReading {
  readonly total: number;
  readonly free: number;
}

/** Each stage is optional; one that is missing draws nothing. */
export interface Draw3dScreenStages {
  /** Makes an interface as clear as that: from 0 for solid to 255. */
  fadeInterface?(id: number, opacity: number): void;
  drawInterface?(id: number, x: number, y: number): void;
  interfaceAnimation?(elapsed: number, id: number): void;
  effectTimers?(): void;
  drawParallelWidgets?(): void;
  processAnAnim?(): void;
  drawSplitPrivateChat?(): void;
  drawCross?(frame: number, x: number, y: number): void;
  sendPacket?(opcode: number): void;
  dungeonOverlay?(): void;
  drawBankDrag?(x: number, y: number): void;
  renderHoverTooltip?(): void;
  drawOnBankInterface?(): void;
  /** From the first sprite store. */
  drawMapSprite?(id: number, x: number, y: number): void;
  readonly drawSmall?: HudText;
  readonly drawSmallCentred?: HudText;
  readonly drawSmallRight?: HudText;
  readonly drawRegular?: HudText;
  readonly drawRegularRight?: HudText;
  processAlerts?(): void;
  drawCollectionLogNotification?(): void;
  moneyInPouch?(): string;
  drawCindermart?(): void;
  drawTooltip?(): void;
  memory?(): MemoryReading;
  regionId?(): number;
}
