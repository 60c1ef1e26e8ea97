/*
 * Steps a screen shadow towards its destination, once directly and once through a server packet
 * and the content stage.
 */
import { expect, test } from "vitest";
import { screenShadow } from "../../../sample/server/packets/variables";
import { contentStages } from "../../../src/app/contentStages";
import { ScreenShadow } from "../../../src/ui/state/screenShadow";
import { uiPage } from "../packets/uiPage";

test("the curtain fades one step a tick, and can't be seen at either end", () => {
  const shadow = new ScreenShadow();
  expect(shadow.visible).toBe(false);
  shadow.destination = 100;
  // Opacity starts at 255, so 155 ticks bring it to 100.
  for (let tick = 0; tick < 155; tick++) shadow.process();
  expect([shadow.opacity, shadow.visible]).toEqual([100, true]);
  // Once at its destination, a further tick changes nothing.
  shadow.process();
  expect(shadow.opacity).toBe(100);
  shadow.destination = 0;
  for (let tick = 0; tick < 100; tick++) shadow.process();
  expect([shadow.opacity, shadow.visible]).toEqual([0, false]);
});

test("the server's curtain comes down tick by tick", () => {
  const page = uiPage();
  const { shadow } = page.ui;
  page.receive(screenShadow(100));
  const content = contentStages({ processShadow: { shadow } });
  content.processShadow?.();
  content.processShadow?.();
  // The packet only sets the destination; two stages make 255 into 253.
  expect(shadow.opacity).toBe(253);
});
