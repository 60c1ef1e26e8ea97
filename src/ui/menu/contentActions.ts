// Menu rows that only change what the client itself keeps: what the player has chosen for his next click,
// the client's settings and the view.
import type { OutboundWriter } from "../../protocol/OutboundWriter";
import { armSpell, type InterfaceActionContext } from "./interfaceActions";
import { sendExamineItem } from "./inventoryActions";
import { MenuAction } from "./menu";

export interface ContentActionContext extends InterfaceActionContext {
  readonly out: OutboundWriter;
  itemName(id: number): string | null;
  /** Flips the setting behind a checkbox; false when the component isn't one. */
  clickSettingToggle(componentId: number): boolean;
  faceNorth(): void;
  openReportPage(): void;
}

export const ContentAction = {
  USE_ITEM: 447,
  EXAMINE_GROUND_ITEM: 1448,
  FACE_NORTH: 696,
  REPORT_ABUSE: 606,
} as const;

/** Sees every row, whoever has claimed it. Answers whether what the player has chosen stays chosen. */
export function doContentAction(
  context: ContentActionContext,
  opcode: number,
  param0: number,
  param1: number,
  id: number,
): boolean {
  switch (opcode) {
    case MenuAction.ToggleConfig:
      return context.clickSettingToggle(param1);
    case ContentAction.USE_ITEM:
      selectItem(context, param0, param1, id);
      return true;
    case MenuAction.CastSpell:
      return selectSpell(context, param1);
    case ContentAction.EXAMINE_GROUND_ITEM:
      sendExamineItem(context.out, id);
      return false;
    case ContentAction.FACE_NORTH:
      context.faceNorth();
      return false;
    case ContentAction.REPORT_ABUSE:
      context.openReportPage();
      return false;
    default:
      return false;
  }
}

/** The next click uses the item on what it hits. */
function selectItem(
  context: ContentActionContext,
  slot: number,
  componentId: number,
  id: number,
): void {
  const { selection, ui } = context;
  selection.itemSelected = 1;
  selection.selectedItemId = id;
  selection.selectedItemName = context.itemName(id) ?? "null";
  selection.lastItemSelectedInterface = componentId;
  selection.lastItemSelectedSlot = slot;
  selection.spellSelected = 0;
  selection.familiarSelected = 0;
  ui.stack.needDrawTabArea = true;
}

/** For spells that their component describes. */
function selectSpell(context: ContentActionContext, componentId: number): boolean {
  const widget = context.widget(componentId);
  if (!widget) return false;
  const [verb] = (widget.selectedActionName ?? "").split(" ");
  armSpell(context, componentId, widget.spellUsableOn, verb, widget.spellName ?? "");
  return true;
}
