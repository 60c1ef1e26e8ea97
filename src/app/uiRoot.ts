// The root of the interface state: one record for each game, which server packets change and which drawers
// and menus read. What outlasts a game doesn't belong here.
import { type ChatScrollback, newChatScrollback } from "../ui/chat/chatScrollback";
import { newSocialState, type SocialState } from "../ui/chat/socialLists";
import { AlertManager } from "../ui/hud/alertBox";
import { type DelvingState, newDelvingState } from "../ui/hud/delving";
import { type EffectTimerState, newEffectTimerState } from "../ui/hud/effectTimers";
import { newServerMessageState, type ServerMessageState } from "../ui/packets/serverMessage";
import { newTextPacketState, type TextPacketState } from "../ui/packets/textPacketState";
import { VARP_COUNT, type VarpState } from "../ui/packets/varps";
import {
  type CollectionLogNotificationState,
  newCollectionLogNotificationState,
} from "../ui/panels/collectionLogNotification";
import { type KeshSpinner, newKeshSpinner } from "../ui/panels/keshSpinner";
import { Keshwheel, SlotMachine } from "../ui/panels/spinners";
import { newTownhallBoard, type TownhallBoard } from "../ui/panels/townhall";
import { type CapePicker, newCapePicker } from "../ui/player/capeClicks";
import { type CharacterDesignState, newCharacterDesignState } from "../ui/player/characterDesign";
import { newSkillGoals, type SkillGoals } from "../ui/player/skillGoals";
import { type InterfaceStackState, newInterfaceStackState } from "../ui/state/interfaceStack";
import {
  newChatModeState,
  newPlayerOptions,
  newSessionState,
  newSkillState,
  newStatusState,
  type PlayerState,
} from "../ui/state/playerState";
import { type InterfaceUpdateState, newPromptState } from "../ui/state/prompts";
import { newScreenHint, type ScreenHint } from "../ui/state/screenHint";
import { ScreenShadow } from "../ui/state/screenShadow";
import { type ItemSearchResults, newItemSearchResults } from "../ui/typing/itemSearch";
import { newReportForm, type ReportForm } from "../ui/typing/reportForm";
import { type CameraControl, newCameraControl } from "../world/cameraControl";
import { type HintTarget, newHintTarget } from "../world/hintTarget";
import { type FieldSearchState, newFieldSearchState } from "./fieldSearchRoot";

/** What side tab 5 shows to a player who prays and doesn't curse. */
const PRAYER_BOOK = 5608;
/**
 * Fixes the length of `quickCurses`. Each entry starts as the number 0, so indices 0 to 19 can be
 * read without meeting a hole.
 */
const QUICK_CURSE_COUNT = 20;

/**
 * The readonly members keep their record for the whole game and change inside it, since
 * `uiContext` and others hold references to them. `settings` and `configs` are two separate
 * `Int32Array`s of `VARP_COUNT` zeros: a write past the end vanishes without an error, and a value
 * beyond 32 bits wraps, so 2147483648 is read back as -2147483648.
 */
export interface UiRootState extends InterfaceUpdateState, VarpState, PlayerState {
  readonly stack: InterfaceStackState;
  readonly itemSearch: ItemSearchResults;
  /** What the player offers at the trading post, -1 for nothing. */
  currentCindermartItem: number;
  /**
   * Packets set its `destination` and leave the rest of it alone.
   */
  readonly shadow: ScreenShadow;
  /**
   * Tied to the `router` given to `newUiRootState`. Without one, each state gets a fresh object
   * whose `type2` is -1, so two states never share a hint's type by default. New hints are
   * assigned into this record, because replacing it would break that tie.
   */
  readonly screenHint: ScreenHint;
  /**
   * Handed out as it is by `hintArrow` in `uiContext`, so it has to stay the same object for as
   * long as that context is used.
   */
  readonly hintTarget: HintTarget;
  /**
   * Changed by whoever gets it from `cameraControl`; shakes take another way, through
   * `applyCameraShake`.
   */
  readonly camera: CameraControl;
  readonly reportForm: ReportForm;
  readonly text: TextPacketState;
  /**
   * Friend updates write to it, and incoming private messages look up the ignored names in it, so
   * both have to work on the same record.
   */
  readonly social: SocialState;
  readonly goals: SkillGoals;
  /**
   * Timers are added with the `now()` of the context and removed by their sprite alone.
   */
  readonly effectTimers: EffectTimerState;
  /**
   * Updates come with the `now()` of the context, like the effect timers, so the state itself
   * needs no clock.
   */
  readonly delving: DelvingState;
  /**
   * Updates are applied to this one board, which starts out new with each game.
   */
  readonly townhall: TownhallBoard;
  /**
   * An instance with a life of its own, like `keshwheel`: a new game makes new ones, so no spin is
   * carried over.
   */
  readonly slotMachine: SlotMachine;
  readonly keshwheel: Keshwheel;
  readonly kesh: KeshSpinner;
  readonly collectionLog: CollectionLogNotificationState;
  /**
   * Starts empty of the last game's messages, because it is made anew along with the rest of the
   * record.
   */
  readonly chat: ChatScrollback;
  readonly message: ServerMessageState;
  readonly fieldSearches: FieldSearchState;
  readonly capePicker: CapePicker;
  readonly design: CharacterDesignState;
  /**
   * Made with the state and without arguments, so alerts belong to one game and need nothing from
   * the page to begin with.
   */
  readonly alerts: AlertManager;
}

/** A click ends the screen's hint by way of the router of menu actions, which holds the hint's type. */
export const newUiRootState = (router: { type2: number } = { type2: -1 }): UiRootState => ({
  stack: newInterfaceStackState(),
  prompt: newPromptState(),
  settings: new Int32Array(VARP_COUNT),
  configs: new Int32Array(VARP_COUNT),
  quickCurses: Array<number>(QUICK_CURSE_COUNT).fill(0),
  prayerInterfaceType: PRAYER_BOOK,
  bankItemDragSprite: null,
  withdrawingMoneyFromPouch: false,
  itemSearch: newItemSearchResults(),
  currentCindermartItem: -1,
  shadow: new ScreenShadow(),
  screenHint: newScreenHint(router),
  hintTarget: newHintTarget(),
  camera: newCameraControl(),
  reportAbuseInput: "",
  canMute: false,
  reportForm: newReportForm(),
  buttonClicked: false,
  interfaceButtonAction: 0,
  welcome: {
    daysSinceRecoveryChange: 0,
    unreadMessages: 0,
    members: 0,
    recoveryChangeToken: 0,
    daysSinceLastLogin: 0,
  },
  text: newTextPacketState(),
  skills: newSkillState(),
  status: newStatusState(),
  session: newSessionState(),
  playerOptions: newPlayerOptions(),
  chatModes: newChatModeState(),
  social: newSocialState(),
  goals: newSkillGoals(),
  effectTimers: newEffectTimerState(),
  delving: newDelvingState(),
  townhall: newTownhallBoard(),
  slotMachine: new SlotMachine(),
  keshwheel: new Keshwheel(),
  kesh: newKeshSpinner(),
  collectionLog: newCollectionLogNotificationState(),
  chat: newChatScrollback(),
  message: newServerMessageState(),
  fieldSearches: newFieldSearchState(),
  capePicker: newCapePicker(),
  design: newCharacterDesignState(),
  alerts: new AlertManager(),
});
