/*
 * Encodes packets with the sample server's own writers, lets a client page receive them and
 * compares the state that results, so both ends of the protocol are tested together. Every test
 * starts with a new page that already holds a few interfaces. The page notes load hooks and
 * reported failures in done, and outgoing packets in sent. Some faulty packets end up there as
 * failures, some are ignored and others throw out of receive, and the tests pin down which is
 * which.
 */
import { beforeEach, describe, expect, it } from "vitest";
import {
  animateComponent,
  colourComponent,
  componentHead,
  componentItem,
  componentModel,
  componentNpc,
  componentScrollHeight,
  componentSprite,
  componentText,
  componentTooltip,
  hideComponent,
  hideComponents,
  moveComponent,
  resizeComponent,
  scrollComponent,
} from "../../../sample/server/packets/components";
import { itemContainer, itemSlots } from "../../../sample/server/packets/items";
import type { GamePacket } from "../../../sample/server/packets/packet";
import {
  askAmount,
  askCommand,
  askName,
  askNumber,
  closeDialogue,
  closeScreens,
  openDialogue,
  openScreen,
  openScreenAndSide,
  openSide,
  welcomeScreen,
} from "../../../sample/server/packets/screens";
import { storeSprite } from "../../../src/ui/components/spriteRef";
import type { Widget } from "../../../src/ui/components/widget";
import { uiPage } from "./uiPage";

const BANK = 5292;
const INVENTORY = 5063;
const DIALOGUE = 4893;
const FULLSCREEN = 9000;

let page: ReturnType<typeof uiPage>;

beforeEach(() => {
  page = uiPage();
  // An interface has to be in the store before a packet can open it; the case of the missing one
  // relies on 1 not being there.
  for (const id of [BANK, INVENTORY, DIALOGUE]) page.add(id);
  page.add(FULLSCREEN, { fullscreen: true });
});

describe("interfaces", () => {
  // What is open before each case. A case lists just what its packet changes, so everything it
  // leaves out is checked to have stayed, and the fullscreen interface stays in all of them.
  const open = { main: BANK, side: INVENTORY, dialogue: DIALOGUE, input: 1, full: FULLSCREEN };

  // A new screen closes the side, the dialogue and the input, and a missing one does so too while
  // the old screen stays. A dialogue closes the side but leaves the input, and takes the main
  // screen along only when it is opened alone.
  it.each<[string, GamePacket, Partial<typeof open>]>([
    ["another one", openScreen(INVENTORY), { main: INVENTORY, side: -1, dialogue: -1, input: 0 }],
    ["a missing one", openScreen(1), { side: -1, dialogue: -1, input: 0 }],
    [
      "one and its side",
      openScreenAndSide(DIALOGUE, BANK),
      { main: DIALOGUE, side: BANK, dialogue: -1, input: 0 },
    ],
    ["a side", openSide(BANK), { main: -1, side: BANK, dialogue: -1, input: 0 }],
    ["a dialogue", openDialogue(BANK), { side: -1, dialogue: BANK }],
    ["a dialogue alone", openDialogue(BANK, true), { main: -1, side: -1, dialogue: BANK }],
    ["no dialogue", closeDialogue(), { dialogue: -1 }],
    ["nothing", closeScreens(), { main: -1, side: -1, dialogue: -1, input: 0 }],
  ])("give way to %s", (_, packet, changes) => {
    const { stack } = page.ui;
    page.receive(openScreen(FULLSCREEN), openScreenAndSide(BANK, INVENTORY));
    // Set by hand because a dialogue packet would close the side interface that was just opened.
    stack.backDialogId = DIALOGUE;
    // The question has to come after the screens, since opening one resets the input to 0 and the
    // cases could no longer show who closed it.
    page.receive(askAmount(), packet);
    expect({
      main: stack.openInterfaceId,
      side: stack.invOverlayInterfaceId,
      dialogue: stack.backDialogId,
      input: stack.inputDialogState,
      full: stack.fullscreenInterfaceId,
    }).toEqual({ ...open, ...changes });
  });

  it("run their load hooks once, and start their models anew", () => {
    const model = page.add(20, { currentFrame: 5, frameTimer: 3 });
    // Opening an interface restarts the models among its children, so the model must hang below it
    // to be reached.
    Object.assign(page.context.widget(BANK) as Widget, { children: [20] });
    // The interface is already open for the second and third packets, so its hook must not run
    // again.
    page.receive(openScreen(BANK), openScreen(BANK), openScreenAndSide(BANK, -1));
    expect(page.done).toEqual([["load hook", BANK]]);
    expect(model).toMatchObject({ currentFrame: 0, frameTimer: 0 });
  });

  it("count as open when their load hooks fail", () => {
    // A hook that throws must not undo the opening. The error is noted with the packet's opcode,
    // 97, and the interface, and the pouch's question is still dropped.
    page.context.hooks.executeLoadHook = () => {
      throw new Error("no script");
    };
    page.ui.withdrawingMoneyFromPouch = true;
    page.receive(openScreen(BANK));
    expect(page.done).toEqual([["failure", 97, BANK, "Error: no script"]]);
    expect(page.ui.stack.openInterfaceId).toBe(BANK);
    expect(page.ui.withdrawingMoneyFromPouch).toBe(false);
  });
});

it("asks in the pouch's place, and not in its words", () => {
  const { ui } = page;
  // Leaves the prompt as a click on the money pouch does, so the packets that follow have
  // something to replace.
  const askOfPouch = () => {
    ui.interfaceButtonAction = 557;
    ui.withdrawingMoneyFromPouch = true;
    ui.prompt.inputTitle = "Enter amount of coins to withdraw:";
  };
  askOfPouch();
  page.receive(askNumber("How many cabbages?"));
  expect(ui.withdrawingMoneyFromPouch).toBe(false);
  expect(ui.prompt.inputTitle).toBe("How many cabbages?");
  askOfPouch();
  // This packet brings no title of its own, so the pouch's words have to go, or the player would
  // be asked about coins for another purpose.
  page.receive(askAmount());
  expect(ui.withdrawingMoneyFromPouch).toBe(false);
  expect(ui.prompt.inputTitle).toBe("");
});

it("asks for amounts, names and commands, each time anew", () => {
  const { prompt, stack } = page.ui;
  // Stands for the player's typing; without it an emptied input couldn't be told from one that was
  // never filled.
  const type = () => {
    prompt.amountOrNameInput = "typed";
  };
  page.receive(askNumber("How much?", true));
  expect(prompt).toMatchObject({ inputTitle: "How much?", providingLong: true });
  type();
  // A title that came from the server stays when an amount is asked for without one, unlike the
  // pouch's title above.
  page.receive(askAmount());
  expect(prompt).toMatchObject({ amountOrNameInput: "", inputTitle: "How much?" });
  type();
  page.receive(askName("Who?"));
  // The name also takes back providingLong, so the long amount allowed by the first question
  // doesn't carry over.
  expect(prompt).toMatchObject({ amountOrNameInput: "", inputTitle: "Who?", providingLong: false });
  page.receive(askCommand(3));
  expect(prompt.playerCommand).toBe(3);
  expect(stack.inputDialogState).toBe(5);
});

it("begins with what was typed last, where a host wants it so", () => {
  const { prompt } = page.ui;
  Object.assign(page.context, { saveInput: () => true });
  Object.assign(prompt, { amountOrNameInput: "Bob", savedInt: "28" });
  // The order counts, as all questions share one input field: the name must be asked while it
  // still holds "Bob", because the amount then puts the saved 28 there. A command begins empty
  // even so.
  const begins = [askName("Who?"), askAmount(), askCommand(3)].map((question) => {
    page.receive(question);
    return prompt.amountOrNameInput;
  });
  expect(begins).toEqual(["Bob", "28", ""]);
});

describe("the welcome screen", () => {
  const PLAIN = 700;
  const RECOVERY = 800;
  const greeting = {
    daysSinceLogin: 1,
    daysSinceRecoveryChange: 201,
    recoveryChangeToken: 1,
    unreadMessages: 2,
    member: false,
  };

  // The plain greeting needs a player who isn't a member and recovery details that are long
  // unchanged; membership or a change 3 days ago leads to the other screen. With a token of 0
  // nothing opens, but the unread messages are still stored.
  it.each([
    ["plain", greeting, PLAIN],
    ["for members", { ...greeting, member: true }, RECOVERY],
    ["about new recovery details", { ...greeting, daysSinceRecoveryChange: 3 }, RECOVERY],
    ["only a record", { ...greeting, recoveryChangeToken: 0 }, -1],
  ])("is %s", (_, welcome, opened) => {
    for (const [id, contentType] of [
      [PLAIN, 650],
      [RECOVERY, 655],
    ]) {
      page.add(id);
      // The content type sits on a child and the screen to open is its parent, so the client has
      // to find the child first and go up from there.
      page.add(id + 1, { parentID: id, contentType });
    }
    page.receive(welcomeScreen(welcome));
    expect(page.ui.welcome.unreadMessages).toBe(2);
    expect(page.ui.stack.openInterfaceId).toBe(opened);
    // A screen that opens is answered with the single byte 130; a mere record sends nothing.
    expect(page.sent).toEqual(opened === -1 ? [] : [Uint8Array.of(130)]);
  });
});

describe("items", () => {
  const stack = (item: number, amount: number) => ({ item, amount });

  it("fill a container and then some of its slots", () => {
    const bank = page.add(100, {}, 4);
    page.receive(itemContainer(100, [stack(1, 2), null, stack(70_000, 1_000_000)], 50));
    // Slots hold the item's number plus one, so that 0 can mean empty: 70,000 is stored as 70,001.
    // The fourth slot wasn't sent and is cleared, yet it gets the transparency of 50 like the
    // others.
    expect(bank.inv).toEqual(Int32Array.of(2, 0, 70_001, 0));
    expect(bank.invStackSizes).toEqual(Int32Array.of(2, 0, 1_000_000, 0));
    expect(bank.transparencyItems).toEqual(Int32Array.of(50, 50, 50, 50));
    page.receive(
      itemSlots(
        100,
        new Map([
          [0, null],
          [3, stack(9, 1)],
          [4, stack(9, 1)],
        ]),
      ),
    );
    expect(bank.inv).toEqual(Int32Array.of(0, 0, 70_001, 10));
    // Slot 4 lies beyond the container's last slot, 3. An update of single slots skips it without
    // a failure, unlike a whole container that is too long.
    expect(page.done).toEqual([]);
  });

  it("that find no place cost themselves alone", () => {
    const small = page.add(100, {}, 1);
    page.add(101, { type: 4 });
    const items = [stack(1, 1), stack(2, 1)];
    // The first item is stored before the second finds no slot, so an overflow keeps what fitted.
    // The packets behind it are still handled, as the failures from the other two interfaces show.
    page.receive(itemContainer(100, items), itemContainer(101, items));
    page.receive(itemSlots(102, new Map([[0, stack(1, 1)]])));
    expect(small.inv).toEqual(Int32Array.of(2));
    expect(page.done).toEqual([
      [
        "failure",
        53,
        100,
        "ContainerOverflow: interface 100 has 1 slots and the server sent index 1",
      ],
      ["failure", 53, 101, "NotAnItemContainer: interface 101 is type 4 and has no item arrays"],
      ["failure", 34, 102, "NotAnItemContainer: interface 102 is not in the store"],
    ]);
  });

  it("offered at the trading post are remembered", () => {
    page.add(24_680, {}, 1);
    page.receive(itemContainer(24_680, [stack(7, 1)]));
    // The offered item is remembered in the same form as in the slots, one above its number, and
    // an empty container resets it to -1.
    expect(page.ui.currentCindermartItem).toBe(8);
    page.receive(itemContainer(24_680, []));
    expect(page.ui.currentCindermartItem).toBe(-1);
  });
});

describe("a component", () => {
  const ID = 4012;
  const sprite = storeSprite(1884);

  // Each pair is a packet and the fields it must leave behind. 65,535 stands for no sprite. Item 1
  // changes nothing, and item 4151 with a zoom of 0 leaves the widget's zoom alone. The last range
  // of hidden components spans all 32-bit integers, so it can't be handled by trying every number
  // in it.
  const changes: readonly (readonly [GamePacket, Partial<Widget>])[] = [
    [componentModel(ID, 300, 5200), { disabledMediaType: 2, disabledMedia: 300, headZoom: -200 }],
    [componentHead(ID), { disabledMediaType: 3, disabledMedia: 77 }],
    [componentNpc(ID, 7, -2), { npcDisplay: 7, zoom: -2, fittedNpc: -1 }],
    [
      componentSprite(ID, 1884),
      { displayedSprite: sprite, disabledSprite: sprite, enabledSprite: sprite },
    ],
    [componentSprite(ID, 65_535), { displayedSprite: null }],
    [
      componentItem(ID, 4151, 200, { x: 3, y: 4 }),
      { disabledMediaType: 4, disabledMedia: 4151, zoom: 450, rotationY: 2, xOffset: 3 },
    ],
    [componentItem(ID, 4151, 0), { disabledMedia: 4151, zoom: 60 }],
    [componentItem(ID, 1, 200), { disabledMediaType: 0, zoom: 60 }],
    [animateComponent(ID, -1), { disabledAnimation: -1, zoom: 1600, currentFrame: 0 }],
    [moveComponent(ID, { x: 5, y: 6 }), { xOffset: 5, yOffset: 6 }],
    [resizeComponent(ID, 30, 40), { width: 30, height: 40 }],
    [scrollComponent(ID, 300), { scrollHeight: 300 }],
    [componentScrollHeight(ID, 900), { scrollHeight: 900 }],
    [colourComponent(ID, 0xff8000), { colour: 0xff8000 }],
    [componentTooltip(ID, "Open"), { tooltip: "Open" }],
    [hideComponent(ID, true), { hide: true, realHide: true }],
    [hideComponents(ID - 1, ID + 1, true), { hide: true, realHide: true }],
    [hideComponents(-2_147_483_648, 2_147_483_647, true), { hide: true }],
    [componentText(ID, "50%"), { text: "50%" }],
  ];

  it.each(changes.map(([packet, changed]) => ({ opcode: packet.opcode, packet, changed })))(
    "changes with packet $opcode",
    ({ packet, changed }) => {
      // The zoom of 60 and the frame 9 differ from what the packets set, so a case that expects 60
      // proves that the zoom was left alone, and a frame of 0 that the animation was restarted.
      const widget = page.add(ID, { zoom: 60, currentFrame: 9 });
      page.receive(packet);
      expect(widget).toMatchObject(changed);
    },
  );

  it("that places itself moves in its layout", () => {
    // Such a widget gets its place from its layout. The move switches both modes to 0 and writes
    // the layout's fields, while the offsets that a plain widget uses stay at 0.
    const widget = page.add(ID, { xMode: 2, yMode: 1 });
    page.receive(moveComponent(ID, { x: 5, y: 6 }));
    expect(widget).toMatchObject({ xMode: 0, yMode: 0, aspectX: 5, layoutY: 6, xOffset: 0 });
  });

  it("that isn't there costs the packet alone", () => {
    // Widget 1 was never added. Changing its model or place throws, whereas hiding it or setting
    // its text is let pass, so the kind of packet decides whether a missing widget matters.
    for (const packet of [componentModel(1, 2, 3), moveComponent(1, { x: 0, y: 0 })]) {
      expect(() => page.receive(packet)).toThrow("reaches widget 1, which the cache does not hold");
    }
    page.receive(hideComponent(1, true), componentText(1, "x"), componentText(400_000, "x"));
    // A negative number is refused even for a text, although a number that is merely unknown, such
    // as 400,000, is ignored.
    expect(() => page.receive(componentText(-2, "x"))).toThrow(
      "a text can't be set on interface -2",
    );
  });
});
