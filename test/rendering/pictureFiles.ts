// Writes small picture files of the cache's formats for the decoders' tests.

const u16 = (value: number) => [(value >> 8) & 255, value & 255];
const u24 = (value: number) => [(value >> 16) & 255, ...u16(value)];

export interface IndexedFrameFile {
  flags: number;
  left?: number;
  top?: number;
  width: number;
  height: number;
  /** The planes in file order. */
  bytes: readonly number[];
}

/** A group of palette-indexed frames; `colours` are those of index 1 and up. */
export function indexedGroupFile(
  area: readonly [width: number, height: number],
  colours: readonly number[],
  frames: readonly IndexedFrameFile[],
): Uint8Array {
  return Uint8Array.from([
    ...frames.flatMap(({ flags, bytes }) => [flags, ...bytes]),
    ...colours.flatMap(u24),
    ...area.flatMap(u16),
    colours.length,
    ...frames.flatMap(({ left = 0 }) => u16(left)),
    ...frames.flatMap(({ top = 0 }) => u16(top)),
    ...frames.flatMap(({ width }) => u16(width)),
    ...frames.flatMap(({ height }) => u16(height)),
    ...u16(frames.length),
  ]);
}

export interface LegacyFrameFile {
  left?: number;
  top?: number;
  width: number;
  height: number;
  layout?: number;
  bytes: readonly number[];
}

/** A picture of a legacy archive: its data file and an index file that holds its header at `headerAt`. */
export function legacyPictureFiles(
  canvas: readonly [width: number, height: number],
  colours: readonly number[],
  frames: readonly LegacyFrameFile[],
  headerAt = 3,
): { data: Uint8Array; index: Uint8Array } {
  return {
    data: Uint8Array.from([...u16(headerAt), ...frames.flatMap(({ bytes }) => bytes)]),
    index: Uint8Array.from([
      ...new Array<number>(headerAt).fill(0xee),
      ...canvas.flatMap(u16),
      colours.length + 1,
      ...colours.flatMap(u24),
      ...frames.flatMap(({ left = 0, top = 0, width, height, layout = 0 }) => [
        left,
        top,
        ...u16(width),
        ...u16(height),
        layout,
      ]),
    ]),
  };
}
