// The pictures of scrollbars, in the page's skin and in the classic one, which the chat box keeps. Each
// set is made once: the pictures come with the client's load.
import { spriteKey } from "../../src/app/clientLoadStages";
import type { Sprite } from "../../src/rendering/sprites/sprite";
import type { ScrollbarSprites } from "../../src/ui/components/scrollbar";
import type { Host } from "../host";

const PARTS = 16;
const ARROWS = 8;

export const scrollbarSprites = ({ boot }: Pick<Host, "boot">) =>
  lazySet((key) => boot.assets.sprites.get(key) ?? null);

export const classicScrollbarSprites = ({ boot }: Pick<Host, "boot">) =>
  lazySet((key) => boot.assets.classicSprites.get(key) ?? boot.assets.sprites.get(key) ?? null);

function lazySet(sprite: (key: string) => Sprite | null): () => ScrollbarSprites | null {
  let set: ScrollbarSprites | null = null;
  /** The cache has no pictures for the last kind of bar, which then looks like the first. */
  const pieces = (name: string, count: number, perKind: number) =>
    Array.from(
      { length: count },
      (_, i) => sprite(spriteKey(name, i)) ?? sprite(spriteKey(name, i % perKind)),
    );
  return () => {
    if (!set && sprite(spriteKey("scrollpart", 0))) {
      set = { part: pieces("scrollpart", PARTS, 4), bar: pieces("scrollbar", ARROWS, 2) };
    }
    return set;
  };
}
