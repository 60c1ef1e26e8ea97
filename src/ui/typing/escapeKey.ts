// The Escape key does what the button that closes a window does. A window without one stays.
import { LayerPath } from "../components/LayerPath";
import { ActionType, type Widget } from "../components/widget";
import type { InterfaceStackState } from "../state/interfaceStack";

/**
 * Looks through the shown interface for a visible close button, and closes the top interfaces only
 * if it finds one. A fullscreen interface goes before the open one, which is then not searched.
 */
interface EscapeContext {
  readonly stack: Pick<InterfaceStackState, "fullscreenInterfaceId" | "openInterfaceId">;
  widget(id: number): Widget | null;
  closeTopInterfaces(): void;
}

const NONE = -1;

/** Answers whether there was something to close. */
export function closeByEscape({ closeTopInterfaces, stack, widget }: EscapeContext): boolean {
  const { fullscreenInterfaceId, openInterfaceId } = stack;
  const shown = fullscreenInterfaceId === NONE ? openInterfaceId : fullscreenInterfaceId;
  if (shown === NONE || !canBeClosed(shown, widget, new LayerPath())) return false;
  closeTopInterfaces();
  return true;
}

function canBeClosed(id: number, widget: EscapeContext["widget"], path: LayerPath): boolean {
  const component = widget(id);
  // A hidden component hides its whole branch, so a button inside it doesn't count. The path is
  // entered last: the earlier exits need no leave.
  if (!component || component.realHide || component.tempHide || !path.enter(id)) return false;
  const isButton =
    component.atActionType === ActionType.Close || component.actions?.includes("Close");
  // Depth first, stopping at the first button found; without children the result is undefined,
  // which becomes false below.
  const closes = isButton || component.children?.some((child) => canBeClosed(child, widget, path));
  path.leave();
  return closes ?? false;
}
