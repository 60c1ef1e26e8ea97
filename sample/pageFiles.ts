// The files that ship beside the page: its pictures and the three data files of the interfaces. The
// build copies them into the page's folder.
import { loginArt } from "./content/art/loginArt";
import { dynamicButtons, interfaces, spriteReferences } from "./content/interfaces";

export async function pageFiles(): Promise<ReadonlyMap<string, Uint8Array>> {
  const json = (value: unknown) => new TextEncoder().encode(`${JSON.stringify(value)}\n`);
  return new Map([
    ["built-interfaces.json", json(interfaces())],
    ["built-sprite-refs.json", json(spriteReferences())],
    ["dynamic-buttons.json", json(dynamicButtons())],
    ...[...loginArt()].map(([path, bytes]) => [`resources/${path}`, bytes] as const),
  ]);
}
