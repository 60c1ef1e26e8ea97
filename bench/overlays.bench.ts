// All that lies over the 3D view in the busiest town, without the view itself: names, bars, hits and talk
// above a crowd, labels of items, the minimap with its dots, orbs and buttons, and the side tabs.

import { newUiRootState } from "../src/app/uiRoot";
import { NpcDefinition } from "../src/definitions/npc";
import type { Entity } from "../src/entities/Entity";
import { Npc } from "../src/entities/Npc";
import { Player } from "../src/entities/Player";
import { TILE_UNITS } from "../src/map/sceneSize";
import { Raster2D } from "../src/rendering/pixels/Raster2D";
import { imageSprite, type Sprite } from "../src/rendering/sprites/sprite";
import { Font } from "../src/rendering/text/font";
import { itemOverlay } from "../src/ui/hud/itemOverlay";
import { newMapHoverState } from "../src/ui/minimap/mapHover";
import { drawMinimap, type MinimapAreaState } from "../src/ui/minimap/minimapArea";
import { drawMapOrb, drawTeleIcon } from "../src/ui/minimap/minimapIcons";
import { drawMinimapDots } from "../src/ui/minimap/minimapMarks";
import { panelOrigin } from "../src/ui/minimap/minimapPanel";
import {
  drawHitpointsOrb,
  drawPrayerOrb,
  drawRunOrb,
  drawSummoningOrb,
  type OrbAssets,
} from "../src/ui/minimap/statusOrbs";
import { Hm3Hitsplats } from "../src/ui/overheads/hm3Hitsplats";
import { newChatTable } from "../src/ui/overheads/overheadChat";
import { overheadStats } from "../src/ui/overheads/overheadStats";
import { overheadWalk } from "../src/ui/overheads/overheadWalk";
import { defaultSettings } from "../src/ui/settings/settingsFile";
import type { FrameLayout } from "../src/ui/state/frameLayout";
import { frameLayout } from "../src/ui/state/frameLayout";
import { newPanelState } from "../src/ui/state/panels";
import { drawTabStrip } from "../src/ui/tabs/tabStrip";
import { World } from "../src/world/World";
import { fontFiles, randomGlyphs } from "../test/rendering/plainFont";
import { seededRandom } from "../test/rendering/random";
import { fontsOf } from "../test/ui/widgetDrawing";
import { check, checkHeap, nameOf, time } from "./drawing";

/**
 * Players and NPCs stand round the local player, who is made apart from them, so there are 60 +
 * 150 + 1 = 211 entities in all.
 */
const PLAYERS = 60;
const NPCS = 150;
const TALKERS = 20;
const PILES = 200;
const PLACES = 300;
const FRAMES = 1000;
const BUDGET_MS = 3;

const CYCLE = 1000;
const MIDDLE = 52;
/** How far from the player the crowd stands, in tiles. */
const REACH = 12;

const random = seededRandom(21);
/**
 * Setting the top byte keeps every pixel from being 0, whatever the random word holds.
 */
const picture = (width: number, height = width): Sprite =>
  imageSprite({
    width,
    height,
    pixels: Int32Array.from({ length: width * height }, () => random.word() | 0xff000000),
  });
const font = new Font("overheads", ...fontFiles(randomGlyphs(random)));
const fonts = fontsOf(() => font);

/**
 * Gives one entity a random place in the crowd, a health bar, two hits and perhaps some talk. The
 * numbers come from the one seeded source, so the order in which entities and pictures are made
 * decides what the picture looks like.
 */
function placed<Someone extends Entity>(one: Someone, index: number): Someone {
  one.x = random.between((MIDDLE - REACH) * TILE_UNITS, (MIDDLE + REACH) * TILE_UNITS);
  one.y = random.between((MIDDLE - REACH) * TILE_UNITS, (MIDDLE + REACH) * TILE_UNITS);
  one.height = 200;
  // The bar's end is one tick after the world's own tick, which stays at CYCLE, so it never runs
  // out during the measurement.
  Object.assign(one, { currentHealth: 7, maxHealth: 10, healthBarUntil: CYCLE + 1 });
  one.addHit(0, 12, CYCLE, 0, 0);
  one.addHit(1, 3, CYCLE, 1, 2);
  // The marks neither rise nor fade, so that all frames are alike.
  one.hitTimer.fill(2 ** 30);
  // Players and NPCs are numbered apart, each from 0, so ten of either kind talk. The local player
  // is placed with index 0 and gets the same text.
  if (index < TALKERS / 2) Object.assign(one, { chatText: "Selling bread, 5gp!", chatTicks: 100 });
  return one;
}

function newTown(): World {
  const world = new World();
  world.tick = CYCLE;
  // The world keeps its own local player object; only the fields of a freshly placed one are
  // copied onto it. Its name and visibility come last and so win over the copied ones.
  Object.assign(world.localPlayer, placed(new Player(), 0), { name: "Me", visible: true });
  for (let index = 0; index < PLAYERS; index++) {
    const player = placed(new Player(), index);
    world.players[index] = Object.assign(player, { name: `Player ${index}`, visible: true });
    // The entity goes into the array under its index, and the index into the list beside it. Both
    // have to be filled for the crowd to be complete.
    world.playerIndices.push(index);
  }
  for (let index = 0; index < NPCS; index++) {
    const npc = placed(new Npc(), index);
    npc.setDefinition(new NpcDefinition());
    world.npcs[index] = Object.assign(npc, { name: "Town guard", combatLevel: 21 });
    world.npcIndices.push(index);
  }
  // Tiles lie within 12 of tile 52 either way, the same square as the crowd. Two piles may fall on
  // the same tile.
  const tile = () => random.between(MIDDLE - REACH, MIDDLE + REACH);
  for (let pile = 0; pile < PILES; pile++) {
    world.groundItems.add(0, tile(), tile(), { id: 1, amount: 15_000 });
  }
  return world;
}

/**
 * Builds all that a frame of one layout needs and hands back its raster with two closures that
 * draw on it. Everything is made here once, so that the timed closures spend their time on drawing
 * and not on setting up. The world comes from outside and is shared by both layouts.
 */
function newFrame(world: World, layout: FrameLayout) {
  const { canvasWidth, canvasHeight, resized, viewport } = layout;
  const raster = new Raster2D(canvasWidth, canvasHeight);
  const sprites = new Map<number, Sprite>();
  // Keeps one picture for each size. The first request makes it from random numbers and later ones
  // find it in the map, so making pictures costs nothing once a first frame has been drawn.
  const sprite = (size: number) => {
    const known = sprites.get(size) ?? picture(size);
    sprites.set(size, known);
    return known;
  };
  const piece = picture(4, 18);
  // Only ids 34 and 33 get the wide picture of 56 by 5; archiveSprite answers any other id with
  // the small piece.
  const healthBars = new Map([34, 33].map((id) => [id, picture(56, 5)]));
  const ui = newUiRootState();
  const settings = defaultSettings();
  const context = {
    raster,
    world,
    projection: {
      camera: {
        x: MIDDLE * TILE_UNITS,
        y: (MIDDLE - 14) * TILE_UNITS,
        z: -1400,
        pitch: 280,
        yaw: 0,
      },
      fieldOfView: 600,
      originViewX: viewport.x + (viewport.width >> 1),
      originViewY: viewport.y + (viewport.height >> 1),
      // Flat ground at height 0 for every place, so that no time goes into looking up a map.
      tileHeight: () => 0,
    },
    balloons: newChatTable(),
    fonts,
    settings,
    ui,
    viewport: { x: 0, y: 0, width: canvasWidth, height: canvasHeight },
    hm3Hitsplats: new Hm3Hitsplats(() => null),
    isFriendOrSelf: () => true,
    storeSprite: () => sprite(22),
    archiveSprite: (id: number) => healthBars.get(id) ?? piece,
    headIcon: () => sprite(24),
    npcPrayerIcon: () => null,
    hasShape: () => true,
    itemName: () => "Coins",
  };

  // Levels at 7 of 10 and energy at 60 leave the orbs neither full nor empty.
  ui.skills.currentLevels.fill(7);
  ui.skills.maximumLevels.fill(10);
  ui.status.energy = 60;
  ui.session.running = true;
  const panels = newPanelState("fixed");
  panels.tabInterfaceIds.fill(1);
  // Spread into both the minimap's state and the orbs' state, so the two hold the very same chrome
  // and hover objects.
  const beside = {
    chrome: { canvasWidth, resized, frameRevision: 0, mobileCluster: false },
    hover: newMapHoverState(),
  };
  const minimapState: MinimapAreaState = {
    ...beside,
    panels,
    settings,
    world,
    camera: { angles: { yaw: 300 } },
    minimapRotation: 0,
    minimapZoom: 0,
    origin: panelOrigin(beside.chrome),
    destination: null,
    hint: null,
  };
  // 300 marks within 30 tiles of the middle, wider than the crowd's 12. All of them share one
  // picture of 15 pixels.
  const places = Array.from({ length: PLACES }, () => {
    const tile = () => random.between(MIDDLE - 30, MIDDLE + 30);
    return { spriteType: 3, spriteId: 0, sprite: sprite(15), x: tile(), y: tile() };
  });
  const orbState = { ...beside, ui, mouse: { x: 0, y: 0 }, x10Hits: false };
  const orbAssets: OrbAssets = {
    orb: () => sprite(27),
    sprite: () => sprite(28),
    fonts,
  };
  const map = picture(512);
  // Describes a mask row by row, with a first column and a length for each. For 158 that makes 158
  // rows, each starting at column 0 and 156 long.
  const window = (size: number) => ({
    start: new Int32Array(size),
    length: new Int32Array(size).fill(size - 2),
  });
  const masks = { minimap: window(158), compass: window(35) };
  const assets = {
    // Id 6 gets a picture of 165 pixels, any other id one of 34.
    sprite: (id: number) => sprite(id === 6 ? 165 : 34),
    image: () => map,
    compass: () => sprite(51),
    mapEdge: () => sprite(31),
    masks: () => masks,
  };
  const dots = { npc: sprite(4), player: sprite(4) };
  // The minimap's drawing is handed these as callbacks. Each orb takes only its x from there;
  // raster, assets and state are bound here.
  const stages = {
    drawDots: () => drawMinimapDots(raster, minimapState, world, places, dots),
    drawHpOrb: (x: number) => drawHitpointsOrb(raster, orbAssets, orbState, x),
    drawPrayerOrb: (x: number) => drawPrayerOrb(raster, orbAssets, orbState, x),
    drawRunOrb: (x: number) => drawRunOrb(raster, orbAssets, orbState, x),
    drawSummoningOrb: (x: number) => drawSummoningOrb(raster, orbAssets, orbState, x),
    drawMapOrb: (x: number) => drawMapOrb(raster, orbAssets, orbState, x),
    drawTeleIcon: (x: number) => drawTeleIcon(raster, orbAssets, orbState, x),
  };
  const strip = { layout, panels, settings, ui };
  const stripStages = { sprite: () => sprite(30) };

  // Labels of items are painted first, so names, bars and talk cover them where they overlap.
  const overheads = () => {
    itemOverlay(context);
    overheadWalk(context);
  };
  const drawPanels = () => {
    drawMinimap(raster, assets, stages, minimapState);
    drawTabStrip(raster, strip, stripStages);
  };
  return { raster, overheads, panels: drawPanels };
}

const world = newTown();
// The fixed layout and a large resized one are measured with the same world, one after the other.
for (const layout of [
  frameLayout(false, { width: 765, height: 503 }),
  frameLayout(true, { width: 1920, height: 1080 }),
]) {
  const { raster, overheads, panels } = newFrame(world, layout);
  const drawFrame = () => {
    overheads();
    panels();
  };
  // One frame has to be drawn before anything else: it fills the map of pictures and the counts in
  // overheadStats that are read next.
  drawFrame();
  const { balloons, names } = overheadStats;
  // Guards the measurement itself. If the camera missed the crowd, the frame would look cheap; so
  // more than 150 of the 211 names and more than 10 balloons must have been counted.
  check(names > 150 && balloons > TALKERS / 2, "the crowd isn't in view");
  // Named after exactly one frame, before the timed ones paint over it. The random seed is fixed,
  // so a changed name points to changed drawing and not to other input.
  console.log(`${layout.canvasWidth} x ${layout.canvasHeight}: picture ${nameOf(raster.pixels)}`);
  await time("above heads, labels", overheads);
  await time("minimap, orbs, tabs", panels);
  // Only the two halves together are held to the budget; their own times are printed to show where
  // it goes.
  const frame = await time("all of it", drawFrame);
  check(frame < BUDGET_MS, `over the budget of ${BUDGET_MS} ms`);
  checkHeap(FRAMES, drawFrame);
}
