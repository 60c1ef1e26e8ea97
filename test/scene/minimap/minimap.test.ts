/*
 * Checks where marks land on the minimap and in what order its panel is put together. Sprites are
 * filled with a single small number as their colour, so a test finds what was drawn by searching
 * the raster for that number. The views FIXED and WIDE describe the two layouts, and tests vary
 * them by spreading them into new objects. Marks are given as distances from the player with four
 * units to a tile, east and north positive, and at zoom 0 a unit is a pixel.
 */
import { describe, expect, it } from "vitest";
import { Npc } from "../../../src/entities/Npc";
import { Player } from "../../../src/entities/Player";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import { imageSprite, type Sprite } from "../../../src/rendering/sprites/sprite";
import { newMapHoverState } from "../../../src/ui/minimap/mapHover";
import {
  drawMinimap,
  type MinimapAreaAssets,
  type MinimapAreaStages,
  type MinimapAreaState,
} from "../../../src/ui/minimap/minimapArea";
import {
  drawMinimapDots,
  drawTargetArrow,
  markMinimap,
  minimapDestination,
  minimapHint,
} from "../../../src/ui/minimap/minimapMarks";
import { defaultSettings } from "../../../src/ui/settings/settingsFile";
import { newPanelState } from "../../../src/ui/state/panels";
import { HINT_NPC, HINT_PLAYER, HINT_TILE, newHintTarget } from "../../../src/world/hintTarget";
import { World } from "../../../src/world/World";

const sprite = (colour: number, size = 1): Sprite =>
  imageSprite({ width: size, height: size, pixels: new Int32Array(size * size).fill(colour) });

const standing = new World();
// The middle of tile 50 on both axes: 50 * 128 + 64.
Object.assign(standing.localPlayer, { x: 6464, y: 6464 });
/**
 * The map's centre is at (630, 85) in this layout. Tests share this object and its world, so they
 * copy what they change.
 */
const FIXED: MinimapAreaState = {
  chrome: { canvasWidth: 765, resized: false, frameRevision: 0, mobileCluster: false },
  origin: { x: 0, y: 0 },
  camera: { angles: { yaw: 0 } },
  minimapRotation: 0,
  minimapZoom: 0,
  settings: defaultSettings(),
  world: standing,
  hover: newMapHoverState(),
  panels: newPanelState("fixed"),
  destination: null,
  hint: null,
};
const WIDE: MinimapAreaState = {
  ...FIXED,
  chrome: { ...FIXED.chrome, resized: true, canvasWidth: 1000 },
  origin: { x: 1000, y: 0 },
};
/**
 * Only the frame revision differs, which selects another set of pictures and slightly other
 * places.
 */
const newer = (state: MinimapAreaState): MinimapAreaState => ({
  ...state,
  chrome: { ...state.chrome, frameRevision: 2 },
});

/**
 * Wide enough for both layouts.
 */
const canvas = () => new Raster2D(1000, 503);

/** Where pixels of a colour are, the top left one first. */
function placesOf({ pixels, width }: Raster2D, colour: number): [x: number, y: number][] {
  const places: [number, number][] = [];
  // Pixels are searched row by row, so the result is ordered from the top and then from the left,
  // and is empty when the colour doesn't occur.
  for (let at = pixels.indexOf(colour); at >= 0; at = pixels.indexOf(colour, at + 1)) {
    places.push([at % width, Math.trunc(at / width)]);
  }
  return places;
}

describe("marks on the minimap", () => {
  // A distance of 80 is the last that is drawn: (80, 0) lies on the rim and (80, 1) is already
  // outside. Zooming out brings marks closer, so 114 units end 77 pixels above the centre, and
  // zooming in pushes even 34 over the rim. A yaw of 512 is a quarter turn and swings the northern
  // mark to the right.
  it.each([
    ["to the east", FIXED, 10, 0, [[640, 85]]],
    ["to the north", WIDE, 0, 10, [[914, 71]]],
    [
      "with the camera to the east",
      { ...FIXED, camera: { angles: { yaw: 512 } } },
      0,
      10,
      [[639, 85]],
    ],
    ["on the rim", FIXED, 80, 0, [[710, 85]]],
    ["beyond it", FIXED, 80, 1, []],
    ["on a wider map", { ...FIXED, minimapZoom: 120 }, 0, 114, [[630, 8]]],
    ["on a narrower map", { ...FIXED, minimapZoom: -150 }, 34, 0, []],
  ])("%s", (_, view, x, y, places) => {
    const raster = canvas();
    markMinimap(raster, view, sprite(7), x, y);
    expect(placesOf(raster, 7)).toEqual(places);
  });

  it("an arrow on the rim stands for a target that is far, but not too far", () => {
    // Gives the first pixel of the target's own sprite and that of the arrow; at most one of them
    // is expected.
    const marked = (x: number, minimapZoom = 0) => {
      const raster = canvas();
      const view = { ...FIXED, minimapZoom };
      drawTargetArrow(raster, view, { x, y: 0, sprite: sprite(7) }, sprite(8, 33));
      return [placesOf(raster, 7)[0], placesOf(raster, 8)[0]];
    };
    // The change from sprite to arrow comes between 65 and 66 units at zoom 0. It goes by distance
    // on the map: at the nearer zoom 26 units already lie 62 pixels out, and at the farther one 95
    // units lie 64 out. At 300 there is neither.
    expect(marked(65)).toEqual([[695, 85], undefined]);
    expect(marked(66)).toEqual([undefined, [683, 75]]);
    expect(marked(300)).toEqual([undefined, undefined]);
    // A near map shows less, a far one more.
    expect([marked(26, -150), marked(27, -150)]).toEqual([
      [[692, 85], undefined],
      [undefined, [683, 75]],
    ]);
    expect(marked(95, 120)).toEqual([[694, 85], undefined]);
  });

  it("people and places around the player have theirs, the player has none", () => {
    const world = new World();
    Object.assign(world.localPlayer, { x: 6464, y: 6464 });
    const at = <Entity extends Npc | Player>(entity: Entity, x: number): Entity =>
      Object.assign(entity, { x, y: 6464 });
    world.players[5] = world.localPlayer;
    world.players[6] = at(new Player(), 6464 + 128);
    // Index 7 has no player behind it, and index 4 below no npc; such entries have to be skipped,
    // as does the local player at 5.
    world.playerIndices.push(5, 6, 7);
    world.npcs[3] = at(new Npc(), 6464 + 256);
    world.npcIndices.push(3, 4);
    const raster = canvas();
    const icon = { spriteType: 5, spriteId: 1, sprite: sprite(4), x: 54, y: 50 };
    const dots = { npc: sprite(2), player: sprite(3) };
    // The second icon has no sprite and must not stop the drawing.
    drawMinimapDots(raster, FIXED, world, [icon, { ...icon, sprite: null }], dots);
    // A tile of 128 is four pixels, so the other player, one tile away, is at 630 + 4 and the npc
    // at 630 + 8. The icon's x is a tile of the scene: 54 is four tiles from 50, so 630 + 16.
    expect([3, 2, 4].map((colour) => placesOf(raster, colour))).toEqual([
      [[634, 85]],
      [[638, 85]],
      [[646, 85]],
    ]);
  });

  it("the server's hint flashes", () => {
    const world = new World();
    Object.assign(world, { baseX: 3200, baseY: 3200 });
    Object.assign(world.localPlayer, { x: 6464, y: 6464 });
    const hint = newHintTarget();
    const at = (cycle: number) => {
      const dot = minimapHint(world, hint, cycle, null);
      return dot && [dot.x, dot.y];
    };
    expect(at(0)).toBeNull();
    // Hint tiles are places in the world, so the base comes off first: 51 * 4 + 2 is 206, and the
    // player is at 6464 / 32, or 202, which leaves 4.
    Object.assign(hint, { type: HINT_TILE, x: 3251, y: 3249 });
    // Shown at 9, gone at 10 and back at 20.
    expect([at(9), at(10), at(20)]).toEqual([[4, -4], null, [4, -4]]);
    Object.assign(hint, { type: HINT_NPC, npc: 3 });
    // No npc has index 3 yet, so there is nothing to point at; the same goes for the player index
    // 99999 below.
    expect(at(0)).toBeNull();
    world.npcs[3] = Object.assign(new Npc(), { x: 6528, y: 6464 });
    expect(at(0)).toEqual([2, 0]);
    Object.assign(hint, { type: HINT_PLAYER, player: 99999 });
    expect(at(0)).toBeNull();
  });

  it("the flag stands where the player is going", () => {
    const world = new World();
    Object.assign(world.localPlayer, { x: 6464, y: 6464 });
    world.destination = { x: 52, y: 50 };
    // The destination is a tile within the scene: 52 * 4 + 2 - 202 is 8.
    expect(minimapDestination(world, null)).toMatchObject({ x: 8, y: 0 });
  });
});

describe("the minimap's panel", () => {
  /** What is drawn with a given state, in order: pictures by number, the host's parts by name. */
  function drawn(state: MinimapAreaState, image: Sprite | null = sprite(5, 512)) {
    const order: (number | string)[] = [];
    const raster = canvas();
    // Every row starts at 0 and runs the full width, so the mask cuts nothing out of the map.
    const row = { start: new Int32Array(158), length: new Int32Array(158).fill(156) };
    const assets: MinimapAreaAssets = {
      sprite(id) {
        // Noting the id and giving no picture records the order while leaving the raster to the
        // map, the compass and the player's square.
        order.push(id);
        return null;
      },
      image: () => image,
      compass: () => sprite(9, 51),
      mapEdge: () => null,
      masks: () => ({ minimap: row, compass: { ...row, length: new Int32Array(33).fill(33) } }),
    };
    const part = (name: string) => () => void order.push(name);
    const stages: MinimapAreaStages = {
      drawRunOrb: part("run"),
      drawWorldMapOrb: part("map"),
      drawTeleIcon: part("teleports"),
    };
    drawMinimap(raster, assets, stages, state);
    return { order, raster };
  }

  it.each([
    ["fixed", FIXED, [552, 8], [528, 8], [6, 30, 38, "run", "teleports"]],
    ["resizable", WIDE, [838, 4], [833, 5], [36, 37, 30, 38, "map", "run", "teleports"]],
    ["fixed, newer look", newer(FIXED), [572, 8], [549, 4], [1176, 1206, 1179, "run", "teleports"]],
    [
      "resizable, newer look",
      newer(WIDE),
      [838, 6],
      [820, 5],
      [1188, 1206, 1179, "run", "teleports"],
    ],
  ])("%s", (_, state, map, compass, order) => {
    const panel = drawn(state);
    expect(panel.order).toEqual(order);
    expect(placesOf(panel.raster, 9)[0]).toEqual(compass);
    const ground = placesOf(panel.raster, 5);
    // The compass overlaps the left end of the map, so the top row is probed 60 pixels in, clear
    // of it. No map pixel may lie higher.
    expect(ground.some(([x, y]) => x === map[0] + 60 && y === map[1])).toBe(true);
    expect(ground.some(([, y]) => y < map[1])).toBe(false);
  });

  it("lights up what is under the pointer or open", () => {
    // A fresh panel state, since the next line writes into its array and FIXED must stay as it is.
    const panels = { ...newPanelState("fixed"), tabHover: 10, tabId: 10 };
    panels.tabInterfaceIds[10] = 2449;
    const state = { ...FIXED, panels, hover: { hoverPos: 0, runHover: false } };
    // Compared with the idle panel, 34 and 35 come in between 30 and 38, and 39 follows after the
    // host's parts.
    expect(drawn(state).order).toEqual([6, 30, 34, 35, 38, "run", "teleports", 39]);
  });

  it("has an empty disc until there is a map", () => {
    // Without an image 67 is drawn first and the run orb is left out, while the teleport icon
    // stays.
    expect(drawn(FIXED, null).order).toEqual([67, 6, 30, 38, "teleports"]);
  });

  it("the player's square grows on a near map", () => {
    const square = (minimapZoom: number) => {
      const places = placesOf(drawn({ ...FIXED, minimapZoom }).raster, 0xffffff);
      return [places[0], places.length];
    };
    // The square is 3 by 3 down to a zoom of -60 and 4 by 4 from -61 on.
    expect(square(-60)).toEqual([[628, 85], 9]);
    expect(square(-61)).toEqual([[629, 85], 16]);
  });
});
