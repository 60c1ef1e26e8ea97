// Walks the load stages: one step of the current stage a call, and the next stage once it is done.
import {
  LOAD_INCREMENTS,
  LOADING_STAGES,
  type LoadCallback,
} from "../core/generated/loadingStages";

export interface LoadState {
  /** Index of the current stage. */
  stage: number;
  text: string;
  /** The raw load percentage; it passes 100. */
  percentage: number;
}

/** The stages' work: each answers whether its stage is done. A stage without any is done at once. */
export type LoadCallbacks = { [Callback in LoadCallback]?: () => boolean } & {
  createParticleData?: () => void;
};

const PERCENT_MIN = 1;
const PERCENT_MAX = 100;

export const newLoadState = (): LoadState => ({ stage: 0, text: "", percentage: 0 });

export function initialise(state: LoadState): void {
  state.stage = 0;
  state.text = LOADING_STAGES[0].text;
}

export function loadProcess(state: LoadState, stages: LoadCallbacks): void {
  const row = LOADING_STAGES[state.stage];
  if (!row) throw new RangeError(`loadProcess: stage ${state.stage} is not one of the eight`);
  if (row.callback === "cleanup") stages.createParticleData?.();
  if (stages[row.callback]?.() ?? true) {
    bumpPercentage(state, LOAD_INCREMENTS[row.body]);
    nextStage(state);
  }
  state.text = LOADING_STAGES[state.stage].text;
}

/** Moves on; the last stage stays. */
function nextStage(state: LoadState): void {
  if (state.stage === LOADING_STAGES.length - 1) return;
  state.stage++;
  state.text = LOADING_STAGES[state.stage].text;
}

export function bumpPercentage(state: LoadState, by: number): void {
  state.percentage = (state.percentage + by) | 0;
}

/** The percentage as the player sees it. */
export const displayedPercentage = (percentage: number): number =>
  Math.min(Math.max(Math.trunc(percentage), PERCENT_MIN), PERCENT_MAX);
