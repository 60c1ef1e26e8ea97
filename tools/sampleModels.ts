// The definitions and models of the sample world, wired as in the page.
import { newFrameStore, newSkeletonStore } from "../src/app/animationStores";
import { wireDefinitions } from "../web/wiring/definitions";
import { wireModels } from "../web/wiring/models";
import type { SampleClient } from "./sampleClient";

export function sampleModels({ boot }: Pick<SampleClient, "boot">) {
  const definitions = wireDefinitions(boot);
  const frames = newFrameStore(() => boot.archives);
  const skeletons = newSkeletonStore(() => boot.archives);
  const maps = () => ({ sequenceFrames: () => frames, skeletonStore: () => skeletons });
  return { definitions, models: wireModels({ boot, definitions, maps }) };
}
