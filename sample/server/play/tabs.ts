// The side tabs: what each shows, by the numbers of the client.

import { COMBAT_TAB } from "../../content/interfaces/fighting/combat";
import { PRAYER_BOOK } from "../../content/interfaces/fighting/prayers";
import { SPELL_BOOK } from "../../content/interfaces/fighting/spells";
import { INVENTORY_TAB, WORN_TAB } from "../../content/interfaces/goods/belongings";
import { DEEDS_TAB } from "../../content/interfaces/journal/deeds";
import { JOURNAL_TAB } from "../../content/interfaces/journal/journal";
import { LOGOUT, LOGOUT_TAB } from "../../content/interfaces/logout";
import { EMOTES_TAB } from "../../content/interfaces/self/emotes";
import { SKILLS_TAB, SKILLS_WINDOW } from "../../content/interfaces/self/skills";
import {
  ALL_SETTINGS,
  OPTIONS_TAB,
  RUNNING,
  SETTINGS_WINDOW,
} from "../../content/interfaces/settings";
import { CLAN_TAB } from "../../content/interfaces/together/choir";
import { COMPANION_TAB, COMPANION_TAB_OF_FRAME } from "../../content/interfaces/together/company";
import { FRIENDS_TAB, IGNORED_TAB } from "../../content/interfaces/together/friends";
import type { GamePacket } from "../packets/packet";
import { logout } from "../packets/session";
import { sideTab } from "../packets/status";
import type { Player } from "./Player";

/**
 * Named and exported because other code can refer to these two places. The remaining ones appear
 * only as numbers in TABS.
 */
export const JOURNAL_PLACE = 2;
export const INVENTORY_PLACE = 3;

/**
 * From the place of a tab to the interface shown there. Each place may appear once: in a Map a
 * second entry with the same number would silently replace the first. The companion has two
 * places, 13 and 15, with an interface for each.
 */
const TABS = new Map([
  [0, COMBAT_TAB],
  [1, SKILLS_TAB],
  [JOURNAL_PLACE, JOURNAL_TAB],
  [14, DEEDS_TAB],
  [INVENTORY_PLACE, INVENTORY_TAB],
  [4, WORN_TAB],
  [5, PRAYER_BOOK],
  [6, SPELL_BOOK],
  [7, CLAN_TAB],
  [8, FRIENDS_TAB],
  [9, IGNORED_TAB],
  [10, LOGOUT_TAB],
  [11, OPTIONS_TAB],
  [12, EMOTES_TAB],
  [13, COMPANION_TAB_OF_FRAME],
  [15, COMPANION_TAB],
]);

/**
 * One packet for each place, in the order in which TABS lists them.
 */
export const openTabs = (): GamePacket[] => [...TABS].map(([place, id]) => sideTab(place, id));

/** The buttons of the tabs that only open a window or switch something over. */
export function pressTab(player: Player, button: number): boolean {
  // The single buttons are compared first. After them, whatever lies strictly between SKILLS_TAB
  // and SKILLS_WINDOW counts as a button of the skills tab, so this relies on the numbering of the
  // interfaces: another component placed between the two would open the skills window as well.
  if (button === RUNNING) player.breath.switch();
  else if (button === ALL_SETTINGS) player.screens.open(SETTINGS_WINDOW);
  else if (button === LOGOUT) player.send(logout());
  else if (button > SKILLS_TAB && button < SKILLS_WINDOW) player.screens.open(SKILLS_WINDOW);
  else return false;
  // Reached only if one of the branches acted. An unknown button has already answered false, so
  // the caller can tell that it wasn't handled here.
  return true;
}
