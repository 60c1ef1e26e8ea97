import { expect, test } from "vitest";
import { OutboundWriter } from "../../../src/protocol/OutboundWriter";
import { idlePicking } from "../../../src/scene/frame/scenePicking";
import {
  type MinimapClickContext,
  processClickedTile,
  processMinimapClick,
  processWheelTeleport,
  type WalkContext,
} from "../../../src/ui/pointer/walkClick";
import { advanceCross, newClickCross } from "../../../src/ui/state/clickCross";

function walking(changes: Partial<WalkContext> = {}) {
  const sent: number[][] = [];
  const context: WalkContext = {
    out: new OutboundWriter({ nextInt: () => 0 }, (packet) => sent.push([...packet])),
    world: { baseX: 3190, baseY: 3490, plane: 1 },
    rights: 0,
    controlShiftTeleporting: false,
    running: false,
    ...changes,
  };
  return { context, sent };
}

const textOf = (packet: readonly number[]) => String.fromCharCode(...packet.slice(2, -1));

test("the tile that a frame has found is walked to once, and marked where the click was", () => {
  const { context, sent } = walking({ running: true });
  const tiles = idlePicking();
  const cross = newClickCross();
  processClickedTile(context, tiles, cross, 300, 200);
  Object.assign(tiles, { clickedTileX: 10, clickedTileY: 10 });
  processClickedTile(context, tiles, cross, 300, 200);
  processClickedTile(context, tiles, cross, 1, 1);
  expect(sent).toEqual([
    [229, 1],
    [164, 0x0c, 0x80, 0x0d, 0xac, 1],
  ]);
  expect(cross).toEqual({ x: 300, y: 200, type: 1, index: 0 });
  for (let tick = 0; tick < 19; tick++) advanceCross(cross);
  expect(cross.type).toBe(1);
  advanceCross(cross);
  expect(cross.type).toBe(0);
});

test("staff may appear where they click, and change the plane with the wheel", () => {
  const { context, sent } = walking({ rights: 3, controlShiftTeleporting: true });
  const tiles = Object.assign(idlePicking(), { clickedTileX: 10, clickedTileY: 10 });
  const cross = newClickCross();
  processClickedTile(context, tiles, cross, 300, 200);
  const wheel = { rotation: 2, ctrlHeld: true, shiftHeld: true };
  processWheelTeleport(context, wheel, 1, 2);
  expect(wheel.rotation).toBe(0);
  expect(sent.map(textOf)).toEqual(["tele 3200 3500", "tele 3191 3492 0"]);
  expect(cross.type).toBe(0);

  const ground = walking({ rights: 2, world: { baseX: 0, baseY: 0, plane: 0 } });
  processWheelTeleport(ground.context, { ...wheel, rotation: 1 }, 1, 2);
  processWheelTeleport(ground.context, { ...wheel, rotation: 1, ctrlHeld: false }, 1, 2);
  expect(ground.sent).toEqual([]);
});

const FIXED: MinimapClickContext = {
  canvasWidth: 765,
  resized: false,
  frameRevision: 0,
  mobileCluster: false,
  isMinimapReady: true,
  fullscreenInterfaceID: -1,
  clicked: true,
  clickX: 627,
  clickY: 84,
  mouseX: 627,
  mouseY: 84,
  runHover: false,
  camAngleY: 0,
  playerX: 20 * 128 + 64,
  playerY: 20 * 128 + 64,
};

test.each<[string, Partial<MinimapClickContext>, [number, number] | null]>([
  ["the player's own place", {}, [20, 20]],
  ["4 pixels to the right", { clickX: 631 }, [21, 20]],
  ["4 pixels up", { clickY: 80 }, [20, 21]],
  ["4 pixels up, looking east", { clickY: 80, camAngleY: 512 }, [19, 20]],
  ["the resizable layout", { resized: true, canvasWidth: 1000, clickX: 913, clickY: 81 }, [20, 20]],
  ["the rim", { clickX: 630 + 75, clickY: 85 }, [40, 20]],
  ["beside the map", { clickX: 630 + 76, clickY: 85 }, null],
  ["no map yet", { isMinimapReady: false }, null],
  ["a fullscreen interface", { fullscreenInterfaceID: 4 }, null],
  ["no click", { clicked: false }, null],
  ["the other look", { frameRevision: 2, clickX: 647, clickY: 82 }, [20, 20]],
  ["its run orb", { frameRevision: 2, runHover: true }, null],
  ["its pouch", { frameRevision: 2, mouseX: 680, mouseY: 140 }, null],
])("a click on the minimap: %s", (_, minimap, tile) => {
  const { context, sent } = walking({ world: { baseX: 0, baseY: 0, plane: 0 } });
  processMinimapClick(context, { ...FIXED, ...minimap });
  const walk = sent.at(-1);
  expect(walk ? [walk[2], walk[4]] : null).toEqual(tile);
  if (tile) expect(walk?.[0]).toBe(248);
});
