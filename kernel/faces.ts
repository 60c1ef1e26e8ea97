// The faces of a model as `KernelFaces` copies them: the numbers of the three corners and the flags of
// a face, 16 bits each, and its three colours.

export const IS_HIDDEN: i32 = 1;
export const IS_FLAT: i32 = 2;
export const IS_TEXTURED: i32 = 4;

const FACE_BYTES: usize = 8;
const COLOUR_BYTES: usize = 12;

/** Corners and flags as one word. */
export function faceAt(faces: usize, face: i32): u64 {
  return load<u64>(faces + <usize>face * FACE_BYTES);
}

export function flagsOf(face: u64): i32 {
  return <i32>(face >> 48);
}

/** Where the value of a corner lies in a column of 32-bit values, one for each vertex. */
export function offsetOf(face: u64, corner: i32): usize {
  return (<usize>((face >> ((<u64>corner) << 4)) & 0xffff)) << 2;
}

export function coloursAt(colours: usize, face: i32): usize {
  return colours + <usize>face * COLOUR_BYTES;
}
