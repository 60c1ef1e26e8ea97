// One frame of the page: the screen that the router picks, or the loading bar until there is one.
import { type DrawStages, runDraw } from "../src/client/drawRouter";
import { displayedPercentage } from "../src/client/loadProcess";
import { drawBootBar } from "./bootBar";
import type { Complete } from "./complete";
import { firstFrame } from "./firstFrame";
import { timePass } from "./frameTiming";
import { gameScreen } from "./gameDraw";
import type { Host } from "./host";
import { status } from "./page";
import { noteMinimapWalks, rebuildMinimap } from "./wiring/minimapDraw";

/**
 * Counted in logic ticks, not in frames: at fifty ticks a second the status is renewed about every
 * 2.4 seconds, however fast the page draws.
 */
const STATUS_EVERY_TICKS = 120;

/** The page's draw; the stages of each screen are made once. */
export function hostDraw(host: Host): () => void {
  const { running } = host;
  const { raster, surface } = host.screen;
  // A function, because the boot's progress moves on between frames: each caller gets the text and
  // percentage of that moment.
  const progress = () => ({
    text: host.boot.progress.text,
    percentage: displayedPercentage(host.boot.progress.percentage),
  });
  // Built once, before there is a login screen, so the login stage looks up `host.login` on each
  // call and draws nothing while it is null.
  const stages: DrawStages = {
    loginScreen: () => host.login?.draw(raster, progress()),
    gameScreen: gameScreen(host),
    present: () => {
      running.framesPresented++;
      timePass("present", () => surface.present());
    },
    report: (error) => host.reportFrameError("game draw threw", error),
  } satisfies Complete<
    DrawStages,
    "errorScreen" | "sound" | "hostFrame" | "updateCamera" | "lobbyScreen"
  >;

  const prepareFirstFrame = firstFrame(host);
  return () => {
    // Meanwhile the canvas keeps what it shows.
    if (prepareFirstFrame()) return;
    // Frames that the first-frame preparation holds back have returned above and aren't counted.
    running.framesDrawn++;
    noteMinimapWalks(host);
    rebuildMinimap(host);
    const screen = runDraw(running.router, stages, host.input.scrollDrag, false);
    running.screen = screen;
    host.input.mouse.frameDrawn();
    // Until the login screen exists, the bar is drawn after the router has run, so it lies over
    // whatever that left in the raster. It needs its own present, which `framesPresented` doesn't
    // count. The font is null until the load has delivered it.
    if (!host.login) {
      const { text, percentage } = progress();
      drawBootBar(raster, host.boot.assets.fonts.get("newBoldFont") ?? null, text, percentage);
      surface.present();
    }
    // Draws that fall between the same two ticks see the same count, so at tick 240 the message
    // may be written more than once.
    if (running.ticks % STATUS_EVERY_TICKS === 0) {
      const { text, percentage } = progress();
      const message = host.login?.state.message;
      status(
        `${text} ${percentage}% · gameState ${running.router.gameState} · screen ${screen}` +
          (message ? ` · ${message}` : ""),
      );
    }
  };
}
