// What the packets about interfaces, messages and the player's own state act on. It is built anew at
// each login, over the state of the interfaces.
import type { DelvingUpdate } from "../ui/hud/delving";
import type { TownhallUpdate } from "../ui/player/townhall";
import type { WelcomeFields } from "../ui/state/prompts";
import type { ScreenHint } from "../ui/state/screenHint";
import type { CameraControl, CameraShake } from "../world/cameraControl";
import type { HintTarget } from "../world/hintTarget";

export interface InterfaceContext {
  // ── Variables. ──

  /** Queues a change of a script variable; `processDelayedState` applies what is queued. */
  addVarcstrChange(id: number, text: string): void;
  addVarcChange(id: number, value: number): void;
  processDelayedState(): void;
  setShadowDestination(value: number): void;
  setVarpByte(index: number, value: number): void;
  setVarpInt(index: number, value: number): void;
  setVarbit(id: number, value: number): void;

  // ── Open interfaces and prompts. ──

  openInterfaceWithOverlay(interfaceId: number, sideInterfaceId: number): void;
  closeInterfaces(): void;
  closeChatboxDialog(): void;
  openChatboxOverlay(interfaceId: number): void;
  openInventoryOverlay(interfaceId: number, closesMain: boolean): void;
  openAmountPromptTitled(providesLong: boolean, title: string): void;
  openAmountPrompt(): void;
  openNamePrompt(title: string): void;
  openCommandPrompt(playerCommand: number): void;
  openInterface(interfaceId: number): void;
  setCapeColours(colours: CapeColours): void;
  welcomeScreen(fields: WelcomeFields): void;

  // ── Components. ──

  setItemContainer(update: ItemContainerUpdate): void;
  updateSlottedItems(update: SlottedItemsUpdate): void;
  setComponentText(text: string, widgetId: number): void;
  adjustDynamicButton(
    interfaceId: number,
    componentIndex: number,
    type: number,
    text: string,
    disabledSprite: number,
    enabledSprite: number,
    textColour: number,
  ): void;
  setComponentMedia(mediaId: number, widgetId: number, zoom: number): void;
  setComponentScroll(widgetId: number, position: number): void;
  setComponentScrollHeight(widgetId: number, height: number): void;
  setComponentHidden(widgetId: number, hidden: boolean): void;
  setComponentSprite(widgetId: number, spriteId: number): void;
  setComponentNpc(widgetId: number, npcId: number, zoom: number): void;
  moveComponent(widgetId: number, x: number, y: number): void;
  setComponentAnimation(widgetId: number, animationId: number): void;
  setComponentColour(widgetId: number, colour: number): void;
  setComponentSize(widgetId: number, width: number, height: number): void;
  setComponentTooltip(widgetId: number, text: string): void;
  setComponentItem(
    widgetId: number,
    zoomScale: number,
    itemId: number,
    offsetX: number,
    offsetY: number,
  ): void;
  hideComponentRange(firstId: number, lastId: number, hidden: boolean): void;
  setPlayerHead(widgetId: number): void;

  // ── The player's own state. ──

  setTabInterface(widgetId: number, tabId: number): void;
  switchTab(tabId: number): void;
  setVenom(value: number): void;
  setPoisoned(value: number): void;
  setRunEnergy(energy: number): void;
  setWeight(weight: number): void;
  setRights(rights: number): void;
  setIronman(mode: number): void;
  setRunning(value: number): void;
  setSpecActivated(value: number): void;
  setCurrentSpec(energy: number): void;
  setTotalXp(total: number): void;
  /** 65535 stands for no spell. */
  setAutocast(spellId: number): void;
  setPlayerOption(option: number, mode: number, text: string): void;
  setSkill(skill: number, experience: number, level: number, baseLevel: number): void;
  addXpGain(skill: number, gained: number): void;
  setInputTextType(value: number): void;
  setMultiwayIcon(value: number): void;
  addEffectTimer(sprite: number, isCountdown: boolean, seconds: number): void;
  removeEffectTimer(sprite: number): void;
  delving(update: DelvingUpdate): void;
  setTownhallBoard(update: TownhallUpdate): void;

  // ── Messages and friends; names are base-37 numbers where they aren't texts. ──

  setServerMessage(text: string): void;
  receivePrivateMessage(
    name: bigint,
    messageId: number,
    rights: number,
    ironman: number,
    text: string,
  ): void;
  receiveClanChat(name: string, text: string, clanName: string, rights: number): void;
  setChatModes(publicMode: number, privateMode: number, tradeMode: number): void;
  setIgnoreList(names: readonly bigint[]): void;
  friendUpdate(name: bigint, world: number): void;

  // ── Hints and the camera. ──

  /** Copies the fields, as readers hold the current hint. */
  setScreenHint(hint: ScreenHint): void;
  /** The live record. */
  hintArrow(): HintTarget;
  /** The live record. */
  cameraControl(): CameraControl;
  /** Null ends every shake. */
  cameraShake(shake: CameraShake | null): void;
  /** Turns a locked camera to its point at once. */
  cameraLookAt(): void;
}

/** Ids are one more than the item's; 0 is an empty slot. */
export interface ItemContainerUpdate {
  readonly widgetId: number;
  readonly opacity: number;
  /** From the first slot on; the rest is empty. */
  readonly ids: Int32Array;
  readonly amounts: Int32Array;
}

/** Ids are one more than the item's; 0 is an empty slot. */
export interface SlottedItemsUpdate {
  readonly widgetId: number;
  readonly slots: Int32Array;
  readonly ids: Int32Array;
  readonly amounts: Int32Array;
}

interface CapeColours {
  /** Which of the two capes that players recolour. */
  readonly max: boolean;
  readonly recolours: Int32Array;
  readonly presets: Int32Array;
}
