// Applies the options that the player has set in the game's interfaces.
import { buildPalette } from "../../src/rendering/triangles/palette";
import { handleActions } from "../../src/ui/settings/settingsActions";
import type { Host } from "../host";

/** Acts on a varp that has just changed. */
export function applyOption(host: Host, varp: number): void {
  const { icons, saveSettings, ui } = host;
  handleActions(varp, ui.settings, ui.stack, {
    setBrightness: (brightness) => setBrightness(host, brightness),
    clearItemIcons: icons.clear,
    saveSettings,
    toggleRunning() {
      ui.session.running = !ui.session.running;
    },
  });
}

function setBrightness({ boot, icons, widgets, worldDraw }: Host, brightness: number): void {
  const palette = buildPalette(brightness);
  boot.assets.textures?.setBrightness(brightness);
  worldDraw.render.raster.palette = palette;
  widgets.models.setPalette(palette);
  icons.setPalette(palette);
}
