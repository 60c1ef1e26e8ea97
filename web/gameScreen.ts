// The game's screen. There is no 3D world on it yet: it says where the player stands and who is near.
import type { Host } from "./host";
import { requireFont } from "./host";

const TITLE_COLOUR = 0xffffff;
const TEXT_COLOUR = 0xffff00;
const LINE_HEIGHT = 20;

export function drawGameScreen(host: Host): void {
  const { screen, world, login } = host;
  const { raster } = screen;
  const { localPlayer, baseX, baseY, plane } = world;
  const place = `${baseX + localPlayer.pathX[0]}, ${baseY + localPlayer.pathY[0]}, plane ${plane}`;
  const around = `Nearby players: ${world.playerIndices.length}, characters: ${world.npcIndices.length}`;

  raster.resetClip();
  raster.clear();
  const font = requireFont(host, "newBoldFont");
  const message = login?.state.message ?? "";
  const lines = [localPlayer.name || "Entering the world…", place, around, message];
  const top = (raster.height >> 1) - LINE_HEIGHT;
  lines.forEach((line, row) => {
    const x = (raster.width - font.measure(line)) >> 1;
    font.draw(raster, line, x, top + row * LINE_HEIGHT, row === 0 ? TITLE_COLOUR : TEXT_COLOUR);
  });
}
