// What changes of a component while the pointer is over it.
import type { Widget } from "../components/widget";

export function graphicSwapper(component: Widget, group: number): void {
  component.spriteGroup = group;
}

export function graphicSwapperByName(
  component: Widget,
  name: string,
  groupIdForName: (name: string) => number,
): void {
  component.spriteGroup = groupIdForName(name);
}

export function textColourSwapper(component: Widget, colour: number): void {
  component.colour = colour;
}
