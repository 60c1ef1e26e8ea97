// Groups of up to eight pixels between two known positions of a texture. A triangle that replaces what
// is there notes its groups down first, and they are painted in one run: so no pixel waits for the
// divisions that it depends on, and the ends of rows, which a processor seldom foresees, cost less.
import { LANES } from "./pixels";
import { dimmed, fetch, ROW_BITS } from "./texels";

/** A position, the first pixel's address, the step to the next position, the light and the length. */
const GROUP_BYTES: usize = 16;
/** The list lies at the end of the memory, where nothing else does. */
const LIST_BYTES: usize = 4096;

export function emptyList(): usize {
  return ((<usize>memory.size()) << 16) - LIST_BYTES;
}

/**
 * Adds a group to the list that ends at `end`, and answers its new end. `path` has the position in its
 * first lane and the step in its third.
 */
export function add(
  end: usize,
  path: v128,
  pixel: usize,
  level: i32,
  count: i32,
  texture: usize,
): usize {
  v128.store(end, path);
  i32.store(end, <i32>pixel, 4);
  i32.store(end, level | (count << 18), 12);
  const newEnd = end + GROUP_BYTES;
  return newEnd % LIST_BYTES === 0 ? paint(newEnd, texture) : newEnd;
}

/** Paints the groups, and answers the end of the list that is empty now. */
export function paint(end: usize, texture: usize): usize {
  const list = emptyList();
  // Always 0, since textures begin at multiples of 16, but no compiler knows that: it would make the
  // constants again for every group.
  const zero = i32x4.splat(texture & 15);
  const lanes = v128.or(LANES, zero);
  const rowBits = v128.or(i32x4.splat(ROW_BITS), zero);
  const textures = i32x4.splat(texture);
  for (let group = list; group < end; group += GROUP_BYTES) {
    const step = v128.load32_splat(group, 8);
    const positions = i32x4.add(v128.load32_splat(group), i32x4.mul(lanes, step));
    const further = i32x4.add(positions, i32x4.shl(step, 2));
    const levels = v128.load16_splat(group, 12);
    const pixel = <usize>i32.load(group, 4);
    // All eight are stored, then what lies behind the group again as it was.
    const behind = pixel + i32.load16_u(group, 14);
    const next = v128.load(behind);
    const afterNext = v128.load(behind, 16);
    v128.store(pixel, dimmed(fetch(textures, rowBits, positions), levels));
    v128.store(pixel, dimmed(fetch(textures, rowBits, further), levels), 16);
    v128.store(behind, next);
    v128.store(behind, afterNext, 16);
  }
  return list;
}
