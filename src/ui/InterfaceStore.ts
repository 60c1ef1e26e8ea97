import {
  type BuiltInterfacesDump,
  type BuiltSpriteRefs,
  builtSpriteResolver,
  loadBuiltInterfaces,
} from "./builtInterfaces";
import { type ButtonComponent, DynamicButtons, type DynamicButtonsDump } from "./DynamicButtons";
import type { Widget } from "./widget";

/** Every widget id is below this. */
export const INTERFACE_CACHE_SIZE = 300_000;

/**
 * Every widget of the client by its id: the cache's interfaces, replaced by the built ones where both
 * have the id, and whatever code installs later.
 */
export class InterfaceStore {
  private readonly widgets: Map<number, Widget>;
  private readonly buttons: DynamicButtons | null;

  private constructor(widgets: Map<number, Widget>, buttons: DynamicButtons | null) {
    this.widgets = widgets;
    this.buttons = buttons;
  }

  static load(
    decoded: ReadonlyMap<number, Widget>,
    built: BuiltInterfacesDump,
    refs?: BuiltSpriteRefs,
    buttons?: DynamicButtonsDump,
  ): InterfaceStore {
    return new InterfaceStore(
      new Map([...decoded, ...loadBuiltInterfaces(built, refs)]),
      buttons ? new DynamicButtons(buttons, builtSpriteResolver(refs)) : null,
    );
  }

  get size(): number {
    return this.widgets.size;
  }

  get dynamicButtonCount(): number {
    return this.buttons?.size ?? 0;
  }

  widget(id: number): Widget | null {
    return this.widgets.get(id) ?? null;
  }

  dynamicButton(id: number): ButtonComponent[] | null {
    return this.buttons?.components(id) ?? null;
  }

  /** Every id, ascending. */
  ids(): number[] {
    return [...this.widgets.keys()].sort((a, b) => a - b);
  }

  /** Every widget, ascending by id: some callers keep the last that matches. */
  all(): Widget[] {
    return [...this.widgets.values()].sort((a, b) => a.id - b.id);
  }

  /** Puts each widget under its own id, in place of one that is there. */
  install(widgets: Iterable<Widget>): void {
    for (const widget of widgets) this.widgets.set(widget.id, widget);
  }

  /** One change that the server makes to a component of a dynamic button. */
  applyAdjustment(
    interfaceId: number,
    componentIndex: number,
    adjustmentType: number,
    text: string,
    disabledSprite: number,
    enabledSprite: number,
    textColor: number,
  ): void {
    if (!(interfaceId >= 0 && interfaceId < INTERFACE_CACHE_SIZE)) {
      throw new RangeError(`interfaceCache[${interfaceId}] is out of bounds`);
    }
    if (!this.widgets.has(interfaceId)) return;
    this.buttons?.applyAdjustment(
      interfaceId,
      componentIndex,
      adjustmentType,
      text,
      disabledSprite,
      enabledSprite,
      textColor,
    );
  }
}
