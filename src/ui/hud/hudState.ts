// What the HUD pass reads, and what it draws and sends through.
import type { Point } from "../../core/geometry";
import type { MouseSample } from "../../input/MouseState";
import type { World } from "../../world/World";
import type { ClickCross } from "../state/clickCross";
import type { FrameLayout } from "../state/frameLayout";
import type { PanelState } from "../state/panels";
import type { ScreenShadow } from "../state/screenShadow";
import type { UiState } from "../state/uiState";
import type { PhoneHudPlaces } from "./hudLayout";

/** Live: made once, it serves every frame. */
export interface Draw3dScreenState {
  readonly layout: FrameLayout;
  /** The look of what surrounds the minimap. */
  readonly chrome: { readonly frameRevision: number };
  /** Null in the other layouts. */
  readonly phoneHud: PhoneHudPlaces | null;
  /** Where the open interface stands, when the layout says so. */
  readonly centralOrigin: Point | null;
  readonly mouse: Pick<MouseSample, "x" | "y">;
  readonly menu: { readonly open: boolean };
  readonly panels: PanelState;
  readonly ui: UiState & {
    /** The curtain over the screen. */
    readonly shadow: Readonly<Pick<ScreenShadow, "opacity" | "visible">>;
  };
  readonly world: Pick<World, "baseX" | "baseY" | "localPlayer">;
  /** At the last click. */
  readonly cross: Readonly<ClickCross>;
  /** How many ticks the animations of interfaces move on in one pass. */
  readonly cycleTimer: number;
  readonly bankItemDragSpriteX: number;
  readonly bankItemDragSpriteY: number;
  readonly hoverTooltip: boolean;

  readonly drawToolbelt: boolean;
  readonly slayerOverlay: boolean;
  /** Both times are in milliseconds. */
  readonly slayerTaskUpdateTime: number;
  readonly now: number;
  /** Something stands above the slayer overlay. */
  readonly slayerPusherShown: boolean;

  /** Passes with a walk's cross since the server was last told. */
  crossCounter: number;

  readonly hasSpecWeapon: boolean;
  readonly specialButton: boolean;
  /** In percent. */
  readonly specRequired: number;
  /** What the money pouch holds, in digits. */
  readonly pouchText: string | null;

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
