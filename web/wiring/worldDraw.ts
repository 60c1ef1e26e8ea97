// Draws the world, and over it what belongs there.

import { heightMapFor, tileFlagsFor } from "../../src/map/groundHeight";
import type { Raster2D } from "../../src/rendering/pixels/Raster2D";
import { deriveCameraFrame } from "../../src/scene/camera/cameraFrame";
import { writePose } from "../../src/scene/camera/cameraPose";
import { SKY_CLEAR_DISABLED } from "../../src/scene/frame/frameSetup";
import { idlePicking, type ScenePicking } from "../../src/scene/frame/scenePicking";
import type { WorldOverlayStages } from "../../src/ui/hud/worldOverlay";
import type { SettingsValues } from "../../src/ui/settings/settingsFile";
import type { TabStripCoverage } from "../../src/ui/tabs/tabStripState";
import { drawDebugText } from "../debugText";
import type { Host } from "../host";
import { renderSceneFrame, type SceneFrameOptions, WorldRenderState } from "../worldView";
import { drawSceneOnGpu } from "./gpuDraw";
import { LiveParticles } from "./LiveParticles";
import { overlaysDraw } from "./overlay";

/** Without roofs every frame ends at the player's own plane. */
const ROOFS_ENABLED = false;
const PITCH_RELAX_ENABLED = false;

export interface WorldDraw {
  readonly picking: ScenePicking;
  readonly render: WorldRenderState;
  readonly particles: LiveParticles;
  /** The client's cycle at the last frame. */
  drawnCycle: number;
  /** For the diagnostics: what of the side tabs the last frame showed, and the stages over the world. */
  tabStrip: TabStripCoverage | null;
  overlays: WorldOverlayStages;
}

export const newWorldDraw = (target: Raster2D, { flags }: SettingsValues): WorldDraw => ({
  picking: idlePicking(),
  render: new WorldRenderState(target),
  particles: new LiveParticles(() => flags.PARTICLES),
  drawnCycle: 0,
  tabStrip: null,
  overlays: {},
});

/** Draws a frame of the world, while the map is ready. */
export function worldDrawer(host: Host): () => void {
  const { camera, game, running, screen, world, worldDraw } = host;
  const { raster } = screen;
  const drawOverlays = overlaysDraw(host);
  return () => {
    running.worldDraws++;
    const cycle = game.client?.timers.cycleTimer ?? 0;
    const elapsed = cycle - worldDraw.drawnCycle;
    worldDraw.particles.rebase(world.baseX, world.baseY);
    drawPopulatedScene(host, elapsed);
    raster.resetClip();
    worldDraw.particles.blend(worldDraw.render.raster, camera.drawn);
    drawOverlays(elapsed);
    worldDraw.drawnCycle = cycle;
    raster.resetClip();
    if (running.debugText) drawDebugText(host);
  };
}

/** What moves is placed in the scene for one frame; left there, it would haunt the next ones. */
export function drawPopulatedScene(host: Host, elapsed: number): void {
  const { effects, entities, maps } = host;
  try {
    entities.insert();
    effects.insertEffects(elapsed);
    drawEmptyScene(host);
  } finally {
    maps.graph.clearMultiTileLocs();
  }
}

/** Draws the scene as it is: without whoever and whatever moves in it. */
export function drawEmptyScene(host: Host): void {
  const { input, maps, menu, screen, worldDraw } = host;
  const { picking } = worldDraw;
  const { viewport } = screen.layout;
  picking.mouseX = input.mouse.sampled.x - viewport.x;
  picking.mouseY = input.mouse.sampled.y - viewport.y;
  picking.menuOpen = menu.open;
  picking.baseX = maps.scene.baseX;
  picking.baseY = maps.scene.baseY;

  const options = frameOptions(host);
  if (drawSceneOnGpu(host, options)) return;
  renderSceneFrame(screen.raster, maps.graph, maps.scene, options, picking, worldDraw.render);
}

function frameOptions(host: Host): SceneFrameOptions {
  const { boot, camera, reportFrameError, screen, worldDraw } = host;
  const { camera: pose, roofPlane } = nextCameraFrame(host);
  return {
    camera: pose,
    plane: roofPlane,
    skyColour: SKY_CLEAR_DISABLED,
    fieldOfView: Math.trunc(camera.zoom),
    viewport: screen.layout.viewport,
    textureLoader: boot.assets.textures,
    particles: worldDraw.particles,
    report: (error) => reportFrameError("a thing of the scene threw", error),
  };
}

/** Moves the camera on to this frame. */
function nextCameraFrame({ camera, maps, ui, world }: Host) {
  const { angles, follow, focus } = camera;
  const frame = deriveCameraFrame({
    camAngleX: angles.pitch,
    camAngleY: angles.yaw,
    altitudeAdjustment: follow.altitudeAdjustment,
    focal: follow.focal,
    focalAltitude: follow.altitude,
    locked: ui.camera.locked,
    camera: camera.held,
    quake: camera.quake,
    plane: world.plane,
    heights: heightMapFor(maps.scene),
    flags: tileFlagsFor(maps.scene),
    focusX: focus.x,
    focusY: focus.y,
    roofsEnabled: ROOFS_ENABLED,
    pitchRelaxed: PITCH_RELAX_ENABLED,
    lastPitch: camera.lastPitch,
    random: Math.random,
  });
  writePose(camera.held, frame.restore);
  writePose(camera.drawn, frame.camera);
  camera.lastPitch = frame.lastPitch;
  return frame;
}
