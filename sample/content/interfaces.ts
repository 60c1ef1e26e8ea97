// The interfaces that ship beside the page, and the pictures that they are made of.
import { InterfaceFiles } from "../encode/interfaces";
import { inventoryTab, wornTab } from "./interfaces/belongings";
import { combatTab } from "./interfaces/combat";
import { friendsTab, ignoredTab } from "./interfaces/friends";
import { logoutTab } from "./interfaces/logout";
import { optionsTab, settingsWindow } from "./interfaces/settings";
import { skillsTab, skillsWindow } from "./interfaces/skills";

/** The client's own pictures come before. */
const FIRST_PICTURE = 3000;

export const interfaces = new InterfaceFiles(FIRST_PICTURE, [
  combatTab,
  skillsTab,
  skillsWindow,
  inventoryTab,
  wornTab,
  friendsTab,
  ignoredTab,
  logoutTab,
  optionsTab,
  settingsWindow,
]);

export const dynamicButtons = () => ({ buttons: [] });
