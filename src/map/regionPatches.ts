// Loc files that stand in for those of the cache, for map squares that must look different at once.

interface RegionPatch {
  readonly region: number;
  /** Whether it is in force. */
  readonly live: boolean;
  /** The file, two digits a byte. */
  readonly hex: string;
}

/** There are none now. */
const REGION_PATCHES: readonly RegionPatch[] = [];

export function regionPatch(
  region: number,
  patches: readonly RegionPatch[] = REGION_PATCHES,
): Uint8Array | null {
  const patch = patches.find((one) => one.live && one.region === region);
  if (!patch) return null;
  const { hex } = patch;
  return Uint8Array.from({ length: hex.length / 2 }, (_, at) =>
    Number.parseInt(hex.slice(at * 2, at * 2 + 2), 16),
  );
}
