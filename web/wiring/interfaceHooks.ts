// What happens in this page when an interface opens or a side tab gets another one.
import { updateAspectLayout } from "../../src/ui/aspectLayout";
import type { InterfaceStackHooks } from "../../src/ui/interfaceStack";
import { executeLoadHook } from "../../src/ui/loadHook";
import type { Host } from "../host";

export function interfaceHooks({
  boot,
  panels,
  ui,
}: Pick<Host, "boot" | "panels" | "ui">): InterfaceStackHooks {
  const layout = { widget: (id: number) => boot.assets.interfaces?.widget(id) ?? null };
  return {
    ...layout,
    aspectInitializer: () => null,
    updateLayout: () =>
      updateAspectLayout(ui.stack.openInterfaceId, panels.tabInterfaceIds, layout),
    executeLoadHook: (id) => executeLoadHook(id, layout),
  };
}
