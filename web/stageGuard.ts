// Keeps a failure of one part of the screen from taking the others' pictures.
import type { Raster2D } from "../src/rendering/pixels/Raster2D";
import type { ReportFrameError } from "./frameErrors";

export type StageGuard = <Values extends readonly unknown[]>(
  name: string,
  draw: (...values: Values) => void,
) => (...values: Values) => void;

/** Wraps parts of the drawing once: one that throws is reported, and the next finds the clip as it was. */
export function stageGuard({
  raster,
  reportFrameError,
}: {
  readonly raster: Raster2D;
  readonly reportFrameError: ReportFrameError;
}): StageGuard {
  return (name, draw) =>
    (...values) => {
      const { clipLeft, clipTop, clipRight, clipBottom } = raster;
      try {
        draw(...values);
      } catch (error) {
        raster.setClip(clipLeft, clipTop, clipRight, clipBottom);
        reportFrameError(`${name} can't be drawn`, error);
      }
    };
}
