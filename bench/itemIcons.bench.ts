// Icons: how fast new ones are drawn, and what those cost that a screen full of items shows again.
import assert from "node:assert/strict";
import { itemIcons } from "../src/app/itemIconRoot";
import { ItemDefinition } from "../src/definitions/item";
import { ICON_PROJECTION } from "../src/rendering/models/drawing/projection";
import { randomModel } from "../test/rendering/modelOf";
import { checkHeap, time } from "./drawing";

const ITEMS = 512;
const SHOWN = 300;
const VERTICES = 270;
const FACES = 500;
const FRAMES = 1000;

const models = Array.from({ length: ITEMS }, (_, id) => ({
  ...randomModel(id, VERTICES, FACES),
  renderPriorities: new Int8Array(FACES).fill(10),
}));
const definitions = models.map((_, id) =>
  // The vertices lie in a cube of 8 units.
  Object.assign(new ItemDefinition(), { id, mesh: id, zoom: 200, rotationX: 100, rotationY: 300 }),
);
const icons = itemIcons({
  definition: (id) => definitions[id] ?? null,
  fetch: (mesh) => models[mesh],
  projection: () => ICON_PROJECTION,
});

function drawAll(): void {
  icons.clear();
  for (let id = 1; id < ITEMS; id++) icons.icon(id, 1, 0);
}
function showAgain(): void {
  for (let id = 1; id <= SHOWN; id++) icons.icon(id, 1, 0);
}

await time(`${ITEMS - 1} new icons of ${FACES} faces`, drawAll);
assert.equal(icons.stats.missing, 0);
await time(`${SHOWN} icons shown again`, showAgain);
checkHeap(FRAMES, showAgain, false);
