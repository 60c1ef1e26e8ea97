declare module "libbzip2-wasm" {
  export interface Bzip2 {
    compressBZ2(
      bytes: Uint8Array,
      blockSize: number,
      workFactor: number,
    ): { output: Uint8Array; error: number; error_msg: string };
    then?: unknown;
  }
  export default function startLibrary(options: { onRuntimeInitialized(): void }): Bzip2;
}
