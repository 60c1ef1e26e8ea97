// The interfaces that ship beside the page. A record names only what differs from a blank component.

export interface Component {
  readonly id: number;
  readonly parentID?: number;
  readonly type?: number;
  readonly valueIndexArray?: readonly (readonly number[])[];
}

/** The check boxes of settings that are on from the start: loading marks each by a variable. */
const SETTINGS_ON = {
  groundBlending: 41813,
  animatedTextures: 41819,
  hoverTooltips: 41822,
  shiftClickDrop: 41825,
  particles: 41843,
  experienceCounter: 41846,
  healthOverlay: 41849,
  viewStats: 41852,
  summonNpcOption: 41858,
  tweening: 41861,
  closeTabs: 41867,
  idlePlayers: 41870,
  idleNpcs: 41873,
  idleObjects: 41876,
  groundDecorations: 41879,
  statusBars: 41885,
  renderPlayers: 41891,
  transparentChat: 41894,
  slayerOverlay: 41897,
  escapeClosesInterface: 35826,
};

const SETTINGS = 41800;
const FIRST_SETTING_VARIABLE = 8000;
const READ_VARIABLE = 5;

const settings = (): Component[] =>
  Object.values(SETTINGS_ON).map((id, at) => ({
    id,
    parentID: SETTINGS,
    valueIndexArray: [[READ_VARIABLE, FIRST_SETTING_VARIABLE + at, 0]],
  }));

export const interfaces = () => ({ widgets: settings() });

/** The interfaces' pictures, by the sums that stand for them; none so far. */
export const spriteReferences = () => ({ refs: {}, unresolved: [] });

export const dynamicButtons = () => ({ buttons: [] });
