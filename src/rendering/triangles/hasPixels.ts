import type { Raster3D } from "./Raster3D";

/** False for a triangle that lies outside the clip, or is too flat to cover a pixel. */
export function hasPixels(
  { restrictEdges, target }: Pick<Raster3D, "restrictEdges" | "target">,
  ya: number,
  yb: number,
  yc: number,
  xa: number,
  xb: number,
  xc: number,
): boolean {
  const { clipRight, clipBottom } = target;
  const top = Math.min(ya, yb, yc);
  const bottom = Math.max(ya, yb, yc);
  if (bottom <= 0 || top >= clipBottom) return false;
  // A single row that begins with a single corner has no width.
  if (bottom - top === 1 && ya + yb + yc - 3 * top === 2) return false;
  if (!restrictEdges) return true;
  return (xa > 0 || xb > 0 || xc > 0) && (xa < clipRight || xb < clipRight || xc < clipRight);
}
