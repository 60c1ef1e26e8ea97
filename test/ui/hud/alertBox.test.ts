/*
 * Follows an alert box from its first frame until it has gone. Two calls move it on: a tick takes
 * the pointer and may offer to dismiss the box, and a draw paints the current state. Which of them
 * comes first matters, as the last test shows. The panel is measured by reading one column of the
 * raster for green.
 */
import { expect, test } from "vitest";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import { AlertBox, AlertManager } from "../../../src/ui/hud/alertBox";
import { frameLayoutForMode } from "../../../src/ui/state/frameLayout";
import { drawingOf, fontsOf, NotingFont } from "../widgetDrawing";

const GREEN = 0x00ff00;
const SCREEN = { width: 765, height: 503 };

function alerting(layout = frameLayoutForMode("fixed", SCREEN)) {
  const { context } = drawingOf([], { raster: new Raster2D(765, 503) });
  const { raster } = context;
  const font = new NotingFont();
  const sprites: number[][] = [];
  const state = { offers: 0 };
  const alerts = new AlertManager();
  const view = {
    raster,
    fonts: fontsOf(() => font),
    layout,
    drawSprite: (...sprite: number[]) => sprites.push(sprite),
    offerDismiss() {
      state.offers++;
    },
  };
  const tick = (x = 0, y = 0) => alerts.processMouse(view, x, y);
  /** The rows of the screen on which the panel shows, and how green it is. */
  const draw = () => {
    // Nothing of the previous frame may remain, or a panel that has shrunk or gone would still be
    // found.
    raster.clear();
    alerts.processAlerts(view);
    const column = Array.from({ length: 503 }, (_, y) => raster.pixels[y * 765 + 100]);
    const rows = column.flatMap((pixel, y) => ((pixel & GREEN) === 0 ? [] : [y]));
    // When no row is green, top is undefined and the green value becomes 0 instead of failing; the
    // closing loop relies on this.
    return { top: rows[0], bottom: rows.at(-1), green: column[rows[0] + 10] >> 8 };
  };
  alerts.setAlert(new AlertBox("Done!", 7, [" ", "All of it"]));
  return { alerts, draw, font, sprites, state, tick };
}

test("a box fades in, makes way for the pointer, and goes when it is dismissed", () => {
  const { alerts, draw, font, sprites, state, tick } = alerting();
  tick();
  expect(draw()).toMatchObject({ top: 271, bottom: 331 });
  expect(font.lines.map(([text, , baseline]) => [text, baseline])).toEqual([
    ["Done!", 291],
    [" ", 297],
    ["All of it", 313],
  ]);
  expect(sprites).toEqual([
    [7, 14, 274],
    [7, 444, 274],
  ]);
  // This early, the point earns no offer. After 40 ticks with the pointer elsewhere, the same
  // point earns one on each tick.
  tick(504, 332);
  expect(state.offers).toBe(0);
  for (let i = 0; i < 40; i++) tick();
  const full = draw().green;
  for (let i = 0; i < 40; i++) tick(504, 332);
  expect(state.offers).toBe(40);
  expect(draw().green).toBeLessThan(full);

  alerts.close();
  // Emptied before the closing frames, so the final check also proves that no text is written
  // while the panel fades.
  font.lines.length = 0;
  let frames = 0;
  // No tick runs in this loop, so drawing alone has to finish the fade.
  while (draw().top !== undefined) frames++;
  expect(frames).toBeLessThanOrEqual(41);
  tick(100, 320);
  expect([state.offers, font.lines]).toEqual([40, []]);
});

test.each([
  ["above the chat box", "resizable", 342],
  ["at the foot of a phone's screen", "mobile", 494],
] as const)("a box stands %s", (_, mode, bottom) => {
  const { draw, tick } = alerting(frameLayoutForMode(mode, SCREEN));
  tick();
  expect(draw().bottom).toBe(bottom);
});

test("a box that is seen before its first tick grows", () => {
  const { draw, tick } = alerting();
  // Drawn before a tick, the box starts low and rises 2 rows a tick: 311 - 10 * 2 = 291. It stops
  // at 271, the height that a box ticked first has at once.
  expect(draw().top).toBe(311);
  for (let i = 0; i < 10; i++) tick();
  expect(draw().top).toBe(291);
  for (let i = 0; i < 30; i++) tick();
  expect(draw().top).toBe(271);
});
