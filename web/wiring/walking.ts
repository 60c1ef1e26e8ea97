// How the player of this page moves: the stages of the input pass that ask the server for a tile.
import { MouseButton } from "../../src/input/MouseState";
import {
  processClickedTile,
  processMinimapClick,
  processWheelTeleport,
  type WalkContext,
} from "../../src/ui/pointer/walkClick";
import { type Host, requireClient } from "../host";
import { clusterRevision } from "./clusterRevision";

/** The place of the control key among the held characters. */
const CONTROL = 5;

const walkContext = (host: Host): WalkContext => ({
  out: requireClient(host).out,
  world: host.world,
  rights: host.ui.session.rights,
  controlShiftTeleporting: false,
  running: host.input.keys.keyArray[CONTROL] === 1,
});

/** Walks to the tile that the last frame has found under a click. */
export function walkToClickedTile(host: Host): void {
  const { clickX, clickY } = host.input.mouse.sampled;
  processClickedTile(walkContext(host), host.worldDraw.picking, host.clickCross, clickX, clickY);
}

export function walkOnMinimap(host: Host): void {
  const { camera, input, menu, minimap, screen, ui, world } = host;
  // Some of the buttons around the map lie over its edge: the click is theirs.
  if (menu.count > 1) return;
  const { x, y, clickX, clickY, clickMode3 } = input.mouse.sampled;
  const { canvasWidth, resized } = screen.layout;
  processMinimapClick(walkContext(host), {
    canvasWidth,
    resized,
    frameRevision: clusterRevision(host),
    mobileCluster: false,
    isMinimapReady: minimap.builder.result !== null,
    fullscreenInterfaceID: ui.stack.fullscreenInterfaceId,
    clicked: clickMode3 === MouseButton.Left,
    clickX,
    clickY,
    mouseX: x,
    mouseY: y,
    runHover: minimap.hover.runHover,
    camAngleY: camera.angles.yaw,
    playerX: world.localPlayer.x,
    playerY: world.localPlayer.y,
  });
}

export function teleportByWheel(host: Host): void {
  const { pathX, pathY } = host.world.localPlayer;
  processWheelTeleport(walkContext(host), host.input.wheel.state, pathX[0], pathY[0]);
}
