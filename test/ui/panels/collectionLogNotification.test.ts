/*
 * Sends unlock messages through the page's packet handlers and draws the notification at chosen
 * times, reading its place and name back from what was written and painted. The messages fill a
 * queue in `page.ui.collectionLog`, and drawing is what takes entries from it and starts their
 * time. A test therefore has to draw once at the start before it can look at a later moment.
 */
import { beforeEach, expect, it } from "vitest";
import { message } from "../../../sample/server/packets/chat";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import { drawCollectionLogNotification } from "../../../src/ui/panels/collectionLogNotification";
import { uiPage } from "../packets/uiPage";
import { ADVANCE, fontsOf, NotingFont } from "../widgetDrawing";

const CENTRE_X = 200;
const font = new NotingFont();

let page: ReturnType<typeof uiPage>;

beforeEach(() => {
  page = uiPage();
});

const say = (text: string) => page.receive(message(text));

/** What is drawn: the box's top (its title stands 18 pixels below) and the name in it. */
function draw(now: number) {
  const raster = new Raster2D(400, 70);
  font.lines.length = 0;
  drawCollectionLogNotification(raster, page.ui.collectionLog, CENTRE_X, now, {
    fonts: fontsOf(() => font),
    itemName: (id) => (id === 4151 ? "Whip" : null),
    itemIcon: () => null,
  });
  const [title, , name] = font.lines;
  if (!title) return null;
  const top = title[2] - 18;
  // One row of pixels, 55 below the box's top, gives its left and right edges. With the top at -56
  // the range is empty, so the edges mean something just when the box has slid in far enough.
  const row = raster.pixels.subarray(400 * (top + 55), 400 * (top + 56));
  const border = Array.from(row.keys()).filter((x) => row[x] !== 0);
  return { top, name: name[0], left: border[0], right: (border.at(-1) ?? 0) + 1 };
}

it("slides in, stays, slides out, and makes room for the next one", () => {
  say("clogunlock## 4151 ");
  say("clogunlock##7##Old boot");
  // The first drawing starts the time at 1000. The box moves 60 pixels in 600 ms, so at 1300 it is
  // half way, at -56 + 30 = -26. It rests at 4 until 5200 and is gone at 5800, 4800 ms after the
  // start.
  expect(draw(1000)).toMatchObject({ top: -56, name: "Whip" });
  expect(draw(1600)).toMatchObject({ top: 4, left: 105, right: 295 });
  expect([1300, 5200, 5500].map((now) => draw(now)?.top)).toEqual([-26, 4, -26]);
  expect(draw(5800)).toBeNull();
  // The second one's time starts when it is first drawn, not when its message came, so it ends at
  // 9000 + 4800 = 13800.
  expect(draw(9000)).toMatchObject({ top: -56, name: "Old boot" });
  expect(draw(13_800)).toBeNull();
  expect(draw(13_820)).toBeNull();
});

it("is as wide as the name needs", () => {
  const name = "A".repeat(40);
  say(`clogunlock##1##${name}`);
  const width = 56 + 40 * ADVANCE;
  const left = CENTRE_X - width / 2;
  draw(0);
  expect(draw(600)).toMatchObject({ name, left, right: left + width });
});

it.each([
  ["clogunlock##4151##", "Whip"],
  ["clogunlock##1", "Unknown item"],
  ["clogunlock##abc", undefined],
  ["clogunlock##2147483648##Boot", undefined],
  ["clogunlock##", undefined],
])("%s shows %s", (text, name) => {
  say(text);
  expect(draw(0)?.name).toBe(name);
});

it("lets 25 wait", () => {
  say("clogunlock##0");
  // Drawing takes item 0 out of the queue, which leaves all 25 places free. Of the 29 messages
  // that follow, the last four are dropped.
  draw(0);
  for (let id = 1; id < 30; id++) say(`clogunlock##${id}`);
  expect(page.ui.collectionLog.queue.map(({ itemId }) => itemId)).toEqual(
    Array.from({ length: 25 }, (_, i) => i + 1),
  );
});
