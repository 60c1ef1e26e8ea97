// What happens in this page when an interface opens or a side tab gets another one.
import { updateAspectLayout } from "../../src/ui/components/aspectLayout";
import { aspectStats } from "../../src/ui/components/aspectStats";
import { executeLoadHook } from "../../src/ui/scripts/loadHook";
import type { InterfaceStackHooks } from "../../src/ui/state/interfaceStack";
import type { Host } from "../host";

export function interfaceHooks({
  boot,
  panels,
  reportFrameError,
  ui,
}: Pick<Host, "boot" | "panels" | "reportFrameError" | "ui">): InterfaceStackHooks {
  const layout = { widget: (id: number) => boot.assets.interfaces?.widget(id) ?? null };
  return {
    ...layout,
    aspectInitializer: () => null,
    updateLayout: () =>
      updateAspectLayout(ui.stack.openInterfaceId, panels.tabInterfaceIds, layout),
    executeLoadHook(id) {
      aspectStats.loadWalks++;
      // Whoever has opened the interface may have more to do.
      try {
        executeLoadHook(id, layout);
      } catch (error) {
        reportFrameError(`a script of interface ${id} failed`, error);
      }
    },
  };
}
