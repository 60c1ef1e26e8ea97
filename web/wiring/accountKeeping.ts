// Keeps the accounts of players who ask to be remembered, with what they look like.
import { type AccountsPort, rememberAccount } from "../../src/client/logout";
import { menuList, type SavedAccount } from "../../src/ui/login/accounts";
import type { Host } from "../host";

/** The file has 16 bits for each thing that is worn. */
const HIGHEST_WORN = 0xffff;

type Look = Pick<SavedAccount, "gender" | "kit" | "colors">;
const NO_LOOK: Look = { gender: 0, kit: [], colors: [] };

type AccountsHost = Pick<Host, "accounts" | "boot" | "login" | "world">;

export function accountsPort(host: AccountsHost): AccountsPort<SavedAccount> {
  const { accounts, boot } = host;
  const credentials = () => host.login?.credentials ?? { username: "", password: "" };
  let look: Look | null = null;
  return {
    buildHead() {
      const { visible, gender, equipment, colours } = host.world.localPlayer;
      if (!visible) return;
      const kit = Array.from(equipment, (worn) => (worn > HIGHEST_WORN ? 0 : worn));
      look = { gender, kit, colors: [...colours] };
    },
    username: () => credentials().username,
    saved: () => accounts.slots,
    update(known) {
      const { gender, kit, colors } = look ?? known;
      const updated = { ...credentials(), gender, kit, colors };
      accounts.replace(menuList(accounts.slots).map((each) => (each === known ? updated : each)));
    },
    add() {
      const added = { ...credentials(), ...(look ?? NO_LOOK) };
      accounts.replace([...menuList(accounts.slots), added]);
    },
    updateInterface: () => boot.showAccounts(),
    save: () => void accounts.save(),
  };
}

/** Keeps the player's account now: the page may be closed before he logs out. */
export function keepAccount(host: AccountsHost): void {
  const { login } = host;
  if (login?.loggedIn && login.state.rememberMe) rememberAccount(accountsPort(host));
}

/** Forgets the account of a plate on the login screen. */
export function forgetAccount({ accounts, boot }: Pick<Host, "accounts" | "boot">, plate: number) {
  accounts.replace(menuList(accounts.slots).filter((_, slot) => slot !== plate));
  boot.showAccounts();
  void accounts.save();
}
