// The way back to the login screen: what the session leaves behind is put away in a fixed order.
import type { HostLogoutStages } from "./hostLogout";

const CLIPPING_PLANES = 4;
/** With this many accounts saved, a new one isn't added. */
const FULL_ACCOUNT_COUNT = 3;

interface SavedName {
  readonly username: string;
}

/** The accounts that the login screen offers. */
export interface AccountsPort<Account extends SavedName = SavedName> {
  buildHead(): void;
  username(): string;
  /** By slot; null for an empty one. */
  saved(): readonly (Account | null)[];
  update(account: Account): void;
  add(): void;
  updateInterface(): void;
  save(): void;
}

/** In the order in which they run, among those of a host that keeps its game. */
export interface LogoutStages extends HostLogoutStages {
  setLoginScreen(): void;
  rememberMe?(): boolean;
  readonly accounts?: AccountsPort;
  saveSettings?(): void;
  closeSession(): void;
  clearLoggedIn(): void;
}

export function resetLogout(stages: LogoutStages): void {
  stages.resetDelayedState?.();
  stages.stopSound?.();
  stages.setLoginScreen();
  stages.setFrameMode?.(stages.resizable?.() ?? false);
  stages.updatePresence?.();
  stages.clearLoggingIn?.();
  stages.clearParallelWidgets?.();
  stages.clearPinEntry?.();
  stages.resetDelving?.();
  if (stages.accounts && stages.rememberMe?.()) rememberAccount(stages.accounts);
  stages.clearModelCache?.();
  stages.saveSettings?.();
  stages.clearAlert?.();
  stages.clearLoginMessages?.();
  stages.clearFollow?.();
  stages.clearCameraFocus?.();
  stages.clearDebugFlags?.();
  stages.accounts?.updateInterface();
  stages.closeSession();
  stages.clearLoggedIn();
  stages.resetLoginScreen?.();
  stages.clearMemoryCaches?.();
  stages.clearScene?.();
  for (let plane = 0; plane < CLIPPING_PLANES; plane++) stages.resetClippingPlane?.(plane);
  stages.repositionRaster?.();
}

/** Brings the player's saved account up to date, or saves it anew while there is room. */
export function rememberAccount<Account extends SavedName>(accounts: AccountsPort<Account>): void {
  accounts.buildHead();
  const username = accounts.username().toLowerCase();
  const saved = accounts.saved().filter((account) => account !== null);
  const known = saved.find((account) => account.username.toLowerCase() === username);
  if (known !== undefined) accounts.update(known);
  if (known === undefined && saved.length !== FULL_ACCOUNT_COUNT) accounts.add();
  else accounts.updateInterface();
  accounts.save();
}
