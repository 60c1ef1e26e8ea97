import { INTERFACE_CACHE_SIZE } from "../components/InterfaceStore";
import type { Widget } from "../components/widget";
import type { InterfaceStackState } from "../state/interfaceStack";

const NONE = -1;

/** The bonuses of what the player wears stand in two interfaces. */
const MIRRORED_STAT_FRAMES: ReadonlyMap<number, number> = new Map([
  [1675, 17508],
  [1676, 17509],
  [1677, 17510],
  [1678, 17511],
  [1679, 17512],
  [1680, 17513],
  [1681, 17514],
  [1682, 17515],
  [1683, 17516],
  [1684, 17517],
  [1686, 17518],
  [1687, 17519],
]);

export interface InterfaceTextContext {
  readonly ui: { readonly stack: Pick<InterfaceStackState, "needDrawTabArea"> };
  widget(id: number): Widget | null;
  readonly panels: { readonly tabId: number; readonly tabInterfaceIds: readonly number[] };
}

class FrameIdOutOfRange extends RangeError {
  override readonly name = "FrameIdOutOfRange";
  readonly frame: number;

  constructor(frame: number) {
    super(`a text can't be set on interface ${frame}`);
    this.frame = frame;
  }
}

/** Sets a component's text, and the caption of its dropdown if it has one. -1 stands for nothing. */
export function setWidgetText(
  context: InterfaceTextContext,
  text: string,
  componentId: number,
): void {
  if (componentId === NONE || componentId >= INTERFACE_CACHE_SIZE) return;
  if (componentId < 0) throw new FrameIdOutOfRange(componentId);
  const widget = context.widget(componentId);
  if (!widget) return;
  widget.text = text;
  if (widget.dropDown) widget.dropDown.selected = text;
  const { panels, ui } = context;
  if (widget.parentID === panels.tabInterfaceIds[panels.tabId]) ui.stack.needDrawTabArea = true;
}

/** Sets the text where it stands a second time. */
export function mirrorStatText(
  context: InterfaceTextContext,
  text: string,
  componentId: number,
): void {
  const mirror = MIRRORED_STAT_FRAMES.get(componentId);
  if (mirror !== undefined) setWidgetText(context, text, mirror);
}
