/*
 * Puts projectiles into a scene graph through wireEffects, with fakes for the definitions and
 * models. The same insertion is asked for twice, before and after the map is ready, and the graph
 * and the counters are compared. One projectile has a spot animation, one is a thrown item, and
 * one has a spot animation whose model can't be fetched.
 */
import { expect, test, vi } from "vitest";
import { ItemDefinition } from "../../src/definitions/item";
import { SpotAnimationModelCache } from "../../src/definitions/models/spotAnimationModel";
import { SpotAnimationDefinition } from "../../src/definitions/spotAnimation";
import { Scene } from "../../src/map/Scene";
import { SceneGraph } from "../../src/scene/graph/SceneGraph";
import { NEW_PROJECTILE_MOTION, type Projectile } from "../../src/world/effects";
import { World } from "../../src/world/World";
import { wireEffects } from "../../web/wiring/sceneEffects";
import { partOf } from "../entities/bodyParts";

/**
 * The one file number for which the fetch below gives null.
 */
const MISSING = 404;

test("effects are in the scene once the map is ready; those without a model are counted", () => {
  const world = new World();
  const launch = (spotAnimId: number, itemId: number): Projectile => ({
    ...NEW_PROJECTILE_MOTION,
    plane: 0,
    x: 6000,
    y: 6000,
    height: 0,
    targetX: 0,
    targetY: 0,
    targetHeight: 0,
    lockOn: 1,
    spotAnimId,
    itemId,
    varn: true,
    startTick: 0,
    arriveTick: 9,
    radius: 0,
    slopeHeight: 0,
    endHeight: 0,
    recolour: -1,
    scale: 128,
    rotationSpeedX: 0,
    rotationSpeedY: 0,
    rotationSpeedZ: 0,
  });
  world.effects.projectiles.push(launch(30, -1), launch(-1, 60), launch(MISSING, -1));
  const ports = { fetch: (file: number) => (file === MISSING ? null : partOf(file)) };
  // The mesh has the number of the animation, so animation 404 leads to the missing file and
  // animation 30 to a model.
  const spotAnimation = (id: number) =>
    Object.assign(new SpotAnimationDefinition(), { id, mesh: id });
  const maps = { ready: false, graph: new SceneGraph(), scene: new Scene(0, 0) };
  const graphicSequence = vi.fn(() => null);
  const effects = wireEffects({
    world,
    maps,
    definitions: { graphicSequence, itemDefinition: () => new ItemDefinition() },
    models: {
      spots: { definition: spotAnimation, ports, cache: new SpotAnimationModelCache() },
      effectPorts: ports,
      groundItem: (id) => () => partOf(id),
    },
    // Rethrown, so that an unexpected error fails the test instead of ending as a quiet report.
    reportFrameError: (_, error) => {
      throw error;
    },
  });

  // While the map isn't ready nothing may reach the graph, and the counters stay at 0 too.
  effects.insertEffects(1);
  expect([maps.graph.multiTileLocCount, effects.stats.projectiles]).toEqual([0, 0]);
  maps.ready = true;
  effects.insertEffects(1);
  // Three projectiles are counted but only two get into the graph; the third shows up as the one
  // model miss.
  expect(maps.graph.multiTileLocCount).toBe(2);
  expect(effects.stats).toEqual({ projectiles: 3, areaGraphics: 0, modelMisses: 1 });
  // What is thrown has no animation to look up.
  expect(graphicSequence.mock.calls).toEqual([
    [30, true],
    [MISSING, true],
  ]);
});
