/*
 * Draws town hall cards with a font that notes its lines, and compares texts, heights, colours and
 * requested pictures with what each task state should show. The click tests use the same grid as
 * the drawing: four cards in a row, 102 pixels from one to the next. A click either turns a card
 * over by changing its task in place or reports the slot through a callback.
 */
import { expect, it } from "vitest";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import {
  emptyTask,
  formatTownhallDescription,
  newTownhallBoard,
  type TownhallTask,
} from "../../../src/ui/panels/townhall";
import { processTownhallClick, renderTownhallBoard } from "../../../src/ui/panels/townhallCards";
import { fontsOf, NotingFont, solid } from "../widgetDrawing";

const BAR = 0xf3c265;
const [GREEN, YELLOW, RED, WHITE] = [0x00ff00, 0xffff00, 0xff0000, 0xffffff];

const taskOf = (fields: Partial<TownhallTask> = {}): TownhallTask => ({
  ...emptyTask(1, 0),
  description: formatTownhallDescription("Chop logs"),
  required: 10,
  exp: 70,
  points: 3,
  ...fields,
});

const boardOf = (tasks: readonly (TownhallTask | null)[]) => ({ ...newTownhallBoard(), tasks });

/** The lines of a card with their colours, the pictures under them, and how long the bar is. */
function draw(task: TownhallTask) {
  const raster = new Raster2D(210, 210);
  const font = new NotingFont();
  const pictures: number[] = [];
  // Slot 5 is the second card of the second row, so both its column and its row offset are 102. A
  // mistake in either one moves the card.
  renderTownhallBoard(raster, boardOf([null, null, null, null, null, task]), 0, 0, {
    fonts: fontsOf(() => font),
    storeSprite(id) {
      pictures.push(id);
      return null;
    },
  });
  // Taking away the row offset leaves heights counted from the card's own top.
  const lines = font.lines.map(([text, , baseline, colour]) => [text, baseline - 102, colour]);
  const bar = raster.pixels.filter((pixel) => pixel === BAR).length;
  return { lines, pictures, left: font.lines[0]?.[1], bar };
}

// A full bar is 90 pixels wide, so 5 of 10 fills 45. A required amount of 0 counts as done.
// Negative progress keeps its sign in the text but draws no bar, and the largest 32-bit number
// must survive being scaled.
it.each([
  { progress: 5, required: 10, filled: 45, percent: "50%" },
  { progress: 5, required: 0, filled: 90, percent: "100%" },
  { progress: -5, required: 10, filled: 0, percent: "-50%" },
  { progress: 2 ** 31 - 1, required: 2 ** 31 - 1, filled: 90, percent: "100%" },
])("shows $progress of $required as $percent", ({ progress, required, filled, percent }) => {
  const { bar, lines } = draw(taskOf({ progress, required }));
  expect(lines.at(-1)).toEqual([percent, 91, WHITE]);
  // The number covers a part of it.
  expect(Math.ceil(bar / 13)).toBeLessThanOrEqual(filled);
  expect(bar > 0).toBe(filled > 0);
});

it("has a front and a back", () => {
  const completed = taskOf({ state: 2, difficulty: 1, retained: true });
  // The task is marked as retained, yet picture 1890, the padlock, isn't asked for: a completed
  // card has none.
  expect(draw(completed)).toMatchObject({
    pictures: [1885],
    lines: [
      ["Chop logs ", 33, WHITE],
      ["Completed!", 86, GREEN],
    ],
  });
  // The difficulty and the full stop after it share height 42 because they are drawn apart, each
  // in its own colour. The state at height 87 is split up in the same way.
  const back = (difficulty: [string, number], state: [string, number][]) => [
    ["This task is", 32, WHITE],
    [difficulty[0], 42, difficulty[1]],
    [".", 42, WHITE],
    ["It awards 70 XP", 57, WHITE],
    ["and 3 points.", 67, WHITE],
    ...state.map(([text, colour]) => [text, 87, colour]),
  ];
  expect(draw({ ...completed, flipped: true }).lines).toEqual(
    back(["Medium", YELLOW], [["Completed!", GREEN]]),
  );
  expect(draw(taskOf({ difficulty: 2, flipped: true }))).toMatchObject({
    pictures: [1886, 1890],
    lines: back(
      ["Hard", RED],
      [
        ["It is ", WHITE],
        ["Not locked in", YELLOW],
      ],
    ),
  });
});

it("draws the padlock where it takes clicks", () => {
  const raster = new Raster2D(210, 210);
  const padlock = solid(16, 12, 0xffff0000);
  renderTownhallBoard(raster, boardOf([null, null, null, null, null, taskOf()]), 0, 0, {
    fonts: fontsOf(() => new NotingFont()),
    storeSprite: (id) => (id === 1890 ? padlock : null),
  });
  // Pixels run row by row, so the first one that isn't blank is the padlock's top left corner: 80,
  // 6 within the card, the same point that the click test below uses.
  const first = raster.pixels.findIndex((pixel) => pixel !== 0);
  expect([first % 210, Math.trunc(first / 210)]).toEqual([102 + 80, 102 + 6]);
});

it("shows places that open later, and nothing where there is no task", () => {
  expect(draw(emptyTask(0, 12)).lines).toEqual([
    ["LOCKED", 50, WHITE],
    ["Unlocks at", 68, WHITE],
    ["Townhall Level 12", 81, WHITE],
  ]);
  expect([draw(emptyTask(3, 0)).lines, draw(taskOf({ state: 4 })).lines]).toEqual([[], []]);
});

// "flips" is the slot whose card turns and "asks" the slot given to the callback; with neither,
// the click does nothing. Far corners count as inside: a card reaches from 0 to 100 and 101 is the
// gap, and the padlock reaches from 80, 6 to 96, 18.
it.each([
  { what: "a card", x: 50, y: 50, flips: 0 },
  { what: "a card's far corner", x: 100, y: 100, flips: 0 },
  { what: "the gap", x: 101, y: 50 },
  { what: "an open padlock", x: 80, y: 6, asks: 0 },
  { what: "a padlock's far corner", x: 96, y: 18, asks: 0 },
  { what: "the place of a completed task's padlock", x: 102 + 85, y: 10, flips: 1 },
  { what: "a locked place", x: 204 + 50, y: 50 },
  { what: "a card of the second row", x: 50, y: 102 + 50, flips: 4 },
  { what: "no card", x: 102 + 50, y: 102 + 50 },
])("a click on $what", ({ x, y, flips, asks }) => {
  const tasks = [taskOf(), taskOf({ state: 2 }), emptyTask(0, 5), null, taskOf(), null];
  const asked: number[] = [];
  // The board starts at 30, 40, so a click that is read without taking off that corner lands in
  // the wrong place.
  processTownhallClick(boardOf(tasks), 30, 40, 30 + x, 40 + y, (slot) => asked.push(slot));
  expect(tasks.findIndex((task) => task?.flipped)).toBe(flips ?? -1);
  expect(asked).toEqual(asks === undefined ? [] : [asks]);
});
