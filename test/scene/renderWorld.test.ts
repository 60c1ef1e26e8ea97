/*
 * Runs renderWorld on a small state with a few hooks and checks the order in which it calls them
 * and what it leaves behind in the state. A test passes just the hooks it needs, so a frame has to
 * work without the others.
 */
import { expect, test } from "vitest";
import { newCameraPose } from "../../src/scene/cameraPose";
import { type RenderWorldState, renderWorld } from "../../src/scene/renderWorld";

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
  // The pitch is set to 300, shaken to 320 for the scene and back at 300 afterwards. The value to
  // restore must therefore be taken after deriveCamera and before quake.
  renderWorld(world, {
    deriveCamera: () => {
      world.camera.pitch = 300;
    },
    quake: () => {
      world.camera.pitch += 20;
    },
    renderScene: () => pitches.push(world.camera.pitch),
  });
  expect([...pitches, world.camera.pitch]).toEqual([320, 300]);
});

test("the mark of the walk goes once the player stands there", () => {
  const at = (tileX: number, tileY: number) =>
    state({ player: { fineX: (tileX + 1) * 128, fineY: (tileY + 1) * 128, size: 2 } });
  const reached = at(50, 60);
  const onTheWay = at(50, 59);
  renderWorld(reached, {});
  renderWorld(onTheWay, {});
  // A reached destination becomes 0, 0, while a player one tile short keeps the mark.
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
  // Media mode also changes the order: the prioritised NPCs come before the others.
  expect(shown({ mediaMode: true })).toEqual(["first npcs", "npcs", "effects"]);
  expect(shown({ loggedIn: false })).toEqual(["effects"]);
});
