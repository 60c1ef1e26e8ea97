// What happens when the game connection is lost: the player sees it, and a new login begins.

/** The old session, to be closed once a new one has taken its place. */
export interface SessionCloser {
  /** Never throws. */
  close(): void;
}

export interface ReconnectStages {
  report?(message: string): void;
  setConnectionLost(): void;
  drawConnectionLostBanner?(): void;
  clearMinimapStatus?(): void;
  clearDestination(): void;
  detach(): void;
  clearLoginFailures(): void;
  beginLogin(previous: SessionCloser): void;
}

export function dropClient(stages: ReconnectStages, previous: SessionCloser): void {
  stages.report?.("dropClient: the session went quiet, reconnecting");
  stages.setConnectionLost();
  stages.drawConnectionLostBanner?.();
  stages.clearMinimapStatus?.();
  stages.clearDestination();
  stages.detach();
  stages.clearLoginFailures();
  stages.beginLogin(previous);
}
