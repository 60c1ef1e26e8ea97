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
  /** By id, null for none: every pass over an interface looks up each of its components. */
  private readonly widgets = new Array<Widget | null>(INTERFACE_CACHE_SIZE).fill(null);
  private readonly buttons: DynamicButtons | null;
  private count = 0;

  private constructor(buttons: DynamicButtons | null) {
    this.buttons = buttons;
  }

  static load(
    decoded: ReadonlyMap<number, Widget>,
    built: BuiltInterfacesDump,
    refs?: BuiltSpriteRefs,
    buttons?: DynamicButtonsDump,
  ): InterfaceStore {
    const store = new InterfaceStore(
      buttons ? new DynamicButtons(buttons, builtSpriteResolver(refs)) : null,
    );
    store.install(decoded.values());
    store.install(loadBuiltInterfaces(built, refs).values());
    return store;
  }

  /** How many widgets there are. */
  get size(): number {
    return this.count;
  }

  get dynamicButtonCount(): number {
    return this.buttons?.size ?? 0;
  }

  widget(id: number): Widget | null {
    return id >= 0 && id < INTERFACE_CACHE_SIZE ? this.widgets[id] : null;
  }

  dynamicButton(id: number): ButtonComponent[] | null {
    return this.buttons?.components(id) ?? null;
  }

  /** Every id that has a widget, in ascending order. */
  ids(): number[] {
    return this.all().map(({ id }) => id);
  }

  /** Every widget, ascending by id: some callers keep the last that matches. */
  all(): Widget[] {
    return this.widgets.filter((widget) => widget !== null);
  }

  /** Puts each widget under its own id, in place of one that is there. */
  install(widgets: Iterable<Widget>): void {
    for (const widget of widgets) {
      checkId(widget.id);
      if (!this.widgets[widget.id]) this.count++;
      this.widgets[widget.id] = widget;
    }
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
    checkId(interfaceId);
    if (!this.widgets[interfaceId]) return;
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

function checkId(id: number): void {
  if (!(id >= 0 && id < INTERFACE_CACHE_SIZE)) {
    throw new RangeError(`interfaceCache[${id}] is out of bounds`);
  }
}
