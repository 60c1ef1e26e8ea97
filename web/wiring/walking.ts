// How the player of this page moves: the stages of the input pass that ask the server for a tile.
import {
  type MinimapClickContext,
  processClickedTile,
  processMinimapClick,
  processWheelTeleport,
} from "../../src/ui/pointer/walkClick";
import { type Host, requireClient } from "../host";
import { recordInput } from "../running";
import { WALKING } from "./neverChanges";

/** The place of the control key among the held characters. */
const CONTROL = 5;

export function walking(host: Host) {
  const { camera, clickCross, input, menu, minimap, running, ui, world, worldDraw } = host;
  const { keys, mouse, wheel } = input;
  const context: MinimapClickContext = {
    ui,
    world,
    camera,
    minimap,
    mouse: mouse.sampled,
    pointer: minimap.mapPointer,
    chrome: minimap.chrome,
    hover: minimap.hover,
    ...WALKING,
    get out() {
      return requireClient(host).out;
    },
    get running() {
      return keys.keyArray[CONTROL] === 1;
    },
    get isMinimapReady() {
      return minimap.builder.result !== null;
    },
  };
  return {
    /** Walks to the tile that the last frame has found under a click. */
    toClickedTile() {
      if (worldDraw.picking.clickedTileX !== -1) recordInput(running, "world", mouse.sampled);
      processClickedTile(context, worldDraw.picking, clickCross);
    },
    onMinimap() {
      // Some of the buttons around the map lie over its edge: the click is theirs.
      if (menu.count <= 1) processMinimapClick(context);
    },
    teleportByWheel: () => processWheelTeleport(context, wheel.state),
  };
}
