/** Ends a triangle in the middle, when it would reach outside the pixels or a table. */
export class RasterAborted extends Error {
  override readonly name = "RasterAborted";

  constructor(index: number) {
    super(`scan reached pixel ${index}, outside the framebuffer`);
  }
}
