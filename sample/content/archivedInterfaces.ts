// The interfaces that the cache has had since the game began. The others ship beside the page.
import { encodeInterfaceArchive } from "../encode/interfaceArchive";
import { numbered } from "../encode/interfaces";
import { picture } from "../paint/files";
import type { Painting } from "../paint/Painting";
import { curtain } from "./interfaces/curtain";
import { combatTab } from "./interfaces/fighting/combat";
import { wornTab } from "./interfaces/goods/belongings";
import { shopSide, shopWindow } from "./interfaces/goods/trade";
import { questions } from "./interfaces/talk/dialogues";

const components = [shopWindow, shopSide, wornTab, combatTab, curtain, ...questions].flatMap(
  numbered,
);

/** Pictures of one size share a file and its colours. */
const files = new Map<string, Painting[]>();
// Runs once, as the module loads, so the map is complete before either export can be called. A
// painting object used in several places gets one entry, because includes compares by identity;
// two equal pictures drawn separately get two.
for (const { component } of components) {
  const { disabledSprite, enabledSprite } = component.pictures ?? {};
  for (const painting of [disabledSprite, enabledSprite, ...(component.slotPictures ?? [])]) {
    if (!painting) continue;
    const file = files.get(fileOf(painting)) ?? [];
    if (!file.includes(painting)) files.set(fileOf(painting), [...file, painting]);
  }
}

/**
 * Stays a function declaration because the loop above calls it before this line is reached; a
 * const would not be ready yet.
 */
function fileOf({ width, height }: Painting): string {
  return `parts${width}x${height}`;
}

export const archivedInterfaces = (): Uint8Array =>
  encodeInterfaceArchive(components, (painting) => {
    const name = fileOf(painting);
    // The second painting of 32 by 32 becomes parts32x32,1. archivedPictures spreads the same
    // arrays, so the order within a file must not change between the two.
    return `${name},${files.get(name)?.indexOf(painting)}`;
  });

export const archivedPictures = () =>
  Object.fromEntries([...files].map(([name, paintings]) => [name, picture(...paintings)]));
