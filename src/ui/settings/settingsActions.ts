// The varps that hold options of the client itself. Most are read where they count; a few act at once.
import type { InterfaceStackState } from "../state/interfaceStack";
import { SHADOW_BRIGHTNESS, SHADOW_VARP } from "./clientSettings";

export const OptionVarp = {
  Brightness: SHADOW_VARP,
  SaveSettings: 169,
  LeftClickOpensMenu: 170,
  ChatEffectsOff: 171,
  Running: 173,
  SplitPrivateChat: 287,
  InsertMode: 304,
} as const;

interface OptionStages {
  setBrightness(brightness: number): void;
  clearItemIcons(): void;
  saveSettings(): void;
  toggleRunning(): void;
}

/** Acts on a varp that has just changed. */
export function handleActions(
  varp: number,
  varps: Int32Array,
  stack: Pick<InterfaceStackState, "inputTaken">,
  stages: OptionStages,
): void {
  switch (varp) {
    case OptionVarp.Brightness: {
      const brightness = SHADOW_BRIGHTNESS.get(varps[varp]);
      if (brightness !== undefined) stages.setBrightness(brightness);
      stages.clearItemIcons();
      break;
    }
    case OptionVarp.SaveSettings:
      stages.saveSettings();
      break;
    case OptionVarp.Running:
      // Only changes get here, so the old value doesn't matter.
      stages.toggleRunning();
      break;
    case OptionVarp.SplitPrivateChat:
      stack.inputTaken = true;
      break;
  }
}
