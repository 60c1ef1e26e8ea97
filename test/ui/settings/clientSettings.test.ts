/*
 * Checks how option checkboxes, stored flags and varps are kept in step. A click goes from a
 * component's number to its flag, then to the stages that save and follow up; applying goes the
 * other way, from the flags through the first value-index row of each checkbox to the varp it
 * shows. The screen shadow is a varp of its own that may also set the brightness.
 */
import { describe, expect, it, vi } from "vitest";
import { newWidget, type Widget } from "../../../src/ui/components/widget";
import {
  applySettings,
  applyShadow,
  clickSettingToggle,
  SHADOW_VARP,
} from "../../../src/ui/settings/clientSettings";
import { defaultSettings } from "../../../src/ui/settings/settingsFile";

function checkbox(id: number, rows: number[][] | null): Widget {
  const widget = newWidget(id, 0);
  widget.valueIndexArray = rows;
  return widget;
}

describe("a click on an options checkbox", () => {
  it("flips the flag, saves, then runs the follow-up", () => {
    const { flags } = defaultSettings();
    const calls: string[] = [];
    const save = () => calls.push(`save ${flags.GROUND_BLENDING}`);
    const stages = { save, loadRegion: () => calls.push("loadRegion") };
    expect(clickSettingToggle(41813, flags, stages)).toBe(true);
    // The note of the save already holds the flipped value, so the flag changes before it is
    // stored, and the region is loaded last.
    expect(calls).toEqual(["save false", "loadRegion"]);
    const unset = {};
    expect(clickSettingToggle(41807, unset, stages)).toBe(true);
    expect(unset).toEqual({ FOG: true });
  });

  it("leaves ground decorations, and components that aren't checkboxes, alone", () => {
    const save = vi.fn();
    const { flags } = defaultSettings();
    // True tells that the component was recognised, not that something changed: the flag and the
    // file stay as they were.
    expect(clickSettingToggle(41879, flags, { save })).toBe(true);
    expect(clickSettingToggle(41880, flags, { save })).toBe(false);
    expect(flags).toEqual(defaultSettings().flags);
    expect(save).not.toHaveBeenCalled();
  });
});

describe("applying the stored settings", () => {
  it("turns on the varps of what is enabled, in the order of the options", () => {
    // The second entry of the first row names the varp, so component 41807 shows varp 7. The row
    // after it plays no part.
    const widgets = { widget: (id: number) => checkbox(id, [[5, id - 41800, 0], [1]]) };
    const varps = new Int32Array(200);
    const enabled = { FOG: true, TOOLTIP_HOVER: true, SKYBOX: false, ROOFS: true };
    // The varps come back in the options' order, not in that of the object's keys, where FOG
    // stands first. Three flags are on but only two varps result.
    expect(applySettings(enabled, widgets, varps)).toEqual([22, 7]);
    const expected = new Int32Array(200);
    expected[7] = expected[22] = 1;
    expect(varps).toEqual(expected);
  });

  // With 200 varps the highest number is 199, so a row that names 200 is refused as well.
  it.each([
    [null, "the interface cache has no widget 41807"],
    [checkbox(41807, null), "widget 41807 has no value-index rows"],
    [checkbox(41807, [[5]]), "widget 41807's first value-index row has 1 entries"],
    [checkbox(41807, [[5, 200, 0]]), "widget 41807 names varp 200; there are 200 varps"],
  ])("refuses a checkbox that shows no varp (%#)", (widget, message) => {
    const apply = () => applySettings({ FOG: true }, { widget: () => widget }, new Int32Array(200));
    expect(apply).toThrow(message);
  });
});

it("stores the screen shadow and passes on its brightness", () => {
  const varps = new Int32Array(SHADOW_VARP + 1);
  const setBrightness = vi.fn();
  // A shadow without a brightness is still stored; null only tells that there was nothing to pass
  // on.
  expect(applyShadow(5, varps, { setBrightness })).toBeNull();
  expect(varps[SHADOW_VARP]).toBe(5);
  expect(setBrightness).not.toHaveBeenCalled();
  expect(applyShadow(2, varps, { setBrightness })).toBe(0.8);
  expect(setBrightness).toHaveBeenCalledWith(0.8);
  expect(() => applyShadow(0, new Int32Array(SHADOW_VARP), {})).toThrow("166");
});
