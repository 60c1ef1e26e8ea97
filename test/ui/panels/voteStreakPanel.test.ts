/*
 * Runs the vote streak panel on made-up widgets and reads back the texts it draws and the tooltip
 * of its claim button. The panel's main input is one text with four parts: the streak, the number
 * of days, a status word and the minutes left. Without that text it falls back on two older texts,
 * and the reward container decides how many days the calendar has. Several tests draw first and
 * change a widget after, since the panel remembers values between draws.
 */
import { describe, expect, it, test } from "vitest";
import { VoteStreakPanel } from "../../../src/ui/panels/voteStreakPanel";
import { widgetOf } from "../widgetDrawing";
import { containerOf, panelSetup } from "./panelSetup";

const [CLAIM, STREAK_TEXT, RESET_TEXT, REWARDS, STATE] = [28210, 28215, 28217, 28222, 28287];
const MINUTE = 60_000;

/**
 * Day 1 gives item 1, day 2 item 2 and so on, so the length of the container is the number of
 * days.
 */
const rewards = (days: number) =>
  containerOf(
    REWARDS,
    Array.from({ length: days }, (_, day) => day + 1),
  );

function setUp(days: number, state: string | null) {
  const claim = widgetOf(CLAIM);
  const parts = [claim, rewards(days), widgetOf(STATE, { text: state })];
  return { ...panelSetup(new VoteStreakPanel(), parts), claim };
}

// Spaces around the parts and capitals in the status don't matter. A streak is held between 0 and
// the number of days, so 40 becomes 30 and -3 becomes 0, and an unknown status gets neutral texts.
test.each([
  ["0,30,ready,0", "0 days", "Day 7 (7 to go)", "Ready to claim!", "Claim Day 1 reward"],
  ["1,30,claimed,0", "1 day", "Day 7 (6 to go)", "Vote again to continue", "Already claimed"],
  ["6,30,READY,0", "6 days", "Day 7 (next!)", "Milestone reward!", "Claim Day 7 reward"],
  [
    "28, 30, vote, 5",
    "28 days",
    "Day 30 (2 to go)",
    "Type ::vote to unlock it",
    "Vote with ::vote first",
  ],
  ["40,30,ready,0", "30 days", "30", "Loading rewards...", "Claim reward"],
  ["-3,30,what,0", "0 days", "Day 7 (7 to go)", "Day 1 of 30", "Claim Day 1 reward"],
])("the state %s", (state, streak, milestone, status, tooltip) => {
  const { claim, draw } = setUp(30, state);
  expect(draw()).toEqual(expect.arrayContaining([streak, milestone, status]));
  expect(claim.tooltip).toBe(tooltip);
});

// A streak that can be read is taken even if a later part is damaged; one that can't leaves the
// earlier 4. The status "claimed" survives in none of these cases, which the tooltip shows.
// 2147483648 is one more than a signed 32-bit number holds.
describe("a state that is cut short or damaged", () => {
  test.each([
    ["9", "9 days"],
    ["9,x,claimed,5", "9 days"],
    ["9,30,claimed,2147483648", "9 days"],
    ["x,30,claimed,5", "4 days"],
    [",,,", "4 days"],
  ])("%s", (state, streak) => {
    const { claim, draw, set } = setUp(30, "4,30,claimed,95");
    // This draw makes the panel take in the good state, so that there is an earlier streak to
    // keep.
    draw();
    set(STATE, { text: state });
    expect(draw()).toContain(streak);
    expect(claim.tooltip).toMatch(/^Claim Day/);
  });
});

it("counts the minutes down from when the state is first seen", () => {
  const { draw } = setUp(30, "4,30,claimed,95");
  const start = 1_000_000;
  expect(draw(start)).toContain("Next claim in 1h 35m");
  // One millisecond before the minute is over the draw yields just "Claimed"; the countdown comes
  // again once its number changes.
  expect(draw(start + MINUTE - 1)).toEqual(["Claimed"]);
  expect(draw(start + MINUTE)).toContain("Next claim in 1h 34m");
  // 95 less 61 minutes leaves 34, and a countdown under an hour names no hours.
  expect(draw(start + 61 * MINUTE)).toContain("Next claim in 34m");
  expect(draw(start + 95 * MINUTE)).toContain("Vote again to continue");
});

it("keeps a streak that is longer than the rewards which have arrived", () => {
  const { draw, set } = setUp(7, "12,30,ready,0");
  expect(draw()).toContain("7 days");
  // Only the shown number was cut to 7. The 12 must be kept, as no new state arrives along with
  // the other rewards.
  set(REWARDS, rewards(30));
  expect(draw()).toContain("12 days");
});

it("makes do with texts while there is no state", () => {
  const { draw, set } = setUp(30, null);
  // Tags go before the number is looked for: the 1 and the 2 on either side of a tag join to 12,
  // and the digits inside the tag don't count.
  set(STREAK_TEXT, { text: "<col=ff00>Streak: 1</col>2 days" });
  set(RESET_TEXT, { text: "<b>NEXT reset:</b> 3 hours" });
  expect(draw()).toEqual(expect.arrayContaining(["12 days", "Next reset: 3 hours"]));
  set(STREAK_TEXT, { text: "99999999999" });
  set(RESET_TEXT, { text: "Next Reset: " });
  const texts = draw();
  expect(texts).toContain("0 days");
  expect(texts.some((text) => text.startsWith("Next reset"))).toBe(false);
});

describe("the calendar", () => {
  it("ends at the first empty slot", () => {
    const { draw, set } = setUp(0, "1,30,ready,0");
    expect(draw().filter((text) => text === "Loading rewards...")).toHaveLength(2);
    // The empty fourth slot ends the calendar at day 3, although another item follows it.
    set(REWARDS, containerOf(REWARDS, [5, 6, 7, null, 8], 1_500_000));
    const texts = draw();
    expect(texts).toEqual(expect.arrayContaining(["Day 3 - 2 to go", "1500K", "Grand Reward"]));
    expect(texts).not.toContain("Item 8");
  });

  // 40 days are expected to show day 35, the highest number asked for here.
  test.each([
    [28, false],
    [30, true],
    [34, false],
    [40, false],
  ])("of %i days has a wide cell at its end: %s", (days, isWide) => {
    const texts = setUp(days, "0,30,ready,0").draw();
    expect(texts.includes("Grand Reward")).toBe(isWide);
    expect(texts).toContain(String(Math.min(days, 35)));
  });
});
