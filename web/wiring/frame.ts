// The panels around the 3D view of this page.
import { type PassName, timePass } from "../frameTiming";
import type { Host } from "../host";
import type { StageGuard } from "../stageGuard";
import { chatAreaDraw } from "./chat";
import { minimapDraw } from "./minimap";
import { tabAreaDraw } from "./tabs";

/** Draws the panels, each in a timed pass; one that fails leaves the others their pictures. */
export function frameAreasDraw(host: Host, guard: StageGuard): () => void {
  const area = (pass: PassName, name: string, draw: () => void) => {
    const guarded = guard(name, draw);
    return () => timePass(pass, guarded);
  };
  const areas = [
    area("chatArea", "the chat box", chatAreaDraw(host)),
    area("tabArea", "the side panel", tabAreaDraw(host)),
    area("minimap", "the minimap", minimapDraw(host)),
  ];
  return () => {
    for (const draw of areas) draw();
  };
}
