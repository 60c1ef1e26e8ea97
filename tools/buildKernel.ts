// Compiles the drawing code of `kernel/` and stores it as a module of the client, so that a
// page needs neither a compiler nor a further file: `npm run kernel`, after a change in `kernel/`.
import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { pathToFileURL } from "node:url";
import asc from "assemblyscript/asc";

const ROOT = join(import.meta.dirname, "..");
export const KERNEL_MODULE = join(ROOT, "src/rendering/pixels/generated/pixelKernel.ts");

/** Each is given the functions of those before it. */
const MODULES = [
  ...["flat", "gouraud", "textured", "blend", "copy", "fill", "turn", "present"],
  ...["project", "order", "paint", "ground"],
];
/** Browsers before Chromium 114 compile no more than this while a page waits. */
const LARGEST_MODULE = 4096;

/** The text of the generated module. */
export async function compileKernel(): Promise<string> {
  const modules = await Promise.all(MODULES.map(compileModule));
  const lines = modules.map((code) => `  "${code}",\n`).join("");
  return `// Made from kernel/ by \`npm run kernel\`.\nexport const KERNEL_MODULES: readonly string[] = [\n${lines}];\n`;
}

async function compileModule(name: string): Promise<string> {
  const options = ["-O3", "--converge", "--noAssert", "--runtime", "stub", "--enable", "simd"];
  const memory = ["--importMemory", "--memoryBase", "0"];
  const quiet = ["--disableWarning", "112"];
  const output = ["--outFile", "kernel.wasm"];
  let binary: Uint8Array | undefined;
  const { error, stderr } = await asc.main(
    [`kernel/${name}.ts`, "--baseDir", ROOT, ...options, ...memory, ...quiet, ...output],
    {
      writeFile(_, contents) {
        if (typeof contents !== "string") binary = contents;
      },
    },
  );
  if (error || !binary) throw new Error(`kernel/${name}.ts does not compile\n${stderr}`);
  if (binary.length > LARGEST_MODULE) {
    throw new Error(`kernel/${name}.ts: ${binary.length} bytes, of at most ${LARGEST_MODULE}`);
  }
  return Buffer.from(binary).toString("base64");
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? "").href) {
  writeFileSync(KERNEL_MODULE, await compileKernel());
}
