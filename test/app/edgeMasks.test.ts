/*
 * Checks how the see-through windows of the map back are turned into a start and a length for each
 * row. The pictures are opaque apart from a few spans, so each expected pair can be worked out
 * from one span. The compass mask covers 33 rows from row 0, the minimap mask 158 rows from row 3.
 */
import { expect, it } from "vitest";
import { compassEdgeMask, edgeMasks, minimapEdgeMask } from "../../src/app/edgeMasks";
import type { PaletteSprite } from "../../src/rendering/sprites/paletteSprite";

const WIDTH = 172;

/** A map back that is opaque but for spans given as row, first column and end column. */
function mapBack(height: number, ...spans: [row: number, from: number, to: number][]) {
  const pixels = new Uint8Array(WIDTH * height).fill(1);
  for (const [row, from, to] of spans) pixels.fill(0, row * WIDTH + from, row * WIDTH + to);
  const size = { width: WIDTH, height, maxWidth: WIDTH, maxHeight: height };
  const sprite: PaletteSprite = {
    palette: Int32Array.of(0, 1),
    pixels,
    ...size,
    leftPadding: 0,
    topPadding: 0,
  };
  return sprite;
}

it("reads the compass window off the first rows", () => {
  const { start, length } = compassEdgeMask(mapBack(40, [0, 5, 9], [1, 0, 34], [32, 33, 40]));
  // A length is the end less the start: 9 - 5 = 4. Where the span doesn't close within the columns
  // read, the end stays 0, giving 0 - 0 in row 1 and 0 - 33 in row 32. A row without a span keeps
  // the start 999.
  expect([start[0], length[0]]).toEqual([5, 4]);
  expect([start[1], length[1]]).toEqual([0, 0]);
  expect([start[2], length[2]]).toEqual([999, -999]);
  expect([start[32], length[32]]).toEqual([33, -33]);
  expect(start).toHaveLength(33);
});

it("reads the minimap window beside the compass", () => {
  const picture = mapBack(
    160,
    [3, 20, 60],
    [34, 20, 35],
    [35, 20, 30],
    [100, 0, 172],
    [159, 30, 50],
  );
  const { start, length } = minimapEdgeMask(picture);
  const row = (r: number) => [start[r - 3], length[r - 3]];
  // Starts count from column 20: the span is cut to 35 to 60, so 35 - 20 = 15 and 60 - 35 = 25.
  expect(row(3)).toEqual([15, 25]); // the corner up to column 34 belongs to the compass
  expect(row(34)).toEqual([979, -999]);
  expect(row(35)).toEqual([0, 10]);
  expect(row(100)).toEqual([0, 154]);
  expect(row(159)).toEqual([10, 20]);
  expect(row(160)).toEqual([0, 0]);
});

it("leaves both masks empty when the picture is too small for the compass", () => {
  const small = mapBack(20, [10, 0, 172]);
  // 20 rows of 172 are 3440 pixels, so the first pixel of row 20 is already outside.
  expect(() => compassEdgeMask(small)).toThrow(
    "mapback is 3440 pixels; the compass mask reads index 3440",
  );
  // Row 10 is see-through, yet the minimap mask is zeros as well: one failure empties the pair.
  expect(edgeMasks(small)).toEqual({
    compass: { start: new Int32Array(33), length: new Int32Array(33) },
    minimap: { start: new Int32Array(158), length: new Int32Array(158) },
  });
});
