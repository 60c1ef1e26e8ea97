// The cache's decompressors beside other implementations, on data that zlib and libbzip2 wrote.
import assert from "node:assert/strict";
import { readFileSync } from "node:fs";
import { deflateRawSync, inflateRawSync } from "node:zlib";
import { inflateSync } from "fflate";
import { bench, run, summary } from "mitata";
import { bzip2, library } from "../sample/encode/bzip2";
import { Bzip2Decoder } from "../src/io/Bzip2Decoder";
import { Inflater } from "../src/io/Inflater";
import { mixedData, noise } from "../test/cache/sampleData";

/**
 * Packs three kinds of data, checks that the cache's own decoders restore them byte for byte, and
 * then times those decoders against others. The DEFLATE cases are registered with the harness and
 * start at its run call. The bzip2 cases are timed by hand after that. One output buffer of the
 * unpacked size serves both decoders and fflate, and each call overwrites it.
 */
const SIZE = 1_000_000;
const inputs = {
  "machine code": readFileSync(process.execPath).subarray(-SIZE),
  "mixed data": mixedData(SIZE),
  noise: noise(SIZE),
};
const output = new Uint8Array(SIZE);
const inflater = new Inflater();
const decoder = new Bzip2Decoder();

for (const [name, data] of Object.entries(inputs)) {
  const packed = new Uint8Array(deflateRawSync(data));
  // Checked before the timing, so that a decoder that is fast but wrong stops the run here.
  assert.equal(inflater.inflate(packed, 0, packed.length, output), SIZE);
  assert.equal(Buffer.compare(output, data), 0);
  summary(() => {
    bench(`DEFLATE, 1 MB of ${name}`, () => inflater.inflate(packed, 0, packed.length, output));
    bench("  fflate", () => inflateSync(packed, { out: output }));
    bench("  zlib", () => inflateRawSync(packed));
  });
}

await run();

// The reference loses memory with every call, so it gets a few calls instead of the harness's many.
const CALLS = 10;
const HEADER = Buffer.from("BZh1");
console.log("\nbzip2, the best of a few calls, in MB/s");
for (const [name, data] of Object.entries(inputs)) {
  // These bytes come without the four of HEADER: the own decoder starts right at them, while the
  // library needs the whole file.
  const packed = bzip2(data);
  const file = Buffer.concat([HEADER, packed]);
  assert.equal(decoder.decompress(packed, 0, output), SIZE);
  assert.equal(Buffer.compare(output, data), 0);
  assert.equal(Buffer.compare(library.decompressBZ2(file, 0).output, data), 0);
  let [own, reference] = [Infinity, Infinity];
  for (let call = 0; call < CALLS; call++) {
    own = Math.min(
      own,
      milliseconds(() => decoder.decompress(packed, 0, output)),
    );
    reference = Math.min(
      reference,
      milliseconds(() => library.decompressBZ2(file, 0)),
    );
  }
  // Bytes / 1000 / milliseconds gives MB/s: 1,000,000 bytes in 20 ms are 50.0.
  const speeds = [own, reference].map((time) => (SIZE / 1000 / time).toFixed(1));
  console.log(`  ${name}: ${speeds[0]}, libbzip2-wasm ${speeds[1]}`);
}

function milliseconds(work: () => void): number {
  const start = performance.now();
  work();
  return performance.now() - start;
}
