/*
 * Runs settings varps and prayer buttons through their handlers and records what each one causes.
 * Stub callbacks write every effect into a list, so the tests catch a missing or extra effect as
 * well as a wrong one. For prayers, one context object carries the lit curses, which the handler
 * changes in place, while messages, sent buttons and varps gather beside it.
 */
import { expect, test } from "vitest";
import { togglePrayerState } from "../../../src/ui/minimap/curses";
import { handleActions, OptionVarp } from "../../../src/ui/settings/settingsActions";

// Each row gives a varp, its new value and the full list of effects in order. A brightness of 5
// names no level, so nothing is set, yet the item icons are still cleared.
test.each<[string, number, number, string[]]>([
  ["brightness", OptionVarp.Brightness, 3, ["brightness 0.7", "icons"]],
  ["a brightness that doesn't exist", OptionVarp.Brightness, 5, ["icons"]],
  ["the settings file", OptionVarp.SaveSettings, 1, ["saved"]],
  ["running, whatever the value", OptionVarp.Running, 0, ["running"]],
  ["split private chat", OptionVarp.SplitPrivateChat, 1, ["chat"]],
  ["nothing at once", OptionVarp.InsertMode, 1, []],
])("a varp applies %s", (_, varp, value, applied) => {
  const effects: string[] = [];
  // The value has to be in the array before the call, because handleActions gets only the varp's
  // number and the array to read from.
  const varps = new Int32Array(400);
  varps[varp] = value;
  const stack = { inputTaken: false };
  handleActions(varp, varps, stack, {
    setBrightness: (brightness) => effects.push(`brightness ${brightness}`),
    clearItemIcons: () => effects.push("icons"),
    saveSettings: () => effects.push("saved"),
    toggleRunning: () => effects.push("running"),
  });
  // Split chat shows itself through a flag on the stack and not through a callback, so it is
  // turned into an entry here to be compared like the rest.
  if (stack.inputTaken) effects.push("chat");
  expect(effects).toEqual(applied);
});

const [SAP_WARRIOR, LEECH_ATTACK, WRATH, UPHEAVAL] = [1, 10, 17, 19];
/**
 * LEECH_ATTACK, for example, is button 17202 + 10 = 17212.
 */
const button = (curse: number) => 17202 + curse;

function praying(prayerInterfaceType: number, maxPrayerLevel = 99) {
  const quickCurses = Array<number>(20).fill(0);
  const said: string[] = [];
  const sent: number[] = [];
  const varps = new Map<number, number>();
  const context = {
    prayerInterfaceType,
    maxPrayerLevel,
    quickCurses,
    setVarp: (varp: number, value: number) => varps.set(varp, value),
    sendButtonOp: (id: number) => sent.push(id),
    pushMessage: (text: string) => said.push(text),
  };
  const click = (id: number) => {
    togglePrayerState(context, id);
    // Lists the lit curses by rising number, whatever the order of the clicks.
    return quickCurses.flatMap((on, curse) => (on === 1 ? [curse] : []));
  };
  return { click, quickCurses, said, sent, varps };
}

test("a curse switches off those that it excludes", () => {
  const { click, quickCurses, sent, varps } = praying(32500);
  for (const curse of [SAP_WARRIOR, WRATH, UPHEAVAL]) quickCurses[curse] = 1;
  expect(click(button(LEECH_ATTACK))).toEqual([LEECH_ATTACK, WRATH]);
  // A curse's varp is 630 plus its number: 631 is SAP_WARRIOR, now off, and 640 is LEECH_ATTACK,
  // now on.
  expect([varps.get(631), varps.get(640)]).toEqual([0, 1]);
  expect(click(button(LEECH_ATTACK))).toEqual([WRATH]);
  expect(click(button(UPHEAVAL))).toEqual([WRATH, UPHEAVAL]);
  // Switching off sends the same button as switching on, so 17212 appears twice.
  expect(sent).toEqual([17212, 17212, 17221]);
});

test("a curse needs its level, its book and a name", () => {
  const { click, said, sent } = praying(32500, 94);
  expect(click(button(UPHEAVAL))).toEqual([]);
  expect(said).toEqual(["You need a Prayer level of atleast 95 to use Upheaval."]);
  // 17279 would be curse 77, far beyond the twenty, and it throws before anything is sent.
  expect(() => click(17279)).toThrow("button 17279");
  expect(sent).toEqual([]);

  const prayers = praying(5608);
  expect(prayers.click(button(WRATH))).toEqual([]);
  // Only the server knows the quick prayers of the other book.
  prayers.click(69252);
  expect(prayers.sent).toEqual([69252]);
});
