// The little pictures that players put into what they say, by the names of their files. Most of them move:
// they have a second picture, or hop.
import { animatedGif, png } from "../../paint/files";
import { Painting } from "../../paint/Painting";
import { faces } from "./emojiFaces";
import { things } from "./emojiThings";
import { crisp, picture } from "./materials";

const SIZE = 16;

/** These are still pictures for the client. */
const STILL = new Set([
  "thing_shield",
  "thing_tree",
  "thing_rock",
  "thing_bone",
  "hand_yes",
  "hand_no",
]);
const HOP = 1;

export function emojiFiles(): Map<string, Uint8Array> {
  const files = new Map<string, Uint8Array>();
  for (const [name, [draw, second]] of Object.entries({ ...faces, ...things })) {
    const first = crisp(picture(SIZE, SIZE, draw));
    if (STILL.has(name)) files.set(`${name}.png`, png(first));
    else {
      const other = second
        ? crisp(picture(SIZE, SIZE, second))
        : new Painting(SIZE, SIZE).draw(first, 0, -HOP);
      files.set(`${name}.gif`, animatedGif([first, other], 400));
    }
  }
  return files;
}
