// The steps of a tick that belong to the game's features. The client runs them without knowing them; one
// that is missing is left out.

export interface ClientContent {
  beforePackets?(): void;
  spinAnimations?(): void;
  processShadow?(): void;
  processMaps?(): void;
  delayedState?(): void;
  updateEntities?(): void;
  processInteraction?(): void;
  draw?(fullRedraw: boolean): void;
  loadProcess?(): void;
  loginScreenInput?(): void;
  ar5Process?(): void;
  clearBackground?(): void;
}

/** The hooks of a client that has all of its features; diagnostics name those that are missing. */
export const WIRED_CONTENT = [
  "beforePackets",
  "spinAnimations",
  "processShadow",
  "processMaps",
  "delayedState",
  "updateEntities",
  "processInteraction",
  "draw",
  "loadProcess",
  "loginScreenInput",
  "ar5Process",
] as const satisfies readonly (keyof ClientContent)[];
