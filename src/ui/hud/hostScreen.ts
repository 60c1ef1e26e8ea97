// What another host than the page can do once a frame of the game's screen is drawn: answer the server
// that has asked for a side tab, clean the canvas around the view, and play what the things around sound like.
import type { InterfaceStackState } from "../state/interfaceStack";

const NONE = -1;

export interface HostScreen {
  /** The side tab that the server has asked for, -1 for none. */
  serverTabRequest: number;
  /** The last frame showed a fullscreen interface. */
  welcomeScreenRaised: boolean;
  /** The open side tab. */
  tabId(): number;
  sendTabAck(tabId: number): void;
  initDrawingArea(): void;
  objectSounds(cycles: number): void;
}

/** A request for a tab that isn't open yet waits until the player sees it. */
export function finishWorldFrame(
  host: HostScreen,
  { tabAreaAltered }: Readonly<InterfaceStackState>,
  cycles: number,
): void {
  const isRequested = host.serverTabRequest !== NONE;
  if (tabAreaAltered || host.welcomeScreenRaised || isRequested) {
    if (isRequested && host.serverTabRequest === host.tabId()) {
      host.sendTabAck(host.serverTabRequest);
      host.serverTabRequest = NONE;
    }
    host.initDrawingArea();
  }
  host.welcomeScreenRaised = false;
  host.objectSounds(cycles);
}
