/*
 * Sends interface packets through dispatchInbound and compares the calls they make on the
 * InterfaceContext with the expected ones. The context is a Proxy that records calls by name,
 * apart from the hint arrow and the camera, which it hands out as live records for the handlers to
 * write into. The list of calls and both records are renewed before each test. CASES pairs the
 * wire form of each opcode with its calls; the later groups test the two records, the borders
 * between cases and damaged bodies.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { ByteWriter } from "../../sample/encode/ByteWriter";
import { dispatchInbound } from "../../src/protocol/inboundDispatcher";
import type { InterfaceContext } from "../../src/protocol/interfaceContext";
import { UI_OPCODES } from "../../src/protocol/interfacePackets";
import { framedLength } from "../../src/protocol/packetSizes";
import { newCameraControl } from "../../src/world/cameraControl";
import { newHintTarget } from "../../src/world/hintTarget";
import { InboundError } from "../../src/world/packets/inboundContext";
import { World } from "../../src/world/World";
import { inboundContext } from "../world/packets/inboundWorld";

type Call = readonly [operation: keyof InterfaceContext, ...args: unknown[]];

let calls: Call[];
let hint: ReturnType<typeof newHintTarget>;
let camera: ReturnType<typeof newCameraControl>;

beforeEach(() => {
  calls = [];
  hint = newHintTarget();
  camera = newCameraControl();
});

/** Notes every call; the live records aren't noted, as the packets only write into them. */
const ui = new Proxy({} as InterfaceContext, {
  // Answers any other name with a recording function, so a new operation needs no stub here. The
  // variables are looked up at the time of the call, after beforeEach has replaced them.
  get: (_, operation: keyof InterfaceContext) => {
    if (operation === "hintArrow") return () => hint;
    if (operation === "cameraControl") return () => camera;
    return (...args: unknown[]) => calls.push([operation, ...args]);
  },
});

/**
 * Returns the list of the whole test, so calls from an earlier receive in the same test are still
 * in it. The world is new each time, while the hint and the camera carry over.
 */
function receive(opcode: number, body: ByteWriter): readonly Call[] {
  const context = { ...inboundContext(new World()), ui };
  expect(dispatchInbound(context, opcode, body.toBytes()).kind).toBe("handled");
  return calls;
}

const body = () => new ByteWriter();
/**
 * Comparing with toEqual tells an Int32Array from a plain array, so the expected lists need the
 * type that the handlers pass.
 */
const ints = (...values: number[]) => Int32Array.from(values);

/** A 32-bit number whose halves come with the low one last, each low byte first. */
const mixed2 = (value: number) => [16, 24, 0, 8].map((shift) => (value >>> shift) & 255);

/**
 * Each row is an opcode, its body and the calls in order; 174 and 254 have none, as they just
 * write into a live record. Numbers too big for their field are escaped. In 34, an id of 65535
 * means that an int follows, here 65536, and an amount of 255 means the same, here 7. 53 uses the
 * same two marks but puts the amount before the id. 36 has its low byte first, 2 + 1 * 256 = 258,
 * and its 255 is -1 as a signed byte.
 */
const CASES: readonly (readonly [opcode: number, body: ByteWriter, ...calls: Call[]])[] = [
  // Variables
  [29, body().byte(250), ["setShadowDestination", 255]],
  [36, body().bytes([2, 1, 255]), ["setVarpByte", 258, -1]],
  [40, body().short(300).textNul("é!"), ["addVarcstrChange", 300, "é!"], ["processDelayedState"]],
  [41, body().short(1).textNul(""), ["addVarcstrChange", 1, ""], ["processDelayedState"]],
  [42, body().short(300).byte(200), ["addVarcChange", 300, 200], ["processDelayedState"]],
  [43, body().short(300).int(-70_000), ["addVarcChange", 300, -70_000], ["processDelayedState"]],
  [87, body().bytes([2, 1, 1, 0, 0, 2]), ["setVarpInt", 258, 0x20100]],
  [92, body().short(300).byte(200), ["setVarbit", 300, 200]],
  [93, body().short(300).int(-5), ["setVarbit", 300, -5]],

  // Open interfaces and prompts
  [27, body().byte(1).text("How many?"), ["openAmountPromptTitled", true, "How many?"]],
  [28, body().byte(3), ["openCommandPrompt", 3]],
  [31, body(), ["openAmountPrompt"]],
  [97, body().int(140_000), ["openInterface", 140_000]],
  [128, body(), ["closeChatboxDialog"]],
  [
    132,
    Array.from({ length: 16 }, (_, i) => i - 1).reduce((out, n) => out.int(n), body().byte(1)),
    [
      "setCapeColours",
      {
        max: true,
        recolours: ints(-1, 0, 1, 2),
        presets: ints(3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14),
      },
    ],
  ],
  [142, body().shortLE(4893), ["openChatboxOverlay", 4893]],
  [164, body().shortLE(4893).byte(2), ["openInventoryOverlay", 4893, false]],
  [
    176,
    body().byteNeg(201).shortAdd(300).byte(1).bytes(mixed2(-70_001)).short(9),
    [
      "welcomeScreen",
      {
        daysSinceRecoveryChange: 201,
        unreadMessages: 300,
        members: 1,
        recoveryChangeToken: -70_001,
        daysSinceLastLogin: 9,
      },
    ],
  ],
  [187, body().text("Who?"), ["openNamePrompt", "Who?"]],
  [219, body(), ["closeInterfaces"]],
  [248, body().int(5292).int(5063), ["openInterfaceWithOverlay", 5292, 5063]],

  // Components
  [
    34,
    body()
      .short(5063)
      .bytes([5, 255, 255, 0, 1, 0, 0, 255, 0, 0, 0, 7])
      .smart(200)
      .short(4152)
      .byte(1),
    [
      "updateSlottedItems",
      { widgetId: 5063, slots: ints(5, 200), ids: ints(65536, 4152), amounts: ints(7, 1) },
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
    [
      "setItemContainer",
      { widgetId: 81_056, opacity: -1, ids: ints(4152, 90_001), amounts: ints(70_000, 254) },
    ],
  ],
  [70, body().int(70_000).short(65535).short(2), ["moveComponent", 70_000, 65535, 2]],
  [75, body().shortLEAdd(300).shortLEAdd(4900).short(796), ["setComponentMedia", 300, 4900, 796]],
  [79, body().int(70_000).shortAdd(300), ["setComponentScroll", 70_000, 300]],
  [126, body().text("50%").int(4012), ["setComponentText", "50%", 4012]],
  [129, body().short(4012).short(900), ["setComponentScrollHeight", 4012, 900]],
  [171, body().byte(1).int(70_000), ["setComponentHidden", 70_000, true]],
  [185, body().shortLEAdd(9410), ["setPlayerHead", 9410]],
  [190, body().int(70_000).int(7875).short(-2), ["setComponentNpc", 70_000, 7875, -2]],
  [191, body().byte(0).int(70_000).int(70_009), ["hideComponentRange", 70_000, 70_009, false]],
  [200, body().short(4901).short(-1), ["setComponentAnimation", 4901, -1]],
  [
    204,
    body()
      .int(70_000)
      .short(4)
      .bytes([7, 1, 0xc5, 0x8d, 10])
      .bytes([8, 4, 1, 0, 2, 0])
      .bytes([9, 3, 65, 10, 0, 0, 1, 0])
      .bytes([10, 9]),
    ["adjustDynamicButton", 70_000, 7, 1, "\u014d", 0, 0, 0],
    ["adjustDynamicButton", 70_000, 8, 4, "", 256, 512, 0],
    ["adjustDynamicButton", 70_000, 9, 3, "A", 0, 0, 256],
    ["adjustDynamicButton", 70_000, 10, 9, "", 0, 0, 0],
  ],
  [209, body().int(70_000).short(1884), ["setComponentSprite", 70_000, 1884]],
  [212, body().int(70_000).int(0xff8000), ["setComponentColour", 70_000, 0xff8000]],
  [213, body().int(70_000).short(200).short(100), ["setComponentSize", 70_000, 200, 100]],
  [
    246,
    body().shortLE(4012).short(150).int(90_001).short(3).short(4),
    ["setComponentItem", 4012, 150, 90_001, 3, 4],
  ],
  [247, body().shortLE(4012).text("Open"), ["setComponentTooltip", 4012, "Open"]],

  // The player's own state
  [38, body().short(65535), ["setAutocast", 65535]],
  [45, body().long(5_000_000_000n), ["setTotalXp", 5_000_000_000]],
  [54, body().byte(1).short(300).int(70_000), ["addEffectTimer", 70_000, true, 300]],
  [55, body().int(70_000), ["removeEffectTimer", 70_000]],
  [61, body().byte(1), ["setMultiwayIcon", 1]],
  [62, body().byte(6).byte(40), ["delving", { kind: "bar", percentage: 40 }]],
  [71, body().int(70_000).byteAdd(3), ["setTabInterface", 70_000, 3]],
  [90, body().short(300), ["setVenom", 300]],
  [91, body().short(300), ["setPoisoned", 300]],
  [104, body().byteNeg(5).byteAdd(1).text("Trade"), ["setPlayerOption", 5, 1, "Trade"]],
  [106, body().byteNeg(3), ["switchTab", 3]],
  [108, body().byte(1), ["setSpecActivated", 1]],
  [110, body().byte(200), ["setRunEnergy", 200]],
  [111, body().byte(100), ["setCurrentSpec", 100]],
  [112, body().byte(2), ["setIronman", 2]],
  [113, body().byte(1), ["setRunning", 1]],
  [124, body().byte(3).int(70_000).int(9), ["addXpGain", 3, 70_000]],
  [127, body().byte(2), ["setRights", 2]],
  [134, body().byte(3).intMixed(70_001).short(98).short(99), ["setSkill", 3, 70_001, 98, 99]],
  [221, body().byte(2), ["setInputTextType", 2]],
  [
    222,
    body().bytes([1, 2, 0]),
    ["setTownhallBoard", { taskLocksAllowed: 1, rerollsRemaining: 2, tasks: Array(8).fill(null) }],
  ],
  [240, body().short(-3), ["setWeight", -3]],

  // Messages and friends
  [50, body().long(1901n).byte(255), ["friendUpdate", 1901n, 255]],
  [
    196,
    body().long(1901n).int(70_000).byte(1).byte(2).bytes([0xc5, 0x8d, 10]),
    ["receivePrivateMessage", 1901n, 70_000, 1, 2, "\u014d"],
  ],
  [206, body().byte(1).byte(2).byte(3), ["setChatModes", 1, 2, 3]],
  [214, body().text("2").text("+1901").text("-7"), ["setIgnoreList", [1901n, -7n]]],
  [
    217,
    body().text("Ann").text("Hi").text("Clan").short(300),
    ["receiveClanChat", "Ann", "Hi", "Clan", 300],
  ],
  [253, body().text("Welcome"), ["setServerMessage", "Welcome"]],

  // Hints and the camera
  [
    35,
    body().bytes([1, 2, 3, 4]),
    ["cameraShake", { axis: 1, magnitude: 2, amplitude: 3, period: 4 }],
  ],
  [107, body(), ["cameraShake", null]],
  [174, body().short(5).byte(0).short(300)],
  [177, body().bytes([50, 51, 1, 0, 5, 100]), ["cameraLookAt"]],
  [
    179,
    body().text("Look").text("Here").short(300).short(200).byte(5).byte(6).byte(-1),
    [
      "setScreenHint",
      {
        title: "Look",
        information: "Here",
        drawX: 300,
        drawY: 200,
        speed: 5,
        pause: 6,
        type2: -1,
      },
    ],
  ],
  [254, body().bytes([0, 1, 2, 3, 4, 5])],
];

it.each(CASES.map(([opcode, packet, ...expected]) => ({ opcode, packet, expected })))(
  "packet $opcode",
  ({ opcode, packet, expected }) => {
    // Order counts: 40 to 43 must hand over the change before they call processDelayedState.
    expect(receive(opcode, packet)).toEqual(expected);
    const length = framedLength(opcode);
    // Packets of variable length have no fixed size to compare. For the others, this ties the
    // sample body to the size table, so a row can't drift from what the framer would deliver.
    if (length >= 0) expect(packet.length).toBe(length);
  },
);

it("covers every packet once", () => {
  const opcodes = CASES.map(([opcode]) => opcode);
  // Both lists are sorted as strings, which does no harm as both are sorted alike. An opcode that
  // is missing here, unknown to UI_OPCODES or listed twice makes them differ.
  expect(opcodes.toSorted()).toEqual([...UI_OPCODES].toSorted());
});

// Together with the row for 29 above, this shows that 0 and 250 both turn into 255, while the
// neighbours 249 and 251 pass unchanged.
it.each([
  [0, 255],
  [249, 249],
  [251, 251],
])("shadow %i goes to %i", (value, destination) => {
  expect(receive(29, body().byte(value))).toEqual([["setShadowDestination", destination]]);
});

describe("the hint arrow", () => {
  // Kinds 2 to 6 all end up as type 2 and differ in the offset inside the tile, where 64 is the
  // middle and 0 and 128 are the edges.
  const tile = (kind: number) => body().byte(kind).short(3200).short(3201).byte(40);
  const target = { type: 2, x: 3200, y: 3201, height: 40 };
  // The three bytes of 255 fill the body up to the same six bytes that a tile takes. If they were
  // read as a position, the comparison would show it.
  const index = (kind: number) => body().byte(kind).short(300).medium(0xffffff);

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
    // Eight different values, so that a field written by mistake shows up. For kind 7, the type
    // alone may change.
    const before = { type: 0, npc: 1, player: 2, x: 3, y: 4, height: 5, offsetX: 6, offsetY: 7 };
    Object.assign(hint, before);
    receive(254, packet);
    expect(hint).toEqual({ ...before, ...changes });
  });
});

describe("the camera", () => {
  // The last short is the distance, which comes back as followDistance 9 below.
  const follow = (index: number, kind: number) =>
    receive(174, body().short(index).byte(kind).short(9));

  // Kind 0 follows an NPC and kind 1 a player. NPC index 0 and kind 2 follow nobody, which leaves
  // both indices at -1.
  it.each([
    { index: 5, kind: 0, npc: 5, player: -1 },
    { index: 6, kind: 1, npc: -1, player: 6 },
    { index: 0, kind: 0, npc: -1, player: -1 },
    { index: 7, kind: 2, npc: -1, player: -1 },
  ])("follows $index of kind $kind", ({ index, kind, npc, player }) => {
    // Follows an NPC first, so that the rows with -1 prove that an old focus is cleared.
    follow(3, 0);
    follow(index, kind);
    const hidesPlayer = npc > 0 || player > 0;
    expect(camera).toMatchObject({ focusNpcIndex: npc, focusPlayerIndex: player });
    expect(camera).toMatchObject({ hidingEntities: hidesPlayer, hideLocalPlayer2D: hidesPlayer });
  });

  it("is locked, turns at once only when told to hurry, and goes on following once released", () => {
    follow(5, 0);
    // The body is x, y, the altitude 1 * 256 + 0 = 256, the pitch step and the yaw speed. A last
    // byte of 99 makes no call, while the 100 in CASES brings a cameraLookAt.
    expect(receive(177, body().bytes([50, 51, 1, 0, 5, 99]))).toEqual([]);
    expect(camera).toMatchObject({ locked: true, staticX: 50, staticY: 51, pitchStep: 5 });
    expect(camera).toMatchObject({ staticAltitudeOffset: 256, yawSpeed: 99 });
    receive(107, body());
    // Compares the whole record: the lock and the fixed position are back at their defaults, and
    // what the first follow set is still there.
    expect(camera).toEqual({
      ...newCameraControl(),
      ...{ followNpc: 5, followDistance: 9, focusNpcIndex: 5 },
      ...{ hidingEntities: true, hideLocalPlayer: true, hideLocalPlayer2D: true },
    });
  });
});

describe("a damaged packet", () => {
  // The message gives the least that the body needs. For 53 that is 4 + 2 + 4 bytes of head and 3
  // for each of two items, 16 in all. For 34, the amount is missing after 2 + 1 + 2 bytes.
  it.each([
    [53, body().int(1).short(2).int(0).byte(1), "the body needs 16 bytes and has 11"],
    [34, body().short(1).byte(5).short(2), "the body needs 6 bytes and has 5"],
    [62, body().byte(0), "the body needs 2 bytes and has 1"],
    [222, body().bytes([0, 0, 1, 0, 9]), "the body needs 6 bytes and has 5"],
  ])("%i changes nothing", (opcode, packet, message) => {
    expect(() => receive(opcode, packet)).toThrow(new InboundError(message));
    // These handlers must hand over nothing until they have read enough, so that a short body
    // leaves no half-made update.
    expect(calls).toEqual([]);
  });

  // Packet 204 differs from the four above, as it reports each button as soon as that button is
  // read.
  it("keeps the buttons that it adjusted before the damage", () => {
    // Button 7 of kind 0 is complete without further bytes; button 8 lacks its kind.
    const packet = body().int(1).short(9).bytes([7, 0, 8]);
    expect(() => receive(204, packet)).toThrow(InboundError);
    expect(calls).toEqual([["adjustDynamicButton", 1, 7, 0, "", 0, 0, 0]]);
  });

  it.each([
    [["x"], 'opcode 214 ignore count is not a decimal integer: "x"'],
    [["1", '"7'], 'opcode 214 ignore entry is not a decimal integer: "\\"7"'],
  ])("names what is no number: %j", (texts, message) => {
    // The count travels as text too. A count of 1 lets the reading go on to the entry, so the two
    // rows fail at different steps.
    const packet = texts.reduce((out, text) => out.text(text), body());
    expect(() => receive(214, packet)).toThrow(new SyntaxError(message));
  });
});
