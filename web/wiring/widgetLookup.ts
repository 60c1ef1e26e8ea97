import type { InterfaceStore } from "../../src/ui/components/InterfaceStore";
import type { Widget } from "../../src/ui/components/widget";

export interface WidgetHost {
  readonly boot: {
    readonly assets: { readonly interfaces: Pick<InterfaceStore, "widget"> | null };
  };
}

/** There are no components before the cache has loaded. */
export function widgetLookup({ boot }: WidgetHost): (id: number) => Widget | null {
  return (id) => boot.assets.interfaces?.widget(id) ?? null;
}
