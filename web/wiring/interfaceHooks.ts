// What happens in this page when an interface opens or a side tab gets another one.
import { updateAspectLayout } from "../../src/ui/aspectLayout";
import { executeLoadHook } from "../../src/ui/loadHook";
import type { Widget } from "../../src/ui/widget";
import type { Host } from "../host";

export interface InterfaceHooks {
  widget(id: number): Widget | null;
  /** What must run before an interface shows for the first time; none needs it. */
  aspectInitializer(id: number): (() => void) | null;
  updateLayout(runHooks: boolean): void;
  executeLoadHook(id: number): void;
}

export function interfaceHooks({
  boot,
  panels,
  ui,
}: Pick<Host, "boot" | "panels" | "ui">): InterfaceHooks {
  const layout = { widget: (id: number) => boot.assets.interfaces?.widget(id) ?? null };
  return {
    ...layout,
    aspectInitializer: () => null,
    updateLayout: () =>
      updateAspectLayout(ui.stack.openInterfaceId, panels.tabInterfaceIds, layout),
    executeLoadHook: (id) => executeLoadHook(id, layout),
  };
}
