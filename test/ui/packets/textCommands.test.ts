// Texts of the server that are commands: among its messages, and among the texts for components.
import { beforeEach, describe, expect, it } from "vitest";
import { ignoreList, message } from "../../../sample/server/packets/chat";
import { componentText } from "../../../sample/server/packets/components";
import type { Widget } from "../../../src/ui/components/widget";
import { NOW, uiPage } from "./uiPage";

let page: ReturnType<typeof uiPage>;

beforeEach(() => {
  page = uiPage();
});

/**
 * The text goes through the bound packet handlers, so an error thrown by a command comes out of
 * this call with the opcode in front.
 */
const say = (text: string) => page.receive(message(text));
const setText = (id: number, text: string) => page.receive(componentText(id, text));

describe("messages", () => {
  it.each([
    ["Welcome.", ["Welcome.", 0, ""]],
    ["@clan:A@Ann has joined.", ["Ann has joined.", 16, ""]],
    ["Al:tradereq:", ["wishes to trade with you.", 4, "Al"]],
    ["Al:duelreq:", ["wishes to duel with you.", 8, "Al"]],
    ["Al:dungreq:", ["has invited you to a dungeon party.", 111, "Al"]],
    [
      "Al:gamblereq:1",
      ["wishes to gamble with you. Click here to accept the invitation.", 8, "Al"],
    ],
    ["Al-raids:partyreq:", ["has invited you to a raids party.", 137, "Al"]],
    ["Al:Come:chalreq:", ["Come", 8, "Al"]],
    ["A:chalreq:", ["", 8, "A"]],
  ])("%s", (text, line) => {
    say(text);
    expect(page.said).toEqual([line]);
  });

  it("from nobody, from whom the player ignores, and commands show nothing", () => {
    // The ignore list has to arrive first, since it is what silences "ann:tradereq:".
    page.receive(ignoreList(["ann"]));
    for (const text of ["A:tradereq:", "ann:tradereq:", "Al:partyreq:", "@AUTOCASTOFF"]) say(text);
    for (const text of ["Alert##a##b", "Keshwheel##1##2##3##4", ":spin1", "wof##1##2##0"])
      say(text);
    expect(page.said).toEqual([]);
  });

  it("tell of prayers, familiars, raids and death", () => {
    const ui = page.ui.message;
    // The space in front of 12.5 is accepted for a decimal, while the whole number " 1" is refused
    // in a table further down.
    for (const text of [
      "Daily##true##QUICKPRAYERS",
      "[SUMOO12",
      "[SUMMOTRUE",
      "Raidpercentage## 12.5",
    ]) {
      say(text);
    }
    say("Raidhpbar##2##true");
    expect(ui).toMatchObject({ hasPrayersSet: true, pouchId: 12, hasFamiliar: true });
    expect(ui).toMatchObject({ raidPercentage: 12.5, raidPhase: 2, raidHpBar: true });
    ui.quickPrsActive = true;
    say("Alas, you have died!");
    expect(ui.quickPrsActive).toBe(false);
    // The commands are swallowed, but the line about death is both acted on and shown.
    expect(page.said).toHaveLength(1);
  });

  const GREEN = 0x37b514;
  const YELLOW = 0xd4b700;
  const RED = 0xd43900;

  // Progress is in pixels, and one step is cut to a whole number before it is multiplied. A full
  // diary is 35 long: 5 of 10 gives 35 / 10 = 3, times 5 = 15, while 3 of 40 gives 0 and still
  // gets a colour. 12 of 10 stops at 35 and 9 of 8 at 120, but DailyLevel and ProgressBar may go
  // past the bar's width.
  it.each<[string, Partial<Widget>]>([
    ["Diary##7##5##10", { progress: 15, progressBarCompleteColour: YELLOW }],
    ["Diary##7##12##10", { progress: 35, progressBarCompleteColour: GREEN }],
    ["Diary##7##3##40", { progress: 0, progressBarCompleteColour: RED }],
    ["Diary##7##0##10", { progress: 0, progressBarCompleteColour: 0 }],
    ["Daily##7##1##8", { progress: 15 }],
    ["Daily##7##9##8", { progress: 120 }],
    ["DailyLevel##7##50", { progress: 131.5 }],
    ["ProgressBar##7##200", { progress: 240 }],
    ["NpcDisplay##7##3##+900", { npcDisplay: 3, zoom: 900, fittedNpc: -1 }],
  ])("%s changes a component", (text, changes) => {
    // `fittedNpc` starts as 3, the same npc that is then shown, so that its reset to -1 can be
    // seen.
    const widget = page.add(7, { progressBarWidth: 120, fittedNpc: 3 });
    say(text);
    expect(widget).toMatchObject(changes);
  });

  it("show what gods have left", () => {
    // Just the text's component is added; the two bars can be found afterwards because the command
    // puts them in itself.
    page.add(144_906);
    say("GODSHP##150##-5");
    expect(page.context.widget(144_906)?.text).toBe("150%");
    const bar = { kind: "cut", store: 1, height: 24 };
    // The widths fit a full bar of 169: 150 percent stops there, and -5 percent is -8.45, cut to
    // -8 and not raised to zero.
    expect(page.context.widget(144_904)?.enabledSprite).toEqual({ ...bar, id: 1691, width: 169 });
    expect(page.context.widget(144_905)?.enabledSprite).toEqual({ ...bar, id: 1692, width: -8 });
  });

  it("put a shade over the main interface and take it away", () => {
    // The text "old" tells a changed component from a new one: it outlives the first command and
    // is gone after the second. The component is looked up anew each time because it may have been
    // replaced.
    page.add(41_760, { text: "old" });
    say("opacIntOn##");
    expect(page.context.widget(41_760)).toMatchObject({ type: 9, trans: 170, text: "old" });
    say("opacIntOff##");
    expect(page.context.widget(41_760)).toMatchObject({
      type: 5,
      trans: 0,
      height: 48,
      text: null,
    });
  });

  // The detail names the check that fails first. "Daily##8##3##0" has a total of zero too, but the
  // missing progress bar is found before the division.
  it.each([
    ["Clipboard####", "Clipboard## carries no payload"],
    ["Keshwheel##QUICKPRAYERS", 'Integer.parseInt("QUICKPRAYERS") would throw'],
    ["Diary##7##1##0", "35 / 0 would throw"],
    ["Daily##8##3##0", "interface 8 has no progress bar"],
    ["Daily##7##3##0", "120 / 0 would throw"],
    ["ProgressBar##9##1", "interface 9 is missing"],
    ["ProgressBar##9## 1", 'Integer.parseInt(" 1") would throw'],
    ["Raidpercentage##NaN", 'Double.parseDouble("NaN") would throw'],
    ["wofloot##1##2147483647##5", "a field is missing"],
  ])("%s is refused", (text, detail) => {
    page.add(7, { progressBarWidth: 120 });
    page.add(8);
    expect(() => say(text)).toThrow(`opcode 253 ${JSON.stringify(text)}: ${detail}`);
    expect(page.said).toEqual([]);
  });

  it("keep what they did before a damaged field", () => {
    // 2147483648 wraps round to -2147483648 and is passed on for place 0. Then "x" stops the
    // command; what was done stays done, and the 3 is not reached.
    expect(() => say("TEMPOUTFIT##2147483648##x##3")).toThrow("parseInt");
    expect(page.done).toEqual([["outfit", 0, -2_147_483_648]]);
  });
});

describe("texts for components", () => {
  it("stand in a second place, and choose in a dropdown", () => {
    const dropDown = {
      open: false,
      splits: false,
      width: 1,
      height: 1,
      options: [],
      selected: "",
      kind: null,
    };
    const bonus = page.add(1684, { dropDown });
    const mirror = page.add(17_517);
    setText(1684, "+5");
    expect([bonus.text, dropDown.selected, mirror.text]).toEqual(["+5", "+5", "+5"]);
  });

  it("are the colours of a cape", () => {
    const boxes = [99_231, 99_232, 99_233, 99_234].map((id) => page.add(id));
    const colours = () => boxes.map((box) => box.colourCompCape);
    setText(99_255, "1 2 3 -4");
    expect(colours()).toEqual([1, 2, 3, -4]);
    // Colours are stored as they are read, so three have changed by the time the fourth is missed,
    // and the last box keeps -4.
    expect(() => setText(99_255, "5 6 7")).toThrow('the payload "5 6 7" is missing a segment');
    expect(colours()).toEqual([5, 6, 7, -4]);
  });

  // From the second child on, the gaps are 18, 100, 18, 45 and 18 in both rows, and the scroll
  // height is 34 more than the last place: 219 + 34 = 253. The fields "empty#true" move everything
  // but the first child down by 18.
  it.each([
    ["one\\ntwo#amount#3#empty#true", [0, 20, 38, 138, 156, 201, 219], 253],
    ["one\\ntwo#amount#3", [0, 2, 20, 120, 138, 183, 201], 235],
  ])("make room for %s", (text, childY, scrollHeight) => {
    const panel = page.add(90_230, { childY: [0, 0, 0, 0, 0, 0, 0] });
    const shown = page.add(90_237);
    setText(90_237, text);
    expect(panel).toMatchObject({ childY, scrollHeight });
    expect(shown.text).toBe("one\\ntwo");
  });

  it("steer a duel's interfaces", () => {
    const side = page.add(90_140, { children: [1] });
    // Fifteen children, because place 14 is written to as well as place 0.
    const main = page.add(90_100, { children: Array<number>(15).fill(1) });
    const waiting = page.add(90_015);
    setText(7, "[DUELtrue");
    expect([side.children?.[0], main.children?.[14]]).toEqual([90_160, 90_112]);
    setText(7, "[SWIT]false");
    expect([side.children?.[0], main.children?.[0]]).toEqual([90_190, 90_113]);
    setText(7, "[DUELT90015");
    expect(waiting).toMatchObject({ blinking: true, text: "  Wait...", disabledColor: 0xffa318 });
    setText(7, "[DUELSTRING90015##Go");
    expect(waiting.text).toBe("Go");
    // With three children left there is no place 14, and the command is refused instead of
    // lengthening the list.
    main.children?.splice(3);
    expect(() => setText(7, "[DUELtrue")).toThrow(
      "opcode 126 frame 7: interface 90100 has no children",
    );
  });

  it("tell of the clan, and which friends have ranks in it", () => {
    const { social, text } = page.ui;
    // Ann is named twice but removed once, and must be gone after that.
    for (const line of ["[CLAN]-Ann", "[CLAN]-Ann", "[CLAN]-Bob", "[REMOVE]-Ann"]) setText(1, line);
    expect(text.clanMembers).toEqual(["Bob"]);
    setText(1, "[CLEAR]");
    expect(text.clanMembers).toEqual([]);

    Object.assign(social, { friendsList: ["Ann", "Bob", "Cy"], friendsCount: 3 });
    const ranks = [44_801, 44_802, 44_803].map((id) => page.add(id));
    // The names here are in lower case and the friends' names have capitals, so case can't matter.
    // Ann is in the list of 47992, Bob in that of 47995 and Cy in neither, which gives the three
    // labels in the order of the friends.
    setText(47_995, "[xann, bob]");
    setText(47_992, "[ann]");
    setText(7, "[UPDATE]");
    expect(ranks.map((rank) => rank.text)).toEqual(["General", "Sergeant", "Not ranked"]);
  });

  it("show a clan member's name without the mark of his rank", () => {
    const name = page.add(44_100);
    const picture = page.add(64_100, { disabledSprite: { kind: "store", store: 1, id: 1 } });
    setText(44_100, "[VR]Ann");
    expect([name.text, picture.disabledSprite]).toEqual(["Ann", null]);
  });

  it("ask for names, open links and a form for reports", () => {
    const ignored = page.add(57_028);
    const { prompt, reportForm, stack } = page.ui;
    setText(57_025, "");
    expect(prompt).toMatchObject({ showInput: true, friendsListAction: 1 });
    setText(57_028, "An");
    expect(prompt).toMatchObject({ promptInput: "An", friendsListAction: 4 });
    expect(ignored.text).toBe("An");
    setText(7, "www.example.org");
    // Opened by hand, so that the report has something to close: the id goes back to -1 and the
    // single byte 130 is sent.
    stack.openInterfaceId = 7;
    setText(7, "[BUGREPORT]");
    expect(page.done).toEqual([["link", "www.example.org"]]);
    expect(page.sent).toEqual([Uint8Array.of(130)]);
    expect(stack.openInterfaceId).toBe(-1);
    expect(reportForm).toMatchObject({ playerReporting: "Bug", reportBox2Selected: true });
  });

  it("carry values", () => {
    const bar = page.add(54_056);
    const shown = page.add(54_046);
    const scrolled = page.add(5385, { scrollY: 9 });
    setText(54_046, "50/100");
    setText(5385, "scrollreset");
    // An empty text is enough here: its arrival stamps the time, which is the page's fixed `NOW`.
    setText(82_004, "");
    setText(7, "SPECIALREQUIRED-SPECIALREQUIRED-5");
    setText(7, "HASSPECWEAPON-true");
    expect([bar.width, shown.text, scrolled.scrollY]).toEqual([120, "50/100", 0]);
    const { text } = page.ui;
    expect(text).toMatchObject({ slayerTaskUpdateTime: NOW, specRequired: 5, hasSpecWeapon: true });
  });
});
