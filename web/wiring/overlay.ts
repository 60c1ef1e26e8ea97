// What the page draws over the 3D view, and what decides about it.
import type { WorldOverlayStages, WorldOverlayState } from "../../src/scene/worldOverlay";
import type { Host } from "../host";
import { stageGuard } from "../stageGuard";
import { frameAreasDraw, screenFrameDraw } from "./frame";
import { hudDraw, menuDraw } from "./hud";

/** The stages of `drawWorldOverlay` that the page has. One that fails leaves the others their pictures. */
export function overlayStages(host: Host): WorldOverlayStages {
  const { boot, reportFrameError, screen } = host;
  const guard = stageGuard({ raster: screen.raster, reportFrameError });
  return {
    animateTextures: guard("what moves in textures", (cycles: number) =>
      boot.assets.textures?.animate(cycles),
    ),
    drawScreenFrame: guard("the view's frame", screenFrameDraw(host)),
    drawUnfixedGame: frameAreasDraw(host, guard),
    draw3dScreen: guard("the HUD", hudDraw(host)),
    drawMenu: guard("the menu", menuDraw(host)),
  };
}

export const overlayState = (
  { login, menu, screen, ui }: Host,
  cyclesSinceDraw: number,
): WorldOverlayState => ({
  loggedIn: login?.loggedIn ?? false,
  resized: screen.layout.resized,
  viewportWidth: screen.layout.viewport.width,
  namesAboveItems: true,
  drawPane: false,
  mediaMode: false,
  type2: -1,
  title: "",
  information: "",
  drawX: 0,
  drawY: 0,
  speed: 0,
  pause: 0,
  openInterfaceID: ui.stack.openInterfaceId,
  consoleOpen: false,
  displaySkillOrbs: true,
  showXP: false,
  menuOpen: menu.open,
  cycleTimer: cyclesSinceDraw,
});
