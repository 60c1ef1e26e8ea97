// The side tabs: what each shows, by the numbers of the client.
import { INVENTORY_TAB, WORN_TAB } from "../../content/interfaces/belongings";
import { COMBAT_TAB } from "../../content/interfaces/combat";
import { FRIENDS_TAB, IGNORED_TAB } from "../../content/interfaces/friends";
import { LOGOUT_TAB } from "../../content/interfaces/logout";
import { OPTIONS_TAB } from "../../content/interfaces/settings";
import { SKILLS_TAB } from "../../content/interfaces/skills";
import type { GamePacket } from "../packets/packet";
import { selectTab, sideTab } from "../packets/status";

const INVENTORY_PLACE = 3;

const TABS = new Map([
  [0, COMBAT_TAB],
  [1, SKILLS_TAB],
  [INVENTORY_PLACE, INVENTORY_TAB],
  [4, WORN_TAB],
  [8, FRIENDS_TAB],
  [9, IGNORED_TAB],
  [10, LOGOUT_TAB],
  [11, OPTIONS_TAB],
]);

export const openTabs = (): GamePacket[] => [
  ...[...TABS].map(([place, id]) => sideTab(place, id)),
  selectTab(INVENTORY_PLACE),
];
