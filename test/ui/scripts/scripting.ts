import type { Widget } from "../../../src/ui/components/widget";
import { Menu } from "../../../src/ui/menu/menu";
import type { AspectContext } from "../../../src/ui/pointer/aspectProcess";
import { Cs2Hooks } from "../../../src/ui/scripts/Cs2Hooks";
import { Cs2Runtime } from "../../../src/ui/scripts/Cs2Runtime";

/** What a store of some components is to scripts. Sprites are numbered as the scripts name them. */
export function scriptsOf(widgets: readonly Widget[], level = 0) {
  const store = new Map(widgets.map((widget) => [widget.id, widget]));
  const widget = (id: number) => store.get(id) ?? null;
  const sprites: string[] = [];
  const spriteGroupIdForName = (name: string) => {
    if (!sprites.includes(name)) sprites.push(name);
    return sprites.indexOf(name);
  };
  const runtime = new Cs2Runtime({
    widget,
    register: (created) => store.set(created.id, created),
    maximumLevel: () => level,
    item: (id) => ({ name: `Item ${id}`, zoom: 0, rotationX: 0, rotationY: 0 }),
    spriteGroupIdForName,
  });
  /** The components that scripts have made in one. */
  const created = ({ cc }: Widget) => (cc ?? []).map((id) => store.get(id));
  return { created, runtime, spriteGroupIdForName, sprites, widget };
}

export const runtimeOf = (...widgets: Widget[]): Cs2Runtime => scriptsOf(widgets).runtime;

/** A pointer that rests on interfaces; what fails there fails the test. */
export const pointingAt = (widget: AspectContext["widget"]): AspectContext => ({
  widget,
  menu: new Menu(),
  hooks: new Cs2Hooks(),
  mouse: { clickMode2: 0, clickMode3: 0, clickX: 0, clickY: 0 },
  wheel: { rotation: 0 },
  report: (_, error) => {
    throw error;
  },
});
