// Three lines for developers: where the player is, what the scene holds, and how to get around.
import { SCENE_SIZE, TILE_SHIFT } from "../src/map/sceneSize";
import type { Host } from "./host";

const COLOUR = 0xffff00;
const LEFT = 8;
const LINE_HEIGHT = 14;
const TOP = 2;
/** On a phone the lines stand at the bottom, as the top belongs to the panels. */
const MOBILE_BOTTOM = 8;

export function drawDebugText({ boot, camera, maps, screen, world }: Host): void {
  const font = boot.assets.fonts.get("newSmallFont");
  if (!font) return;
  const { localPlayer, baseX, baseY, plane } = world;
  const { pitch, yaw } = camera.angles;
  const lines = [
    `${baseX + tileOf(localPlayer.x)}, ${baseY + tileOf(localPlayer.y)} · plane ${plane}`,
    `${maps.tilesBuilt} tiles · ${maps.locsPlaced} locs · yaw ${yaw} pitch ${pitch}`,
    "click to walk · arrows turn and tilt · type to chat",
  ];
  const { mobile, canvasHeight } = screen.layout;
  const top = mobile ? canvasHeight - MOBILE_BOTTOM - lines.length * LINE_HEIGHT : TOP;
  lines.forEach((line, row) => {
    font.draw(screen.raster, line, LEFT, top + LINE_HEIGHT * (row + 1), COLOUR);
  });
}

const tileOf = (fine: number): number => Math.min(Math.max(fine >> TILE_SHIFT, 0), SCENE_SIZE - 1);
