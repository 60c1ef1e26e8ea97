// What the server tells the player about himself: skills, condition, rights and what others' lines he sees.

export const SKILL_COUNT = 26;
export const PLAYER_OPTION_COUNT = 5;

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
interface PlayerOptions {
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
  readonly playerOptions: PlayerOptions;
  /** The varps. */
  readonly settings: Int32Array;
  /** The interface of the player's book of prayers or curses. */
  prayerInterfaceType: number;
}
