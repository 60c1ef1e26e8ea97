/*
 * Clicks menu rows by opcode on a fresh fixture and checks what follows: the lines said to the
 * player, the packets sent and the fields of the UI state. Opcodes reach the code through run(),
 * and whatever a row depends on, such as energy, levels, open interfaces or widgets, has to be set
 * before that call. Reading sent() empties it, so a second reading in the same test sees just what
 * came after the first. The number helpers are tested first because the experience and pouch
 * messages are put together from both of them.
 */
import { describe, expect, test } from "vitest";
import { abbreviateAmount, insertCommasToNumber } from "../../../src/ui/components/numberFormat";
import { addPlayer, newClicking } from "../clicking";

/**
 * The value in ui.prayerInterfaceType decides which selection takes the tab: 5608 goes with 69250,
 * and 32500 with 17234.
 */
const PRAYERS = 5608;
const CURSES = 32500;
/** The skill. */
const PRAYER = 5;
/** The component that a button packet names. */
const buttons = (packets: number[][]) =>
  packets.map((packet) => packet.slice(5).reduce((id, byte) => id * 256 + byte, 0));

// Amounts under 100,000 stay in full, and larger ones are cut off rather than rounded, so 999,999
// is 999K and not 1M. The two largest are bigints because a number can't hold 10^18 - 1 exactly:
// it would become 10^18 and land on the wrong side of the step from QD to QT.
test.each([
  [99_999, "99999"],
  [100_000, "100K"],
  [999_999, "999K"],
  [1_000_000, "1M"],
  [2_147_483_647, "2B"],
  [10n ** 18n - 1n, "999QD"],
  [10n ** 18n, "1QT"],
  [-1, "Too high!"],
])("%d shortens to %s", (amount, text) => expect(abbreviateAmount(amount)).toBe(text));

test("commas go before every three characters", () => {
  // Grouping counts characters from the right and not digits, so the sign of -123 is a fourth
  // character and gets a comma after it.
  const grouped = ["123", "1234", "1234567", "-123"].map(insertCommasToNumber);
  expect(grouped).toEqual(["123", "1,234", "1,234,567", "-,123"]);
});

describe("beside the minimap", () => {
  test("the experience counter is shown, read and reset", () => {
    const { context, run, said, sent, ui } = newClicking();
    // A gain is planted so that the empty list afterwards proves that opcode 1006 clears it, and
    // not that there was never one.
    context.xp.varnGains.push({ skill: 0, xp: 1, y: 0, alpha: 0 });
    run({ opcode: 1006 });
    expect(context.xp).toMatchObject({ showXp: true, varnGains: [] });
    // The message gives the total twice, shortened and then grouped: 1,234,567 becomes 1M and
    // 1,234,567.
    ui.session.totalXp = 1_234_567;
    run({ opcode: 1007 });
    expect(said()).toEqual(["Your XP counter has counted 1M (1,234,567) total XP so far."]);
    run({ opcode: 1013 });
    expect(ui.session.totalXp).toBe(0);
    // Of the three clicks only the reset reaches the server; showing and reading the counter stay
    // within the client.
    expect(buttons(sent())).toEqual([1013]);
  });

  test("running takes energy, and waits until the quick prayers are chosen", () => {
    // The second number of the pair, 173, is the index of the setting that the click turns to 1
    // further down.
    const RUN = { id: 19158, script: { valueIndexArray: [[5, 173]] } };
    // Nothing sets the energy here, and the refusal shows that a new fixture starts without any.
    const tired = newClicking();
    tired.run({ opcode: 1047 });
    expect(tired.said()).toEqual(["You don't have any energy left."]);
    const choosing = newClicking();
    choosing.ui.status.energy = 50;
    // With 69250 in tab 5 the choice of quick prayers is under way. The energy of 50 rules out the
    // other reason for sending nothing.
    choosing.context.panels.tabInterfaceIds[5] = 69250;
    choosing.run({ opcode: 1047 });
    expect([...tired.sent(), ...choosing.sent()]).toEqual([]);

    const { run, sent, addWidget, ui } = newClicking();
    ui.status.energy = 50;
    // The click acts through this widget and its script, which is why the packet names component
    // 19158 and not the menu's opcode 1047.
    addWidget(RUN.id, RUN.script);
    run({ opcode: 1047 });
    expect(ui.settings[173]).toBe(1);
    expect(buttons(sent())).toEqual([RUN.id]);
  });

  test("quick prayers need points, a free screen and a choice", () => {
    const { run, said, sent, ui } = newClicking();
    ui.skills.currentLevels[PRAYER] = 10;
    // -1 means that no interface is open; 3 is there just to be something else. The level of 10 is
    // enough, so the first refusal can come from the open interface alone.
    ui.stack.openInterfaceId = 3;
    run({ opcode: 1045 });
    ui.stack.openInterfaceId = -1;
    run({ opcode: 1045 });
    const weak = newClicking();
    // One point less than the 10 that got through above, which places the limit between the two.
    weak.ui.skills.currentLevels[PRAYER] = 9;
    weak.run({ opcode: 1045 });
    expect([...said(), ...weak.said()]).toEqual([
      "Please close the open interface first.",
      "You don't have any quick prayers selected.",
      "Right-click the Prayer button next to the minimap to select some.",
      "You need to recharge your Prayer points at an altar.",
    ]);
    // Prayers that were chosen no longer go out without a word to the server, curses with one.
    ui.message.quickPrsActive = true;
    // Turning off works even though no prayers are chosen, as the flag alone decides whether a
    // click turns them on or off.
    run({ opcode: 1045 });
    expect(ui.message.quickPrsActive).toBe(false);
    expect(sent()).toEqual([]);
    // With a choice made, the first click turns the prayers on with 5002 and the second turns them
    // off with 5001.
    ui.message.hasPrayersSet = true;
    run({ opcode: 1045 });
    run({ opcode: 1045 });
    expect(buttons(sent())).toEqual([5002, 5001]);
    expect(ui.message.quickPrsActive).toBe(false);

    const cursing = newClicking();
    cursing.ui.skills.currentLevels[PRAYER] = 10;
    cursing.ui.prayerInterfaceType = CURSES;
    cursing.ui.message.quickPrsActive = true;
    cursing.run({ opcode: 1045 });
    // The first click puts the active curses out and sends 5001. The second finds none chosen, so
    // it sends nothing and its complaint is the first line said.
    cursing.run({ opcode: 1045 });
    expect(buttons(cursing.sent())).toEqual([5001]);
    expect(cursing.said()[0]).toBe("You don't have any quick curses selected.");
  });

  test.each([
    [PRAYERS, 69250],
    [CURSES, 17234],
  ])("the book %i gives way to the choice of its quick prayers, and comes back", (book, choice) => {
    // Both fixtures write to this one list, so its order shows the selection replacing the book
    // and then the book coming back.
    const tabs: number[] = [];
    const setPrayerTab = (id: number) => void tabs.push(id);
    const start = newClicking({ setPrayerTab });
    start.ui.prayerInterfaceType = book;
    start.run({ opcode: 1046 });
    expect(start.context.panels.tabId).toBe(5);
    const end = newClicking({ setPrayerTab });
    end.ui.prayerInterfaceType = book;
    end.context.panels.tabInterfaceIds[5] = choice;
    end.run({ opcode: 1046 });
    // 3 is the tab that a new fixture starts on, so finishing the choice doesn't move the player
    // to the prayer tab as beginning it does. Both clicks send the same button, 5000.
    expect(end.context.panels.tabId).toBe(3);
    expect(tabs).toEqual([choice, book]);
    expect(buttons([...start.sent(), ...end.sent()])).toEqual([5000, 5000]);
  });

  test("only the open menu switches to the tab under the pointer", () => {
    for (const menuOpen of [false, true]) {
      const { context, run } = newClicking();
      context.menu.open = menuOpen;
      context.panels.tabHover = 7;
      run({ opcode: 1076 });
      // With the menu closed the tab stays at its starting value of 3, although the pointer is
      // over tab 7.
      expect(context.panels.tabId).toBe(menuOpen ? 7 : 3);
    }
  });
});

describe("the money pouch", () => {
  test("tells what it holds when its amount is a plain number", () => {
    const { run, said, addWidget } = newClicking();
    const amount = addWidget(8135);
    // Only the first text consists of nothing but digits; the grouped, the empty and the missing
    // one are passed over in silence. It is also one more than a signed 32-bit integer holds, so
    // the amount must not be squeezed into one.
    for (const text of ["2147483648", "1,000", "", null]) {
      amount.text = text;
      run({ opcode: 72669 });
    }
    expect(said()).toEqual(["Your money pouch currently contains 2B (2,147,483,648) coins."]);
  });

  test("asks for the amount to withdraw, and forgets it with the next action", () => {
    const { run, said, ui } = newClicking();
    // While 5292 is open the click is answered with a line; with 3323 in its place the question
    // comes up.
    ui.stack.openInterfaceId = 5292;
    run({ opcode: 72666 });
    expect(said()).toHaveLength(1);
    ui.stack.openInterfaceId = 3323;
    run({ opcode: 72666 });
    expect(ui).toMatchObject({ interfaceButtonAction: 557, withdrawingMoneyFromPouch: true });
    expect(ui.stack.inputDialogState).toBe(1);
    // Another action has to clear both the flag and the input state. If the flag stayed, an amount
    // typed for something else could still count as a withdrawal.
    run({ opcode: 1107 });
    expect(ui.withdrawingMoneyFromPouch).toBe(false);
    expect(ui.stack.inputDialogState).toBe(0);
  });
});

describe("the chat box", () => {
  test("its channels' buttons choose what it shows, and whose messages the server sends", () => {
    const { context, run, sent, ui } = newClicking();
    run({ opcode: 1000 });
    expect(context.chatView).toMatchObject({ cButtonCPos: 4, chatTypeView: 11 });
    expect(ui.stack.inputTaken).toBe(true);
    run({ opcode: 983 });
    // Neither of the two clicks so far concerns the server, as they change the view alone.
    expect(sent()).toEqual([]);
    run({ opcode: 997 });
    run({ opcode: 992 });
    run({ opcode: 986 });
    // One packet carries all three modes together, so the last one holds the outcome of the three
    // clicks.
    expect(sent().at(-1)).toEqual([95, 3, 2, 1]);
    // Each click overwrites the state, so it is noted down after every one: the filter goes on
    // with mode 4 and off with mode 5.
    const filters: unknown[] = [];
    for (let i = 0; i < 2; i++) {
      run({ opcode: 798 });
      filters.push([ui.chatModes.filterMessages, ui.chatModes.gameChatMode]);
    }
    expect(filters).toEqual([
      [true, 4],
      [false, 5],
    ]);
  });

  test("names in rows find their players", () => {
    const { run, said, sent, world } = newClicking();
    // A player under another index makes sure that the 5 in the packets comes from matching the
    // name.
    addPlayer(world, 4);
    addPlayer(world, 5, { name: "JOHN DOE" });
    // The name starts after the colour tag. Case, underscores and the image tag in the next row
    // make no difference, so both rows find JOHN DOE.
    run({ opcode: 485, text: "Accept gamble <col=ffffff>john_doe" });
    run({ opcode: 484, text: "Accept trade <col=ffffff><img=2>John Doe" });
    // After the packet's opcode comes the player's index with its low byte first, so 5 is sent as
    // 5, 0.
    expect(sent()).toEqual([
      [142, 5, 0],
      [139, 5, 0],
    ]);
    run({ opcode: 484, text: "Accept trade <col=ffffff>Somebody" });
    // A row without a name is dropped without a word, while an unknown name is reported.
    run({ opcode: 484, text: "Accept trade" });
    expect(said()).toEqual(["Unable to find Somebody."]);
    expect(sent()).toEqual([]);
  });

  test("a name in a row joins the friends", () => {
    const { run, ui } = newClicking();
    // The name is tidied before it is stored, so john_doe joins as John Doe, and that form also
    // finds the entry again for removal.
    run({ opcode: 337, text: "Add friend <col=ffffff>john_doe" });
    expect(ui.social.friendsList[0]).toBe("John Doe");
    run({ opcode: 792, text: "Remove <col=ffffff>John Doe" });
    expect(ui.social.friendsCount).toBe(0);
  });
});
