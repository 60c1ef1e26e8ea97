// What only another host than the page does at a logout: it goes on with the same game, and puts away what
// the last player has left in it. The page lays out a new game.

/** In the order in which they run. */
export interface HostLogoutStages {
  resetDelayedState?(): void;
  stopSound?(): void;
  setFrameMode?(resized: boolean): void;
  resizable?(): boolean;
  updatePresence?(): void;
  clearLoggingIn?(): void;
  clearParallelWidgets?(): void;
  clearPinEntry?(): void;
  resetDelving?(): void;
  clearModelCache?(): void;
  clearAlert?(): void;
  clearLoginMessages?(): void;
  clearFollow?(): void;
  clearCameraFocus?(): void;
  clearDebugFlags?(): void;
  resetLoginScreen?(): void;
  clearMemoryCaches?(): void;
  clearScene?(): void;
  resetClippingPlane?(plane: number): void;
  repositionRaster?(): void;
}
