// Every packet about interfaces and the player's own state, with what must be there once it has come.
import * as chat from "../../../sample/server/packets/chat";
import * as components from "../../../sample/server/packets/components";
import * as guidance from "../../../sample/server/packets/guidance";
import * as items from "../../../sample/server/packets/items";
import type { GamePacket } from "../../../sample/server/packets/packet";
import * as panels from "../../../sample/server/packets/panels";
import * as screens from "../../../sample/server/packets/screens";
import * as player from "../../../sample/server/packets/status";
import * as variables from "../../../sample/server/packets/variables";
import { VarbitDefinition } from "../../../src/definitions/varbit";
import { storeSprite } from "../../../src/ui/components/spriteRef";
import { type UiPage, uiPage } from "../../ui/packets/uiPage";

const ints = (...values: number[]) => Int32Array.from(values);
/**
 * The name as a number to base 37 with a = 1: B is 2 and o is 15, so this is 2738 + 555 + 2 =
 * 3295. The single letter b in the ignore list is 2 by the same rule.
 */
const BOB = 2n * 37n ** 2n + 15n * 37n + 2n;
/**
 * 22 characters 20 times make 440, more than a length of one byte can count.
 */
const LONG_TEXT = "A text of many words. ".repeat(20);
/**
 * Too big for 16 bits, so anything that cut ids to two bytes on the way would fail the rows that
 * use it.
 */
const SCREEN = 70_001;
/**
 * Fits into 16 bits, in contrast to SCREEN. The rows for tooltips, models, heads, items and
 * animations use it.
 */
const COMPONENT = 4901;
/**
 * Gets 201 slots from sessionPage(), just enough for slot 200, which its row writes.
 */
const GRID = 4902;
/** Where a damaged packet writes its text. */
export const TEXT = 5;

/** What to look at, and what must be there. Of records, only the fields named here count. */
export interface Outcome {
  /**
   * Called with the page as it is then, not when the table is built, so a row can name parts that
   * do not exist yet.
   */
  readonly look: (page: UiPage) => unknown;
  readonly expected: unknown;
}

/** The interfaces, with all that the packets name. */
export function sessionPage(): UiPage {
  // Whatever component a row writes to has to be put on the page here, so a row with a new id
  // needs an entry of its own. Ids 4893 and 5063 are there because rows open them.
  const page = uiPage();
  for (const id of [TEXT, COMPONENT, 4893, 5063]) page.add(id);
  // The 3 matches the row with itemContainer(), whose expected arrays have three places.
  page.add(SCREEN, {}, 3);
  page.add(GRID, {}, 201);
  // The definition covers bits 0 to 31 of setting 7, thus the whole of it. That is why the rows
  // for 300 can expect 200 and -70001 in settings[7] just as they were sent, with no neighbouring
  // bits mixed in.
  page.varbits.set(300, Object.assign(new VarbitDefinition(), { setting: 7, start: 0, end: 31 }));
  return page;
}

/**
 * A task with nothing in it. The row for the town lays its own fields over it, so a field left out
 * there is expected to be zero, empty or false. A locked task stays at state 0, a completed one
 * has 2 and a missing one 3.
 */
const TASK = {
  state: 0,
  unlockLevel: 0,
  description: "",
  required: 0,
  progress: 0,
  difficulty: 0,
  exp: 0,
  points: 0,
  retained: false,
  flipped: false,
};

/**
 * Takes the id now and the page later. The answer is the whole component, so a row can name just
 * the fields that its packet writes.
 */
const shown =
  (id: number) =>
  ({ component }: UiPage) =>
    component(id);
/**
 * The same record answers for the rows about open screens, and the fields that a row leaves out
 * are not compared: closing the dialogue names backDialogId alone.
 */
const stack = ({ ui }: UiPage) => ui.stack;
/**
 * A pair, because the kind of question and its wording are held in different places. The question
 * for a number is expected as 1, for a name as 2 and for a command as 5.
 */
const prompt = ({ ui }: UiPage) => [ui.stack.inputDialogState, ui.prompt];
const session = ({ ui }: UiPage) => ui.session;
const status = ({ ui }: UiPage) => ui.status;
const delving = ({ ui }: UiPage) => ui.delving;
/**
 * Gives undefined as long as nothing was said, which matches no row.
 */
const lastLine = ({ said }: UiPage) => said.at(-1);
/** What the page was asked for since the last tick. */
const asked =
  (what: string) =>
  ({ done }: UiPage) =>
    done.filter(([name]) => name === what);

/**
 * A row in short form; SCREEN_PACKETS makes an Outcome of the last two places.
 */
type Row = readonly [GamePacket, look: Outcome["look"], expected: unknown];

/**
 * One row is sent a tick, from the top down, and its effect stays on the page for the rows below.
 * The order therefore matters: a player joins the dungeon, moves and leaves, and the size of 0
 * holds only after that. Some values differ from what is sent. Item ids are held one higher, so
 * 4151 is expected as 4152 and an empty slot as 0. A shadow of 250 ends at 255, while 251 stays.
 * Dungeon keys 0 and 63 become 18202 and 18328, which is 18202 + 2 * 63.
 */
const SCREEN_ROWS: readonly Row[] = [
  [variables.setting(258, -1), ({ ui }) => ui.settings[258], -1],
  [variables.setting(258, 0x12345678), ({ ui }) => ui.settings[258], 0x12345678],
  [variables.partOfSetting(300, 200), ({ ui }) => ui.settings[7], 200],
  [variables.partOfSetting(300, -70_001), ({ ui }) => ui.settings[7], -70_001],
  [variables.scriptNumber(300, 200), ({ varc }) => varc.state.getInt(300), 200],
  [variables.scriptNumber(300, -70_001), ({ varc }) => varc.state.getInt(300), -70_001],
  [variables.scriptText(300, "“é”"), ({ varc }) => varc.state.getString(300), "“é”"],
  [variables.scriptText(300, LONG_TEXT), ({ varc }) => varc.state.getString(300), LONG_TEXT],
  [variables.screenShadow(250), ({ ui }) => ui.shadow.destination, 255],
  [variables.screenShadow(251), ({ ui }) => ui.shadow.destination, 251],

  [screens.openScreen(SCREEN), stack, { openInterfaceId: SCREEN, invOverlayInterfaceId: -1 }],
  [
    screens.openScreenAndSide(SCREEN, 5063),
    stack,
    { openInterfaceId: SCREEN, invOverlayInterfaceId: 5063 },
  ],
  [screens.closeScreens(), stack, { openInterfaceId: -1, invOverlayInterfaceId: -1 }],
  [screens.openDialogue(4893, true), stack, { backDialogId: 4893, openInterfaceId: -1 }],
  [screens.closeDialogue(), stack, { backDialogId: -1 }],
  [screens.openSide(4893), stack, { invOverlayInterfaceId: 4893 }],
  [screens.askAmount(), stack, { inputDialogState: 1 }],
  [
    screens.askNumber("How many?", true),
    prompt,
    [1, { inputTitle: "How many?", providingLong: true }],
  ],
  [screens.askName("Who?"), prompt, [2, { inputTitle: "Who?", providingLong: false }]],
  [screens.askCommand(3), prompt, [5, { playerCommand: 3 }]],
  [
    screens.capeColours(true, [1, 2, 3, -4], [5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16]),
    asked("cape colours"),
    [
      [
        "cape colours",
        {
          max: true,
          recolours: ints(1, 2, 3, -4),
          presets: ints(5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16),
        },
      ],
    ],
  ],
  [
    screens.welcomeScreen({
      daysSinceLogin: 300,
      daysSinceRecoveryChange: 201,
      recoveryChangeToken: 0x12345678,
      unreadMessages: 500,
      member: true,
    }),
    ({ ui }) => ui.welcome,
    {
      daysSinceLastLogin: 300,
      daysSinceRecoveryChange: 201,
      unreadMessages: 500,
      recoveryChangeToken: 0x12345678,
      members: 1,
    },
  ],

  [chat.message("Welcome to Vestrel."), lastLine, ["Welcome to Vestrel.", 0, ""]],
  [
    chat.privateMessage({ from: "Bob", id: 70_001, rights: 2, ironman: 1, text: "日 é" }),
    (page) => [lastLine(page), page.ranks.at(-1)],
    [
      ["日 é", 3, "Bob"],
      [{ name: "ADMIN" }, { name: "HARDCORE_IRONMAN" }],
    ],
  ],
  [chat.clanMessage("Bob", "Hi", "Clan", 300), lastLine, ["Hi", 16, "Bob"]],
  [
    chat.friend("Bob", 9),
    ({ ui: { social } }) => [social.friendsListAsLongs[0], social.friendsNodeIDs[0]],
    [BOB, 9],
  ],
  [
    chat.ignoreList(["Bob", "b"]),
    ({ ui: { social } }) => [...social.ignoreListAsLongs.slice(0, social.ignoreCount)],
    [BOB, 2n],
  ],
  [chat.friendsState(chat.FRIENDS_LOADED), session, { inputTextType: 2 }],
  [
    chat.chatModes(1, 2, 3),
    ({ ui }) => ui.chatModes,
    { publicChatMode: 1, privateChatMode: 2, tradeMode: 3 },
  ],

  [
    player.skillLevel(3, 98, 0x12345678, 99),
    ({ ui: { skills } }) => [
      skills.currentExp[3],
      skills.currentLevels[3],
      skills.maximumLevels[3],
    ],
    [0x12345678, 98, 99],
  ],
  [player.experienceGained(3, 70_001), asked("experience"), [["experience", 3, 70_001]]],
  [player.totalExperience(5_000_000_001n), session, { totalXp: 5_000_000_001 }],
  [player.runEnergy(100), status, { energy: 100 }],
  [player.running(1), session, { running: true }],
  [player.specialAttack(1), session, { specActivated: true }],
  [player.specialEnergy(50), session, { currentSpec: 50 }],
  [player.ironman(2), session, { ironman: 2 }],
  [player.rights(2), session, { rights: 2 }],
  [player.multiwayIcon(1), session, { drawMultiwayIcon: 1 }],
  [player.weight(-3), status, { weight: -3 }],
  [player.poison(300), status, { poisoned: true }],
  [player.venom(301), status, { venom: true }],
  [player.autocast(12_445), ({ autocast }) => autocast, { autoCast: true, autocastId: 12_445 }],
  [
    player.playerOption(5, "Trade with", 1),
    ({ ui }) => ui.playerOptions.actions,
    [null, null, null, null, "Trade with"],
  ],
  [player.sideTab(3, SCREEN), ({ panels }) => panels.tabInterfaceIds[3], SCREEN],
  [player.selectTab(3), ({ panels }) => panels.tabId, 3],
  [
    player.effectTimer(SCREEN, 300, true),
    ({ ui }) => ui.effectTimers.timers,
    [{ sprite: SCREEN, isTimer: true, duration: 300 }],
  ],
  [player.endEffectTimer(SCREEN), ({ ui }) => ui.effectTimers.timers, []],

  [components.componentText(SCREEN, "50%"), shown(SCREEN), { text: "50%" }],
  [components.componentTooltip(COMPONENT, "Open"), shown(COMPONENT), { tooltip: "Open" }],
  [components.hideComponent(SCREEN, true), shown(SCREEN), { hide: true }],
  [components.hideComponents(1, SCREEN, false), shown(SCREEN), { hide: false }],
  [components.moveComponent(SCREEN, { x: 300, y: 2 }), shown(SCREEN), { xOffset: 300, yOffset: 2 }],
  [components.resizeComponent(SCREEN, 300, 2), shown(SCREEN), { width: 300, height: 2 }],
  [components.scrollComponent(SCREEN, 300), shown(SCREEN), { scrollHeight: 300 }],
  [components.componentScrollHeight(COMPONENT, 900), shown(COMPONENT), { scrollHeight: 900 }],
  [components.colourComponent(SCREEN, 0xff8001), shown(SCREEN), { colour: 0xff8001 }],
  [components.componentSprite(SCREEN, 1884), shown(SCREEN), { displayedSprite: storeSprite(1884) }],
  [
    components.componentModel(COMPONENT, 300, 796),
    shown(COMPONENT),
    { disabledMediaType: 2, disabledMedia: 300, headZoom: 796 },
  ],
  [components.componentNpc(SCREEN, 150_000, -2), shown(SCREEN), { npcDisplay: 150_000, zoom: -2 }],
  [components.componentHead(COMPONENT), shown(COMPONENT), { disabledMediaType: 3 }],
  [
    components.componentItem(COMPONENT, 90_001, 150, { x: 3, y: 4 }),
    shown(COMPONENT),
    { disabledMediaType: 4, disabledMedia: 90_001, zoom: 600, xOffset: 3, yOffset: 4 },
  ],
  [
    components.animateComponent(COMPONENT, -1),
    shown(COMPONENT),
    { disabledAnimation: -1, zoom: 1600 },
  ],
  [
    components.changeButtons(SCREEN, [
      { button: 7, text: "日" },
      { button: 8, sprites: [256, 513], kind: 4 },
      { button: 9, text: "A", colour: 0x123456 },
      { button: 10 },
      { button: 11, sprites: [1, 2] },
    ]),
    asked("button"),
    [
      ["button", SCREEN, 7, 1, "日", 0, 0, 0],
      ["button", SCREEN, 8, 4, "", 256, 513, 0],
      ["button", SCREEN, 9, 3, "A", 0, 0, 0x123456],
      ["button", SCREEN, 10, 0, "", 0, 0, 0],
      ["button", SCREEN, 11, 2, "", 1, 2, 0],
    ],
  ],

  [
    items.itemContainer(
      SCREEN,
      [{ item: 4151, amount: 1 }, null, { item: 90_000, amount: 0x12345678 }],
      -1,
    ),
    shown(SCREEN),
    {
      inv: ints(4152, 0, 90_001),
      invStackSizes: ints(1, 0, 0x12345678),
      transparencyItems: ints(-1, -1, -1),
    },
  ],
  [
    items.itemSlots(
      GRID,
      new Map([
        [5, { item: 90_000, amount: 255 }],
        [200, null],
        [0, { item: 0, amount: 254 }],
      ]),
    ),
    ({ component }) => {
      const { inv, invStackSizes } = component(GRID);
      // Picks the three written slots out of 201, in the packet's order. Item 90000 is held as
      // 90001, the emptied slot as 0 and item 0 as 1, which keeps it apart from an empty slot.
      return [5, 200, 0].map((slot) => [inv?.[slot], invStackSizes?.[slot]]);
    },
    [
      [90_001, 255],
      [0, 0],
      [1, 254],
    ],
  ],

  [panels.startDungeon(2), delving, { dungSize: 2 }],
  [panels.dungeonProgress(3, [0, 63]), delving, { deaths: 3, keys: [18_202, 18_328] }],
  [
    panels.dungeonRoom({ at: { x: 7, y: 1 }, type: 2, doors: 9, critical: true }),
    ({ ui }) => ui.delving.rooms[7][1],
    { type: 2, doors: 9, crit: true },
  ],
  [
    panels.joinDungeon("Bob é", 4, { x: 7, y: 1 }),
    ({ ui }) => [...ui.delving.players.values()],
    [{ displayName: "Bob é", index: 4, x: 7, y: 1 }],
  ],
  [
    panels.moveInDungeon("Bob é", { x: 6, y: 2 }),
    ({ ui }) => [...ui.delving.players.values()],
    [{ displayName: "Bob é", index: 4, x: 6, y: 2 }],
  ],
  [panels.leaveDungeon("Bob é"), ({ ui }) => ui.delving.players.size, 0],
  [panels.dungeonBar(40), delving, { barPercentage: 40 }],
  [panels.endDungeon(), delving, { startTime: -1, barPercentage: -1 }],
  [
    panels.townTasks(
      [
        { locked: true, townLevel: 300 },
        null,
        {
          completed: true,
          description: "Chop wood",
          required: 70_001,
          progress: 7,
          difficulty: 3,
          experience: 70_002,
          points: 70_003,
          kept: true,
        },
      ],
      5,
      6,
    ),
    ({ ui }) => ui.townhall,
    {
      taskLocksAllowed: 5,
      rerollsRemaining: 6,
      tasks: [
        { ...TASK, unlockLevel: 300 },
        { ...TASK, state: 3 },
        {
          ...TASK,
          state: 2,
          description: "Chop wood ",
          required: 70_001,
          progress: 7,
          difficulty: 3,
          exp: 70_002,
          points: 70_003,
          retained: true,
        },
        ...Array(5).fill(null),
      ],
    },
  ],

  [
    guidance.notice({
      title: "Look",
      text: "Over here",
      at: { x: 300, y: 200 },
      speed: 5,
      pause: 6,
      type: -1,
    }),
    ({ ui }) => ui.screenHint,
    {
      title: "Look",
      information: "Over here",
      drawX: 300,
      drawY: 200,
      speed: 5,
      pause: 6,
      type2: -1,
    },
  ],
  [
    guidance.shakeCamera({ axis: 1, magnitude: 2, amplitude: 3, period: 4 }),
    asked("shake"),
    [["shake", { axis: 1, magnitude: 2, amplitude: 3, period: 4 }]],
  ],
];

/**
 * The position in this list decides the tick at which a row is sent, counted modulo the length, so
 * a row put in between moves those below it to later ticks.
 */
export const SCREEN_PACKETS = SCREEN_ROWS.map(([packet, look, expected]) => ({
  packet,
  outcome: { look, expected },
}));

/** Packets that write into the live records of the arrow and the camera. */
export const GUIDANCE_PACKETS: readonly {
  /**
   * Goes out in the same tick as a screen packet and right after it.
   */
  readonly packet: GamePacket;
  /**
   * Only what this packet changes. The session lays it over what earlier entries have left, so
   * after noArrow() just the type differs and the old target fields are still expected.
   */
  readonly arrow?: object;
  /**
   * Merged in the same way, which ties the entries to their order: the second lockCamera() names
   * just yawSpeed 100, since the other values were set by the one before, and following a player
   * relies on the hiding that was set when following the NPC.
   */
  readonly camera?: object;
  /**
   * For what the packet asks of the page rather than writes into a record. A lock with 99 asks for
   * no "look at", one with 100 asks for it once, and releasing the camera asks for a shake of
   * null.
   */
  readonly outcome?: Outcome;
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
      locked: true,
      staticX: 50,
      staticY: 51,
      staticAltitudeOffset: 300,
      pitchStep: 5,
      yawSpeed: 99,
    },
    outcome: { look: asked("look at"), expected: [] },
  },
  {
    packet: guidance.lockCamera({ x: 50, y: 51 }, 300, 5, 100),
    camera: { yawSpeed: 100 },
    outcome: { look: asked("look at"), expected: [["look at"]] },
  },
  {
    packet: guidance.followWithCamera({ npc: 300 }, 500),
    camera: {
      followNpc: 300,
      followPlayer: 0,
      followDistance: 500,
      focusNpcIndex: 300,
      focusPlayerIndex: -1,
      hidingEntities: true,
      hideLocalPlayer: true,
      hideLocalPlayer2D: true,
    },
  },
  {
    packet: guidance.followWithCamera({ player: 301 }, 500),
    camera: { followNpc: 0, followPlayer: 301, focusNpcIndex: -1, focusPlayerIndex: 301 },
  },
  {
    packet: guidance.releaseCamera(),
    camera: {
      locked: false,
      staticX: 0,
      staticY: 0,
      staticAltitudeOffset: 0,
      pitchStep: 0,
      yawSpeed: 0,
    },
    outcome: { look: asked("shake"), expected: [["shake", null]] },
  },
];
