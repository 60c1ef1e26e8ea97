// The minimap of this page: its picture of the scene, and the panel that shows it.
import { spriteKey } from "../../src/app/clientLoadStages";
import { MinimapBuilder } from "../../src/app/minimapBuildRoot";
import { tileFlagsFor } from "../../src/map/groundHeight";
import { WALK_OPCODES, WalkKind } from "../../src/protocol/movement";
import type { Sprite } from "../../src/rendering/sprites/sprite";
import { type MapHoverState, newMapHoverState } from "../../src/ui/minimap/mapHover";
import {
  drawMinimap,
  type MinimapAreaAssets,
  type MinimapAreaStages,
  type MinimapAreaState,
} from "../../src/ui/minimap/minimapArea";
import {
  drawMinimapDots,
  minimapDestination,
  minimapHint,
} from "../../src/ui/minimap/minimapMarks";
import type { OrbFrame } from "../../src/ui/minimap/orbLayout";
import type { Host } from "../host";
import type { Running } from "../running";
import { MAIN_STORE } from "../storeSprites";
import { orbStages } from "./orbs";

/**
 * Keeps a picture of the scene, draws the panel that shows it, and notes the walks that begin with
 * a click on it. newMinimap sets up the builder, the hover state and the frame, and the other
 * functions find them on the host. rebuildMinimap lets the builder repaint a stale picture, while
 * the function from minimapDraw only paints what the builder has by then. A new scene therefore
 * shows in the same frame only if the rebuild comes before the drawing.
 */
export interface Minimap {
  readonly builder: MinimapBuilder;
  /** What the pointer is over beside the map. */
  readonly hover: MapHoverState;
  /** How the buttons lie around the map. */
  readonly frame: OrbFrame;
}

type MinimapHost = Pick<
  Host,
  "boot" | "definitions" | "maps" | "screen" | "settings" | "storeSprite" | "world"
>;

export function newMinimap(host: MinimapHost): Minimap {
  const { boot, definitions, maps, storeSprite, world } = host;
  const builder = new MinimapBuilder({
    target: () => boot.assets.minimapRaster,
    // Null until the maps are ready, as are the tile flags below, so the builder isn't given a
    // scene that is still loading.
    graph: () => (maps.ready ? maps.graph : null),
    tileFlags: () => (maps.ready ? tileFlagsFor(maps.scene) : null),
    // An object whose definition can't be read counts as one without a definition, so it doesn't
    // end the painting of the whole map.
    definition(id, dataType) {
      try {
        return definitions.objectDefinition(id, dataType);
      } catch {
        return null;
      }
    },
    sprite: storeSprite,
    plane: () => world.plane,
    // By this number the builder can tell one scene from the next.
    revision: () => maps.sceneGeneration,
  });
  return { builder, hover: newMapHoverState(), frame: orbFrame(host) };
}

function orbFrame({ screen, settings }: MinimapHost): OrbFrame {
  const { canvasWidth, mobile, resized } = screen.layout;
  return {
    canvasWidth,
    resized,
    mobileCluster: false,
    // The canvas width and the resized flag are copied once, but this is a getter, so a change of
    // the setting counts from the next read.
    get frameRevision() {
      // Phones have a look of their own, whatever the player has chosen.
      return mobile ? 0 : settings.numbers.GAME_FRAME_REVISION;
    },
  };
}

/** Brings the picture up to date; nothing happens while the scene stays the same. */
export function rebuildMinimap({ minimap, reportFrameError }: Host): void {
  // An error is reported and goes no further, so the caller can carry on with its frame.
  try {
    minimap.builder.rebuildIfStale();
  } catch (error) {
    reportFrameError("the minimap can't be painted", error);
  }
}

const MINIMAP_WALK_OPCODE = WALK_OPCODES[WalkKind.Minimap];

/** Nobody else knows that a click on the minimap became a walk. */
export function noteMinimapWalks({ game, input }: Host, running: Running): void {
  const { client } = game;
  // The count is that of the present connection, and 0 without one.
  const walks = client?.connected ? client.out.sentCounts[MINIMAP_WALK_OPCODE] : 0;
  // A count above the remembered one means a new walk: with 3 remembered and 4 sent, the click is
  // noted. Several walks since the last call make one note.
  if (walks > running.minimapWalks) {
    // The place is that of the latest sampled click, so this has to run before another click is
    // sampled.
    const { clickX, clickY } = input.mouse.sampled;
    Object.assign(running.lastInput, { target: "minimap", x: clickX, y: clickY });
  }
  // Stored even when it has dropped. After a lost connection 0 is remembered, and the first walk
  // of a fresh count is noticed again.
  running.minimapWalks = walks;
}

/**
 * The dots are numbered within the "mapdots" pictures and the markers within "mapmarker", so the
 * same number in both means different pictures.
 */
const NPC_DOT = 1;
const PLAYER_DOT = 2;
const DESTINATION_MARKER = 0;
const HINT_MARKER = 1;

/** Draws the minimap's panel into the canvas; made once. */
export function minimapDraw(host: Host): () => void {
  const { boot, minimap, screen, storeSprite, world } = host;
  const { raster } = screen;
  // Looked up at each call and not kept, so a picture that loads later shows from the next frame
  // on.
  const media = (name: string, index: number): Sprite | null =>
    boot.assets.sprites.get(spriteKey(name, index)) ?? null;
  const assets: MinimapAreaAssets = {
    sprite: (id) => storeSprite(MAIN_STORE, id),
    image: () => minimap.builder.image(),
    compass: () => media("compass", 0),
    mapEdge: () => media("mapedge", 0),
    masks: () => boot.assets.edgeMasks,
  };
  const state = areaState(host, media);
  const stages: MinimapAreaStages = {
    ...orbStages(host),
    // Stands after the spread, so it takes the place of any stage of that name from orbStages.
    drawDots() {
      // Before the first picture is built there are no places to mark, but the dots are still
      // drawn.
      const places = minimap.builder.result?.functions ?? [];
      drawMinimapDots(raster, state, world, places, {
        npc: media("mapdots", NPC_DOT),
        player: media("mapdots", PLAYER_DOT),
      });
    },
  };
  // Each frame uses the same assets, stages and state; what is new comes through their functions
  // and getters.
  return () => drawMinimap(raster, assets, stages, state);
}

type MediaSprites = (name: string, index: number) => Sprite | null;

/** Read anew in every frame. */
function areaState(host: Host, media: MediaSprites): MinimapAreaState {
  // These objects are held for as long as the panel is drawn, so changes must be made inside them.
  // Another object put on the host in their place wouldn't be seen here.
  const { camera, game, minimap, panels, settings, ui, world } = host;
  return {
    camera,
    panels,
    settings,
    world,
    frame: minimap.frame,
    hover: minimap.hover,
    kipFrame: false,
    minimapRotation: 0,
    minimapZoom: 0,
    get destination() {
      return minimapDestination(world, media("mapmarker", DESTINATION_MARKER));
    },
    get hint() {
      // The client is reached through the game in each frame, as it may be missing or replaced.
      // Without one the cycle is 0.
      const cycle = game.client?.loop.loopCycle ?? 0;
      return minimapHint(world, ui.hintTarget, cycle, media("mapmarker", HINT_MARKER));
    },
  };
}
