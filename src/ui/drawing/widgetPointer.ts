// What the pointer and the player's choices make of the interfaces: the input pass writes it, the
// drawing reads it.
import type { Widget } from "../components/widget";

/** An item on its way to another slot. */
interface SlotDrag {
  /** 0 while nothing is dragged. */
  readonly activeInterfaceType: number;
  readonly dragWidgetId: number;
  readonly dragSlot: number;
  readonly dragStartX: number;
  readonly dragStartY: number;
  /** For how many ticks. */
  readonly dragCycles: number;
}

export interface WidgetPointer {
  readonly hover: {
    /** The dynamic button under the pointer. */
    readonly hoveredWidget: Pick<Widget, "id"> | null;
    /** The sprite under the pointer, -1 for none. */
    readonly hoverSpriteId: number;
  };
  /** The component under the pointer in each area of the screen. */
  readonly areas: {
    readonly worldHover: number;
    readonly tabHoverInterface: number;
    readonly chatHover: number;
  };
  readonly drag: SlotDrag;
  /** The item to use, or that there is a spell to cast, on what is clicked next: 1 when it is so. */
  readonly selection: {
    readonly itemSelected: number;
    readonly lastItemSelectedInterface: number;
    readonly lastItemSelectedSlot: number;
    readonly spellSelected: number;
  };
  readonly actions: { readonly autocastId: number; readonly spellId: number };
}

/** A press that is shorter or moves less is a click. */
export const INVENTORY_DRAG_DELAY = 5;
const DEAD_ZONE = 5;

export const isDragged = (drag: SlotDrag, { id }: Widget, slot: number): boolean =>
  drag.activeInterfaceType !== 0 && drag.dragWidgetId === id && drag.dragSlot === slot;

/** How far the dragged item is from its slot. */
export function dragOffset(
  { dragCycles, dragStartX, dragStartY }: SlotDrag,
  pointer: { readonly x: number; readonly y: number },
): { x: number; y: number } {
  if (dragCycles < INVENTORY_DRAG_DELAY) return { x: 0, y: 0 };
  return { x: beyondDeadZone(pointer.x - dragStartX), y: beyondDeadZone(pointer.y - dragStartY) };
}

const beyondDeadZone = (moved: number): number => (Math.abs(moved) < DEAD_ZONE ? 0 : moved);
