// Puts the saved accounts' heads into the interface store.

import type { InterfaceStore } from "../ui/components/InterfaceStore";
import { type AccountSlots, menuList } from "../ui/login/accounts";
import { buildPlayerMenu } from "../ui/login/playerMenu";

interface PlayerMenuContext {
  readonly interfaces: Pick<InterfaceStore, "install">;
  slots(): AccountSlots;
  loggingIn?(): boolean;
}

/** The number of heads, or -1 when a login in flight forbids the change. */
export function updatePlayerMenu(context: PlayerMenuContext): number {
  if (context.loggingIn?.()) return -1;
  const accounts = menuList(context.slots());
  context.interfaces.install(buildPlayerMenu(accounts));
  return accounts.length;
}
