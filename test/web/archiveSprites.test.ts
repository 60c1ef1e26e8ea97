/*
 * Tests how archiveSpriteLookup repeats a request while a file is absent and remembers the outcome
 * once it has come.
 */
import { PNG } from "pngjs";
import { expect, test, vi } from "vitest";
import { archiveSpriteLookup } from "../../web/archiveSprites";

test("a picture is asked for until it is there, and read once, even if it is damaged", () => {
  const png = PNG.sync.write(new PNG({ width: 3, height: 2 }));
  const files: (Uint8Array | null)[] = [null, null];
  const getFile = vi.fn((id: number) => files[id]);
  const archiveSprite = archiveSpriteLookup(() => ({ getFile }));
  const both = () => [archiveSprite(0)?.width, archiveSprite(1)];
  expect(both()).toEqual([undefined, null]);
  files[0] = png;
  files[1] = png.subarray(0, 20);
  expect(both()).toEqual([3, null]);
  expect(both()).toEqual([3, null]);
  // Two calls found nothing and two found the files; the third round adds none, even for the
  // picture cut off after 20 bytes.
  expect(getFile).toHaveBeenCalledTimes(4);
});
