/*
 * Draws item labels and the hint arrow into a prepared overhead scene and compares where they
 * land. Both tests share one projection, whose camera is moved over TILE, so that the expected
 * places can be counted from GROUND.
 */
import { describe, expect, test, vi } from "vitest";
import { TILE_UNITS } from "../../src/map/sceneSize";
import { itemOverlay } from "../../src/ui/hud/itemOverlay";
import { drawHeadIcon } from "../../src/ui/hud/tileArrow";
import { HINT_NPC, HINT_TILE, newHintTarget } from "../../src/world/hintTarget";
import { GROUND, overheadScene, PROJECTION } from "./overheadScene";

/** The tile that the camera looks at, and the point in its middle. */
const TILE = { x: 50, y: 51 };
const middleOf = (tile: number) => (tile + 0.5) * TILE_UNITS;
const projection = {
  ...PROJECTION,
  camera: {
    ...PROJECTION.camera,
    x: middleOf(TILE.x),
    y: middleOf(TILE.y) - PROJECTION.fieldOfView,
  },
};

describe("labels of items", () => {
  // The player stands the given number of tiles away from TILE, while the pile lies on TILE
  // itself.
  function labelled(
    away: readonly [x: number, y: number],
    ...pile: readonly (readonly [id: number, amount: number])[]
  ) {
    const { context, world, fonts } = overheadScene({ projection });
    world.localPlayer.x = middleOf(TILE.x + away[0]);
    world.localPlayer.y = middleOf(TILE.y + away[1]);
    for (const [id, amount] of pile) {
      world.groundItems.add(0, TILE.x, TILE.y, { id, amount });
    }
    // Id 2 has the text "null" for its name and id 3 has no entry, so its lookup gives null.
    // Neither may get a label.
    const names = new Map([
      [1, "Bones"],
      [2, "null"],
      [4151, "Whip"],
    ]);
    const styles = vi.spyOn(fonts.small, "setColourAndShadow");
    itemOverlay({ ...context, world, itemName: (id) => names.get(id) ?? null });
    // The styles are matched to the lines by index. This holds only while the overlay sets the
    // style once for each line, in drawing order. A call without a third argument counts as
    // opacity 256.
    return fonts.small.lines.map(([text, , baseline], line) => {
      const [, , opacity = 256] = styles.mock.calls[line];
      return [text, baseline, opacity];
    });
  }
  const LOWEST = GROUND.y - 64 - 2;

  test("are stacked with their amounts; what has no name has none", () => {
    expect(labelled([0, 0], [1, 1], [2, 1], [3, 1], [1, 10_000], [1, 15_000])).toEqual([
      ["Bones", LOWEST, 256],
      ["Bones (10000)", LOWEST - 9, 256],
      ["Bones (15K)", LOWEST - 18, 256],
    ]);
    // Not every big amount is shortened: 25,000,000 becomes 25M, but 2,147,483,647 is written out,
    // as 10,000 is above.
    expect(labelled([0, 0], [1, 25_000_000], [1, 2_147_483_647])).toEqual([
      ["Bones (25M)", LOWEST, 256],
      ["Bones (2147483647)", LOWEST - 9, 256],
    ]);
  });

  test("fade with the distance and end beyond 12 tiles, but for what is dear", () => {
    expect(labelled([9, 9], [1, 1], [4151, 1])).toEqual([
      ["Bones", LOWEST, 112],
      ["Whip", LOWEST - 9, 256],
    ]);
    // The whip is spared the fading, not the limit of range.
    expect(labelled([13, 0], [4151, 1])).toEqual([]);
  });
});

test("the arrow above a tile comes and goes; one above an NPC is not there", () => {
  const shown = [HINT_TILE, HINT_NPC].flatMap((type) =>
    [25, 35].map((tick) => {
      const hintTarget = {
        ...newHintTarget(),
        type,
        ...TILE,
        height: 10,
        offsetX: 64,
        offsetY: 64,
      };
      const { context, placeOf } = overheadScene({ projection, tick, hintTarget });
      drawHeadIcon({ ...context, world: { baseX: 0, baseY: 0, tick } });
      return placeOf(0x30000);
    }),
  );
  // The results run through both ticks of the tile first, then through both of the NPC, so only
  // the tile at tick 25 has an arrow.
  expect(shown).toEqual([[GROUND.x - 12, GROUND.y - 20 - 28], null, null, null]);
});
