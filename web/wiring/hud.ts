// What lies over the 3D view of this page: the HUD, and over all the open menu.
import { spriteKey } from "../../src/app/clientLoadStages";
import { drawSprite, type Sprite } from "../../src/rendering/sprites/sprite";
import type { Font } from "../../src/rendering/text/font";
import { hasAspect } from "../../src/ui/components/aspectLayout";
import { abbreviateAmount } from "../../src/ui/components/numberFormat";
import type { Widget } from "../../src/ui/components/widget";
import { draw3dScreen } from "../../src/ui/hud/draw3dScreen";
import { drawEffectTimers, type EffectTimerContext } from "../../src/ui/hud/effectTimerStrip";
import { newMemoryHighWater } from "../../src/ui/hud/hudDebug";
import type { Draw3dScreenStages, Draw3dScreenState, HudText } from "../../src/ui/hud/hudState";
import { drawMenu } from "../../src/ui/menu/menuBox";
import { drawTooltip, type TooltipStages } from "../../src/ui/menu/tooltip";
import type { Complete } from "../complete";
import type { Host } from "../host";
import type { StageGuard } from "../stageGuard";
import { MAIN_STORE } from "../storeSprites";
import { alertDraw } from "./alerts";
import { splitChatDraw } from "./chatBox";
import { dungeonOverlay } from "./dungeonDraw";
import { type HudHost, hudState, tooltipState } from "./hudInputs";
import { EFFECT_TIMERS } from "./neverChanges";
import { collectionLogDraw } from "./prizes";
import { widgetLookup } from "./widgetLookup";

/** Draws the open menu. */
export function menuDraw(
  host: Pick<Host, "fonts" | "input" | "menu" | "running" | "screen">,
): () => void {
  // The raster and the bold font are read from their owners at each draw, so one that is replaced
  // between two frames is picked up.
  const { input, menu, running, screen } = host;
  return () => {
    running.menuDraws++;
    const { x, y } = input.mouse.sampled;
    drawMenu(screen.raster, host.fonts.bold, menu, x, y);
  };
}

/** Draws the HUD, whose parts don't take each other's pictures. */
export function hudDraw(host: HudHost, guard: StageGuard): () => void {
  // State, stages and memory are made once and serve each pass, so what the memory holds carries
  // over from frame to frame. The stages get the same state object as the pass, so both read the
  // same live values.
  const state = hudState(host);
  const stages = hudStages(host, state, guard);
  const memory = newMemoryHighWater();
  const { animation } = host.widgets;
  const { stack } = host.ui;
  return () => {
    // Noted before anything is drawn, so these values are up to date even when draw3dScreen
    // throws.
    animation.passes++;
    animation.lastOpenInterface = stack.openInterfaceId;
    animation.lastWalkable = stack.walkableInterfaceId;
    draw3dScreen(state, stages, memory);
  };
}

/** Only another host draws these, or shows them to its developers. */
type NotHere =
  | "drawBankDrag"
  | "drawCindermart"
  | "drawOnBankInterface"
  | "drawParallelWidgets"
  | "memory"
  | "processAnAnim"
  | "regionId"
  | "renderHoverTooltip";

/**
 * Binds the steps of the pass to this host. Steps wrapped in the guard fail on their own; the bare
 * ones, such as the cross or the amount in the pouch, let an error out to draw3dScreen.
 */
function hudStages(host: HudHost, state: Draw3dScreenState, guard: StageGuard): Draw3dScreenStages {
  const { boot, game, phone, screen, storeSprite, ui, widgets } = host;
  const { raster, layout } = screen;
  const widget = widgetLookup(host);
  const drawAt = (sprite: Sprite | null | undefined, x: number, y: number) => {
    if (sprite) drawSprite(raster, sprite, x, y);
  };
  // Chosen once, when the stages are made. In a fixed frame the cross counts from the corner of
  // the 3D view: with that corner at 4, 4, a cross at 100, 50 is drawn at 104, 54. In a resized
  // frame it stays at 100, 50.
  const crossCorner = layout.resized ? { x: 0, y: 0 } : layout.viewport;
  const timers = timerContext(host, state);
  return {
    ...textStages(host),
    fadeInterface: (id, opacity) => fadeInterface(widget, id, opacity),
    drawInterface: guard("an interface", (id: number, x: number, y: number) => {
      const root = widget(id);
      // An id without a component draws nothing and is no error.
      if (!root) return;
      const isOpen = id === ui.stack.openInterfaceId;
      // Only a phone shrinks, and there only the open interface, if its root has no aspect.
      // Whatever else is drawn gets 1.
      const scale = phone && isOpen && !hasAspect(root) ? phone.mobileUiLayout().centralScale : 1;
      // Interfaces are never enlarged here: 0.8 takes the scaled path, while 1 or 1.25 draws at
      // the interface's own size.
      if (scale < 1) widgets.drawScaledCentralInterface(root, x, y, scale);
      else widgets.drawWidgets(root, x, y);
    }),
    interfaceAnimation: widgets.advanceAnimation,
    drawSplitPrivateChat: guard("the private messages", splitChatDraw(host)),
    dungeonOverlay: guard("the dungeon's overlay", dungeonOverlay(host)),
    effectTimers: guard("the timers", () => drawEffectTimers(ui.effectTimers, timers)),
    drawCross: (frame, x, y) => {
      // Looked up by frame at each draw. A sprite that isn't there leaves the cross out, because
      // drawAt skips null and undefined.
      const sprite = boot.assets.sprites.get(spriteKey("cross", frame));
      drawAt(sprite, x + crossCorner.x, y + crossCorner.y);
    },
    drawMapSprite: (id, x, y) => drawAt(storeSprite(MAIN_STORE, id), x, y),
    moneyInPouch: () => abbreviateAmount(BigInt(state.pouchText ?? 0)),
    processAlerts: guard("the alert", alertDraw(host)),
    drawCollectionLogNotification: guard("the news of the collection log", collectionLogDraw(host)),
    drawTooltip: guard("the tooltip", tooltipDraw(host)),
    sendPacket(opcode) {
      // Without a connected client the packet is dropped, not kept for later. The empty writer
      // adds no content to it.
      if (game.client?.connected) game.client.out.sendFixed(opcode, () => {});
    },
  } satisfies Complete<Draw3dScreenStages, NotHere>;
}

/** Only rectangles can be seen through. */
function fadeInterface(widget: (id: number) => Widget | null, id: number, opacity: number): void {
  // Reaches direct children only. An unknown interface gives an empty list, and a child without a
  // component is skipped. The opacity replaces the old value, so fading to 100 twice still gives
  // 100.
  for (const part of widget(id)?.children ?? []) {
    const rectangle = widget(part);
    if (rectangle) rectangle.trans = opacity;
  }
}

/** The texts of the pass, whose fonts come with the client's load. */
function textStages(host: HudHost) {
  const { raster } = host.screen;
  // Functions rather than fonts, so that each line of text asks the host again. A font read here
  // would stay whatever it was when the stages were made.
  const small = () => host.fonts.small;
  const regular = () => host.fonts.regular;
  // Takes the name of the font's method, not the method itself, so that the call is made on the
  // font and keeps its this.
  const text =
    (font: () => Font, align: "drawEffect" | "drawEffectCentered" | "drawEffectRight"): HudText =>
    (line, x, y, colour, shadow) =>
      font()[align](raster, line, x, y, colour, shadow);
  return {
    drawSmall: text(small, "drawEffect"),
    drawSmallCentred: text(small, "drawEffectCentered"),
    drawSmallRight: text(small, "drawEffectRight"),
    drawRegular: text(regular, "drawEffect"),
    drawRegularRight: text(regular, "drawEffectRight"),
  } satisfies Draw3dScreenStages;
}

/** Draws what a click would do. */
export function tooltipDraw(host: HudHost): () => void {
  const state = tooltipState(host);
  // The drawing function is passed on without its owner, so it must not depend on being called as
  // a method of host.widgets.
  const stages: TooltipStages = {
    fonts: host.fonts,
    widget: widgetLookup(host),
    drawWidgets: host.widgets.drawWidgets,
  };
  return () => drawTooltip(host.screen.raster, stages, state);
}

/**
 * Shares the HUD's state, so the timers go by the same clock and phone layout as the rest of the
 * pass.
 */
function timerContext(host: HudHost, state: Draw3dScreenState): EffectTimerContext {
  const { icons, screen, storeSprite, ui } = host;
  return {
    raster: screen.raster,
    fonts: host.fonts,
    layout: screen.layout,
    ui,
    ...EFFECT_TIMERS,
    // A getter, because a plain field would freeze the value that the state had when this context
    // was made.
    get phoneHud() {
      return state.phoneHud;
    },
    get now() {
      return state.now;
    },
    lookupSprite: (id) => storeSprite(MAIN_STORE, id),
    timerIcon: icons.timerIcon,
  };
}
