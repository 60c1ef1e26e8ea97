/*
 * Checks how pictures are fetched, decoded and kept, with a stubbed fetch that serves from a map
 * of files and a clock that moves only when a test sets it. Asking for a sprite returns null at
 * first and starts the request; after a short real wait the same question gives the picture. Tests
 * therefore ask, wait for the arrival, and ask again. The map, the list of requests and the stubs
 * are renewed around each test, but the clock is not, so each test that depends on it sets it
 * first.
 */
import { GIFEncoder } from "gifenc";
import { PNG } from "pngjs";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { resourceImages, resourceSprites } from "../../web/resourceSprites";

/**
 * The "| 0" makes this the negative 32-bit number that an Int32Array gives back; without it the
 * comparison with a pixel would fail.
 */
const MAGENTA = 0xffff00ff | 0;

function png(): Uint8Array {
  const image = new PNG({ width: 2, height: 1 });
  image.data.set([255, 0, 255, 255, 1, 2, 3, 255]);
  return PNG.sync.write(image);
}

/** One colour a frame: red, green, blue. */
function gif(...delays: number[]): Uint8Array {
  const encoder = GIFEncoder();
  const palette = [
    [255, 0, 0],
    [0, 255, 0],
    [0, 0, 255],
    [0, 0, 0],
  ];
  for (const [frame, delay] of delays.entries()) {
    // The frame's number is also its only pixel's index into the palette, so frame 0 is red and
    // frame 2 is blue.
    encoder.writeFrame(Uint8Array.of(frame), 1, 1, { palette, delay });
  }
  encoder.finish();
  return encoder.bytes();
}

const files = new Map<string, Uint8Array>();
const fetched: string[] = [];
let now = 0;

beforeEach(() => {
  files.clear();
  fetched.length = 0;
  // The mock reads the variable at each call, so a plain assignment to it moves the clock.
  vi.spyOn(performance, "now").mockImplementation(() => now);
  vi.stubGlobal("fetch", async (path: string) => {
    fetched.push(path);
    const body = files.get(path);
    return new Response(body ? Uint8Array.from(body) : null, { status: body ? 200 : 404 });
  });
});

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

/**
 * Waits in real time, since fetching and decoding finish in promises; the mocked clock stands
 * still meanwhile.
 */
const arrival = () => new Promise((resolve) => setTimeout(resolve, 5));

test("a picture is fetched once, and again after a failure, but ever more rarely", async () => {
  const { sprite } = resourceSprites("emoji");
  now = 0;
  expect([sprite("smile", false), sprite("smile", false)]).toEqual([null, null]);
  expect(fetched).toEqual(["./resources/emoji/smile.png"]);
  await arrival();
  // The first failure was a 404. These bytes are fetched well but are no picture, so the second
  // failure comes from decoding and must count just the same.
  files.set("./resources/emoji/smile.png", Uint8Array.of(1, 2, 3));
  now = 999;
  expect(sprite("smile", false)).toBeNull();
  expect(fetched).toHaveLength(1);
  now = 1000;
  expect(sprite("smile", false)).toBeNull();
  await arrival();
  files.set("./resources/emoji/smile.png", png());
  // The wait doubles: 1000 ms after the first failure, then 2000 ms. The second request went out
  // at 1000, so 2999 is still too early and 3000 is not.
  now = 2999;
  expect(sprite("smile", false)).toBeNull();
  expect(fetched).toHaveLength(2);
  now = 3000;
  expect(sprite("smile", false)).toBeNull();
  await arrival();
  expect(sprite("smile", false)).toMatchObject({
    canvasWidth: 2,
    pixels: Int32Array.of(0, 0xff010203),
  });
  expect(fetched).toHaveLength(3);
});

test("an animation runs from the moment it arrived", async () => {
  files.set("./resources/rank-icons/crown.gif", gif(0, 50, 200));
  const { sprite } = resourceSprites("rank-icons");
  now = 1000;
  sprite("crown", true);
  await arrival();
  // A delay of 0 is shown for 100 ms. Red thus lasts until 99, green from 100 to 149, blue from
  // 150 to 349, and at 350 the round starts again.
  const colours = [0, 99, 100, 149, 150, 349, 350].map((elapsed) => {
    now = 1000 + elapsed;
    // The mask drops the alpha byte, and the hex text has no leading zeros, so green reads "ff00"
    // and blue "ff".
    return ((sprite("crown", true)?.pixels[0] ?? 0) & 0xffffff).toString(16);
  });
  expect(colours).toEqual(["ff0000", "ff0000", "ff00", "ff00", "ff", "ff", "ff0000"]);
});

test("plain images keep the colours that sprites key out", async () => {
  files.set("./resources/hm3hitsplats/hit.png", png());
  const { image } = resourceImages("hm3hitsplats");
  expect(image("hit")).toBeNull();
  await arrival();
  expect(image("hit")?.pixels[0]).toBe(MAGENTA);
});
