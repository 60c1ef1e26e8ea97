// Keeps a failure of one part of the screen from taking the others' pictures.
import type { Host } from "./host";

export type StageGuard = <Values extends readonly unknown[]>(
  name: string,
  draw: (...values: Values) => void,
) => (...values: Values) => void;

/** Wraps parts of the drawing once: one that throws is reported, and the next finds the clip as it was. */
export function stageGuard({
  reportFrameError,
  screen: { raster },
}: Pick<Host, "reportFrameError" | "screen">): StageGuard {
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
