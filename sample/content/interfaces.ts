// The interfaces that ship beside the page, and the pictures that they are made of.
import { InterfaceFiles } from "../encode/interfaces";
import { floorEnd } from "./interfaces/delving/floorEnd";
import { floorList } from "./interfaces/delving/floorList";
import { advice, darkness, gate } from "./interfaces/delving/gate";
import { rewardsShop } from "./interfaces/delving/rewards";
import { fortuneWindow } from "./interfaces/fair/fortune";
import { dealStore, voteStreak } from "./interfaces/fair/panels";
import { keshWheel, slotMachine } from "./interfaces/fair/reels";
import { prizeStrip } from "./interfaces/fair/strip";
import { taskBoard } from "./interfaces/fair/tasks";
import { prayerBook, quickPrayers } from "./interfaces/fighting/prayers";
import { spellBook } from "./interfaces/fighting/spells";
import { bankSide, bankWindow } from "./interfaces/goods/bank";
import { inventoryTab } from "./interfaces/goods/belongings";
import { dyeWindow } from "./interfaces/goods/dye";
import { fittingWindow } from "./interfaces/goods/fitting";
import { ordersWindow } from "./interfaces/goods/orders";
import { greetingWindow } from "./interfaces/greeting";
import { deedsTab } from "./interfaces/journal/deeds";
import { journalPage, journalTab } from "./interfaces/journal/journal";
import { rewardPage } from "./interfaces/journal/reward";
import { logoutTab } from "./interfaces/logout";
import { mirrorWindow } from "./interfaces/self/design";
import { emotesTab } from "./interfaces/self/emotes";
import { skillsTab, skillsWindow } from "./interfaces/self/skills";
import { optionsTab, settingsWindow, unseenSettings } from "./interfaces/settings";
import { forgeWindow } from "./interfaces/square/forge";
import { landMap } from "./interfaces/square/landMap";
import { noticeBoard } from "./interfaces/square/notices";
import { todayWindow } from "./interfaces/square/today";
import { travelWindow } from "./interfaces/square/travel";
import { villageBook } from "./interfaces/square/villageBook";
import { wellWindow } from "./interfaces/square/well";
import { levelUp, playerSpeaks, villagerSpeaks } from "./interfaces/talk/dialogues";
import { slateSide } from "./interfaces/talk/slate";
import { barterSide, barterWindow } from "./interfaces/together/barter";
import { choirRegister, clanTab } from "./interfaces/together/choir";
import { companionTab, companionTabOfFrame } from "./interfaces/together/company";
import { duelParts, duelWindow } from "./interfaces/together/duel";
import { friendsTab, ignoredTab } from "./interfaces/together/friends";
import { letter, vaultsTab } from "./interfaces/vaults";

/** The client's own pictures come before. */
const FIRST_PICTURE = 3000;

/**
 * Built once, when this module is first loaded; the imported modules have run by then, so their
 * interfaces already exist as values. The constructor gets just what stands in this list:
 * importing an interface doesn't hand it over, so a new one needs an entry here as well. An entry
 * is a single interface, but duelParts holds several and is therefore spread; without the dots a
 * nested array would stand among the interfaces. companionTab and companionTabOfFrame look alike
 * but carry different ids, 54017 and 38440, so neither entry can stand in for the other.
 */
export const interfaces = new InterfaceFiles(FIRST_PICTURE, [
  skillsTab,
  skillsWindow,
  journalTab,
  journalPage,
  deedsTab,
  inventoryTab,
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
  ordersWindow,
  barterWindow,
  barterSide,
  duelWindow,
  ...duelParts,
  bankWindow,
  bankSide,
  villagerSpeaks,
  playerSpeaks,
  levelUp,
  rewardPage,
  noticeBoard,
  villageBook,
  forgeWindow,
  wellWindow,
  todayWindow,
  landMap,
  travelWindow,
  mirrorWindow,
  dyeWindow,
  greetingWindow,
  vaultsTab,
  letter,
  fittingWindow,
  gate,
  darkness,
  advice,
  floorList,
  floorEnd,
  rewardsShop,
  taskBoard,
  fortuneWindow,
  prizeStrip,
  slotMachine,
  keshWheel,
  dealStore,
  voteStreak,
]);
