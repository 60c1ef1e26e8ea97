// The world's own step of every tick: locs that the server has asked for come and go when their time is up.
import { areIdle, type LocWorld, updateLocSpawnRequests } from "../locSpawnRequests";
import type { InboundContext } from "./inboundContext";

type LocChangeContext = Pick<
  InboundContext,
  "locModelReady" | "locRender" | "objectDefinition" | "sceneLoaded" | "world"
>;

/** Moves the changes of locs on by a tick, as long as there is a whole scene to make them in. */
export function updateWorld(context: LocChangeContext): void {
  const { world } = context;
  if (world.scene === null || context.sceneLoaded?.() === false) return;
  if (areIdle(world.requests)) return;
  const locWorld: LocWorld = {
    locs: world.locs,
    collision: world.collision,
    resolve: context.objectDefinition,
    requests: world.requests,
    modelReady: context.locModelReady,
    render: context.locRender,
  };
  try {
    updateLocSpawnRequests(locWorld);
  } finally {
    world.requests = locWorld.requests;
  }
}
