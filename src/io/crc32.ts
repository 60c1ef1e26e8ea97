// The standard CRC-32 of zlib, gzip and PNG, sixteen bytes at a step: table k answers what a byte
// does to the checksum once k more bytes have followed it, so the sixteen look-ups are independent.

const POLYNOMIAL = 0xedb88320;
const STEP = 16;

/** The CRC-32 of `data` from `start` up to `end`, as a signed 32-bit integer. */
export const crc32 = makeCrc32();

/** Held by a closure, the tables are constants to the optimiser, however the code is bundled. */
function makeCrc32() {
  const [T0, T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11, T12, T13, T14, T15] = buildTables();

  return (data: Uint8Array, start = 0, end = data.length): number => {
    const words = new DataView(data.buffer, data.byteOffset, data.byteLength);
    let crc = -1;
    let pos = start;
    for (const lastStep = end - STEP; pos <= lastStep; pos += STEP) {
      const a = words.getInt32(pos, true) ^ crc;
      const b = words.getInt32(pos + 4, true);
      const c = words.getInt32(pos + 8, true);
      const d = words.getInt32(pos + 12, true);
      crc =
        T15[a & 255] ^
        T14[(a >>> 8) & 255] ^
        T13[(a >>> 16) & 255] ^
        T12[a >>> 24] ^
        T11[b & 255] ^
        T10[(b >>> 8) & 255] ^
        T9[(b >>> 16) & 255] ^
        T8[b >>> 24] ^
        T7[c & 255] ^
        T6[(c >>> 8) & 255] ^
        T5[(c >>> 16) & 255] ^
        T4[c >>> 24] ^
        T3[d & 255] ^
        T2[(d >>> 8) & 255] ^
        T1[(d >>> 16) & 255] ^
        T0[d >>> 24];
    }
    for (; pos < end; pos++) crc = (crc >>> 8) ^ T0[(crc ^ data[pos]) & 255];
    return ~crc;
  };
}

function buildTables(): Int32Array[] {
  const tables = Array.from({ length: STEP }, () => new Int32Array(256));
  for (let byte = 0; byte < 256; byte++) {
    let crc = byte;
    for (let bit = 0; bit < 8; bit++) crc = (crc >>> 1) ^ (crc & 1 ? POLYNOMIAL : 0);
    tables[0][byte] = crc;
  }
  for (let k = 1; k < STEP; k++) {
    for (let byte = 0; byte < 256; byte++) {
      const crc = tables[k - 1][byte];
      tables[k][byte] = (crc >>> 8) ^ tables[0][crc & 255];
    }
  }
  return tables;
}
