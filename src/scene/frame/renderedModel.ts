// Asks the things of the scene for their models.
import type { Model } from "../../rendering/models/model";
import type { Renderable } from "../graph/sceneTile";

/** What counts as the height of a thing without a model. */
const UNKNOWN_HEIGHT = 1000;

/** Takes what a thing throws that can't be shown. */
export type ReportThing = (error: unknown) => void;

/** One thing that fails must not take the world off the screen. */
export function renderedModel(renderable: Renderable, report?: ReportThing): Model | null {
  try {
    return renderable();
  } catch (error) {
    report?.(error);
    return null;
  }
}

export const modelHeightOf = (renderable: Renderable, report?: ReportThing): number =>
  renderedModel(renderable, report)?.modelHeight ?? UNKNOWN_HEIGHT;
