/*
 * Sends whole frames of overhead chat through overheadWalk and reads the text lines that the
 * fixture's bold font has recorded. Each balloon leaves two lines there, a black one and then the
 * coloured one, so the odd entries are those that matter. A player's age in the chat is 150 less
 * the ticks that remain, and the effects and glowing colours depend on it. The colour codes are
 * also tested directly, without a scene.
 */
import { describe, expect, test } from "vitest";
import type { Player } from "../../../src/entities/Player";
import { chatColour } from "../../../src/ui/overheads/overheadChat";
import { overheadWalk } from "../../../src/ui/overheads/overheadWalk";
import { GROUND, HEIGHT, npcAt, overheadScene, playerAt } from "../../scene/overheadScene";
import { ADVANCE } from "../widgetDrawing";

/**
 * Where the first balloon over a player at the scene's centre has its baseline; the stacking and
 * sliding are measured from here.
 */
const HEAD = GROUND.y - HEIGHT;
const YELLOW = 0xffff00;

/**
 * 150 ticks is a message that has just been said. The changes come last, so a case can make it
 * older or give it an effect.
 */
const saying = (chatText: string, changes: Partial<Player> = {}) =>
  playerAt(0, { chatText, chatTicks: 150, ...changes });

/** The coloured lines; each has a black one below. */
function said(
  changes: Parameters<typeof overheadScene>[0],
  ...players: readonly Player[]
): [text: string, baseline: number, colour: number][] {
  const { context, fonts, addPlayer } = overheadScene(changes);
  for (const [index, player] of players.entries()) addPlayer(index, player);
  overheadWalk(context);
  return fonts.bold.lines
    .filter((_, at) => at % 2 === 1)
    .map(([text, , baseline, colour]) => [text, baseline, colour]);
}

test("balloons are stacked upwards, and waves take more room", () => {
  const { context, fonts, addPlayer } = overheadScene({ chatEffectsOff: false });
  const { ascent } = fonts.bold;
  addPlayer(1, saying("one"));
  addPlayer(2, saying("two"));
  // Standing 300 away, this balloon touches neither of the others and keeps the plain height,
  // while the second one is raised by one ascent to clear the first.
  addPlayer(3, playerAt(300, { chatText: "far away", chatTicks: 150 }));
  overheadWalk(context);
  const baselines = fonts.bold.lines.filter((_, at) => at % 2 === 1).map(([, , y]) => y);
  expect(baselines).toEqual([HEAD, HEAD - ascent, HEAD]);

  const waving = said({}, saying("a", { chatEffect: 4 }), saying("b"));
  expect(waving.map(([, y]) => y)).toEqual([HEAD, HEAD - ascent]);
});

test("a host can bring its own colours and emoji", () => {
  const { context, fonts, addPlayer } = overheadScene();
  // The code is an index into the host's colours, so 1 picks the second entry, which is 2. In a
  // recorded line the text is at 0 and the colour at 3.
  addPlayer(1, saying("hi :cat:", { chatColour: 1 }));
  const chatTextColours = [1, 2, 3, 4, 5, 6];
  const substituteEmoji = (text: string) => text.replace(":cat:", "<emi=cat>");
  overheadWalk({ ...context, chatTextColours, substituteEmoji });
  expect(fonts.bold.lines.at(-1)).toMatchObject({ 0: "hi <emi=cat>", 3: 2 });
});

test("fifty balloons fit in a frame", () => {
  const { context, addPlayer } = overheadScene();
  // One more than fits: the surplus balloon has to be left out without breaking the frame.
  for (let index = 0; index < 51; index++) addPlayer(index, saying("hello"));
  overheadWalk(context);
  expect(context.balloons.count).toBe(50);
});

test.each([
  ["on", 0, ["friend", "stranger"]],
  ["friends", 1, ["friend"]],
  ["off", 2, []],
  ["filter", 3, ["friend", "stranger"]],
])("public chat %s", (_, publicChatMode, shown) => {
  const { context, fonts, addNpc, addPlayer } = overheadScene({
    publicChatMode,
    isFriendOrSelf: (name) => name === "friend",
  });
  for (const [index, name] of ["friend", "stranger"].entries()) {
    // The players stand 100 apart, so no balloon is moved or hidden because of another and the
    // mode alone decides.
    addPlayer(index, playerAt(index * 100, { name, chatText: name, chatTicks: 150 }));
  }
  // What an NPC says doesn't depend on the public chat mode, so it is expected in all four cases,
  // after the players' lines.
  addNpc(3, npcAt(-100, { chatText: "npc", chatTicks: 100 }));
  overheadWalk(context);
  const texts = fonts.bold.lines.filter((_, at) => at % 2 === 1).map(([text]) => text);
  expect(texts).toEqual([...shown, "npc"]);
});

test("without effects all is said in yellow, and lies still", () => {
  // At age 10 this message would glow in 0xff3200 and hang 15 above its place, so both the colour
  // and the height show that the effects are off.
  const loud = saying("hi", { chatColour: 9, chatEffect: 5, chatTicks: 140 });
  expect(said({ chatEffectsOff: true }, loud)).toEqual([["hi", HEAD, YELLOW]]);
});

describe("effects", () => {
  test("a scrolling text crosses its window, and no more than that", () => {
    const { context, fonts, raster, addPlayer } = overheadScene();
    const text = "scroll";
    const player = addPlayer(1, saying(text, { chatEffect: 4 }));
    // The ages are 0, 75 and 149: the start, the middle and the last tick of the message.
    const lefts = [150, 75, 1].map((ticks) => {
      player.chatTicks = ticks;
      // Without emptying the lines, entry 1 would still be the coloured line of the first frame.
      // The raster is cleared for the same reason, as the pixels are checked frame by frame.
      fonts.bold.lines.length = 0;
      raster.clear();
      overheadWalk(context);
      for (const [at, pixel] of raster.pixels.entries()) {
        // Half a pixel is added to measure from its middle, so the window covers exactly the 50
        // columns on either side.
        const away = Math.abs((at % raster.width) + 0.5 - GROUND.x);
        if (pixel !== 0 && away > 50) throw new Error("drawn beside the window");
      }
      return fonts.bold.lines[1][1] - GROUND.x;
    });
    const width = text.length * ADVANCE;
    // The text moves width + 100 to the left in 150 ticks, starting at the window's right edge.
    // Halfway that is 50 - (width + 100) / 2, which leaves -width / 2 and so centres the text.
    expect(lefts).toEqual([50, -width / 2, 50 - Math.trunc((149 * (width + 100)) / 150)]);
    // The clip that holds the text in its window must be undone, or whatever is drawn next would
    // be cut off as well.
    expect(raster.getClip()).toEqual([0, 0, raster.width, raster.height]);
  });

  test("a sliding text drops in and sinks away", () => {
    const rows = [0, 10, 75, 140].map(
      (age) => said({}, saying("hi", { chatEffect: 5, chatTicks: 150 - age }))[0][1] - HEAD,
    );
    // The text drops in during the first 25 ticks, where age 10 gives 10 - 25 = -15, and sinks
    // during the last 25, where age 140 gives 140 - 125 = 15.
    expect(rows).toEqual([-25, -15, 0, 15]);
  });
});

// Flashing goes by the game cycle and glowing by the age of the message. A glow moves one colour
// channel by 5 a tick: at age 10 green has reached 50, which is 0x32, and at age 60 red has fallen
// by 50 to 0xcd. A code without a colour falls back to yellow.
test.each([
  ["plain", 4, 0, 0, 0xff00ff],
  ["flashing", 6, 0, 5, 0xff0000],
  ["flashing later", 6, 0, 15, YELLOW],
  ["flashing green", 8, 0, 30, 0x80ff80],
  ["glowing from red", 9, 10, 0, 0xff3200],
  ["to yellow and green", 9, 60, 0, 0xcdff00],
  ["to cyan", 9, 149, 0, 0x00fff5],
  ["from white", 11, 49, 0, 0x0aff0a],
  ["an unknown code", 12, 10, 0, YELLOW],
])("%s", (_, code, age, cycle, colour) => expect(chatColour(code, age, cycle)).toBe(colour));
