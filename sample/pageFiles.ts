// The files that ship beside the page: its pictures and the three data files of the interfaces. The
// build copies them into the page's folder.
import { readFileSync } from "node:fs";
import { emojiFiles } from "./content/art/emoji";
import { hitSplats } from "./content/art/hitSplats";
import { loginArt } from "./content/art/loginArt";
import { rankIcons } from "./content/art/ranks";
import { interfaces } from "./content/interfaces";

/** Where the world's greeting leads those who are new to it. */
export const GUIDE_PAGE = "guide.html";

export async function pageFiles(): Promise<ReadonlyMap<string, Uint8Array>> {
  const json = (value: unknown) => new TextEncoder().encode(`${JSON.stringify(value)}\n`);
  return new Map([
    ["built-interfaces.json", json(interfaces.widgets())],
    ["built-sprite-refs.json", json(interfaces.spriteReferences())],
    ["dynamic-buttons.json", json(interfaces.dynamicButtons())],
    [GUIDE_PAGE, readFileSync(new URL(`content/${GUIDE_PAGE}`, import.meta.url))],
    ...below("resources", loginArt()),
    ...below("resources/rank-icons", rankIcons()),
    ...below("resources/hm3hitsplats", hitSplats()),
    ...below("resources/emoji", emojiFiles()),
  ]);
}

const below = (folder: string, files: ReadonlyMap<string, Uint8Array>) =>
  [...files].map(([path, bytes]) => [`${folder}/${path}`, bytes] as const);
