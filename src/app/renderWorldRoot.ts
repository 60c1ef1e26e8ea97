// Only another host than the page builds the steps of a world frame here: the page draws its world in
// `web/wiring/worldDraw`. A feature that is missing leaves its steps out; everything a step needs is asked for
// when it runs.
import type { Point } from "../core/geometry";
import type { Npc } from "../entities/Npc";
import type { Player } from "../entities/Player";
import type { Particle } from "../rendering/models/drawing/particles";
import {
  type CameraFrame,
  type CameraFrameInputs,
  deriveCameraFrame,
} from "../scene/camera/cameraFrame";
import { type CameraPose, writePose } from "../scene/camera/cameraPose";
import {
  backgroundColour,
  cursorPickWindow,
  type FrameViewport,
  skyboxSamplePoint,
  viewportClip,
} from "../scene/frame/frameSetup";
import { blendParticles } from "../scene/frame/particleBlend";
import type { RenderWorldStages } from "../scene/frame/renderWorld";
import {
  type EffectContext,
  processAreaGraphics,
  processProjectiles,
} from "../scene/graph/effectInsertion";
import {
  type EntityInsertionContext,
  showOtherNpcs,
  showOtherPlayers,
  showPrioritisedNpcs,
  showPrioritisedPlayers,
} from "../scene/graph/entityInsertion";
import type { SceneWalkInput } from "../scene/walk/sceneFrame";
import type { SceneRenderer } from "../scene/walk/sceneRender";
import {
  drawWorldOverlay,
  type WorldOverlayStages,
  type WorldOverlayState,
} from "../ui/hud/worldOverlay";
import type { AreaGraphic, Projectile } from "../world/effects";

/**
 * Derived from the signature of `blendParticles`, so that the getters of `particles` below can't
 * drift from it: a parameter changed there shows up as a type error in the host that supplies
 * them.
 */
type BlendArguments = Parameters<typeof blendParticles>;

/**
 * Slots may be null, so the tables go with a list of indices and a count. The three belong
 * together and are read in one call of `tables()`, which keeps a step from mixing the list of one
 * moment with the count of another.
 */
interface EntityTables {
  readonly localPlayer: Player;
  readonly localIndex: number;
  readonly players: readonly (Player | null)[];
  readonly playerIndices: readonly number[];
  readonly playerCount: number;
  readonly npcs: readonly (Npc | null)[];
  readonly npcIndices: readonly number[];
  readonly npcCount: number;
}

interface FrameSetupInputs {
  readonly resized: boolean;
  readonly viewport: FrameViewport;
  readonly pointer: Point;
  readonly camera: Point;
  readonly playerX: number;
  readonly playerY: number;
  readonly baseX: number;
  readonly baseY: number;
  readonly gpu: boolean;
  readonly skybox: boolean;
}

/**
 * Members that are functions are called while a step runs and so may answer differently in each
 * frame. The plain `projectiles`, `areaGraphics`, `pose` and `stages` are picked up once, when the
 * stages are built: the host has to change these objects in place, since another array put in
 * their stead wouldn't be seen.
 */
interface RenderWorldContext {
  readonly insertion?: { tables(): EntityTables; context(): EntityInsertionContext };
  readonly effects?: {
    readonly projectiles: Projectile[];
    readonly areaGraphics: AreaGraphic[];
    context(): EffectContext;
    elapsed(): number;
  };
  readonly camera?: {
    inputs(): CameraFrameInputs;
    readonly pose: CameraPose;
    write(frame: CameraFrame): void;
  };
  readonly frameSetup?: {
    inputs(): FrameSetupInputs;
    readonly apply: {
      setClip(clip: NonNullable<ReturnType<typeof viewportClip>>): void;
      setPickWindow(pointer: Point | null): void;
      sampleSkybox(at: ReturnType<typeof skyboxSamplePoint>): number;
      clear(colour: number): void;
    };
  };
  readonly renderScene?: {
    readonly renderer: SceneRenderer;
    input(): SceneWalkInput;
    beforeRender?(): void;
    afterRender?(): void;
  };
  readonly particles?: {
    particles(): (Particle | null)[];
    state(): BlendArguments[1];
    target(): BlendArguments[2];
    projection(): BlendArguments[3];
  };
  readonly overlay?: { readonly stages: WorldOverlayStages; state(): WorldOverlayState };
  readonly host?: Pick<RenderWorldStages, "mediaBanner" | "onCameraPitchChanged">;
}

/**
 * Spreading undefined adds no key, so a feature that is left out leaves no stub behind. Which
 * features exist is settled in this call; one that is added to the context afterwards needs a new
 * call. Where two parts name the same stage the later one wins, and `host` comes first.
 */
export const renderWorldStages = (context: RenderWorldContext): RenderWorldStages => ({
  ...context.host,
  ...(context.insertion && insertionStages(context.insertion)),
  ...(context.effects && effectStages(context.effects)),
  ...(context.camera && cameraStages(context.camera)),
  ...(context.frameSetup && frameSetupStage(context.frameSetup)),
  ...(context.renderScene && sceneStage(context.renderScene)),
  ...(context.particles && particleStage(context.particles)),
  ...(context.overlay && overlayStage(context.overlay)),
});

/**
 * Takes the undefined off an optional member, so the builders below can destructure their feature
 * without a check; the `&&` in `renderWorldStages` has made that check already.
 */
type Feature<Name extends keyof RenderWorldContext> = NonNullable<RenderWorldContext[Name]>;

/**
 * Each of the four steps calls `tables()` and `context()` anew, so players or npcs that change
 * between two steps of a frame are seen by the later one.
 */
const insertionStages = ({ tables, context }: Feature<"insertion">): RenderWorldStages => ({
  showPrioritisedPlayers() {
    const { localPlayer, localIndex } = tables();
    showPrioritisedPlayers(context(), localPlayer, localIndex);
  },
  showOtherPlayers() {
    const { players, playerIndices, playerCount } = tables();
    showOtherPlayers(context(), players, playerIndices, playerCount);
  },
  showOtherNpcs() {
    const { npcs, npcIndices, npcCount } = tables();
    showOtherNpcs(context(), npcs, npcIndices, npcCount);
  },
  showPrioritisedNpcs() {
    const { npcs, npcIndices, npcCount } = tables();
    showPrioritisedNpcs(context(), npcs, npcIndices, npcCount);
  },
});

/**
 * The two arrays are held from here on, while the context and the elapsed time are asked for again
 * by each step.
 */
const effectStages = ({
  areaGraphics,
  context,
  elapsed,
  projectiles,
}: Feature<"effects">): RenderWorldStages => ({
  processProjectiles: () => processProjectiles(projectiles, context(), elapsed()),
  processStillGraphic: () => processAreaGraphics(areaGraphics, context(), elapsed()),
});

/**
 * The two steps share `frame` through the closure: `deriveCamera` computes it and `quake` uses it
 * later in the frame. Each set of stages has a `frame` of its own.
 */
function cameraStages({ inputs, pose, write }: Feature<"camera">): RenderWorldStages {
  let frame: CameraFrame | null = null;
  return {
    deriveCamera() {
      frame = deriveCameraFrame(inputs());
      // The pose gets `frame.restore` here, not `frame.camera`, which only `quake` writes.
      // Whatever reads the pose between the two steps sees the `restore` values.
      writePose(pose, frame.restore);
      write(frame);
    },
    quake() {
      // Nothing happens before the first `deriveCamera`, as there is no frame yet. Afterwards this
      // writes the camera derived last, so `deriveCamera` has to run first in each frame, or the
      // pose of the frame before comes back.
      if (frame) writePose(pose, frame.camera);
    },
  };
}

const frameSetupStage = ({ inputs, apply }: Feature<"frameSetup">): RenderWorldStages => ({
  frameSetup() {
    // `at` gathers what isn't named here: the player's position and the base.
    const { resized, viewport, pointer, camera, gpu, skybox, ...at } = inputs();
    const clip = viewportClip(resized, viewport);
    // Without a clip the host isn't called, and the one it has stays in force. The pick window
    // below differs: null is handed over as well, so the host learns that there is none.
    if (clip) apply.setClip(clip);
    apply.setPickWindow(cursorPickWindow(pointer.x, pointer.y, viewport));
    const sky = skyboxSamplePoint(camera, at.playerX, at.playerY, at.baseX, at.baseY);
    // The sample is an argument, so it is taken before the clear and in every frame, whatever
    // `gpu` and `skybox` say; those two only go into the choice of the colour.
    apply.clear(backgroundColour(gpu, skybox, apply.sampleSkybox(sky)));
  },
});

/**
 * The input is asked for after `beforeRender`, so what that hook changes still reaches the walk.
 * `afterRender` is skipped if the renderer throws, so it can't be relied on to undo what
 * `beforeRender` did.
 */
const sceneStage = (scene: Feature<"renderScene">): RenderWorldStages => ({
  renderScene() {
    scene.beforeRender?.();
    scene.renderer.render(scene.input());
    scene.afterRender?.();
  },
});

/**
 * State, target and projection are fetched together with the particles, right before blending, so
 * a target replaced since the last frame is picked up.
 */
const particleStage = (blend: Feature<"particles">): RenderWorldStages => ({
  blendParticles() {
    blendParticles(blend.particles(), blend.state(), blend.target(), blend.projection());
  },
});

/**
 * The state is read at each draw, whereas `stages` stays the one given at the start.
 */
const overlayStage = ({ stages, state }: Feature<"overlay">): RenderWorldStages => ({
  drawOverlay: () => drawWorldOverlay(state(), stages),
});
