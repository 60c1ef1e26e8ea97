// What closes over the whole picture: a black pane, and a fade to black and back. No packet starts
// the fade.
import type { Raster2D } from "../../rendering/pixels/Raster2D";

const BLACK = 0;
const OPAQUE = 256;

const PANE_STEP = 2;
const PANE_MAX = 255;

/** The black pane, which comes up for a single frame at a time. */
interface BlackPane {
  drawPane: boolean;
  paneOpacity: number;
  /** It grows lighter. */
  minus: boolean;
  /** It has been at its lightest. */
  timesLooped: boolean;
}

export const newBlackPane = (): BlackPane => ({
  drawPane: false,
  paneOpacity: 0,
  minus: false,
  timesLooped: false,
});

export function drawBlackPane(pane: BlackPane, raster: Raster2D): void {
  if (pane.paneOpacity >= PANE_MAX) pane.minus = true;
  if (pane.paneOpacity <= 0) {
    pane.minus = false;
    pane.timesLooped = true;
  }
  pane.paneOpacity += pane.minus ? -PANE_STEP : PANE_STEP;
  raster.alphaFillRect(0, 0, raster.width, raster.height, BLACK, pane.paneOpacity);
  if (pane.timesLooped) pane.drawPane = false;
}

/** When the picture begins to grow dark, is black, grows light again and has done so, in ticks. */
interface FadeTransition {
  readonly fadeInStartCycle: number;
  readonly fadeInEndCycle: number;
  readonly hiddenEndCycle: number;
  readonly fadeOutEndCycle: number;
}

export function drawFadeTransition(
  fade: Readonly<FadeTransition>,
  loopCycle: number,
  raster: Raster2D,
): void {
  if (fade.fadeOutEndCycle < loopCycle) return;
  const opacity = Math.min(Math.max(fadeOpacity(fade, loopCycle), 0), OPAQUE);
  raster.opacityFillRect(0, 0, raster.width, raster.height, BLACK, opacity);
}

function fadeOpacity(fade: Readonly<FadeTransition>, loopCycle: number): number {
  const { fadeInStartCycle, fadeInEndCycle, hiddenEndCycle, fadeOutEndCycle } = fade;
  if (loopCycle < fadeInEndCycle) {
    return Math.trunc(
      ((loopCycle - fadeInStartCycle) * OPAQUE) / (fadeInEndCycle - fadeInStartCycle),
    );
  }
  if (loopCycle === fadeInEndCycle) return OPAQUE;
  if (loopCycle <= hiddenEndCycle) return PANE_MAX;
  const share = (loopCycle - hiddenEndCycle) / (fadeOutEndCycle - hiddenEndCycle);
  return PANE_MAX - Math.trunc(share * OPAQUE);
}
