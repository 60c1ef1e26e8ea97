// How far the load is, and what the page has to draw its panels with by now.
import { displayedPercentage } from "../../src/client/loadProcess";
import type { Host } from "../host";
import { widgetStats } from "../storeSprites";
import { chatCoverage } from "../wiring/chatBox";
import { minimapAreaCoverage } from "../wiring/minimapDraw";

export function loadReaders({ boot }: Host) {
  const { percentage, text } = boot.progress;
  return {
    percentage: displayedPercentage(percentage),
    rawPercentage: percentage,
    progressText: text,
  };
}

/** The panels lie over the world, all or none of them. */
function frameCoverage({ worldDraw }: Host) {
  const hasPanels = "drawUnfixedGame" in worldDraw.overlays;
  return { world: true, tabArea: hasPanels, chatArea: hasPanels, minimap: hasPanels };
}

/** What the stages of a frame can draw. */
export const coverage = (host: Host) => ({
  widgets: host.widgets.coverage(),
  chat: chatCoverage(host),
  minimap: minimapAreaCoverage(host),
});

type Coverage = ReturnType<typeof coverage>;

export function pictureReaders(host: Host, { chat, widgets }: Coverage) {
  const { misses, missingIds, ...icons } = host.icons.stats;
  return {
    frame: frameCoverage(host),
    widgets: { ...widgets, ...widgetStats },
    items: {
      ...icons,
      misses,
      missingIds: [...missingIds],
      unsupported: { ...host.icons.unsupportedItemSteps },
    },
    chat,
    tabStrip: host.worldDraw.tabStrip,
    widgetModels: host.widgets.models.coverage(),
  };
}
