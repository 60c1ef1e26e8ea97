// What the page draws over the 3D view, and what decides about it.
import type { Rectangle } from "../../src/core/geometry";
import type { Raster2D } from "../../src/rendering/pixels/Raster2D";
import { drawHpBar, raidShieldBar } from "../../src/ui/hud/bossBars";
import { drawArrow, newArrowAnimation } from "../../src/ui/hud/hintArrow";
import { itemOverlay } from "../../src/ui/hud/itemOverlay";
import { drawBlackPane, drawFadeTransition, newBlackPane } from "../../src/ui/hud/screenFades";
import { drawHeadIcon } from "../../src/ui/hud/tileArrow";
import {
  drawWorldOverlay,
  type WorldOverlayStages,
  type WorldOverlayState,
} from "../../src/ui/hud/worldOverlay";
import { displayXpCounter, type XpCounterState } from "../../src/ui/hud/xpCounter";
import { overheadWalk } from "../../src/ui/overheads/overheadWalk";
import { newConsoleState } from "../../src/ui/typing/console";
import { drawConsole, drawConsoleArea } from "../../src/ui/typing/consoleOverlay";
import type { Complete } from "../complete";
import type { Host } from "../host";
import { topChromeDraw } from "../phone/chrome";
import { type StageGuard, stageGuard } from "../stageGuard";
import { chromeAreasDraw, chromePieceDraw } from "./chromeDraw";
import { hudDraw, menuDraw } from "./hud";
import { NO_BOSS, NO_FADE, OVERLAY, XP_COUNTER } from "./neverChanges";
import { type OverlayContext, overlayContext } from "./overlayContext";

/**
 * A function rather than a constant, so that two hosts never share a pane or a console.
 */
const newOverlayFields = () => ({
  pane: newBlackPane(),
  console: newConsoleState(),
  consolePane: { consoleAlpha: 0 },
});
/**
 * Derived from the factory, so a field added there is known here without a second declaration.
 */
type OverlayFields = ReturnType<typeof newOverlayFields>;

/** Draws all overlays of a frame, given how many ticks have passed since the last one. */
export function overlaysDraw(host: Host): (cyclesSinceDraw: number) => void {
  // One set of fields goes both to the stages, which draw from it, and to overlayState, which
  // reads drawPane and consoleOpen from it. With two sets, the flags that decide about the console
  // would belong to another console than the one drawn.
  const fields = newOverlayFields();
  const stages = overlayStages(host, fields);
  // The host gets the very stages used below. Calling overlayStages again without fields would
  // instead make a second pane and console, unconnected to these.
  host.worldDraw.overlays = stages;
  // The stages stay the same from frame to frame, while the state is built anew for each, so that
  // login, menu and open interface are those of the moment.
  return (cyclesSinceDraw) => drawWorldOverlay(overlayState(host, fields, cyclesSinceDraw), stages);
}

/** Only a phone has the chrome on top, and only another host the rest. */
type NotHere =
  | "drawMobileTopChrome"
  | "viewportInterface"
  | "measureBoldText"
  | "drawMediaBanner"
  | "skillOrbs"
  | "beforeMenuRender"
  | "drawAboveOverheads";

/** What the page has of the overlays. One that fails leaves the others their pictures. */
function overlayStages(host: Host, fields = newOverlayFields()): WorldOverlayStages {
  // Read once: whether there is a phone settles here if drawMobileTopChrome is among the stages at
  // all.
  const { phone } = host;
  const { raster } = host.screen;
  const guard = stageGuard({ raster, reportFrameError: host.reportFrameError });
  const context = overlayContext(host);
  return {
    ...sceneStages(context, guard),
    // The viewport is looked up at each call, while the raster is the one taken above.
    clearAroundView: () => clearAround(raster, host.screen.layout.viewport),
    ...screenStages(host, fields, context, guard),
    animateTextures: guard("what moves in textures", (cycles: number) => {
      // The flag is tested at each call, so switching it takes effect with the next frame. Without
      // loaded textures nothing is animated.
      if (host.settings.flags.ANIMATE_TEXTURES) host.boot.assets.textures?.animate(cycles);
    }),
    drawScreenFrame: guard("the view's border", chromePieceDraw(host)),
    drawUnfixedGame: chromeAreasDraw(host, guard),
    draw3dScreen: guard("the HUD", hudDraw(host, guard)),
    ...(phone && { drawMobileTopChrome: topChromeDraw(host, phone, guard) }),
    drawMenu: guard("the menu", menuDraw(host)),
  } satisfies Complete<WorldOverlayStages, NotHere>;
}

/** What lies at places of the scene. */
const sceneStages = (context: OverlayContext, guard: StageGuard) =>
  ({
    itemOverlay: guard("the items' labels", () => itemOverlay(context)),
    entityOverlays: guard("what is above heads", () => overheadWalk(context)),
    drawHeadIcon: guard("the arrow above a tile", () => drawHeadIcon(context)),
  }) satisfies WorldOverlayStages;

/** After the scene, whose triangles and labels reach past the view's edges. */
function clearAround(raster: Raster2D, { x, y, width, height }: Rectangle): void {
  // Four strips that leave the view itself untouched and do not overlap. With a raster of 800 by
  // 600 and a view of 500 by 300 at (10, 20), this one is the full width and 20 high.
  raster.fillRect(0, 0, raster.width, y, 0);
  // The side strips are only as high as the view; here 10 wide and 300 high, from y 20.
  raster.fillRect(0, y, x, height, 0);
  // Starts at 10 + 500 = 510 and is 800 - 10 - 500 = 290 wide, which ends at the raster's edge.
  raster.fillRect(x + width, y, raster.width - x - width, height, 0);
  // Full width again, from y 320, and 600 - 20 - 300 = 280 high.
  raster.fillRect(0, y + height, raster.width, raster.height - y - height, 0);
}

/** What has its place on the screen. */
function screenStages(
  host: Host,
  { pane, console, consolePane }: OverlayFields,
  context: OverlayContext,
  guard: StageGuard,
) {
  // The shield bar's stage reads layout.resized from this object when it draws, not now.
  const { raster, layout } = host.screen;
  // Made outside the callback so that the same animation object is handed over at each draw;
  // inside, the arrow would start afresh every time.
  const arrow = newArrowAnimation();
  const counter = xpCounterState(host);
  return {
    drawFadeTransition: guard("the fade", () =>
      drawFadeTransition(NO_FADE, context.world.tick, raster),
    ),
    drawBlackPane: guard("the black pane", () => drawBlackPane(pane, raster)),
    drawArrow: guard("the hint", (hint) => drawArrow(hint, arrow, context)),
    displayXpCounter: guard("the experience", () => displayXpCounter(counter, context)),
    drawConsole: guard("the console", () => drawConsole(console, consolePane, context)),
    drawConsoleArea: guard("the console's lines", () => drawConsoleArea(console, context)),
    drawHpBar: guard("the health bar", () => drawHpBar(NO_BOSS, raster, context.fonts.small)),
    raidShieldBar: guard("the shield bar", () =>
      raidShieldBar(NO_BOSS, layout.resized, raster, context.fonts.small),
    ),
  } satisfies WorldOverlayStages;
}

/**
 * Mixes values copied at this call with getters that are read at each draw. Spreading the result
 * into another object would turn the getters into fixed values.
 */
function xpCounterState({ actions, phone, screen, ui }: Host): XpCounterState {
  const { resized, canvasWidth } = screen.layout;
  const { varnGains, legacyGains } = actions.xp;
  return {
    resized,
    canvasWidth,
    // A phone has buttons in its place.
    xShift: phone ? -25 : 0,
    // Asks the phone's layout at each read, so a moved counter is followed; without a phone the
    // whole chain gives 0.
    get yShift() {
      return phone?.mobileUiLayout().hud.xpCounterDrop ?? 0;
    },
    ...XP_COUNTER,
    varnGains,
    legacyGains,
    // A getter because the total grows during the session, while this object is made once.
    get totalXP() {
      return ui.session.totalXp;
    },
  };
}

/**
 * A snapshot for one frame, to be built again rather than kept. A host without a login counts as
 * logged out, and pane and console must come from the same fields as the stages.
 */
const overlayState = (
  { actions, login, menu, screen, ui }: Host,
  { pane, console }: OverlayFields,
  cyclesSinceDraw: number,
): WorldOverlayState => ({
  loggedIn: login?.loggedIn ?? false,
  resized: screen.layout.resized,
  viewportWidth: screen.layout.viewport.width,
  namesAboveItems: OVERLAY.namesAboveItems,
  drawPane: pane.drawPane,
  mediaMode: OVERLAY.mediaMode,
  screenHint: ui.screenHint,
  openInterfaceID: ui.stack.openInterfaceId,
  consoleOpen: console.consoleOpen,
  displaySkillOrbs: OVERLAY.displaySkillOrbs,
  showXP: actions.xp.showXp,
  menuOpen: menu.open,
  cycleTimer: cyclesSinceDraw,
});
