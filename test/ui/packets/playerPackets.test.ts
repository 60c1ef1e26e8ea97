/*
 * Sends packets built by the sample server through a page and checks what several of them do
 * together, where one packet's effect depends on what came before. Each test starts with a new
 * page, and the packets given to one receive call are handled in the order written. Results are
 * read from the page's state, or from its lists: done holds the actions that followed and said
 * holds the chat lines. State set by hand between two calls, such as a cleared redraw flag, makes
 * the effect of the next packet visible.
 */
import { beforeEach, describe, expect, it } from "vitest";
import {
  clanMessage,
  friend,
  ignoreList,
  privateMessage,
} from "../../../sample/server/packets/chat";
import { componentHead } from "../../../sample/server/packets/components";
import { notice } from "../../../sample/server/packets/guidance";
import {
  autocast,
  effectTimer,
  endEffectTimer,
  playerOption,
  running,
  selectTab,
  sideTab,
  skillLevel,
} from "../../../sample/server/packets/status";
import {
  partOfSetting,
  scriptNumber,
  scriptText,
  setting,
} from "../../../sample/server/packets/variables";
import { VarbitDefinition } from "../../../src/definitions/varbit";
import { NOW, uiPage } from "./uiPage";

let page: ReturnType<typeof uiPage>;

beforeEach(() => {
  page = uiPage();
});

it("a host hears of variables, of experience gained and of vengeance", () => {
  const heard: unknown[][] = [];
  // Puts the callback's name before its arguments. All three callbacks share one list, so the
  // order between them is checked as well.
  const hear =
    (what: string) =>
    (...details: unknown[]) => {
      heard.push([what, ...details]);
    };
  Object.assign(page.context, {
    varpObserver: hear("variable"),
    orbReceivedExperience: hear("experience"),
    startVengeanceTimer: hear("vengeance"),
  });
  // The observer hears setting 300 twice although the second packet changes nothing.
  page.receive(setting(300, 5), setting(300, 5), setting(301, 70_000), componentHead(9410));
  page.receive(skillLevel(4, 100, 2, 2), skillLevel(4, 100, 2, 2));
  page.ui.session.blockXpGain = true;
  page.receive(skillLevel(4, 200, 2, 2));
  expect(heard).toEqual([
    ["variable", 300, 5],
    ["variable", 300, 5],
    ["variable", 301, 70_000],
    ["vengeance"],
    ["experience", 4],
  ]);
});

describe("variables", () => {
  // Both ends of the bit range are included, and each definition made here lies in setting 7, so
  // the parts overlap.
  const varbit = (id: number, start: number, end: number) =>
    page.varbits.set(id, Object.assign(new VarbitDefinition(), { setting: 7, start, end }));

  it("that change make the screen follow, and those that don't are only noted", () => {
    const { settings, configs, stack } = page.ui;
    page.receive(setting(300, -1), setting(301, 70_000));
    expect([settings[300], settings[301], stack.needDrawTabArea]).toEqual([-1, 70_000, true]);
    // Lowered by hand, so that a redraw asked for by the next packet would show.
    stack.needDrawTabArea = false;
    // Makes the coming 5 equal to the current value. The packet then only updates configs: no
    // redraw, and no third entry in done.
    settings[300] = 5;
    page.receive(setting(300, 5));
    expect([configs[300], stack.needDrawTabArea]).toEqual([5, false]);
    expect(page.done).toEqual([
      ["setting", 300],
      ["setting", 301],
    ]);
  });

  it("choose the quick curses", () => {
    page.receive(setting(640, 1), setting(649, 1), setting(649, 2), setting(650, 1));
    // Comparing all twenty places also proves that the other packets leave no curse switched on.
    expect(page.ui.quickCurses).toEqual(Array.from({ length: 20 }, (_, i) => (i === 10 ? 1 : 0)));
  });

  it("beyond the last one change nothing", () => {
    // A small value for a setting past the end is dropped in silence, while 70,000 raises an
    // error. Neither gets as far as the setting's action.
    page.receive(setting(9000, 1));
    expect(() => page.receive(setting(9000, 70_000))).toThrow(RangeError);
    expect(page.done).toEqual([]);
  });

  it("take parts of their bits, whole numbers too", () => {
    varbit(1, 4, 7);
    varbit(2, 0, 31);
    varbit(3, 5, 4);
    const read = () => page.ui.settings[7];
    page.receive(partOfSetting(2, -2));
    expect(read()).toBe(-2);
    // Bits 4 to 7 have the mask 0xf0 and 3 becomes 0x30 there. The other bits of -2 stay, which
    // gives -194.
    page.receive(partOfSetting(1, 3));
    expect(read()).toBe((-2 & ~0xf0) | 0x30);
    // Four bits hold 15 at most, so 16 leaves the part at 0. Part 3 ends before it starts and
    // changes nothing.
    page.receive(partOfSetting(1, 16), partOfSetting(3, 1));
    expect(read()).toBe(-2 & ~0xf0);
  });

  it("of scripts are applied, and announced to the components that show them", () => {
    const { state, hooks } = page.varc;
    // Numbers and texts are kept apart, so both can use id 100.
    page.receive(scriptNumber(100, -70_000), scriptText(100, "Hi"));
    expect([state.getInt(100), state.getString(100), state.getString(101)]).toEqual([
      -70_000,
      "Hi",
      null,
    ]);
    expect(() => page.receive(scriptNumber(3000, 1))).toThrow("varcint 3000 is out of range");
    page.receive(scriptNumber(2999, 1));
    // Ids are noted in order of arrival. The refused 3000 is absent, and 2999 is the highest id
    // accepted.
    expect([...hooks.varcTransmitTriggers.slice(0, 3)]).toEqual([100, 2999, 0]);
    expect([hooks.varcTransmitTriggersCount, hooks.varcstrTransmitTriggersCount]).toEqual([2, 1]);
  });
});

describe("the player's state", () => {
  it("has the book of prayers that its own tab got", () => {
    page.receive(sideTab(5, 32_500));
    // The tab shows the choice of quick curses meanwhile.
    page.panels.tabInterfaceIds[5] = 17_234;
    // There are 17 tabs, 0 to 16. Tab 17 must not lengthen the array and 200 must not be selected,
    // nor may tab 3 replace the book remembered from tab 5.
    page.receive(sideTab(3, 5063), sideTab(17, 5292), selectTab(200));
    expect(page.ui.prayerInterfaceType).toBe(32_500);
    expect(page.panels).toMatchObject({ tabId: 3 });
    expect(page.panels.tabInterfaceIds).toHaveLength(17);
    page.receive(selectTab(5));
    expect(page.panels.tabId).toBe(5);
  });

  it("has skills, one of which stands in a component", () => {
    // Has to exist before the packet comes, which writes the last argument, 99, into its text and
    // not the current level of 98.
    const level = page.add(28_171);
    page.receive(skillLevel(23, 98, 70_000, 99), skillLevel(26, 1, 1));
    const { skills } = page.ui;
    expect([skills.currentExp[23], skills.currentLevels[23]]).toEqual([70_000, 98]);
    expect(level.text).toBe("99");
  });

  it("runs without the action of the setting that shows it", () => {
    page.receive(running(1));
    expect([page.ui.session.running, page.ui.settings[173]]).toEqual([true, 1]);
    // A setting packet would have left a "setting" entry here.
    expect(page.done).toEqual([]);
  });

  it("casts by itself until told otherwise", () => {
    page.receive(autocast(1152));
    expect(page.autocast).toMatchObject({ autoCast: true, autocastId: 1152 });
    page.receive(autocast(-1));
    expect(page.autocast).toMatchObject({ autoCast: false, autocastId: 0 });
  });

  it("has options with other players", () => {
    // Options count from 1 and the arrays from 0, so option 6 falls outside and is dropped.
    // Without the third argument an option is for right click only.
    page.receive(playerOption(1, "Attack", 1), playerOption(2, "Trade"), playerOption(6, "No"));
    expect(page.ui.playerOptions).toEqual({
      actions: ["Attack", "Trade", null, null, null],
      rightClickOnly: [false, true, false, false, false],
    });
    // The text "NULL" takes an option away.
    page.receive(playerOption(1, "NULL"));
    expect(page.ui.playerOptions.actions[0]).toBeNull();
  });

  it("has effects that begin anew in their places", () => {
    // The second packet for -944 replaces the first timer instead of adding another, so 60 is the
    // duration that remains.
    page.receive(
      effectTimer(-944, 10, true),
      effectTimer(7, 0, false),
      effectTimer(-944, 60, true),
    );
    page.receive(endEffectTimer(7));
    const timer = { sprite: -944, isTimer: true, duration: 60, timestamp: NOW };
    expect(page.ui.effectTimers.timers).toEqual([timer]);
  });
});

it("shows private messages, but not of those whom the player ignores", () => {
  page.receive(ignoreList(["ann"]));
  const message = (from: string, rights: number) =>
    privateMessage({ from, id: 1, rights, text: `${from} ${rights}` });
  // Ann is ignored, yet her message with rights 2 is shown; the one with rights 1 is not.
  page.receive(message("ann", 1), message("ann", 2), message("bob b", 0));
  // Bob's first status is taken in silence, and only the change from 10 to 0 is announced.
  page.receive(clanMessage("Cy", "HELLO. you", "Clan"), friend("bob", 10), friend("bob", 0));
  expect(page.said).toEqual([
    ["ann 2", 3, "Ann"],
    ["bob b 0", 3, "Bob B"],
    ["Hello. You", 16, "Cy"],
    ["Bob has logged out.", 5, ""],
  ]);
});

it("shows the colours that the server gives a clan's line, but no crown that a player could type", () => {
  // Colour tags pass, but the bracket of an img tag and a lone one are both escaped as <lt>. The
  // capital goes to the first letter after the tag and bracket.
  page.receive(clanMessage("", "<col=0000ff>[ann]</col> <img=1>look <here", "Clan"));
  expect(page.said).toEqual([["<col=0000ff>[Ann]</col> <lt>img=1>look <lt>here", 16, ""]]);
});

it("ignores no more than the list holds, and those of the last list alone", () => {
  const { social } = page.ui;
  // The list is filled up to its 100 places before the error, so the count is 100 afterwards.
  expect(() => page.receive(ignoreList(Array<string>(101).fill("a")))).toThrow(
    "ignore list of 101 exceeds 100",
  );
  expect(social.ignoreCount).toBe(100);
  page.receive(ignoreList(["cy"]));
  // 1n is the name "a" as a number in base 37. The search covers the whole array, so places beyond
  // the new count must be cleared too.
  expect(social.ignoreListAsLongs.indexOf(1n)).toBe(-1);
  expect(social.ignoreCount).toBe(1);
});

it("shows a hint on the screen until a click takes it away", () => {
  const hint = { title: "Look", text: "Here", at: { x: 300, y: 200 }, speed: 5, pause: 6, type: 2 };
  const { screenHint } = page.ui;
  page.receive(notice(hint));
  expect(page.router.type2).toBe(2);
  // The router and the hint share this one value: clearing it here shows in the hint, whose title
  // and position stay.
  page.router.type2 = -1;
  expect(screenHint).toMatchObject({ title: "Look", drawX: 300, type2: -1 });
});
