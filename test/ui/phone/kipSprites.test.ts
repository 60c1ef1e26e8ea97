/*
 * Goes through the whole table of phone pictures and checks that each one decodes to its listed
 * size and padding, and that every picture used by a component exists.
 */
import { expect, test } from "vitest";
import { KIP_COMPONENTS } from "../../../src/ui/phone/generated/kipGameframe";
import { KIP_SPRITES } from "../../../src/ui/phone/generated/kipSprites";
import { kipSprite } from "../../../src/ui/phone/kipSprite";

test("every picture of the phone's chrome can be drawn at its size", () => {
  const sizes = KIP_SPRITES.map(({ id }) => {
    const sprite = kipSprite(id);
    return [id, sprite?.width, sprite?.height, sprite?.offsetX, sprite?.offsetY];
  });
  expect(sizes).toEqual(
    KIP_SPRITES.map(({ id, width, height, padLeft, padTop }) => [
      id,
      width,
      height,
      padLeft,
      padTop,
    ]),
  );
  // A component with sprite -1 has no picture, so it is left out before the lookup.
  const used = KIP_COMPONENTS.map(({ sprite }) => sprite).filter((id) => id !== -1);
  expect(used.filter((id) => !kipSprite(id))).toEqual([]);
  expect(kipSprite(1)).toBeNull();
});

test("the minimap and the compass show through their ring", () => {
  const ring = kipSprite(5832);
  // The top byte is the opacity. A missing sprite or pixel becomes -1, which reads as 255, so it
  // can't pass for a hole.
  const opacityAt = (x: number, y: number) => (ring?.pixels[y * ring.width + x] ?? -1) >>> 24;
  // Each row is the centre and the radius of a hole.
  for (const [x, y, radius] of [
    [101, 85, 70],
    [21, 21, 14],
  ]) {
    expect([opacityAt(x, y), opacityAt(x, y + radius), opacityAt(x + 4, y - radius)]).toEqual([
      0, 0, 0,
    ]);
  }
  expect(opacityAt(177, 85)).toBeGreaterThan(200);
});
