// bzip2 the way the cache holds it: small blocks, and without the stream's four-byte signature.
import startLibrary, { type Bzip2 } from "libbzip2-wasm";

const SIGNATURE_BYTES = 4;
const SMALLEST_BLOCKS = 1; // 100,000 bytes
const WORK_FACTOR = 30; // the library's own default

export const library = await load();

export function bzip2(bytes: Uint8Array): Uint8Array {
  const { output, error, error_msg } = library.compressBZ2(bytes, SMALLEST_BLOCKS, WORK_FACTOR);
  if (error !== 0) throw new Error(`bzip2 failed: ${error_msg}`);
  return Uint8Array.from(output.subarray(SIGNATURE_BYTES));
}

async function load(): Promise<Bzip2> {
  const events = ["uncaughtException", "unhandledRejection"];
  const listeners = events.map((event) => process.rawListeners(event));
  const module = await new Promise<Bzip2>((resolve) => {
    const starting = startLibrary({
      onRuntimeInitialized() {
        delete starting.then; // else the promise would try to wait for the module itself, for ever
        resolve(starting);
      },
    });
  });
  // The library takes over the process's last resort for errors; give it back.
  events.forEach((event, at) => {
    for (const listener of process.rawListeners(event)) {
      if (!listeners[at].includes(listener)) process.off(event, listener as () => void);
    }
  });
  return module;
}
