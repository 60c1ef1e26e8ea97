import { coloursAt, faceAt, flagsOf, IS_FLAT, IS_TEXTURED, offsetOf } from "./faces";
import { flat, gouraud } from "./fills";

/**
 * Paints the faces of `drawOrder` from place `from` on, the compiled twin of `emit` in `ModelRenderer`.
 * Answers the place of the first that is left to plain script, as it has a texture or crosses the near
 * plane, or else `count`. `view` is what `project` has written; without `alphas`, all faces are opaque.
 */
export function paint(
  depths: usize,
  width: i32,
  pixelCount: i32,
  clipRight: i32,
  clipBottom: i32,
  depthCheck: bool,
  drawOrder: usize,
  from: i32,
  count: i32,
  faces: usize,
  colours: usize,
  alphas: usize,
  reduce: usize,
  restrictEdges: usize,
  view: usize,
  stride: usize,
): i32 {
  const x = view;
  const y = view + stride;
  const z = view + 3 * stride;
  for (let place = from; place < count; place++) {
    const face = load<i32>(drawOrder + ((<usize>place) << 2));
    const corners = faceAt(faces, face);
    const flags = flagsOf(corners);
    if (flags & IS_TEXTURED || load<u8>(reduce + face)) return place;
    const a = offsetOf(corners, 0);
    const b = offsetOf(corners, 1);
    const c = offsetOf(corners, 2);
    const ya = load<i32>(y + a);
    const yb = load<i32>(y + b);
    const yc = load<i32>(y + c);
    // As `hasPixels` tells: many faces lie outside the clip or are too flat to cover a pixel.
    const top = min(ya, min(yb, yc));
    const bottom = max(ya, max(yb, yc));
    if (bottom <= 0 || top >= clipBottom) continue;
    if (bottom - top === 1 && ya + yb + yc - 3 * top === 2) continue;
    const xa = load<i32>(x + a);
    const xb = load<i32>(x + b);
    const xc = load<i32>(x + c);
    const leaves = load<bool>(restrictEdges + face);
    if (leaves && (max(xa, max(xb, xc)) <= 0 || min(xa, min(xb, xc)) >= clipRight)) continue;

    const alpha = alphas === 0 ? 0 : <i32>load<u8>(alphas + face);
    const rgb = coloursAt(colours, face);
    const za = load<i32>(z + a);
    const zb = load<i32>(z + b);
    const zc = load<i32>(z + c);
    // biome-ignore format: the raster, then the triangle
    if (flags & IS_FLAT) {
      flat(
        depths, width, pixelCount, clipRight, clipBottom, leaves, depthCheck, alpha,
        ya, yb, yc, xa, xb, xc, load<i32>(rgb), za, zb, zc,
      );
    } else {
      gouraud(
        depths, width, pixelCount, clipRight, clipBottom, leaves, depthCheck, alpha,
        ya, yb, yc, xa, xb, xc, load<i32>(rgb), load<i32>(rgb, 4), load<i32>(rgb, 8), za, zb, zc,
      );
    }
  }
  return count;
}
