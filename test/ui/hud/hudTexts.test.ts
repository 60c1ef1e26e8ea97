/*
 * Checks two pieces of the HUD that are mostly text: the tooltip, with its box and cursor, and the
 * column of effect timers. Each block has a draw of its own, which runs the code with fonts and
 * callbacks that take notes, and returns those notes. Texts and positions are compared rather than
 * pixels.
 */
import { describe, expect, test } from "vitest";
import { newUiRootState } from "../../../src/app/uiRoot";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import { newWidget } from "../../../src/ui/components/widget";
import { drawEffectTimers } from "../../../src/ui/hud/effectTimerStrip";
import { type EffectTimerState, newEffectTimerState } from "../../../src/ui/hud/effectTimers";
import { drawTooltip, type TooltipState } from "../../../src/ui/menu/tooltip";
import { frameLayoutForMode } from "../../../src/ui/state/frameLayout";
import { ADVANCE, notingFonts, solid } from "../widgetDrawing";

const FIXED = frameLayoutForMode("fixed", { width: 0, height: 0 });

describe("the tooltip", () => {
  const nothing = {
    itemSelected: 0,
    spellSelected: 0,
    selectedItemName: "Knife",
    spellTooltip: "Cast",
  };
  // Cancel comes first and is counted, so a menu with nothing to do has a count of 1. The tooltip
  // names the last action.
  const options = (...actions: string[]) => ({
    menu: { actions: ["Cancel", ...actions], count: actions.length + 1 },
  });

  /** The line in the corner, and where the box at the pointer stands. */
  function draw(changes: Partial<TooltipState>) {
    const fonts = notingFonts();
    const boxes: number[][] = [];
    const cursors: number[] = [];
    const root = newWidget(94020, -1);
    root.childX = [0, 0];
    drawTooltip(
      new Raster2D(765, 503),
      {
        fonts,
        widget: (id) => (id === root.id ? root : null),
        drawWidgets: (_, x, y) => void boxes.push([x, y]),
        resolveCursor: () => 3,
        setCursor: (cursor) => void cursors.push(cursor),
      },
      {
        ...options(),
        selection: nothing,
        tooltipHover: false,
        hoveredHasTooltip: false,
        mouse: { x: 100, y: 100 },
        layout: FIXED,
        ...changes,
      },
    );
    return { line: fonts.bold.lines[0]?.[0], boxes, cursors };
  }

  // With a, b and Take the count is 4; Take is named and Cancel left out, so 2 more remain. An
  // item or spell in hand gives a line even when the menu holds nothing but Cancel.
  test.each([
    ["nothing to do", {}, undefined],
    ["the only option", options("Walk here"), "Walk here"],
    ["more options", options("a", "b", "Take"), "Take<col=ffffff> / 2 more options"],
    ["an item in hand", { selection: { ...nothing, itemSelected: 1 } }, "Use Knife with..."],
    ["a spell in hand", { selection: { ...nothing, spellSelected: 1 } }, "Cast..."],
    ["the trading post", options("Buy [CM]"), undefined],
  ])("%s", (_, state, line) => {
    expect(draw(state).line).toBe(line);
  });

  // Take is 4 letters of ADVANCE pixels each, and the box adds 8. At pointer x 500 it would pass
  // the view's edge, so it is moved left to end at 502. A null place means that no box is drawn.
  test.each([
    ["beside the pointer", "Take", 100, 100, [97, 100]],
    ["left of the view's edge", "Take", 500, 330, [502 - 4 * ADVANCE - 8, 307]],
    ["not over the side panel", "Take", 600, 300, null],
    ["not for a walk", "Walk here", 100, 100, null],
  ])("the box stands %s", (_, action, x, y, box) => {
    const state = { ...options(action), tooltipHover: true, mouse: { x, y } };
    expect(draw(state).boxes).toEqual(box ? [box] : []);
  });

  // resolveCursor answers 3 in each row, so setCursor is expected only where custom cursors are on
  // and the present cursor differs.
  test.each([
    ["changes", { customCursors: true, cursor: 0 }, [3]],
    ["fits already", { customCursors: true, cursor: 3 }, []],
    ["is the browser's", { cursor: 0 }, []],
  ])("a cursor that %s", (_, state, cursors) => {
    expect(draw(state).cursors).toEqual(cursors);
  });
});

describe("the column of effect timers", () => {
  const NOW = 100_000;
  // Each timer began 9.5 seconds before NOW, and 9 whole seconds count as gone: a duration of 10
  // leaves 00:01, 9 leaves nothing and 3609 leaves 60:00.
  const timer = (sprite: number, duration: number, isTimer = true) => ({
    sprite,
    isTimer,
    duration,
    timestamp: NOW - 9_500,
  });

  function draw(timers: EffectTimerState["timers"], drawMultiwayIcon = 0, layout = FIXED) {
    const state = newEffectTimerState();
    state.timers = timers;
    const fonts = notingFonts();
    const ui = newUiRootState();
    ui.session.drawMultiwayIcon = drawMultiwayIcon;
    drawEffectTimers(state, {
      layout,
      ui,
      raster: new Raster2D(765, 503),
      fonts,
      statusBars: true,
      pinningWidgetOpen: false,
      phoneHud: null,
      now: NOW,
      lookupSprite: () => solid(4, 4, 0x112233),
      timerIcon: (id) => (id === 7 ? null : solid(4, 4, 0x112233)),
    });
    return { labels: fonts.small.lines.map(([text, , y]) => `${text} ${y}`), left: state.timers };
  }

  test("counts down, leaves no gaps and drops what is over", () => {
    const [first, over, iconless, marker] = [
      timer(1, 10),
      timer(2, 9),
      timer(7, 99),
      timer(-944, 0, false),
    ];
    const { labels, left } = draw([first, over, iconless, marker]);
    // Labels stand 30 apart, so the timer without an icon takes no place between them, yet it
    // stays in the list. Only the one that is over is removed. A marker shows --- and is kept even
    // with a duration of 0.
    expect(labels).toEqual(["00:01 322", "--- 292"]);
    expect(left).toEqual([first, iconless, marker]);
  });

  test("makes room for the icon below it", () => {
    // The icon lifts the lowest label by 25, from 322 to 297.
    expect(draw([timer(1, 3609)], 1).labels).toEqual(["60:00 297"]);
  });

  // Places are measured from the bottom of a canvas 600 high. One pixel of width, from 839 to 840,
  // brings the label down from 171 to 87 above it.
  test.each([
    [839, 600 - 171],
    [840, 600 - 87],
    [1000, 600 - 49],
  ])("on a canvas %i wide keeps clear of the chat box and the side tabs", (width, baseline) => {
    const layout = frameLayoutForMode("resizable", { width, height: 600 });
    expect(draw([timer(1, 10)], 0, layout).labels).toEqual([`00:01 ${baseline}`]);
  });
});
