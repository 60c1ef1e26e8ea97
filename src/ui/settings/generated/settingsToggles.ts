/*
 * Ties checkboxes of the options interface to boolean settings, as plain data without logic of its
 * own. Whoever handles a click can look up the component here to learn which setting it stands
 * for, whether it may change and what must be redone afterwards. The names are typed by the keys
 * of the settings file's defaults, so a row with an unknown setting doesn't compile.
 */
import type { SettingName } from "../settingsFile";

/** What has to be done again after some settings change. */
export type SettingFollowUp = "loadRegion" | "renderedMapScene" | "updateDrawDistance";

export interface SettingToggle {
  readonly setting: SettingName;
  /** The checkbox of the options interface. */
  readonly component: number;
  /** A click leaves the setting as it is. */
  readonly fixed?: true;
  /**
   * Left out where a change needs none of these steps, as for TOOLTIP_HOVER.
   */
  readonly followUp?: SettingFollowUp;
}

/**
 * No setting and no component id occurs twice, so a search by either finds one row at most. The
 * ids don't follow the order of the rows, and 35826 lies far from the rest, so an id can't be
 * worked out from a row's position.
 */
export const SETTING_TOGGLES: readonly SettingToggle[] = [
  { setting: "TOOLTIP_HOVER", component: 41822 },
  { setting: "GROUND_BLENDING", component: 41813, followUp: "loadRegion" },
  { setting: "PARTICLES", component: 41843 },
  { setting: "X10_HITS", component: 41816 },
  { setting: "ANIMATE_TEXTURES", component: 41819 },
  { setting: "NAMES_ABOVE_ITEMS", component: 41837 },
  { setting: "HD_MINI_MAP", component: 41810, followUp: "renderedMapScene" },
  { setting: "SHIFT_CLICK_DROP", component: 41825 },
  { setting: "DISPLAY_SKILL_ORBS", component: 41840 },
  { setting: "XP_COUNTER_VARN", component: 41846 },
  { setting: "HP_OVERLAY", component: 41849 },
  { setting: "VIEW_STATS", component: 41852 },
  { setting: "COMPARE_ITEMS", component: 41855 },
  { setting: "SUMMON_NPC_OPTION", component: 41858 },
  { setting: "TWEENING", component: 41861 },
  { setting: "SAVE_INPUT", component: 41864 },
  { setting: "RESIZABLE_CLOSE_TABS", component: 41867 },
  { setting: "IDLE_PLAYER_ANIMATIONS", component: 41870 },
  { setting: "IDLE_NPC_ANIMATIONS", component: 41873 },
  { setting: "IDLE_OBJECT_ANIMATIONS", component: 41876, followUp: "loadRegion" },
  { setting: "GROUND_DECORATIONS", component: 41879, fixed: true },
  { setting: "EXTRA_DRAW_DISTANCE", component: 41882, followUp: "updateDrawDistance" },
  { setting: "STATUS_BARS", component: 41885 },
  { setting: "SKYBOX", component: 41888 },
  { setting: "RENDER_PLAYERS", component: 41891 },
  { setting: "ESC_EXIT_INTERFACE", component: 35826 },
  { setting: "NAMES_ABOVE_HEAD_PLAYERS", component: 41831 },
  { setting: "NAMES_ABOVE_HEAD_NPCS", component: 41834 },
  { setting: "CHAT_CENSOR", component: 41828 },
  { setting: "FOG", component: 41807 },
  { setting: "TRANSPARENT_CHATBOX", component: 41894 },
  { setting: "SLAYER_OVERLAY", component: 41897 },
  { setting: "HM3_HITSPLATS", component: 41900 },
];
