// The keys that players choose for the side tabs, each in a dropdown of its own. No two tabs share a key.
import type { SettingsValues } from "./settingsFile";

/** The interface in which the keys are chosen. */
export const KEY_BIND_INTERFACE = 35800;

/** The dropdown of each bind, in the order in which the settings hold them. */
const KEY_BINDS: readonly number[] = [
  ...[35814, 35818, 35822, 35824, 35813, 35817, 35821],
  ...[35823, 35812, 35816, 35820, 35811, 35815, 35819],
];

const NO_KEY = { label: "None", key: -1 } as const;
const F1 = 112;

/** The rows of each dropdown. */
const KEY_BIND_OPTIONS: readonly { readonly label: string; readonly key: number }[] = [
  NO_KEY,
  { label: "Esc", key: 27 },
  ...Array.from({ length: 12 }, (_, i) => ({ label: `F${i + 1}`, key: F1 + i })),
];

type KeyBindSettings = Pick<SettingsValues, "keyBindKeys" | "keyBindLabels">;

/** What the dropdown shows; empty for any other component. */
export const keyBindLabel = ({ keyBindLabels }: KeyBindSettings, componentId: number): string =>
  keyBindLabels[KEY_BINDS.indexOf(componentId)] ?? "";

/** Gives the dropdown's tab the key of that row, and takes it from the tab that had it. */
export function setKeyBind(
  { keyBindKeys, keyBindLabels }: KeyBindSettings,
  componentId: number,
  row: number,
): void {
  const chosen = KEY_BIND_OPTIONS[row];
  const index = KEY_BINDS.indexOf(componentId);
  if (!chosen || index === -1) return;
  keyBindLabels.forEach((label, i) => {
    if (label !== chosen.label) return;
    keyBindLabels[i] = NO_KEY.label;
    keyBindKeys[i] = NO_KEY.key;
  });
  keyBindLabels[index] = chosen.label;
  keyBindKeys[index] = chosen.key;
}
