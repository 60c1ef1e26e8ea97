/** A decoded picture: one signed ARGB word a pixel, rows from the top, alpha not premultiplied. */
export interface DecodedImage {
  readonly width: number;
  readonly height: number;
  readonly pixels: Int32Array;
}
