// The icons of items, for all that shows some.
import { type ItemIconService, itemIcons } from "../../src/app/itemIconRoot";
import { ICON_PROJECTION } from "../../src/rendering/models/drawing/projection";
import type { Host } from "../host";

export interface ItemIcons extends ItemIconService {
  /** For the diagnostics: how often a pet was shown without its pose. */
  readonly unsupportedItemSteps: { bossPet: number };
}

export function wireItemIcons(host: Pick<Host, "boot" | "models" | "reportFrameError">): ItemIcons {
  const { boot, models, reportFrameError } = host;
  const unsupportedItemSteps = { bossPet: 0 };
  const icons = itemIcons({
    ...models.itemPorts,
    projection: () => ICON_PROJECTION,
    textureLoader: () => boot.assets.textures,
    onUnsupported(step) {
      unsupportedItemSteps[step]++;
    },
    report: (error) => reportFrameError("an item's icon threw", error),
  });
  return { ...icons, unsupportedItemSteps };
}
