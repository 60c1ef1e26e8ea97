// The searches in this page's interfaces that the server's packets run again.
import {
  type FieldSearchRootContext,
  refreshListSearch,
  refreshSearchBox,
} from "../../src/app/fieldSearchRoot";
import type { Host } from "../host";
import { widgetLookup } from "./widgetLookup";

/** The packet that fills the first of the lists; failures are told under it. */
const LIST_OPCODE = 53;

export function searchRefreshes(
  host: Pick<Host, "boot" | "definitions" | "reportPacketError" | "ui">,
) {
  const { boot, definitions, reportPacketError, ui } = host;
  const context: FieldSearchRootContext = {
    state: ui.fieldSearches,
    widget: widgetLookup(host),
    itemName: (id) => definitions.itemDefinition(id)?.name ?? null,
    dynamicButton: (id) => boot.assets.interfaces?.dynamicButton(id) ?? null,
    onFailure: (field, error) =>
      reportPacketError(`opcode ${LIST_OPCODE} failed on interface ${field}`, error),
  };
  return {
    refreshSearchBox: () => refreshSearchBox(context),
    refreshListSearch: (field: number, firstRow: number, lastRow: number) =>
      refreshListSearch(context, field, firstRow, lastRow),
  };
}
