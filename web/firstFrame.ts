// The first frame of a game has to decode and build all that it shows. Its parts are drawn before it, unseen
// and each in a frame of its own, so that none of them keeps the page busy for long.
import type { Host } from "./host";
import { rebuildMinimap } from "./wiring/minimapDraw";
import { drawEmptyScene, drawPopulatedScene } from "./wiring/worldDraw";

/** Answers what prepares the next part, once the map is there; it answers false when none is left. */
export function firstFrame(host: Host): () => boolean {
  const parts = [
    () => rebuildMinimap(host),
    () => drawEmptyScene(host),
    () => drawPopulatedScene(host, 0),
  ];
  return () => {
    const prepare = host.maps.ready ? parts.shift() : undefined;
    try {
      prepare?.();
    } catch {
      // It will fail again in the frame itself, and be reported.
    }
    return prepare !== undefined;
  };
}
