// What this page shows a party of its dungeon: an overlay over the 3D view, and a map in an interface.
import { ev5Sprites } from "../../src/app/ev5SpriteRoot";
import type { Raster2D } from "../../src/rendering/pixels/Raster2D";
import { drawDelvingMap } from "../../src/ui/hud/delvingMap";
import { type DelvingDrawContext, drawDelvingOverlay } from "../../src/ui/hud/delvingOverlay";
import type { Host } from "../host";

export type DelvingHost = Pick<
  Host,
  "boot" | "definitions" | "fonts" | "icons" | "input" | "menu" | "screen" | "ui"
>;

export function dungeonOverlay(host: DelvingHost & Pick<Host, "phone">): () => void {
  const context = drawContext(host, host.screen.raster);
  const { phone, ui } = host;
  return () => drawDelvingOverlay(ui.delving, context, phone?.mobileUiLayout().hud.dungeon);
}

/** Draws the map with its top-left corner at a point. */
export function dungeonMap(host: DelvingHost, raster: Raster2D): (x: number, y: number) => void {
  const context = drawContext(host, raster);
  return (x, y) => drawDelvingMap(host.ui.delving, context, x, y);
}

function drawContext(host: DelvingHost, raster: Raster2D): DelvingDrawContext {
  const { boot, definitions, icons, input, menu, screen } = host;
  const sprites = ev5Sprites(() => boot.archives?.sprites_hm2 ?? null, icons.icon);
  return {
    raster,
    viewportWidth: screen.layout.viewport.width,
    sprite: sprites.legacySprite,
    keyIcon: (id) => icons.icon(id, 1, 0),
    itemName: (id) => definitions.itemDefinition(id)?.name ?? null,
    fonts: host.fonts,
    menu,
    mouse: input.mouse.sampled,
  };
}
