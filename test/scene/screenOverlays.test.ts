/*
 * Draws the overlays of the screen one at a time on small rasters and checks their text, places
 * and opacities: experience counter, hint arrow, fades, console and boss bars. The drawing
 * functions take their state as an argument and many of them advance it, so a test that needs
 * several frames calls them repeatedly on the same object. Fonts note their text instead of being
 * judged by pixels, and sprites are solid blocks that can be found again by colour.
 */
import { describe, expect, test } from "vitest";
import { Raster2D } from "../../src/rendering/pixels/Raster2D";
import { type BossBars, drawHpBar, raidShieldBar } from "../../src/ui/hud/bossBars";
import { advanceArrow, drawArrow, newArrowAnimation } from "../../src/ui/hud/hintArrow";
import { drawBlackPane, drawFadeTransition, newBlackPane } from "../../src/ui/hud/screenFades";
import { addXpGain, displayXpCounter, type XpCounterState } from "../../src/ui/hud/xpCounter";
import { newScreenHint } from "../../src/ui/state/screenHint";
import { newConsoleState } from "../../src/ui/typing/console";
import { drawConsole, drawConsoleArea } from "../../src/ui/typing/consoleOverlay";
import { NotingFont, notingFonts, solid } from "../ui/widgetDrawing";

/**
 * Serves both as a colour and as the mask that removes the alpha byte of a pixel.
 */
const WHITE = 0xffffff;
const whiteCanvas = () => {
  const raster = new Raster2D(765, 503);
  raster.clear(WHITE);
  return raster;
};
const assets = () => ({
  raster: new Raster2D(1000, 503),
  fonts: notingFonts(),
  // Each sprite is painted in its own id, which is how placeOf finds it on the raster.
  storeSprite: (id: number) => solid(16, 16, 0xff000000 | id),
  world: { tick: 0 },
});
/** Where the first pixel of a store sprite lies. */
const placeOf = ({ pixels, width }: Raster2D, id: number) => {
  // The search runs row by row, so it finds the left end of the topmost row. On a raster 1000
  // wide, index 50419 is the place [419, 50].
  const at = pixels.findIndex((pixel) => (pixel & WHITE) === id);
  return at < 0 ? null : [at % width, Math.trunc(at / width)];
};

describe("the experience counter", () => {
  const LOCKED = -244;
  const counter = (changes: Partial<XpCounterState> = {}): XpCounterState => ({
    resized: false,
    canvasWidth: 765,
    xShift: 0,
    yShift: 0,
    varnCounter: false,
    pusherShown: false,
    xpPosition: 0,
    xpColour: 0,
    xpSize: 2,
    xpSpeed: 0,
    gameFrameRevision: 1,
    totalXP: 1234,
    varnGains: [],
    legacyGains: [],
    ...changes,
  });
  /** What each frame writes beside the total, until nothing is left. */
  function frames(state: XpCounterState): string[][] {
    const seen: string[][] = [];
    // A gain joins both lists, but the loop watches the one for the style on show. It holds on to
    // that array, so it ends only if the drawing empties the array in place; the limit of 200
    // stops it otherwise.
    const gains = state.varnCounter ? state.varnGains : state.legacyGains;
    while (gains.length > 0 && seen.length < 200) {
      const drawn = assets();
      displayXpCounter(state, drawn);
      // The total is written first and is cut off here, so a frame without a visible drop gives an
      // empty list.
      seen.push(drawn.fonts.small.lines.slice(1).map(([text]) => text));
    }
    return seen;
  }

  test("adds what was gained, without an end at 32 bits", () => {
    const state = counter();
    let total = 2 ** 31 - 1;
    // Gains of 0 and below add nothing and leave no drop. The sum of two times 2 ** 31 - 1 is 2 **
    // 32 - 2, which a signed 32-bit total could not hold.
    for (const gained of [2 ** 31 - 1, 0, -5]) total += addXpGain(state, 3, gained, true);
    // The locked marker leaves the total alone but still gets a drop. A gain passed with false
    // does neither.
    total += addXpGain(state, LOCKED, LOCKED, true);
    total += addXpGain(state, 3, 50, false);
    expect(total).toBe(2 ** 32 - 2);
    expect(state.legacyGains.map(({ xp }) => xp)).toEqual([2 ** 31 - 1, LOCKED]);
  });

  test("a fifth drop clears the way first", () => {
    const state = counter();
    for (let skill = 0; skill < 5; skill++) addXpGain(state, skill, 10, true);
    // The first entry of both lists is the fifth gain, skill 4, so the four before it were removed
    // from each.
    expect([state.varnGains, state.legacyGains].map(([gain]) => gain.skill)).toEqual([4, 4]);
  });

  test("a drop sinks, and fades in and out", () => {
    const state = counter();
    addXpGain(state, 3, 1300, true);
    const drops = frames(state);
    // Opacity climbs by 30 a frame, and the step after 240 is held at 256. It stays there for 52
    // frames, then falls by 30 from 226 to 16 and stops at 0 instead of -14. For two more frames
    // the gain is still listed but writes nothing, hence the undefined entries.
    expect(drops.map((texts) => texts[0])).toEqual([
      ...[30, 60, 90, 120, 150, 180, 210, 240].map((alpha) => `<trans=${alpha}>+1,300xp`),
      ...new Array(52).fill("<trans=256>+1,300xp"),
      ...[226, 196, 166, 136, 106, 76, 46, 16, 0].map((alpha) => `<trans=${alpha}>+1,300xp`),
      ...[undefined, undefined],
    ]);
  });

  // The number of frames pins down when a drop leaves the list, for two pairs of position and
  // speed.
  test("drops of the other style rise, and are gone whatever their speed", () => {
    for (const [xpPosition, xpSpeed, count] of [
      [0, 0, 61],
      [2, 2, 35],
    ]) {
      const state = counter({ varnCounter: true, xpPosition, xpSpeed });
      addXpGain(state, 3, 50, true);
      expect(frames(state)).toHaveLength(count);
    }
  });

  // The place is that of sprite 40. A shift of -25 moves it from 490 to 465, and a total of
  // 1,000,000,000 is replaced by words.
  test.each([
    ["fixed", {}, "XP: 1,234", [419, 50]],
    ["resizable", { resized: true, canvasWidth: 800 }, "XP: 1,234", [490, 12]],
    ["of a phone", { resized: true, canvasWidth: 800, xShift: -25 }, "XP: 1,234", [465, 12]],
    ["at its end", { totalXP: 1_000_000_000 }, " XP: A lot!", [419, 50]],
  ])("%s", (_, changes, text, place) => {
    const drawn = assets();
    displayXpCounter(counter(changes), drawn);
    expect(drawn.fonts.small.lines[0][0]).toBe(text);
    expect(placeOf(drawn.raster, 40)).toEqual(place);
  });
});

describe("the arrow of a hint", () => {
  // A step that would pass an end is cut off there: 200 + 100 becomes 255, and 55 - 100 becomes 0.
  // Full opacity lasts for the pause and two frames more, so four frames with a pause of 2 and two
  // with none.
  test.each([
    ["a speed that fits", 51, 2, [0, 51, 102, 153, 204, 255, 255, 255, 255, 204]],
    ["one that doesn't", 100, 0, [0, 100, 200, 255, 255, 155, 55, 0, 100]],
  ])("comes and goes with %s", (_, speed, pause, opacities) => {
    const animation = newArrowAnimation();
    const seen = opacities.map(() => {
      // Read before advancing, so the first entry is the opacity of a new animation.
      const { opacity } = animation;
      advanceArrow(speed, pause, animation);
      return opacity;
    });
    expect(seen).toEqual(opacities);
  });

  const hint = Object.assign(newScreenHint({ type2: 0 }), {
    title: "Title",
    information: "one---two---",
    drawX: 400,
    drawY: 100,
  });

  test("says more to a pointer over it", () => {
    // With drawX at 400 the sensitive area starts at x 440, so one pixel to the left shows neither
    // the text nor the box.
    for (const [x, lines] of [
      [439, 0],
      [440, 2],
    ]) {
      const drawn = assets();
      drawArrow(hint, newArrowAnimation(), { ...drawn, mouse: { x, y: 206 } });
      expect(drawn.fonts.regular.lines).toHaveLength(lines);
      expect(placeOf(drawn.raster, 622)).toEqual(lines > 0 ? [268, 103] : null);
    }
  });

  test("names the piece that its box lacks", () => {
    const drawn = { ...assets(), storeSprite: () => null };
    const draw = () =>
      drawArrow(hint, newArrowAnimation(), { ...drawn, mouse: { x: 450, y: 150 } });
    // The call is wrapped in a function because the error must be thrown inside expect. It has to
    // carry the id of the sprite, since a null result alone would not tell which one was lacking.
    expect(draw).toThrow("sprite 623 is not in the store");
  });
});

// Tick 105 is halfway from 100 to 110 and leaves half of the white. From 110 to 150 the screen is
// black, 155 is halfway back, and from 160 on nothing is covered.
test.each([
  [105, 0x7f],
  [110, 0],
  [130, 0],
  [155, 0x80],
  [160, 0xff],
  [161, 0xff],
])("at tick %i the fade leaves a white of %i", (tick, left) => {
  const raster = whiteCanvas();
  const fade = { fadeInStartCycle: 100, fadeInEndCycle: 110, hiddenEndCycle: 150 };
  drawFadeTransition({ ...fade, fadeOutEndCycle: 160 }, tick, raster);
  // Blending rounds, so a difference of one shade is accepted.
  expect(Math.abs((raster.pixels[0] & 0xff) - left)).toBeLessThanOrEqual(1);
});

test("the black pane is there for a frame at a time, ever denser", () => {
  const pane = newBlackPane();
  const seen = [1, 2, 3].map(() => {
    // Drawing resets this flag, so the pane has to be asked for again before each frame. The
    // opacity is kept and grows by 2 each time.
    pane.drawPane = true;
    drawBlackPane(pane, whiteCanvas());
    return [pane.paneOpacity, pane.drawPane];
  });
  expect(seen).toEqual([2, 4, 6].map((opacity) => [opacity, false]));
});

test("an empty console tells how it is used, once", () => {
  const console = newConsoleState();
  console.consoleInput = "help";
  const pane = { consoleAlpha: 90 };
  const [first, second] = [assets(), assets()];
  // Two frames share one console and one pane but have their own fonts, so the output of each can
  // be read apart.
  for (const drawn of [first, second]) {
    drawConsole(console, pane, { ...drawn, world: { tick: 10 } });
    drawConsoleArea(console, drawn);
  }
  expect(pane.consoleAlpha).toBe(100);
  expect(first.fonts.bold.lines.map(([text]) => text)).toEqual(["-->", "help"]);
  // Two lines after two frames means that the second frame did not add the instructions again.
  expect(console.consoleMessages.filter((line) => line !== "")).toHaveLength(2);
  expect(second.fonts.small.lines[1][0]).toMatch(/^Type 'commands'/);
});

describe("bars of a great fight", () => {
  const BARS: BossBars = {
    hpOverlay: true,
    hpWidgetX: 0,
    hpWidgetY: 0,
    hpWidgetText: "50",
    npcName: "Wyrm",
    currentHealth: 50,
    maximumHealth: 100,
    raidBar: true,
    raidPhase: 1,
    raidPercentage: 50,
  };
  /** How many pixels of a row are of one colour with the first of them. */
  const run = ({ pixels, width }: Raster2D, x: number, y: number) => {
    const row = pixels.subarray(y * width + x, (y + 1) * width);
    // The index of the first differing pixel is the length of the run. It would be -1 if the
    // colour went on to the edge of the raster.
    return row.findIndex((pixel) => pixel !== row[0]);
  };

  // The full bar is 117 pixels. Half of that is 58.5, drawn as 58, and 120 of 100 is held at the
  // full width.
  test.each([
    ["half", {}, 58],
    ["more than full", { currentHealth: 120 }, 117],
  ])("health %s", (_, changes, width) => {
    const raster = new Raster2D(765, 503);
    drawHpBar({ ...BARS, raidBar: false, ...changes }, raster, new NotingFont());
    expect(run(raster, 10, 40)).toBe(width);
  });

  test.each([
    [false, 106, 148],
    [true, 7, 196],
  ])("shield, resizable: %s", (resized, x, width) => {
    const [raster, font] = [new Raster2D(765, 503), new NotingFont()];
    raidShieldBar(BARS, resized, raster, font);
    expect(run(raster, x, 25)).toBe(width);
    expect(font.lines[0][0]).toBe("50.0%");
  });
});
