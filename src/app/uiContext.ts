// What the packets about interfaces, messages and the player's own state act on: the state of the
// interfaces, and what the page offers around it.
import { fixName, longToName } from "../io/base37";
import { withoutMarkup } from "../protocol/chat";
import type { InterfaceContext } from "../protocol/interfaceContext";
import { chatRanksFor } from "../ui/chat/chatRank";
import { ChatType, type PushMessageOptions } from "../ui/chat/chatScrollback";
import { MAX_IGNORED_RIGHTS } from "../ui/chat/publicChat";
import { applyFriendUpdate, isIgnored } from "../ui/chat/socialLists";
import { applyDelvingUpdate } from "../ui/hud/delving";
import { addEffectTimer, removeEffectTimer } from "../ui/hud/effectTimers";
import { type ComponentPacketContext, componentPackets } from "../ui/packets/componentPackets";
import { type InterfaceUpdateContext, interfaceUpdates } from "../ui/packets/interfaceUpdate";
import { type ItemContainerContext, itemContainers } from "../ui/packets/itemContainer";
import { applyServerMessage, type ServerMessageContext } from "../ui/packets/serverMessage";
import { type StatePacketContext, statePackets } from "../ui/packets/statePackets";
import { applyTextPacket, type TextPacketContext } from "../ui/packets/textPacket";
import { setVarbit, setVarpByte, setVarpInt, type VarpStages } from "../ui/packets/varps";
import { applyTownhallBoard } from "../ui/player/townhall";
import type { Cs2Hooks } from "../ui/scripts/Cs2Hooks";
import type { Cs2State } from "../ui/scripts/cs2State";
import type { DelayedState } from "../ui/scripts/delayedState";
import { processText } from "../ui/typing/chatFormat";
import type { CameraShake } from "../world/cameraControl";
import type { UiRootState } from "./uiRoot";

/** Read when it is needed: much of it comes and goes with the player's login. */
export interface UiRootContext
  extends ComponentPacketContext,
    InterfaceUpdateContext,
    ItemContainerContext,
    ServerMessageContext,
    StatePacketContext,
    TextPacketContext,
    VarpStages {
  /**
   * The builders below take records out of this when `uiContext` is called, and keep them. Another
   * state needs another call.
   */
  readonly state: UiRootState;
  /** The variables of the interfaces' scripts. */
  readonly varc: {
    /**
     * Changes wait here; `state` and `hooks` are handed to the queue only when it is processed.
     */
    readonly queue: DelayedState;
    readonly state: Cs2State;
    readonly hooks: Cs2Hooks;
  };
  pushMessage(text: string, type: number, sender: string, options?: PushMessageOptions): void;
  /** Null ends every shake. */
  applyCameraShake(shake: CameraShake | null): void;
  /** Turns a locked camera to its point. */
  runCameraLookAt(): void;
  /**
   * Unlike `setCapeColours`, this is copied once when the context is built, so a function set
   * later isn't used.
   */
  adjustDynamicButton: InterfaceContext["adjustDynamicButton"];
  setCapeColours?: InterfaceContext["setCapeColours"];
}

/**
 * On equal names the later part wins, and the three members at the end win over all the spreads.
 * Every builder gets the same `context`, which also serves as the stages and callbacks of the
 * packet functions.
 */
export const uiContext = (context: UiRootContext): InterfaceContext => ({
  ...variables(context),
  ...interfaceUpdates(context),
  ...componentPackets(context),
  ...itemContainers(context),
  ...statePackets(context),
  ...progress(context),
  ...messages(context),
  ...guidance(context),
  adjustDynamicButton: context.adjustDynamicButton,
  setComponentText: (text, widgetId) => applyTextPacket(context, text, widgetId),
  // Looked up at each call; a host without it lets the colours pass without an effect.
  setCapeColours: (colours) => context.setCapeColours?.(colours),
});

/**
 * Script variables are queued, while varps and varbits are set at once on `state`. `satisfies`
 * checks the names and types the parameters, yet keeps each member as present; declared as a
 * `Partial`, they would turn optional and the spread in `uiContext` would no longer make up a
 * whole `InterfaceContext`.
 */
const variables = (context: UiRootContext) => {
  const { state, varc } = context;
  return {
    addVarcstrChange: (id, text) => varc.queue.addVarcstrChange(id, text),
    addVarcChange: (id, value) => varc.queue.addVarcChange(id, value),
    // The queue meets the scripts' state and hooks only here, so changes that were added take
    // effect by way of this call.
    processDelayedState: () => varc.queue.process(varc.state, varc.hooks),
    setVarpByte: (index, value) => setVarpByte(state, index, value, context),
    setVarpInt: (index, value) => setVarpInt(state, index, value, context),
    setVarbit: (id, value) => setVarbit(state, id, value, context),
  } satisfies Partial<InterfaceContext>;
};

/** What the player has gained, and what goes on around him. */
const progress = (context: UiRootContext) => {
  // Taken out once: the functions below change these very records, which the drawers read too.
  // Replacing one in the state would cut the two apart.
  const { delving, effectTimers, townhall } = context.state;
  return {
    addXpGain: (skill, gained) => context.addXpGain?.(skill, gained),
    addEffectTimer: (sprite, isCountdown, seconds) =>
      addEffectTimer(effectTimers, sprite, isCountdown, seconds, context.now()),
    removeEffectTimer: (sprite) => removeEffectTimer(effectTimers, sprite),
    // The time is read when the packet is handled, as for the effect timers, not when the context
    // is built.
    delving: (update) => applyDelvingUpdate(delving, update, context.now()),
    setTownhallBoard: (update) => applyTownhallBoard(townhall, update),
  } satisfies Partial<InterfaceContext>;
};

const messages = (context: UiRootContext) => {
  const { social } = context.state;
  return {
    setServerMessage: (text) => applyServerMessage(context, text),
    // The name comes as a number: the ignore list is asked with it as it is, and only the sender
    // that is shown is turned into text. The second argument isn't used.
    receivePrivateMessage(name, _, rights, ironman, text) {
      // Ignoring works up to and including `MAX_IGNORED_RIGHTS`; a sender whose rights are one
      // higher gets through even when he is on the list. The check comes first, so an ignored
      // message leaves no trace in the chat.
      if (rights <= MAX_IGNORED_RIGHTS && isIgnored(social, name)) return;
      const ranks = chatRanksFor(rights, ironman);
      const sender = fixName(longToName(name));
      context.pushMessage(withoutMarkup(text), ChatType.PRIVATE, sender, { ranks });
    },
    // Markup is taken out after `processText`, so none that is in its result gets through either.
    // The name is text already and is passed on as it came, and no ignore list is asked.
    receiveClanChat: (name, text) =>
      context.pushMessage(withoutMarkup(processText(text)), ChatType.CLAN, name),
    friendUpdate: (name, world) => applyFriendUpdate(social, context, name, world),
  } satisfies Partial<InterfaceContext>;
};

/**
 * The records are shared with whoever draws them, so each function writes into them or hands them
 * out, and none puts a new one in their place.
 */
const guidance = (context: UiRootContext) => {
  const { camera, hintTarget, screenHint, shadow } = context.state;
  return {
    // Sets only where the shadow is heading; nothing here moves it there.
    setShadowDestination(opacity) {
      shadow.destination = opacity;
    },
    // Its type is somebody else's too, so the record stays.
    setScreenHint: (hint) => Object.assign(screenHint, hint),
    // This and `cameraControl` return the live record, not a copy: what the caller writes to it is
    // at once the state of the game.
    hintArrow: () => hintTarget,
    cameraControl: () => camera,
    // Null is passed on too, as it ends the shakes.
    cameraShake: (shake) => context.applyCameraShake(shake),
    cameraLookAt: () => context.runCameraLookAt(),
  } satisfies Partial<InterfaceContext>;
};
