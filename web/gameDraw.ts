// The game's screen: the world or a fullscreen interface, or a line that says why there is neither.
import type { Rectangle } from "../src/core/geometry";
import type { Raster2D } from "../src/rendering/pixels/Raster2D";
import type { Font } from "../src/rendering/text/font";
import {
  drawGameScreen,
  type GameScreenInput,
  type GameScreenStages,
  type GameScreenState,
} from "../src/ui/hud/gameScreen";
import type { FrameLayout } from "../src/ui/state/frameLayout";
import { timePass } from "./frameTiming";
import type { Host } from "./host";
import { phoneChat } from "./phone/chatPlace";
import { menuDraw, tooltipDraw } from "./wiring/hud";
import { widgetLookup } from "./wiring/widgetLookup";
import { worldDrawer } from "./wiring/worldDraw";

const LOADING_MAP = "Loading the map...";
const CONNECTION_LOST = "Connection lost. Please wait while we try to get you back...";
const NOTICE_COLOUR = 0xffffff;
const NOTICE_PADDING = 10;

/** From the middle of the canvas to the corner of a fullscreen interface, which is as large as the fixed layout. */
const FULLSCREEN_LEFT = 382;
const FULLSCREEN_UP = 251;

/** Draws a frame of the game; made once. */
export function gameScreen(host: Host): () => void {
  const { maps, screen } = host;
  const state = gameScreenState(host);
  const stages = gameScreenStages(host);
  const input = gameScreenInput(host);
  return () => {
    state.nextFrame();
    drawGameScreen(state, stages, input);
    const notice = noticeOf(host);
    if (notice) {
      const font = host.fonts.bold;
      // Before the first scene the login screen is still there, which takes the whole canvas.
      const view = maps.sceneGeneration === 0 ? wholeOf(screen.layout) : screen.layout.viewport;
      drawNotice(screen.raster, view, font, notice);
    }
  };
}

function gameScreenState({
  chatPane,
  game,
  maps,
  menu,
  ui,
}: Host): GameScreenState & { nextFrame(): void } {
  let drawnCycle = 0;
  let cycleTimer = 0;
  return {
    nextFrame() {
      const cycle = game.client?.timers.cycleTimer ?? 0;
      cycleTimer = cycle - drawnCycle;
      drawnCycle = cycle;
    },
    menu,
    stack: ui.stack,
    scroll: chatPane,
    get mapsReady() {
      return maps.ready;
    },
    get cycleTimer() {
      return cycleTimer;
    },
  };
}

function gameScreenStages(host: Host): GameScreenStages {
  const { running, widgets } = host;
  const { raster } = host.screen;
  const drawWorld = worldDrawer(host);
  return {
    interfaceAnimation: widgets.advanceAnimation,
    drawFullscreenInterface(widget) {
      running.fullscreenDraws++;
      raster.resetClip();
      // Translucent parts would grow darker in every frame over what was there before.
      raster.clear();
      const x = (raster.width >> 1) - FULLSCREEN_LEFT;
      const y = (raster.height >> 1) - FULLSCREEN_UP;
      widgets.drawWidgets(widget, x, y);
    },
    drawTooltip: tooltipDraw(host),
    drawMenu: menuDraw(host),
    renderWorld: () => timePass("world", drawWorld),
  };
}

function gameScreenInput(host: Host): GameScreenInput {
  const { input, phone, screen } = host;
  const chat = phone && phoneChat(phone);
  return {
    mouse: input.mouse.sampled,
    canvasHeight: screen.layout.canvasHeight,
    get chatOrigin() {
      return chat?.origin ?? null;
    },
    drag: input.scrollDrag,
    widget: widgetLookup(host),
  };
}

function noticeOf({ game, maps }: Host): string | null {
  if (game.client && !game.client.state.loggedIn) return CONNECTION_LOST;
  return maps.ready ? null : LOADING_MAP;
}

const wholeOf = ({ canvasWidth, canvasHeight }: FrameLayout): Rectangle => ({
  x: 0,
  y: 0,
  width: canvasWidth,
  height: canvasHeight,
});

/** A line in a box, over the middle of the view. */
function drawNotice(raster: Raster2D, view: Rectangle, font: Font, text: string): void {
  const width = font.measure(text) + 2 * NOTICE_PADDING;
  const height = font.ascent + 2 * NOTICE_PADDING;
  const x = view.x + ((view.width - width) >> 1);
  const y = view.y + ((view.height - height) >> 1);
  raster.resetClip();
  raster.fillRect(x, y, width, height, 0);
  font.draw(raster, text, x + NOTICE_PADDING, y + height - NOTICE_PADDING, NOTICE_COLOUR);
}
