// Runs the client's logic, one tick a call: first what was typed and clicked, then the stage that is on.
export interface LoopState {
  loadingError: boolean;
  genericLoadingError: boolean;
  isLoading: boolean;
  loggedIn: boolean;
}

interface TickStages {
  /** The cache network's step, in every tick. */
  ar5Process(): void;
  loadProcess(): void;
  loginScreenInput(): void;
  mainGameProcessor(): void;
}

export interface TickParts {
  readonly keys: { drainEvents(): unknown };
  readonly mouse: { sample(): unknown };
  readonly state: Readonly<LoopState>;
  readonly stages: TickStages;
  /** Takes what a tick's stages throw. */
  onError(error: unknown): void;
  readWheelRotation?(): number;
}

export class ClientTicks<Parts extends TickParts = TickParts> {
  /** The game's tick number: ticks that have run, this one included. */
  loopCycle = 0;
  wheelRotation = 0;
  protected readonly parts: Parts;

  constructor(parts: Parts) {
    this.parts = parts;
  }

  clientTick(): void {
    const { parts } = this;
    if (parts.state.loadingError || parts.state.genericLoadingError) return;
    // Input is fixed before any stage runs, so that all of them see the same.
    parts.keys.drainEvents();
    parts.mouse.sample();
    if (parts.readWheelRotation) this.wheelRotation = parts.readWheelRotation();
    try {
      this.loopCycle++;
      parts.stages.ar5Process();
      // Read only now: the stage before may have changed them.
      if (parts.state.isLoading) parts.stages.loadProcess();
      else if (!parts.state.loggedIn) parts.stages.loginScreenInput();
      else parts.stages.mainGameProcessor();
    } catch (error) {
      parts.onError(error);
    }
  }
}
