// Cuts the payload of a group that holds several files into those files.
//
// The files lie in the payload in chunks: chunk 0 of every file, then chunk 1 of every file, and so
// on. A table at the end gives the chunk lengths, a row for each chunk number, each length as its
// difference from the one before in the row. The payload's last byte is the number of rows.

export class GroupError extends Error {
  override readonly name = "GroupError";

  constructor(text: string) {
    super(`ar5 group: ${text}`);
  }
}

/** The files in the order of the archive table; a group's only file is the payload itself. */
export function splitGroup(groupData: Uint8Array, fileCount: number): Uint8Array[] {
  if (!(fileCount > 0)) throw new GroupError(`invalid file count ${fileCount}`);
  if (fileCount === 1) return [groupData];
  if (groupData.length === 0) throw new GroupError("empty group");
  const rowCount = groupData[groupData.length - 1];
  if (rowCount === 0) throw new GroupError("group declares zero chunks");
  const tableOffset = groupData.length - 1 - 4 * rowCount * fileCount;
  if (tableOffset < 0) throw new GroupError("chunk table overruns the group");

  const chunkLengths = readChunkLengths(groupData, tableOffset, rowCount, fileCount);
  const files = makeFiles(chunkLengths, fileCount, tableOffset);
  const filled = new Uint32Array(fileCount);
  let pos = 0;
  for (let chunk = 0; chunk < chunkLengths.length; chunk += fileCount) {
    for (let file = 0; file < fileCount; file++) {
      const length = chunkLengths[chunk + file];
      files[file].set(groupData.subarray(pos, pos + length), filled[file]);
      filled[file] += length;
      pos += length;
    }
  }
  return files;
}

/** The table's lengths, row after row. They are kept exact, so that no absurd one wraps to a fair one. */
function readChunkLengths(
  groupData: Uint8Array,
  tableOffset: number,
  rowCount: number,
  fileCount: number,
): Float64Array {
  const table = new DataView(groupData.buffer, groupData.byteOffset + tableOffset);
  const lengths = new Float64Array(rowCount * fileCount);
  for (let row = 0; row < lengths.length; row += fileCount) {
    let length = 0;
    for (let i = row; i < row + fileCount; i++) {
      length += table.getInt32(4 * i);
      if (length < 0) throw new GroupError(`negative length for file ${i - row}`);
      lengths[i] = length;
    }
  }
  return lengths;
}

/** An empty array of each file's whole length, once the lengths are known to fit the payload. */
function makeFiles(
  chunkLengths: Float64Array,
  fileCount: number,
  tableOffset: number,
): Uint8Array[] {
  const totals = new Float64Array(fileCount);
  for (let chunk = 0; chunk < chunkLengths.length; chunk += fileCount) {
    for (let file = 0; file < fileCount; file++) totals[file] += chunkLengths[chunk + file];
  }
  const sum = totals.reduce((a, b) => a + b, 0);
  if (sum > tableOffset) {
    throw new GroupError(`file lengths (${sum}) exceed the payload (${tableOffset})`);
  }
  return Array.from(totals, (total) => new Uint8Array(total));
}
