import type { SettingNumber } from "../settingsFile";

/** Depths at which the fog begins and at which it hides everything. */
type FogRange = readonly [near: number, far: number];

/** What choosing an option does. Only those with a `field` are the client's own affair. */
type DropdownEffect =
  | { readonly effect: "buttonOpPair" | "buttonOpWidget" }
  | { readonly effect: "buttonOpBase"; readonly base: number }
  /** The option's index, whatever it is; it gets into the file with the next save. */
  | { readonly effect: "setIndex"; readonly field: SettingNumber }
  /** The index of one of the first options; others change nothing. */
  | { readonly effect: "setClamped"; readonly field: SettingNumber; readonly arms: number }
  | {
      readonly effect: "setMapped";
      readonly field: SettingNumber;
      readonly values: readonly number[];
    }
  | {
      readonly effect: "fogDistance";
      readonly field: SettingNumber;
      readonly fixed: readonly FogRange[];
      readonly resized: readonly FogRange[];
    };

/** By the dropdown's kind. The dropdowns of key binds have kinds as well, and no effect here. */
export const DROPDOWN_EFFECTS: ReadonlyMap<string, DropdownEffect> = new Map<
  string,
  DropdownEffect
>([
  ["UPGRADE", { effect: "buttonOpPair" }],
  ["EXPMode", { effect: "buttonOpWidget" }],
  ["Colour", { effect: "setIndex", field: "XP_COLOR" }],
  ["Position", { effect: "setIndex", field: "XP_POSITION" }],
  ["Size", { effect: "setIndex", field: "XP_SIZE" }],
  ["Speed", { effect: "setIndex", field: "XP_SPEED" }],
  ["Counter", { effect: "setIndex", field: "XP_COUNTER" }],
  ["Bar", { effect: "setIndex", field: "XP_BAR" }],
  ["MENUS", { effect: "setClamped", field: "CONTEXT_MENU_REVISION", arms: 2 }],
  ["FRAME", { effect: "setClamped", field: "GAME_FRAME_REVISION", arms: 3 }],
  ["SPLATS", { effect: "setClamped", field: "HIT_MARKS_REVISION", arms: 3 }],
  ["FOG", { effect: "setMapped", field: "FOG_COLOR", values: [0xdcdfdf, 0x40e0d0, 0x1e2222] }],
  [
    "FOGDISTANCE",
    {
      effect: "fogDistance",
      field: "FOG_DISTANCE",
      fixed: [
        [3000, 3300],
        [2900, 3100],
        [2750, 3100],
      ],
      resized: [
        [10, 20],
        [10, 20],
        [10, 20],
      ],
    },
  ],
  ["CAMERASPEED", { effect: "setClamped", field: "CAMERA_SPEED", arms: 5 }],
  ["GAMEMODEOPTION", { effect: "buttonOpBase", base: 152005 }],
  ["EXPOPTION", { effect: "buttonOpBase", base: 152010 }],
  ["PLAYEROPTION", { effect: "setClamped", field: "PLAYER_OPTIONS_ORDER", arms: 4 }],
  ["NPCOPTION", { effect: "setClamped", field: "NPC_OPTIONS_ORDER", arms: 4 }],
  ["TASK_DIFFICULTY", { effect: "buttonOpBase", base: 144050 }],
]);
