/*
 * Runs single menu rows through the dispatcher and checks what changes on the client: selection,
 * settings, click cross, dialogs and the packets queued. Each test makes its own clicking context,
 * runs rows by opcode and parameters, and reads the outcome from the returned source and epilogue
 * flag or from the shared state. Reading the sent packets, applied varps or chat lines also
 * empties them, so each expectation covers just what happened since the one before. The epilogue
 * is the step after an action that drops the chosen item, spell or familiar, and several tests
 * turn on whether it ran.
 */
import { describe, expect, test } from "vitest";
import { processMenuActions } from "../../src/ui/pointer/doAction";
import { newClickCross } from "../../src/ui/state/clickCross";
import { AIM_FAMILIAR_OPCODE } from "../../src/ui/state/selection";
import { addNpc, addPlayer, newClicking } from "./clicking";
import { mouseAt } from "./mouse";

const TOGGLE = 169;
const CLICK = 315;
/** Reads a varp; its number follows. */
const READS = (varp: number) => ({ valueIndexArray: [[5, varp]] });

describe("the dispatcher", () => {
  test("'Walk here' asks the next frame for its tile, from where the menu was opened if it is open", () => {
    const { context, run, sent, ui } = newClicking();
    expect(run({ opcode: 516, param0: 90, param1: 957, id: -1 }).source).toBe("scene");
    // The pointer is at 300, 200 and the scene starts 4 pixels in on both axes, which gives 296
    // and 196.
    expect(context.scene).toMatchObject({ clicked: true, clickScreenX: 296, clickScreenY: 196 });
    // The pointer's place is no component, whatever number it has.
    expect(ui.settings[287]).toBe(0);

    const open = newClicking();
    open.context.menu.open = true;
    open.run({ opcode: 516, param0: 90, param1: 60, id: -1 });
    // With the menu open the pointer is on the row by now, so the place stored in the row counts:
    // 90 and 60, less 4 each.
    expect(open.context.scene).toMatchObject({ clickScreenX: 86, clickScreenY: 56 });
    expect(sent()).toEqual([]);
  });

  test("what stands in the way takes the click: a dialog closes, a hint or the roll box keeps the row from running", () => {
    const { context, run, sent, ui, world } = newClicking();
    addNpc(world, 8);
    Object.assign(ui.screenHint, { drawX: 220, drawY: 100, type2: 0 });
    ui.stack.inputDialogState = 1;
    // The open dialog uses up this click: state 1 goes to 0 and nothing is sent. State 3, below,
    // neither closes nor holds the row back.
    expect(run({ opcode: 20, id: 8 })).toEqual({ source: "none", epilogueRan: false });
    expect(sent()).toEqual([]);
    expect(context.router.type2).toBe(-1);
    expect(ui.stack).toMatchObject({ inputDialogState: 0, inputTaken: true });
    ui.stack.inputDialogState = 3;
    run({ opcode: 20, id: 8 });
    expect(sent()).toHaveLength(1);
    expect(ui.stack.inputDialogState).toBe(3);

    const tapping = newClicking({ touched: true });
    Object.assign(tapping.ui.screenHint, { drawX: 220, drawY: 100, type2: 0 });
    const typeAfterTap = () => {
      tapping.run({ opcode: 516 });
      return tapping.context.router.type2;
    };
    // Under a finger, the first tap on the hint puts its type, 0, into the router, and the second
    // leaves -1 there. With a mouse, above, the same hint left -1 at once.
    expect([typeAfterTap(), typeAfterTap()]).toEqual([0, -1]);

    const rolling = newClicking();
    rolling.ui.stack.openInterfaceId = 21172;
    // No widget is needed here, since the roll box takes the click before the toggle is reached.
    rolling.run({ opcode: TOGGLE });
    expect(rolling.sent()).toEqual([]);
    expect(rolling.context.router.rollingCharacter).toBe(true);
    // At x 182 the pointer is left of the roll box, so the row runs as usual although the box is
    // open.
    const beside = newClicking({ mouse: mouseAt(182, 200) });
    beside.ui.stack.openInterfaceId = 21172;
    beside.addWidget(7);
    beside.run({ opcode: TOGGLE, param1: 7 });
    expect(beside.sent()).toHaveLength(1);
  });

  test("rows that no plain click runs are the same actions; no row is none", () => {
    const { context, run, sent, world } = newClicking();
    addNpc(world, 8);
    // The menu adds 2000 to an opcode to keep a row from plain clicks; the dispatcher takes it off
    // again, so both packets have to match.
    run({ opcode: 2478, id: 8 });
    run({ opcode: 478, id: 8 });
    const [first, second] = sent();
    expect(first).toEqual(second);
    expect(processMenuActions(context, -1)).toEqual({ source: "none", epilogueRan: false });
  });

  test("'Cancel' and the end of most actions drop what was chosen; choosing an item or a spell doesn't", () => {
    const { context, run, addWidget, ui } = newClicking();
    const { selection, spells } = context;
    const { stack } = ui;
    run({ opcode: 447, param0: 3, param1: 3214, id: 995 });
    expect(selection).toMatchObject({
      itemSelected: 1,
      selectedItemId: 995,
      selectedItemName: "item 995",
      lastItemSelectedInterface: 3214,
      lastItemSelectedSlot: 3,
    });
    // Cleared by hand, so that finding it true afterwards proves that the epilogue asked for a
    // redraw.
    stack.needDrawTabArea = false;
    expect(run({ opcode: 1107 })).toEqual({ source: "none", epilogueRan: true });
    expect(selection.itemSelected).toBe(0);
    expect(stack.needDrawTabArea).toBe(true);

    // Just the first word of the action, Cast, reaches the tooltip. The spell is known by the
    // number of its component.
    addWidget(12855, { selectedActionName: "Cast on", spellName: "Ice Rush", spellUsableOn: 10 });
    run({ opcode: 626, param1: 12855 });
    expect(selection).toMatchObject({
      spellSelected: 1,
      spellUsableOn: 10,
      spellTooltip: "Cast <col=65280>Ice Rush<col=ffffff> -> ",
    });
    expect(spells.spellId).toBe(12855);
  });

  test("a familiar is aimed, and the next click sends it", () => {
    const { context, run } = newClicking();
    context.selection.spellSelected = 1;
    // The epilogue would undo the aim at once, so it must not run here. Aiming also drops a spell
    // that was being held.
    expect(run({ opcode: AIM_FAMILIAR_OPCODE }).epilogueRan).toBe(false);
    expect(context.selection).toMatchObject({ familiarSelected: 2, spellSelected: 0 });
    run({ opcode: 1202, id: 8 });
    expect(context.selection.familiarSelected).toBe(0);
  });

  test("a host's familiar may wait for a target of its scroll", () => {
    const armed: number[] = [];
    const { context, run, sent } = newClicking({
      familiarScroll: {
        familiarUseableOn: (pouch) => pouch === 12_047,
        selectFamiliar: () => armed.push(context.selection.pouchId),
      },
    });
    const use = () => run({ opcode: 1016 });
    // Without a matching pouch, the row goes to the server as the bare opcode 240. With one, the
    // host's selectFamiliar is called in place of the packet, and the epilogue is skipped so that
    // the choice survives.
    use();
    expect([sent(), armed]).toEqual([[[240]], []]);
    context.selection.pouchId = 12_047;
    expect(use().epilogueRan).toBe(false);
    expect([sent(), armed]).toEqual([[], [12_047]]);
  });

  test("a button that needs a text is pressed all the same", () => {
    const { addWidget, run, sent, ui } = newClicking();
    addWidget(6199);
    run({ opcode: CLICK, param1: 6199 });
    expect(sent()).toHaveLength(1);
    // The prompt opens and the packet still goes out. Compare the test at the end, where the
    // host's answer of false holds the packet back.
    expect(ui.prompt.showInput).toBe(true);
  });

  test("dropdowns and capes hear of their rows", () => {
    const calls: unknown[] = [];
    const { run } = newClicking({
      dropdowns: {
        toggle: (...args) => calls.push(["toggle", ...args]),
        // push returns the new length, so this comparison is false each time, and epilogueRan
        // comes out false for the selecting row.
        select: (...args) => calls.push(["select", ...args]) < 0,
      },
      capes: {
        clickToggle: () => {},
        clickColourBox: (...args) => calls.push(["dye", ...args]),
      },
    });
    expect(run({ opcode: 769, param1: 12, id: 10 }).epilogueRan).toBe(true);
    expect(run({ opcode: 770, param0: 4, param1: 12, id: 10 }).epilogueRan).toBe(false);
    // Colour boxes of capes use the opcode of Cancel and are told apart by param0. The last value
    // passed on is false for 19156 and true for 99156.
    run({ opcode: 1107, param0: 19156, param1: 2 });
    run({ opcode: 1107, param0: 99156, param1: 2 });
    expect(calls).toEqual([
      ["toggle", 10, 12],
      ["select", 10, 12, 4],
      ["dye", 19156, 2, false],
      ["dye", 99156, 2, true],
    ]);
  });
});

describe("what the player does in the world", () => {
  test("an action marks the click, unless there is nothing to act on", () => {
    const { context, run, sent, world } = newClicking();
    // Nobody has index 8 yet and nothing is chosen to use or cast, so these four rows send
    // nothing.
    run({ opcode: 478, id: 8 });
    run({ opcode: 561, id: 8 });
    run({ opcode: 62 });
    run({ opcode: 956 });
    expect(sent()).toEqual([]);
    run({ opcode: 502 });
    expect(sent()).toHaveLength(1);
    // Even row 502, which did send its packet, has left the cross as it was.
    expect(context.cross).toEqual(newClickCross());

    addNpc(world, 8, { id: 3010 });
    run({ opcode: 1025, id: 8 });
    // The definition id 3010 is 0x0bc2, high byte first; the index 8 follows, low byte first.
    // Examining doesn't mark the click.
    expect(sent()).toEqual([[6, 0x0b, 0xc2, 8, 0]]);
    expect(context.cross.type).toBe(0);
    run({ opcode: 478, id: 8 });
    expect(context.cross).toEqual({ x: 300, y: 200, type: 2, index: 0 });
  });

  test("a row means the tile that it was offered for, also when the scene has moved since", () => {
    const { run, sent, world } = newClicking();
    // The row holds offsets 10 and 20. Its tile is 3200 + 10 = 3210, although the scene now starts
    // at 3240, where the same offset would mean 3250. In the packet 3210, or 0x0c8a, appears as
    // 0x0c0a, because 128 is added to the low byte and the carry is lost.
    world.rebase(3200, 3200);
    world.rebase(3240, 3200);
    run({ opcode: 113, param0: 10, param1: 20, id: 1276 });
    expect(sent()).toEqual([[70, 0x0c, 0x0a, 0x0c, 0x14, 0x04, 0x7c]]);
  });

  test("markers go out before the action that fills their count", () => {
    const { run, sent, world } = newClicking();
    for (const index of [8, 9]) addNpc(world, index);
    addPlayer(world, 45);
    // Reading the packets empties the queue, so each list holds the opcodes since the last look.
    const opcodes = () => sent().map(([opcode]) => opcode);
    for (let i = 0; i < 100; i++) run({ opcode: 478, id: 9 });
    // These 152 clicks pass without a marker. The next one on NPC 8 sends marker 85 ahead of its
    // own 18, and the one after it sends 18 alone.
    for (let i = 0; i < 52; i++) run({ opcode: 478, id: 8 });
    expect(new Set(opcodes())).toEqual(new Set([18]));
    run({ opcode: 478, id: 8 });
    run({ opcode: 478, id: 8 });
    expect(opcodes()).toEqual([85, 18, 18]);
    run({ opcode: 561, id: 45 });
    // For player 45 the second click already brings its marker, 136, again before the action
    // itself.
    run({ opcode: 561, id: 45 });
    expect(opcodes()).toEqual([128, 136, 128]);
  });

  // A player gets a plain sentence; with rights of 4 the id, the varp and the varbit are listed
  // instead, including a varbit of -1. The text is made on the client, so neither row sends a
  // packet.
  test("locs are examined without the server; staff see what picks their shape", () => {
    const examineLoc = () => ({ name: "Well", setting: 5, bit: -1 });
    const player = newClicking({ examineLoc });
    player.run({ opcode: 1226, id: 884 });
    expect(player.said()).toEqual(["You don't find anything interesting about the Well."]);
    const staff = newClicking({ examineLoc });
    staff.ui.session.rights = 4;
    staff.run({ opcode: 1226, id: 884 });
    expect(staff.said()).toEqual(["Id: 884, Name: Well, Var: 5, Varbit: -1"]);
    expect([...player.sent(), ...staff.sent()]).toEqual([]);
  });
});

test("a channel chosen from the open menu is the one that a click on its button then closes", () => {
  const { context, run } = newClicking();
  const { chatView, menu } = context;
  run({ opcode: 998 });
  // Without the menu the row switches the view but the channel reads 0. Once the menu is open, the
  // same row puts 1 there.
  expect(chatView).toMatchObject({ cButtonCPos: 1, channel: 0, chatTypeView: 5 });
  menu.open = true;
  run({ opcode: 998 });
  expect(chatView.channel).toBe(1);
});

describe("items", () => {
  test("the clicked slot is noted, once its packet is out", () => {
    const { context, run, sent, addWidget, ui } = newClicking();
    ui.stack.openInterfaceId = 5292;
    addWidget(5382, { parentID: 5292 });
    run({ opcode: 632, param0: 7, param1: 5382, id: 4151 });
    expect(context.latch).toEqual({ loopCycle: 0, componentId: 5382, slot: 7, type: 1 });
    // Buying and examining don't note their slot, so the latch still has 7 from the row before.
    run({ opcode: 300, param0: 8, param1: 5382, id: 4151 });
    run({ opcode: 1125, param0: 8, param1: 5382, id: 4151 });
    expect(context.latch.slot).toBe(7);
    // Empties the queue, so that the count below is for the failing row alone.
    sent();
    // The packet is queued before the widget is looked up, so a missing widget throws with the
    // packet already out.
    expect(() => run({ opcode: 74, param0: 1, param1: 99, id: 2 })).toThrow(
      "no widget 99 to latch against",
    );
    expect(sent()).toHaveLength(1);
  });

  test("some components stand for a slot of another grid", () => {
    const { run, sent, addWidget, ui } = newClicking();
    ui.stack.openInterfaceId = 53700;
    // Just the component that is stood for needs a widget. Slot 7 of 53782 becomes slot 1 of 2901:
    // the packet holds 0x0b55, then 129, which is 1 with 128 added.
    addWidget(2901);
    run({ opcode: 632, param0: 7, param1: 53782, id: 5 });
    expect(sent()).toEqual([[145, 0, 0, 0x0b, 0x55, 0, 129, 0, 0, 0, 5]]);
  });

  test("an offer reaches the trading post and keeps the item", () => {
    const { run, sent, ui } = newClicking();
    expect(run({ opcode: 24700, param1: 3214, id: 995 }).epilogueRan).toBe(false);
    expect(ui.currentCindermartItem).toBe(995);
    // 3 * 256 + 227 is 995, the item that is also kept in the state for later rows.
    expect(sent()).toEqual([[204, 3, 227]]);
  });
});

describe("components", () => {
  test("a switch shows its change at once, and the few that can't be switched say so", () => {
    const { applied, run, said, sent, addWidget, ui } = newClicking();
    addWidget(930, READS(172));
    ui.settings[172] = 5;
    run({ opcode: TOGGLE, param1: 930 });
    // A toggle stores 1 minus the old value, so 5 becomes -4. It turns 0 into 1 and back, but
    // doesn't force other values into that range.
    expect(ui.settings[172]).toBe(-4);
    expect(applied()).toEqual([172]);

    addWidget(41879, READS(9));
    run({ opcode: TOGGLE, param1: 41879 });
    expect(ui.settings[9]).toBe(0);
    expect(said()).toEqual(["You currently cannot toggle this setting."]);
    // The row that can't be switched has told the server all the same; just the varp is left
    // alone.
    expect(sent()).toHaveLength(2);
    expect(() => run({ opcode: TOGGLE, param1: 1 })).toThrow("no widget 1 to toggle");
    expect(sent()).toHaveLength(1);

    addWidget(931, { ...READS(173), requiredValues: [2] });
    run({ opcode: 646, param1: 931 });
    // The varp is 2 already, so the second run applies nothing and 173 is listed once.
    run({ opcode: 646, param1: 931 });
    expect(ui.settings[173]).toBe(2);
    expect(applied()).toEqual([173]);
  });

  test("rows of split chat flip both of its varps, together", () => {
    const { run, applied, ui } = newClicking();
    // An odd start for 502 shows that it isn't flipped by itself: both varps take 1 minus the old
    // 287, so 7 is overwritten by 1. Just 287 is reported as applied.
    ui.settings[502] = 7;
    run({ opcode: 1107, param1: 957 });
    expect([ui.settings[502], ui.settings[287]]).toEqual([1, 1]);
    run({ opcode: 1107, param1: 957 });
    expect([ui.settings[502], ui.settings[287]]).toEqual([0, 0]);
    expect(applied()).toEqual([287, 287]);
  });

  test("a spell waits for its target; until then any other click only drops it", () => {
    const { context, run, sent, addWidget } = newClicking();
    const { panels, selection, spells } = context;
    panels.tabId = 6;
    for (const id of [1152, 1162, 1164, 2458]) addWidget(id);
    run({ opcode: CLICK, param1: 1152 });
    expect(selection.spellTooltip).toBe("Cast <col=65280>Wind strike<col=ffffff> -> ");
    // Usable on 10 is 2 + 8, which the world menu reads as NPCs and players. With such targets the
    // magic tab stays open.
    expect([selection.spellSelected, selection.spellUsableOn, spells.spellId]).toEqual([
      1, 10, 1152,
    ]);
    expect(panels.tabId).toBe(6);
    run({ opcode: CLICK, param1: 2458 });
    // The click on 2458 is used up by dropping the spell and doesn't press its button, as the
    // empty queue further down confirms.
    expect([selection.spellSelected, spells.spellId]).toEqual([-1, -1]);
    // Spells for items alone open the inventory.
    run({ opcode: CLICK, param1: 1162 });
    expect([panels.tabId, selection.spellUsableOn]).toEqual([3, 16]);
    run({ opcode: 1107 });
    expect(sent()).toEqual([]);
    // A teleport needs no target.
    run({ opcode: CLICK, param1: 1164 });
    expect(selection.spellSelected).toBe(0);
    expect(sent()).toHaveLength(1);
  });

  test("autocasting moves from spell to spell, and ends with the same one", () => {
    const { context, run, sent, addWidget } = newClicking();
    for (const id of [1152, 1154]) addWidget(id);
    run({ opcode: 104, param1: 1152 });
    run({ opcode: 104, param1: 1154 });
    expect(context.spells).toEqual({ autoCast: true, autocastId: 1154, spellId: 1154 });
    // The same spell again ends autocasting, and the server hears button 6667 rather than 1154.
    run({ opcode: 104, param1: 1154 });
    expect(context.spells).toMatchObject({ autoCast: false, autocastId: 0 });
    // A button packet is its opcode, four bytes of 255 and a four-byte id, so bytes 7 and 8 are
    // the low half of the id.
    const buttons = sent().map((packet) => (packet[7] << 8) | packet[8]);
    expect(buttons).toEqual([1152, 1154, 6667]);
  });

  test("a dialogue is continued once until the server answers", () => {
    const { run, sent, ui } = newClicking();
    // Just the low 16 bits are sent: 65546 is 0x1000a, which leaves 10. The second click is held
    // back by awaitingServer, yet its epilogue still runs.
    expect(run({ opcode: 679, param1: 65546 }).epilogueRan).toBe(true);
    expect(run({ opcode: 679, param1: 65546 }).epilogueRan).toBe(true);
    expect(sent()).toEqual([[40, 0, 10]]);
    ui.stack.awaitingServer = false;
    run({ opcode: 679, param1: 10 });
    expect(sent()).toHaveLength(1);
  });

  test("an option names a scripted component by its parent", () => {
    const { context, run, sent, addWidget } = newClicking();
    context.menu.highlightedRow = 3;
    addWidget(500, { ccParentId: 40, ccChildId: 2 });
    // The parent 40 and child 2 replace the component's own number, and the highlighted row, 3,
    // comes last. Component 501 has no widget, so it goes out under its own number, 0x01f5, with
    // 0xffff for the child.
    run({ opcode: 222, param1: 500 });
    run({ opcode: 222, param1: 501 });
    expect(sent()).toEqual([
      [222, 0, 0, 0, 40, 0, 2, 3],
      [222, 0, 0, 1, 245, 255, 255, 3],
    ]);
  });

  test("a button that asks for a text first isn't sent", () => {
    // The host's answer decides: false means that the button must not reach the server yet.
    const { run, sent, addWidget } = newClicking({ promptForInput: () => false });
    addWidget(5067, { contentType: 201 });
    run({ opcode: CLICK, param1: 5067 });
    expect(sent()).toEqual([]);
  });
});
