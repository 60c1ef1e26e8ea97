// The packets as bytes, and what each changes.
import { beforeEach, describe, expect, it } from "vitest";
import { ByteWriter } from "../../../sample/encode/ByteWriter";
import { newUiRootState } from "../../../src/app/uiRoot";
import { VarbitDefinition } from "../../../src/definitions/varbit";
import { dispatchInbound, InboundError } from "../../../src/protocol/inboundDispatcher";
import { framedLength } from "../../../src/protocol/packetSizes";
import { storeSprite } from "../../../src/ui/components/spriteRef";
import { INTERFACE_PACKETS } from "../../../src/ui/packets/interfacePackets";
import { newCameraControl } from "../../../src/world/cameraControl";
import { newHintTarget } from "../../../src/world/hintTarget";
import { type UiPage, uiPage } from "./uiPage";

/**
 * Replaced before each test. CASES is built while the module loads, when this is still undefined,
 * so its rows get the page as an argument instead of reading it from here.
 */
let page: UiPage;

// This outer hook runs before the hooks of the blocks below, which put components on the page that
// it has made.
beforeEach(() => {
  page = uiPage();
});

/**
 * Demands that the packet was handled, so any other outcome fails the test at once. An error
 * thrown by the dispatcher passes through, which the tests of damaged packets rely on.
 */
function receive(opcode: number, body: ByteWriter): void {
  expect(dispatchInbound(page.handlers, opcode, body.toBytes()).kind).toBe("handled");
}

/**
 * Makes a new writer for each call, so no two rows add to the same bytes. The writing methods can
 * be chained, and their order is the order of the fields in the packet.
 */
const body = () => new ByteWriter();
/**
 * The matchers tell a typed array from a plain one, so an expected inventory has to be an
 * Int32Array.
 */
const ints = (...values: number[]) => Int32Array.from(values);

/** A 32-bit number whose halves come with the low one last, each low byte first. */
const mixed2 = (value: number) => [16, 24, 0, 8].map((shift) => (value >>> shift) & 255);

/** The interface that is open, in the middle and in the chat box. */
const OPEN = 9000;

/**
 * Finds the component only when a case runs. Looking it up while CASES is being built would need a
 * page, and there is none yet.
 */
const shown =
  (id: number) =>
  ({ component }: UiPage) =>
    component(id);

/** What to look at once the packet has come, and what must be there. */
type Case = readonly [
  opcode: number,
  body: ByteWriter,
  look: (page: UiPage) => unknown,
  expected: unknown,
];

/**
 * Each row runs on its own page, filled by the hook further down. The values expose a wrong byte
 * order, width or sign. In packet 36 the bytes 2 and 1 give 2 + 1 * 256 = 258 and 255 is the
 * signed -1, while packet 42 keeps 200 unsigned. Ids such as 70,000 don't fit in 16 bits. In
 * packet 53 a 255 announces an amount of four bytes and 65,535 an item of four bytes; 254 is still
 * an amount by itself.
 */
const CASES: readonly Case[] = [
  // Variables
  [36, body().bytes([2, 1, 255]), ({ ui }) => ui.settings[258], -1],
  [40, body().short(300).textNul("é!"), ({ varc }) => varc.state.getString(300), "é!"],
  [41, body().short(1).textNul(""), ({ varc }) => varc.state.getString(1), ""],
  [42, body().short(300).byte(200), ({ varc }) => varc.state.getInt(300), 200],
  [43, body().short(300).int(-70_000), ({ varc }) => varc.state.getInt(300), -70_000],
  [87, body().bytes([2, 1, 1, 0, 0, 2]), ({ ui }) => ui.settings[258], 0x20100],
  [92, body().short(300).byte(200), ({ ui }) => ui.settings[7], 200],
  [93, body().short(300).int(-5), ({ ui }) => ui.settings[7], -5],

  // Open interfaces and prompts
  [
    27,
    body().byte(1).text("How many?"),
    ({ ui }) => [ui.stack.inputDialogState, ui.prompt],
    [1, { providingLong: true, inputTitle: "How many?" }],
  ],
  [
    28,
    body().byte(3),
    ({ ui }) => [ui.stack.inputDialogState, ui.prompt],
    [5, { playerCommand: 3 }],
  ],
  [31, body(), ({ ui }) => ui.stack.inputDialogState, 1],
  [97, body().int(140_000), ({ ui }) => ui.stack, { openInterfaceId: 140_000 }],
  [128, body(), ({ ui }) => ui.stack, { backDialogId: -1 }],
  [
    132,
    Array.from({ length: 16 }, (_, i) => i - 1).reduce((out, n) => out.int(n), body().byte(1)),
    ({ done }) => done,
    [
      [
        "cape colours",
        {
          max: true,
          recolours: ints(-1, 0, 1, 2),
          presets: ints(3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14),
        },
      ],
    ],
  ],
  [
    142,
    body().shortLE(4893),
    ({ ui }) => ui.stack,
    { invOverlayInterfaceId: 4893, openInterfaceId: -1 },
  ],
  [
    164,
    body().shortLE(4893).byte(2),
    ({ ui }) => ui.stack,
    { backDialogId: 4893, openInterfaceId: OPEN },
  ],
  [
    176,
    body().byteNeg(201).shortAdd(300).byte(1).bytes(mixed2(-70_001)).short(9),
    ({ ui }) => ui.welcome,
    {
      daysSinceRecoveryChange: 201,
      unreadMessages: 300,
      members: 1,
      recoveryChangeToken: -70_001,
      daysSinceLastLogin: 9,
    },
  ],
  [
    187,
    body().text("Who?"),
    ({ ui }) => [ui.stack.inputDialogState, ui.prompt.inputTitle],
    [2, "Who?"],
  ],
  [219, body(), ({ ui }) => ui.stack, { openInterfaceId: -1 }],
  [
    248,
    body().int(5292).int(5063),
    ({ ui }) => ui.stack,
    { openInterfaceId: 5292, invOverlayInterfaceId: 5063 },
  ],

  // Components
  [
    34,
    body()
      .short(5063)
      .bytes([5, 255, 255, 0, 1, 0, 0, 255, 0, 0, 0, 7])
      .smart(200)
      .short(4152)
      .byte(1),
    ({ component }) => {
      // Packet 34 writes single slots. For slot 5 the bytes 255, 255 say that the item follows as
      // four bytes, 0, 1, 0, 0 = 65,536, and the next 255 says the same of the amount, 0, 0, 0, 7
      // = 7. Slot 200 has the short form: item 4152, amount 1.
      const { inv, invStackSizes } = component(5063);
      // A component without an inventory gives undefined here, so the case fails on the comparison
      // and not with a TypeError.
      return [5, 200].map((slot) => [inv?.[slot], invStackSizes?.[slot]]);
    },
    [
      [65_536, 7],
      [4152, 1],
    ],
  ],
  [
    53,
    body()
      .int(81_056)
      .short(2)
      .int(-1)
      .bytes([255, ...mixed2(70_000)])
      .shortLEAdd(4152)
      .byte(254)
      .shortLEAdd(65535)
      .bytes(mixed2(90_001)),
    ({ component }) => component(81_056),
    {
      inv: ints(4152, 90_001),
      invStackSizes: ints(70_000, 254),
      transparencyItems: ints(-1, -1),
    },
  ],
  [70, body().int(70_000).short(65535).short(2), shown(70_000), { xOffset: 65535, yOffset: 2 }],
  [
    75,
    body().shortLEAdd(300).shortLEAdd(4900).short(796),
    shown(4900),
    { disabledMediaType: 2, disabledMedia: 300, headZoom: 796 },
  ],
  [79, body().int(70_000).shortAdd(300), shown(70_000), { scrollHeight: 300 }],
  [126, body().text("50%").int(4012), shown(4012), { text: "50%" }],
  [129, body().short(4012).short(900), shown(4012), { scrollHeight: 900 }],
  [171, body().byte(1).int(70_000), shown(70_000), { hide: true }],
  [185, body().shortLEAdd(4900), shown(4900), { disabledMediaType: 3, disabledMedia: 77 }],
  [190, body().int(70_000).int(7875).short(-2), shown(70_000), { npcDisplay: 7875, zoom: -2 }],
  [
    191,
    body().byte(0).int(70_001).int(70_002),
    ({ component }) => [70_001, 70_002, 70_003].map((id) => component(id).hide),
    [false, false, true],
  ],
  [200, body().short(4900).short(-1), shown(4900), { disabledAnimation: -1, zoom: 1600 }],
  [
    204,
    body()
      .int(70_000)
      .short(4)
      .bytes([7, 1, 0xc5, 0x8d, 10])
      .bytes([8, 4, 1, 0, 2, 0])
      .bytes([9, 3, 65, 10, 0, 0, 1, 0])
      .bytes([10, 9]),
    ({ done }) => done,
    [
      ["button", 70_000, 7, 1, "\u014d", 0, 0, 0],
      ["button", 70_000, 8, 4, "", 256, 512, 0],
      ["button", 70_000, 9, 3, "A", 0, 0, 256],
      ["button", 70_000, 10, 9, "", 0, 0, 0],
    ],
  ],
  [209, body().int(70_000).short(1884), shown(70_000), { displayedSprite: storeSprite(1884) }],
  [212, body().int(70_000).int(0xff8000), shown(70_000), { colour: 0xff8000 }],
  [213, body().int(70_000).short(200).short(100), shown(70_000), { width: 200, height: 100 }],
  [
    246,
    body().shortLE(4012).short(150).int(90_001).short(3).short(4),
    shown(4012),
    { disabledMediaType: 4, disabledMedia: 90_001, zoom: 600, xOffset: 3, yOffset: 4 },
  ],
  [247, body().shortLE(4012).text("Open"), shown(4012), { tooltip: "Open" }],

  // The player's own state
  [38, body().short(65535), ({ autocast }) => autocast, { autoCast: false, autocastId: 0 }],
  [45, body().long(5_000_000_000n), ({ ui }) => ui.session.totalXp, 5_000_000_000],
  [
    54,
    body().byte(1).short(300).int(70_000),
    ({ ui }) => ui.effectTimers.timers,
    [{ sprite: 70_000, isTimer: true, duration: 300 }],
  ],
  [55, body().int(80_000), ({ ui }) => ui.effectTimers.timers, []],
  [61, body().byte(1), ({ ui }) => ui.session.drawMultiwayIcon, 1],
  [62, body().byte(6).byte(40), ({ ui }) => ui.delving.barPercentage, 40],
  [71, body().int(70_000).byteAdd(3), ({ panels }) => panels.tabInterfaceIds[3], 70_000],
  [90, body().short(256), ({ ui }) => ui.status.venom, true],
  [91, body().short(256), ({ ui }) => ui.status.poisoned, true],
  [
    104,
    body().byteNeg(5).byteAdd(0).text("Trade"),
    ({ ui }) => ui.playerOptions,
    {
      actions: [null, null, null, null, "Trade"],
      rightClickOnly: [false, false, false, false, true],
    },
  ],
  [106, body().byteNeg(4), ({ panels }) => panels.tabId, 4],
  [108, body().byte(1), ({ ui }) => ui.session.specActivated, true],
  [110, body().byte(200), ({ ui }) => ui.status.energy, 200],
  [111, body().byte(100), ({ ui }) => ui.session.currentSpec, 100],
  [112, body().byte(2), ({ ui }) => ui.session.ironman, 2],
  [113, body().byte(1), ({ ui }) => ui.session.running, true],
  [124, body().byte(3).int(70_000).int(9), ({ done }) => done, [["experience", 3, 70_000]]],
  [127, body().byte(2), ({ ui }) => ui.session.rights, 2],
  [
    134,
    body().byte(3).intMixed(70_001).short(98).short(99),
    ({ ui: { skills } }) => [
      skills.currentExp[3],
      skills.currentLevels[3],
      skills.maximumLevels[3],
    ],
    [70_001, 98, 99],
  ],
  [221, body().byte(2), ({ ui }) => ui.session.inputTextType, 2],
  [
    222,
    body().bytes([1, 2, 0]),
    ({ ui }) => ui.townhall,
    { taskLocksAllowed: 1, rerollsRemaining: 2, tasks: Array(8).fill(null) },
  ],
  [240, body().short(-3), ({ ui }) => ui.status.weight, -3],

  // Messages and friends
  [
    50,
    body().long(1901n).byte(255),
    ({ ui: { social } }) => [social.friendsListAsLongs[0], social.friendsNodeIDs[0]],
    [1901n, 255],
  ],
  [
    196,
    body().long(1901n).int(70_000).byte(1).byte(2).bytes([0xc5, 0x8d, 10]),
    ({ said, ranks }) => [said, ranks],
    [[["\u014d", 3, "Ann"]], [[{ name: "MOD" }, { name: "IRONMAN" }]]],
  ],
  [
    206,
    body().byte(1).byte(2).byte(3),
    ({ ui }) => ui.chatModes,
    { publicChatMode: 1, privateChatMode: 2, tradeMode: 3 },
  ],
  [
    214,
    body().text("2").text("+1901").text("-7"),
    ({ ui: { social } }) => [...social.ignoreListAsLongs.slice(0, social.ignoreCount)],
    [1901n, -7n],
  ],
  [
    217,
    body().text("Ann").text("Hi").text("Clan").short(300),
    ({ said }) => said,
    [["Hi", 16, "Ann"]],
  ],
  [253, body().text("Welcome"), ({ said }) => said, [["Welcome", 0, ""]]],

  // Hints and the camera
  [29, body().byte(250), ({ ui }) => ui.shadow.destination, 255],
  [
    35,
    body().bytes([1, 2, 3, 4]),
    ({ done }) => done,
    [["shake", { axis: 1, magnitude: 2, amplitude: 3, period: 4 }]],
  ],
  [107, body(), ({ done }) => done, [["shake", null]]],
  [
    174,
    body().short(5).byte(0).short(300),
    ({ ui }) => ui.camera,
    { followNpc: 5, followDistance: 300 },
  ],
  [177, body().bytes([50, 51, 1, 0, 5, 100]), ({ done }) => done, [["look at"]]],
  [
    179,
    body().text("Look").text("Here").short(300).short(200).byte(5).byte(6).byte(-2),
    ({ ui }) => ui.screenHint,
    {
      title: "Look",
      information: "Here",
      drawX: 300,
      drawY: 200,
      speed: 5,
      pause: 6,
      type2: -2,
    },
  ],
  [254, body().bytes([0, 1, 2, 3, 4, 5]), ({ ui }) => ui.hintTarget, newHintTarget()],
];

describe("on a page with something on it", () => {
  beforeEach(() => {
    const { ui, varbits } = page;
    // The packets look these components up by id, so they must be on the page before a case runs.
    for (const id of [OPEN, 4012, 4893, 5292, 70_000, 140_000]) page.add(id);
    // Packet 191 shows 70,001 to 70,002, both included. The third stays hidden and proves that the
    // range ends there.
    for (const id of [70_001, 70_002, 70_003]) page.add(id, { hide: true });
    // Starts with an animation, so that the -1 of packet 200 is a visible change.
    page.add(4900, { disabledAnimation: 5 });
    // The third argument is the number of slots: 201 makes slot 200, which packet 34 fills, the
    // last one.
    page.add(5063, {}, 201);
    page.add(81_056, {}, 2);
    // Bits 0 to 31 are the whole of setting 7, so packets 92 and 93 must leave their value there
    // unaltered, -5 included.
    varbits.set(300, Object.assign(new VarbitDefinition(), { setting: 7, start: 0, end: 31 }));
    // With something open at first, a -1 after packet 219 or 128 was put there by the packet, and
    // packet 164 can be seen to leave the middle interface alone.
    ui.stack.openInterfaceId = OPEN;
    ui.stack.backDialogId = OPEN;
  });

  // The rows become objects because the title takes $opcode from a property of that name.
  it.each(CASES.map(([opcode, packet, look, expected]) => ({ opcode, packet, look, expected })))(
    "packet $opcode",
    ({ opcode, packet, look, expected }) => {
      receive(opcode, packet);
      // The wrapping object lets one matcher serve both plain values, such as -1, and parts of
      // objects. Fields that a row leaves out are not compared, as with the timestamp of the timer
      // in packet 54, but arrays must agree in length.
      expect({ changed: look(page) }).toMatchObject({ changed: expected });
      // Where the size table gives zero or more, the body must have just that many bytes. A row
      // with a field too many would otherwise pass as long as the handler found what it needed. A
      // negative entry gives no length to compare with.
      const length = framedLength(opcode);
      if (length >= 0) expect(packet.length).toBe(length);
    },
  );
});

it("covers every packet once", () => {
  // Object.keys gives strings, so the opcodes become strings too and both lists sort alike, "104"
  // before "27". An opcode listed twice makes the list longer and fails, and so does a handler
  // without a row.
  const opcodes = CASES.map(([opcode]) => String(opcode));
  expect(opcodes.toSorted()).toEqual(Object.keys(INTERFACE_PACKETS).toSorted());
});

// CASES has 250 turn into 255, and 0 does the same here. The neighbours 249 and 251 pass
// unchanged, so 250 is a single special value and not the edge of a range.
it.each([
  [0, 255],
  [249, 249],
  [251, 251],
])("shadow %i goes to %i", (value, destination) => {
  receive(29, body().byte(value));
  expect(page.ui.shadow.destination).toBe(destination);
});

describe("the hint arrow", () => {
  const tile = (kind: number) => body().byte(kind).short(3200).short(3201).byte(40);
  // Kinds 2 to 6 all end as type 2. What sets them apart is the offset within the tile, from 0 to
  // 128 on each axis with 64 as the middle.
  const target = { type: 2, x: 3200, y: 3201, height: 40 };
  // The three bytes of padding bring this form to the six bytes of the tile form. They are all
  // ones, so reading them by mistake would leave a trace.
  const index = (kind: number) => body().byte(kind).short(300).medium(0xffffff);

  // Kind 7 gets an index of 300 as well, yet only its type may change.
  it.each([
    ["a tile's centre", tile(2), { ...target, offsetX: 64, offsetY: 64 }],
    ["a tile's west edge", tile(3), { ...target, offsetX: 0, offsetY: 64 }],
    ["a tile's east edge", tile(4), { ...target, offsetX: 128, offsetY: 64 }],
    ["a tile's south edge", tile(5), { ...target, offsetX: 64, offsetY: 0 }],
    ["a tile's north edge", tile(6), { ...target, offsetX: 64, offsetY: 128 }],
    ["an NPC", index(1), { type: 1, npc: 300 }],
    ["a player", index(10), { type: 10, player: 300 }],
    ["nothing", index(7), { type: 7 }],
  ])("points at %s and keeps the rest", (_, packet, changes) => {
    // No two fields share a value, so one that is swapped with another or reset shows up.
    const before = { type: 0, npc: 1, player: 2, x: 3, y: 4, height: 5, offsetX: 6, offsetY: 7 };
    const { hintTarget } = page.ui;
    // Filled in place, since the handler has to write to this same object for the check below to
    // see it.
    Object.assign(hintTarget, before);
    receive(254, packet);
    // Compares the whole object, so the fields that a kind doesn't use must still have their
    // values from before.
    expect(hintTarget).toEqual({ ...before, ...changes });
  });
});

describe("the camera", () => {
  const follow = (index: number, kind: number) =>
    receive(174, body().short(index).byte(kind).short(9));

  // An index of 0 and a kind other than 0 or 1 both mean that nothing is followed, shown as -1 for
  // each focus.
  it.each([
    { index: 5, kind: 0, npc: 5, player: -1 },
    { index: 6, kind: 1, npc: -1, player: 6 },
    { index: 0, kind: 0, npc: -1, player: -1 },
    { index: 7, kind: 2, npc: -1, player: -1 },
  ])("follows $index of kind $kind", ({ index, kind, npc, player }) => {
    // Following NPC 3 first gives each case an old focus to clear. Without it, the -1 expected for
    // the NPC could be just the starting value.
    follow(3, 0);
    follow(index, kind);
    const { camera } = page.ui;
    // Entities are hidden only while something is followed; the expected -1 counts as nothing.
    const hidesPlayer = npc > 0 || player > 0;
    expect(camera).toMatchObject({ focusNpcIndex: npc, focusPlayerIndex: player });
    expect(camera).toMatchObject({ hidingEntities: hidesPlayer, hideLocalPlayer2D: hidesPlayer });
  });

  it("is locked, turns at once only when told to hurry, and goes on following once released", () => {
    const { camera } = page.ui;
    follow(5, 0);
    // The bytes are x 50, y 51, an altitude offset of 1 * 256 + 0 = 256, pitch step 5 and yaw
    // speed 99. CASES sends the same with 100 and gets an immediate "look at"; 99 is one short of
    // it, so nothing is done yet.
    receive(177, body().bytes([50, 51, 1, 0, 5, 99]));
    expect(page.done).toEqual([]);
    expect(camera).toMatchObject({ locked: true, staticX: 50, staticY: 51, pitchStep: 5 });
    expect(camera).toMatchObject({ staticAltitudeOffset: 256, yawSpeed: 99 });
    receive(107, body());
    // Releasing puts the lock, the static position and the speeds back to those of a new camera,
    // but what packet 174 set outlives it.
    expect(camera).toEqual({
      ...newCameraControl(),
      followNpc: 5,
      followDistance: 9,
      focusNpcIndex: 5,
      hidingEntities: true,
      hideLocalPlayer: true,
      hideLocalPlayer2D: true,
    });
  });
});

describe("a damaged packet", () => {
  // The needed length counts the shortest form of what is announced. Packet 53 has 4 + 2 + 4 = 10
  // bytes before its items and promises two of at least 3 bytes each, hence 16. Packet 34 lacks
  // only the amount byte of its slot.
  it.each([
    [53, body().int(1).short(2).int(0).byte(1), "the body needs 16 bytes and has 11"],
    [34, body().short(1).byte(5).short(2), "the body needs 6 bytes and has 5"],
    [62, body().byte(0), "the body needs 2 bytes and has 1"],
    [222, body().bytes([0, 0, 1, 0, 9]), "the body needs 6 bytes and has 5"],
  ])("%i changes nothing", (opcode, packet, message) => {
    // Gives packets 53 and 34 a real target, so its untouched slots show that the length was
    // checked before anything was written.
    page.add(1, {}, 9);
    expect(() => receive(opcode, packet)).toThrow(new InboundError(message));
    expect(page.ui).toEqual(newUiRootState());
    expect(page.component(1).inv).toEqual(new Int32Array(9));
    expect(page.done).toEqual([]);
  });

  it("keeps the buttons that it adjusted before the damage", () => {
    // Nine buttons are announced. Button 7 with action 0 is complete in two bytes, while button 8
    // has no action byte. Each button is applied as it is read, so the first one stands when the
    // second fails.
    const packet = body().int(1).short(9).bytes([7, 0, 8]);
    expect(() => receive(204, packet)).toThrow(InboundError);
    expect(page.done).toEqual([["button", 1, 7, 0, "", 0, 0, 0]]);
  });

  // The count and the entries are checked separately, and the message quotes the text with its own
  // quotation mark escaped. CASES shows that a leading plus or minus is accepted.
  it.each([
    [["x"], 'opcode 214 ignore count is not a decimal integer: "x"'],
    [["1", '"7'], 'opcode 214 ignore entry is not a decimal integer: "\\"7"'],
  ])("names what is no number: %j", (texts, message) => {
    const packet = texts.reduce((out, text) => out.text(text), body());
    expect(() => receive(214, packet)).toThrow(new SyntaxError(message));
  });
});
