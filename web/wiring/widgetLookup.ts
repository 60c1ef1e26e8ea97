import type { Widget } from "../../src/ui/components/widget";
import type { Host } from "../host";

/** There are no components before the cache has loaded. */
export function widgetLookup({ boot }: Pick<Host, "boot">): (id: number) => Widget | null {
  return (id) => boot.assets.interfaces?.widget(id) ?? null;
}
