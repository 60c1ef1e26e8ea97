/**
 * Types a bzip2 library that is returned directly, not as a promise, and signals readiness through
 * a callback.
 */
declare module "libbzip2-wasm" {
  interface Result {
    output: Uint8Array;
    error: number;
    error_msg: string;
  }
  export interface Bzip2 {
    compressBZ2(bytes: Uint8Array, blockSize: number, workFactor: number): Result;
    decompressBZ2(bytes: Uint8Array, small: number): Result;
    /**
     * If this is a function, `await` calls it instead of yielding the object.
     */
    then?: unknown;
  }
  export default function startLibrary(options: { onRuntimeInitialized(): void }): Bzip2;
}
