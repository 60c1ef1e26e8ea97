/*
 * Runs single frames through renderWorld with hooks that record what they are given. The frame
 * works on one mutable state, so the tests compare that state after the call with what the hooks
 * saw during it. A hook that is left out is skipped, which lets a test supply just the stages it
 * is about. The last test builds its stages with renderWorldStages from a host's camera and frame
 * setup instead of writing them by hand.
 */
import { expect, test } from "vitest";
import { renderWorldStages } from "../../../src/app/renderWorldRoot";
import { heightMapFor, tileFlagsFor } from "../../../src/map/groundHeight";
import { Scene } from "../../../src/map/Scene";
import { newCameraPose } from "../../../src/scene/camera/cameraPose";
import { beginQuake, newQuakeState, QUAKE_ALTITUDE } from "../../../src/scene/camera/cameraShake";
import { type RenderWorldState, renderWorld } from "../../../src/scene/frame/renderWorld";

const state = (changed: Partial<RenderWorldState> = {}): RenderWorldState => ({
  entityTick: 0,
  player: null,
  destX: 50,
  destY: 60,
  loggedIn: true,
  mediaMode: false,
  camera: newCameraPose(),
  ...changed,
});

test("what a frame does to the camera after it was placed ends with the frame", () => {
  const world = state();
  const pitches: number[] = [];
  renderWorld(world, {
    deriveCamera: () => {
      world.camera.pitch = 300;
    },
    // The pose to return to must be taken after deriveCamera and before this: the scene sees 300 +
    // 20, and the 300 remains.
    quake: () => {
      world.camera.pitch += 20;
    },
    renderScene: () => pitches.push(world.camera.pitch),
  });
  expect([...pitches, world.camera.pitch]).toEqual([320, 300]);
});

test("the mark of the walk goes once the player stands there", () => {
  // A player of size 2 has its centre one whole tile from its south-west corner, so tile 50 gives
  // 51 * 128 = 6528.
  const at = (tileX: number, tileY: number) =>
    state({ player: { fineX: (tileX + 1) * 128, fineY: (tileY + 1) * 128, size: 2 } });
  const reached = at(50, 60);
  const onTheWay = at(50, 59);
  renderWorld(reached, {});
  renderWorld(onTheWay, {});
  // A mark at 0, 0 means none. One matching coordinate isn't enough, as the player at 50, 59
  // shows.
  expect([reached.destX, reached.destY, onTheWay.destX, onTheWay.destY]).toEqual([0, 0, 50, 60]);
});

test("media mode shows nobody but characters, and a logged-out frame nobody at all", () => {
  const shown = (changed: Partial<RenderWorldState>) => {
    const calls: string[] = [];
    const show = (name: string) => () => calls.push(name);
    renderWorld(state(changed), {
      showPrioritisedPlayers: show("me"),
      showOtherPlayers: show("players"),
      showOtherNpcs: show("npcs"),
      showPrioritisedNpcs: show("first npcs"),
      processProjectiles: show("effects"),
    });
    return calls;
  };
  expect(shown({})).toEqual(["me", "players", "npcs", "first npcs", "effects"]);
  // Media mode also swaps the two NPC passes, so the order of the names matters here.
  expect(shown({ mediaMode: true })).toEqual(["first npcs", "npcs", "effects"]);
  expect(shown({ loggedIn: false })).toEqual(["effects"]);
});

test("a host's frame is set up inside its view, and its shake is drawn but not kept", () => {
  const scene = new Scene(3200, 3200);
  const world = state();
  const quake = newQuakeState();
  beginQuake(quake, QUAKE_ALTITUDE, 10, 0, 0);
  const drawn: unknown[] = [];
  const stages = renderWorldStages({
    camera: {
      pose: world.camera,
      inputs: () => ({
        camAngleX: 200,
        camAngleY: 0,
        altitudeAdjustment: 0,
        focalAltitude: 0,
        focal: { x: 6400, y: 6400 },
        focusX: 6400,
        focusY: 6400,
        plane: 0,
        lastPitch: 0,
        locked: false,
        roofsEnabled: false,
        pitchRelaxed: false,
        // Just under 1, the top of what a random source gives, which brings the shake to its full
        // +10.
        random: () => 0.999,
        camera: newCameraPose(),
        quake,
        heights: heightMapFor(scene),
        flags: tileFlagsFor(scene),
      }),
      write: ({ camera }) => drawn.push(camera.z),
    },
    frameSetup: {
      inputs: () => ({
        resized: false,
        gpu: false,
        skybox: true,
        pointer: { x: 10, y: 10 },
        viewport: { xOffset: 4, yOffset: 4, width: 512, height: 334 },
        camera: world.camera,
        playerX: 6400,
        playerY: 6400,
        baseX: 3200,
        baseY: 3200,
      }),
      apply: {
        setClip: (clip) => drawn.push(clip.right),
        setPickWindow: (pointer) => drawn.push(pointer?.x),
        // Hands the player's tile on as the colour, so that clear shows which tile was sampled:
        // 6400 / 128 + 3200 = 3250.
        sampleSkybox: ({ playerTileX }) => playerTileX,
        clear: (colour) => drawn.push(colour),
      },
    },
  });
  renderWorld(world, stages);
  // The pose is read after the frame, when the shake is gone, hence the + 10. The clip ends at 4 +
  // 512 = 516, and the pointer is 10 - 4 = 6 inside the view.
  expect(drawn).toEqual([world.camera.z + 10, 516, 6, 3250]);
});
