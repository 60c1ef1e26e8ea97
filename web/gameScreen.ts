// The game's screen: the world, or a line that says why there is none.
import type { Font } from "../src/rendering/font";
import type { Raster2D } from "../src/rendering/Raster2D";
import { timePass } from "./frameTiming";
import { type Host, requireFont } from "./host";
import { prepareWorldDraw, worldDrawer } from "./wiring/worldDraw";

const LOADING_MAP = "Loading the map...";
const NOTICE_COLOUR = 0xffffff;
const NOTICE_PADDING = 10;

/** Draws a frame of the game; made once. */
export function gameScreen(host: Host): () => void {
  const drawWorld = worldDrawer(host);
  return () => {
    if (host.maps.ready) timePass("world", drawWorld);
    else prepareWorldDraw(host);
    const notice = noticeOf(host);
    if (notice) drawNotice(host.screen.raster, requireFont(host, "newBoldFont"), notice);
  };
}

function noticeOf({ game, login, maps }: Host): string | null {
  // The world stands still then, so the player must learn why.
  if (game.client && !game.client.state.loggedIn) return login?.state.message || null;
  return maps.ready ? null : LOADING_MAP;
}

/** A line in a box, over the middle of what was drawn before. */
function drawNotice(raster: Raster2D, font: Font, text: string): void {
  const width = font.measure(text) + 2 * NOTICE_PADDING;
  const height = font.ascent + 2 * NOTICE_PADDING;
  const x = (raster.width - width) >> 1;
  const y = (raster.height - height) >> 1;
  raster.resetClip();
  raster.fillRect(x, y, width, height, 0);
  font.draw(raster, text, x + NOTICE_PADDING, y + height - NOTICE_PADDING, NOTICE_COLOUR);
}
