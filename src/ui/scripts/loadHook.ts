import { aspectStats } from "../components/aspectStats";
import { LayerPath } from "../components/LayerPath";
import type { Widget } from "../components/widget";

const path = new LayerPath();

/** Runs the load hook of a component that is about to show, then those of everything in it. */
export function executeLoadHook(id: number, context: { widget(id: number): Widget | null }): void {
  const component = context.widget(id);
  if (!component || !path.enter(id)) return;
  try {
    if (component.onLoadHook) {
      aspectStats.hooksFired++;
      component.onLoadHook({ component, mouseX: 0, mouseY: 0 });
    }
    for (const child of component.children ?? []) executeLoadHook(child, context);
  } finally {
    path.leave();
  }
}
