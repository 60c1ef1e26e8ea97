// Only another host than the page draws its world here, from steps that it supplies one by one; a missing step
// is left out. The page has `web/wiring/worldDraw`.
import { TILE_SHIFT, TILE_UNITS } from "../../map/sceneSize";
import { type CameraPose, writePose } from "../camera/cameraPose";

export interface RenderWorldState {
  /** Counts the frames, in 32 bits. */
  entityTick: number;
  /** Where the local player stands, in fine units. */
  readonly player: {
    readonly fineX: number;
    readonly fineY: number;
    readonly size: number;
  } | null;
  /** The tile that the player walks to, which the minimap marks; 0, 0 for none. */
  destX: number;
  destY: number;
  readonly loggedIn: boolean;
  /** The view is shown alone, for pictures and films. */
  readonly mediaMode: boolean;
  readonly camera: CameraPose;
}

export interface RenderWorldStages {
  showPrioritisedPlayers?(): void;
  showOtherPlayers?(): void;
  showOtherNpcs?(): void;
  showPrioritisedNpcs?(): void;
  mediaBanner?(): void;
  processProjectiles?(): void;
  processStillGraphic?(): void;
  deriveCamera?(): void;
  quake?(): void;
  frameSetup?(): void;
  renderScene?(): void;
  blendParticles?(): void;
  drawOverlay?(): void;
  onCameraPitchChanged?(pitch: number): void;
}

export function renderWorld(state: RenderWorldState, stages: RenderWorldStages): void {
  state.entityTick = (state.entityTick + 1) | 0;
  endWalk(state);
  if (state.loggedIn) insertEntities(state, stages);
  stages.processProjectiles?.();
  stages.processStillGraphic?.();

  stages.deriveCamera?.();
  // A shake is for this frame alone.
  const steady = { ...state.camera };
  stages.quake?.();
  stages.frameSetup?.();
  stages.renderScene?.();
  stages.blendParticles?.();
  stages.drawOverlay?.();
  writePose(state.camera, steady);
  stages.onCameraPitchChanged?.(0);
}

/** Takes the mark off the tile that the player has reached. */
function endWalk(state: RenderWorldState): void {
  const { player } = state;
  if (!player) return;
  const toCorner = (player.size - 1) * (TILE_UNITS / 2);
  const tileX = (player.fineX - toCorner) >> TILE_SHIFT;
  const tileY = (player.fineY - toCorner) >> TILE_SHIFT;
  if (tileX !== state.destX || tileY !== state.destY) return;
  state.destX = 0;
  state.destY = 0;
}

function insertEntities({ mediaMode }: RenderWorldState, stages: RenderWorldStages): void {
  if (mediaMode) {
    stages.showPrioritisedNpcs?.();
    stages.showOtherNpcs?.();
    stages.mediaBanner?.();
    return;
  }
  stages.showPrioritisedPlayers?.();
  stages.showOtherPlayers?.();
  stages.showOtherNpcs?.();
  stages.showPrioritisedNpcs?.();
}
