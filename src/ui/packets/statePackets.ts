// The player's own state, and the small packets in which the server sends it.
import type { InterfaceContext } from "../../protocol/interfaceContext";
import { MAX_IGNORES, type SocialState } from "../chat/socialLists";
import {
  type InterfaceStackHooks,
  type InterfaceStackState,
  setTabInterface,
} from "../components/interfaceStack";
import { type InterfaceTextContext, setWidgetText } from "../components/interfaceText";
import type { InterfaceActionState } from "../menu/interfaceActions";
import type { PanelState } from "../state/panels";

const SKILL_COUNT = 26;
/** Its level also stands in a component of its own. */
const MIRRORED_SKILL = 23;
const MIRRORED_SKILL_WIDGET = 28171;

const PRAYER_TAB = 5;
const STATS_TAB = 12;
const RUN_VARP = 173;

const PLAYER_OPTION_COUNT = 5;
const NULL_OPTION = "null";
/** In place of a spell; packets carry it with 16 bits. */
const DISABLE_AUTOCAST = 65535;

export interface SkillState {
  readonly currentExp: Int32Array;
  readonly currentLevels: Int32Array;
  /** Base levels, whatever boosts or drains them for the moment. */
  readonly maximumLevels: Int32Array;
}

export const newSkillState = (): SkillState => ({
  currentExp: new Int32Array(SKILL_COUNT),
  currentLevels: new Int32Array(SKILL_COUNT),
  maximumLevels: new Int32Array(SKILL_COUNT),
});

interface StatusState {
  venom: boolean;
  poisoned: boolean;
  /** What is left for running. */
  energy: number;
  /** Of what the player carries; some of it makes him lighter. */
  weight: number;
}

export const newStatusState = (): StatusState => ({
  venom: false,
  poisoned: false,
  energy: 0,
  weight: 0,
});

interface SessionState {
  rights: number;
  ironman: number;
  running: boolean;
  /** The special attack is armed; `currentSpec` is its energy in percent. */
  specActivated: boolean;
  currentSpec: number;
  totalXp: number;
  /** Experience gains neither show nor count. */
  blockXpGain: boolean;
  /** 2 once the friends server has loaded its lists. */
  inputTextType: number;
  drawMultiwayIcon: number;
}

export const newSessionState = (): SessionState => ({
  rights: 0,
  ironman: 0,
  running: false,
  specActivated: false,
  currentSpec: 0,
  totalXp: 0,
  blockXpGain: false,
  inputTextType: 0,
  drawMultiwayIcon: 0,
});

/** What others' chat lines pass, and which of them: 0 for all. */
export interface ChatModeState {
  publicChatMode: number;
  privateChatMode: number;
  tradeMode: number;
  duelMode: number;
  gameChatMode: number;
  /** Leaves out what the game says again and again. */
  filterMessages: boolean;
}

export const newChatModeState = (): ChatModeState => ({
  publicChatMode: 0,
  privateChatMode: 0,
  tradeMode: 0,
  duelMode: 0,
  gameChatMode: 0,
  filterMessages: false,
});

/** What the player can do with others. */
export interface PlayerOptions {
  readonly actions: (string | null)[];
  /** The option is in the menu, but no plain click runs it. */
  readonly rightClickOnly: boolean[];
}

export const newPlayerOptions = (): PlayerOptions => ({
  actions: Array<string | null>(PLAYER_OPTION_COUNT).fill(null),
  rightClickOnly: Array<boolean>(PLAYER_OPTION_COUNT).fill(false),
});

export interface PlayerState {
  readonly skills: SkillState;
  readonly status: StatusState;
  readonly session: SessionState;
  readonly chatModes: ChatModeState;
  readonly social: Pick<SocialState, "ignoreListAsLongs" | "ignoreCount">;
  readonly playerOptions: PlayerOptions;
  /** The varps. */
  readonly settings: Int32Array;
  readonly stack: InterfaceStackState;
  /** The interface of the player's book of prayers or curses. */
  prayerInterfaceType: number;
}

export interface StatePacketContext extends InterfaceTextContext {
  readonly state: PlayerState;
  readonly panels: Pick<PanelState, "tabId" | "tabInterfaceIds">;
  readonly hooks: InterfaceStackHooks;
  readonly autocast: Pick<InterfaceActionState, "autoCast" | "autocastId">;
}

type StateOperations = Pick<
  InterfaceContext,
  | "setTabInterface"
  | "switchTab"
  | "setVenom"
  | "setPoisoned"
  | "setRunEnergy"
  | "setWeight"
  | "setRights"
  | "setIronman"
  | "setRunning"
  | "setSpecActivated"
  | "setCurrentSpec"
  | "setTotalXp"
  | "setAutocast"
  | "setPlayerOption"
  | "setSkill"
  | "setInputTextType"
  | "setMultiwayIcon"
  | "setChatModes"
  | "setIgnoreList"
>;

export function statePackets(context: StatePacketContext): StateOperations {
  const { state, panels, autocast } = context;
  const { status, session, stack } = state;
  const showStats = () => {
    if (panels.tabId === STATS_TAB) stack.needDrawTabArea = true;
  };
  return {
    setTabInterface: (id, tab) => setTabInterfacePacket(context, id, tab),
    switchTab(tab) {
      if (tab >= panels.tabInterfaceIds.length) return;
      panels.tabId = tab;
      stack.needDrawTabArea = true;
      stack.tabAreaAltered = true;
    },
    setVenom(value) {
      status.venom = value > 0;
    },
    setPoisoned(value) {
      status.poisoned = value > 0;
    },
    setRunEnergy(energy) {
      status.energy = energy;
      showStats();
    },
    setWeight(weight) {
      status.weight = weight;
      showStats();
    },
    setRights(rights) {
      session.rights = rights;
    },
    setIronman(mode) {
      session.ironman = mode;
    },
    setRunning(value) {
      session.running = value > 0;
      // Not by way of the setting's action, which flips the state that has just been set.
      state.settings[RUN_VARP] = value > 0 ? 1 : 0;
    },
    setSpecActivated(value) {
      session.specActivated = value === 1;
    },
    setCurrentSpec(energy) {
      session.currentSpec = energy;
    },
    setTotalXp(total) {
      session.totalXp = total;
      session.blockXpGain = false;
    },
    setAutocast(spell) {
      autocast.autoCast = spell !== DISABLE_AUTOCAST;
      autocast.autocastId = autocast.autoCast ? spell : 0;
    },
    setPlayerOption: (option, mode, text) =>
      setPlayerOption(state.playerOptions, option, mode, text),
    setSkill: (skill, experience, level, baseLevel) =>
      setSkill(context, skill, experience, level, baseLevel),
    setInputTextType(value) {
      session.inputTextType = value;
      stack.needDrawTabArea = true;
    },
    setMultiwayIcon(value) {
      session.drawMultiwayIcon = value;
    },
    setChatModes(publicMode, privateMode, tradeMode) {
      const modes = state.chatModes;
      modes.publicChatMode = publicMode;
      modes.privateChatMode = privateMode;
      modes.tradeMode = tradeMode;
      stack.inputTaken = true;
    },
    setIgnoreList: (names) => setIgnoreList(state, names),
  };
}

function setTabInterfacePacket(
  { state, panels, hooks }: StatePacketContext,
  id: number,
  tab: number,
): void {
  if (tab >= panels.tabInterfaceIds.length) return;
  setTabInterface(panels.tabInterfaceIds, hooks, tab, id);
  state.stack.needDrawTabArea = true;
  state.stack.tabAreaAltered = true;
  // Only its own packet names the book: in between, the tab may show the choice of quick prayers.
  if (tab === PRAYER_TAB) state.prayerInterfaceType = id;
}

function setSkill(
  context: StatePacketContext,
  skill: number,
  experience: number,
  level: number,
  baseLevel: number,
): void {
  const { skills, stack } = context.state;
  stack.needDrawTabArea = true;
  if (skill >= SKILL_COUNT) return;
  skills.currentExp[skill] = experience;
  skills.currentLevels[skill] = level;
  skills.maximumLevels[skill] = baseLevel;
  if (skill === MIRRORED_SKILL) setWidgetText(context, String(baseLevel), MIRRORED_SKILL_WIDGET);
}

/** `option` counts from 1; the text "null" takes the option away. */
function setPlayerOption(
  { actions, rightClickOnly }: PlayerOptions,
  option: number,
  mode: number,
  text: string,
): void {
  if (option < 1 || option > PLAYER_OPTION_COUNT) return;
  actions[option - 1] = text.toLowerCase() === NULL_OPTION ? null : text;
  rightClickOnly[option - 1] = mode === 0;
}

function setIgnoreList({ social, stack }: PlayerState, names: readonly bigint[]): void {
  const kept = names.slice(0, MAX_IGNORES);
  social.ignoreListAsLongs.fill(0n);
  social.ignoreListAsLongs.set(kept);
  social.ignoreCount = kept.length;
  if (names.length > MAX_IGNORES) {
    throw new RangeError(`ignore list of ${names.length} exceeds ${MAX_IGNORES}`);
  }
  stack.needDrawTabArea = true;
}
