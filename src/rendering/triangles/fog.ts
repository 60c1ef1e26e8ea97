// Fades a drawn 3D frame into a colour by the depth of its pixels.

const single = Math.fround;

/** The colour between two packed RGB colours: `from` at a factor of 0 or less, `to` from 1 on. */
function blendFog(from: number, to: number, factor: number): number {
  if (factor >= 1) return to;
  if (factor <= 0) return from;
  const red = blendChannel((from >> 16) & 0xff, (to >> 16) & 0xff, factor);
  const green = blendChannel((from >> 8) & 0xff, (to >> 8) & 0xff, factor);
  return (red << 16) + (green << 8) + blendChannel(from & 0xff, to & 0xff, factor);
}

function blendChannel(from: number, to: number, factor: number): number {
  return single(from + single((to - from) * factor)) | 0;
}

/** Fogs every pixel: those nearer than `begin` stay, those from `end` on take the colour whole. */
export function drawFog(
  pixels: Int32Array,
  depthBuffer: Float32Array,
  rgb: number,
  begin: number,
  end: number,
): void {
  const length = single(end - begin);
  // A surface's pixels may be one more than its depths.
  const count = Math.min(pixels.length, depthBuffer.length);
  for (let at = 0; at < count; at++) {
    pixels[at] = blendFog(pixels[at], rgb, single(single(depthBuffer[at] - begin) / length));
  }
}
