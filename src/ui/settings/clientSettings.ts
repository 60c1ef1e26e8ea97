// Ties the stored settings to the checkboxes of the game's options interface, each of which shows a
// varp: at load the varps take the stored state, a click flips the stored flag.

import type { Widget } from "../components/widget";
import {
  SETTING_TOGGLES,
  type SettingFollowUp,
  type SettingToggle,
} from "./generated/settingsToggles";
import type { SettingFlags } from "./settingsFile";

/** The varp of the screen-shadow setting, and the texture brightness for each of its choices. */
export const SHADOW_VARP = 166;
export const SHADOW_BRIGHTNESS: ReadonlyMap<number, number> = new Map([
  [1, 0.9],
  [2, 0.8],
  [3, 0.7],
  [4, 0.6],
]);

const BY_WIDGET: ReadonlyMap<number, SettingToggle> = new Map(
  SETTING_TOGGLES.map((toggle) => [toggle.component, toggle]),
);

class SettingsError extends Error {
  override readonly name = "SettingsError";
}

export interface WidgetLookup {
  widget(id: number): Widget | null;
}

type SettingStages = { save(): void } & { [Stage in SettingFollowUp]?: () => void };

/** Flips the setting behind a clicked checkbox; false when the component isn't one. */
export function clickSettingToggle(
  componentId: number,
  flags: Partial<SettingFlags>,
  stages: SettingStages,
): boolean {
  const toggle = BY_WIDGET.get(componentId);
  if (!toggle) return false;
  if (toggle.fixed) return true;
  flags[toggle.setting] = !flags[toggle.setting];
  stages.save();
  if (toggle.followUp) stages[toggle.followUp]?.();
  return true;
}

/** Sets the varp of every enabled setting's checkbox to 1 and answers those varps. */
export function applySettings(
  enabled: Partial<SettingFlags>,
  widgets: WidgetLookup,
  varps: Int32Array,
): number[] {
  const applied: number[] = [];
  for (const { setting, component } of SETTING_TOGGLES) {
    if (enabled[setting] !== true) continue;
    const varp = settingVarp(component, widgets);
    if (!(varp >= 0 && varp < varps.length)) {
      throw new SettingsError(
        `widget ${component} names varp ${varp}; there are ${varps.length} varps`,
      );
    }
    varps[varp] = 1;
    applied.push(varp);
  }
  return applied;
}

/** The varp that a checkbox shows: the operand of its first value script. */
function settingVarp(componentId: number, widgets: WidgetLookup): number {
  const widget = widgets.widget(componentId);
  if (!widget) throw new SettingsError(`the interface cache has no widget ${componentId}`);
  const row = widget.valueIndexArray?.[0];
  if (!row) throw new SettingsError(`widget ${componentId} has no value-index rows`);
  if (row.length < 2) {
    throw new SettingsError(
      `widget ${componentId}'s first value-index row has ${row.length} entries`,
    );
  }
  return row[1];
}

/** Puts the screen-shadow choice into its varp and answers its brightness, null when it has none. */
export function applyShadow(
  shadowIndex: number,
  varps: Int32Array,
  stages: { setBrightness?: ((brightness: number) => void) | undefined },
): number | null {
  if (varps.length <= SHADOW_VARP) {
    throw new SettingsError(
      `the screen shadow is varp ${SHADOW_VARP}; there are ${varps.length} varps`,
    );
  }
  varps[SHADOW_VARP] = shadowIndex;
  const brightness = SHADOW_BRIGHTNESS.get(shadowIndex);
  if (brightness === undefined) return null;
  stages.setBrightness?.(brightness);
  return brightness;
}
