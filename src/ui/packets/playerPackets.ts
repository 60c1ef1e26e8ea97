// The packets in which the server sends the player's own state: his skills, his condition and his tabs.
import type { ByteBuf } from "../../io/ByteBuf";
import type { PacketTable } from "../../protocol/inboundDispatcher";
import {
  type InterfaceStackHooks,
  type InterfaceStackState,
  setTabInterface,
} from "../state/interfaceStack";
import type { PanelState } from "../state/panels";
import { PLAYER_OPTION_COUNT, type PlayerState, SKILL_COUNT } from "../state/playerState";
import type { InterfaceActionState } from "../state/selection";
import { type InterfaceTextContext, setWidgetText } from "./interfaceText";

/** Its level also stands in a component of its own. */
const MIRRORED_SKILL = 23;
const MIRRORED_SKILL_WIDGET = 28171;

const PRAYER_TAB = 5;
const STATS_TAB = 12;
const RUN_VARP = 173;

const NULL_OPTION = "null";
/** In place of a spell. */
const DISABLE_AUTOCAST = 65535;

export interface PlayerPacketContext extends InterfaceTextContext {
  readonly ui: PlayerState & { readonly stack: InterfaceStackState };
  readonly panels: Pick<PanelState, "tabId" | "tabInterfaceIds">;
  readonly hooks: InterfaceStackHooks;
  readonly autocast: Pick<InterfaceActionState, "autoCast" | "autocastId">;
  addXpGain?(skill: number, gained: number): void;
  /** For a host that has orbs for skills: lights that of one in which the player has gained experience. */
  orbReceivedExperience?(skill: number): void;
}

export const PLAYER_PACKETS: PacketTable<PlayerPacketContext> = {
  // Skills
  45: (buf, { ui: { session } }) => {
    session.totalXp = Number(buf.readLong());
    session.blockXpGain = false;
  },
  124: (buf, context) => {
    const skill = buf.readUByte();
    const gained = buf.readInt();
    // The experience that the skill has now comes in a packet of its own.
    buf.readInt();
    context.addXpGain?.(skill, gained);
  },
  134: setSkill,

  // His condition
  90: (buf, { ui: { status } }) => {
    status.venom = buf.readUShort() > 0;
  },
  91: (buf, { ui: { status } }) => {
    status.poisoned = buf.readUShort() > 0;
  },
  110: (buf, context) => {
    context.ui.status.energy = buf.readUByte();
    showStats(context);
  },
  113: (buf, { ui }) => {
    const isRunning = buf.readUByte() > 0;
    ui.session.running = isRunning;
    // Not by way of the setting's action, which flips the state that has just been set.
    ui.settings[RUN_VARP] = isRunning ? 1 : 0;
  },
  240: (buf, context) => {
    context.ui.status.weight = buf.readShort();
    showStats(context);
  },

  // How he fights
  38: (buf, { autocast }) => {
    const spell = buf.readUShort();
    autocast.autoCast = spell !== DISABLE_AUTOCAST;
    autocast.autocastId = autocast.autoCast ? spell : 0;
  },
  108: (buf, { ui: { session } }) => {
    session.specActivated = buf.readUByte() === 1;
  },
  111: (buf, { ui: { session } }) => {
    session.currentSpec = buf.readUByte();
  },

  // Who he is, and where
  61: (buf, { ui: { session } }) => {
    session.drawMultiwayIcon = buf.readUByte();
  },
  104: setPlayerOption,
  112: (buf, { ui: { session } }) => {
    session.ironman = buf.readUByte();
  },
  127: (buf, { ui: { session } }) => {
    session.rights = buf.readUByte();
  },
  221: (buf, { ui: { session, stack } }) => {
    session.inputTextType = buf.readUByte();
    stack.needDrawTabArea = true;
  },

  // His tabs
  71: setTab,
  106: (buf, { panels, ui: { stack } }) => {
    const tab = buf.readUByteNeg();
    if (tab >= panels.tabInterfaceIds.length) return;
    panels.tabId = tab;
    stack.needDrawTabArea = true;
    stack.tabAreaAltered = true;
  },
};

function showStats({ panels, ui: { stack } }: PlayerPacketContext): void {
  if (panels.tabId === STATS_TAB) stack.needDrawTabArea = true;
}

function setSkill(buf: ByteBuf, context: PlayerPacketContext): void {
  const skill = buf.readUByte();
  const experience = buf.readIntME();
  const level = buf.readUShort();
  const baseLevel = buf.readUShort();
  const { session, skills, stack } = context.ui;
  stack.needDrawTabArea = true;
  if (skill >= SKILL_COUNT) return;
  const hasGained = experience > skills.currentExp[skill];
  skills.currentExp[skill] = experience;
  skills.currentLevels[skill] = level;
  skills.maximumLevels[skill] = baseLevel;
  if (hasGained && !session.blockXpGain) context.orbReceivedExperience?.(skill);
  if (skill === MIRRORED_SKILL) setWidgetText(context, String(baseLevel), MIRRORED_SKILL_WIDGET);
}

/** Options count from 1; the text "null" takes one away. */
function setPlayerOption(buf: ByteBuf, { ui }: PlayerPacketContext): void {
  const option = buf.readUByteNeg();
  const mode = buf.readUByteAdd();
  const text = buf.readStringLF();
  if (option < 1 || option > PLAYER_OPTION_COUNT) return;
  const { actions, rightClickOnly } = ui.playerOptions;
  actions[option - 1] = text.toLowerCase() === NULL_OPTION ? null : text;
  rightClickOnly[option - 1] = mode === 0;
}

function setTab(buf: ByteBuf, { ui, panels, hooks }: PlayerPacketContext): void {
  const id = buf.readInt();
  const tab = buf.readUByteAdd();
  if (tab >= panels.tabInterfaceIds.length) return;
  setTabInterface(panels.tabInterfaceIds, hooks, tab, id);
  ui.stack.needDrawTabArea = true;
  ui.stack.tabAreaAltered = true;
  // Only its own packet names the book: in between, the tab may show the choice of quick prayers.
  if (tab === PRAYER_TAB) ui.prayerInterfaceType = id;
}
