// The minimap of this page: its picture of the scene, and the panel that shows it.
import { spriteKey } from "../../src/app/clientLoadStages";
import { MinimapBuilder } from "../../src/app/minimapBuildRoot";
import type { Pointer } from "../../src/input/MouseState";
import { tileFlagsFor } from "../../src/map/groundHeight";
import { WALK_OPCODES, WalkKind } from "../../src/protocol/movement";
import type { Sprite } from "../../src/rendering/sprites/sprite";
import { type MapHoverState, newMapHoverState } from "../../src/ui/minimap/mapHover";
import {
  drawMinimap,
  type MinimapAreaAssets,
  type MinimapAreaStages,
  type MinimapAreaState,
  minimapCoverage,
} from "../../src/ui/minimap/minimapArea";
import {
  drawMinimapDots,
  minimapDestination,
  minimapHint,
} from "../../src/ui/minimap/minimapMarks";
import { type MinimapView, panelOrigin } from "../../src/ui/minimap/minimapPanel";
import type { ChromeLook } from "../../src/ui/minimap/orbLayout";
import { drawMobileMinimap } from "../../src/ui/phone/minimapDrawing";
import { MOBILE_CHROME } from "../../src/ui/phone/mobileMinimap";
import type { Host } from "../host";
import { clusterPointers } from "../phone/minimapPointer";
import { recordInput } from "../running";
import { MAIN_STORE } from "../storeSprites";
import { MINIMAP } from "./neverChanges";
import { orbAssets, orbStages, orbState } from "./orbs";

export interface Minimap {
  readonly builder: MinimapBuilder;
  /** From -150, the nearest, to 120. */
  zoom: number;
  /** What the pointer is over beside the map. */
  readonly hover: MapHoverState;
  /** How the buttons lie around the map. */
  readonly chrome: ChromeLook;
  /** The pointer as the map sees it. */
  readonly mapPointer: Pointer;
  /** The pointer as the buttons around the map see it. */
  readonly pointer: Pointer;
}

type MinimapHost = Pick<
  Host,
  | "boot"
  | "definitions"
  | "input"
  | "maps"
  | "phone"
  | "screen"
  | "settings"
  | "storeSprite"
  | "world"
>;

export function newMinimap(host: MinimapHost): Minimap {
  const { boot, definitions, input, maps, phone, storeSprite, world } = host;
  const builder = new MinimapBuilder({
    target: () => boot.assets.minimapRaster,
    graph: () => (maps.ready ? maps.graph : null),
    tileFlags: () => (maps.ready ? tileFlagsFor(maps.scene) : null),
    definition(id, dataType) {
      try {
        return definitions.objectDefinition(id, dataType);
      } catch {
        return null;
      }
    },
    sprite: storeSprite,
    plane: () => world.plane,
    revision: () => maps.sceneGeneration,
  });
  const mouse = input.mouse.sampled;
  return {
    builder,
    zoom: 0,
    hover: newMapHoverState(),
    chrome: chromeLook(host),
    ...(phone ? clusterPointers(mouse, phone) : { mapPointer: mouse, pointer: mouse }),
  };
}

function chromeLook({ phone, screen, settings }: MinimapHost): ChromeLook {
  if (phone) return MOBILE_CHROME;
  const { canvasWidth, resized } = screen.layout;
  return {
    canvasWidth,
    resized,
    mobileCluster: false,
    get frameRevision() {
      return settings.numbers.GAME_FRAME_REVISION;
    },
  };
}

/** Brings the picture up to date; nothing happens while the scene stays the same. */
export function rebuildMinimap({ minimap, reportFrameError }: Host): void {
  try {
    minimap.builder.rebuildIfStale();
  } catch (error) {
    reportFrameError("the minimap can't be painted", error);
  }
}

const MINIMAP_WALK_OPCODE = WALK_OPCODES[WalkKind.Minimap];

/** Nobody else knows that a click on the minimap became a walk. */
export function noteMinimapWalks({ game, input, running }: Host): void {
  const { client } = game;
  const walks = client?.connected ? client.out.sentCounts[MINIMAP_WALK_OPCODE] : 0;
  if (walks > running.minimapWalks) recordInput(running, "minimap", input.mouse.sampled);
  running.minimapWalks = walks;
}

const NPC_DOT = 1;
const PLAYER_DOT = 2;
const DESTINATION_MARKER = 0;
const HINT_MARKER = 1;

/** Draws the minimap with its buttons; made once. */
export function minimapDraw(host: Host): () => void {
  const { phone } = host;
  const { raster } = host.screen;
  const map = areaState(host);
  const drawDots = dotsDraw(host, map);
  if (!phone) {
    const assets = areaAssets(host);
    const stages: MinimapAreaStages = { ...orbStages(host), drawDots };
    return () => drawMinimap(raster, assets, stages, map);
  }
  const assets = { ...orbAssets(host), ...areaAssets(host) };
  const state = { map, orbs: orbState(host), pointer: host.minimap.pointer };
  return () => {
    const layout = phone.mobileUiLayout();
    if (layout.minimapVisible) drawMobileMinimap(raster, layout, assets, drawDots, state);
  };
}

function areaAssets({ boot, minimap, storeSprite }: Host): MinimapAreaAssets {
  return {
    sprite: (id) => storeSprite(MAIN_STORE, id),
    image: () => minimap.builder.image(),
    compass: mediaSprite(boot, "compass", 0),
    mapEdge: mediaSprite(boot, "mapedge", 0),
    masks: () => boot.assets.edgeMasks,
  };
}

/** Asked in every frame, for a picture that comes with the client's load. */
function mediaSprite({ assets }: Host["boot"], name: string, index: number): () => Sprite | null {
  const key = spriteKey(name, index);
  return () => assets.sprites.get(key) ?? null;
}

/** Marks who and what is around the player. */
function dotsDraw({ boot, minimap, screen, world }: Host, view: MinimapView): () => void {
  const npcDot = mediaSprite(boot, "mapdots", NPC_DOT);
  const playerDot = mediaSprite(boot, "mapdots", PLAYER_DOT);
  return () => {
    const places = minimap.builder.result?.functions ?? [];
    drawMinimapDots(screen.raster, view, world, places, { npc: npcDot(), player: playerDot() });
  };
}

/** What of the panel can be drawn by now, for the diagnostics. */
export const minimapAreaCoverage = (host: Host) =>
  minimapCoverage(areaAssets(host), orbStages(host));

/** What marks the place on the map that the server points at. */
export const hintSprite = ({ boot }: Pick<Host, "boot">): (() => Sprite | null) =>
  mediaSprite(boot, "mapmarker", HINT_MARKER);

/** Read anew in every frame. */
function areaState(host: Host): MinimapAreaState {
  const { boot, camera, game, minimap, panels, phone, settings, ui, world } = host;
  const destinationSprite = mediaSprite(boot, "mapmarker", DESTINATION_MARKER);
  const markerOfHint = hintSprite(host);
  const corner = panelOrigin(minimap.chrome);
  return {
    camera,
    panels,
    settings,
    world,
    chrome: minimap.chrome,
    hover: minimap.hover,
    get origin() {
      return phone?.mobileUiLayout().minimapOrigin ?? corner;
    },
    ...MINIMAP,
    get minimapZoom() {
      return minimap.zoom;
    },
    get destination() {
      return minimapDestination(world, destinationSprite());
    },
    get hint() {
      const cycle = game.client?.loop.loopCycle ?? 0;
      return minimapHint(world, ui.hintTarget, cycle, markerOfHint());
    },
  };
}
