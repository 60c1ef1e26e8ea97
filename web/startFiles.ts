// The data files that the page needs before anything else can be built.
import type {
  BuiltInterfacesDump,
  BuiltSpriteRefsDump,
} from "../src/ui/components/builtInterfaces";
import type { DynamicButtonsDump } from "../src/ui/components/DynamicButtons";

export interface StartFiles {
  readonly builtInterfaces: BuiltInterfacesDump;
  readonly builtSpriteRefs: BuiltSpriteRefsDump;
  readonly dynamicButtons: DynamicButtonsDump;
}

export async function fetchStartFiles(): Promise<StartFiles> {
  const [builtInterfaces, builtSpriteRefs, dynamicButtons] = await Promise.all([
    fetchJson<BuiltInterfacesDump>("./built-interfaces.json"),
    fetchJson<BuiltSpriteRefsDump>("./built-sprite-refs.json"),
    fetchJson<DynamicButtonsDump>("./dynamic-buttons.json"),
  ]);
  return { builtInterfaces, builtSpriteRefs, dynamicButtons };
}

/** The files are built together with the page, and their readers check what they need of them. */
async function fetchJson<T>(path: string): Promise<T> {
  const response = await fetch(path);
  if (!response.ok) throw new Error(`${path} could not be fetched (status ${response.status})`);
  return (await response.json()) as T;
}
