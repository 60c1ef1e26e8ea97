// What happens in this page when an interface opens or a side tab gets another one.
import { updateAspectLayout } from "../../src/ui/components/aspectLayout";
import type { InterfaceStackHooks } from "../../src/ui/components/interfaceStack";
import { executeLoadHook } from "../../src/ui/scripts/loadHook";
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
