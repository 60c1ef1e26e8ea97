// The root of the interface state: one record for the page's life that server packets change and that
// drawers and menus read.
import type { WelcomeFields } from "../protocol/interfaceContext";
import type { Sprite } from "../rendering/sprite";
import { type ChatPrompt, newChatPrompt } from "../ui/chatPrompt";
import { type ChatScrollback, newChatScrollback } from "../ui/chatScrollback";
import { type InterfaceStackState, newInterfaceStackState } from "../ui/interfaceStack";
import { newSocialState, type SocialState } from "../ui/socialLists";
import {
  newSessionState,
  newSkillState,
  newStatusState,
  type SessionState,
  type SkillState,
  type StatusState,
} from "../ui/statePackets";
import { type CameraControl, newCameraControl } from "../world/cameraControl";

/** The number of player variables that the server and the settings set. */
export const VARP_COUNT = 9000;

/** The text dialogs of the chat box. */
export interface PromptState extends ChatPrompt {
  amountOrNameInput: string;
  savedInt: string;
  savedString: string;
  inputTitle: string;
  /** The amount may pass 32 bits. */
  providingLong: boolean;
  playerCommand: number;
}

export interface UiRootState {
  readonly stack: InterfaceStackState;
  readonly prompt: PromptState;
  /** The varps: every reader and writer uses this array itself. */
  readonly settings: Int32Array;
  readonly configs: Int32Array;
  bankItemDragSprite: Sprite | null;
  withdrawingMoneyFromPouch: boolean;
  currentCindermartItem: number;
  readonly camera: CameraControl;
  reportAbuseInput: string;
  canMute: boolean;
  buttonClicked: boolean;
  interfaceButtonAction: number;
  welcome: WelcomeFields;
  readonly skills: SkillState;
  readonly status: StatusState;
  readonly session: SessionState;
  readonly social: SocialState;
  readonly chat: ChatScrollback;
}

export const newUiRootState = (): UiRootState => ({
  stack: newInterfaceStackState(),
  prompt: {
    amountOrNameInput: "",
    savedInt: "",
    savedString: "",
    inputTitle: "",
    ...newChatPrompt(),
    providingLong: false,
    playerCommand: 0,
  },
  settings: new Int32Array(VARP_COUNT),
  configs: new Int32Array(VARP_COUNT),
  bankItemDragSprite: null,
  withdrawingMoneyFromPouch: false,
  currentCindermartItem: -1,
  camera: newCameraControl(),
  reportAbuseInput: "",
  canMute: false,
  buttonClicked: false,
  interfaceButtonAction: 0,
  welcome: {
    daysSinceRecoveryChange: 0,
    unreadMessages: 0,
    members: 0,
    recoveryChangeToken: 0,
    daysSinceLastLogin: 0,
  },
  skills: newSkillState(),
  status: newStatusState(),
  session: newSessionState(),
  social: newSocialState(),
  chat: newChatScrollback(),
});
