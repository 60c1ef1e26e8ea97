// What the page draws over the 3D view, and what decides about it.
import type { WorldOverlayStages, WorldOverlayState } from "../../src/scene/worldOverlay";
import type { Host } from "../host";

/** The stages of `drawWorldOverlay` that the page has. */
export const overlayStages = ({ boot }: Host): WorldOverlayStages => ({
  animateTextures: (cycles) => boot.assets.textures?.animate(cycles),
});

export const overlayState = (
  { login, screen, ui }: Host,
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
  menuOpen: false,
  cycleTimer: cyclesSinceDraw,
});
