/*
 * Clicks on the ground and on the minimap, and turns of the wheel, are checked by the bytes they
 * send. `walking` puts a player on a known tile and gathers the packets of a real `OutboundWriter`
 * in `sent`. A ground click takes two steps: a frame leaves the tile it found in the picking
 * state, and `processClickedTile` later uses it up. The minimap works its tile out from the
 * pointer, the zoom and the camera's angle.
 */
import { expect, test } from "vitest";
import { newUiRootState } from "../../../src/app/uiRoot";
import { OutboundWriter } from "../../../src/protocol/OutboundWriter";
import { idlePicking } from "../../../src/scene/frame/scenePicking";
import { newMapHoverState } from "../../../src/ui/minimap/mapHover";
import type { ChromeLook } from "../../../src/ui/minimap/orbLayout";
import {
  type MinimapClickContext,
  processClickedTile,
  processMinimapClick,
  processWheelTeleport,
} from "../../../src/ui/pointer/walkClick";
import { advanceCross, newClickCross } from "../../../src/ui/state/clickCross";
import { World } from "../../../src/world/World";
import { mouseAt } from "../mouse";

const FIXED: ChromeLook = {
  canvasWidth: 765,
  resized: false,
  frameRevision: 0,
  mobileCluster: false,
};

/** The player stands on the tile 20, 20 of the scene, and presses the mouse there on the minimap. */
function walking(changes: Partial<MinimapClickContext> = {}) {
  const sent: number[][] = [];
  const world = new World();
  // A tile is 128 units wide, and the 64 puts the player in its middle. Tiles on the minimap are
  // therefore half a tile away from changing in each direction.
  Object.assign(world.localPlayer, { x: 20 * 128 + 64, y: 20 * 128 + 64 });
  const context = {
    out: new OutboundWriter({ nextInt: () => 0 }, (packet) => sent.push([...packet])),
    world,
    ui: newUiRootState(),
    mouse: mouseAt(627, 84, 1),
    pointer: mouseAt(627, 84, 1),
    controlShiftTeleporting: false,
    running: false,
    isMinimapReady: true,
    chrome: FIXED,
    hover: newMapHoverState(),
    camera: { angles: { yaw: 0 } },
    minimap: { zoom: 0 },
    ...changes,
  } satisfies MinimapClickContext;
  return { context, sent, world };
}

/**
 * Cuts off the two bytes before the text and the one after it.
 */
const textOf = (packet: readonly number[]) => String.fromCharCode(...packet.slice(2, -1));

test("the tile that a frame has found is walked to once, and marked where the click was", () => {
  const { context, sent, world } = walking({ running: true, mouse: mouseAt(300, 200) });
  // The player has entered another region since that frame.
  Object.assign(world, { baseX: 3230, baseY: 3490, plane: 1 });
  const tiles = { ...idlePicking(), baseX: 3190, baseY: 3490 };
  const cross = newClickCross();
  // No tile has been found yet, so this call must send nothing.
  processClickedTile(context, tiles, cross);
  Object.assign(tiles, { clickedTileX: 10, clickedTileY: 10 });
  processClickedTile(context, tiles, cross);
  // The tile was used up by the call before. A second walk would add packets, and the cross would
  // jump to 1, 1.
  processClickedTile({ ...context, mouse: mouseAt(1, 1) }, tiles, cross);
  // The tile counts from the base the frame was drawn with: 3190 + 10 = 3200 is 0x0c80 and 3490 +
  // 10 = 3500 is 0x0dac. The world's new base would have given 3240.
  expect(sent).toEqual([
    [229, 1],
    [164, 0x0c, 0x80, 0x0d, 0xac, 1],
  ]);
  expect(cross).toEqual({ x: 300, y: 200, type: 1, index: 0 });
  // The cross lives for 20 ticks: after 19 it is still shown, and the next one ends it.
  for (let tick = 0; tick < 19; tick++) advanceCross(cross);
  expect(cross.type).toBe(1);
  advanceCross(cross);
  expect(cross.type).toBe(0);
});

test("staff may appear where they click, and change the plane with the wheel", () => {
  const { context, sent, world } = walking({ controlShiftTeleporting: true });
  Object.assign(world, { baseX: 3190, baseY: 3490, plane: 1 });
  world.localPlayer.pathX[0] = 1;
  world.localPlayer.pathY[0] = 2;
  context.ui.session.rights = 3;
  const clicked = { clickedTileX: 10, clickedTileY: 10 };
  const tiles = { ...idlePicking(), baseX: 3190, baseY: 3490, ...clicked };
  const cross = newClickCross();
  processClickedTile(context, tiles, cross);
  const wheel = { rotation: 2, ctrlHeld: true, shiftHeld: true };
  processWheelTeleport(context, wheel);
  // The turn is set to 0 once it is used, so it can't serve a second time.
  expect(wheel.rotation).toBe(0);
  // The wheel's command is built from the player's path, 3190 + 1 and 3490 + 2, and takes him from
  // plane 1 to 0.
  expect(sent.map(textOf)).toEqual(["tele 3200 3500", "tele 3191 3492 0"]);
  expect(cross.type).toBe(0);

  const ground = walking();
  ground.context.ui.session.rights = 2;
  // `wheel.rotation` is 0 by now, so both calls bring a turn of their own.
  processWheelTeleport(ground.context, { ...wheel, rotation: 1 });
  processWheelTeleport(ground.context, { ...wheel, rotation: 1, ctrlHeld: false });
  expect(ground.sent).toEqual([]);
});

/**
 * Turns the map by a quarter: 4 pixels up, which otherwise raise y by one, now lower x from 20 to
 * 19.
 */
const LOOKING_EAST = { angles: { yaw: 512 } };
const VARN: ChromeLook = { ...FIXED, frameRevision: 2 };
const WIDE: ChromeLook = { ...FIXED, resized: true, canvasWidth: 1000 };
const ON_RUN_ORB = { hoverPos: -1, runHover: true };

// Null means that nothing is sent. Four pixels make a tile at zoom 0, so the rim, 78 pixels right
// of the player, is 20.5 + 19.5 = tile 40. On the nearer map 4 pixels don't leave the player's
// tile. The pouch's row changes x and y alone and keeps the press at 627, 84, which would walk if
// the pointer weren't over the pouch.
test.each<[string, Partial<MinimapClickContext>, [number, number] | null]>([
  ["the player's own place", {}, [20, 20]],
  ["4 pixels to the right", { pointer: mouseAt(631, 84, 1) }, [21, 20]],
  ["4 pixels up", { pointer: mouseAt(627, 80, 1) }, [20, 21]],
  [
    "4 pixels up on a nearer map",
    { pointer: mouseAt(627, 80, 1), minimap: { zoom: -150 } },
    [20, 20],
  ],
  ["4 pixels up, looking east", { pointer: mouseAt(627, 80, 1), camera: LOOKING_EAST }, [19, 20]],
  ["the resizable layout", { chrome: WIDE, pointer: mouseAt(913, 81, 1) }, [20, 20]],
  ["the rim", { pointer: mouseAt(630 + 75, 85, 1) }, [40, 20]],
  ["beside the map", { pointer: mouseAt(630 + 76, 85, 1) }, null],
  ["no map yet", { isMinimapReady: false }, null],
  ["no click", { pointer: mouseAt(627, 84) }, null],
  ["the other look", { chrome: VARN, pointer: mouseAt(647, 82, 1) }, [20, 20]],
  ["its run orb", { chrome: VARN, hover: ON_RUN_ORB }, null],
  ["its pouch", { chrome: VARN, pointer: { ...mouseAt(627, 84, 1), x: 680, y: 140 } }, null],
])("a click on the minimap: %s", (_, minimap, tile) => {
  const { context, sent } = walking(minimap);
  // Reads `pointer` and not `mouse`, which keeps its press at 627, 84 in all the rows; that is why
  // "no click" changes the pointer.
  processMinimapClick(context);
  const walk = sent.at(-1);
  // The third and fifth bytes hold the tile's x and y within the scene.
  expect(walk ? [walk[2], walk[4]] : null).toEqual(tile);
  if (tile) expect(walk?.[0]).toBe(248);

  // Emptied in place, because the writer goes on pushing into this same array. The click that has
  // just walked must do nothing under a fullscreen interface.
  sent.length = 0;
  context.ui.stack.fullscreenInterfaceId = 4;
  processMinimapClick(context);
  expect(sent).toEqual([]);
});
