// The player's own state, as the server's small state packets set it.

export const SKILL_COUNT = 26;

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

export interface StatusState {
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

export interface SessionState {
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
