// The interfaces that ship beside the page, and the pictures that they are made of.
import { InterfaceFiles } from "../encode/interfaces";
import { bankSide, bankWindow } from "./interfaces/bank";
import { barterSide, barterWindow } from "./interfaces/barter";
import { inventoryTab, wornTab } from "./interfaces/belongings";
import { choirRegister, clanTab } from "./interfaces/choir";
import { combatTab } from "./interfaces/combat";
import { companionTab, companionTabOfFrame } from "./interfaces/company";
import { curtain } from "./interfaces/curtain";
import { deedsTab } from "./interfaces/deeds";
import { mirrorWindow } from "./interfaces/design";
import { levelUp, playerSpeaks, questions, villagerSpeaks } from "./interfaces/dialogues";
import { duelParts, duelWindow } from "./interfaces/duel";
import { dyeWindow } from "./interfaces/dye";
import { emotesTab } from "./interfaces/emotes";
import { fittingWindow } from "./interfaces/fitting";
import { forgeWindow } from "./interfaces/forge";
import { friendsTab, ignoredTab } from "./interfaces/friends";
import { greetingWindow } from "./interfaces/greeting";
import { journalPage, journalTab } from "./interfaces/journal";
import { landMap } from "./interfaces/landMap";
import { logoutTab } from "./interfaces/logout";
import { noticeBoard } from "./interfaces/notices";
import { prayerBook, quickPrayers } from "./interfaces/prayers";
import { rewardPage } from "./interfaces/reward";
import { optionsTab, settingsWindow, unseenSettings } from "./interfaces/settings";
import { skillsTab, skillsWindow } from "./interfaces/skills";
import { slateSide } from "./interfaces/slate";
import { spellBook } from "./interfaces/spells";
import { todayWindow } from "./interfaces/today";
import { shopSide, shopWindow } from "./interfaces/trade";
import { letter, vaultsTab } from "./interfaces/vaults";
import { villageBook } from "./interfaces/villageBook";
import { wellWindow } from "./interfaces/well";

/** The client's own pictures come before. */
const FIRST_PICTURE = 3000;

export const interfaces = new InterfaceFiles(FIRST_PICTURE, [
  combatTab,
  skillsTab,
  skillsWindow,
  journalTab,
  journalPage,
  deedsTab,
  inventoryTab,
  wornTab,
  prayerBook,
  quickPrayers,
  spellBook,
  clanTab,
  choirRegister,
  slateSide,
  companionTab,
  companionTabOfFrame,
  emotesTab,
  friendsTab,
  ignoredTab,
  logoutTab,
  optionsTab,
  settingsWindow,
  unseenSettings,
  shopWindow,
  shopSide,
  barterWindow,
  barterSide,
  duelWindow,
  ...duelParts,
  bankWindow,
  bankSide,
  villagerSpeaks,
  playerSpeaks,
  ...questions,
  levelUp,
  rewardPage,
  noticeBoard,
  villageBook,
  forgeWindow,
  wellWindow,
  todayWindow,
  landMap,
  mirrorWindow,
  dyeWindow,
  curtain,
  greetingWindow,
  vaultsTab,
  letter,
  fittingWindow,
]);
