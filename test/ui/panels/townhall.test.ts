/*
 * Feeds hand-built bytes to the board decoder and checks that it reads them to the end, then
 * checks how a task's description is broken into lines, with "_" standing for a break.
 */
import { expect, it } from "vitest";
import { ByteWriter } from "../../../sample/encode/ByteWriter";
import { ByteBuf } from "../../../src/io/ByteBuf";
import {
  decodeTownhallBoard,
  emptyTask,
  formatTownhallDescription,
} from "../../../src/ui/panels/townhall";

it("reads a whole board and drops the tasks that find no place", () => {
  const body = new ByteWriter().byte(2).byte(3).byte(10);
  body.byte(0).short(300).byte(3);
  body.byte(1).text("Cook 5 eels").int(5).int(-1).byte(2).int(70_000).int(9).byte(1);
  for (let slot = 3; slot < 10; slot++) body.byte(3);
  const buf = ByteBuf.wrap(body.toBytes());
  const { tasks, ...counts } = decodeTownhallBoard(buf);
  // Ten tasks are sent and eight are kept. The last two must still be read, or whatever follows in
  // the buffer would be read from the wrong place.
  expect(buf.pos).toBe(body.length);
  expect(counts).toEqual({ taskLocksAllowed: 2, rerollsRemaining: 3 });
  expect(tasks).toHaveLength(8);
  expect(tasks.slice(0, 3)).toEqual([
    emptyTask(0, 300),
    emptyTask(3, 0),
    {
      state: 1,
      unlockLevel: 0,
      description: "Cook 5 _eels ",
      required: 5,
      progress: -1,
      difficulty: 2,
      exp: 70_000,
      points: 9,
      retained: true,
      flipped: false,
    },
  ]);
});

// An eleven-letter word gets a break before it even at the start, and an empty text still becomes
// one space.
it.each([
  ["Chop 50 willow logs", "Chop 50 _willow logs "],
  ["Woodcutting", "_Woodcutting "],
  ["Chop  50  ", "Chop  50 "],
  ["", " "],
])("breaks %j into %j", (text, lines) => {
  expect(formatTownhallDescription(text)).toBe(lines);
});
