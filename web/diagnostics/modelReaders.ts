// Which models were decoded, which are missing, and what became of the scripts of interfaces.
import { modelDecodeStats } from "../../src/rendering/models/files/modelBuild";
import { aspectStats } from "../../src/ui/components/aspectStats";
import type { Host } from "../host";

const MISSING_COMPONENTS = 12;

export const modelReaders = (host: Host) => ({ models: models(host), aspect: aspect(host) });

function models({ boot, models }: Host) {
  const { byFormat, byFormatFailed, failures, missing, missingSamples, samples } = modelDecodeStats;
  const arms = Object.entries(boot.archives ?? {}).flatMap(([name, archive]) => {
    const counts = archive.demandArms();
    return counts ? [[name, { ...counts }]] : [];
  });
  return {
    byFormat: { ...byFormat },
    byFormatFailed: { ...byFormatFailed },
    missing,
    missingSamples: [...missingSamples],
    byteMisses: Object.fromEntries(models.files.misses),
    demandArms: Object.fromEntries(arms),
    failures,
    failureSamples: [...samples],
  };
}

/** Null until the scripts have been given to their components. */
function aspect({ scripts, widgets }: Host) {
  const { attached } = scripts;
  if (!attached) return null;
  const { missingComponents } = attached;
  return {
    attached: attached.attached,
    missingComponents: missingComponents.length,
    missingComponentIds: missingComponents.slice(0, MISSING_COMPONENTS),
    // Every component has all of the fields.
    unknownFields: [],
    stubbedHooks: ["aspectInitializer", "updateLayout"],
    ...aspectStats,
    sprites: { ...widgets.scriptSprites },
  };
}
