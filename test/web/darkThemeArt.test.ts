/*
 * Stubs fetch with one whole sprite, one cut off after 40 bytes and one that is absent, and checks
 * that the whole one alone overrides the classic picture.
 */
import { PNG } from "pngjs";
import { afterEach, expect, it, vi } from "vitest";
import { fetchDarkThemeArt } from "../../web/darkThemeArt";

afterEach(() => void vi.unstubAllGlobals());

it("leaves the classic picture where the dark one is damaged or missing", async () => {
  const whole = PNG.sync.write(new PNG({ width: 2, height: 2 }));
  const files = new Map([
    ["1.png", whole],
    ["2.png", whole.subarray(0, 40)],
  ]);
  vi.stubGlobal("fetch", async (path: string) => {
    // The last part of the path picks the file, so the folder that is asked for plays no part.
    const file = files.get(path.split("/").at(-1) ?? "");
    return new Response(file && new Uint8Array(file), { status: file ? 200 : 404 });
  });
  const { spriteOverride } = await fetchDarkThemeArt();
  expect([1, 2, 3].map((id) => spriteOverride(id)?.length)).toEqual([
    whole.length,
    undefined,
    undefined,
  ]);
});
