// Every packet about interfaces and the player's own state, with the calls that it must lead to.
import * as chat from "../../../sample/server/packets/chat";
import * as components from "../../../sample/server/packets/components";
import * as guidance from "../../../sample/server/packets/guidance";
import * as items from "../../../sample/server/packets/items";
import type { GamePacket } from "../../../sample/server/packets/packet";
import * as panels from "../../../sample/server/packets/panels";
import * as screens from "../../../sample/server/packets/screens";
import * as status from "../../../sample/server/packets/status";
import * as variables from "../../../sample/server/packets/variables";
import type { Call } from "./players";

const ints = (...values: number[]) => Int32Array.from(values);
const BOB = 2n * 37n ** 2n + 15n * 37n + 2n;
const LONG_TEXT = "A text of many words. ".repeat(20);
const DRAINS: Call = ["processDelayedState"];
const SCREEN = 70_001;
const COMPONENT = 4901;

const TASK = {
  ...{ state: 0, unlockLevel: 0, description: "", required: 0, progress: 0, difficulty: 0 },
  ...{ exp: 0, points: 0, retained: false, flipped: false },
};

export const SCREEN_PACKETS: readonly (readonly [GamePacket, ...Call[]])[] = [
  [variables.setting(258, -1), ["setVarpByte", 258, -1]],
  [variables.setting(258, 0x12345678), ["setVarpInt", 258, 0x12345678]],
  [variables.partOfSetting(300, 200), ["setVarbit", 300, 200]],
  [variables.partOfSetting(300, -70_001), ["setVarbit", 300, -70_001]],
  [variables.scriptNumber(300, 200), ["addVarcChange", 300, 200], DRAINS],
  [variables.scriptNumber(300, -70_001), ["addVarcChange", 300, -70_001], DRAINS],
  [variables.scriptText(300, "“é”"), ["addVarcstrChange", 300, "“é”"], DRAINS],
  [variables.scriptText(300, LONG_TEXT), ["addVarcstrChange", 300, LONG_TEXT], DRAINS],
  [variables.screenShadow(250), ["setShadowDestination", 255]],
  [variables.screenShadow(251), ["setShadowDestination", 251]],

  [screens.openScreen(SCREEN), ["openInterface", SCREEN]],
  [screens.openScreenAndSide(SCREEN, 5063), ["openInterfaceWithOverlay", SCREEN, 5063]],
  [screens.closeScreens(), ["closeInterfaces"]],
  [screens.openDialogue(4893, true), ["openInventoryOverlay", 4893, true]],
  [screens.closeDialogue(), ["closeChatboxDialog"]],
  [screens.openSide(4893), ["openChatboxOverlay", 4893]],
  [screens.askAmount(), ["openAmountPrompt"]],
  [screens.askNumber("How many?", true), ["openAmountPromptTitled", true, "How many?"]],
  [screens.askName("Who?"), ["openNamePrompt", "Who?"]],
  [screens.askCommand(3), ["openCommandPrompt", 3]],
  [
    screens.capeColours(true, [1, 2, 3, -4], [5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16]),
    [
      "setCapeColours",
      {
        max: true,
        recolours: ints(1, 2, 3, -4),
        presets: ints(5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16),
      },
    ],
  ],
  [
    screens.welcomeScreen({
      ...{ daysSinceLogin: 300, daysSinceRecoveryChange: 201, recoveryChangeToken: 0x12345678 },
      ...{ unreadMessages: 500, member: true },
    }),
    [
      "welcomeScreen",
      {
        ...{ daysSinceLastLogin: 300, daysSinceRecoveryChange: 201, unreadMessages: 500 },
        ...{ recoveryChangeToken: 0x12345678, members: 1 },
      },
    ],
  ],

  [chat.message("Welcome to Vestrel."), ["setServerMessage", "Welcome to Vestrel."]],
  [
    chat.privateMessage({ from: "Bob", id: 70_001, rights: 2, ironman: 1, text: "日 é" }),
    ["receivePrivateMessage", BOB, 70_001, 2, 1, "日 é"],
  ],
  [chat.clanMessage("Bob", "Hi", "Clan", 300), ["receiveClanChat", "Bob", "Hi", "Clan", 300]],
  [chat.friend("Bob", 9), ["friendUpdate", BOB, 9]],
  [chat.ignoreList(["Bob", "b"]), ["setIgnoreList", [BOB, 2n]]],
  [chat.friendsState(chat.FRIENDS_LOADED), ["setInputTextType", 2]],
  [chat.chatModes(1, 2, 3), ["setChatModes", 1, 2, 3]],

  [status.skillLevel(3, 98, 0x12345678, 99), ["setSkill", 3, 0x12345678, 98, 99]],
  [status.experienceGained(3, 70_001), ["addXpGain", 3, 70_001]],
  [status.totalExperience(5_000_000_001n), ["setTotalXp", 5_000_000_001]],
  [status.runEnergy(100), ["setRunEnergy", 100]],
  [status.running(1), ["setRunning", 1]],
  [status.specialAttack(1), ["setSpecActivated", 1]],
  [status.specialEnergy(50), ["setCurrentSpec", 50]],
  [status.ironman(2), ["setIronman", 2]],
  [status.rights(2), ["setRights", 2]],
  [status.multiwayIcon(1), ["setMultiwayIcon", 1]],
  [status.weight(-3), ["setWeight", -3]],
  [status.poison(300), ["setPoisoned", 300]],
  [status.venom(301), ["setVenom", 301]],
  [status.autocast(12_445), ["setAutocast", 12_445]],
  [status.playerOption(5, "Trade with", 1), ["setPlayerOption", 5, 1, "Trade with"]],
  [status.sideTab(3, SCREEN), ["setTabInterface", SCREEN, 3]],
  [status.selectTab(3), ["switchTab", 3]],
  [status.effectTimer(SCREEN, 300, true), ["addEffectTimer", SCREEN, true, 300]],
  [status.endEffectTimer(SCREEN), ["removeEffectTimer", SCREEN]],

  [components.componentText(SCREEN, "50%"), ["setComponentText", "50%", SCREEN]],
  [components.componentTooltip(COMPONENT, "Open"), ["setComponentTooltip", COMPONENT, "Open"]],
  [components.hideComponent(SCREEN, true), ["setComponentHidden", SCREEN, true]],
  [components.hideComponents(1, SCREEN, false), ["hideComponentRange", 1, SCREEN, false]],
  [components.moveComponent(SCREEN, { x: 300, y: 2 }), ["moveComponent", SCREEN, 300, 2]],
  [components.resizeComponent(SCREEN, 300, 2), ["setComponentSize", SCREEN, 300, 2]],
  [components.scrollComponent(SCREEN, 300), ["setComponentScroll", SCREEN, 300]],
  [components.componentScrollHeight(COMPONENT, 900), ["setComponentScrollHeight", COMPONENT, 900]],
  [components.colourComponent(SCREEN, 0xff8001), ["setComponentColour", SCREEN, 0xff8001]],
  [components.componentSprite(SCREEN, 1884), ["setComponentSprite", SCREEN, 1884]],
  [components.componentModel(COMPONENT, 300, 796), ["setComponentMedia", 300, COMPONENT, 796]],
  [components.componentNpc(SCREEN, 150_000, -2), ["setComponentNpc", SCREEN, 150_000, -2]],
  [components.componentHead(COMPONENT), ["setPlayerHead", COMPONENT]],
  [
    components.componentItem(COMPONENT, 90_001, 150, { x: 3, y: 4 }),
    ["setComponentItem", COMPONENT, 150, 90_001, 3, 4],
  ],
  [components.animateComponent(COMPONENT, -1), ["setComponentAnimation", COMPONENT, -1]],
  [
    components.changeButtons(SCREEN, [
      { button: 7, text: "日" },
      { button: 8, sprites: [256, 513], kind: 4 },
      { button: 9, text: "A", colour: 0x123456 },
      { button: 10 },
      { button: 11, sprites: [1, 2] },
    ]),
    ["adjustDynamicButton", SCREEN, 7, 1, "日", 0, 0, 0],
    ["adjustDynamicButton", SCREEN, 8, 4, "", 256, 513, 0],
    ["adjustDynamicButton", SCREEN, 9, 3, "A", 0, 0, 0x123456],
    ["adjustDynamicButton", SCREEN, 10, 0, "", 0, 0, 0],
    ["adjustDynamicButton", SCREEN, 11, 2, "", 1, 2, 0],
  ],

  [
    items.itemContainer(
      SCREEN,
      [{ item: 4151, amount: 1 }, null, { item: 90_000, amount: 0x12345678 }],
      -1,
    ),
    [
      "setItemContainer",
      {
        ...{ widgetId: SCREEN, opacity: -1 },
        ...{ ids: ints(4152, 0, 90_001), amounts: ints(1, 0, 0x12345678) },
      },
    ],
  ],
  [
    items.itemSlots(
      COMPONENT,
      new Map([
        [5, { item: 90_000, amount: 255 }],
        [200, null],
        [0, { item: 0, amount: 254 }],
      ]),
    ),
    [
      "updateSlottedItems",
      {
        ...{ widgetId: COMPONENT, slots: ints(5, 200, 0) },
        ...{ ids: ints(90_001, 0, 1), amounts: ints(255, 0, 254) },
      },
    ],
  ],

  [panels.startDungeon(2), ["delving", { kind: "start", size: 2 }]],
  [panels.dungeonProgress(3, [0, 63]), ["delving", { kind: "overlay", deaths: 3, keys: [0, 63] }]],
  [
    panels.dungeonRoom({ at: { x: 7, y: 1 }, type: 2, doors: 9, critical: true }),
    ["delving", { kind: "addRoom", x: 7, y: 1, room: { type: 2, doors: 9, crit: true } }],
  ],
  [
    panels.joinDungeon("Bob é", 4, { x: 7, y: 1 }),
    ["delving", { kind: "addPlayer", displayName: "Bob é", index: 4, x: 7, y: 1 }],
  ],
  [
    panels.moveInDungeon("Bob é", { x: 6, y: 2 }),
    ["delving", { kind: "updatePlayer", displayName: "Bob é", x: 6, y: 2 }],
  ],
  [panels.leaveDungeon("Bob é"), ["delving", { kind: "removePlayer", displayName: "Bob é" }]],
  [panels.dungeonBar(40), ["delving", { kind: "bar", percentage: 40 }]],
  [panels.endDungeon(), ["delving", { kind: "reset" }]],
  [
    panels.townTasks(
      [
        { locked: true, townLevel: 300 },
        null,
        {
          ...{ completed: true, description: "Chop wood", required: 70_001, progress: 7 },
          ...{ difficulty: 3, experience: 70_002, points: 70_003, kept: true },
        },
      ],
      5,
      6,
    ),
    [
      "setTownhallBoard",
      {
        ...{ taskLocksAllowed: 5, rerollsRemaining: 6 },
        tasks: [
          { ...TASK, unlockLevel: 300 },
          { ...TASK, state: 3 },
          {
            ...{ ...TASK, state: 2, description: "Chop wood ", required: 70_001, progress: 7 },
            ...{ difficulty: 3, exp: 70_002, points: 70_003, retained: true },
          },
          ...Array(5).fill(null),
        ],
      },
    ],
  ],

  [
    guidance.notice({
      ...{ title: "Look", text: "Over here", at: { x: 300, y: 200 }, speed: 5, pause: 6, type: -1 },
    }),
    [
      "setScreenHint",
      {
        ...{ title: "Look", information: "Over here", drawX: 300, drawY: 200 },
        ...{ speed: 5, pause: 6, type2: -1 },
      },
    ],
  ],
  [
    guidance.shakeCamera({ axis: 1, magnitude: 2, amplitude: 3, period: 4 }),
    ["cameraShake", { axis: 1, magnitude: 2, amplitude: 3, period: 4 }],
  ],
];

/** Packets that write into the live records of the arrow and the camera. */
export const GUIDANCE_PACKETS: readonly {
  readonly packet: GamePacket;
  readonly arrow?: object;
  readonly camera?: object;
  readonly calls?: readonly Call[];
}[] = [
  { packet: guidance.arrowAtNpc(300), arrow: { type: 1, npc: 300 } },
  {
    packet: guidance.arrowAtTile({ x: 3200, y: 3201 }, 40, "east"),
    arrow: { type: 2, x: 3200, y: 3201, height: 40, offsetX: 128, offsetY: 64 },
  },
  { packet: guidance.arrowAtPlayer(301), arrow: { type: 10, player: 301 } },
  { packet: guidance.noArrow(), arrow: { type: 0 } },
  {
    packet: guidance.lockCamera({ x: 50, y: 51 }, 300, 5, 99),
    camera: {
      ...{ locked: true, staticX: 50, staticY: 51, staticAltitudeOffset: 300 },
      ...{ pitchStep: 5, yawSpeed: 99 },
    },
  },
  {
    packet: guidance.lockCamera({ x: 50, y: 51 }, 300, 5, 100),
    camera: { yawSpeed: 100 },
    calls: [["cameraLookAt"]],
  },
  {
    packet: guidance.followWithCamera({ npc: 300 }, 500),
    camera: {
      ...{ followNpc: 300, followPlayer: 0, followDistance: 500 },
      ...{ focusNpcIndex: 300, focusPlayerIndex: -1 },
      ...{ hidingEntities: true, hideLocalPlayer: true, hideLocalPlayer2D: true },
    },
  },
  {
    packet: guidance.followWithCamera({ player: 301 }, 500),
    camera: { followNpc: 0, followPlayer: 301, focusNpcIndex: -1, focusPlayerIndex: 301 },
  },
  {
    packet: guidance.releaseCamera(),
    camera: {
      ...{ locked: false, staticX: 0, staticY: 0, staticAltitudeOffset: 0 },
      ...{ pitchStep: 0, yawSpeed: 0 },
    },
    calls: [["cameraShake", null]],
  },
];
