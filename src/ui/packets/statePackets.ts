// The small packets in which the server sends the player's own state.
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
import {
  PLAYER_OPTION_COUNT,
  type PlayerOptions,
  type PlayerState,
  SKILL_COUNT,
} from "../state/playerState";

/** Its level also stands in a component of its own. */
const MIRRORED_SKILL = 23;
const MIRRORED_SKILL_WIDGET = 28171;

const PRAYER_TAB = 5;
const STATS_TAB = 12;
const RUN_VARP = 173;

const NULL_OPTION = "null";
/** In place of a spell; packets carry it with 16 bits. */
const DISABLE_AUTOCAST = 65535;

export interface StatePacketContext extends InterfaceTextContext {
  readonly state: PlayerState & {
    readonly social: Pick<SocialState, "ignoreListAsLongs" | "ignoreCount">;
    readonly stack: InterfaceStackState;
  };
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

/**
 * Binds the operations to one context. `status`, `session` and `stack` are taken out once, so
 * those objects must be changed in place: a new one put into `state` later wouldn't be written to.
 */
export function statePackets(context: StatePacketContext): StateOperations {
  const { state, panels, autocast } = context;
  const { status, session, stack } = state;
  // Energy and weight are stored in either case; the redraw is asked for only while the stats tab
  // is selected, so that another tab isn't redrawn for nothing.
  const showStats = () => {
    if (panels.tabId === STATS_TAB) stack.needDrawTabArea = true;
  };
  return {
    setTabInterface: (id, tab) => setTabInterfacePacket(context, id, tab),
    switchTab(tab) {
      // An index past the last tab is dropped silently, and the current tab stays as it is.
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
      // Exactly 1 is needed, unlike the venom and poison values, where all above 0 count.
      session.specActivated = value === 1;
    },
    setCurrentSpec(energy) {
      session.currentSpec = energy;
    },
    setTotalXp(total) {
      session.totalXp = total;
      // The arrival of the total also lifts the block on experience gains.
      session.blockXpGain = false;
    },
    setAutocast(spell) {
      autocast.autoCast = spell !== DISABLE_AUTOCAST;
      // Zero is stored when autocast is off, but spell 0 gives the same id with `autoCast` true,
      // so the id alone doesn't tell the two apart.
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

/**
 * The redraw flags are set only for a tab that exists, after its new interface is in place.
 */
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
  // Asked for before the range check, so a skill number beyond the known ones still causes a
  // redraw but writes nothing to the arrays.
  stack.needDrawTabArea = true;
  if (skill >= SKILL_COUNT) return;
  skills.currentExp[skill] = experience;
  skills.currentLevels[skill] = level;
  skills.maximumLevels[skill] = baseLevel;
  // Shows the base level, not the current one: at 40 of 50 the text is 50.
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
  // Option 1 is kept at index 0, and the check above keeps 0 from becoming index -1. Case doesn't
  // matter for the null text, so `Null` clears the slot too.
  actions[option - 1] = text.toLowerCase() === NULL_OPTION ? null : text;
  // Stored for a cleared option as well; only mode 0 gives true.
  rightClickOnly[option - 1] = mode === 0;
}

function setIgnoreList(
  { social, stack }: StatePacketContext["state"],
  names: readonly bigint[],
): void {
  // Cut first, because `set` on a typed array throws when the source doesn't fit.
  const kept = names.slice(0, MAX_IGNORES);
  // Clearing comes before copying: after three names, a list of one would otherwise leave two old
  // ones behind it.
  social.ignoreListAsLongs.fill(0n);
  social.ignoreListAsLongs.set(kept);
  social.ignoreCount = kept.length;
  // Raised only after the names that fit are stored along with their count.
  if (names.length > MAX_IGNORES) {
    throw new RangeError(`ignore list of ${names.length} exceeds ${MAX_IGNORES}`);
  }
  stack.needDrawTabArea = true;
}
