import type { Host } from "../host";

/** The look of what surrounds the minimap. Phones have one of their own, whatever the player has chosen. */
export const clusterRevision = ({ screen, settings }: Pick<Host, "screen" | "settings">): number =>
  screen.layout.mobile ? 0 : settings.numbers.GAME_FRAME_REVISION;
